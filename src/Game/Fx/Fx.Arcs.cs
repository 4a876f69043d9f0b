namespace Quellor;

// Electricity: jagged lines that jump between two points, which may move, and the one light that they share.
public sealed partial class Fx
{
    /// <summary>Seconds after which an arc takes another way.</summary>
    private const float ArcJumps = 0.033f;

    /// <summary>Metres between two corners of an arc, at least.</summary>
    private const float ArcStep = 0.14f;

    /// <summary>The glow is this much wider than the thread in it.</summary>
    private const float ArcGlow = 3f;

    private static readonly Color ArcBlue = new(0.5f, 0.72f, 1f);

    private Arc[] _arcs = [];
    private Flare _shock = null!;
    private int _arcCursor;

    private sealed class Arc(LineRenderer line)
    {
        public readonly LineRenderer Line = line;
        public End From, To;
        public float Age, Life, Jag, NextJump;
        public bool Live;
    }

    /// <summary>One end of an arc, which goes along with what it hangs on.</summary>
    private struct End(Vector3 at, Transform? anchor)
    {
        private readonly Vector3 _off = anchor.Exists() ? at - anchor.Position : default;
        private readonly bool _anchored = anchor.Exists();
        private readonly Transform? _anchor = anchor;

        public Vector3 At = at;

        public readonly bool Lost => _anchored && !_anchor.Exists();

        public void Follow()
        {
            if (_anchored && _anchor.Exists()) At = _anchor.Position + _off;
        }
    }

    /// <param name="jag">Metres by which it strays from the straight way; below 0 for what suits its length.</param>
    /// <param name="on">It begins here, and ends with it.</param>
    /// <param name="onto">It strikes this.</param>
    public static void ElectricArc(Vector3 from, Vector3 to, float life, float width, float jag = -1f, Transform? on = null, Transform? onto = null, int layer = Layers.Default)
    {
        var fx = I;
        var way = Vector3.Distance(from, to);
        var slot = fx._arcCursor;
        for (var i = 0; i < fx._arcs.Length && fx._arcs[slot].Live; i++) slot = (slot + 1) % fx._arcs.Length;
        fx._arcCursor = (fx._arcCursor + 1) % fx._arcs.Length;
        var arc = fx._arcs[slot];
        (arc.From, arc.To) = (new End(from, on), new End(to, onto));
        (arc.Age, arc.Life, arc.Jag, arc.Live) = (Math.Min(0f, FirstFrame - Clock.Delta), Math.Max(life, 0.02f), jag < 0f ? Math.Clamp(0.14f * way, 0.01f, 0.6f) : jag, true);
        arc.Line.Object.Layer = layer;
        arc.Line.Count = 1 + (1 << Math.Clamp(Maths.RoundToInt(MathF.Log2(Math.Max(way, ArcStep) / ArcStep)), 1, Maths.RoundToInt(Maths.Lerp(3f, 5f, FxQuality.Sparks))));
        (arc.Line.Width, arc.Line.Enabled) = (width * ArcGlow, true);
        Jump(arc);
        Tint(arc);
    }

    /// <summary>A flicker of cold light.</summary>
    public static void ShockLight(Vector3 at, float peak, float range, float seconds)
    {
        if (FxQuality.MuzzleLights) I._shock.Flash(at, new Color(0.62f, 0.78f, 1f), peak * 2f * (1f + 0.3f * _darkness), range, seconds);
    }

    private void BuildArcs()
    {
        var look = FxMaterials.Arc;
        _arcs = new Arc[Maths.RoundToInt(Maths.Lerp(10f, 18f, FxQuality.Sparks))];
        for (var i = 0; i < _arcs.Length; i++)
            _arcs[i] = new Arc(new SceneObject("Arc", Transform).Add<LineRenderer>(line =>
            {
                (line.Material, line.Enabled) = (look, false);
                line.WidthCurve = Curve.Linear((0f, 1f), (0.5f, 0.8f), (1f, 0.45f));
            }));
        _shock = new Flare(new SceneObject("ShockLight", Transform).Add<Light>(light => light.Enabled = false));
    }

    private void StepArcs(float delta)
    {
        foreach (var arc in _arcs)
        {
            if (!arc.Live) continue;
            arc.Age += delta;
            if (arc.Age >= arc.Life || arc.From.Lost)
            {
                arc.Live = arc.Line.Enabled = false;
                continue;
            }

            arc.From.Follow();
            arc.To.Follow();
            if (Now >= arc.NextJump) Jump(arc);
            Tint(arc);
        }

        _shock.Fade(delta);
        if (_shock.Light.Enabled) _shock.Light.Intensity *= Rand(0.7f, 1f);
    }

    /// <summary>Each half strays from the middle of its way, half as far as the whole did. The ends stay where they are.</summary>
    private static void Jump(Arc arc)
    {
        arc.NextJump = Now + ArcJumps;
        var (line, last, way) = (arc.Line, arc.Line.Count - 1, arc.To.At - arc.From.At);
        var along = way.Direction(Vector3.UnitY);
        (line[0], line[last]) = (arc.From.At, arc.To.At);
        var stray = arc.Jag;
        for (var step = last; step > 1; step /= 2, stray *= 0.55f)
            for (var i = 0; i < last; i += step) line[i + step / 2] = (line[i] + line[i + step]) * 0.5f + Beside(along) * Rand(0.2f, 0.7f) * stray;
    }

    private static void Tint(Arc arc)
    {
        var alpha = Rand(0.55f, 1f) * (1f - Maths.Clamp01(arc.Age / arc.Life));
        (arc.Line.StartColor, arc.Line.EndColor) = (ArcBlue.WithAlpha(alpha), new Color(0.9f * ArcBlue.R, 0.95f * ArcBlue.G, ArcBlue.B, 0.8f * alpha));
    }

    /// <summary>Any direction at a right angle to this one.</summary>
    private static Vector3 Beside(Vector3 direction)
    {
        var across = Vector3.Cross(direction, Math.Abs(direction.Y) < 0.95f ? Vector3.UnitY : Vector3.UnitX).Direction();
        var (sine, cosine) = MathF.SinCos(Rand(0f, MathF.Tau));
        return across * cosine + Vector3.Cross(direction, across) * sine;
    }
}

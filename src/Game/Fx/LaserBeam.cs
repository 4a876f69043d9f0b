namespace Quellor;

/// <summary>
/// The laser of somebody who aims: a thin line that looks equally wide from anywhere, a glare where it comes from and a dot where it lands.
/// Its owner shows it every frame. It never runs through the viewer's eyes: for whoever is aimed at, it ends before the face, and only the
/// glare and the line that comes straight at him are left.
/// </summary>
public sealed class LaserBeam
{
    /// <summary>Width for each metre from the viewer, and the least one.</summary>
    private const float WidthPerMetre = 0.0019f, LeastWidth = 0.002f;

    /// <summary>Metres that a beam keeps from the viewer's eyes, and that are left of it at least.</summary>
    private const float NearViewer = 3f, LeastLeft = 0.6f;

    /// <summary>The first metres are the brightest; these shares are left after them and at the end.</summary>
    private const float HotMetres = 10f, HotLeft = 0.75f, FarLeft = 0.4f;

    /// <summary>How much larger the glare is for somebody who looks straight into it; from this many degrees beside it grows.</summary>
    private const float Blinding = 8f, BlindingFrom = 14f;

    private const int Points = 9;

    private static readonly SpotSize GlareSize = new(0.025f, 0.0048f), DotSize = new(0.09f, 0.016f);

    private static Material? _lineLook, _glareLook, _dotLook;

    private readonly LineRenderer _line;
    private readonly Color _color;
    private readonly MeshRenderer? _glare;
    private readonly MeshRenderer? _dot;

    /// <summary>Metres: at least, and for each metre from the viewer.</summary>
    private readonly record struct SpotSize(float Least, float PerMetre);

    /// <summary>Makes a beam below its carrier, in place of an earlier one of that name.</summary>
    public LaserBeam(Transform carrier, string name, Color color)
    {
        carrier.Find(name)?.Object.DestroyNow();
        var root = new SceneObject(name, carrier);
        _line = root.Add<LineRenderer>();
        _color = color;
        _glare = Spot("Emitter", _glareLook ??= Shine("LaserBeam_Spot", Blend.Alpha, FxTextures.Glow));
        _dot = Spot("Dot", _dotLook ??= Shine("LaserBeam_Dot", Blend.Alpha, FxTextures.LaserDot));
        Dress();

        MeshRenderer Spot(string part, Material look)
        {
            var spot = Primitives.Make(part, Primitives.Quad, look, root.Transform).Get<MeshRenderer>()!;
            (spot.Shadows, spot.Enabled) = (ShadowMode.Off, false);
            return spot;
        }
    }

    /// <summary>Only the line, on a renderer that somebody else owns.</summary>
    public LaserBeam(LineRenderer line, Color color)
    {
        _line = line;
        _color = color;
        Dress();
    }

    /// <summary>Its carrier hasn't been destroyed.</summary>
    public bool Exists => _line.Exists();

    /// <summary>Ends at the first surface that isn't glass.</summary>
    public bool MeetSurface { get; set; } = true;

    /// <summary>With fewer pixels in the picture it has to be wider to be seen.</summary>
    private static float ForFewPixels => Math.Clamp(1f / Math.Max(RenderQuality.Scale, 0.5f), 1f, 1.6f);

    /// <param name="strength">0 to 1; its owner may let it flicker.</param>
    /// <param name="dot">Shows where it lands.</param>
    public void Show(Vector3 from, Vector3 to, float strength, float width, bool dot)
    {
        if (!Exists) return;
        var way = to - from;
        var clear = way.Direction() * 0.05f;
        if (MeetSurface && way.Length() > 0.01f && Combatant.SightBlocked(from + clear, to + clear, out var hit)) to = hit.Point;
        var cut = PoseLine(from, ref to, strength, width, fadeOut: false);
        if (Camera.Main is not { } eyes) return;
        var glow = 2f * Maths.Clamp01(strength);
        var beside = Look.Angle(way, eyes.Transform.Position - from);
        var size = Maths.SmoothStep(Blinding, 1f, beside / BlindingFrom);
        Place(_glare, from, eyes.Transform, new SpotSize(GlareSize.Least * size, GlareSize.PerMetre * size), new Color(glow * (0.5f + _color.R), glow * (0.3f + _color.G), glow * (0.3f + _color.B)));
        if (dot && !cut) Place(_dot, to, eyes.Transform, DotSize, _color.WithAlpha(1f));
        else if (_dot.Exists()) _dot.Enabled = false;
    }

    /// <summary>Shows the line alone. It may end earlier than wanted, so as to keep away from the viewer.</summary>
    /// <returns>Whether it was cut short or is too short to be seen.</returns>
    public bool PoseLine(Vector3 from, ref Vector3 end, float strength, float width, bool fadeOut)
    {
        var length = Vector3.Distance(from, end);
        _line.Enabled = length >= 0.01f;
        if (!_line.Enabled) return true;
        var along = (end - from) / length;
        var eye = Camera.Main?.Transform.Position ?? from + Vector3.UnitY * 30f;
        var passes = Vector3.Dot(eye - from, along);
        if (passes > 0f && passes < length + 1f && Vector3.Distance(from + along * passes, eye) < NearViewer)
        {
            length = Math.Max(LeastLeft, passes - NearViewer);
            end = from + along * length;
            fadeOut = true;
        }

        var (wide, alpha) = (ForFewPixels * WidthPerMetre, Maths.Clamp01(strength) * _color.A);
        Span<LinePoint> points = stackalloc LinePoint[Points];
        for (var i = 0; i < Points; i++)
        {
            var part = i / (Points - 1f);
            var at = from + along * (length * part);
            points[i] = new LinePoint(at, Math.Max(LeastWidth, wide * Vector3.Distance(at, eye)) * width, _color.WithAlpha(alpha * Left(part, length, fadeOut)));
        }

        _line.Set(points);
        return fadeOut;
    }

    public void Hide()
    {
        if (!Exists) return;
        _line.Enabled = false;
        if (_glare.Exists()) _glare.Enabled = false;
        if (_dot.Exists()) _dot.Enabled = false;
    }

    /// <summary>Ends it before its carrier does.</summary>
    public void Destroy()
    {
        if (_glare.Exists()) _line.Object.Destroy();
    }

    /// <summary>The share of its light at a part of the way.</summary>
    private static float Left(float part, float length, bool fadeOut)
    {
        var hot = Math.Clamp(HotMetres / length, 0.05f, 0.9f);
        return part < hot ? Maths.Lerp(1f, HotLeft, part / hot) : Maths.Lerp(HotLeft, fadeOut ? 0f : FarLeft, (part - hot) / (1f - hot));
    }

    /// <summary>Turns a spot to the viewer, just before what it lies on.</summary>
    private static void Place(MeshRenderer? spot, Vector3 at, Transform eyes, SpotSize size, Color color)
    {
        if (!spot.Exists()) return;
        var away = at - eyes.Position;
        var distance = away.Length();
        spot.Enabled = distance >= 0.05f;
        if (!spot.Enabled) return;
        spot.Transform.SetPose(at - away / distance * 0.03f, Look.Along(away, eyes.Up));
        spot.Transform.LocalScale = new Vector3(Math.Max(size.Least, distance * size.PerMetre) * ForFewPixels);
        spot.Override = new MaterialOverride(Color: color);
    }

    private void Dress()
    {
        _line.Material = _lineLook ??= Shine("LaserBeam_Line", Blend.Alpha, FxTextures.LaserLine);
        (_line.Shadows, _line.Enabled) = (ShadowMode.Off, false);
    }

    private static Material Shine(string name, Blend blend, Texture texture) =>
        WarmUp.Add(new Material(name) { Shading = Shading.Unlit, Blend = blend, Texture = texture });

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _lineLook = _glareLook = _dotLook = null;
}

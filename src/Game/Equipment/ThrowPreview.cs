namespace Quellor;

public enum ThrowPreviewKind : byte { Frag, Flash, Strike, Care, C4, Launcher }

/// <summary>
/// Shows where a throw will go: a dashed arc from the hand, a spot where it comes to rest, and how far its blast reaches.
/// Only the thrower sees it.
/// </summary>
public sealed class ThrowPreview
{
    private const int MostPoints = 128, DrawnPoints = 32;

    /// <summary>Metres by which the arc starts beside and below the eye, and over which it joins the true path.</summary>
    private const float HandSide = 0.2f, HandDrop = 0.22f, HandBlend = 3.5f;

    private const float StartWidth = 0.018f, DashLength = 0.3f, SpotRadius = 0.9f;
    private const float FirstSeen = 0.07f, AfterTouch = 0.45f;

    /// <summary>Metres from the surface to the spot on it.</summary>
    private const float AboveGround = 0.05f;

    /// <summary>Metres: the ground that a strike covers, and the arrow on it that shows which way it runs.</summary>
    private const float RunLength = PlayerEquipment.StrikeLength + 2f * PlayerEquipment.StrikeRadius, RunHalfWidth = PlayerEquipment.StrikeRadius, ArrowBack = 8f, ArrowNeck = 5.6f, ArrowTip = 8.8f, ArrowWing = 2f;

    /// <summary>Metres over the place from which on the ground of a strike is a roof.</summary>
    private const float IsRoof = 2f;

    private static readonly Color Red = new(1f, 0.32f, 0.22f, 0.95f), Danger = new(1f, 0.16f, 0.1f, 0.95f), Pale = new(0.95f, 0.97f, 1f, 0.95f);
    private static readonly Color Sand = new(1f, 0.8f, 0.42f, 0.95f), Amber = new(1f, 0.68f, 0.12f, 0.95f);
    private static readonly Color RunTint = new(1f, 0.5f, 0.08f), ArrowTint = new(1f, 0.72f, 0.25f, 0.85f);

    /// <summary>By kind.</summary>
    private static readonly Colours[] Looks =
    [
        new(ThrowForm.Grenade, Red,  Danger, PlayerEquipment.FragRadius, 0.35f),
        new(ThrowForm.Grenade, Pale, Pale,   0f,                         0.35f),
        new(ThrowForm.Marker,  Sand, Amber,  0f,                         0.55f),
        new(ThrowForm.Marker,  Sand, Amber,  0f,                         0.55f),
        new(ThrowForm.Charge,  Red,  Danger, PlayerEquipment.C4Radius,   0.35f),
        new(ThrowForm.Shell,   Red,  Danger, 0f,                         0.35f),
    ];

    private static readonly Color BlastTint = new(1f, 0.14f, 0.08f);
    private static Material? _dashes, _dot, _beam;

    private readonly Vector3[] _path = new Vector3[MostPoints];
    private readonly Vector3[] _drawn = new Vector3[DrawnPoints];
    private SceneObject? _root;
    private LineRenderer _arc = null!, _pip = null!, _beacon = null!, _arrow = null!;
    private GroundRing _spot = null!, _blast = null!, _run = null!;
    private (ThrowPreviewKind? Kind, float Touch) _shown;
    private float _endWidth;

    /// <param name="Form">How it flies.</param>
    /// <param name="Arc">Colour of the arc.</param>
    /// <param name="Spot">Colour of the spot.</param>
    /// <param name="Blast">Metres; 0 for none.</param>
    /// <param name="Edge">Width of the spot's rim, metres.</param>
    private readonly record struct Colours(ThrowForm Form, Color Arc, Color Spot, float Blast, float Edge);

    /// <summary>Where the thing will be when it lies, or when its fuse ends.</summary>
    public Vector3 End { get; private set; }

    /// <param name="run">The way in which a strike will run.</param>
    public void Show(ThrowPreviewKind kind, Vector3 origin, Vector3 velocity, float seconds, Vector3 run) =>
        Show(kind, new ThrowFlight(Looks[(int)kind].Form, origin, velocity), seconds, run, HandOf(velocity), Looks[(int)kind].Blast);

    /// <summary>For guns that lob what they fire, which flies through friends.</summary>
    /// <param name="gravity">Metres a second, each second, downwards.</param>
    /// <param name="muzzle">Where the arc is seen to begin.</param>
    /// <param name="blast">Metres; 0 for none.</param>
    /// <param name="armsAfter">Metres: nearer than that it doesn't burst.</param>
    public void ShowLauncher(Vector3 origin, Vector3 velocity, float gravity, float seconds, Vector3 muzzle, float blast, float armsAfter = 0f) =>
        Show(
            ThrowPreviewKind.Launcher,
            new ThrowFlight(ThrowForm.Shell, origin, velocity)
            {
                Gravity = -Vector3.UnitY * gravity, Mask = Ballistics.ShotMask & ~(1 << GameLayers.Player | 1 << GameLayers.Ally), PaneKeep = ThrowGlass.LauncherKeep,
            },
            seconds, Vector3.UnitZ, muzzle - origin, blast, armsAfter);

    private void Show(ThrowPreviewKind kind, ThrowFlight flight, float seconds, Vector3 run, Vector3 hand, float blast, float armsAfter = 0f)
    {
        if (!_root.Exists()) Build();
        _root!.SetActive(true);
        var origin = flight.At;
        var (strike, care) = (kind == ThrowPreviewKind.Strike, kind == ThrowPreviewKind.Care);
        var path = flight.Foretell(seconds, _path);
        if ((strike || care) && !flight.Settled) path = path with { End = StrikeMarker.Below(path.End), Normal = Vector3.UnitY };
        End = path.End;
        var (count, touch) = ThrowFlight.Thin(_path.AsSpan(0, path.Count), path.FirstHit, _drawn);
        var look = Looks[(int)kind];
        var part = DrawArc(hand, count, touch);
        if (_shown.Kind != kind || Math.Abs(_shown.Touch - part) > 0.01f) Paint(kind, look, part);
        var distance = Vector3.Distance(path.End, origin);
        Widen(0.022f + 0.0085f * distance);
        Mark(path, distance, look, distance < armsAfter ? 0f : blast);
        (_beacon.Hidden, _arrow.Hidden, _run.Visible) = (!strike && !care, !strike, strike);
        if (strike || care) Raise(path.End, distance);
        if (strike) LayRun(path.End, run);
    }

    public void Hide()
    {
        if (_root.Exists()) _root.SetActive(false);
    }

    public void Dispose()
    {
        if (_root.Exists()) _root.Destroy();
        _root = null;
    }

    private void Build()
    {
        _dashes ??= new Material("ThrowArc")
        {
            Shading = Shading.Unlit, Blend = Blend.Alpha, Queue = 20,
            Texture = Texture.Paint(32, 8, static (x, y) => Color.White.WithAlpha(Maths.Clamp01(1.25f - 2.2f * Math.Abs(y - 0.5f)) * (x < 0.5f ? Maths.Clamp01((0.42f - 2f * Math.Abs(x - 0.25f)) * 10f + 0.5f) : 0f)), "ThrowArcDash"),
        };
        _dot ??= new Material("ThrowPip") { Shading = Shading.Unlit, Blend = Blend.Alpha, Queue = 21, Texture = FxTextures.Glow };
        _beam ??= new Material("ThrowBeam") { Shading = Shading.Unlit, Blend = Blend.Alpha, Queue = 20, Texture = FxTextures.LaserLine };
        _root = new SceneObject("ThrowPreview");
        _shown = default;
        _arc = new SceneObject("Arc", _root.Transform).Add<LineRenderer>(line => (line.Material, line.TextureLength, line.Width) = (_dashes, DashLength, 1f));
        _pip = new SceneObject("Pip", _root.Transform).Add<LineRenderer>(line => line.Material = _dot);
        _beacon = new SceneObject("Beacon", _root.Transform).Add<LineRenderer>(line => line.Material = _beam);
        _arrow = new SceneObject("RunArrow", _root.Transform).Add<LineRenderer>(line => (line.Material, line.Width, line.StartColor, line.EndColor) = (_beam, 0.35f, ArrowTint, ArrowTint));
        _run = GroundRing.Create("RunStrip", _root.Transform).SetLane(RunLength, RunHalfWidth);
        (_run.Blanket, _run.Detail, _run.Tint, _run.Fill, _run.Glow, _run.MoveTolerance, _run.RefitInterval) = (false, 0.5f, RunTint, 0.22f, 0.35f, 0.15f, 0.1f);
        _spot = GroundRing.Create("Spot", _root.Transform).SetDisc(SpotRadius);
        (_spot.Blanket, _spot.Fill, _spot.EdgeGlow, _spot.Glow, _spot.MoveTolerance, _spot.RefitInterval) = (false, 0.25f, 1.3f, 0.5f, 0.08f, 0.05f);
        _blast = GroundRing.Create("Blast", _root.Transform);
        (_blast.Blanket, _blast.Detail, _blast.Tint, _blast.Opacity, _blast.Glow, _blast.MoveTolerance, _blast.RefitInterval) = (false, 0.5f, BlastTint, 0.9f, 0.4f, 0.15f, 0.1f);
    }

    /// <summary>From the middle of the view to the hand that throws.</summary>
    private static Vector3 HandOf(Vector3 velocity)
    {
        var ahead = velocity.Flat();
        var right = ahead.LengthSquared() > 0.0001f ? Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead)) : Vector3.UnitX;
        return -Vector3.UnitY * HandDrop - right * HandSide;
    }

    /// <summary>The arc leaves the hand and joins the true path.</summary>
    /// <returns>Where along the arc the first touch is, from 0 to 1; -1 for none.</returns>
    private float DrawArc(Vector3 hand, int count, int touch)
    {
        _arc.Count = count;
        var (length, touchedAt) = (0f, -1f);
        for (var i = 0; i < count; i++)
        {
            if (i > 0) length += Vector3.Distance(_drawn[i], _drawn[i - 1]);
            if (i == touch) touchedAt = length;
            _arc[i] = _drawn[i] + hand * Maths.SmoothStep(1f, 0f, length / HandBlend);
        }

        return length > 0.001f && touchedAt >= 0f ? touchedAt / length : -1f;
    }

    private void Paint(ThrowPreviewKind kind, Colours look, float touch)
    {
        var alpha = look.Arc.A;
        (float, float)[] alphas = touch is < 0f or > 0.97f
            ? [(0f, 0f), (FirstSeen, alpha), (1f, alpha)]
            : [(0f, 0f), (Math.Min(Math.Max(touch, 0.08f) - 0.01f, FirstSeen), alpha), (Math.Max(touch, 0.08f), alpha), (Math.Min(Math.Max(touch, 0.08f) + 0.02f, 1f), AfterTouch * alpha), (1f, AfterTouch * alpha)];
        _arc.Colors = new Gradient([(0f, look.Arc), (1f, look.Arc)], alphas);
        _shown = (kind, touch);
        _spot.Tint = look.Spot;
        _pip.StartColor = _pip.EndColor = Color.Lerp(look.Spot, Color.White, 0.35f);
        (_beacon.StartColor, _beacon.EndColor) = (look.Spot with { A = 0.85f }, look.Spot with { A = 0f });
    }

    private void Widen(float end)
    {
        if (Math.Abs(end - _endWidth) <= 0.004f && _arc.WidthCurve is not null) return;
        _endWidth = end;
        _arc.WidthCurve = Curve.Linear((0f, StartWidth), (1f, end));
    }

    private void Mark(in ThrowFlight.Path path, float distance, Colours look, float blast)
    {
        var up = path.Normal.Y > 0.5f ? Vector3.UnitY : path.Normal;
        var at = path.End + path.Normal * (AboveGround - look.Form.Lift);
        _spot.Edge = Math.Clamp(Math.Max(look.Edge, 0.028f * distance), 0.3f, SpotRadius);
        _spot.Place(at, up);
        _blast.Visible = blast > 0f;
        if (blast > 0f) _blast.SetBand(blast, 0.18f).Place(at, up);
        var size = 0.12f + 0.012f * distance;
        // Upright also on a wall: along its normal, whoever faces it would see none of the dot.
        var (middle, half) = (at + up * (0.35f * size), Vector3.UnitY * (size * 0.5f));
        _pip.Width = size;
        _pip.Set(middle - half, middle + half);
    }

    /// <summary>A beam over the place where it will smoke.</summary>
    private void Raise(Vector3 at, float distance)
    {
        _beacon.Width = 0.05f + 0.004f * distance;
        _beacon.Set(at, at + Vector3.UnitY * 1.4f);
    }

    private void LayRun(Vector3 at, Vector3 run)
    {
        // Indoors the bombs burst on the roof, and do nothing below it. What one or two of them hit is none, and a missing pane no way in.
        Span<float> heights = stackalloc float[PlayerEquipment.StrikeBlasts];
        for (var i = 0; i < heights.Length; i++) heights[i] = PlayerEquipment.BlastPoint(at, run, i).Y;
        heights.Sort();
        var top = Math.Max(at.Y, heights[2]);
        _run.Place(at with { Y = top } - run * (RunLength * 0.5f), Vector3.UnitY, run);
        var (side, tip) = (Vector3.Cross(Vector3.UnitY, run) * ArrowWing, On(run * ArrowTip));
        _arrow.Set(On(run * -ArrowBack), On(Vector3.Zero), tip, On(run * ArrowNeck + side), tip, On(run * ArrowNeck - side));

        Vector3 On(Vector3 off) => Ground(at + off) is var ground && top > at.Y + IsRoof ? ground with { Y = Math.Max(ground.Y, top) } : ground;
    }

    private static Vector3 Ground(Vector3 at)
    {
        const float above = 12f, reach = 30f, lift = 0.12f;
        return (Physics.Ray(at + Vector3.UnitY * above, -Vector3.UnitY, reach, Combatant.EnvMask, out var ground) ? ground.Point : at) + Vector3.UnitY * lift;
    }
}

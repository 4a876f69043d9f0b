namespace Quellor;

/// <summary>
/// Shows where a throw will go: a dashed arc from the hand, a spot where it comes to rest, and how far its blast reaches.
/// Only the thrower sees it.
/// </summary>
public sealed class ThrowPreview
{
    private const int MostPoints = 128, DrawnPoints = 32;

    /// <summary>Metres by which the arc starts beside and below the eye, and over which it joins the true path.</summary>
    private const float HandSide = 0.2f, HandDrop = 0.22f, HandBlend = 3.5f;

    private const float StartWidth = 0.018f, DashLength = 0.3f, SpotRadius = 0.9f, SpotEdge = 0.35f;
    private const float FirstSeen = 0.07f, AfterTouch = 0.45f;

    private static readonly Colours Frag = new(new Color(1f, 0.32f, 0.22f, 0.95f), new Color(1f, 0.16f, 0.1f, 0.95f), PlayerEquipment.FragRadius);
    private static readonly Colours Flash = new(new Color(0.95f, 0.97f, 1f, 0.95f), new Color(1f, 1f, 1f, 0.95f), 0f);
    private static readonly Color BlastTint = new(1f, 0.14f, 0.08f);
    private static Material? _dashes, _dot;

    private readonly Vector3[] _path = new Vector3[MostPoints];
    private readonly Vector3[] _drawn = new Vector3[DrawnPoints];
    private SceneObject? _root;
    private LineRenderer _arc = null!, _pip = null!;
    private GroundRing _spot = null!, _blast = null!;
    private (ThrowPreviewKind? Kind, float Touch) _shown;
    private float _endWidth;

    /// <param name="Arc">Colour of the arc.</param>
    /// <param name="Spot">Colour of the spot.</param>
    /// <param name="Blast">Metres; 0 for none.</param>
    private readonly record struct Colours(Color Arc, Color Spot, float Blast);

    public bool Visible => _root.Live() is { Active: true };

    public void Show(ThrowPreviewKind kind, Vector3 origin, Vector3 velocity, float seconds)
    {
        if (!_root.Exists()) Build();
        _root!.SetActive(true);
        var path = ThrowFlight.Simulate(origin, velocity, seconds, _path);
        var (count, touch) = ThrowFlight.Thin(_path.AsSpan(0, path.Count), path.FirstHit, _drawn);
        var look = kind == ThrowPreviewKind.Flash ? Flash : Frag;
        var part = DrawArc(velocity, count, touch);
        if (_shown.Kind != kind || Math.Abs(_shown.Touch - part) > 0.01f) Paint(kind, look, part);
        var distance = Vector3.Distance(path.End, origin);
        Widen(0.022f + 0.0085f * distance);
        Mark(path, distance, look);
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
        _root = new SceneObject("ThrowPreview");
        _shown = default;
        _arc = new SceneObject("Arc", _root.Transform).Add<LineRenderer>(line => (line.Material, line.TextureLength, line.Width) = (_dashes, DashLength, 1f));
        _pip = new SceneObject("Pip", _root.Transform).Add<LineRenderer>(line => line.Material = _dot);
        _spot = GroundRing.Create("Spot", _root.Transform).SetDisc(SpotRadius);
        (_spot.Blanket, _spot.Fill, _spot.EdgeGlow, _spot.Glow, _spot.MoveTolerance, _spot.RefitInterval) = (false, 0.25f, 1.3f, 0.5f, 0.08f, 0.05f);
        _blast = GroundRing.Create("Blast", _root.Transform);
        (_blast.Blanket, _blast.Detail, _blast.Tint, _blast.Opacity, _blast.Glow, _blast.MoveTolerance, _blast.RefitInterval) = (false, 0.5f, BlastTint, 0.9f, 0.4f, 0.15f, 0.1f);
    }

    /// <summary>The arc leaves the hand and joins the true path.</summary>
    /// <returns>Where along the arc the first touch is, from 0 to 1; -1 for none.</returns>
    private float DrawArc(Vector3 velocity, int count, int touch)
    {
        var ahead = velocity with { Y = 0f };
        var right = ahead.LengthSquared() > 0.0001f ? Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead)) : Vector3.UnitX;
        var hand = -Vector3.UnitY * HandDrop - right * HandSide;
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
    }

    private void Widen(float end)
    {
        if (Math.Abs(end - _endWidth) <= 0.004f && _arc.WidthCurve is not null) return;
        _endWidth = end;
        _arc.WidthCurve = Curve.Linear((0f, StartWidth), (1f, end));
    }

    private void Mark(in ThrowFlight.Path path, float distance, Colours look)
    {
        var up = path.Normal.Y > 0.5f ? Vector3.UnitY : path.Normal;
        var at = path.End - path.Normal * 0.03f;
        _spot.Edge = Math.Clamp(Math.Max(SpotEdge, 0.028f * distance), 0.3f, SpotRadius);
        _spot.Place(at, up);
        _blast.Visible = look.Blast > 0f;
        if (look.Blast > 0f) _blast.SetBand(look.Blast, 0.18f).Place(at, up);
        var size = 0.12f + 0.012f * distance;
        var middle = at + up * (0.35f * size);
        _pip.Width = size;
        _pip.Set(middle - up * (size * 0.5f), middle + up * (size * 0.5f));
    }
}

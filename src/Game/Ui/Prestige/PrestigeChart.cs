/*
 * Draws the prestige chart as a function of time alone: the caller passes the seconds to Play,
 * which sets every ring, link, node and name for that moment, so any time can be shown in any
 * order. The first Play builds the shapes, and each gets its start from TimeOf, by its distance
 * from the hub. The web therefore spreads outwards from the foot, and the path names follow.
 */
namespace Quellor;

/// <summary>All of prestige as a chart that draws itself: from one point in the middle of its foot to the medals of three paths.</summary>
public sealed class PrestigeChart : Component
{
    /// <summary>Until all of it is there.</summary>
    public const float Seconds = 4f;

    /// <summary>
    /// Rings fade until 0.45, the web starts its last nodes at 0.45 + 2.7 = 3.15, and these have
    /// popped up by 3.35. A change here has to keep the whole within Seconds.
    /// </summary>
    private const float RingsTime = 0.45f, WebTime = 2.7f, Pop = 0.2f, NamesAt = 3.25f, NameTime = 0.35f;

    // In chart units, which are as large as the plate allows.
    private const float Width = 21f, Height = 14f, PathGap = 7f, RowGap = 2.6f, DialGap = 1.25f, DialSize = 0.95f, HubY = -5.4f, Reach = 10f;

    private readonly List<(UiRect Node, float At)> _nodes = [];
    private readonly List<(UiRect Link, float Length, float At, float Until)> _links = [];
    private readonly List<CanvasGroup> _names = [];
    private CanvasGroup _rings = null!;
    private UiRect _web = null!;
    /// <summary>
    /// Plate units per chart unit at the time of Build, and 0 before it. Shapes keep this measure,
    /// and Play scales the web instead: built at 100, a plate that now fits 50 gives a scale of
    /// 0.5.
    /// </summary>
    private float _unit;

    /// <summary>Fills a plate that has its size.</summary>
    public static PrestigeChart Create(UiRect plate)
    {
        var chart = UiKit.Stretch("PrestigeChart", plate);
        // Cuts off the range rings, the largest of which is 22.2 units across and centred near the
        // foot.
        chart.Object.Add<UiMask>();
        return chart.Object.Add<PrestigeChart>();
    }

    /// <param name="time">Seconds since the card has come.</param>
    public void Play(float time)
    {
        if (_unit <= 0f) Build();
        // The window may get another shape while one reads.
        _web.Scale = new Vector2(Fit() / _unit);
        _rings.Alpha = Maths.Clamp01(time / RingsTime);
        foreach (var (link, length, at, until) in _links) link.SizeDelta = new Vector2(length * Maths.Clamp01((time - at) / (until - at)), 3f);
        foreach (var (node, at) in _nodes)
        {
            // Grows fast and then settles without overshoot: half the time gives 0.5 * 1.25 =
            // 0.625 of the size, the whole time gives 1.
            var part = Maths.Clamp01((time - at) / Pop);
            node.Scale = new Vector2(part * (1.5f - 0.5f * part));
        }

        // The names start at 3.25, 3.38 and 3.51, so the last has its 0.35 seconds by 3.86.
        for (var i = 0; i < _names.Count; i++) _names[i].Alpha = Maths.Rise(0f, NameTime, time - NamesAt - 0.13f * i);
    }

    private void Build()
    {
        var middle = new Vector2(0.5f);
        _unit = Fit();
        _web = UiKit.Rect("Web", Object.Get<UiRect>()!, middle, middle, Vector2.Zero, Vector2.Zero);
        var rings = UiKit.Rect("Rings", _web, middle, middle, Vector2.Zero, Vector2.Zero);
        _rings = rings.Object.Add<CanvasGroup>();
        for (var ring = 1; ring <= 3; ring++) UiKit.Image("Range", rings, middle, middle, new Vector2(0f, HubY * _unit), new Vector2(ring * 7.4f * _unit), UiKit.Ink.WithAlpha(0.05f), PrestigeArt.Ring);
        var hub = new Vector2(0f, HubY);
        for (var path = PrestigePath.Player; path <= PrestigePath.Sentry; path++) AddPath(path, hub);
        Node(hub, 1.5f, UiTheme.Accent, PrestigeArt.Star);
    }

    /// <summary>A chart unit as large as the plate allows.</summary>
    private float Fit()
    {
        var size = Object.Get<UiRect>()!.Size;
        return Math.Min(size.X / Width, size.Y / Height);
    }

    private void AddPath(PrestigePath path, Vector2 hub)
    {
        // Path values 0, 1 and 2 stand at x = -7, 0 and 7.
        var (x, color, middle) = (((int)path - 1) * PathGap, PrestigeArt.ColorOf(path), new Vector2(0.5f));
        var below = hub;
        for (var row = -1; row <= 1; row++)
        {
            var centre = new Vector2(x, row * RowGap);
            Link(below, centre, color);
            below = centre;
            // Four links join the five dials of a row; the last dial is a filled disc, the others
            // are rings.
            for (var dial = -2; dial < 2; dial++) Link(centre + new Vector2(dial * DialGap, 0f), centre + new Vector2((dial + 1) * DialGap, 0f), color);
            for (var dial = -2; dial <= 2; dial++) Node(centre + new Vector2(dial * DialGap, 0f), DialSize, color, dial == 2 ? PrestigeArt.Disc : PrestigeArt.Ring);
        }

        var name = UiKit.Text("Path", _web, middle, middle, new Vector2(x, RowGap + 2.1f) * _unit, new Vector2(PathGap * _unit, 44f), 30, TextAlign.Center, color, bold: true);
        (name.Tracking, name.Text) = (0.12f, PrestigeWebData.PathName(path));
        _names.Add(name.Object.Add<CanvasGroup>());
    }

    /// <summary>
    /// The hub starts at 0.45. A node 5.4 units above it starts at 0.45 + 2.7 * 5.4 / 11, about
    /// 1.78; beyond 11 units the start stays at 3.15.
    /// </summary>
    private static float TimeOf(Vector2 at) => RingsTime + WebTime * Math.Min(1f, (at - new Vector2(0f, HubY)).Length() / (Reach + 1f));

    private void Node(Vector2 at, float size, Color color, Sprite look)
    {
        var middle = new Vector2(0.5f);
        var back = UiKit.Image("Node", _web, middle, middle, at * _unit, new Vector2(size * _unit), new Color(0.05f, 0.056f, 0.06f), PrestigeArt.Disc);
        UiKit.Image("Face", back.Rect, middle, middle, Vector2.Zero, new Vector2(size * _unit), color, look);
        _nodes.Add((back.Rect, TimeOf(at)));
    }

    private void Link(Vector2 from, Vector2 to, Color color)
    {
        // A link grows from its earlier end. In the middle path this turns the links left of the
        // centre round, so that they too run outwards.
        if (TimeOf(from) > TimeOf(to)) (from, to) = (to, from);
        var (way, left) = (to - from, new Vector2(0f, 0.5f));
        var link = UiKit.Image("Link", _web, new Vector2(0.5f), left, from * _unit, Vector2.Zero, color.WithAlpha(0.45f)).Rect;
        link.Rotation = MathF.Atan2(way.Y, way.X) / Maths.DegreesToRadians;
        // Two ends beyond 11 units share the start 3.15; the 0.08 seconds keep Play from dividing
        // by zero there.
        _links.Add((link, way.Length() * _unit, TimeOf(from), Math.Max(TimeOf(to), TimeOf(from) + 0.08f)));
    }
}

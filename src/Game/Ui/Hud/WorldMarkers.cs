namespace Quellor;

/// <summary>
/// Diamonds over places of the world, each with a word. Whoever wants one adds it anew each frame, between <see cref="Begin"/> and
/// <see cref="End"/>. What lies beyond the picture stands at its rim, with an arrow towards it.
/// </summary>
public sealed class WorldMarkers
{
    private const float ArrowAway = 24f, ArrowRoom = 9f;

    /// <summary>Of a marker: its diamond, its letters, and an icon above them; from its middle.</summary>
    private const float Below = -16f, LabelY = 14f, LabelHeight = 24f, IconY = 40f, IconTop = 76f;

    /// <summary>The letters climb over two lines of what is said.</summary>
    private const float HighestLift = 5f * LabelHeight;

    /// <summary>For the longest words of any language.</summary>
    private const float LabelWidth = 440f;

    private static readonly Vector2 Middle = new(0.5f);

    private readonly List<Marker> _pool = new(6);
    private readonly UiRect _hud, _layer;
    private Camera? _eye;
    private int _used;

    private sealed class Marker(UiRect root, UiImage diamond, UiImage arrow, LocText label)
    {
        public readonly UiRect Root = root;
        public readonly UiImage Diamond = diamond;
        public readonly UiImage Arrow = arrow;
        public readonly LocText Label = label;
        public UiImage? Icon;
        public bool Inside;

        /// <summary>By which its letters are beside its diamond, so that none is cut off at the rim.</summary>
        public float Aside;

        /// <summary>The largest scale that it has: marks that swell don't push others about.</summary>
        public float Largest;
    }

    public WorldMarkers(UiRect hud, string name = "WorldMarkers")
    {
        _hud = hud;
        _layer = UiKit.Stretch(name, hud);
        _layer.Transform.SiblingIndex = 2;
    }

    public void Begin()
    {
        _used = 0;
        // Whoever jams the radar also keeps the display from knowing where anything is.
        _eye = !SignalJamField.IsUp && PlayerCombat.Local.Live()?.rig.Live() is { motor: not null } rig ? rig.cam.Live() : null;
    }

    /// <summary>It lies within the picture.</summary>
    public bool Sees(Vector3 place) => _eye.Exists() && Pin(place).Way is null;

    /// <param name="keepInView">False for what matters only while it is looked at.</param>
    /// <param name="largest">The scale up to which it swells.</param>
    public void Add(Vector3 place, Color colour, string label, bool keepInView = true, float scale = 1f, Sprite? icon = null, float largest = 0f)
    {
        if (!_eye.Exists()) return;
        var (at, way) = Pin(place);
        var isInside = way is null;
        if (!isInside && !keepInView) return;
        // Inside the picture it follows every shake, or it would leave its place.
        if (isInside && _eye.WorldToScreen(place) is { Z: > 0.1f } seen) at = new Vector2(seen.X, seen.Y);

        if (_used == _pool.Count) _pool.Add(Make());
        var marker = _pool[_used++];
        if (colour == UiKit.Danger) colour = GameSettings.EnemySign(colour);
        marker.Root.Object.SetActive(true);
        marker.Largest = Math.Max(scale, largest);
        var spot = _layer.FromScreen(at) - _layer.Size * 0.5f;
        marker.Root.Position = spot with { Y = Math.Min(spot.Y, _layer.Size.Y * 0.5f - (icon is null ? LabelY + LabelHeight : IconTop) * marker.Largest) };
        marker.Inside = isInside;
        marker.Root.Scale = new Vector2(scale);
        marker.Diamond.Color = marker.Arrow.Color = marker.Label.Color = colour;
        marker.Label.Text = label;
        marker.Aside = 0f;
        var sticksOut = Math.Abs(marker.Root.Position.X) + HalfOf(marker) * scale - _layer.Size.X * 0.5f;
        if (sticksOut > 0f) marker.Aside = -MathF.CopySign(sticksOut / scale, marker.Root.Position.X);
        marker.Arrow.Enabled = !isInside;
        if (way is { } there)
        {
            marker.Arrow.Rect.Rotation = MathF.Atan2(there.Y, there.X) * Maths.RadiansToDegrees - 90f;
            // Above the diamond are the letters.
            marker.Arrow.Rect.Position = ArrowAway * (there.Y > 0f ? new Vector2(MathF.CopySign(1f, there.X), 0f) : there);
        }

        SetIcon(marker, icon, colour);
    }

    public void End()
    {
        for (var i = _used; i < _pool.Count; i++) _pool[i].Root.Object.SetActive(false);
        if (_used == 0) return;
        // Who is seen keeps his mark, and marks at the rim make room.
        MarkRoom.Open(_hud);
        for (var i = 0; i < _used; i++)
            if (_pool[i].Inside) LiftLabel(_pool[i]);
        for (var i = 0; i < _used; i++)
            if (!_pool[i].Inside) KeepApart(_pool[i]);
    }

    /// <summary>The diamond stays over what it marks, and its letters go up until they can be read. Under something that is told neither can.</summary>
    private void LiftLabel(Marker marker)
    {
        var (lift, top) = (0f, 0.5f * _layer.Size.Y - LabelHeight);
        while (lift < HighestLift && !MarkRoom.IsFree(BoxOf(marker, LabelY + lift))) lift += LabelHeight;
        var at = marker.Root.Position;
        if (lift >= HighestLift || at.Y + LabelY + lift > top || MarkRoom.IsCovered(new HudBox(at.X + Below, at.Y + Below, at.X - Below, at.Y - Below)))
        {
            KeepApart(marker);
            return;
        }

        Lift(marker, lift);
        MarkRoom.Take(BoxOf(marker, Below) is var box ? box with { y1 = box.y1 + lift * marker.Largest } : default);
    }

    private void KeepApart(Marker marker)
    {
        Lift(marker, 0f);
        var box = BoxOf(marker, marker.Inside ? Below : Math.Min(Below, marker.Arrow.Rect.Position.Y - ArrowRoom));
        marker.Root.Position += MarkRoom.Settle(box, box.x1 - box.x0, atRim: !marker.Inside);
    }

    private void Lift(Marker marker, float lift)
    {
        marker.Label.Rect.Position = new Vector2(marker.Aside, LabelY + lift);
        if (marker.Icon.Exists()) marker.Icon.Rect.Position = new Vector2(0f, IconY + lift);
    }

    private static float HalfOf(Marker marker) => Math.Max(marker.Label.PreferredWidth, 36f) * 0.5f + 4f;

    private static HudBox BoxOf(Marker marker, float from)
    {
        var (at, half) = (marker.Root.Position + new Vector2(marker.Aside * marker.Root.Scale.X, 0f), HalfOf(marker));
        var top = (marker.Icon.Live() is { Enabled: true } ? IconTop : LabelY + LabelHeight) + Math.Max(0f, from - LabelY);
        return new HudBox(-half * marker.Largest, from * marker.Largest, half * marker.Largest, top * marker.Largest).Moved(at.X, at.Y);
    }

    /// <summary>Where it stands, like the signs of the shelves: what lies behind is looked for by turning.</summary>
    private (Vector2 At, Vector2? Way) Pin(Vector3 place)
    {
        var rig = PlayerCombat.Local!.rig!;
        return StationMarkers.Pin(SteadyView.See(rig, rig.motor!, place), _eye!, new Vector2(Screen.Width, Screen.Height));
    }

    private static void SetIcon(Marker marker, Sprite? icon, Color colour)
    {
        if (icon is not null && !marker.Icon.Exists())
        {
            marker.Icon = UiKit.Image("Icon", marker.Root, Middle, new(0.5f, 0f), new(0f, IconY), new(34f), Color.White);
            marker.Icon.KeepAspect = true;
            var outline = marker.Icon.Object.Add<UiOutline>();
            (outline.Width, outline.Color) = (2f, Color.Black.WithAlpha(0.6f));
        }

        if (!marker.Icon.Exists()) return;
        marker.Icon.Enabled = icon is not null;
        (marker.Icon.Sprite, marker.Icon.Color) = (icon, colour);
    }

    private Marker Make()
    {
        var root = UiKit.Rect("Marker" + Numbers.Of(_pool.Count), _layer, Middle, Middle, Vector2.Zero, new(40f));
        var diamond = UiKit.Image("Diamond", root, Middle, Middle, Vector2.Zero, new(16f), GameSettings.EnemyColor, UiKit.White);
        diamond.Rect.Rotation = 45f;
        diamond.Object.Add<UiOutline>().Color = Color.Black.WithAlpha(0.6f);
        var arrow = UiKit.Image("Arrow", root, Middle, Middle, Vector2.Zero, new(18f), GameSettings.EnemyColor, RadarBaker.Arrow);
        var label = UiKit.Text("Label", root, Middle, new(0.5f, 0f), new(0f, LabelY), new(LabelWidth, LabelHeight), 18, TextAlign.Bottom, UiKit.Ink, bold: true);
        var outline = label.Object.GetOrAdd<UiOutline>();
        (outline.Width, outline.Color) = (2f, Color.Black.WithAlpha(0.75f));
        return new Marker(root, diamond, arrow, label);
    }
}

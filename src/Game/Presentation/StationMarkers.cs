namespace Quellor;

/// <summary>
/// Leads to the nearest shelf of each kind: an icon over it, or at the rim of the picture with an arrow towards it. A closed one wears a
/// padlock, one that has just opened beats, and while a wave is fought all of them step back.
/// </summary>
public sealed class StationMarkers
{
    private const float FindEvery = 0.25f;

    /// <summary>Metres: whoever stands before a shelf sees it, but not through a floor or the wall behind it; and how far above the ground it is marked.</summary>
    private const float HideNear = 5f, SameFloor = 2f, Height = 1.7f;

    /// <summary>From the rim, in a picture 1080 high: the display has its corners below.</summary>
    private const float AtSides = 70f, AtBottom = 170f, AtTop = 80f;

    /// <summary>The player's own gun stands at the lower rim from here to the right, and what he carries in the corner up to here.</summary>
    private const float GunFrom = 60f, GearUpTo = 70f;

    private const float IconSize = 44f, EdgeSize = 40f, Room = 24f;

    /// <summary>Of the arrow at the rim, from the middle of the icon, and half its size.</summary>
    private const float ArrowAway = EdgeSize * 0.5f + 12f, ArrowRoom = 9f;

    private const float AlphaOpen = 0.95f, AlphaInWave = 0.5f, AlphaClosed = 0.45f;

    /// <summary>Seconds, and how often it swells in that time.</summary>
    private const float PulseTime = 2.4f, Beats = 4f;

    /// <summary>Shares of the way a second. In the picture a mark follows up and down slowly, so that no step makes it nod.</summary>
    private const float Follow = 25f, FollowSteps = 1f / 0.15f;

    /// <summary>What jumps farther than this has another place.</summary>
    private const float Jump = 160f;

    private static readonly Vector2 Middle = new(0.5f);

    private static (StationKind Kind, float Strength, long Frame) _coach = (StationKind.None, 0f, -10);

    /// <summary>Where the mark that stands out was drawn last, from the middle of the display; null while it isn't seen.</summary>
    public static HudBox? CoachBox { get; private set; }

    private readonly UiRect _hud, _layer;
    private readonly Marker[] _markers;
    private float _find;

    private sealed class Marker(StationKind kind, UiRect root, UiImage icon, UiImage arrow, UiImage padlock)
    {
        public readonly StationKind Kind = kind;
        public readonly UiRect Root = root;
        public readonly UiImage Icon = icon, Arrow = arrow, Padlock = padlock;
        public Interactable? Station;
        public bool Open;
        public float Pulse;

        /// <summary>From the middle of the display: where it belongs, and where it is drawn on its way there.</summary>
        public Vector2 At, Drawn;

        /// <summary>Where to look; null for what is in the picture.</summary>
        public Vector2? Way;
    }

    public StationMarkers(UiRect hud)
    {
        _hud = hud;
        _layer = UiKit.Stretch("StationMarkers", hud);
        _layer.Transform.SiblingIndex = 2;
        _markers = [.. StationKinds.Shelves.Select(Make)];
    }

    /// <summary>Makes one kind stand out in this frame and the next.</summary>
    public static void Coach(StationKind kind, float strength) => _coach = (kind, Maths.Clamp01(strength), Clock.Frame);

    /// <param name="director">None while no match is played.</param>
    public void Tick(WaveDirector? director)
    {
        var player = PlayerCombat.Local.Live();
        // Whoever jams the radar also keeps the display from knowing where anything is.
        var sees = director.Exists() && !SignalJamField.IsUp && player is { health.IsAlive: true } && player.rig.Live()?.cam.Live() is not null;
        if (sees)
        {
            Find(player!);
            MarkRoom.Open(_hud);
        }

        CoachBox = null;
        foreach (var marker in _markers)
        {
            var was = marker.Root.Object.ActiveSelf;
            var shown = sees && marker.Station.Exists() && Place(marker, player!);
            marker.Root.Object.SetActive(shown);
            if (shown) Draw(marker, director!.Phase == WavePhase.Active, fresh: !was);
        }
    }

    private void Find(PlayerCombat player)
    {
        _find -= Clock.Delta;
        if (_find > 0f) return;
        _find = FindEvery;
        foreach (var marker in _markers)
        {
            var known = marker.Station.Exists();
            marker.Station = StationKinds.Nearest(marker.Kind, player.Transform.Position);
            var open = marker.Station.Live() is { IsOpen: true };
            if (open && !marker.Open && known) marker.Pulse = 1f;
            marker.Open = open;
        }
    }

    private static bool IsCoached(Marker marker) => marker.Open && marker.Kind == _coach.Kind && Clock.Frame - _coach.Frame <= 1;

    /// <returns>False when the player stands before it. Whoever is led there may still be looking at something else.</returns>
    private bool Place(Marker marker, PlayerCombat player)
    {
        var (shelf, feet) = (marker.Station!.Transform, player.Transform.Position);
        var place = shelf.Position + Vector3.UnitY * Height;
        var from = shelf.InverseTransformPoint(feet);
        if (Vector3.Distance(place, feet) < HideNear && Math.Abs(from.Y) < SameFloor && from.Z > 0f && !IsCoached(marker)) return false;
        var eye = player.rig!.cam!;
        var (at, way) = Pin(SteadyView.See(player.rig, player.motor!, place), eye, new Vector2(Screen.Width, Screen.Height));
        // Inside the picture it follows every shake, or it would leave its place.
        if (way is null && eye.WorldToScreen(place) is { Z: > 0.2f } seen) at = new Vector2(seen.X, seen.Y);
        (marker.At, marker.Way) = (_layer.FromScreen(at) - _layer.Size * 0.5f, way);
        if (way is null)
        {
            var own = new HudBox(-Room, -Room, Room, Room).Moved(marker.At.X, marker.At.Y);
            // Over the shelf, but never under what the display says there.
            if (MarkRoom.IsCovered(own)) MakeRoom(marker, own);
            return true;
        }

        // At the rim they make room for each other with their arrows, and for all else that stands there.
        var arrow = way.Value * ArrowAway;
        var box = new HudBox(Math.Min(arrow.X - ArrowRoom, -Room), Math.Min(arrow.Y - ArrowRoom, -Room), Math.Max(arrow.X + ArrowRoom, Room), Math.Max(arrow.Y + ArrowRoom, Room)).Moved(marker.At.X, marker.At.Y);
        MakeRoom(marker, box);
        return true;
    }

    private static void MakeRoom(Marker marker, HudBox box) => marker.At += MarkRoom.Settle(box, 2f * Room, atRim: marker.Way is not null);

    /// <summary>Pixels of the picture, and where to look for what isn't in it.</summary>
    /// <param name="seen">See <see cref="SteadyView.See"/>.</param>
    internal static (Vector2 At, Vector2? Way) Pin(Vector3 seen, Camera eye, Vector2 screen)
    {
        var unit = Math.Max(screen.Y, 1f) / 1080f;
        var (low, high) = (new Vector2(AtSides, AtBottom) * unit, screen - new Vector2(AtSides, AtTop) * unit);
        var (at, middle) = (SteadyView.ToScreen(eye, seen), screen * 0.5f);
        var ahead = seen.Z > 0.2f;
        if (ahead && at.X > low.X && at.X < high.X && at.Y > low.Y && at.Y < high.Y) return (at, null);
        var way = ahead ? at - middle : WayBehind(seen);
        way = way.LengthSquared() < 0.0001f ? -Vector2.UnitY : Vector2.Normalize(way);
        var x = way.X == 0f ? float.PositiveInfinity : ((way.X > 0f ? high.X : low.X) - middle.X) / way.X;
        var y = way.Y == 0f ? float.PositiveInfinity : ((way.Y > 0f ? high.Y : low.Y) - middle.Y) / way.Y;
        var rim = middle + way * Math.Min(x, y);
        if (rim.X > middle.X + GunFrom * unit && rim.Y < low.Y + GearUpTo * unit) rim = new Vector2(high.X, low.Y + GearUpTo * unit);
        return (rim, way);
    }

    /// <summary>What lies behind is looked for by turning, so it stands low and on the side of the shorter turn.</summary>
    internal static Vector2 WayBehind(Vector3 seen) => new(seen.X, -0.25f * Math.Abs(seen.X) - Math.Abs(seen.Z));

    private static void Draw(Marker marker, bool inWave, bool fresh)
    {
        marker.Pulse = Maths.MoveTowards(marker.Pulse, 0f, Clock.Delta / PulseTime);
        var beat = Math.Abs(MathF.Sin(marker.Pulse * Beats * MathF.PI));
        var color = marker.Open ? StationKinds.Marker : StationKinds.Closed;
        var alpha = Math.Max(beat, marker.Open ? inWave ? AlphaInWave : AlphaOpen : AlphaClosed);
        var coached = IsCoached(marker);
        if (coached)
        {
            color = Color.Lerp(color, UiKit.Accent, 0.85f);
            alpha = Math.Max(alpha, 0.6f + 0.4f * _coach.Strength);
            beat = Math.Max(beat, 0.6f * _coach.Strength);
        }

        marker.Icon.Color = marker.Arrow.Color = color.WithAlpha(alpha);
        marker.Padlock.Enabled = !marker.Open;
        marker.Padlock.Color = StationKinds.Closed.WithAlpha(alpha);

        var size = marker.Way is null ? IconSize : EdgeSize;
        marker.Root.SizeDelta = marker.Icon.Rect.SizeDelta = new Vector2(size);
        marker.Root.Scale = new Vector2(1f + 0.35f * beat);
        if (fresh || Vector2.Distance(marker.Drawn, marker.At) > Jump) marker.Drawn = marker.At;
        marker.Drawn.X += (marker.At.X - marker.Drawn.X) * Part(Follow);
        marker.Drawn.Y += (marker.At.Y - marker.Drawn.Y) * Part(marker.Way is null ? FollowSteps : Follow);
        marker.Root.Position = marker.Drawn;
        if (coached) CoachBox = new HudBox(-Room, -Room, Room, Room).Moved(marker.Drawn.X, marker.Drawn.Y);

        marker.Arrow.Enabled = marker.Way is not null;
        if (marker.Way is not { } way) return;
        (marker.Arrow.Rect.Rotation, marker.Arrow.Rect.Position) = (MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees, way * ArrowAway);

        static float Part(float rate) => 1f - MathF.Exp(-rate * Clock.Delta);
    }

    private Marker Make(StationKind kind)
    {
        var root = UiKit.Rect($"Station_{kind}", _layer, Middle, Middle, Vector2.Zero, new(IconSize));
        root.Object.SetActive(false);
        var icon = UiKit.Image("Icon", root, Middle, Middle, Vector2.Zero, new(IconSize), StationKinds.Marker, StationKinds.MarkerIcon(kind));
        icon.Object.Add<UiOutline>().Color = Color.Black.WithAlpha(0.5f);
        return new Marker(
            kind, root, icon,
            UiKit.Image("Chevron", root, Middle, Middle, Vector2.Zero, new(18f), StationKinds.Marker, HudIcons.Get(HudIcons.ChevronArrow)),
            UiKit.Image("Lock", root, Middle, Middle, new(16f, -14f), new(20f), StationKinds.Closed, HudIcons.Get(HudIcons.Lock)));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_coach, CoachBox) = ((StationKind.None, 0f, -10), null);
}

using System.Globalization;

namespace Quellor;

/// <summary>What the player can move when he plays on the glass. The names are kept in saved layouts.</summary>
public enum HudBlock : byte { Map, Ammo, Health, Feed, Partner, Boss, Xp }

/// <summary>Where a player has put a block: from a corner of the safe area inwards, in units of the display.</summary>
public readonly record struct HudBlockPlace(HudCorner corner, float x, float y, float scale);

/// <summary>Where a block stands.</summary>
/// <param name="Scale">As the player likes it.</param>
/// <param name="Moved">He has put it there himself.</param>
public readonly record struct HudSpot(HudBox Box, float Scale, bool Moved);

/// <summary>The blocks of the display between buttons on the glass. What the player hasn't moved makes room for whatever he has.</summary>
public static class HudBlocks
{
    public const int Count = 7;
    public const float MinScale = 0.75f, MaxScale = 1.3f;

    private const float Gap = 10f, FromPause = 40f, PauseReach = 130f;

    /// <summary>Whoever comes first keeps his usual place: who is fought matters more than who has fallen.</summary>
    private static readonly HudBlock[] ByRank = [HudBlock.Map, HudBlock.Ammo, HudBlock.Health, HudBlock.Boss, HudBlock.Feed, HudBlock.Partner, HudBlock.Xp];

    private static readonly string[] Names = ["MINIMAP", "AMMO", "HEALTH", "KILL FEED", "PARTNER", "BOSS BAR", "XP BOOST"];
    private static readonly string[] Corners = ["BR", "BL", "TR", "TL", "TC", "BC"];

    public static string Name(HudBlock block) => Names[(int)block];

    /// <summary>Only who wants to know everything is told how the partner is.</summary>
    public static bool Shown(HudBlock block, HudMode mode) => block != HudBlock.Partner || mode == HudMode.Full;

    /// <summary>Room that a block takes at its usual size, with everything that may hang on it.</summary>
    public static Vector2 Size(HudBlock block, HudMode mode) => block switch
    {
        HudBlock.Map     => new(HudCoreLayout.RadarHudSize, 370f),
        HudBlock.Ammo    => mode == HudMode.Full ? new(460f, 215f) : new Vector2(500f, 300f) * HudCoreLayout.CleanAmmoScale,
        HudBlock.Health  => mode == HudMode.Full ? new(470f, 110f) : new(700f, 40f),
        HudBlock.Feed    => new(420f, 190f),
        HudBlock.Partner => new(340f, 88f),
        HudBlock.Boss    => new(580f, 100f),
        _                => new(150f, 58f),
    };

    /// <summary>Places for all of them.</summary>
    /// <param name="buttons">What fingers press, in units of the display.</param>
    /// <param name="held">The player is just moving it: it follows him over anything.</param>
    /// <param name="ready">The button that breaks have.</param>
    public static HudSpot[] Arrange(
        HudMode mode, in HudCoreLayout.Screen screen, IReadOnlyList<HudBox> buttons, IReadOnlyDictionary<HudBlock, HudBlockPlace> moved, HudBlock? held = null, HudBox? ready = null)
    {
        var (spots, taken, safe) = (new HudSpot[Count], new List<HudBox>(buttons), HudCoreLayout.SafeBox(screen));
        foreach (var (block, place) in moved)
        {
            if (!Shown(block, mode)) continue;
            var box = HudRules.Clamp(Box(place, Size(block, mode) * place.scale, safe, screen.leftHanded), safe);
            if (block != held && HudRules.AnyOverlap(box, taken, 0f)) box = HudRules.Nudge(box, taken, safe, Gap);
            spots[(int)block] = new HudSpot(box, place.scale, Moved: true);
            taken.Add(box);
        }

        var usual = HudCoreLayout.Solve(mode, screen);
        foreach (var block in ByRank)
        {
            if (spots[(int)block].Moved || !Shown(block, mode)) continue;
            var box = Usual(block, Size(block, mode), usual, screen);
            if (HudRules.AnyOverlap(box, taken, Gap)) box = HudRules.Nudge(box, taken, safe, Gap);
            spots[(int)block] = new HudSpot(box, 1f, Moved: false);
            taken.Add(box);
        }

        if (ready is { } button) MakeWay(spots, buttons, button, safe);
        return spots;
    }

    /// <summary>Only what lies under the button moves, and the rest stands as it did in the fight. Touching it does no harm, and what only fights have is in nobody's way.</summary>
    private static void MakeWay(HudSpot[] spots, IReadOnlyList<HudBox> buttons, HudBox ready, HudBox safe)
    {
        foreach (var block in ByRank)
        {
            if (IsForFights(block) || spots[(int)block] is not { Moved: false } spot || !spot.Box.Overlaps(ready, -Gap)) continue;
            List<HudBox> taken = [.. buttons, ready, .. ByRank.Where(other => other != block && !IsForFights(other)).Select(other => spots[(int)other].Box)];
            if (HudRules.Nudge(spot.Box, taken, safe, Gap) is var beside && !HudRules.AnyOverlap(beside, taken, 0f)) spots[(int)block] = spot with { Box = beside };
        }

        static bool IsForFights(HudBlock block) => block is HudBlock.Boss or HudBlock.Feed;
    }

    public static HudBox Box(in HudBlockPlace place, Vector2 size, HudBox safe, bool leftHanded)
    {
        var corner = leftHanded ? Mirror(place.corner) : place.corner;
        var x = corner switch
        {
            HudCorner.TopRight or HudCorner.BottomRight => safe.x1 - place.x - size.X,
            HudCorner.TopLeft or HudCorner.BottomLeft => safe.x0 + place.x,
            _ => safe.Cx + (leftHanded ? -place.x : place.x) - size.X * 0.5f,
        };
        var y = corner is HudCorner.TopRight or HudCorner.TopLeft or HudCorner.TopCentre ? safe.y1 - place.y - size.Y : safe.y0 + place.y;
        return new HudBox(x, y, x + size.X, y + size.Y);
    }

    /// <summary>From the corner that is nearest, so that it stays there on another screen.</summary>
    public static HudBlockPlace PlaceOf(HudBox box, float scale, HudBox safe, bool leftHanded)
    {
        var (third, top) = ((safe.x1 - safe.x0) / 3f, box.Cy >= safe.Cy);
        var y = top ? safe.y1 - box.y1 : box.y0 - safe.y0;
        if (Math.Abs(box.Cx - safe.Cx) <= 0.5f * third)
            return new(top ? HudCorner.TopCentre : HudCorner.BottomCentre, leftHanded ? safe.Cx - box.Cx : box.Cx - safe.Cx, y, scale);
        var left = box.Cx < safe.Cx;
        var corner = (top, left) switch { (true, true) => HudCorner.TopLeft, (true, false) => HudCorner.TopRight, (false, true) => HudCorner.BottomLeft, _ => HudCorner.BottomRight };
        return new(leftHanded ? Mirror(corner) : corner, left ? box.x0 - safe.x0 : safe.x1 - box.x1, y, scale);
    }

    /// <summary>As it is kept: "Map:TL,12,40,1;Boss:TC,0,22,1.3". What can't be read is left out.</summary>
    public static Dictionary<HudBlock, HudBlockPlace> Parse(string text)
    {
        var found = new Dictionary<HudBlock, HudBlockPlace>();
        foreach (var piece in text.Split(';'))
        {
            var parts = piece.Split(':', ',');
            if (parts.Length == 5 && Enum.TryParse<HudBlock>(parts[0], out var block) && Enum.IsDefined(block) && Array.IndexOf(Corners, parts[1]) is >= 0 and var corner
                && Number(parts[2], out var x) && Number(parts[3], out var y) && Number(parts[4], out var scale))
                found[block] = new HudBlockPlace((HudCorner)corner, x, y, Math.Clamp(scale, MinScale, MaxScale));
        }

        return found;

        static bool Number(string text, out float number) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
    }

    public static string Serialize(IReadOnlyDictionary<HudBlock, HudBlockPlace> places) => string.Join(';', places.OrderBy(static one => one.Key)
        .Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Key}:{Corners[(int)one.Value.corner]},{one.Value.x:0.#},{one.Value.y:0.#},{one.Value.scale:0.##}")));

    private static HudBox Usual(HudBlock block, Vector2 size, in HudCoreLayout.Result usual, in HudCoreLayout.Screen screen)
    {
        var (safe, radar, pause) = (usual.safe, usual.radar, PauseReach * HudRules.TouchToHud(screen.touchRefH, screen.k));
        var (x, top) = block switch
        {
            HudBlock.Map     => (radar.x0, radar.y1),
            HudBlock.Ammo    => (radar.x1 + 24f, radar.y1),
            HudBlock.Health  => (screen.leftHanded ? safe.x1 - HudCoreLayout.VitDefX - size.X : usual.vitals.x0, usual.vitals.y0 + size.Y),
            HudBlock.Feed    => (safe.x1 - pause - FromPause - size.X, safe.y1 - 40f),
            HudBlock.Partner => (safe.x1 - 40f - size.X, safe.y1 - pause - 20f),
            HudBlock.Boss    => (safe.Cx - size.X * 0.5f, safe.y1 - 22f),
            _                => (radar.x1 + 14f, radar.y1),
        };
        return new HudBox(x, top - size.Y, x + size.X, top);
    }

    private static HudCorner Mirror(HudCorner corner) => corner switch
    {
        HudCorner.BottomRight => HudCorner.BottomLeft,
        HudCorner.BottomLeft  => HudCorner.BottomRight,
        HudCorner.TopRight    => HudCorner.TopLeft,
        HudCorner.TopLeft     => HudCorner.TopRight,
        _                     => corner,
    };
}

/*
 * Sorts map stations into kinds and gives the words and icons that go with each. Of turns an
 * Interactable into a StationKind, and Nearest runs it on the stations in Interactable.All to find
 * one of a wanted kind. Name, Icon and MarkerIcon fold the seven real kinds into three families,
 * so Mods and Ammo look like Weapons, and Perks and Squad like Support. Nothing is cached: a
 * station's kind is worked out anew at each call.
 */
namespace Quellor;

/// <summary>
/// None is zero, so a default value means no station.
/// </summary>
public enum StationKind : byte { None, Weapons, Mods, Equipment, Support, Perks, Squad, Ammo }

/// <summary>What a station on the map is to players: its family, and how that looks wherever it is shown.</summary>
public static class StationKinds
{
    public static readonly Color Open = new(1f, 0.62f, 0.3f);
    public static readonly Color Closed = new(0.62f, 0.64f, 0.62f);
    public static readonly Color Marker = new(0.36f, 0.8f, 1f);

    /// <summary>Those that stand in every map.</summary>
    public static readonly StationKind[] Shelves = [StationKind.Weapons, StationKind.Equipment, StationKind.Support];

    /// <summary>
    /// Arms are tried from the top, so a menuOnly station gives None whatever its type.
    /// </summary>
    public static StationKind Of(Interactable? station) => station switch
    {
        null or { menuOnly: true } => StationKind.None,
        WeaponRack => StationKind.Weapons,
        AttachmentStation => StationKind.Mods,
        PerkStation => StationKind.Perks,
        CompanionUpgradeStation => StationKind.Squad,
        Armory armory => armory.kind switch { ArmoryKind.Weapons => StationKind.Weapons, ArmoryKind.Equipment => StationKind.Equipment, _ => StationKind.Support },
        AmmoCrate => StationKind.Ammo,
        EquipmentStation => StationKind.Equipment,
        SupportStation => StationKind.Support,
        _ => StationKind.None,
    };

    /// <summary>
    /// A kind added to the enum but not here falls through to the empty string; Icon and MarkerIcon
    /// give null instead.
    /// </summary>
    public static string Name(StationKind kind) => kind switch
    {
        StationKind.Weapons or StationKind.Mods or StationKind.Ammo => "WEAPON ARMORY",
        StationKind.Equipment => "EQUIPMENT ARMORY",
        StationKind.Support or StationKind.Perks or StationKind.Squad => "SUPPORT ARMORY",
        _ => "",
    };

    /// <summary>Of <see cref="HudIcons"/>, for words about it.</summary>
    public static string? Icon(StationKind kind) => kind switch
    {
        StationKind.Weapons or StationKind.Mods or StationKind.Ammo => HudIcons.Weapons,
        StationKind.Equipment => HudIcons.Equipment,
        StationKind.Support or StationKind.Perks or StationKind.Squad => HudIcons.Support,
        _ => null,
    };

    public static Sprite? MarkerIcon(StationKind kind) => kind switch
    {
        StationKind.Weapons or StationKind.Mods or StationKind.Ammo => HudIcons.Get(HudIcons.MarkerHandgun),
        StationKind.Equipment => HudIcons.Get(HudIcons.MarkerEquipment),
        StationKind.Support or StationKind.Perks or StationKind.Squad => HudIcons.Get(HudIcons.MarkerSupport),
        _ => null,
    };

    /// <summary>An open one before any closed one.</summary>
    public static Interactable? Nearest(StationKind kind, Vector3 from)
    {
        // Added to a squared distance, so it weighs as much as 1000 units of way: a closed station
        // 2 away scores 1000004 and loses to an open one 30 away, with 900.
        const float closed = 1e6f;
        Interactable? best = null;
        var least = float.MaxValue;
        foreach (var station in Interactable.All)
        {
            if (!station.Running || Of(station) != kind) continue;
            var score = Vector3.DistanceSquared(station.Transform.Position, from) + (station.IsOpen ? 0f : closed);
            // Strictly less, so on a tie the earlier station stays.
            if (score < least) (best, least) = (station, score);
        }

        return best;
    }
}

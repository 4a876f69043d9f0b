/*
 * Chooses the picture of the killer from the cause of death and the killer's role, the first
 * matching arm deciding.
 */
namespace Quellor;

// What brought the player down, as a picture for the report.
public static partial class HudArt
{
    /// <summary>Null when nobody knows.</summary>
    public static Sprite? KillerGlyph(in KillerRecord killer) => killer.Valid ? HudIcons.Get(KillerIcon(killer)) : null;

    /// <summary>
    /// Order matters: the listed causes stand before the arm for any role, so a fall shows the fall
    /// even if a role is known. A grenade without a role drops to the second arm.
    /// </summary>
    private static string KillerIcon(in KillerRecord killer) => (killer.cause, killer.role) switch
    {
        (DeathCause.Grenade, { } role)              => EnemyArchetype.Of(role).blast?.Picture ?? HudIcons.HudFrag,
        (DeathCause.Grenade or DeathCause.Blast, _) => HudIcons.HudFrag,
        (DeathCause.SapperCharge, _)                => HudIcons.HudC4,
        (DeathCause.Gas, _)                         => HudIcons.KillerGas,
        (DeathCause.Fall, _)                        => HudIcons.KillerFall,
        (_, { } role)                               => EnemyArchetype.Of(role).picture,
        _                                           => HudIcons.KillerSoldier,
    };
}

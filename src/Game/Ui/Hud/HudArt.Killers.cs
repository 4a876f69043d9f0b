namespace Quellor;

// What brought the player down, as a picture for the report.
public static partial class HudArt
{
    /// <summary>Null when nobody knows.</summary>
    public static Sprite? KillerGlyph(in KillerRecord killer) => killer.Valid ? HudIcons.Get(KillerIcon(killer)) : null;

    private static string KillerIcon(in KillerRecord killer) => (killer.cause, killer.role) switch
    {
        (DeathCause.Grenade, EnemyRole.Observer)    => HudIcons.KillerObserver,
        (DeathCause.Grenade or DeathCause.Blast, _) => HudIcons.HudFrag,
        (DeathCause.SapperCharge, _)                => HudIcons.HudC4,
        (DeathCause.Gas, _)                         => HudIcons.KillerGas,
        (DeathCause.Fall, _)                        => HudIcons.KillerFall,
        (_, EnemyRole.Marksman)                     => HudIcons.PerkSnapSight,
        (_, EnemyRole.Armored or EnemyRole.Heavy)   => HudIcons.KillerHeavy,
        (_, EnemyRole.Hornet)                       => HudIcons.KillerDrone,
        (_, EnemyRole.Sapper)                       => HudIcons.HudC4,
        (_, EnemyRole.Censer)                       => HudIcons.KillerGas,
        (_, EnemyRole.Bastion)                      => HudIcons.RiotShield,
        (_, EnemyRole.Kite)                         => HudIcons.KillerHelicopter,
        (_, { } boss) when Bosses2.IsHeli(boss)     => HudIcons.KillerHelicopter,
        (_, EnemyRole.Hound)                        => HudIcons.KillerHound,
        (_, EnemyRole.Observer)                     => HudIcons.KillerObserver,
        _                                           => HudIcons.KillerSoldier,
    };
}

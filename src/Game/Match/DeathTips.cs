/*
 * Chooses the title and the advice shown for a death from its KillerRecord. For goes through pairs
 * of cause and role from top to bottom and takes the first that fits, so the order of its arms is
 * part of the logic. Bosses and enemy archetypes bring texts of their own; Generic steps in where
 * there is nothing more exact to say.
 */
namespace Quellor;

/// <summary>What to do better next time, by what ended this one.</summary>
public static class DeathTips
{
    /// <summary>
    /// Armor is only advised once it is unlocked, which is looked up at each read.
    /// </summary>
    public static string Generic => Profile.IsUnlocked("equip.Armor") ? "Buy armor and a better gun between waves" : "Buy a better gun between waves";

    /// <summary>
    /// Worked out at each read, so the words follow the prompts set at that moment. Gamepad and the
    /// default name the same control and differ only in hold or press.
    /// </summary>
    private static string ThrowBackControl => GameSettings.Prompts switch
    {
        GameSettings.PromptScheme.Touch   => "tap " + Key("THROW"),
        GameSettings.PromptScheme.Gamepad => "hold " + Key(GameSettings.KeyText("Interact", "key/e")),
        _                                 => "press " + Key(GameSettings.KeyText("Interact", "key/e")),
    };

    /// <summary>The enemy in capitals; empty when it was none.</summary>
    public static string EnemyName(in KillerRecord killer) =>
        killer.role is null ? "" : killer.enemyName.ToUpperInvariant();

    public static (string Title, string Tip) For(in KillerRecord killer)
    {
        var name = EnemyName(killer);
        var melee = killer.cause == DeathCause.Melee;
        // Special cases have to stay above general ones. A boss who kills with a grenade gets his
        // own counter, as his arm stands before the grenades, but a fall stays a fall whoever is
        // recorded. A grenade takes the text of the role's own blast if it has one, and otherwise
        // the frag text, with the name added only when there is one. Gunfire and melee without a
        // role fall through to the two arms with neutral titles, and a cause without an arm ends
        // at OVERRUN.
        return (killer.cause, killer.role) switch
        {
            (DeathCause.Fall, _)                               => ("FALL", "Take the stairs next time"),
            (_, { } boss) when BossDefs.IsBoss(boss)           => (name, BossDefs.For(boss) is { counter: { Length: > 0 } counter } ? counter : Generic),
            (DeathCause.AimedShot, _)                          => ($"{name} - AIMED SHOT", "Red laser? Break line of sight"),
            (DeathCause.ShieldBash, _)                         => ("SHIELD BASH", "Flank the Bastion, never close in"),
            (DeathCause.Stomp, _)                              => ("BULWARK STOMP", "Keep your distance from the Bulwark"),
            (DeathCause.DroneDive, _)                          => ("KAMIKAZE DRONE", "Sidestep the drone's dive, or shoot it first"),
            (DeathCause.Grenade, { } role) when EnemyArchetype.Of(role).blast is { } own => (own.Title, own.Tip),
            (DeathCause.Grenade, _)                            => (name.Length > 0 ? $"FRAG GRENADE - {name}" : "FRAG GRENADE", $"Run, or {ThrowBackControl} to throw it back"),
            (DeathCause.SapperCharge, _)                       => ("SAPPER MINE", "Red ring on the ground? Shoot the mine from afar"),
            (DeathCause.Gas, _)                                => ("CENSER GAS", "Keep moving, get out of the gas"),
            (DeathCause.GunRun, _)                             => ("GUNSHIP GUN RUN", "Searchlight on you? Get under a solid roof"),
            (DeathCause.GunshipCrash, _)                       => ("GUNSHIP CRASH", "Get clear of the crash ring"),
            (DeathCause.Blast, _)                              => ("EXPLOSION", "Watch for red barrels, charges and grenades"),
            (DeathCause.RocketSalvo, _)                        => ("ROCKET SALVO", "Red rings on the ground? Step out of them"),
            (DeathCause.MilitiaSniper, _)                      => ("MILITIA SNIPER", "Shots from the chopper doors? Break line of sight"),
            (DeathCause.Gunfire or DeathCause.Melee, { } role) => (name, RoleTip(role, melee)),
            (DeathCause.Gunfire, _)                            => ("ENEMY FIRE", Generic),
            (DeathCause.Melee, _)                              => ("CLOSE QUARTERS", Generic),
            _                                                  => ("OVERRUN", Generic),
        };
    }

    /// <summary>
    /// The same enemy has two tips: closeTip for a death by melee, tip for one by gunfire.
    /// </summary>
    public static string RoleTip(EnemyRole role, bool melee) => melee ? EnemyArchetype.Of(role).closeTip : EnemyArchetype.Of(role).tip;

    /// <summary>
    /// The colour tag becomes part of the tip's text, so whatever shows a tip has to understand
    /// such tags.
    /// </summary>
    private static string Key(string control) => $"<color=#FFB840>{control}</color>";
}

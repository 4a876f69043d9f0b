/*
 * Builds the commander's line from a wave's number, its modifier, and the roles and variants that
 * WaveTitleCard lists for it. For puts the number of contacts in front of BriefingTail, which has
 * the two shared lists filled and then picks a sentence by modifier. What the modifier doesn't
 * settle goes to MostUrgent, which weighs special variants and roles against each other. It reads
 * the same lists, so they must hold this wave before it runs.
 */
namespace Quellor;

/// <summary>What the commander says of a wave seconds before it comes: how many, and what to watch out for.</summary>
public static class Briefings
{
    /// <summary>
    /// Shared, like Variants, by all calls: BriefingTail has both filled, and MostUrgent takes no
    /// wave of its own but reads what they hold at that moment.
    /// </summary>
    private static readonly List<EnemyRole> Roles = new(9);
    private static readonly List<EnemyVariant> Variants = new(4);

    /// <summary>Those who are more than their role. What is said of a role stands in its row.</summary>
    private static readonly (EnemyVariant Variant, int Urgency, string Line)[] Special =
    [
        (EnemyVariant.Explosive, 100, "Launcher heavy on the board."),
        (EnemyVariant.Bomb,      75,  "Bomb dogs in the mix. Drop them early, then back off before the pack blows."),
        (EnemyVariant.Mines,     74,  "Mine layers in the mix. Watch doorways for red lights."),
    ];

    /// <param name="contacts">0 while nobody knows.</param>
    public static string For(int wave, WaveModifier modifier, int contacts) =>
        $"{(contacts > 0 ? $"Hostiles inbound, {Numbers.Of(contacts)} contacts." : "Hostiles inbound.")} {BriefingTail(wave, modifier)}";

    public static string BriefingTail(int wave, WaveModifier modifier)
    {
        WaveTitleCard.RolesIn(wave, Roles);
        WaveTitleCard.VariantsIn(wave, Variants);
        var launcher = Variants.Contains(EnemyVariant.Explosive);
        var heavy = WaveTitleCard.Name(EnemyRole.Heavy);
        // Arms are tried from the top, so one with a condition must stand above the plain one of
        // the same modifier. Boss has no plain arm: where NoBulwarkToAnnounce is true it falls
        // through to MostUrgent.
        return modifier switch
        {
            WaveModifier.Rush                                                       => "Fast movers. They'll be on you quick.",
            WaveModifier.ArmoredColumn                                              => $"Armored column, {WaveTitleCard.Plural(EnemyRole.Armored)} leading. Hit them from the side.",
            WaveModifier.EliteHunt                                                  => "Hunter teams, and they're tracking you. Keep moving.",
            WaveModifier.Swarm                                                      => "Big numbers, light kit. Don't let them bunch you up.",
            WaveModifier.Haze                                                       => $"{MapCatalog.CurrentHaze} rolling in. Visibility's poor, keep it tight.",
            WaveModifier.MiniBoss when launcher                                     => "Launcher heavy attached.",
            WaveModifier.MiniBoss                                                   => $"Heavy asset attached. Expect a {heavy} mid-assault.",
            WaveModifier.Boss when !BossSchedule.NoBulwarkToAnnounce(wave)          => $"{(launcher ? "Launcher heavy" : heavy)} confirmed. This is the big one.",
            WaveModifier.Pack when Variants.Contains(EnemyVariant.Bomb)             => "Bomb dogs out front. Drop them early, then back off before the pack blows.",
            WaveModifier.Pack                                                       => "Dogs out front. Watch for the crouch, then sidestep and fire.",
            _                                                                       => MostUrgent(),
        };
    }

    /// <summary>For waves whose modifier says nothing.</summary>
    private static string MostUrgent()
    {
        // Starting from 0 means that an urgency must be above 0 to replace the rifle squads.
        var (most, line) = (0, "Rifle squads. Hold the yard.");
        foreach (var (variant, urgency, said) in Special)
            if (urgency > most && Variants.Contains(variant)) (most, line) = (urgency, said);
        // Roles come second and must exceed what the variants reached, not just equal it: against
        // Bomb's 75 a role with 75 changes nothing, one with 76 takes the line. Roles without an
        // archetype or a warning are passed over.
        foreach (var role in Roles)
            if (EnemyArchetype.Of(role) is { warning.Length: > 0 } type && type.urgency > most) (most, line) = (type.urgency, type.warning);
        return line;
    }
}

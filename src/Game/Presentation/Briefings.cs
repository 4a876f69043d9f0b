namespace Quellor;

/// <summary>What the commander says of a wave seconds before it comes: how many, and what to watch out for.</summary>
public static class Briefings
{
    private static readonly List<EnemyRole> Roles = new(9);
    private static readonly List<EnemyVariant> Variants = new(4);

    /// <summary>For waves without a theme; the first that is there is named.</summary>
    private static readonly (Func<bool> Comes, string Line)[] Threats =
    [
        (() => Variants.Contains(EnemyVariant.Explosive), "Launcher heavy on the board."),
        (() => Roles.Contains(EnemyRole.Kite),            "Gunship on the board."),
        (() => Roles.Contains(EnemyRole.Observer),        "Mortar observer out there. Break line of sight or take the observer out."),
        (() => Variants.Contains(EnemyVariant.Bomb),      "Bomb dogs in the mix. Drop them early, then back off before the pack blows."),
        (() => Variants.Contains(EnemyVariant.Mines),     "Mine layers in the mix. Watch doorways for red lights."),
        (() => Roles.Contains(EnemyRole.Hound),           "Dogs in the mix. Watch for the crouch, then sidestep."),
        (() => Roles.Contains(EnemyRole.Shroud),          "Smoke teams pushing. Hear a pin, look away and move."),
        (() => Roles.Contains(EnemyRole.Bastion),         "Shield troops pushing. Hold their front, hit them from the side."),
        (() => Roles.Contains(EnemyRole.Censer),          "Gas grenadiers in the mix. Don't sit still."),
        (() => Roles.Contains(EnemyRole.Sapper),          "Sappers in the mix. Watch your footing."),
        (() => Roles.Contains(EnemyRole.Hornet),          "Drone packs airborne. Sidestep the dives."),
        (() => Roles.Contains(EnemyRole.Marksman),        "Spotters on the long lanes. Use cover."),
        (() => Roles.Contains(EnemyRole.Flanker),         "Expect them to work your flanks."),
        (() => Roles.Contains(EnemyRole.Rusher),          "Breachers pushing close. Keep your distance."),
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
            _                                                                       => Array.Find(Threats, static threat => threat.Comes()).Line ?? "Rifle squads. Hold the yard.",
        };
    }
}

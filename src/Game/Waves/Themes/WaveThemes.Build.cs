/*
 * Builds a themed wave from its plan row in a chain of steps whose order matters. Curves and beat
 * factors set goals for weight, damage and health; a Bag buys the kit first, with room held back
 * for planned riflemen and bosses, and riflemen then take up the damage and bodies that are left.
 * The list of pushes is changed in place from there on: promoted, given its announced pushes,
 * capped by bodies, raised towards the health goal and cut back to the damage goal. ClimbTuning
 * then makes its elites and paces the finished wave.
 */
namespace Quellor;

// From the plan's row to a wave.
public static partial class WaveThemes
{
    private const int BodyCap = 30;
    private const int EscortGunshipFrom = 23;
    private const int SecondExplosiveFrom = 45;
    private const int EliteHeavyFrom = 50;
    private const int LeastRiflemen = 3;
    private const int MostHpWardens = 3;

    /// <summary>Damage a second of a heavy gun, and of the guard that every wave has.</summary>
    private const float GunLineDps = 74f, FirstGuardDps = 51f;

    /// <summary>The kit gets at least this share of the weight; riflemen share the rest.</summary>
    private const float LeastKitShare = 0.4f;

    private const float LeftoverEliteShare = 0.5f;
    private const float LightCommandGuns = 0.9f;
    private const float DpsSlack = 1.1f;

    /// <summary>
    /// Shares of the first three pushes. The last push takes what remains, so rounding neither
    /// loses nor adds a rifleman.
    /// </summary>
    private static readonly float[] PushShares = [0.3f, 0.25f, 0.2f];

    /// <summary>Plain soldiers of a wave: their shares, and what one weighs and deals on average.</summary>
    private readonly record struct RifleMix(float std, float rsh, float flk)
    {
        public float Weight => std * WaveThemes.Weight(EnemyRole.Standard, false, EnemyVariant.None)
            + rsh * WaveThemes.Weight(EnemyRole.Rusher, false, EnemyVariant.None) + flk * WaveThemes.Weight(EnemyRole.Flanker, false, EnemyVariant.None);

        public float Dps => std * WaveThemes.Dps(EnemyRole.Standard) + rsh * WaveThemes.Dps(EnemyRole.Rusher) + flk * WaveThemes.Dps(EnemyRole.Flanker);

        public static RifleMix Of(ThemeDef[] themes)
        {
            // Each theme is brought to a sum of 1 first, so all count alike whatever their raw
            // numbers. Shares 0.6, 0.15, 0.25 and 0.5, 0, 0.5 average to 0.55, 0.075, 0.375. A
            // theme needs at least one share above zero, since sum is a divisor.
            var (std, rsh, flk) = (0f, 0f, 0f);
            foreach (var theme in themes)
            {
                var sum = theme.std + theme.rsh + theme.flk;
                std += theme.std / sum;
                rsh += theme.rsh / sum;
                flk += theme.flk / sum;
            }

            var all = std + rsh + flk;
            return new RifleMix(std / all, rsh / all, flk / all);
        }
    }

    /// <summary>A fresh wave each time. It depends on the map, its bosses and nothing else.</summary>
    public static WaveDef Build(int wave)
    {
        var row = Row(wave);
        var themes = row.Count > 0 ? Array.ConvertAll(row.Themes, theme => Def(theme)!) : [Def(WaveTheme.CombinedArms)!];
        var boss = row.beat == WaveBeat.Boss ? BossDefs.At(wave) : null;
        var bosses = ScheduleInfo(wave);
        var gunLine = row.beat == WaveBeat.GunLine;
        // The first officers go easy on squads that met fewer specialists so far.
        var lightCommand = wave < CommandEliteFrom && OwnOrder() && row.Has(WaveTheme.Command);

        var beat = Of(row.beat);
        var scale = themes.Average(theme => theme.scale);
        var mix = RifleMix.Of(themes);
        var goal = WeightGoal.At(wave) * beat.weight;
        var dpsGoal = scale * DpsGoal.At(wave) * beat.dps * (lightCommand ? LightCommandGuns : 1f);
        // A first estimate, used to hold back weight and bodies before the kit is bought; the real
        // number follows from what the bag leaves. For example, a rifles factor of 0.6 at wave 22
        // gives 0.6 * 14 = 8.4, so 8.
        var planned = Math.Max(LeastRiflemen, Maths.RoundToInt(themes.Average(theme => theme.rifles) * Riflemen.At(wave) * (row.beat == WaveBeat.Breather ? 0.85f : 1f)));
        // With many riflemen planned the kit still gets its least share: a goal of 190 leaves it
        // at least 76.
        var budget = Math.Max(LeastKitShare * goal, goal - mix.Weight * planned);
        var bodyCap = BodyCap + themes.Sum(theme => theme.bodyCapExtra) / themes.Length;
        var announcedDps = (boss is null ? 0f : bosses.combo ? bosses.Dps : BossPushDps(boss)) + (gunLine ? GunLineDps : 0f);

        // The last term of Room keeps two bodies for the guard of a boss or for the gun line.
        // SchedInfo.Room is already two short, so for a boss beat with several bosses the two
        // terms together take exactly their bodies.
        var bag = new Bag(wave, noKite: bosses.heli)
        {
            Room = bodyCap - planned - (bosses.combo ? bosses.Room : 0) - (gunLine || boss is not null ? 2 : 0),
            DpsRoom = dpsGoal - FirstGuardDps - announcedDps,
        };
        // The guard and the escort gunship are bought before the themes, so their cost comes off
        // the budget that the themes share and their damage counts in Fits.
        if (boss is not null && !bosses.combo) PlaceBossGuard(bag, wave);
        if (!lightCommand && !bosses.heli && !bosses.combo && row.beat != WaveBeat.Breather && wave >= EscortGunshipFrom && !bag.Has(EnemyRole.Kite)
            && !Array.Exists(themes, theme => theme.noGunship || Array.Exists(theme.kit, kit => kit is { role: EnemyRole.Kite, min: > 0 })))
            bag.Buy(K(EnemyRole.Kite, 1, SpawnTactic.Assault, FirstThemed, 1, 1, 1, 1));

        // Equal shares, fixed before the first theme buys: what one theme leaves unspent doesn't
        // pass to the next, but goes to elites through leftover.
        var each = (budget - bag.Spent) / themes.Length;
        for (var i = 0; i < themes.Length; i++) bag.Spend(themes[i], i, themes.Length, each);

        var byDps = Maths.RoundToInt((dpsGoal - bag.PlacedDps - announcedDps) / mix.Dps);
        // Damage sets the number and bodies limit it, yet three come in any case. With byDps 12,
        // bodyCap 30 and 20.5 bodies bought, floor(9.5) gives 9.
        var rifles = byDps < LeastRiflemen ? LeastRiflemen : Math.Min(byDps, Math.Max(LeastRiflemen, (int)MathF.Floor(bodyCap - bag.Bodies)));
        var leftover = budget - bag.Spent - mix.Weight * (rifles - planned);
        // One elite for each average rifleman's weight left over, up to half the riflemen: 9
        // riflemen and leftover weight for 6 give 4.
        var elites = lightCommand ? 0 : Math.Max(0, Math.Min((int)MathF.Floor(rifles * LeftoverEliteShare), (int)MathF.Floor(leftover / mix.Weight + 0.0001f)));

        var pushes = MainPushes(bag, mix, WantsMortar(wave) ? rifles + 2 : rifles, Math.Max(2, themes.Max(theme => theme.climaxDirections)));
        // Promotion comes before the announced pushes go in, so these elites land in the four main
        // pushes. CapRifles comes after, because announced bodies count too. FillHp can add damage
        // through elites and wardens, so CapDps has to follow it.
        UpgradeRifles(pushes, elites);
        AddAnnounced(pushes, bag, bosses, boss, gunLine);
        CapRifles(pushes, bodyCap);
        if (!lightCommand) FillHp(pushes, HpGoal.At(wave) * beat.hp * scale, bodyCap, row.beat == WaveBeat.Breather || Array.Exists(themes, theme => theme.noWardens) ? 0 : MostHpWardens);
        CapDps(pushes, dpsGoal * DpsSlack);
        ClimbTuning.MakeElites(pushes, ClimbTuning.EliteShare(wave));

        var alive = BaseAlive(wave) + Maths.RoundToInt((float)themes.Average(theme => theme.aliveDelta));
        return ClimbTuning.Pace(WaveDefinitions.W(Name(wave), ModifierOf(row, themes), alive, alive + 3,
            themes.Average(theme => theme.gap), themes.Average(theme => theme.interval), [.. pushes]), wave);
    }

    /// <summary>A lone boss has heavies around him; milestones add a second one, a gunship and later an elite.</summary>
    private static void PlaceBossGuard(Bag bag, int wave)
    {
        static KitRow Heavy(EnemyVariant variant, bool elite = false) => K(EnemyRole.Heavy, 1, SpawnTactic.Assault, FirstThemed, 1, 1, 1, -1, elite, variant);
        // From this wave on the two heavies swap kinds: the first one, which comes with any lone
        // boss, is then the explosive one, and the milestone's extra is the plain one.
        var late = wave >= SecondExplosiveFrom;
        bag.Buy(Heavy(late ? EnemyVariant.Explosive : EnemyVariant.None));
        if (!ClimbTuning.IsMilestone(wave)) return;
        bag.Buy(Heavy(late ? EnemyVariant.None : EnemyVariant.Explosive));
        if (!bag.NoKite) bag.Buy(K(EnemyRole.Kite, 1, SpawnTactic.Assault, FirstThemed, 1, 1, 1, 0));
        if (wave >= EliteHeavyFrom) bag.Buy(Heavy(EnemyVariant.None, elite: true));
    }

    private static List<PushDef> MainPushes(Bag bag, RifleMix mix, int rifles, int climaxDirections)
    {
        var pushes = new List<PushDef>(8);
        var left = rifles;
        for (var i = 0; i < Bag.Pushes; i++)
        {
            var last = i == Bag.Pushes - 1;
            // Of 11 riflemen the pushes get 3, 3 and 2, and the last one the 3 that are left.
            var count = last ? left : Maths.RoundToInt(rifles * PushShares[i]);
            left -= count;
            var groups = new List<GroupDef>();
            AddRifles(groups, count, mix);
            groups.AddRange(bag.Push[i]);
            if (groups.Count == 0) groups.Add(new GroupDef(EnemyRole.Standard, 1, SpawnTactic.Assault));
            pushes.Add(last ? WaveDefinitions.Climax(climaxDirections, [.. groups]) : WaveDefinitions.P(i == 0 ? 1 : 2, [.. groups]));
        }

        return pushes;
    }

    private static void AddRifles(List<GroupDef> into, int count, RifleMix mix)
    {
        var rushers = Maths.RoundToInt(count * mix.rsh);
        // Rushers are rounded first and flankers held to what remains, so the standard count can't
        // go negative. Eight at 0.6, 0.15, 0.25 become 5, 1 and 2.
        var flankers = Math.Min(Maths.RoundToInt(count * mix.flk), Math.Max(0, count - rushers));
        void Add(EnemyRole role, int members, SpawnTactic tactic)
        {
            if (members > 0) into.Add(new GroupDef(role, members, tactic));
        }

        Add(EnemyRole.Standard, count - rushers - flankers, SpawnTactic.Assault);
        Add(EnemyRole.Rusher, rushers, SpawnTactic.Rush);
        Add(EnemyRole.Flanker, flankers, SpawnTactic.Flank);
    }

    /// <summary>Heavies, bosses and the gun line have pushes of their own, each after a pause.</summary>
    private static void AddAnnounced(List<PushDef> pushes, Bag bag, SchedInfo bosses, BossDef? boss, bool gunLine)
    {
        static PushDef Announced(string banner, params GroupDef[] groups) => new() { groups = groups, banner = banner, gapBefore = 5f };
        static GroupDef Guard() => new(EnemyRole.Standard, 2, SpawnTactic.Escort);
        // Each index stays below the end, so the climax remains last. Three heavies turn P0 P1 P2
        // C into P0 P1 H1 P2 H2 H0 C; a boss then goes in at 2, ahead of H1, and the gun line
        // right before C.
        for (var i = 0; i < bag.Heavies.Count; i++)
            pushes.Insert(i % 2 == 0 ? 3 + i / 2 : 2, Announced(WaveDefinitions.HeavyBanner, bag.Heavies[i], Guard()));
        if (bosses.combo) pushes.Insert(2, Announced("", [.. BossGroups(bosses)]));
        else if (boss is not null) pushes.Insert(2, Announced("", boss.IsTeam ? [.. BossGroups(bosses)] : [.. BossGroups(bosses), Guard()]));
        if (gunLine) pushes.Insert(pushes.Count - 1, Announced("", new GroupDef(EnemyRole.GunCrew, 2, SpawnTactic.Escort), new GroupDef(EnemyRole.Standard, 2, SpawnTactic.Assault)));
    }

    private static WaveModifier ModifierOf(WaveRow row, ThemeDef[] themes)
    {
        var special = row.beat is WaveBeat.Boss or WaveBeat.GunLine;
        if (special && ClimbTuning.IsMilestone(row.wave)) return WaveModifier.Boss;
        // The order of this list decides, not that of the themes: with Haze and Pack in one wave,
        // Haze wins.
        foreach (var modifier in (ReadOnlySpan<WaveModifier>)[WaveModifier.Haze, WaveModifier.Rush, WaveModifier.Pack])
            if (Array.Exists(themes, theme => theme.modifier == modifier)) return modifier;
        return !special && themes is [{ modifier: WaveModifier.Swarm }] ? WaveModifier.Swarm : WaveModifier.None;
    }
}

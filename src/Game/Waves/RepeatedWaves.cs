/*
 * Builds waves from 22 on by reusing the six authored waves 16 to 21 in a cycle. Repeat picks the
 * template, copies its pushes with raised counts, adds extra groups, trims the total with
 * CapBodies and returns a new definition, so the authored one stays as it was. The trim comes
 * after the additions because they count as bodies too. RepeatCount shares one set of boosted
 * roles across all pushes of a wave.
 */
namespace Quellor;

/// <summary>Later waves made from the patterns of authored waves 16 to 21, a little harder each time round.</summary>
public static partial class WaveDefinitions
{
    private const int RepeatFrom = 16;
    private const int RepeatLength = 6;

    private static readonly string[] RepeatNames =
        ["PRESSURE", "BREAKWATER", "SALT WIND", "DEAD TIDE", "LOW SUN", "NIGHT SHIFT", "GRINDSTONE", "FLOODGATE"];

    /// <summary>The roles whose numbers grow with every round.</summary>
    public static bool Basic(EnemyRole role) => RankAndFile(role) || role == EnemyRole.Hornet;

    public static WaveDef Repeat(int wave)
    {
        // Wave 35 gives since 13, pattern 1 and round 3, so it reuses authored wave 17. Waves
        // below 22 count as 22.
        var since = Math.Max(wave - 22, 0);
        var pattern = since % RepeatLength;
        var round = since / RepeatLength + 1;
        // Authored is indexed from zero, hence the minus one: pattern 0 reads index 15, which is
        // wave 16.
        var template = Authored[RepeatFrom + pattern - 1];
        var pushes = new List<PushDef>();
        var boosted = new HashSet<EnemyRole>();
        var hasHeavy = false;
        for (var i = 0; i < template.pushes.Length; i++)
        {
            var groups = new List<GroupDef>();
            // The last pattern goes without this extra in its first two rounds, at waves 27 and
            // 33, and gets it from wave 39.
            if (i == 0 && wave >= 23 && (since >= 12 || pattern != 5)) groups.Add(G(EnemyRole.Kite, 1, SpawnTactic.Assault));
            foreach (var group in template.pushes[i].groups)
            {
                hasHeavy |= group.role == EnemyRole.Heavy;
                groups.Add(group with { count = RepeatCount(group, since, round, boosted) });
            }

            if (i == 1)
            {
                groups.Add(RotatingExtra(wave));
                if (pattern <= 3) groups.Add(Miners(MinersPerWave));
            }

            pushes.Add(template.pushes[i] with { groups = [.. groups] });
        }

        // First true at wave 43 (since 21). Only heavies from the template count, not added
        // groups.
        if (since > 17 && pattern == 3 && hasHeavy)
            pushes.Add(HeavyPush(1, G(EnemyRole.Heavy, 1, SpawnTactic.Assault, elite: true), G(EnemyRole.Standard, 2, SpawnTactic.Escort)));
        CapBodies(pushes, wave, template.modifier);
        return template with
        {
            name = RepeatNames[(wave % RepeatNames.Length + RepeatNames.Length) % RepeatNames.Length],
            maxAliveSolo = template.maxAliveSolo + Math.Min(round, 4),
            maxAliveCoop = template.maxAliveCoop + Math.Min(round, 4),
            gap = Math.Max(template.gap - 0.25f * round, 5f),
            pushes = [.. pushes],
        };
    }

    /// <summary>One thing that the pattern doesn't have, another each wave.</summary>
    public static GroupDef RotatingExtra(int wave) => (wave % 5) switch
    {
        1 => G(EnemyRole.Observer, 1, SpawnTactic.Overwatch),
        2 => G(EnemyRole.Shroud, 1, SpawnTactic.Assault),
        3 => G(EnemyRole.Armored, 1, SpawnTactic.Assault),
        4 => Bomb(2),
        _ => G(EnemyRole.Hornet, 4, SpawnTactic.Assault),
    };

    /// <summary>Takes riflemen out until the wave has no more bodies than its number allows.</summary>
    public static void CapBodies(IReadOnlyList<PushDef> pushes, int wave, WaveModifier modifier)
    {
        // Wave 22 allows 26 bodies, and wave 30 and later allow 30; Rush and Swarm raise that to
        // 40.
        var cap = 20 + Math.Min(Math.Max(wave - 10, 0) / 2, 10);
        if (modifier is WaveModifier.Rush or WaveModifier.Swarm) cap += 10;
        ClimbTuning.CapBodies(pushes, cap);
    }

    private static int RepeatCount(GroupDef group, int since, int round, HashSet<EnemyRole> boosted)
    {
        var lead = MapDifficulty.SpecialLead + round;
        // In round 1 a group of 4 becomes 4.6, rounded to 5. The factor stops at 1.75 in round 5.
        if (Basic(group.role)) return Math.Max(1, Maths.RoundToInt(Math.Min(1f + 0.15f * round, 1.75f) * group.count));
        return group.role switch
        {
            EnemyRole.Sapper or EnemyRole.Censer or EnemyRole.Bastion or EnemyRole.Hound when lead >= 2 && boosted.Add(group.role) => group.count + lead / 2,
            EnemyRole.Heavy when since >= 30 && group.variant == EnemyVariant.Explosive => group.count + 1,
            _ => group.count,
        };
    }
}

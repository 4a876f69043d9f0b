/*
 * Two of the passes that Get runs over a planned wave. MineLayers adds sappers early in the chain,
 * while BombDogs runs late, so hounds added by earlier passes are converted too. Both hand back
 * the source itself when nothing applies and otherwise a changed copy, because authored waves are
 * shared.
 */
namespace Quellor;

// Mines and dogs with bombs.
public static partial class WaveDefinitions
{
    private const int AllBombDogsFrom = 51;
    private const float LateBombPlayerScale = 0.75f;
    private const int MinersPerWave = 2;
    private const int MinersFromTier = 3;

    /// <summary>From wave 51 every hound carries a bomb.</summary>
    public static EnemyVariant HoundVariant(int wave, EnemyVariant variant) =>
        variant != EnemyVariant.None || wave < AllBombDogsFrom ? variant : EnemyVariant.Bomb;

    /// <summary>
    /// Half, rounded down, but at least one: 5 hounds become 2 with bombs, and 1 stays 1.
    /// </summary>
    public static int BombPackCount(int count) => Math.Max(1, count / 2);

    /// <summary>Factor on what a bomb dog's blast does to players.</summary>
    public static float BombPlayerScale(int wave) => wave < AllBombDogsFrom ? 1f : LateBombPlayerScale;

    public static bool TierFourMinerWave(int wave) => wave is 17 or 18 or 20 or 21;

    public static WaveDef WithMiners(WaveDef source)
    {
        var def = source.Copy();
        ClimbTuning.AddGroup(def.pushes, 1, Miners(MinersPerWave));
        def.maxAliveSolo++;
        def.maxAliveCoop++;
        return def;
    }

    private static WaveDef MineLayers(int wave, WaveDef source) => MapCatalog.Tier >= MinersFromTier && TierFourMinerWave(wave) ? WithMiners(source) : source;

    private static WaveDef BombDogs(int wave, WaveDef source)
    {
        // Hounds that already have a variant don't match, so their count isn't halved.
        bool Changes(GroupDef group) => group.role == EnemyRole.Hound && HoundVariant(wave, group.variant) != group.variant;
        return !source.Groups.Any(Changes) ? source
            : source.WithGroups(group => Changes(group) ? group with { count = BombPackCount(group.count), variant = HoundVariant(wave, group.variant) } : group);
    }
}

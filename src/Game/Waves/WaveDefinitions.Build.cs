/*
 * Builds waves as nested calls: G and the named helpers make groups, P, Climax and HeavyPush put
 * them into pushes, and W puts pushes into a wave. Passes use some of these too, such as Miners in
 * WithMiners. ModifierLabel stands apart and only turns a modifier into text.
 */
namespace Quellor;

/// <summary>Short words in which the wave tables are written.</summary>
public static partial class WaveDefinitions
{
    /// <summary>
    /// NightmareBody compares banners with this text to blank it on pushes without heavies, so both
    /// must use this constant.
    /// </summary>
    internal const string HeavyBanner = "BULWARK";

    /// <summary>What a kind of wave is called, whatever name the wave has of its own.</summary>
    public static string ModifierLabel(WaveModifier modifier) => modifier switch
    {
        WaveModifier.Rush                          => "STAMPEDE",
        WaveModifier.ArmoredColumn                 => "IRON COLUMN",
        WaveModifier.EliteHunt                     => "HUNTERS",
        WaveModifier.Swarm                         => "SWARM",
        WaveModifier.Haze                          => MapCatalog.CurrentHaze.ToUpperInvariant(),
        WaveModifier.MiniBoss or WaveModifier.Boss => HeavyBanner,
        WaveModifier.Pack                          => "PACK HUNT",
        _                                          => "",
    };

    /// <summary>
    /// The variant stays None, so Standard soldiers who aren't elite count as IsPlainRiflemen.
    /// </summary>
    public static GroupDef G(EnemyRole role, int count, SpawnTactic tactic, bool elite = false) => new(role, count, tactic, elite);

    /// <summary>Hounds that carry bombs.</summary>
    public static GroupDef Bomb(int count) => new(EnemyRole.Hound, count, SpawnTactic.Rush, variant: EnemyVariant.Bomb);

    /// <summary>Elite shield bearers.</summary>
    public static GroupDef Riot(int count, SpawnTactic tactic) => new(EnemyRole.Bastion, count, tactic, elite: true);

    /// <summary>Heavies with explosive rounds.</summary>
    public static GroupDef ExHeavy(int count) => new(EnemyRole.Heavy, count, SpawnTactic.Assault, variant: EnemyVariant.Explosive);

    /// <summary>Sappers that lay mines.</summary>
    public static GroupDef Miners(int count) => new(EnemyRole.Sapper, count, SpawnTactic.Flank, variant: EnemyVariant.Mines);

    public static PushDef P(params GroupDef[] groups) => P(1, groups);

    /// <summary>
    /// P(2, a, b) lands here, while P(a, b) takes the overload above and gets one direction.
    /// </summary>
    public static PushDef P(int directions, params GroupDef[] groups) => new() { directions = directions, groups = groups };

    public static PushDef Climax(int directions, params GroupDef[] groups) => new() { directions = directions, groups = groups, climax = true };

    /// <summary>
    /// The 5 seconds replace the wave's own gap: sooner than a gap of 7, later than one of 4. It
    /// doesn't set climax.
    /// </summary>
    public static PushDef HeavyPush(int directions, params GroupDef[] groups) =>
        new() { directions = directions, groups = groups, banner = HeavyBanner, gapBefore = 5f };

    /// <summary>
    /// WaveDef's defaults for caps, gap and interval don't apply here, but firstPushDelay isn't a
    /// parameter and stays at 2.5 seconds.
    /// </summary>
    public static WaveDef W(string name, WaveModifier modifier, int maxAliveSolo, int maxAliveCoop, float gap, float spawnInterval, params PushDef[] pushes) => new()
    {
        name = name, modifier = modifier, maxAliveSolo = maxAliveSolo, maxAliveCoop = maxAliveCoop, gap = gap, spawnInterval = spawnInterval, pushes = pushes,
    };
}

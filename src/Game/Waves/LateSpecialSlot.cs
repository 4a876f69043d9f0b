namespace Quellor;

/// <summary>The kinds of wave that a late special may join: those of the climb by their kind, or every wave, whoever planned it.</summary>
public enum ClimbSlotWhen : byte { NormalWaves, MilestoneWaves, FinalWave, EveryWave }

/// <summary>A specialist who joins certain late waves.</summary>
public sealed class LateSpecialSlot
{
    public string label = "";
    public EnemyRole role;
    public EnemyVariant variant;
    public bool elite;
    public SpawnTactic tactic;
    public int count = 1;

    /// <summary>One more for every so many waves; 0 for never.</summary>
    public int oneMorePerWaves;

    public int maxCount = 4;
    public int fromWave = 51;
    public int toWave = 100;

    /// <summary>Only every so many waves.</summary>
    public int every = 1;

    /// <summary>Index of the push it joins; -1 for the last.</summary>
    public int push = 1;

    public ClimbSlotWhen when;

    public bool Active(int wave, ClimbSlotWhen kind) =>
        wave >= fromWave && wave <= toWave && when == kind && (every <= 1 || (wave - fromWave) % every == 0);

    public int CountAt(int wave)
    {
        var grown = oneMorePerWaves >= 1 ? Math.Max(wave - fromWave, 0) / oneMorePerWaves : 0;
        return Math.Clamp(count + grown, 1, Math.Max(maxCount, 1));
    }

    public GroupDef GroupAt(int wave) => new(role, CountAt(wave), tactic, elite, variant);
}

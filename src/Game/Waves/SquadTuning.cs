namespace Quellor;

/// <summary>
/// How a wave is sized for who fights it. Rows are shared and cached: the same squad and wave always give the same row,
/// so comparing rows tells whether anything changed.
/// </summary>
public sealed class SquadTuning
{
    /// <summary>Co-op squads meet as many enemies as a lone player with one companion.</summary>
    public static bool CoopCountsLikeSolo { get; set; } = true;

    /// <summary>And heavies as tough as that player's.</summary>
    public static bool CoopHealthLikeSolo { get; set; } = true;

    //                                                                                                  alive                               wave   break  heavy  alive late  late   late
    //                                                       label         basic  elite  heavies coopCap offset gap    interval             bonus  extra  health scale from  basic  elite
    public static readonly SquadTuning Solo       = new("SOLO",        1f,    1f,    0, false,  0, 1f,    1f,    1f,   0f, 1f,    1f,   0,  0f,    0f);
    public static readonly SquadTuning SoloAlone  = new("ALONE",       0.65f, 0.7f,  0, false, -1, 1.15f, 1.15f, 1.1f, 3f, 1f,    1f,   0,  0f,    0f);
    public static readonly SquadTuning Coop       = new("CO-OP",       1.65f, 1.7f,  0, true,   0, 0.85f, 0.75f, 1f,   0f, 1.75f, 1.2f, 58, 1.95f, 2f);
    public static readonly SquadTuning CoopPlus   = new("CO-OP+",      2.3f,  2.35f, 1, true,   0, 0.75f, 0.55f, 1f,   0f, 2.6f,  1.5f, 58, 2.6f,  2.7f);
    public static readonly SquadTuning CoopSquad  = new("CO-OP 2+2",   2.4f,  2.45f, 1, true,   0, 0.7f,  0.5f,  1f,   0f, 2.8f,  1.6f, 58, 2.7f,  2.8f);
    public static readonly SquadTuning SoloTrio   = new("SOLO 1+2",    1.2f,  1.2f,  0, false,  0, 0.9f,  0.85f, 1f,   0f, 2.1f,  1f,   50, 1.5f,  1.5f);
    public static readonly SquadTuning SoloSquad  = new("SOLO 1+3",    1.3f,  1.3f,  0, false,  0, 0.85f, 0.8f,  1f,   0f, 1.6f,  1f,   50, 1.85f, 1.85f);

    private const int CoopBandMid = 40;
    private const int CoopBandHigh = 80;

    private static readonly float[] CoopBandCounts = [1.06f, 1.02f, 1f];
    private static readonly float[] CoopBandHeavy = [1.05f, 1f, 1f];
    private static readonly SquadTuning?[] LikeSoloRows = new SquadTuning?[3];

    private Dictionary<int, SquadTuning> _byWave = [];
    private SquadTuning?[] _byBand = new SquadTuning?[3];

    private SquadTuning(
        string label, float basicScale, float eliteScale, int extraHeavies, bool useCoopMaxAlive, int maxAliveOffset, float gapScale,
        float spawnIntervalScale, float waveBonusScale, float intermissionExtra, float heavyHealth, float maxAliveScale, int lateFromWave,
        float lateBasicScale, float lateEliteScale)
    {
        this.label = label;
        this.basicScale = basicScale;
        this.eliteScale = eliteScale;
        this.extraHeavies = extraHeavies;
        this.useCoopMaxAlive = useCoopMaxAlive;
        this.maxAliveOffset = maxAliveOffset;
        this.gapScale = gapScale;
        this.spawnIntervalScale = spawnIntervalScale;
        this.waveBonusScale = waveBonusScale;
        this.intermissionExtra = intermissionExtra;
        this.heavyHealth = heavyHealth;
        this.maxAliveScale = maxAliveScale;
        this.lateFromWave = lateFromWave;
        this.lateBasicScale = lateBasicScale;
        this.lateEliteScale = lateEliteScale;
    }

    public string label { get; private set; }

    /// <summary>Factor on the numbers of plain soldiers.</summary>
    public float basicScale { get; private set; }

    /// <summary>Factor on the numbers of specialists.</summary>
    public float eliteScale { get; private set; }

    /// <summary>Added to every group of heavies.</summary>
    public int extraHeavies { get; }

    public bool useCoopMaxAlive { get; }

    public int maxAliveOffset { get; }

    /// <summary>Factor on the pause between pushes.</summary>
    public float gapScale { get; }

    public float spawnIntervalScale { get; }

    public float waveBonusScale { get; }

    /// <summary>Seconds added to every break.</summary>
    public float intermissionExtra { get; }

    /// <summary>Health factor of heavies, gunships and bosses.</summary>
    public float heavyHealth { get; private set; }

    public float maxAliveScale { get; }

    /// <summary>After this wave the numbers grow towards the late factors, which they reach at wave 100; 0 for never.</summary>
    public int lateFromWave { get; private set; }

    public float lateBasicScale { get; private set; }

    public float lateEliteScale { get; private set; }

    public static SquadTuning For(int humans, int companions)
    {
        if (humans < 2)
            return companions switch { <= 0 => SoloAlone, 1 => Solo, 2 => SoloTrio, _ => SoloSquad };
        var row = companions switch { <= 0 => Coop, 1 => CoopPlus, _ => CoopSquad };
        return CoopCountsLikeSolo ? LikeSolo(row) : row;
    }

    public static SquadTuning For(int humans, int companions, int squadLevel) =>
        humans < 2 ? For(humans, companions) : Band(For(humans, companions), squadLevel);

    /// <summary>The lone player's numbers under a co-op row's name.</summary>
    public static SquadTuning LikeSolo(SquadTuning row)
    {
        var index = ReferenceEquals(row, CoopSquad) ? 2 : ReferenceEquals(row, CoopPlus) ? 1 : 0;
        if (LikeSoloRows[index] is { } known) return known;
        var copy = Solo.Copy(row.label + " (solo counts)");
        copy.heavyHealth = CoopHealthLikeSolo ? Solo.heavyHealth : row.heavyHealth;
        return LikeSoloRows[index] = copy;
    }

    /// <summary>Unless co-op counts like solo, beginners in it meet slightly more; veterans have earned their even odds.</summary>
    public static SquadTuning Band(SquadTuning row, int squadLevel)
    {
        if (!row.useCoopMaxAlive) return row;
        var band = CoopBand(squadLevel);
        var counts = CoopBandCounts[band];
        var heavy = CoopBandHeavy[band];
        if (counts == 1f && heavy == 1f) return row;
        if (row._byBand[band] is { } known) return known;
        var copy = row.Copy(row.label + (squadLevel < CoopBandMid ? " (rank 1-39)" : " (rank 40-79)"));
        copy.basicScale *= counts;
        copy.eliteScale *= counts;
        copy.lateBasicScale *= counts;
        copy.lateEliteScale *= counts;
        copy.heavyHealth *= heavy;
        return row._byBand[band] = copy;
    }

    public static int CoopBand(int squadLevel) => squadLevel < CoopBandMid ? 0 : squadLevel < CoopBandHigh ? 1 : 2;

    /// <summary>The row as it stands at a wave.</summary>
    public static SquadTuning At(SquadTuning row, int wave)
    {
        if (row.lateFromWave < 1 || wave <= row.lateFromWave) return row;
        if (row._byWave.TryGetValue(wave, out var known)) return known;
        var part = Maths.Clamp01((float)(wave - row.lateFromWave) / Math.Max(100 - row.lateFromWave, 1));
        var copy = row.Copy(row.label);
        copy.lateFromWave = 0;
        copy.basicScale += (Math.Max(row.basicScale, row.lateBasicScale) - row.basicScale) * part;
        copy.eliteScale += (Math.Max(row.eliteScale, row.lateEliteScale) - row.eliteScale) * part;
        return row._byWave[wave] = copy;
    }

    /// <summary>How many of a group really come.</summary>
    public static int ScaleCount(SquadTuning row, GroupDef? group)
    {
        if (group is null) return 0;
        if (!WaveThemes.IsBomber(group)) return ScaleCount(row, group.role, group.count);
        return group.count <= 0 ? 0 : Math.Max(1, Maths.RoundToInt(row.eliteScale * group.count * 0.75f));
    }

    public static int ScaleCount(SquadTuning row, EnemyRole role, int count)
    {
        if (count < 1) return 0;
        return EnemyArchetype.Of(role).group switch
        {
            EnemyGroup.Specialists => Math.Max(1, Maths.RoundToInt(row.eliteScale * count)),
            EnemyGroup.Rare => Math.Max(1, Maths.RoundToInt(row.eliteScale * count * 0.75f)),
            EnemyGroup.Heavies => count + row.extraHeavies,
            EnemyGroup.Swarm => Math.Max(3, Maths.RoundToInt(row.basicScale * count)),
            EnemyGroup.Pack => Math.Clamp(Maths.RoundToInt(row.basicScale * count), 2, 4),
            EnemyGroup.Exact => count,
            _ => Math.Max(1, Maths.RoundToInt(row.basicScale * count)),
        };
    }

    /// <summary>Most enemies alive at once.</summary>
    public static int MaxAlive(SquadTuning row, WaveDef def) =>
        Math.Max(3, Maths.RoundToInt(row.maxAliveScale * (row.useCoopMaxAlive ? def.maxAliveCoop : def.maxAliveSolo)) + row.maxAliveOffset);

    private SquadTuning Copy(string newLabel)
    {
        var copy = (SquadTuning)MemberwiseClone();
        copy.label = newLabel;
        copy._byWave = [];
        copy._byBand = new SquadTuning?[3];
        return copy;
    }
}

namespace Quellor;

/// <summary>Enemies of one kind that come together.</summary>
public sealed class GroupDef(EnemyRole role, int count, SpawnTactic tactic, bool elite = false, EnemyVariant variant = EnemyVariant.None)
{
    public EnemyRole role = role;

    /// <summary>Members before the squad's size scales them; below 1 nobody comes.</summary>
    public int count = count;

    public SpawnTactic tactic = tactic;

    /// <summary>Stronger members that pay more.</summary>
    public bool elite = elite;

    public EnemyVariant variant = variant;

    /// <summary>Those of whom the map may make something else.</summary>
    public bool IsPlainRiflemen => role == EnemyRole.Standard && !elite && variant == EnemyVariant.None;
}

/// <summary>Groups that attack together, from one or several directions.</summary>
public sealed class PushDef
{
    public GroupDef[] groups = [];
    public int directions = 1;

    /// <summary>The wave's last big push; the director waits a little longer before it.</summary>
    public bool climax;

    /// <summary>Seconds; above 0 it replaces the wave's own gap before this push.</summary>
    public float gapBefore;

    /// <summary>Announced when the push starts.</summary>
    public string banner = "";

    /// <summary>All members, unscaled.</summary>
    public int Total
    {
        get
        {
            var total = 0;
            foreach (var group in groups) total += group.count;
            return total;
        }
    }
}

/// <summary>
/// One wave's content. A definition that <see cref="WaveDefinitions"/> has returned is read-only:
/// the authored ones are shared by all who ask.
/// </summary>
public sealed class WaveDef
{
    public string name = "";
    public WaveModifier modifier;
    public int maxAliveSolo = 6;
    public int maxAliveCoop = 9;

    /// <summary>Seconds between pushes.</summary>
    public float gap = 7f;

    /// <summary>Seconds between two enemies.</summary>
    public float spawnInterval = 0.6f;

    public float firstPushDelay = 2.5f;
    public PushDef[] pushes = [];
}

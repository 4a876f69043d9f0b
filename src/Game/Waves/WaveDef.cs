using System.Runtime.CompilerServices;

namespace Quellor;

/// <summary>Enemies of one kind that come together.</summary>
public sealed record GroupDef(EnemyRole role, int count, SpawnTactic tactic, bool elite = false, EnemyVariant variant = EnemyVariant.None)
{
    public EnemyRole role = role;

    /// <summary>Members before the squad's size scales them; below 1 nobody comes.</summary>
    public int count = count;

    public SpawnTactic tactic = tactic;

    /// <summary>Stronger members that pay more.</summary>
    public bool elite = elite;

    public EnemyVariant variant = variant;

    /// <summary>A rank-and-file soldier with nothing special about him.</summary>
    public bool IsPlain => WaveDefinitions.RankAndFile(role) && !elite && variant == EnemyVariant.None;

    /// <summary>Those of whom a map may make something else.</summary>
    public bool IsPlainRiflemen => role == EnemyRole.Standard && IsPlain;

    // Two groups of the same soldiers are still two groups.
    public bool Equals(GroupDef? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

/// <summary>Groups that attack together, from one or several directions.</summary>
public sealed record PushDef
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

    public void Add(GroupDef group) => groups = [.. groups, group];

    public void Remove(GroupDef group) => groups = Array.FindAll(groups, one => one != group);

    /// <summary>Promotes members of a group. Unless that is all of them, they stand right behind it as a group of their own.</summary>
    public void MakeElite(GroupDef group, int members = 1)
    {
        if (members >= group.count)
        {
            group.elite = true;
            return;
        }

        group.count -= members;
        var next = Array.IndexOf(groups, group) + 1;
        groups = [.. groups[..next], group with { count = members, elite = true }, .. groups[next..]];
    }
}

/// <summary>
/// One wave's content. A definition that <see cref="WaveDefinitions"/> has returned is read-only:
/// the authored ones are shared by all who ask.
/// </summary>
public sealed record WaveDef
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

    public IEnumerable<GroupDef> Groups => pushes.SelectMany(static push => push.groups);

    /// <summary>The same wave with pushes and groups of its own, which may be changed.</summary>
    public WaveDef Copy() => WithGroups(static group => group with { });

    /// <summary>The same wave with something else in the place of each group.</summary>
    public WaveDef WithGroups(Converter<GroupDef, GroupDef> change) =>
        this with { pushes = Array.ConvertAll(pushes, push => push with { groups = Array.ConvertAll(push.groups, change) }) };
}

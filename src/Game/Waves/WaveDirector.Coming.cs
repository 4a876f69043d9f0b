namespace Quellor;

// Has everybody come? The end of a wave, the next push, the last few who are sent after the squad and the number on the screen all ask here.
public sealed partial class WaveDirector
{
    /// <summary>Enemies of this wave that come by another way than through the queue. Who sends them holds how many are still to come.</summary>
    public Held<int> OnTheWay { get; } = new(0, static (one, other) => one + other);

    /// <summary>The wave goes on, also when nobody is left.</summary>
    public Held<bool> GoesOn { get; } = Held.Flag();

    /// <summary>Every enemy of the wave has come and gone.</summary>
    public bool WaveClearDue => IsSpawned && IsServer && Phase == WavePhase.Active && AllHaveCome && EnemyAI.Alive.Count == 0 && !GoesOn;

    private bool AllHaveCome => _def is not null && _pushIndex >= _def.pushes.Length && Waiting == 0;

    /// <summary>Nobody more comes before one of those on the field has fallen: some roles are never there in numbers.</summary>
    private bool NobodyComesForNow => _def is not null && _pushIndex >= _def.pushes.Length && Waiting == _queue.Count && QueueIsHeldUp;

    /// <summary>Whoever still waits has to wait until one of his kind has fallen.</summary>
    private bool QueueIsHeldUp
    {
        get
        {
            foreach (var order in _queue)
                if (MaySpawn(order)) return false;
            return true;
        }
    }

    /// <summary>Those of the pushes so far who aren't on the field yet.</summary>
    private int Waiting => _queue.Count + _heavyPending.Count + _late.Count + CalledByBosses + OnTheWay;

    /// <summary>Living, waiting and announced enemies, and those of the pushes still to come.</summary>
    private int CountRemaining()
    {
        var count = EnemyAI.Alive.Count + Waiting;
        foreach (var heavy in _heavyPending) count += EscortsOf(heavy.order.role);
        if (_def is null || Phase is not (WavePhase.Intermission or WavePhase.Active)) return count;
        for (var i = _pushIndex; i < _def.pushes.Length; i++)
            foreach (var group in _def.pushes[i].groups)
            {
                var (role, members) = Comes(group);
                count += members * (1 + EscortsOf(role));
            }

        return count;
    }

    /// <summary>A boss is still on his way.</summary>
    private bool BossesComing => _queue.Exists(order => BossDefs.IsBoss(order.role)) || _heavyPending.Exists(heavy => BossDefs.IsBoss(heavy.order.role))
        || (_def is not null && _def.pushes.Skip(_pushIndex).Any(push => push.groups.Any(group => group.count > 0 && BossDefs.IsBoss(Comes(group).role))));

    /// <summary>Host: somebody with all of these traits is still to come.</summary>
    public bool Expects(EnemyTraits all) => _queue.Exists(order => EnemyArchetype.Of(order.role).Is(all))
        || (_def is not null && _def.pushes.Skip(_pushIndex).Any(push => push.groups.Any(group => group.count > 0 && EnemyArchetype.Of(group.role).Is(all))));

    /// <summary>Who comes for a group, and how many.</summary>
    private (EnemyRole role, int count) Comes(GroupDef group) => (BossOrFallback(group.role), SquadTuning.ScaleCount(_squad, group));
}

namespace Quellor;

/// <summary>How many guns lie about, for how long, and who may lay one down.</summary>
public static class GunDropRules
{
    /// <summary>In place of a player: a soldier has dropped it.</summary>
    public const ulong Enemy = ulong.MaxValue;

    /// <summary>Seconds after which a permit to lay down a gun lapses, and how many a client can have.</summary>
    public const float PermitSeconds = 5f;

    public const int MaxPermits = 2;

    /// <summary>Ends of waves that a player's gun outlasts.</summary>
    public const int KeepWaveEnds = 1;

    public const int MaxPlayerDropsEach = 3;

    /// <summary>Answers of <see cref="EvictFor"/> that are no index.</summary>
    public const int Room = -1, Refuse = -2;

    public static bool TakesPlayerDrop(WavePhase phase) => phase is WavePhase.Intermission or WavePhase.Active or WavePhase.WaveComplete;

    public static bool ClearsAll(WavePhase phase) => phase is WavePhase.Waiting or WavePhase.Halted;

    public static bool KeepsAtWaveEnd(ulong dropper, int waveEndsSeen) => dropper != Enemy && waveEndsSeen <= KeepWaveEnds;

    /// <summary>Once its last rounds are taken. It may be the best gun of the partner who has laid it down.</summary>
    public static bool GoesWhenEmpty(ulong dropper, ulong taker) => dropper == Enemy || dropper == taker;

    /// <summary>One more permit.</summary>
    public static void Grant(ref int count, ref float at, float now) => (count, at) = (now - at > PermitSeconds ? 1 : Math.Min(MaxPermits, count + 1), now);

    public static bool Use(ref int count, ref float at, float now)
    {
        if (count < 1 || now - at > PermitSeconds)
        {
            count = 0;
            return false;
        }

        count--;
        return true;
    }

    /// <summary>Which gun has to go before another one comes. Soldiers' guns give way to anything; for a player's fourth one his own oldest goes.</summary>
    /// <param name="droppers">Of the guns that lie there, the oldest first.</param>
    public static int EvictFor(IReadOnlyList<ulong> droppers, ulong incoming, int cap)
    {
        var (own, oldestOwn, oldestEnemy) = (0, -1, -1);
        for (var i = 0; i < droppers.Count; i++)
        {
            if (droppers[i] == Enemy && oldestEnemy < 0) oldestEnemy = i;
            if (droppers[i] == incoming && own++ == 0) oldestOwn = i;
        }

        if (incoming != Enemy && own >= MaxPlayerDropsEach) return oldestOwn;
        if (droppers.Count < cap) return Room;
        if (oldestEnemy >= 0) return oldestEnemy;
        return incoming == Enemy ? Refuse : 0;
    }
}

namespace Quellor;

// A player has had nobody to fight for a while, as his squad holds them all up somewhere else: the nearest let go of whom they fight, and come for him.
public sealed partial class EnemyAI
{
    /// <summary>Seconds without an enemy in his own sight after which somebody is sought, and after which one more goes for him: his squad may hold them up.</summary>
    private const float SoughtAfter = 4f, OneMoreEvery = 3f;

    /// <summary>Metres by which he then seems nearer with each second, and at most.</summary>
    private const float SeemsNearer = 8f, NearerAtMost = 80f;

    private static bool IsSought(Combatant body) => body.isHuman && body.IsTargetable && Clock.Time - body.LastFoeTime > SoughtAfter;

    /// <summary>Metres by which somebody seems nearer because nobody else finds him.</summary>
    private float Misses(Combatant body)
    {
        if (IsBoss || !IsSought(body)) return 0f;
        var since = Clock.Time - body.LastFoeTime - SoughtAfter;
        var (places, mine) = (2 + (int)(since / OneMoreEvery), Vector3.DistanceSquared(body.Transform.Position, Transform.Position));
        foreach (var other in Alive)
            if (other != this && other._target == body && !other.Flies && !WaveDirector.Waits(other)
                && Vector3.DistanceSquared(body.Transform.Position, other.Transform.Position) < mine && --places <= 0) return 0f;
        return Math.Min(SeemsNearer * since, NearerAtMost);
    }
}

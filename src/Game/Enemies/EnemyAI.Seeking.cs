namespace Quellor;

// A player has had nobody to fight for a while, as his squad holds them all up somewhere else: the nearest let go of whom they fight, and come for him.
public sealed partial class EnemyAI
{
    /// <summary>Seconds without an enemy in his own sight after which somebody is sought, and after which one more goes for him: his squad may hold them up.</summary>
    private const float SoughtAfter = 4f, OneMoreEvery = 3f;

    /// <summary>Metres by which he then seems nearer at once, which is more than whoever fires at them from close by counts for; with each second; and at most.</summary>
    private const float NearerAtOnce = 28f, SeemsNearer = 8f, NearerAtMost = 80f;

    /// <summary>So many go for him at first, and so many are left to him by his squad.</summary>
    private const int FirstToCome = 2;

    /// <summary>It comes for a player who has had nobody to fight for long, and neither he nor any other player sees it yet. The nearest of them are his, not his squad's.</summary>
    public bool IsLeftToPlayer => !IsBoss && !Flies && !WoundedActive && !SeesTarget && _target.Live() is { } sought && IsSought(sought) && CountNearer(sought) < FirstToCome && !IsSeenByPlayers;

    private bool IsSeenByPlayers
    {
        get
        {
            foreach (var body in Combatant.PlayerSide)
                if (body is { isHuman: true, IsActive: true } && Combatant.CanSee(body.EyePoint, Combatant!.ChestPoint)) return true;
            return false;
        }
    }

    /// <summary>It fires at somebody who has had nobody to fight for a while and doesn't see it either: a shoulder or the edge of a roof is all that shows. It comes out to him, if a way leads there.</summary>
    private bool FiresUnseen => SeesTarget && !IsBoss && IsSought(_target!) && Combatant!.ShownTo(_target!.EyePoint) is null && !IsOutOfReach;

    private static bool IsSought(Combatant body) => body.isHuman && body.IsTargetable && Clock.Time - body.LastFoeTime > SoughtAfter;

    /// <summary>Metres by which somebody seems nearer because nobody else finds him.</summary>
    private float Misses(Combatant body)
    {
        if (IsBoss || !IsSought(body)) return 0f;
        var since = Clock.Time - body.LastFoeTime - SoughtAfter;
        return CountNearer(body) >= FirstToCome + (int)(since / OneMoreEvery) ? 0f : Math.Min(NearerAtOnce + SeemsNearer * since, NearerAtMost);
    }

    /// <summary>Others who come for him on foot, and have less far to go.</summary>
    private int CountNearer(Combatant body)
    {
        var (count, mine) = (0, Vector3.DistanceSquared(body.Transform.Position, Transform.Position));
        foreach (var other in Alive)
            if (other != this && other._target == body && !other.Flies && !other.WoundedActive && !WaveDirector.Waits(other) && Vector3.DistanceSquared(body.Transform.Position, other.Transform.Position) < mine) count++;
        return count;
    }
}

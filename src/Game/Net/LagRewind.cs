namespace Quellor;

/// <summary>
/// While the host resolves a client's shot or blow, enemies are also hit where that client saw them. Nobody is moved for it: the shot is shifted by
/// the way that each enemy has gone since.
/// </summary>
public static class LagRewind
{
    /// <summary>Metres that an enemy must have moved to be looked for elsewhere, and from its place within which all of it is, on foot and in the air.</summary>
    private const float LeastMove = 0.05f, Reach = 3f, AirReach = 11f;

    /// <summary>Metres beside the middle of a body that a shot may pass and still be meant for it, and how much taller than his chest somebody is.</summary>
    private const float Girth = 0.4f, HeadAboveChest = 1.45f;

    private static readonly RayHit[] Crossed = new RayHit[64];

    /// <summary>Who fell, where he had been and when, for as long as a client may still see him stand.</summary>
    private static readonly Queue<(PlaceHistory Past, Vector3 At, float Height, double Time)> Fallen = new();

    /// <summary>On the host's clock.</summary>
    private static double? _seen;

    /// <summary>A client's shot is being resolved.</summary>
    public static bool Active => _seen is not null;

    /// <summary>How far whoever the last trace or blow has met had gone since the client saw him; zero for one whom a trace met where he is.</summary>
    public static Vector3 Moved { get; private set; }

    /// <summary>Until the scope ends, shots are those of a client.</summary>
    /// <param name="seen">The moment of the host's clock that it saw: see <see cref="NetworkManager.SeenTime"/>. Nobody sees further back than over a bad line.</param>
    public static Scope To(double seen)
    {
        var now = Clock.RealTime;
        _seen = now - Math.Clamp(now - seen, 0, CoopGuardRules.RewindMax);
        return default;
    }

    /// <summary>A hit on an enemy at its place of that time, nearer than <paramref name="nearest"/>.</summary>
    public static bool TryRewoundHit(Vector3 origin, Vector3 direction, float range, Team team, float nearest, out RayHit hit)
    {
        hit = default;
        Moved = default;
        var (found, reach) = (false, Math.Min(range, nearest));
        foreach (var enemy in EnemyAI.Alive)
        {
            if (Gone(enemy, origin, direction, reach, team) is not { } way || way.LengthSquared() < LeastMove * LeastMove) continue;
            var count = Physics.RayAll(origin + way, direction, reach, 1 << GameLayers.Enemy, Crossed);
            for (var i = 0; i < count; i++)
            {
                if (!IsOn(enemy, Crossed[i].Collider)) continue;
                (found, hit, reach, Moved) = (true, Crossed[i] with { Point = Crossed[i].Point - way }, Crossed[i].Distance, way);
                break;
            }
        }

        return found;
    }

    /// <summary>The same for a blow, which meets whatever a ball touches on its way.</summary>
    public static bool TryRewoundBlow(Vector3 origin, float radius, Vector3 direction, float range, Team team, out RayHit hit)
    {
        hit = default;
        var (found, reach) = (false, range);
        foreach (var enemy in EnemyAI.Alive)
        {
            if (Gone(enemy, origin, direction, reach, team) is not { } way || way.LengthSquared() < LeastMove * LeastMove) continue;
            var count = Physics.SphereCastAll(origin + way, radius, direction, reach, 1 << GameLayers.Enemy, Crossed);
            for (var i = 0; i < count; i++)
            {
                if (!IsOn(enemy, Crossed[i].Collider)) continue;
                // A ball that begins inside somebody has no point where it met him.
                var point = Crossed[i].Point == default ? origin + direction * Math.Min(radius, reach) : Crossed[i].Point - way;
                (found, hit, reach, Moved) = (true, Crossed[i] with { Point = point }, Crossed[i].Distance, way);
                break;
            }
        }

        return found;
    }

    /// <summary>A near miss that was a hit for the client: limbs swing a little differently on each machine.</summary>
    public static bool TryPoseSlackHit(Vector3 origin, Vector3 direction, float range, Team team, float nearest, out RayHit hit)
    {
        hit = default;
        var (found, reach) = (false, Math.Min(range, nearest));
        foreach (var enemy in EnemyAI.Alive)
        {
            if (Gone(enemy, origin, direction, reach, team) is not { } way || enemy.Body.Live()?.PoseSlackHit(origin + way, direction, reach, out var almost) != true) continue;
            (found, hit, reach, Moved) = (true, almost with { Point = almost.Point - way }, almost.Distance, way);
        }

        return found;
    }

    /// <summary>
    /// Whether the client shot at somebody who still stood when it saw him. Nobody is hurt by that, but it was no miss either.
    /// </summary>
    /// <param name="end">What the shot met.</param>
    public static bool StruckTheFallen(Vector3 origin, Vector3 end)
    {
        if (_seen is not { } seen) return false;
        var way = end - origin;
        var flat = way.Flat();
        if (flat.LengthSquared() < 0.01f) return false;
        foreach (var (past, at, height, time) in Fallen)
        {
            if (time < seen) continue;
            var feet = past.At(seen, at);
            var along = Vector3.Dot((feet - origin).Flat(), flat) / flat.LengthSquared();
            if (along is < 0f or > 1f) continue;
            var passes = origin + way * along - feet;
            if (passes.Flat().LengthSquared() < Girth * Girth && passes.Y > -Girth && passes.Y < height) return true;
        }

        return false;
    }

    /// <summary>How far an enemy has gone since it was seen; null for one that the shot passes by far, or can't hurt.</summary>
    private static Vector3? Gone(EnemyAI enemy, Vector3 origin, Vector3 direction, float reach, Team team)
    {
        if (_seen is not { } seen || !enemy.Exists() || enemy.Past is not { } past || enemy.Health.Live() is not { IsDead: false } health || health.team == team || Ballistics.HasPierced(health)) return null;
        var now = enemy.Transform.Position;
        var way = now - past.At(seen, now);
        var toEnemy = now - (origin + way);
        var along = Vector3.Dot(toEnemy, direction);
        var size = enemy.Flies ? AirReach : Reach;
        return along > -size && along < reach + size && (toEnemy - direction * along).LengthSquared() < size * size ? way : null;
    }

    /// <summary>A part of this enemy, or a man in its doors, who has a life of his own.</summary>
    private static bool IsOn(EnemyAI enemy, Collider collider) =>
        Hitbox.Resolve(collider, out _, out _) is { IsDead: false } health && health.Transform.IsBelow(enemy.Transform) && !Ballistics.HasPierced(health);

    /// <summary>From the moment in which somebody joins: the first shot needs to know already.</summary>
    private static void Remember()
    {
        while (Fallen.TryPeek(out var oldest) && Clock.RealTime - oldest.Time > CoopGuardRules.RewindMax) Fallen.Dequeue();
        if (!Net.HasRemotePeers) return;
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Exists()) (enemy.Past ??= new PlaceHistory()).Add(Clock.RealTime, enemy.Transform.Position);
    }

    private static void RememberFallen(EnemyAI enemy, DamageInfo hit)
    {
        if (enemy.Past is { } past && enemy.Combatant.Live() is { } body) Fallen.Enqueue((past, enemy.Transform.Position, HeadAboveChest * body.chestHeight, Clock.RealTime));
    }

    /// <summary>What is remembered is what leaves for the clients in the same frame.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void HookLoop() => Loop.On(FramePhase.NetworkOut, "Lag compensation", Remember, -1);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_seen, Moved) = (null, default);
        Fallen.Clear();
        EnemyAI.AnyKilled.ListenAlways(RememberFallen);
    }

    public readonly struct Scope : IDisposable
    {
        public void Dispose() => (_seen, Moved) = (null, default);
    }
}

using System.Globalization;

namespace Quellor;

// Bosses come one after the other, each with his men, and never more of them than the squad can face.
public sealed partial class WaveDirector
{
    private const float EscortRing = 1.6f, TeamRing = 2.6f;

    private int _lastBossGate = -1;

    /// <summary>Another boss, if this one can't come on this device and the other can.</summary>
    private EnemyRole BossOrFallback(EnemyRole role)
    {
        if (!BossDefs.IsBoss(role) || Brings(role)) return role;
        var other = BossSchedule.FallbackFor(role, BossSchedule.Here(CurrentWave));
        return Brings(other) ? other : role;
    }

    private int EscortsOf(EnemyRole role) => BossSchedule.EscortFor(BossDefs.For(role), CurrentWave);

    private bool HasRoomFor(EnemyRole role)
    {
        if (!BossDefs.IsBoss(role)) return true;
        var bosses = BossSchedule.Here(CurrentWave).Length;
        var bodies = EnemyAI.Alive.Count(static enemy => !enemy.IsDead
            && (enemy.IsBoss || enemy is { BossMaster: not null, Archetype.role: EnemyRole.Bastion or EnemyRole.Hound }));
        foreach (var heavy in _heavyPending)
            if (heavy.announceAt <= 0f && BossDefs.IsBoss(heavy.order.role)) bodies += BossSchedule.Bodies(heavy.order.role, bosses);
        return BossSchedule.RoomFor(bodies, role, bosses);
    }

    /// <summary>His men stand around him when he comes through the gate.</summary>
    private void BringEscort(EnemyAI boss)
    {
        if (BossDefs.For(boss.Archetype!.role) is not { } def || EscortsOf(def.role) is not (> 0 and var count) || Archetype(def.escortRole) is not { } type) return;
        var order = new SpawnOrder(type.role, SpawnTactic.Escort, def.escortElite, def.escortVariant);
        var (at, facing) = (boss.Transform.Position, boss.Transform.Rotation);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) / count * MathF.Tau);
            var place = at + Vector3.Transform(new Vector3(sin, 0f, cos - 0.6f), facing) * (def.IsTeam ? TeamRing : EscortRing);
            SpawnAt(order, type, -1, Navigation.Sample(place, 2f, out var ground) ? ground : at, facing)?.ServerSetBossMaster(boss);
        }

        if (def.IsTeam) BossTeam.Form(boss);
        Decide(string.Create(CultureInfo.InvariantCulture, $"Boss in: {def.name}, escort {count} x {type.role}"));
    }
}

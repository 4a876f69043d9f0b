namespace Quellor.Game.Tests;

/// <summary>Bosses who strike from above, or let others do it.</summary>
public sealed class BossAirTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static float Harm => 10_000f - Player.health!.Current;

    [Fact]
    public void The_operator_sends_six_drones_of_two_kinds_and_all_fall_with_him()
    {
        var (boss, move) = Meet(EnemyRole.DroneOperator, 24f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 8f), "He sees the player, and sends them");
        Assert.Empty(boss.BossEscort);
        Assert.True(TrickYard.Until(() => move.Phase == 0, 2.5f));
        EnemyAI[] drones = [.. boss.BossEscort];
        Assert.Equal((6, 3), (drones.Length, drones.Count(drone => drone.Variant == EnemyVariant.Bomber)));
        var before = Harm;
        Player.motor!.Teleport(drones[0].Transform.Position with { Y = 0f }, 0f);
        boss.Health!.Kill(default);
        Assert.All(drones, drone => Assert.True(drone.IsDead));
        Loop.StepFor(1f, 1f / 30f);
        Assert.Equal(before, Harm);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_flash_stops_his_launch_and_he_runs_from_whoever_comes_near()
    {
        var (boss, move) = Meet(EnemyRole.DroneOperator, 24f);
        Assert.True(TrickYard.Until(() => boss.BossEscort.Count == 2, 10f));
        boss.ReactFlash(1f);
        Loop.StepFor(3f, 1f / 30f);
        Assert.Equal((0, 2), (move.Phase, boss.BossEscort.Count));
        Player.motor!.Teleport(boss.Transform.Position - Vector3.UnitZ * 8f, 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 4, 8f));
        Assert.True(TrickYard.Until(() => Vector3.Distance(boss.Transform.Position, Player.Transform.Position) > 20f, 9f));
        Assert.Empty(Errors);
    }

    [Theory]
    //          now  next alive last   due
    [InlineData(10f, 10f, 11,  5f,    true)]
    [InlineData(10f, 10f, 12,  5f,    false)]
    [InlineData(6f,  10f, 0,   5f,    false)]
    [InlineData(6.3f, 10f, 0,  5f,    true)]
    [InlineData(6.3f, 10f, 1,  5f,    false)]
    [InlineData(6.3f, 10f, 0,  null,  false)]
    public void Drones_leave_in_time_or_at_once_when_all_are_lost(float now, float next, int alive, float? launched, bool due) => Assert.Equal(due, DroneOperator.IsLaunchDue(now, next, alive, launched));

    [Theory]
    [InlineData(0, 0, 0, false)]
    [InlineData(1, 0, 0, true)]
    [InlineData(2, 6, 0, true)]
    [InlineData(1, 0, 6, false)]
    public void Drones_alternate_until_there_are_enough_of_a_kind(int number, int rammers, int bombers, bool bomber) => Assert.Equal(bomber, DroneOperator.IsBomber(number, rammers, bombers));

    /// <summary>The player feels everything and bears it.</summary>
    private static (EnemyAI Boss, BossMove Move) Meet(EnemyRole role, float ahead)
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.ReleaseAll();
        Player.health.LoseArmor();
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        var boss = TrickYard.Meet(role, ahead, walks: true);
        return (boss, boss.Object.Get<BossMove>()!);
    }
}

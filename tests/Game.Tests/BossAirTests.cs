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

    [Fact]
    public void The_attack_helicopter_marks_its_line_before_it_fires_along_it_and_then_hammers()
    {
        var (boss, move) = Meet(EnemyRole.AttackHelicopter, 30f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 40f));
        var (began, calm) = (Clock.Time, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 3f));
        Assert.InRange(Clock.Time - began, 2.3f, 2.6f);
        Assert.Equal(calm, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 3f));
        Assert.InRange(Harm - calm, 15f, 150f);
        Assert.True(TrickYard.Until(() => move.Phase == 4, 1.2f));
        Assert.True(TrickYard.Until(() => move.Phase == 0, 4f));
        Assert.True(TrickYard.Until(() => move.Phase == 6, 40f), "Two missiles follow");
        Loop.StepFor(2.5f, 1f / 30f);
        Assert.True(BossFirePatches.Burning(Player.Transform.Position + Vector3.UnitX * 2f) || BossFirePatches.Burning(Player.Transform.Position + Vector3.UnitZ * 2f));
        boss.Health!.Kill(default);
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<KiteWreck>() is not null, 8f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_rocket_heli_locks_on_for_long_enough_to_run_and_leaves_fire()
    {
        var (_, move) = Meet(EnemyRole.RocketHeli, 30f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 40f));
        var (began, calm) = (Clock.Time, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 4f));
        Assert.InRange(Clock.Time - began, 2.7f, 3f);
        var at = Player.Transform.Position;
        Player.motor!.Teleport(at + new Vector3(12f, 0f, 0f), 0f);
        Loop.StepFor(3f, 1f / 30f);
        Assert.Equal(calm, Harm);
        Assert.Contains(Enumerable.Range(0, 8), i => BossFirePatches.Burning(at + Look.Yaw(i * 45f).Forward() * 2.5f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_chopper_lands_and_soldiers_climb_out_who_are_its_own()
    {
        var (boss, move) = Meet(EnemyRole.DoorGunChopper, 30f, inWave: true);
        var (calm, men) = (Harm, boss.Object.Get<KiteGunship>()!.Gunners);
        Assert.Equal(2, men.Length);
        Assert.True(TrickYard.Until(() => Harm > calm, 40f), "Bursts from its doors strike");
        Assert.True(TrickYard.Until(() => move.Phase == 3, 90f), "It sets down");
        Assert.InRange(boss.Transform.Position.Y, 1f, 3f);
        Assert.True(TrickYard.Until(() => move.Phase == 0, 15f));
        Assert.InRange(boss.BossEscort.Count, 2, 4);
        Assert.All(boss.BossEscort, man => Assert.InRange(man.Transform.Position.Y, -0.1f, 0.3f));
        Assert.True(TrickYard.Until(() => boss.Transform.Position.Y > 10f, 10f), "and leaves again");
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
    /// <param name="inWave">Between waves nobody joins him.</param>
    private static (EnemyAI Boss, BossMove Move) Meet(EnemyRole role, float ahead, bool inWave = false)
    {
        TrickYard.Enter();
        if (inWave) WaveDirector.I!.StartWave(35, new WaveDef { name = "Boss", pushes = [new PushDef { groups = [] }] });
        Player.health!.Invulnerable.ReleaseAll();
        Player.health.LoseArmor();
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        var boss = TrickYard.Meet(role, ahead, walks: true);
        return (boss, boss.Object.Get<BossMove>()!);
    }
}

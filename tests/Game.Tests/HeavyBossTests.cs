namespace Quellor.Game.Tests;

/// <summary>The heavy bosses and their helpers: what warns of their attacks, what these do at most, and what stops them.</summary>
public sealed class HeavyBossTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static float Harm => 1000f - Player.health!.Current;

    [Fact]
    public void The_brute_spins_his_gun_up_for_two_seconds_and_never_kills_at_once()
    {
        var boss = Meet(EnemyRole.MinigunBrute, 15f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 1, 10f));
        var began = Clock.Time;
        Assert.True(TrickYard.Until(() => Harm > 0f, 5f));
        Assert.InRange(Clock.Time - began, 2.1f, 3.5f);
        var (worst, before) = (0f, Harm);
        while (boss.BossMove!.Phase is 3 or 4)
        {
            Loop.StepFor(1f, 1f / 30f);
            (worst, before) = (Math.Max(worst, Harm - before), Harm);
        }

        Assert.InRange(worst, 10f, 60f);
        Assert.Equal(5, boss.BossMove.Phase);
        Assert.Empty(Errors);
    }

    [Theory]
    //          in this step  a flash leads to
    [InlineData(2,            5)]
    [InlineData(3,            5)]
    public void A_flash_stops_the_brutes_gun(byte during, byte after)
    {
        var boss = Meet(EnemyRole.MinigunBrute, 15f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == during, 15f));
        Assert.Equal(during == 3, Fx.ShotLightsMuted);
        boss.ReactFlash(1f);
        Assert.Equal(after, boss.BossMove!.Phase);
        Loop.StepFor(0.1f);
        Assert.False(Fx.ShotLightsMuted);
        Assert.True(FxQuality.MuzzleLights);
    }

    [Fact]
    public void Rounds_over_the_siege_shield_are_marked_before_they_land_and_leave_somebody_who_stands_still_alive()
    {
        var boss = Meet(EnemyRole.SiegeShield, 18f);
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<SiegeRound>() is not null, 12f));
        var fired = Clock.Time;
        Assert.Equal(0f, Harm);
        Assert.NotNull(DangerZone.At(Player.Transform.Position));
        Assert.True(TrickYard.Until(() => Harm > 0f, 4f));
        Assert.InRange(Clock.Time - fired, 0.95f, 2.4f);
        // A flash doesn't reach behind the wall.
        boss.ReactFlash(1f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 3, 4f));
        Loop.StepFor(1.8f, 1f / 30f);
        Assert.InRange(Harm, 20f, 75.01f);
        Assert.Empty(Errors);
    }

    [Theory]
    //          from   kind                    that much of it hurts him
    [InlineData(4f,    DamageKind.Explosion,   0.45f)]
    [InlineData(-4f,   DamageKind.Explosion,   1f)]
    [InlineData(4f,    DamageKind.Bullet,      1f)]
    public void Only_blasts_before_the_siege_shield_are_weakened(float ahead, DamageKind kind, float share)
    {
        var boss = Meet(EnemyRole.SiegeShield, 15f, walks: false);
        var hit = new DamageInfo { kind = kind, origin = boss.Transform.Position + boss.Transform.Forward * ahead, attackerTeam = Team.Players };
        Assert.Equal(share, boss.BossMove!.HitScale(hit));
    }

    [Fact]
    public void Bullets_ring_on_the_wall_of_the_siege_shield()
    {
        var boss = Meet(EnemyRole.SiegeShield, 10f, walks: false);
        Loop.StepFor(0.5f);
        var eye = Player.Transform.Position + Vector3.UnitY * 1f;
        Assert.True(Physics.Ray(eye, Vector3.UnitZ, 20f, 1 << GameLayers.Enemy, out var hit));
        Assert.True(CarriedShield.IsShield(hit.Collider));
        boss.Health!.Kill(default);
        Loop.StepFor(3f);
        Assert.Null(Scenes.FindFirst<TowerShield>());
        Assert.Empty(Errors);
    }

    private static EnemyAI Meet(EnemyRole role, float ahead, bool walks = true)
    {
        TrickYard.Enter();
        // Between waves no blast hurts anybody.
        WaveDirector.I!.Object.DestroyNow();
        var boss = TrickYard.Meet(role, ahead, walks: walks);
        Player.health!.Invulnerable.Release(Player);
        Player.health.max = 1000f;
        Player.health.ResetFull(1000f);
        Player.health.LoseArmor();
        return boss;
    }
}

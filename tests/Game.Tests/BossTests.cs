namespace Quellor.Game.Tests;

/// <summary>Bosses: what can be read of their attacks, what breaks them, and what everybody sees.</summary>
public sealed class BossTests : GameTest
{
    private const byte Winds = 1, Sweeps = 2, Loads = 3;

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static float Harm => 1000f - Player.health!.Current - Player.health.Armor;

    [Fact]
    public void The_captain_warns_before_he_fires_and_kneels_to_load_after()
    {
        var (boss, captain) = Meet(15f);
        Player.health!.Invulnerable.Release(Player);
        Assert.True(TrickYard.Until(() => captain.Phase == Winds, 12f));
        Assert.True(boss.SpecialWindingUp);
        Assert.Equal(captain, Scenes.FindFirst<BossBar>()!.Shown);

        Player.health.max = 1000f;
        Player.health.ResetFull(1000f);
        var (calm, began, last) = (Harm, Clock.Time, Harm);
        while (captain.Phase == Winds)
        {
            last = Harm;
            Loop.StepFor(1f / 60f, 1f / 60f);
        }

        Assert.Equal(Sweeps, captain.Phase);
        Assert.InRange(Clock.Time - began, 0.9f, 1.2f);
        Assert.Equal(calm, last);
        var (worst, before) = (0f, Harm);
        while (captain.Phase == Sweeps)
        {
            Loop.StepFor(1f, 1f / 30f);
            (worst, before) = (Math.Max(worst, Harm - before), Harm);
        }

        // Who stands still in it is hurt, but has time to think.
        Assert.InRange(worst, 5f, 80f);
        Assert.Equal(Loads, captain.Phase);
        Assert.True(boss is { IsTending: true, SpecialWindingUp: false });
        var shot = boss.LastShotTime;
        Assert.True(TrickYard.Until(() => captain.PhaseTime > 3.8f, 5f));
        Assert.Equal((Loads, shot), (captain.Phase, boss.LastShotTime));
        Assert.True(TrickYard.Until(() => captain.Phase == 0, 1f));
        Assert.False(boss.IsTending);
        Assert.Empty(Errors);
    }

    [Theory]
    //          in this step  a flash leads to
    [InlineData(Winds,        0)]
    [InlineData(Sweeps,       Loads)]
    public void A_flash_breaks_the_captains_attack(byte during, byte after)
    {
        var (boss, captain) = Meet(15f);
        Assert.True(TrickYard.Until(() => captain.Phase == during, 14f));
        boss.ReactFlash(1f);
        Assert.Equal(after, captain.Phase);
    }

    [Fact]
    public void A_round_stronger_than_the_limit_still_strikes_once_in_a_while()
    {
        TrickYard.Enter();
        var window = new DamageWindow(most: 40f, seconds: 1f);
        var target = Player.Object.Get<Combatant>()!;
        Assert.True(window.Allows(target, 45f));
        window.Add(target, 45f);
        Assert.False(window.Allows(target, 1f));
        Loop.StepFor(1.1f);
        Assert.True(window.Allows(target, 45f));
    }

    [Fact]
    public void Both_players_see_the_same_step_of_a_boss_and_his_end()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Object.DestroyNow();
        var way = Look.Yaw(117.4f).Forward();
        Player.motor!.Teleport(new Vector3(-29.3f, 0f, 10.2f), 117.4f);
        Player.health!.Invulnerable.Hold(Player);
        var boss = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.MercenaryCaptain), Player.Transform.Position + way * 15f, Look.Yaw(297.4f), EnemyScaling.Default, EnemyVariant.None)!;
        var captain = boss.Object.Get<BossMove>()!;
        for (var left = 200; left > 0 && captain.Phase != Sweeps; left--) Partner.Play(0.1f);
        Partner.Play(0.3f);
        Assert.Equal(Sweeps, captain.Phase);
        Assert.Equal(Sweeps, partner.Get(() => BossMove.All.Single().Phase));
        boss.Health!.Kill(default);
        Partner.Play(7f);
        Assert.Empty(BossMove.All);
        Assert.Equal(0, partner.Get(() => BossMove.All.Count));
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    [Fact]
    public void The_fiftieth_wave_brings_the_captain_and_two_men_in_place_of_a_boss_who_is_not_there()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(Player);
        var director = WaveDirector.I!;
        director.StartWave(50);
        List<int> men = [];
        for (var left = 900; left > 0 && director.Phase == WavePhase.Active; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            foreach (var boss in BossMove.All)
                if (!boss.Enemy.IsDead) men.Add(EnemyAI.Alive.Count(enemy => enemy.BossMaster == boss.Enemy));
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        Assert.Equal([2], men);
        Assert.NotEqual(WavePhase.Active, director.Phase);
        Assert.Empty(Errors);
    }

    private static (EnemyAI Boss, BossMove Move) Meet(float ahead)
    {
        TrickYard.Enter();
        var boss = TrickYard.Meet(EnemyRole.MercenaryCaptain, ahead, walks: true);
        return (boss, boss.Object.Get<BossMove>()!);
    }
}

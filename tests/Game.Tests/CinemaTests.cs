namespace Quellor.Game.Tests;

/// <summary>The camera tells its stories, and gives everything back: view, time, sound, fog, display and hands.</summary>
public sealed class CinemaTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    [Fact]
    public void A_match_opens_with_a_film_that_ends_in_the_players_eyes()
    {
        Begin();
        Assert.True(CinematicDirector.IntroPlaying && CinematicDirector.HidesHud);
        Assert.True(Camera.Main!.Transform.Position.Y > 100f);
        InputDevices.Feed("key/w", 1f);
        var from = Player.Transform.Position;
        Loop.StepFor(4f);
        Assert.Equal(from, Player.Transform.Position);
        Loop.StepFor(1.2f);
        InputDevices.Feed("key/w", 0f);
        Assert.NotEqual(from, Player.Transform.Position);
        AllIsBack();
    }

    [Fact]
    public void Any_key_ends_the_opening_and_does_nothing_else()
    {
        Begin();
        Loop.StepFor(0.5f);
        InputDevices.Feed("key/escape", 1f);
        Loop.StepFor(0.1f);
        InputDevices.Feed("key/escape", 0f);
        Loop.StepFor(1f);
        Assert.False(GameSession.I!.IsPaused);
        AllIsBack();
    }

    /// <param name="seconds">Into the opening.</param>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(3.9f)]
    [InlineData(4.5f)]
    public void Whatever_ends_the_opening_leaves_nothing_behind(float seconds)
    {
        Begin();
        Loop.StepFor(seconds);
        Player.health!.ApplyDamage(new DamageInfo { amount = 999f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.1f);
        Assert.False(CinematicDirector.IntroPlaying);
        GameSession.I!.Restart();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.StepFor(1f);
        AllIsBack();
    }

    [Fact]
    public void The_last_enemy_falls_slowly_and_then_time_is_itself_again()
    {
        Begin();
        Loop.StepFor(5.5f);
        WaveDirector.I!.StartWave(1);
        Player.health!.Invulnerable.Hold(Player);
        for (var i = 0; i < 4_000 && WaveDirector.I.Phase == WavePhase.Active; i++)
        {
            Loop.Step(1f / 30f);
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1e5f, attackerTeam = Team.Players });
        }

        Loop.StepFor(0.25f);
        Assert.Equal(0.25f, Clock.Scale, 0.01f);
        Loop.StepFor(1.2f);
        AllIsBack();
    }

    [Fact]
    public void A_lost_run_is_told_before_the_report_which_a_key_brings_at_once()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Kill(default);
        Loop.StepFor(0.7f);
        Assert.True(GameOverPanel.HoldForCamera && Clock.Scale < 0.5f && Camera.Main != Player.rig!.cam);
        InputDevices.Feed("key/space", 1f);
        Loop.StepFor(0.1f);
        InputDevices.Feed("key/space", 0f);
        Loop.StepFor(1f);
        Assert.False(GameOverPanel.HoldForCamera);
        GameSession.I!.Restart();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.StepFor(1f);
        AllIsBack();
    }

    private static void Begin()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("Zirodidez");
        Loop.StepFor(0.2f);
    }

    private void AllIsBack()
    {
        Assert.Same(Player.rig!.cam, Camera.Main);
        Assert.Equal((1f, 1f, 1f, 1f), (Clock.Scale, SoundListener.Duck.Value, Fog.Opening.Value, PlayerHud.Opacity.Value));
        Assert.Equal((Vector3.Zero, 0f), (Player.rig.cinematicEuler, Player.rig.cinematicFov));
        Assert.Empty(Player.input!.extraSources);
        Assert.False(Player.Disabled || Player.motor!.Frozen || GameOverPanel.Film || GameOverPanel.HoldForCamera);
        Assert.Empty(Errors);
    }
}

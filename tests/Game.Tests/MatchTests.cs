using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Whole matches on the first map, played with a player's own hands.</summary>
public sealed class MatchTests : GameTest
{
    [Fact]
    public void A_match_goes_through_its_first_waves_and_pays_for_them()
    {
        var trial = Trial.Play("Zirodidez", 1, lastWave: 3, prepare: hand => hand.Object.Get<Health>()!.IncomingScale.Hold(hand.Object, 0.05f));
        Assert.Equal((3, false), (trial.Wave, trial.Fell));
        Assert.InRange(trial.Kills, 15, 60);
        Assert.True(trial.Earned > 900, $"{trial}");
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_same_seed_plays_the_same_match()
    {
        Trial Play(int seed) => Trial.Play("Zirodidez", seed, lastWave: 2, longest: 90f);
        var first = Play(3);
        Loop.Begin();
        Assert.Equal(first, Play(3));
    }

    [Fact]
    public void A_squad_that_falls_ends_the_run_and_may_play_again()
    {
        var trial = Trial.Play("Zirodidez", 2, lastWave: 9, prepare: hand => hand.Destroy());
        Assert.True(trial.Fell);
        Assert.Equal(WavePhase.Halted, WaveDirector.I!.Phase);

        GameSession.I!.Restart();
        Loop.StepFor(2f);
        Assert.False(GameSession.I!.IsGameOver);
        Assert.Equal(WavePhase.Intermission, WaveDirector.I!.Phase);
        Assert.Equal(500, PlayerCombat.Local!.wallet!.Money);
        Assert.Empty(Errors);
    }
}

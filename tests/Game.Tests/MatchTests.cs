using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Whole matches on the first map, with a player who stands and shoots.</summary>
public sealed class MatchTests : GameTest
{
    [Fact]
    public void A_match_goes_through_its_first_waves_and_pays_for_them()
    {
        Bot.Enter("Zirodidez", skill: 1f);
        var director = WaveDirector.I!;
        Assert.Equal(500, Bot.Wallet.Money);
        for (var second = 0; second < 420 && director.WavesCleared < 3; second++) Loop.StepFor(1f, 1f / 30f);
        Assert.Equal(3, director.WavesCleared);
        Assert.True(Bot.Wallet.LifetimeEarned > 900, $"earned {Bot.Wallet.LifetimeEarned}");
        Assert.False(GameSession.I!.IsGameOver);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_squad_that_falls_ends_the_run_and_may_play_again()
    {
        Bot.Enter("Zirodidez", skill: 0f);
        for (var second = 0; second < 400 && !GameSession.I!.IsGameOver; second++) Loop.StepFor(1f, 1f / 30f);
        Assert.True(GameSession.I!.IsGameOver);
        Assert.Equal(WavePhase.Halted, WaveDirector.I!.Phase);

        GameSession.I.Restart();
        Loop.StepFor(2f);
        Assert.False(GameSession.I!.IsGameOver);
        Assert.Equal(WavePhase.Intermission, WaveDirector.I!.Phase);
        Assert.Equal(500, Bot.Wallet.Money);
        Assert.Empty(Errors);
    }
}

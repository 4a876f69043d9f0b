using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Codes that are typed by hand on the page for friends and gifts.</summary>
public sealed class GiftPageTests : GameTest
{
    private static string Type(string code)
    {
        var field = Scenes.FindFirst<TextField>()!;
        UiEvents.Select(field.Object);
        field.Text = "";
        Press("key/enter");
        InputDevices.Type(code);
        Loop.StepFor(0.05f);
        Press("key/enter", after: 0.5f);
        return Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text;
    }

    [Fact]
    public void Each_code_is_answered_with_what_is_true_of_it_and_pays_once()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        // The fifth week: two codes are good.
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(29));
        var line = new SimulatedLine();
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", line));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        Assert.Equal("+6 H 5X XP", Type(SimulatedWorld.GiftCode(5).ToLowerInvariant()));
        Assert.Equal("+6 H 5X XP", Type(SimulatedWorld.GiftCode(4).Insert(3, " ").Insert(7, "-")));
        Assert.Equal("CODE ALREADY USED", Type(SimulatedWorld.GiftCode(5)));
        Assert.Equal("CODE EXPIRED", Type(SimulatedWorld.GiftCode(1)));
        Assert.Equal("WRONG CODE", Type(SimulatedWorld.GiftCode(6)));
        Assert.Equal("THAT'S YOUR OWN CODE", Type(InviteService.MyCode));
        line.Fault = OnlineError.NetworkError;
        Assert.Equal("NO INTERNET", Type(SimulatedWorld.GiftCode(5)));
        Assert.Equal(2 * CodeRules.Tokens(CodeRules.RewardHours), XpBoost.D.giftTokens);
        Assert.Empty(Errors);
    }

    /// <summary>The player's line is well then, and nothing is on its way.</summary>
    [Fact]
    public void Without_a_service_codes_are_answered_with_that()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        Assert.Equal("NO SERVICE", Type("KTRTEST27"));
        Assert.Equal("NO SERVICE", Type("ABCDEF"));
        Loop.StepFor(6f);
        Assert.Equal("", Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
    }
}

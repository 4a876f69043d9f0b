namespace Quellor.Game.Tests;

/// <summary>The little stages whose pictures stand on pages.</summary>
public sealed class StageTests : GameTest
{
    [Fact]
    public void Closing_a_page_takes_all_of_its_stage_along()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var before = 0;
        for (var i = 0; i < 4; i++)
        {
            var page = Canvas.Create("Page", 0);
            var lobby = LobbyStage.Create(page.Rect, LobbyStage.Layout.Pair);
            lobby.Set(LobbyStage.You, new(Present: true));
            lobby.Set(LobbyStage.YourCompanion, new(Present: true, Companion: CompanionKind.Grenadier));
            Loop.StepFor(0.5f);
            lobby.Set(LobbyStage.YourCompanion, new(Present: true, Companion: CompanionKind.Harrier));
            Loop.StepFor(0.5f);
            page.Object.Destroy();
            Loop.StepFor(0.1f);
            var left = Scenes.FindAll<Component>(includeInactive: true).Count;
            if (i > 0) Assert.Equal(before, left);
            before = left;
        }
    }
}

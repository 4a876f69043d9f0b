/*
 * Plays through choosing companions with keys and clicks, and checks the result on the pages, in
 * CompanionRoster and in the match that follows. The tests usually set the rank first, since it
 * decides who is unlocked and how many places there are, then load the menu, open a page and step
 * the loop between presses so that the page can follow. Objects are found by the names they show.
 * With a partner a second copy of the game is stepped along through Partner.Play.
 */
namespace Quellor.Game.Tests;

/// <summary>Whom the player chooses comes along, whatever he presses on the way.</summary>
public sealed class SquadPageTests : GameTest
{
    /// <summary>
    /// Each test has a folder of its own, so saved squads don't get from one to the next.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-squad-").FullName;

    public override void Dispose()
    {
        // Closed before the folder is deleted, since the preferences may still be using it.
        Preferences.Close();
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void The_soldier_is_seen_in_what_he_tries_on()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<CompanionsPage>();
        Loop.StepFor(0.5f);
        Press("key/downArrow");
        var chosen = UiEvents.Selected!.Name;
        // He must not be the one already selected, or coming back to him would prove nothing.
        Assert.NotEqual(CompanionDefs.Get(CompanionRoster.Selected).displayName, chosen);
        Press("key/o");
        Loop.StepFor(0.5f);
        Assert.Equal((true, false), (MenuScreen.Top is OutfitsPage, Screen.WorldHidden));
        Press("key/escape");
        Assert.Equal((true, chosen), (MenuScreen.Top is CompanionsPage, UiEvents.Selected!.Name));
    }

    [Fact]
    public void Whoever_is_sent_home_with_a_double_click_stays_there()
    {
        Profile.AddXP(Profile.XpForRank(40));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<CompanionsPage>();
        Loop.StepFor(0.5f);
        Click(MenuScreen.Top!.Transform.FindDeep(CompanionDefs.ById("brant")!.displayName)!.Object, after: 0.5f);
        Click(MenuScreen.Top.Transform.FindDeep("EQUIP")!.Object);
        // The second half of the double click: the pointer still lies on the button that has just
        // sent him home, and this press must not bring him back.
        Press("mouse/leftButton");
        // Only filled slots count, as an empty one has a kind too.
        Assert.DoesNotContain(CompanionRoster.Slots(), static slot => slot.filled && CompanionDefs.Get(slot.kind).id == "brant");
    }

    [Fact]
    public void Nobodys_face_is_cut_on_an_upright_screen()
    {
        Screen.Resize(1080, 1920);
        Scenes.LoadNow("MainMenu");
        var page = MenuScreen.Open<CompanionsPage>();
        Loop.StepFor(0.5f);
        foreach (var def in CompanionDefs.All)
        {
            var face = page.Transform.FindDeep(def.displayName)!.FindDeep("Face")!.Object.Get<UiRawImage>()!;
            // At least half the width of his picture has to be in view.
            Assert.InRange(face.Window.Width, 0.5f, 1f);
        }
    }

    /// <summary>
    /// Presses are names of companions, whom the player walks to and presses; a name behind a question mark is his answer to who makes room,
    /// and "-" backs out of that.
    /// </summary>
    [Theory]
    [InlineData(1, "wren", "wren")]
    [InlineData(1, "rook", "brant")]
    [InlineData(1, "brant", "brant")]
    [InlineData(40, "brant", "rook")]
    [InlineData(40, "brant wren", "rook wren")]
    [InlineData(40, "wren ?rook", "brant wren")]
    [InlineData(40, "wren -", "brant rook")]
    [InlineData(40, "rook brant", "brant")]
    [InlineData(80, "rook", "brant finch")]
    [InlineData(80, "brant rook harrier dunlin", "finch harrier dunlin")]
    [InlineData(80, "wren ?brant finch", "wren rook")]
    public void What_is_pressed_is_what_the_page_shows_and_what_the_next_match_has(int rank, string presses, string squad)
    {
        // Opened before the profile is saved, so that rank and squad go into the folder from which
        // they are read again below.
        Preferences.Open(_folder);
        Profile.AddXP(Profile.XpForRank(rank));
        Profile.Save();
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<CompanionsPage>();
        foreach (var press in presses.Split(' '))
        {
            if (press == "-") InputDevices.Tap("key/escape");
            else
            {
                Loop.StepFor(0.3f);
                // Looks on whatever is on top, the page or the question, so the question mark is
                // only for the reader and is cut off. At rank 80 with brant, rook and finch, "wren
                // ?brant finch" puts wren in brant's place and then sends finch home: wren and
                // rook are left.
                UiEvents.Select(MenuScreen.Top!.Transform.FindDeep(CompanionDefs.ById(press.TrimStart('?'))!.displayName)!.Object);
                Loop.StepFor(0.1f);
                InputDevices.Tap("key/enter");
            }

            Loop.StepFor(0.3f);
        }

        var wanted = squad.Split(' ').Select(static id => CompanionDefs.ById(id)!).ToArray();
        // No question may be left open. Places are compared only as far as somebody is expected.
        Assert.IsType<CompanionsPage>(MenuScreen.Top);
        Assert.Equal(wanted.Select(static who => who.displayName.ToUpperInvariant()), Places().Take(wanted.Length));

        // Closing, beginning anew and opening the same folder acts like a restart, so the match
        // can know the squad only from what was saved.
        Preferences.Close();
        Loop.Begin();
        Preferences.Open(_folder);
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Compares whole lists in their order, so one companion too many fails here as well.
        Assert.Equal(wanted.Select(static who => who.kind), CompanionAI.All.Select(static one => one.kind));
        Assert.Empty(Errors);
    }

    /// <summary>What he chose on another machine comes while he reads who could make room.</summary>
    [Fact]
    public void Whoever_is_pressed_makes_room_wherever_he_stands_by_then()
    {
        Profile.AddXP(Profile.XpForRank(80));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        ReplaceQuestion.Ask(CompanionDefs.Wren);
        Loop.StepFor(0.5f);
        // Puts Rook into the first slot while the question is open. Wren has to take that slot,
        // and the other two stay, so the answer means the man and not the place where he stood
        // when it was asked.
        Assert.True(CompanionRoster.AssignSlot(0, CompanionKind.Shield));
        Click(MenuScreen.Top!.Transform.FindDeep("Rook")!.Object);
        Assert.Equal([CompanionKind.Wren, CompanionKind.Grenadier, CompanionKind.Marksman], CompanionRoster.Slots().Select(static slot => slot.kind));
    }

    /// <summary>He can't be taken yet, so that button is none of the ways.</summary>
    [Fact]
    public void Back_from_the_preview_of_a_locked_companion_is_he()
    {
        // No experience is added here, so Rook is still locked.
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<CompanionsPage>();
        Loop.StepFor(0.5f);
        UiEvents.Select(MenuScreen.Top!.Transform.FindDeep("Rook")!.Object);
        Loop.StepFor(0.1f);
        Press("key/rightArrow");
        Assert.Equal("PREVIEW", UiEvents.Selected?.Name);
        Press("key/leftArrow");
        Assert.Equal("Rook", UiEvents.Selected?.Name);
    }

    /// <summary>From a lobby one gets to six cards instead, and brings one of them.</summary>
    [Theory]
    [InlineData(1, "wren", "wren")]
    [InlineData(1, "wren rook", "wren")]
    [InlineData(40, "rook", "rook")]
    [InlineData(80, "finch wren wren", "wren")]
    public void With_a_partner_one_comes_along_and_he_sees_who(int rank, string presses, string comes)
    {
        // Rank 1 has Rook locked, so pressing him after wren changes nothing. In the last row wren
        // is pressed twice and still comes: here a second press doesn't send anybody home.
        Profile.AddXP(Profile.XpForRank(rank));
        using var partner = Coop.Lobby();
        MenuScreen.Open<HostPage>();
        Partner.Play(0.5f);
        Scenes.FindFirst<StagingView>()!.Change.Click();
        Partner.Play(0.5f);
        Assert.IsType<CompanionPicker>(MenuScreen.Top);
        foreach (var press in presses.Split(' '))
        {
            UiEvents.Select(MenuScreen.Top.Transform.FindDeep(CompanionDefs.ById(press)!.displayName)!.Object);
            Partner.Play(0.1f);
            InputDevices.Tap("key/enter");
            Partner.Play(0.3f);
        }

        InputDevices.Tap("key/escape");
        Partner.Play(1f);
        Assert.IsType<HostPage>(MenuScreen.Top);
        var kind = CompanionDefs.ById(comes)!.kind;
        // The partner's copy is asked as well, and gives its answer as text, so the kind is
        // compared by its name.
        Assert.Equal((kind, kind.ToString()), (CompanionRoster.Selected, partner.Get(static () => $"{LobbyPresence.Partner?.Companion}")));
        Assert.Empty(Errors);
    }

    /// <summary>A weak phone bears two companions.</summary>
    [Fact]
    public void The_first_comes_with_a_partner_also_when_he_stays_at_home_otherwise()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        GameSettings.SetGraphicsTier(MobileRuntime.TierLow);
        Profile.AddXP(Profile.XpForRank(80));
        // Three places are open at this rank but the phone bears two, so the first can be left
        // out. Alone he is missing from the line, while with a partner it ends with him.
        Assert.True(CompanionRoster.SwapCappedSlot(0));
        var first = CompanionDefs.Get(CompanionRoster.Selected).displayName.ToUpperInvariant();
        Assert.DoesNotContain(first, MenuSquadLine.Forms(solo: true)[0]);
        Assert.EndsWith(first, MenuSquadLine.Forms(solo: false)[0]);
    }

    /// <summary>
    /// Reads each place when it is asked for, so it shows the page on top at that time. The name is
    /// the last text in a place, and places count from 1.
    /// </summary>
    private static IEnumerable<string> Places()
    {
        for (var i = 1; i <= SquadSlots.Max; i++)
        {
            List<LocText> texts = [];
            MenuScreen.Top!.Transform.FindDeep($"Place{i}")!.Object.GetInChildren(texts);
            yield return texts[^1].Text;
        }
    }
}

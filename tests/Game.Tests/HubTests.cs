/*
 * Runs the main menu scene under a stepped game loop with simulated keys, then checks what a
 * player would find there: where the rows lie, which title the card shows, and when dialogs open
 * or accept an answer. Tests register their own rows and popups through HubEntry and HubPopups,
 * and the running menu picks them up. The loop has to be stepped after a load or a key press,
 * because the asserts read the state those steps leave.
 */
namespace Quellor.Game.Tests;

/// <summary>The first page of the menu, with what features add to it.</summary>
public sealed class HubTests : GameTest
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(3440, 1440)]
    public void Sixteen_entries_have_their_places_and_keys_reach_them_all(int width, int height)
    {
        Screen.Resize(width, height);
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        List<string> chosen = [];
        // Counting starts at the number of entries shown already outside the Rise group, so the
        // total comes to 16 however many features add their own. With 10 there, ENTRY 10 to ENTRY
        // 15 are added. ENTRY 14 is clicked below, so at most 14 may exist beforehand.
        for (var i = HubEntry.All.Count(static entry => entry.Group != HubGroup.Rise && (entry.Shown?.Invoke() ?? true)); i < 16; i++)
        {
            var name = $"ENTRY {i}";
            HubEntry.Add(new((HubGroup)(i < 9 ? 1 : i < 11 ? 2 : i < 15 ? 3 : 4), 40 + i, name, () => chosen.Add(name)));
        }

        // The rows are read from a fresh load, made after the entries were added.
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(1f);
        List<UiButton> rows = [];
        Scenes.FindFirst<HubColumn>()!.Object.GetInChildren(rows);
        Assert.Equal(16, rows.Count);
        var places = rows.ConvertAll(static row => row.Object.Get<UiRect>()!.CanvasBounds());
        // Over the version, and beside the rank.
        var (version, rank) = (Scenes.FindObject("Version")!.Get<UiRect>()!.CanvasBounds(), Scenes.FindFirst<RankPlate>()!.Object.Get<UiRect>()!.CanvasBounds());
        Assert.All(places, place => Assert.True(place.Y >= version.Top && place.Right < rank.X, $"{place}"));
        // Each pair is compared once. The comparisons are strict, so rows that merely touch pass.
        for (var i = 0; i < places.Count; i++)
            Assert.DoesNotContain(places.Skip(i + 1), other => other.X < places[i].Right && places[i].X < other.Right && other.Y < places[i].Top && places[i].Y < other.Top);

        // The row selected at the start counts too. Sixteen steps down, one to the right and
        // sixteen down again must meet 16 different names; repeats don't matter, because the set
        // drops them.
        HashSet<string> reached = [UiEvents.Selected!.Name];
        foreach (var way in new[] { "key/downArrow", "key/rightArrow", "key/downArrow" })
            for (var i = 0; i < (way == "key/rightArrow" ? 1 : 16); i++)
            {
                InputDevices.Tap(way);
                Loop.StepFor(0.05f);
                reached.Add(UiEvents.Selected!.Name);
            }

        Assert.Equal(16, reached.Count);
        Scenes.FindObject("ENTRY 14")!.Get<UiButton>()!.Click();
        Assert.Equal(["ENTRY 14"], chosen);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public void The_title_that_a_player_wears_stands_whole_beside_his_name_in_every_language(string? phone)
    {
        if (phone is not null) Device.Profile = DeviceProfile.Simulated[phone];
        GameSettings.SetCallsign("NIGHT HAWK 77W");
        Profile.AddXP(Profile.XpForRank(99));
        LiveRuz.D.achievements.ownedTitles.Add("TRUE PARTNER");
        LiveRuz.EquipTitle("TRUE PARTNER");
        foreach (var language in Loc.Codes)
        {
            Loc.Choice = language;
            // The scene is loaded anew for each language, after the choice, so the card is
            // measured as built in that language.
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.5f);
            var card = Scenes.FindFirst<HubCard>()!.Object;
            List<LocText> words = [];
            card.GetInChildren(words);
            Assert.Equal(Loc.T("TRUE PARTNER"), words[1].Text);
            Assert.Empty(ScreenFit.Faults(card));
        }
    }

    /// <summary>Whoever comes back isn't met by a pile of dialogs.</summary>
    [Fact]
    public void Two_popups_a_visit_open_by_themselves_one_after_another_and_never_over_a_page()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        HashSet<string> due = ["FIRST", "SECOND", "THIRD", "URGENT"];
        // They are added out of order, so the sequence asserted below can only come from their
        // numbers.
        foreach (var (order, name) in new[] { (3, "THIRD"), (1, "FIRST"), (2, "SECOND"), (9, "URGENT") })
            HubPopups.Add(order, () => due.Contains(name), () =>
            {
                due.Remove(name);
                ConfirmDialog.Notice(name, "", "OK", null);
            }, must: name == "URGENT");
        SettingsMenu.Open();
        Loop.StepFor(3f);
        Assert.Equal(4, due.Count);
        SettingsMenu.CloseIfOpen();
        // FIRST and SECOND use up the visit's two places. URGENT has the highest number but is
        // marked as a must, so it still comes, while THIRD waits for the next load.
        Assert.Equal(["FIRST", "SECOND", "URGENT", "-"], Enumerable.Range(0, 4).Select(_ => Next()));
        Scenes.LoadNow("MainMenu");
        Assert.Equal("THIRD", Next());

        static string Next()
        {
            Loop.StepFor(2f);
            var title = ConfirmDialog.IsOpen ? Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text : "-";
            ConfirmDialog.CloseAll();
            return title;
        }
    }

    /// <summary>Enter was meant for a row of the menu, and nobody has read the question yet.</summary>
    [Fact]
    public void What_opens_by_itself_is_not_answered_by_a_press_that_was_on_its_way()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        var (due, answers) = (true, 0);
        HubPopups.Add(0, () => due, () =>
        {
            due = false;
            ConfirmDialog.Ask("FIRST", "", "YES", "NO", () => answers++, () => answers++, danger: false);
        });
        for (var left = 60; left > 0 && !ConfirmDialog.IsOpen; left--) Loop.Step(0.05f);
        // A press 0.4 s after the dialog opens must do nothing, and one 0.8 s later must count.
        // Both buttons raise the same counter, so zero means that neither was taken.
        Loop.StepFor(0.4f);
        InputDevices.Tap("key/enter");
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.8f);
        Assert.Equal((true, 0), (ConfirmDialog.IsOpen, answers));
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.2f);
        Assert.Equal((false, 1), (ConfirmDialog.IsOpen, answers));
    }

    /// <summary>Whoever was in a hurry to leave them presses once more.</summary>
    [Fact]
    public void What_follows_the_credits_is_not_closed_unread()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        // A record on every map brings the credits. Escape ends them, and the dialog that follows
        // must survive a second Escape 0.4 s after it opens.
        foreach (var map in MapBadges.Scenes) ClimbRecords.Record(map, 1800f, out _);
        for (var left = 60; left > 0 && MenuScreen.Find<CreditsRoll>() is null; left--) Loop.Step(0.05f);
        Loop.StepFor(1.2f);
        InputDevices.Tap("key/escape");
        for (var left = 60; left > 0 && !ConfirmDialog.IsOpen; left--) Loop.Step(0.05f);
        Loop.StepFor(0.4f);
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.1f);
        Assert.True(ConfirmDialog.IsOpen);
    }
}

/*
 * Checks the lobby on the menu pages, alone and with a second player connected. Coop.Lobby gives a
 * partner whose Do and Get run on his side, while Partner.Play lets time pass for the exchange
 * between the two. What is shown is read back from the rooms of the StagingView by name. The last
 * test opens and closes pages over and over, and compares what is left in objects and memory.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Whoever is in a lobby stands there, with the companion and the clothes that he has chosen.</summary>
public sealed class StagingTests : GameTest
{
    [Fact]
    public void The_lobby_covers_no_title_in_any_language()
    {
        List<string> covered = [];
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            Scenes.LoadNow("MainMenu");
            foreach (var page in (MenuScreen[])[MenuScreen.Open<HostPage>(), MenuScreen.Open<JoinPage>()])
            {
                Loop.StepFor(0.1f);
                var (title, lobby) = (page.Transform.FindDeep("Title")!.Object.Get<UiText>()!, page.Transform.FindDeep("Lobby")!.Object.Get<UiRect>()!);
                // Measures the title without any wrapping, so its right edge is that of the whole
                // text at the size drawn, and compares it with the left edge of the lobby. Titles
                // are collected first, so one failure lists all of them.
                if (title.Rect.CanvasBounds().X + title.Measure(title.Text, title.DrawnFontSize, float.PositiveInfinity).Width > lobby.CanvasBounds().X) covered.Add(title.Text);
            }
        }

        Assert.Empty(covered);
    }

    /// <summary>
    /// Each change gets one second to arrive. Leaving empties both names, which is why the text
    /// expected then ends in a space, and after joining again the choices made before must still be
    /// there.
    /// </summary>
    [Fact]
    public void What_the_partner_changes_shows_within_a_second()
    {
        using var partner = Coop.Lobby(static () => GameSettings.SetCallsign("Night Owl"));
        MenuScreen.Open<HostPage>();
        Partner.Play(1f);
        Assert.Equal("NIGHT OWL BRANT", Partners());
        partner.Do(static () =>
        {
            CompanionRoster.AssignSlot(0, CompanionKind.Harrier);
            PlayerOutfits.Select(OutfitDefs.Founder);
        });
        Partner.Play(1f);
        Assert.Equal("NIGHT OWL REY", Partners());
        Assert.Contains(Scenes.FindAll<PlayerBody>(), static body => body.outfit == OutfitDefs.Founder);
        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(1f);
        Assert.Equal($"{StagingView.Waiting} ", Partners());
        partner.Do(static () => NetSession.I!.JoinLan("host", NetSession.DefaultPort));
        Partner.Play(1f);
        Assert.Equal("NIGHT OWL REY", Partners());
        Assert.Empty(Errors);
    }

    /// <summary>The first picture may stand for a while, as the host's map is loading.</summary>
    [Fact]
    public void A_guest_sees_who_is_there_as_soon_as_he_is_in()
    {
        using var partner = Coop.Lobby(static () => GameSettings.SetCallsign("Night Owl"));
        MenuScreen.Open<HostPage>();
        Partner.Play(1f);
        // The guest starts over with a new page, so nothing from his earlier visit can already
        // stand in it.
        partner.Do(static () =>
        {
            NetSession.I!.EndLobby();
            MenuScreen.Find<JoinPage>()?.Close();
        });
        Partner.Play(1f);
        partner.Do(static () => MenuScreen.Open<JoinPage>());
        Partner.Play(0.5f);
        partner.Do(static () => NetSession.I!.JoinLan("host", NetSession.DefaultPort));
        // Goes on by single frames, for 5 seconds at most, to catch the very first one in which
        // the lobby is shown; a longer step could miss a picture that is put right a moment later.
        for (var left = 300; left > 0 && !partner.Get(static () => MenuScreen.Find<JoinPage>()!.Transform.FindDeep("Lobby")!.Object.ActiveSelf); left--) Partner.Step(1f / 60f);
        var first = partner.Get(Places);
        Partner.Play(1f);
        Assert.StartsWith("NIGHT OWL", first);
        Assert.Equal(partner.Get(Places), first);

        // The player's own name, and where everybody's stands.
        static string Places()
        {
            // Positions and widths are rounded to whole units, so only a visible shift makes the
            // two pictures differ.
            var rooms = Scenes.FindFirst<StagingView>()!.Transform.Children.ToArray().Where(static room => room.Object.Name is "Player" or "Mate").Select(static room => room.Object.Get<UiRect>()!).ToArray();
            return $"{rooms[0].Transform.Find("Name")!.Object.Get<LocText>()!.Text} {string.Join(' ', rooms.Select(static room => $"{room.Position.X:0}+{room.Width:0}"))}";
        }
    }

    /// <summary>The pages with figures leave nothing behind.</summary>
    [Fact]
    public void A_hundred_openings_leave_the_memory_where_it_was()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        // What the menu makes for later would count, too.
        var ahead = Scenes.FindFirst<WorkAhead>()!.Work;
        // Work in the background still allocates, so it must be finished before memory is
        // compared.
        SpinWait.SpinUntil(() => ahead.IsCompleted);
        var (objects, bytes) = (0, 0L);
        for (var i = 0; i <= 100; i++)
        {
            MenuScreen page = (i % 3) switch { 0 => MenuScreen.Open<CompanionsPage>(), 1 => MenuScreen.Open<OutfitsPage>(), _ => MenuScreen.Open<CompanionPicker>() };
            Loop.StepFor(0.3f, 0.05f);
            page.Close();
            Loop.StepFor(0.1f, 0.05f);
            // The mark is taken after eleven openings, when each of the three pages has been made
            // at least three times and what they keep for good is there. The ninety openings after
            // it may add no component.
            if (i == 10) (objects, bytes) = Left();
        }

        var (objectsLater, bytesLater) = Left();
        Assert.Equal(objects, objectsLater);
        // Only growth counts, up to 2,000,000 bytes; having less than before is fine.
        Assert.InRange(bytesLater - bytes, long.MinValue, 2_000_000);

        static (int, long) Left() => (Scenes.FindAll<Component>(includeInactive: true).Count, GC.GetTotalMemory(forceFullCollection: true));
    }

    /// <summary>The name below his feet, and that of his companion.</summary>
    private static string Partners()
    {
        var view = Scenes.FindFirst<StagingView>()!.Transform;
        var names = view.Children.ToArray().Where(static room => room.Object.Name is "Player" or "Mate").Select(static room => room.Find("Name")!.Object.Get<LocText>()!.Text).ToArray();
        // The rooms come in the order of children, the player and his companion first, so the
        // partner's pair is at 2 and 3.
        return $"{names[2]} {names[3]}";
    }
}

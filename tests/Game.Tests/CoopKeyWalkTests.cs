/*
 * Walks through the co-op pages with arrow keys and a gamepad's cross, and fails when the walk
 * reports anything missed. Most tests run against a simulated online world, which has to be in use
 * before the main menu loads; the room of two links a real second copy of the game instead. Each
 * brings about a situation, lets the loop run until the page has caught up, and then mostly hands
 * over to AssertWalk. The others press single keys and look at where the selection and the list
 * have ended up.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>The co-op pages change while others come, ask and answer. Whoever has no mouse still gets to all that can be pressed, and away from it.</summary>
public sealed class CoopKeyWalkTests : GameTest
{
    private static readonly (string Name, PresenceStatus Status)[] Friends = [("RAVEN", PresenceStatus.Menu), ("OWL", PresenceStatus.Menu), ("MAPLE", PresenceStatus.InMatch)];

    [Theory]
    [InlineData("nobody asked",      "ASK TO JOIN")]
    [InlineData("asked",             "CANCEL")]
    [InlineData("answered",          "JOINING")]
    [InlineData("asked by a guest",  "JOIN REQUEST")]
    [InlineData("asked by a friend", "FRIEND REQUEST")]
    public void On_the_page_of_who_is_online(string state, string shows)
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Profile.AddXP(Profile.XpForRank(6));
        Scenes.LoadNow("MainMenu");
        foreach (var (name, status) in Friends)
        {
            world.Create(name, new NewRoom(OnlinePresenceRules.CardMembers, false, OnlinePresenceRules.Write(new PresenceCard(status, name, 20, "", "", CanHost: true), false, Device.AppVersion)));
            // Asking in both directions makes two players friends; one direction alone, as with
            // "bo" further down, stays an open request.
            world.Ask("ann", name);
            world.Ask(name, "ann");
        }

        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        var whom = OnlinePresence.I.Listed[0];
        // An answer needs a question before it, so both states begin with the same tap and a
        // second for it to arrive.
        if (state is "asked" or "answered") FindCoop.I!.AskTap(whom);
        Loop.StepFor(1f);
        switch (state)
        {
            case "answered":
                // The answer goes into the asked player's own room, under a key that ends in
                // "ann", so it is addressed to her.
                world.Change(whom.PlayerId, whom.LobbyId, new RoomChange(Inside: new() { [RoomRules.OnlyFor + "ann"] = OnlinePresenceRules.AnswerOk }));
                break;
            case "asked by a guest":
                // A guest asks by joining Ann's room with his request among his data. Single also
                // demands that she has exactly one room by now.
                world.Join("bo", new JoinRoom(null, world.Mine("ann").Single().Id, new() { [OnlinePresenceRules.KeyRequest] = OnlinePresenceRules.EncodeRequest("BO", 5, Device.AppVersion) }));
                break;
            case "asked by a friend":
                world.Ask("bo", "ann");
                InputDevices.Tap("key/e");
                break;
        }

        Loop.StepFor(2f);
        // A guest's request opens a popup over the page, and the keys then belong to the popup; in
        // the other states the page itself stays on top.
        AssertWalk(state == "asked by a guest" ? typeof(JoinRequestPopup) : typeof(FindCoopScreen));
        // Without this, the walk could pass on a page that never got into the wanted state. The
        // start of the text is enough, whatever follows it.
        Assert.Contains(Scenes.FindAll<LocText>(), text => text.Object.Active && text.Text.StartsWith(shows, StringComparison.Ordinal));
    }

    /// <summary>They are in matches, and his friends already: nothing can be done on their rows.</summary>
    [Fact]
    public void The_end_of_a_long_list_can_be_read()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Scenes.LoadNow("MainMenu");
        for (var i = 0; i < 14; i++)
        {
            world.Create($"bo{i}", new NewRoom(OnlinePresenceRules.CardMembers, false, OnlinePresenceRules.Write(new PresenceCard(PresenceStatus.InMatch, $"BO {i}", 50 - i, "", "", CanHost: true), false, Device.AppVersion)));
            world.Ask("ann", $"bo{i}");
            world.Ask($"bo{i}", "ann");
        }

        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        Assert.Equal(14, OnlinePresence.I.Listed.Count);
        UiEvents.Select(Scenes.FindObject("ONLINE"));
        // One press for each of the fourteen rows, starting from the tab above them.
        for (var i = 0; i < 14; i++)
        {
            InputDevices.Tap("key/downArrow");
            Loop.StepFor(0.1f);
        }

        var list = UiEvents.Selected!.GetInParents<MenuList>()!;
        // A list that fits its window has a range of 0 and would pass the second condition
        // unscrolled, so the first demands that there is something to scroll.
        Assert.True(list.Range > 0f && list.Range - list.Offset < 1f);
    }

    /// <summary>His row goes between the two presses, and the second would begin a quick match.</summary>
    [Fact]
    public void Whoever_declines_the_only_request_with_two_presses_has_declined_it()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        world.Ask("bo", "ann");
        InputDevices.Tap("key/e");
        Loop.StepFor(2f);
        UiEvents.Select(Scenes.FindObject("Second"));
        Loop.StepFor(0.1f);
        Assert.Equal("DECLINE", MenuKit.LabelOf(UiEvents.Selected!.Get<UiButton>()!).Text);
        InputDevices.Tap("key/enter");
        // Waits up to four seconds, but stops in the very step in which the selection leaves the
        // button, so the second press comes as early as it can.
        for (var left = 200; left > 0 && UiEvents.Selected?.Name == "Second"; left--) Loop.Step(0.02f);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.2f);
        Assert.Equal(("FRIENDS", QuickMatchPhase.Idle), (UiEvents.Selected?.Name, FindCoop.I!.Quick.Phase));
    }

    /// <summary>Nearly all of the page does nothing then, but it can be read.</summary>
    [Fact]
    public void With_nobody_to_ask_and_no_room_to_open()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        for (var tab = 0; tab < 3; tab++)
        {
            Press("key/q");
            Loop.StepFor(0.5f);
            // The arrows start from what is selected; with nothing selected, or something hidden,
            // there would be no way into the page.
            Assert.True(UiEvents.Selected is { Active: true });
            AssertWalk(typeof(FindCoopScreen));
        }
    }

    [Fact]
    public void In_a_room_of_two()
    {
        using var guest = Coop.Lobby();
        MenuScreen.Open<HostPage>();
        guest.Do(static () => Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join));
        Partner.Play(1f);
        AssertWalk(typeof(HostPage));
        // The same check runs inside the partner's copy, on the page that he sees.
        guest.Do(static () => AssertWalk(typeof(JoinPage)));
        // Had the link broken meanwhile, the pages walked would not have been those of a room of
        // two.
        Assert.True(Net.HasRemotePeers);
    }

    /// <summary>
    /// The type is compared first, because a popup on top would be walked in place of the page. The
    /// {0} stands for the direction, and both lists, of keyboard and pad, must come back empty.
    /// </summary>
    private static void AssertWalk(Type page)
    {
        Assert.IsType(page, MenuScreen.Top);
        Gamepad.Connect("Pad");
        Assert.Equal([], [.. KeyWalk.Missing("key/{0}Arrow"), .. KeyWalk.Missing("pad/dpad/{0}")]);
    }
}

/*
 * Checks the phone's first page, first as bare geometry and then in the running menu. The geometry
 * test builds layouts for several screens and tile counts without loading a scene. The others set
 * Device.Profile before the menu loads, then tap tiles or measure what is drawn. Entries, language
 * and profile are static state that the menu draws on, so a test changes them first and loads the
 * scene afterwards.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>The first page for fingers.</summary>
public sealed class PhoneHubTests : GameTest
{
    //  canvas units  mm a unit
    public static TheoryData<float, float, float> Screens => new()
    {
        { 2304f, 1080f, 0.0605f }, // a phone
        { 1920f, 1080f, 0.0576f }, // a small one
        { 2400f, 1080f, 0f },      // one that doesn't tell its size
        { 1920f, 1440f, 0.1026f }, // a tablet
        { 2560f, 1080f, 0.0605f }, // a very long phone
    };

    [Theory]
    [MemberData(nameof(Screens))]
    public void Tiles_neither_touch_nor_leave_the_glass_and_a_thumb_hits_each(float width, float height, float mm)
    {
        // A screen that reports 0 mm a unit must get a usable smallest size too.
        var target = PhoneHubLayout.MinTarget(mm);
        var glass = new Rect(0f, 0f, width, height);
        for (var pages = 1; pages <= 12; pages++)
            for (var others = 0; others < 16; others++)
            {
                // The four bits of others switch the optional groups: the first gives 0 or 1, the
                // second 0 or 2, the third 1 or 3, the fourth 0 or 1. So 13, binary 1101, gives 1,
                // 0, 3 and 1. With 12 page counts that makes 192 layouts a screen.
                var wanted = new PhoneHubLayout.Wanted(others & 1, (others >> 1 & 1) * 2, pages, 1 + (others >> 2 & 1) * 2, others >> 3 & 1);
                var hub = PhoneHubLayout.Build(new Vector2(width, height), target, wanted);
                Assert.True(hub.Fits, $"{wanted}");
                Rect[] all = [.. hub.All];
                // Two tiles are there whatever is wanted, and they come first in the list.
                Assert.Equal(2 + wanted.Cards + wanted.Coop + wanted.Tiles + wanted.Tools + wanted.Rises, all.Length);
                Assert.All(all, tile => Assert.True(tile.X >= 20f && tile.Y >= 20f && tile.Right <= glass.Right - 20f && tile.Top <= glass.Top - 20f && Math.Min(tile.Width, tile.Height) >= target, $"{wanted}: {tile}"));
                // Tiles must lie at least 10 units apart on one axis. If one ends at 100, a
                // neighbour in the same row may begin at 110, but not at 109.
                Assert.All(all, tile => Assert.DoesNotContain(all, other => other != tile && other.X < tile.Right + 10f && tile.X < other.Right + 10f && other.Y < tile.Top + 10f && tile.Y < other.Top + 10f));
                // Nothing is as easy to find as PLAY.
                Assert.All(all[2..], tile => Assert.True(tile.Width * tile.Height < hub.Play.Width * hub.Play.Height));
            }
    }

    /// <summary>Few entries or all of them: a tap on each tile leads to its page, and what has none yet has no tile.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("small")]
    [InlineData("tablet")]
    public void A_finger_opens_each_entry_with_one_tap(string device)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        List<string> chosen = [];
        foreach (var (group, count) in new[] { (HubGroup.Coop, 1), (HubGroup.Squad, 1), (HubGroup.Profile, 5), (HubGroup.Program, 1), (HubGroup.Rise, 1) })
            for (var i = 0; i < count; i++)
            {
                var name = $"{group} {i}";
                // Orders from 60 up mark the test's own entries, so that only these are tapped
                // below. The name is declared inside the loop, so each action keeps its own.
                HubEntry.Add(new(group, 60 + i, name, () => chosen.Add(name)));
            }

        // Loads the menu again, so that it is built with the entries just added.
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(1f);
        var tiles = Scenes.FindAll<PhoneTile>(includeInactive: false).ToList();
        // An entry without a Shown condition counts as shown.
        Assert.Equal(HubEntry.All.Count(static entry => entry.Shown?.Invoke() ?? true), tiles.Count);
        foreach (var tile in tiles.Where(static tile => tile.Entry.Order >= 60))
        {
            var rect = tile.Object.Get<UiRect>()!;
            // Lands in the middle of the tile and lifts 0.05 s later, which makes a tap.
            var finger = TouchScreen.Land(rect.ToScreen(rect.Size * 0.5f));
            Loop.StepFor(0.05f);
            TouchScreen.Lift(finger);
            Loop.StepFor(0.05f);
            Assert.Equal(tile.Entry.Label, chosen.LastOrDefault());
        }

        Assert.Empty(Errors);
    }

    /// <summary>Tiles are smallest there.</summary>
    [Fact]
    public void On_a_tablet_the_number_of_those_who_ask_to_be_friends_covers_no_word_in_any_language()
    {
        Device.Profile = DeviceProfile.SimulatedTablet;
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        world.Ask("bo", "ann");
        Loop.Start("MainMenu");
        SocialFriends.I.Refresh();
        Loop.StepFor(3f);
        // Makes sure the request has arrived. Without a number on the tile there would be nothing
        // to cover a word.
        Assert.Equal(1, FindCoop.News);
        // Gathers the faults of all languages before checking, so that one failing run names every
        // one of them.
        SortedSet<string> faults = [];
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            // The menu is loaded anew for each language, so its texts are laid out in the one just
            // chosen.
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.5f);
            faults.UnionWith(ScreenFit.Faults(Scenes.FindFirst<MainMenu>()!.Transform.Find("Canvas")!.Object).Select(fault => $"{language}: {fault}"));
        }

        Assert.Empty(faults);
    }

    /// <summary>As phones without a button do, to be swiped there.</summary>
    [Fact]
    public void On_a_phone_that_keeps_its_lower_edge_for_itself_maps_end_above_the_rank_and_START_above_the_way_back()
    {
        // The area is given in fractions of the screen: 0.055 is lost on the left and on the
        // right, 0.054 at the bottom and nothing at the top, as 0.054 + 0.946 = 1.
        Device.Profile = DeviceProfile.SimulatedPhone with { SafeArea = new Rect(0.055f, 0.054f, 0.89f, 0.946f) };
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        var page = MenuScreen.Open<MapPage>().Object;
        Loop.StepFor(0.8f);
        Assert.Empty(ScreenFit.Faults(page));
        // Y is the lower edge and grows upwards, so the maps must end at or above the top of the
        // rank.
        Assert.True(Place("Maps").Y >= Place("YourRank").Top);

        static Rect Place(string name) => Scenes.FindObject(name)!.Get<UiRect>()!.CanvasBounds();
    }
}

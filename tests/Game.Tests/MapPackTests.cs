/*
 * Plays the part of a store towards MapPackDelivery and checks which maps count as ready, what the
 * player reads meanwhile and when downloads are asked for. Open clears the static state, puts in
 * the fake store and boots. From then on a test speaks for the store through Say, which passes a
 * report to the callback that the delivery left behind and moves the loop on by a step. As the
 * delivery is static, a test that skips the reset would start from what the last one left.
 */
namespace Quellor.Game.Tests;

/// <summary>Maps that come in packs, on a desktop and from a store.</summary>
public sealed class MapPackTests : GameTest
{
    /// <summary>
    /// Status numbers as the store reports them. The delivery turns them into states of its own,
    /// for example 4 into Ready and 5 into Failed.
    /// </summary>
    private const int Downloading = 2, Completed = 4, Failed = 5, WaitingForWifi = 7;

    /// <summary>Tells what the test puts into it.</summary>
    private sealed class Shop : IMapPackStore
    {
        /// <summary>
        /// The packs start in state 8, from which Boot goes on to ask for their download. Say
        /// depends on that, since it needs a callback.
        /// </summary>
        public Dictionary<string, PackReport> Known { get; } = new() { ["maps_a"] = new("maps_a", 8), ["maps_b"] = new("maps_b", 8), ["maps_c"] = new("maps_c", 8) };

        /// <summary>
        /// Keeps the latest callback per pack. Clearing it shows which packs are asked for anew,
        /// but Say then throws for a pack until that has happened.
        /// </summary>
        public Dictionary<string, Action<PackReport>> Downloads { get; } = [];

        public int AskedForData { get; private set; }

        /// <summary>
        /// Answers within the call itself, and throws for a pack that isn't in Known.
        /// </summary>
        public void AskStates(string[] packs, Action<PackReport[]> answer) => answer([.. packs.Select(pack => Known[pack])]);

        public void Download(string pack, Action<PackReport> changed) => Downloads[pack] = changed;

        /// <summary>
        /// Only counts and never answers, so the question stays open for the rest of the test.
        /// </summary>
        public void AskForMobileData(Action<bool> answer) => AskedForData++;

        public string? FolderOf(string pack) => pack;

        public bool Open(string path) => true;

        /// <summary>
        /// Known is updated before the callback runs, so a question from inside it gets the new
        /// state. The step afterwards lets the delivery act on the report.
        /// </summary>
        public void Say(string pack, int status, long size = 0, long done = 0)
        {
            Known[pack] = new PackReport(pack, status, "", size, done);
            Downloads[pack](Known[pack]);
            Loop.Step(0.02f);
        }
    }

    [Fact]
    public void On_a_desktop_every_map_is_ready()
    {
        MapPackDelivery.ResetStatics();
        MapPackDelivery.Boot();
        // No store is set after the reset, and that alone makes maps ready, with full progress and
        // nothing to tell.
        foreach (var map in MapCatalog.All) Assert.Equal((true, 1f, ""), (MapPackDelivery.IsReady(map.id), MapPackDelivery.Progress(map.id), MapPackDelivery.StatusLine(map.id)));
    }

    [Fact]
    public void A_map_is_ready_once_its_pack_and_the_shared_one_have_come()
    {
        var shop = Open();
        // Kilnscar needs two packs, Redline one and Zirodidez none. Names are taken in either
        // case.
        Assert.Equal(["maps_a", "maps_c"], MapPackDelivery.PacksNeeded("kilnscar"));
        Assert.Equal(["maps_a"], MapPackDelivery.PacksNeeded("Redline"));
        Assert.True(MapPackDelivery.IsReady("zirodidez"));

        shop.Say("maps_b", Completed);
        Assert.Equal((false, "0%"), (MapPackDelivery.IsReady("chaffmoor"), MapPackDelivery.StatusLine("redline")));
        shop.Say("maps_a", Downloading, 1_000, 125);
        // 125 of 1,000 is 12.5 percent and is shown as 12.
        Assert.Equal("12%", MapPackDelivery.StatusLine("redline"));
        shop.Say("maps_a", Completed);
        Assert.True(MapPackDelivery.IsReady("chaffmoor"));

        shop.Say("maps_c", Downloading, 1_000, 500);
        // The mean over the packs needed: maps_a is complete and maps_c half done, so (1 + 0.5) /
        // 2 = 0.75.
        Assert.Equal((0.75f, "75%"), (MapPackDelivery.Progress("kilnscar"), MapPackDelivery.StatusLine("kilnscar")));
        shop.Say("maps_c", Failed);
        Assert.Equal("DOWNLOAD FAILED", MapPackDelivery.StatusLine("kilnscar"));
        // The failed report carried no sizes, yet the 50% reached before it is kept.
        Assert.Equal("maps_a=Ready+mounted, maps_b=Ready+mounted, maps_c=Failed 50%", MapPackDelivery.Describe());
    }

    [Fact]
    public void Only_a_player_who_asked_is_asked_for_mobile_data_and_only_once()
    {
        var shop = Open();
        shop.Say("maps_a", WaitingForWifi);
        // Boot started this download, not the player, so waiting for Wi-Fi raises no question.
        Assert.Equal(0, shop.AskedForData);
        MapPackDelivery.Request("kilnscar", playerAsked: true);
        shop.Say("maps_a", WaitingForWifi);
        shop.Say("maps_a", WaitingForWifi);
        shop.Say("maps_c", WaitingForWifi);
        // Three reports from two packs lead to one question, though it hasn't been answered.
        Assert.Equal((1, "WAITING FOR WI-FI"), (shop.AskedForData, MapPackDelivery.StatusLine("kilnscar")));
    }

    [Fact]
    public void What_failed_without_a_network_is_asked_for_again_when_there_is_one()
    {
        var shop = Open();
        shop.Say("maps_a", Failed);
        shop.Say("maps_c", Downloading);
        // Forgets the callbacks from Boot, so that what turns up later was asked for after the
        // network came back.
        shop.Downloads.Clear();
        Device.Profile = Device.Profile with { Network = NetworkReach.None };
        Loop.Step(0.02f);
        Assert.Empty(shop.Downloads);
        Device.Profile = Device.Profile with { Network = NetworkReach.Local };
        Loop.Step(0.02f);
        // maps_a had failed and maps_b had never got going. maps_c was already downloading and
        // isn't asked for twice. The keys are sorted because a dictionary promises no order.
        Assert.Equal(["maps_a", "maps_b"], shop.Downloads.Keys.Order());
    }

    [Fact]
    public void A_tunnel_on_the_way_home_brings_no_maps_over_mobile_data_that_nobody_asked_for()
    {
        MapPackDelivery.ResetStatics();
        MapPackDelivery.Store = new SimulatedMapPacks(2f);
        Go(NetworkReach.Carrier);
        MapPackDelivery.Boot();
        MapPackDelivery.Request("redline", playerAsked: true);
        Loop.StepFor(1.5f);
        // First throws if no button has this label, so the line also checks that the question has
        // come up by now.
        UiEvents.Select(Scenes.FindAll<UiButton>().First(static button => button.Object.GetInChildren<UiText>()!.Text == "DOWNLOAD").Object);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.5f);
        Go(NetworkReach.None);
        Go(NetworkReach.Carrier);
        Loop.StepFor(9f);
        // The consent was for redline. Chaffmoor needs another pack as well, which has to wait for
        // a local network even though mobile data is back.
        Assert.Equal((true, false), (MapPackDelivery.IsReady("redline"), MapPackDelivery.IsReady("chaffmoor")));
        Go(NetworkReach.Local);
        Loop.StepFor(9f);
        Assert.True(MapPackDelivery.IsReady("chaffmoor"));

        // The short run after the change gives the delivery time to notice it before the next one.
        static void Go(NetworkReach network)
        {
            Device.Profile = Device.Profile with { Network = network };
            Loop.StepFor(0.1f);
        }
    }

    private static Shop Open()
    {
        // The order matters: the reset comes first so that it can't undo the new store, and the
        // store must be in place when Boot looks for it.
        MapPackDelivery.ResetStatics();
        var shop = new Shop();
        MapPackDelivery.Store = shop;
        MapPackDelivery.Boot();
        return shop;
    }
}

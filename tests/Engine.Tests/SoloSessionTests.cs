/*
 * Checks that a host without partners gets the same spawn, change, call and despawn events as in a
 * shared session. Crate writes what it is told into Heard, and the tests compare that list in
 * order. Careless throws in its owner hook, so that Careful beside it can show whether the round
 * went on. Yard is a scene with one crate, used to try both orders of scene and session. The last
 * test runs without a NetworkManager.
 */
namespace Quellor.Engine.Tests;

/// <summary>Playing alone is a real session: the host that plays it must see everything as a partner would.</summary>
public sealed class SoloSessionTests : EngineTest
{
    private sealed class Crate : NetworkComponent
    {
        private static readonly RemoteCall<Crate, (int fuse, Vector3 from)> Ignite = new(SendTo.Everyone, (crate, said) => crate.Heard.Add($"burns {said.fuse}"));
        /// <summary>
        /// Does not reach a host that plays alone: ShowRpc is called in the test below, yet "shown"
        /// is missing from the expected list.
        /// </summary>
        private static readonly RemoteCall<Crate> Show = new(SendTo.Clients, crate => crate.Heard.Add("shown"));
        private static readonly RemoteCall<Crate> Ask = new(SendTo.Host, crate => crate.Heard.Add($"asked by {RemoteCall.Caller}"));

        public readonly Replicated<int> Health = new(100);
        public readonly ReplicatedText Label = new(8);

        public List<string> Heard { get; } = [];

        public void IgniteRpc(int fuse, Vector3 from) => Ignite.Send(this, (fuse, from));

        public void ShowRpc() => Show.Send(this);

        public void AskRpc() => Ask.Send(this);

        protected override void OnSpawned()
        {
            Heard.Add($"spawned with {Health.Value}");
            // Subscribed only at the spawn, so a value set before it shows up in "spawned with"
            // and not as a change.
            Health.Changed += (before, after) => Heard.Add($"{before} -> {after}");
        }

        protected override void OnDespawned() => Heard.Add("despawned");
    }

    private sealed class Careless : NetworkComponent
    {
        protected override void OnOwnerChanged(ulong before) => throw new InvalidOperationException("lost the keys");
    }

    private sealed class Careful : NetworkComponent
    {
        public ulong? OwnerBefore { get; private set; }

        protected override void OnOwnerChanged(ulong before) => OwnerBefore = before;
    }

    private sealed class Yard : SceneDefinition
    {
        public override string Name => "Yard";

        public override void Build()
        {
            var crate = new SceneObject("Crate");
            crate.Add<NetworkObject>();
            crate.Add<Crate>();
        }
    }

    [Fact]
    public void One_component_that_fails_does_not_keep_the_rest_from_hearing_of_a_new_owner()
    {
        Assert.True(new NetworkManager(new LocalTransport()).StartHost());
        var root = new SceneObject("Cart");
        var cart = root.Add<NetworkObject>();
        // Added ahead of Careful, so that a round in the order of adding meets the exception
        // first.
        root.Add<Careless>();
        var careful = root.Add<Careful>();
        cart.Spawn();
        cart.GiveTo(7);
        // OwnerBefore starts as null, so 0, the host's own number, proves that the hook ran.
        Assert.Equal(0ul, careful.OwnerBefore);
        Assert.Contains("lost the keys", Assert.Single(Errors));
    }

    [Fact]
    public void What_the_host_does_reaches_itself_within_the_same_call()
    {
        Templates.Define("Crate", root =>
        {
            root.Add<NetworkObject>();
            root.Add<Crate>();
        });
        Assert.True(new NetworkManager(new LocalTransport()).StartHost());
        var crate = Templates.Find("Crate")!.Spawn().Get<Crate>()!;
        crate.Health.Value = 80;
        crate.NetworkObject!.Spawn();
        // Sets what is already there, which must raise no change: the list goes from the spawn
        // straight to "80 -> 60".
        crate.Health.Value = 80;
        crate.Health.Value = 60;
        crate.IgniteRpc(3, Vector3.One);
        crate.ShowRpc();
        crate.AskRpc();
        crate.NetworkObject!.Despawn();
        Assert.Equal(["spawned with 80", "80 -> 60", "burns 3", "asked by 0", "despawned"], crate.Heard);
        Loop.Step(0.01f);
        Assert.False(crate.Exists());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Scenery_is_spawned_whether_the_session_or_the_scene_comes_first(bool sessionFirst)
    {
        Scenes.Define<Yard>();
        var network = new NetworkManager(new LocalTransport());
        if (sessionFirst) network.StartHost();
        Scenes.LoadNow("Yard");
        // With the scene first, its objects live through a frame without a session, and StartHost
        // has to find and spawn them afterwards.
        Loop.Step(0.01f);
        if (!sessionFirst) network.StartHost();
        var crate = Scenes.FindFirst<Crate>()!;
        Assert.Equal(["spawned with 100"], crate.Heard);

        Scenes.LoadNow("Yard");
        // The variable still holds the crate of the first load, whose list stays readable after
        // its scene is gone.
        Assert.Equal(["spawned with 100", "despawned"], crate.Heard);
        Assert.True(Scenes.FindFirst<Crate>()!.IsSpawned);
    }

    [Fact]
    public void Without_a_session_this_process_decides()
    {
        var crate = new SceneObject().Add<Crate>();
        Assert.True(crate.IsServer && crate.IsOwner && !crate.IsSpawned);
        crate.Label.Value = "Kühlwasser";
        // The limit of 8 counts UTF-8 bytes, not letters: ü takes two, so K, ü, h, l, w, a, s make
        // 1 + 2 + 5 = 8.
        Assert.Equal("Kühlwas", crate.Label.Value);
    }
}

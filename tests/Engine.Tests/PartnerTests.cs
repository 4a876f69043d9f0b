/*
 * Runs a host and one or two joined partners inside this process and checks that the copies agree
 * on what happened. A test calls Define, joins partners with that same Define, changes things
 * directly on the host or through Do on a partner, lets time pass with Partner.Play or Step, and
 * compares afterwards. Drum is the probe: its calls, value changes and spawn events append text to
 * Heard or Rumour, so one string shows both what arrived and in which order.
 */
namespace Quellor.Engine.Tests;

/// <summary>Two copies of the game in one process, as host and client.</summary>
public sealed class PartnerTests : EngineTest
{
    private sealed class Drum : NetworkComponent
    {
        /// <summary>
        /// The order of these three calls matters: the test that writes a call message by hand
        /// names Steer by the number 2, its place counted from zero.
        /// </summary>
        private static readonly RemoteCall<Drum, (int fuse, string by)> Ignite = new(SendTo.Everyone, (drum, said) => drum.Heard += $"burns {said.fuse} by {said.by};");
        /// <summary>
        /// Anyone lets a client call this on a drum it does not own. The handler runs on the host,
        /// where RemoteCall.Caller tells who sent it: client 1 with force 7 gives "kicked 7 by 1;".
        /// </summary>
        private static readonly RemoteCall<Drum, int> Kick = new(SendTo.Host, (drum, force) => drum.Heard += $"kicked {force} by {RemoteCall.Caller};", right: CallRight.Anyone);
        /// <summary>
        /// With no right given, the call is left to the drum's owner, which the ownership tests
        /// below rely on.
        /// </summary>
        private static readonly RemoteCall<Drum> Steer = new(SendTo.Host, drum => drum.Heard += "steered;");

        /// <summary>
        /// An announcement is sent without a drum, so its handler has only the static Rumour to
        /// write to.
        /// </summary>
        private static readonly Announcement<(Vector3 at, string by)> Burst = new(SendTo.Everyone, said => Rumour += $"burst at {said.at.X} by {said.by};");
        private static readonly Announcement<int> Plea = new(SendTo.Host, times => Rumour += $"{times} pleas of {RemoteCall.Caller};");

        /// <summary>
        /// Static, yet each copy of the game holds its own text, so host and partner can be
        /// compared. It outlives a single test, which is why the test that reads it empties it
        /// first.
        /// </summary>
        public static string Rumour { get; set; } = "";

        public readonly Replicated<int> Health = new(100);
        public readonly Replicated<float> Aim = new(0f, WrittenBy.Owner);

        public string Heard { get; set; } = "";

        public void IgniteRpc(int fuse, string by) => Ignite.Send(this, (fuse, by));

        public void KickRpc(int force) => Kick.Send(this, force);

        public void SteerRpc() => Steer.Send(this);

        public static void SayBurst(float x, string by) => Burst.Send((new Vector3(x, 0f, 0f), by));

        public static void Plead(int times) => Plea.Send(times);

        protected override void OnSpawned()
        {
            // Written before the handlers are attached, so a value that was there at spawning
            // shows as "spawned 70;" and only later changes show as "70->...".
            Heard += $"spawned {Health.Value};";
            Health.Changed += (before, after) => Heard += $"{before}->{after};";
            Aim.Changed += (_, after) => Heard += $"aims {after};";
        }

        protected override void OnDespawned() => Heard += "despawned;";
    }

    private sealed class OwnerTransform : NetworkTransform
    {
        /// <summary>
        /// Lets the owning client move the drum; the host and the other clients then follow its
        /// position.
        /// </summary>
        protected override WrittenBy Writer => WrittenBy.Owner;
    }

    private sealed class Yard : SceneDefinition
    {
        public override string Name => "Yard";

        public override void Build()
        {
            // Named differently from the template's "Drum", so that Find can tell the two apart
            // when both are in the scene.
            var drum = new SceneObject("Standing drum");
            drum.Add<NetworkObject>();
            drum.Add<Drum>();
        }
    }

    /// <summary>
    /// Has to run in every copy: the host calls it directly and a partner gets it through Join,
    /// since scenes and templates are looked up by name on either side.
    /// </summary>
    private static void Define()
    {
        Scenes.Define<Yard>();
        Templates.Define("Drum", root =>
        {
            root.Add<NetworkObject>();
            root.Add<OwnerTransform>();
            root.Add<Drum>();
        });
    }

    private static Drum Find(string name) => Scenes.FindObject(name)!.Get<Drum>()!;

    /// <summary>
    /// Owner 0 is the host; joined partners are numbered from 1. The object is built from the
    /// template first and becomes known to the network only with the second Spawn.
    /// </summary>
    private static Drum Spawn(ulong owner = 0)
    {
        var drum = Templates.Find("Drum")!.Spawn().Get<Drum>()!;
        drum.NetworkObject!.Spawn(owner);
        return drum;
    }

    [Fact]
    public void A_late_partner_sees_the_same_world()
    {
        Define();
        new NetworkManager(new LocalTransport()).StartHost();
        Scenes.LoadNow("Yard");
        // Changed before anybody has joined, so the partner can learn of 70 only from the state it
        // is given on arrival.
        Find("Standing drum").Health.Value = 70;
        var drum = Spawn();
        drum.Health.Value = 30;
        using var partner = Partner.Join(Define);

        drum.IgniteRpc(3, "Rey");
        drum.Health.Value = 20;
        Partner.Play(0.1f);
        Assert.Equal("spawned 70;", partner.Get(() => Find("Standing drum").Heard));
        // The partner never sees 100->30, as that lies before its arrival. The burning stays ahead
        // of 30->20, in the order in which the host did both.
        Assert.Equal("spawned 30;burns 3 by Rey;30->20;", partner.Get(() => Find("Drum").Heard));
        Assert.Equal("spawned 100;100->30;burns 3 by Rey;30->20;", drum.Heard);

        drum.NetworkObject!.Despawn();
        Partner.Play(0.1f);
        Assert.Null(partner.Get(() => Scenes.FindObject("Drum")?.Name));
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    [Fact]
    public void Whoever_comes_back_to_a_scene_that_he_has_kept_sees_what_stands_now()
    {
        Define();
        Scenes.LoadNow("Yard");
        using var partner = Partner.Join(Define);
        Find("Standing drum").Health.Value = 30;
        Partner.Play(0.1f);
        partner.Do(() => NetworkManager.Current!.Shutdown());
        Partner.Play(0.1f);
        // 100 is also the value a new drum starts with. Were the host to send only what differs
        // from the start, the partner would keep the 30 from its first visit.
        Find("Standing drum").Health.Value = 100;
        partner.Do(() => NetworkManager.Current!.StartClient());
        Partner.Play(0.2f);
        Assert.True(partner.IsSynchronised);
        Assert.Equal(100, partner.Get(() => Find("Standing drum").Health.Value));
    }

    [Fact]
    public void What_is_announced_arrives_though_its_object_is_gone()
    {
        Define();
        Drum.Rumour = "";
        Scenes.LoadNow("Yard");
        using var partner = Partner.Join(Define);
        var drum = Spawn();
        Partner.Play(0.1f);
        // The despawning goes out ahead of the burst, so no drum is left on the partner when the
        // words arrive.
        drum.NetworkObject!.Despawn();
        Drum.SayBurst(4f, "Rey");
        partner.Do(() => Drum.Plead(2));
        Partner.Play(0.1f);
        Assert.Equal("burst at 4 by Rey;", partner.Get(() => Drum.Rumour));
        Assert.Equal("burst at 4 by Rey;2 pleas of 1;", Drum.Rumour);

        // Only the host may tell everybody something.
        partner.Do(() => Drum.SayBurst(5f, "a cheat"));
        Partner.Play(0.1f);
        Assert.Equal("burst at 4 by Rey;2 pleas of 1;", Drum.Rumour);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_an_owner_does_reaches_everyone_and_others_may_only_ask()
    {
        Define();
        Scenes.LoadNow("Yard");
        // The two partners have different delays, so what the owner does takes longer to reach the
        // host than what the other one does.
        using var partner = Partner.Join(Define, delay: 0.05f);
        using var another = Partner.Join(Define);
        var drum = Spawn(owner: 1);
        Partner.Play(0.2f);

        partner.Do(() =>
        {
            var own = Find("Drum");
            own.Aim.Value = 12.5f;
            own.SteerRpc();
            // Only the host may write Health, so this stays without effect there and leaves a line
            // in the partner's log.
            own.Health.Value = 1;
            own.Transform.Position = new Vector3(5f, 0f, 2f);
            Find("Standing drum").KickRpc(7);
        });
        Partner.Play(0.5f);
        // Aim was set before the steering but is heard after it: a call overtakes a value written
        // in the same frame.
        Assert.Equal("spawned 100;steered;aims 12.5;", drum.Heard);
        Assert.Equal(100, drum.Health.Value);
        Assert.Equal(new Vector3(5f, 0f, 2f), drum.Transform.Position);
        Assert.Equal(new Vector3(5f, 0f, 2f), another.Get(() => Find("Drum").Transform.Position));
        Assert.Equal("spawned 100;kicked 7 by 1;", Find("Standing drum").Heard);
        Assert.Equal(12.5f, another.Get(() => Find("Drum").Aim.Value));
        Assert.Contains(partner.Lines, line => line.Contains("\"Health\" of Drum was written here, but only the host may"));

        // Asking on a thing of somebody else's is what no honest copy does, also when the game calls it by mistake.
        another.Do(() => Find("Drum").SteerRpc());
        Partner.Play(0.2f);
        // Still three, the host included: a call made the regular way by a client that is not the
        // owner costs it nothing.
        Assert.Equal(3, NetworkManager.Current!.ConnectedClients.Count);
        another.Do(() =>
        {
            // Writes the Steer call straight into a message, passing by the check in Send, so that
            // the host itself has to refuse it. It does so by disconnecting the sender, and the
            // count falls from 3 to 2.
            var (manager, theirs) = (NetworkManager.Current!, Find("Drum"));
            var message = manager.Open(Message.Call);
            message.PackedULong(theirs.ObjectId);
            message.Byte((byte)theirs.PartIndex);
            message.Byte(2);
            manager.Tell(message);
        });
        Partner.Play(0.2f);
        Assert.Equal("spawned 100;steered;aims 12.5;", drum.Heard);
        Assert.Equal(NetworkManager.BadMessage, another.Get(() => NetworkManager.Current!.DisconnectReason));
        Assert.Equal(2, NetworkManager.Current!.ConnectedClients.Count);
    }

    [Fact]
    public void Whoever_speaks_for_what_was_taken_from_it_meanwhile_is_no_cheat()
    {
        Define();
        Scenes.LoadNow("Yard");
        using var partner = Partner.Join(Define, delay: 0.1f);
        var drum = Spawn(owner: 1);
        Partner.Play(0.5f);
        partner.Do(() => Find("Drum").SteerRpc());
        // The call is still on its way for 0.1 s when the drum changes hands, twice, so its sender
        // is not even the latest owner before the present one. The host must drop the call and
        // keep the client.
        drum.NetworkObject!.GiveTo(0);
        drum.NetworkObject.GiveTo(9);
        Partner.Play(0.5f);
        Assert.Equal(2, NetworkManager.Current!.ConnectedClients.Count);
        Assert.DoesNotContain("steered", drum.Heard);
    }

    [Fact]
    public void Moving_things_are_shown_smoothly_a_tenth_of_a_second_late()
    {
        Define();
        using var partner = Partner.Join(Define, delay: 0.04f, jitter: 0.02f, loss: 0.05f);
        var drum = Spawn();
        Partner.Play(0.5f);
        var largestStep = 0f;
        var before = 0f;
        for (var frame = 0; frame < 300; frame++)
        {
            // The drum moves at 4 m/s, so a frame should show a step of 4/60, about 0.067.
            drum.Transform.Position += new Vector3(4f / 60f, 0f, 0f);
            Partner.Step(1f / 60f);
            var shown = partner.Get(() => Find("Drum").Transform.Position.X);
            // The first second is left out, until the shown movement has settled.
            if (frame > 60)
            {
                // Keeps the largest departure from the even step, not the step itself. The lag
                // checked below is 0.12 to 0.2 s, or 0.48 to 0.8 m at this speed.
                largestStep = Math.Max(largestStep, Math.Abs(shown - before - 4f / 60f));
                Assert.InRange(drum.Transform.Position.X - shown, 4f * 0.12f, 4f * 0.2f);
            }

            before = shown;
        }

        Assert.InRange(largestStep, 0f, 0.02f);
        drum.Transform.Rotation = Look.Euler(20f, 130f, 0f);
        Partner.Play(0.5f);
        Assert.Equal(drum.Transform.Position, partner.Get(() => Find("Drum").Transform.Position));
        // A quaternion and its negative are the same rotation, hence the absolute value.
        Assert.InRange(Math.Abs(Quaternion.Dot(drum.Transform.Rotation, partner.Get(() => Find("Drum").Transform.Rotation))), 0.99999f, 1.00001f);
    }

    [Fact]
    public void A_confirmation_of_the_last_scene_does_not_count_for_the_next()
    {
        Define();
        Scenes.LoadNow("Yard");
        using var partner = Partner.Join(Define, delay: 0.1f);
        Partner.Play(0.5f);
        var heard = new List<string>();
        var scenes = NetworkManager.Current!.Scenes;
        scenes.ClientLoaded += (_, _) => heard.Add("loaded");
        scenes.ClientSynchronised += _ => heard.Add("there");
        scenes.Load("Yard");
        // Stops at the first "loaded", while the partner's word that it is synchronised is still
        // to come. The second load then makes that word outdated, so "there" may be heard just
        // once.
        for (var frames = 0; heard.Count == 0 && frames < 100; frames++) Partner.Step(1f / 60f);
        scenes.Load("Yard");
        Partner.Play(1f);
        Assert.Equal(["loaded", "loaded", "there"], heard);
    }

    [Fact]
    public void Everyone_goes_where_the_host_goes_until_it_says_good_bye()
    {
        Define();
        Scenes.LoadNow("Yard");
        var loaded = new List<string>();
        using var partner = Partner.Join(Define);
        var network = NetworkManager.Current!;
        network.Scenes.ClientLoaded += (client, scene) => loaded.Add($"{client} {scene}");
        Spawn(owner: 1);
        Partner.Play(0.1f);
        // The same scene is loaded again, so its name would prove nothing; a new handle does.
        var first = partner.Get(() => Scenes.Active.Handle);
        network.Scenes.Load("Yard");
        Partner.Play(0.2f);
        Assert.NotEqual(first, partner.Get(() => Scenes.Active.Handle));
        Assert.True(partner.Get(() => Find("Standing drum").IsSpawned && !Scenes.FindObject("Drum").Exists()));
        Assert.Equal(["1 Yard"], loaded);

        // The reason has to be sent before Shutdown, or the partner could not tell why it was
        // left.
        network.Disconnect(1, "host_ended");
        network.Shutdown();
        Partner.Play(0.1f);
        Assert.Equal("host_ended", partner.Get(() => NetworkManager.Current!.DisconnectReason));
        Assert.True(partner.Get(() => !NetworkManager.Current!.IsListening && !Find("Standing drum").IsSpawned && NetworkManager.Decides));
        Assert.False(network.IsListening || network.ShuttingDown);
    }
}

/*
 * Plays a match between a host, whose side the test itself drives, and a partner with his own copy
 * of the game, and lets one of them send what an honest copy would not. Messages that cannot be
 * reached by name are fetched through reflection with Field and sent directly, or are written out
 * by hand with Open and Tell. Partner.Play lets time pass so that they arrive, and partner.Get and
 * partner.Do then read or act inside the partner's copy. A test therefore has to play on between
 * sending and asserting.
 */
using System.Reflection;
using Factor = Quellor.Told<float, Quellor.Quantities.AsFactor>;
using Seconds = Quellor.Told<float, Quellor.Quantities.InSeconds>;
using Tally = Quellor.Told<int, Quellor.Quantities.AsTally>;
using RunTotal = Quellor.Told<int, Quellor.Quantities.AsRunTotal>;

namespace Quellor.Game.Tests;

/// <summary>The other one's copy of the game says what no match can bring.</summary>
public sealed class HostilePeerTests : GameTest
{
    /// <summary>
    /// DeclaredOnly leaves out inherited members, so a lookup must name the very type that declares
    /// the field or method, and the scan over all types meets each field once.
    /// </summary>
    private const BindingFlags Declared = BindingFlags.Static | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>A plain fraction would be believed as it comes.</summary>
    [Fact]
    public void Every_message_says_what_its_numbers_mean()
    {
        // Both assemblies are searched for fields that hold a message, static or not, public or
        // not, so a new message is checked without being listed here.
        var messages = ((Type[])[typeof(PlayerNet), typeof(Content.ContentRoot)]).SelectMany(static one => one.Assembly.GetTypes()).SelectMany(static type => type.GetFields(Declared)).Where(static field => IsMessage(field.FieldType)).ToList();
        // If the filter matched nothing, the next assertion would pass without having looked at a
        // single message; the count rules that out.
        Assert.True(messages.Count > 200);
        // A Told<float, AsFactor> passes, because Parts hands out the wrapper itself and not the
        // float inside it. A bare float or double fails, and the message names the type and field
        // to mend.
        Assert.Empty(messages.Where(static field => Parts(field.FieldType).Any(static part => part == typeof(float) || part == typeof(double))).Select(static field => $"{field.DeclaringType!.Name}.{field.Name}"));

        // IsSubclassOf is true just for derived types, so this takes the generic messages, such as
        // Announcement<int>, whose arguments say what they carry.
        static bool IsMessage(Type type) => type.IsGenericType && (type.IsSubclassOf(typeof(RemoteCall)) || type.IsSubclassOf(typeof(Announcement)) || type.IsSubclassOf(typeof(ReplicatedField)));
        // Tuples are opened again and again, and an array stands for its elements: (int, (bool,
        // float[])) gives int, bool and float. Tuples of more than seven parts nest the rest in a
        // further ValueTuple, which the same step opens.
        static IEnumerable<Type> Parts(Type type) => type.GetGenericArguments().SelectMany(static one => one.FullName!.StartsWith("System.ValueTuple") ? Parts(one) : [one.IsArray ? one.GetElementType()! : one]);
    }

    [Fact]
    public void No_age_or_size_holds_a_guest_up()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        foreach (var (on, name) in ((Type, string)[])[(typeof(PoisonCloud), "Opened"), (typeof(PlagueCloud), "Opened"), (typeof(GasCloud), "Opened"), (typeof(SmokeScreen), "Opened"), (typeof(BossFirePatches), "Lit")])
        {
            var message = Field<Announcement>(on, name);
            // The payload type differs from cloud to cloud, so Send is looked up on the message's
            // own type. Invoke fills in no defaults, which is why the second argument is written
            // out here, though direct calls elsewhere leave it off.
            message.GetType().GetMethod("Send")!.Invoke(message, [Endless(message.GetType().GetGenericArguments()[0]), 1UL]);
        }

        Partner.Play(1f);
        // Single fails if the guest has no smoke screen at all. The message must thus be taken and
        // its radius held within bounds; throwing it away would not pass.
        Assert.InRange(partner.Get(static () => Scenes.FindAll<SmokeScreen>().Single().Radius), 1f, 100f);
        Assert.DoesNotContain(partner.Lines, static line => line.Contains("Exception"));

        // Every quantity as large as it can be written, and nothing else.
        static object? Endless(Type type)
        {
            // Works from the outside in: for (Vector3, Seconds) the vector comes out as zero and
            // the Seconds as float.MaxValue, and the tuple is built from the two.
            if (type.FullName!.StartsWith("System.ValueTuple")) return Activator.CreateInstance(type, [.. type.GetGenericArguments().Select(Endless)]);
            // What carries no stated quantity stays at its default, or null for a class, so that a
            // failure can be laid to the large numbers alone.
            if (!type.IsGenericType) return type.IsValueType ? Activator.CreateInstance(type) : null;
            return Activator.CreateInstance(type, type.GetGenericArguments()[0] == typeof(float) ? float.MaxValue : int.MaxValue);
        }
    }

    /// <summary>A frame that never ends leaves nobody a way out of the match.</summary>
    [Fact]
    public void Whoever_hosts_with_messages_without_end_has_no_guest()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var gone = Field<Announcement<int>>(typeof(PresentationNet), "Removed");
        // No time passes between these sends, so the guest finds all 30,000 waiting when play goes
        // on.
        for (var id = 0; id < 30_000; id++) gone.Send(id);
        Partner.Play(1f);
        // The guest himself must have ended the session; that the test comes this far shows that
        // his frame did end.
        Assert.False(partner.Get(static () => Net.IsRunning));
    }

    [Fact]
    public void Lists_and_names_that_lead_nowhere_raise_no_fault()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var salvo = Field<Announcement>(typeof(RocketSalvo), "Fired");
        // No list, an empty one and one of 5000 points. The tuple is built through reflection from
        // the message's generic argument, so the values must keep its order and exact types, hence
        // the casts to Factor and Seconds.
        foreach (var impacts in (Vector3[]?[])[null, [], new Vector3[5000]])
            salvo.GetType().GetMethod("Send")!.Invoke(salvo, [Activator.CreateInstance(salvo.GetType().GetGenericArguments()[0], 0UL, impacts, (Factor)1f, default(Warhead), default(Seconds)), 1UL]);
        // Leave runs on the host, and what came of it is read from the guest further down.
        foreach (var model in (string[])["", "Player", "Enemy", EnemyTemplates.People, "Gunship"])
            KiteWreck.Leave(model, PortStreet.Place, 0f, solid: false);
        Partner.Play(1f);
        // At least one ring shows that the long list still has an effect; at most ten show that
        // 5000 impacts do not become 5000 rings.
        Assert.InRange(partner.Get(static () => Scenes.FindAll<GroundRing>().Count(static ring => ring.Name == "SalvoRing")), 1, 10);
        // Joining the names checks count and kind in one go: a second wreck, or none, would give
        // another string. Four of the five models must leave nothing behind.
        Assert.Equal("HeliWreck", partner.Get(static () => string.Join(" ", Scenes.FindAll<KiteWreck>().Select(static wreck => wreck.Object.Name))));
        Assert.DoesNotContain(partner.Lines, static line => line.StartsWith("Error"));
    }

    /// <summary>A host says what he pays for, and his guest reads it.</summary>
    [Fact]
    public void Nobody_writes_over_anothers_whole_screen()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.StartWave(1);
        Partner.Play(6f);
        // The call is sent on the host's copy of the guest's PlayerNet, and carries a size tag
        // along with both kinds of line break.
        Field<RemoteCall<PlayerNet, (RunTotal, PayKind, string)>>(typeof(PlayerNet), "Earned").Send(GameSession.I!.players[1].Object.Get<PlayerNet>()!, (100, PayKind.Other, "<size=900>HUGE\nHUGE\r\nHUGE"));
        Partner.Play(0.4f);
        // Here "is var" merely gives the found text a name within one expression, and it matches
        // whatever Single returns. Single also demands that exactly one such text is on the
        // screen, so the wait before it must stay short enough for the text to be there still.
        var (width, lines) = partner.Get(static () => Scenes.FindAll<UiText>().Single(static text => text.Text.Contains("HUGE")) is var text ? (text.PreferredWidth, text.LineCount) : default);
        // The lower bound shows that the words are drawn at all, the upper one that the size tag
        // has not blown them up.
        Assert.InRange(width, 50f, 500f);
        Assert.Equal(1, lines);
    }

    /// <summary>Bars are drawn as long as this says.</summary>
    [Fact]
    public void Nobody_is_more_than_whole()
    {
        var health = new SceneObject("Boss").Add<Health>();
        // 1e-40 is above zero, so a test for zero would let it through, yet 1,000,000 / 1e-40 is
        // 1e46, beyond what a float holds, and comes out as infinity.
        health.Mirror(1e-40f, 1_000_000f, 0f, downed: false, dead: false);
        Assert.InRange(health.Fraction, 0f, 1f);
    }

    [Fact]
    public void A_host_writes_no_deeds_into_his_guests_record()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var guest = GameSession.I!.players[1];
        var told = Field<RemoteCall<PlayerEquipment, (int, Tally, bool, bool)>>(typeof(PlayerEquipment), "RewardKills");
        // One call for each reward gun, each claiming int.MaxValue, so a single one believed would
        // show in the sums below.
        foreach (var gun in GameAssets.I!.mapRewardWeapons) told.Send(guest.Object.Get<PlayerEquipment>()!, (Ballistics.WeaponIndex(gun), int.MaxValue, true, false));
        // The forged kit starts from a true one taken at the guest, so it decodes like any other
        // and differs in nothing but the four numbers changed.
        var kit = partner.Get(static () => RunSaveCodec.EncodeKit(RunSave.CaptureKit(PlayerCombat.Local))!);
        var forged = RunSaveCodec.DecodeKit(kit)!;
        (forged.kills, forged.headshots, forged.wavesCleared, forged.challenges) = (100_000_000, 100_000_000, 100, 1_000);
        guest.Object.Get<PlayerNet>()!.ReturnKit(RunSaveCodec.EncodeKit(forged)!, int.MaxValue, 1, "WELCOME BACK", "", default);
        WaveDirector.I!.StartWave(99);
        Partner.Play(1f);
        // First the running count, before the run is finished; what goes into the lasting profile
        // is looked at after FinishRun.
        Assert.Equal((0, 0), partner.Get(static () => (ProgressionTracker.I!.Kills, GameAssets.I!.mapRewardWeapons.Sum(static gun => GunProgress.Kills(gun)))));
        partner.Do(static () => ProgressionTracker.I!.FinishRun("Zirodidez", 99));
        // The guest has been there for about two seconds, so neither the 99 he is told nor the 100
        // in the kit may become his best wave.
        Assert.InRange(partner.Get(static () => Profile.BestWave("Zirodidez")), 0, 3);
        Assert.Equal((0, 0), partner.Get(static () => (Profile.D.kills, MapRewardGuns.Bits)));
    }

    /// <summary>He has been there since the first wave, and comes back to the last.</summary>
    [Fact]
    public void A_host_who_throws_his_guest_out_brings_him_no_farther()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Coop.Uncover(partner);
        WaveDirector.I!.StartWave(1);
        Partner.Play(12f);
        // The jump to wave 99 and the disconnection follow with no play between them, so the guest
        // spends no time in that wave before he is out.
        WaveDirector.I.StartWave(99);
        NetworkManager.Current!.Disconnect(1);
        Partner.Play(2f);
        // Clears away whatever dialog the lost connection has opened, before he joins again.
        partner.Do(static () => ConfirmDialog.CloseAll());
        Coop.Join(partner);
        Partner.Play(8f);
        partner.Do(static () => ProgressionTracker.I!.FinishRun("Zirodidez", 99));
        // The lower bound keeps what he has honestly played: twelve seconds from the first wave on
        // must still count for something.
        Assert.InRange(partner.Get(static () => Profile.BestWave("Zirodidez")), 1, 3);
        Assert.Equal(0, partner.Get(static () => MapRewardGuns.Bits));
    }

    /// <summary>What he says of a delivery, and what he fires, is held against what he has paid for.</summary>
    [Fact]
    public void A_guest_gets_nothing_for_nothing()
    {
        // Has to be set before the match starts, for CompanionAI.All[0] is used below and must be
        // there.
        GameSession.SquadInstead = [CompanionKind.Wren];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var (net, gear) = (guest.Object.Get<PlayerNet>()!, guest.Object.Get<PlayerEquipment>()!);
        CompanionAI.All[0].SetLeader(guest);
        guest.wallet!.SetMoney(10_000);
        var station = new SceneObject("Kits").Add<CompanionUpgradeStation>();
        // The station stands where the guest stands, so distance cannot be the reason for a
        // refusal.
        station.Transform.Position = guest.Transform.Position;
        Invoke(net, "ServerInteract", station, 0);
        // The host's methods are called as if the guest's words had just come in: first he uses
        // the station, then he reports false for both flags.
        Invoke(net, "ServerApplied", false, false);
        // Upgrade and payment must go together; a raised tier with a full purse fails, and so does
        // the reverse.
        Assert.Equal((1, true), (CompanionAI.All[0].UpgradeTier, guest.wallet.Money < 10_000));

        // Under the open sky.
        net.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        gear.ServerStock(SupportKind.RocketLauncher);
        var flown = new HashSet<int>();
        // Five launches a second apart (0.3 + 0.7), each called directly on the guest's side. The
        // host's rockets are looked at while they fly, and the set counts a round once even if it
        // is seen again later.
        for (var i = 0; i < 5; i++)
        {
            partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.OwnerLaunchRocket(PlayerCombat.Local.Transform.Position + Vector3.UnitY * 2f, Vector3.UnitY * 60f, default));
            Partner.Play(0.3f);
            flown.UnionWith(Scenes.FindAll<RocketProjectile>().Select(static rocket => rocket.RoundId));
            Partner.Play(0.7f);
        }

        // The host lets fly just as many as one launcher holds, however often the guest fires.
        Assert.Equal(RocketLauncherWeapon.Rounds, flown.Count);

        static void Invoke(PlayerNet net, string name, params object[] said) => typeof(PlayerNet).GetMethod(name, Declared)!.Invoke(net, said);
    }

    /// <summary>He tells of ever other maps, as if there were always news.</summary>
    [Fact]
    public void No_guest_keeps_his_host_from_starting()
    {
        using var partner = Coop.Lobby();
        MatchConfig.mapId = "kilnscar";
        for (var second = 0; second < 70; second++)
        {
            partner.Do(() =>
            {
                // Another map, the right one in other letters, and the right one itself, so that
                // news keeps coming in each second.
                foreach (var map in (string[])["redline", "KILNSCAR", "kilnscar"]) Field<Announcement<(string, byte)>>(typeof(MapPackLobby), "Report").Send((map, 5));
            });
            Partner.Play(1f, 0.1f);
            // The first report must be heard, or the null at the end would prove nothing.
            if (second == 0) Assert.Equal(5, MapPackLobby.Waits("kilnscar"));
        }

        // After seventy seconds the host waits no longer, although the last report is hardly a
        // second old.
        Assert.Null(MapPackLobby.Waits("kilnscar"));
    }

    /// <summary>His body and the match come from the host, and so does the end of the picture over the loading map.</summary>
    [Theory]
    [InlineData("body while he loads", false)]
    [InlineData("body while he loads", true)]
    [InlineData("body", false)]
    [InlineData("body", true)]
    [InlineData("match", false)]
    [InlineData("end of the run", false)]
    public void A_guest_from_whom_his_host_takes_everything_may_still_leave(string taken, bool onGlass)
    {
        using var partner = Coop.Match("Zirodidez");
        if (taken != "body while he loads") Coop.Uncover(partner);
        var network = NetworkManager.Current!;
        if (taken == "end of the run")
        {
            // The run truly ends and the guest hears of it; then the host takes the flag back,
            // which leaves him neither in a run nor at its end.
            GameSession.I!.ServerEndRun();
            Partner.Play(1f);
            ((Replicated<bool>)typeof(GameSession).GetField("_gameOver", Declared)!.GetValue(GameSession.I)!).Value = false;
        }
        else
        {
            // Just the message goes out. The host's own objects stay, so he plays on while the
            // guest loses his body or the whole session object.
            var gone = network.Open(Message.Despawn);
            gone.PackedULong((taken == "match" ? GameSession.I!.NetworkObject : network.PlayerOf(1))!.ObjectId);
            network.Tell(gone);
        }

        Partner.Play(4f);
        if (onGlass)
        {
            // Many tap on a picture that is about to go.
            partner.Do(static () => TouchScreen.Lift(TouchScreen.Land(Vector2.One)));
            Partner.Play(1f);
            // The first tap must open nothing. The second comes nine seconds later (1 + 8) and has
            // to do what Escape does in the other cases.
            Assert.False(partner.Get(static () => ConfirmDialog.IsOpen));
            Partner.Play(8f);
            partner.Do(static () => TouchScreen.Lift(TouchScreen.Land(Vector2.One)));
        }
        else partner.Do(static () => InputDevices.Tap("key/escape"));
        Partner.Play(1f);
        // Without a dialog there is no Yes and nothing is clicked; the last assertion then tells
        // whether he got out.
        partner.Do(static () => Scenes.FindObject("Yes")?.Get<UiButton>()!.Click());
        Partner.Play(3f);
        Assert.Equal(("MainMenu", false), partner.Get(static () => (Scenes.Active.Name, LoadingScreen.Visible)));
    }

    /// <summary>By what a player says of himself his host knows him again, and gives him the place of his old connection.</summary>
    [Fact]
    public void Nobody_throws_out_a_player_whom_he_has_hosted_on_another_day()
    {
        using var partner = Coop.Lobby(Coop.Ada);
        // Made inside the partner's copy, so these are the words by which he himself would be
        // known.
        var heard = partner.Get(static () => new LanLink("192.168.1.66", NetSession.DefaultPort).Introduce());
        using var thief = new Partner();
        thief.Link();
        thief.Do(() =>
        {
            NetSession.Ensure();
            // Must be set before StartClient, which begins the join that uses it.
            NetworkManager.Current!.JoinData = heard;
            NetworkManager.Current.StartClient();
        });
        Partner.Play(1f);
        // Both halves matter: the true player keeps his connection, and the one who borrowed his
        // words gets none.
        Assert.Equal((true, false), (partner.Get(static () => Net.IsRunning), thief.Get(static () => Net.IsRunning)));
    }

    /// <summary>The host is still there, and so is the match.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_out_for_a_message_that_makes_no_sense_may_go_back(bool fromHost)
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        // Either message is opened and sent with nothing written into it, once from the host and
        // once from the guest.
        if (fromHost) NetworkManager.Current!.Tell(NetworkManager.Current.Open(Message.Hello));
        else partner.Do(static () => NetworkManager.Current!.Tell(NetworkManager.Current.Open(Message.Spawn)));
        Partner.Play(1f);
        Assert.Equal((1, "Zirodidez"), (NetworkManager.Current!.ConnectedClients.Count, Scenes.Active.Name));
        Assert.Equal("CONNECTION LOST", partner.Get(static () => Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text));
    }

    /// <summary>Whoever hosts next has partners of the same numbers.</summary>
    [Fact]
    public void No_player_of_a_host_who_says_him_twice_stays_for_the_next_session()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var (network, player) = (NetworkManager.Current!, GameSession.I!.players[1].Object.Get<NetworkObject>()!);
        // A second spawn of a player the guest already has, with the same object and owner. The
        // order of the writes is the layout of the message, so it must change together with
        // whatever reads it.
        var again = network.Open(Message.Spawn);
        again.PackedULong(player.ObjectId);
        again.PackedULong(player.OwnerId);
        again.Bool(true);
        again.PackedInt(-1);
        again.UInt(player.Object.Template!.Hash);
        again.Vector(player.Transform.Position);
        again.Rotation(player.Transform.Rotation);
        again.PackedULong(0);
        network.Tell(again);
        Partner.Play(1f);
        partner.Do(static () => NetworkManager.Current!.Shutdown());
        Partner.Play(1f);
        // A copy left over would still answer to number 1, and the next session hands out that
        // number again.
        Assert.True(partner.Get(static () => NetworkManager.Current!.PlayerOf(1) is null));
    }

    /// <summary>
    /// Reads static fields, since no instance is given. T may be a base such as Announcement when
    /// the payload type is not known; a misspelt name or a field of a parent class ends in a null
    /// reference.
    /// </summary>
    private static T Field<T>(Type on, string name) => (T)on.GetField(name, Declared)!.GetValue(null)!;
}

/*
 * Plays a host and a guest against each other and checks that both games come to agree: what the
 * guest does must reach the host, and what the host settles must show in the guest's game. Coop
 * starts the match or the lobby and hands back a Partner. Code inside its Do and Get runs in the
 * guest's game, where PlayerCombat.Local is the guest; all other code acts on the host, whose list
 * has the host at players[0] and the guest at players[1]. Word needs time to cross, so an act on
 * one side is followed by Partner.Play or Partner.Step before the other side is asked. The helpers
 * at the end set up scenes that several tests share.
 */
namespace Quellor.Game.Tests;

/// <summary>Two players on one map: each sees the other, and the host settles what the guest does.</summary>
public sealed class PartnerTests : GameTest
{
    /// <summary>
    /// ApplyDamage returns what really got through, so this blow reads 0 on a guest who can't be
    /// hurt yet and 5 on one who can. It is small enough to leave him standing.
    /// </summary>
    private static readonly DamageInfo Scratch = new() { amount = 5f, attackerTeam = Team.Enemies };

    /// <summary>
    /// One long run in which each part starts where the last one left the guest, so the order of
    /// the parts matters.
    /// </summary>
    [Fact]
    public void A_guest_walks_shoots_buys_and_can_be_hit()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Object.Get<WaveDirector>()!.Enabled = false;
        var guest = GameSession.I!.players[1];
        // Each game has its own idea of who is local: here it is the host's body, in the guest's
        // game the body that he owns.
        Assert.Same(GameSession.I.players[0], PlayerCombat.Local);
        Assert.True(partner.Get(() => PlayerCombat.Local.Live() is { } own && own.Object.Get<PlayerNet>()!.IsOwner));

        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        // Read only after the teleport has had half a second to settle, else the jump itself could
        // count as walking.
        var start = guest.Transform.Position;
        partner.Do(() => InputDevices.Feed("key/w", 1f));
        Partner.Play(0.7f);
        partner.Do(() => InputDevices.ReleaseAll());
        partner.Do(() => InputDevices.Feed("mouse/backButton", 1f));
        Partner.Play(0.5f);
        // The eye is measured in the guest's own space, so the result doesn't depend on where he
        // stands or looks. The 0.35 m to the side come from the button held in his game, but are
        // read from his body on the host.
        Assert.Equal(-0.35f, guest.Transform.InverseTransformPoint(guest.Object.Get<Combatant>()!.eye!.Position).X, 0.01f);
        partner.Do(() => InputDevices.ReleaseAll());
        Partner.Play(0.5f);
        // He walked for 0.7 s, so 2 to 4.5 m allow a mean speed of about 2.9 to 6.4 m/s. The lean
        // before this must not have carried him off either.
        Assert.InRange(Vector3.Distance(start, guest.Transform.Position), 2f, 4.5f);
        Assert.True(guest.Object.Get<PlayerBody>() is { Muzzle: not null });

        // The guest shoots at a target that only matters on the host.
        var target = new SceneObject("Target") { Layer = GameLayers.Enemy };
        target.Transform.Position = guest.Transform.Position + guest.Transform.Forward * 6f;
        target.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, 1f, 0f), new Vector3(1.5f, 2f, 1.5f)));
        var health = target.Add<Health>(health => (health.team, health.max) = (Team.Enemies, 5_000f));
        var heard = 0;
        PlayerCombat.GunshotHeard.Listen(guest, shooter => heard += shooter == guest ? 1 : 0);
        partner.Do(() => InputDevices.Feed("mouse/leftButton", 1f));
        Partner.Play(0.6f);
        partner.Do(() => InputDevices.ReleaseAll());
        Partner.Play(0.3f);
        Assert.True(health.Current < 5_000f, $"{health.Current}");
        // The trigger was down for 0.6 s. None heard would mean that the shots never reached the
        // host's listeners, and more than nine that they are announced too often.
        Assert.InRange(heard, 1, 9);

        // An enemy's bullet finds the guest's body.
        target.DestroyNow();
        // This is the very spot where the target stood, with a box from the ground up to 2 m, so
        // it has to be gone before the shot is traced.
        var from = guest.Transform.Position + guest.Transform.Forward * 6f + Vector3.UnitY * 1.2f;
        Assert.True(Ballistics.Trace(from, -guest.Transform.Forward, 20f, null, Team.Enemies, out var hit));
        Assert.Same(guest.health, Hitbox.Resolve(hit.Collider, out _, out _));

        // Whoever has fallen off the map is put back as he looked.
        new SceneObject("FallGuard").Add<FallGuard>();
        Partner.Play(0.3f);
        // The fall begins in the guest's own game, since his motor moves him there. The yaw is
        // turned by 75 degrees from the street's, so that a guard which put him back with the old
        // yaw would be noticed.
        partner.Do(() => PlayerCombat.Local!.motor!.Teleport(PlayerCombat.Local.Transform.Position - Vector3.UnitY * 60f, PortStreet.Yaw + 75f));
        Partner.Play(1f);
        var (height, yaw) = partner.Get(() => (PlayerCombat.Local!.Transform.Position.Y, PlayerCombat.Local.motor!.Yaw));
        Assert.InRange(height, -1f, 3f);
        // DeltaAngle goes the short way round, so yaws of 359 and 1 degrees count as 2 apart and
        // not 358.
        Assert.Equal(0f, Maths.DeltaAngle(PortStreet.Yaw + 75f, yaw), 1f);
        Assert.Empty(Errors);
    }

    /// <summary>Until word of his rescue gets through, he falls on.</summary>
    [Fact]
    public void Each_fall_off_the_map_costs_a_guest_once_though_his_line_stands_still()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        new SceneObject("FallGuard").Add<FallGuard>();
        partner.Spoil(delay: 0.1f);
        Partner.Play(0.5f);
        var guest = GameSession.I!.players[1].health!;
        // He starts with 100. The first fall takes 65 and leaves 35; another 65 would take him
        // below zero, yet he must be left with 1.
        foreach (var left in (ReadOnlySpan<float>)[35f, 1f])
        {
            var before = guest.Current;
            partner.Do(static () => PlayerCombat.Local!.motor!.Teleport(PortStreet.Place - Vector3.UnitY * 2f, PortStreet.Yaw));
            // Stops on the first frame in which the host has taken health off him, after 5 s at
            // the latest.
            for (var frames = 300; frames > 0 && guest.Current == before; frames--) Partner.Step(1f / 60f);
            // Cut in the very moment he has been charged: his own game can't learn that he was put
            // back, and falls on for 1.8 s. If the host charged for that as well, the health below
            // would be too low.
            partner.Cut();
            Partner.Play(1.8f);
            partner.Cut(false);
            Partner.Play(0.5f);
            // Health is read on the host and height in the guest's game. Rounding lets anything
            // within half a metre of zero count as back on the ground.
            Assert.Equal((left, 0f), (MathF.Round(guest.Current), MathF.Round(partner.Get(static () => PlayerCombat.Local!.Transform.Position.Y))));
        }
    }

    /// <summary>Crouching behind a crate, he was shot at by soldiers whom he couldn't see.</summary>
    [Fact]
    public void Soldiers_look_for_a_guest_where_his_own_eyes_are()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1].Object.Get<Combatant>()!;
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        var ahead = Look.Yaw(PortStreet.Yaw).Forward();
        var crate = new SceneObject("Crate");
        crate.Transform.SetPose(guest.Transform.Position + ahead * 0.9f + Vector3.UnitY * 0.55f, Look.Yaw(PortStreet.Yaw));
        crate.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 1.1f, 0.6f));
        // The crate is 1.1 m high and its near side is 0.6 m from the guest. A straight line from
        // the soldier's 1.6 m, ten metres off, clears that edge only to an eye above about 1.07 m,
        // so standing he is seen and lower down he isn't.
        var soldier = guest.Transform.Position + ahead * 10f + Vector3.UnitY * 1.6f;
        // The first round presses nothing and proves that the crate alone doesn't hide him. The
        // next two go on from the stance before, so their order matters.
        foreach (var (key, hidden) in (ReadOnlySpan<(string, bool)>)[("", false), ("key/c", true), ("key/leftCtrl", true)])
        {
            if (key.Length > 0) partner.Do(() => InputDevices.Tap(key));
            Partner.Play(1.5f);
            // The guest's own view is the measure, and the host's idea of his eye may differ by 3
            // cm at most. If it stayed higher, soldiers would see him over the crate.
            Assert.Equal(partner.Get(static () => PlayerCombat.Local!.rig!.AimOrigin.Y), guest.EyePoint.Y, 0.03f);
            // ShownTo gives null when nothing of him can be seen from that point.
            Assert.Equal(hidden, guest.ShownTo(soldier) is null);
        }
    }

    /// <summary>Also for whoever comes back.</summary>
    [Fact]
    public void Both_see_each_others_names_and_painted_guns()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Choose("FOX", 3);
        partner.Do(static () => Choose("OWL", 5));
        Partner.Play(0.3f);
        Assert.Equal("FOX 3, OWL 5", Seen());
        Assert.Equal("FOX 3, OWL 5", partner.Get(Seen));

        // After he leaves and joins again, both games have to learn the other's name and paint
        // afresh, though nobody chooses anything a second time.
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        Coop.Join(partner);
        Partner.Play(3f);
        Assert.Equal("FOX 3, OWL 5", Seen());
        Assert.Equal("FOX 3, OWL 5", partner.Get(Seen));

        // Acts on the game in which it is called, so the guest's choice has to go through Do.
        static void Choose(string name, int camo)
        {
            var gun = PlayerCombat.Local!.Current!.data;
            GameSettings.SetCallsign(name);
            // SelectCamo must accept the paint, so the kills that unlock it are credited first.
            GunProgress.AddKills(gun, Camos.UnlockKills(camo));
            Assert.True(GunProgress.SelectCamo(gun, camo));
        }

        // Lists the players as the calling game shows them. Sorting makes the text independent of
        // the order in which they are found, so both games can be held against the same words.
        static string Seen() => string.Join(", ", Scenes.FindAll<PlayerNet>().Select(static one => $"{one.Object.Get<Combatant>()!.callsign} {one.HeldCamo}").Order(StringComparer.Ordinal));
    }

    /// <summary>Also when the player takes another name in the middle of the match.</summary>
    [Fact]
    public void Only_a_partner_of_the_same_name_is_numbered()
    {
        // The second argument runs in the guest's game, so FOX is his name from the start.
        using var partner = Coop.Match("Zirodidez", static () => GameSettings.SetCallsign("FOX"));
        Partner.Play(0.5f);
        // The last pair goes back to the first: the number has to vanish again as soon as the
        // names differ.
        foreach (var (own, his) in (ReadOnlySpan<(string, string)>)[("OWL", "FOX"), ("FOX", "FOX 2"), ("OWL", "FOX")])
        {
            GameSettings.SetCallsign(own);
            // No time passes in between, so the host works the number out by itself when its own
            // name changes, without waiting for the guest.
            Assert.Equal(his, GameSession.I!.players[1].Object.Get<Combatant>()!.callsign);
        }
    }

    /// <summary>Both have taken another name since they met in the lobby.</summary>
    [Fact]
    public void The_picture_over_the_next_map_calls_a_partner_as_he_is_called_now()
    {
        using var partner = Coop.Match("Zirodidez", static () => GameSettings.SetCallsign("FOX"));
        // Makes sure that the host really knew the old name, so that OWL below can only come from
        // later word.
        Assert.Equal("FOX", LobbyPresence.Partner!.Value.Callsign);
        partner.Do(static () => GameSettings.SetCallsign("OWL"));
        GameSettings.SetCallsign("RAVEN");
        Partner.Play(1.5f);
        Assert.StartsWith("WITH: OWL", Named());
        Assert.StartsWith("WITH: RAVEN", partner.Get(Named));

        // Only the first form is read, and the callers compare just its beginning, so whatever
        // follows the name is left open.
        static string Named() => Loc.T(MenuSquadLine.Forms(solo: false)[0]);
    }

    /// <summary>
    /// Everything here happens on the host, first harm, then a death, then a rescue, and each time
    /// the guest's own lists and bodies are asked whether they show it.
    /// </summary>
    [Fact]
    public void A_guest_sees_who_is_hurt_who_falls_and_who_helps()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.2f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        partner.Do(() =>
        {
            GuestSaw.Hits = 0;
            PlayerCombat.Local!.health!.Damaged.ListenAlways(_ => GuestSaw.Hits++);
        });
        // Without armour the blow of 30 takes exactly 30, which leaves the 70 expected below.
        guest.health!.LoseArmor();
        guest.health.ApplyDamage(new DamageInfo { amount = 30f, attackerTeam = Team.Enemies });
        Partner.Play(0.2f);
        Assert.Equal((70f, 1), partner.Get(() => (PlayerCombat.Local!.health!.Current, GuestSaw.Hits)));

        var enemy = EnemyPool.Spawn(EnemyRole.Standard, guest.Transform.Position + guest.Transform.Forward * 8f);
        Partner.Play(0.3f);
        // Bodies and soldiers are counted apart, since the guest keeps two lists. Both must gain
        // the soldier, and both must lose him when he dies.
        Assert.Equal((1, 1), partner.Get(() => (Combatant.EnemySide.Count(body => body.IsActive), EnemyAI.Alive.Count)));
        enemy.Health!.Kill(new DamageInfo { attackerTeam = Team.Players });
        Partner.Play(0.2f);
        Assert.Equal((0, 0), partner.Get(() => (Combatant.EnemySide.Count(body => body.IsActive), EnemyAI.Alive.Count)));

        // One that is dead when the guest first hears of it doesn't stand there.
        var fallen = partner.Get(() => Ragdoll.CorpseCount);
        // Spawned and killed without a frame between, so the guest hears of the life and the death
        // together. He must show one more corpse and no living soldier.
        EnemyPool.Spawn(EnemyRole.Standard, enemy.Transform.Position).Health!.Kill(default);
        Partner.Play(0.3f);
        Assert.Equal((fallen + 1, 0), partner.Get(() => (Ragdoll.CorpseCount, EnemyAI.Alive.Count)));

        guest.health.ApplyDamage(new DamageInfo { amount = 200f, attackerTeam = Team.Enemies });
        Partner.Play(0.2f);
        Assert.True(partner.Get(() => PlayerCombat.Local!.health!.IsDowned));

        PlayerCombat.Local!.motor!.Teleport(guest.Transform.Position + Vector3.UnitZ, 180f);
        InputDevices.Feed("key/f", 1f);
        Partner.Play(0.5f);
        // In the guest's game the body that he doesn't own is the host's. The mask picks out the
        // one flag, whatever else the stance holds.
        Assert.True(partner.Get(() => Scenes.FindAll<PlayerNet>().Exists(player => !player.IsOwner && (player.Stance & PlayerNet.StanceReviving) != 0)));
        Assert.Empty(Errors);
    }

    /// <summary>He was only hit where he is seen, his host in the whole capsule in which he walks. Who crouches looks taller than that.</summary>
    [Fact]
    public void A_guest_on_his_feet_is_hit_as_often_as_his_host()
    {
        // With 3000 shots a share strays by about 0.01 through chance alone, so the 0.05 allowed
        // between host and guest is well clear of that.
        const int Shots = 3000;
        using var partner = InTheYard();
        Partner.Play(1f);
        CountHits();
        InputDevices.Tap("key/c");
        // Both change stance in the same moment, and the shares are counted a second time, since
        // the shape that is hit changes with the stance.
        partner.Do(static () => InputDevices.Tap("key/c"));
        Partner.Play(1f);
        CountHits();

        static void CountHits()
        {
            var shares = GameSession.I!.players.ConvertAll(static player => Enumerable.Range(0, Shots).Count(shot => IsHit(player.Object.Get<Combatant>()!, shot)) / (float)Shots);
            // If nearly all shots hit, or hardly any, equal shares would prove nothing. This range
            // keeps the comparison sharp.
            Assert.InRange(shares[0], 0.5f, 0.95f);
            Assert.Equal(shares[0], shares[1], 0.05f);
        }

        // From all around, up to 0.7 m off.
        static bool IsHit(Combatant body, int shot)
        {
            // Steps of 7 degrees meet each whole degree once in 360 shots, so 3000 shots go round
            // about eight times in full.
            var from = body.ChestPoint + Look.Yaw(shot * 7f).Forward() * 12f;
            var aim = body.ChestPoint + Dice.Rules.InsideSphere() * 0.7f;
            // The ray is 30 m long and may pass one player and strike the other, 20 m away.
            // Comparing the health keeps such a hit from counting.
            return Ballistics.Trace(from, (aim - from).Direction(), 30f, owner: null, Team.Enemies, out var hit) && Hitbox.Resolve(hit.Collider, out _, out _) == body.health;
        }
    }

    /// <summary>Behind something low, he was hit above it as soon as he began to get up.</summary>
    [Theory]
    [InlineData("key/c", 1.1f)]
    [InlineData("key/leftCtrl", 1.75f)]
    public void A_guest_who_gets_up_is_no_taller_than_his_host(string key, float height)
    {
        using var partner = InTheYard();
        Partner.Play(0.5f);
        // Both lie down first and get a second and a half for it. From there key/c ends in a
        // crouch about 1.1 m high, and key/leftCtrl on their feet at 1.75 m.
        Press("key/leftCtrl", 1.5f);
        Assert.All(GameSession.I!.players, static player => Assert.True(PlayerNet.IsProne(player)));
        Press(key, 0f);
        var (host, guest, excess) = (0f, 0f, 0f);
        for (var frame = 0; frame < 60; frame++)
        {
            Partner.Step(1f / 60f);
            (host, guest) = (HeightOf(GameSession.I.players[0]), HeightOf(GameSession.I.players[1]));
            // The two are compared within the same frame, both as the host has them, and the worst
            // frame counts. Frames in which the guest is the lower one leave the value alone.
            excess = Math.Max(excess, guest - host);
        }

        // Heights are found in steps of 5 cm, so this lets the guest be three steps ahead at most.
        Assert.InRange(excess, 0f, 0.16f);
        Assert.Equal(height, host, 0.1f);
        Assert.Equal(height, guest, 0.1f);

        // Presses the key in both games before any time passes, so that both start to move
        // together, and holds it for 0.05 s so that a frame can see it. The rest of the wait is
        // the caller's: with 0 the measuring starts while they are still getting up.
        void Press(string pressed, float then)
        {
            InputDevices.Feed(pressed, 1f);
            partner.Do(() => InputDevices.Feed(pressed, 1f));
            Partner.Play(0.05f);
            InputDevices.ReleaseAll();
            partner.Do(InputDevices.ReleaseAll);
            Partner.Play(then);
        }

        // The highest level shot that hits him.
        static float HeightOf(PlayerCombat player)
        {
            // Goes down from 2 m, so the first hit is the topmost one, and gives 0 if nothing
            // hits. The shots run along Z while the players stand apart along X, so one is never
            // in the other's way.
            for (var height = 2f; height > 0f; height -= 0.05f)
            {
                var from = player.Transform.Position + new Vector3(0f, height, 5f);
                if (Ballistics.Trace(from, -Vector3.UnitZ, 8f, owner: null, Team.Enemies, out var hit) && Hitbox.Resolve(hit.Collider, out _, out _) == player.health) return height;
            }

            return 0f;
        }
    }

    [Fact]
    public void A_guest_pays_for_what_it_gets_and_for_nothing_else()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var rack = ARack();
        guest.Object.Get<PlayerNet>()!.ServerTeleport(rack.Transform.Position + rack.Transform.Forward, 0f);
        guest.wallet!.SetMoney(9000);
        Partner.Play(0.5f);

        // Over a slow line the second press leaves before the first gun is there.
        partner.Do(() =>
        {
            var net = PlayerCombat.Local!.Object.Get<PlayerNet>()!;
            // The guest looks for the rack in his own scene, as the one found above belongs to the
            // host's.
            Assert.True(ARack().CanInteract(PlayerCombat.Local));
            net.RequestInteract(ARack());
            net.RequestInteract(ARack());
        });
        Partner.Play(1f);
        // One price is gone and not two: the second request must cost nothing, although it was
        // sent before the guest knew of the first gun.
        var left = 9000 - rack.weapon!.price;
        Assert.Equal((true, left), partner.Get(() => (PlayerCombat.Local!.Owns(ARack().weapon!, out _), PlayerCombat.Local.wallet!.Money)));

        // What has been delivered is never paid back.
        partner.Do(() => PlayerCombat.Local!.RefundPurchase());
        Partner.Play(0.3f);
        Assert.Equal(left, guest.wallet.Money);
        Assert.Empty(Errors);
    }

    /// <summary>The guest's own game may say what it likes.</summary>
    [Fact]
    public void A_guest_uses_no_more_than_it_has_paid_for()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var health = PutBeforeTarget(guest);

        // He gives himself the gun in his own game only, and the host has sold him nothing, so the
        // shot he then claims must leave the target whole.
        partner.Do(() => PlayerCombat.Local!.AddWeapon(EnemyLoadout.W("Farwatch"), equip: true));
        partner.Do(() => Claim(shots: 1, ahead: 0f));
        Partner.Play(0.2f);
        Assert.Equal(100_000f, health.Current);

        var rounds = guest.Object.Get<PlayerNet>()!.Guns;
        var (sidearm, tier) = (guest.startingWeapons[0], 4);
        // Fire takes the tier by reference and corrects it: he claims 4, and it is set to 1, the
        // one he has.
        Assert.True(rounds.Fire(sidearm, ref tier));
        Assert.Equal(1, tier);
        // Spends the rounds that the host has on record for him, until Fire says no. The next
        // claim is made with a gun that is his, but empty as the host sees it.
        while (rounds.Fire(sidearm, ref tier)) { }
        partner.Do(() => PlayerCombat.Local!.Equip(0));
        partner.Do(() => Claim(shots: 1, ahead: 0f));
        Partner.Play(0.2f);
        Assert.Equal(100_000f, health.Current);

        var thrown = 0;
        for (var i = 0; i < 6; i++)
        {
            partner.Do(() =>
            {
                var player = PlayerCombat.Local!;
                player.Object.Get<PlayerEquipment>()!.ThrowFrom(player.rig!.AimOrigin, player.Transform.Forward * 10f);
            });
            Partner.Play(1f);
            // Looked up after each throw, since a grenade may be gone a second later. Six throws
            // must not bring the id above 2.
            foreach (var grenade in Scenes.FindAll<ThrownGrenade>()) thrown = Math.Max(thrown, grenade.ThrownId);
        }

        Assert.Equal(2, thrown);
        Assert.Empty(Errors);
    }

    /// <summary>Else he would lie there with a pistol that does nothing, and his companions only help whoever fires.</summary>
    [Fact]
    public void A_guest_who_never_buys_rounds_hits_with_what_he_is_lent_on_the_ground()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var health = PutBeforeTarget(guest);
        var (rounds, sidearm, tier) = (guest.Object.Get<PlayerNet>()!.Guns, guest.startingWeapons[0], 1);
        // Uses up all that the host has on record for his sidearm, so the hit below can only be
        // owed to what he is lent when he goes down.
        while (rounds.Fire(sidearm, ref tier)) { }
        guest.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Assert.True(guest.health.IsDowned);
        Partner.Play(0.5f);
        partner.Do(() => Claim(shots: 1, ahead: 0f));
        Partner.Play(0.2f);
        Assert.True(health.Current < 100_000f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The key is down long before the comrade is in reach, and helping has to begin on arrival
    /// without another press.
    /// </summary>
    [Fact]
    public void A_guest_who_runs_up_with_the_key_down_gets_its_comrade_up()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var (host, guest) = (GameSession.I!.players[0], GameSession.I.players[1]);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        // Five metres away, too far to help from, so that the guest has to run there first.
        host.Object.Get<PlayerNet>()!.ServerTeleport(guest.Transform.Position + guest.Transform.Forward * 5f, 0f);
        Partner.Play(0.3f);
        host.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Assert.True(host.health.IsDowned);
        // While it crawls, the two games don't agree where it is.
        InputDevices.Feed("key/a", 1f);
        partner.Do(() =>
        {
            InputDevices.Feed("key/w", 1f);
            InputDevices.Feed("key/f", 1f);
        });
        Partner.Play(0.75f);
        // Only the running stops. The helping key stays down until the comrade is up.
        partner.Do(() => InputDevices.Feed("key/w", 0f));
        Partner.Play(0.4f);
        InputDevices.ReleaseAll();
        Partner.Play(1.1f);
        // The guest's game must offer the rescue, and the next line asks the host whether it sees
        // him at it. Either could fail alone when the two disagree about the place.
        Assert.StartsWith("Revive", partner.Get(() => PlayerCombat.Local!.FocusedInteractable!.Prompt(PlayerCombat.Local)));
        Assert.True((guest.Object.Get<PlayerNet>()!.Stance & PlayerNet.StanceReviving) != 0);
        Partner.Play(2.5f);
        Assert.True(host.health.IsAlive);
        partner.Do(() => InputDevices.ReleaseAll());
        Assert.Empty(Errors);
    }

    /// <summary>His help would count for nothing, and his hands are needed.</summary>
    [Fact]
    public void Nobody_kneels_beside_a_comrade_who_gets_up_by_himself()
    {
        // With an empty squad there are no companions who could help him up first.
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var (host, guest) = (GameSession.I!.players[0], GameSession.I.players[1]);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        host.Object.Get<PlayerNet>()!.ServerTeleport(guest.Transform.Position + guest.Transform.Forward * 1.5f, 0f);
        Partner.Play(0.3f);
        host.Object.Get<PlayerEquipment>()!.ServerGrantSelfRevive();
        host.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        // Getting up by himself sets in only after some time on the ground. After 6.5 s it is
        // under way, and he counts as being revived although nobody is at his side.
        Partner.Play(6.5f);
        Assert.True(host.Object.Get<Downable>()!.IsBeingRevived);
        partner.Do(() => InputDevices.Feed("key/f", 1f));
        Partner.Play(1f);
        Assert.EndsWith("is being revived", partner.Get(() => PlayerCombat.Local!.FocusedInteractable!.Prompt(PlayerCombat.Local)));
        // The guest has held the key for a second, yet the host must not see him kneel. His hands
        // stay free while the other gets up alone.
        Assert.Equal(0, guest.Object.Get<PlayerNet>()!.Stance & PlayerNet.StanceReviving);
        Partner.Play(2.5f);
        Assert.True(host.health.IsAlive);
        partner.Do(() => InputDevices.ReleaseAll());
        Assert.Empty(Errors);
    }

    /// <summary>While he was helped he faced his helper, and he has a gun in his hands again.</summary>
    [Fact]
    public void Whoever_was_helped_up_is_seen_to_look_where_he_does()
    {
        using var partner = Coop.Match("Zirodidez");
        var guest = GuestFalls(partner);
        InputDevices.Feed("key/f", 1f);
        Partner.Play(2.3f);
        // The helper stands 45 degrees to the side, so this shows that the body really has turned
        // to him. Without it, the check for no turn at the end could pass with nothing ever having
        // moved.
        Assert.InRange(Turned(guest), 30f, 60f);
        Partner.Play(1.7f);
        InputDevices.ReleaseAll();
        Partner.Play(3f, 0.024f);
        Assert.True(guest.health!.IsAlive);
        Assert.InRange(Turned(guest), 0f, 0.1f);
        Assert.Empty(Errors);
    }

    /// <summary>His helper has let go of him, and may walk about.</summary>
    [Fact]
    public void Whoever_gets_up_by_himself_is_turned_to_nobody()
    {
        using var partner = Coop.Match("Zirodidez");
        var guest = GuestFalls(partner);
        guest.Object.Get<PlayerEquipment>()!.ServerGrantSelfRevive();
        // Long enough for the host to step in before the guest's own getting up begins, which the
        // test needs in that order.
        Partner.Play(4f);
        InputDevices.Feed("key/f", 1f);
        Partner.Play(2.3f);
        Assert.InRange(Turned(guest), 30f, 60f);
        InputDevices.ReleaseAll();
        // The host has let go but still stands in the same place. By now, 7.5 s after the fall,
        // the guest gets up by himself, and the turn towards the host must be gone.
        Partner.Play(1.2f);
        Assert.True(guest.health!.IsDowned && guest.Object.Get<Downable>()!.IsBeingRevived);
        Assert.InRange(Turned(guest), 0f, 0.1f);
        Assert.Empty(Errors);
    }

    /// <summary>Both have come for the same companion, and the first is called away.</summary>
    [Fact]
    public void Whoever_waits_with_the_key_down_takes_over_from_the_first_helper()
    {
        // Chosen before the match begins, so that CompanionAI.All[0] below is there to fall.
        GameSession.SquadInstead = [CompanionKind.Wren];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var (host, guest, companion) = (GameSession.I!.players[0], GameSession.I.players[1], CompanionAI.All[0]);
        companion.Health.ApplyDamage(new DamageInfo { amount = 9_000f, attackerTeam = Team.Enemies });
        var body = companion.Object.Get<Downable>()!;
        // With their own will switched off, no companion can become the helper in place of the two
        // players.
        foreach (var other in CompanionAI.All) other.Enabled = false;
        foreach (var player in new[] { host, guest }) player.Object.Get<PlayerNet>()!.ServerTeleport(body.Transform.Position + Vector3.UnitX, 0f);
        Partner.Play(0.3f);
        // The holds are given to the host's Downable directly, without keys, so the order in which
        // the two arrive is certain.
        body.ServerHumanHold(host, holding: true);
        Partner.Play(0.5f);
        body.ServerHumanHold(guest, holding: true);
        Partner.Play(0.5f);
        // The second helper waits and doesn't push out the first.
        Assert.Equal(host, body.Reviver);
        body.ServerHumanHold(host, holding: false);
        Partner.Play(0.2f);
        Assert.Equal(guest, body.Reviver);
        // A full reviveTime from here is enough even if the half second and more of the first
        // helper counts for nothing.
        Partner.Play(body.reviveTime);
        Assert.False(body.IsDowned);
        Assert.Empty(Errors);
    }

    /// <summary>Else the run would end with him.</summary>
    [Fact]
    public void Whoever_leaves_while_he_helps_somebody_up_leaves_him_standing()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var (host, guest) = (GameSession.I!.players[0], GameSession.I.players[1]);
        host.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        guest.Object.Get<PlayerNet>()!.ServerTeleport(host.Transform.Position + Vector3.UnitX, 0f);
        Partner.Play(0.3f);
        host.Object.Get<Downable>()!.ServerHumanHold(guest, holding: true);
        Partner.Play(0.5f);
        // The help is only half a second old when he goes. It must count as finished and not as
        // broken off, so the host stands and the run goes on.
        partner.Do(() => GameSession.I!.Leave());
        Partner.Play(0.5f);
        Assert.True(host.health.IsAlive && !GameSession.I.IsGameOver);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_host_believes_no_more_shots_than_it_must_and_says_which_blows_landed()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var health = PutBeforeTarget(guest);

        partner.Do(() => Claim(shots: 1, ahead: 0f));
        Partner.Play(0.2f);
        // The damage of one honest shot, by which the flood of claims further down is measured.
        var one = 100_000f - health.Current;
        Assert.True(one > 0f);

        // The claimed eye lies 8 m behind the guest's real one. The aim is still at the target, so
        // only the place can be the reason to refuse all five.
        partner.Do(() => Claim(shots: 5, ahead: -8f));
        Partner.Play(0.2f);
        Assert.Equal(100_000f - one, health.Current);

        partner.Do(() => Claim(shots: 300, ahead: 0f));
        Partner.Play(0.2f);
        // Measured from full health, so the first shot is included: of 300 claims sent at once, no
        // more than about 29 may count.
        Assert.InRange((100_000f - health.Current) / one, 10f, 30f);

        // Near enough for the blow of key/v. The guest must be told of exactly one hit.
        health.Transform.Position = guest.Transform.Position + guest.Transform.Forward * 1.6f;
        partner.Do(() =>
        {
            GuestSaw.Hits = 0;
            PlayerCombat.Local!.ShotLanded.ListenAlways(report => GuestSaw.Hits += report.hits);
            InputDevices.Tap("key/v");
        });
        Partner.Play(0.5f);
        Assert.Equal(1, partner.Get(() => GuestSaw.Hits));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_partner_whose_game_broke_down_comes_back_in_place_of_the_old_body_and_sees_the_mines()
    {
        // Joining as the same Coop.Ada later on is what lets the host see that this is the same
        // player.
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Coop.Uncover(partner);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var lost = GameSession.I!.players[1];
        PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.SetStartKit(0, 0, 1);
        InputDevices.Tap("key/h");
        Partner.Play(0.3f);
        InputDevices.Tap("key/h");
        Partner.Play(1f);
        // The guest sees the mine before he is lost, so the count further down really tests what
        // he is told on his return.
        Assert.Equal(1, partner.Get(Mines));

        // The line just goes dead and nobody says goodbye, so the old body is still in the match
        // when the new game joins.
        partner.Cut();
        using var again = Coop.Guest(Coop.Ada);
        Partner.Play(3f);
        Assert.False(lost.Exists());
        // Two and not three: the new body takes the old one's place. The next line asks the same
        // of the guest, and also the mine that was laid before he came.
        Assert.Equal(2, GameSession.I.players.Count);
        Assert.Equal((2, 1), (again.Get(() => Scenes.FindAll<PlayerCombat>().Count), again.Get(Mines)));
        Assert.Empty(Errors);
        // Counts the mines by the one line named SensorDot that each shows, in the game that calls
        // it.
        static int Mines() => Scenes.FindAll<LineRenderer>().Count(line => line.Name == "SensorDot");
    }

    [Fact]
    public void A_partner_who_has_left_by_the_menu_joins_the_running_match_again()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(3);
        Partner.Play(10f);
        // Done twice, so that anything the first departure leaves behind gets in the way of the
        // second return.
        for (var time = 0; time < 2; time++)
        {
            partner.Do(() => GameSession.I!.Leave());
            Partner.Play(2f);
            Assert.Equal(("MainMenu", 1), (partner.Get(() => Scenes.Active.Name), GameSession.I!.players.Count));
            // The old line ended with his leaving, so a new one is laid before he joins over it.
            partner.Link();
            partner.Do(() => NetSession.I!.JoinLan("host", NetSession.DefaultPort));
            Partner.Play(3f);
            Assert.Equal(("Zirodidez", true, 2), (partner.Get(() => Scenes.Active.Name), partner.Get(() => PlayerCombat.Local.Exists()), GameSession.I.players.Count));
        }

        Assert.Empty(Errors);
    }

    /// <summary>He doesn't find himself alone on the map to which the host had called.</summary>
    [Theory]
    [InlineData(false, "MainMenu HOST CLOSED THE LOBBY")]
    [InlineData(true, "Zirodidez WAITING FOR HOST")]
    public void Whose_host_leaves_while_the_map_loads_stays_where_he_is(bool restarts, string where)
    {
        using var partner = restarts ? Coop.Match("Zirodidez") : Coop.Lobby();
        if (restarts) GameSession.I!.Restart();
        else NetSession.I!.LoadMatch("Zirodidez");
        // A single frame: the guest has been called to the map, but the host is gone before the
        // loading can end.
        Partner.Step(1f / 60f);
        NetSession.I!.LeaveToMenu("MainMenu");
        Partner.Play(3f);
        // From the lobby he ends in the menu with no question open. After a restart he stays on
        // his map, and a dialog asks him what to do.
        Assert.Equal((where, SessionKind.None.ToString(), restarts), partner.Get(static () => ($"{Scenes.Active.Name} {NetSession.I!.Status}", $"{NetSession.I.Kind}", ConfirmDialog.IsOpen)));
        Assert.Empty(Errors);
    }

    /// <param name="loads">His slow machine gets there; otherwise it hangs.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_guest_who_does_not_see_the_map_yet_is_waited_for_and_cannot_be_hurt(bool loads)
    {
        // The guest's loading screen is put up by hand, which is how the host learns that he
        // doesn't see the map.
        using var partner = Coop.Match("Zirodidez");
        partner.Do(static () => LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez")));
        Partner.Play(2f);
        var (director, guest) = (WaveDirector.I!, GameSession.I!.players[1].health!);
        director.ServerSetBreak(1f);
        Partner.Play(4f);
        // The break of 1 s has been over for three, yet no wave has begun. The host's own screen
        // is down, so it is the guest who is waited for.
        Assert.Equal((false, WavePhase.Intermission, 0f), (LoadingScreen.Visible, director.Phase, guest.ApplyDamage(Scratch)));

        ((LocalTransport)NetworkManager.Current!.Transport).DisconnectTimeout = 60f;
        partner.Do(() =>
        {
            if (loads) LoadingScreen.Cancel();
            else ((LocalTransport)NetworkManager.Current!.Transport).Cut = true;
        });
        // A guest who gets there needs only 2 s. One who hangs has fallen silent, and after 8 s
        // the wave must have started without him.
        Partner.Play(loads ? 2f : 8f);
        Assert.Equal(WavePhase.Active, director.Phase);
        director.Enabled = false;
        // About 28 s of silence in all, still below the 60 s after which he would be dropped. So
        // he is still in the match, and his shelter has run out.
        if (!loads) Loop.StepFor(20f, 0.05f);
        Assert.Equal(5f, guest.ApplyDamage(Scratch));
        Assert.Empty(Errors);
    }

    /// <summary>His machine says nothing while it builds the map, and the host is ready long before.</summary>
    [Fact]
    public void The_first_wave_waits_for_a_guest_whose_slow_machine_still_builds_the_map()
    {
        using var partner = Coop.Lobby();
        var line = (LocalTransport)NetworkManager.Current!.Transport;
        NetSession.I!.LoadMatch("Zirodidez");
        // Loop steps the host alone, so the guest's game stands still like a slow machine. Waits
        // at most 10 s for the host to be on the map with its own screen down.
        for (var left = 600; left > 0 && (Scenes.Active.Name != "Zirodidez" || LoadingScreen.Visible); left--) Loop.Step(1f / 60f);
        (line.DisconnectTimeout, line.Cut) = (60f, true);
        // Together with the 14 s below this makes 22 s without a word from the guest, within the
        // 60 s that the line is given.
        Loop.StepFor(8f, 0.05f);
        InputDevices.Tap("key/enter");
        Loop.StepFor(14f, 0.05f);
        var director = WaveDirector.I!;
        // The host's own vote has been counted, but it doesn't open the wave while the other is on
        // his way.
        Assert.Equal((1, WavePhase.Intermission), (director.ReadyCount, director.Phase));

        line.Cut = false;
        Partner.Play(0.5f);
        Coop.Uncover(partner);
        Partner.Play(0.2f);
        Assert.Equal((2, WavePhase.Intermission), (GameSession.I!.players.Count, director.Phase));
        // Once the guest is there, he has a real break before him, and not the short rest to which
        // a vote of everybody would cut it.
        Assert.True(director.IntermissionTimeLeft > DirectorTuning.ReadySkipTo);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Soldiers_leave_a_guest_who_does_not_see_the_map_yet_for_whoever_fights_far_away()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        partner.Do(static () => LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez")));
        Partner.Play(6f);
        var host = PlayerCombat.Local!;
        // Far from the soldier, who is put 2 m from the guest. If the nearest were chosen, it
        // would be the guest.
        host.motor!.Teleport(new Vector3(-33f, 0f, 45.5f), 0f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, GameSession.I!.players[1].Transform.Position + 2f * Vector3.UnitX);
        Partner.Play(0.5f);
        Assert.Equal(host.Object, soldier.Target!.Object);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_partner_of_whom_nothing_is_heard_does_not_count_until_he_is_back()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(1f);
        var transport = (LocalTransport)NetworkManager.Current!.Transport;
        transport.DisconnectTimeout = 60f;
        Assert.Equal(2, WaveDirector.I!.HumansConnected);
        partner.Do(static () => InputDevices.Tap("key/enter"));
        Partner.Play(0.5f);
        Assert.Equal(1, WaveDirector.I.ReadyCount);
        // A long break, so that 8 s later about 52 s should be left. A vote that ended it would
        // show clearly.
        WaveDirector.I.ServerSetBreak(60f);
        transport.Cut = true;
        Partner.Play(8f);
        // Nor does his word end the other one's break.
        Assert.Equal((1, 0), (WaveDirector.I.HumansConnected, WaveDirector.I.ReadyCount));
        Assert.InRange(WaveDirector.I.IntermissionTimeLeft, 50f, 60f);
        transport.Cut = false;
        Partner.Play(2f);
        // He is back by being heard again, without joining a second time.
        Assert.Equal(2, WaveDirector.I.HumansConnected);
    }

    /// <summary>He sees no vote, and has no button for it on the glass. Who is only down has both.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(false, false)]
    public void Nobody_waits_in_a_break_for_the_word_of_a_partner_who_lies_dead(bool host, bool dead)
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(1f);
        var director = WaveDirector.I!;
        director.ServerSetBreak(60f);
        var fallen = GameSession.I!.players[host ? 0 : 1].health!;
        // Kill leaves him dead at once, while even 9,999 damage only puts him down. The two cases
        // differ in nothing else.
        if (dead) fallen.Kill(default);
        else fallen.ApplyDamage(new DamageInfo { amount = 9_999f });
        Partner.Play(1f);
        Assert.Equal((dead, WavePhase.Intermission), (fallen.IsDead, director.Phase));
        Assert.InRange(director.IntermissionTimeLeft, 50f, 60f);
        if (host) partner.Do(static () => InputDevices.Tap("key/enter"));
        else InputDevices.Tap("key/enter");
        Partner.Play(1f);
        Assert.Equal(1, director.ReadyCount);
        // With one vote given, a dead partner is no longer waited for and the break shrinks to
        // ReadySkipTo. One who is only down can still vote, so the break runs on.
        Assert.Equal(dead, director.IntermissionTimeLeft <= DirectorTuning.ReadySkipTo);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_new_match_has_no_body_of_a_partner_whose_game_has_crashed_until_he_answers()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var transport = (LocalTransport)NetworkManager.Current!.Transport;
        transport.DisconnectTimeout = 60f;
        // Cut before the restart, so that the new match is set up while nothing is heard from him.
        // The long timeout keeps the connection itself alive meanwhile.
        transport.Cut = true;
        GameSession.I!.Restart();
        Partner.Play(3f);
        Assert.Same(PlayerCombat.Local, Assert.Single(GameSession.I!.players));
        // Nor is there a body among the fighters, where it could draw soldiers while nobody plays
        // it.
        Assert.Single(Combatant.PlayerSide);
        transport.Cut = false;
        Partner.Play(3f);
        Assert.Equal(2, GameSession.I.players.Count);
        Assert.True(partner.Get(() => PlayerCombat.Local.Exists()));
        Assert.Empty(Errors);
    }

    /// <summary>He lies in the street, and the host stands beside him, ahead and to the left.</summary>
    private static PlayerCombat GuestFalls(Partner partner)
    {
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var (host, guest) = (GameSession.I!.players[0], GameSession.I.players[1]);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        // The 45 degrees to the side are what the tests find again as a turn of 30 to 60, and 1.2
        // m is near enough to help.
        host.Object.Get<PlayerNet>()!.ServerTeleport(guest.Transform.Position + Vector3.Transform(guest.Transform.Forward, Look.Yaw(-45f)) * 1.2f, 0f);
        Partner.Play(0.3f);
        guest.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        return guest;
    }

    /// <summary>Degrees between what is seen of a player and where he looks.</summary>
    private static float Turned(PlayerCombat player) => Look.Angle(Quaternion.Identity, player.Transform.FindDeep("Rig")!.LocalRotation);

    /// <summary>What a changed game could send.</summary>
    private static void Claim(int shots, float ahead)
    {
        var player = PlayerCombat.Local!;
        var forward = player.Transform.Forward;
        // With 0 the shot starts at his real eye. A negative value claims a place behind him, as
        // -8 does for 8 m back.
        var eye = player.rig!.AimOrigin + forward * ahead;
        for (var i = 0; i < shots; i++)
            Ballistics.SendShotToServer!(new ShotRequest { weapon = Ballistics.WeaponIndex(player.Current!.data), aim = ShotAim.Along(eye, forward), make = ShotMake.Plain, seed = i });
    }

    /// <summary>
    /// Only a gun that costs something will do, else a purchase wouldn't show in the purse. Each
    /// game finds the rack in its own scene.
    /// </summary>
    private static WeaponRack ARack() => Scenes.FindAll<WeaponRack>().First(rack => rack.weapon is { price: > 0 } && Profile.IsUnlocked(rack.UnlockId));

    /// <summary>
    /// A count that the guest's game keeps from a Do to a later Get. The tests touch it only in
    /// there, and set it to 0 before they start counting.
    /// </summary>
    private static class GuestSaw
    {
        public static int Hits { get; set; }
    }

    /// <summary>In the yard, with something broad six metres ahead.</summary>
    private static Health PutBeforeTarget(PlayerCombat guest)
    {
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        // Waits half a second longer than the grace after a teleport, so that the host judges the
        // claims by its usual rules.
        Partner.Play(CoopGuardRules.TeleportGrace + 0.5f);
        var target = new SceneObject("Target") { Layer = GameLayers.Enemy };
        target.Transform.Position = guest.Transform.Position + guest.Transform.Forward * 6f;
        target.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, 1f, 0f), new Vector3(2f, 2f, 2f)));
        // So much health that even a flood of shots leaves the target standing, and the damage
        // done is simply 100,000 less what is left.
        return target.Add<Health>(health => (health.team, health.max) = (Team.Enemies, 100_000f));
    }

    /// <summary>Both stand in the open, 20 m from each other.</summary>
    private static Partner InTheYard()
    {
        // Each game must know the scene before it can load it, so it is defined here for the host
        // and, through the second argument, for the guest. The caller has to dispose of the
        // partner.
        Scenes.Define<TrickYard>();
        var partner = Coop.Match("TrickYard", static () => Scenes.Define<TrickYard>());
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        PlayerCombat.Local!.motor!.Teleport(new Vector3(-10f, 0f, 0f), 0f);
        // Each player is moved by his own game, the host by x = -10 and the guest by x = 10, which
        // gives the 20 m.
        partner.Do(static () => PlayerCombat.Local!.motor!.Teleport(new Vector3(10f, 0f, 0f), 0f));
        return partner;
    }
}

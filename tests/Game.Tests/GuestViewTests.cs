/*
 * Sets a host and one guest side by side and compares what each of them has in its game. Plain
 * test code acts on the host, while a lambda handed to partner.Get or partner.Do works on the
 * guest's side, where PlayerCombat.Local is the guest's own player. Tests with a guest from the
 * start call Coop.Match and then Place; those about joining late call Coop.MatchAlone, prepare a
 * situation with the host alone and only then call Coop.Guest. What the host changes needs time
 * through Partner.Play or Partner.Step before the guest can be asked about it.
 */
namespace Quellor.Game.Tests;

/// <summary>What a guest sees of things that only the host decides.</summary>
public sealed class GuestViewTests : GameTest
{
    private static readonly Vector3 Lane = PortStreet.Place;
    private const float LaneYaw = PortStreet.Yaw;

    /// <summary>It flies, warns, can be thrown back and hurts on the guest's screen as on the host's.</summary>
    [Fact]
    public void A_guest_is_warned_of_an_enemys_grenade_and_throws_it_back()
    {
        using var partner = Coop.Match("Zirodidez");
        // Place reads WaveDirector.I, so it has to come before the director is destroyed.
        var guest = Place();
        // Their blasts hurt nobody between two waves.
        WaveDirector.I!.Object.DestroyNow();
        var ahead = Look.Yaw(LaneYaw).Forward();
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, Lane + ahead * 16f, LaneYaw + 180f);
        // He serves only as the thrower: nothing can kill him, and switched off he does nothing of
        // his own accord between the launches.
        enemy.Health!.Invulnerable.Hold(enemy);
        enemy.Enabled = false;
        Partner.Play(0.2f);

        // It starts 9 m ahead of the guest and flies towards him at 6 m/s, so that both sides have
        // a moving thing to agree on.
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, Lane + ahead * 9f + Vector3.UnitY * 1.6f, -ahead * 6f + Vector3.UnitY * 2f, EnemyGrenade.FragFuse);
        Partner.Play(0.5f);
        var here = Assert.Single(EnemyGrenade.Live).Position;
        // At 6 m/s, 0.6 m is what the grenade covers in a tenth of a second, which is all that the
        // guest may lag behind.
        Assert.InRange(Vector3.Distance(here, partner.Get(() => EnemyGrenade.Live.Single().Position)), 0f, 0.6f);
        Partner.Play(1f);
        Assert.InRange(Vector3.Distance(EnemyGrenade.Live[0].Position, partner.Get(() => EnemyGrenade.Live.Single().Position)), 0f, 0.6f);
        Assert.True(partner.Get(() => EnemyGrenade.Live[0].FuseLeft) > 0.5f);

        // It goes off for both, and the guest loses health.
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, guest.Transform.Position + ahead * 2f + Vector3.UnitY * 0.3f, Vector3.Zero, 0.6f);
        Partner.Play(2.5f);
        Assert.Equal(0, partner.Get(() => EnemyGrenade.Live.Count));
        // Armour and health are added up, so a blast that takes nothing but armour counts as a
        // wound too.
        Assert.True(guest.health!.Armor + guest.health.Current < 200f);
        Assert.Equal(guest.health.Current, partner.Get(() => PlayerCombat.Local!.health!.Current));

        guest.health.Revive(1f);
        // Of the 2.4 s fuse 0.8 s pass before the key is tapped, which leaves 1.6 s for the throw
        // back.
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, guest.Transform.Position + ahead * 0.9f + Vector3.UnitY * 0.3f, Vector3.Zero, 2.4f);
        Partner.Play(0.6f);
        // The look is turned on the guest's side, because it is his own motor and his own key that
        // the throw back depends on.
        partner.Do(() => PlayerCombat.Local!.motor!.SetLook(LaneYaw, 60f));
        Partner.Play(0.2f);
        Assert.True(partner.Get(() => EnemyGrenade.Live[0].CanThrowBack(PlayerCombat.Local)));
        partner.Do(() => InputDevices.Tap("key/f"));
        Partner.Play(0.3f);
        // A changed team on the only live grenade shows that this very one was thrown back and
        // that no second one was made.
        Assert.Equal(Team.Players, Assert.Single(EnemyGrenade.Live).Team);
        Assert.Equal(Team.Players, partner.Get(() => EnemyGrenade.Live.Single().Team));
        Partner.Play(3f);
        Assert.Equal(0, partner.Get(() => EnemyGrenade.Live.Count));
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    /// <summary>The dead lie where they fell and stand up again with the next wave, on both screens.</summary>
    [Fact]
    public void Dead_partners_lie_on_the_ground_until_they_are_back()
    {
        using var partner = Coop.Match("Zirodidez");
        var guest = Place();
        var host = PlayerCombat.Local!;
        // They stand 5 m apart, so that neither body lies where the other player is.
        host.motor!.Teleport(Lane + Look.Yaw(LaneYaw).Forward() * 5f, LaneYaw);
        Partner.Play(0.5f);

        // The second round shows that the first left nothing behind: a body still lying there
        // would make the count 2 instead of 1.
        for (var round = 0; round < 2; round++)
        {
            host.health!.Kill(new DamageInfo { attackerTeam = Team.Enemies, direction = Vector3.UnitX });
            Partner.Play(1.5f);
            // Asked on the guest's side, the player who isn't his own is the host. The same call
            // on the host further down means the guest.
            Assert.Equal((1, false), partner.Get(() => (Ragdoll.CorpseCount, Standing(own: false))));
            host.health.Revive(1f);
            Partner.Play(3f);
            Assert.True(partner.Get(() => Standing(own: false)));

            guest.health!.Kill(new DamageInfo { attackerTeam = Team.Enemies, direction = Vector3.UnitX });
            Partner.Play(1.5f);
            Assert.False(Standing(own: false));
            guest.health.Revive(1f);
            Partner.Play(3f);
            Assert.True(Standing(own: false));
            // The guest must be back on his own side as well: alive, in control and with a rig,
            // not just standing for the host.
            Assert.True(partner.Get(() => PlayerCombat.Local!.health!.IsAlive && !PlayerCombat.Local.Disabled && Standing(own: true)));
        }

        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    /// <summary>The helicopter flies where it does for the host, nobody dies a second time, and the crate can be opened.</summary>
    [Fact]
    public void Who_joins_late_sees_a_team_come_and_the_dead_as_they_lie()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.Enabled = false;
        PlayerEquipment.ServerSupplyEverybody();
        // The parcel has been down for about 10 s when the guest comes, so he must find it landed
        // and not watch it drop. The team is called in only after this wait, so that its
        // helicopter is still there for him.
        Loop.StepFor(CarePackage.LandsAfter + 10f);
        Assert.True(AlliedTeams.ServerCallIn(PlayerCombat.Local, TeamKind.Rifle));
        EnemyRole[] roles = [EnemyRole.Standard, EnemyRole.Heavy, EnemyRole.Hound];
        // They are killed as soon as they are spawned, at 4, 7 and 10 m along the lane.
        for (var i = 0; i < roles.Length; i++)
            EnemyPool.Spawn(roles[i], Lane + Look.Yaw(LaneYaw).Forward() * (4f + 3f * i), LaneYaw).Health!.Kill(default);
        using var late = Coop.Guest();
        var (seen, highest) = (0, 0f);
        // Over these 4 s the count keeps its last value and the height its greatest. A body that
        // fell once more from standing height on the guest's screen would raise the maximum above
        // 0.6 m, even if it lay flat at the end.
        for (var frame = 0; frame < 240; frame++)
        {
            Partner.Step(1f / 60f);
            // The cast to float? makes Max return null when no body is there yet, which becomes 0.
            // Over plain floats it would throw on the empty sequence.
            var (count, height) = late.Get(static () => (Dead().Count(), Dead().Max(static body => (float?)body.Position.Y) ?? 0f));
            (seen, highest) = (count, Math.Max(highest, height));
        }

        Assert.Equal(3, seen);
        Assert.InRange(highest, 0f, 0.6f);
        Assert.InRange(Vector3.Distance(Scenes.FindFirst<RopeTransport>()!.Transform.Position, late.Get(static () => Scenes.FindFirst<RopeTransport>()!.Transform.Position)), 0f, 2f);
        Assert.True(late.Get(static () => CarePackage.Dropped.Single().Landed));
        Assert.Empty(Errors);

        // Ragdolls far below the ground or with a hidden renderer don't count as dead. The height
        // is taken at the chest, or at the root where there is no live chest bone.
        static IEnumerable<Transform> Dead() => Scenes.FindAll<Ragdoll>().Where(static body => body.Transform.Position.Y > -100f && body.Object.GetInChildren<Renderer>()!.Enabled)
            .Select(static body => body.ChestBone.Live() ?? body.Transform);
    }

    /// <summary>The first team has fallen right below its helicopter, and that one still flies off.</summary>
    [Fact]
    public void Who_joins_late_sees_the_next_team_come_too()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Assert.True(AlliedTeams.ServerCallIn(PlayerCombat.Local, TeamKind.Rifle));
        Loop.StepFor(AlliedTeam.LeavesAfter(TeamDefs.Soldiers));
        // The men are copied into an array first, so that the loop doesn't depend on a list that
        // their deaths may change.
        foreach (var soldier in CompanionAI.All.Where(static one => one.IsTeam).ToArray()) soldier.Health.Kill(default);
        Loop.StepFor(0.2f);
        // This has to come while the first helicopter is still in the scene, because Seen needs
        // both of them.
        Assert.True(AlliedTeams.ServerCallIn(PlayerCombat.Local, TeamKind.Shield));
        using var late = Coop.Guest();
        Partner.Play(4f);
        // The host's positions are read below without another step in between, so both sides are
        // compared at the same moment.
        var (leaves, comes) = late.Get(Seen);
        Assert.InRange(Vector3.Distance(Seen().Leaves, leaves), 0f, 5f);
        Assert.InRange(Vector3.Distance(Seen().Comes, comes), 0f, 5f);

        // The pattern fits exactly two helicopters. Which one leaves and which one comes is told
        // by the order of FindAll alone.
        static (Vector3 Leaves, Vector3 Comes) Seen() => Scenes.FindAll<RopeTransport>() is [var first, var second] ? (first.Transform.Position, second.Transform.Position) : default;
    }

    /// <summary>Its charge has gone off before he comes.</summary>
    [Fact]
    public void Who_joins_late_finds_a_dead_bomb_dog_quiet()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.Enabled = false;
        var dog = EnemyPool.Spawn(EnemyRole.Hound, Lane + Look.Yaw(LaneYaw).Forward() * 8f, LaneYaw, EnemyVariant.Bomb);
        dog.Health!.Kill(default);
        // It isn't taken away while he comes in.
        dog.Enabled = false;
        // The fuse runs out while the host is alone, and the empty list proves that nothing is
        // left to go off when the guest arrives.
        Loop.StepFor(BombCorpse.Fuse + 0.2f);
        Assert.Empty(BombCorpse.All);
        using var late = Coop.Guest();
        // Waits for the guest's own player for at most 600 frames, or 10 s, and stops as soon as
        // he is there.
        for (var left = 600; left > 0 && !late.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        var brightest = 0f;
        // For 1.5 s the light is read after every frame, so even one short flash would show in the
        // maximum. Single also demands that the guest has the dog's pack at all.
        for (var frame = 0; frame < 90; frame++)
        {
            Partner.Step(1f / 60f);
            brightest = Math.Max(brightest, late.Get(static () => Scenes.FindAll<BombPack>().Single().Object.Get<Light>()!.Intensity));
        }

        Assert.Equal(0f, brightest);
        Assert.Empty(Errors);
    }

    /// <summary>He hears of it at once, and again when his own player is there.</summary>
    [Fact]
    public void What_is_set_up_while_somebody_comes_in_stands_there_once()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.Enabled = false;
        // The handler must be in place before Coop.Guest, since it runs while the guest is
        // loading. PlayerCombat.Local in it is the host's player.
        NetworkManager.Current!.Scenes.ClientLoaded += static (_, _) =>
        {
            Medkit.Place(PlayerCombat.Local!.Transform.Position);
            PlayerEquipment.ServerSupplyEverybody();
        };

        using var late = Coop.Guest();
        for (var left = 600; left > 0 && !late.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        Partner.Play(0.5f);
        // If he took the second telling for something new, he would have 2 of a kind.
        Assert.Equal((1, 1), late.Get(static () => (Medkit.All.Count, CarePackage.Dropped.Count)));
        Assert.Empty(Errors);
    }

    /// <summary>By the time that the guest hears of the shot, it is elsewhere.</summary>
    [Fact]
    public void A_helicopter_that_his_partner_hits_does_not_bleed()
    {
        using var partner = Coop.Match("Zirodidez");
        Place();
        var (gun, ahead) = (GameAssets.I!.startingSidearm!, Look.Yaw(LaneYaw).Forward());
        var craft = EnemyPool.Spawn(EnemyRole.Kite, Lane + ahead * 12f + Vector3.UnitY * 9f, LaneYaw);
        Partner.Play(0.5f);
        var (flesh, sparks) = (0, 0);
        // The craft jumps 6 m ahead before shots 0, 2, 4 and 6 and back before the others. Each
        // shot is aimed at its new chest point from 15 m aside, so the host must count one hit
        // every time, while the guest may still have the craft at its former place.
        for (var shot = 0; shot < 8; shot++)
        {
            craft.Transform.Position += ahead * (shot % 2 == 0 ? 6f : -6f);
            var from = craft.Combatant!.ChestPoint + Vector3.UnitX * 15f;
            Assert.Equal(1, Ballistics.FireShot(new Gunshot(gun, ShotAim.Along(from, -Vector3.UnitX), ShotMake.Plain, PlayerCombat.Local!.Object, Team.Players, shot)).hits);
            Partner.Play(0.05f);
            // Both kinds are added up after each shot, because particles may be gone by the end. A
            // single puff is a failure, whereas sparks need to show only once.
            flesh += partner.Get(static () => Thrown("HitPuff"));
            sparks += partner.Get(static () => Thrown("Sparks"));
        }

        Assert.Equal((0, true), (flesh, sparks > 0));

        static int Thrown(string kind) => Scenes.FindAll<Particles>().Single(system => system.Object.Name == kind).Count;
    }

    /// <summary>Bullets go on behind thin walls.</summary>
    [Fact]
    public void A_guest_sees_the_holes_where_his_partner_shoots_through_a_board()
    {
        using var partner = Coop.Match("Zirodidez");
        Place();
        Board();
        // The board is built on either side separately. It is 2 m high with its middle at 1 m, so
        // a level shot at 1.4 m goes through it.
        partner.Do(static () => Board());
        var aim = ShotAim.Along(Lane + Vector3.UnitY * 1.4f, Look.Yaw(LaneYaw).Forward());
        Ballistics.FireShot(new Gunshot(GameAssets.I!.startingSidearm!, aim, ShotMake.Plain, PlayerCombat.Local!.Object, Team.Players, 1));
        Partner.Play(0.1f);
        Assert.Equal((2, 2), (Holes(), partner.Get(static () => Holes())));

        static Vector3 Middle() => Lane + Look.Yaw(LaneYaw).Forward() * 5f + Vector3.UnitY;

        static void Board()
        {
            var board = new SceneObject("Plywood");
            board.Transform.SetPose(Middle(), Look.Yaw(LaneYaw));
            board.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 2f, 0.1f));
        }

        // Marks farther than 1.5 m from the board's middle are left out, so that whatever the
        // bullet meets behind it doesn't add to the two.
        static int Holes() => Scenes.FindAll<MeshRenderer>().Count(static mark => mark.Object.Name == "BulletHoles" && Vector3.Distance(mark.Transform.Position, Middle()) < 1.5f);
    }

    /// <summary>The arc around his crosshair points there.</summary>
    [Fact]
    public void A_guest_who_is_hurt_by_his_own_charge_is_shown_where_it_went_off()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        var guest = Place();
        // The charge is put 2 m before him, well away from his own position, so that a source
        // given as the player himself would miss the 0.1 m.
        var at = guest.Transform.Position + guest.Transform.Forward * 2f + Vector3.UnitY * 0.3f;
        Assert.True(Explosions.ServerSelfDamage(at, 5f, 40f, guest.Object) > 0f);
        Partner.Play(0.3f);
        Assert.InRange(Vector3.Distance(at, partner.Get(static () => PlayerVitals.Source(PlayerCombat.Local!.health!.LastDamage))), 0f, 0.1f);
    }

    /// <summary>Somebody whom bullets can hit stands there.</summary>
    private static bool Standing(bool own)
    {
        // With two players, exactly one is owned by the side that asks, so the first match is the
        // right one. If there is no such player, the answer is false.
        foreach (var player in Scenes.FindAll<PlayerNet>())
            if (player.IsOwner == own) return player.Transform.Find("Rig").Exists();
        return false;
    }

    /// <summary>
    /// Call it right after Coop.Match. The first second gives the guest time to appear as
    /// players[1], and the last half second lets his own side follow the teleport. What comes back
    /// is the host's copy of him, whose health and position the tests read directly.
    /// </summary>
    private static PlayerCombat Place()
    {
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Lane, LaneYaw);
        Partner.Play(0.5f);
        return guest;
    }
}

/*
 * Plays matches in simulated time and checks what the companions do in them: where they walk and
 * come to rest, whom they shoot at, whom they help up, and who belongs to the squad when a partner
 * joins or leaves. A typical test chooses the squad, loads a map through Match, TrickYard or Coop,
 * puts people in place, gives an order by key or through CompanionCommandBus, lets time run and
 * then compares positions, goals or distances with limits. The squad has to be chosen before the
 * map loads, since the companions are there soon after. Tests share static state such as
 * GameSession.SquadInstead, CompanionAI.All and PlayerCombat.Local, so each sets the squad it
 * needs. Walls that are added after loading count for the ways only once Navigation.Build has run
 * again.
 */
namespace Quellor.Game.Tests;

/// <summary>Companions in a match that is played with the player's own hands.</summary>
public sealed class CompanionTests : GameTest
{
    /// <summary>
    /// A spot on Zirodidez, the map that loads when Match is given no name. Offsets from it go
    /// along the world's axes, and a yaw of 90 looks along +X, so an enemy at Yard + (15, 0, 0)
    /// stands straight ahead of a player who is teleported here with that yaw.
    /// </summary>
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    [Fact]
    public void The_saved_squad_comes_along_and_nobody_twice()
    {
        // Match without kinds leaves SquadInstead as it is. With null there, the squad comes from
        // what the profile and the roster hold, which is what this test is about.
        GameSession.SquadInstead = null;
        Profile.AddXP(Profile.XpForRank(80));
        CompanionRoster.AssignSlot(0, CompanionKind.Wren);
        Match();
        // The order counts as well as the kinds: Wren was put into slot 0 and has to come first.
        // The other two were not assigned here and come along by themselves.
        Assert.Equal([CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman], CompanionAI.All.Select(one => one.kind));
        // The squad is already complete, so a second call has to add nobody. Were it to spawn
        // without looking, the count would rise above three.
        GameSession.I!.ServerEnsureCompanions(PlayerCombat.Local!);
        Assert.Equal(3, CompanionAI.All.Count);
        Assert.Empty(Errors);
    }

    /// <summary>The station sells to all of them at once, so nobody could buy it for him alone.</summary>
    [Fact]
    public void Who_stays_when_his_leader_has_left_gets_the_kit_of_the_squad()
    {
        GameSession.SquadInstead = null;
        Profile.AddXP(Profile.XpForRank(80));
        var (player, first) = Match();
        foreach (var one in CompanionAI.SquadOf(player)) one.ServerSetUpgradeTier(2);
        // Slot 1 of three, so that the gap to be filled lies in the middle of the squad.
        var rook = CompanionAI.All[1];
        rook.NetworkObject!.Despawn();
        // The kind is still read from the one who has just been despawned; from here on the
        // variable means his successor. Nobody sets a tier on the new one by hand.
        rook = CompanionAI.Spawn(rook.kind, 1, player, first.Transform.Position);
        GameSession.I!.ServerEnsureCompanions(player);
        // Tier 2 can have reached the newcomer only through Spawn or ServerEnsureCompanions, which
        // take it from the rest of the squad. The count of three shows that the second call did
        // not fill slot 1 twice.
        Assert.Equal((3, 2), (CompanionAI.SquadOf(player).Count, rook.UpgradeTier));
        Assert.Empty(Errors);
    }

    /// <summary>With a partner each player keeps one, and it may be another one who has his hands on the host.</summary>
    [Fact]
    public void Whose_helper_goes_home_as_a_partner_comes_is_on_his_feet()
    {
        GameSession.SquadInstead = null;
        Profile.AddXP(Profile.XpForRank(80));
        Coop.MatchAlone("Zirodidez");
        var host = PlayerCombat.Local!;
        var squad = CompanionAI.SquadOf(host);
        // Switched off, none of them goes to the host by himself. Who helps is then decided by the
        // call in the loop alone.
        foreach (var one in squad) one.Enabled = false;
        // One metre to the host's right, near enough for TryBeginRevive to accept him.
        Assert.True(squad[2].Walk.PutAt(host.Transform.Position + host.Transform.Right));
        host.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        using var guest = Coop.Guest();
        // At most 900 steps of a sixtieth, which is 15 seconds, for the guest to arrive. The help
        // is begun anew in each step and has to be accepted each time, so squad[2] is still at it
        // in the very step in which the second player appears.
        for (var left = 900; left > 0 && GameSession.I!.players.Count == 1; left--)
        {
            Assert.True(host.Object.Get<Downable>()!.TryBeginRevive(squad[2]));
            Partner.Step(1f / 60f);
        }

        // The host has two players in his match, one companion left, and is on his feet. Had the
        // helper merely vanished with the squad, the last value would be false.
        Assert.Equal((2, 1, true), (GameSession.I!.players.Count, CompanionAI.SquadOf(host).Count, host.health.IsAlive));
        Assert.Empty(Errors);
    }

    /// <summary>What he has in his hands only his own game knows, and what he has paid for the host.</summary>
    [Fact]
    public void A_guests_companion_gets_better_guns_as_his_leader_does()
    {
        GameSession.SquadInstead = null;
        // The function runs in the partner's game, which has its own SquadInstead and roster.
        // Setting them on the host alone would not change whom the guest brings along.
        using var partner = Coop.Match("Zirodidez", static () =>
        {
            GameSession.SquadInstead = null;
            CompanionRoster.AssignSlot(0, CompanionKind.Wren);
        });
        Partner.Play(1f);
        var guest = GameSession.I!.players[1];
        var wren = CompanionAI.For(guest)!;
        // The guns are filled in on the host's side of the guest. The companion is not touched, so
        // whatever he carries later he has got by way of his leader.
        guest.Object.Get<PlayerNet>()!.Guns.Fill(GameAssets.I!.Find("Kestrel AR")!);
        // The start of a wave stands between the leader's new gun and the check. The wave has a
        // single push without any settings.
        WaveDirector.I!.StartWave(5, new WaveDef { name = "NOBODY", pushes = [new PushDef()] });
        Partner.Play(1f);
        Assert.Equal("Kestrel AR", wren.Primary?.data.displayName);
    }

    [Fact]
    public void He_keeps_up_and_out_of_the_aim()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        // Eight directions from 0 to 315 degrees, with three seconds in each to walk out of the
        // new line of sight.
        for (var turn = 0f; turn < 360f; turn += 45f)
        {
            player.motor.SetLook(turn, 0f);
            Loop.StepFor(3f);
            // Nearer than 1.5 m he would crowd his leader, and beyond followMax he would fall
            // behind. The extra metre allows for the moment in which he is still catching up.
            Assert.InRange(Vector3.Distance(wren.Transform.Position, player.Transform.Position), 1.5f, wren.Def.followMax + 1f);
            Assert.False(SquadRules.InAimCone(player.Transform.Forward, wren.Transform.Position - player.Transform.Position), $"looking {turn}");
        }
    }

    /// <summary>In a corridor with the player in it, on stairs, and below another floor.</summary>
    [Theory]
    [InlineData("Rimeyard", CompanionKind.Engineer, 28.5f, 27.6f, 102f, CompanionCommand.DefendHere, 33.5f, 26.8f)]
    [InlineData("Panefall", CompanionKind.Shield, -12.9f, -12.6f, 308f, CompanionCommand.Follow, 0f, 0f)]
    [InlineData("Kilnscar", CompanionKind.Wren, 0f, 0f, 0f, CompanionCommand.DefendHere, 0f, 0f)]
    public void He_comes_to_rest(string map, CompanionKind kind, float x, float z, float yaw, CompanionCommand order, float toX, float toZ)
    {
        var (player, one) = Match(map, kind);
        player.motor!.Teleport(new Vector3(x, 0f, z), yaw);
        // The order is raised in every row, also for Follow, where the place is left at zero. In
        // the Kilnscar row the leader stands at the very place that is to be defended.
        CompanionCommandBus.Raise(player, order, new Vector3(toX, 0f, toZ), null);
        Loop.StepFor(12f);
        // Twelve seconds have gone by for getting there, and Walked now measures five more. Two
        // metres leave room for a last small correction, but not for pacing up and down.
        Assert.InRange(Walked(one), 0f, 2f);
    }

    /// <summary>Sight of his leader ends and begins there, and behind the leader lies on another way than the place at his side.</summary>
    [Fact]
    public void At_a_corner_he_does_not_turn_round_for_ever()
    {
        var (player, _) = Match(CompanionKind.Wren, CompanionKind.Shield);
        var rook = CompanionAI.All[1];
        // The leader goes to the corner first and gets 0.3 s there before his companion is moved.
        // Rook is then put about 7 m away: 6.3 m along X and 3.2 m along Z.
        player.motor!.Teleport(new Vector3(32.1f, 0.05f, -25.6f), 135f);
        Loop.StepFor(0.3f);
        Assert.True(rook.Walk.PutAt(new Vector3(38.4f, 0f, -22.4f)));
        Loop.StepFor(8f);
        Assert.InRange(Walked(rook), 0f, 2f);
    }

    /// <summary>Beside a comrade at a corner, behind one in a corridor, past the leader on stairs, and where all places are taken.</summary>
    [Theory]
    [InlineData("Zirodidez", CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer, 90f, new[] { -4.8f, 1.2f, -54.6f, -5.4f, 1.2f, -49.6f, -5.8f, 1.2f, -49.4f, -8.5f, 1.2f, -53.8f })]
    [InlineData("Rimeyard", CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer, 270f, new[] { -6.8f, 0f, 5.8f, -3.8f, 0f, 5.8f, -1.5f, 0f, 5.8f, 2.2f, 0f, 5.8f })]
    [InlineData("Nightweir", CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer, 270f, new[] { 47.2f, 2.9f, 5.8f, 46.6f, 3.1f, 5.5f, 49f, 3.1f, 5.5f, 47.3f, 5.5f, 1.2f })]
    [InlineData("Kilnscar", CompanionKind.Engineer, CompanionKind.Grenadier, CompanionKind.Harrier, 90f, new[] { -53.6f, 8f, -22.6f, -53.6f, 8f, -19f, -50.9f, 8f, -19.9f, -51.7f, 8f, -19.2f })]
    [InlineData("Zirodidez", CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer, 221f, new[] { 0.34f, 0f, 54.17f, -4.94f, 0f, 43.21f, -5.71f, 0f, 37.18f, -5.69f, 0f, 45.74f })]
    public void Nobody_goes_to_stand_where_he_is_sent_away(string map, CompanionKind first, CompanionKind second, CompanionKind third, float yaw, float[] places)
    {
        var (player, _) = Match(map, first, second, third);
        // Three centimetres above the floor, so that the leader does not start inside it.
        player.motor!.Teleport(Place(0) + new Vector3(0f, 0.03f, 0f), yaw);
        Loop.StepFor(1f);
        // All three are moved in the same instant, so nobody has time to answer to the place of
        // another before the last one stands.
        for (var i = 0; i < 3; i++) Assert.True(CompanionAI.All[i].Walk.PutAt(Place(i + 1)));
        Loop.StepFor(8f);
        Assert.All(CompanionAI.All, static one => Assert.InRange(Walked(one), 0f, 2f));

        // The array holds four places of three numbers each: index 0 is the leader, 1 to 3 are the
        // companions in the order of CompanionAI.All. Place(2) starts at element 6, which in the
        // first row gives (-5.8, 1.2, -49.4). A row with fewer than twelve numbers would throw in
        // AsSpan.
        Vector3 Place(int index) => new(places.AsSpan(3 * index, 3));
    }

    /// <summary>Their leader stands on a container, a comrade in the way, and the way to a good place leads around outside.</summary>
    [Theory]
    [InlineData("Redline", -33f, 2.6f, 3f, -30.7f, 2.6f, 4.6f)]
    [InlineData("Zirodidez", 11f, 0f, -30.8f, 9.4f, 0f, -34f)]
    [InlineData("Chaffmoor", 10f, -1.4f, -14f, 8.9f, -1.1f, -16f)]
    public void A_squad_that_defends_a_place_comes_to_rest(string map, float x, float y, float z, float toX, float toY, float toZ)
    {
        var (player, _) = Match(map, CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer);
        player.motor!.Teleport(new Vector3(x, y + 0.03f, z), 0f);
        // The squad settles around its leader before the order comes. These long waits go in steps
        // of a thirtieth, which takes half as many steps as sixtieths would.
        Loop.StepFor(6f, 1f / 30f);
        CompanionCommandBus.Raise(player, CompanionCommand.DefendHere, new Vector3(toX, toY, toZ), null);
        Loop.StepFor(15f, 1f / 30f);
        // Positions are noted once and compared ten times, every half second for five seconds.
        // Unlike Walked this measures how far somebody gets from his place, not how much he moves,
        // so small steps around it do not add up to a failure.
        var places = CompanionAI.All.ConvertAll(static one => one.Transform.Position);
        for (var i = 0; i < 10; i++)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            Assert.All(CompanionAI.All, (one, index) => Assert.InRange(Vector3.Distance(one.Transform.Position, places[index]), 0f, 2f));
        }
    }

    /// <summary>The places at his side lie behind a wall or another floor, with a long way round.</summary>
    [Theory]
    [InlineData("Rimeyard", 0f, 0f, 13f, 0f, 16.4f, 11.6f)]
    [InlineData("Nightweir", 46.9f, 5.8f, 0.8f, 120f, 43.9f, 14.2f)]
    public void Nobody_runs_to_and_fro_behind_a_wall(string map, float x, float y, float z, float yaw, float fromX, float fromZ)
    {
        var (player, _) = Match(map, CompanionKind.Wren, CompanionKind.Engineer, CompanionKind.Harrier);
        // The squad gathers at a place with open ground first. Only then does the leader jump to
        // the spot behind the wall, so that his companions have to find the way there by
        // themselves.
        player.motor!.Teleport(new Vector3(fromX, 0f, fromZ), 0f);
        Loop.StepFor(8f, 1f / 30f);
        player.motor.Teleport(new Vector3(x, y, z), yaw);
        Loop.StepFor(15f, 1f / 30f);
        // Fourteen metres is wide on purpose: they need not reach his side, which may lie behind
        // the wall, but they may not be somewhere along the long way round either.
        foreach (var one in CompanionAI.All) Assert.InRange(Vector3.Distance(one.Transform.Position, player.Transform.Position), 0f, 14f);
    }

    /// <summary>His leader has a gate behind him, or points into it. No player could help him up in there.</summary>
    [Fact]
    public void Nobody_goes_into_the_room_behind_a_gate()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(-46.5f, 0.05f, -6f), 90f);
        Loop.StepFor(2f);
        // Wren stands 4.5 m ahead of the leader, who looks along +X and so has the gate at his
        // back. The places behind the leader, where a companion would like to go, lie towards the
        // barred room.
        Assert.True(wren.Walk.PutAt(new Vector3(-42f, 0f, -6f)));
        Loop.StepFor(8f);
        Assert.False(SpawnPockets.BarsPlayers(wren.Transform.Position), $"{wren} at {wren.Transform.Position:0.0}");
        CompanionCommandBus.Raise(player, CompanionCommand.DefendHere, new Vector3(-49.9f, 1f, -6f), null);
        Loop.StepFor(0.1f);
        // After a tenth of a second he can hardly have moved, so the post he has chosen is looked
        // at, not his position. The place ordered lies at X -49.9, farther in than the leader at
        // -46.5.
        Assert.False(SpawnPockets.BarsPlayers(wren.PostShown), $"{wren.PostShown:0.0}");
    }

    /// <summary>It has just come out of there, and the way around its plates would lead back in.</summary>
    [Fact]
    public void Who_goes_behind_a_bulwark_keeps_out_of_the_room_behind_its_gate()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(-33f, 0.05f, -7f), 297f);
        Loop.StepFor(2f);
        var heavy = EnemyPool.Spawn(EnemyRole.Heavy, new Vector3(-41f, 0f, -3f), 117f);
        // Switched off and invulnerable, the heavy keeps standing with his front turned the same
        // way. Wren therefore has to go around him for the whole time of the test.
        heavy.Enabled = false;
        heavy.Health!.Invulnerable.Hold(heavy);
        Assert.True(wren.Walk.PutAt(new Vector3(-40.7f, 0f, -8.5f)));
        // Until is meant to run out here. It would give true at the first moment in which Wren is
        // inside the barred room, so the assertion covers the whole six seconds and not just where
        // he ends.
        Assert.False(TrickYard.Until(() => SpawnPockets.BarsPlayers(wren.Transform.Position), 6f), $"{wren} at {wren.Transform.Position:0.0}");
    }

    /// <summary>Or whoever does nothing would win waves. He can fire where he lies.</summary>
    [Fact]
    public void Who_leaves_the_fight_to_his_companions_is_helped_up_only_twice()
    {
        var (player, _) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(2f);
        // Two falls without a shot fired by the player in between are forgiven. IsHelped returns
        // as soon as he is up, so the next fall follows at once.
        for (var help = 0; help < 2; help++) Assert.True(IsHelped(player), $"help {help + 1}");
        // The third time nobody comes within eight seconds, and the player is left lying there.
        // The lines below need him in that state.
        Assert.False(IsHelped(player));
        Assert.Equal("Shoot, or nobody gets you up", Hope());
        // One shot from the ground is enough: the hint has to change within 0.2 s and help has to
        // come within the next eight seconds.
        Press("mouse/leftButton", after: 0.2f);
        Assert.NotEqual("Shoot, or nobody gets you up", Hope());
        Assert.True(TrickYard.Until(() => player.health!.IsAlive, 8f));

        // The text is found by the names of the scene objects, DownOverlay and its child Sub.
        // Renaming either in the overlay makes this throw.
        static string Hope() => Scenes.FindObject("DownOverlay")!.Transform.Find("Sub")!.Object.Get<UiText>()!.Text;
    }

    [Fact]
    public void Who_never_fires_but_gets_a_comrade_up_is_helped_again()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(2f);
        for (var help = 0; help < 2; help++) Assert.True(IsHelped(player), $"help {help + 1}");
        // Wren still kneels beside him.
        wren.Health.LieDown();
        // The hold is given once on the server's side, without a key or a look at him, and goes on
        // while time runs. It is the player who counts as the helper, which is the deed that makes
        // up for not shooting.
        wren.Downable.ServerHumanHold(player, holding: true);
        Assert.True(TrickYard.Until(() => wren.Health.IsAlive, 8f));
        // The third fall, and still without a shot. In the test before this one the same count
        // ends with nobody coming.
        Assert.True(IsHelped(player));
    }

    /// <summary>Both hands are needed for it, so the shield is on his back.</summary>
    [Fact]
    public void Who_helps_somebody_up_has_his_shield_towards_the_enemy()
    {
        var (player, rook) = Match(CompanionKind.Shield);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(2f);
        var enemy = Enemy(Yard + new Vector3(15f, 0f, 0f));
        enemy.Enabled = false;
        // Rook is pointed at the enemy before the player falls, so he knows from which side the
        // shield has to cover him once he kneels.
        CompanionCommandBus.Raise(player, CompanionCommand.FocusTarget, default, enemy.Combatant);
        Loop.StepFor(1f);
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Assert.True(TrickYard.Until(() => rook.IsReviving, 8f));
        Loop.StepFor(1f);
        var way = (enemy.Transform.Position - rook.Transform.Position).Flat().Direction();
        // The shot starts 2 m from his chest on the enemy's side and flies back towards him for 3
        // m, so it would reach 1 m beyond the chest point. Whatever stands before his body on that
        // side is hit first.
        Assert.True(Ballistics.Trace(rook.Combatant.ChestPoint + way * 2f, -way, 3f, null, Team.Enemies, out var hit));
        Assert.Equal(rook.Health, Hitbox.Resolve(hit.Collider, out var worth, out _));
        // The collider belongs to Rook, but a hit on it is worth nothing. Had the shot found his
        // body instead of the shield, the owner would be the same and just this number would
        // differ.
        Assert.Equal(0f, worth);
    }

    /// <summary>On a crate, on two, and behind some.</summary>
    [Theory]
    [InlineData("Zirodidez", 29f, 1.1f, 45f, 29.8f, 45.5f)]
    [InlineData("Redline", 34f, 2.1f, 7.5f, 35f, 8f)]
    [InlineData("Panefall", 15.5f, 0f, 16.5f, 16f, 14.7f)]
    public void Who_falls_where_only_a_climb_leads_is_helped_up(string map, float x, float y, float z, float besideX, float besideZ)
    {
        var (player, wren) = Match(map, CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(x, y + 0.05f, z), 0f);
        Loop.StepFor(1f);
        // Wren is put on the ground beside the crate, while the player lies on top of it or behind
        // it. No level way is short enough, so a climb has to be part of his way.
        Assert.True(wren.Walk.PutAt(new Vector3(besideX, 0f, besideZ)));
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Assert.True(TrickYard.Until(() => player.health.IsAlive, 14f));
        // The player has to be up again at the height at which he fell: for y = 1.1 that is
        // between 1.0 and 1.3. If he had slid or been moved down to the ground, being alive would
        // not be enough.
        Assert.InRange(player.Transform.Position.Y, y - 0.1f, y + 0.2f);
    }

    [Fact]
    public void Who_falls_on_a_roof_to_which_no_way_leads_is_helped_up()
    {
        var (player, wren) = Match("Dustline", CompanionKind.Wren);
        // A round obstacle of 0.6 m across and 1.4 m high on the way up to the roof. Its centre
        // lies 0.7 m above the object, so it reaches from the step itself upwards and cuts the way
        // there.
        new SceneObject("Wall") { Transform = { Position = new Vector3(-23f, 4f, 33.5f) } }
            .Add<NavigationObstacle>(static way => (way.Center, way.Size, way.Round) = (Vector3.UnitY * 0.7f, new Vector3(0.6f, 1.4f, 0.6f), true));
        player.motor!.Teleport(new Vector3(-10f, 3.9f, 28f), 0f);
        Loop.StepFor(1f);
        Assert.True(wren.Walk.PutAt(new Vector3(-12f, 0f, 39f)));
        // The condition for the rest: with a way still open he would just walk up, and the test
        // would pass without showing anything.
        Assert.False(Navigation.Joins(wren.Transform.Position, player.Transform.Position));
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Assert.True(TrickYard.Until(() => player.health.IsAlive, 25f));
    }

    [Fact]
    public void A_sentry_on_the_stairs_keeps_nobody_from_his_leader()
    {
        var (player, wren) = Match("Dustline", CompanionKind.Wren);
        // The sentry stands where the test above puts its bare obstacle, so it cuts the same way
        // to the roof.
        SentryView.Create(1, new Vector3(-23f, 4f, 33.5f), 0f, decides: true, grenade: false);
        player.motor!.Teleport(new Vector3(-10f, 3.9f, 28f), 0f);
        Loop.StepFor(1f);
        Assert.True(wren.Walk.PutAt(new Vector3(-12f, 0f, 39f)));
        Assert.False(IsThere());
        // The counter is remembered and not expected to be zero, since a jump while the map was
        // settling would not matter here.
        var warps = wren.Warps;
        Assert.True(TrickYard.Until(IsThere, 20f));
        // He has to get there on his own feet. Without this line a warp to the leader's side would
        // pass as well, as it also makes the two places join.
        Assert.Equal(warps, wren.Warps);

        bool IsThere() => Navigation.Joins(wren.Transform.Position, player.Transform.Position);
    }

    [Fact]
    public void Who_is_told_to_defend_a_place_behind_a_sentry_in_a_doorway_goes_there()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        // Each wall is 50 m long with its middle 25.8 m from the axis, so it begins at 0.8 m.
        // Between the two a doorway of 1.6 m is left, and the faces of the wall lie at Z 9.8 and
        // 10.2.
        foreach (var side in (float[])[-1f, 1f])
            new SceneObject("Wall") { Transform = { Position = new Vector3(25.8f * side, 1.5f, 10f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(50f, 3f, 0.4f));
        // The walls came after the yard was loaded. Without a new build the ways would lead
        // straight through them, and the sentry would close no doorway.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        SentryView.Create(1, new Vector3(0f, 0f, 10f), 0f, decides: true, grenade: false);
        var (wren, place) = (CompanionAI.All[0], new Vector3(0f, 0f, 20f));
        Assert.True(wren.Walk.PutAt(new Vector3(0f, 0f, 4f)));
        // Makes sure that the sentry really closes the gap before the order is given.
        Assert.False(Navigation.Joins(wren.Transform.Position, place));
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.DefendHere, place, null);
        // The back of the wall is at Z 10.2, so beyond 10.5 he has passed both the doorway and the
        // sentry in it.
        Assert.True(TrickYard.Until(() => wren.Transform.Position.Z > 10.5f, 15f), $"{wren} at {wren.Transform.Position:0.0}");
        Assert.Equal(0, wren.Warps);
    }

    [Theory]
    // Two with room on few sides only, and one where nobody else can stand.
    [InlineData("Zirodidez", -7.5f,   4.55f,  21f,    -7f,    21f)]
    [InlineData("Emberloft", -17.5f,  -0.57f, 39f,    -18.1f, 38.8f)]
    [InlineData("Zirodidez", -7.95f,  2.93f,  18.71f, -8.4f,  19.9f)]
    public void Who_falls_where_hardly_anybody_has_room_beside_him_is_helped_up(string map, float x, float y, float z, float belowX, float belowZ)
    {
        var (player, wren) = Match(map, CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(x, y + 0.05f, z), 0f);
        Loop.StepFor(1f);
        // The search starts 3 m below the player and takes the nearest walkable ground within 2 m.
        // In the first row that is around 1.55 for a fall at 4.55. If no ground is found, the
        // assertion stops here instead of letting Wren start from a wrong place.
        Assert.True(Navigation.Sample(new Vector3(belowX, y - 3f, belowZ), 2f, out var below) && wren.Walk.PutAt(below));
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Assert.True(TrickYard.Until(() => player.health.IsAlive, 25f));
    }

    [Fact]
    public void Who_falls_on_a_container_is_helped_up_and_his_helper_comes_down_again()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(-16.6f, 2.61f, -29.2f), 0f);
        Loop.StepFor(5f);
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        // Thirty seconds leave time for the climb as well as for the help itself. The helper had
        // five seconds before the fall to settle, wherever he chose to wait.
        Assert.True(TrickYard.Until(() => player.health.IsAlive, 30f));
        // Being low is not enough, he also has to be back on the mesh. Somebody who hangs at the
        // side of the container at a height of 0.4 m could not walk on from there.
        Assert.True(TrickYard.Until(() => wren.Walk.OnMesh && wren.Transform.Position.Y < 0.5f, 10f));
    }

    /// <summary>He makes for cover, or away from the fire.</summary>
    [Fact]
    public void Whoever_crawls_on_is_helped_up_all_the_same()
    {
        GameSession.SquadInstead = [CompanionKind.Grenadier];
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        // Three metres behind the player, who crawls the other way. The distance keeps him from
        // having his hands on the player before the crawling begins.
        Assert.True(CompanionAI.All[0].Walk.PutAt(player.Transform.Position - 3f * Vector3.UnitZ));
        player.health!.LieDown();
        // The key is fed once and not let go again in this test, so the player is still crawling
        // while somebody tries to help him.
        InputDevices.Feed("key/w", 1f);
        Assert.True(TrickYard.Until(() => player.health.IsAlive, 12f), $"{CompanionAI.All[0]}");
    }

    /// <summary>His helper has had enemies to fight first, or it isn't his first fall in this wave.</summary>
    [Fact]
    public void Who_falls_on_a_container_and_has_little_time_left_is_helped_up()
    {
        var (player, _) = Match(CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(-16.6f, 2.61f, -29.2f), 0f);
        Loop.StepFor(5f);
        // The time to bleed out is shortened before the fall. The climb has to begin at once, as
        // there are just ten seconds for what the test above grants thirty.
        player.Object.Get<Downable>()!.bleedoutTimeSolo = 10f;
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Assert.True(TrickYard.Until(() => player.health.IsAlive, 12f));
    }

    [Fact]
    public void Orders_are_obeyed_within_a_second()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        // A second after the key the place where he stands is noted. The leader then leaves for a
        // spot 22 m away, so that following and holding are easy to tell apart.
        Press("key/x", after: 1f);
        var held = wren.Transform.Position;
        player.motor.Teleport(Yard + new Vector3(22f, 0f, 0f), 270f);
        Loop.StepFor(3f);
        Assert.Equal(CompanionCommand.Hold, wren.DisplayCommand);
        // A metre is allowed for small movements at his post; a companion who follows would be
        // much farther off after three seconds.
        Assert.InRange(Vector3.Distance(held, wren.Transform.Position), 0f, 1f);

        Press("key/n", after: 1f);
        Assert.Equal(CompanionGoal.Regroup, wren.Goal);
        // The goal alone would only show what he intends. A speed above 1 m/s within a second of
        // the key shows that he has already set off.
        Assert.True(wren.Walk.Velocity.Length() > 1f);
        Loop.StepFor(9f);
        Assert.InRange(Vector3.Distance(player.Transform.Position, wren.Transform.Position), 1f, 12f);

        Press("key/b", after: 1f);
        Loop.StepFor(5f);
        Assert.Equal(CompanionCommand.DefendHere, wren.StandingOrder);
        // Measured on the flat from the post he has chosen himself, not from the point the player
        // aimed at. Up to 9 m is allowed, since he may use the cover around his post.
        Assert.InRange((wren.Transform.Position - wren.PostShown).Flat().Length(), 0f, 9f);

        Press("key/z", after: 1f);
        Assert.Equal(CompanionCommand.Follow, wren.DisplayCommand);
    }

    /// <summary>From the foot of such a block nobody sees who stands in the middle of it.</summary>
    [Fact]
    public void Who_is_called_by_a_leader_high_up_has_come_once_he_stands_below() =>
        ComesWhenCalled(new Vector3(0f, 0f, 4f), new Vector3(0f, 2.63f, 20f), new Vector3(0f, 1.3f, 20f), new Vector3(6f, 2.6f, 6f));

    /// <summary>He would stand there in the open, without cover or rounds, for as long as his leader stays.</summary>
    [Fact]
    public void Who_is_called_by_a_leader_behind_a_corner_has_come_once_he_is_beside_him() =>
        ComesWhenCalled(new Vector3(15f, 0f, 20f), new Vector3(0f, 0f, 20f), new Vector3(1.5f, 1.5f, 20f), new Vector3(0.4f, 3f, 5f));

    /// <param name="block">The middle of what stands between them.</param>
    private static void ComesWhenCalled(Vector3 from, Vector3 leader, Vector3 block, Vector3 size)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        // For the leader high up, the block is centred at 1.3 and 2.6 high, so its top is at 2.6
        // and the leader at 2.63 stands on it. It covers Z 17 to 23, which puts its foot 3 m from
        // him. In the other case it is a wall 0.4 m thick between X 1.3 and 1.7, beside the leader
        // at X 0.
        new SceneObject("Block") { Transform = { Position = block } }.Add<BoxCollider>(box => box.Size = size);
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        Assert.True(wren.Walk.PutAt(from));
        player.motor!.Teleport(leader, 0f);
        CompanionCommandBus.Raise(player, CompanionCommand.Regroup, default, null);
        Loop.StepFor(0.5f);
        // Has to be seen first: were Follow still showing at this point, the wait below would end
        // at once and prove nothing.
        Assert.Equal(CompanionCommand.Regroup, wren.DisplayCommand);
        // The order ends by itself, and the return to Follow is the sign that he counts as having
        // come. No second order is given here.
        Assert.True(TrickYard.Until(() => wren.DisplayCommand == CompanionCommand.Follow, 15f), $"{wren} at {wren.Transform.Position:0.0}");
        // Height is left out, because one of the leaders stands 2.6 m above the ground on which
        // his companion waits.
        Assert.InRange(Maths.FlatDistance(wren.Transform.Position, player.Transform.Position), 0f, 6f);
    }

    /// <summary>Shots pass it and end on the ground far behind it.</summary>
    [Fact]
    public void Who_is_told_to_defend_a_crate_from_the_sky_goes_to_it()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        var lies = player.Transform.Position + 16f * Vector3.UnitZ;
        CarePackage.Create(1, new CareDropSpot.Spot(lies, Vector3.UnitZ), CareContent.Armor, 0, player.Object.Get<PlayerEquipment>()!, CarePackage.LandsAfter);
        // Four degrees downwards. Over 16 m the line of sight sinks by about 1.1 m, so it goes by
        // the crate and meets the ground well beyond it.
        player.motor!.SetLook(0f, 4f);
        Press("key/b");
        // The post has to be at the crate itself. Taking the point where the line of sight ends
        // would put it many metres farther on.
        Assert.InRange(Maths.FlatDistance(CompanionAI.All[0].PostShown, lies), 0f, 2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_down_behind_a_crate_that_has_nothing_for_the_player_can_be_helped_up()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        var at = player.Transform.Position;
        // The crate is 1.2 m ahead and Wren lies 2.2 m ahead on the same line, so that the crate
        // comes first for the player's view.
        var crate = CarePackage.Create(1, new CareDropSpot.Spot(at + 1.2f * Vector3.UnitZ, Vector3.UnitZ), CareContent.Armor, 0, player.Object.Get<PlayerEquipment>()!, CarePackage.LandsAfter);
        Assert.True(wren.Walk.PutAt(at + 2.2f * Vector3.UnitZ));
        wren.Health.LieDown();
        player.motor!.SetLook(0f, 35f);
        Loop.StepFor(0.2f);
        // While the player lacks armour the crate has something for him and wins the focus. This
        // is the state from which the change below is measured.
        Assert.Same(crate, player.FocusedInteractable);
        // With the armour at its cap the crate has nothing left to give, and nothing else is
        // altered. The focus has to pass to the man behind it without the player turning his head.
        player.health!.AddArmor(EquipmentStation.ArmorCap, EquipmentStation.ArmorCap);
        Loop.StepFor(0.2f);
        Assert.Same(wren.Object, player.FocusedInteractable.Live()?.Object);
        Assert.Empty(Errors);
    }

    /// <summary>He turns towards his leader, who is on the other side.</summary>
    [Fact]
    public void Who_is_down_beside_a_wall_lies_before_it()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        TrickYard.Wall(1f, 3f);
        // Wren starts on the far side of the wall, 1.65 m from his leader. Turning towards the
        // leader would push part of his lying body into it.
        Assert.True(wren.Walk.PutAt(PlayerCombat.Local!.Transform.Position + 1.65f * Vector3.UnitZ));
        wren.Health.LieDown();
        Loop.StepFor(5f);
        var shins = Scenes.FindAll<Hitbox>().Where(box => box.owner == wren.Health && box.Object.Name.StartsWith("ShinHit", StringComparison.Ordinal)).ToList();
        // Checked before the loop over them, because Assert.All passes on an empty list. A renamed
        // hitbox would otherwise make this test pass without looking at anything.
        Assert.Equal(2, shins.Count);
        // A ball of 0.1 m around each shin may not touch the surroundings. The shins are looked at
        // since the legs are what sticks out farthest from a body that lies down.
        Assert.All(shins, shin => Assert.False(Physics.CheckSphere(shin.Transform.Position, 0.1f, Combatant.EnvMask), $"{shin.Transform.Position}"));
    }

    /// <summary>His leader is behind it. With his eyes on him, he swung to and fro at every corner.</summary>
    [Fact]
    public void Who_crawls_round_a_wall_looks_where_he_crawls()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        TrickYard.Wall(3f, 3f);
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        Assert.True(wren.Walk.PutAt(PlayerCombat.Local!.Transform.Position + 5f * Vector3.UnitZ));
        wren.Health.LieDown();
        Loop.StepFor(3f);
        // He has to be crawling at all, or the direction compared in the next line would mean
        // nothing.
        Assert.True(wren.Walk.Velocity.Length() > 0.3f);
        // A product of 0.9 between two directions means at most about 26 degrees between where he
        // moves and where he looks.
        Assert.True(Vector3.Dot(wren.Walk.Velocity.Direction(), wren.Transform.Forward) > 0.9f);
    }

    /// <summary>The pane would stop a shot, and he hardly sees it.</summary>
    [Fact]
    public void Who_is_told_through_a_window_what_to_defend_goes_out_to_it()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(0f, 0.05f, -1f), 0f);
        Loop.StepFor(4f);
        player.motor.SetLook(0f, 8f);
        Press("key/b");
        Assert.Equal(CompanionCommand.DefendHere, wren.StandingOrder);
        // The leader stands at Z -1 and looks along +Z through the pane. A post that ended at the
        // window would lie short of 4, and one beyond 14 would be far past what he pointed at.
        Assert.InRange(wren.PostShown.Z, 4f, 14f);
    }

    /// <summary>He has fetched rounds down there, or helped somebody up.</summary>
    [Theory]
    [InlineData(CompanionCommand.Hold)]
    [InlineData(CompanionCommand.DefendHere)]
    public void Who_comes_back_below_his_post_climbs_up_to_it(CompanionCommand order)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (post, wren) = (TrickYard.Deck(), CompanionAI.All[0]);
        Assert.True(wren.Walk.PutAt(post));
        CompanionCommandBus.Raise(PlayerCombat.Local!, order, post, null);
        Loop.StepFor(1f);
        // Same X and Z as the post, with the height taken away. On the flat he is already where he
        // should be, so just the difference in height can tell him that he has to climb.
        Assert.True(wren.Walk.PutAt(post with { Y = 0f }));
        Loop.StepFor(15f, 1f / 30f);
        Assert.InRange(wren.Transform.Position.Y, 2.4f, 3.2f);
        // A warp would bring him to the right height too, so it is ruled out here.
        Assert.Equal(0, wren.Warps);
        Assert.Empty(Errors);
    }

    /// <summary>Nor does it matter there that the leader looks his way.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(1f)]
    public void Who_holds_a_place_makes_no_room_for_his_leader_on_the_floor_above(float ahead)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (deck, player, wren) = (TrickYard.Deck(), PlayerCombat.Local!, CompanionAI.All[0]);
        var post = new Vector3(0f, 0f, deck.Z + ahead);
        Assert.True(wren.Walk.PutAt(post));
        CompanionCommandBus.Raise(player, CompanionCommand.Hold, default, null);
        // The leader appears on the deck right above the companion, or a metre to the side. On the
        // flat they are as close as people who would have to make room for each other.
        player.motor!.Teleport(deck + 0.05f * Vector3.UnitY, 0f);
        Loop.StepFor(3f);
        Assert.Equal(CompanionCommand.Hold, wren.StandingOrder);
        // Half a metre on the flat is less than a step aside would take, so this fails as soon as
        // he gives way.
        Assert.InRange(Maths.FlatDistance(wren.Transform.Position, post), 0f, 0.5f);
    }

    /// <summary>No other place protects him as well. He ran into his leader's back and away again, over and over.</summary>
    [Fact]
    public void Who_defends_a_place_before_his_leaders_cover_leaves_that_to_him()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        var at = player.Transform.Position;
        new SceneObject("Block") { Transform = { Position = at + new Vector3(0f, 0.5f, 1f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(1.6f, 1f, 0.5f));
        // The cover point is half a metre behind the middle of the leader's place, so he
        // practically stands on it, and the block before him is what protects it.
        new SceneObject("Cover") { Transform = { Position = at - 0.5f * Vector3.UnitZ } }.Add<CoverPoint>();
        TrickYard.Wall(15f, 4f);
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        CompanionCommandBus.Raise(player, CompanionCommand.DefendHere, at + 7.5f * Vector3.UnitZ, null);
        Loop.StepFor(6f);
        // Three metres in five seconds leave room for a change of place, but not for running to
        // the taken cover and back, which would add up quickly.
        Assert.InRange(Walked(wren), 0f, 3f);
    }

    [Fact]
    public void Who_needs_rounds_goes_down_to_the_crate_below_him()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (deck, wren) = (TrickYard.Deck(), CompanionAI.All[0]);
        new SceneObject("Crate") { Transform = { Position = deck with { Y = 0f } } }.Add<AmmoCrate>();
        Assert.True(wren.Walk.PutAt(deck));
        // He is told to hold before his rounds are taken away. Fetching new ones has to go before
        // this order.
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.Hold, default, null);
        var gun = wren.Current!;
        gun.SetAmmo(0, 0);
        Assert.True(TrickYard.Until(() => !gun.IsTotallyEmpty, 20f), $"{wren} at {wren.Transform.Position:0.0}");
        // The crate stands right below the deck, so the flat distance was nil from the start. His
        // height shows that he went down to it and did not reach through the floor.
        Assert.InRange(wren.Transform.Position.Y, -0.5f, 0.5f);
    }

    /// <summary>It stands farther from his leader than he goes for anything else. He ran to and fro half-way, and never fired again in that wave.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_needs_rounds_gets_them_from_a_crate_far_from_his_leader(bool inFight)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        new SceneObject("Crate") { Transform = { Position = new Vector3(-30f, 0f, 0f) } }.Add<AmmoCrate>();
        // The enemy is switched off, so he is there to be seen but does nothing. The second row
        // shows that a fight in progress does not keep the companion from going.
        if (inFight) TrickYard.Meet(EnemyRole.Standard, ahead: 25f).Enabled = false;
        var gun = wren.Current!;
        gun.SetAmmo(0, 0);
        Assert.True(TrickYard.Until(() => !gun.IsTotallyEmpty, 20f), $"{wren} at {wren.Transform.Position:0.0}");
        // Getting the rounds 30 m away is half of it. Within ten more seconds he has to be back
        // inside combatLeash, so the long way out may not become his new place.
        Assert.True(TrickYard.Until(() => Vector3.Distance(wren.Transform.Position, PlayerCombat.Local!.Transform.Position) < wren.Def.combatLeash, 10f), $"{wren}");
    }

    /// <summary>He makes room for his leader, and is already as far off as he gets.</summary>
    [Fact]
    public void Who_has_no_more_room_beside_his_leader_goes_for_rounds_all_the_same()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Nightweir");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var (wren, player) = (CompanionAI.All[0], PlayerCombat.Local!);
        player.motor!.Teleport(new Vector3(41.4f, 0f, -25f), 0f);
        // He is put 0.86 m from his leader, closer than he likes to stand, so making room and
        // fetching rounds both want to move him.
        Assert.True(wren.Walk.PutAt(new Vector3(40.54f, 0f, -25f)));
        new SceneObject("Crate") { Transform = { Position = new Vector3(40.5f, 0f, -15f) } }.Add<AmmoCrate>();
        var gun = wren.Current!;
        gun.SetAmmo(0, 0);
        Assert.True(TrickYard.Until(() => !gun.IsTotallyEmpty, 10f), $"{wren} at {wren.Transform.Position:0.0}");
    }

    /// <summary>For his leader's shots, or out of a blast to come.</summary>
    [Fact]
    public void Who_steps_aside_on_his_way_to_a_crate_gets_his_rounds_all_the_same()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        new SceneObject("Crate") { Transform = { Position = new Vector3(0f, 0f, 25f) } }.Add<AmmoCrate>();
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.Hold, default, null);
        var gun = wren.Current!;
        gun.SetAmmo(0, 0);
        Loop.StepFor(1.5f);
        // He has to be on his way already, otherwise the step aside would interrupt nothing.
        Assert.Equal(CompanionGoal.Resupply, wren.Goal);
        // Two metres to the side at running speed, for 1.5 s. The step takes the place of his way
        // to the crate, and he has to take that up again by himself when it is over.
        wren.StepAside(wren.Transform.Position + Vector3.UnitX * 2f, wren.Def.runSpeed, 1.5f);
        Assert.True(TrickYard.Until(() => !gun.IsTotallyEmpty, 20f), $"{wren} at {wren.Transform.Position:0.0}");
    }

    /// <summary>On whatever side of him he would kneel.</summary>
    [Theory]
    [InlineData(0.9f, 0f)]
    [InlineData(-0.9f, 0f)]
    [InlineData(0f, 0.9f)]
    [InlineData(0f, -0.9f)]
    public void Who_stands_below_his_fallen_leader_climbs_up_to_him_at_once(float x, float z)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (deck, player, wren) = (TrickYard.Deck(), PlayerCombat.Local!, CompanionAI.All[0]);
        player.motor!.Teleport(deck + 0.05f * Vector3.UnitY, 0f);
        Loop.StepFor(0.5f);
        // On the floor under the deck, 0.9 m to one side of the fallen leader as seen from above.
        // Depending on the row, the edge he has to climb lies nearer or farther.
        Assert.True(wren.Walk.PutAt(new Vector3(x, 0f, deck.Z + z)));
        // His invulnerability has to go first, or the damage below would not bring him down and
        // nobody would have a reason to climb.
        player.health!.Invulnerable.Release(player);
        player.health.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Assert.True(TrickYard.Until(() => wren.IsReviving, 8f), $"{wren} at {wren.Transform.Position:0.0}");
        Assert.Equal(0, wren.Warps);
        Assert.Empty(Errors);
    }

    /// <summary>From a gantry to the one beside it, and at a wall whose other side is nearer to him than this one.</summary>
    [Theory]
    [InlineData("Kilnscar", -34.8f, 6.7f, -19.4f, -38.5f, 8f, -21.2f)]
    [InlineData("Rimeyard", -2f, 0f, 12.9f, -2.6f, 1.5f, 9.5f)]
    public void Who_defends_a_place_does_not_go_around_the_houses_for_it(string map, float x, float y, float z, float toX, float toY, float toZ)
    {
        var (player, wren) = Match(map, CompanionKind.Wren);
        var (stands, way) = (new Vector3(x, y, z), new NavigationPath());
        player.motor!.Teleport(stands, 0f);
        CompanionCommandBus.Raise(player, CompanionCommand.DefendHere, new Vector3(toX, toY, toZ), null);
        Loop.StepFor(0.1f);
        // What is measured is the way from the leader to the chosen post, not the straight line.
        // In the Kilnscar row the place pointed at is about 4.3 m off and in Rimeyard about 3.8 m,
        // so 20 m allows a detour but not a walk around a building.
        Assert.True(Navigation.FindPath(stands, wren.PostShown, way));
        Assert.InRange(way.Length, 0f, 20f);
    }

    /// <summary>Also when somebody else would be the better target.</summary>
    [Fact]
    public void He_shoots_whom_he_is_told_to()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        // About 9.5 m away, against 15.1 m for the other one. Left to himself the companion has a
        // reason to prefer this one, which gives the order something to overrule.
        var near = Enemy(Yard + new Vector3(9f, 0f, 3f));
        var far = Enemy(Yard + new Vector3(15f, 0f, -2f));
        Loop.StepFor(1f);
        CompanionCommandBus.Raise(player, CompanionCommand.FocusTarget, default, far.Combatant);
        Loop.StepFor(1f);
        // Focus is whom he was told to shoot at, Target whom he actually aims at. Both have to be
        // the far one, as the first alone would only show that the order arrived.
        Assert.Equal((far, far), (wren.Focus, wren.Target));
        Assert.NotEqual(near, wren.Target);
    }

    /// <summary>The one before him fights on.</summary>
    [Fact]
    public void He_turns_round_for_whom_he_is_told_to_shoot_at()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        Loop.StepFor(2f);
        // Once ahead and once behind. The first enemy is not removed, so in the second round he
        // still stands in front, and the companion has to turn his back on him.
        foreach (var ahead in (float[])[14f, -14f])
        {
            var enemy = TrickYard.Meet(EnemyRole.Standard, ahead);
            // Nobody may die while time runs: with the first one dead, the turn in the second
            // round would be no choice any more.
            enemy.Health!.Invulnerable.Hold(enemy);
            CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.FocusTarget, default, enemy.Combatant);
            Loop.StepFor(2f);
            Assert.Equal(enemy, CompanionAI.All[0].Target);
        }
    }

    /// <summary>He would stand before the others with his gun down for as long as that one lives.</summary>
    [Fact]
    public void Whom_he_is_told_to_shoot_at_too_far_off_keeps_him_from_nobody_else()
    {
        GameSession.SquadInstead = [CompanionKind.Shield];
        TrickYard.Enter();
        Loop.StepFor(2f);
        var (player, rook) = (PlayerCombat.Local!, CompanionAI.All[0]);
        var (near, far) = (TrickYard.Meet(EnemyRole.Standard, 14f), TrickYard.Meet(EnemyRole.Standard, 42f, aside: 3f));
        near.Health!.Invulnerable.Hold(near);
        Loop.StepFor(1f);
        CompanionCommandBus.Raise(player, CompanionCommand.FocusTarget, default, far.Combatant);
        Loop.StepFor(2f);
        // The order stays in force although he cannot follow it yet: Focus holds the one at 42 m,
        // while Target falls back to the one at 14 m.
        Assert.Equal((far, near), (rook.Focus, rook.Target));
        near.NetworkObject!.Despawn();
        Loop.StepFor(1f);
        // With the near one gone he takes up the order again without being told twice, though the
        // distance has not been changed here.
        Assert.Equal(far, rook.Target);
    }

    /// <summary>Of the first, only the shield shows; the second stands too far off, and on the other side.</summary>
    [Theory]
    [InlineData(EnemyRole.Bastion, 10f)]
    [InlineData(EnemyRole.Standard, -42f)]
    public void Whom_he_only_sees_keeps_him_from_nobody_else(EnemyRole role, float ahead)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        TrickYard.Wall(9f, height: 0.5f);
        var player = PlayerCombat.Local!;
        // He turns round for whoever hits his leader.
        player.health!.Invulnerable.Release(player);
        // The player can be hit, which the companion reacts to, but loses a thousandth of what he
        // would. A hit of 100 takes 0.1, so he lasts through the waits below.
        player.health.IncomingScale.Hold(player, 0.001f);
        // This first enemy cannot be hurt, so he stays in the fight and could hold the companion's
        // attention for good.
        TrickYard.Meet(role, ahead).Health!.Invulnerable.Hold(player);
        // The second enemy comes when the companion has already settled on the first. Meeting both
        // at once would not show that he lets go of a target he has.
        Assert.True(TrickYard.Until(static () => CompanionAI.All[0].Target is not null, 15f));
        var soldier = TrickYard.Meet(EnemyRole.Standard, 14f, aside: 6f);
        // A loss of health is asked for, not just a change of target: he must have fired at the
        // soldier and hit.
        Assert.True(TrickYard.Until(() => soldier.Health!.Fraction < 1f, 15f));
    }

    [Fact]
    public void Of_a_heavy_who_turns_his_back_behind_a_wall_he_hits_the_head()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        TrickYard.Wall(11f, height: 1.45f);
        var heavy = TrickYard.Meet(EnemyRole.Heavy, 12f);
        heavy.Enabled = false;
        // Looks along +Z like the player, so the heavy turns his back to both. With the wall 1.45
        // m high before him, just what is above that can be hit.
        heavy.Transform.Rotation = Quaternion.Identity;
        // Hold keeps the companion from walking to a place from which he would see more than the
        // head. The order to shoot comes second and does not end it.
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.Hold, default, null);
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.FocusTarget, default, heavy.Combatant);
        Assert.True(TrickYard.Until(() => heavy.Health!.Fraction < 1f, 10f));
    }

    /// <summary>Until he thinks again he would turn to where he looks when there is nobody, and back.</summary>
    [Fact]
    public void He_keeps_looking_where_his_target_has_ducked_away()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        Loop.StepFor(2f);
        var (wren, enemy) = (CompanionAI.All[0], TrickYard.Meet(EnemyRole.Standard, 16f));
        enemy.Enabled = false;
        enemy.Health!.Invulnerable.Hold(enemy);
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.FocusTarget, default, enemy.Combatant);
        for (var times = 0; times < 8; times++)
        {
            // The wall of the round before is gone by now, and in 1.5 s he has to have found his
            // target again before it disappears once more.
            Loop.StepFor(1.5f);
            Assert.Equal(enemy, wren.Target);
            var way = (enemy.Transform.Position - wren.Transform.Position).Flat().Direction();
            // The wall appears 1.5 m before the enemy, square to the line between the two, and at
            // 6 by 8 m it hides him completely.
            var wall = new SceneObject("Wall") { Transform = { Position = enemy.Transform.Position - way * 1.5f, Rotation = Look.Along(way) } };
            wall.Add<BoxCollider>(static box => box.Size = new Vector3(6f, 8f, 0.2f));
            // Twelve frames make 0.2 s, the short time between two of his decisions. The angle is
            // checked in each of them, as a turn away and back would be missed by a look at the
            // end.
            for (var frame = 0; frame < 12; frame++)
            {
                Loop.Step(1f / 60f);
                Assert.InRange(Look.Angle(wren.Transform.Forward, (enemy.Transform.Position - wren.Transform.Position).Flat()), 0f, 12f);
            }

            wall.DestroyNow();
        }
    }

    /// <summary>One is enough to help somebody up.</summary>
    [Fact]
    public void Who_only_guards_a_comrade_comes_when_he_is_called()
    {
        var (player, _) = Match(CompanionKind.Wren, CompanionKind.Marksman, CompanionKind.Engineer);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        CompanionCommandBus.Raise(player, CompanionCommand.Hold, default, null);
        // The leader goes 22 m away while the two hold their places, so later a call for
        // regrouping and the help for their comrade lead in different directions.
        player.motor.Teleport(Yard + new Vector3(22f, 0f, 0f), 270f);
        Down(CompanionAI.All[2].Health);
        Loop.StepFor(1f);
        // Take(2) leaves out the one who is down. Both others have the same goal at first, one to
        // help and one to guard him.
        Assert.All(CompanionAI.All.Take(2), static one => Assert.Equal(CompanionGoal.Revive, one.Goal));
        CompanionCommandBus.Raise(player, CompanionCommand.Regroup, default, null);
        Loop.StepFor(0.5f);
        // Just one of the two obeys the call, and it does not matter which. Order sorts the goals
        // by their enum value, so the expected list holds for either case.
        Assert.Equal([CompanionGoal.Revive, CompanionGoal.Regroup], CompanionAI.All.Take(2).Select(static one => one.Goal).Order());
    }

    [Fact]
    public void Who_was_down_when_the_others_were_called_does_not_go_back_to_an_old_post()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        CompanionCommandBus.Raise(player, CompanionCommand.Hold, default, null);
        Down(wren.Health);
        // He lies on the ground as this order comes. If those who are down were passed over, the
        // Hold from before would still be his when he gets up.
        CompanionCommandBus.Raise(player, CompanionCommand.Follow, default, null);
        wren.Health.Revive(1f);
        Loop.StepFor(0.2f);
        Assert.Equal(CompanionCommand.Follow, wren.StandingOrder);
    }

    /// <summary>A little beside a man is as good as at him, and nobody obeys when nobody stands.</summary>
    [Fact]
    public void What_the_player_reads_of_his_order_is_what_comes_of_it()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(1f);
        var enemy = Enemy(Yard + new Vector3(15f, 0f, 0f));
        var read = new List<string>();
        player.Toast.Listen(player, read.Add);
        // The enemy is exactly at 90 degrees, so the player aims 4 degrees beside him. At 15 m
        // that is about one metre.
        player.motor.SetLook(94f, 0f);
        Press(GameSettings.KeyFor("CmdFocus", ""), after: 0.5f);
        // Single also fails on two messages, so the player reads one line per order, and it names
        // what the companion really does: his Focus is the enemy.
        Assert.Equal((enemy, "Order: FOCUS TARGET"), (wren.Focus, Assert.Single(read)));

        // Once he is up again he comes along, whatever he was told as he lay there.
        Down(wren.Health);
        Loop.StepFor(0.2f);
        read.Clear();
        // Four different orders to somebody who is down. Whichever was pressed, the one line to be
        // read is that he will follow.
        foreach (var order in (ReadOnlySpan<string>)["CmdHold", "CmdDefend", "CmdFocus", "CmdFollow"]) Press(GameSettings.KeyFor(order, ""), after: 0.2f);
        Assert.Equal(["SQUAD: FOLLOW"], read);

        wren.Health.Kill(default);
        Loop.StepFor(0.2f);
        read.Clear();
        Press("key/x", after: 0.2f);
        // With the last companion dead nobody is there to hold, so the message may not claim it.
        // What else may be read is left open.
        Assert.DoesNotContain("SQUAD: HOLD", read);
    }

    /// <summary>That his rounds ran low just before, for which he has no words, keeps him from saying so no longer than a quarter of a minute.</summary>
    [Fact]
    public void Whose_guns_are_empty_soon_says_so()
    {
        GameSettings.SetSubtitles(true);
        var (_, dunlin) = Match(CompanionKind.Engineer);
        // Five rounds and none in reserve: this is the low state that comes before the empty one.
        // Two seconds are enough for him to notice it.
        dunlin.Primary!.SetAmmo(5, 0);
        Loop.StepFor(2f, 1f / 30f);
        // The condition has a side effect on purpose: it empties both guns again at each look, so
        // neither a reload nor a change to the sidearm can put an end to the emergency before he
        // has spoken.
        Assert.True(TrickYard.Until(() =>
        {
            dunlin.Primary.SetAmmo(0, 0);
            dunlin.Sidearm!.SetAmmo(0, 0);
            return Subtitles.Shown.Contains("Gun's dry!");
        }, 15f));
    }

    /// <summary>Up close all of it would hit the shield: he goes back until he sees the shins.</summary>
    [Fact]
    public void A_riot_shield_does_not_help_for_long()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        player.health!.IncomingScale.Hold(player, 0.02f);
        wren.ServerSetUpgradeTier(2);
        Loop.StepFor(3f);
        // Ground is looked for within 3 m of a point 4 m in front of Wren. The bearer therefore
        // starts up close, facing him, where the shield covers most.
        Navigation.Sample(wren.Transform.Position + wren.Transform.Forward * 4f, 3f, out var close);
        var bearer = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Bastion), close, Look.Along(wren.Transform.Position - close), EnemyScaling.Default, EnemyVariant.None)!;
        var seconds = 0f;
        // Counts in steps of half a second and gives up after 60. That is beyond the limit of 25
        // below, so a failure shows how long it really took, up to a minute.
        for (; seconds < 60f && !bearer.IsDead; seconds += 0.5f) Loop.StepFor(0.5f);
        // The lower limit matters too: a bearer who falls within the first second would mean that
        // the shield stops nothing.
        Assert.InRange(seconds, 1f, 25f);
    }

    [Fact]
    public void Whoever_is_down_is_helped_up_and_the_dead_come_back_after_the_wave()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        Down(player.health!);
        Loop.StepFor(12f);
        Assert.True(player.health!.IsAlive);
        // The tally shows that a companion got him up, and that it was counted once.
        Assert.Equal(1, SquadTally.CompanionRevives);

        Down(wren.Health);
        Loop.StepFor(0.5f);
        Assert.True(wren.Health.IsDowned);
        wren.Health.Kill(default);
        // Together with the two waits below this makes ten seconds after his death. The middle one
        // uses steps of 0.003 s, more than 300 of them, so the first moments of the new body also
        // run at a very high frame rate.
        Loop.StepFor(7.5f);
        // A fast screen shows the very beginning of his new body.
        Loop.StepFor(1f, 0.003f);
        Loop.StepFor(1.5f);
        Assert.True(wren.Health.IsAlive);
        Assert.InRange(Vector3.Distance(player.Transform.Position, wren.Transform.Position), 0f, 12f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_player_who_throws_something_goes_on_helping()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        Down(wren.Health);
        // One metre to the side of the fallen, looking along +X straight at him, which brings him
        // into focus without any aiming.
        player.motor.Teleport(wren.Transform.Position - Vector3.UnitX, 90f);
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(1f);
        var (gear, helped) = (player.Object.Get<PlayerEquipment>()!, wren.Downable.ReviveProgress);
        Assert.True(helped > 0.1f);
        var frags = gear.Frags;
        Press("key/g", held: 0.3f);
        // The throw took place, as one grenade is missing, and the help went on: its progress is
        // beyond what it was before the key. Had the throw broken it off, it would have started
        // again from nothing.
        Assert.Equal((frags - 1, true), (gear.Frags, wren.Downable.ReviveProgress > helped));
    }

    /// <summary>Whoever ducks sees the feet of the fallen from where his hands don't reach him.</summary>
    [Fact]
    public void A_player_is_offered_to_help_as_far_as_he_can_and_may_then_move_a_little()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Assert.True(wren.Walk.PutAt(PortStreet.Place + Look.Yaw(PortStreet.Yaw).Forward() * 3f));
        wren.Health.LieDown();
        Loop.StepFor(1.5f);
        (wren.Enabled, wren.Object.Get<NavigationAgent>()!.Enabled) = (false, false);
        var foot = wren.Transform.FindDeep("ShinHitR")!.Object.Get<Collider>()!;
        // From the body to its right foot. Below he is placed against this direction from the
        // player, so that his feet point at the player and are the part that is nearest.
        var way = (foot.Bounds.Center - wren.Transform.Position).Flat().Direction();
        InputDevices.Tap("key/c");
        Loop.StepFor(0.5f);
        InputDevices.Feed("key/f", 1f);
        // The order of the distances matters. At 2.8 m help can't begin, at 2.5 m it does, at 2.9
        // m it goes on although that is farther than the first, and at 3.2 m it ends. Starting
        // needs a shorter reach than carrying on, so a small movement does not break it off.
        foreach (var (away, reaches) in (ReadOnlySpan<(float, bool)>)[(2.8f, false), (2.5f, true), (2.9f, true), (3.2f, false)])
        {
            wren.Transform.Position = player.Transform.Position - way * away;
            // The foot follows the moved body, so time has to run before its bounds are read for
            // the aim.
            Loop.StepFor(0.1f);
            var look = (foot.Bounds.Center - player.rig!.AimOrigin).Direction();
            // The aim is set from the direction to the foot. The sign is turned because a positive
            // pitch looks down: a foot below the eye has a negative Y.
            player.motor.SetLook(Look.YawOf(look), -MathF.Asin(look.Y) * Maths.RadiansToDegrees);
            Loop.StepFor(0.3f);
            Assert.Equal((away, reaches, reaches), (away, player.FocusedInteractable is ReviveInteractable, wren.Downable.ReviveProgress > 0f));
        }
    }

    [Fact]
    public void A_player_whose_view_passes_a_crate_goes_on_helping()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        Down(wren.Health);
        player.motor.Teleport(wren.Transform.Position - Vector3.UnitX, 90f);
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(1f);
        var helped = wren.Downable.ReviveProgress;
        Assert.True(helped > 0.1f);
        var crate = new SceneObject("Crate");
        crate.Transform.Position = player.Transform.Position + player.Transform.Forward * 1.5f;
        // The box is 2 m high with its middle at 1 m, so it stands on the ground and covers the
        // whole view ahead.
        crate.Add<BoxCollider>(static box => (box.Center, box.Size) = (new Vector3(0f, 1f, 0f), new Vector3(0.6f, 2f, 0.6f)));
        crate.Add<AmmoCrate>();
        Loop.StepFor(0.5f);
        // The crate now has something to offer under the same key. Whoever has already begun to
        // help must stay with it.
        Assert.True(wren.Downable.ReviveProgress > helped);
    }

    /// <summary>However late in a wave he died.</summary>
    [Fact]
    public void Who_died_in_a_wave_is_back_as_soon_as_it_is_over()
    {
        var (_, wren) = Match(CompanionKind.Wren);
        var director = WaveDirector.I!;
        // Match has switched the director off, and here a real wave is needed, from its start to
        // its end.
        director.Enabled = true;
        while (director.Phase != WavePhase.Active) Loop.StepFor(0.5f);
        // Keeps the wave going although nobody is left to fight. Otherwise it could end in the
        // loop below, before the companion dies.
        director.GoesOn.Hold(this);
        while (director.EnemiesRemaining > 0)
        {
            Loop.StepFor(0.5f);
            // Goes over a copy, because a killed enemy leaves the list while the loop is still
            // running.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        wren.Health.Kill(default);
        Loop.StepFor(0.5f);
        Assert.True(wren.Health.IsDead);
        // The wave may end now. Wren died half a second ago, and within one second he has to be
        // back, with no waiting time counted from his death.
        director.GoesOn.Release(this);
        Loop.StepFor(1f);
        Assert.True(wren.Health.IsAlive);
    }

    /// <summary>With his back to a wall, most places behind his leader lie beyond it.</summary>
    [Fact]
    public void Who_comes_back_appears_on_his_leaders_side_of_a_wall_and_in_no_mine()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (wren, leader) = (CompanionAI.All[0], PlayerCombat.Local!.Transform.Position);
        var wall = new SceneObject("Wall") { Transform = { Position = leader - Vector3.UnitZ * 2f } };
        // An obstacle for the ways alone, 24 m wide and with its middle 2 m behind the leader.
        // What lies beyond it is close by in metres, but a long way to walk.
        wall.Add<NavigationObstacle>(static way => way.Size = new Vector3(24f, 3f, 1f));
        wren.Health.Kill(default);
        Loop.StepFor(0.5f);
        // Planted 3.5 m from the leader at a yaw of 260, which is to his left and slightly behind
        // him. That is still on his side of the wall, where a place to return to would be looked
        // for.
        var mine = leader + Look.Yaw(260f).Forward() * 3.5f;
        EnemyMine.Plant(null, mine, 0f);
        wren.Health.Revive(1f);
        var at = wren.Transform.Position;
        // Three things in one: he is on the leader's side of the wall, farther from the mine than
        // sets it off, and not right on top of the leader.
        Assert.True(at.Z > leader.Z - 1.6f && Maths.FlatDistance(at, mine) > EnemyMine.Trigger && Maths.FlatDistance(at, leader) > 2f, $"{at}");
        Assert.Empty(Errors);
    }

    /// <summary>Whichever way he looks there.</summary>
    /// <param name="join">They weren't there before, as when a partner has left.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Those_who_come_together_do_not_appear_in_a_leader_who_stands_in_a_corner(bool join)
    {
        var (player, _) = Match(CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman);
        for (var yaw = 0f; yaw < 360f; yaw += 45f)
        {
            player.motor!.Teleport(new Vector3(-9.1f, 0.05f, -20.9f), yaw);
            // A copy again, since a despawn takes the companion out of the list that is being
            // walked through.
            foreach (var one in CompanionAI.All.ToArray())
            {
                if (join) one.NetworkObject!.Despawn();
                else one.Health.Kill(default);
            }

            Loop.StepFor(0.2f, 1f / 30f);
            foreach (var one in CompanionAI.All) one.Health.Revive(1f);
            // Brings back those who were despawned, while the Revive in the line above is for
            // those who were killed. Both lines run in either case, so the two cases go through
            // the same checks.
            GameSession.I!.ServerEnsureCompanions(player);
            // In a corner there is little room, so the least distance is just 0.9 m. It is checked
            // at once, without letting time run, because after a few steps they would have walked
            // apart anyway.
            Assert.All(CompanionAI.All, one => Assert.True(Vector3.Distance(one.Transform.Position, player.Transform.Position) > 0.9f, $"{one.Def.displayName} in a player who looks to {yaw}"));
        }
    }

    /// <summary>The survivor needs him most.</summary>
    [Fact]
    public void Whose_leader_is_dead_goes_with_the_other_player()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        var mine = CompanionAI.All.Find(static one => one.Leader == PlayerCombat.Local)!;
        var guest = GameSession.I!.players.Find(static player => player != PlayerCombat.Local)!;
        // A player is moved by his own game, so this teleport runs on the partner's side.
        partner.Do(static () => PlayerCombat.Local!.motor!.Teleport(new Vector3(9f, 0.1f, 11f), 0f));
        Partner.Play(2f);
        PlayerCombat.Local!.motor!.Teleport(PortStreet.Place, 0f);
        Partner.Play(8f);
        PlayerCombat.Local.health!.Kill(default);
        Partner.Play(12f);
        Assert.InRange(Vector3.Distance(mine.Transform.Position, guest.Transform.Position), 0f, 13f);
        // He goes with the other player, but he is not given away: his leader stays the same,
        // which is what brings him back at the end.
        Assert.Same(PlayerCombat.Local, mine.Leader);

        // Nobody else is left to help him, however far it is.
        CompanionAI.For(guest)!.NetworkObject!.Despawn();
        Assert.True(mine.Walk.PutAt(PortStreet.Place));
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Yard + new Vector3(22f, 0f, 0f), 0f);
        Partner.Play(0.2f);
        // Makes sure that he starts far off, at least 42 m away, so that the help below can't come
        // from somebody who happened to be near.
        Assert.InRange(Vector3.Distance(mine.Transform.Position, guest.Transform.Position), 42f, 60f);
        Down(guest.health!);
        Partner.Play(24f);
        Assert.True(guest.health!.IsAlive, $"{mine}");

        // Both are back with the end of the wave, and he is at his leader's side again.
        WaveDirector.I.StartWave(1);
        mine.Health.Kill(default);
        Partner.Play(0.5f);
        // The wave is ended by hand. Both the host and his companion are dead at this point, and
        // its end has to bring back the two of them.
        WaveDirector.I.CompleteWave();
        Partner.Play(0.2f);
        Assert.True(mine.Health.IsAlive);
        Assert.InRange(Vector3.Distance(mine.Transform.Position, PlayerCombat.Local.Transform.Position), 0f, 8f);
    }

    /// <summary>To step aside from where the leader looks on the way to his enemy would lead into his shots.</summary>
    [Fact]
    public void Whoever_swings_around_finds_nobody_before_his_gun()
    {
        // Degrees. The leader swings 100 to one side, his companion stands 15 short of the enemy
        // on that side, and each frame of a thirtieth turns by 9, which is 270 degrees a second.
        const float turn = -100f, beside = 15f, step = 9f;
        var (player, one) = Match(CompanionKind.Shield);
        player.motor!.Teleport(Yard, 0f);
        Loop.StepFor(3f, 1f / 30f);
        var enemy = Enemy(Yard + Look.Yaw(turn).Forward() * 11f);
        enemy.Enabled = false;
        Loop.StepFor(1f, 1f / 30f);
        // Four metres out and 15 degrees beside the final line, so about one metre from it. The
        // swing passes right over him before it gets to the enemy.
        Assert.True(Navigation.Sample(Yard + Look.Yaw(turn + beside).Forward() * 4f, 0.5f, out var stand) && one.Walk.PutAt(stand));
        Loop.StepFor(0.1f, 1f / 30f);
        // The signed difference, here about -100, so that the turn goes the short way and passes
        // the companion.
        var (from, way) = (player.motor.Yaw, Maths.DeltaAngle(player.motor.Yaw, Look.YawOf(enemy.Transform.Position - player.Transform.Position)));
        for (var turned = step; turned < 400f; turned += step)
        {
            // Goes from the starting yaw to the enemy in equal parts and then stays there: after
            // 45 of 100 degrees the factor is 0.45, from 100 on it is 1.
            player.motor.SetLook(from + way * Math.Min(1f, turned / Math.Abs(way)), 0f);
            Loop.Step(1f / 30f);
            // While the leader is still turning, his view may cross the companion. From the frame
            // in which he faces the enemy, about the twelfth, no more delay is allowed.
            if (turned < Math.Abs(way)) continue;
            var (eye, chest) = (player.rig!.AimOrigin, one.Combatant.ChestPoint);
            // The length of the cross product with a direction is the distance of the chest from
            // the line of fire. Half a metre keeps the body out of it. The message turns the
            // degrees past the goal back into seconds: 27 of them are 3 frames, or 0.1 s.
            Assert.True(Vector3.Cross(chest - eye, player.rig.AimForward).Length() > 0.5f, $"before his gun {(turned - Math.Abs(way)) / step / 30f:0.0} s after he has turned");
        }
    }

    /// <summary>All the ways to him lie in his line of fire.</summary>
    [Fact]
    public void Who_is_ahead_of_a_leader_who_fires_comes_back_to_him()
    {
        var (player, wren) = Match("Emberloft", CompanionKind.Wren);
        player.motor!.Teleport(new Vector3(-17.1f, 4f, 21f), 90f);
        Loop.StepFor(0.2f, 1f / 30f);
        // Nearly 18 m from the leader and on the side to which he fires, so at the end he can't be
        // within 12 m unless he has come back.
        Assert.True(wren.Walk.PutAt(new Vector3(-1f, 2f, 14f)));
        for (var i = 0; i < 40; i++)
        {
            player.motor.SetLook(90f + 8f * MathF.Sin(i * 0.3f), 0f);
            // Raises the sound of a shot without firing one, so ammunition and hits play no part.
            // Forty rounds of 0.3 s make 12 s of steady fire, with the view swaying by up to 8
            // degrees.
            PlayerCombat.GunshotHeard.Raise(player);
            Loop.StepFor(0.3f, 1f / 30f);
        }

        Assert.InRange(Vector3.Distance(wren.Transform.Position, player.Transform.Position), 0f, 12f);
    }

    /// <summary>On a narrow roof, with his place on the other side of the line of fire; and beside something that hides his leader.</summary>
    [Theory]
    [InlineData("Redline", CompanionKind.Marksman, -18.5f, 7.23f, 38.6f, 10f, -16.2f, 7.2f, 43.6f)]
    [InlineData("Zirodidez", CompanionKind.Shield, 20f, 0.1f, 19f, 0f, 22.5f, 0f, 25.5f)]
    public void Who_has_made_room_for_shots_does_not_run_back_into_them(string map, CompanionKind kind, float x, float y, float z, float yaw, float mateX, float mateY, float mateZ)
    {
        var (player, mate) = Match(map, kind);
        player.motor!.Teleport(new Vector3(x, y, z), yaw);
        Loop.StepFor(1f, 1f / 30f);
        Assert.True(mate.Walk.PutAt(new Vector3(mateX, mateY, mateZ)));
        var (walked, last) = (0f, mate.Transform.Position);
        for (var i = 0; i < 40; i++)
        {
            player.motor.SetLook(yaw + 8f * MathF.Sin(i * 0.3f), 0f);
            PlayerCombat.GunshotHeard.Raise(player);
            Loop.StepFor(0.3f, 1f / 30f);
            // The way is added up, as the places at the start and at the end would not show how
            // often he ran across in between.
            walked += Vector3.Distance(last, mate.Transform.Position);
            last = mate.Transform.Position;
        }

        // In 12 s he may walk 12 m altogether. That covers making room once and settling, but not
        // crossing the line of fire again and again.
        Assert.InRange(walked, 0f, 12f);
    }

    /// <summary>On a narrow bridge, from one rim as from the other, the same friend stands in his line.</summary>
    [Fact]
    public void Whom_a_friend_keeps_from_firing_on_a_bridge_goes_after_his_leader()
    {
        var (player, wren) = Match("Kilnscar", CompanionKind.Wren, CompanionKind.Grenadier);
        player.motor!.Teleport(new Vector3(-7f, 5f, -5f), 90f);
        var enemy = Enemy(new Vector3(-3f, 5f, -12.5f));
        var friend = CompanionAI.All[1];
        (enemy.Enabled, friend.Enabled) = (false, false);
        Loop.StepFor(1f, 1f / 30f);
        // All three stand at Z -12.5: Wren at -31.6, the friend at -8 and the enemy at -3. The
        // friend is exactly between the other two, and being switched off he will not step aside.
        Assert.True(friend.Walk.PutAt(new Vector3(-8f, 5f, -12.5f)) && wren.Walk.PutAt(new Vector3(-31.6f, 7.3f, -12.5f)));
        Loop.StepFor(12f, 1f / 30f);
        // The leader is at X -7. To get into this range Wren has to give up the hopeless place
        // from which he can't fire and come about 20 m along the bridge.
        Assert.InRange(wren.Transform.Position.X, -12f, 0f);
    }

    /// <summary>Bullets pass friends, so only his own care keeps him from it.</summary>
    [Fact]
    public void He_never_fires_past_a_friend()
    {
        var (player, wren) = Match(CompanionKind.Wren);
        // The eye is noted before the player is moved in front of it, and stays the point from
        // which the three lines below start.
        var eye = wren.Eye;
        player.motor!.Teleport(wren.Transform.Position + wren.Transform.Forward * 4f, 0f);
        Loop.Step(1f / 60f);
        var way = (player.Object.Get<Combatant>()!.ChestPoint - eye).Direction();
        Assert.True(wren.FriendInLine(eye, way, 10f));
        // The friend stands 4 m ahead, so a line that ends after 3 m does not reach him. He
        // matters just when he is within the length asked for.
        Assert.False(wren.FriendInLine(eye, way, 3f));
        // Turned by 20 degrees, the line passes him by about 1.4 m at that distance.
        Assert.False(wren.FriendInLine(eye, Vector3.Transform(way, Look.Yaw(20f)), 10f));
    }

    [Fact]
    public void With_a_partner_each_brings_one_and_both_see_all()
    {
        GameSession.SquadInstead = null;
        using var partner = Coop.Match("Zirodidez", () =>
        {
            GameSession.SquadInstead = null;
            CompanionRoster.AssignSlot(0, CompanionKind.Harrier);
        });
        Coop.Uncover(partner);
        Partner.Play(1f);
        const string both = "Brant Rey";
        Assert.Equal(both, Squad());
        // The same function runs in the partner's game and reads the list there. The names are
        // sorted, so it does not matter in which order either side came to know them.
        Assert.Equal(both, partner.Get(Squad));
        partner.Do(() => InputDevices.Tap("key/x"));
        Partner.Play(1f);
        // The key was pressed on the partner's side, so it binds his companion alone. Sorted by
        // name the host's comes first and goes on following.
        Assert.Equal(["Follow", "Hold"], CompanionAI.All.OrderBy(one => one.Def.displayName, StringComparer.Ordinal).Select(one => one.StandingOrder.ToString()));

        static string Squad() => string.Join(' ', CompanionAI.All.Select(one => one.Def.displayName).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Who_hosts_alone_has_a_whole_squad_until_a_partner_comes_and_again_when_he_has_left()
    {
        GameSession.SquadInstead = null;
        Profile.AddXP(Profile.XpForRank(80));
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        NetSession.I!.LoadMatch("Zirodidez");
        Loop.StepFor(1f);
        Assert.Equal("Brant, Rook, Finch", Names());

        // The others leave, so the one who stays stands up in their place.
        CompanionAI.All[0].Health.Kill(default);
        // The third one gets armour and a gun of his own right before he is sent home. Both are
        // looked for again at the end, to see that they were kept for him.
        CompanionAI.All[2].Health.AddArmor(250f, 250f);
        CompanionAI.All[2].RunSaveArm(GameAssets.I!.Find("Longreach DMR"));
        using var partner = Coop.Guest(() => GameSession.SquadInstead = null);
        Partner.Play(3f);
        // Two of the same kind are there now, one for each player, and a number tells them apart.
        Assert.Equal("Brant, Brant 2", Names());
        Assert.All(CompanionAI.All, static one => Assert.True(one.Health.IsAlive));
        // The numbering belongs to each game: in the partner's list his own companion is the plain
        // Brant, while the host's has the 2. On the host it is the other way round.
        Assert.Equal(("Brant 2, Brant", "Brant"), partner.Get(() => (Names(), CompanionAI.All.Find(static one => one.LeaderClientId == Net.LocalClientId)!.Combatant.callsign)));

        // Whoever came with him stays until the wave is over, and not where only he wanted him.
        CompanionCommandBus.Raise(GameSession.I!.players[1], CompanionCommand.Hold, default, null);
        partner.Do(() => GameSession.I!.Leave());
        Partner.Play(1f);
        // After the partner has left, both follow the host. The Hold came from the one who is
        // gone, so it ends with him.
        Assert.All(CompanionAI.All, static one => Assert.Equal((PlayerCombat.Local, CompanionCommand.Follow), (one.Leader, one.StandingOrder)));
        Assert.Equal("Brant, Brant 2", Names());

        // Neither kit nor plates are sold for somebody who goes home.
        var kit = new SceneObject("Kits").Add<CompanionUpgradeStation>();
        // Two companions stand there, but the price is for a squad of one, since the second will
        // leave after the wave.
        Assert.Equal(CompanionUpgradeStation.PriceOf(1, squad: 1), kit.Cost(PlayerCombat.Local));
        kit.armorPlates = true;
        CompanionAI.All[0].Health.AddArmor(250f, 250f);
        // The host's own is fully armoured. The guest's companion still lacks plates, and were he
        // counted the station would not refuse.
        Assert.True(kit.ServerRefuses(PlayerCombat.Local));

        WaveDirector.I!.ServerSetBreak(0.1f);
        Partner.Play(4f);
        // The break has run out, so the wave in which both were allowed to stay is over and the
        // host has his own three again.
        Assert.Equal("Brant, Rook, Finch", Names());
        // He left with 250. The lower limit of 150 shows that this is what was kept for him, and
        // leaves some room for losses after the new wave has begun.
        Assert.InRange(CompanionAI.All[2].Health.Armor, 150f, 250f);
        // The host's own pistol would pay for none.
        Assert.Equal("Longreach DMR", CompanionAI.All[2].Primary?.data.displayName);
        Assert.Empty(Errors);

        static string Names() => string.Join(", ", CompanionAI.All.Select(static one => one.Combatant.callsign));
    }

    /// <summary>The partner has brought the same one along as is at home for him, and his own stays with the host.</summary>
    /// <param name="returns">He comes once more before the next wave.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Armour_is_kept_for_who_went_home_whoever_comes_in_his_place(bool returns)
    {
        GameSession.SquadInstead = null;
        Profile.AddXP(Profile.XpForRank(80));
        Coop.MatchAlone("Zirodidez");
        Loop.StepFor(1f);
        // A long break, so that no wave starts while the partner comes and goes.
        WaveDirector.I!.ServerSetBreak(60f);
        Rook().Health.AddArmor(250f, 250f);
        using var partner = Coop.Guest(static () =>
        {
            Profile.AddXP(Profile.XpForRank(80));
            CompanionRoster.AssignSlot(0, CompanionKind.Shield);
        });
        Partner.Play(3f);
        // The lookup by kind now finds the partner's Shield, so the host's own, who has the
        // armour, must have gone home. The tier set after this goes to the guest's one.
        Assert.NotEqual(PlayerCombat.Local, Rook().Leader);
        // The partner buys him all kits.
        Rook().ServerSetUpgradeTier(CompanionAI.MaxUpgradeTier);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        // In the second row the partner joins again and leaves again within the same break. What
        // was kept for the one at home must not be overwritten on the second occasion.
        if (returns)
        {
            Coop.Join(partner);
            Partner.Play(4f);
            partner.Do(static () => GameSession.I!.Leave());
            Partner.Play(1f);
        }

        WaveDirector.I.ServerSetBreak(0.1f);
        Partner.Play(4f);
        // Two in one place would both answer every order.
        Assert.Equal([0, 1, 2], CompanionAI.All.Select(static one => one.SquadSlot));
        Assert.InRange(Rook().Health.Armor, 150f, 250f);
        // The kits were bought for the partner's companion and left with him. Armour goes back to
        // its owner, the tier of a namesake does not.
        Assert.All(CompanionAI.All, static one => Assert.Equal(0, one.UpgradeTier));
        Assert.Empty(Errors);

        // Looked up anew at each use, because the one who is meant changes: the host's at first,
        // then the partner's, then the host's again.
        static CompanionAI Rook() => CompanionAI.All.Find(static one => one.kind == CompanionKind.Shield)!;
    }

    /// <summary>The player falls, and his companions get him up.</summary>
    private static bool IsHelped(PlayerCombat player)
    {
        // Armour goes first so that none of the damage is lost on it. The kind is Fall, so there
        // is no attacker whom the companions would have to deal with.
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        // False means that eight seconds have passed and he still isn't up. He is not put back on
        // his feet in that case, so a caller goes on with a fallen player.
        return TrickYard.Until(() => player.health.IsAlive, 8f);
    }

    /// <summary>
    /// With no kinds at all the array is empty, and SquadInstead stays as the caller has set it.
    /// </summary>
    private static (PlayerCombat Player, CompanionAI First) Match(params CompanionKind[] squad) => Match("Zirodidez", squad);

    private static (PlayerCombat Player, CompanionAI First) Match(string map, params CompanionKind[] squad)
    {
        // Has to come before the map is loaded, because the squad is put together from it there.
        // An empty list is not taken for "nobody", but for "as set before".
        if (squad.Length > 0) GameSession.SquadInstead = squad;
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f);
        // Waves would bring enemies into the measurements, so they are off. A test that needs them
        // switches the director on again.
        WaveDirector.I!.Enabled = false;
        // Needs at least one companion in the match, otherwise the index throws. Any others are
        // found in CompanionAI.All.
        return (PlayerCombat.Local!, CompanionAI.All[0]);
    }

    /// <summary>Metres in the next five seconds.</summary>
    private static float Walked(CompanionAI one)
    {
        var (walked, last) = (0f, one.Transform.Position);
        // Fifty looks, one every 0.1 s, and the distances between them are added up. Somebody who
        // goes a metre ahead and back has walked two, although he ends where he began. Turns
        // within a tenth of a second are cut short.
        for (var i = 0; i < 50; i++)
        {
            Loop.StepFor(0.1f);
            walked += Vector3.Distance(last, one.Transform.Position);
            last = one.Transform.Position;
        }

        return walked;
    }

    private static EnemyAI Enemy(Vector3 at)
    {
        // The height of the given place does not have to be right: the nearest ground within 5 m
        // is taken. The result is not checked.
        Navigation.Sample(at, 5f, out var ground);
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, ground, 270f);
        // He can be aimed at and hit for as long as a test lasts, so that whom a companion chooses
        // does not depend on who is already dead.
        enemy.Health!.Invulnerable.Hold(enemy);
        return enemy;
    }

    private static void Down(Health body)
    {
        // Two hits, each measured on the body itself. With 50 armour and a maximum of 100 the
        // first has 100 and the second 200, so it works for a player as for a companion with any
        // amount of armour.
        body.ApplyDamage(new DamageInfo { amount = body.Armor + 0.5f * body.max, attackerTeam = Team.Enemies });
        body.ApplyDamage(new DamageInfo { amount = 2f * body.max, attackerTeam = Team.Enemies });
    }
}

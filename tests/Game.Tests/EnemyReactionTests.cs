/*
 * Puts soldiers into small built scenes, or onto a map, and checks through their state what they
 * do about sight, cover, roofs, walls, grenades, flashes and wounds. Most of the tests enter
 * TrickYard, add box colliders, build the navigation, place the player and the enemy, and then
 * step the loop until a condition holds or its time runs out. The order matters: colliders have to
 * stand before Navigation.Build if ways are to take account of them. MeetBelowRoof, MeetInGap and
 * EnterWithTower set up the shared scenes, while Soldiers replaces whoever is on a map with a
 * known number of men.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>What soldiers do when something happens to them, on the first map.</summary>
public sealed class EnemyReactionTests : GameTest
{
    [Fact]
    public void Nobody_stands_about_and_whoever_does_is_found()
    {
        var watch = new IdleWatch();
        // The watch is asked once a second during the trial, and below by hand at the same pace.
        // Both halves are needed: an empty list alone would also come from a watch that finds
        // nothing, so a sleeper has to be found afterwards.
        Trial.Play("Zirodidez", 6, lastWave: 3, prepare: Tough, eachSecond: watch.Look);
        Assert.Empty(watch.Findings);

        var sleeper = Soldiers(1)[0];
        // With his component switched off he no longer acts, but he still stands there to be
        // looked at. In eight looks he has to be reported exactly once, as Assert.Single fails on
        // a second finding.
        sleeper.Enabled = false;
        for (var i = 0; i < 8; i++)
        {
            Loop.StepFor(1f, 1f / 30f);
            watch.Look();
        }

        Assert.Contains(sleeper.Archetype!.displayName, Assert.Single(watch.Findings));
    }

    /// <summary>His squad holds them all up, and a wall stands between him and the fight. Whoever then comes for him is his until he sees him.</summary>
    [Fact]
    public void Whoever_has_nobody_to_fight_is_sought_and_his_squad_lets_them_come()
    {
        TrickYard.Enter();
        var (player, director) = (PlayerCombat.Local!.Object.Get<Combatant>()!, WaveDirector.I!);
        director.Enabled = true;
        director.GoesOn.Hold(director);
        director.StartWave(8, new WaveDef { pushes = [new PushDef()] });
        TrickYard.Wall(2f, 3f);
        Loop.StepFor(6f);
        // The friend stands 20 m ahead and the soldier 32 m, so the friend is 12 m from him and
        // the player 32 m. That makes the friend his first target.
        var held = Friend(20f, isHuman: false);
        var soldier = TrickYard.Meet(EnemyRole.Standard, 32f, walks: true);
        Assert.True(TrickYard.Until(() => soldier is { SeesTarget: true } && soldier.Target == held, 2f));
        // The wounded are nearer, but don't come.
        foreach (var aside in (ReadOnlySpan<float>)[-2f, 2f]) TrickYard.Meet(EnemyRole.Standard, 10f, aside).Object.Get<Wounds>()!.GoDown(default, bleeds: 60f);
        Assert.False(soldier.IsLeftToPlayer);
        // Whoever joins now has missed nobody yet.
        var newcomer = Friend(-1f, isHuman: true);
        // A human has just joined a metre behind the player. For 1.5 s the soldier has to keep his
        // target, which shows that a newcomer doesn't count at once as somebody without a fight.
        // The newcomer is then removed, so that the player is the one left to be sought.
        Loop.StepFor(1.5f);
        Assert.Equal(held, soldier.Target);
        newcomer.Object.DestroyNow();
        Assert.True(TrickYard.Until(() => soldier.Target == player, 10f));
        Assert.True(soldier.IsLeftToPlayer);
        Assert.True(TrickYard.Until(() => Combatant.CanSee(player.EyePoint, soldier.Combatant!.ChestPoint), 15f));
        // No time passes after the line of sight is found, so the mark has to be gone by the very
        // step that opens the view.
        Assert.False(soldier.IsLeftToPlayer);
        Assert.Empty(Errors);

        Combatant Friend(float ahead, bool isHuman)
        {
            var friend = new SceneObject("Friend") { Transform = { Position = player.Transform.Position + new Vector3(0f, 0f, ahead) } };
            // The friend holds his own invulnerability. Otherwise he could be shot dead, and the
            // soldier would change his target for that reason instead of the one tested.
            friend.Add<Health>(static health => health.team = Team.Players).Invulnerable.Hold(friend);
            return friend.Add<Combatant>(body => body.isHuman = isHuman);
        }
    }

    /// <summary>A beam hangs before the player's eyes, below which soldiers see his chest from afar.</summary>
    [Theory]
    [InlineData(EnemyRole.Standard)]
    [InlineData(EnemyRole.Heavy)]
    public void Nobody_fires_for_long_at_somebody_who_sees_no_enemy(EnemyRole role)
    {
        TrickYard.Enter();
        // The beam is 2 m high around 2.47 m, so it covers heights from 1.47 to 3.47 m. A line
        // from a far soldier to the chest passes below it, while one between the player's eyes and
        // the soldier is cut.
        new SceneObject("Beam") { Transform = { Position = new Vector3(0f, 2.47f, 3f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(80f, 2f, 0.2f));
        var player = PlayerCombat.Local!.Object.Get<Combatant>()!;
        player.LastFoeTime = Clock.Time;
        var soldier = TrickYard.Meet(role, ahead: 13f, walks: true);
        FiresUnseenAndShowsUp(soldier, player, within: 12f);
    }

    /// <summary>A post stands before the player's eyes. The soldier sees his chest past it, and finds no way up to him.</summary>
    [Fact]
    public void Below_somebody_who_sees_no_enemy_and_cant_be_reached_a_soldier_still_steps_aside()
    {
        TrickYard.Enter();
        // The block's top is at 3 m, and the player is put 2 cm above it so that he doesn't start
        // inside it. The post covers heights from 4.2 to 6.2 m and is only 0.24 m wide, so a short
        // step to the side is enough to show up behind it.
        new SceneObject("Block") { Transform = { Position = new Vector3(0f, 1.5f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 3f, 2.6f));
        new SceneObject("Post") { Transform = { Position = new Vector3(0f, 5.2f, 1f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(0.24f, 2f, 0.1f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0f, 3.02f, 0f), 0f);
        Loop.StepFor(0.3f);
        var player = PlayerCombat.Local.Object.Get<Combatant>()!;
        // Here the player's last sight of a foe is set ten seconds back, while the beam test sets
        // it to the present. The soldier therefore starts with somebody who has already gone
        // without an enemy for a while.
        player.LastFoeTime = Clock.Time - 10f;
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, new Vector3(0f, 0f, 14f), 180f);
        FiresUnseenAndShowsUp(soldier, player, within: 40f);
    }

    [Fact]
    public void Whoever_runs_from_fire_gets_to_his_cover_and_later_goes_on_instead_of_back()
    {
        TrickYard.Enter();
        // The wall covers Z from 38.8 to 39.2, and the cover lies behind it at 39.9, facing the
        // player. The soldier starts at about 42, so he has to run towards the player to reach it.
        var wall = new SceneObject("Low wall") { Transform = { Position = new Vector3(9f, 0.5f, 39f) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 1f, 0.4f));
        var cover = new SceneObject("Cover") { Transform = { Position = new Vector3(9f, 0f, 39.9f) } };
        cover.Add<CoverPoint>(static point => point.coverDirection = -Vector3.UnitZ);
        var soldier = TrickYard.Meet(EnemyRole.Standard, ahead: 42f, walks: true);
        Assert.True(TrickYard.Until(() => soldier.SeesTarget, 1f));
        // A time that lies ahead keeps the span since the player's last foe below zero for ten
        // seconds, so that no rule about a player without enemies disturbs the run to the cover.
        soldier.Target!.LastFoeTime = Clock.Time + 10f;
        soldier.Suppress(0.7f);
        Assert.True(TrickYard.Until(() => Away() < 1f, 6f), $"turned round at {soldier.Transform.Position:0.0}");
        Assert.True(TrickYard.Until(() => Away() > 3f, 5f), "he stays there");
        // He is suppressed again once he is more than 3 m beyond the cover. After 0.8 s he must
        // still be that far away, so the old cover must not draw him back.
        soldier.Suppress(1f);
        Loop.StepFor(0.8f, 1f / 30f);
        Assert.True(Away() > 3f, $"back at {soldier.Transform.Position:0.0}");

        float Away() => Vector3.Distance(soldier.Transform.Position, cover.Transform.Position);
    }

    /// <summary>With no high place to command from, he comes as near as his pistol reaches. Just behind him lies a cover from where it doesn't.</summary>
    [Fact]
    public void Nobody_runs_to_and_fro_before_a_cover_that_is_too_far_from_the_enemy()
    {
        TrickYard.Enter();
        var wall = new SceneObject("Low wall") { Transform = { Position = new Vector3(3f, 0.5f, 23.6f) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 1f, 0.4f));
        var cover = new SceneObject("Cover") { Transform = { Position = new Vector3(3f, 0f, 24.5f) } };
        cover.Add<CoverPoint>(static point => point.coverDirection = -Vector3.UnitZ);
        var boss = TrickYard.Meet(EnemyRole.MortarCommander, ahead: 26f, walks: true);
        var (taken, had) = (0, false);
        for (var i = 0; i < 300; i++)
        {
            Loop.StepFor(0.1f, 1f / 30f);
            // This counts the moments at which a cover is taken, not the time spent in it. If five
            // looks find none, a cover, a cover, none and a cover, taken is 2. The old state must
            // be compared before the next line overwrites it.
            if (boss.Cover.Exists() && !had) taken++;
            had = boss.Cover.Exists();
        }

        // The 300 steps make 30 s. He has to end nearer than the cover's 24.5 m, so giving up the
        // cover by staying behind it doesn't pass either.
        Assert.InRange(Maths.FlatDistance(boss.Transform.Position, PlayerCombat.Local!.Transform.Position), 10f, 24.5f);
        Assert.True(taken < 4, $"took it {taken} times");
    }

    /// <summary>A player who only waits behind a container in the port, where many soldiers find him at the same corners.</summary>
    [Fact]
    public void Around_somebody_who_hides_nobody_freezes_in_the_open_or_stands_in_anothers_place()
    {
        // The dice are seeded before the map loads, so that whatever is drawn from them during
        // loading also repeats from run to run.
        Dice.Rules.Seed(24);
        Scenes.LoadNow("Zirodidez");
        WaveDirector.I!.startWave = 20;
        Loop.StepFor(0.3f, 1f / 30f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        player.motor!.Teleport(new Vector3(14f, 0f, -27f), 0f);
        // The first table tells since when two soldiers have stood within half a metre of each
        // other, the second where and since when one has stood in the open. The four values below
        // keep the longest span of both kinds and a description of who it was, taken at that
        // moment for the failure message.
        var sharedSince = new Dictionary<(EnemyAI, EnemyAI), float>();
        var stands = new Dictionary<EnemyAI, (Vector3 Place, float Since)>();
        var (shared, stood, pair, who) = (0f, 0f, "", "");
        while (Clock.Time < 120f)
        {
            Loop.StepFor(0.2f, 1f / 30f);
            foreach (var one in EnemyAI.Alive)
            {
                foreach (var other in EnemyAI.Alive)
                {
                    // Each pair is looked at once, with the lower id first. Without this a soldier
                    // would share a place with himself, and two keys would stand for the same
                    // pair.
                    if (other.ObjectId <= one.ObjectId) continue;
                    // Parting drops the entry, so the next meeting counts from zero. TryAdd starts
                    // the clock at the first close look and returns false later: a pair entered at
                    // 40.0 s and still close at 41.2 s has shared its place for 1.2 s.
                    if (Vector3.Distance(one.Transform.Position, other.Transform.Position) >= 0.5f) sharedSince.Remove((one, other));
                    else if (!sharedSince.TryAdd((one, other), Clock.Time) && Clock.Time - sharedSince[(one, other)] > shared)
                        (shared, pair) = (Clock.Time - sharedSince[(one, other)], $"{one.ServerStallDiag(null, null)} and {other.ServerStallDiag(null, null)}");
                }

                // Whoever is near enough to strike stays there, and so does an observer who calls shells.
                var inTheOpen = Vector3.Distance(one.Transform.Position, player.Transform.Position) > 3f && !one.IsBusy && one.SeesTarget && !one.Cover.Exists() && !one.IsProne && !one.Archetype!.Is(EnemyTraits.Lumbers);
                // The place and time start afresh when he isn't in the open, is seen for the first
                // time, or has moved more than half a metre from the noted place. Slow creeping
                // counts as moving once it adds up, because the noted place stays until then.
                if (!inTheOpen || !stands.TryGetValue(one, out var last) || Vector3.Distance(last.Place, one.Transform.Position) > 0.5f) stands[one] = (one.Transform.Position, Clock.Time);
                else if (Clock.Time - last.Since > stood) (stood, who) = (Clock.Time - last.Since, $"{one.ServerStallDiag(null, null)}");
            }
        }

        // With few soldiers left the two limits below would hold by themselves, so the run must
        // end with at least six.
        Assert.True(EnemyAI.Alive.Count > 5);
        Assert.True(shared < 3f, $"{pair} shared a place for {shared:0.0} s");
        Assert.True(stood < 20f, $"{who} stood in the open for {stood:0.0} s");
    }

    [Fact]
    public void Soldiers_from_one_gate_do_not_walk_in_single_file()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f, prepare: Tough);
        // Without the scripted hand nobody steers the player any more. Soldiers(0) then stops the
        // waves and clears the map, so that the trails hold nobody but the men spawned here.
        PlayerCombat.Local!.Object.Get<ScriptedPlayer>()!.Destroy();
        Soldiers(0);
        var gate = Scenes.FindAll<SpawnRegion>()[1].points[0].Position;
        var trails = new List<(EnemyAI Who, List<Vector3> Places)>();
        for (var i = 0; i < 120; i++)
        {
            // A soldier comes out at every fifteenth step, which is every 1.5 s. In 120 steps that
            // makes eight, and their places are noted every 0.1 s from then on.
            if (i % 15 == 0) trails.Add((EnemyPool.Spawn(EnemyRole.Standard, gate), []));
            Loop.StepFor(0.1f, 1f / 30f);
            foreach (var (who, places) in trails) places.Add(who.Transform.Position);
        }

        var first = trails[0].Places;
        // For each place of a later soldier this takes the distance to the nearest place where the
        // first one ever was, not to where he was at that moment. A man who follows in his steps
        // two seconds behind gives nearly 0, and one who walks a metre beside them gives about 1.
        var beside = trails.Skip(1).SelectMany(trail => trail.Places).Average(place => first.Min(step => Vector3.Distance(step, place)));
        Assert.True(beside > 0.6f, $"they keep {beside:0.0} m from the first one's steps");
    }

    [Theory]
    [InlineData(EnemyRole.Rusher)]
    [InlineData(EnemyRole.Bastion)]
    public void Whoever_comes_close_fires_from_afar_at_somebody_whom_no_way_leads_up_to(EnemyRole role)
    {
        EnterWithTower();
        var enemy = TrickYard.Meet(role, ahead: 14f, walks: true);
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0f, 4f, 0f), 0f);
        // The 25 s let him come as near as he can before the shooting is checked. A shot on the
        // way there doesn't count, because the last one must be less than 0.1 s old afterwards.
        Loop.StepFor(25f, 1f / 30f);
        Assert.True(TrickYard.Until(() => Clock.Time - enemy.LastShotTime < 0.1f, 5f), $"at {enemy.Transform.Position:0.0}");
    }

    [Fact]
    public void An_elite_soldier_does_not_stop_and_look_away_just_before_he_would_fight_somebody_up_there()
    {
        EnterWithTower();
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0f, 4f, 0f), 0f);
        // He starts 25 m off with his side to the player, and his aggression is set to 2 while the
        // rest of the scaling stays at its defaults. If he stopped on the way to look elsewhere,
        // his first shot would come after the ten seconds.
        var enemy = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), new Vector3(0f, 0f, 25f), Look.Yaw(90f), EnemyScaling.Default with { aggression = 2f }, EnemyVariant.None)!;
        Assert.True(TrickYard.Until(() => Clock.Time - enemy.LastShotTime < 0.1f, 10f), $"at {enemy.Transform.Position:0.0}");
    }

    /// <summary>A shot at his head would hit the wall.</summary>
    [Theory]
    [InlineData(EnemyRole.Marksman)]
    [InlineData(EnemyRole.Heavy)]
    public void Whoever_sees_only_the_crown_of_somebodys_head_goes_around_his_wall_instead_of_firing_at_it(EnemyRole role)
    {
        TrickYard.Enter();
        var body = PlayerCombat.Local!.Object.Get<Combatant>()!;
        // The wall ends 4 cm below the player's eyes. With eyes at 1.6 m it would reach 1.56 m: a
        // line to the eyes passes over it, but one to the point 10 cm lower, at 1.5 m, is stopped.
        // That lower point and the chest are what CanHit tests.
        var top = body.EyePoint.Y - 0.04f;
        var wall = new SceneObject("Wall") { Transform = { Position = body.Transform.Position + new Vector3(0f, 0.5f * top, 0.6f) } };
        wall.Add<BoxCollider>(box => box.Size = new Vector3(5f, top, 0.2f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var enemy = TrickYard.Meet(role, ahead: 12f, walks: true);
        // This makes sure of the setting itself: the enemy must see the eyes and have nothing to
        // hit. Otherwise the wait below could be over before he has taken a step.
        Assert.True(Combatant.CanSee(enemy.EyePoint, body.EyePoint) && !CanHit());
        enemy.ServerStallHunt(body);
        Assert.True(TrickYard.Until(CanHit, 20f), $"at {enemy.Transform.Position:0.0}");

        bool CanHit() => Combatant.CanSee(enemy.EyePoint, body.ChestPoint) || Combatant.CanSee(enemy.EyePoint, body.EyePoint - Vector3.UnitY * 0.1f);
    }

    /// <summary>
    /// The tower is 4 m high, and its callers put the player on top at that height. It stands
    /// before the navigation is built, so that ways lead round it and none leads up its sides.
    /// </summary>
    private static void EnterWithTower()
    {
        TrickYard.Enter();
        var tower = new SceneObject("Tower") { Transform = { Position = new Vector3(0f, 2f, 0f) } };
        tower.Add<BoxCollider>(box => box.Size = new Vector3(3f, 4f, 3f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
    }

    [Theory]
    //                                 one of the last
    [InlineData(EnemyRole.Standard, true,  45f)]
    [InlineData(EnemyRole.Rusher,   true,  45f)]
    [InlineData(EnemyRole.Heavy,    true,  45f)]
    [InlineData(EnemyRole.Standard, false, 45f)]
    // From the ground itself, nobody would show anywhere here.
    [InlineData(EnemyRole.Hornet,   true,  16f)]
    public void Whoever_is_sent_after_somebody_on_a_roof_comes_out_from_below_it(EnemyRole role, bool hunts, float reach)
    {
        // Those with hunts set are sent after the player. The others have to set out by
        // themselves, which is why they get up to 40 s to be more than 8 m from the middle, when
        // the roof reaches 6 m to each side. With a reach of 16 the ground is a square of 32 m.
        TrickYard.Enter();
        var enemy = MeetBelowRoof(role, reach);
        var body = PlayerCombat.Local!.Object.Get<Combatant>()!;
        if (hunts) enemy.ServerStallHunt(body);
        // He goes on when somebody else shows up meanwhile.
        else Assert.True(TrickYard.Until(() => enemy.Transform.Position.Flat().Length() > 8f, 40f), $"at {enemy.Transform.Position:0.0}");
        Assert.True(TrickYard.Until(() =>
        {
            // Renewing this at every check makes the player count as somebody who sees an enemy,
            // so the soldier isn't sent to him for want of one and has to find the view by
            // himself.
            if (!hunts) body.LastFoeTime = Clock.Time;
            return enemy.SeesTarget;
        }, hunts ? 40f : 12f), $"at {enemy.Transform.Position:0.0}");
    }

    /// <summary>The last of a wave are sent again every twenty seconds, and he needs longer.</summary>
    [Fact]
    public void Whoever_goes_round_to_see_somebody_on_a_roof_goes_on_when_he_is_sent_again()
    {
        TrickYard.Enter();
        var enemy = MeetBelowRoof(EnemyRole.Heavy);
        var body = PlayerCombat.Local!.Object.Get<Combatant>()!;
        enemy.ServerStallHunt(body);
        Assert.True(TrickYard.Until(() => enemy.GoesRound, 20f));
        // The goal is read once he has begun to go round. Being sent again must leave it as it is,
        // for a new goal at each call would start his long way over and over.
        var goal = enemy.Walk.Destination;
        enemy.ServerStallHunt(body);
        Loop.StepFor(0.5f);
        Assert.Equal(goal, enemy.Walk.Destination);
    }

    /// <summary>The player sees somebody else meanwhile, so nobody is sent after him.</summary>
    [Fact]
    public void Nobody_looks_for_long_below_the_roof_on_which_somebody_stands()
    {
        TrickYard.Enter();
        // The roof is 24 m wide here, so its edge is 12 m from the middle instead of 6. He has to
        // cover twice the distance before he can see anybody on it.
        var enemy = MeetBelowRoof(EnemyRole.Standard, wide: 24f);
        var body = PlayerCombat.Local!.Object.Get<Combatant>()!;
        Assert.True(TrickYard.Until(() =>
        {
            body.LastFoeTime = Clock.Time;
            return enemy.SeesTarget;
        }, 60f), $"at {enemy.Transform.Position:0.0}");
    }

    /// <summary>They would go to and fro there for ever.</summary>
    [Theory]
    [InlineData(EnemyRole.GunTrio)]
    [InlineData(EnemyRole.ShadowCell)]
    public void Three_who_keep_apart_come_out_from_below_the_roof_on_which_somebody_stands(EnemyRole role)
    {
        TrickYard.Enter();
        var first = MeetBelowRoof(role, wide: 24f);
        EnemyAI[] men = [first, EnemyPool.Spawn(role, new Vector3(-2f, 0f, 1f)), EnemyPool.Spawn(role, new Vector3(0f, 0f, -2f))];
        // The first man becomes the master of the other two before the team is formed. The slice
        // is a new array, but it holds the same men, so the calls reach those in men.
        foreach (var man in men[1..]) man.ServerSetBossMaster(first);
        BossTeam.Form(first);
        var found = new HashSet<EnemyAI>();
        Assert.True(TrickYard.Until(() =>
        {
            // Whoever has once seen the player stays in the set. The three may therefore come out
            // one after another and needn't see him at the same moment.
            found.UnionWith(men.Where(static man => man.SeesTarget));
            return found.Count == men.Length;
        }, 40f), string.Join(", ", men.Select(static man => $"{man.Transform.Position:0.0}")));
    }

    /// <summary>No way leads from there to the player, but it is as high. He took him for somebody to walk up to, went down again, and lost sight of him.</summary>
    [Fact]
    public void Whoever_has_gone_up_to_see_somebody_on_a_roof_stays_there()
    {
        TrickYard.Enter();
        // The wall cuts the yard at Z 18, and the navigation begins there, so no way leads to the
        // tower. The ramp is 10 m long and rises 3 m for every 9.5 m: its upper face starts near
        // the ground at Z 20.6 and ends at about 3 m near Z 30.2, where the gallery begins. The
        // gallery's top is at 3 m, as high as the tower, from where one looks over the wall of 4.2
        // m.
        new SceneObject("Tower") { Transform = { Position = new Vector3(0f, 1.5f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 3f, 3f));
        new SceneObject("Wall") { Transform = { Position = new Vector3(0f, 2.1f, 18f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(90f, 4.2f, 0.4f));
        new SceneObject("Gallery") { Transform = { Position = new Vector3(0f, 2.85f, 34f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(40f, 0.3f, 8f));
        new SceneObject("Ramp") { Transform = { Position = new Vector3(0f, 1.4f, 25.4f), Rotation = Look.Along(new Vector3(0f, 3f, 9.5f)) } }.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 0.2f, 10f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, 18f), new Vector3(45f, 9f, 45f)));
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0f, 3.02f, 0f), 0f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, new Vector3(4f, 0f, 20f), 180f);
        soldier.ServerStallHunt(PlayerCombat.Local.Object.Get<Combatant>());
        Assert.True(TrickYard.Until(() => soldier.SeesTarget, 60f), $"at {soldier.Transform.Position:0.0}");
        var seen = 0;
        for (var i = 0; i < 100; i++)
        {
            Loop.StepFor(0.2f, 1f / 30f);
            if (soldier.SeesTarget) seen++;
        }

        // The 100 looks cover 20 s after the first sight. Up to 19 may miss the player, but going
        // down the ramp and up again would cost more.
        Assert.True(seen > 80, $"{seen} at {soldier.Transform.Position:0.0}");
    }

    /// <summary>No way leads up there, either, but flames do. He kept as far off as from a roof.</summary>
    [Fact]
    public void Whoever_was_seen_on_a_roof_is_no_safer_on_a_crate_below_it()
    {
        TrickYard.Enter();
        // The crate has to stand before MeetBelowRoof, which builds the navigation. Its top is at
        // 1 m, and the player is later put 2 cm above it.
        new SceneObject("Crate") { Transform = { Position = new Vector3(0f, 0.5f, -16f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(4f, 1f, 4f));
        var enemy = MeetBelowRoof(EnemyRole.FlameJuggernaut);
        var player = PlayerCombat.Local!;
        enemy.ServerStallHunt(player.Object.Get<Combatant>());
        Assert.True(TrickYard.Until(() => enemy.GoesRound, 20f));
        Assert.True(TrickYard.Until(() => enemy.SeesTarget, 40f));
        // The player comes down only after the enemy has gone round and seen him on the roof. What
        // the enemy has learnt about keeping away there must not outlast the change of place.
        player.motor!.Teleport(new Vector3(0f, 1.02f, -16f), 0f);
        Assert.True(TrickYard.Until(() => Vector3.Distance(enemy.Transform.Position, player.Transform.Position) < 5f, 30f), $"at {enemy.Transform.Position:0.0}");
    }

    [Theory]
    //                               one of the last
    [InlineData(EnemyRole.Rusher, false)]
    [InlineData(EnemyRole.Hound,  true)]
    public void Whoever_has_found_somebody_on_a_roof_also_gets_to_him_when_he_has_come_down(EnemyRole role, bool hunts)
    {
        TrickYard.Enter();
        // One sees over the fence, but its only gap is in the south, between a wall and a screen.
        foreach (var (x, z, wide, deep, high) in new[]
        {
            (0f, 10f, 20f, 0.3f, 0.7f), (-10f, 0f, 0.3f, 20f, 0.7f), (10f, 0f, 0.3f, 20f, 0.7f), (-6f, -10f, 8f, 0.3f, 3f), (6f, -10f, 8f, 0.3f, 3f), (0f, -13f, 24f, 0.3f, 3f),
        })
            new SceneObject("Fence") { Transform = { Position = new Vector3(x, high * 0.5f, z) } }.Add<BoxCollider>(box => box.Size = new Vector3(wide, high, deep));
        // The fence must be up before this call builds the navigation. The two southern walls
        // cover X from -10 to -2 and from 2 to 10, which leaves a gap of 4 m, and the screen
        // stands 3 m beyond it. A way out or in has to bend round that screen.
        var enemy = MeetBelowRoof(role);
        var player = PlayerCombat.Local!;
        var body = player.Object.Get<Combatant>()!;
        Assert.True(TrickYard.Until(() => enemy.SeesTarget && enemy.Transform.Position.Flat().Length() > 12f, 40f), $"at {enemy.Transform.Position:0.0}");
        // The player lands on the ground in the middle of the fence. The enemy can look over the
        // low sides at him but has to walk through the southern gap to get within 4 m.
        player.motor!.Teleport(Vector3.Zero, 0f);
        if (hunts) enemy.ServerStallHunt(body);
        Assert.True(TrickYard.Until(() =>
        {
            if (!hunts) body.LastFoeTime = Clock.Time;
            return Vector3.Distance(enemy.Transform.Position, player.Transform.Position) < 4f;
        }, 15f), $"at {enemy.Transform.Position:0.0}");
    }

    /// <summary>From below a broad roof nobody sees him, and rock hides him from half of the places farther off. Whoever came back there for the view fired into it for ever.</summary>
    [Theory]
    [InlineData(EnemyRole.Heavy)]
    [InlineData(EnemyRole.SniperAce)]
    public void Who_has_fired_in_vain_at_somebody_on_a_roof_looks_for_another_place(EnemyRole role)
    {
        const float rim = 14f;
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        new SceneObject("Roof") { Transform = { Position = new Vector3(0f, 1.25f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(40f, 2.5f, 2f * rim));
        // The rock stands at Z 13 and covers X from -20 to 0. From (-4, 20) the line to the player
        // crosses Z 13 at X -2.6 and is stopped, but from (4, 20) it crosses at 2.6 and is clear.
        // The navigation's bounds reach 8 m to both sides, so either half can be chosen.
        new SceneObject("Rock") { Layer = GameLayers.Planted, Transform = { Position = new Vector3(-10f, 3f, rim - 1f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(20f, 6f, 0.4f));
        Navigation.Build(new Bounds(new Vector3(-8f, -1f, rim - 2f), new Vector3(8f, 9f, 30f)));
        player.motor!.Teleport(new Vector3(0f, 2.5f, 0f), 0f);
        player.health!.Invulnerable.Release(player);
        // Hits must get through for LastDamageTime to change, yet the player has to outlive a long
        // fire. A ten-thousandth of a hit of 15 is 0.0015. The steps work together: without the
        // release no damage counts, and without the scale he could die before the end.
        player.health.IncomingScale.Hold(this, 0.0001f);
        var enemy = EnemyPool.Spawn(role, new Vector3(0f, 0f, rim + 1f), 180f);
        enemy.ServerStallHunt(player.Object.Get<Combatant>(), storm: true);
        Assert.True(TrickYard.Until(() => player.health.LastDamageTime > 0f, 150f), $"at {enemy.Transform.Position:0.0}");
    }

    /// <summary>He can't be hit from right below, so they walk around him. Behind a wall they lost sight of him, came back, and went there again.</summary>
    [Theory]
    [InlineData(EnemyRole.MinigunBrute)]
    [InlineData(EnemyRole.SiegeShield)]
    public void Who_keeps_off_somebody_high_up_keeps_him_in_sight(EnemyRole role)
    {
        var enemy = MeetInGap(role, 5f);
        Loop.StepFor(5f, 1f / 30f);
        var hidden = 0;
        // After five seconds to settle, 120 looks cover a minute. At most two of them may find the
        // player out of sight, so walking off behind the wall and back again fails even if it
        // happens rarely.
        for (var i = 0; i < 120; i++)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            if (!enemy.SeesTarget) hidden++;
        }

        Assert.InRange(hidden, 0, 2);
    }

    /// <summary>Everywhere farther off walls hide him, so they stood right below him and did nothing.</summary>
    [Theory]
    [InlineData(EnemyRole.FlameJuggernaut)]
    [InlineData(EnemyRole.SiegeShield)]
    public void Nobody_high_up_is_safe_because_he_is_only_seen_through_a_gap(EnemyRole role)
    {
        var move = MeetInGap(role, 2.5f).Object.Get<BossMove>()!;
        // Whatever he does in the first 20 s isn't looked at. Afterwards his move must leave phase
        // 0 within 30 s, so a single move at the start isn't enough to pass.
        Loop.StepFor(20f, 1f / 30f);
        Assert.True(TrickYard.Until(() => move.Phase != 0, 30f), $"at {move.Transform.Position:0.0}");
    }

    /// <summary>The player stands on a tower behind a wall, the enemy before it.</summary>
    /// <param name="half">Metres from the middle of the gap in the wall to either side of it.</param>
    private static EnemyAI MeetInGap(EnemyRole role, float half)
    {
        TrickYard.Enter();
        new SceneObject("Tower") { Transform = { Position = new Vector3(0f, 1.5f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 3f, 2f));
        // Each wall is 16 m wide and its middle lies 8 m beyond the edge of the gap, so its inner
        // end is exactly at half. From Z 10 the player at the origin is seen through a gap at Z 5
        // as long as X stays below twice half: about 10 m for 5, and 5 m for 2.5.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            new SceneObject("Wall") { Transform = { Position = new Vector3(side * (half + 8f), 4f, 5f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(16f, 8f, 0.4f));
        // The ground begins at Z 5.5, just beyond the wall. No way leads through the gap, so the
        // enemy has to deal with the player from his own side.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, 5.5f), new Vector3(45f, 9f, 45f)));
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0f, 3f, 0f), 0f);
        return EnemyPool.Spawn(role, new Vector3(0f, 0f, 10f), 180f);
    }

    /// <summary>His way to a crate that stands at a wall ended behind it, and he went round there for ever: he is too near for his rounds, and too far away for a blow.</summary>
    [Fact]
    public void The_siege_shield_fires_at_whoever_stands_where_his_way_ends_behind_a_wall()
    {
        TrickYard.Enter();
        // The wall's near face is at Z 0.4, and the crate covers Z from -2.6 to 0.4, so they
        // touch. The crate's top at 0.7 m is above the navigation's upper bound of 0.6 m, so it
        // offers no ground of its own to walk to.
        new SceneObject("Wall") { Transform = { Position = new Vector3(0f, 2f, 0.5f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(14f, 4f, 0.2f));
        new SceneObject("Crate") { Transform = { Position = new Vector3(0f, 0.35f, -1.1f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 0.7f, 3f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 0.6f, 45f)));
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(0f, 0.72f, 0f), 0f);
        player.health!.Invulnerable.Release(player);
        player.health.IncomingScale.Hold(this, 0.0001f);
        var enemy = EnemyPool.Spawn(EnemyRole.SiegeShield, new Vector3(3f, 0f, -4.2f), 0f);
        // The first 45 s leave him time to reach the end of his way. The minute after that is
        // measured by sight, once a second, and circling behind the wall would hide the player in
        // more than ten of those looks.
        Loop.StepFor(45f, 1f / 30f);
        var hidden = 0;
        for (var i = 0; i < 60; i++)
        {
            Loop.StepFor(1f, 1f / 30f);
            if (!enemy.SeesTarget) hidden++;
        }

        Assert.InRange(hidden, 0, 10);
    }

    /// <summary>They see him through the wire, but neither flames nor blows get through.</summary>
    [Theory]
    [InlineData(EnemyRole.FlameJuggernaut)]
    [InlineData(EnemyRole.SiegeShield)]
    public void Whoever_has_to_get_at_somebody_in_a_cage_of_wire_finds_its_door(EnemyRole role)
    {
        const float north = 1f;
        TrickYard.Enter();
        var kit = new MapKit(new Palette(), seed: 1);
        // The cage covers X from -3 to 3 and Z from -4 to 1. The last argument of the southern
        // fence leaves its door open between X -1 and 1, on the side away from the enemy.
        kit.Fence((-3f, 3f), (north, north + 0.1f), 3f);
        kit.Fence((-3f, 3f), (-4f, -3.9f), 3f, (-1f, 1f));
        foreach (var x in (ReadOnlySpan<float>)[-3f, 3f]) kit.Fence((x, x + 0.1f), (-4f, north), 3f);
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var health = PlayerCombat.Local!.health!;
        PlayerCombat.Local.motor!.Teleport(new Vector3(0f, 0f, north - 0.5f), 0f);
        health.Invulnerable.Release(PlayerCombat.Local);
        health.IncomingScale.Hold(this, 0.0001f);
        var enemy = EnemyPool.Spawn(role, new Vector3(0f, 0f, north + 0.8f), 180f);
        Assert.True(TrickYard.Until(() => health.LastDamageTime > 0f, 20f), $"at {enemy.Transform.Position:0.0}");
        // The enemy starts 1.3 m from the player, but with the northern wire between them. Damage
        // alone would also come from a blow through the wire, so he must stand south of it when
        // the first damage is seen.
        Assert.True(enemy.Transform.Position.Z < north, $"from {enemy.Transform.Position:0.0}");
    }

    /// <summary>Nobody bumps into rock that stands out, but it stops shots. A bulwark goes no farther than he has to.</summary>
    /// <param name="high">Metres up, where no way leads: only who is to make an end of it goes on.</param>
    [Theory]
    [InlineData(EnemyRole.Standard, 0f)]
    [InlineData(EnemyRole.Heavy, 0f)]
    [InlineData(EnemyRole.Heavy, 2.5f)]
    public void Whose_shots_would_come_to_nothing_ends_up_beyond_what_stops_them(EnemyRole role, float high)
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        // The rock is 30 m wide and 4 m high, 8 m ahead of the player, and the enemy starts 3 m
        // behind it. Shots at the player from there end in the rock.
        var rock = new SceneObject("Rock") { Layer = GameLayers.Planted, Transform = { Position = player.Transform.Position + new Vector3(0f, 2f, 8f) } };
        rock.Add<BoxCollider>(box => box.Size = new Vector3(30f, 4f, 0.4f));
        // The navigation is built anew only when there is a crate for ways to lead round. On the
        // ground the yard's own is used.
        if (high > 0f)
        {
            new SceneObject("Crate") { Transform = { Position = new Vector3(0f, high * 0.5f, 0f) } }.Add<BoxCollider>(box => box.Size = new Vector3(2f, high, 2f));
            Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        }

        var enemy = TrickYard.Meet(role, ahead: 11f, walks: true);
        player.motor!.Teleport(new Vector3(0f, high, 0f), 0f);
        player.health!.Invulnerable.Release(player);
        player.health.IncomingScale.Hold(this, 0.0001f);
        if (high > 0f) enemy.ServerStallHunt(player.Object.Get<Combatant>(), storm: true);
        Assert.True(TrickYard.Until(() => player.health.LastDamageTime > 0f, 20f), $"at {enemy.Transform.Position:0.0}");
        // From right below he would see nobody.
        if (high > 0f || role != EnemyRole.Heavy) return;
        Loop.StepFor(8f, 1f / 30f);
        // The rock is 8 m away, so a smaller distance puts him on the player's side of it. The
        // lower limit holds him to a stop before he stands right in front of the player.
        Assert.InRange(Vector3.Distance(enemy.Transform.Position, player.Transform.Position), 2f, 8f);
    }

    /// <summary>The player stands up there, where no way leads.</summary>
    /// <param name="reach">Metres to each side for which there is ground.</param>
    private static EnemyAI MeetBelowRoof(EnemyRole role, float reach = 45f, float wide = 12f)
    {
        // The yard must have been entered and all colliders added before this is called, since the
        // navigation is built here. The roof covers heights from 3.3 to 3.7 m, and the player is
        // put at 3.72.
        var roof = new SceneObject("Roof") { Transform = { Position = new Vector3(0f, 3.5f, 0f) } };
        roof.Add<BoxCollider>(box => box.Size = new Vector3(wide, 0.4f, wide));
        Navigation.Build(new Bounds(new Vector3(-reach, -1f, -reach), new Vector3(reach, 9f, reach)));
        var enemy = TrickYard.Meet(role, ahead: 14f, walks: true);
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(0f, 3.72f, 0f), 0f);
        player.health!.Invulnerable.Hold(player);
        Assert.True(enemy.ServerPutAt(new Vector3(2f, 0f, 1f)));
        // Callers wait for SeesTarget as proof that he has come out. It may still be set from the
        // meeting 14 m away, so he has to lose sight first, or their waits would end at once.
        Assert.True(TrickYard.Until(() => !enemy.SeesTarget, 1f));
        return enemy;
    }

    [Fact]
    public void A_flash_stops_the_shooting_for_a_while()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f, prepare: Tough);
        PlayerCombat.Local!.Object.Get<ScriptedPlayer>()!.Destroy();
        var soldiers = Soldiers(6);
        Loop.StepFor(30f, 1f / 30f);
        // Somebody must have fired in the last four seconds. Otherwise the silence after the flash
        // would prove nothing.
        Assert.Contains(soldiers, one => Clock.Time - one.LastShotTime < 4f);

        var at = Clock.Time;
        foreach (var one in soldiers) one.ReactFlash(1f);
        Loop.StepFor(2.3f, 1f / 30f);
        // The shots are compared with the time of the flash, so 2.3 s without a new one are asked
        // of every soldier. Ten seconds later it is enough that one of them fires again.
        Assert.All(soldiers, one => Assert.True(one.LastShotTime <= at));
        Loop.StepFor(10f, 1f / 30f);
        Assert.Contains(soldiers, one => one.LastShotTime > at);
    }

    [Fact]
    public void Whoever_comes_out_of_cover_has_a_moment_before_the_next_shot()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f, prepare: Tough);
        var player = PlayerCombat.Local!;
        player.Object.Get<ScriptedPlayer>()!.Destroy();
        var soldier = Soldiers(1)[0];
        Assert.True(soldier.Object.Get<NavigationAgent>()!.Warp(player.Transform.Position + new Vector3(-4f, 0f, 0f)));
        // The loop ends early at a fresh shot and gives up after 6 s. The wall then comes down
        // between two who are already fighting, so the pause is not merely the time it takes to
        // notice somebody for the first time.
        for (var i = 0; i < 60 && Clock.Time - soldier.LastShotTime > 0.1f; i++) Loop.StepFor(0.1f, 1f / 30f);
        Assert.True(Clock.Time - soldier.LastShotTime <= 0.1f, "it fires at somebody who stands before it");

        var wall = new SceneObject("Wall");
        wall.Transform.Position = (player.Transform.Position + soldier.Transform.Position) / 2f;
        wall.Add<BoxCollider>(box => box.Size = new Vector3(0.1f, 6f, 8f));
        Loop.StepFor(0.4f, 1f / 30f);
        wall.DestroyNow();
        // Half a second after the view opens there must be no shot yet, but there must be one
        // within 4.5 s. The first limit alone would also pass for a soldier who had lost his
        // target for good.
        var seen = Clock.Time;
        Loop.StepFor(0.5f, 1f / 30f);
        Assert.True(soldier.LastShotTime < seen);
        Loop.StepFor(4f, 1f / 30f);
        Assert.True(soldier.LastShotTime > seen);
    }

    [Fact]
    public void A_shield_stops_some_of_a_blast_before_it_and_a_strong_one_lowers_it_for_a_moment()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f, prepare: Tough);
        var bearer = EnemyPool.Spawn(EnemyRole.Bastion, PlayerCombat.Local!.Transform.Position + Vector3.UnitX * 4f);
        Loop.StepFor(1f, 1f / 30f);
        var (place, ahead) = (bearer.Transform.Position, bearer.Transform.Forward);
        // A scale of 0.45 turns a blast of 100 before the shield into 45, while one from behind
        // keeps all of it. While the shield is down the front gets the full amount as well, and
        // 1.4 s after the strong blast it has to be up again.
        Assert.Equal(0.45f, EnemyAI.BlastDamageScale(bearer.Combatant, place + ahead * 2f));
        Assert.Equal(1f, EnemyAI.BlastDamageScale(bearer.Combatant, place - ahead * 2f));
        bearer.Health!.ApplyDamage(new DamageInfo { kind = DamageKind.Explosion, amount = 11f });
        Assert.False(bearer.ShieldDown);
        bearer.Health.ApplyDamage(new DamageInfo { kind = DamageKind.Explosion, amount = 60f });
        Assert.True(bearer.ShieldDown);
        Assert.Equal(1f, EnemyAI.BlastDamageScale(bearer.Combatant, place + ahead * 2f));
        Loop.StepFor(1.4f, 1f / 30f);
        Assert.False(bearer.ShieldDown);
    }

    [Fact]
    public void A_bullet_in_the_shin_makes_a_shield_bearer_limp_and_one_on_his_shield_does_not()
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        var bearer = TrickYard.Meet(EnemyRole.Bastion, 8f);
        Loop.StepFor(0.5f);
        // The shot at the shield has to come first. Once the shin is hit he limps, and a shot at
        // the shield could no longer show that it causes none.
        Shoot(Scenes.FindFirst<BastionShield>()!.Transform.TransformPoint(new Vector3(0f, -0.62f, 0f)));
        Assert.False(bearer.IsLimping);
        Shoot(bearer.Transform.FindDeep("ShinHitL")!.Position);
        Assert.True(bearer.IsLimping);

        void Shoot(Vector3 at)
        {
            var eye = player.rig!.AimOrigin;
            // One shot from the player's eye must strike exactly once, so a miss fails here
            // instead of passing as a shield that held.
            Assert.Equal(1, Ballistics.FireShot(new Gunshot(player.Current!.data, ShotAim.Along(eye, (at - eye).Direction()), ShotMake.Plain, player.Object, Team.Players, 1)).hits);
        }
    }

    [Fact]
    public void Some_get_away_from_a_grenade()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f, prepare: Tough);
        var soldiers = Soldiers(8);
        var grenade = new SceneObject("Grenade");
        grenade.Transform.Position = soldiers[0].Transform.Position + Vector3.UnitY * 0.1f;
        var near = soldiers.Where(one => Vector3.Distance(one.Transform.Position, grenade.Transform.Position) < 5f).ToList();
        Reactions.Track(grenade.Transform, 3f, 6f);
        Loop.StepFor(3f, 1f / 30f);
        // One man is enough. He counts if he is diving or has got beyond 5.5 m, half a metre more
        // than the limit that made him near, so that a small shift at the edge isn't taken for an
        // escape.
        Assert.Contains(near, one => one.IsDiving || Vector3.Distance(one.Transform.Position, grenade.Transform.Position) > 5.5f);
    }

    [Theory]
    [InlineData(EnemyRole.MortarCrew)]
    [InlineData(EnemyRole.Observer)]
    public void A_grenade_drives_men_from_their_work_and_they_come_back(EnemyRole role)
    {
        TrickYard.Enter();
        var man = TrickYard.Meet(role, 35f, walks: true);
        // Not everybody runs from each of them.
        for (var i = 0; i < 8 && !man.IsDiving; i++)
        {
            Assert.True(TrickYard.Until(() => man.SpecialWindingUp, 30f));
            var grenade = new SceneObject("Grenade") { Transform = { Position = man.Transform.Position + new Vector3(1f, 0.1f, 0f) } };
            Reactions.Track(grenade.Transform, 2f, 6f);
            // The result is left aside on purpose, because he may stay at his work. The wait ends
            // when he stops or after 0.9 s. The grenade is then removed, and the next try begins
            // once he is at work again.
            TrickYard.Until(() => !man.SpecialWindingUp, 0.9f);
            grenade.DestroyNow();
        }

        Assert.True(man.IsDiving);
        Assert.True(TrickYard.Until(() => man.SpecialWindingUp, 12f));
    }

    [Fact]
    public void Nobody_leaps_away_from_a_grenade_that_lies_below_his_floor()
    {
        TrickYard.Enter();
        // The gallery's top is at 5 m, and the man stands on it. The grenades lie at 0.1 m right
        // below him: near on the ground plan, but almost 5 m under his feet.
        var gallery = new SceneObject("Gallery") { Transform = { Position = new Vector3(0f, 4.85f, 20f) } };
        gallery.Add<BoxCollider>(static box => box.Size = new Vector3(12f, 0.3f, 12f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var man = EnemyPool.Spawn(EnemyRole.Standard, new Vector3(0f, 5f, 16f), 180f);
        Assert.True(TrickYard.Until(() => man.SeesTarget, 1f));
        // Not everybody runs from each of them.
        for (var i = 0; i < 8; i++)
        {
            var id = EnemyAI.NextGrenadeId();
            EnemyGrenade.Create(id, EnemyGrenadeKind.Frag, Team.Enemies, man.Transform.Position with { Y = 0.1f }, Vector3.Zero, 3f, 0);
            // Since running away is left to chance, one quiet try would say little. None of the
            // eight may make him dive, and each grenade is removed before the next one comes.
            Assert.False(TrickYard.Until(() => man.IsDiving, 0.8f));
            EnemyGrenade.Remove(id);
        }
    }

    [Fact]
    public void The_wounded_crawl_and_then_die_or_stand_up_again()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f, prepare: Tough);
        var soldiers = Soldiers(16);
        EnemyAI? fallen = null;
        foreach (var one in soldiers)
        {
            // The blows stop as soon as he is dead or wounded, so that the wounded aren't finished
            // off here. With 12 points each and at most 40 hits, one man can take up to 480. The
            // first who goes down is the one followed.
            for (var hits = 0; hits < 40 && !one.IsDead && !one.IsWounded; hits++)
                one.Health!.ApplyDamage(new DamageInfo { amount = 12f, kind = DamageKind.Bullet, attacker = PlayerCombat.Local!.Object, point = one.Combatant!.ChestPoint });
            if (one.IsWounded) fallen ??= one;
            Loop.StepFor(0.5f, 1f / 30f);
        }

        Assert.NotNull(fallen);
        Loop.StepFor(25f, 1f / 30f);
        // He may have been removed, be dead, or be up again. Existence is tested first, because
        // the other two are read from the man himself.
        Assert.True(!fallen.Exists() || fallen.IsDead || !fallen.WoundedActive);
    }

    [Fact]
    public void A_wounded_soldier_is_hit_from_all_sides_where_others_aim_at_him()
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        var man = TrickYard.Meet(EnemyRole.Standard, 15f);
        man.Object.Get<Wounds>()!.GoDown(default);
        // His health is raised after he has gone down, so that he stays alive through twelve
        // shots. They come from 8 m away and 1.5 m above him, at every 30 degrees from 0 to 330.
        man.Health!.ResetFull(10_000f);
        Loop.StepFor(1.2f);
        for (var yaw = 0f; yaw < 360f; yaw += 30f)
        {
            var eye = man.Transform.Position + Look.Yaw(yaw).Forward() * 8f + Vector3.UnitY * 1.5f;
            var shot = ShotAim.Along(eye, (man.Combatant!.ChestPoint - eye).Direction());
            Assert.True(Ballistics.FireShot(new Gunshot(player.Current!.data, shot, ShotMake.Plain, player.Object, Team.Players, 1)).hits == 1, $"from {yaw} degrees");
        }
    }

    /// <summary>
    /// The wave director is stopped before the map is cleared, so that no new wave mixes with these
    /// men. They are dealt out over the points of the first region in turn: with five points the
    /// sixth man starts at the first one again. A count of 0 just clears the map and returns an
    /// empty list.
    /// </summary>
    private static List<EnemyAI> Soldiers(int count)
    {
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var points = Scenes.FindAll<SpawnRegion>()[0].points;
        for (var i = 0; i < count; i++)
        {
            var scaling = ScalingTuning.ForWave(3, WaveModifier.None, false, EnemyRole.Standard);
            EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), points[i % points.Length].Position, Quaternion.Identity, scaling, EnemyVariant.None);
        }

        return [.. EnemyAI.Alive];
    }

    private void FiresUnseenAndShowsUp(EnemyAI soldier, Combatant player, float within)
    {
        // This waits for a fresh shot and then looks at once, with no step between, whether the
        // player could see the shooter at that moment. If he could, the later wait for him to show
        // up would mean nothing.
        Assert.True(TrickYard.Until(() => Clock.Time - soldier.LastShotTime < 0.1f, 6f));
        Assert.Null(soldier.Combatant!.ShownTo(player.EyePoint));
        Assert.True(TrickYard.Until(() => soldier.Combatant.ShownTo(player.EyePoint) is not null, within), $"{soldier.ServerStallDiag(null, player)}");
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The hold is in the name of the player's object and not of the scripted hand, which several
    /// tests destroy right after the trial.
    /// </summary>
    private static void Tough(ScriptedPlayer hand) => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);

    /// <summary>Blinded, with binoculars, in a boss's gestures: hands turn and elbows come round, however short the way is.</summary>
    [Theory]
    [InlineData(EnemyRole.Observer)]
    [InlineData(EnemyRole.MinigunBrute)]
    [InlineData(EnemyRole.MercenaryCaptain)]
    public void Nobodys_arm_is_turned_over_from_one_frame_to_the_next(EnemyRole role)
    {
        TrickYard.Enter();
        var enemy = TrickYard.Meet(role, ahead: 5f, walks: true);
        var bones = enemy.Object.GetInChildren<Skeleton>()!;
        HumanBone[] joints = [HumanBone.LeftLowerArm, HumanBone.RightLowerArm, HumanBone.LeftHand, HumanBone.RightHand, HumanBones.Finger(true, 2, 2), HumanBones.Finger(false, 2, 2)];
        var (places, ways) = (new Vector3[joints.Length], new Vector3[joints.Length]);
        // The 840 frames make 14 s, and the flashes fall on frames 390 and 790. That leaves time
        // to see the arms both at their usual work and while he is blinded.
        for (var frame = 0; frame < 840; frame++)
        {
            if (frame % 400 == 390) enemy.ReactFlash(1.5f);
            Loop.Step(1f / 60f);
            for (var i = 0; i < joints.Length; i++)
            {
                var at = bones.Bone(joints[i])!.Position;
                var way = at - places[i];
                // What is limited is the change of movement, not the movement: a hand that goes on
                // at 0.1 m a frame gives 0, but one that turns back at the same pace gives 0.2. In
                // frame 0 there is no earlier place and in frame 1 no proper earlier movement, so
                // the comparison starts at frame 2.
                if (frame > 1) Assert.True(Vector3.Distance(way, ways[i]) < 0.3f, $"{joints[i]} jumps {Vector3.Distance(way, ways[i]):0.00} m in frame {frame}");
                (places[i], ways[i]) = (at, way);
            }
        }
    }
}

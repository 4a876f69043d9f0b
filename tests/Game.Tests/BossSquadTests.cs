/*
 * Plays out fights with the twins, the jammer and the cell in the running game, and judges them by
 * phase numbers, state words, recorded sound and scene objects. Twins and Cell build the two
 * common settings, a yard with two linked brothers and a street with three linked members; other
 * tests enter the TrickYard or load a map themselves. A test sets its scene, steps the loop in
 * small slices and reads the bosses between them, because a phase can be short. A phase number has
 * its own meaning for each kind of boss. Player, clock, scene and wave director are shared static
 * state, so setup has to come before the first step.
 */
namespace Quellor.Game.Tests;

/// <summary>Bosses who work together, and the one who jams what others work with.</summary>
public sealed class BossSquadTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Counts down from the 10,000 health that Twins gives the player, so 9,988 left reads as 12.
    /// It means nothing until ResetFull(10_000f) has run.
    /// </summary>
    private static float Harm => 10_000f - Player.health!.Current;

    [Fact]
    public void The_twins_rack_one_after_the_other_and_nobody_is_hurt_before()
    {
        var (one, other) = Twins(4.5f);
        var (racked, harm) = (new List<float>(), Harm);
        // The phases of the last step are kept so that a rack counts once, on entering phase 1,
        // and not again for each step it lasts.
        var phases = (one.BossMove!.Phase, other.BossMove!.Phase);
        for (var left = 12f; left > 0f; left -= 1f / 30f)
        {
            Loop.StepFor(1f / 30f, 1f / 30f);
            // Follows the damage up to and including the step in which the first rack is seen,
            // then freezes. The check for zero thus covers just the time before any warning.
            if (racked.Count < 1) harm = Harm;
            foreach (var (before, now) in new[] { (phases.Item1, one.BossMove!.Phase), (phases.Item2, other.BossMove!.Phase) })
                if (now == 1 && before != 1) racked.Add(Clock.Time);
            phases = (one.BossMove!.Phase, other.BossMove!.Phase);
        }

        Assert.Equal(0f, harm);
        Assert.True(Harm > 10f);
        Assert.True(racked.Count >= 4);
        // Racks of both brothers share one list, so the gap also holds between them. Racks at 1.0,
        // 1.8 and 2.7 give gaps of 0.8 and 0.9 and pass; two in the same step give 0 and fail.
        Assert.All(racked.Zip(racked.Skip(1)), pair => Assert.True(pair.Second - pair.First >= 0.78f));
        Assert.Empty(Errors);
    }

    /// <summary>Whoever has him at his back has no other warning, and may have played for a while.</summary>
    [Fact]
    public void A_twin_is_heard_each_time_he_racks()
    {
        // The clock is moved on before the twins are spawned, so that their whole fight runs at a
        // late time.
        Clock.Now = Clock.Now with { Time = 900d };
        var (one, _) = Twins(5f);
        Player.health!.Invulnerable.Hold(Player);
        // The filter lets in nothing but the rack clips, so a shot or a shout cannot pass for the
        // warning.
        using var rack = Mixer.Record(static clip => clip.Name.StartsWith("Boss/ShotgunTwins__rack", StringComparison.Ordinal));
        for (var times = 12; times > 0; times--)
        {
            Assert.True(TrickYard.Until(() => one.BossMove!.Phase == 1, 12f));
            // Marks where this rack begins in the recording. Without it the sound of an earlier
            // round would satisfy the check.
            var before = rack.Samples.Length;
            Loop.StepFor(0.3f);
            Assert.True(rack.Samples[before..].ContainsAnyExcept(0f));
            // He has to leave phase 1 first, or the next round would find him still in it and
            // count the same rack twice.
            Assert.True(TrickYard.Until(() => one.BossMove!.Phase != 1, 1f));
        }
    }

    [Theory]
    //          how far   he fires
    [InlineData(5f,   2)]
    [InlineData(10f,  3)]
    public void A_twin_stands_still_to_fire_at_somebody_near_and_a_flash_stops_him(float ahead, byte step)
    {
        var (one, _) = Twins(ahead);
        // Waits past idling (0) and racking (1), so the first attack he goes on to is what gets
        // compared: 2 from 5 metres, 3 from 10.
        Assert.True(TrickYard.Until(() => one.BossMove!.Phase > 1, 10f));
        Assert.Equal(step, one.BossMove!.Phase);
        one.ReactFlash(1f);
        // No step lies between the flash and this check, so ReactFlash itself has to break off the
        // attack.
        Assert.Equal(0, one.BossMove.Phase);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whichever_twin_is_left_goes_wild(bool leaderFalls)
    {
        var (leader, other) = Twins(14f);
        Loop.StepFor(0.5f);
        // The link between them is one-sided, as the other has the leader for his master. Both
        // ways round are tried, since losing a master and losing a follower are different cases.
        var (falls, stays) = leaderFalls ? (leader, other) : (other, leader);
        falls.Health!.Kill(default);
        Assert.True(TrickYard.Until(() => stays.BossMove!.Phase == 5, 5f));
        // News and cheers wait for the last of them.
        Assert.Equal((1, 0), (falls.BossMove!.BrothersStanding, stays.BossMove!.BrothersStanding));
        Assert.Equal("ENRAGED", stays.BossMove!.StateWord);
        // Phase 5 is only the outburst. He has to be back at 0 within 2.4 seconds, ready to attack
        // again.
        Assert.True(TrickYard.Until(() => stays.BossMove!.Phase == 0, 2.4f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_twin_who_went_wild_behind_a_wall_attacks_without_a_greeting()
    {
        TrickYard.Enter();
        // The wall is 6 high and 40 wide and stands half way to the twins, so neither sees the
        // player when the leader falls. It has to go up after Enter and before Meet, which is why
        // Twins is not used here.
        var wall = new SceneObject("Wall") { Transform = { Position = new Vector3(0f, 3f, 5f) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(40f, 6f, 0.4f));
        var leader = TrickYard.Meet(EnemyRole.ShotgunTwins, 10f);
        var other = TrickYard.Meet(EnemyRole.ShotgunTwinB, 10f, 2f);
        other.ServerSetBossMaster(leader);
        leader.Health!.Kill(default);
        Assert.True(TrickYard.Until(() => other.BossMove!.Phase == 5, 2f));
        wall.Destroy();
        // Stops at whichever comes first, the greeting or a rack, and the next check tells which
        // it was. Waiting for the rack alone would let a greeting before it go unnoticed.
        Assert.True(TrickYard.Until(() => other.BossMove!.IsArriving || other.BossMove.Phase == 1, 6f));
        Assert.False(other.BossMove!.IsArriving);
        Assert.Empty(Errors);
    }

    /// <summary>He stays wild to the end, but only his gun is a danger.</summary>
    [Fact]
    public void The_word_on_the_bar_of_a_wild_twin_is_red_while_he_fires()
    {
        var (falls, stays) = Twins(9f);
        Loop.StepFor(0.5f);
        falls.Health!.Kill(default);
        // The steps are in the order of the fight, as each wait goes on from where the last one
        // ended: outburst, rack, then idle again. The word stays the same throughout and only the
        // colour turns.
        foreach (var (step, ink) in new[] { (5, UiKit.Ok), (1, UiKit.Danger), (0, UiKit.Ok) })
        {
            Assert.True(TrickYard.Until(() => stays.BossMove!.Phase == step, 8f));
            // Gives the bar a moment to follow the change of phase before it is read.
            Loop.StepFor(0.1f, 1f / 30f);
            var word = Scenes.FindAll<UiText>().Single(static text => text is { Object.Name: "State" } && text.Object.Transform.Parent is { Object.Name: "BossBar" });
            Assert.Equal(("ENRAGED", ink), (word.Text, word.Color));
        }
    }

    [Fact]
    public void The_second_twin_looks_where_he_runs_on_his_way_around_the_player()
    {
        TrickYard.Enter();
        var leader = TrickYard.Meet(EnemyRole.ShotgunTwins, -18f, walks: true);
        var other = TrickYard.Meet(EnemyRole.ShotgunTwinB, 18f, walks: true);
        other.ServerSetBossMaster(leader);
        // All three must hold at one moment. The 35 degrees rule out a run straight at the player,
        // where facing his way and facing the player would look the same.
        Assert.True(TrickYard.Until(() => other.Walk.Velocity is var way && way.Length() > 4f
            && Look.Angle(way, Player.Transform.Position - other.Transform.Position) > 35f && Look.Angle(way, other.Transform.Forward) < 15f, 20f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_twin_kicks_in_the_door_that_he_runs_through()
    {
        TrickYard.Enter();
        // Wherever he comes through, it is a door.
        for (var post = -12; post <= 12; post++) Block(new Vector3(post * 1.5f, 1.5f, 16f), new Vector3(0.2f, 3f, 1.6f));
        Block(new Vector3(0f, 2.6f, 16f), new Vector3(36f, 0.8f, 1.6f));
        var twin = TrickYard.Meet(EnemyRole.ShotgunTwins, 24f, walks: true);
        Assert.True(TrickYard.Until(() => twin.BossMove!.Phase == 4, 15f));
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<KickedDoor>().Exists(), 1f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_pulse_of_the_jammer_reaches_everywhere_and_ends_in_time_though_he_is_blinded()
    {
        TrickYard.Enter();
        var jammer = TrickYard.Meet(EnemyRole.SignalJammerBoss, 12f);
        var far = new Vector3(500f, 0f, 500f);
        Assert.True(TrickYard.Until(() => jammer.BossMove!.Phase == 2, 8f));
        Assert.True(Jamming.Reaches(far) && SignalJamField.IsUp);
        Loop.StepFor(0.5f, 1f / 30f);
        // A new flash every half second keeps him blinded all the while. With the half second
        // before and the tenth after, the pulse has had about 2.6 seconds to end.
        for (var i = 0; i < 4; i++)
        {
            jammer.ReactFlash(1f, 3f, 3f);
            Loop.StepFor(0.5f, 1f / 30f);
        }

        Loop.StepFor(0.1f, 1f / 30f);
        // Shows that he is still blinded, so the pulse ended in spite of the flash and not because
        // he had recovered.
        Assert.True(jammer.IsFlashed);
        Assert.False(Jamming.Reaches(far));
        // The radar stays dead as long as he lives.
        Assert.True(SignalJamField.IsUp);
        // Waits for another pulse so that he dies in the middle of it. Its reach must end with the
        // kill itself, while the field gets a tenth of a second to go down.
        Assert.True(TrickYard.Until(() => jammer.BossMove!.Phase == 2, 16f));
        jammer.Health!.Kill(default);
        Assert.False(Jamming.Reaches(far));
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.False(SignalJamField.IsUp);
        Assert.Empty(Errors);
    }

    /// <summary>His field keeps all marks off the display.</summary>
    [Theory]
    [InlineData(EnemyRole.Standard,         true)]
    [InlineData(EnemyRole.SignalJammerBoss, false)]
    public void The_commander_promises_a_mark_over_the_last_enemy_only_where_one_shows(EnemyRole role, bool shows)
    {
        GameSettings.SetSubtitles(true);
        TrickYard.Enter();
        PresentationManager.Boot();
        WaveDirector.I!.Enabled = true;
        WaveDirector.I.StartWave(25, new WaveDef { name = "Last" });
        TrickYard.Meet(role, 12f);
        // The news has to come for both roles. Waiting for it first means that a missing promise
        // was left out and is not merely late.
        Assert.True(TrickYard.Until(static () => Reads("LAST ENEMY"), 15f));
        Assert.Equal(shows, Reads("Marking it now."));
        Assert.Empty(Errors);

        static bool Reads(string words) => Scenes.FindAll<LocText>().Exists(text => text.Text.Contains(words, StringComparison.Ordinal));
    }

    [Fact]
    public void A_jammer_who_falls_as_he_charges_whines_no_more()
    {
        TrickYard.Enter();
        var jammer = TrickYard.Meet(EnemyRole.SignalJammerBoss, 12f);
        Assert.True(TrickYard.Until(() => jammer.BossMove!.Phase == 1, 30f));
        using var whine = Mixer.Record(static clip => clip.Name.StartsWith("Boss/SignalJammer__whine", StringComparison.Ordinal));
        Loop.StepFor(0.2f);
        // He must be heard before he falls, or the silence afterwards would prove nothing.
        Assert.True(whine.Samples.ContainsAnyExcept(0f));
        jammer.Health!.Kill(default);
        Loop.StepFor(0.1f);
        // Taken a tenth of a second after the kill, which leaves the whine that long to stop. The
        // 0.2 seconds after this mark must be wholly silent.
        var before = whine.Samples.Length;
        Loop.StepFor(0.2f);
        Assert.False(whine.Samples[before..].ContainsAnyExcept(0f));
    }

    [Fact]
    public void Whoever_follows_a_partner_hears_the_jammer_crackle_from_there()
    {
        TrickYard.Enter();
        TrickYard.Meet(EnemyRole.SignalJammerBoss, 12f);
        Assert.True(TrickYard.Until(static () => SignalJamField.IsUp, 5f));
        Loop.StepFor(0.5f, 1f / 30f);
        var crackle = Scenes.FindAll<SoundSource>().Single(static source => source.Clip?.Name.StartsWith("Boss/SignalJammer__crackle", StringComparison.Ordinal) == true);
        var beside = crackle.Volume;
        // A listener at 90 is about 78 metres from the jammer. The crackle must drop to a fifth or
        // less of its former volume: from 0.5, say, to 0.1 at most.
        new SceneObject("Ear") { Transform = { Position = new Vector3(0f, 1.6f, 90f) } }.Add<SoundListener>();
        Loop.StepFor(0.5f, 1f / 30f);
        Assert.InRange(crackle.Volume, 0f, 0.2f * beside);
    }

    [Fact]
    public void The_jammed_display_of_somebody_who_is_blinded_keeps_still()
    {
        TrickYard.Enter();
        var jammer = TrickYard.Meet(EnemyRole.SignalJammerBoss, 12f);
        Assert.True(TrickYard.Until(() => jammer.BossMove!.Phase == 2, 8f));
        // First the pulse has to make the display dip, so that its stillness later can be put down
        // to the flash.
        Assert.True(TrickYard.Until(Dips, 1f));
        GrenadeIndicator.Flash(1f);
        Loop.Step(1f / 30f);
        // Until gives up only after the full second, so a single dip anywhere in it fails the
        // test.
        Assert.False(TrickYard.Until(Dips, 1f));

        static bool Dips() => PlayerHud.Local!.Root.Object.Get<CanvasGroup>() is { Alpha: < 1f };
    }

    [Fact]
    public void The_jammer_fires_through_the_suppressor_on_his_rifle()
    {
        TrickYard.Enter();
        Assert.True(TrickYard.Meet(EnemyRole.SignalJammerBoss, 12f).Gun!.Suppressed);
    }

    /// <summary>He keeps three metres off people. With a wall between them, and no room to back off, he stood there for the rest of the wave.</summary>
    [Fact]
    public void The_jammer_comes_around_the_wall_behind_which_somebody_hides()
    {
        TrickYard.Enter();
        // The player stands in a nook that is open to the south, the jammer in a yard behind it with a way out in the west.
        foreach (var (x, z, width, length) in (ReadOnlySpan<(float, float, float, float)>)
            [(0f, 1.4f, 3f, 0.3f), (1.4f, 1f, 0.3f, 7.4f), (-1.4f, 0.3f, 0.3f, 5.8f), (-0.9f, 4.7f, 4.9f, 0.3f), (-3.2f, 2.3f, 0.3f, 4.8f)])
            new SceneObject("Wall") { Transform = { Position = new Vector3(x, 1.5f, z) } }.Add<BoxCollider>(box => box.Size = new Vector3(width, 3f, length));
        // Built once the walls stand and before he is spawned, since a mesh without them would
        // lead him straight through.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var jammer = TrickYard.Meet(EnemyRole.SignalJammerBoss, 2.8f, walks: true);
        jammer.ServerStallHunt(Player.Object.Get<Combatant>());
        // At 2.8 metres he already is nearer than the distance he keeps, so nearness cannot count
        // as success; he has to get the player in sight.
        Assert.True(TrickYard.Until(() => jammer.SeesTarget, 15f));
        Assert.Empty(Errors);
    }

    /// <summary>At a corner he lost sight of the player on his way to each cover, turned back, and so ran to and fro on the same two metres for as long as one stood there.</summary>
    [Fact]
    public void The_jammer_gets_to_his_next_place_also_around_a_corner()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        Player.motor!.Teleport(new Vector3(-25.4f, 1.2f, -41.1f), 0f);
        var jammer = EnemyPool.Spawn(EnemyRole.SignalJammerBoss, new Vector3(-2.6f, 1.2f, -46.3f), 270f);
        Loop.StepFor(20f, 1f / 30f);
        // Measured after 20 seconds, when he has had time to settle into a habit. Running to and
        // fro on two metres never takes him 6 metres from this point.
        var from = jammer.Transform.Position;
        Assert.True(TrickYard.Until(() => Maths.FlatDistance(jammer.Transform.Position, from) > 6f, 30f));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The gap is flat and is taken to the stretch, not to the endless line. At (5, 4, 3) the
    /// height is dropped and 3 remains; at (-2, 0, 0) the start is nearest, 2 away; at (13, 0, 4)
    /// it is the end, with 3 and 4 giving 5.
    /// </summary>
    [Theory]
    //          of somebody at       to the way from the middle to (10, 0, 0)
    [InlineData(5f,  4f, 3f,         3f)]
    [InlineData(-2f, 0f, 0f,         2f)]
    [InlineData(13f, 0f, 4f,         5f)]
    public void Who_backs_off_knows_how_near_his_way_leads_past_somebody(float x, float y, float z, float gap) =>
        Assert.Equal(gap, SignalJammer.GapTo(Vector3.Zero, new Vector3(10f, 0f, 0f), new Vector3(x, y, z)), 4);

    [Fact]
    public void The_cell_is_out_of_reach_in_its_helicopter_and_comes_down_one_by_one()
    {
        var cell = Cell();
        Loop.StepFor(3f, 1f / 30f);
        // To hide somebody twice must not lose what there is to hit.
        foreach (var one in cell) one.Body!.Hide(true);
        cell[1].Health!.ApplyDamage(new DamageInfo { amount = 500f, attackerTeam = Team.Players });
        Assert.All(cell, one => Assert.Equal((1f, false), (one.Health!.Fraction, one.Combatant!.IsTargetable)));
        var landed = new float[3];
        // Three seconds have passed since the cell was spawned, so the landing times below count
        // from the spawn. A zero in the array means not landed yet.
        var began = Clock.Time - 3f;
        for (var left = 12f; left > 0f; left -= 1f / 30f)
        {
            Loop.StepFor(1f / 30f, 1f / 30f);
            for (var i = 0; i < 3; i++)
            {
                // Phases 0 and 3 are the ones that follow the rope. Only the first such moment is
                // kept, as the members go on changing phase once they fight.
                if (landed[i] != 0f || cell[i].BossMove!.Phase is not (0 or 3)) continue;
                landed[i] = Clock.Time - began;
                Assert.True(Maths.FlatDistance(cell[i].Transform.Position, Player.Transform.Position) > 18f, "on his head");
            }
        }

        // The second comes about 0.4 seconds after the first, and the third 2 seconds after the
        // second.
        Assert.InRange(landed[0], 9.3f, 9.8f);
        Assert.InRange(landed[1], 9.7f, 10.2f);
        Assert.InRange(landed[2], 11.7f, 12.2f);
        foreach (var one in cell)
        {
            Assert.True(one.Combatant!.IsTargetable);
            var chest = one.Combatant.ChestPoint;
            // The ray starts 0.8 in front of the chest and ends 0.1 behind it, so it must strike
            // his own collider. That proves the hit shapes came back although he was hidden twice.
            Assert.True(Physics.Ray(chest + one.Transform.Forward * 0.8f, -one.Transform.Forward, 0.9f, 1 << GameLayers.Enemy, out _));
        }

        Assert.Empty(Errors);
    }

    [Fact]
    public void Two_of_the_cell_at_most_fire_at_once_and_nobody_at_somebody_whom_they_have_blinded()
    {
        var cell = Cell();
        // The last one lands by 12.2 seconds, so after 13 all three are on the ground.
        Loop.StepFor(13f, 1f / 30f);
        // Cell leaves the player invulnerable. Harm can be counted only once that hold is released
        // and the health is back at 10,000.
        Player.health!.Invulnerable.Release(Player);
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        // The throw time starts at -9, so that no step counts as blinded before a grenade has
        // come; a value above zero at the end proves that one did.
        var (most, locks, last, thrown, spared) = (0, new List<float>(), new byte[3], -9f, 0f);
        for (var left = 20f; left > 0f; left -= 1f / 30f)
        {
            var before = Harm;
            Loop.StepFor(1f / 30f, 1f / 30f);
            most = Math.Max(most, cell.Count(one => one.BossMove!.Phase is 4 or 5));
            for (var i = 0; i < 3; i++)
            {
                if (cell[i].BossMove!.Phase == 4 && last[i] != 4) locks.Add(Clock.Time);
                last[i] = cell[i].BossMove!.Phase;
            }

            // Renewed in each step in which a stun grenade is within 8 metres, so the 1.4 seconds
            // without harm run from the last sight of it.
            if (EnemyGrenade.Live.Exists(grenade => grenade.Kind == EnemyGrenadeKind.Stun && (grenade.Position - Player.Transform.Position).Length() < 8f)) thrown = Clock.Time;
            if (Clock.Time - thrown < 1.4f) spared = Math.Max(spared, Harm - before);
        }

        // Exactly two, so the limit is both kept and reached.
        Assert.Equal(2, most);
        // Without enough locks and some harm, the checks on gaps and on spared time would pass for
        // a cell that hardly fights.
        Assert.True(locks.Count > 5 && Harm > 50f);
        Assert.All(locks.Zip(locks.Skip(1)), pair => Assert.True(pair.Second - pair.First >= 0.57f));
        Assert.True(thrown > 0f);
        Assert.Equal(0f, spared);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_lasers_of_the_cell_glide_after_whoever_runs()
    {
        var cell = Cell();
        Loop.StepFor(13f, 1f / 30f);
        var (from, aside, seen) = (Player.Transform.Position, Look.Yaw(PortStreet.Yaw).Right(), 0);
        var before = new Vector3?[3];
        for (var time = 0f; time < 12f; time += 1f / 60f)
        {
            // Swings him 2 metres to either side at up to 4 metres a second, which is about 0.07
            // in a step of 1/60. The laser may move 0.4 in that time, but not leap.
            Player.motor!.Teleport(from + aside * (2f * MathF.Sin(2f * time)), PortStreet.Yaw);
            Loop.Step(1f / 60f);
            for (var i = 0; i < 3; i++)
            {
                var line = cell[i].Transform.Find("CellLaser")!.Object.Get<LineRenderer>()!;
                // Takes the point on the beam that is as far out as the player. The end of the
                // line may lie on a wall far behind him, where a slight turn moves it by metres.
                // It is null while the laser is off, so switching on does not count as a leap.
                Vector3? lands = line.Enabled ? line[0] + (line[line.Count - 1] - line[0]).Direction() * Vector3.Distance(line[0], Player.Transform.Position) : null;
                if (cell[i].BossMove!.Phase == 0 && lands is { } now && before[i] is { } last)
                {
                    seen++;
                    Assert.InRange(Vector3.Distance(now, last), 0f, 0.4f);
                }

                before[i] = lands;
            }
        }

        // Three lasers over 720 steps could give some 2,160 pairs; more than 100 must really have
        // been compared.
        Assert.True(seen > 100);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_of_the_cell_is_blinded_leaves_it_to_others_to_throw()
    {
        var cell = Cell();
        Loop.StepFor(13f, 1f / 30f);
        var (way, threw) = (Look.Yaw(PortStreet.Yaw), false);
        // Puts the second and third 6 metres in front of the player, 1 metre to the left and right
        // of his line: 2 * 1 - 3 is -1 and 2 * 2 - 3 is 1. The first stays where he is.
        for (var i = 1; i < 3; i++)
            Assert.True(Navigation.Sample(Player.Transform.Position + way.Forward() * 6f + way.Right() * (2f * i - 3f), 2f, out var ground) && cell[i].ServerPutAt(ground));
        for (var left = 20f; left > 0f; left -= 0.1f)
        {
            // Repeated every tenth of a second so that neither ever recovers. The first is not
            // flashed, so a throw, phase 6, can come from him alone.
            foreach (var one in cell[1..]) one.ReactFlash(1f);
            Loop.StepFor(0.1f, 1f / 30f);
            Assert.All(cell[1..], static one => Assert.NotEqual(6, one.BossMove!.Phase));
            threw |= cell[0].BossMove!.Phase == 6;
        }

        Assert.True(threw);
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_name_hangs_over_those_who_still_ride_in_the_helicopter()
    {
        var cell = Cell();
        Loop.StepFor(6.6f, 1f / 30f);
        // The point under the hovering helicopter, from which the player is set 6 metres aside.
        var below = Scenes.FindFirst<RopeTransport>()!.Transform.Position - Vector3.UnitY * RopeTransport.HoverHeight;
        var way = Look.YawOf(-Vector3.UnitX);
        Player.motor!.Teleport(below + Vector3.UnitX * 6f, way);
        // He looks back and steeply up at the craft, since a name outside his view would be
        // missing anyway.
        Player.motor.SetLook(way, -67f);
        Loop.StepFor(0.2f, 1f / 30f);
        Assert.All(cell, static one => Assert.True(one.ComesUnseen));
        Assert.DoesNotContain(Scenes.FindAll<UiText>(), static text => text is { Enabled: true, Text: "SHADOW CELL" });
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_black_helicopter_leaves_though_the_first_of_its_cell_falls_at_once()
    {
        var cell = Cell();
        Assert.True(TrickYard.Until(() => !((ShadowCell)cell[0].BossMove!).ComesUnseen, 15f));
        // Looked up while it still hovers, because the test later asks whether this very craft is
        // gone.
        var craft = Scenes.FindFirst<RopeTransport>()!;
        cell[0].Health!.Kill(default);
        Assert.True(TrickYard.Until(() => !craft.Exists(), 14f));
        Assert.All(cell[1..], static one => Assert.True(one.Walk.OnMesh));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_hangs_on_his_rope_when_the_match_ends_still_comes_down()
    {
        var cell = Cell();
        Assert.True(TrickYard.Until(() => !((ShadowCell)cell[0].BossMove!).ComesUnseen, 15f));
        // Phase 2 is the way down the rope. The match has to end while he hangs there, or the test
        // would show nothing.
        Assert.Equal(2, cell[0].BossMove!.Phase);
        GameSession.I!.ServerEndRun();
        Assert.True(TrickYard.Until(() => cell[0].BossMove!.Phase == 0, 6f));
        Assert.True(cell[0].Walk.OnMesh);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_shot_on_his_rope_falls_from_it_at_once()
    {
        var cell = Cell();
        Assert.True(TrickYard.Until(() => !((ShadowCell)cell[0].BossMove!).ComesUnseen, 15f));
        cell[0].Health!.Kill(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = Vector3.UnitZ, attackerTeam = Team.Players });
        // Far too short to slide to the ground first, so the body must have been let go where he
        // was hit.
        Loop.StepFor(0.2f);
        Assert.NotNull(Scenes.FindFirst<Ragdoll>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Both_players_see_the_same_of_these_bosses()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Object.DestroyNow();
        var way = Look.Yaw(PortStreet.Yaw).Forward();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Player.health!.Invulnerable.Hold(Player);
        EnemyAI[] bosses = [.. new[] { EnemyRole.ShotgunTwins, EnemyRole.SignalJammerBoss, EnemyRole.ShadowCell }.Select((role, i) =>
            EnemyPool.Spawn(role, Player.Transform.Position + way * (12f + 3f * i), 297.4f))];
        var steps = new HashSet<(EnemyRole, byte)>();
        for (var left = 150; left > 0; left--)
        {
            Partner.Play(0.1f);
            foreach (var boss in bosses)
            {
                var (id, move) = (boss.ObjectId, boss.BossMove!);
                // The partner hears of a new phase a little later, so the two sides are compared
                // only once a phase has lasted 0.3 seconds.
                if (move.PhaseTime < 0.3f) continue;
                Assert.Equal($"{move.Phase} {move.StateWord} {boss.Combatant!.Hidden.Value} {SignalJamField.PulseNow}",
                    partner.Get(() => BossMove.All.Where(one => one.ObjectId == id).Select(one => $"{one.Phase} {one.StateWord} {one.Enemy.Combatant!.Hidden.Value} {SignalJamField.PulseNow}").Single()));
                steps.Add((boss.Archetype!.role, move.Phase));
            }

            if (left == 110) Assert.True(partner.Get(() => Scenes.FindFirst<RopeTransport>().Exists()));
        }

        // Makes sure that the telling phases were really among those compared: rack, pulse, rope
        // and lock.
        foreach (var (role, step) in new[] { (EnemyRole.ShotgunTwins, (byte)1), (EnemyRole.SignalJammerBoss, (byte)2), (EnemyRole.ShadowCell, (byte)2), (EnemyRole.ShadowCell, (byte)4) }) Assert.Contains((role, step), steps);
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    [Fact]
    public void Every_boss_on_foot_has_a_voice_of_his_own()
    {
        TrickYard.Enter();
        var voices = new HashSet<SoundClip>();
        foreach (var boss in BossDefs.All.Concat(Bosses2.Rows))
        {
            // Left out are those who fly, the second twin, and roles that are kept back or have no
            // template to read the name from.
            if (Bosses2.IsHeli(boss.role) || boss.role == EnemyRole.ShotgunTwinB || GameAssets.I!.Enemy(boss.role) is not { keptBack: false, template: { } template }) continue;
            var who = template.Prototype.Get<BossMove>()!.GetType().Name;
            foreach (var cry in new[] { "call", "attack", "death" })
                Assert.True(SoundBank.Named($"Boss/{who}__{cry}") is { } clip && voices.Add(clip), $"{who}: {cry}");
        }

        // Three cries each make this at least ten bosses, so the test cannot pass by skipping
        // nearly all of them.
        Assert.True(voices.Count >= 30);
    }

    /// <summary>
    /// Returns right after the spawn without a step, so the times in the tests count from the
    /// moment the cell appears. The player is left invulnerable in the street, and the members are
    /// set 20 metres ahead of him.
    /// </summary>
    private static EnemyAI[] Cell()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Goes through a copy, because despawning may change the list while it is being walked.
        foreach (var companion in CompanionAI.All.ToArray()) companion.NetworkObject!.Despawn();
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        var way = Look.Yaw(PortStreet.Yaw);
        EnemyAI[] cell = [.. new[] { 0f, -2.6f, 2.6f }.Select(aside =>
            EnemyPool.Spawn(EnemyRole.ShadowCell, Player.Transform.Position + way.Forward() * 20f + way.Right() * aside, 297.4f))];
        // The first is master of the other two. These links are made before the team is formed
        // around him.
        foreach (var one in cell[1..]) one.ServerSetBossMaster(cell[0]);
        BossTeam.Form(cell[0]);
        return cell;
    }

    /// <summary>
    /// The position is the middle of the box, so one that is 3 high has to be placed at 1.5 to
    /// stand on the ground.
    /// </summary>
    private static void Block(Vector3 at, Vector3 size) => new SceneObject("Block") { Transform = { Position = at } }.Add<BoxCollider>(box => box.Size = size);

    /// <summary>
    /// The player can be hurt here, with health enough to outlast a long fight; a test that wants
    /// none of that holds him invulnerable afterwards. The second twin stands 2 metres aside, and
    /// the two are a pair only once the master is set.
    /// </summary>
    private static (EnemyAI Leader, EnemyAI Other) Twins(float ahead)
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        var leader = TrickYard.Meet(EnemyRole.ShotgunTwins, ahead);
        var other = TrickYard.Meet(EnemyRole.ShotgunTwinB, ahead, 2f);
        other.ServerSetBossMaster(leader);
        return (leader, other);
    }
}

/*
 * Plays late waves and helicopter squads through the real game loop, and checks the targeting and
 * damage rules by calling them with hand-made values. Time passes only while Loop steps, so a test
 * sets its scene, steps for a reckoned time and then looks at enemies, transforms or named scene
 * objects. Wave tests get their director from Begin, and those that play a wave through hand it to
 * Follow, which tells them of each spawn and kills the living so that the wave can end. Rope tests
 * mostly enter the trick yard and make one craft with the id 1, by which Slide and Leave find it
 * again.
 */
namespace Quellor.Game.Tests;

/// <summary>Enemies of late waves: the ways by which they come, and what they decide.</summary>
public sealed class LateEnemyTests : GameTest
{
    [Fact]
    public void A_squad_comes_down_on_ropes_far_from_the_gates()
    {
        var director = Begin(77);
        List<float> roped = [];
        // A walker counts as roped when he appears at least RopeMinFromGate from the nearest gate.
        // The list then holds landing times in order, since spawns are heard as the clock runs.
        Follow(director, enemy =>
        {
            if (!enemy.Flies && LateSpots.NearestGate(enemy.Transform.Position, Scenes.FindAll<SpawnRegion>()) >= LateSquads.RopeMinFromGate) roped.Add(Clock.Time);
        });
        Assert.InRange(roped.Count, 3, 4);
        // Zip with Skip(1) pairs each landing with the next one: times 10, 12 and 14 would give
        // two gaps of 2. The tolerance of 0.05 s is wider than one step of a thirtieth (0.033 s).
        Assert.All(roped.Zip(roped.Skip(1)), pair => Assert.Equal(LateSquads.HeliRopeGap, pair.Second - pair.First, 0.05f));
        // Follow also returns when its rounds run out, so a wave that got stuck shows itself here.
        Assert.NotEqual(WavePhase.Active, director.Phase);
        Assert.Empty(Errors);
    }

    /// <summary>The helicopter hovers over a full field until somebody there has fallen.</summary>
    [Fact]
    public void Whoever_waits_for_room_on_the_field_is_seen_on_his_rope_before_he_stands_there()
    {
        var director = Begin(77);
        // This definition holds a single group of four who come by HeliDrop, so the next spawn
        // heard below is one of them.
        director.StartWave(77, new WaveDef { name = "Ropes", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.Standard, 4, SpawnTactic.HeliDrop)] }] });
        // Fills the field up to the cap. Nobody may fall by himself, or there would be room before
        // the test makes it.
        for (var left = director.BossAliveCap; left > 0; left--) EnemyPool.Spawn(EnemyRole.Standard, PlayerCombat.Local!.Transform.Position).Health!.Invulnerable.Hold(this);
        Assert.True(TrickYard.Until(static () => Scenes.FindFirst<RopeTransport>().Exists(), 10f));
        // Goes well beyond the fly-in, so that it is only the full field that still keeps the
        // first man in the craft.
        Loop.StepFor(LateSquads.HeliFlyIn + 4f, 1f / 30f);

        var stood = 0f;
        // Listens only after the field is filled, or those spawns would set the time. Zero means
        // that nobody has landed yet.
        EnemyAI.AnySpawned.ListenAlways(_ => stood = Clock.Time);
        EnemyAI.Alive[0].Health!.Kill(default);
        Assert.True(TrickYard.Until(static () => Scenes.FindObject("On the rope").Exists(), 1f));
        var slid = Clock.Time;
        Assert.True(TrickYard.Until(() => stood > 0f, 2f));
        // The figure on the rope appears when there is room, and the soldier stands one slide
        // later. A soldier who simply popped up would give a difference near zero.
        Assert.Equal(RopeTransport.Slide, stood - slid, 0.1f);
    }

    /// <summary>A dam stands over these yards.</summary>
    [Theory]
    [InlineData(20f, 22f)]
    [InlineData(16f, -12f)]
    public void The_helicopter_that_brings_a_squad_flies_around_what_is_high(float x, float z)
    {
        Scenes.LoadNow("Nightweir");
        Loop.StepFor(0.3f);
        // Moves the given x and z to walkable ground within 12 m, since the squad must stand where
        // the navigation knows a place.
        Assert.True(Navigation.Sample(new Vector3(x, 0f, z), 12f, out var squad));
        PlayerCombat.Local!.motor!.Teleport(squad, 0f);
        Loop.StepFor(0.1f);
        var place = LateSpots.RopePoint([.. Scenes.FindAll<SpawnRegion>()], squad)!.Value;
        var craft = RopeTransport.Create(1, place.position, Look.Yaw(place.yaw).Forward())!;
        // One second of hovering is enough: the loop below then sees the way in and the way out,
        // and ends when the craft is gone.
        craft.LeaveAfter(RopeTransport.FlyIn + 1f);
        // Room for one collider is enough, as a single touch already fails the test and gives the
        // message its name.
        var touched = new Collider[1];
        while (craft.Exists())
        {
            Assert.True(Physics.OverlapSphere(craft.Transform.Position, 1f, Combatant.EnvMask, touched) == 0, $"in {touched[0]?.Object.Name} at {craft.Transform.Position}");
            Loop.Step(1f / 30f);
        }
    }

    [Fact]
    public void A_helicopter_comes_to_hang_over_its_ropes_and_leaves_them_without_a_jolt()
    {
        TrickYard.Enter();
        var craft = RopeTransport.Create(1, new Vector3(0f, 0f, 15f), Vector3.UnitZ, flyIn: 9f)!;
        craft.LeaveAfter(12f);
        // The 240 frames that follow last 4 s, from 8.5 s to 12.5 s. They take in both the arrival
        // at 9 s and the leaving at 12 s, where a jolt would be.
        Loop.StepFor(8.5f);
        for (var i = 0; i < 240; i++)
        {
            var before = craft.Transform.Position;
            Loop.Step(1f / 60f);
            // At 60 frames a second, 0.2 m in a frame is 12 m/s. A jump from one path to the next
            // would be longer.
            Assert.InRange(Vector3.Distance(before, craft.Transform.Position), 0f, 0.2f);
        }
    }

    [Fact]
    public void Ropes_hang_beside_a_container_and_not_over_it()
    {
        TrickYard.Enter();
        var land = new Vector3(0f, 0f, 15f);
        // Stands exactly where the first rope would end with this heading. Half of its height of
        // 2.6 m lifts the centre, so it rests on the ground.
        var container = new SceneObject("Container") { Transform = { Position = RopeTransport.Foot(land, Vector3.UnitZ, 0) + Vector3.UnitY * 1.3f } };
        container.Add<BoxCollider>(static box => box.Size = new Vector3(1f, 2.6f, 1f));
        var heading = Look.Yaw(RopeTransport.FreeYaw(land, 0f)).Forward();
        // A foot on the container would lie at about 2.6 m, so a height near zero on both ropes
        // means that FreeYaw has turned the craft away from it.
        Assert.All([0, 1], slot => Assert.Equal(0f, RopeTransport.Foot(land, heading, slot).Y, 0.1f));
    }

    /// <summary>Nobody bumps into one, so no ray finds it.</summary>
    /// <param name="fromGate">A boss comes down on the way from his gate, where the squad is farther off.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Ropes_come_down_beside_a_cable_and_not_through_it(bool fromGate)
    {
        TrickYard.Enter();
        // The cable hangs at the place that Land gives now. Land is asked again afterwards, and
        // must give a place without a cable within its reach.
        TrickYard.HangCable(Land());
        Assert.False(SkyCheck.HasCable(Land(), 4f, 4f));

        Vector3 Land() => fromGate ? LateSpots.InsertionPoint([], Vector3.UnitZ * 40f, least: 24f).position : LateSpots.RopePoint([], default)!.Value.position;
    }

    /// <param name="ours">A team that a player has called.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_helicopter_comes_where_another_hovers(bool ours)
    {
        TrickYard.Enter();
        // Asked before the craft exists. With the craft hovering there, the same question must be
        // answered with a place more than 14 m off.
        var taken = Land();
        RopeTransport.Create(1, taken, Vector3.UnitZ);
        Assert.True(Maths.FlatDistance(Land(), taken) > 14f);

        Vector3 Land() => ours ? TeamLandings.Find(default).Ground : LateSpots.RopePoint([], default)!.Value.position;
    }

    [Fact]
    public void The_first_soldier_who_leaves_the_helicopter_has_a_rope()
    {
        TrickYard.Enter();
        RopeTransport.Create(1, new Vector3(0f, 0f, 15f), Vector3.UnitZ);
        // The first soldier stands HeliSettle after the fly-in, so he leaves the craft one Slide
        // earlier. The rope is looked for 0.05 s after that moment.
        Loop.StepFor(LateSquads.HeliFlyIn + LateSquads.HeliSettle - RopeTransport.Slide + 0.05f);
        Assert.Contains(Scenes.FindAll<LineRenderer>(), static line => line.Object.Name == "Rope" && line.Enabled);
    }

    [Fact]
    public void Soldiers_hold_the_rope_before_them_as_they_come_down()
    {
        TrickYard.Enter();
        var land = new Vector3(0f, 0f, 15f);
        var craft = RopeTransport.Create(1, land, Vector3.UnitZ)!;
        Loop.StepFor(RopeTransport.FlyIn + 1.5f);
        craft.Slides(GameAssets.I!.Enemy(EnemyRole.Standard), 0);
        Loop.StepFor(0.6f, 1f / 60f);
        var body = Scenes.FindObject("On the rope")!.GetInChildren<Skeleton>()!;
        // The hand must be on the rope, while the chest keeps 15 to 40 cm from it: he hangs behind
        // the rope and it does not run through him.
        Assert.InRange(FromRope(HumanBone.LeftHand), 0f, 0.12f);
        Assert.InRange(FromRope(HumanBone.Chest), 0.15f, 0.4f);

        float FromRope(HumanBone bone)
        {
            // Takes the rope as a straight line and finds its point at the height of the bone.
            // With the foot at 0, the top at 10 and a hand at 4, Lerp goes 0.4 of the way up, so a
            // slanting rope is measured rightly too.
            var (at, top, foot) = (body.Bone(bone)!.Position, craft.RopeTop(0), RopeTransport.Foot(land, Vector3.UnitZ, 0));
            return Maths.FlatDistance(at, Vector3.Lerp(foot, top, (at.Y - foot.Y) / (top.Y - foot.Y)));
        }
    }

    [Fact]
    public void Whoever_comes_down_a_rope_is_seen_until_he_stands_there()
    {
        TrickYard.Enter();
        var land = new Vector3(0f, 0f, 15f);
        RopeTransport.Create(1, land, Vector3.UnitZ);
        Loop.StepFor(RopeTransport.FlyIn + 1f);
        EnemyHeliDrop.Slide(1, EnemyRole.Standard, slot: 0);
        Loop.StepFor(RopeTransport.Slide + 0.1f);
        // The slide has been over for 0.1 s, yet the figure has to stay: without it there would be
        // nobody to see until the soldier spawns.
        Assert.True(Scenes.FindObject("On the rope").Exists());

        // A spawn at the bottom of the rope takes the figure's place, and one frame later the
        // figure must be gone, or two men would stand there.
        EnemyPool.Spawn(EnemyRole.Standard, EnemyHeliDrop.RopeBottom(land, Vector3.UnitZ, slot: 0));
        Loop.Step(1f / 60f);
        Assert.False(Scenes.FindObject("On the rope").Exists());
    }

    [Fact]
    public void Whoever_comes_down_a_rope_keeps_his_clothes_and_his_gun()
    {
        TrickYard.Enter();
        var land = new Vector3(0f, 0f, 15f);
        RopeTransport.Create(1, land, Vector3.UnitZ);
        Loop.StepFor(RopeTransport.FlyIn + 1f);
        for (var slot = 0; slot < 2; slot++)
        {
            EnemyHeliDrop.Slide(1, EnemyRole.Standard, slot);
            Loop.StepFor(RopeTransport.Slide + 0.1f);
            var seen = Scenes.FindObject("On the rope")!;
            var soldier = EnemyPool.Spawn(EnemyRole.Standard, EnemyHeliDrop.RopeBottom(land, Vector3.UnitZ, slot));
            // Same compares references: figure and soldier must share the very mesh, or his looks
            // would change as he lands.
            Assert.Same(Clothes(seen), Clothes(soldier.Object));
            Assert.Same(Gun(seen), Gun(soldier.Object));
            // Lets the first figure vanish, so that the search by name in the next round finds the
            // second one.
            Loop.Step(1f / 60f);
        }

        static Mesh Clothes(SceneObject body) => body.GetInChildren<SkinnedRenderer>()!.Mesh!;
        static Mesh Gun(SceneObject body) => body.Transform.FindDeep("Gun")!.Object.GetInChildren<MeshRenderer>()!.Mesh!;
    }

    /// <summary>The last film may show him.</summary>
    [Fact]
    public void Whoever_is_on_a_rope_when_the_run_is_lost_comes_down_and_stays()
    {
        TrickYard.Enter();
        RopeTransport.Create(1, new Vector3(0f, 0f, 15f), Vector3.UnitZ);
        Loop.StepFor(RopeTransport.FlyIn + 1f);
        EnemyHeliDrop.Slide(1, EnemyRole.Standard, slot: 0);
        GameSession.I!.ServerEndRun();
        EnemyHeliDrop.Leave(1);
        // No soldier spawns after the end of the run, so nothing replaces the figure. It has to
        // reach the ground and outlast the craft.
        Assert.True(TrickYard.Until(static () => !Scenes.FindFirst<RopeTransport>().Exists(), 20f));
        Assert.Equal(0f, Scenes.FindObject("On the rope")!.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void Whoever_comes_from_a_shelf_reads_nothing_of_a_helicopter_that_has_left()
    {
        TrickYard.Enter();
        PlayerHud.Silenced.Hold(this);
        EnemyHeliDrop.Create(1, new Vector3(0f, 0f, 15f), Vector3.UnitZ);
        EnemyHeliDrop.Leave(1);
        // The display stays silenced until the time of arrival has passed. A message that was
        // merely held back would appear after the release.
        Loop.StepFor(RopeTransport.FlyIn + 0.5f);
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.5f);
        Assert.DoesNotContain(Scenes.FindAll<LocText>(), static text => text.Text == "ENEMY HELICOPTER - WATCH THE RED SMOKE");
    }

    /// <summary>The yard ends a few metres behind them.</summary>
    [Fact]
    public void Red_smoke_beside_the_ropes_rises_from_the_ground()
    {
        TrickYard.Enter();
        EnemyHeliDrop.Create(1, new Vector3(0f, 0f, 42f), -Vector3.UnitZ);
        var smoke = Scenes.FindFirst<SignalSmoke>()!.Transform.Position;
        // The ray starts 1 m above the smoke and is 1.5 m long, so it finds ground down to half a
        // metre below it. Beyond the edge of the yard it would find none.
        Assert.True(Physics.Ray(smoke + Vector3.UnitY, -Vector3.UnitY, 1.5f, Combatant.EnvMask, out _), $"{smoke}");
    }

    [Fact]
    public void A_mortar_team_digs_in_far_from_everybody()
    {
        var crew = GameAssets.I!.Enemy(EnemyRole.MortarCrew)!;
        List<Vector3> men = [];
        Follow(Begin(76), enemy =>
        {
            if (enemy.Archetype == crew) men.Add(enemy.Transform.Position);
        });
        Assert.Equal(2, men.Count);
        Assert.Equal(1.1f, Vector3.Distance(men[0], men[1]), 0.1f);
        // Allows one metre less than the rule, as the men stand beside the middle of their pit.
        Assert.True(LateSpots.NearestPlayerSide(men[0], standingHumans: false) >= LateSquads.PitMinFromPlayers - 1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_mortar_team_does_not_dig_in_around_a_sentry()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // The same question is asked before and after a sentry stands at the answer, so only the
        // sentry can move the pit.
        var guarded = Pit();
        SentryView.Create(1, guarded, 0f, decides: false, grenade: false);
        Assert.True(Maths.FlatDistance(Pit(), guarded) > 5f);

        static Vector3 Pit() => LateSpots.MortarPit([], default)!.Value.position;
    }

    [Fact]
    public void A_boss_is_answered_while_he_lives()
    {
        var director = Begin(1);
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        // Any living enemy can be the master here; the director is simply told that he is one.
        var boss = EnemyAI.Alive[0];
        var others = director.EnemiesRemaining;
        director.ServerBossReinforce(boss, EnemyRole.Rusher, 3, 12f, EnemyVariant.None);
        Loop.Step(1f / 30f);
        Assert.Equal(others + 3, director.EnemiesRemaining);
        // Waits at most 6 s, and stops at the first who comes. Some of the three are then still to
        // come, and only so can the boss's death hold them back.
        for (var left = 60; left > 0 && Called() < 1; left--) Loop.StepFor(0.1f, 1f / 30f);
        Assert.InRange(Called(), 1, 2);
        boss.Health!.Kill(default);
        var came = Called();
        Loop.StepFor(3f, 1f / 30f);
        Assert.Equal(came, Called());
        Assert.Empty(Errors);

        int Called() => EnemyAI.Alive.Count(enemy => enemy.BossMaster == boss || enemy.Archetype!.role == EnemyRole.Rusher);
    }

    [Fact]
    public void Leaders_and_mortars_choose_whom_they_shell()
    {
        static StrikeCandidate At(float range, bool sentry = false, bool open = true, float exit = -1f) => new(sentry, true, open, exit >= 0f, exit, range, true);
        // Candidates are answered by their index. Open sky at 28 m beats a roof with its exit 1
        // away, and of two under roofs the nearer exit wins, though its man is farther off. At 29
        // m nobody is left to choose.
        Assert.Equal((StrikeAim.Sentry, 1), Strike(At(5.9f), At(10f, sentry: true)));
        Assert.Equal((StrikeAim.PlayerOpenSky, 0), Strike(At(28f), At(10f, open: false, exit: 1f)));
        Assert.Equal((StrikeAim.PlayerExit, 1), Strike(At(9f, open: false, exit: 4f), At(20f, open: false, exit: 1f), At(7f, sentry: true)));
        Assert.Equal((StrikeAim.None, -1), Strike(At(29f)));

        static MortarTarget Seen(float dwell, float since, bool open = true, MortarMission instead = MortarMission.None, float fromLast = 999f) => new(true, open, dwell, 60f, since, instead, 60f, fromLast);
        // A stay of 6 outweighs the longer wait of the other, 90 against 10. With a stay of 5, the
        // longer wait decides.
        Assert.Equal((MortarMission.Direct, 1), Shell(Seen(0f, 90f), Seen(6f, 10f)));
        Assert.Equal((MortarMission.Direct, 0), Shell(Seen(0f, 90f), Seen(5f, 10f)));
        // The first offers only an approach and the second lies 2 from the last target, so the
        // third is taken in spite of his short wait.
        Assert.Equal((MortarMission.Exit, 2), Shell(Seen(0f, 90f, open: false, MortarMission.Approach), Seen(0f, 80f, open: false, MortarMission.Exit, fromLast: 2f), Seen(0f, 10f, open: false, MortarMission.Exit)));
        Assert.Equal((MortarMission.None, -1), Shell());
        Assert.Equal((16.25f, 22.25f), (MortarRules.Cycle(3, MortarMission.Direct), MortarRules.Cycle(3, MortarMission.Exit)));

        static (StrikeAim, int) Strike(params StrikeCandidate[] targets) => (LateEnemyRules.ChooseStrike(targets, out var index), index);
        // The pattern "is var" matches whatever Pick returns, and only gives the index a name
        // within the expression. Pick must run first, since it also sets the mission.
        static (MortarMission, int) Shell(params MortarTarget[] targets) => MortarRules.Pick(targets, out var mission) is var index ? (mission, index) : default;
    }

    [Theory]
    [InlineData(0f,   69.9f, true)]
    [InlineData(29f,  40f,   true)]
    [InlineData(40f,  40f,   false)]
    [InlineData(0f,   70.1f, false)]
    [InlineData(180f, 20f,   false)]
    public void A_gun_fires_ahead(float bearing, float range, bool inArc)
    {
        // The gun stands off the origin and is turned by 70 degrees, so a rule that measured from
        // the world's axes would fail.
        var (gun, yaw) = (new Vector2(3f, -5f), 70f);
        var way = Look.Yaw(yaw + bearing).Forward() * range;
        Assert.Equal(inArc, LateSquadRules.InGunArc(gun, yaw, gun + new Vector2(way.X, way.Z)));
    }

    /// <summary>
    /// The last argument is the health that must remain. From 40 health, 25 may go. Armor that
    /// absorbs half doubles this to 50. With only 10 armor the blow may be 25 + 10 = 35, and a
    /// scale of 0.5 makes that 70. At 15 health nothing may be dealt.
    /// </summary>
    [Theory]
    [InlineData(15f, 0f,  0.5f, 1f,  0f)]
    [InlineData(40f, 0f,  0.5f, 1f,  25f)]
    [InlineData(40f, 80f, 0.5f, 1f,  50f)]
    [InlineData(40f, 10f, 0.5f, 0.5f, 70f)]
    public void A_strike_leaves_a_companion_alive(float health, float armor, float absorb, float scale, float most) =>
        Assert.Equal(most, LateSquadRules.CompanionStrikeAmount(140f, health, armor, absorb, scale, 15f));

    /// <summary>
    /// Loads the level and lets it run for half a second before the wave starts. The player cannot
    /// be hurt, so that a long wave doesn't end with his death.
    /// </summary>
    private WaveDirector Begin(int wave)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(wave);
        return WaveDirector.I;
    }

    /// <summary>Plays a wave whose enemies fall half a second after they have come.</summary>
    private static void Follow(WaveDirector director, Action<EnemyAI> came)
    {
        EnemyAI.AnySpawned.ListenAlways(came);
        // At most 900 rounds of half a second, or 450 s of play, so a wave that never ends cannot
        // hang the test.
        for (var left = 900; left > 0 && director.Phase == WavePhase.Active; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            // Goes through a copy, because a death may take somebody out of Alive during the loop.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }
    }
}

/*
 * Checks what waves bring: how many enemies for which squad, how long the breaks are, where and
 * when enemies, bosses and gunships turn up, and how the last of a wave are brought to a fight.
 * Tests that play a wave load a map, step briefly, start the wave on WaveDirector and step on in
 * slices of 1/30 s, often killing enemies between the steps to get to the moment they need. Others
 * hand numbers straight to the tables or to WaveStallRules and need no scene. PlayToTheLast gives
 * several of them the same start: the first wave with one enemy left.
 */
namespace Quellor.Game.Tests;

/// <summary>What comes in each wave, for which squad, and how long one may rest before it.</summary>
public sealed class WaveTests : GameTest
{
    [Fact]
    public void The_tables_keep_their_own_rules()
    {
        Assert.Empty(ClimbTuning.Validate());
        Assert.Empty(VeteranMix.Validate());
        Assert.Empty(MapDifficulty.Validate(250f, 4, 4, 4));
        // Map b sets twistSwaps without lateTwist and leaves healthMult at its default, which is
        // below the 2 of map a. One call has to report both mistakes.
        MapInfo[] maps = [new() { id = "a", healthMult = 2f }, new() { id = "b", unlockRank = 9, twistSwaps = 2 }];
        Assert.Equal(
            ["b: lateTwist and twistSwaps must be set together", "b: healthMult is below a's (a later map must not be easier)"],
            MapDifficulty.Validate(maps, 250f, 4, 4, 4));
    }

    [Fact]
    public void Every_wave_brings_somebody_and_asking_for_one_changes_none()
    {
        static string Told(WaveDef def) => string.Join('|', def.pushes.SelectMany(push => push.groups).Select(group => $"{group.count}{group.role}{group.variant}{group.elite}"));
        // ToList reads the waves now. Left lazy, the query would run when it is compared, after
        // the loop, and a wave changed by asking would be compared with itself.
        var before = Enumerable.Range(1, 21).Select(wave => Told(WaveDefinitions.Get(wave))).ToList();
        for (var wave = 1; wave <= 130; wave++)
        {
            var def = WaveDefinitions.Get(wave);
            Assert.True(def.pushes.Sum(push => push.Total) >= 6 && def.pushes.All(push => push.groups.Length > 0), $"wave {wave}");
            // Up to wave 99 no more than 18 may be alive at once for a lone player. From wave 100
            // on, as many are added as wave 100 has bosses.
            Assert.InRange(def.maxAliveSolo, 4, 18 + (wave > 99 ? BossSchedule.Here(100).Length : 0));
        }

        Assert.Equal(before, Enumerable.Range(1, 21).Select(wave => Told(WaveDefinitions.Get(wave))));
    }

    /// <summary>
    /// count is what the plan asks for, come is what this squad gets. Alone, five Standard shrink
    /// to three; with one companion all five come. Five companions count as three, as the label
    /// "SOLO 1+3" tells, and two humans with one companion still meet a single Heavy.
    /// </summary>
    [Theory]
    [InlineData(1, 0, "ALONE",                  EnemyRole.Standard, 5, 3)]
    [InlineData(1, 0, "ALONE",                  EnemyRole.Hornet,   4, 3)]
    [InlineData(1, 1, "SOLO",                   EnemyRole.Standard, 5, 5)]
    [InlineData(1, 5, "SOLO 1+3",               EnemyRole.Hound,    5, 4)]
    [InlineData(2, 1, "CO-OP+ (solo counts)",   EnemyRole.Heavy,    1, 1)]
    public void A_larger_squad_meets_more_of_them(int humans, int companions, string label, EnemyRole role, int count, int come)
    {
        var row = SquadTuning.For(humans, companions);
        Assert.Equal((label, come), (row.label, SquadTuning.ScaleCount(row, role, count)));
        // Asking twice for the same squad has to give the same row object and not an equal one.
        Assert.Same(row, SquadTuning.For(humans, companions));
    }

    [Theory]
    [InlineData(2,   false, 30f, 45f)]
    [InlineData(6,   false, 30f, 60f)]
    [InlineData(26,  true,  35f, 60f)]
    [InlineData(60,  false, 29f, 44f)]
    [InlineData(100, false, 45f, 75f)]
    public void Breaks_are_longer_after_bosses_late_in_the_climb_and_for_fingers(int wave, bool afterBoss, float keys, float touch)
    {
        var director = new SceneObject("Waves").Add<WaveDirector>();
        Assert.Equal(keys, director.IntermissionBefore(wave, afterBoss), 3);
        // The same director has to answer by the profile in force when it is asked, not by the one
        // it began with: before wave 6 a phone gets 60 s instead of 30.
        Device.Profile = DeviceProfile.SimulatedPhone;
        Assert.Equal(touch, director.IntermissionBefore(wave, afterBoss), 3);
    }

    [Fact]
    public void Enemies_come_from_where_nobody_looks()
    {
        var seen = new List<string>();
        var came = 0;
        void Check(EnemyAI enemy)
        {
            came++;
            var at = enemy.Transform.Position;
            // A place counts as seen when somebody of the squad is nearer than 15 m, or when his
            // eyes reach a point 1.7 m above the ground there, about the height of a head.
            foreach (var body in Combatant.PlayerSide)
                if (Vector3.Distance(body.Transform.Position, at) < 15f || Combatant.CanSee(body.EyePoint, at + Vector3.UnitY * 1.7f)) seen.Add($"{at}");
        }

        // Has to listen before the trial begins, or the first ones would come unchecked.
        EnemyAI.AnySpawned.ListenAlways(Check);
        Content.Trial.Play("Zirodidez", 4, lastWave: 4, prepare: hand => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object));
        // Without this, a trial in which hardly anybody came would pass, as the list would be
        // empty too.
        Assert.True(came > 20);
        Assert.Empty(seen);
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(3, 1)]
    public void Somebody_comes_by_each_gate_that_players_are_told_of(int men, int directions)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        var (gates, told) = (Scenes.FindAll<SpawnRegion>(), "");
        // Keeps the latest gate announced; the check below compares it with the zone of the gate
        // nearest to an enemy.
        WaveDirector.PushAnnounced.ListenAlways((said, _) => told = said);
        var wave = WaveDefinitions.W("", WaveModifier.None, 6, 6, 7f, 0.3f, WaveDefinitions.P(directions, WaveDefinitions.G(EnemyRole.Standard, men, SpawnTactic.Assault)));
        for (var i = 0; i < 12; i++)
        {
            // Makes each gate look unused for a long time, so that the choice in one round doesn't
            // hang on the round before.
            foreach (var gate in gates) gate.LastUsedTime = -99f;
            WaveDirector.I!.StartWave(1, wave);
            Loop.StepFor(3.6f, 1f / 30f);
            // The announcement is in capitals, so the zone is put in capitals too. One living
            // enemy whose nearest gate bears the announced name is enough, as a push from two
            // directions has others elsewhere.
            Assert.Contains(EnemyAI.Alive, enemy => gates.MinBy(gate => Vector3.Distance(gate.GatePosition, enemy.Transform.Position))!.zone.ToUpperInvariant() == told);
        }
    }

    [Fact]
    public void A_squad_that_guards_every_gate_gets_its_fight()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Harrier];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        var player = PlayerCombat.Local!;
        var squad = CompanionAI.SquadOf(player);
        var gates = Scenes.FindAll<SpawnRegion>().FindAll(static region => region.openFromWave == 1);
        // The loop below needs one guard for each gate open from wave 1: the companions take the
        // first ones, the player the last.
        Assert.Equal(gates.Count, squad.Count + 1);
        for (var i = 0; i < gates.Count; i++)
        {
            Assert.True(SpawnPockets.TryExit(gates[i].points[0].Position, out var post));
            if (i == squad.Count) player.motor!.Teleport(post, 0f);
            else
            {
                Assert.True(squad[i].Walk.PutAt(post));
                // A companion who is switched off stays at his post; otherwise he would walk away
                // and leave the gate unguarded.
                squad[i].Enabled = false;
            }
        }

        WaveDirector.I!.StartWave(1);
        Assert.True(TrickYard.Until(static () => EnemyAI.Alive.Count > 0, 20f));
        var first = EnemyAI.Alive[0].Transform.Position + Vector3.UnitY;
        // With all gates guarded somebody still has to come within 20 s, and at the first look
        // nobody of the squad may see the point 1 m above his feet.
        Assert.DoesNotContain(Combatant.PlayerSide, body => Combatant.CanSee(body.EyePoint, first));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Ways_from_far_gates_to_a_whole_squad_are_not_all_sought_in_one_frame()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Harrier, CompanionKind.Engineer];
        Scenes.LoadNow("Kilnscar");
        Loop.StepFor(1f, 1f / 30f);
        // Up on the rim, around the pit from most gates.
        var rim = new Vector3(43.8f, 9.8f, 31.7f);
        PlayerCombat.Local!.motor!.Teleport(rim, 0f);
        foreach (var one in CompanionAI.All) one.Walk.PutAt(rim);
        WaveDirector.I!.StartWave(15);
        // SearchWork is a running total, so the work of one frame is what it has grown by since
        // the frame before. Both values are assigned together below: the right side is worked out
        // first and still uses the old total.
        var (most, before) = (0L, Navigation.SearchWork);
        for (var frame = 0; frame < 70; frame++)
        {
            Loop.Step(1f / 30f);
            (most, before) = (Math.Max(most, Navigation.SearchWork - before), Navigation.SearchWork);
        }

        // The dearest one takes half of this.
        Assert.InRange(most, 1, 1500);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_who_gets_lost_holds_up_the_wave(bool canWalk)
    {
        var last = PlayToTheLast();
        var agent = last.Object.Get<NavigationAgent>()!;
        var far = new Vector3(90f, 0f, 90f);
        // While the agent is off, he stays where he is put, and the navigation doesn't pull him
        // back.
        agent.Enabled = false;
        last.Transform.Position = far;
        Loop.StepFor(6f, 1f / 30f);
        agent.Enabled = canWalk;
        Loop.StepFor(1.5f, 1f / 30f);
        // Up to here nobody may have helped him: he still has to be within 8 m of where he was
        // lost. Otherwise the second half would prove nothing.
        Assert.True(Vector3.Distance(far, last.Transform.Position) < 8f, "it doesn't find back by itself");
        Loop.StepFor(4f, 1f / 30f);
        // The two cases part here. One who can walk again is kept and is now more than 30 m from
        // where he was lost. One who can't is taken out of the game, and the wave ends without
        // him.
        Assert.Equal(canWalk, last.Exists());
        if (canWalk) Assert.True(Vector3.Distance(far, last.Transform.Position) > 30f);
        else Assert.NotEqual(WavePhase.Active, WaveDirector.I!.Phase);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_wave_lasts_until_everybody_has_come_whatever_the_way()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(1);
        while (director.EnemiesRemaining > 0)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            // Claims two more enemies who never come. They are part of EnemiesRemaining, so the
            // wave must stay active even when nobody is alive, and the count stops at 2. That is
            // why the loop needs its break: its own condition would stay true.
            director.OnTheWay.Hold(this, 2);
            Assert.Equal(WavePhase.Active, director.Phase);
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
            if (director.EnemiesRemaining == 2 && EnemyAI.Alive.Count == 0) break;
        }

        // A shield bearer of his own was to come later. Nobody else is left, so he comes now, and everybody is told.
        director.AnnounceLater(new WaveDirector.SpawnOrder(EnemyRole.Bastion, SpawnTactic.Assault, elite: false, EnemyVariant.None), 30f);
        // With the claim gone, the announced Bastion is the only one left. He was due in 30 s, but
        // he has to be told of within the next two.
        director.OnTheWay.Release(this);
        Loop.StepFor(2f, 1f / 30f);
        // The one remaining is the Bastion, who is counted before he is there and so keeps the
        // wave from ending.
        Assert.Equal((WavePhase.Active, 1), (director.Phase, director.EnemiesRemaining));
        Assert.Matches("^BASTION INBOUND - [A-Z]+ GATE$", Banner());
        for (var left = 30; left > 0 && EnemyAI.Alive.Count == 0; left--) Loop.StepFor(1f, 1f / 30f);
        Assert.Equal(EnemyRole.Bastion, Assert.Single(EnemyAI.Alive).Archetype!.role);

        // GoesOn keeps a wave active though nobody is left and nobody is to come. Once it is
        // released, a single step has to be enough to complete the wave.
        director.GoesOn.Hold(this);
        EnemyAI.Alive[0].Health!.Kill(default);
        Loop.StepFor(1f, 1f / 30f);
        Assert.Equal(WavePhase.Active, director.Phase);
        director.GoesOn.Release(this);
        Loop.Step(1f / 30f);
        Assert.Equal(WavePhase.WaveComplete, director.Phase);
        Assert.Empty(Errors);
    }

    /// <summary>Whoever is quick gets the next one at once, but not two together.</summary>
    [Fact]
    public void A_boss_who_comes_to_an_empty_field_has_it_to_himself_for_a_while()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        EnemyRole[] bosses = [EnemyRole.SniperAce, EnemyRole.DemolitionChief, EnemyRole.FlameJuggernaut];
        // Three bosses in one push, one to a group. The order of the array is the order in which
        // they have to come.
        WaveDirector.I!.StartWave(50, new WaveDef { modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [.. bosses.Select(static role => new GroupDef(role, 1, SpawnTactic.Assault))] }] });
        Wait();
        EnemyAI.Alive[0].Health!.Kill(default);
        Loop.StepFor(0.5f, 1f / 30f);
        Wait();
        Assert.Equal(bosses[1], EnemyAI.Alive[0].Archetype!.role);
        // The second boss is left alive. Two seconds after the usual delay for a heavy the third
        // must still be waiting.
        Loop.StepFor(DirectorTuning.HeavyInboundDelay + 2f, 1f / 30f);
        Assert.Single(EnemyAI.Alive);
        Assert.Empty(Errors);

        static void Wait()
        {
            // Ends with the first enemy alive, or after 600 steps, which are 20 s, if nobody
            // comes.
            for (var left = 600; left > 0 && EnemyAI.Alive.Count == 0; left--) Loop.Step(1f / 30f);
        }
    }

    [Fact]
    public void Nobody_is_sent_to_a_gate_for_a_boss_who_comes_on_ropes()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.StartWave(50, new WaveDef { modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.ShadowCell, 1, SpawnTactic.Assault)] }] });
        for (var left = 20; left > 0 && !Banner().Contains("INBOUND"); left--) Loop.StepFor(0.5f, 1f / 30f);
        // Compared as a whole: a gate named after the boss would fail. Nor may there be smoke, as
        // he doesn't come by a gate.
        Assert.Equal("SHADOW CELL INBOUND", Banner());
        Assert.Null(Scenes.FindFirst<SignalSmoke>());
    }

    [Fact]
    public void Whoever_comes_from_a_shelf_isnt_told_that_a_boss_is_here_who_has_fallen_meanwhile()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(50, new WaveDef { modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.MercenaryCaptain, 1, SpawnTactic.Assault)] }] });
        Assert.True(TrickYard.Until(static () => Banner().Contains("INBOUND"), 20f));
        // The display is silenced while he arrives and falls, so the news of his arrival can only
        // wait. After the release it must have been dropped: the title that follows "INBOUND" has
        // to be the one of his end.
        PlayerHud.Silenced.Hold(this);
        Assert.True(TrickYard.Until(static () => BossMove.All.Count > 0, 12f));
        foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        Loop.StepFor(0.5f, 1f / 30f);
        PlayerHud.Silenced.Release(this);
        Assert.True(TrickYard.Until(static () => !Banner().Contains("INBOUND"), 5f));
        Assert.Equal("MERCENARY CAPTAIN ELIMINATED", Banner());
    }

    /// <summary>
    /// Gives the title as it stands in the banner, and doesn't ask whether the banner is visible.
    /// It needs a loaded scene with the display in it, as a text that isn't found ends in a null
    /// reference.
    /// </summary>
    private static string Banner() => Scenes.FindAll<LocText>().Find(static text => text.Object.Name == "Title" && text.Rect.Parent!.Object.Name == "Banner")!.Text;

    [Fact]
    public void Launcher_heavies_are_told_of_a_wave_before()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(18);
        for (var left = 200; left > 0 && director.Phase == WavePhase.Active; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            // ToArray takes a copy, as a kill may change the list of the living while it is being
            // walked through.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        var told = false;
        // The notice may be up for a short time only, so it is looked for every half second, for
        // 30 s at most.
        for (var left = 60; left > 0 && !told; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            told = Scenes.FindAll<UiText>().Exists(static text => text.Text == "NEXT WAVE: LAUNCHER HEAVIES");
        }

        Assert.True(told);
    }

    [Fact]
    public void Bosses_of_one_wave_come_one_after_the_other_with_their_men()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var assets = GameAssets.I!;
        // The list belongs to assets that are shared, so it is put back in the finally block, also
        // when a check fails.
        var before = assets.enemies;
        try
        {
            var rifleman = assets.Enemy(EnemyRole.Standard)!;
            // Makes a boss out of a rifleman: weapons and template are his, and what is told of
            // him, his danger and his role are set here.
            EnemyArchetype Boss(EnemyRole role) => new()
            {
                role = role, displayName = "Boss", weapon = rifleman.weapon, tierWeapons = rifleman.tierWeapons, template = rifleman.template,
                danger = 2.5f, call = EnemyCall.Heavy, armoured = false, burns = true, news = EnemyNews.BigOneDown, picture = HudIcons.KillerSoldier,
            };
            assets.enemies = [.. before, Boss(EnemyRole.FlameJuggernaut), Boss(EnemyRole.MercenaryCaptain)];
            // On the fifth map these two share the last wave, and the captain leaves his men at home.
            MapCatalog.Supposed = MapCatalog.Get("chaffmoor");
            var director = WaveDirector.I!;
            director.StartWave(100);
            var came = new Dictionary<EnemyRole, float>();
            for (var left = 600; left > 0 && came.Count < 2; left--)
            {
                Loop.StepFor(0.5f, 1f / 30f);
                // Bosses stay alive and only their first sight is noted; TryAdd keeps the earlier
                // time. All others are killed, so that they don't hold up the second boss.
                foreach (var enemy in EnemyAI.Alive.ToArray())
                    if (enemy.IsBoss) came.TryAdd(enemy.Archetype!.role, Clock.Time);
                    else enemy.Health!.Kill(default);
            }

            // The first boss is still alive when the second comes, so this is the gap that is kept
            // while one is being fought. It is measured in steps of half a second.
            Assert.InRange(came[EnemyRole.MercenaryCaptain] - came[EnemyRole.FlameJuggernaut], 19f, 33f);
            Assert.True(director.ExtractionBossUp || director.Extraction == ExtractPhase.Called);

            MapCatalog.Supposed = MapCatalog.Get("zirodidez");
            // Clears the two bosses of the wave before, as the loop below takes the first boss it
            // finds for the new one.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
            director.StartWave(100);
            for (var left = 600; left > 0 && !EnemyAI.Alive.Exists(enemy => enemy.IsBoss); left--)
            {
                // Killing comes before the step. Men who arrive in the same step as their captain
                // are therefore still alive when the loop ends, and can be counted.
                foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
                Loop.StepFor(0.5f, 1f / 30f);
            }

            var captain = EnemyAI.Alive.Find(enemy => enemy.IsBoss)!;
            Assert.Equal(2, EnemyAI.Alive.Count(enemy => enemy != captain && Vector3.Distance(enemy.Transform.Position, captain.Transform.Position) < 4f && enemy.Variant == EnemyVariant.Operator));
            Assert.Empty(Errors);
        }
        finally
        {
            assets.enemies = before;
        }
    }

    /// <summary>
    /// Acts and the seconds at which they come. In the first row nobody is hurt: the hunt begins at
    /// 10, and from then on a relocation follows every 20 s. In the second row progress at 10 and
    /// at 30 starts the wait anew, so there are hunts at 20 and 40, and relocations at 60 and 80.
    /// </summary>
    [Theory]
    [InlineData("0 10 30 50 70 90 110 130", "Hunt Relocate Relocate Relocate Relocate Relocate Relocate", -1f)]
    [InlineData("30 20 40 60 80", "Hunt Hunt Relocate Relocate", 30f)]
    public void The_last_of_a_wave_are_sent_hunting_then_brought_near(string times, string acts, float hurtAt)
    {
        var clock = default(WaveStallRules.Clock);
        // The first number of times is no act. It is put in as it stands, so that the whole text
        // can be compared; the acts begin with the second.
        List<string> seen = [], when = [times.Split(' ')[0]];
        for (var now = 0f; now <= (hurtAt < 0f ? 130f : 80f); now++)
        {
            var act = WaveStallRules.Step(ref clock, WaveStallRules.InTail(true, true, 1, false), 1, now == hurtAt || (hurtAt > 0f && now == 10f), now);
            if (act == WaveStallRules.Act.None) continue;
            seen.Add($"{act}");
            when.Add($"{now}");
        }

        Assert.Equal((times, acts), (string.Join(' ', when), string.Join(' ', seen)));
        // With three left it is not yet the tail of the wave, whereas one left was enough for it
        // above.
        Assert.False(WaveStallRules.InTail(true, true, 3, false));
    }

    [Fact]
    public void A_gunship_that_is_only_scratched_leaves_after_two_minutes()
    {
        var clock = default(WaveStallRules.Clock);
        var left = 0f;
        for (var now = 0f; left <= 0f && now < 600f; now++)
        {
            // Progress every 15 s puts off the hunt, but not this limit: GivesUp has to be true at
            // 120 s all the same. The loop ends with the first such time, as left is then above 0.
            WaveStallRules.Step(ref clock, inTail: true, 1, progress: now % 15f == 0f, now);
            if (WaveStallRules.GivesUp(clock, now)) left = now;
        }

        Assert.Equal(120f, left);
    }

    /// <summary>
    /// The first two rows give the limit for one that nobody hurts: 89 s are not enough, 90 s are.
    /// One that was hit 3 s ago leaves after 301 s if the players have spared it for 31 s, but
    /// stays if they have spared it for just 3 s. After 600 s it leaves even then.
    /// </summary>
    [Theory]
    //          unhurt for, spared by players for, here for: leaves
    [InlineData(89f,  200f, 200f, false)]
    [InlineData(90f,  200f, 200f, true)]
    [InlineData(3f,   31f,  301f, true)]
    [InlineData(3f,   3f,   301f, false)]
    [InlineData(3f,   3f,   600f, true)]
    public void A_boss_in_the_air_never_leaves_whoever_has_just_hit_it(float unhurt, float spared, float here, bool leaves) => Assert.Equal(leaves, WaveStallRules.BossGivesUp(unhurt, spared, here));

    [Fact]
    public void A_last_soldier_who_only_scratches_his_enemy_makes_an_end_of_it()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // The director would judge the soldier by its own clock; here the test runs the rules by
        // hand.
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.Object.Get<Health>()!.Invulnerable.Hold(this);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, new Vector3(16.3f, 0f, 1.5f));
        Loop.StepFor(10f, 1f / 30f);
        // He has to begin with the player in sight and more than 12 m away, or his coming near
        // would prove nothing.
        Assert.True(soldier.SeesTarget && Distance() > 12f, $"{Distance()} m away");

        var clock = default(WaveStallRules.Clock);
        // Ninety seconds are told to the rules without a step of the game. Each call but the first
        // reports progress, as from one who keeps scratching his enemy, and the rules still have
        // to ask for a storm. That order is then handed to the soldier.
        for (var now = 0f; now <= 90f; now += 5f)
            if (WaveStallRules.Step(ref clock, inTail: true, 1, progress: now > 0f, now) == WaveStallRules.Act.Storm) soldier.ServerStallHunt(null, storm: true);
        Loop.StepFor(10f, 1f / 30f);
        Assert.True(Distance() < 4f, $"{Distance()} m away");

        float Distance() => Vector3.Distance(soldier.Transform.Position, player.Transform.Position);
    }

    [Theory]
    [InlineData(EnemyRole.SniperAce)]
    [InlineData(EnemyRole.DemolitionChief)]
    [InlineData(EnemyRole.MortarCommander)]
    public void A_boss_who_is_the_last_of_his_wave_goes_on_in_his_own_way_and_so_does_his_crew(EnemyRole role)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(25, new WaveDef { name = "Boss", pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] });
        for (var seconds = 0; seconds < 120; seconds += 5)
        {
            Loop.StepFor(5f, 1f / 30f);
            // Every five seconds the boss gets a scratch, so the wave doesn't count as standing
            // still. His mortar crew is spared, as the check is about them too; all others fall,
            // so that he is the last.
            foreach (var enemy in EnemyAI.Alive.ToArray())
                if (enemy.IsBoss) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1f, attackerTeam = Team.Players });
                else if (enemy.Archetype!.role != EnemyRole.MortarCrew) enemy.Health!.Kill(default);
        }

        Assert.Single(BossMove.All);
        // Neither the boss nor anybody who has him as master may have been sent hunting: that
        // would break off their own way of fighting.
        Assert.DoesNotContain(EnemyAI.Alive, enemy => (enemy.IsBoss || enemy.BossMaster is not null) && enemy.StallHunting);
    }

    [Theory]
    [InlineData(EnemyRole.MinigunBrute, EnemyRole.SiegeShield, 1)]
    // More than may be there at once: the others wait for their turn, and mustn't hold up anybody else.
    [InlineData(EnemyRole.Kite, EnemyRole.Kite, 3)]
    public void Soldiers_come_while_the_squad_only_waits_for_slow_bosses_or_sees_none_but_gunships(EnemyRole one, EnemyRole other, int of)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        GroupDef[] first = [new(one, of, SpawnTactic.Assault), new(other, of, SpawnTactic.Assault)];
        director.StartWave(25, new WaveDef { name = "Bosses", pushes = [new PushDef { groups = first }, new PushDef { groups = [new GroupDef(EnemyRole.Standard, 2, SpawnTactic.Assault)] }] });
        var seconds = 0;
        // Bosses may bring riflemen of their own. Those have a BossMaster and don't count; only
        // one without a master shows that the second push has come.
        for (; seconds < 60 && !EnemyAI.Alive.Exists(static enemy => enemy is { Archetype.role: EnemyRole.Standard, BossMaster: null }); seconds++) Loop.StepFor(1f, 1f / 30f);
        // No boss is killed here, so the soldiers have to come within 20 s though all of the first
        // push are still alive or waiting.
        Assert.InRange(seconds, 1, 20);
    }

    /// <summary>Others are still to come for a player who sees nobody.</summary>
    [Fact]
    public void Who_works_at_a_mortar_is_not_brought_near()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        // Claims one more enemy to come, so the two men at the mortar are not the last of the wave
        // while the player sees nobody.
        WaveDirector.I!.OnTheWay.Hold(this, 1);
        WaveDirector.I.StartWave(25, new WaveDef { name = "Mortar", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.MortarCrew, 2, SpawnTactic.Assault)] }] });
        Loop.StepFor(30f, 1f / 30f);
        Assert.Equal(2, EnemyAI.Alive.Count(static man => MortarPit.Near(man.Transform.Position) is not null));
    }

    /// <summary>Their gaps are there for squads that still fight.</summary>
    [Fact]
    public void Whoever_has_killed_one_boss_soon_meets_the_next()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        GroupDef[] bosses = [new(EnemyRole.MinigunBrute, 1, SpawnTactic.Assault), new(EnemyRole.SiegeShield, 1, SpawnTactic.Assault), new(EnemyRole.SniperAce, 1, SpawnTactic.Assault)];
        WaveDirector.I!.StartWave(25, new WaveDef { name = "Bosses", pushes = [new PushDef { groups = bosses }] });
        // quiet is the time since a boss was last seen, longest the greatest such gap, and came
        // the number of bosses so far.
        var (quiet, longest, came) = (0f, 0f, 0);
        for (var left = 100; left > 0 && came < bosses.Length; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            quiet += 0.5f;
            var there = EnemyAI.Alive.Count(static enemy => enemy.IsBoss);
            // Looked at every half second: two bosses at once would fail here.
            Assert.InRange(there, 0, 1);
            if (there == 0) continue;
            // The wait for the first boss is no gap between two, so it is left out: came is still
            // 0 when it is compared, and is raised afterwards.
            if (came++ > 0) longest = Math.Max(longest, quiet);
            quiet = 0f;
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        Assert.Equal(bosses.Length, came);
        // Three bosses leave two gaps. The longer one has to be at least 7 s, so that there is a
        // pause, and at most 12 s.
        Assert.InRange(longest, 7f, 12f);
    }

    [Fact]
    public void Whoever_gets_nowhere_at_the_end_is_brought_near_unseen()
    {
        var last = PlayToTheLast();
        var player = PlayerCombat.Local!;
        // He neither moves nor fires, far behind the hall.
        Assert.True(Navigation.Sample(new Vector3(-33f, 0f, 45.5f), 3f, out var corner) && last.ServerPutAt(corner));
        last.Enabled = false;
        Loop.StepFor(20f, 1f / 30f);
        // He is switched off and can't walk, but after 20 s he is still marked as hunting. What
        // moves him from here on is not his own doing.
        Assert.True(last.StallHunting);
        var before = last.Transform.Position;
        Loop.StepFor(15f, 1f / 30f);
        Assert.True(Vector3.Distance(before, last.Transform.Position) > 5f);
        // The new place must be out of the player's sight, or he would see somebody appear from
        // nowhere.
        Assert.False(Combatant.CanSee(player.Object.Get<Combatant>()!.EyePoint, last.EyePoint));
        Assert.Empty(Errors);
    }

    /// <summary>From up there one has them all before him.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    // No way leads up to him.
    [InlineData(true, true)]
    public void Whoever_comes_for_a_lonely_player_is_brought_near_but_not_while_that_one_flies_a_missile(bool flies, bool standsUp)
    {
        var last = PlayToTheLast();
        var player = PlayerCombat.Local!;
        if (standsUp)
        {
            // The box is 2.6 m high and its middle lies at 1.3 m, so it stands on the ground and
            // the player is put exactly on its top. A box alone offers no way up.
            var yard = new Vector3(-19f, 0f, -1.9f);
            new SceneObject("Container") { Transform = { Position = yard + Vector3.UnitY * 1.3f } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 2.6f, 3f));
            player.motor!.Teleport(yard + Vector3.UnitY * 2.6f, 0f);
        }

        var gear = player.Object.Get<PlayerEquipment>()!;
        if (flies)
        {
            gear.TryGiveSupport(SupportKind.GuidedMissile);
            Press("key/4");
        }

        Assert.Equal(flies, gear.FlyingMissile);
        var gates = Scenes.FindAll<SpawnRegion>().Where(static gate => gate.openFromWave == 1);
        // Of the gates open from the first wave the one farthest from the player, so that coming
        // near is a clear change of place.
        var far = gates.MaxBy(gate => Vector3.Distance(gate.GatePosition, player.Transform.Position))!.points[0].Position;
        Assert.True(last.ServerPutAt(far));
        // Makes it 20 s since he last had a foe, so the test needn't play through that lonely
        // time.
        player.Object.Get<Combatant>()!.LastFoeTime = Clock.Time - 20f;
        // On foot he gets no farther than 9 m.
        Assert.Equal(!flies, TrickYard.Until(() => Vector3.Distance(last.Transform.Position, far) > 12f, 2f));
        Assert.Empty(Errors);
    }

    /// <summary>A lamp pole hides the middle of a soldier and washing his upper half: he appeared before the player's eyes.</summary>
    [Theory]
    [InlineData(0.3f, 0f, false)]
    [InlineData(6f, 0.8f, false)]
    [InlineData(6f, 0f, true)]
    public void Somebody_turns_up_only_where_nothing_of_him_is_seen(float wide, float from, bool hides)
    {
        PortStreet.Enter();
        var ahead = Look.Yaw(PortStreet.Yaw).Forward();
        var screen = new SceneObject("Screen");
        // The screen stands 9 m ahead, the place asked for 12 m ahead in the same line. The screen
        // is 3 m high and its lower edge is at from. One 0.3 m wide leaves his sides in view, one
        // that begins at 0.8 m leaves his legs, and only the wide one that stands on the ground
        // hides him all.
        screen.Transform.SetPose(PortStreet.Place + ahead * 9f + Vector3.UnitY * (from + 1.5f), Look.Yaw(PortStreet.Yaw));
        screen.Add<BoxCollider>(box => box.Size = new Vector3(wide, 3f, 0.1f));
        Loop.StepFor(0.1f);
        Assert.Equal(hides, WaveDirector.IsUnseen(PortStreet.Place + ahead * 12f, away: 5f));
    }

    [Theory]
    // Walks slowly, and behind his shield he never runs.
    [InlineData(EnemyRole.Bastion)]
    [InlineData(EnemyRole.Marksman)]
    public void The_last_of_a_wave_finds_whoever_hides_a_long_way_off(EnemyRole role)
    {
        Scenes.LoadNow("Kilnscar");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(27, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] });
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        var last = EnemyAI.Alive[0];
        player.motor!.Teleport(new Vector3(-7.8f, 5f, -3f), 0f);
        // Sample finds a place to stand within 3 m of the point. It lies some 47 m from the
        // player, and the 20 s below are for that whole distance.
        Assert.True(Navigation.Sample(new Vector3(-2f, 0f, -50f), 3f, out var corner) && last.ServerPutAt(corner));
        var seconds = 0;
        for (; seconds < 60 && !last.SeesTarget; seconds++) Loop.StepFor(1f, 1f / 30f);
        // At least 1 means that he didn't see the player from the start; the count is in seconds
        // played.
        Assert.InRange(seconds, 1, 20);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_boss_lets_the_squad_be_and_comes_for_a_player_who_hides_meanwhile()
    {
        Scenes.LoadNow("Kilnscar");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!.Object.Get<Combatant>()!;
        player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(25, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.SignalJammerBoss, 1, SpawnTactic.Assault)] }] });
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        var boss = EnemyAI.Alive[0];
        PlayerCombat.Local!.motor!.Teleport(new Vector3(-7.8f, 5f, -3f), 0f);
        Assert.True(Navigation.Sample(new Vector3(-2f, 0f, -50f), 3f, out var corner) && boss.ServerPutAt(corner));
        var friend = new SceneObject("Friend");
        friend.Transform.Position = corner;
        friend.Add<Health>(static health => health.team = Team.Players).Invulnerable.Hold(this);
        // The friend has just a body and health and doesn't act. Enlisted and on the players'
        // team, he is somebody whom the boss can fight, and he can't be hurt.
        GameSession.I!.Enlist(friend.Add<Combatant>(static body => body.callsign = "FRIEND"));
        // Sets the boss on the friend beside him, so that he has a reason to stay there and forget
        // the player.
        boss.SetPressureTarget(friend.Get<Combatant>());
        var seconds = 0;
        // Counts seconds until the player's eyes reach the boss's chest, which is what coming for
        // him means here.
        for (; seconds < 90 && !Combatant.CanSee(player.EyePoint, boss.Combatant!.ChestPoint); seconds++)
        {
            Loop.StepFor(1f, 1f / 30f);
            // The fight goes on, so the wave doesn't stand still.
            boss.Health!.ApplyDamage(new DamageInfo { amount = 1f, attackerTeam = Team.Players, attacker = friend });
        }

        // He has the whole map to cross.
        Assert.InRange(seconds, 10, 60);
        Assert.Empty(Errors);
    }

    /// <summary>On his way to and fro he would fight neither, and the wave go on for many minutes.</summary>
    [Fact]
    public void A_boss_has_time_for_each_of_two_players_who_keep_far_apart()
    {
        Scenes.LoadNow("Nightweir");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!.Object.Get<Combatant>()!;
        player.health!.Invulnerable.Hold(this);
        // He and the partner below stand some 85 m apart, so the boss can't fight both from one
        // place.
        PlayerCombat.Local!.motor!.Teleport(new Vector3(48.6f, 0f, 4.3f), 0f);
        var partner = new SceneObject("Partner");
        partner.Transform.Position = new Vector3(-30.3f, 0f, -28.3f);
        partner.Add<Health>(static health => health.team = Team.Players).Invulnerable.Hold(this);
        // Marked as human, so he counts as a second player and not as a companion.
        var friend = partner.Add<Combatant>(static body => (body.callsign, body.isHuman) = ("PARTNER", true));
        GameSession.I!.Enlist(friend);
        WaveDirector.I!.StartWave(50, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.SignalJammerBoss, 1, SpawnTactic.Assault)] }] });
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        var boss = EnemyAI.Alive[0];
        var (mine, his) = (0, 0);
        for (var seconds = 0; seconds < 240; seconds++)
        {
            Loop.StepFor(1f, 1f / 30f);
            // Asked from the eyes of each player: a second counts for whoever has some part of the
            // boss in view, and may count for both.
            var (sees, seen) = (boss.Combatant!.ShownTo(player.EyePoint) is not null, boss.Combatant!.ShownTo(friend.EyePoint) is not null);
            if (sees) mine++;
            if (seen) his++;
            // The boss is hurt only while somebody sees him, as in a real fight. If both do, the
            // hit is put down to the player.
            if (sees || seen) boss.Health!.ApplyDamage(new DamageInfo { amount = 1f, attackerTeam = Team.Players, attacker = sees ? player.Object : partner });
        }

        // The one who saw less of him has to have had him in view for at least 40 of the 240 s.
        Assert.InRange(Math.Min(mine, his), 40, 240);
        Assert.Empty(Errors);
    }

    /// <summary>Nobody is hurt while he crosses the map, and for a good part of it the player whom he has left is the nearest.</summary>
    [Fact]
    public void A_boss_on_his_way_from_one_player_to_another_does_not_turn_back()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!.Object.Get<Combatant>()!;
        player.health!.Invulnerable.Hold(this);
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0.8f, 0f, -16.5f), 0f);
        var partner = new SceneObject("Partner");
        partner.Transform.Position = new Vector3(-42.3f, 0f, 7f);
        partner.Add<Health>(static health => health.team = Team.Players).Invulnerable.Hold(this);
        var friend = partner.Add<Combatant>(static body => (body.callsign, body.isHuman) = ("PARTNER", true));
        GameSession.I!.Enlist(friend);
        WaveDirector.I!.StartWave(50, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.FlameJuggernaut, 1, SpawnTactic.Assault)] }] });
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        var boss = EnemyAI.Alive[0];
        // Starts him about 6 m from the partner, with the player far across the map.
        Assert.True(boss.ServerPutAt(new Vector3(-36f, 0f, 7f)));
        boss.SetPressureTarget(friend);
        List<Combatant> fought = [];
        // At most 90 s of 30 frames each; it ends as soon as the player has the boss in view.
        // Single frames are needed so that no short change of target is missed.
        for (var frames = 0; frames < 90 * 30 && boss.Combatant!.ShownTo(player.EyePoint) is null; frames++)
        {
            Loop.StepFor(1f / 30f, 1f / 30f);
            // Notes a target only when it differs from the last one noted. If he turned back on
            // his way, the partner would be in the list a second time, and the comparison below
            // would fail.
            if (boss.Target.Live() is { } target && (fought.Count == 0 || fought[^1] != target)) fought.Add(target);
            // The partner hurts him only while he is the target. From the moment the boss turns to
            // the player, nobody does.
            if (boss.Target == friend) boss.Health!.ApplyDamage(new DamageInfo { amount = 0.1f, attackerTeam = Team.Players, attacker = partner });
        }

        Assert.Equal([friend.callsign, player.callsign], fought.Select(static one => one.callsign));
        Assert.Empty(Errors);
    }

    /// <summary>A shell scratches him now and then, so the wave doesn't stand still, and he is the one whom the boss fights.</summary>
    [Fact]
    public void A_boss_who_shells_a_player_from_where_neither_sees_the_other_comes_for_him()
    {
        Scenes.LoadNow("Dustline");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!.Object.Get<Combatant>()!;
        // He takes a hundredth of the damage instead of none, so that shells can still hurt him
        // but don't kill him before the boss has come.
        player.health!.IncomingScale.Hold(this, 0.01f);
        WaveDirector.I!.StartWave(25, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.MortarCommander, 1, SpawnTactic.Assault)] }] });
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        var boss = EnemyAI.Alive[0];
        PlayerCombat.Local!.motor!.Teleport(new Vector3(41.4f, 0f, 10.9f), 0f);
        Assert.True(boss.ServerPutAt(new Vector3(20.7f, 3.3f, -10.5f)));
        var seconds = 0;
        for (; seconds < 120 && !Combatant.CanSee(player.EyePoint, boss.Combatant!.ChestPoint); seconds++)
        {
            Loop.StepFor(1f, 1f / 30f);
            // Stands for the shell that scratches him: once a second, with the boss as the one who
            // fired.
            player.health!.ApplyDamage(new DamageInfo { amount = 1f, attackerTeam = Team.Enemies, attacker = boss.Object });
            foreach (var enemy in EnemyAI.Alive.ToArray())
                if (!enemy.IsBoss && enemy.Archetype!.role != EnemyRole.MortarCrew) enemy.Health!.Kill(default);
        }

        // At first he fights in his own way.
        Assert.InRange(seconds, 25, 60);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Zirodidez", 6)]
    // A third waits for its turn, and has nothing to come for when the others leave.
    [InlineData("Panefall", 73)]
    public void A_squad_that_stays_under_its_roof_gets_soldiers_and_the_gunships_fly_away(string map, int wave)
    {
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(wave);
        var (waited, soldiers, kites) = (0, 0, 0);
        for (var left = 500; left > 0 && director.Phase == WavePhase.Active; left--)
        {
            Loop.StepFor(1f, 1f / 30f);
            // Seconds in a row in which nobody but gunships is alive; an empty field counts as
            // well, and any other enemy sets it back to 0. After the loop it holds the last such
            // stretch, up to the end of the wave.
            waited = EnemyAI.Alive.TrueForAll(static enemy => enemy.Archetype!.role == EnemyRole.Kite) ? waited + 1 : 0;
            // The most gunships seen at once, needed below to tell when the wave has come down to
            // them.
            kites = Math.Max(kites, EnemyAI.Alive.Count(static enemy => enemy.Archetype!.role == EnemyRole.Kite));
            // Rushers count once at most three more than the gunships remain: with two gunships,
            // from five on. Those seen earlier in the wave are thus not taken for the ones who
            // come because the squad stays inside. Each is counted anew every second, so only
            // above 0 has a meaning.
            if (kites > 0 && director.EnemiesRemaining <= kites + 3) soldiers += EnemyAI.Alive.Count(static enemy => enemy.Archetype!.role == EnemyRole.Rusher);
            foreach (var enemy in EnemyAI.Alive.ToArray())
                if (enemy.Archetype!.role != EnemyRole.Kite) enemy.Health!.Kill(default);
        }

        Assert.NotEqual(WavePhase.Active, director.Phase);
        Assert.Empty(EnemyAI.Alive);
        // From the last soldier's end to the end of the wave no more than 42 s may pass.
        Assert.InRange(waited, 0, 42);
        Assert.True(soldiers > 0, "Nobody came instead.");
        Assert.Empty(Errors);
    }

    /// <summary>Without them he would hear a fight over his roof for minutes.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Soldiers_come_to_whoever_stays_under_his_roof_while_others_shoot_at_a_boss_in_the_air(bool staysInside)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        // Both cases rest on a start under a roof; the second one then goes out under the open
        // sky.
        Assert.True(SkyCheck.Covered(player.Transform.Position));
        if (!staysInside) player.motor!.Teleport(SkyCheck.WayOut(player.Transform.Position)!.Value, 0f);
        WaveDirector.I!.StartWave(25, new WaveDef { name = "Boss", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.RocketHeli, 1, SpawnTactic.Assault)] }] });
        var soldiers = false;
        for (var left = 60; left > 0 && !soldiers; left--)
        {
            Loop.StepFor(1f, 1f / 30f);
            // Scratches the boss every second, as others who shoot at him would. So it isn't a
            // standstill that brings the soldiers, only the roof over the player.
            foreach (var enemy in EnemyAI.Alive) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1f, attackerTeam = Team.Players });
            soldiers = EnemyAI.Alive.Exists(static enemy => !enemy.Flies);
        }

        // Within 60 s somebody who doesn't fly has to come to the player inside, and nobody to the
        // one outside.
        Assert.Equal(staysInside, soldiers);
        Assert.Empty(Errors);
    }

    [Theory]
    // His drones come without end, and he would stay where he is.
    [InlineData(EnemyRole.DroneOperator, 45f)]
    [InlineData(EnemyRole.MortarCommander, 45f)]
    [InlineData(EnemyRole.Marksman, 20f)]
    public void The_last_who_fights_from_afar_comes_to_a_squad_that_hides(EnemyRole role, float within)
    {
        PlayToTheLast();
        var player = PlayerCombat.Local!;
        Assert.True(Navigation.Sample(new Vector3(33f, 0f, -6f), 3f, out var far));
        // He is put into the running first wave before the rest are killed. So the wave doesn't
        // end in between, and he becomes its last.
        var last = EnemyPool.Spawn(role, far, 270f);
        foreach (var enemy in EnemyAI.Alive.ToArray())
            if (enemy != last) enemy.Health!.Kill(default);
        Loop.StepFor(within, 1f / 30f);
        // He must both be hunting and have come within 20 m. If not, the failure tells what his
        // own report of the stall says.
        Assert.True(last.StallHunting && Vector3.Distance(last.Transform.Position, player.Transform.Position) < 20f, last.ServerStallDiag(null, player.Object.Get<Combatant>()));
        Assert.Empty(Errors);
    }

    /// <summary>His way begins by leading away from the player, and he is slow: he was put back to the gate again and again.</summary>
    [Fact]
    public void The_last_gets_to_whoever_stands_on_something_to_which_no_way_leads()
    {
        Scenes.LoadNow("Emberloft");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        player.motor!.Teleport(new Vector3(4.5f, 1.95f, -33.5f), 0f);
        WaveDirector.I!.StartWave(12, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.Heavy, 1, SpawnTactic.Assault)] }] });
        while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
        var last = Assert.Single(EnemyAI.Alive);
        // The player has had nobody to fight for a while.
        for (var i = 0; i < 10; i++)
        {
            // Put back to the same place ten times, a second each, so he gets no nearer while the
            // player's lonely time runs. Only then does he start on his way.
            Assert.True(last.ServerPutAt(new Vector3(-16f, -1.2f, -44f)));
            Loop.StepFor(1f, 1f / 30f);
        }

        var seconds = 0;
        // From here on nobody moves him but the game. He has 60 s to get to where he sees the
        // player.
        for (; seconds < 60 && !last.SeesTarget; seconds++) Loop.StepFor(1f, 1f / 30f);
        Assert.True(seconds < 60, last.ServerStallDiag(null, player.Object.Get<Combatant>()));
        Assert.Empty(Errors);
    }

    /// <summary>The way to where he sees him leads away from him at first, and he is slow: he was put back to a gate on it, and began anew.</summary>
    [Fact]
    public void The_last_goes_round_to_where_he_sees_whoever_stands_on_a_station()
    {
        Scenes.LoadNow("Redline");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        for (var round = 0; round < 6; round++)
        {
            WaveDirector.I!.StartWave(12, new WaveDef { name = "Last", pushes = [new PushDef { groups = [new GroupDef(EnemyRole.Heavy, 1, SpawnTactic.Assault)] }] });
            player.motor!.Teleport(new Vector3(-17f, 2.02f, 29.5f), 0f);
            while (EnemyAI.Alive.Count == 0) Loop.StepFor(0.5f, 1f / 30f);
            var last = Assert.Single(EnemyAI.Alive);
            var (at, goesRound) = (last.Transform.Position, false);
            // The condition is asked again and again, and carries the check itself. goesRound and
            // at are from the look before: if he was on his way round then and is now more than 2
            // m from there, he hasn't walked but was put elsewhere. The answer is thrown away, as
            // the test is about that jump.
            _ = TrickYard.Until(() =>
            {
                Assert.False(goesRound && Vector3.Distance(last.Transform.Position, at) > 2f, $"from {at:0.0} to {last.Transform.Position:0.0} in round {round}");
                (at, goesRound) = (last.Transform.Position, last.GoesRound);
                return last.SeesTarget;
            }, 60f);
        }
    }

    [Fact]
    public void Who_joins_the_squad_is_told_to_all_and_stands_again_after_the_wave()
    {
        List<string> joined = [];
        // Listens before the scene is loaded, so that the player's own joining is heard too; he
        // has to be the first in the list.
        GameSession.Joined.ListenAlways(fighter =>
        {
            joined.Add(fighter.callsign);
            // Money set by a listener has to last: it is still 4000 after the scene has begun.
            if (fighter.isHuman) fighter.Object.Get<Wallet>()!.SetMoney(4000);
        });
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var friend = new SceneObject("Friend");
        friend.Transform.Position = PlayerCombat.Local!.Transform.Position;
        var health = friend.Add<Health>(health => health.team = Team.Players);
        GameSession.I!.Enlist(friend.Add<Combatant>(body => body.callsign = "FRIEND"));
        Assert.Equal(["OPERATOR", "FRIEND"], joined);
        Assert.Equal(4000, PlayerCombat.Local.wallet!.Money);

        // He falls before the wave begins. Its completion has to set him up again within one step,
        // and with full health.
        health.Kill(default);
        WaveDirector.I!.StartWave(1);
        WaveDirector.I.CompleteWave();
        Loop.Step(0.02f);
        Assert.Equal(health.max, health.Current);
        Assert.True(health.IsAlive);
    }

    /// <summary>The first wave, as far as its last enemy. Nothing hurts the player.</summary>
    private EnemyAI PlayToTheLast()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(1);
        // EnemiesRemaining includes those who are still to come, so the loop goes on until the
        // whole wave but one has been there. Each second all but the first of the living are
        // killed. Killing the first as well could end the wave.
        while (director.EnemiesRemaining > 1)
        {
            Loop.StepFor(1f, 1f / 30f);
            foreach (var enemy in EnemyAI.Alive.Skip(1).ToArray()) enemy.Health!.Kill(default);
        }

        // Fails at once if the one remaining isn't on the field, so callers get an enemy who is
        // alive.
        return Assert.Single(EnemyAI.Alive);
    }
}

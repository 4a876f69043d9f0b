/*
 * Checks the challenges of a wave from the choice of them to their counting, their pay and how
 * they are shown. Most tests call Fight, which loads a scene, starts a wave and stops the
 * director, so that the kills come from the test itself. Kill, Hit and Wound then feed in single
 * deeds, and Challenges.Slots or the wallet shows what came of them. Tests of the display skip the
 * kills and hand a ChallengeUpdate straight to PresentationManager. Game time moves only when a
 * test steps it, so the waits in seconds are part of what is checked.
 */
namespace Quellor.Game.Tests;

/// <summary>What the squad is challenged to in a wave, what counts, and what it pays.</summary>
public sealed class ChallengeTests : GameTest
{
    private static readonly Vector3 Stand = PortStreet.Place;

    /// <summary>
    /// Looked up anew at each use, and there is nothing to find until Begin has added a
    /// PresentationManager.
    /// </summary>
    private static ChallengeServer Challenges => PresentationManager.I!.Challenges;

    /// <summary>Each is paid five times a wave. Who hosts and who is his guest have them in their books alike.</summary>
    [Fact]
    public void A_guest_believes_all_challenges_that_two_quick_waves_can_bring()
    {
        var deeds = new BelievableDeeds();
        var believed = 0;
        for (var told = 0; told < 40; told++)
            if (deeds.TaskDone(1000f + told)) believed++;
        // Two challenges, paid five times each in two waves, make 20, so at least that many must
        // be believed. Of forty reports in forty seconds, no more than 30 may be.
        Assert.InRange(believed, 20, 30);
    }

    /// <summary>A machine with two systems may be hours ahead until the internet puts its clock right.</summary>
    [Fact]
    public void A_guest_who_comes_back_believes_how_far_the_run_is_though_his_clock_was_put_back()
    {
        new BelievableDeeds().Begin(5, now: 100f, run: 7);
        Clock.SetUtc(Clock.UtcNow.AddHours(-2));
        var back = new BelievableDeeds();
        // A second object takes up the same run. By now 1,500 s have passed, but by the UTC clock
        // he is two hours earlier, and wave 30 must be believed all the same.
        back.Begin(30, now: 1_600f, run: 7);
        Assert.Equal(30, back.Wave(30, now: 1_600f));
    }

    [Fact]
    public void Two_different_challenges_come_and_none_twice_in_a_row()
    {
        // A fixed seed makes the 400 draws the same in each run.
        var dice = new Dice(7);
        ChallengeKind[] last = [];
        var seen = new Dictionary<ChallengeKind, int>();
        for (var wave = 1; wave <= 400; wave++)
        {
            // Sappers are on offer only from wave 201, so the draws cover waves with and without
            // them.
            var chosen = ChallengeRules.Choose(ChallengeRules.Options(wave, sappers: wave > 200), last, dice);
            Assert.NotEqual(chosen[0], chosen[1]);
            Assert.Empty(chosen.Intersect(last));
            if (wave < 3) Assert.DoesNotContain(ChallengeKind.Wipeout, chosen);
            foreach (var kind in chosen) seen[kind] = seen.GetValueOrDefault(kind) + 1;
            last = chosen;
        }

        // One less than the enum has, because None is never a challenge.
        Assert.Equal(Enum.GetValues<ChallengeKind>().Length - 1, seen.Count);
        Loc.Choice = "es";
        Assert.All(seen.Keys, static kind => Assert.True(Loc.Knows(ChallengeRules.Label(kind)), $"{kind} has no Spanish"));
    }

    /// <summary>The simple arrangement has no button for a blow.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void On_the_glass_only_who_can_strike_is_challenged_to_it(bool isSimple)
    {
        Options.TouchSimple.Set(isSimple);
        // One touch, landed and lifted before the fight, makes this a game played on glass.
        TouchScreen.Lift(TouchScreen.Land(Vector2.One));
        Fight();
        HashSet<ChallengeKind> seen = [];
        // One draw would prove little, as melee may be missing by chance. Forty waves show whether
        // it is ever offered.
        for (var wave = 0; wave < 40; wave++)
        {
            Challenges.OnPhase(WavePhase.Active);
            Challenges.OnPush();
            seen.UnionWith(Challenges.Slots.Select(static slot => slot.kind));
        }

        Assert.Equal(!isSimple, seen.Contains(ChallengeKind.ColdSteel));
    }

    /// <summary>
    /// Kills by the player: h in the head, b elsewhere, m by hand, s of somebody blinded. Also c for a companion's kill, w and f for a player hit and
    /// fallen, o for a companion hit; a digit waits that many tenths of a second.
    /// </summary>
    [Theory]
    [InlineData(ChallengeKind.Headshots,   "hbhch",     3)]
    [InlineData(ChallengeKind.Headshots,   "hhhh",      4)]
    [InlineData(ChallengeKind.CleanStreak, "bbfob",     3)]
    [InlineData(ChallengeKind.CleanStreak, "bbwb",      1)]
    [InlineData(ChallengeKind.Frenzy,      "b9b9b",     3)]
    [InlineData(ChallengeKind.Frenzy,      "bbb9999",   0)]
    [InlineData(ChallengeKind.Wipeout,     "b3b3b3b",   4)]
    [InlineData(ChallengeKind.Wipeout,     "b4b4b4b",   3)]
    [InlineData(ChallengeKind.ColdSteel,   "mbcm",      2)]
    [InlineData(ChallengeKind.Blindside,   "sbs",       2)]
    public void Only_what_a_player_does_himself_counts(ChallengeKind kind, string story, int progress)
    {
        var player = Fight();
        var companion = new SceneObject("Companion").Add<Hireling>();
        companion.Object.Add<Health>();
        companion.Object.Add<Combatant>();
        // The kind under test goes first, since the check below reads the first slot. The two must
        // differ, so Headshots gets another partner.
        Challenges.Set(kind, kind == ChallengeKind.Headshots ? ChallengeKind.ColdSteel : ChallengeKind.Headshots);
        // In "bbfob" neither the fall nor the companion's hit breaks the streak, so it stands at
        // 3. In "bbwb" the bullet ends it, and only the last kill counts.
        foreach (var step in story)
            switch (step)
            {
                case 'w': Wound(player.health!, DamageKind.Bullet); break;
                case 'f': Wound(player.health!, DamageKind.Fall); break;
                case 'o': Wound(companion.Object.Get<Health>()!, DamageKind.Bullet); break;
                // Waits decide the timed kinds. Four kills with 0.3 s between them span 0.9 s and
                // all count for Wipeout; with 0.4 s they span 1.2 s and only three do. Frenzy
                // bears gaps of 0.9 s but is back at 0 after 3.6 s without a kill.
                case >= '0' and <= '9': Loop.StepFor((step - '0') * 0.1f, 0.05f); break;
                default: Kill(step == 'c' ? companion.Object : player.Object, step); break;
            }

        Assert.Equal(progress, Challenges.Slots.First().progress);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_is_done_again_pays_more_and_the_end_of_the_wave_ends_it()
    {
        var player = Fight();
        Challenges.Set(ChallengeKind.ColdSteel, ChallengeKind.Headshots);
        var paid = new List<int>();
        player.wallet!.Earned.Listen(player, (amount, reason) =>
        {
            // Pay of other kinds, such as for the kills themselves, would mix with the sums
            // checked below.
            if (reason.Kind == PayKind.Other) paid.Add(amount);
        });
        for (var round = 0; round < 3; round++)
        {
            for (var i = 0; i < 3; i++) Kill(player.Object, 'm');
            // A finished challenge stays complete for a while before it can be done again, and 2.6
            // s takes it past that. Three kills complete it, so the rounds pay 300, 600 and 900.
            Loop.StepFor(2.6f, 0.05f);
        }

        Assert.Equal([300, 600, 900], paid);
        Assert.Equal(3, ProgressionTracker.I!.Challenges);
        Kill(player.Object, 'h');
        WaveDirector.I!.CompleteWave();
        // The headshot had brought the second slot one step on, and the first was open again. Both
        // fail with the wave, and the break then hides them.
        Assert.All(Challenges.Slots, static slot => Assert.Equal(ChallengeState.Failed, slot.state));
        WaveDirector.I.BeginIntermission(2, 30f);
        Assert.All(Challenges.Slots, static slot => Assert.Equal(ChallengeState.Hidden, slot.state));
    }

    [Fact]
    public void Every_language_has_a_name_for_each_and_room_beside_it_for_what_it_pays()
    {
        HudPrefs.SetMode(HudMode.Full);
        Fight();
        // Faults are gathered and checked once at the end, so a single run names every language
        // and kind that fails.
        SortedSet<string> faults = [];
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            LocText.TranslateAll();
            foreach (var kind in Enum.GetValues<ChallengeKind>().Where(static kind => kind != ChallengeKind.None))
            {
                // Without a row of its own it would be put together of single words, and mean something else.
                if (language != "en" && !Assets.Load<string>($"Loc/{language}")!.Contains($"\n{ChallengeRules.Label(kind)}\t", StringComparison.Ordinal)) faults.Add($"{language}: no row for {kind}");
                PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, kind, ChallengeState.Active, 1, 4, 900));
                Loop.StepFor(0.3f, 0.1f);
                faults.UnionWith(ScreenFit.Faults(Scenes.FindObject("Challenge")!).Select(fault => $"{language}: {fault}"));
            }
        }

        Assert.Empty(faults);
    }

    [Fact]
    public void What_was_done_fades_where_it_stood_before_the_other_moves_up()
    {
        HudPrefs.SetMode(HudMode.Full);
        Fight();
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.ColdSteel, ChallengeState.Complete, 3, 3, 300));
        PresentationManager.I.OnChallenge(new ChallengeUpdate(1, ChallengeKind.Headshots, ChallengeState.Active, 1, 4, 300));
        Loop.StepFor(4.2f, 0.05f);
        // Greater Y is higher up. After 4.2 s the finished row is still above the other; by 4.8 s
        // the other has reached 0, the top place.
        Assert.True(HeightOf(0) > HeightOf(1));
        Loop.StepFor(0.6f, 0.05f);
        Assert.Equal(0f, HeightOf(1));

        static float HeightOf(int row) => Scenes.FindObject("Challenge")!.Transform.Find($"Row{row}")!.Object.Get<UiRect>()!.Position.Y;
    }

    /// <summary>In place of the list there is one line, and a kill may bring both on.</summary>
    [Fact]
    public void What_was_done_is_read_before_how_far_the_other_is()
    {
        Fight();
        Tell(1, ChallengeKind.ColdSteel, ChallengeState.Active, 0);
        // The step that follows at once mustn't push this out of the line, nor may the next one a
        // second later. Only the step after 2.6 s takes its place.
        Tell(0, ChallengeKind.Headshots, ChallengeState.Complete, 4);
        Tell(1, ChallengeKind.ColdSteel, ChallengeState.Active, 1);
        Loop.StepFor(1f, 0.05f);
        Tell(1, ChallengeKind.ColdSteel, ChallengeState.Active, 2);
        Assert.Contains("HEADSHOT KILLS  DONE", Read(), StringComparison.Ordinal);
        Loop.StepFor(1.6f, 0.05f);
        Tell(1, ChallengeKind.ColdSteel, ChallengeState.Active, 3);
        Assert.StartsWith("MELEE KILLS", Read(), StringComparison.Ordinal);

        Tell(0, ChallengeKind.Headshots, ChallengeState.Active, 0);
        Tell(0, ChallengeKind.Headshots, ChallengeState.Complete, 4);
        // Both are finished in the same moment here, so the line has to name both instead of
        // letting the later one replace the earlier.
        Tell(1, ChallengeKind.ColdSteel, ChallengeState.Complete, 4);
        Assert.Contains("HEADSHOT KILLS  DONE", Read(), StringComparison.Ordinal);
        Assert.Contains("MELEE KILLS  DONE", Read(), StringComparison.Ordinal);

        static void Tell(int slot, ChallengeKind kind, ChallengeState state, int progress) => PresentationManager.I!.OnChallenge(new ChallengeUpdate(slot, kind, state, progress, 4, 300));

        static string Read() => Scenes.FindObject("ChallengeTicker")!.Get<LocText>()!.Text;
    }

    [Fact]
    public void A_step_is_told_where_the_list_stood_only_when_that_has_gone()
    {
        Fight();
        Challenges.Set(ChallengeKind.ColdSteel, ChallengeKind.Headshots);
        Loop.StepFor(3.5f, 0.05f);
        // Foot is float.MaxValue when no list is on screen, so anything less means that it still
        // stands there.
        Assert.True(ChallengeHud.Foot < float.MaxValue);
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.ColdSteel, ChallengeState.Active, 1, 3, 300));
        var told = false;
        for (var i = 0; i < 40; i++)
        {
            Loop.StepFor(0.05f, 0.05f);
            var ticker = Scenes.FindObject("ChallengeTicker")!.Get<LocText>()!.Enabled;
            // Checked at each of forty steps, two seconds in all, because list and line may
            // overlap for only a moment.
            Assert.False(ticker && ChallengeHud.Foot < float.MaxValue);
            told |= ticker;
        }

        // Without this the test would also pass if the step were never told at all.
        Assert.True(told);
    }

    [Fact]
    public void What_the_squad_is_set_and_has_done_during_a_film_is_read_after_it()
    {
        Fight();
        Film(static () => Challenges.Set(ChallengeKind.ColdSteel, ChallengeKind.Headshots));
        // More than five seconds have gone by since the challenges were set, and yet the list
        // stands, though five more in plain sight are enough to end it. The time under the film
        // isn't counted.
        Assert.True(ChallengeHud.Foot < float.MaxValue);
        Loop.StepFor(5f, 0.05f);
        Assert.Equal(float.MaxValue, ChallengeHud.Foot);
        Film(static () => PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.ColdSteel, ChallengeState.Complete, 3, 3, 300)));
        Assert.True(Scenes.FindObject("ChallengeTicker")!.Get<LocText>()!.Enabled);

        void Film(Action meanwhile)
        {
            // The film is played by holding the whole display at opacity 0. Hold and Release must
            // name the same owner, or the display would stay dark.
            PlayerHud.Opacity.Hold(this, 0f);
            meanwhile();
            Loop.StepFor(5f, 0.05f);
            PlayerHud.Opacity.Release(this);
            Loop.StepFor(0.5f, 0.05f);
        }
    }

    /// <summary>In the midst of a wave the clean display keeps quiet about them.</summary>
    [Fact]
    public void Who_pauses_reads_what_the_squad_is_challenged_to()
    {
        Fight();
        Challenges.Set(ChallengeKind.ColdSteel, ChallengeKind.Headshots);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.2f);
        // The menu has other texts too, so reading starts at the heading. Then come name, progress
        // and pay for each of the two.
        Assert.Equal(["CHALLENGES", "MELEE KILLS", "0/3  ·  $300", "HEADSHOT KILLS", "0/4  ·  $300"], Read().SkipWhile(static text => text != "CHALLENGES").Take(5));
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            LocText.TranslateAll();
            Loop.StepFor(0.1f);
            Assert.Empty(ScreenFit.Faults(MenuScreen.Find<PauseMenu>()!.Transform.Find("Canvas")!.Object));
        }

        GameSession.I.SetPaused(false);
        // Between waves there is nothing left to do for them, so the pause menu must leave out the
        // heading as well.
        WaveDirector.I!.CompleteWave();
        Loop.StepFor(0.2f);
        GameSession.I.SetPaused(true);
        Loop.StepFor(0.2f);
        Assert.DoesNotContain("CHALLENGES", Read());

        static IEnumerable<string> Read()
        {
            List<LocText> texts = [];
            MenuScreen.Find<PauseMenu>()!.Object.GetInChildren(texts);
            return texts.Select(static text => text.Text);
        }
    }

    [Fact]
    public void A_sapper_has_to_be_stopped_before_he_plants()
    {
        var player = Fight();
        Challenges.Set(ChallengeKind.Sapper, ChallengeKind.Headshots);
        var sapper = Spawn(EnemyRole.Sapper);
        // Once he has planted, killing him no longer counts. The next sapper dies before he
        // plants, and that one kill completes the challenge.
        EnemyMine.Plant(sapper, sapper.Transform.Position + Vector3.UnitX * 3f, 0f);
        Loop.StepFor(0.4f);
        sapper.Health!.Kill(Hit(player.Object, 'b'));
        Assert.Equal(0, Challenges.Slots.First().progress);
        Spawn(EnemyRole.Sapper).Health!.Kill(Hit(player.Object, 'b'));
        Assert.Equal(ChallengeState.Complete, Challenges.Slots.First().state);
        // Nobody more of his kind comes in this wave.
        Loop.StepFor(2.6f, 0.05f);
        Assert.Equal(ChallengeState.Complete, Challenges.Slots.First().state);
    }

    [Fact]
    public void Nobody_is_challenged_again_to_more_kills_than_the_wave_has_enemies_left()
    {
        var player = Fight();
        // Fight leaves the director switched off, so it is switched on again for a small wave of
        // its own. After 2.6 s the challenge would otherwise be open again, but it has to stay
        // complete.
        WaveDirector.I!.Enabled = true;
        WaveDirector.I.StartWave(1, WaveDefinitions.W("", WaveModifier.None, 6, 6, 7f, 0.3f, WaveDefinitions.P(WaveDefinitions.G(EnemyRole.Standard, 2, SpawnTactic.Assault))));
        Challenges.Set(ChallengeKind.ColdSteel, ChallengeKind.Headshots);
        for (var i = 0; i < 3; i++) Kill(player.Object, 'm');
        Loop.StepFor(2.6f, 0.05f);
        Assert.Equal(ChallengeState.Complete, Challenges.Slots.First().state);
    }

    [Fact]
    public void Both_players_are_paid_for_what_one_of_them_does()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Begin();
        // Begin adds the PresentationManager on this side only, and the partner's game needs one
        // of its own to hear of the challenge.
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        Partner.Play(0.3f);
        Challenges.Set(ChallengeKind.ColdSteel, ChallengeKind.Headshots);
        var before = partner.Get(static () => PlayerCombat.Local!.wallet!.Money);
        var own = PlayerCombat.Local!.wallet!.Money;
        var guest = GameSession.I!.players[1];
        // The guest is named as killer here on the host, where the challenges were set.
        for (var i = 0; i < 3; i++) Kill(guest.Object, 'm');
        Partner.Play(0.8f);
        Assert.Equal(300, PlayerCombat.Local.wallet.Money - own);
        // The host did nothing, so he gets exactly the 300. The guest made the kills, which may
        // pay him besides, so his sum is only checked from below.
        Assert.True(partner.Get(static () => PlayerCombat.Local!.wallet!.Money) >= before + 300);
        Assert.Equal((1, 1), (ProgressionTracker.I!.Challenges, partner.Get(static () => ProgressionTracker.I!.Challenges)));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Loads the scene and lets it run half a second before Begin, so that the player and the
    /// director are there to be used.
    /// </summary>
    private static PlayerCombat Fight()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Begin();
        return PlayerCombat.Local!;
    }

    private static void Begin()
    {
        new SceneObject("Presentation").Add<PresentationManager>();
        WaveDirector.I!.StartWave(1);
        // Switched off only after StartWave: the wave is on, but the director doesn't carry it
        // further or end it unless a test says so.
        WaveDirector.I.Enabled = false;
        Loop.StepFor(0.1f);
    }

    private static EnemyAI Spawn(EnemyRole role) => EnemyPool.Spawn(role, Stand);

    /// <summary>
    /// Each call spawns an enemy of its own at the same place and kills him at once. For 's' he has
    /// to be stunned before the kill, since the kill is what gets counted.
    /// </summary>
    private static void Kill(SceneObject killer, char how)
    {
        var enemy = Spawn(EnemyRole.Standard);
        if (how == 's') EnemyAI.ServerStunEnemies(enemy.Transform.Position + Vector3.UnitY, 4f, 2f, 3f);
        enemy.Health!.Kill(Hit(killer, how));
    }

    /// <summary>
    /// Only 'm' and 'h' change the hit. Any other letter gives a plain bullet to the body.
    /// </summary>
    private static DamageInfo Hit(SceneObject killer, char how) =>
        new() { attacker = killer, attackerTeam = Team.Players, kind = how == 'm' ? DamageKind.Melee : DamageKind.Bullet, headshot = how == 'h', direction = Vector3.UnitZ };

    /// <summary>
    /// Raises only the event that damage would raise, and doesn't go through the Health to deal it.
    /// </summary>
    private static void Wound(Health who, DamageKind kind) => GameEvents.RaiseDamaged(who, new DamageInfo { amount = 5f, attackerTeam = Team.Enemies, kind = kind });

    private sealed class Hireling : Component, ICompanionCredit
    {
        /// <summary>
        /// With nobody to credit and no share for the team, a kill by this companion belongs to no
        /// player.
        /// </summary>
        public PlayerCombat? CreditTo => null;

        public bool IsTeam => false;
    }
}

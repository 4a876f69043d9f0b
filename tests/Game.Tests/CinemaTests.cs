/*
 * Runs a match in simulated time and checks what its films do to it: the opening, the cuts and
 * small pictures that introduce enemies, and the last film after a defeat. Many tests call Begin,
 * wait until the opening is over, start a wave with one enemy through OneOf, and then read the
 * camera, the clock, the display and the static state of the game. UntilCut and UntilPicture run
 * the loop until a film shows, while EndBy and Cover interrupt it. AllIsBack is the common last
 * step: it compares what a film borrows with its resting values. The setting for films has to be
 * chosen before a scene starts or restarts, since it decides whether an opening runs.
 */
namespace Quellor.Game.Tests;

/// <summary>The camera tells its stories, and gives everything back: view, time, sound, fog, display and hands.</summary>
public sealed class CinemaTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, so after a restart it gives the player of the new match and not
    /// the one of the old. With no local player, as after leaving to the menu, using the result
    /// throws.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Holds the forward key from 0.2 s on. The player must not have moved by more than a
    /// centimetre at 3.0 s, must have walked by 4.2 s, and by then all that the film borrowed must
    /// be back. So the hands return between these two moments, with the key still down.
    /// </summary>
    [Fact]
    public void A_match_opens_with_a_film_that_ends_in_the_players_eyes()
    {
        Begin();
        Assert.True(CinematicDirector.IntroPlaying && CinematicDirector.HidesHud);
        // More than 100 m up, the main camera can't be the player's own. Other tests use the same
        // height to tell that the opening is still at its beginning.
        Assert.True(Camera.Main!.Transform.Position.Y > 100f);
        InputDevices.Feed("key/w", 1f);
        var from = Player.Transform.Position;
        Loop.StepFor(2.8f);
        Assert.InRange(Vector3.Distance(from, Player.Transform.Position), 0f, 0.01f);
        Loop.StepFor(1.2f);
        InputDevices.Feed("key/w", 0f);
        Assert.NotEqual(from, Player.Transform.Position);
        AllIsBack();
    }

    /// <summary>Whoever wants no flashes sees the very first picture.</summary>
    [Fact]
    public void After_the_opening_the_gun_comes_up_from_below()
    {
        Begin();
        // Stops at the first frame in which the view is no longer taken, so that the next line
        // measures the gun where the player first sees it. At most 300 steps of 1/60 s, which is 5
        // s; if the view is still taken then, the measurement is made all the same.
        for (var left = 300; left > 0 && CinematicDirector.I!.ViewTaken; left--) Loop.Step(1f / 60f);
        var first = Gun();
        Loop.StepFor(1f);
        // The lower bound proves that the gun started lower and came up within the second, the
        // upper one that it did not come from absurdly far below.
        Assert.InRange(Gun() - first, 0.1f, 0.5f);

        static float Gun() => Player.viewModel!.Arms!.rGrip.LocalPosition.Y;
    }

    /// <summary>The break waits for him, and all of it is left.</summary>
    [Fact]
    public void Whoever_loads_longer_than_his_host_still_sees_the_opening()
    {
        using var partner = Coop.Match("Zirodidez");
        partner.Do(static () =>
        {
            // The loading picture has to be up before the director boots, or the opening would
            // begin with nothing to wait for.
            LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez"));
            GameSettings.SetCinematics(GameSettings.CinematicsFull);
            CinematicDirector.Boot();
        });
        Partner.Play(4f);
        // Asked outside partner.Get, so it is about the host: a loading picture begun on the
        // partner's machine must not show on this one.
        Assert.False(LoadingScreen.Visible);
        // About 4 s have passed on the partner's side. The first test finds the opening over 4.2 s
        // into the match, so one that had run on behind the loading picture would be all but gone
        // by now.
        partner.Do(static () => LoadingScreen.Cancel());
        Partner.Play(0.1f);
        Assert.True(partner.Get(static () => CinematicDirector.IntroPlaying));
        Assert.Empty(Errors);
    }

    /// <summary>Hardly ever do two machines have the map at the same time.</summary>
    [Fact]
    public void The_opening_counts_a_partner_who_still_loads_the_map()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        CinematicDirector.Boot();
        using var partner = Coop.Lobby();
        NetSession.I!.LoadMatch("Zirodidez");
        // Both machines get a moment to begin loading. After that only this one is stepped, which
        // keeps the partner without a player for the 5 s that follow, as the assertion checks.
        // These 5 s are longer than the opening takes alone, so it must be waiting for him.
        Partner.Play(0.05f);
        Loop.StepFor(5f);
        Assert.True(CinematicDirector.IntroPlaying && !partner.Get(static () => PlayerCombat.Local.Exists()));
        // The blank after the 2 belongs to the check: without it, a count such as 20 would pass as
        // well.
        Assert.Contains("OPERATORS 2 ", Scenes.FindObject("Line2")!.Get<LocText>()!.Text);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// A name must reach the screen as it is, and not go through the translation like other words.
    /// The language changes before the friend joins, so a translated label would no longer read
    /// MEDIC. The parent called Mark tells his label from other texts with the same word.
    /// </summary>
    [Fact]
    public void The_opening_calls_everybody_by_his_name_in_any_language()
    {
        Begin();
        Loc.Choice = "es";
        Join("MEDIC", 2f * Vector3.UnitX);
        Loop.StepFor(1.2f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "MEDIC" && text.Transform.Parent!.Object.Name == "Mark");
    }

    /// <summary>
    /// Two friends stand 1.6 m behind the player and only 0.3 m from each other, so seen from above
    /// their names would fall on nearly the same spot. The film has to spread them.
    /// </summary>
    [Fact]
    public void The_opening_writes_no_name_over_another()
    {
        Begin();
        var behind = -1.6f * Player.Transform.Forward;
        Join("MEDIC", behind);
        Join("GUNNER", behind + 0.3f * Player.Transform.Right);
        Loop.StepFor(1.4f);
        // Brings each label's origin into the units of the canvas and sorts by height, so that
        // comparing neighbours is enough to compare them all. Three are expected: the two who
        // joined here, and one that was there before them.
        float[] heights = [.. Scenes.FindAll<LocText>().Where(static text => text.Transform.Parent!.Object.Name == "Mark").Select(static text => Vector2.Transform(Vector2.Zero, text.Rect.ToCanvas).Y).Order()];
        Assert.Equal(3, heights.Length);
        Assert.True(heights[1] - heights[0] > 20f && heights[2] - heights[1] > 20f, string.Join(' ', heights));
    }

    /// <summary>Somebody reports on the radio during the film; headquarters answers when he is done.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_speaks_over_another_on_the_radio(bool skipped)
    {
        Begin();
        // The length of the report is taken from the clip itself, so the bounds below move along
        // when the sound is replaced.
        var report = SoundBank.Named("Cinematic/entry__chatter")!.Length;
        var radio = Scenes.FindObject("[RadioVoice]")!.Get<SoundSource>()!;
        // Starts at 0.2 because Begin has already played that much. From here on it grows with
        // each step and so stays the time since the match began.
        var passed = 0.2f;
        for (; !radio.Playing && passed < 10f; passed += 0.05f)
        {
            // The window is 0.04 s wide and a step is 0.05 s, so no more than one tap can fall
            // into it. Skipping the film must not bring the answer forward: both cases share the
            // same bounds.
            if (skipped && passed is > 0.9f and < 0.94f) InputDevices.Tap("key/space");
            Loop.Step(0.05f);
        }

        Assert.Equal("Voice/radio__line__26", radio.Clip!.Name);
        // The answer may start no sooner than the report has ended, and no later than a second
        // after it. A radio that stays silent leaves the loop at 10 s.
        Assert.InRange(passed, report, report + 1f);
    }

    [Theory]
    [InlineData("key/escape")]
    [InlineData("mouse/rightButton")]
    public void Any_key_ends_the_opening_and_does_nothing_else(string key)
    {
        // With aiming by click, a press of the right button that got through to the weapon would
        // leave him aiming after the button is up. So a leak still shows in aimHeld one second
        // later.
        Options.AimByClick.Set(true);
        Begin();
        Loop.StepFor(0.5f);
        InputDevices.Feed(key, 1f);
        Loop.StepFor(0.1f);
        InputDevices.Feed(key, 0f);
        Loop.StepFor(1f);
        // Escape would otherwise have opened the pause menu and the right button would have aimed.
        // The key that ends the film must be used up by it.
        Assert.False(GameSession.I!.IsPaused || Player.input!.Frame.aimHeld);
        AllIsBack();
    }

    /// <summary>
    /// Each pair is a combination for taking a picture or recording. The second key is tapped while
    /// the first is held, and neither may count as the key that skips. About 2.4 s have passed at
    /// the end, well before the film is over by itself, so only a skip could have stopped it.
    /// </summary>
    [Theory]
    [InlineData("key/f9", "key/printScreen")]
    [InlineData("key/leftAlt", "key/f10")]
    [InlineData("key/leftMeta", "key/leftShift")]
    public void A_film_goes_on_while_its_player_takes_a_picture_or_records(string held, string pressed)
    {
        Begin();
        Loop.StepFor(0.5f);
        InputDevices.Feed(held, 1f);
        Loop.StepFor(0.1f);
        InputDevices.Tap(pressed);
        Loop.StepFor(0.1f);
        InputDevices.Feed(held, 0f);
        Loop.StepFor(1.5f);
        Assert.True(CinematicDirector.IntroPlaying);
    }

    /// <summary>
    /// Enter both skips the opening and reports the player ready for the wave. Of three presses the
    /// first ends the film, the second, 0.3 s later, must be swallowed as part of an impatient
    /// double press, and only the third, after another second, counts.
    /// </summary>
    [Fact]
    public void Whoever_skips_the_opening_twice_is_not_ready_yet()
    {
        Begin();
        Loop.StepFor(0.5f);
        Press("key/enter", after: 0.3f);
        Press("key/enter", after: 1f);
        Assert.False(WaveDirector.I!.LocalReady);
        Press("key/enter");
        Assert.True(WaveDirector.I.LocalReady);
    }

    /// <summary>
    /// The pause lasts 6 s, longer than the whole opening, and yet the camera is still high above
    /// afterwards: the film stood still. Escape closes the menu here, and the same press must not
    /// skip the film as well, though without a menu it would.
    /// </summary>
    [Fact]
    public void The_opening_waits_behind_the_pause_menu()
    {
        Begin();
        Loop.StepFor(1f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(6f);
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.2f);
        Assert.Equal((false, true), (GameSession.I.IsPaused, Camera.Main!.Transform.Position.Y > 100f));
        Loop.StepFor(5f);
        AllIsBack();
    }

    /// <param name="seconds">Into the opening.</param>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(3.9f)]
    [InlineData(4.5f)]
    public void Whatever_ends_the_opening_leaves_nothing_behind(float seconds)
    {
        Begin();
        Loop.StepFor(seconds);
        // 999 points from the enemy's side kill him, whatever the film is showing at that moment.
        Player.health!.ApplyDamage(new DamageInfo { amount = 999f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.1f);
        Assert.False(CinematicDirector.IntroPlaying);
        GameSession.I!.Restart();
        // Set before the next step. With full films the restarted match would open with its film
        // again, and the one second below would be too short for it to end.
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.StepFor(1f);
        AllIsBack();
    }

    [Fact]
    public void The_last_enemy_falls_slowly_and_then_time_is_itself_again()
    {
        Begin();
        // With the 0.2 s from Begin this makes 5.7 s, when the opening is over and the view, the
        // hands and the clock are free. The tests about waves and defeats wait the same time for
        // the same reason.
        Loop.StepFor(5.5f);
        WaveDirector.I!.StartWave(1);
        // The player himself serves as the key of the hold. Whoever releases it has to pass the
        // same key, as UntilCut does.
        Player.health!.Invulnerable.Hold(Player);
        // Ends as soon as the wave is no longer active. The limit of 4,000 steps is about 133 s of
        // game, so that a wave which never ends fails below instead of hanging the run.
        for (var i = 0; i < 4_000 && WaveDirector.I.Phase == WavePhase.Active; i++)
        {
            Loop.Step(1f / 30f);
            // Goes through a copy, because a death can take an enemy off the list while it is
            // being read.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1e5f, attackerTeam = Team.Players });
        }

        Loop.StepFor(0.25f);
        // A quarter of a second after the wave is over, time runs at a quarter of its speed. The
        // 1.2 s that follow are enough to bring it back to exactly 1, which AllIsBack demands.
        Assert.Equal(0.25f, Clock.Scale, 0.01f);
        Loop.StepFor(1.2f);
        AllIsBack();
    }

    [Fact]
    public void A_lost_run_is_told_before_the_report_which_a_key_brings_at_once()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Kill(default);
        Loop.StepFor(0.7f);
        // Three signs that the last film has begun: the report is held back, time is slow, and the
        // main camera is no longer the one in the player's head.
        Assert.True(GameOverPanel.HoldForCamera && Clock.Scale < 0.5f && Camera.Main != Player.rig!.cam);
        InputDevices.Feed("key/space", 1f);
        Loop.StepFor(0.1f);
        InputDevices.Feed("key/space", 0f);
        Loop.StepFor(1f);
        // The key gives the report free; the film itself may go on behind it. AllIsBack can
        // therefore only follow after the restart.
        Assert.False(GameOverPanel.HoldForCamera);
        GameSession.I!.Restart();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.StepFor(1f);
        AllIsBack();
    }

    [Fact]
    public void A_stranger_is_introduced_once_while_time_stands_still()
    {
        Begin();
        Loop.StepFor(5.5f);
        UntilCut(EnemyRole.Rusher);
        // In its first picture, too.
        Assert.True(Player.Object.Get<PlayerBody>()!.SeenFromOutside);
        // Taken while the cut is already playing. Time stands still from now on, so the enemy has
        // to be found at exactly this place and the magazine with exactly this many rounds.
        var (enemy, at, ammo) = (EnemyAI.Alive[0], EnemyAI.Alive[0].Transform.Position, Player.Current!.Mag);
        // The trigger stays down through the whole cut and beyond its end, to prove that the press
        // is neither carried out during the film nor made up for after it.
        InputDevices.Feed("mouse/leftButton", 1f);
        // StepFor counts the time of the frames and not that of the game, so it comes to an end
        // even though the clock is at zero.
        Loop.StepFor(0.2f);
        Assert.Equal((0f, at), (Clock.Scale, enemy.Transform.Position));
        Loop.StepFor(2.4f);
        // The trigger has to be let go first.
        Assert.Equal(ammo, Player.Current.Mag);
        InputDevices.Feed("mouse/leftButton", 0f);
        AllIsBack();
        Assert.True(SeenFlags.Has("breacher"));
        // The same kind of enemy comes a second time. Over the next 15 s, in 150 steps of 0.1 s,
        // no cut may play, because his mark in SeenFlags was set by the first.
        Loop.StepFor(25f);
        WaveDirector.I!.StartWave(4, OneOf(EnemyRole.Rusher));
        for (var i = 0; i < 150; i++)
        {
            Loop.Step(0.1f);
            Assert.False(MatchCuts.I!.CutPlaying);
        }
    }

    /// <summary>A frame is next to nothing beside the hours for which the match has stood still.</summary>
    [Fact]
    public void After_a_night_behind_the_menu_strangers_are_told_of_at_once()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.CutPlaying, 30f));
        Loop.StepFor(3f);
        // Pointed just before the pause, so next to nothing of the arrow's time is used up when
        // the long wait begins.
        CinematicDirector.I!.ArrowAt(Player.Transform.Position + Vector3.UnitX * 9f);
        GameSession.I!.SetPaused(true);
        // 700 frames of 100 s are 70,000 s, more than 19 hours. Near that number two neighbouring
        // float values lie about 0.008 s apart, while a frame of 1/220 s, as used below, is 0.0045
        // s. A clock kept in one float would count such frames wrongly or lose them.
        for (var left = 700; left > 0; left--) Loop.Step(100f);
        Loop.StepFor(15f, 1f / 220f);
        GameSession.I.SetPaused(false);
        EnemyPool.Spawn(EnemyRole.Flanker, Player.Transform.Position + Vector3.UnitX * 9f);
        Loop.StepFor(1f);
        // The newcomer has to be noted within a second and an arrow has to show. A queue or an
        // arrow whose time went wrong behind the menu would fail here.
        Assert.Equal((true, true), (SeenFlags.Has("stalker"), Points()));
    }

    [Fact]
    public void Who_comes_with_a_stranger_has_his_card_after_the_film()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Invulnerable.Hold(Player);
        // Both groups stand in one push, so two strangers arrive together, but only one of them
        // can have the cut.
        WaveDirector.I!.StartWave(3, new WaveDef { pushes = [new PushDef { groups = [new GroupDef(EnemyRole.Rusher, 1, SpawnTactic.Assault), new GroupDef(EnemyRole.Flanker, 1, SpawnTactic.Assault)] }] });
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.CutPlaying, 30f));
        // While the cut plays, no more than one of them may be marked as seen. Marking both at
        // once would cost the second his card, which the check 4 s later expects to have come.
        Assert.False(SeenFlags.Has("breacher") && SeenFlags.Has("stalker"));
        Loop.StepFor(4f, 1f / 30f);
        Assert.True(SeenFlags.Has("breacher") && SeenFlags.Has("stalker"));
    }

    /// <summary>The picture is for the boss, who may come out of his room after them.</summary>
    [Fact]
    public void A_partner_too_reads_of_the_men_of_a_boss_on_a_card_at_once()
    {
        using var partner = Coop.Match("Zirodidez");
        partner.Do(static () =>
        {
            // The settings and the directors belong to the partner's machine, so they have to be
            // set up inside partner.Do. Done outside, it would change the host instead.
            GameSettings.SetCinematics(GameSettings.CinematicsReduced);
            CinematicDirector.Boot();
            MatchCuts.Boot();
        });
        Coop.Uncover(partner);
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        // A wave without any groups: it is active but sends nobody, so the two spawned below are
        // the only enemies.
        WaveDirector.I!.StartWave(3, new WaveDef { pushes = [new PushDef { groups = [] }] });
        var at = Player.Transform.Position + new Vector3(12f, 0f, 0f);
        var boss = EnemyPool.Spawn(EnemyRole.Standard, at);
        // The boss is made his master before a single step has run. The partner therefore never
        // sees the man without his boss.
        EnemyPool.Spawn(EnemyRole.Rusher, at + Vector3.UnitZ).ServerSetBossMaster(boss);
        Partner.Play(1f);
        Assert.True(partner.Get(static () => SeenFlags.Has("breacher")));
    }

    [Fact]
    public void The_place_where_a_helicopter_brings_soldiers_is_not_shown_from_below_the_ground()
    {
        // No companions, so that nobody shoots the newcomers before their film. The wait below
        // replaces that of Begin, which always starts another map.
        GameSession.SquadInstead = [];
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("Chaffmoor");
        Loop.StepFor(5.7f);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Standard));
        EnemyHeliDrop.Create(1, new Vector3(27f, 0f, -23.5f), Vector3.UnitZ);
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.CutPlaying, 12f));
        Loop.StepFor(0.3f);
        // Looks from the camera straight down. Ground within 4 m below means that the camera
        // stands above it; from underneath, the ray would start below the surface and miss it.
        Assert.True(Physics.Ray(Camera.Main!.Transform.Position, -Vector3.UnitY, 4f, Combatant.EnvMask, out _));
    }

    /// <summary>
    /// Holding Covered does what steering a missile does: the display is out of sight. The enemy is
    /// there for a second and no card may show, as nobody could read it. Once the hold is released,
    /// the card has to come within 10 s, so it was kept and not dropped.
    /// </summary>
    [Fact]
    public void Whoever_steers_a_missile_while_a_stranger_comes_has_his_card_afterwards()
    {
        Begin();
        Loop.StepFor(5.5f);
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Player.health!.Invulnerable.Hold(Player);
        PlayerHud.Covered.Hold(Player);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        Assert.True(TrickYard.Until(static () => EnemyAI.Alive.Count > 0, 30f));
        Loop.StepFor(1f);
        Assert.False(MatchCuts.CardShows);
        PlayerHud.Covered.Release(Player);
        Assert.True(TrickYard.Until(static () => MatchCuts.CardShows, 10f));
    }

    [Fact]
    public void No_film_begins_while_a_grenade_is_in_the_hand()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Invulnerable.Hold(Player);
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddFlashbangs(1);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        // Pressed and never let go, so the grenade stays in the hand for all of the 600 steps, 20
        // s. Each step checks both that he still holds it and that no cut has begun.
        InputDevices.Feed("key/q", 1f);
        for (var i = 0; i < 600; i++)
        {
            Loop.Step(1f / 30f);
            Assert.Equal((false, true), (MatchCuts.I!.CutPlaying, gear.IsHoldingThrow));
        }

        // The stranger was not simply forgotten: he is marked as seen, though no cut has shown
        // him.
        Assert.True(SeenFlags.Has("breacher"));
    }

    /// <summary>Wherever somebody comes from, and wherever he is seen from, all of him is in the picture, between the bars.</summary>
    [Theory]
    [InlineData("Stillcrane")]
    [InlineData("Kilnscar")]
    [InlineData("Emberloft")]
    public void Whoever_is_introduced_shows_from_head_to_feet(string map)
    {
        GameSession.SquadInstead = [];
        Loop.Start(map);
        Loop.StepFor(0.2f);
        var (eye, card) = (new SceneObject("Eye").Add<Camera>(), EnemyIntel.Find("boss.warlord")!);
        // The dice have a fixed seed, so each run tries the same places and a failure can be
        // repeated.
        var (places, shown, dice) = (0, 0, new Dice(5));
        foreach (var region in Scenes.FindAll<SpawnRegion>())
            for (var i = 0; i < 12; i++)
            {
                // A random point up to 7 m from the gate, moved to walkable ground within 1 m.
                // Points without such ground are left out and don't count as places.
                if (!Navigation.Sample(region.GatePosition + Look.Yaw(dice.Range(0f, 360f)).Forward() * dice.Range(0f, 7f), 1f, out var ground)) continue;
                places++;
                // The player's eyes: 25 m away in a random direction and 1.7 m up. Which side the
                // shot is taken from may depend on them, so they change with each place.
                var viewer = ground + Look.Yaw(dice.Range(0f, 360f)).Forward() * 25f + Vector3.UnitY * 1.7f;
                var request = new CutRequest(card, card.name, null, ground + Vector3.UnitY * 1.4f, Arrival: true, FirstEver: true, 0f);
                // No shot at all is a valid answer where there is no room. The last assertion
                // limits how often that may happen.
                if (CutShot.For(request, viewer) is not { } shot) continue;
                shown++;
                // The camera moves during a shot, so its first and its last pose are both checked.
                foreach (var part in (float[])[0f, 1f])
                {
                    shot.Pose(request.Focus, part, eye.Aspect, 0.64f).Apply(eye);
                    Assert.True(Vector3.Distance(eye.Transform.Position, request.Focus) > 1.5f);
                    // Ten centimetres above the ground for the feet, and the full size on the card
                    // for the head. Both have to be in the middle 82 percent of the height, which
                    // leaves the bars their edges. The line of sight to the head ends 0.2 m below
                    // its top.
                    foreach (var height in (float[])[0.1f, card.size])
                    {
                        Assert.InRange(eye.WorldToViewport(ground + Vector3.UnitY * height).Y, 0.09f, 0.91f);
                        Assert.False(Physics.Line(eye.Transform.Position, ground + Vector3.UnitY * Math.Min(height, card.size - 0.2f), Combatant.EnvMask));
                    }
                }
            }

        // At least four places in five must have a shot. The demand for more than 30 places keeps
        // the test from passing on a map where hardly any point was tried.
        Assert.True(shown > 0.8f * places && places > 30, $"{shown} of {places}");
    }

    /// <summary>Whichever way it flies, its cannon and its tail are in the picture, between the bars.</summary>
    [Theory]
    [InlineData(17f)]
    [InlineData(25f)]
    public void A_helicopter_is_introduced_from_nose_to_tail(float height)
    {
        TrickYard.Enter();
        var (eye, card) = (new SceneObject("Eye").Add<Camera>(), EnemyIntel.Find("boss2.attackheli")!);
        // With no chest height the point to look at is the craft's own origin, from which the nose
        // and the tail are measured below.
        var craft = new SceneObject("Craft").Add<Combatant>(static body => body.chestHeight = 0f);
        // Twelve headings, 30 degrees apart, because a long body fits into the picture differently
        // from the side than from the front.
        for (var yaw = 0f; yaw < 360f; yaw += 30f)
        {
            craft.Transform.SetPose(new Vector3(0f, height, 20f), Look.Yaw(yaw));
            var request = new CutRequest(card, card.name, craft, craft.Transform.Position, Arrival: true, FirstEver: true, 0f);
            CutShot.For(request, new Vector3(0f, 1.7f, 0f))!.Value.Pose(request.Focus, 1f, eye.Aspect, 0.64f).Apply(eye);
            // The cannon is 8 m ahead of the origin and the tail 9.7 m behind it. A depth above
            // zero has to be asked for as well, since a point behind the camera can also have
            // coordinates that look like the middle of the picture.
            foreach (var end in (float[])[8f, -9.7f])
            {
                var seen = eye.WorldToViewport(craft.Transform.Position + end * craft.Transform.Forward);
                Assert.True(seen.Z > 0f && seen.X is > 0f and < 1f && seen.Y is > 0.08f and < 0.92f, $"{yaw}, {end}: {seen}");
            }
        }
    }

    /// <summary>Time stops only after the frame in which his film begins, and a dog runs far in a slow one.</summary>
    [Fact]
    public void Whoever_has_run_behind_something_as_his_film_begins_is_shown_from_another_side()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Hound));
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.CutPlaying, 30f));
        var dog = EnemyAI.Alive[0].Object.Get<Combatant>()!;
        // Where the camera stands as seen from the dog. The loop uses it to foresee whether the
        // same shot would be blocked at another place.
        var lens = Camera.Main!.Transform.Position - dog.ChestPoint;
        var (dice, hidden) = (new Dice(3), 0);
        for (var i = 0; i < 400 && hidden < 5; i++)
        {
            if (!Navigation.Sample(dog.Transform.Position + Look.Yaw(dice.Range(0f, 360f)).Forward() * dice.Range(2f, 25f), 1f, out var ground)) continue;
            var chest = ground + (dog.ChestPoint - dog.Transform.Position);
            // Only places where the present side would be blocked are of use. Elsewhere the camera
            // could stay as it is and the test would prove nothing.
            if (!Physics.Line(chest + lens, chest, Combatant.EnvMask)) continue;
            hidden++;
            dog.Transform.Position = ground;
            Loop.Step(1f / 60f);
            Assert.True(MatchCuts.I!.CutPlaying);
            Assert.False(Physics.Line(Camera.Main.Transform.Position, dog.ChestPoint, Combatant.EnvMask));
            // The camera has just gone to another side, so the next hiding place must be looked
            // for against that one and not against the first.
            lens = Camera.Main.Transform.Position - dog.ChestPoint;
        }

        // Fails if none of the 400 tries found a hiding place, as then nothing has been tested.
        Assert.True(hidden > 0);
    }

    /// <summary>
    /// The smoke lies at 15 m, between the viewer at the origin and the enemy at 20 m. A shot from
    /// the viewer's side would look through it, so another offset has to be chosen: open, and with
    /// no smoke between lens and face.
    /// </summary>
    [Fact]
    public void Nobody_is_introduced_through_smoke()
    {
        TrickYard.Enter();
        var (card, focus) = (EnemyIntel.Find("boss.warlord")!, new Vector3(0f, 1.4f, 20f));
        SmokeScreen.Create(new Vector3(0f, 0f, 15f), SmokeScreen.DefaultRadius, SmokeScreen.DefaultSeconds, age: 2f);
        var shot = CutShot.For(new CutRequest(card, card.name, null, focus, Arrival: true, FirstEver: true, 0f), new Vector3(0f, 1.7f, 0f))!.Value;
        Assert.True(shot.IsOpen);
        Assert.False(SmokeScreen.Blocks(focus + shot.Offset, focus));
    }

    /// <summary>
    /// Asks three times for the same shot, and each time puts something where the camera would have
    /// stood: first a sentry, then a crate. Nothing else changes between the calls, so a new place
    /// more than a metre away can only come from the obstacle. The third place has to avoid both.
    /// </summary>
    [Fact]
    public void Nobody_is_introduced_from_within_what_players_have_set_up()
    {
        TrickYard.Enter();
        var (card, focus) = (EnemyIntel.Find("boss.warlord")!, new Vector3(0f, 1.4f, 20f));
        var sentry = BelowTheLens();
        SentryView.Create(1, sentry, 0f, decides: false, grenade: false);
        var crate = BelowTheLens();
        Assert.True(Maths.FlatDistance(crate, sentry) > 1f);
        CarePackage.Create(1, new CareDropSpot.Spot(crate, Vector3.UnitZ), CareContent.Armor, 0, Player.Object.Get<PlayerEquipment>()!, CarePackage.LandsAfter);
        var free = BelowTheLens();
        Assert.True(Maths.FlatDistance(free, sentry) > 1f && Maths.FlatDistance(free, crate) > 1f);

        // The point on the ground under the chosen camera: the focus plus the shot's offset, with
        // the height set to zero because things are set up on the floor.
        Vector3 BelowTheLens() =>
            (focus + CutShot.For(new CutRequest(card, card.name, null, focus, Arrival: true, FirstEver: true, 0f), new Vector3(0f, 1.7f, 0f))!.Value.Offset) with { Y = 0f };
    }

    /// <summary>Beside the report, whichever picture the film has come to.</summary>
    [Theory]
    [InlineData("Emberloft", false)]
    [InlineData("Stillcrane", false)]
    [InlineData("Zirodidez", false)]
    [InlineData("Zirodidez", true)]
    public void The_fallen_lies_beside_the_report(string map, bool withCompanion)
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        GameSession.SquadInstead = withCompanion ? [CompanionKind.Wren] : [];
        Loop.Start(map);
        Loop.StepFor(6f);
        // Out of the hut, where there is room for the wider pictures.
        if (withCompanion) Player.motor!.Teleport(new Vector3(-5.7f, 0f, 4.7f), 104f);
        Player.health!.Kill(default);
        Loop.StepFor(4.4f);
        // One look per second, from about 5 to 16 s after the death. In that time the film goes
        // through several pictures, and the rule holds for each of them.
        for (var i = 0; i < 12; i++)
        {
            Loop.StepFor(1f);
            var (eye, body) = (Camera.Main!, CinematicDirector.BodyPoint(Player.Object.Get<Combatant>()!));
            var seen = eye.WorldToViewport(body);
            // The body has to be in the left half, from 3 to 48 percent of the width, as the other
            // half belongs to the report. A depth of more than half a metre keeps the camera out
            // of the body.
            Assert.True(seen.Z > 0.5f && seen.X is > 0.03f and < 0.48f && seen.Y is > 0.1f and < 0.9f, $"{i}: {seen}");
            Assert.False(Physics.Line(eye.Transform.Position, body + Vector3.UnitY * 0.3f, Combatant.EnvMask));
        }
    }

    /// <summary>A wall ends the circle on which it goes, or a beam hangs in its view for a part of the way, or a post stands where it would drift to while the report is read.</summary>
    /// <param name="yaw">From the fallen, and metres away and up; then its size.</param>
    [Theory]
    [InlineData(30f, 8.4f, 0f,    2f, 60f,  12f)]
    [InlineData(70f, 4f,   4.05f, 1f, 0.1f, 0.1f)]
    [InlineData(95f, 6f,   0f,    0.1f, 60f, 0.1f)]
    [InlineData(220f, 4f,  4f,    1f, 0.1f, 0.1f)]
    public void The_last_film_leaps_over_nothing_on_its_way_to_another_picture(float yaw, float away, float up, float wide, float high, float deep)
    {
        Begin();
        var fallen = new SceneObject("Fallen");
        // High in the air above the map, so that the post built below is the only thing near him
        // which can stand in the film's way.
        fallen.Transform.Position = PlayArea.Centre + new Vector3(40f, 300f, 0f);
        fallen.Add<Health>(static health => health.team = Team.Players);
        var focus = fallen.Add<Combatant>();
        var post = Primitives.Make("Post", Primitives.Cube, new Material(), collider: true).Transform;
        // The post is turned to face him. In the first row its centre is 8.4 m away and it is 12 m
        // deep, so it fills the way from 2.4 to 14.4 m and cuts through a circle around him.
        post.SetPose(fallen.Transform.Position + Look.Yaw(yaw).Forward() * away + Vector3.UnitY * up, Look.Yaw(yaw));
        post.LocalScale = new Vector3(wide, high, deep);
        // Disabled, so it never becomes the main camera. It is only there to be moved by the film,
        // which the test ticks by hand.
        var eye = new SceneObject("Eye").Add<Camera>(static camera => camera.Enabled = false);
        var film = new GameOverCinematic(fallen);
        film.Begin(new GameOverCinematic.Setup(focus, new(fallen.Transform.Position + Vector3.UnitY * 1.6f, Look.Yaw(130f), 72f), FromEyes: true, Late: false));
        // Five seconds for the film to leave his eyes and find its first picture, before the
        // report's first section is announced.
        for (var i = 0; i < 150; i++) film.Tick(1f / 30f, eye);
        film.OnSection(1);
        for (var i = 0; i < 900; i++)
        {
            // Three seconds after the first section, which may still be on its way to its picture.
            // Another 27 s follow, so slow drifting is covered too.
            if (i == 90) film.OnSection(2);
            var before = eye.Transform.Position;
            film.Tick(1f / 30f, eye);
            // 2.5 m in a frame of 1/30 s allows a quick move, but not a cut to a distant place. It
            // is checked in each frame, because a leap lasts only one.
            Assert.InRange(Vector3.Distance(before, eye.Transform.Position), 0f, 2.5f);
        }

        film.End();
    }

    /// <summary>Beside a wreck there is no room for a circle, and its wing hangs between him and lower places.</summary>
    [Fact]
    public void The_last_film_stands_still_only_where_it_has_found_room()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("Redline");
        Loop.StepFor(0.2f);
        Player.motor!.Teleport(new Vector3(9.817f, 0f, -13.809f), 0f);
        // One step, so that the teleport has taken effect before the film reads where he is.
        Loop.Step(1f / 60f);
        var eye = new SceneObject("Eye").Add<Camera>(static camera => camera.Enabled = false);
        var film = new GameOverCinematic(new SceneObject("Film"));
        film.Begin(new GameOverCinematic.Setup(Player.Object.Get<Combatant>()!, new(Player.Transform.Position + Vector3.UnitY * 1.6f, Quaternion.Identity, 65f), FromEyes: true, Late: false));
        for (var i = 0; i < 150; i++) film.Tick(1f / 30f, eye);
        // Here the only free view is from above. After 5 s the camera must have settled between
        // 2.5 and 5 m, and not in the lower places that the wing hides.
        Assert.InRange(eye.Transform.Position.Y, 2.5f, 5f);
        film.End();
    }

    [Theory]
    [InlineData(2f)]
    [InlineData(6f)]
    public void The_last_film_finds_whoever_a_blast_throws_behind_something(float away)
    {
        Begin();
        var fallen = new SceneObject("Fallen");
        fallen.Transform.Position = PlayArea.Centre + new Vector3(40f, 300f, 0f);
        fallen.Add<Health>(static health => health.team = Team.Players);
        var focus = fallen.Add<Combatant>();
        var eye = new SceneObject("Eye").Add<Camera>(static camera => camera.Enabled = false);
        var film = new GameOverCinematic(fallen);
        film.Begin(new GameOverCinematic.Setup(focus, new(fallen.Transform.Position + Vector3.UnitY * 1.6f, Look.Yaw(130f), 72f), FromEyes: true, Late: false));
        for (var i = 0; i < 180; i++) film.Tick(1f / 30f, eye);
        // He is thrown straight away from the camera. The box is therefore sure to end up between
        // them: with 2 m, it stands 1 m from his old place and he lies 1 m behind it.
        var way = (fallen.Transform.Position - eye.Transform.Position).Flat().Direction();
        var box = Primitives.Make("Box", Primitives.Cube, new Material(), collider: true).Transform;
        box.SetPose(fallen.Transform.Position + way * (away - 1f), Look.Along(way));
        box.LocalScale = new Vector3(3f, 8f, 0.6f);
        fallen.Transform.Position += way * away;
        for (var i = 0; i < 120; i++) film.Tick(1f / 30f, eye);
        var body = CinematicDirector.BodyPoint(focus);
        Assert.False(Physics.Line(eye.Transform.Position, body, Combatant.EnvMask));
        // A value of 0.8 is an angle of about 37 degrees. Four seconds after the blast the camera
        // has to have a free line to him and also to be turned his way.
        Assert.InRange(Vector3.Dot(eye.Transform.Forward, (body - eye.Transform.Position).Direction()), 0.8f, 1f);
        film.End();
    }

    /// <summary>
    /// The words that EndBy understands. A new one needs a branch there, or the tests would only
    /// wait and end nothing.
    /// </summary>
    public static TheoryData<string> Ends => ["pause", "death", "restart", "menu"];

    /// <summary>Slow motion, quiet, a leaning view: none of it outlives its moment.</summary>
    [Theory]
    [MemberData(nameof(Ends))]
    public void Whatever_ends_a_moment_of_the_match_leaves_nothing_behind(string end)
    {
        Begin();
        Loop.StepFor(5.5f);
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(0.2f);
        // The start of a wave makes the view lean. Checked here, since otherwise the test could
        // pass without any moment having begun.
        Assert.NotEqual(0f, Player.rig!.cinematicFov);
        // Ended by hand, which brings slow motion on top of the lean, so that two effects are
        // under way when the end comes.
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.2f);
        Assert.True(Clock.Scale < 0.5f);
        EndBy(end);
        // In the menu there is no player whose camera and hands could be compared, so only the
        // clock is left to check.
        if (end != "menu") AllIsBack();
        else Assert.Equal(1f, Clock.Scale);
    }

    /// <summary>A cut stops time, takes the camera and the hands, and hides the display: all of it has to come back, whatever ends it.</summary>
    [Theory]
    [MemberData(nameof(Ends))]
    public void Whatever_ends_a_cut_leaves_nothing_behind(string end)
    {
        Begin();
        Loop.StepFor(5.5f);
        // UntilCut has released its hold on the player's health, so the case "death" meets him as
        // he normally is.
        UntilCut(EnemyRole.Rusher);
        Loop.StepFor(0.3f);
        EndBy(end);
        if (end != "menu") AllIsBack();
        else Assert.Equal((1f, 1f), (Clock.Scale, PlayerHud.Opacity.Value));
    }

    /// <param name="seconds">Into the film.</param>
    [Theory]
    [InlineData("restart", 0.3f)]
    [InlineData("menu", 1.2f)]
    [InlineData("restart", 6f)]
    public void Whatever_ends_the_last_film_leaves_nothing_behind(string end, float seconds)
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Kill(default);
        Loop.StepFor(seconds);
        EndBy(end);
        // These flags are asked of the type and not of an object in the scene. Leaving for the
        // menu doesn't clear them by itself, so the film has to take them down.
        if (end != "menu") AllIsBack();
        else Assert.True(Clock.Scale == 1f && !GameOverPanel.Film && !GameOverPanel.HoldForCamera);
    }

    [Theory]
    [InlineData("",       false)]
    [InlineData("small",  false)]
    [InlineData("small",  true)]
    [InlineData("tablet", false)]
    public void The_small_picture_of_who_has_come_lies_under_no_button(string device, bool leftHanded)
    {
        // Chosen before the scene is loaded, so that the display and the buttons are built for
        // this device.
        Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchLeftHanded.Set(leftHanded);
        Scenes.LoadNow("Zirodidez");
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        // Both directors are booted by hand, because this test loads its scene directly and not
        // through Loop.Start.
        CinematicDirector.Boot();
        MatchCuts.Boot();
        Loop.StepFor(6f, 1f / 30f);
        Player.health!.Invulnerable.Hold(this);
        // The weakest phones have a card in its place.
        RenderQuality.Use(QualityLevel.Medium);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.PipPlaying, 30f));
        Loop.StepFor(0.5f);
        var picture = Scenes.FindObject("CutPip")!.Get<UiRect>()!;
        var (from, to) = (picture.ToScreen(Vector2.Zero), picture.ToScreen(picture.Size));
        Assert.True(from.X >= 0f && from.Y >= 0f && to.X <= Screen.Width && to.Y <= Screen.Height, $"{from} {to}");
        // Keys without a button on this device give null and are passed over. Two rectangles
        // overlap only if all four comparisons are true, so one gap, to the side or above or
        // below, is enough.
        foreach (var key in Enum.GetValues<TouchKey>())
            if (Player.Object.Get<TouchControls>()!.ButtonRectPx(key) is { } button) Assert.False(button.X < to.X && button.Right > from.X && button.Y < to.Y && button.Top > from.Y, $"{key} {button} {from} {to}");
    }

    /// <summary>He lies, or crouches under stairs.</summary>
    /// <param name="chest">Metres above the ground.</param>
    /// <param name="roof">The same.</param>
    [Theory]
    [InlineData(0.22f, 9f)]
    [InlineData(0.72f, 1.3f)]
    public void The_dead_see_whom_they_follow(float chest, float roof)
    {
        var mate = new SceneObject("Mate").Add<Combatant>(body => body.chestHeight = chest);
        // The slab is 0.3 m thick, and its centre is set 0.15 m higher, so that its underside is
        // exactly at the given height: for 1.3 m the centre lies at 1.45 m.
        new SceneObject("Stairs").Add<BoxCollider>(box => (box.Center, box.Size) = (Vector3.UnitY * (roof + 0.15f), new Vector3(8f, 0.3f, 8f)));
        var pose = CinematicMoments.Spectate(mate, out _);
        Assert.False(Physics.Line(pose.Position, mate.ChestPoint, Combatant.EnvMask));
        // His name stands below that.
        var seen = Vector3.Transform(mate.ChestPoint - pose.Position, Quaternion.Conjugate(pose.Rotation));
        Assert.True(seen.Y / seen.Z > -0.6f * MathF.Tan(0.5f * pose.Fov * Maths.DegreesToRadians), $"{seen}");
    }

    [Fact]
    public void With_a_partner_time_goes_on_and_the_dead_follow_him()
    {
        using var partner = Coop.Match("Zirodidez");
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        CinematicDirector.Boot();
        MatchCuts.Boot();
        Partner.Play(6f);
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        // At most 30 s. Time must run at 1 in each step, because it belongs to both players: in
        // place of a cut that stops it, the small picture has to come.
        for (var i = 0; i < 900 && !MatchCuts.I!.PipPlaying; i++)
        {
            Partner.Step(1f / 30f);
            Assert.Equal(1f, Clock.Scale);
        }

        Assert.True(MatchCuts.I!.PipPlaying);
        // Behind him is a wall, along which he slides down.
        Player.motor!.Teleport(new Vector3(-47.1f, 0.05f, 38.85f), 55f);
        Partner.Play(0.3f);
        Player.health!.Invulnerable.Release(this);
        // The shot comes from in front, 15 m away, and pushes him back against the wall. There a
        // camera behind him would have no room.
        Player.health.Kill(new DamageInfo { amount = 30f, attackerTeam = Team.Enemies, direction = -Player.Transform.Forward, origin = Player.Transform.Position + Player.Transform.Forward * 15f });
        Partner.Play(1f);
        Assert.NotSame(Player.rig!.cam, Camera.Main);
        Partner.Play(1f);
        // Two seconds after the death, the film's camera must see him even at the wall. The point
        // is 0.2 m above the body, so that the floor doesn't count as an obstacle.
        Assert.False(Physics.Line(Camera.Main!.Transform.Position, CinematicDirector.BodyPoint(Player.Object.Get<Combatant>()!) + Vector3.UnitY * 0.2f, Combatant.EnvMask));
        Partner.Play(3f);
        var mate = GameSession.I.players.First(player => player != Player);
        // Five seconds after the death the view has gone over from the fallen to his mate, and
        // stays within 5 m of him.
        Assert.True(Vector3.Distance(Camera.Main!.Transform.Position, mate.Transform.Position) < 5f);
        Player.health.Revive(1f);
        Partner.Play(1f);
        AllIsBack();

        // He leaves while somebody follows him: now all is lost.
        Player.health.Kill(default);
        Partner.Play(4f);
        // The newest client is the partner. Without him nobody is left alive, so the run ends
        // while the camera is still following him.
        NetworkManager.Current!.Disconnect(NetworkManager.Current.ConnectedClients[^1], "");
        for (var left = 30; left > 0; left--)
        {
            Partner.Step(1f / 30f);
            // The picture was grey, and gets no colours back in between.
            Assert.True(CinematicDirector.I!.Object.Get<PostVolume>()!.Weight > 0.25f);
            // The ear has to move with the view in each frame, also in the one where the followed
            // player disappears and the cameras change.
            Assert.Same(Camera.Main!.Transform, SoundListener.Ear);
        }

        Assert.True(GameSession.I.IsGameOver && GameOverPanel.Film);
        EndBy("restart");
        AllIsBack();
    }

    /// <summary>Whoever died first has followed him, so the film is about him.</summary>
    [Theory]
    [InlineData(1f)]
    [InlineData(6f)]
    public void The_last_film_shows_the_player_himself_once_the_friend_whom_it_showed_has_left(float after)
    {
        using var partner = Coop.Match("Zirodidez");
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        CinematicDirector.Boot();
        Partner.Play(6f);
        // No waves, so that the deaths and the departure below are the only events.
        WaveDirector.I!.Enabled = false;
        var mate = GameSession.I!.players[1];
        mate.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(1f);
        // The order matters: this player dies first and follows his mate for 5 s, so the last film
        // begins with the mate, which the next assertion confirms.
        Player.health!.Kill(default);
        Partner.Play(5f, 1f / 30f);
        mate.health!.Kill(default);
        Partner.Play(after, 1f / 30f);
        Assert.True(GameOverPanel.Film && Vector3.Distance(Camera.Main!.Transform.Position, mate.Transform.Position) < 15f);
        // He leaves and takes away the body the film was about. It must turn to the player's own,
        // find a free line to it and look at it.
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(9f, 1f / 30f);
        var (eye, body) = (Camera.Main!.Transform, CinematicDirector.BodyPoint(Player.Object.Get<Combatant>()!));
        Assert.False(Physics.Line(eye.Position, body + Vector3.UnitY * 0.2f, Combatant.EnvMask));
        Assert.InRange(Vector3.Dot(eye.Forward, (body - eye.Position).Direction()), 0.8f, 1f);
        // Single throws unless there is exactly one such cloud. It has to have moved along, so the
        // film must not leave it beside the friend who is gone.
        Assert.InRange(Vector3.Distance(body, Scenes.FindAll<Particles>().Single(static dust => dust.Object.Name == "DustEmbers").Transform.Position), 0f, 3f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_that_changes_during_a_film_has_its_display_in_the_corners()
    {
        Begin();
        Loop.StepFor(1f);
        // Resized in the middle of the opening, when the display is hidden. Its size times its
        // scale must match the new width of 2,560 to within one pixel once the film is over.
        Screen.Resize(2560, 1080);
        Loop.StepFor(5f);
        Assert.Equal(2560f, PlayerHud.Local!.Root.Size.X * PlayerHud.Local.Root.Scale.X, 1f);
    }

    /// <summary>Such as one that has half of the screen.</summary>
    [Theory]
    [InlineData("fr")]
    [InlineData("ru")]
    public void Words_over_a_film_are_whole_in_a_narrow_window(string language)
    {
        Loc.Choice = language;
        // Language and window are set before the match begins, so the texts are laid out for them
        // from the start. After 2.4 s the words of the opening are up, and the card and the
        // missile's picture are added by hand, so that all three can be checked at once.
        Screen.Resize(960, 1040);
        Begin();
        Loop.StepFor(2.4f);
        MatchCuts.I!.Words.Card("BOSS", "SHOTGUN TWINS", "", "", 1f);
        var (eye, missile) = (Camera.Main!, new MissileFeed());
        missile.BodyHurt();
        missile.Show(eye, new MissileFlight(eye.Transform.Position, -Vector3.UnitY), Player.Transform.Position, 0f);
        foreach (var words in (string[])["IntroFeed", "MatchCutsCanvas", "MissileFeed"]) Assert.Empty(ScreenFit.Faults(Scenes.FindObject(words)!));
        missile.Destroy();
    }

    /// <summary>Else they come and go as they run, and all of the picture pulses.</summary>
    [Theory]
    [InlineData(720)]
    [InlineData(1440)]
    public void Scan_lines_are_a_pixel_high_on_any_usual_screen(int height)
    {
        // The width follows from a screen of 16 to 9: 720 lines give 1,280 pixels, 1,440 give
        // 2,560.
        Screen.Resize(height * 16 / 9, height);
        Begin();
        Loop.StepFor(1f);
        var (eye, missile) = (Camera.Main!, new MissileFeed());
        missile.Show(eye, new MissileFlight(eye.Transform.Position, -Vector3.UnitY), Player.Transform.Position, 0f);
        // One in three is dark.
        foreach (var film in (string[])["IntroFeed", "MissileFeed"]) Assert.Equal(height / 3f, Scenes.FindObject(film)!.GetInChildren<UiRawImage>()!.Window.Height, 0.1f);
        missile.Destroy();
    }

    /// <summary>
    /// Each row is a situation in words and the mode it must lead to; null means that the request
    /// stays in the queue for now. Compare the two rows where the player is busy: at first the
    /// newcomer waits, but after 11 s he gets at least a notice.
    /// </summary>
    public static TheoryData<string, CutMode?> Turns => new()
    {
        // alone  films  busy  wave's age  since the last  waited
        { "yes    full   no    20          99              0", CutMode.FullCut },
        { "no     full   no    20          99              0", CutMode.Pip },
        { "yes    less   no    20          99              0", CutMode.Pip },
        { "yes    off    no    20          99              0", CutMode.Notice },
        { "yes    full   yes   20          99              0", null },
        { "yes    full   yes   20          99              11", CutMode.Notice },
        { "yes    full   no    2           99              0", null },
        { "yes    full   no    20          5               0", CutMode.Notice },
        { "yes    full   no    20          12              0", null },
        { "yes    full   no    -1          99              0", CutMode.Notice },
    };

    [Theory]
    [MemberData(nameof(Turns))]
    public void Somebody_new_is_shown_as_well_as_the_moment_allows(string moment, CutMode? expected)
    {
        // Empty pieces are dropped, so the columns may be lined up with as many blanks as they
        // need.
        var words = moment.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        float Number(int column) => float.Parse(words[column], System.Globalization.CultureInfo.InvariantCulture);
        var queue = new CutQueue();
        // The present is set at 1,000 s, and the ages in the table are counted back from it. A
        // last cut 99 s ago was at 901, and a request that has waited 11 s was offered at 989.
        queue.NoteCut(1_000f - Number(4));
        queue.Offer(new CutRequest(EnemyIntel.Find("hound")!, "Hound", null, default, Arrival: false, FirstEver: true, 1_000f - Number(5)));
        // The place in the list is the number the queue expects: 0 for full, 1 for less, 2 for
        // off.
        var films = Array.IndexOf(["full", "less", "off"], words[1]);
        Assert.Equal(expected, queue.Next(new CutSituation(words[0] == "yes", films, Blocked: false, words[2] == "yes", NoticeBusy: false, 1_000f, Number(3)))?.Mode);
    }

    [Fact]
    public void Everybody_whom_waves_can_bring_has_a_card()
    {
        // A type that is kept back never comes in a wave and needs no card. For the others, a card
        // without a job fails like a missing one.
        foreach (var type in GameAssets.I!.enemies)
            if (!type.keptBack) Assert.True(EnemyIntel.For(type.role, EnemyVariant.None) is { job.Length: > 0 }, type.role.ToString());
        foreach (var variant in Enum.GetValues<EnemyVariant>()) Assert.NotNull(EnemyIntel.For(EnemyRole.Heavy, variant));
    }

    [Fact]
    public void The_two_men_with_a_heavy_gun_are_announced_as_one_crew()
    {
        Begin();
        Player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(3, new() { pushes = [new PushDef { groups = [new GroupDef(EnemyRole.GunCrew, 2, SpawnTactic.Assault)] }] });
        // At most 30 s, and it stops when the line shows. The assertion after it decides, not the
        // loop. Only the end of the text is compared, since other words may stand before the name.
        for (var left = 300; left > 0 && !Says("HEAVY GUN CREW"); left--) Loop.Step(0.1f);
        Assert.True(Says("HEAVY GUN CREW"));

        static bool Says(string name) => Scenes.FindAll<UiText>().Exists(text => text.Text.EndsWith(name, StringComparison.Ordinal));
    }

    /// <summary>
    /// Each row gives metres to the right, up and ahead of a camera at the origin; below zero is
    /// behind it. With 30 m up and 80 m behind he is only about 20 degrees above the horizon, so
    /// the arrow points down, meaning turn round. With 5 m behind it is about 80 degrees, and up is
    /// right.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 0.4f,  -20f, false)]
    [InlineData(10f,  30f,   -80f, false)]
    [InlineData(0f,   30f,   -5f,  true)]
    [InlineData(0f,   30f,   20f,  true)]
    public void The_arrow_to_whoever_comes_from_behind_points_up_only_when_he_is_overhead(float right, float up, float ahead, bool isUp)
    {
        Screen.Resize(1920, 1080);
        var (eye, canvas) = (new SceneObject("Eye").Add<Camera>(), Canvas.Create("Arrow", 0));
        new ArrivalArrow(canvas.Rect).Show(eye, new Vector3(right, up, ahead), 1f, 20f);
        Assert.Equal(isUp, canvas.Rect.Transform.Find("BossArrow")!.Object.Get<UiRect>()!.Position.Y > 0f);
    }

    [Theory]
    [InlineData("tablet")]
    [InlineData("small")]
    public void The_arrow_to_whoever_is_out_of_sight_lies_under_no_button_on_the_glass(string device)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        PortStreet.Enter();
        var arrow = new ArrivalArrow(Canvas.Create("Arrow", 0).Rect);
        // The player's own display can have an arrow of the same name, so the parent tells which
        // one this test has made.
        var glyph = Scenes.FindAll<UiRect>().First(static part => part.Object.Name == "BossArrow" && part.Parent!.Object.Name == "Arrow");
        // Thirteen directions, from 60 degrees round the back to 300, where the arrow has to stand
        // at the edge of the picture, among the buttons.
        for (var turn = 60f; turn <= 300f; turn += 20f)
        {
            arrow.Show(Player.rig!.cam!, Player.rig.AimOrigin + Look.Yaw(PortStreet.Yaw + turn).Forward() * 20f, 1f, 20f);
            // The buttons count as circles here: the centre of the arrow has to be farther from
            // that of the button than half its width.
            foreach (var key in Enum.GetValues<TouchKey>())
                if (Player.Object.Get<TouchControls>()!.ButtonRectPx(key) is { } button)
                    Assert.True(Vector2.Distance(glyph.ToScreen(glyph.Size * 0.5f), button.Center) > 0.5f * button.Width, $"{key} at {turn}");
        }
    }

    [Fact]
    public void The_arrow_to_whoever_has_come_is_seen_on_the_black_around_a_scope()
    {
        Begin();
        ScopeOverlay.For(Player).Show(Attachment.LongScope);
        // A canvas with a higher order is drawn later and so lies on top. If either picture is
        // missing, First throws and the test fails as well.
        Assert.True(OrderOf("BossArrow") > OrderOf("Eyepiece"));

        static int? OrderOf(string name) => Scenes.FindAll<UiImage>().First(image => image.Object.Name == name).Rect.Canvas!.Root.Order;
    }

    [Theory]
    [InlineData("Cinematic/entry__riser", CinematicAudio.EntryRiserLead)]
    [InlineData("Cinematic/entry__land", CinematicAudio.EntryLandLead)]
    public void The_sounds_of_the_opening_peak_as_the_view_lands(string key, float lead)
    {
        var clip = SoundBank.Named(key)!;
        var (loudest, at) = (0f, 0f);
        // Slides a window of 480 samples over the clip, by half its length each time, so that a
        // peak on the border of one window lies inside the next.
        for (var from = 0; from < clip.Count - 480; from += 240)
        {
            var power = 0f;
            foreach (var sample in clip.Samples.Slice(from, 480)) power += sample * sample;
            // The time belongs to the middle of the window, hence the 240. At a rate of 48,000, a
            // window that begins at 24,000 stands for 0.505 s.
            if (power > loudest) (loudest, at) = (power, (from + 240f) / clip.Rate);
        }

        Assert.Equal(lead, at, 0.03f);
    }

    [Fact]
    public void Time_never_slows_for_whoever_wants_no_films()
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.2f);
        Player.health!.Kill(default);
        // Looks every 0.1 s for 5 s, since a short slowing would be missed by one look at the end.
        // The last assertion makes sure that the run was really lost.
        for (var i = 0; i < 50; i++)
        {
            Loop.StepFor(0.1f);
            Assert.Equal(1f, Clock.Scale);
        }

        Assert.True(GameSession.I!.IsGameOver);
    }

    [Fact]
    public void Time_goes_on_when_the_last_grenade_of_somebody_who_has_lost_takes_a_boss_along()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        TrickYard.Enter();
        var boss = TrickYard.Meet(EnemyRole.MercenaryCaptain, 15f);
        // With one point of health left, whatever the grenade does to him is enough.
        boss.Health!.ServerSetCurrent(1f);
        Player.Object.Get<PlayerEquipment>()!.ThrowFrom(Player.Transform.Position + Vector3.UnitY, new Vector3(0f, 5f, 12f));
        Player.health!.Invulnerable.Release(Player);
        // Dies while the grenade is still in the air. So the defeat comes first and the boss's
        // death second, and the latter must not start its slow motion any more.
        Player.health.Kill(default);
        Assert.True(TrickYard.Until(() => boss.IsDead, 6f));
        for (var left = 30; left > 0; left--)
        {
            Assert.Equal((true, 1f), (GameSession.I!.IsGameOver, Clock.Scale));
            Loop.Step(1f / 30f);
        }
    }

    /// <summary>Most displays keep notices until the wave is over.</summary>
    [Fact]
    public void Nobody_is_warned_of_a_gunship_that_is_down()
    {
        Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        // The gunship counts as known, so no introduction comes up, and what shows is the warning.
        SeenFlags.Mark(EnemyIntel.For(EnemyRole.Kite, default)!.id);
        Player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(6, OneOf(EnemyRole.Kite));
        for (var left = 60; left > 0 && !SideNotice.Showing; left--) Loop.StepFor(0.5f, 1f / 30f);
        Assert.True(SideNotice.Showing);
        // The gunship is gone before the wave is declared over, just when a display that kept its
        // notices would bring them out. For 20 s no visible text may begin with the warning; other
        // notices are allowed.
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        for (var left = 40; left > 0; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            Assert.False(SideNotice.Visible && Scenes.FindAll<UiText>().Exists(static text => text.Text.StartsWith("AIR THREAT", StringComparison.Ordinal)));
        }
    }

    [Fact]
    public void News_that_wait_for_the_end_of_the_wave_keep_no_picture_away()
    {
        Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        // This news is held until the wave is over. If it counted as a busy display, the picture
        // would have to wait for it and miss its time.
        SideNotice.Show("ACHIEVEMENT UNLOCKED");
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.PipPlaying, 30f));
    }

    /// <summary>He would be a white shape in it, or it would be over before the player sees again.</summary>
    [Theory]
    [InlineData("thermal scope")]
    [InlineData("flash")]
    public void No_small_picture_shows_who_has_come_to_whoever_would_not_see_him(string why)
    {
        Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.StepFor(5f);
        Player.health!.Invulnerable.Hold(this);
        if (why == "thermal scope")
        {
            Player.AddWeapon(MapRewardGuns.Weapon(MapRewardRules.MapIndex("nightweir"), gold: false), equip: true);
            InputDevices.Feed("mouse/rightButton", 1f);
            Loop.StepFor(2f);
            // Makes sure that he really looks through the scope; otherwise the picture could be
            // absent for some other reason.
            Assert.True(Player.IsScoped);
        }

        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        for (var left = 480; left > 0; left--)
        {
            // Renewed in each step, so the flash never fades during the 16 s in which the newcomer
            // arrives.
            if (why == "flash") GrenadeIndicator.Flash(1f);
            Loop.Step(1f / 30f);
            Assert.False(MatchCuts.I!.PipPlaying);
        }
    }

    /// <summary>It is as large as eyes far away need it, and would cover him.</summary>
    [Fact]
    public void The_glare_of_a_bosss_attack_stays_out_of_the_small_picture_of_him()
    {
        Begin();
        UntilPicture();
        var boss = new SceneObject("Boss").Transform;
        new BossSign(boss, BossSign.Orange).Show(Player.Transform.Position + 40f * Vector3.UnitX, 1f);
        var glare = boss.Find("Sign")!.Object.Layer;
        // The player's own camera must draw the glare. Without this check the test would also pass
        // with a glare on a layer that nobody sees.
        Assert.True(Layers.Contains(Player.rig!.cam!.Mask, glare));
        Assert.False(Layers.Contains(Scenes.FindObject("CutPipCam")!.Get<Camera>()!.Mask, glare));
    }

    /// <summary>The mark of one that lies to the player's right stands where the picture does.</summary>
    [Fact]
    public void Warnings_of_grenades_lie_over_the_small_picture_of_who_has_come()
    {
        Begin();
        // Calls up the indicator before there is a picture. That is the harder order, since among
        // children of the display a later one is drawn over an earlier one.
        GrenadeIndicator.Flash(0.1f);
        Loop.StepFor(1f);
        UntilPicture();
        var display = PlayerHud.Local!.Root.Transform;
        Assert.True(display.Find("GrenadeIndicator")!.SiblingIndex > display.Find("CutPip")!.SiblingIndex);
    }

    [Theory]
    [InlineData("pause")]
    [InlineData("missile")]
    public void What_covers_the_small_picture_of_who_has_come_takes_nothing_from_it(string by)
    {
        Begin();
        UntilPicture();
        // He has to live, or the picture could end because of his death and not because its time
        // is up.
        EnemyAI.Alive[0].Health!.Invulnerable.Hold(this);
        Cover(by, covers: true);
        Loop.StepFor(5f);
        Cover(by, covers: false);
        Loop.StepFor(1f);
        // Only the time in which the picture can be seen counts. One second after the 5 covered
        // ones it still plays, and after two more it is over.
        Assert.True(MatchCuts.I!.PipPlaying);
        Loop.StepFor(2f);
        Assert.False(MatchCuts.I.PipPlaying);
    }

    [Fact]
    public void Whoever_pauses_while_his_partner_fights_on_sees_the_rest_of_the_small_picture_afterwards()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        partner.Do(static () =>
        {
            GameSettings.SetCinematics(GameSettings.CinematicsReduced);
            CinematicDirector.Boot();
            MatchCuts.Boot();
        });
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        // At most 600 turns of 0.1 s, a minute. It asks the partner's machine each time, since
        // that is where the picture has to show.
        for (var left = 600; left > 0 && !partner.Get(static () => MatchCuts.I!.PipPlaying); left--) Partner.Play(0.1f, 1f / 30f);
        foreach (var enemy in EnemyAI.Alive) enemy.Health!.Invulnerable.Hold(this);
        // Only the partner pauses, and the host fights on, so the clock of the match can't be what
        // stops his picture. It has to notice by itself that a menu covers it.
        partner.Do(static () => GameSession.I!.SetPaused(true));
        Partner.Play(5f, 1f / 30f);
        partner.Do(static () => GameSession.I!.SetPaused(false));
        Partner.Play(1f, 1f / 30f);
        Assert.True(partner.Get(static () => MatchCuts.I!.PipPlaying));
        Partner.Play(2f, 1f / 30f);
        Assert.False(partner.Get(static () => MatchCuts.I!.PipPlaying));
    }

    [Fact]
    public void Whoever_comes_just_before_a_pause_has_his_film_after_it()
    {
        Begin();
        Loop.StepFor(5.5f);
        Player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        Assert.True(TrickYard.Until(static () => EnemyAI.Alive.Count > 0, 4f));
        Loop.StepFor(0.4f);
        GameSession.I!.SetPaused(true);
        // Twelve seconds, more than the 11 after which Turns has a busy player get a mere notice.
        // The pause must not count as waiting, or he would lose his film.
        Loop.StepFor(12f, 1f / 30f);
        GameSession.I.SetPaused(false);
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.CutPlaying, 30f));
    }

    [Theory]
    [InlineData("pause")]
    [InlineData("missile")]
    public void What_covers_the_arrow_to_whoever_has_come_takes_nothing_from_it(string by)
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        CinematicDirector.I!.ArrowAt(PlayArea.Centre);
        // The arrow has been seen for one second before it is covered and for one after. It must
        // still point then, and be gone two seconds later, so the 5 covered seconds cost it
        // nothing.
        Loop.StepFor(1f);
        Cover(by, covers: true);
        Loop.StepFor(5f);
        Cover(by, covers: false);
        Loop.StepFor(1f);
        Assert.True(Points());
        Loop.StepFor(2f);
        Assert.False(Points());
    }

    /// <summary>A message from somebody else brings another window to the front.</summary>
    [Fact]
    public void Whoever_is_called_away_from_the_film_of_somebody_mighty_is_pointed_to_him_afterwards()
    {
        Begin();
        Loop.StepFor(5.5f);
        UntilCut(EnemyRole.Heavy);
        // UntilCut has let go of the player's health, so it is held again here under another key.
        // The enemy has to live too, since nobody is pointed to a dead one.
        foreach (var body in (ReadOnlySpan<Health>)[Player.health!, EnemyAI.Alive[0].Health!]) body.Invulnerable.Hold(this);
        Loop.StepFor(0.6f);
        Cover("pause", covers: true);
        Loop.StepFor(5f);
        Cover("pause", covers: false);
        Loop.StepFor(1f);
        // The film is not taken up again, but the arrow makes up for the part he has missed.
        Assert.Equal((false, true), (MatchCuts.I!.CutPlaying, Points()));
    }

    /// <summary>As for somebody who joins his friend in mid-fight, on a slow machine.</summary>
    [Fact]
    public void Whoever_stands_there_behind_the_loading_picture_is_introduced_after_it()
    {
        Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        // The Rusher of the wave is already known. That leaves the Sentinel as the only stranger,
        // so a picture or a card afterwards can only be his.
        SeenFlags.Mark(EnemyIntel.For(EnemyRole.Rusher, default)!.id);
        Player.health!.Invulnerable.Hold(this);
        LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez"));
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        // Placed by hand 12 m in front of the player while the loading picture is up, and made to
        // survive the 7 s behind it.
        EnemyPool.Spawn(EnemyRole.Heavy, Player.Transform.Position + 12f * Player.Transform.Forward, variant: EnemyVariant.Sentinel).Health!.Invulnerable.Hold(this);
        Loop.StepFor(7f, 1f / 30f);
        LoadingScreen.Cancel();
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.PipPlaying || MatchCuts.CardShows, 15f));
    }

    /// <summary>
    /// One push with one group of one man. So the first entry in the list of living enemies is the
    /// one whom a test is about.
    /// </summary>
    private static WaveDef OneOf(EnemyRole role) => new() { pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] };

    /// <summary>
    /// The name alone is not enough: an arrow out of use can remain in the scene with its image
    /// disabled.
    /// </summary>
    private static bool Points() => Scenes.FindAll<UiImage>().Exists(static image => image is { Enabled: true, Object.Name: "BossArrow" });

    /// <summary>
    /// Any word but "pause" covers the display as a missile does. Call it twice with the same word,
    /// first with true and then with false, or the cover stays.
    /// </summary>
    private static void Cover(string by, bool covers)
    {
        if (by == "pause") GameSession.I!.SetPaused(covers);
        else PlayerHud.Covered.HoldWhile(Player, covers);
    }

    /// <summary>Nothing hurts the player until it shows, nor afterwards.</summary>
    private static void UntilPicture()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(3, OneOf(EnemyRole.Rusher));
        Assert.True(TrickYard.Until(static () => MatchCuts.I!.PipPlaying, 30f));
    }

    /// <summary>
    /// Waits up to 30 s for the cut and fails if there is none. The player is only protected on the
    /// way there: the hold is released at the end, so that a test can kill him afterwards. Compare
    /// UntilPicture, which keeps it.
    /// </summary>
    private static void UntilCut(EnemyRole role)
    {
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(3, OneOf(role));
        for (var i = 0; i < 900 && !MatchCuts.I!.CutPlaying; i++) Loop.Step(1f / 30f);
        Assert.True(MatchCuts.I!.CutPlaying);
        Player.health.Invulnerable.Release(Player);
    }

    /// <summary>
    /// Ends whatever film is playing in one of the ways listed in Ends, then waits 2 s for the
    /// effects to fade. Films are reduced first, so that a restarted match doesn't open with a new
    /// one. "death" is a kill followed at once by a restart, and the pause is opened and closed
    /// again.
    /// </summary>
    private static void EndBy(string end)
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        if (end == "pause")
        {
            GameSession.I!.SetPaused(true);
            Loop.StepFor(0.5f);
            Assert.Equal(0f, Clock.Scale);
            GameSession.I.SetPaused(false);
        }

        if (end == "death") Player.health!.Kill(default);
        if (end == "menu") GameSession.I!.Leave();
        if (end is "death" or "restart") GameSession.I!.Restart();
        Loop.StepFor(2f);
    }

    /// <summary>
    /// Full films are chosen before the match starts, as the opening is decided then. It returns
    /// 0.2 s into the opening, which the times in the tests have to allow for.
    /// </summary>
    private static void Begin()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("Zirodidez");
        Loop.StepFor(0.2f);
    }

    /// <summary>Somebody of the squad, so many metres from the player.</summary>
    private static void Join(string name, Vector3 beside)
    {
        // Not a real companion: a position, a team and a callsign are all that the marks of the
        // opening need. He is placed relative to the player, so the player must exist already.
        var friend = new SceneObject(name);
        friend.Transform.Position = Player.Transform.Position + beside;
        friend.Add<Health>(static health => health.team = Team.Players);
        friend.Add<Combatant>(body => body.callsign = name);
    }

    /// <summary>
    /// Call it once the effects have had time to fade: the values are compared exactly, so a scale
    /// of 0.99 fails. It covers the camera, time, sound, fog, the display, the lean of the view,
    /// added input, the flags that hold the player or the report, and errors logged on the way. A
    /// film that borrows something new needs a line here.
    /// </summary>
    private void AllIsBack()
    {
        Assert.Same(Player.rig!.cam, Camera.Main);
        Assert.Equal((1f, 1f, 1f, 1f), (Clock.Scale, SoundListener.Duck.Value, Fog.Opening.Value, PlayerHud.Opacity.Value));
        Assert.Equal((Vector3.Zero, 0f), (Player.rig.cinematicEuler, Player.rig.cinematicFov));
        Assert.Empty(Player.input!.extraSources);
        Assert.False(Player.Disabled || Player.motor!.Frozen || GameOverPanel.Film || GameOverPanel.HoldForCamera);
        Assert.Empty(Errors);
    }
}

/*
 * Plays the end of a climb, from the final wave through the helicopter's landing and the last film
 * to the report, and checks the rules and texts for best times, waves beyond 100 and map badges.
 * Board plays the final wave up to the boarding phase; GetOut goes on from there, puts the player
 * in the landing zone and steps until the run is won. In tests for two, code given to partner.Do
 * or partner.Get runs against the partner's game, where the same static names such as
 * WaveDirector.I give his objects. Partner.Play moves both games on, while Loop.StepFor moves only
 * the host's. Game time passes only in these steps, so the films have to be switched on before the
 * step in which the squad gets out.
 */
namespace Quellor.Game.Tests;

/// <summary>The end of the climb and what lies beyond it.</summary>
public sealed class ExtractionTests : GameTest
{
    [Fact]
    public void The_run_is_won_once_everybody_stands_in_the_landing_zone()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        // Up to four minutes of fighting follow, and his death would spoil the run that the test
        // wants to see won.
        player.health!.Invulnerable.Hold(this);
        LiveRuz.D.supply.cash = 3_000;
        CashBank.Hook();
        CashBank.AddFree(800);
        var director = WaveDirector.I!;
        List<ExtractPhase> phases = [];
        // Listening begins before the wave does, or Called could be missing from the list that the
        // loop and the last comparison read.
        WaveDirector.ExtractionChanged.ListenAlways((_, now) => phases.Add(now));
        director.StartWave(100);
        // At most 240 seconds are played. The pattern in the loop matches a list that holds Called
        // and nothing more, so enemies are spared during that phase and killed once a second
        // before and after it.
        for (var left = 240; left > 0 && director.Extraction != ExtractPhase.Board; left--)
        {
            Loop.StepFor(1f, 1f / 30f);
            // Whoever is quicker than the call gets to the helicopter without holding out.
            if (phases is [ExtractPhase.Called]) continue;
            // The array is a copy, so that a kill may change Alive while the loop runs.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        // Everybody is dead, and yet the wave goes on while the player is elsewhere.
        Loop.StepFor(10f, 1f / 30f);
        Assert.Equal((WavePhase.Active, 0), (director.Phase, director.EnemiesRemaining));
        // This makes sure that he really is elsewhere; the checks around it would otherwise say
        // nothing about waiting for him.
        Assert.True((director.ExtractionZone - player.Transform.Position).Flat().Length() > 20f);
        Assert.Matches("^BOARD THE HELICOPTER   [0-9]+ m$", Scenes.FindAll<LocText>().Find(text => text.Object.Name == "ExtractionLine")!.Text);

        var gear = player.Object.Get<PlayerEquipment>()!;
        // He picks up a sentry before he boards, so that the end of the run has something to take
        // out of his hands.
        gear.AddSentries(1);
        Press("key/3");
        Assert.True(gear.IsCarryingSentry);
        player.motor!.Teleport(director.ExtractionZone, 0f);
        Loop.StepFor(1f, 1f / 30f);
        // Nobody asks him to place it any more.
        Assert.Equal((true, false), (director.Extracted, gear.IsCarryingSentry));
        Assert.Equal((WavePhase.WaveComplete, 100), (director.Phase, director.WavesCleared));
        // The day's money and what the bank holds wait for a run in which they can be spent.
        Assert.Equal((3_000, 800), (LiveRuz.D.supply.cash, Records.Load<BankedCash>(CashBank.Key).Total(Clock.UtcNow.Ticks)));
        // No wave comes any more for which he could be ready.
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.False(director.LocalReady);
        Assert.False(GameSession.I!.IsGameOver);
        // Without a film there is nothing to wait for but the helicopter.
        Loop.StepFor(3f, 1f / 30f);
        // The game isn't over 1.1 seconds after he has reached the zone, and it is 3 seconds
        // later.
        Assert.True(GameSession.I.IsGameOver);
        Assert.True(NightmareUnlocks.Unlocked(MapCatalog.Current));
        // Profile and records begin empty here, so the first extraction is number 1 and its time
        // is a new best one.
        Assert.Equal((1, $"NEW BEST TIME  {ClimbRecords.Clock(director.ExtractionRunSeconds)}"), (ClimbRecords.Extractions("Zirodidez"), Scenes.FindAll<LocText>().Find(text => text.Text.Contains("BEST TIME"))?.Text));
        // The list is compared as a whole: a phase that is left out, repeated or out of order
        // fails.
        Assert.Equal([ExtractPhase.Called, ExtractPhase.Hold, ExtractPhase.Board, ExtractPhase.Extracted], phases);

        // Nobody is sent to a helicopter in which he has left.
        Loop.StepFor(12f, 1f / 30f);
        Assert.DoesNotContain(Scenes.FindAll<LocText>(), static text => text.Text is "EXTRACTION INBOUND" or "HOLD THE LANDING ZONE" or "BOARD THE HELICOPTER");
        Assert.Empty(Errors);
    }

    /// <summary>The game may break off at any moment.</summary>
    [Fact]
    public void A_run_that_is_won_is_in_the_books_before_its_save_is_gone()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Wave 99 is played and completed first so that there is a save. The loop below expects it
        // to load from its first step on.
        WaveDirector.I!.StartWave(99);
        Loop.StepFor(0.1f);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.motor!.Teleport(Board(1f / 30f).ExtractionZone, 0f);
        // The save is read before each single step for as long as the extraction isn't counted. A
        // game that dropped the save in one step and wrote the record in a later one would be
        // caught in between.
        for (var left = 300; left > 0 && ClimbRecords.Extractions("Zirodidez") == 0; left--)
        {
            Assert.Equal(RunSaveStatus.Ok, RunSave.LoadChecked("zirodidez", out _));
            Loop.Step(1f / 30f);
        }

        // The loop ends with the step that counted the extraction, and the save has to be gone
        // after that same step.
        Assert.Equal((1, RunSaveStatus.Missing), (ClimbRecords.Extractions("Zirodidez"), RunSave.LoadChecked("zirodidez", out _)));
    }

    /// <summary>Whatever ends the last film, everything that it held is free again.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(5f)]
    [InlineData(9f)]
    [InlineData(13f)]
    [InlineData(20f)]
    public void The_last_film_can_end_at_any_moment(float seconds)
    {
        var (player, director) = GetOut();
        Loop.StepFor(seconds, 1f / 30f);
        // The film has to hold all four at each of the chosen moments, or the checks after the
        // reload would pass without anything having been let go. The casts read the held values as
        // plain bools, so that the tuples can be compared.
        Assert.Equal((true, true, true, true), (ExtractionEvents.OutroActive, CinematicDirector.I!.CutActive, (bool)player.Disabled, (bool)player.Object.Get<PlayerBody>()!.Hidden));
        // Loading the map cuts the film off where it stands. The load brings a new player, which
        // is why Local is read again below.
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.3f, 1f / 30f);
        var next = PlayerCombat.Local!;
        Assert.Equal((false, false, false, false), (ExtractionEvents.OutroActive, (bool)GameOverPanel.HoldForCamera, (bool)next.Disabled, (bool)next.Object.Get<PlayerBody>()!.Hidden));
        // Fog.Opening goes above 2 when the map is seen from above, so 1 shows that the film's
        // view hasn't left its mark on the next run.
        Assert.Equal((1f, ExtractPhase.None), ((float)Fog.Opening, WaveDirector.I!.Extraction));
        Assert.Empty(Scenes.FindAll<ExtractionHelicopter>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_squad_rides_in_the_helicopter_and_the_report_waits_for_the_film()
    {
        GetOut();
        var craft = Scenes.FindAll<ExtractionHelicopter>().Single();
        Assert.True(craft.Down);
        List<CastSeat> riders = [];
        // Single steps catch the first frame in which anybody sits in the helicopter. A longer
        // step could jump over the picture that the height of the heads is checked in.
        for (var left = 180; left > 0 && riders.Count == 0; left--)
        {
            Loop.Step(1f / 30f);
            craft.Object.GetInChildren(riders);
        }

        Assert.Equal(Combatant.PlayerSide.Count, riders.Count);
        Assert.All(riders, rider => Assert.True(rider.Rides));
        // In the first picture already: whoever stood there would have his head in the roof.
        Assert.All(riders, rider => Assert.InRange(craft.Transform.InverseTransformPoint(rider.Object.Get<PlayerBody>()!.Head!.Position).Y, 0f, 0.6f));
        // Six seconds after they sit down the helicopter is leaving and the report is held back.
        // After 15.5 seconds the report is let through although the film is still active, as its
        // last picture stays beside the report.
        Loop.StepFor(6f, 1f / 30f);
        Assert.True(craft.Leaving);
        Assert.True(GameOverPanel.HoldForCamera);
        Loop.StepFor(9.5f, 1f / 30f);
        Assert.Equal((false, true), ((bool)GameOverPanel.HoldForCamera, ExtractionEvents.OutroActive));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_squad_comes_to_the_helicopters_door_side_by_side()
    {
        // The squad is chosen before GetOut loads the map. Three companions and the player make
        // the four runners expected below.
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Harrier, CompanionKind.Engineer];
        GetOut();
        Loop.StepFor(0.7f, 1f / 30f);
        var runners = Scenes.FindAll<CastSeat>();
        Vector3[] places = [];
        var sharpest = 0f;
        // Places are taken before each step and the loop ends once somebody rides, so afterwards
        // they hold where all stood in the last frame before the first one sat down.
        for (var left = 150; left > 0 && !runners.Exists(static one => one.Rides); left--)
        {
            places = [.. runners.Select(static one => one.Transform.Position)];
            Quaternion[] turns = [.. runners.Select(static one => one.Transform.Rotation)];
            Loop.Step(1f / 30f);
            // The step in which runners[0] takes his seat is left out, because sitting down may
            // turn him at once and isn't part of the run.
            if (!runners[0].Rides) sharpest = Math.Max(sharpest, runners.Select((one, i) => Look.Angle(turns[i], one.Transform.Rotation)).Max());
        }

        Assert.Equal(4, places.Length);
        // Each place is compared with the whole list, itself included at distance 0. A single
        // match therefore means that nobody else is within 0.55 m.
        Assert.All(places, place => Assert.Single(places, other => Vector3.Distance(place, other) < 0.55f));
        // Their way has corners, around which they run. Degrees in a thirtieth of a second.
        Assert.InRange(sharpest, 1f, 10f);
    }

    /// <summary>Concrete blocks lie behind them.</summary>
    [Fact]
    public void The_last_film_keeps_its_distance_from_whoever_runs()
    {
        GameSession.SquadInstead = [CompanionKind.Shield, CompanionKind.Harrier, CompanionKind.Engineer];
        GetOut(map: "Redline");
        // A hundred frames are 3.3 seconds of the film. The message names the frame, so that the
        // picture can be found again.
        for (var frame = 0; frame < 100; frame++)
        {
            Loop.Step(1f / 30f);
            Assert.All(Scenes.FindAll<CastSeat>(), runner => Assert.True(Maths.FlatDistance(runner.Transform.Position, Camera.Main!.Transform.Position) > 2.5f, $"frame {frame}"));
        }
    }

    /// <summary>An enemy may have thrown one a moment before.</summary>
    [Fact]
    public void No_grenade_is_warned_of_or_felt_in_the_last_film()
    {
        var (player, _) = GetOut();
        // Another one has just gone off, and rockets and shells are on their way.
        BlastConcussion.Ring(1f, sawIt: true);
        var gunship = EnemyPool.Spawn(EnemyRole.Kite, default);
        RocketSalvo.Fire(gunship, [player.Transform.Position], 1f);
        var shells = MortarBarrage.Call(gunship, player.Transform.Position, 3);
        // Recording has to begin before the grenade exists, or a warning in its first moment would
        // go unheard. Only clips whose names begin this way are recorded, so other sounds don't
        // disturb the check for silence.
        using var warnings = Mixer.Record(static clip => clip.Name.StartsWith("UI/grenade__warn"));
        EnemyGrenade.Create(1, EnemyGrenadeKind.Frag, Team.Enemies, player.Transform.Position + Vector3.UnitX, Vector3.Zero, fuse: 1f, thrower: 0);
        // The fuse burns for 1 second. At 0.9 the grenade is still there and must have been
        // silent; at 1.2 it is gone and must have left no trace. Rockets and shells have to be
        // gone at the first check already.
        Loop.StepFor(0.9f, 1f / 30f);
        Assert.NotNull(EnemyGrenade.Find(1));
        Assert.Null(Scenes.FindFirst<RocketSalvo>());
        Assert.False(shells.IsPending);
        Assert.DoesNotContain(warnings.Side(0), static sample => sample != 0f);
        Loop.StepFor(0.3f, 1f / 30f);
        Assert.Null(EnemyGrenade.Find(1));
        // An open cutoff and a weight of 0 cover both blasts: the one rung before, and the grenade
        // that burst during the film.
        Assert.Equal((SoundListener.OpenCutoff, 0f), (SoundListener.Cutoff, Scenes.FindObject("BlastDesat")!.Get<PostVolume>()!.Weight));
    }

    /// <summary>However long somebody reads his report.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_picture_beside_the_report_stays_when_the_helicopter_is_out_of_sight(bool skips)
    {
        GetOut();
        Loop.StepFor(1f, 1f / 30f);
        if (skips) InputDevices.Tap("key/space");
        // The helicopter is still there 27.5 seconds after the squad got out and gone 3 seconds
        // later. The camera's direction is taken before that and compared after it, and 3 degrees
        // leave room for a slow drift but not for a swing.
        Loop.StepFor(26.5f, 1f / 30f);
        Assert.NotNull(Scenes.FindFirst<ExtractionHelicopter>());
        var seen = Camera.Main!.Transform.Forward;
        Loop.StepFor(3f, 1f / 30f);
        Assert.Null(Scenes.FindFirst<ExtractionHelicopter>());
        Assert.InRange(Look.Angle(seen, Camera.Main!.Transform.Forward), 0f, 3f);
        Assert.Empty(Errors);
    }

    /// <summary>The middle of the smoke is where one waits for it.</summary>
    [Fact]
    public void Who_stands_where_the_helicopter_lands_still_sees()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        GameSession.SquadInstead = [CompanionKind.Wren];
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        // He is killed before the final wave so that the film finds a dead member of the squad and
        // has to give him a seat as well.
        CompanionAI.All[0].Health.Kill(default);
        var director = Board(1f / 30f);
        var (player, gun) = (PlayerCombat.Local!, EnemyLoadout.W("Warthog"));
        // The gun is added after the map has loaded. The film must therefore read what he holds
        // when it begins, and not what he set out with.
        player.AddWeapon(gun, equip: true);
        player.motor!.Teleport(director.ExtractionZone, 0f);
        // At this moment the helicopter is down around him and he isn't out yet. The hull has to
        // be hidden just then, and shown again from the first step of the film.
        Loop.StepFor(4.5f, 1f / 30f);
        var craft = Scenes.FindFirst<ExtractionHelicopter>()!;
        var hull = craft.Object.Get<MeshRenderer>()!;
        Assert.Equal((true, false, true), (craft.Down, director.Extracted, hull.Hidden));
        for (var left = 90; left > 0 && !ExtractionEvents.OutroActive; left--) Loop.Step(1f / 30f);
        // The first picture of the film has everything and everybody, also whoever has lain dead until then.
        Assert.Equal((true, false), (ExtractionEvents.OutroActive, hull.Hidden));
        Assert.Equal(Combatant.PlayerSide.Count, Scenes.FindAll<CastSeat>().Count);
        Assert.All(Scenes.FindAll<CastSeat>(), static seat => Assert.NotNull(seat.Object.GetInChildren<Skeleton>()));
        // With what he has in his hands now.
        Assert.Contains(Scenes.FindAll<CastSeat>(), seat => seat.Object.Get<PlayerBody>()!.Preview!.Value.Weapon == Ballistics.WeaponIndex(gun));
    }

    /// <summary>The squad sits in it, and the film looks on from the side.</summary>
    [Fact]
    public void The_helicopter_comes_to_stand_or_to_hang_in_the_air_and_lifts_off_without_a_jolt()
    {
        TrickYard.Enter();
        // Six of them stand 12 m apart, from x = -30 to x = 30. Only the first one, with i = 0,
        // hangs in the air; the other five land.
        ExtractionHelicopter[] crafts = [.. Enumerable.Range(0, 6).Select(static i => ExtractionHelicopter.Create(new Vector3(12f * i - 30f, 0f, 15f), Vector3.UnitZ, lands: i > 0, 10f)!)];
        Loop.StepFor(9.9f);
        // 200 frames are 3.3 seconds. Lift-off comes at frame 170, so the steps take in the
        // arrival, the time at rest and the first half second of the climb.
        for (var i = 0; i < 200; i++)
        {
            if (i == 170) Array.ForEach(crafts, static craft => craft.LiftOff(ExtractionHelicopter.FlyOut));
            var before = Array.ConvertAll(crafts, static craft => craft.Transform.Position);
            Loop.Step(1f / 60f);
            // 0.1 m in a sixtieth of a second is 6 m/s; a larger step in any frame is a jolt.
            Assert.All(crafts.Zip(before), static one => Assert.InRange(Vector3.Distance(one.First.Transform.Position, one.Second), 0f, 0.1f));
        }
    }

    /// <summary>The camera rises with it, so the whole picture would jump.</summary>
    [Theory]
    [InlineData(ExtractionHelicopter.FlyOut, true)]
    [InlineData(ExtractionHelicopter.FilmFlyOut, false)]
    public void The_helicopter_climbs_away_without_a_jerk(float flyOut, bool lands)
    {
        TrickYard.Enter();
        var craft = ExtractionHelicopter.Create(default, Vector3.UnitZ, lands, 0.5f)!;
        Loop.StepFor(5f);
        craft.LiftOff(flyOut);
        // The speed starts at zero, so the jerk of lift-off itself is measured too, and not only
        // changes during the climb.
        var (at, speed, hardest) = (craft.Transform.Position, Vector3.Zero, 0f);
        for (var frame = 0; frame < 8f * 60f; frame++)
        {
            Loop.Step(1f / 60f);
            // The way covered in one frame, times 60, is metres per second. The limit of 0.6 for
            // the change from one frame to the next is an acceleration of 36 m/s².
            var now = (craft.Transform.Position - at) * 60f;
            hardest = Math.Max(hardest, Vector3.Distance(now, speed));
            (at, speed) = (craft.Transform.Position, now);
        }

        // It was created at the origin, so Y is the height gained in the 8 seconds.
        Assert.InRange(at.Y, 40f, 70f);
        Assert.InRange(hardest, 0f, 0.6f);
    }

    /// <summary>Whoever looks down on his way has the mark over the landing zone at the top of the picture.</summary>
    [Fact]
    public void No_mark_lies_on_the_line_that_sends_the_squad_to_the_helicopter()
    {
        Loop.Start("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(0.5f);
        var (player, zone) = (PlayerCombat.Local!, Board(1f / 30f).ExtractionZone);
        // He looks towards the zone at 31 pitches, from level to 45 degrees. As he looks down the
        // mark moves up the picture towards the line of text, and any pitch at which they meet
        // would show.
        for (var pitch = 0f; pitch <= 45f; pitch += 1.5f)
        {
            player.motor!.SetLook(Look.YawOf(zone - player.Transform.Position), pitch);
            Loop.StepFor(0.05f);
            // Only the vertical distance of the two middles counts, since both lie near the centre
            // of the picture from side to side. The text of the mark begins with "LZ" and two
            // spaces, which is how it is found.
            var away = Middle(static text => text.Text.StartsWith("LZ  ", StringComparison.Ordinal)) - Middle(static text => text.Object.Name == "ExtractionLine");
            Assert.True(Math.Abs(away.Y) > 20f, $"{pitch}: {away}");
        }

        static Vector2 Middle(Predicate<UiText> which) => Scenes.FindAll<UiText>().Find(which)!.Rect.CanvasBounds().Center;
    }

    /// <summary>Who holds the landing zone sets sentries up in it.</summary>
    [Fact]
    public void No_sentry_stands_where_the_helicopter_comes_down_nor_in_the_last_film()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        var (player, director) = (PlayerCombat.Local!, WaveDirector.I!);
        var gear = player.Object.Get<PlayerEquipment>()!;
        player.health!.Invulnerable.Hold(this);
        director.StartWave(ClimbTuning.FinalWave);
        // Nobody is killed here: up to 60 seconds pass until the extraction is called, which is
        // when the landing zone becomes known.
        for (var left = 600; left > 0 && director.Extraction == ExtractPhase.None; left--) Loop.StepFor(0.1f, 1f / 30f);
        Assert.True(director.ExtractionLanding);
        var (zone, aside) = (director.ExtractionZone, Look.Yaw(director.ExtractionHeading).Right());
        gear.AddSentries(1);
        // At 1.2 m from the middle of the zone he may not set the sentry up; at 3 m on the other
        // side he may. So the one that the film must clear away below was set up by the rules.
        player.motor!.Teleport(zone - aside * 1.2f, director.ExtractionHeading + 90f);
        Press("key/3", after: 0.3f);
        Assert.Equal((true, false), (gear.IsCarryingSentry, gear.CarrySpotValid));
        player.motor.Teleport(zone + aside * 3f, director.ExtractionHeading + 90f);
        Loop.StepFor(0.3f);
        Press("mouse/leftButton", after: 0.3f);
        Assert.Single(SentryView.All);
        // A sentry that enemies shot down would leave the list empty as well. Invulnerable, it can
        // only be gone because the extraction removed it.
        SentryView.All[0].Health.Invulnerable.Hold(this);
        Board(1f / 30f);
        player.motor.Teleport(zone, 0f);
        // It and its soldiers would come down in the middle of the film.
        Assert.True(AlliedTeams.ServerCallIn(player, TeamKind.Rifle));
        // The squad would run through them.
        CarePackage.Create(1, new CareDropSpot.Spot(zone + aside * 6f, aside), CareContent.Armor, 0, gear, CarePackage.LandsAfter);
        KiteWreck.Leave(AircraftArt.Gunship, zone + aside * 12f, 0f, solid: false);
        // It would burst among the runners.
        gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Assert.True(gear.FlyingMissile);
        for (var left = 300; left > 0 && !director.Extracted; left--) Loop.Step(1f / 30f);
        Loop.StepFor(0.3f);
        // Whatever was called in, thrown down or set up must be gone within 0.3 seconds of the run
        // being won, or it would be seen in the film.
        Assert.Equal((true, 0, 0, 0), (ExtractionEvents.OutroActive, SentryView.All.Count, AlliedTeam.All.Count, CarePackage.Dropped.Count));
        Assert.Null(Scenes.FindFirst<RopeTransport>());
        Assert.Null(Scenes.FindFirst<GuidedMissileView>());
        // A partner without a film may have seen one fall meanwhile.
        KiteWreck.Leave(AircraftArt.Gunship, zone + aside * 12f, 0f, solid: false);
        Assert.DoesNotContain(Scenes.FindAll<KiteWreck>(), wreck => Maths.FlatDistance(wreck.Transform.Position, zone) < 20f);
        Assert.Empty(Errors);
    }

    /// <summary>It comes seconds after the last enemy has fallen, and a wreck burns for longer.</summary>
    [Fact]
    public void No_gunship_falls_where_the_helicopter_comes_down_and_no_team_lands_there()
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(ClimbTuning.FinalWave);
        Assert.True(TrickYard.Until(() => director.Extraction != ExtractPhase.None, 10f));
        var zone = director.ExtractionZone;
        // A landing is asked for 6 m beside the middle, and the place found must lie outside the
        // ground that the helicopter needs, with 3 m to spare.
        Assert.False(ExtractionHelicopter.Needs(TeamLandings.Find(zone + Look.Yaw(director.ExtractionHeading).Right() * 6f).Ground, 3f));
        var gunship = EnemyPool.Spawn(EnemyRole.Kite, default);
        Loop.StepFor(0.1f);
        // It hangs 20 m up and 16 m back along its own heading, so that falling onwards would
        // bring it down in the zone. The ring that marks the crash has to lie elsewhere.
        gunship.Transform.Position = zone - gunship.Transform.Forward.Flat().Direction() * 16f + Vector3.UnitY * 20f;
        gunship.Health!.Kill(default);
        Assert.False(ExtractionHelicopter.Needs(Scenes.FindObject("CrashRing")!.Transform.Position, 3f));
        Assert.Empty(Errors);
    }

    /// <summary>A guest believes in wave 100 only when there was time for it.</summary>
    private static void PlayedForLong() => ProgressionTracker.I!.Believable.Begin(1, Clock.Time - 6_000f);

    /// <summary>A partner who doesn't touch his controls any more is left behind; one who is still on his way is not.</summary>
    [Fact]
    public void A_partner_who_is_away_does_not_hold_up_the_flight()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var director = Board(1f / 20f);
        PlayerCombat.Local!.motor!.Teleport(director.ExtractionZone, 0f);
        var other = GameSession.I!.players[1];
        // Half a metre keeps him away from the landing zone, so the helicopter has a reason to
        // wait for him.
        other.Object.Get<PlayerNet>()!.ServerTeleport(other.Transform.Position + Vector3.UnitX * 0.5f, 0f);
        // Ten seconds before AwayAfter he is still waited for. The 15 seconds that follow end 5
        // seconds beyond it, so both sides of the limit are checked.
        Partner.Play(ExtractionTuning.AwayAfter - 10f, 0.05f);
        Assert.False(director.Extracted);
        // The film is switched on in his game only, and before the run is won. PlayedForLong makes
        // wave 100 believable there, without which his extraction wouldn't be counted.
        partner.Do(() =>
        {
            GameSettings.SetCinematics(GameSettings.CinematicsReduced);
            CinematicDirector.Boot();
            ExtractionOutro.Boot();
            PlayedForLong();
        });
        Partner.Play(15f, 0.05f);
        Assert.True(director.Extracted);
        // His pause stops nobody, and so not his film either.
        partner.Do(() => GameSession.I!.SetPaused(true));
        Assert.True(partner.Get(() => GameOverPanel.HoldForCamera && ExtractionEvents.OutroActive));
        Partner.Play(20f, 0.05f);
        // The report is let through and the extraction counted although his game is paused: the
        // film runs on during the pause.
        Assert.Equal((false, true, 1), partner.Get(() => (GameOverPanel.HoldForCamera.Value, ExtractionEvents.OutroActive, ClimbRecords.Extractions("Zirodidez"))));
    }

    /// <summary>By then he stands where the match began.</summary>
    [Fact]
    public void Who_lies_dead_as_the_squad_gets_out_sees_and_hears_nothing_but_the_last_film()
    {
        using var partner = Coop.Match("Zirodidez");
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        CinematicDirector.Boot();
        ExtractionOutro.Boot();
        Partner.Play(1f);
        var director = Board(1f / 20f);
        var player = PlayerCombat.Local!;
        player.health!.Kill(default);
        Partner.Play(4f, 0.05f);
        Assert.False(Scenes.FindObject("SpectateSub")!.Get<LocText>()!.Enabled, "nobody is back after the last wave");
        // The player is dead and can't board, so the partner in the zone is the one who wins the
        // run for both.
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone, 0f);
        // Each step up to the start of the film is checked, since a single frame from the player's
        // own camera would show the place where the match began. 400 steps of 0.05 are at most 20
        // seconds.
        for (var left = 400; left > 0 && !ExtractionEvents.OutroActive; left--)
        {
            Partner.Step(0.05f);
            Assert.NotSame(player.rig!.cam, Camera.Main);
        }

        Assert.True(CinematicDirector.I!.CutActive);
        // The ear has to sit on the film's camera, or he would hear the sounds around his body
        // while seeing the helicopter.
        Assert.Same(Camera.Main!.Transform, SoundListener.Ear);
    }

    /// <summary>He would have lost the run a moment before its end.</summary>
    [Fact]
    public void The_helicopter_waits_a_while_for_a_partner_in_the_landing_zone_whose_line_is_broken()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var director = WaveDirector.I!;
        var other = GameSession.I!.players[1];
        Board(1f / 20f);
        other.Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone + Vector3.UnitX, 0f);
        Partner.Play(0.5f);
        // Nothing is heard of his game from now on.
        Loop.StepFor(4f, 0.05f);
        PlayerCombat.Local!.motor!.Teleport(director.ExtractionZone, 0f);
        // The line has been silent for 19 seconds after this step and the helicopter still waits.
        // After 20 more it has left, so the wait has an end somewhere between the two.
        Loop.StepFor(15f, 0.05f);
        Assert.False(director.Extracted);
        Loop.StepFor(20f, 0.05f);
        Assert.True(director.Extracted);
    }

    /// <param name="loads">He gets the map; otherwise he is never heard of again.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_helicopter_waits_for_a_partner_who_comes_back_after_a_lost_line(bool loads)
    {
        // Coop.Ada is given to both guests, so that the second one is taken for the partner who
        // was lost.
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(1f);
        var director = Board(1f / 20f);
        PlayerCombat.Local!.motor!.Teleport(director.ExtractionZone, 0f);
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(director.Transform.Position + Vector3.UnitX, 90f);
        Partner.Play(6f, 0.05f);
        partner.Cut();

        using var again = Coop.Guest(Coop.Ada);
        // The host first has to let go of the lost player, for which there are up to 15 seconds.
        // Only then does a second entry in the list mean that the partner is back.
        for (var left = 900; left > 0 && GameSession.I.players.Count > 1; left--) Partner.Step(1f / 60f);
        if (loads)
        {
            for (var left = 900; left > 0 && GameSession.I.players.Count < 2; left--) Partner.Step(1f / 60f);
            Partner.Play(5f, 0.05f);
        }
        else Loop.StepFor(5f, 0.05f);
        Assert.False(director.Extracted);
        Assert.Equal("ABOARD   WAITING FOR YOUR PARTNER", Scenes.FindAll<LocText>().Find(static text => text.Object.Name == "ExtractionLine")!.Text);

        if (loads) GameSession.I.players[1].Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone, 0f);
        // A partner who is back is brought to the zone and the flight leaves within a second. For
        // one who isn't, the whole of WaitsForLoading passes and the helicopter leaves without
        // him.
        Loop.StepFor(loads ? 1f : ExtractionTuning.WaitsForLoading, 0.05f);
        Assert.True(director.Extracted);
        Assert.Empty(Errors);
    }

    /// <summary>Both, until the partner knows that they are out.</summary>
    private static void GetOut(Partner partner, bool films)
    {
        Partner.Play(1f);
        var director = Board(1f / 20f);
        // This has to come before the run is won, as his game judges then whether wave 100 can be
        // believed.
        partner.Do(PlayedForLong);
        if (films) partner.Do(Films);
        // The loop below then plays until the partner's own game says that he is out, which can be
        // later than in the host's game. It has no other end.
        foreach (var player in GameSession.I!.players) player.Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone, 0f);
        while (!partner.Get(() => WaveDirector.I!.Extracted)) Partner.Play(1f / 30f, 1f / 30f);
    }

    /// <summary>However soon after the last moment of the run.</summary>
    /// <param name="skips">He has seen enough of the film, which his partner still looks at.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Whose_host_is_gone_when_the_squad_is_out_has_won_all_the_same(bool restarts, bool skips)
    {
        using var partner = Coop.Match("Zirodidez");
        // The partner gets a film only in the case where the host skips; in the other two the host
        // leaves right after the partner has learned that he is out.
        GetOut(partner, skips);
        if (skips)
        {
            GameSession.I!.ServerEndRun();
            Partner.Play(0.3f);
        }

        if (restarts) GameSession.I!.Restart();
        else GameSession.I!.Leave();
        Partner.Play(2f);
        // Each game keeps its own books, so the extraction must be counted once in both, although
        // the host left or restarted at once.
        Assert.Equal((1, 1), (ClimbRecords.Extractions("Zirodidez"), partner.Get(() => ClimbRecords.Extractions("Zirodidez"))));
        Assert.Empty(Errors);
    }

    /// <summary>Ten waves are no climb: they bring no badge nearer, and their time beats no other.</summary>
    [Fact]
    public void Who_began_later_gets_out_but_has_not_climbed_the_map()
    {
        // Arming with 90 cleared waves begins the run at 91. Waves 91 to 100 are the ten that are
        // credited at the end.
        CheckpointRun.Arm("zirodidez", 90);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var director = Board(1f / 30f);
        PlayerCombat.Local!.motor!.Teleport(director.ExtractionZone, 0f);
        // A missile that he is steering would keep his view away from the helicopter, so getting
        // out must end its flight.
        var gear = PlayerCombat.Local.Object.Get<PlayerEquipment>()!;
        gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Assert.True(gear.FlyingMissile);
        for (var left = 20; left > 0 && !director.Extracted; left--) Loop.StepFor(1f, 1f / 30f);
        // He sees the helicopter leave.
        Assert.False(gear.FlyingMissile);
        Loop.StepFor(4f, 1f / 30f);
        Assert.Equal((true, true, 91), (director.Extracted, ProgressionTracker.I!.Finished, CheckpointRun.StartWave));
        // He is out and the run is finished, yet neither an extraction nor a best time is written
        // down.
        Assert.Equal((0, 0f, 10), (ClimbRecords.Extractions("Zirodidez"), ClimbRecords.BestTime("Zirodidez"), ProgressionTracker.Credited(100)));
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "Extractions only count in runs from wave 1.");
        Assert.Empty(Errors);
    }

    /// <summary>The row TIME tells his own.</summary>
    [Theory]
    [InlineData(750f, false, "TIME  12:30")]
    [InlineData(750f, true, "NEW BEST TIME  12:30")]
    [InlineData(200f, false, "THIS RUN  12:30")]
    public void Whoever_came_late_reads_whose_time_it_is(float own, bool newBest, string title) =>
        Assert.Equal(title, ClimbRecords.CardTitle(new RunSummary { seconds = own, extractSeconds = 750f, extractNewBest = newBest }));

    /// <summary>Nobody waits for the other's film, and nobody's film is cut short by the other's report.</summary>
    [Fact]
    public void Who_skips_the_last_film_has_his_report_while_his_partner_looks_on()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var director = Board(1f / 20f);
        Films();
        partner.Do(Films);
        // Whoever lies dead then gets out all the same, and is seen to.
        var other = GameSession.I!.players[1];
        // Board holds each body in its own name, so the hold has to be released with that same
        // Combatant before he can die.
        other.health!.Invulnerable.Release(other.Object.Get<Combatant>()!);
        other.health.Kill(default);
        Partner.Play(0.5f, 1f / 30f);
        Assert.Equal((true, true), (LiesDead(), partner.Get(LiesDead)));
        PlayerCombat.Local!.Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone, 0f);
        while (!partner.Get(() => WaveDirector.I!.Extracted)) Partner.Play(1f / 30f, 1f / 30f);
        Partner.Play(2f, 1f / 30f);
        // Nobody runs past his own corpse.
        Assert.Equal((false, false), (LiesDead(), partner.Get(LiesDead)));
        Assert.Equal(Combatant.PlayerSide.Count, Scenes.FindAll<CastSeat>().Count);
        // Both games must have a seat for everybody, the dead partner included, and not only the
        // game that decided the win.
        Assert.True(partner.Get(() => Scenes.FindAll<CastSeat>().Count == Combatant.PlayerSide.Count));
        partner.Do(() => InputDevices.Tap("key/space"));
        Partner.Play(3f, 1f / 30f);
        // The partner's key ends his film alone: he has the report while the host's film still
        // runs with the mouse locked.
        Assert.Equal((false, true), (HasReport(), partner.Get(HasReport)));
        Assert.Equal((true, true), (ExtractionEvents.OutroActive, Mouse.Locked));
        Partner.Play(15f, 1f / 30f);
        Assert.True(HasReport());

        static bool HasReport() => Scenes.FindFirst<GameOverPanel>() is { Showing: true };
        // The body on the ground is known by a ragdoll that is pinned. The test asks in both
        // games, before and after the squad gets out.
        static bool LiesDead() => Scenes.FindAll<Ragdoll>().Exists(static body => body.Pinned);
    }

    /// <summary>The host may choose at once, and both go when both are through.</summary>
    [Fact]
    public void Another_match_begins_when_everybody_has_seen_the_last_film()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var director = Board(1f / 20f);
        // Only the partner has a film. The host has his report early, and so can press the button
        // while the partner still looks on.
        partner.Do(Films);
        foreach (var player in GameSession.I!.players) player.Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone, 0f);
        Partner.Play(0.5f, 1f / 30f);
        // Nobody waits for somebody who stands beside him.
        Assert.Equal((false, "ABOARD", "ABOARD"), (director.Extracted, Line(), partner.Get(Line)));
        while (!partner.Get(() => WaveDirector.I!.Extracted)) Partner.Play(1f / 30f, 1f / 30f);
        Partner.Play(7f, 1f / 30f);
        Scenes.FindAll<UiButton>().Single(static button => button.Object.Name == "PlayAgain").Click();
        Partner.Play(4f, 1f / 30f);
        // Another match brings another WaveDirector, so the same director shows that the click
        // hasn't yet led to a new one.
        Assert.Equal((director, true), (WaveDirector.I, partner.Get(() => ExtractionEvents.OutroActive)));
        // His report isn't taken from him as soon as it is there.
        while (!partner.Get(static () => Scenes.FindFirst<GameOverPanel>() is { Showing: true })) Partner.Play(0.5f, 1f / 30f);
        // The report is noticed up to half a second late. Four seconds later the old match still
        // stands, and 3 seconds after that it has been replaced, so the partner has some time to
        // read.
        Partner.Play(4f, 1f / 30f);
        Assert.Equal(director, WaveDirector.I);
        Partner.Play(3f, 1f / 30f);
        Assert.NotEqual(director, WaveDirector.I);
        Assert.Empty(Errors);

        static string Line() => Scenes.FindAll<LocText>().Find(static text => text.Object.Name == "ExtractionLine")!.Text;
    }

    /// <param name="spends">He has his report already, and spends the points that the run has brought.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_loses_his_host_after_the_last_wave_reads_his_report(bool spends)
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        var director = Board(1f / 20f);
        partner.Do(Films);
        partner.Do(PlayedForLong);
        foreach (var player in GameSession.I!.players) player.Object.Get<PlayerNet>()!.ServerTeleport(director.ExtractionZone, 0f);
        while (!partner.Get(() => WaveDirector.I!.Extracted)) Partner.Play(1f / 30f, 1f / 30f);
        Partner.Play(4f, 1f / 30f);
        Assert.True(partner.Get(() => ExtractionEvents.OutroActive));
        if (spends)
        {
            while (!partner.Get(static () => Scenes.FindFirst<GameOverPanel>() is { Showing: true })) Partner.Play(0.5f, 1f / 30f);
            // The page lies over the report, and the loss of the host must not close it: below, it
            // is still on top exactly in this case.
            partner.Do(static () => MenuScreen.Open<PrestigePage>());
        }
        else
        {
            partner.Do(static () => InputDevices.Tap("key/space"));
            Partner.Play(1f, 1f / 30f);
        }

        GameSession.I.Leave();
        Partner.Play(4f, 1f / 30f);
        Assert.Equal(spends, partner.Get(static () => MenuScreen.Top is PrestigePage));
        if (spends) return;
        // Behind it he still sees the map from above, and not the haze over it.
        Assert.True(partner.Get(static () => Fog.Opening.Value) > 2f);
        // He sees the report and no dialog about the lost connection, because a run that is won
        // has no need of the host any more.
        Assert.Equal((true, false), partner.Get(static () => (Scenes.FindFirst<GameOverPanel>() is { Showing: true }, ConfirmDialog.IsOpen)));
        Assert.Contains("EXTRACTED AT WAVE 100", partner.Get(static () => Scenes.FindAll<LocText>().Where(static text => text.Object.Active).Select(static text => text.Text).ToArray()));
        partner.Do(static () => Scenes.FindAll<UiButton>().Single(static button => button.Object.Name == "MainMenu").Click());
        Partner.Play(3f);
        Assert.Equal("MainMenu", partner.Get(static () => Scenes.Active.Name));
        Assert.Empty(Errors);
    }

    /// <summary>It takes a minute until the host is given up. Until then there is nothing to look at but the sky.</summary>
    [Theory]
    [InlineData(false, 4f)]
    [InlineData(true,  26f)]
    public void Who_hears_nothing_of_his_host_after_the_last_wave_reads_his_report(bool films, float seconds)
    {
        using var partner = Coop.Match("Zirodidez");
        GetOut(partner, films);
        // The transport's limit is set to that of the session, turned from milliseconds into
        // seconds. It has to be done while the line still stands, and it keeps him formally
        // connected during the checks below.
        partner.Do(static () => ((LocalTransport)NetworkManager.Current!.Transport).DisconnectTimeout = NetSession.LongestSilenceMs / 1000f);
        partner.Cut();
        // Without a film the report is due within 4 seconds, with one within 26. In both cases it
        // must come while his game still takes the host for connected.
        Partner.Play(seconds, 1f / 30f);
        Assert.Equal((true, true, 1), partner.Get(static () => (Scenes.FindFirst<GameOverPanel>() is { Showing: true }, NetworkManager.Current!.IsConnectedClient, ClimbRecords.Extractions("Zirodidez"))));
        // He is still told when that host is given up.
        Partner.Play(NetSession.LongestSilenceMs / 1000f - seconds + 3f, 0.05f);
        Assert.Contains("CONNECTION LOST", partner.Get(static () => Scenes.FindAll<LocText>().Where(static text => text.Object.Active).Select(static text => text.Text).ToArray()));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Switches the last film on in the game that it is called in: the host's when called directly,
    /// the partner's when handed to partner.Do.
    /// </summary>
    private static void Films()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        CinematicDirector.Boot();
        ExtractionOutro.Boot();
    }

    /// <summary>
    /// The extraction is counted and the map unlocked when the squad gets out, so leaving before
    /// the report loses neither.
    /// </summary>
    [Fact]
    public void Who_leaves_during_the_last_film_has_won_all_the_same()
    {
        GetOut();
        GameSession.I!.Leave();
        Loop.StepFor(1f);
        Assert.Equal(("MainMenu", 1, true), (Scenes.Active.Name, ClimbRecords.Extractions("Zirodidez"), NightmareUnlocks.Unlocked(MapCatalog.Get("zirodidez"))));
    }

    /// <summary>Whoever lay there until then is seen in the helicopter, and his call may still wait for its turn.</summary>
    [Fact]
    public void Nobody_calls_for_help_once_the_squad_is_out()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        GetOut();
        // The check reads the subtitles that are shown, so without this setting it could find
        // nothing.
        GameSettings.SetSubtitles(true);
        // Say accepts the call and returns true, which puts it in line to be spoken. The test is
        // that it isn't shown during the following 5 seconds.
        Assert.True(CompanionAI.All[0].Voice.Say(CompanionVoice.Line.SelfDowned, default));
        string[] calls = [.. CompanionVoice.Texts(CompanionKind.Wren, CompanionVoice.Line.SelfDowned), .. CompanionVoice.Texts(CompanionKind.Wren, CompanionVoice.Line.DownedHelp)];
        // Subtitles come and go, so they are read ten times a second and not just once at the end.
        for (var i = 0; i < 50; i++)
        {
            Loop.StepFor(0.1f, 1f / 30f);
            Assert.DoesNotContain(calls, static call => Subtitles.Shown.Contains(call, StringComparison.Ordinal));
        }
    }

    /// <summary>
    /// Escape is pressed three times: the first press only ends the pause, the second ends the film
    /// and shows the map from above, the third pauses the game.
    /// </summary>
    [Fact]
    public void A_key_ends_the_last_film_and_does_nothing_else()
    {
        GetOut(GameSettings.CinematicsFull);
        Loop.StepFor(1f, 1f / 30f);
        // The fall of the last enemy isn't told once more.
        Assert.Equal(1f, Clock.Scale);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.5f, 1f / 30f);
        Press();
        Assert.Equal((false, false), (GameSession.I.IsPaused, FromAbove()));
        Press();
        Assert.Equal((false, true), (GameSession.I.IsPaused, FromAbove()));
        // Nothing is left to end: now one may leave.
        Press();
        Assert.True(GameSession.I.IsPaused);

        // The height tells the views apart: the film stays near the helicopter, while the picture
        // behind the report is taken from more than 80 m up.
        static bool FromAbove() => Camera.Main!.Transform.Position.Y > 80f;

        // Within this test it hides the Press that takes the name of a key. The second of play
        // lets the effect of one press settle before the next.
        static void Press()
        {
            InputDevices.Tap("key/escape");
            Loop.StepFor(1f, 1f / 30f);
        }
    }

    /// <summary>
    /// Plays a whole final wave and returns the player and the director once the squad is out, or
    /// after 10 seconds in the zone.
    /// </summary>
    private static (PlayerCombat, WaveDirector) GetOut(int films = GameSettings.CinematicsReduced, string map = "Zirodidez")
    {
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        Loop.Start(map);
        Loop.StepFor(0.5f);
        var director = Board(1f / 30f);
        // The wave is fought with reduced films, and the wanted amount is set before he boards,
        // since the last film starts when the run is won.
        GameSettings.SetCinematics(films);
        PlayerCombat.Local!.motor!.Teleport(director.ExtractionZone, 0f);
        for (var left = 300; left > 0 && !director.Extracted; left--) Loop.Step(1f / 30f);
        return (PlayerCombat.Local, director);
    }

    /// <summary>The last wave, as far as the helicopter.</summary>
    private static WaveDirector Board(float frame)
    {
        // Each body is held in its own name, so that a test can release one of them again and let
        // the others stay unharmed.
        foreach (var body in Combatant.PlayerSide) body.health!.Invulnerable.Hold(body);
        var director = WaveDirector.I!;
        director.StartWave(ClimbTuning.FinalWave);
        // The wave moves on as its enemies die, so they are killed once per second of play, for at
        // most 240 seconds. When the time runs out the director is returned all the same, and the
        // caller's own checks decide.
        for (var left = 240; left > 0 && director.Extraction != ExtractPhase.Board; left--)
        {
            Loop.StepFor(1f, frame);
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        return director;
    }

    [Fact]
    public void Who_comes_when_the_squad_is_out_waits_for_the_next_run()
    {
        _ = new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        NetSession.I!.LoadMatch("Zirodidez");
        Loop.StepFor(2f);
        PlayerCombat.Local!.motor!.Teleport(Board(1f / 30f).ExtractionZone, 0f);
        for (var left = 300; left > 0 && !WaveDirector.I!.Extracted; left--) Loop.Step(1f / 30f);
        // He joins only after the squad is out. He is told to wait, and the host's list of players
        // stays at one.
        using var guest = Coop.Guest();
        Partner.Play(2f, 1f / 30f);
        Assert.Equal((true, 1, false), (guest.Get(() => NetSession.I!.WaitsForNextMatch), GameSession.I!.players.Count, GameSession.I.IsGameOver));
    }

    /// <summary>The helicopter doesn't wait for ever. He is in the match for a moment before he is sent out.</summary>
    [Fact]
    public void Who_still_loads_the_map_when_the_squad_gets_out_has_won_nothing()
    {
        Coop.MatchAlone("Zirodidez");
        Loop.StepFor(1f);
        var director = Board(1f / 20f);
        using var guest = Coop.Guest();
        // Both games move on only until the host knows that the partner loads. From there the host
        // plays alone, so the load is still unfinished when the helicopter leaves.
        for (var left = 60; left > 0 && !GameSession.PartnerLoads; left--) Partner.Step(1f / 60f);
        PlayerCombat.Local!.motor!.Teleport(director.ExtractionZone, 0f);
        // Up to 80 seconds, in which the host's patience with a loading partner runs out.
        for (var left = 1600; left > 0 && !director.Extracted; left--) Loop.Step(0.05f);
        // Only now may the guest finish his load. He arrives in a match that is already won, gets
        // a dialog and has no extraction counted.
        for (var left = 600; left > 0 && guest.Get(static () => Scenes.Active.Name) != "Zirodidez"; left--) guest.StepAlone(1f / 60f);
        Partner.Play(1f);
        Assert.Equal((true, false), (director.Extracted, GameSession.I!.IsGameOver));
        Assert.Equal((0, true), guest.Get(static () => (ClimbRecords.Extractions("Zirodidez"), ConfirmDialog.IsOpen)));
    }

    /// <summary>
    /// 112 seconds read as 1:52. The line leaves out the distance when it is short enough in the
    /// first phase, 7 m as against 34 m, and when the player doesn't stand. A boss is named with 15
    /// seconds left but not with 112. A partner is mentioned only when there are two humans.
    /// </summary>
    [Theory]
    [InlineData(ExtractPhase.Called, true,  120, 34, 1, false, "GET TO THE LANDING ZONE   34 m")]
    [InlineData(ExtractPhase.Called, true,  120, 7,  1, false, "LANDING ZONE REACHED")]
    [InlineData(ExtractPhase.Hold,   true,  112, 3,  1, true,  "HOLD THE LANDING ZONE   1:52")]
    [InlineData(ExtractPhase.Hold,   false, 112, 9,  1, false, "TIMER STOPPED   GET BACK TO THE LANDING ZONE   1:52   9 m")]
    [InlineData(ExtractPhase.Hold,   false, 112, 3,  1, false, "TIMER STOPPED   1:52", false)]
    [InlineData(ExtractPhase.Hold,   true,  15,  3,  1, true,  "KILL THE BOSS   0:15")]
    [InlineData(ExtractPhase.Board,  true,  0,   3,  2, false, "ABOARD   WAITING FOR YOUR PARTNER")]
    [InlineData(ExtractPhase.Board,  true,  0,   3,  1, false, "BOARD THE HELICOPTER", false)]
    public void The_line_says_what_to_do(ExtractPhase phase, bool counting, int seconds, int metres, int humans, bool bossUp, string line, bool stands = true) =>
        Assert.Equal(line, ExtractionPresenter.LineText((phase, counting, seconds, metres, stands, humans, bossUp)));

    [Fact]
    public void A_saved_run_goes_on_with_its_milestones()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var director = WaveDirector.I!;
        List<int> reached = [];
        // Listening begins before Restore, so that a restore which reported its old milestones
        // again would be noticed too.
        WaveDirector.WaveMilestoneReached.ListenAlways(reached.Add);
        // Wave 101 lies beyond the climb and is refused, and the director can still take a good
        // state afterwards.
        Assert.False(director.Restore(new ClimbState { version = 1, wave = 101 }));
        Assert.True(director.Restore(new ClimbState { version = 1, wave = 40, wavesCleared = 39, milestoneMask = 1, runSeconds = 900f }));
        Assert.Equal((40, WavePhase.Intermission), (director.CurrentWave, director.Phase));
        director.RunSaveExtendBreak();
        Assert.InRange(director.IntermissionTimeLeft, 29f, 40f);
        // Of the three starts only the first one of wave 40 is reported: it sets the second bit,
        // and the mask goes from 1 to 0b11. The repeated 40 finds its bit set and stays silent.
        foreach (var wave in (int[])[30, 40, 40]) director.StartWave(wave);
        Assert.Equal([40], reached);
        var state = director.Capture();
        Assert.True(state is { IsValid: true, milestoneMask: 0b11 } && state.runSeconds >= 900f);
    }

    /// <summary>Older files also told of things that nobody read.</summary>
    [Fact]
    public void What_is_saved_of_a_climb_is_what_is_read_and_old_files_still_are()
    {
        // The text is compared character by character, so the names, their order and the absence
        // of derived values such as IsValid are part of the format.
        const string Now = """{"version":1,"wave":40,"wavesCleared":39,"milestoneMask":1,"runSeconds":900}""";
        const string Older = """{"version":1,"wave":40,"wavesCleared":39,"wavePhase":1,"extractZone":{"X":1,"Y":0,"Z":2},"milestoneMask":1,"runSeconds":900,"IsValid":true,"ResumeWave":40}""";
        foreach (var text in (string[])[Now, Older]) Assert.Equal(Now, Records.Write(System.Text.Json.JsonSerializer.Deserialize<ClimbState>(text, Records.Json)));
    }

    [Fact]
    public void Waves_beyond_100_bring_each_late_wave_again_and_grow_up_to_a_limit()
    {
        // 5000 waves are 100 blocks of 50, and each block must hold the waves 51 to 100 exactly
        // once in some order.
        List<int> order = [.. Enumerable.Range(101, 5000).Select(wave => NightmareRules.SourceWave("redline", wave))];
        Assert.All(order.Chunk(50), block => Assert.Equal(Enumerable.Range(51, 50), block.Order()));
        // Neighbours are compared across the borders of the blocks as well, so the last wave of
        // one block may not open the next.
        Assert.All(order.Zip(order.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.NotEqual(order[..50], order[50..100]);
        // Both numbers give the same wave, so the order stops changing somewhere at or below
        // 100,000.
        Assert.Equal(NightmareRules.SourceWave("redline", 100_000), NightmareRules.SourceWave("redline", 150_000));
        // The factor grows by 2% a wave: 1.02 to the power of 100 is 7.2446 at wave 200. At wave
        // 566 the power of 466 would be about 10,178 and is held at 10,000.
        Assert.Equal([1f, 1.02f, 7.2446f, 10_000f], ((int[])[100, 101, 200, 566]).Select(NightmareRules.Mult), (one, other) => MathF.Abs(one - other) < 0.001f);
        // Wave 150 has a factor of about 2.69, so a hit of 20 would become 54 and is held at 45. A
        // hit of 60 is above that limit already and stays 60, neither raised nor cut. With true
        // the 20 stays as it is.
        Assert.Equal([45f, 60f, 20f], [NightmareRules.HitOnPlayerSide(20f, 150, false, 45f), NightmareRules.HitOnPlayerSide(60f, 150, false, 45f), NightmareRules.HitOnPlayerSide(20f, 150, true, 45f)]);
        // The order is the same in each run, as the first ten waves are fixed here. A change to
        // how it is drawn makes this line fail.
        Assert.Equal([95, 55, 84, 74, 52, 85, 79, 76, 63, 88], Enumerable.Range(101, 10).Select(static wave => NightmareRules.SourceWave("zirodidez", wave)));
        Assert.DoesNotContain(WaveDefinitions.Get(104).pushes, push => BossDefs.HasBoss(push));
    }

    /// <summary>
    /// 1834 seconds are 30:34, and 3907 are 1:05:07, as hours appear only when needed. A previous
    /// time of 0 means that there was none; the count doesn't decide it, since the second case has
    /// a count of 1 and an earlier time. The earlier time is called "previous best" only when it
    /// was beaten.
    /// </summary>
    [Theory]
    [InlineData(1834f, 0f,    true,  1, "NEW BEST TIME  30:34", "First extraction on this map")]
    [InlineData(1700f, 1834f, true,  1, "NEW BEST TIME  28:20", "Previous best 30:34  ·  Extractions here: 1")]
    [InlineData(3907f, 1834f, false, 2, "TIME  1:05:07",        "Best time 30:34  ·  Extractions here: 2")]
    [InlineData(1700f, 1834f, true,  3, "NEW BEST TIME  28:20", "Previous best 30:34  ·  Extractions here: 3")]
    public void The_report_compares_a_won_run_with_earlier_ones(float seconds, float before, bool isBest, int count, string title, string tip)
    {
        var run = new RunSummary { extractSeconds = seconds, extractPreviousBest = before, extractNewBest = isBest, extractions = count };
        Assert.Equal((title, tip), (ClimbRecords.CardTitle(run), ClimbRecords.CardTip(run)));
    }

    [Fact]
    public void Whoever_has_cleared_all_maps_reads_of_his_badge_in_his_language()
    {
        var run = new RunSummary { extracted = true, extractSeconds = 1700f, extractPreviousBest = 1834f, extractNewBest = true, extractions = 3, allCleared = MapBadgeRules.AllClearedTip(0) };
        // The language changes after the tip about the badge was made, so the tip is stored in
        // English and translated only when the finished text goes through Loc.T, both lines at
        // once.
        Loc.Choice = "de";
        Assert.Equal("Alter Rekord 30:34  ·  Abholungen hier: 3\nALLE KARTEN GERÄUMT. Ein neues Abzeichen (SILBER) wartet im Hauptmenü.", Loc.T(ClimbRecords.CardTip(run)));
    }

    [Fact]
    public void Beyond_100_a_run_begins_with_time_and_money_to_buy_what_it_takes()
    {
        // Arming with the last wave of the climb as cleared begins the run at 101, with its own
        // starting cash.
        CheckpointRun.Arm("zirodidez", NightmareRules.FinalWave);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        var director = WaveDirector.I!;
        Assert.Equal((101, NightmareRules.StartCash), (director.CurrentWave, PlayerCombat.Local!.wallet!.money));
        Assert.True(director.IntermissionTimeLeft > 25f);
        // Stations that open after a certain wave must be open from the start, or the cash
        // couldn't be spent in the break.
        Assert.All(Interactable.All, static station => Assert.True(station.opensAfterWave <= WaveDirector.I!.WavesCleared));
        PlayerCombat.Local.health!.Invulnerable.Hold(director);
        director.BeginWave();
        Loop.StepFor(15f);
        Assert.NotEmpty(EnemyAI.Alive);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Unlock tells whether it changed anything, so the second call gives false. RecordWave returns
    /// the best wave so far: 120 after 137 still gives 137. The map is found whether its name is
    /// written "redline" or "Redline".
    /// </summary>
    [Fact]
    public void A_map_remembers_how_far_one_got_beyond_100()
    {
        var map = MapCatalog.Get("redline");
        Assert.False(NightmareUnlocks.Unlocked(map));
        Assert.True(NightmareUnlocks.Unlock("Redline"));
        Assert.False(NightmareUnlocks.Unlock("Redline"));
        Assert.Equal((true, 0), (NightmareUnlocks.Unlocked(map), NightmareUnlocks.Best(map)));
        Assert.Equal([137, 137], [NightmareUnlocks.RecordWave("Redline", 137), NightmareUnlocks.RecordWave("Redline", 120)]);
    }

    /// <summary>A badge costs all that was reached on the maps, and only once it is written down.</summary>
    [Fact]
    public void Who_got_out_of_every_map_may_begin_anew_with_harder_enemies()
    {
        // All maps but one are recorded first, to show that neither the reset nor the offer comes
        // too early.
        foreach (var map in MapBadges.Scenes.Skip(1)) ClimbRecords.Record(map, 1800f, out _);
        Assert.False(MapBadges.Reset() || MapBadges.OfferDue);
        ClimbRecords.Record(MapBadges.Scenes.First(), 1800f, out _);
        NightmareUnlocks.Unlock("Redline");
        Assert.True(MapBadges.OfferDue);
        // This only silences the offer; the reset right after it still works.
        MapBadges.MarkOffered();
        Assert.False(MapBadges.OfferDue);
        Assert.True(MapBadges.Reset());
        // Forgetting what is in memory forces the next read to come from the preferences, so the
        // checks below see what was really written down.
        MapBadges.ResetStatics();
        Assert.Equal((1, 0, false, false), (MapBadges.Level, MapBadges.ClearedCount, MapBadges.CanReset, NightmareUnlocks.Unlocked(MapCatalog.Get("redline"))));
        // The reset takes the cleared maps and their unlocks, but the best time stays.
        Assert.Equal(1800f, ClimbRecords.BestTime("Redline"));
        Scenes.LoadNow("Zirodidez");
        Assert.Equal((1, 1.1f, 1.1f), (MapBadges.MatchLevel, MapBadges.EnemyHealthMult, MapBadges.EnemyDamageMult));
        // A stored level above the range is brought down to 4, the highest badge.
        Preferences.Set("quellor.mapbadges.v1", "{\"level\":9,\"resetTicks\":null}");
        MapBadges.ResetStatics();
        Assert.Equal(4, MapBadges.Level);
        // A text that can't be read gives level 0, and the text itself is kept under the key that
        // ends in ".damaged".
        Preferences.Set("quellor.mapbadges.v1", "torn");
        MapBadges.ResetStatics();
        Assert.Equal((0, "torn"), (MapBadges.Level, Preferences.GetString("quellor.mapbadges.v1.damaged")));
    }

    /// <summary>The last climb was on another machine. The badge is offered as soon as this one hears of it.</summary>
    [Fact]
    public void Who_begins_all_maps_anew_keeps_the_deeds_and_points_that_they_were_worth()
    {
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        // The milestone waves are worth one point each, counted once and not for each map. The sum
        // is what has to be left after the reset.
        var points = PrestigeWeb.EarnedPoints + PrestigeWebData.MilestoneWaves.Length;
        var elsewhere = new CloudSnapshot();
        // Both values are set for each map by one assignment of a pair: the best wave is 100, and
        // there is one extraction.
        foreach (var map in MapBadges.Scenes) (elsewhere.prefs[$"zorvik.best.{map}"], elsewhere.prefs[$"zorvik.extracted.{map}"]) = (CloudPref.Int(100), CloudPref.Int(1));
        CloudSync.ApplyPerMap(elsewhere);
        Assert.True(MapBadges.Reset());
        // Points and deeds are worked out anew from what is stored. Totals still held in memory
        // would hide anything that the reset had wiped.
        PrestigeWeb.ResetStatics();
        LiveRuz.ResetStatics();
        LiveRuz.EvaluateAll();
        var deeds = LiveRuz.D.achievements;
        Assert.Equal((points, 100, 10), (PrestigeWeb.EarnedPoints, Achievements.Value(deeds, Achievements.MapWave("kilnscar")), Achievements.Value(deeds, Achievements.KeyOf(LiveStat.Extractions)!)));
    }

    /// <summary>
    /// Enemies gain 10% for each level, so level 2 reads +20% and level 4 +40%. At level 0 that
    /// part is left out, and at level 4 there is nothing more to ask, so the body begins with "TOP
    /// BADGE".
    /// </summary>
    [Theory]
    [InlineData(0, 3,  "MAP BADGES",    "WAVE 100 ON EVERY MAP  ·  3 / 10 CLEARED")]
    [InlineData(2, 0,  "GOLD BADGE",    "ENEMIES +20%  ·  WAVE 100 ON EVERY MAP  ·  0 / 10 CLEARED")]
    [InlineData(4, 10, "DIAMOND BADGE", "TOP BADGE  ·  ENEMIES +40%  ·  10 / 10 CLEARED")]
    public void The_menu_says_what_a_badge_asks(int level, int cleared, string title, string body) =>
        Assert.Equal((title, body), (MapBadgeRules.InfoTitle(level), MapBadgeRules.InfoBody(level, cleared, 10)));
}

/*
 * Checks that words, icons, buttons and boxes shown during a match neither cover one another nor
 * leave the screen. Some tests call the layout functions with plain numbers. Others choose device,
 * language, mode and letter size, load the match scene, bring about a crowded moment and step the
 * loop until it shows. They gather the texts with IsRead, measure them with BoxOf and compare them
 * in pairs with Overlapping, which returns a line for each clash. An empty list has no clashes
 * either, so many tests first assert that the words in question are there.
 */
namespace Quellor.Game.Tests;

/// <summary>
/// Boxes are written x0, y0, x1, y1, with y growing upwards. Three units meet here: pixels of the
/// screen, layout units, and units of the HUD's canvas. HudScale.PerPixel turns pixels into layout
/// units, and HudScale.K turns layout units into canvas units. Boxes have to be brought to the same
/// unit before they are compared.
/// </summary>
public sealed class HudLayoutTests : GameTest
{
    /// <summary>
    /// Both holes reach 90 px in from the left edge. This one lies near the top of a screen 1080 px
    /// high, the other around its middle, so only their height tells them apart.
    /// </summary>
    private static readonly HudBox TopHole = new(0f, 900f, 90f, 1000f);
    private static readonly HudBox MiddleHole = new(10f, 500f, 90f, 580f);

    /// <summary>Everything keeps its distance from the edges, whatever the shape of the screen.</summary>
    [Theory]
    [InlineData(1920f, 1080f, 1f, HudMode.Full, "(1504,52..1864,202)", "(56,52..476,162)", "(40,826..260,1046)")]
    [InlineData(1280f, 720f, 1f, HudMode.Clean, "(1648,52..1864,142)", "(56,52..696,92)", "(40,826..260,1046)")]
    [InlineData(3440f, 1440f, 1f, HudMode.Minimal, "(2308,52..2524,142)", "(56,52..696,92)", "(40,826..260,1046)")]
    [InlineData(1920f, 1080f, 1.4f, HudMode.Full, "(955,52..1315,202)", "(56,52..476,162)", "(40,517..260,737)")]
    public void Corners_have_their_places(float w, float h, float k, HudMode mode, string ammo, string vitals, string radar)
    {
        // The expected boxes are in layout units for a height of 1080 / k. At 3440x1440 the width
        // becomes 3440 * 1080 / 1440 = 2580, and the ammunition ends 56 before it, at 2524. With k
        // = 1.4 the width is about 1371, which puts the same edge at 1315, and the height of about
        // 771 brings the radar's top down to 737.
        var result = HudCoreLayout.Solve(mode, new HudCoreLayout.Screen { w = w, h = h, safeW = w, safeH = h, k = k });
        Assert.Equal([ammo, vitals, radar], [result.ammo.ToString(), result.vitals.ToString(), result.radar.ToString()]);
        Assert.False(result.ammo.Overlaps(result.vitals, 0f));
    }

    [Fact]
    public void Only_what_is_level_with_a_hole_keeps_clear_of_it()
    {
        // This is 1.7 mm in pixels at 400 dpi, with 25.4 mm to the inch: about 26.8 px. It is the
        // distance kept where no hole is level with the box, against the 100 px of the safe area.
        var corner = 400f * 1.7f / 25.4f;
        Assert.Equal(100f, HudCoreLayout.ColumnLeftPx(Phone(TopHole)));
        Assert.Equal(corner, HudCoreLayout.ColumnLeftPx(Phone(MiddleHole)), 3);
        // The hole may be below just as well when the phone is turned round.
        Assert.Equal(100f, HudCoreLayout.EdgeInsetPx(Phone(TopHole), false, 20f, 130f));
        Assert.Equal(corner, HudCoreLayout.EdgeInsetPx(Phone(MiddleHole), false, 20f, 130f), 3);
        // With no holes listed, the inset of the safe area is kept in full, since nothing tells at
        // which height the edge is free.
        Assert.Equal(100f, HudCoreLayout.EdgeInsetPx(Phone(), false, 20f, 130f));
    }

    [Theory]
    [InlineData(HudMode.Full)]
    [InlineData(HudMode.Clean)]
    public void The_display_leaves_room_for_buttons_and_for_what_the_player_has_moved(HudMode mode)
    {
        // The canvas is the safe area of Phone, 2240x1080 px, scaled to the touch reference
        // height. That height is 1100 at 400 dpi, so the canvas measures about 2281x1100.
        var (screen, canvas) = (Phone(MiddleHole), new Vector2(2240f, 1080f) * (HudRules.TouchReferenceHeight(1080f, 400f) / 1080f));
        foreach (var table in Enum.GetValues<TouchTable>())
            foreach (var leftHanded in new[] { false, true })
            {
                screen.leftHanded = leftHanded;
                var buttons = new List<HudBox>();
                // The buttons have to fit first, because the rows they are given are the obstacles
                // for everything checked below.
                Assert.True(TouchHudLayout.TryFit(TouchHudLayout.SpecsFor(table), canvas, leftHanded, out var rows));
                HudPlacement.AddButtons(buttons, rows, canvas, screen);
                // Right where the ammunition would be.
                var moved = new Dictionary<HudBlock, HudBlockPlace> { [HudBlock.Boss] = new(HudCorner.TopCentre, -420f, 20f, 0.75f) };
                var spots = HudBlocks.Arrange(mode, screen, buttons, moved);
                // The index of a spot is the number of its HudBlock. Blocks that this mode hides
                // are passed over, both as the one tested and as the one tested against.
                for (var i = 0; i < spots.Length; i++)
                {
                    if (!HudBlocks.Shown((HudBlock)i, mode)) continue;
                    // A block the player has moved may lie on a button, since it stays where he
                    // put it. It is still compared with the other blocks in the loop below.
                    if (!spots[i].Moved) Assert.False(HudRules.AnyOverlap(spots[i].Box, buttons, 0f), $"{table} {leftHanded} {(HudBlock)i} {spots[i].Box}");
                    for (var j = 0; j < i; j++) Assert.False(HudBlocks.Shown((HudBlock)j, mode) && spots[i].Box.Overlaps(spots[j].Box, 0f), $"{table} {(HudBlock)i} {(HudBlock)j}");
                }
            }
    }

    /// <summary>
    /// Text is parsed and written back, so what is missing from the result was refused. An unknown
    /// corner, an infinite or NaN offset, a number or a lower-case word for the block, and a
    /// missing field each cost their own entry only. When a block is named twice the later entry
    /// wins, and a scale of 2 comes back as 1.3.
    /// </summary>
    [Theory]
    [InlineData("Map:TL,12,40,1;Ammo:XX,1,2,1", "Map:TL,12,40,1")]
    [InlineData("Xp:BR,1,2,1;Boss:TC,0,22,2;Map:BL,1,1,1", "Map:BL,1,1,1;Boss:TC,0,22,1.3;Xp:BR,1,2,1")]
    [InlineData("Map:TL,Infinity,40,1;Feed:TL,1,NaN,1;7:TL,1,1,1;map:TL,1,1,1;Boss:TC,0,22", "")]
    public void Only_places_are_read(string kept, string read) => Assert.Equal(read, HudBlocks.Serialize(HudBlocks.Parse(kept)));

    [Fact]
    public void A_block_stays_at_its_corner_for_either_hand()
    {
        var safe = new HudBox(40f, 0f, 1900f, 1080f);
        // PlaceOf turns a box into a corner with offsets, and Box turns that back. The size handed
        // over is the same, so lying inside the first box means having returned to the same spot.
        // The three boxes lie near the top left, the bottom right and the bottom centre.
        foreach (var box in new HudBox[] { new(60f, 900f, 260f, 1000f), new(1500f, 100f, 1800f, 200f), new(900f, 20f, 1100f, 60f) })
            foreach (var leftHanded in new[] { false, true })
                Assert.True(HudBlocks.Box(HudBlocks.PlaceOf(box, 1f, safe, leftHanded), new(box.x1 - box.x0, box.y1 - box.y0), safe, leftHanded).Inside(box));
    }

    [Fact]
    public void What_finds_no_room_stays_where_it_was()
    {
        // Clamp keeps the size even when it can't fit: a box 150 wide in bounds of 100 begins at 0
        // and sticks out at the far side, whichever side it came from.
        var bounds = new HudBox(0f, 0f, 100f, 100f);
        Assert.Equal(new HudBox(0f, 10f, 150f, 20f), HudRules.Clamp(new HudBox(-30f, 10f, 120f, 20f), bounds));
        Assert.Equal(new HudBox(0f, 10f, 150f, 20f), HudRules.Clamp(new HudBox(30f, 10f, 180f, 20f), bounds));
        // The box is 80 wide and must keep 10 from the obstacle. Moving right it would span 40 to
        // 120, and moving left -70 to 10, both outside the bounds. Up and down give the same
        // numbers, so it comes back unchanged.
        Assert.Equal(new HudBox(10f, 10f, 90f, 90f), HudRules.Nudge(new HudBox(10f, 10f, 90f, 90f), [new HudBox(20f, 20f, 30f, 30f)], bounds, 10f));
    }

    /// <summary>
    /// Height divided by dpi gives inches. 1080 px at 400 dpi are 2.7 inches and shrink the display
    /// to 0.98; at 160 dpi they are 6.75 inches and shrink it to 0.7. The factor stays 1 at 60 dpi,
    /// which would be 18 inches, without touch, and when the dpi is reported as 0. That last case
    /// also leaves the reference height at 1080.
    /// </summary>
    [Theory]
    [InlineData(1080f, 400f, true, 0.98f, 1100f)]
    [InlineData(1080f, 160f, true, 0.7f, 1440f)]
    [InlineData(1080f, 60f, true, 1f, 1440f)]
    [InlineData(1080f, 96f, false, 1f, 1440f)]
    [InlineData(1080f, 0f, true, 1f, 1080f)]
    public void Large_glass_gets_a_smaller_display(float height, float dpi, bool touch, float k, float touchHeight)
    {
        Assert.Equal(k, HudRules.PhysicalK(height, dpi, touch), 4);
        Assert.Equal(touchHeight, HudRules.TouchReferenceHeight(height, dpi));
    }

    [Fact]
    public void Choices_are_kept_and_broken_ones_mended()
    {
        // These are the values a player has before choosing anything, so this line must stay ahead
        // of the setters.
        Assert.Equal((HudMode.Clean, true), (HudPrefs.Mode, HudPrefs.Hints));
        HudPrefs.SetMode(HudMode.Full);
        Options.HudHints.Set(false);
        Assert.Equal((HudMode.Full, false), (HudPrefs.Mode, HudPrefs.Hints));
        // The number is written straight to the stored preference, past SetMode, as a damaged
        // setting would be. Reading it must still give a mode that exists.
        Preferences.Set("zorvik.hud.mode", 7);
        Assert.Equal(HudMode.Minimal, HudPrefs.Mode);
    }

    [Fact]
    public void Hints_come_once_a_match_and_only_to_beginners()
    {
        for (var match = 1; match <= 7; match++)
        {
            // Within a round the hint may come once. A second BeginMatch straight afterwards
            // doesn't bring it back, but the one in the next round does, after six seconds have
            // passed, as long as the round is within HintMatchLimit.
            HudHints.BeginMatch();
            Assert.Equal(match <= HudRules.HintMatchLimit, HudHints.TryShow(HudHint.Wounded));
            Assert.False(HudHints.TryShow(HudHint.Wounded));
            HudHints.BeginMatch();
            Assert.False(HudHints.CanShow(HudHint.Wounded));
            Loop.StepFor(6f, 0.5f);
        }

        // Seven rounds with two calls of BeginMatch each leave the stored number at 6, so it isn't
        // a plain count of calls. HudHint.Count can be passed like any other value, but it names
        // no hint and is refused.
        Assert.Equal(6, HudPrefs.HintMatches);
        Assert.False(HudHints.TryShow(HudHint.Count));
    }

    /// <summary>With a boss, an order, the last one standing, and the longest words.</summary>
    [Theory]
    [InlineData(1920, 1080, "ru")]
    [InlineData(960, 1040, "ru")]
    [InlineData(960, 1040, "es")]
    public void Words_neither_cover_one_another_nor_leave_the_screen(int width, int height, string language)
    {
        Loc.Choice = language;
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman];
        Scenes.LoadNow("Zirodidez");
        // The size changes after the scene has been loaded, so the display has to follow it while
        // running. The half second gives it the steps to do so.
        Screen.Resize(width, height);
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        // The test object itself is the holder of the invulnerability. The player has to stay on
        // his feet through a real wave, or the display would turn to that of someone who is down.
        player.health!.Invulnerable.Hold(this);
        // A six-figure sum makes the number of the wallet wide.
        player.wallet!.Add(123_456, PayKind.Revive);
        WaveDirector.I!.StartWave(21);
        Loop.StepFor(8f, 1f / 30f);
        EnemyPool.Spawn(EnemyRole.MercenaryCaptain, player.Transform.Position + new Vector3(12f, 0f, 0f));
        // The list is copied first, because a death may change the living one during the loop. The
        // damage is far more than a companion can take, so one blow is meant to be enough.
        foreach (var companion in CompanionAI.All.ToArray()) companion.Health.Kill(new DamageInfo { amount = 1e5f, attackerTeam = Team.Enemies });
        foreach (var mode in Enum.GetValues<HudMode>())
        {
            HudPrefs.SetMode(mode);
            // The banner lasts 2 s and is measured after 1 s, while it stands. The 3 s at the end
            // of the round let it go before the next mode shows its own.
            PlayerHud.Local!.ShowBanner("HEAVY INBOUND - NORTH GATE", "LAUNCHER HEAVY - EXPLOSIVES HIT IT TWICE AS HARD", 2f);
            Loop.StepFor(1f, 1f / 30f);
            var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
            // An almost empty display would pass the checks below without proving anything.
            Assert.True(words.Count > 8);
            var screen = new HudBox(0f, 0f, PlayerHud.Local.CanvasRoot.Size.X, PlayerHud.Local.CanvasRoot.Size.Y);
            // Words that stick out and words that overlap go into one list, so a failure names
            // both kinds at once.
            Assert.Empty(words.Where(text => !BoxOf(text).Inside(screen)).Select(static text => $"{text.Text} sticks out").Concat(Overlapping(words)));
            Loop.StepFor(3f, 1f / 30f);
        }
    }

    [Fact]
    public void Whoever_wants_the_corners_nearer_on_a_very_wide_screen_has_all_of_them_there()
    {
        // The corners are to stay within the middle half of the screen: (3840 - 1920) / 2 = 960 at
        // the left and 960 + 1920 = 2880 at the right. The bounds below allow one unit more on
        // either side for rounding.
        Screen.Resize(3840, 1080);
        Options.HudWidth.Set(1);
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f, 1f / 30f);
        Assert.All(["Radar", "Vitals", "Ammo", "KillFeed"], static name =>
        {
            var box = Scenes.FindAll<UiRect>().First(one => one.Object.Name == name).CanvasBounds();
            Assert.True(box.X >= 959f && box.Right <= 2881f, $"{name}: {box}");
        });
    }

    [Theory]
    [InlineData(HudMode.Full)]
    [InlineData(HudMode.Clean)]
    public void Large_letters_leave_room_for_a_warning_while_everybody_speaks(HudMode mode)
    {
        HudPrefs.SetMode(mode);
        GameSettings.SetSubtitles(true);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // With the director off no wave begins, so no title of its own joins the lines that the
        // test puts up.
        WaveDirector.I!.Enabled = false;
        for (var size = 0; size < HudPrefs.SizeNames.Length; size++)
        {
            Options.HudSize.Set(size);
            // Three seconds let the words of the former size run out and the new size take effect.
            Loop.StepFor(3f, 1f / 30f);
            // Toast, two subtitles and a radio report are put up within the same moment, so that
            // they have to share the space. The report is a long one, which takes the most room.
            PlayerCombat.Local!.ShowToast("GUNSHIP LOCKED ON YOU - GET UNDER A ROOF");
            Subtitles.Show("WREN", "40E6D9", "Hold on, coming down to you!", 3f);
            Subtitles.ShowEnemy("RAIDER", "Moving right, cover me!", 3f);
            var radio = new RadioChatter(new SceneObject("Radio"));
            radio.Build(PlayerHud.Local!.Root);
            radio.Say("Hostiles inbound, 27 contacts. Bomb dogs in the mix. Drop them early, then back off before the pack blows.", 1);
            Loop.StepFor(0.4f, 1f / 30f);
            var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
            // The toast may be held back when the middle is crowded. If it were, no overlap would
            // be found and the warning would still be lost, so its presence is asserted first.
            Assert.Contains(words, static text => text.Object.Name == "Toast");
            var faults = Overlapping(words);
            Assert.True(faults.Count == 0, $"{size}: {string.Join('\n', faults)}");
            // Each round builds a radio of its own. Its subtitle is removed at once, or the next
            // round would find the old one under the new.
            Scenes.FindObject("RadioSubtitle")!.DestroyNow();
        }
    }

    /// <summary>After a wave, the commander and the squad have something to say.</summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 800)]
    public void However_large_the_letters_experience_is_not_written_across_what_somebody_says(int width, int height)
    {
        Screen.Resize(width, height);
        HudPrefs.SetMode(HudMode.Full);
        GameSettings.SetSubtitles(true);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.AddArmor(250f, 250f);
        // The weapon with the longest name is taken from the assets themselves, so the test keeps
        // up when a longer one is added. The armour fills the other corner.
        player.AddWeapon(GameAssets.I!.weapons.MaxBy(static gun => gun.displayName.Length)!, equip: true);
        // This radio is built once and used for every size, unlike the one in the test above.
        // Tick(9) in the loop moves its own time on before it speaks again.
        var radio = new RadioChatter(new SceneObject("Radio"));
        radio.Build(PlayerHud.Local!.Root);
        for (var size = 0; size < HudPrefs.SizeNames.Length; size++)
        {
            Options.HudSize.Set(size);
            Loop.StepFor(1f, 1f / 30f);
            PromotionHud.AddXp(3_108);
            radio.Tick(9f);
            radio.Say("Area secure. Resupply while you can.", 1);
            Subtitles.Show("WREN", "40E6D9", "That was the last of them!", 3f);
            Loop.StepFor(0.4f, 1f / 30f);
            var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
            // The line of experience is known by its ending, since the number before it may be
            // written in several ways. Without it the next assert would prove nothing.
            Assert.Contains(words, static text => text.Text.EndsWith(" XP", StringComparison.Ordinal));
            // Joined to one text, the clashes are printed in full when the comparison with the
            // empty text fails.
            Assert.Equal("", string.Join('\n', Overlapping(words)));
        }
    }

    /// <summary>A wave often brings both at its end.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void However_large_the_letters_no_notice_is_written_across_a_new_rank(string language)
    {
        Loc.Choice = language;
        HudPrefs.SetMode(HudMode.Full);
        GameSession.SquadInstead = [];
        Scenes.LoadNow("Zirodidez");
        WaveDirector.I!.Enabled = false;
        for (var size = 0; size < HudPrefs.SizeNames.Length; size++)
        {
            Options.HudSize.Set(size);
            Loop.StepFor(1f, 1f / 30f);
            // The notice comes first and is given half a second to slide in. Only when it is seen
            // to stand is the promotion from rank 11 to 13 queued, so that the two meet.
            SideNotice.Show("ACHIEVEMENT UNLOCKED", "NEVER ALONE  ·  BRONZE  ·  claim in ACHIEVEMENTS", HudIcons.ChevronArrow);
            Loop.StepFor(0.5f, 1f / 30f);
            Assert.True(SideNotice.Visible);
            PromotionHud.Enqueue(new PromotionHud.Promotion(11, 13, []));
            var told = false;
            // Frames are stepped one at a time, 600 of them or 20 s at most. The loop ends once
            // the new rank has been seen and nothing of it is left. Checking every frame also
            // catches a clash during the movement in or out, which a single look would miss.
            for (var i = 0; i < 600 && !(told && !PromotionHud.Busy); i++)
            {
                Loop.Step(1f / 30f);
                told |= PromotionHud.LockupVisible;
                Assert.Empty(Overlapping(Scenes.FindAll<UiText>().FindAll(IsRead)));
            }

            Assert.True(told);
            // The rest of the notice gets six seconds to leave before the next size begins.
            Loop.StepFor(6f, 1f / 30f);
        }
    }

    /// <summary>It is longest for whoever isn't there as the clock begins to run.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("fr")]
    public void With_large_letters_the_way_to_the_helicopter_is_not_written_across_a_notice(string language)
    {
        Loc.Choice = language;
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(3);
        // Without a squad there is nobody whose card or words could take part in the result.
        GameSession.SquadInstead = [];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(ClimbTuning.FinalWave);
        // The final wave is played for up to 240 s until the helicopter has to be waited for. The
        // player can't die meanwhile, because of the hold above.
        for (var left = 240; left > 0 && WaveDirector.I.Extraction != ExtractPhase.Hold; left--) Loop.StepFor(1f, 1f / 30f);
        var told = false;
        for (var i = 0; i < 40; i++)
        {
            Loop.StepFor(0.25f, 1f / 30f);
            var words = Scenes.FindAll<UiText>().FindAll(IsRead);
            // The text of the line is read anew each time, as it changes while the clock runs. It
            // has to exist on each of the 40 looks, which cover 10 s; a missing line makes the
            // test fail here.
            var line = words.Find(static text => text.Object.Name == "ExtractionLine")!.Text;
            told |= words.Exists(static text => text.Text == Loc.T("HOLD THE LANDING ZONE"));
            // Only clashes that involve this line count. Others are left to the tests that look at
            // them.
            Assert.DoesNotContain(Overlapping(words), pair => pair.Contains(line, StringComparison.Ordinal));
        }

        // The notice needn't stand during the whole time, but it must have been seen once, or the
        // line had nothing to keep clear of.
        Assert.True(told);
    }

    [Fact]
    public void However_large_the_letters_all_of_the_report_is_on_the_screen()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        for (var size = 0; size < HudPrefs.SizeNames.Length; size++)
        {
            Options.HudSize.Set(size);
            // Each size gets a wave of its own, from 2 upwards. The enemies are removed and the
            // wave is completed by hand, so the report comes without a fight.
            WaveDirector.I!.StartWave(2 + size);
            Loop.StepFor(0.2f);
            EnemyPool.DespawnAll();
            WaveDirector.I.CompleteWave();
            Assert.True(TrickYard.Until(static () => PlayerHud.Local!.Report.Visible, 10f));
            List<UiImage> frame = [];
            Scenes.FindObject("WaveReport")!.GetInChildren(frame);
            // The top edge of every image in the report is measured, the frame included. Images
            // are enough here, because the test asks where the panel ends and not what its words
            // do.
            Assert.All(frame, static piece => Assert.InRange(piece.Rect.CanvasBounds().Top, 0f, PlayerHud.Local!.CanvasRoot.Size.Y));
            // The report has to be gone before the next size, or the wait above would end at once
            // on the old one.
            Assert.True(TrickYard.Until(static () => !PlayerHud.Local!.Report.Visible, 20f));
        }
    }

    /// <summary>Nobody speaks, so it might stand above his health.</summary>
    [Theory]
    [InlineData(1920, 1080, 3)]
    [InlineData(1280, 1024, 0)]
    public void Whoever_carries_much_gear_reads_beside_it_what_a_wave_has_brought(int width, int height, int size)
    {
        Screen.Resize(width, height);
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(size);
        GameSettings.SetSubtitles(false);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        // The kit is handed over the way a saved run restores it, which fills five kinds of gear
        // in one call.
        PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.RunSaveRestoreOwner(new RunSaveKit { frags = 3, flashbangs = 2, claymores = 2, c4 = 2, sentries = 1 });
        Loop.StepFor(0.5f);
        PromotionHud.AddXp(3_108);
        Loop.StepFor(0.5f, 1f / 30f);
        var bar = Scenes.FindObject("XpBar")!.Get<UiRect>()!.CanvasBounds();
        // An icon of the gear is known by its place in the tree: its grandparent is the Tray.
        // Hidden ones are left out, since they take no room for the eye.
        var gear = Scenes.FindAll<UiImage>(includeInactive: false).Where(static image => image.Enabled && image.Rect.Parent?.Parent?.Object.Name == "Tray").Select(static image => image.Rect.CanvasBounds()).ToList();
        // Fewer than five icons would mean that the kit didn't arrive or that the tree has
        // changed, and the check below would then pass for nothing.
        Assert.InRange(gear.Count, 5, 20);
        Assert.DoesNotContain(gear, icon => icon.X < bar.Right && icon.Right > bar.X && icon.Y < bar.Top && icon.Top > bar.Y);
    }

    /// <summary>He is told to walk, and looks at a shelf that is still closed.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void With_large_letters_a_new_player_reads_what_to_do_and_what_he_looks_at(int size)
    {
        Options.HudSize.Set(size);
        // The tutorial has to be pending before the scene is loaded, so that the match starts with
        // it.
        TutorialState.State = TutState.Pending;
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var shelf = Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Weapons);
        // The player is put 1.7 m in front of the shelf and turned against its forward direction,
        // so that he looks at it.
        PlayerCombat.Local!.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        Loop.StepFor(1f, 1f / 30f);
        // The name pattern covers both words before the second condition applies, so a Prompt has
        // to be readable just as a Word does. Exactly two are expected: what to do, and what he
        // looks at.
        var words = Scenes.FindAll<UiText>().Where(static text => text.Object.Name is "Prompt" or "Word" && IsRead(text)).ToList();
        Assert.Equal(2, words.Count);
        Assert.Empty(Overlapping(words));
    }

    /// <summary>With large letters, there is no room for both. Wave 11 begins a new part of the run, whose name would stand below the title.</summary>
    [Theory]
    [InlineData(HudMode.Full,  0, "HEAVY INBOUND - NORTH GATE")]
    [InlineData(HudMode.Full,  3, "HEAVY INBOUND - NORTH GATE")]
    [InlineData(HudMode.Clean, 3, "HEAVY INBOUND - NORTH GATE")]
    [InlineData(HudMode.Full,  0, "WAVE 11")]
    [InlineData(HudMode.Clean, 3, "WAVE 11")]
    public void Whoever_is_down_can_read_what_is_coming(HudMode mode, int size, string title)
    {
        HudPrefs.SetMode(mode);
        Options.HudSize.Set(size);
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(0.5f);
        var (director, health) = (WaveDirector.I!, PlayerCombat.Local!.health!);
        // The director no longer starts waves by itself, but the call of StartWave below still
        // works and puts up the title.
        director.Enabled = false;
        // The amount is worked out anew for the second blow. With 100 health and 50 armour the
        // first deals 90; if it is taken in full, 60 are left and the second deals 300.
        foreach (var amount in (float[])[0.6f, 5f]) health.ApplyDamage(new DamageInfo { amount = amount * (health.Current + health.Armor), attackerTeam = Team.Enemies });
        if (title == "WAVE 11") director.StartWave(11);
        else PlayerHud.Local!.ShowBanner(title, "PREPARE: 5 s", 4f);
        Loop.StepFor(1f, 1f / 30f);
        var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
        Assert.True(health.IsDowned);
        Assert.Contains(words, text => text.Text == title);
        // Only the smallest letters leave room for both. With larger ones the line may give way to
        // the title, so its absence is accepted there.
        Assert.True(size > 0 || words.Exists(static text => text.Text == "YOU'RE DOWN"));
        // Besides the title, a clash counts when it involves the line below it: PREPARE for the
        // banner, PRESSURE for the wave. Other pairs don't matter to this test.
        Assert.DoesNotContain(Overlapping(words), pair => pair.Contains(title) || pair.Contains("PREPARE") || pair.Contains("PRESSURE"));
    }

    /// <summary>From the right edge, it may reach the middle.</summary>
    [Theory]
    [InlineData(1280, 1024, 0)]
    [InlineData(1366, 768,  3)]
    public void No_notice_lies_on_what_whoever_is_down_is_told(int width, int height, int size)
    {
        Screen.Resize(width, height);
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(size);
        Loc.Choice = "de";
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var health = PlayerCombat.Local!.health!;
        // Two blows bring him down, the second with five times what the first has left him. The
        // companion of the squad is there so that he can be down instead of dead.
        foreach (var amount in (float[])[0.6f, 5f]) health.ApplyDamage(new DamageInfo { amount = amount * (health.Current + health.Armor), attackerTeam = Team.Enemies });
        SideNotice.Show("CONNECTION LOST", "Playing solo. Your companions take over.", HudIcons.Squad);
        Loop.StepFor(1f, 1f / 30f);
        var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
        // The notice and the word about being down must be readable in the same moment. German is
        // chosen for both, and the expected words go through Loc.T for that reason.
        Assert.Contains(words, static text => text.Text == Loc.T("CONNECTION LOST"));
        Assert.Contains(words, static text => text.Text == Loc.T("YOU'RE DOWN"));
        Assert.Empty(Overlapping(words));
    }

    /// <summary>Where much is shown, it is told just below.</summary>
    [Fact]
    public void With_large_letters_the_last_one_standing_reads_what_depends_on_him_also_when_a_challenge_is_done()
    {
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(3);
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(3);
        // The title of the wave has gone.
        Loop.StepFor(8f, 1f / 30f);
        // There is one companion, so his death leaves the player as the last one standing. The
        // title of the wave must be gone by then, or it would compete for the same place.
        CompanionAI.All[0].Health.Kill(new DamageInfo { amount = 1e5f, attackerTeam = Team.Enemies });
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.ColdSteel, ChallengeState.Complete, 3, 3, 300));
        // The banner may have to wait for its turn. The loop gives it up to 5 s, and one more
        // second lets it appear in full before the words are read.
        for (var left = 50; left > 0 && HudCentre.ActiveOf(CentreChannel.ChallengeBanner) == 0; left--) Loop.StepFor(0.1f, 1f / 30f);
        Loop.StepFor(1f, 1f / 30f);
        Assert.True(HudCentre.ActiveOf(CentreChannel.ChallengeBanner) > 0);
        // Only texts that hang directly under LastStand or Body are compared, which are the two
        // messages that meet here.
        var words = Scenes.FindAll<UiText>().Where(static text => IsRead(text) && text.Object.Transform.Parent is { Object.Name: "LastStand" or "Body" }).ToList();
        Assert.Contains(words, static text => text.Text == "LAST ONE STANDING");
        Assert.Empty(Overlapping(words));
    }

    [Fact]
    public void However_large_the_display_a_small_phone_keeps_the_crosshair_free_the_map_in_its_corner_and_bosses_at_the_top()
    {
        Device.Profile = DeviceProfile.SmallPhone;
        Scenes.LoadNow("Zirodidez");
        TouchScreen.Lift(TouchScreen.Land(Vector2.One));
        Loop.StepFor(0.5f);
        foreach (var mode in Enum.GetValues<HudMode>())
            for (var size = 0; size < HudPrefs.SizeNames.Length; size++)
            {
                // No step follows the two settings. The places are worked out from the current
                // mode and size when they are asked for, so each round sees its own.
                HudPrefs.SetMode(mode);
                Options.HudSize.Set(size);
                var aim = HudPlacement.Aim(TouchLayout.CanvasUnits, HudEdges.Now);
                Assert.Equal(HudCoreLayout.Solve(mode, HudEdges.Now).radar.x0, HudPlacement.Of(HudBlock.Map)!.Value.Box.x0, 1f);
                // Every block is asked for, also those that the mode doesn't show, and each must
                // have a place. None may reach into the area kept free for aiming.
                Assert.All(Enum.GetValues<HudBlock>(), block => Assert.False(HudPlacement.Of(block)!.Value.Box.Overlaps(aim, 0f), $"{mode} {HudPrefs.SizeNames[size]} {block}"));
                var boss = HudPlacement.Of(HudBlock.Boss)!.Value.Box;
                // The screen's height is in pixels and the box in layout units, hence the factor.
                // The upper edge of the bar must lie in the top fifth of the screen.
                Assert.True(boss.y1 > 0.8f * Screen.Height * HudScale.PerPixel, $"{mode} {HudPrefs.SizeNames[size]}: {boss} lies on what is below");
            }
    }

    /// <summary>Usually they are told only together with it.</summary>
    [Theory]
    [InlineData(1920, 1200, 0)]
    [InlineData(1920, 1080, 1)]
    [InlineData(1920, 1080, 3)]
    public void The_table_of_the_squad_stands_beside_its_challenges(int width, int height, int size)
    {
        Screen.Resize(width, height);
        Options.HudSize.Set(size);
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        // The first number is the slot of the challenge. Two slots are filled, and both rewards
        // are counted below.
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.Headshots, ChallengeState.Active, 1, 4, 300));
        PresentationManager.I.OnChallenge(new ChallengeUpdate(1, ChallengeKind.ColdSteel, ChallengeState.Active, 1, 3, 300));
        // The key is fed as held down, not tapped, and nothing releases it, so the table is still
        // open when it is measured.
        InputDevices.Feed("key/tab", 1f);
        Loop.StepFor(1f, 1f / 30f);
        var rewards = Scenes.FindAll<UiText>().Where(static text => text.Object.Name == "Reward" && IsRead(text)).ToList();
        var table = Scenes.FindObject("Scoreboard")!.Get<UiRect>()!.CanvasBounds();
        Assert.Equal(2, rewards.Count);
        // The rewards have to end before the table begins. Together with the next line this leaves
        // the table its place between them and the right edge.
        Assert.All(rewards, text => Assert.True(BoxOf(text).x1 < table.X));
        Assert.True(table.Right < PlayerHud.Local!.CanvasRoot.Size.X);
    }

    [Theory]
    [InlineData("",       TouchTable.Classic, false)]
    [InlineData("small",  TouchTable.Simple,  false)]
    [InlineData("small",  TouchTable.Simple,  true)]
    [InlineData("tablet", TouchTable.Clean,   true)]
    public void No_button_on_the_glass_lies_on_the_table_of_the_squad(string device, TouchTable layout, bool leftHanded)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        // Two switches choose among the layouts. With both of them off the Classic one is in use.
        Options.TouchSimple.Set(layout == TouchTable.Simple);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        Options.TouchLeftHanded.Set(leftHanded);
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f, 1f / 30f);
        WaveDirector.I!.Enabled = false;
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.Headshots, ChallengeState.Active, 1, 4, 300));
        var map = Scenes.FindObject("Radar")!.Get<UiRect>()!;
        // The finger lands in the middle of the map and isn't lifted, which keeps the table of the
        // squad open.
        TouchScreen.Land(map.ToScreen(map.Size * 0.5f));
        Loop.StepFor(1f, 1f / 30f);
        var table = Scenes.FindObject("Scoreboard")!.Get<UiRect>()!;
        // The corners are turned into pixels of the screen, because ButtonRectPx gives its buttons
        // in those.
        var (low, high) = (table.ToScreen(Vector2.Zero), table.ToScreen(table.Size));
        foreach (var key in Enum.GetValues<TouchKey>())
        {
            // A key without a button in this layout has no rectangle and can't lie on anything.
            if (PlayerCombat.Local!.Object.Get<TouchControls>()!.ButtonRectPx(key) is not { } button) continue;
            Assert.False(button.X < high.X && button.Right > low.X && button.Y < high.Y && button.Top > low.Y, $"{key} {button} on {low} {high}");
        }

        // Nor does the table lie on what a challenge pays.
        var reward = BoxOf(Scenes.FindAll<UiText>().First(static text => text.Object.Name == "Reward" && IsRead(text)));
        var box = table.CanvasBounds();
        // The reward may stand left of the table, right of it or above it. Below isn't accepted.
        Assert.True(reward.x1 < box.X || reward.x0 > box.Right || reward.y0 > box.Top, $"{reward} {box}");
    }

    /// <summary>Some arrangements bring the rounds down to where it usually begins, and others leave room for it only near the button that begins the next wave.</summary>
    [Theory]
    [InlineData("small", TouchTable.Clean, 0, HudMode.Clean)]
    [InlineData("", TouchTable.Classic, 3, HudMode.Clean)]
    [InlineData("small", TouchTable.Clean, 1, HudMode.Full)]
    public void On_a_phone_the_free_reward_stands_clear_of_the_rounds_and_the_next_wave(string device, TouchTable layout, int size, HudMode mode)
    {
        HudPrefs.SetMode(mode);
        Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchSimple.Set(false);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        Options.HudSize.Set(size);
        // Twenty ranks are given before the match begins, so that it starts with what they have
        // unlocked.
        Profile.AddXP(Profile.XpForRank(20));
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        WaveDirector.I!.StartWave(5);
        Loop.StepFor(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        // The offer comes some time after the wave has been completed, and the wait for it ends
        // after 20 s at the latest.
        Assert.True(TrickYard.Until(static () => WaveRewardOffer.Choices.Count > 0, 20f));
        Loop.StepFor(0.1f);
        Assert.Empty(Overlapping(Scenes.FindAll<UiText>().FindAll(IsRead)));
        // It is enough that the middle of the button stays free. The button has to exist in the
        // break between two waves; if it didn't, reading its value would fail the test.
        Assert.False(WaveRewardOffer.Covers(PlayerCombat.Local!.Object.Get<TouchControls>()!.ButtonRectPx(TouchKey.Ready)!.Value.Center));
    }

    /// <summary>Whoever wants to know everything sees what the squad is to do for the whole wave.</summary>
    [Theory]
    [InlineData(0, "de")]
    [InlineData(3, "ru")]
    public void A_new_enemy_is_introduced_below_the_squads_challenges(int size, string language)
    {
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(size);
        Loc.Choice = language;
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        // MatchCuts is started by hand, and it has to run before Announce below can introduce an
        // enemy.
        MatchCuts.Boot();
        Loop.StepFor(1f, 1f / 30f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(4);
        MatchCuts.Announce("sapper.mines", PlayerCombat.Local.Transform.Position);
        // Names are gathered over 24 looks in 12 s, as the reward and the introduction needn't be
        // readable at the same time. The overlap is checked at every look.
        HashSet<string> seen = [];
        for (var i = 0; i < 24; i++)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
            seen.UnionWith(words.Select(static text => text.Object.Name));
            Assert.Empty(Overlapping(words));
        }

        Assert.Superset(new HashSet<string> { "Reward", "Job" }, seen);
    }

    [Theory]
    [InlineData(HudMode.Full, null)]
    [InlineData(HudMode.Clean, null)]
    [InlineData(HudMode.Clean, "")]
    [InlineData(HudMode.Clean, "tablet")]
    public void The_weapon_under_the_barrel_is_told_below_the_gear_and_beside_the_wave(HudMode mode, string? phone)
    {
        if (phone is not null) Device.Profile = DeviceProfile.Simulated[phone];
        HudPrefs.SetMode(mode);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 1f / 30f);
        var (player, gear) = (PlayerCombat.Local!, PlayerCombat.Local!.Object.Get<PlayerEquipment>()!);
        // Launcher, claymores and an air strike are added so that both the gear and the rounds of
        // the launcher have icons to compare.
        player.AddWeapon(EnemyLoadout.W("Goshawk")!, equip: true);
        player.Current!.Mount(Attachment.Launcher, 0);
        gear.AddClaymores(2);
        gear.TryGiveSupport(SupportKind.AirStrike);
        Loop.StepFor(1f, 1f / 30f);
        // Other things have a Label too. Its parent must be the Launcher and the one above that
        // Ammo, and Single fails when none or more than one fits.
        var label = Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Label" && text.Transform.Parent is { Object.Name: "Launcher", Parent.Object.Name: "Ammo" });
        var (icons, rounds) = (Icons(Scenes.FindObject("Tray")!), Icons(label.Transform.Parent!.Object));
        // The counts make sure that gear and rounds are really drawn before anything is said about
        // their distance.
        Assert.Equal((true, true), (icons.Count > 6, rounds.Count > 2));
        // The areas of the touch buttons come in layout units and are turned into canvas units to
        // match the icons. From here on, the label has to keep clear of gear and buttons alike.
        icons.AddRange(HudPlacement.KeepOut.Select(static button => new HudBox(button.x0 * HudScale.K, button.y0 * HudScale.K, button.x1 * HudScale.K, button.y1 * HudScale.K)));
        Assert.DoesNotContain(icons, icon => icon.Overlaps(BoxOf(label), 0f));
        // The rounds are compared with the words outside the launcher's own part. Its own label
        // has been dealt with in the line above.
        Assert.DoesNotContain(Scenes.FindAll<UiText>().Where(text => IsRead(text) && !text.Transform.IsBelow(label.Transform.Parent!)), text => rounds.Exists(round => round.Overlaps(BoxOf(text), 0f)));

        // Turns the enabled images below an object into boxes, so that they can be compared with
        // those from BoxOf. It counts disabled ones as taking no room.
        static List<HudBox> Icons(SceneObject corner)
        {
            List<UiImage> icons = [];
            corner.GetInChildren(icons);
            return [.. icons.Where(static icon => icon.Enabled).Select(static icon => icon.Rect.CanvasBounds()).Select(static box => new HudBox(box.X, box.Y, box.Right, box.Top))];
        }
    }

    /// <summary>It is longest with rounds of another kind.</summary>
    [Fact]
    public void The_name_of_a_gun_ends_before_the_weapon_under_its_barrel()
    {
        HudPrefs.SetMode(HudMode.Clean);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 1f / 30f);
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel")!, equip: true);
        var gun = player.Current!;
        gun.Mount(Attachment.Launcher, 0);
        // Rounds of another kind add [INC] to the name, which makes it longer. The text is found
        // again by that ending.
        gun.LoadRounds(RoundsKind.Incendiary);
        Loop.StepFor(0.5f, 1f / 30f);
        var words = Scenes.FindAll<UiText>().Where(static text => IsRead(text) && (text.Text == "LAUNCHER" || text.Text.EndsWith("[INC]", StringComparison.Ordinal))).ToList();
        // Both texts must be found, the name and the LAUNCHER beside it. One alone can't overlap.
        Assert.Equal(2, words.Count);
        Assert.Empty(Overlapping(words));
    }

    /// <summary>On a pad, a tap of the same button takes the other gun.</summary>
    [Theory]
    [InlineData(GameSettings.PromptScheme.Gamepad, "HOLD")]
    [InlineData(GameSettings.PromptScheme.Keyboard, "")]
    public void What_raises_the_launcher_is_told_as_it_has_to_be_pressed(GameSettings.PromptScheme hands, string first)
    {
        // The scheme is fixed before the scene is loaded, so the prompts are written for it from
        // the start.
        GameSettings.PromptsOverride = hands;
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 1f / 30f);
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Goshawk")!, equip: true);
        player.Current!.Mount(Attachment.Launcher, 0);
        Loop.StepFor(0.5f, 1f / 30f);
        var chip = Scenes.FindObject("Launcher")!.Get<UiRect>()!;
        var words = Scenes.FindAll<UiText>().Where(text => text.Transform.IsBelow(chip.Object.Transform) && IsRead(text)).ToList();
        // The readable words named Hold are joined. On a keyboard there must be none, which gives
        // an empty text.
        Assert.Equal(first, string.Concat(words.Where(static text => text.Object.Name == "Hold").Select(static text => text.Text)));
        Assert.Contains(words, static text => text.Text == "LAUNCHER");
        Assert.Empty(Overlapping(words));
    }

    /// <summary>On the glass gear stands beside the map, and warnings in the middle.</summary>
    [Theory]
    [InlineData("",       TouchTable.Simple, HudMode.Clean, false)]
    [InlineData("small",  TouchTable.Clean,  HudMode.Clean, true)]
    [InlineData("tablet", TouchTable.Clean,  HudMode.Clean, false)]
    [InlineData("",       TouchTable.Clean,  HudMode.Full,  false)]
    public void However_much_one_carries_the_map_and_warnings_stay_free(string device, TouchTable layout, HudMode mode, bool launcher)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchSimple.Set(layout == TouchTable.Simple);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        HudPrefs.SetMode(mode);
        Loc.Choice = "de";
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 1f / 30f);
        // Everything the player can carry at once is handed out: gear, support, perks, a
        // self-revive and, after these, either the launcher or the shield.
        var (player, gear) = (PlayerCombat.Local!, PlayerCombat.Local!.Object.Get<PlayerEquipment>()!);
        gear.SetStartKit(4, 4, 4);
        gear.AddC4(4);
        gear.AddSentries(1);
        gear.TryGiveSupport(SupportKind.AirStrike);
        foreach (var perk in (ReadOnlySpan<Perk>)[Perk.FlakLiner, Perk.IronNerve]) player.perks!.Grant(perk, Perk.None, out _);
        gear.ServerGrantSelfRevive();
        player.AddWeapon(EnemyLoadout.W("Goshawk")!, equip: true);
        if (launcher) player.Current!.Mount(Attachment.Launcher, 0);
        else gear.OwnerTakeShield();
        // Eight seconds let the words that come with the new things pass, so that the banner below
        // meets only what stays.
        Loop.StepFor(8f, 1f / 30f);
        PlayerHud.Local!.ShowBanner("GUNSHIP INBOUND", "Armored: rockets and explosives bring it down - get under a roof on its runs", 3f);
        Loop.StepFor(1f, 1f / 30f);
        var map = Scenes.FindObject("Radar")!.Get<UiRect>()!.CanvasBounds();
        List<UiImage> icons = [];
        Scenes.FindObject("Tray")!.GetInChildren(icons);
        var places = icons.Where(static icon => icon.Enabled && icon.Object.Active).Select(static icon => icon.Rect.CanvasBounds()).Select(static box => new HudBox(box.X, box.Y, box.Right, box.Top)).ToList();
        var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
        // The banner's title must be readable, or there would be no warning for the icons to
        // cover.
        Assert.Contains(words, static text => text.Object.Name == "Title" && text.Transform.Parent!.Object.Name == "Banner");
        Assert.True(places.Count > 6);
        // Each icon has to begin to the right of the map. One that stands above or below it would
        // fail too, because gear belongs beside the map here.
        Assert.All(places, place => Assert.True(place.x0 > map.Right, $"{place} on the map, which ends at {map.Right}"));
        Assert.DoesNotContain(words, text => places.Exists(place => place.Overlaps(BoxOf(text), -1f)));
        Assert.Empty(Overlapping(words));
    }

    /// <summary>Buttons along the right edge send news to the top, where a boss's health hangs.</summary>
    [Fact]
    public void On_the_glass_news_dont_cover_who_is_fought()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        HudPrefs.SetMode(HudMode.Full);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 1f / 30f);
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        // Wave 21 brings words of its own, and 8 s let its title pass before the captain is added
        // and his bar appears.
        WaveDirector.I!.StartWave(21);
        Loop.StepFor(8f, 1f / 30f);
        EnemyPool.Spawn(EnemyRole.MercenaryCaptain, player.Transform.Position + new Vector3(12f, 0f, 0f));
        SideNotice.Show("ACHIEVEMENT UNLOCKED", "LAST FLIGHT");
        // Eight looks over 4 s follow the notice as it comes and stands, since its place may
        // depend on what else is shown.
        for (var i = 0; i < 8; i++)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            Assert.Empty(Overlapping(Scenes.FindAll<UiText>().Where(IsRead).ToList()));
        }
    }

    /// <summary>With large letters there is no room beside the radar, and below it are the squad's challenges.</summary>
    [Fact]
    public void On_the_glass_the_boost_doesnt_cover_challenges()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(3);
        Options.TouchSimple.Set(true);
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        // The boost's display is started by hand, as the presentation is, and both must exist
        // before the wave begins.
        DoubleXpHud.Boot();
        Loop.StepFor(0.5f, 1f / 30f);
        WaveDirector.I!.StartWave(13);
        // Two challenges fill the space below the radar, which leaves the boost only what remains
        // elsewhere.
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.Headshots, ChallengeState.Active, 1, 4, 300));
        PresentationManager.I.OnChallenge(new ChallengeUpdate(1, ChallengeKind.ColdSteel, ChallengeState.Active, 1, 3, 300));
        Loop.StepFor(2f, 1f / 30f);
        Assert.Empty(Overlapping(Scenes.FindAll<UiText>().Where(IsRead).ToList()));
    }

    /// <summary>News come, and then the menu over the running match.</summary>
    [Theory]
    [InlineData(0, 1920, 1080)]
    [InlineData(3, 1920, 1080)]
    [InlineData(3, 3440, 1440)]
    public void With_a_partner_nothing_covers_his_card_or_the_menu(int size, int width, int height)
    {
        Screen.Resize(width, height);
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(size);
        // The match with a partner loads the scene itself, so the settings stand above it. It is
        // ended when the test leaves this scope, also after a failed assert.
        using var partner = Coop.Match("Zirodidez");
        SideNotice.Show("ACHIEVEMENT UNLOCKED", "LAST FLIGHT");
        // Time passes through Partner.Play in tests with a partner, where the others step the
        // loop.
        Partner.Play(1.5f);
        var words = Scenes.FindAll<UiText>().Where(IsRead).ToList();
        // The notice and the partner's card have to be on the screen together. The tuple tells
        // which of the two is missing.
        Assert.Equal((true, true), (words.Exists(static text => text.Text == "LAST FLIGHT"), words.Exists(static text => text.Text.StartsWith("IN THE FIGHT", StringComparison.Ordinal))));
        Assert.Empty(Overlapping(words));
        PlayerCombat.Local!.wallet!.Add(60, PayKind.Revive);
        GameSession.I!.SetPaused(true);
        Partner.Play(0.5f);
        List<UiText> menu = [];
        MenuScreen.Find<PauseMenu>()!.Object.GetInChildren(menu);
        // IsRead accepts only texts below the player's display, so the words of the menu are
        // chosen by a simpler rule and put together with what is still readable of the display.
        words = [.. menu.Where(static text => text.Enabled && text.Text.Trim().Length > 0), .. Scenes.FindAll<UiText>().Where(IsRead)];
        Assert.True(words.Count > menu.Count / 2);
        Assert.Empty(Overlapping(words));
        MenuScreen.Open<PrestigePage>();
        Partner.Play(0.5f);
        List<UiText> hints = [];
        // Of this page only the hints about keys are compared with the display, as they stand at
        // its edge.
        MenuScreen.Find<PrestigePage>()!.Object.GetInChildren<KeyHintBar>()!.Object.GetInChildren(hints);
        Assert.Contains(hints, static text => text.Text == "BACK");
        Assert.Empty(Overlapping([.. hints, .. Scenes.FindAll<UiText>().Where(IsRead)]));
    }

    /// <summary>For the left hand, both hang at the right edge.</summary>
    [Theory]
    [InlineData("",      TouchTable.Clean)]
    [InlineData("small", TouchTable.Classic)]
    public void On_the_glass_the_partners_card_doesnt_cover_challenges(string device, TouchTable layout)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchLeftHanded.Set(true);
        Options.TouchSimple.Set(false);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        HudPrefs.SetMode(HudMode.Full);
        using var partner = Coop.Match("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        WaveDirector.I!.StartWave(13);
        Partner.Play(6f);
        var words = Scenes.FindAll<UiText>().FindAll(IsRead);
        // Card and rewards must both be there, or the left-handed layout would have nothing to
        // keep apart.
        Assert.Contains(words, static text => text.Text.StartsWith("IN THE FIGHT", StringComparison.Ordinal));
        Assert.Contains(words, static text => text.Object.Name == "Reward");
        Assert.Empty(Overlapping(words));
    }

    /// <summary>A host has the most rows while a wave is under way.</summary>
    [Theory]
    [InlineData("",       0, HudMode.Clean)]
    [InlineData("",       3, HudMode.Full)]
    [InlineData("small",  0, HudMode.Clean)]
    [InlineData("tablet", 0, HudMode.Full)]
    public void On_the_glass_nothing_covers_the_menu_while_the_match_goes_on(string device, int size, HudMode mode)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        HudPrefs.SetMode(mode);
        Options.HudSize.Set(size);
        Profile.AddXP(Profile.XpForRank(60));
        using var partner = Coop.Match("Zirodidez");
        PlayerCombat.Local!.AddWeapon(EnemyLoadout.W("Bison"), equip: true);
        WaveDirector.I!.StartWave(4);
        Partner.Play(4f);
        // The menu has the most rows in a running wave. If the phase had moved on, or the buttons
        // weren't in use, a shorter and easier menu would be tested.
        Assert.True(TouchControls.Showing && WaveDirector.I.Phase == WavePhase.Active);
        GameSession.I!.SetPaused(true);
        Partner.Play(0.5f);
        List<UiText> menu = [];
        MenuScreen.Find<PauseMenu>()!.Object.GetInChildren(menu);
        List<UiText> words = [.. menu.Where(static text => text.Enabled && text.Text.Trim().Length > 0), .. Scenes.FindAll<UiText>().Where(IsRead)];
        // The last row shows without scrolling.
        Assert.True(words.Find(static text => text.Text == "END MATCH NOW")!.Rect.Parent!.CanvasBounds().Y > 0f);
        // At least one word of the display has to remain beside the menu, otherwise only the menu
        // would be compared with itself.
        Assert.Contains(words, text => text.Object.Transform.IsBelow(PlayerHud.Local!.Root.Transform));
        Assert.Equal("", string.Join('\n', Overlapping(words)));
        // Nor does the menu cover what says whether one still lives.
        var health = Scenes.FindAll<UiRect>().Find(static rect => rect.Object.Name == "Vitals")!.Canvas!;
        // A canvas without an order of its own is drawn with that of its root. The higher number
        // lies on top, so the health stays visible over the menu.
        Assert.True((health.Order ?? health.Root.Order) > menu[0].Rect.Canvas!.Root.Order);
    }

    /// <summary>The challenges and the squad hang below it, and both are wider.</summary>
    [Fact]
    public void What_hangs_below_a_map_at_the_right_edge_stays_on_the_screen()
    {
        Device.Profile = DeviceProfile.Simulated[""];
        HudPrefs.SetMode(HudMode.Full);
        // The arrangement is saved before the scene is loaded, so the column below the map starts
        // out from the new place.
        HudPlacement.Save(new Dictionary<HudBlock, HudBlockPlace> { [HudBlock.Map] = new(HudCorner.TopRight, -20f, -160f, 1f) });
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman, CompanionKind.Shield];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(3f, 1f / 30f);
        WaveDirector.I!.StartWave(4);
        Loop.StepFor(3f, 1f / 30f);
        // Only words in the column that hangs on the map are taken. Their right ends are checked,
        // because that is the side where the screen is near.
        var words = Scenes.FindAll<UiText>().FindAll(static text => IsRead(text) && text.Transform.IsBelow(PlayerHud.Local!.Column.Transform));
        Assert.Contains(words, static text => text.Object.Name == "Reward");
        Assert.All(words, static text => Assert.InRange(BoxOf(text).x1, 0f, PlayerHud.Local!.CanvasRoot.Size.X));
    }

    /// <summary>
    /// A button that takes the map's place pushes the rounds to the middle, and so does a large display. Where there are most buttons, the partner's card hangs there anyway.
    /// What the player looks for in every fight, such as his health, stays where it is.
    /// </summary>
    [Theory]
    [InlineData(TouchTable.Clean, "Reload", HudBlock.Ammo, 0)]
    [InlineData(TouchTable.Clean, null, HudBlock.Ammo, 2)]
    [InlineData(TouchTable.Classic, null, HudBlock.Partner, 0)]
    public void What_hangs_where_breaks_have_a_button_makes_way_for_it_until_the_wave_begins(TouchTable table, string? moved, HudBlock block, int size)
    {
        Device.Profile = DeviceProfile.SmallPhone;
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(size);
        Options.TouchSimple.Set(false);
        Options.TouchClean.Set(table == TouchTable.Clean);
        // One button is placed by hand where the map would be, and the blocks have to arrange
        // themselves around it. The other cases leave the buttons as they are.
        if (moved is not null) MobileControlSettings.SetOverrides(new Dictionary<string, HudButtonOverride> { [moved] = new(1840f, 758f, 1f, 0.35f) });
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(8f, 1f / 30f);
        // The button for the next wave exists only during the break, so its place is noted before
        // the wave begins. It comes in pixels and is turned into layout units.
        var place = PlayerCombat.Local!.Object.Get<TouchControls>()!.ButtonRectPx(TouchKey.Ready)!.Value;
        var ready = new HudBox(place.X * HudScale.PerPixel, place.Y * HudScale.PerPixel, place.Right * HudScale.PerPixel, place.Top * HudScale.PerPixel);
        Assert.False(Hangs());
        // The place of the health is noted during the break and has to be the same once the block
        // has moved back.
        var health = HudPlacement.Of(HudBlock.Health);
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(0.1f);
        Assert.True(Hangs());
        Assert.Equal(health, HudPlacement.Of(HudBlock.Health));

        // The place is asked for anew at each call, so the same question gives a different answer
        // before and after the start of the wave.
        bool Hangs() => HudPlacement.Of(block)!.Value.Box.Overlaps(ready, -10f);
    }

    /// <summary>The map beside the pause, so that all that hangs below it comes among the buttons, a boss's bar a little lower than usual, and the rounds at the left.</summary>
    [Fact]
    public void Words_make_way_for_what_the_player_has_put_there()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        HudPrefs.SetMode(HudMode.Full);
        GameSettings.SetSubtitles(true);
        HudPlacement.Save(new Dictionary<HudBlock, HudBlockPlace>
        {
            [HudBlock.Map] = new(HudCorner.TopRight, 160f, 40f, 1f),
            [HudBlock.Boss] = new(HudCorner.TopCentre, 0f, 140f, 1f),
            [HudBlock.Ammo] = new(HudCorner.BottomLeft, 60f, 60f, 1f),
        });
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(3f, 1f / 30f);
        WaveDirector.I!.StartWave(4);
        Loop.StepFor(3f, 1f / 30f);
        // The challenges hang below the moved map, and must have found a place free of the
        // buttons.
        Assert.False(HudRules.AnyOverlap(ChallengeHud.Box!.Value, HudPlacement.KeepOut, 0f));
        // Nor do they end below the screen.
        var places = HudPlacement.Copy();
        // With the map at the bottom there is nothing left below it. The challenges then have to
        // go elsewhere, and their lower edge may not fall under 0. The copy made above brings the
        // former arrangement back.
        HudPlacement.Save(new Dictionary<HudBlock, HudBlockPlace> { [HudBlock.Map] = new(HudCorner.BottomLeft, 40f, 0f, 1f) });
        Loop.StepFor(0.5f, 1f / 30f);
        Assert.True(ChallengeHud.Box!.Value.y0 >= 0f);
        HudPlacement.Save(places);
        // Whatever waits for the middle is thrown away, so the banner comes at once and is found a
        // second later.
        HudCentre.Clear();
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND", "NORTH GATE", 4f);
        Loop.StepFor(1f, 1f / 30f);
        var boss = HudPlacement.Of(HudBlock.Boss)!.Value.Box;
        // The place of the bar is in layout units, while the words are measured in canvas units.
        var bar = new HudBox(boss.x0 * HudScale.K, boss.y0 * HudScale.K, boss.x1 * HudScale.K, boss.y1 * HudScale.K);
        Assert.False(BoxOf(Scenes.FindAll<UiText>().Find(static text => text.Text == "HEAVY INBOUND")!).Overlaps(bar, 0f));
        Subtitles.Show("Wren", "FFFFFF", "Reloading!", 4f);
        Loop.StepFor(0.1f);
        // The rounds at the left don't push the subtitle aside: its middle stays within one unit
        // of that of the canvas.
        Assert.Equal(0.5f * PlayerHud.Local.CanvasRoot.Size.X, BoxOf(Scenes.FindAll<UiText>().Find(static text => text.Text.EndsWith("Reloading!", StringComparison.Ordinal))!).Cx, 1f);
    }

    [Fact]
    public void What_is_said_stands_beside_a_button_that_the_player_has_put_in_the_middle()
    {
        Device.Profile = DeviceProfile.SmallPhone;
        Options.TouchSimple.Set(true);
        GameSettings.SetSubtitles(true);
        var (canvas, jump) = (TouchLayout.CanvasUnits, TouchLayoutTests.Spec("Jump"));
        // Only the column changes. The button goes 40 units left of the middle and keeps its
        // height, which puts it where subtitles stand.
        jump = TouchHudLayout.PlacedAt(jump, new Vector2(0.5f * canvas.X - 40f, jump.y), canvas, leftHanded: false);
        MobileControlSettings.SetOverrides(new Dictionary<string, HudButtonOverride> { ["Jump"] = new(jump.x, jump.y, 1f, jump.alpha) });
        TrickYard.Enter();
        Subtitles.Show("Wren", "FFFFFF", "Hold on, coming down to you!", 4f);
        Loop.StepFor(0.1f);
        var (said, k) = (BoxOf(Scenes.FindAll<UiText>().Find(static text => text.Text.EndsWith("Hold on, coming down to you!", StringComparison.Ordinal))!), HudScale.K);
        // A check over no buttons passes by itself, so there must be some.
        Assert.NotEmpty(TouchControls.Shown());
        Assert.All(TouchControls.Shown(), button => Assert.False(said.Overlaps(new HudBox(button.x0 * k, button.y0 * k, button.x1 * k, button.y1 * k), 0f)));
    }

    /// <summary>Between two waves with a full squad, and while somebody speaks and a toast stands below the crosshair.</summary>
    [Theory]
    [InlineData("small", TouchTable.Clean,   "de", false, HudMode.Clean)]
    [InlineData("small", TouchTable.Clean,   "ru", true,  HudMode.Full)]
    [InlineData("small", TouchTable.Classic, "ru", false, HudMode.Clean)]
    [InlineData("",      TouchTable.Classic, "fr", false, HudMode.Full)]
    [InlineData("",      TouchTable.Simple,  "ja", true,  HudMode.Clean)]
    [InlineData("small", TouchTable.Simple,  "es", false, HudMode.Clean)]
    public void No_button_on_the_glass_lies_on_words(string device, TouchTable layout, string language, bool leftHanded, HudMode mode)
    {
        HudPrefs.SetMode(mode);
        Options.TouchLeftHanded.Set(leftHanded);
        Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchSimple.Set(layout == TouchTable.Simple);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        Loc.Choice = language;
        GameSettings.SetSubtitles(true);
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman, CompanionKind.Shield];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(3f, 1f / 30f);
        var player = PlayerCombat.Local!;
        foreach (var perk in (ReadOnlySpan<Perk>)[Perk.FlakLiner, Perk.IronNerve]) player.perks!.Grant(perk, Perk.None, out _);
        player.Object.Get<PlayerEquipment>()!.ServerGrantSelfRevive();
        Loop.StepFor(4f, 1f / 30f);
        // Each call of Covered also names the words that must be readable at that moment, so a
        // message that was left out can't pass as one that is clear of the buttons.
        Assert.Empty(Covered(Loc.T("+ SECOND WIND")));
        SideNotice.Show("PARTNER LEFT", "The match carries on without them.");
        Loop.StepFor(0.6f, 1f / 30f);
        // The button for the next wave shows that the break is still on, when the most buttons
        // compete with the words.
        Assert.NotNull(player.Object.Get<TouchControls>()!.ButtonRectPx(TouchKey.Ready));
        Assert.Empty(Covered(Loc.T("PARTNER LEFT")));
        player.Object.Get<PlayerEquipment>()!.AddSentries(1);
        player.Object.Get<PlayerEquipment>()!.TryGiveSupport(SupportKind.AirStrike);
        Loop.StepFor(0.5f, 1f / 30f);
        player.ShowToast("WOUNDED - NEXT DOWN TIMER IS HALVED");
        Subtitles.Show("WREN", "40E6D9", "Hold on, coming down to you!", 3f);
        Subtitles.ShowEnemy("RAIDER", "Moving right, cover me!", 3f);
        Loop.StepFor(0.3f, 1f / 30f);
        Assert.Empty(Covered(Loc.T("Hold on, coming down to you!"), Loc.T("WOUNDED - NEXT DOWN TIMER IS HALVED")));
        var (radio, report) = (new RadioChatter(new SceneObject("Radio")), "Hostiles inbound, 27 contacts. Bomb dogs in the mix. Drop them early, then back off before the pack blows.");
        radio.Build(PlayerHud.Local!.Root);
        radio.Say(report, 1);
        Loop.StepFor(0.3f, 1f / 30f);
        Assert.Empty(Covered(Loc.T(report)));
        // The radio's subtitle is removed so that it doesn't stay over what the wave brings next.
        Scenes.FindObject("RadioSubtitle")!.DestroyNow();

        // What a wave asks of the squad, and who is new in it.
        new SceneObject("Presentation").Add<PresentationManager>();
        MatchCuts.Boot();
        WaveDirector.I!.StartWave(4);
        MatchCuts.Announce("sapper.mines", player.Transform.Position);
        HashSet<string> seen = [];
        for (var i = 0; i < 24; i++)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            Assert.Empty(Covered());
            seen.UnionWith(Scenes.FindAll<UiText>().Where(IsRead).Select(static text => text.Object.Name));
        }

        Assert.Superset(new HashSet<string> { "Reward", "Job" }, seen);

        // It is cleared, and the button for the next one comes.
        var director = WaveDirector.I;
        // More enemies may arrive after the first are dead, so the killing goes on until the phase
        // changes. The copy keeps the loop apart from the list, which shrinks with each death.
        while (director.Phase == WavePhase.Active)
        {
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(new DamageInfo { amount = 1e5f, attackerTeam = Team.Players });
            Loop.StepFor(0.5f, 1f / 30f);
        }

        // The 6 s after the wave are watched closely, because the button and the words of the
        // break appear during them.
        for (var i = 0; i < 24; i++)
        {
            Loop.StepFor(0.25f, 1f / 30f);
            Assert.Empty(Covered());
        }

        // Returns a line for each word that lies under a button and for each that leaves the
        // screen. The texts handed over need only be part of a readable one, since a speaker's
        // name may stand before them.
        List<string> Covered(params string[] shown)
        {
            var (words, unit, covered) = (Scenes.FindAll<UiText>().Where(IsRead).ToList(), PlayerHud.Local!.CanvasRoot.Size.Y / Screen.Height, new List<string>());
            Assert.All(shown, one => Assert.Contains(words, text => text.Text.Contains(one, StringComparison.Ordinal)));
            foreach (var key in Enum.GetValues<TouchKey>())
            {
                if (player.Object.Get<TouchControls>()!.ButtonRectPx(key) is not { } button) continue;
                foreach (var text in words)
                {
                    var (box, middle) = (BoxOf(text), button.Center * unit);
                    // A button counts as a circle. The point of the box nearest to its middle
                    // decides: for a box from 100 to 200 across and a middle at 230 on the same
                    // height, that point is 30 away, which is under a button 80 wide.
                    if (Vector2.Distance(Vector2.Clamp(middle, new(box.x0, box.y0), new(box.x1, box.y1)), middle) < 0.5f * button.Width * unit) covered.Add($"{text.Text} under {key}");
                }
            }

            var screen = new HudBox(0f, 0f, PlayerHud.Local.CanvasRoot.Size.X, PlayerHud.Local.CanvasRoot.Size.Y);
            return [.. covered, .. words.Where(text => !BoxOf(text).Inside(screen)).Select(static text => $"{text.Text} sticks out")];
        }
    }

    /// <summary>Letters of the compass are cut off where the radar ends, and marks in the world have a test of their own.</summary>
    private static bool IsRead(UiText text)
    {
        // A text counts when the player can read it now. Empty, disabled or inactive ones don't,
        // nor do those so faint that they are still fading in or almost gone.
        if (!text.Enabled || !text.Object.Active || text.Text.Length == 0 || text.Color.A < 0.1f) return false;
        var seen = false;
        // Everything above the text is looked at, since one hidden canvas or faint group hides all
        // below it. The climb goes on after the display's root has been found, so something higher
        // up can still rule the text out. A text outside the display is never accepted.
        for (var above = text.Object.Transform; above is not null; above = above.Parent)
        {
            if (above.Object.Get<Canvas>() is { Enabled: false } || above.Object.Name is "Radar" or "Mates" or "WorldMarkers" or "BossPlates" || above.Object.Get<CanvasGroup>() is { Alpha: < 0.1f }) return false;
            seen |= above.Object == PlayerHud.Local!.Root.Object;
        }

        return seen;
    }

    /// <summary>
    /// Compares each pair once and returns both words with their boxes for every clash. Three texts
    /// give three comparisons; none or one give an empty list. Boxes are measured once beforehand,
    /// as a text takes part in many pairs.
    /// </summary>
    private static List<string> Overlapping(List<UiText> texts)
    {
        var (words, faults) = (texts.ConvertAll(static text => (text.Text, Box: BoxOf(text))), new List<string>());
        for (var i = 0; i < words.Count; i++)
            for (var j = i + 1; j < words.Count; j++)
                if (words[i].Box.Overlaps(words[j].Box, 0f)) faults.Add($"{words[i]} and {words[j]}");
        return faults;
    }

    /// <summary>
    /// Measures the letters and not the rectangle around them, which is often far larger. Two large
    /// rectangles may overlap while their words are well apart.
    /// </summary>
    private static HudBox BoxOf(UiText text)
    {
        var (size, letters) = (text.Rect.Size, text.DrawnFontSize);
        // The preferred width belongs to the set font size, so a text drawn smaller is scaled
        // down: 200 at size 40, drawn at 30, is 150 wide. A text that wraps is no wider than its
        // rectangle.
        var width = text.Wrap ? Math.Min(size.X, text.PreferredWidth) : text.PreferredWidth * letters / text.FontSize;
        // The alignment is numbered row by row from the top left, three to a row. The remainder
        // gives left, middle or right, and the quotient gives top, middle or bottom.
        var (column, row) = ((int)text.Align % 3, (int)text.Align / 3);
        // In a rectangle of 300x60, letters of size 30 and width 150 in the middle begin at (300 -
        // 150) / 2 = 75 and (60 - 30) / 2 = 15. In the top row they would begin at 30, in the
        // bottom row at 0.
        var low = new Vector2((size.X - width) * 0.5f * column, (size.Y - letters) * (1f - 0.5f * row));
        // The height counts as 0.8 of the font size, and as that of one line, also for a text that
        // wraps. The corners then go through the rectangle's own transform, so scaled and moved
        // parents are taken into account.
        var (from, to) = (Vector2.Transform(low, text.Rect.ToCanvas), Vector2.Transform(low + new Vector2(width, 0.8f * letters), text.Rect.ToCanvas));
        return new HudBox(from.X, from.Y, to.X, to.Y);
    }

    /// <summary>
    /// A phone of 2340x1080 px whose safe area begins at 100 and reaches the right edge, as 100 +
    /// 2240 = 2340. The scale and the touch height come from HudRules for the same 1080 px and 400
    /// dpi, so the numbers agree with one another.
    /// </summary>
    private static HudCoreLayout.Screen Phone(params HudBox[] holes) => new()
    {
        w = 2340f, h = 1080f, dpi = 400f, safeX = 100f, safeW = 2240f, safeH = 1080f, cutouts = holes,
        k = HudRules.PhysicalK(1080f, 400f, touchDevice: true), touchRefH = HudRules.TouchReferenceHeight(1080f, 400f),
    };
}

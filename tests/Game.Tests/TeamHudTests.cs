/*
 * Checks what the HUD tells players about themselves and their teammates: overlays, prompts,
 * partner cards and the marks that point at others. Most tests bring about a state, step the game
 * so that the HUD can follow, and find the elements by object name, so renaming one in the HUD
 * breaks them. The tests of layout draw marks of their own under the name Trial, between Begin and
 * End, and compare their boxes with the rest of the picture. In coop tests the host's HUD is read
 * directly and the partner's through partner.Get.
 */
namespace Quellor.Game.Tests;

/// <summary>What two players know of one another while one of them is in trouble.</summary>
public sealed class TeamHudTests : GameTest
{
    [Fact]
    public void Who_is_down_knows_how_long_and_his_partner_is_shown_the_way()
    {
        using var partner = Coop.Match("Zirodidez");
        Assert.DoesNotContain("REVIVE", partner.Get(Marks));
        var from = PlayerCombat.Local!.Transform.Position;
        PlayerCombat.Local.motor!.Teleport(from + PlayerCombat.Local.Transform.Forward * 5f, 0f);
        foreach (var amount in (float[])[60f, 200f]) PlayerCombat.Local!.health!.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
        Partner.Play(1f);
        Assert.Equal(1f, Element("DownOverlay").Object.Get<CanvasGroup>()!.Alpha);
        // The overlay rounds up, so 12.3 seconds left are shown as 13 and zero is not shown while
        // time remains.
        Assert.Equal($"{MathF.Ceiling(PlayerCombat.Local!.Object.Get<Downable>()!.BleedoutRemaining)}", Said("Seconds"));
        Assert.StartsWith("Keep shooting", Said("Sub", below: "DownOverlay"));
        Assert.Contains("REVIVE", partner.Get(Marks));
        // The overlay gives way while the key is held and must come back once it is let go, as he
        // is still down.
        InputDevices.Feed("key/tab", 1f);
        Partner.Play(0.5f);
        Assert.Equal(0f, Element("DownOverlay").Object.Get<CanvasGroup>()!.Alpha);
        InputDevices.ReleaseAll();
        Partner.Play(0.5f);
        Assert.Equal(1f, Element("DownOverlay").Object.Get<CanvasGroup>()!.Alpha);

        PlayerCombat.Local.health!.Revive(0.4f);
        Partner.Play(1f);
        Assert.Equal(0f, Element("DownOverlay").Object.Get<CanvasGroup>()!.Alpha);
        Assert.DoesNotContain("REVIVE", partner.Get(Marks));

        // Runs on the side that calls it: through partner.Get it reads the partner's marks. A
        // label belongs to a teammate's mark when the object two levels above it is Mates.
        static string Marks() => string.Join(' ', Scenes.FindAll<UiText>().Where(text => text.Object.Name == "Label" && text.Object.Transform.Parent!.Parent!.Object.Name == "Mates").Select(text => text.Text));
    }

    /// <summary>The line below the crosshair says it where it can.</summary>
    [Fact]
    public void Who_lies_beside_a_player_has_a_mark_while_that_one_holds_a_mine()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        var wren = CompanionAI.All[0];
        Assert.True(wren.Walk.PutAt(PortStreet.Place + Vector3.UnitX));
        wren.Health.LieDown();
        // Switched off so that the companion does nothing of his own and stays where he lies.
        wren.Enabled = false;
        Loop.StepFor(0.3f);
        // One metre away, the prompt already offers the revival, so a mark would only say it
        // twice.
        Assert.StartsWith("Revive", Said("Prompt"));
        Assert.Equal(0, Marks());
        var gear = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
        gear.SetStartKit(0, 0, 1);
        Press("key/h", after: 0.3f);
        // With the mine in hand the mark has to appear, though neither of the two has moved.
        Assert.Equal((true, 1), (gear.IsHoldingClaymore, Marks()));

        static int Marks() => Scenes.FindAll<UiText>().Count(static text => text.Object.Name == "Label" && text.Object.Transform.Parent!.Parent!.Object.Name == "Mates");
    }

    [Fact]
    public void The_mark_over_a_teammate_sinks_with_him_and_rises_again()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        var wren = CompanionAI.All[0];
        var player = PlayerCombat.Local!;
        Assert.True(wren.Walk.PutAt(PortStreet.Place + player.Transform.Forward * 6f));
        Loop.StepFor(0.5f);
        // The second round needs the first: it starts from the lowered mark and revives the
        // companion who was laid down.
        foreach (var down in (bool[])[true, false])
        {
            var (from, farthest) = (Mark(), 0f);
            if (down) wren.Health.LieDown();
            else wren.Health.Revive(0.5f);
            wren.Enabled = false;
            var last = from;
            // Sixty frames of 1/60 s make one second, time enough for the mark to come to rest;
            // farthest keeps the longest way it went in a single frame.
            for (var frame = 0; frame < 60; frame++)
            {
                Loop.Step(1f / 60f);
                farthest = Math.Max(farthest, Math.Abs(Mark() - last));
                last = Mark();
            }

            Assert.True(down ? last < from - 50f : last > from + 50f, $"from {from:0} to {last:0}");
            // The mark must glide, not jump: no frame may cover more than a fifth of the whole
            // way. If it sinks by 100 units, the longest step may be 20. The lower limit of 1
            // shows that it moved at all.
            Assert.InRange(farthest, 1f, Math.Abs(last - from) * 0.2f);
        }

        static float Mark() => Scenes.FindAll<UiRect>().Find(static one => one.Object.Name == "Marker0" && one.Parent!.Object.Name == "Mates")!.Position.Y;
    }

    /// <summary>The run goes on with that one.</summary>
    [Fact]
    public void Who_is_down_waits_for_a_partner_who_gets_up_by_himself()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var (host, guest) = (GameSession.I!.players[0], GameSession.I.players[1]);
        // Given before the blow, so that the guest still has a way to get up when both are down.
        guest.Object.Get<PlayerEquipment>()!.ServerGrantSelfRevive();
        // The guest falls first, so when the host goes down his partner is already lying there and
        // only the self-revive keeps hope alive.
        foreach (var player in (PlayerCombat[])[guest, host]) player.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(1f);
        Assert.StartsWith("Keep shooting", Said("Sub", below: "DownOverlay"));
        // The same line differs by side: the host has someone to wait for, while the guest is the
        // one who can get up.
        Assert.StartsWith("Hold on", partner.Get(static () => Said("Sub", below: "DownOverlay")));
    }

    [Fact]
    public void Companions_have_cards_where_they_are_wanted()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Grenadier];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        // The cards are not there by default; they appear once the component is added to the HUD.
        Assert.Empty(Cards());
        PlayerHud.Local!.Object.Add<CompanionCards>();
        Loop.StepFor(0.2f);
        Assert.Equal(2, Cards().Length);
        CompanionAI.All[1].Health.Kill(default);
        Loop.StepFor(0.2f);
        // The cards stand in the order of CompanionAI.All, so the second one tells of the
        // companion just killed.
        Assert.Equal("OUT UNTIL NEXT WAVE", Cards()[1]);

        static string[] Cards() => [.. Scenes.FindAll<UiText>().Where(static text => text.Object.Name == "Status" && text.Object.Transform.Parent!.Object.Name == "PartnerCard").Select(static text => text.Text)];
    }

    /// <summary>
    /// Wave 100 is the last: who dies in wave 99 is back for the next, but in wave 100 there is
    /// none to promise.
    /// </summary>
    [Theory]
    [InlineData(99, "OUT UNTIL NEXT WAVE")]
    [InlineData(100, "OUT")]
    public void The_card_of_a_partner_who_has_died_promises_no_wave_behind_the_last(int wave, string said)
    {
        HudPrefs.SetMode(HudMode.Full);
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.StartWave(wave);
        // The host has to stay alive, or the run could end before the card is read.
        GameSession.I!.players[0].health!.Invulnerable.Hold(this);
        GameSession.I.players[1].health!.Kill(default);
        Partner.Play(0.5f);
        Assert.Equal(said, Said("Status", below: "PartnerCard"));
    }

    [Fact]
    public void The_card_of_a_partner_who_pauses_says_so()
    {
        HudPrefs.SetMode(HudMode.Full);
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1.5f);
        Assert.StartsWith("IN THE FIGHT", Said("Status", below: "PartnerCard"));
        // The pause is made on the partner's side, so the host's card changes only after the news
        // has come across.
        partner.Do(static () => GameSession.I!.SetPaused(true));
        Partner.Play(1f);
        Assert.StartsWith("PAUSED", Said("Status", below: "PartnerCard"));
    }

    /// <summary>The match goes on behind the menu, and with it the danger.</summary>
    [Fact]
    public void A_menu_over_a_live_match_leaves_health_and_rounds_in_sight()
    {
        using var partner = Coop.Match("Zirodidez");
        GameSession.I!.SetPaused(true);
        Partner.Play(0.2f);
        // What a player needs to survive stays on, while the banner and the radar make way for the
        // menu.
        Assert.Equal((true, true, false, false), (IsSeen("Vitals"), IsSeen("Ammo"), IsSeen("Banner"), IsSeen("Radar")));
        // Being enabled is not enough: the HUD must also be drawn above the canvas that holds the
        // room code, or the menu would cover it.
        Assert.True(PlayerHud.Local!.CanvasRoot.Canvas!.Order > Element("RoomCode").Canvas!.Root.Order);
        GameSession.I.SetPaused(false);
        Partner.Play(0.2f);
        Assert.Equal((true, true), (IsSeen("Banner"), IsSeen("Radar")));
    }

    /// <summary>
    /// Full mode writes the callsign as it is. Clean mode cuts a long one to seven capitals and an
    /// ellipsis, and a companion's to its first letter and number, so "Brant 2" becomes "B2". A
    /// revival outranks a pause, as the third row shows with away set, and in Clean mode it drops
    /// the name. With None, the distance is left out.
    /// </summary>
    [Theory]
    [InlineData(HudMode.Full, MarkerText.Name, "grenadier one", 20, false, "grenadier one")]
    [InlineData(HudMode.Full, MarkerText.NameDistance, "Ash", 30, false, "Ash  30m")]
    [InlineData(HudMode.Full, MarkerText.Revive, "Ash", 12, true, "REVIVE Ash  12m")]
    [InlineData(HudMode.Clean, MarkerText.Distance, "grenadier one", 30, false, "GRENADI…  30m")]
    [InlineData(HudMode.Clean, MarkerText.None, "", 10, false, "ALLY")]
    [InlineData(HudMode.Minimal, MarkerText.None, "Ash", 10, true, "PAUSED")]
    [InlineData(HudMode.Clean, MarkerText.Revive, "Ash", 12, false, "REVIVE  12m")]
    [InlineData(HudMode.Clean, MarkerText.Distance, "Brant", 30, false, "B  30m", true)]
    [InlineData(HudMode.Clean, MarkerText.Distance, "Brant 2", 30, false, "B2  30m", true)]
    public void A_mark_says_what_matters_now(HudMode mode, MarkerText kind, string callsign, int metres, bool away, string said, bool companion = false) =>
        Assert.Equal(said, Loc.T(TeamHud.MarkText(kind, mode, callsign, metres, away, companion: companion)));

    /// <summary>Many callsigns are also words of the game. Who has chosen none is called by a word of the reader's language.</summary>
    [Theory]
    [InlineData("MEDIC", "MEDIC")]
    [InlineData("", "НАПАРНИК")]
    public void A_partner_is_called_the_same_wherever_he_is_spoken_of(string callsign, string read)
    {
        // The callsign MEDIC must come through untranslated even in Russian, while the empty one
        // is replaced by a Russian word.
        Loc.Choice = "ru";
        // The callsign is set on the partner's side as he joins, so the host knows it only from
        // him.
        using var partner = Coop.Match("Zirodidez", () => GameSettings.SetCallsign(callsign));
        Coop.Uncover(partner);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        // With the companions gone, Chip0 and Marker0 can only stand for the partner.
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        Partner.Play(0.3f);
        Assert.Equal(read, Bare(Said("Label", below: "Chip0")));
        Assert.StartsWith(read, Said("Label", below: "Marker0"));

        var guest = GameSession.I!.players[1];
        guest.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        // The prompt to revive needs the host close by, so he is put one metre from the fallen
        // guest.
        PlayerCombat.Local!.motor!.Teleport(guest.Transform.Position + Vector3.UnitX, 0f);
        Partner.Play(0.5f);
        Assert.StartsWith(read + "  ", Bare(Said("Label", below: "Chip0")));
        Assert.Equal($"Поднять: {read}", Said("Prompt"));

        GameSession.I.SetPaused(true);
        Partner.Play(0.7f);
        Assert.Contains(Scenes.FindAll<UiText>(), text => text.Text.StartsWith($"УБИЙСТВА: {read}", StringComparison.Ordinal));
        Assert.Empty(Errors);

        // Strips the markup, so "<b>MEDIC</b>" compares as "MEDIC".
        static string Bare(string text) => System.Text.RegularExpressions.Regex.Replace(text, "<[^>]+>", "");
    }

    [Fact]
    public void Marks_never_cover_one_another()
    {
        var (player, marks) = MarkTrial();
        var eye = player.rig!.AimOrigin;
        marks.Begin();
        marks.Add(eye + new Vector3(-1f, 12f, 12f), Color.White, "REY  15m");
        // Two side by side in the picture, three beyond its left rim, one behind.
        foreach (var (yaw, away) in ((float, float)[])[(2f, 19f), (2.6f, 25f), (-80f, 19f), (-82f, 25f), (-84f, 40f), (180f, 12f)])
            marks.Add(eye + Look.Yaw(yaw).Forward() * away, Color.White, $"ROOK  ·  FOLLOWING  {away}m");
        // And one where the radar is.
        var (cam, plate) = (player.rig.cam!, Element("Radar"));
        // Turns the radar's middle from pixels into a slope of view. Dividing by the screen and
        // doubling gives -1 to 1 from rim to rim, so a quarter of the width becomes -0.5; the
        // tangent of half the field of view scales that to the camera's angle.
        var at = (2f * plate.ToScreen(plate.Size * 0.5f) / new Vector2(Screen.Width, Screen.Height) - Vector2.One) * MathF.Tan(0.5f * cam.FieldOfView * Maths.DegreesToRadians);
        // The slope times 12 is a point 12 m deep that the camera sees just where the radar is
        // drawn. The aspect widens x only, as the field of view is the vertical one.
        marks.Add(cam.Transform.TransformPoint(12f * new Vector3(at.X * cam.Aspect, at.Y, 1f)), Color.White, "WREN");
        marks.End();
        Loop.StepFor(0.02f);
        var labels = OfTrial<UiText>("Label");
        // One above, six in the loop and one at the radar: no mark may be dropped for want of
        // room.
        Assert.Equal(8, labels.Length);
        var (radar, wren) = (Element("Radar").CanvasBounds(), Box(labels[^1]));
        // The last label is taken for WREN, which was added last; adding another mark after it
        // would break this check.
        var half = radar.Size * 0.5f;
        Assert.False(wren.Overlaps(new HudBox(radar.Center.X - half.X, radar.Center.Y - half.Y, radar.Center.X + half.X, radar.Center.Y + half.Y), 0f));
        // Nor are they cut off at the rim.
        var picture = PlayerHud.Local!.Root.CanvasBounds();
        Assert.All(labels, label => Assert.InRange(Box(label).x0, picture.Center.X - picture.Size.X * 0.5f, picture.Center.X));
        // Each pair is compared, and a failure names both texts.
        foreach (var one in labels)
            foreach (var other in labels)
                if (one != other) Assert.False(Box(one).Overlaps(Box(other), 0f), $"{one.Text} and {other.Text}");
        var arrows = OfTrial<UiImage>("Arrow").Where(static image => image.Enabled).ToArray();
        // Arrows belong to marks out of view: the three beyond the left rim, the one behind and
        // the first, which is 45 degrees up. The two ahead and the one at the radar have none.
        Assert.Equal(5, arrows.Length);
        // A square of 16 units around the arrow's middle stands for the arrow and must be free of
        // labels.
        foreach (var arrow in arrows.Select(static one => one.Rect.CanvasBounds().Center))
            Assert.DoesNotContain(labels, label => Box(label).Overlaps(new HudBox(arrow.X - 8f, arrow.Y - 8f, arrow.X + 8f, arrow.Y + 8f), 0f));

        // Measures the letters, not the rect, which may be wider than its text. The height is
        // taken as 18 units.
        static HudBox Box(UiText text)
        {
            var (middle, half) = (text.Rect.CanvasBounds().Center, text.PreferredWidth * 0.5f);
            return new HudBox(middle.X - half, middle.Y - 9f, middle.X + half, middle.Y + 9f);
        }
    }

    [Theory]
    [InlineData("tablet")]
    [InlineData("small")]
    public void Marks_at_the_rim_keep_off_buttons_on_the_glass(string device)
    {
        // Set before MarkTrial loads the scene, so that the HUD is built for this device from the
        // start.
        Device.Profile = DeviceProfile.Simulated[device];
        var (player, marks) = MarkTrial();
        marks.Begin();
        // Four marks crowd to the right and one to the left, too far aside to be in view, so they
        // are pushed to the rim where the buttons are.
        foreach (var yaw in (float[])[75f, 95f, 115f, 140f, -100f]) marks.Add(player.rig!.AimOrigin + Look.Yaw(yaw).Forward() * 9f, Color.White, "ROOK  9m");
        marks.End();
        var diamonds = OfTrial<UiImage>("Diamond");
        Assert.Equal(5, diamonds.Length);
        // Keys without a button on this device give null and are skipped. The others count as
        // circles: a diamond's middle must be more than half the button's width from its centre,
        // both in screen pixels.
        foreach (var key in Enum.GetValues<TouchKey>())
            if (player.Object.Get<TouchControls>()!.ButtonRectPx(key) is { } button)
                Assert.All(diamonds, diamond => Assert.True(Vector2.Distance(diamond.Rect.ToScreen(diamond.Rect.Size * 0.5f), button.Center) > 0.5f * button.Width, $"{key}"));
    }

    [Fact]
    public void Marks_of_the_fallen_are_seen_whole()
    {
        var (player, marks) = MarkTrial();
        // The first two lie at about 98 and 96 degrees to the right, so they want nearly the same
        // place at the rim and have to make room for each other with their larger icons.
        marks.Begin();
        // Two behind and one above.
        foreach (var way in (Vector3[])[new(7f, 0f, -1f), new(9f, 0f, -1f), new(1f, 12f, 12f)])
            marks.Add(player.rig!.AimOrigin + way, Color.White, "REVIVE  7m", scale: 1.3f, icon: HudIcons.Get(HudIcons.ItemRevive));
        marks.End();
        Loop.StepFor(0.02f);
        var (icons, diamonds, picture) = (Parts("Icon"), Parts("Diamond"), Box(PlayerHud.Local!.Root));
        Assert.Equal(3, icons.Length);
        Assert.All(icons, icon => Assert.True(icon.Inside(picture), $"{icon}"));
        // Each icon is held against the diamonds of all three marks, its own included.
        Assert.All(icons, icon => Assert.DoesNotContain(diamonds, diamond => diamond.Overlaps(icon, 0f)));

        static HudBox[] Parts(string name) => [.. OfTrial<UiImage>(name).Select(static image => Box(image.Rect))];

        static HudBox Box(UiRect rect)
        {
            var (middle, half) = (rect.CanvasBounds().Center, rect.CanvasBounds().Size * 0.5f);
            return new HudBox(middle.X - half.X, middle.Y - half.Y, middle.X + half.X, middle.Y + half.Y);
        }
    }

    [Fact]
    public void No_mark_stands_on_what_a_fallen_player_is_told()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.ApplyDamage(new DamageInfo { amount = 2_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.3f);
        Assert.True(player.Object.Get<Downable>()!.IsDowned);
        var (marks, eye, words) = (new WorldMarkers(PlayerHud.Local!.Root, "Trial"), player.rig!.cam!, Element("Sub").CanvasBounds());
        marks.Begin();
        // Aims the mark at 168/540, about 0.31 of the way from the middle of the picture to its
        // upper rim, level with the words the fallen player reads.
        marks.Add(eye.Transform.TransformPoint(12f * new Vector3(0f, 168f / 540f * MathF.Tan(0.5f * eye.FieldOfView * Maths.DegreesToRadians), 1f)), Color.White, "WREN");
        marks.End();
        var diamond = Assert.Single(OfTrial<UiImage>("Diamond")).Rect.CanvasBounds();
        // The mark must have been moved: its middle has to be more than 30 units above or below
        // that of the words.
        Assert.True(Math.Abs(diamond.Center.Y - words.Center.Y) > 30f, $"{diamond.Center}, {words.Center}");
    }

    [Fact]
    public void A_mark_keeps_its_letters_while_a_blow_throws_up_the_view()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var (marks, eye) = (new WorldMarkers(PlayerHud.Local!.Root, "Trial"), PlayerCombat.Local!.rig!.cam!);
        // Worked out before the camera is turned, at 0.7 of the way up to the rim; the 15 degrees
        // below then shift it in the picture, as a blow would.
        var place = eye.Transform.TransformPoint(12f * new Vector3(0.3f, 0.7f * MathF.Tan(0.5f * eye.FieldOfView * Maths.DegreesToRadians), 1f));
        eye.Transform.LocalRotation *= Look.Euler(15f, 0f);
        marks.Begin();
        marks.Add(place, Color.White, "W");
        marks.End();
        var letters = Assert.Single(OfTrial<UiText>("Label"));
        // The upper edge of the letters may pass that of the picture by one unit at most.
        Assert.InRange(letters.Rect.CanvasBounds().Top, 0f, PlayerHud.Local.Root!.CanvasBounds().Top + 1f);
    }

    /// <summary>At the left rim, all above the middle is often taken.</summary>
    [Fact]
    public void Marks_that_make_room_stay_in_the_picture()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var (hud, half) = (PlayerHud.Local!.Root!, PlayerHud.Local.Root!.Size * 0.5f);
        MarkRoom.Open(hud);
        // Takes a strip 300 units wide at the left rim, from 60 below the middle up to the top.
        // The mark lies inside it, with its upper edge at -10.
        MarkRoom.Take(new HudBox(-half.X, -60f, -half.X + 300f, half.Y));
        var mark = new HudBox(-half.X + 40f, -50f, -half.X + 90f, -10f);
        // There is no room above within the picture, so the mark has to go down by at least 50,
        // until its upper edge is at -60. A shift upwards would clear the strip but leave the
        // picture.
        Assert.True(mark.Moved(0f, MarkRoom.Shift(mark)).Inside(new HudBox(-half.X, -half.Y, half.X, half.Y)));
    }

    [Fact]
    public void Marks_keep_off_the_small_bars_of_several_bosses()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var (hud, place) = (PlayerHud.Local!.Root!, PlayerCombat.Local!.Transform.Position);
        // Two bosses at once, as the small bars are for several of them.
        foreach (var aside in (float[])[10f, 13f]) EnemyPool.Spawn(EnemyRole.MercenaryCaptain, place + new Vector3(aside, 0f, 0f));
        Loop.StepFor(2f);
        var bar = Element("Small1");
        // Guards the check below: a hidden bar would have no claim to its place.
        Assert.True(bar.Object.Active);
        MarkRoom.Open(hud);
        // MarkRoom counts from the middle of the HUD, the bar from its corner. In a HUD of 1920 by
        // 1080, a corner at (100, 900) becomes (-860, 360).
        var corner = hud.From(bar, Vector2.Zero) - hud.Size * 0.5f;
        // Nothing is taken by hand here, so the place is refused only if the HUD itself has
        // claimed it for the bar.
        Assert.False(MarkRoom.IsFree(new HudBox(corner.X, corner.Y, corner.X + bar.Size.X, corner.Y + bar.Size.Y)));
    }

    /// <summary>Marks of its own, for a player who looks straight north.</summary>
    private static (PlayerCombat Player, WorldMarkers Marks) MarkTrial()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // The tests place marks by yaw from north, so the look is fixed first and the camera gets
        // 0.1 s to follow.
        PlayerCombat.Local!.motor!.SetLook(0f, 0f);
        Loop.StepFor(0.1f);
        return (PlayerCombat.Local, new WorldMarkers(PlayerHud.Local!.Root, "Trial"));
    }

    /// <summary>
    /// Finds parts by their own name and that of the object two levels up, which keeps the trial's
    /// marks apart from those the HUD draws under Mates.
    /// </summary>
    private static T[] OfTrial<T>(string name) where T : Component => [.. Scenes.FindAll<T>().Where(part => part.Object.Name == name && part.Object.Transform.Parent!.Parent!.Object.Name == "Trial")];

    /// <summary>
    /// Takes the first of that name and throws if there is none, so a missing element fails the
    /// test at once.
    /// </summary>
    private static UiRect Element(string name) => Scenes.FindAll<UiRect>().First(element => element.Object.Name == name);

    /// <summary>
    /// Asks whether the canvas is enabled, not whether the object is active: the HUD hides its
    /// parts by canvas.
    /// </summary>
    private static bool IsSeen(string name) => Element(name).Canvas!.Enabled;

    /// <summary>
    /// Names such as Label and Sub occur in several places; below narrows the search to texts whose
    /// direct parent has that name, as with Label in Chip0 and in Marker0.
    /// </summary>
    private static string Said(string name, string? below = null) =>
        Scenes.FindAll<UiText>().First(text => text.Object.Name == name && (below is null || text.Object.Transform.Parent!.Object.Name == below)).Text;
}

/*
 * Exercises the support that players carry and call: air strikes, care packages, guided missiles,
 * and the stations that sell them. A typical test enters the street, puts a support into the slot
 * with TryGiveSupport, uses it with key 4, steps the loop, and reads the outcome from the
 * equipment, the scene or the HUD. Crate tests often skip the call and create a package directly,
 * or ask the drop rules alone. The last two tests run a host and a partner, where stock, calls and
 * results have to agree across both games.
 */
namespace Quellor.Game.Tests;

/// <summary>What players call from the sky.</summary>
public sealed class SupportTests : GameTest
{
    private const float Yaw = PortStreet.Yaw;

    private static readonly Vector3 Street = PortStreet.Place;

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    /// <summary>
    /// Ahead and Right come from the fixed yaw of the street and not from the player's look, so
    /// they stay the same when he turns.
    /// </summary>
    private static Vector3 Ahead => Look.Yaw(Yaw).Forward();

    private static Vector3 Right => Look.Yaw(Yaw).Right();

    /// <summary>
    /// Gives a target that stands still. The short step comes before the AI is switched off, so
    /// that the soldier has begun to live; his health goes on working, and he can be killed.
    /// </summary>
    private static EnemyAI Soldier(Vector3 at)
    {
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, at);
        Loop.StepFor(0.05f);
        enemy.Enabled = false;
        return enemy;
    }

    /// <summary>Turned by a press, the run goes across the view; without one, along it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_strike_runs_through_the_smoke_the_way_it_was_turned(bool turned)
    {
        PortStreet.Enter();
        var blasts = new List<Vector3>();
        // Blasts are listed in the order in which they go off, so the first and the last give the
        // two ends of the run.
        Explosions.Exploded.ListenAlways(blast => blasts.Add(blast.At));
        Gear.TryGiveSupport(SupportKind.AirStrike);
        // The key stays down, which keeps the marker in the hand. The turn, the refused second
        // support and the foretold place all belong to this time; ReleaseAll then throws.
        InputDevices.Feed("key/4", 1f);
        Loop.StepFor(0.4f);
        if (turned) Press("key/r");
        Assert.False(Gear.TryGiveSupport(SupportKind.CarePackage), "the marker is still in the hand");
        var smoke = Gear.Foretold!.Value;
        InputDevices.ReleaseAll();
        Loop.StepFor(7f);
        Assert.Equal(6, blasts.Count);
        var run = blasts[^1] - blasts[0];
        Assert.InRange(run.Flat().Length(), 15.9f, 16.1f);
        // The run may go either way along its line, hence the absolute value. 0.99 allows for
        // about eight degrees. Its middle, between first and last blast, has to lie within a metre
        // of the foretold smoke.
        Assert.InRange(Math.Abs(Vector3.Dot(run.Flat().Direction(), turned ? Right : Ahead)), 0.99f, 1f);
        Assert.InRange(((blasts[0] + blasts[^1]) * 0.5f - smoke).Flat().Length(), 0f, 1f);
        // The slot is free again, but the next air support has to wait for more than 100 seconds.
        Assert.Equal((false, true), (Gear.SupportSlotFull, Gear.AirSupportRearmLeft > 100f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(SupportKind.AirStrike, "AIR STRIKE INBOUND")]
    [InlineData(SupportKind.CarePackage, "CARE PACKAGE INBOUND")]
    public void Whoever_comes_from_a_shelf_is_not_told_that_help_comes_which_has_come(SupportKind kind, string news)
    {
        PortStreet.Enter();
        Gear.TryGiveSupport(kind);
        Press("key/4");
        // The HUD is held silent for the 12 seconds in which the support arrives. If the news were
        // merely put off, it would show after the release, so the toasts are watched for four more
        // seconds, and Until has to run out.
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(12f);
        PlayerHud.Silenced.Release(this);
        Assert.False(TrickYard.Until(() => Scenes.FindAll<UiText>().Any(text => text.Object.Name == "Toast" && text.Text.StartsWith(news, StringComparison.Ordinal)), 4f));
    }

    [Fact]
    public void A_crate_comes_down_is_opened_once_and_gives_what_there_is_room_for()
    {
        PortStreet.Enter();
        Gear.TryGiveSupport(SupportKind.CarePackage);
        Press("key/4");
        // Waits up to 400 frames, about 6.7 seconds, for the smoke to bring the crate. It stops at
        // the first one, so that the crate is still in the air for the checks that follow.
        for (var left = 400; left > 0 && CarePackage.Dropped.Count == 0; left--) Loop.StepFor(1f / 60f);
        var crate = CarePackage.Dropped.Single();
        var below = Soldier(crate.Transform.Position);
        Assert.False(crate.CanInteract(Player));
        Loop.StepFor(6.2f);
        Assert.True(crate.Landed);
        Assert.False(below.Health!.IsAlive, "it fell on somebody");
        // He stands 1.8 metres from the crate on the side from which its Forward leads to it, and
        // looks along that Forward, with a pitch of 35 degrees. Only what he has in focus answers
        // to the key, so focus is checked before the press.
        Player.motor!.Teleport(crate.Transform.Position - crate.Transform.Forward * 1.8f, Look.YawOf(crate.Transform.Forward));
        Player.motor.SetLook(Look.YawOf(crate.Transform.Forward), 35f);
        Loop.StepFor(0.3f);
        Assert.Same(crate, Player.FocusedInteractable);
        // Opening takes a held key; 1.8 seconds are enough. The crate is marked as opened first
        // and is gone a second later.
        Press("key/f", 1.8f);
        Assert.True(crate.Opened);
        Loop.StepFor(1f);
        Assert.False(crate.Exists());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(-1f)]
    public void The_chute_of_a_crate_sinks_to_the_side_without_a_wall(float side)
    {
        TrickYard.Enter();
        var land = new Vector3(20f, 0f, 20f);
        // The wall stands 1.5 metres to one side. With side = -1 it is at x 18.5 and the chute has
        // to end beyond 20: a positive difference times -1 is below zero, as the check wants. One
        // formula thus serves both rows.
        new SceneObject("Wall") { Transform = { Position = land + new Vector3(side * 1.5f, 2f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(0.3f, 4f, 8f));
        var crate = CarePackage.Create(1, new CareDropSpot.Spot(land, Vector3.UnitZ), CareContent.Armor, 0, Gear, CarePackage.LandsAfter);
        Loop.StepFor(2.4f);
        Assert.True((crate.Transform.FindDeep(SupportArt.Parachute)!.Object.Get<MeshRenderer>()!.Bounds.Center.X - land.X) * side < 0f);
    }

    [Fact]
    public void A_crate_of_armor_waits_for_somebody_who_has_use_for_it()
    {
        PortStreet.Enter();
        // Given LandsAfter as its last argument, the crate is down from the start: it can be
        // opened below without a step of the loop, which a crate in the air refuses.
        var crate = CarePackage.Create(1, new CareDropSpot.Spot(Player.Transform.Position + Ahead * 3f, Ahead), CareContent.Armor, 0, Gear, CarePackage.LandsAfter);
        // Armor is filled to the cap, so the crate has nothing to give and says why. Once the
        // armor is gone, the same crate opens for the same player.
        Player.health!.AddArmor(EquipmentStation.ArmorCap, EquipmentStation.ArmorCap);
        Assert.Equal((false, "Care package: Body armor +150  - Armor full"), (crate.CanInteract(Player), crate.Prompt(Player)));
        Player.health.LoseArmor();
        Assert.True(crate.CanInteract(Player));
    }

    [Fact]
    public void Whoever_cant_have_the_charges_of_a_crate_yet_isnt_told_that_he_has_enough()
    {
        PortStreet.Enter();
        // A fresh profile is below rank 3, so the C4 turns into three flashbangs. The reason in
        // brackets has to be the missing rank, not a full pocket.
        var crate = CarePackage.Create(1, new CareDropSpot.Spot(Player.Transform.Position + Ahead * 3f, Ahead), CareContent.C4, 0, Gear, CarePackage.LandsAfter);
        Assert.Equal("Open care package: 3 Flashbangs  (C4 unlocks at rank 3)", crate.Prompt(Player));
    }

    /// <summary>He would leave a crate to nobody for two mines that he can't take.</summary>
    [Theory]
    [InlineData(CareContent.Claymores, 3, 4, "Open care package: 1 Frag Grenade  (CLAYMORES x3 full)")]
    [InlineData(CareContent.Munitions, 4, 1, "Open care package: 2 Claymores")]
    [InlineData(CareContent.Munitions, 3, 3, "Open care package: Munitions (+2 frags, +2 claymores)")]
    public void A_crate_of_grenades_and_mines_promises_only_the_kind_that_there_is_room_for(CareContent content, int frags, int claymores, string prompt)
    {
        // The experience is added first, so that a missing rank isn't the reason for what the
        // prompts leave out. What counts here is room: four of a kind is full, so 3 frags leave
        // room for one, and 4 claymores for none. With some room for both, the prompt names the
        // whole crate.
        Profile.AddXP(Profile.XpForRank(3));
        PortStreet.Enter();
        Gear.SetStartKit(frags, 0, claymores);
        var crate = CarePackage.Create(1, new CareDropSpot.Spot(Player.Transform.Position + Ahead * 3f, Ahead), content, 0, Gear, CarePackage.LandsAfter);
        Assert.Equal(prompt, crate.Prompt(Player));
    }

    [Fact]
    public void An_ammo_box_fills_the_guns_of_companions_too()
    {
        PortStreet.Enter();
        var friend = CompanionAI.Spawn(CompanionKind.Wren, 0, Player, Street + Right * 2f);
        while (!CarePackage.Dropped.Any(static crate => crate.Content == CareContent.SquadAmmo)) PlayerEquipment.ServerSupplyEverybody();
        Loop.StepFor(6.2f);
        // The gun is emptied just before the crate is applied, so that a full one can come from
        // nothing else. ServerApply is called directly, without a walk to the crate or a held key.
        friend.Current!.SetAmmo(0, 0);
        CarePackage.Dropped.First(static crate => crate.Content == CareContent.SquadAmmo).ServerApply(Player);
        Assert.Equal(1f, friend.Current.AmmoFraction);
    }

    [Fact]
    public void Crates_that_fall_at_once_lie_beside_one_another()
    {
        PortStreet.Enter();
        for (var i = 0; i < 6; i++) PlayerEquipment.ServerSupplyEverybody();
        Vector3[] places = [.. CarePackage.Dropped.Select(static crate => crate.Transform.Position)];
        // Compares each pair once, as every place looks just at those after it. The smallest
        // distance decides: at 1.8 metres or more, no two crates lie in one another.
        Assert.InRange(places.SelectMany((one, i) => places[(i + 1)..].Select(other => Maths.FlatDistance(one, other))).Min(), 1.8f, 45f);
    }

    [Fact]
    public void No_crate_falls_through_a_helicopter_that_lets_soldiers_down()
    {
        PortStreet.Enter();
        var taken = Land();
        // The helicopter is put where a crate would have come down. Twelve searches with the same
        // arguments then have to keep more than 14 metres away, as one lucky find would prove
        // little.
        RopeTransport.Create(1, taken, Vector3.UnitZ);
        Assert.All(Enumerable.Range(0, 12), _ => Assert.True(Maths.FlatDistance(Land(), taken) > 14f));

        static Vector3 Land() => CareDropSpot.Find(Street, Street, Vector3.UnitZ).Ground;
    }

    [Fact]
    public void A_crate_comes_down_near_its_caller_though_the_smoke_lies_far_off()
    {
        PortStreet.Enter();
        Assert.True(CareDropPoints.TryGet(Scenes.Active.Name, out var points));
        // Takes as callers just those points with at least four others between 6 and 25 metres
        // away, so that a near place exists to be found. The smoke then goes to the farthest point
        // within 44 metres, and the crate has to stay within 30 metres of the caller all the same.
        foreach (var caller in points.Where(caller => points.Count(point => Maths.FlatDistance(point, caller) is > 6f and < 25f) > 3))
        {
            var smoke = points.Where(point => Maths.FlatDistance(point, caller) < 44f).MaxBy(point => Maths.FlatDistance(point, caller));
            // On a roof, too.
            foreach (var up in (ReadOnlySpan<float>)[0f, 4f]) Assert.InRange(Maths.FlatDistance(CareDropSpot.Find(smoke, caller + Vector3.UnitY * up, Vector3.UnitZ).Ground, caller), 6f, 30f);
        }
    }

    [Fact]
    public void Whoever_has_room_for_nothing_gets_ammunition()
    {
        // The function tells what there is room for. C4 gives way to flashbangs, which fit;
        // rockets fall through to squad ammunition when nothing fits; cash stays cash, though the
        // function refuses it.
        Assert.Equal(CareContent.Flashbangs, CareDropRules.Resolve(CareContent.C4, static content => content is CareContent.Flashbangs or CareContent.Munitions));
        Assert.Equal(CareContent.SquadAmmo, CareDropRules.Resolve(CareContent.Rockets, static _ => false));
        Assert.Equal(CareContent.Cash, CareDropRules.Resolve(CareContent.Cash, static _ => false));
        CareContent? last = null;
        for (var i = 0; i < 500; i++)
        {
            // The last argument runs from 0 to 0.99 in steps of a hundredth, five times over, so
            // the whole range of the roll is covered. Handing in the last result must keep it from
            // coming twice in a row.
            var rolled = CareDropRules.Roll(CareDropRules.MarkerTable, last, i % 100 / 100f);
            Assert.NotEqual(last, rolled);
            last = rolled;
        }

        Assert.Equal([600, 900, 1_600], new[] { 1, 13, 60 }.Select(CareDropRules.CashFor));
    }

    /// <summary>
    /// Munitions hold two frags and two claymores, and four of a kind is the limit. With 3 and 2
    /// carried, one frag and two claymores fit, and the toast names just these; a kind that was
    /// full is left out of it.
    /// </summary>
    [Theory]
    [InlineData(3, 4, "CARE PACKAGE: 1 Frag Grenade")]
    [InlineData(4, 2, "CARE PACKAGE: 2 Claymores")]
    [InlineData(3, 2, "CARE PACKAGE: 1 Frag Grenade + 2 Claymores")]
    public void Whoever_has_room_for_a_part_reads_what_he_has_got(int frags, int claymores, string told)
    {
        PortStreet.Enter();
        Gear.SetStartKit(frags, 0, claymores);
        Gear.ReceiveCare(CareContent.Munitions, 0);
        Assert.Equal((4, 4), (Gear.Frags, Gear.Claymores));
        Assert.True(TrickYard.Until(() => Scenes.FindAll<UiText>().Any(text => text.Object.Name == "Toast" && text.Text == told), 8f));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_missile_strikes_where_it_is_steered_and_gives_the_eyes_back(bool withPad)
    {
        PortStreet.Enter();
        var pad = Gamepad.Connect("Pad");
        // His own camera is kept to compare with afterwards. The soldiers stand about 2.2 metres
        // apart and the missile is steered at the first, so its blast has to reach the second as
        // well.
        var (own, targets) = (Camera.Main, new[] { Soldier(Street + Ahead * 12f - Right * 5f), Soldier(Street + Ahead * 14f - Right * 4f) });
        // It is steered by what is seen, and through a glass roof one sees.
        if (withPad) new SceneObject("DX_Glass roof") { Layer = GameLayers.Destructible, Transform = { Position = targets[0].Transform.Position + Vector3.UnitY * 9f } }.Add<BoxCollider>(static glass => glass.Size = new Vector3(40f, 0.1f, 40f));
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Assert.True(Gear.FlyingMissile);
        Assert.NotSame(own, Camera.Main);
        // From up there he sees more of himself than his shadow.
        var body = Player.Object.Get<PlayerBody>()!;
        Assert.True(body.SeenFromOutside);
        // The mouse button is pressed during the flight, and his gun must not fire from it. The
        // magazine is counted before and after.
        var rounds = Player.Current!.Mag;
        var aim = targets[0].Transform.Position;
        // Ends when the missile is gone, or after 900 frames, which are 15 seconds.
        for (var left = 900; left > 0 && Scenes.FindFirst<GuidedMissileView>() is { } missile; left--)
        {
            // What a player does: he turns until the target is in the middle.
            var seen = Camera.Main!.WorldToViewport(aim);
            var off = new Vector2(seen.X - 0.5f, seen.Y - 0.5f);
            // The stick is full over once the target is an eighth of the picture off the middle,
            // since 0.125 times 8 is 1. The mouse moves in proportion: 0.1 off gives 20.
            if (withPad) pad.Feed("rightStick", Vector2.Clamp(off * 8f, -Vector2.One, Vector2.One));
            else Mouse.FeedMove(default, off * 200f);
            // 780 left means 120 frames flown, so the button goes down after two seconds and stays
            // down until ReleaseAll.
            if (left == 780) InputDevices.Feed("mouse/leftButton", 1f);
            Loop.Step(1f / 60f);
        }

        InputDevices.ReleaseAll();
        Assert.All(targets, static target => Assert.False(target.Health!.IsAlive));
        Assert.Equal(rounds, Player.Current.Mag);
        Loop.StepFor(1f);
        Assert.False(Gear.FlyingMissile || body.SeenFromOutside);
        Assert.Same(own, Camera.Main);
        Assert.Empty(Errors);
    }

    /// <summary>Slow as it is at first, it would else pass through a gunship that comes towards it.</summary>
    [Fact]
    public void The_missile_goes_off_at_whatever_flies_into_it()
    {
        PortStreet.Enter();
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Loop.StepFor(0.5f);
        var flight = Gear.ServerMissile(Scenes.FindFirst<GuidedMissileView>()!.MissileId)!.Value;
        // The box is put around the missile's place on the host, so the missile is inside it at
        // once. A hit has to be noticed there too, not just on a surface ahead.
        new SceneObject("Gunship") { Layer = GameLayers.Enemy, Transform = { Position = flight.Position } }.Add<BoxCollider>(static hull => hull.Size = new Vector3(3f));
        Loop.StepFor(0.1f);
        Assert.Null(Scenes.FindFirst<GuidedMissileView>());
    }

    [Fact]
    public void A_missile_that_has_struck_leaves_its_smoke_in_the_air()
    {
        var missile = GuidedMissileView.Create(1, new Vector3(0f, 80f, 0f), MissileFlight.Dive(Vector3.UnitZ), hidden: false, host: null);
        Loop.StepFor(0.5f);
        missile.Strike();
        Loop.StepFor(0.1f);
        Assert.Null(Scenes.FindFirst<GuidedMissileView>());
        // The view is gone but its trail stays as an object of its own, and fades within the next
        // 2.5 seconds. Were it removed with the missile, the smoke would vanish in one frame.
        Assert.Single(Scenes.FindAll<Trail>());
        Loop.StepFor(2.5f);
        Assert.Empty(Scenes.FindAll<Trail>());
    }

    [Theory]
    [InlineData(false, 21f)]
    [InlineData(true, 6f)]
    public void A_missile_that_dives_steeply_turns_aside_no_slower(bool boosts, float degrees)
    {
        var way = MissileFlight.Dive(new Vector3(0f, -2f, 1f));
        // Turning by 80 degrees about the vertical moves a steep direction by a smaller angle in
        // space, so the test measures the angle between the directions themselves. Thirty steps
        // are half a second: 21 degrees mean 42 a second, and 6 mean 12 with boost. A tenth either
        // way is allowed.
        var flight = new MissileFlight(Vector3.Zero, way) { Boosts = boosts, Wanted = Vector3.Transform(way, Look.Yaw(80f)) };
        for (var i = 0; i < 30; i++) flight.Step(1f / 60f);
        Assert.InRange(Look.Angle(way, flight.Direction), 0.9f * degrees, 1.1f * degrees);
    }

    /// <summary>The missile flies on without him.</summary>
    [Fact]
    public void Whoever_goes_down_while_he_steers_is_back_in_his_body_at_once()
    {
        PortStreet.Enter();
        var own = Camera.Main;
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Loop.StepFor(1f);
        Player.health!.ApplyDamage(new DamageInfo { amount = 5_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.1f);
        // Steering and the cover over the HUD end at once, while the missile is still in the
        // scene. It has to find its own end within the nine seconds below.
        Assert.Equal((false, false, true), (Gear.FlyingMissile, PlayerHud.Covered.Value, Scenes.FindFirst<GuidedMissileView>() is not null));
        Assert.Same(own, Camera.Main);
        Loop.StepFor(9f);
        Assert.Null(Scenes.FindFirst<GuidedMissileView>());
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Assert.True(Gear.FlyingMissile);
        // Leaving the level in mid-flight is another way out of steering. The cover is static and
        // outlives the scene, so it has to be given back here too.
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        Assert.False(PlayerHud.Covered);
        Assert.Empty(Errors);
    }

    /// <summary>A dog wants an answer from his hands, and a film the whole picture.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_needed_elsewhere_no_longer_steers(bool film)
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Assert.True(Gear.FlyingMissile);
        // Two ways to be called away: a film begins, or a hound pins him. Both have to end the
        // steering, uncover the HUD and take the missile's canvas away within a tenth of a second.
        if (film) CinematicDirector.I!.CutBegin(Player);
        else Player.BeginPin(Soldier(Player.Transform.Position + Ahead * 2f), HoundAttack.PinWindow);
        Loop.StepFor(0.1f);
        Assert.Equal((false, false, false), (Gear.FlyingMissile, PlayerHud.Covered.Value, Scenes.FindAll<Canvas>().Any(static canvas => canvas.Object.Name == "MissileFeed")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_match_that_pauses_holds_the_missile_too()
    {
        PortStreet.Enter();
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        Loop.StepFor(0.5f);
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.5f);
        Assert.True(GameSession.I!.IsPaused);
        var at = Camera.Main!.Transform.Position;
        // This movement comes during the pause. It must neither turn the missile now nor be saved
        // up for later: after the pause the view may be at most three degrees off the street's
        // direction.
        Mouse.FeedMove(default, new Vector2(900f, 0f));
        Loop.StepFor(3f);
        Assert.Equal(at, Camera.Main!.Transform.Position);
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.5f);
        Assert.Equal((false, true), (GameSession.I.IsPaused, Gear.FlyingMissile));
        Assert.InRange(Look.Angle(Camera.Main!.Transform.Forward.Flat(), Ahead), 0f, 3f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_armouries_sell_support_to_those_who_have_room_for_it()
    {
        // Rank 60 comes first, so that room and money decide what is sold, not rank.
        Profile.AddXP(Profile.XpForRank(60));
        PortStreet.Enter();
        var (net, wallet) = (Player.Object.Get<PlayerNet>()!, Player.wallet!);
        wallet.SetMoney(20_000);
        Buy(SupportKind.Sentry);
        // A sentry costs 2,500, a rocket launcher 1,250 and an air strike 1,600, which takes the
        // wallet from 20,000 to 17,500, 16,250 and 14,650. The refused second sentry in between
        // must cost nothing.
        Assert.Equal((1, 17_500, "Sentry gun already carried"), (Gear.Sentries, wallet.money, Offer(SupportKind.GrenadeSentry).Prompt(Player)));
        Buy(SupportKind.GrenadeSentry);
        Assert.Equal(17_500, wallet.money);
        Assert.Equal((MenuRowState.NotAvailable, "PLACE SENTRY FIRST"), (Quote(SupportKind.SentryArmor).state, Quote(SupportKind.SentryArmor).note));
        Buy(SupportKind.RocketLauncher);
        Assert.Equal((true, 16_250, MenuRowState.Owned, "SLOT HELD BY ROCKETS"), (Gear.HasRocketLauncher, wallet.money, Quote(SupportKind.RocketLauncher).state, Quote(SupportKind.RiotShield).note));
        Press("key/3");
        Assert.False(Gear.IsCarryingSentry, "his hands are full");
        Buy(SupportKind.AirStrike);
        Assert.Equal((SupportKind.AirStrike, 14_650), (Gear.HeldSupport, wallet.money));
        // Held support blocks the others, as there is one slot. Once the strike is called the slot
        // is free: a care package can be bought again, but the missile still waits for the
        // re-arming that the strike began.
        Assert.Equal((MenuRowState.Owned, MenuRowState.NotAvailable, "USE AIR STRIKE FIRST"), (Quote(SupportKind.AirStrike).state, Quote(SupportKind.CarePackage).state, Quote(SupportKind.CarePackage).note));
        Loop.StepFor(1f);
        Press("key/4");
        Loop.StepFor(1f);
        Assert.Equal((MenuRowState.NotAvailable, MenuRowState.Buyable), (Quote(SupportKind.GuidedMissile).state, Quote(SupportKind.CarePackage).state));
        Assert.StartsWith("RE-ARMING", Quote(SupportKind.GuidedMissile).note, StringComparison.Ordinal);

        // Single demands exactly one station of the kind in the level; none or two would fail the
        // test here.
        SupportStation Offer(SupportKind kind) => Interactable.All.OfType<SupportStation>().Single(station => station.kind == kind);
        MenuQuote Quote(SupportKind kind) => Offer(kind).GetMenuQuote(Player);
        void Buy(SupportKind kind) => net.RequestInteract(Offer(kind));
    }

    /// <summary>It has cost him a lot, and his own game already shows it on its way.</summary>
    [Fact]
    public void The_missile_of_a_guest_comes_though_he_falls_while_his_call_travels()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        Partner.Play(0.5f);
        var guest = GameSession.I!.players[1];
        // The host's record and the guest's own equipment are both stocked, since the guest calls
        // from his copy and the host decides by its own.
        guest.Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.GuidedMissile);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.TryGiveSupport(SupportKind.GuidedMissile));
        // The delay begins after the stocking. The key goes down, and 0.1 seconds later the guest
        // is struck down on the host while his call, 0.2 seconds long, is still under way. The
        // missile has to come, but he no longer steers it.
        partner.Spoil(delay: 0.2f);
        Partner.Play(0.5f);
        partner.Do(static () => InputDevices.Feed("key/4", 1f));
        Partner.Play(0.1f);
        guest.health!.LoseArmor();
        guest.health.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(0.6f);
        Assert.True(guest.health.IsDowned);
        Assert.Single(Scenes.FindAll<GuidedMissileView>());
        Assert.False(partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.FlyingMissile));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_partner_sees_the_crate_and_flies_his_own_missile()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        Partner.Play(0.5f);
        GameSession.I!.players[1].Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.GuidedMissile);
        partner.Do(static () =>
        {
            PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.TryGiveSupport(SupportKind.GuidedMissile);
            InputDevices.Feed("key/4", 1f);
        });
        Partner.Play(0.3f);
        partner.Do(InputDevices.ReleaseAll);
        Partner.Play(1f);
        // Place and state are read in the partner's game and compared with the host's view of the
        // same missile. The two metres leave room for what it flies while the news travels.
        var there = partner.Get(static () => (PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.FlyingMissile, Camera.Main!.Transform.Position));
        var here = Scenes.FindFirst<GuidedMissileView>()!.Transform.Position;
        Assert.True(there.FlyingMissile);
        Assert.InRange(Vector3.Distance(here, there.Position), 0f, 2f);
        Partner.Play(9f);
        Assert.False(partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.FlyingMissile));

        PlayerEquipment.ServerSupplyEverybody();
        Partner.Play(7f);
        // One supply gives two crates for two players, and both games have to show both of them
        // landed.
        Assert.Equal([2, 2], new[] { CarePackage.Dropped.Count(static crate => crate.Landed), partner.Get(static () => CarePackage.Dropped.Count(static crate => crate.Landed)) });

        // He opens one, and both hear of it. If he has no room for what is inside, his guns are filled instead, and the host lets them fire.
        var guest = GameSession.I!.players.Single(static player => player != Player);
        var (guns, pistol, tier) = (guest.Object.Get<PlayerNet>()!.Guns, GameAssets.I!.startingSidearm!, 1);
        // Fires the guest's pistol in the host's count until it refuses, so that the shot at the
        // end can succeed only if the crate has filled it.
        while (guns.Fire(pistol, ref tier)) { }
        guest.Object.Get<PlayerNet>()!.ServerTeleport(CarePackage.Dropped.First(static crate => crate.Content != CareContent.SquadAmmo).Transform.Position + Vector3.UnitX * 1.6f, 0f);
        Partner.Play(0.5f);
        // The partner looks for the crate nearest to his own player, as objects of the host's game
        // can't be handed over to his.
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerNet>()!.RequestInteract(CarePackage.Dropped.MinBy(static crate => Vector3.Distance(crate.Transform.Position, PlayerCombat.Local!.Transform.Position))!));
        var told = new HashSet<string>();
        // A toast gives way to the next, so the text is read every tenth of a second for 1.5
        // seconds and gathered in a set. The order and the moment of the line don't matter.
        for (var left = 15; left > 0; left--)
        {
            Partner.Play(0.1f);
            told.Add(Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Toast").Text);
        }

        // Neither has chosen a name, and OPERATOR would be the reader himself.
        Assert.Contains(told, static line => line.StartsWith("PARTNER GOT: ", StringComparison.Ordinal));
        Assert.Equal([1, 1], new[] { CarePackage.Dropped.Count, partner.Get(static () => CarePackage.Dropped.Count) });
        Assert.True(guns.Fire(pistol, ref tier));
        Assert.Empty(Errors);
    }
}

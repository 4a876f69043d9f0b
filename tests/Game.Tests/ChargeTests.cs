/*
 * Checks thrown charges, the marks that show where a throw will end, signal smoke, and that a
 * partner sees the same. Tests with a player enter the street first, then press keys and step the
 * loop, since a throw, a landing and a blast all take game time. Others build floor, walls or rock
 * from bare colliders and call C4Charge, ThrowPreview or ChargeArc directly, so the expected
 * places follow from the sizes of the boxes.
 */
namespace Quellor.Game.Tests;

/// <summary>Charges, signal smoke, and what stands when somebody joins late.</summary>
public sealed class ChargeTests : GameTest
{
    private static readonly Vector3 Stand = PortStreet.Place;

    /// <summary>
    /// Asked for anew each time, so it is there only once a scene with a player has been entered.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    [Fact]
    public void Charges_stick_and_the_remote_blows_them_all()
    {
        PortStreet.Enter();
        Press("key/j", after: 0.2f);
        // With no charge to throw, the key must leave the hands as they are.
        Assert.Equal((HeldGear.None, 0), (Gear.Held, Gear.C4OutCount));
        Gear.AddC4(9);
        // Nine are offered, but no more than four can be carried.
        Assert.Equal(4, Gear.C4);
        Press("key/j", after: 2f);
        // One press throws one charge and puts the remote in his hand. The next press throws
        // another, though he now holds the remote.
        Assert.Equal((3, 1, HeldGear.Detonator), (Gear.C4, Gear.C4OutCount, Gear.Held));
        Press("key/j", after: 2f);
        var charges = Scenes.FindAll<C4Charge>();
        Assert.Equal((2, 2), (Gear.C4, charges.Count));
        Assert.All(charges, charge => Assert.True(charge.Settled));

        var enemy = EnemyPool.Spawn(EnemyRole.Standard, charges[0].Transform.Position + Vector3.UnitX);
        Loop.StepFor(0.1f);
        // Switched off so that he stays beside the first charge. His Health can still be hit, as
        // the kill below shows.
        enemy.Enabled = false;
        // The same button fires the gun, so an unchanged magazine shows that the click went to the
        // remote.
        var (rounds, kills) = (Player.Current!.Mag, 0);
        Player.ShotLanded.ListenAlways(shot => kills += shot.kills);
        var key = Scenes.FindFirst<WeaponViewModel>()!.Arms!.lSupport.FindDeep("Button")!;
        Press("mouse/leftButton", after: 0.1f);
        // Shortly after the click the button is still pressed in a little, by 0.002 to 0.005.
        Assert.InRange(key.LocalPosition.Y, -0.005f, -0.002f);
        Loop.StepFor(0.2f);
        Assert.Equal((0, rounds, false, 1), (Gear.C4OutCount, Player.Current.Mag, enemy.Health!.IsAlive, kills));
        Loop.StepFor(0.5f);
        Assert.Equal(HeldGear.None, Gear.Held);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_charge_falls_when_what_it_sticks_to_breaks()
    {
        PortStreet.Enter();
        var crate = new SceneObject("Crate").Add<BoxCollider>(box => box.Size = new Vector3(1f, 2f, 1f));
        // Two high and raised by one, the crate has its top at 2, where the charge dropped from 3
        // comes to rest. Without the crate it falls on to the ground and settles a second time.
        crate.Transform.Position = Stand + Vector3.UnitY;
        var charge = C4Charge.Spawn(1, Stand + Vector3.UnitY * 3f, Vector3.Zero);
        Loop.StepFor(1f, 1f / 60f);
        Assert.True(charge.Settled);
        Assert.InRange(charge.Transform.Position.Y, 1.95f, 2.05f);
        crate.Enabled = false;
        Loop.StepFor(1f, 1f / 60f);
        Assert.True(charge.Settled);
        Assert.InRange(charge.Transform.Position.Y, -0.1f, 0.1f);
    }

    /// <summary>What has crashed is solid from one moment to the next.</summary>
    [Fact]
    public void Who_throws_a_charge_at_what_just_comes_down_can_still_look_up_after_the_blast()
    {
        PortStreet.Enter();
        // He stands near the blast, and it mustn't kill him before his view is checked.
        Player.health!.Invulnerable.Hold(this);
        Gear.AddC4(1);
        InputDevices.Tap("key/j");
        while (Scenes.FindFirst<C4Charge>() is null) Loop.Step(1f / 60f);
        Loop.StepFor(0.2f, 1f / 60f);
        var charge = Scenes.FindFirst<C4Charge>()!;
        Assert.False(charge.Settled);
        // The wreck becomes solid right where the charge is, while that is still in flight.
        KiteWreck.Leave(AircraftArt.Gunship, charge.Transform.Position.Flat(), PortStreet.Yaw + 90f, solid: true);
        Loop.StepFor(1f, 1f / 60f);
        Press("mouse/leftButton", after: 2f);
        Assert.Equal(0, Gear.C4OutCount);
        var before = Player.rig!.Transform.Forward.Y;
        Player.motor!.AddLook(0f, -30f);
        Loop.StepFor(0.2f, 1f / 60f);
        // Thirty degrees from level change the height of the forward direction by sin 30° = 0.5,
        // so 0.3 to 0.7 means that the view really turned.
        Assert.InRange(Math.Abs(Player.rig.Transform.Forward.Y - before), 0.3f, 0.7f);
        Assert.Empty(Errors);
    }

    /// <summary>Rock stands out before the plain front that people bump into.</summary>
    [Fact]
    public void Charges_stick_to_rock_where_one_sees_them()
    {
        PortStreet.Enter();
        // The plain box is 2 high and the one that people see 2.3, both with their foot at Stand.
        foreach (var (layer, height) in new[] { (Layers.Default, 2f), (GameLayers.Planted, 2.3f) })
            new SceneObject("Rock") { Layer = layer, Transform = { Position = Stand } }.Add<BoxCollider>(box => (box.Center, box.Size) = (Vector3.UnitY * (height * 0.5f), new Vector3(1f, height, 1f)));
        C4Charge[] charges = [C4Charge.Spawn(1, Stand + Vector3.UnitY * 3f, Vector3.Zero), C4Charge.Spawn(2, Stand + Vector3.UnitY * 4f, Vector3.Zero)];
        Loop.StepFor(1f, 1f / 60f);
        Assert.All(charges, static charge => Assert.InRange(charge.Transform.Position.Y, 2.3f, 2.35f));
        // Both fall on the same spot, so the second has to come to rest beside the first and not
        // inside it.
        Assert.InRange(Vector3.Distance(charges[0].Transform.Position, charges[1].Transform.Position), 0.15f, 0.3f);
    }

    /// <summary>On the rock, and before it.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(2f)]
    public void Those_of_the_demolition_chief_stick_to_what_one_sees_too(float behind)
    {
        PortStreet.Enter();
        // The seen box reaches 0.3 further than the plain one on each side, so its faces lie 1.3
        // from the middle. With behind at 2 the target lies past the rock, which is made higher by
        // as much, to stop the throw.
        foreach (var (layer, more) in new[] { (Layers.Default, 0f), (GameLayers.Planted, 0.3f) })
            new SceneObject("Rock") { Layer = layer, Transform = { Position = Stand } }.Add<BoxCollider>(box => box.Size = new Vector3(2f + 2f * more, behind + 2f * more + 1f, 2f + 2f * more));
        var arc = ChargeArc.Plan(Stand + new Vector3(-9f, 2f, 0f), Stand + Vector3.UnitX * behind)!.Value;
        // Looks back at the surface from half a metre outside it. What is seen there may be no
        // more than 0.05 from where the arc ends.
        Assert.True(ShownGround.Ray(arc.To + arc.Normal * 0.5f, -arc.Normal, 1f, out var seen));
        Assert.InRange(Vector3.Distance(seen.Point, arc.To), 0f, 0.05f);
    }

    /// <summary>His hand would reach into it.</summary>
    [Fact]
    public void Whoever_stands_right_before_rock_sees_his_charge_on_it()
    {
        PortStreet.Enter();
        var (here, ahead) = (Player.Transform.Position, Player.Transform.Forward);
        // Each box is 2 deep with its middle 1 beyond away, so the plain face is 0.5 ahead of him
        // and the seen one 0.2. The charge must lie just before the nearer.
        foreach (var (layer, away) in new[] { (Layers.Default, 0.5f), (GameLayers.Planted, 0.2f) })
            new SceneObject("Rock") { Layer = layer, Transform = { Position = here + ahead * (away + 1f), Rotation = Player.Transform.Rotation } }.Add<BoxCollider>(box => box.Size = new Vector3(4f, 6f, 2f));
        Gear.AddC4(1);
        Press("key/j", after: 2f);
        Assert.InRange(Vector3.Dot(Scenes.FindAll<C4Charge>().Single().Transform.Position - here, ahead), 0.1f, 0.2f);
    }

    [Fact]
    public void Whoever_aims_a_charge_at_a_wall_sees_the_dot_where_it_will_stick()
    {
        new SceneObject("Wall") { Transform = { Position = Vector3.UnitZ * 6f } }.Add<BoxCollider>(static box => box.Size = new Vector3(8f, 8f, 1f));
        new ThrowPreview().Show(ThrowPreviewKind.C4, Vector3.Zero, Vector3.UnitZ * 11f, 3.5f, Vector3.UnitZ);
        var dot = Scenes.FindAll<LineRenderer>().Single(static line => line.Object.Name == "Pip");
        // The dot is a line as long as it is wide. The wall's face is at 6 - 0.5 = 5.5, and half
        // the width is taken off so that the dot doesn't sink into it.
        Assert.Equal(dot.Width, dot[1].Y - dot[0].Y, 0.001f);
        Assert.InRange(dot[0].Z, 5f, 5.5f - dot.Width * 0.5f);
    }

    [Theory]
    [InlineData(false, 0f, 0f)]
    [InlineData(true, -1f, 5.5f)]
    [InlineData(true, 2f, 5.5f)]
    public void The_ground_that_a_strike_covers_is_marked_where_its_bombs_burst(bool indoors, float hole, float height)
    {
        new SceneObject("Floor") { Transform = { Position = Vector3.UnitY * -0.5f } }.Add<BoxCollider>(static box => box.Size = new Vector3(60f, 1f, 60f));
        if (indoors)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                new SceneObject("Roof") { Transform = { Position = new Vector3(2f + side * (15f + hole * 0.5f), 5f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(30f, 1f, 60f));
        new ThrowPreview().Show(ThrowPreviewKind.Strike, Vector3.UnitY * 1.6f, Vector3.UnitZ * 4f, 3.5f, Vector3.UnitZ);
        Assert.Equal(height, Scenes.FindAll<GroundRing>().Single(static ring => ring.Name == "RunStrip").Transform.Position.Y, 0.3f);
    }

    [Theory]
    [InlineData(GameLayers.Player, 7.5f)]
    [InlineData(GameLayers.Ally, 7.5f)]
    [InlineData(GameLayers.Enemy, 3.5f)]
    public void The_arc_of_a_grenade_launcher_ends_at_enemies_and_not_at_friends(int layer, float ends)
    {
        new SceneObject("Wall") { Transform = { Position = Vector3.UnitZ * 8f } }.Add<BoxCollider>(static box => box.Size = new Vector3(8f, 8f, 1f));
        new SceneObject("Body") { Layer = layer, Transform = { Position = Vector3.UnitZ * 4f } }.Add<BoxCollider>(static box => box.Size = new Vector3(1f, 2f, 1f));
        var preview = new ThrowPreview();
        preview.ShowLauncher(Vector3.Zero, Vector3.UnitZ * 58f, 9.81f, 4f, Vector3.Zero, blast: 0f);
        // The wall's face is at 7.5 and the body's at 3.5, so the end shows which of them stopped
        // the arc.
        Assert.Equal(ends, preview.End.Z, 0.1f);
    }

    [Fact]
    public void Signal_smoke_stands_where_the_grenade_came_to_rest()
    {
        PortStreet.Enter();
        Assert.True(Gear.TryGiveSupport(SupportKind.AirStrike));
        Assert.False(Gear.TryGiveSupport(SupportKind.CarePackage), "the slot is full");
        // The key stays down until ReleaseAll, which throws the grenade. The preview can be read
        // only while it is held.
        InputDevices.Feed("key/4", 1f);
        Loop.StepFor(0.4f, 1f / 60f);
        Assert.True(Gear.ThrowPreviewIsStrike);
        InputDevices.Tap("key/r");
        Loop.StepFor(0.1f, 1f / 60f);
        // While he aims, r turns the strike by a quarter and mustn't reload the gun.
        Assert.Equal(90f, Gear.StrikeRunYawOffset);
        Assert.False(Player.Current!.IsReloading);
        var promised = Gear.Foretold!.Value;
        InputDevices.ReleaseAll();
        Loop.StepFor(4f, 1f / 60f);
        var marker = Scenes.FindFirst<StrikeMarker>()!;
        Assert.True(marker.Smokes && !Gear.SupportSlotFull);
        Assert.InRange(Vector3.Distance(promised, marker.Transform.Position), 0f, 0.2f);
        // A quarter turn sets the run across his view, where the dot product is 0.
        Assert.InRange(Math.Abs(Vector3.Dot(marker.Direction, Player.Transform.Forward)), 0f, 0.01f);
        Loop.StepFor(9f);
        Assert.Null(Scenes.FindFirst<StrikeMarker>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_signal_grenade_whose_time_ends_in_the_air_smokes_where_its_arc_said()
    {
        new SceneObject("Floor") { Transform = { Position = Vector3.UnitY * -0.5f } }.Add<BoxCollider>(static box => box.Size = new Vector3(200f, 1f, 200f));
        var (from, velocity, smokes) = (Vector3.UnitY * 52f, new Vector3(0f, 3.2f, 16f), Vector3.Zero);
        var preview = new ThrowPreview();
        preview.Show(ThrowPreviewKind.Care, from, velocity, StrikeMarker.MaxFlight, Vector3.UnitZ);
        StrikeMarker.Spawn(1, SupportKind.CarePackage, from, velocity, Vector3.UnitZ, (_, at) => smokes = at);
        // If the callback never came, smokes would stay at zero. The height would still pass, but
        // the distance to the end of the arc, far along Z, would not.
        Loop.StepFor(4f, 1f / 60f);
        Assert.InRange(smokes.Y, 0f, 0.2f);
        Assert.InRange(Vector3.Distance(preview.End, smokes), 0f, 0.5f);
    }

    [Fact]
    public void Both_players_see_a_charge_in_one_place_and_so_does_who_joins_late()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        Gear.SetStartKit(0, 0, 1);
        Gear.AddC4(1);
        Player.motor!.Teleport(Stand, PortStreet.Yaw);
        Partner.Play(0.3f);
        Tap("key/j", 2f);
        Tap("key/h", 0.3f);
        // This click sets the mine and doesn't blow the charge, because h came in between.
        Tap("mouse/leftButton", 0.5f);
        var here = (Scenes.FindAll<C4Charge>().Single().Transform.Position, Mines());
        Assert.Equal(1, here.Item2);
        Assert.InRange(Vector3.Distance(here.Position, partner.Get(() => Scenes.FindAll<C4Charge>().Single().Transform.Position)), 0f, 0.01f);

        partner.Cut();
        using var late = Coop.Guest(Coop.Ada);
        Partner.Play(3f);
        // The late guest wasn't there when charge and mine were set, so he must have been told of
        // them on joining.
        var there = late.Get(() => (Scenes.FindAll<C4Charge>().Single().Transform.Position, Mines()));
        Assert.Equal(1, there.Item2);
        Assert.InRange(Vector3.Distance(here.Position, there.Position), 0f, 0.01f);

        // No charge is left to throw, so j brings the remote back to hand, and the click clears
        // the charge on both sides.
        Tap("key/j", 0.4f);
        Tap("mouse/leftButton", 0.5f);
        Assert.Equal((0, 0), (Scenes.FindAll<C4Charge>().Count, late.Get(() => Scenes.FindAll<C4Charge>().Count)));
        Assert.Empty(Errors);

        static void Tap(string key, float after)
        {
            // Plays both games on and not only this one, so that the partner hears of each key
            // press.
            InputDevices.Feed(key, 1f);
            Partner.Play(0.1f);
            InputDevices.ReleaseAll();
            Partner.Play(after);
        }
    }

    /// <summary>
    /// Counts mines by their laser lines. The parent's name is checked too, as other things may
    /// have a line called Lasers.
    /// </summary>
    private static int Mines()
    {
        var beams = 0;
        foreach (var line in Scenes.FindAll<LineRenderer>())
            if (line.Object.Name == "Lasers" && line.Transform.Parent!.Object.Name.StartsWith("Claymore_", StringComparison.Ordinal)) beams++;
        return beams;
    }
}

/*
 * Builds the border crossing: the wall at x 12, a kiosk, two booths under a canopy, a sign bridge,
 * wrecked vehicles and a bus with bags on its roof. BuildCheckpoint is the way in and runs the
 * other methods. Large things go straight to _kit, while small ones gather in the shared builder
 * _dress until HangUp makes one mesh of them and starts afresh. Each step has to leave _dress
 * empty before Luggage runs, because Luggage builds all that _dress holds as bags on a layer of
 * their own.
 */
namespace Quellor.Content;

/// <summary>The wall between two countries, and the place where the highway passes it.</summary>
public sealed partial class Dustline
{
    /// <summary>
    /// The fascia, its signs and the lamps are placed from this height and move with it. The fascia
    /// is 1.05 high around 4.6 + 0.42, so it reaches from 4.495 to 5.545 and hides the roof's edge.
    /// </summary>
    private const float CanopyTop = 4.6f;

    private void BuildCheckpoint()
    {
        _kit.Group("Border crossing");
        var border = new WallLook(_kit.Palette.Concrete) { Posts = true, WireAbove = 2.5f };
        // This wall ends at z 1 and the next begins at z 9, which leaves the stretch between them
        // open.
        _kit.Wall("Wall border", (12f, 12.4f), (South, 1f), 3f, border, (-30f, -27f, 1.3f, 3f));
        _kit.Wall("Wall border N", (12f, 12.4f), (9f, 23f), 3f, border);
        _kit.House("Kiosk", (20f, 26.2f), (12f, 15.5f), 3f, "S 1.6@21.2, wS 1.6@23.6, wE 2@13.8", _kit.Palette.Brick, _kit.Palette.Roof);
        BuildCanopy();
        SignBridge();
        _kit.Park("Wrecked car", Vehicles.Car(Color.White, wreck: true), new Vector3(29.4f, Road, -24.2f), 4f, Vehicles.CarSolids);
        _kit.Park("Bus metal", Vehicles.Bus(10.8f, Color.Hex("#4b7f7a")), new Vector3(46.5f, Road, -18.15f), 90f);
        // Bus and bags get their places separately, so whoever moves the bus must move this point
        // by as much.
        Luggage(new Vector3(45.6f, Road + 2.88f, -18.15f));
        _kit.Park("Truck", Vehicles.Truck(), new Vector3(43.5f, Road, 19.5f), 0f, Vehicles.TruckSolids);

        Awning(new Vector3(23.6f, 2.6f, 12f), 180f, 2.4f, Saffron, Ivory);
        Cooler(new Vector3(24.8f, 2.5f, 15.5f), 0f);
        Crest((19.9f, 26.3f), (11.9f, 15.6f), 3.3f, _kit.Palette.Brick);
        Dish(new Vector3(24.8f, 3.3f, 14.4f), 150f);
        HangUp("Kiosk fittings");
        // Signs count yaw the other way round: on this same south wall a sign takes 0 where an
        // awning takes 180.
        _kit.Sign("EXCHANGE", new Vector3(23.2f, 2.86f, 11.96f), 0f, 0.3f, Ivory);
    }

    /// <summary>Two booths with a lane on each side, under a roof that says where one is.</summary>
    private void BuildCanopy()
    {
        _kit.Canopy("Canopy W", (36f, 43f), (9f, 14f), CanopyTop);
        _kit.Canopy("Canopy E", (43f, 50f), (9f, 14f), CanopyTop);
        foreach (var x in (ReadOnlySpan<float>)[40f, 46f])
        {
            // The openings follow x, but :0 prints whole numbers only. A booth at 40.4 would still
            // get its door at 40, so x has to stay whole.
            _kit.House("Booth", (x - 1f, x + 1f), (10f, 13f), 2.6f, $"N 0.9@{x:0}, wS 1.2@{x:0}, wW 1.4@11.5, wE 1.4@11.5", _kit.Palette.Sheet, _kit.Palette.Sheet);
            // Booms reach along their yaw: 270 is -x and 90 is +x. So each booth bars the lane on
            // its west side at the south end, and the lane on its east side at the north end.
            BoomBarrier(new Vector3(x - 1.4f, Road, 8.6f), 270f);
            BoomBarrier(new Vector3(x + 1.4f, Road, 14.4f), 90f);
        }

        _dress.Painted(Color.Hex("#2f7d76"), Color.Hex("#7fc4ba"));
        foreach (var (x, z, wide, deep) in (ReadOnlySpan<(float, float, float, float)>)[(43f, 8.7f, 14.6f, 0.12f), (43f, 14.3f, 14.6f, 0.12f), (35.72f, 11.5f, 0.12f, 5.5f), (50.28f, 11.5f, 0.12f, 5.5f)])
            _dress.BevelBox(new Vector3(x, CanopyTop + 0.42f, z), new Vector3(wide, 1.05f, deep), 0.02f);
        HangUp("Metal fascia");
        // The fascia's face lies at z 8.7 - 0.06 = 8.64, and the letters at 8.61 stand just before
        // it. On the far side it is 14.36 against 14.39.
        _kit.Sign("BORDER CONTROL", new Vector3(43f, CanopyTop + 0.42f, 8.61f), 0f, 0.62f, Ivory);
        _kit.Sign("BORDER CONTROL", new Vector3(43f, CanopyTop + 0.42f, 14.39f), 180f, 0.62f, Ivory);
        foreach (var x in (ReadOnlySpan<float>)[37.6f, 43f, 48.4f]) _kit.WallLamp(new Vector3(x, CanopyTop - 0.04f, 11.5f), 0f, 12f, 12f);
    }

    /// <summary>Somebody has raised it and run.</summary>
    private void BoomBarrier(Vector3 foot, float towards)
    {
        // At 62 degrees the tip is 3.2 * sin 62, about 2.8, above the hinge, and only 1.5 away
        // from the post.
        const float Raised = 62f, Long = 3.2f;
        new Piece("Metal barrier post").Solid(foot - new Vector3(0.18f, 0f, 0.18f), foot + new Vector3(0.18f, 1.1f, 0.18f)).Stand(_kit.Root);
        // Two frames are left open here: the post's, then the hinge's at height 1, tilted so that
        // local z runs up along the boom. The loop below draws in the inner one.
        _dress.Push(foot, Look.Yaw(towards)).Painted(Saffron, Ivory).BevelBox(new Vector3(0f, 0.55f, 0f), new Vector3(0.36f, 1.1f, 0.36f), 0.03f).Push(new Vector3(0f, 1f, 0f), Look.Euler(-Raised, 0f));
        for (var i = 0; i < 8; i++) _dress.Painted(i % 2 == 0 ? Color.Hex("#b8402f") : Ivory).Box(new Vector3(0f, 0f, (i + 0.5f) * Long / 8f), new Vector3(0.07f, 0.12f, Long / 8f));
        // Closes both frames; otherwise whatever is added to _dress next would lie along the boom.
        _dress.Pop().Pop();
    }

    /// <summary>What drivers read before they stop.</summary>
    private void SignBridge()
    {
        const float Z = -13.4f, Left = 35.8f, Right = 51.4f, High = 6.6f;
        var legs = new Piece("Steel legs");
        foreach (var x in (ReadOnlySpan<float>)[Left, Right]) legs.Bevelled(new Vector3(x - 0.14f, 0f, Z - 0.14f), new Vector3(x + 0.14f, High + 0.7f, Z + 0.14f), 0.03f);
        legs.Stand(_kit.Root, _kit.Palette.Steel);
        _dress.Painted(Color.Hex("#8d8a80"), Color.Hex("#c9c4b6"));
        foreach (var y in (ReadOnlySpan<float>)[High, High + 0.7f]) _dress.BevelBox(new Vector3((Left + Right) * 0.5f, y, Z), new Vector3(Right - Left, 0.1f, 0.1f), 0.01f);
        // The span of 15.6 makes twelve bays of 1.3, each with one strut up and one down. Stopping
        // 0.5 early keeps rounding from adding a thirteenth at the right leg, and Math.Min holds
        // the struts inside should the measures change.
        for (var x = Left; x < Right - 0.5f; x += 1.3f) _dress.Cylinder(new Vector3(x, High, Z), new Vector3(Math.Min(x + 0.65f, Right), High + 0.7f, Z), 0.03f, 4, caps: false).Cylinder(new Vector3(x + 0.65f, High + 0.7f, Z), new Vector3(Math.Min(x + 1.3f, Right), High, Z), 0.03f, 4, caps: false);
        _dress.Painted(Color.Hex("#22695f"), Ivory).BevelBox(new Vector3(39.7f, High + 0.3f, Z - 0.08f), new Vector3(5.2f, 1.7f, 0.08f), 0.03f).BevelBox(new Vector3(47f, High + 0.3f, Z - 0.08f), new Vector3(6.2f, 1.7f, 0.08f), 0.03f);
        HangUp("Sign bridge");
        _kit.Sign("CUSTOMS", new Vector3(39.7f, High + 0.62f, Z - 0.13f), 0f, 0.52f, Ivory);
        _kit.Sign("HAVE PAPERS READY", new Vector3(39.7f, High - 0.1f, Z - 0.13f), 0f, 0.26f, Ivory);
        _kit.Sign("BORDER 20 M", new Vector3(47f, High + 0.62f, Z - 0.13f), 0f, 0.52f, Ivory);
        _kit.Sign("ALL VEHICLES STOP", new Vector3(47f, High - 0.1f, Z - 0.13f), 0f, 0.26f, Saffron);
    }

    /// <summary>Whole households wait on the roof of the bus, below a net.</summary>
    private void Luggage(Vector3 middle)
    {
        // One Dice serves all bags in turn, so an extra draw inside the loop changes the bags that
        // follow.
        var dice = new Dice(14);
        Color[] cloths = [Rust, Saffron, Teal, Indigo, Color.Hex("#8d7a5c"), Color.Hex("#7a3550")];
        _dress.Push(middle);
        foreach (var side in (ReadOnlySpan<float>)[-0.95f, 0.95f]) _dress.Painted(Color.Hex("#8b8f8c")).Cylinder(new Vector3(-3.6f, 0.22f, side), new Vector3(3.6f, 0.22f, side), 0.025f, 5);
        // The limit 3.61 instead of 3.6 keeps the seventh bar even if the added steps overshoot a
        // little.
        for (var x = -3.6f; x <= 3.61f; x += 1.2f) _dress.Cylinder(new Vector3(x, 0.03f, -0.95f), new Vector3(x, 0.03f, 0.95f), 0.02f, 4).Cylinder(new Vector3(x, 0f, -0.95f), new Vector3(x, 0.22f, -0.95f), 0.02f, 4).Cylinder(new Vector3(x, 0f, 0.95f), new Vector3(x, 0.22f, 0.95f), 0.02f, 4);
        for (var x = -3.1f; x < 3.2f; x += 0.82f)
            foreach (var z in (ReadOnlySpan<float>)[-0.48f, 0.44f])
            {
                var (paint, size) = (cloths[dice.Range(0, cloths.Length)].Times(dice.Range(0.75f, 1.05f)), new Vector3(dice.Range(0.55f, 0.8f), dice.Range(0.32f, 0.62f), dice.Range(0.5f, 0.8f)));
                // Half its own height is added to 0.05, so a bag of any height is set on the same
                // level instead of sinking into the roof.
                _dress.Painted(paint, Color.Lerp(paint, Color.White, 0.3f)).Push(new Vector3(x, 0.05f + size.Y * 0.5f, z), Look.Euler(0f, dice.Range(-14f, 14f), dice.Range(-4f, 4f)));
                if (dice.Chance(0.35f)) _dress.Ellipsoid(Vector3.Zero, size * 0.56f, 9);
                else _dress.BevelBox(Vector3.Zero, size, 0.07f);
                _dress.Pop();
            }

        _dress.Painted(Color.Hex("#3c3a34"));
        for (var x = -3.3f; x < 3.5f; x += 0.55f) _dress.Tube([new(x, 0.2f, -0.96f), new(x, 0.6f, -0.5f), new(x + 0.06f, 0.68f, 0f), new(x, 0.58f, 0.5f), new(x, 0.2f, 0.96f)], 0.012f, 4, caps: false);
        _dress.Pop();
        // On the container beside the bus one stands as high. Soldiers who saw him through the bags would fire into them for ever.
        _kit.Cladding("Travel bags", _dress.Build("Travel bags"), _kit.Palette.Painted, shadows: true).Layer = Layers.Default;
        // The bags went to _kit without HangUp, so the builder has to be replaced here. Otherwise
        // they would be built a second time with the kiosk's fittings.
        _dress = new MeshBuilder();
    }
}

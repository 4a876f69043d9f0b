/*
 * Furnishes the hangars and the low houses. DressHangars adds ribs, lamps, door leaves, signs and
 * machines, and HangarTraces what hangs on the walls and stains the floor; DressHouses does the
 * same for operations and the fire station, with DressOperations for the finer fittings. The
 * meshes for engine, tender, leaves and ribs are built here from simple solids, the engine and the
 * tender around their own origin. Weathered is the common repaint that gives large painted
 * surfaces their dirt, and the fire house and the hangar stripes use it as well.
 */
namespace Quellor.Content;

/// <summary>What stands in the hangars and the low houses.</summary>
public sealed partial class Redline
{
    private void DressHangars()
    {
        // The ribs must follow the axis of each building: the west hangar runs along x and opens
        // to the east, the other runs along z.
        Ribs(WestHangarX, WestHangarZ, alongX: true);
        Ribs(EastHangarX, EastHangarZ, alongX: false);
        HangarTraces();
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-36f, -23f), (-24f, -23f), (-36f, -12f), (-24f, -12f), (30f, 26f), (40f, 26f), (30f, 38f), (40f, 38f)]) _kit.HangingLamp(new Vector3(x, 6.6f, z), 10.35f, 26f, 15f);
        // Doors as high as a house, pushed aside along their rails.
        Leaf(new Vector3(-16.88f, 0f, -26.6f), 90f, 4.6f);
        Leaf(new Vector3(-16.88f, 0f, -9.2f), 90f, 5.2f);
        Leaf(new Vector3(23.88f, 0f, 24.2f), 90f, 5.4f);
        Leaf(new Vector3(23.88f, 0f, 40.2f), 90f, 5.4f);
        Leaf(new Vector3(27.4f, 0f, 19.88f), 0f, 5f);
        Leaf(new Vector3(42.8f, 0f, 19.88f), 0f, 5f);
        _kit.Sign("1", new Vector3(-16.95f, 8.4f, -17.5f), 270f, 2f, Ivory);
        _kit.Sign("2", new Vector3(35f, 8.4f, 19.95f), 0f, 2f, Ivory);
        // Both obstacles sit 0.35 above the crest of the roof, over the front gable, so they rise
        // with Eaves and Rise.
        Obstacle(2, new Vector3(-17f, Eaves + Rise + 0.35f, -17.5f));
        Obstacle(3, new Vector3(35f, Eaves + Rise + 0.35f, 20f));

        _kit.PutMachine("Engine_Metal", EngineStand(), new Vector3(-38.6f, 0f, -25.6f), 90f);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-28f, 0f, -28f), 180f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-25.4f, 0f, -28.3f), 0f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(-23.6f, 0f, -28.3f), 0f);
        _kit.Park("Forklift", Vehicles.Forklift(), new Vector3(-20.6f, 0f, -26.4f), 300f, Vehicles.ForkliftSolids);
        _kit.Park("Truck", Vehicles.Truck(), new Vector3(42.8f, 0f, 29.8f), 184f, Vehicles.TruckSolids);
        _kit.PutMachine("Engine_Metal", EngineStand(), new Vector3(31.2f, 0f, 41.6f), 0f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(36f, 0f, 43.3f), 180f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(38.4f, 0f, 43.3f), 180f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(33f, 33.5f), (37.6f, 35.8f)]) _kit.CrateStack(x, z);
    }

    /// <summary>Mechanics worked here until the siren went: their jackets, their tools, and the tracks of what they pushed.</summary>
    private void HangarTraces()
    {
        // Depth by which things clear the painted band. Wainscot centres boxes 0.03 thick at 0.31
        // from the outer edge, so they end at 0.325; what hangs here starts at 0.336. With less,
        // the fittings would sink into the stripes.
        const float Stripes = 0.036f;
        Color overall = Color.Hex("#4a6270"), cap = Color.Hex("#c9a23c"), pipe = Color.Hex("#7f8a86");
        // Faces of the four walls used, measured inwards from the outer edge. The yaws that go
        // with them turn the back of a fitting to its wall: 180 for south, 270 for west, 0 for
        // north and 90 for east.
        float west = WestHangarX.From + 0.3f + Stripes, south = WestHangarZ.From + 0.3f + Stripes, east = EastHangarX.To - 0.3f - Stripes, north = EastHangarZ.To - 0.3f - Stripes;
        var shape = new MeshBuilder();
        shape.Tally(new Vector3(-28f, 2.5f, south), 180f, "SORTIES", ("RED 1", 17), ("RED 2", 21), ("RED 3", 8)).Clock(new Vector3(-24.6f, 3.6f, south), 180f, 0.32f).Tools(new Vector3(-31.6f, 1.7f, south), 180f, 7).Extinguisher(new Vector3(-20f, 1.4f, south), 180f);
        shape.Hooks(new Vector3(west, 2.1f, -20.4f), 270f, 7, overall, cap).Notices(new Vector3(west, 2.3f, -23.6f), 270f, 1.7f, 1f).FuseBox(new Vector3(west, 1.8f, -17.2f), 270f, pipe: 3.4f).Extinguisher(new Vector3(west, 1.4f, -16.2f), 270f);
        shape.Pipe(pipe, 0.08f, new(-41.5f, 5.4f, -28.5f), new(-41.5f, 5.4f, -15f)).Pipe(pipe, 0.08f, new(-41.42f, 5.4f, -15f), new(-41.8f, 5.4f, -15f)).Pipe(pipe, 0.08f, new(-41.4f, 5.4f, -28.5f), new(-17.2f, 5.4f, -28.5f));
        shape.Tally(new Vector3(32.4f, 2.5f, north), 0f, "STORES", ("TYRES", 6), ("FUEL", 13), ("ROUNDS", 2)).Tools(new Vector3(42f, 1.7f, north), 0f, 7).Notices(new Vector3(east, 2.3f, 33.4f), 90f, 1.7f, 1f).Hooks(new Vector3(east, 2.1f, 29f), 90f, 7, overall, cap).FuseBox(new Vector3(east, 1.8f, 25f), 90f, pipe: 3.4f).Extinguisher(new Vector3(east, 1.4f, 35.4f), 90f);
        shape.Pipe(pipe, 0.08f, new(45.5f, 5.4f, 20.2f), new(45.5f, 5.4f, 43.8f));
        // Whatever hangs on the walls of both hangars is one mesh in world coordinates, which is
        // why it is placed without an offset.
        _kit.Backdrop("Hangar traces", shape.Build("Hangar traces"), _kit.Palette.Painted, shadows: true);

        Color rubber = new(0.06f, 0.058f, 0.055f, 0.6f), mud = new(0.33f, 0.29f, 0.23f, 0.5f);
        _kit.Worn(rubber, 0f, (new(-17f, -16.4f), new(-36f, -16.8f), 0.5f), (new(-17f, -19.6f), new(-36f, -19.2f), 0.5f), (new(-20f, -26f), new(-30f, -24f), 0.4f), (new(24f, 30.6f), new(41f, 30f), 0.5f), (new(24f, 33.4f), new(41f, 33f), 0.5f), (new(35f, 20f), new(35.6f, 29f), 0.6f));
        // The mud lies across the doorways and overlaps the rubber tracks that lead in, as at x
        // -17 to -22. It gets its own value, 0.002 against 0, so keep the two different.
        _kit.Worn(mud, 0.002f, (new(-16.6f, -18f), new(-22f, -18f), 9f), (new(23.6f, 32f), new(28f, 32f), 8f), (new(35f, 19.6f), new(35f, 23f), 8f), (new(-35f, -29f), new(-35f, -25.6f), 2.4f));
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(-37f, -24f, 0.7f), (-29f, -17.6f, 0.9f), (-22f, -25f, 0.4f), (29.6f, 39.8f, 0.6f), (41.4f, 27f, 0.8f)]) _kit.Oil(x, z, radius);
    }

    private void DressHouses()
    {
        _kit.TubeLamp(new Vector3(-42.5f, 3.32f, 21.5f), 0f, AmbientFlicker.Mode.Faulty, 3);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-47.1f, 0f, 21.5f), 270f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-47.3f, 0f, 24.4f), 90f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(-46f, 0f, 26.3f), 180f);
        DressOperations();
        _kit.Sign("OPERATIONS", new Vector3(-36.95f, 3f, 21f), 270f, 0.5f, RedPaint);
        _kit.HangingLamp(new Vector3(2f, 3.1f, 7f), 4.2f, 14f, 11f);
        // Parked to one side on purpose of the gates: turned by 90 degrees, the tender reaches
        // from z 2.52 to 4.88, while the gates in the west and east walls begin at 5.25. So the
        // way straight through the house stays open.
        _kit.PutMachine("Truck", Tender(), new Vector3(3.3f, 0f, 3.7f), 90f);
        _kit.Sign("FIRE", new Vector3(-4.05f, 3.74f, 4f), 90f, 0.62f, RedPaint);
        _kit.Sign("FIRE", new Vector3(8.05f, 3.74f, 4f), 270f, 0.62f, RedPaint);
        _kit.WallLamp(new Vector3(-1f, 2.75f, 1.88f), 180f);
        _kit.WallLamp(new Vector3(5f, 2.75f, 12.12f), 0f);
    }

    /// <summary>Who flies when, where the field lies, and what the last shift left.</summary>
    private void DressOperations()
    {
        // Inner faces of the house, 0.31 inside the outline given in BuildOps. Within this method
        // these names hide the borders of the field that the class calls the same.
        const float West = -47.69f, East = -37.31f, South = 16.31f, North = 26.69f;
        var shape = new MeshBuilder();
        // A dado and a rail all around, but for the ways in.
        foreach (var (from, to, at, yaw) in (ReadOnlySpan<(float, float, float, float)>)[(West, -44.9f, South, 180f), (-43.1f, East, South, 180f), (West, -40.9f, North, 0f), (-39.1f, East, North, 0f), (South, 23f, East, 90f), (25f, North, East, 90f), (South, North, West, 270f)])
        {
            // The pieces leave out the three doors of OpsOpenings: south from -44.9 to -43.1,
            // north from -40.9 to -39.1, east from 23 to 25. The west wall has none and gets a
            // single piece.
            var middle = (from + to) * 0.5f;
            // North and south walls run along x, the other two along z, so the middle goes into a
            // different coordinate. After the push a piece is drawn as if its wall lay along local
            // x, with negative z pointing into the room.
            shape.Push(yaw is 0f or 180f ? new Vector3(middle, 0f, at) : new Vector3(at, 0f, middle), Look.Yaw(yaw));
            shape.Painted(Color.Hex("#5d7a78")).Box(new Vector3(0f, 0.5f, -0.008f), new Vector3(to - from, 1f, 0.014f)).Painted(RedPaint).Box(new Vector3(0f, 1.03f, -0.012f), new Vector3(to - from, 0.07f, 0.022f)).Pop();
        }

        shape.Tally(new Vector3(-41.9f, 1.95f, North), 0f, "SORTIES", ("RED", 12), ("IVORY", 7), ("TANKER", 4), ("HOME", 3)).Notices(new Vector3(-43.75f, 1.85f, North), 0f, 1.9f, 1.1f);
        shape.Notices(new Vector3(East, 1.8f, 21.6f), 90f, 1.5f).FuseBox(new Vector3(East, 1.6f, 26f), 90f, 1.45f).Extinguisher(new Vector3(-42.6f, 1.2f, South), 180f).Hooks(new Vector3(-46.3f, 1.8f, South), 180f, 5, Color.Hex("#6c6a48"), Ivory);
        // The field as a map: two runways and the aprons.
        shape.Push(new Vector3(West, 1.95f, 17.2f), Look.Yaw(270f)).Painted(Color.Hex("#8a6a48"), Color.Hex("#bd9a70")).BevelBox(new Vector3(0f, 0f, -0.02f), new Vector3(1.5f, 1.1f, 0.04f), 0.01f).Painted(Color.Hex("#b9bd94")).Box(new Vector3(0f, 0f, -0.043f), new Vector3(1.4f, 1f, 0.006f));
        // The first Pop ends the tilt of 14 degrees, so the red marker sits straight on the board;
        // the second leaves the board. Each layer lies a little nearer to the viewer than the
        // last, with fronts at 0.04, 0.046, 0.0495 and 0.052, because surfaces at equal depth
        // would flicker.
        shape.Painted(Color.Hex("#5c6264")).Push(new Vector3(0f, 0f, -0.048f), Look.Euler(0f, 0f, 14f)).Box(new Vector3(0f, -0.2f, 0f), new Vector3(1.2f, 0.09f, 0.003f)).Box(new Vector3(0.1f, 0.08f, 0f), new Vector3(0.6f, 0.26f, 0.003f)).Pop().Painted(RedPaint).Box(new Vector3(-0.3f, 0.25f, -0.05f), new Vector3(0.12f, 0.12f, 0.004f)).Pop();
        _kit.Cladding("Operations fittings", shape.Build("Operations fittings"), _kit.Palette.Painted);
        _kit.HangingLamp(new Vector3(-39.6f, 2.7f, 18.6f), 3.4f, 11f, 7f);
    }

    /// <summary>Bent beams under the roof, with ties between them.</summary>
    private void Ribs((float From, float To) x, (float From, float To) z, bool alongX)
    {
        // Number of straight pieces in an arch. It takes Parts + 1 points, and the array has two
        // more for the feet at floor level.
        const int Parts = 10;
        // From here on the code speaks of run and across, and only On and the ties turn these back
        // into x and z. That lets one method serve both hangars.
        var (run, across) = alongX ? (x, z) : (z, x);
        // The 0.42 keeps the arch off the walls. A hangar 24 wide gives a half span of 11.58.
        float half = (across.To - across.From) * 0.5f - 0.42f, middle = (across.From + across.To) * 0.5f;
        var ribs = new MeshBuilder().Painted(Color.Hex("#8c7a62"), Color.Hex("#cdbb9e"));
        Span<Vector3> bow = new Vector3[Parts + 3];
        // Six arches, the first and the last 0.6 from the ends: a hangar 25 long steps by 4.76,
        // from 0.6 to 24.4. The length must be above 1.2, or the step is not positive and the loop
        // cannot advance.
        for (var at = run.From + 0.6f; at < run.To; at += (run.To - run.From - 1.2f) / 5f)
        {
            Vector3 On(float aside, float up) => alongX ? new Vector3(at, up, middle + aside) : new Vector3(middle + aside, up, at);
            // Slots 0 and 12 hold the feet and slots 1 to 11 the arch. The tube takes the slice
            // between the feet, so it springs from the eaves.
            bow[0] = On(-half, 0f);
            bow[Parts + 2] = On(half, 0f);
            // Half an ellipse from wall to wall. For i = 0 the point is at -half and eaves height,
            // for i = 5 in the middle and Rise - 0.25 above the eaves, for i = 10 at +half and
            // back at eaves height.
            for (var i = 0; i <= Parts; i++) bow[i + 1] = On(-MathF.Cos(MathF.PI * i / Parts) * half, Eaves + MathF.Sin(MathF.PI * i / Parts) * (Rise - 0.25f));
            // The last one stands in the doorway otherwise.
            ribs.Tube(bow[1..^1], 0.11f, 4).Cylinder(On(-half, Eaves), On(half, Eaves), 0.05f, 4).Cylinder(On(0f, Eaves), On(0f, Eaves + Rise - 0.3f), 0.04f, 4);
        }

        // Three ties, at a quarter, half and three quarters of the angle rather than of the width:
        // the first lies at about 0.71 of the half span from the middle.
        foreach (var share in (ReadOnlySpan<float>)[0.25f, 0.5f, 0.75f])
        {
            // Same curve as the arches but with Rise - 0.2, so at the crown a tie runs 0.05 higher
            // than the centre of the tube. Change both together, or the ties leave the arches.
            float aside = -MathF.Cos(MathF.PI * share) * half, up = Eaves + MathF.Sin(MathF.PI * share) * (Rise - 0.2f);
            ribs.Cylinder(alongX ? new Vector3(run.From + 0.1f, up, middle + aside) : new Vector3(middle + aside, up, run.From + 0.1f), alongX ? new Vector3(run.To - 0.1f, up, middle + aside) : new Vector3(middle + aside, up, run.To - 0.1f), 0.07f, 4);
        }

        _kit.Backdrop("Hangar ribs", ribs.Build("Hangar ribs"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>
    /// Builds one door leaf around x = 0 with its lower edge at height 0, so foot is the middle of
    /// that edge. The yaw then turns its width from x to z for doors in an east or west wall.
    /// </summary>
    private void Leaf(Vector3 foot, float yaw, float wide)
    {
        const float High = 6.3f;
        var leaf = new MeshBuilder().Painted(Color.Hex("#77806c"), PaleOlive).BevelBox(new Vector3(0f, High * 0.5f, 0f), new Vector3(wide, High, 0.1f), 0.02f);
        // Upright ribs every 0.62, starting 0.3 from the left edge; a leaf 5 wide gets eight. They
        // reach from 0.9 to 6.2 and so begin above the warning stripes, which end at 0.75.
        for (var x = -wide * 0.5f + 0.3f; x < wide * 0.5f; x += 0.62f) leaf.BevelBox(new Vector3(x, High * 0.5f + 0.4f, 0f), new Vector3(0.12f, High - 1f, 0.2f), 0.02f);
        // Rounded down to whole stripes, which are then stretched to fill the leaf: 4.6 gives
        // nine, each about 0.513 wide.
        var stripes = (int)(wide / 0.5f);
        // The stripes together are 0.02 wider than the leaf, so they stand out by 0.01 at either
        // edge and do not share its end faces. A leaf narrower than 0.5 gets none.
        for (var i = 0; i < stripes; i++) leaf.Painted(i % 2 == 0 ? RedPaint : Ivory).Box(new Vector3((i + 0.5f - stripes * 0.5f) * (wide + 0.02f) / stripes, 0.45f, 0f), new Vector3((wide + 0.02f) / stripes, 0.6f, 0.22f));
        _kit.Cladding("Metal leaf", leaf.Repaint(Weathered).Build("Metal leaf"), _kit.Palette.Painted, foot, yaw, shadows: true);
    }

    /// <summary>An engine that waits on its trolley.</summary>
    private static Mesh EngineStand()
    {
        // The origin is on the floor under the middle of the trolley, and the engine points along
        // z. Heights below count from there.
        var shape = new MeshBuilder().Painted(Amber, Ivory);
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        {
            shape.BevelBox(new Vector3(x, 0.3f, 0f), new Vector3(0.1f, 0.12f, 3f), 0.02f);
            foreach (var z in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(x, 0.6f, z), new Vector3(0.08f, 0.6f, 0.08f), 0.01f);
        }

        // The engine lies on these.
        foreach (var z in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(0f, 0.71f, z), new Vector3(1f, 0.12f, 0.08f), 0.01f);
        // The wheels have their axis at 0.17 and a radius of 0.17, so they just touch the floor.
        shape.Painted(Color.Hex("#23282a"));
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0.6f])
            foreach (var z in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.Cylinder(new Vector3(x - 0.05f, 0.17f, z), new Vector3(x + 0.05f, 0.17f, z), 0.17f, 10);
        // The engine thickens from 0.34 to 0.52 towards the back around an axis at 1.15. Above the
        // cross beams its underside is at about 0.74 in front and 0.66 behind, and the beams span
        // 0.65 to 0.77, so it sinks into both and no gap shows.
        shape.Painted(Color.Hex("#9aa0a0"), Color.White).Loft([(new(0f, 1.15f, -1.7f), 0.34f), (new(0f, 1.15f, -0.9f), 0.42f), (new(0f, 1.15f, 0.6f), 0.46f), (new(0f, 1.15f, 1.5f), 0.52f)], 14);
        // The bands have a radius of 0.53, just above the widest part of the engine, so they stand
        // out along its whole length.
        foreach (var z in (ReadOnlySpan<float>)[-0.6f, 0f, 0.5f, 1.1f]) shape.Painted(Color.Hex("#6d5b48")).Cylinder(new Vector3(0f, 1.15f, z), new Vector3(0f, 1.15f, z + 0.08f), 0.53f, 14);
        return shape.Painted(Color.Hex("#17191a")).Cylinder(new Vector3(0f, 1.15f, 1.5f), new Vector3(0f, 1.15f, 1.52f), 0.42f, 14).Occlude(0.3f, 0.5f, floor: 0f).Build("Engine stand");
    }

    /// <summary>A crash tender: red, with a monitor on its roof.</summary>
    private static Mesh Tender()
    {
        Color red = Color.Hex("#b0382b"), edge = Color.Hex("#e48a74");
        // The body spans z -2.96 to 1.4 and the cab 1.45 to 3.15, which leaves a narrow joint
        // between them. Front is towards positive z.
        var shape = new MeshBuilder().Painted(red, edge).BevelBox(new Vector3(0f, 1.7f, -0.78f), new Vector3(2.3f, 1.8f, 4.36f), 0.08f).BevelBox(new Vector3(0f, 1.6f, 2.3f), new Vector3(2.3f, 1.9f, 1.7f), 0.12f);
        shape.Painted(Ivory, Color.White).BevelBox(new Vector3(0f, 1.25f, 0.1f), new Vector3(2.36f, 0.2f, 6.2f), 0.02f).BevelBox(new Vector3(0f, 2.66f, 2.2f), new Vector3(2.1f, 0.14f, 1.4f), 0.03f);
        shape.Painted(Dark).BevelBox(new Vector3(0f, 0.74f, -0.1f), new Vector3(0.9f, 0.24f, 5.7f), 0.03f);
        // The axles need no caps, because their ends at 0.9 are hidden in the wheels, which begin
        // at 0.85. Both lists of z values must stay the same.
        foreach (var z in (ReadOnlySpan<float>)[-2.1f, -0.9f, 2.1f]) shape.Cylinder(new Vector3(-0.9f, 0.52f, z), new Vector3(0.9f, 0.52f, z), 0.12f, 8, caps: false);
        shape.Painted(Color.Hex("#1f2a30")).Box(new Vector3(0f, 2.05f, 3.16f), new Vector3(2f, 0.7f, 0.02f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The pane straddles the side of the cab at 1.15 and shows just 0.015 in front of it.
            shape.Box(new Vector3(side * 1.155f, 2.05f, 2.4f), new Vector3(0.02f, 0.62f, 1f));
            // Three shutters per side, 1.2 long and 1.4 apart, so 0.2 of red stays visible between
            // them.
            for (var i = 0; i < 3; i++) shape.Painted(Color.Hex("#b9bfbf"), Color.White).BevelBox(new Vector3(side * 1.155f, 1.9f, -2.3f + i * 1.4f), new Vector3(0.03f, 0.95f, 1.2f), 0.01f);
            foreach (var z in (ReadOnlySpan<float>)[-2.1f, -0.9f, 2.1f]) shape.Painted(Color.Hex("#1b1c1d")).Cylinder(new Vector3(side * 0.85f, 0.52f, z), new Vector3(side * 1.18f, 0.52f, z), 0.52f, 14);
            // Paint stays set in the builder until it is changed. The loop leaves it at tyre
            // black, so the glass colour is set again for the window of the second side.
            shape.Painted(Color.Hex("#1f2a30"));
        }

        // The monitor's post rises from the roof of the body at 2.6, and the barrel starts a
        // little behind the top of the post and points forward over the cab.
        shape.Painted(Color.Hex("#c9cdce"), Color.White).Cylinder(new Vector3(0f, 2.6f, 0.6f), new Vector3(0f, 2.95f, 0.6f), 0.12f, 8).Cylinder(new Vector3(0f, 2.95f, 0.5f), new Vector3(0f, 3.15f, 1.7f), 0.09f, 8);
        // The light bar rests on the roof plate of the cab, whose top is at 2.73.
        return shape.Painted(Color.Hex("#ffb040")).BevelBox(new Vector3(0f, 2.8f, 2.5f), new Vector3(1.2f, 0.14f, 0.2f), 0.03f).Occlude(0.4f, 0.5f, floor: 0f).Build("Crash tender");
    }

    /// <summary>
    /// Works on the coordinates of the mesh before it is placed. Walls built in world coordinates
    /// get dirt that varies over the map, whereas leaves are built around one origin and show the
    /// same pattern wherever they stand.
    /// </summary>
    private static Color Weathered(Vector3 at, Vector3 normal, Color color)
    {
        // Height counts 0.5 and z counts fully in the second coordinate, so patches are stretched
        // upwards, and walls along x or z both get variation.
        var patch = Noise.Layered(at.X * 0.7f + 4f, at.Y * 0.5f + at.Z + 12f, 3);
        // Noise first sets the brightness, from 0.78 upwards, then blends in brown above 0.55. At
        // 0.7 the blend is 0.225; it stops at one half from about 0.88, so the paint's own colour
        // still shows through.
        return Color.Lerp(color.Times(0.78f + 0.34f * patch), new Color(0.42f, 0.32f, 0.25f), Maths.Clamp01((patch - 0.55f) * 3f) * 0.5f);
    }
}

namespace Quellor.Content;

/// <summary>The quarter north of Main Street: school, courtyard houses, and the clock tower that one sees from everywhere.</summary>
public sealed partial class Dustline
{
    private const float SchoolRoof = 4f;

    private void BuildOldTown()
    {
        _kit.Group("Old quarter");
        BuildSchool();
        _kit.House("Houses NW", (-42f, -27f), (13f, 25f), 3.6f, "S 1.8@-35, E 1.8@20, N 1.8@-31, wS 1.2@-38.6, wS 1.2@-30, wE 1.2@16", Whitewash, _kit.Palette.Roof);
        Crest((-42f, -27f), (13f, 25f), 3.9f, Whitewash);
        BeamEnds(new Vector3(-42f, 3.35f, 13f), new Vector3(-27f, 3.35f, 13f), 180f);
        BeamEnds(new Vector3(-27f, 3.35f, 13f), new Vector3(-27f, 3.35f, 25f), 90f);
        Awning(new Vector3(-35f, 2.9f, 13f), 180f, 2.6f, Saffron, Ivory);
        Rug(new Vector3(-32.6f, 1.75f, 13f), 180f, Color.Hex("#7a3550"), Ivory);
        foreach (var (x, size) in (ReadOnlySpan<(float, float)>)[(-36.6f, 1f), (-37.1f, 0.7f), (-28f, 1.1f)]) Jar(new Vector3(x, 0f, 12.4f), size, Rust);
        RoofTank(new Vector3(-29f, 3.9f, 23f), Color.Hex("#3d4a50"));
        HangUp("White house fittings");
        BuildCourtyard();
        ClockTower(new Vector3(-30.25f, 0f, 46.25f));
        Reservoir(new Vector3(4f, 0f, 39f));
    }

    private void BuildSchool()
    {
        _kit.House("School", (-22f, -6f), (23f, 34f), 3.7f, "S 2.4@-14, N 2@-10, E 2@31, wW 3@28, wS 2@-18.4, wS 2@-9.4", Sage, _kit.Palette.Roof);
        RoofEdge("School", (-22f, -6f), (23f, 34f), SchoolRoof, 0.6f, ('W', 32.5f, 34f));
        _kit.Steps("Stone stair", (-22f, -14.5f), (34f, 35.8f), SchoolRoof, towards: 270f, Sage);
        _kit.Block("Stone stair top", (-23.8f, -22f), (32.5f, 35.8f), SchoolRoof, Sage);
        _kit.Costly(new Vector3(-23.8f, 0.4f, 23f), new Vector3(-6f, 5f, 35.8f));
        _kit.Sign("SCHOOL", new Vector3(-14f, 3.34f, 22.97f), 0f, 0.5f, Color.Hex("#3d6a52"));
        for (var i = 0; i < 6; i++) _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-19f + i % 3 * 2.6f, 0f, 26.6f + i / 3 * 2.6f), 0f);
        _kit.HangingLamp(new Vector3(-14f, 2.5f, 28.5f), 3.7f, 7f, 9f);
        _dress.Painted(Color.Hex("#2f4b40"), Color.Hex("#a87b50")).BevelBox(new Vector3(-16f, 1.8f, 33.66f), new Vector3(3.6f, 1.2f, 0.06f), 0.03f);
        Cooler(new Vector3(-6f, 2.6f, 27f), 90f);
        RoofTank(new Vector3(-7.4f, SchoolRoof, 24.6f), Color.Hex("#c7bda6"));
        Laundry(new Vector3(-6f, 3.4f, 24.2f), new Vector3(4.6f, 4.6f, 37.2f));
        HangUp("School fittings");
    }

    /// <summary>Rooms around a square of sky with a palm in it.</summary>
    private void BuildCourtyard()
    {
        _kit.House("Courtyard house", (-42f, -27f), (31f, 43f), 4.4f, "E 2.4@37, S 2.4@-34, W 1.8@40, wE 1.2@33.4, wS 1.2@-39", Ochre, _kit.Palette.Roof, ((-38f, -31f), (34f, 40f)));
        foreach (var x in (ReadOnlySpan<float>)[-38.2f, -30.8f])
            foreach (var z in (ReadOnlySpan<float>)[33.8f, 40.2f]) _kit.Block("Stone pillar", (x - 0.22f, x + 0.22f), (z - 0.22f, z + 0.22f), 4.4f, Whitewash);
        _kit.Block("Stone basin", (-35.6f, -33.4f), (37f, 39.2f), 0.45f, Surfaces.Tiles("#4fa39a"));
        _kit.Block("Sand in the basin", (-35.35f, -33.65f), (37.25f, 38.95f), 0.47f, _kit.Palette.Ground);
        _kit.Palm(-34.5f, 38.1f, 7.4f);
        Crest((-42f, -27f), (31f, 43f), 4.7f, Ochre);
        BeamEnds(new Vector3(-27f, 4.1f, 31f), new Vector3(-27f, 4.1f, 43f), 90f);
        BeamEnds(new Vector3(-42f, 4.1f, 31f), new Vector3(-27f, 4.1f, 31f), 180f);
        LatticeBay(new Vector3(-30f, 2f, 31f), 180f);
        Awning(new Vector3(-27f, 2.95f, 37f), 90f, 3f, Teal, Ivory);
        Rug(new Vector3(-41.7f, 1.9f, 35f), 90f, Color.Hex("#9c3f2e"), Saffron);
        HangUp("Courtyard fittings");
    }

    /// <summary>It stopped at ten past four.</summary>
    private void ClockTower(Vector3 foot)
    {
        const float Half = 1.75f, Shaft = 14.4f, Bells = 17.6f, Face = 12.5f, Dial = 1.12f;
        var body = new Piece("Stone clock tower");
        body.Solid(foot + new Vector3(-Half, 0f, -Half), foot + new Vector3(Half, 19f, Half));
        var shape = body.Shape;
        // Only bevels with a paint of their own carry the texture on.
        shape.Painted(Color.White, Color.White).Push(foot).BevelBox(new Vector3(0f, 1.2f, 0f), new Vector3(Half * 2f, 2.4f, Half * 2f), 0.08f).BevelBox(new Vector3(0f, (2.4f + Shaft) * 0.5f, 0f), new Vector3(3.1f, Shaft - 2.4f, 3.1f), 0.06f);
        foreach (var y in (ReadOnlySpan<float>)[5.6f, 10.6f, Shaft]) shape.BevelBox(new Vector3(0f, y, 0f), new Vector3(3.5f, 0.36f, 3.5f), 0.05f);
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
            foreach (var z in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.BevelBox(new Vector3(x, (Shaft + Bells) * 0.5f, z), new Vector3(0.62f, Bells - Shaft, 0.62f), 0.05f);
        shape.BevelBox(new Vector3(0f, Bells + 0.2f, 0f), new Vector3(3.4f, 0.5f, 3.4f), 0.06f).Pop();
        body.StandAsSeen(_kit.Root, Whitewash);

        _dress.Push(foot).Painted(Color.Hex("#2f8f88")).Lathe([new(1.46f, Bells + 0.45f), new(1.5f, Bells + 0.9f), new(1.38f, Bells + 1.6f), new(1f, Bells + 2.3f), new(0.4f, Bells + 2.85f), new(0f, Bells + 3.05f)], 18, 60f);
        _dress.Painted(Saffron).Cylinder(new Vector3(0f, Bells + 3f, 0f), new Vector3(0f, Bells + 4.3f, 0f), 0.05f, 6).Sphere(new Vector3(0f, Bells + 3.4f, 0f), 0.17f, 8).Sphere(new Vector3(0f, Bells + 3.8f, 0f), 0.11f, 8);
        _dress.Painted(Color.Hex("#8a6a3a")).Lathe([new(0f, 15.3f), new(0.62f, 15.3f), new(0.5f, 15.5f), new(0.4f, 16.2f), new(0.2f, 16.6f), new(0f, 16.7f)], 14).Cylinder(new Vector3(0f, 16.6f, 0f), new Vector3(0f, Bells, 0f), 0.06f, 6);
        foreach (var yaw in (ReadOnlySpan<float>)[0f, 90f, 180f, 270f])
        {
            _dress.Push(new Vector3(0f, Face, 0f), Look.Yaw(yaw)).Push(new Vector3(0f, 0f, 1.56f));
            _dress.Painted(Color.Hex("#2f7d76")).Cylinder(Vector3.Zero, new Vector3(0f, 0f, 0.08f), Dial + 0.14f, 24).Painted(Ivory).Cylinder(new Vector3(0f, 0f, 0.08f), new Vector3(0f, 0f, 0.1f), Dial, 24).Painted(Color.Hex("#2b2723"));
            for (var hour = 0; hour < 12; hour++) _dress.Push(Vector3.Zero, Look.Euler(0f, 0f, hour * 30f)).Box(new Vector3(0f, Dial - 0.16f, 0.11f), new Vector3(0.07f, 0.2f, 0.02f)).Pop();
            // Seen from outside, hours run the other way around.
            foreach (var (turn, long_, wide) in (ReadOnlySpan<(float, float, float)>)[(125f, 0.6f, 0.1f), (60f, 0.88f, 0.07f)]) _dress.Push(Vector3.Zero, Look.Euler(0f, 0f, turn)).Box(new Vector3(0f, long_ * 0.5f, 0.125f), new Vector3(wide, long_, 0.02f)).Pop();
            _dress.Pop();
            foreach (var y in (ReadOnlySpan<float>)[-8.6f, -4.4f]) _dress.Painted(Color.Hex("#4a3a2c")).Box(new Vector3(0f, y, 1.55f), new Vector3(0.34f, 1.3f, 0.04f));
            _dress.Pop();
        }

        _dress.Pop();
        HangUp("Clock");
    }

    private void Reservoir(Vector3 foot)
    {
        const float Radius = 1.95f, High = 5.2f;
        var shape = new MeshBuilder { Paint = new Color(0.92f, 0.88f, 0.8f) }.Lathe([new(Radius, 0f), new(Radius, High), new(Radius * 0.5f, High + 0.6f), new(0f, High + 0.8f)], 22, 30f)
            .Repaint(static (at, _, color) => Color.Lerp(color, new Color(0.74f, 0.46f, 0.3f), Maths.SmoothStep(0f, 1f, (Noise.Layered(at.X * 0.8f + at.Z, at.Y * 0.25f + 8f, 3) - 0.5f) * 4f) * 0.7f));
        var hull = new MeshBuilder().Lathe([new(Radius, 0f), new(Radius, High), new(0f, High + 0.8f)], 12).Build("Water tank");
        _kit.Put("Tank metal", shape.Build("Water tank"), _kit.Palette.Plates, foot).Add<MeshCollider>(tank => (tank.Mesh, tank.Convex) = (hull, true));
        _dress.Push(foot).Painted(Color.Hex("#6d6354"));
        foreach (var y in (ReadOnlySpan<float>)[0.3f, 2f, 3.7f, High - 0.1f])
        {
            _dress.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.1f, 0f), Radius + 0.015f, 22, caps: false);
            // They hold the ladder.
            foreach (var x in (ReadOnlySpan<float>)[-0.24f, 0.24f]) _dress.Box(new Vector3(x, y + 0.05f, -Radius - 0.06f), new Vector3(0.03f, 0.03f, 0.16f));
        }

        foreach (var x in (ReadOnlySpan<float>)[-0.24f, 0.24f]) _dress.Cylinder(new Vector3(x, 0f, -Radius - 0.14f), new Vector3(x, High + 0.9f, -Radius - 0.14f), 0.025f, 4, caps: false);
        for (var y = 0.3f; y < High + 0.7f; y += 0.36f) _dress.Box(new Vector3(0f, y, -Radius - 0.14f), new Vector3(0.48f, 0.03f, 0.03f));
        _dress.Pop();
        HangUp("Tank fittings");
    }
}

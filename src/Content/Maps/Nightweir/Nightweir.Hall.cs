namespace Quellor.Content;

/// <summary>The turbine hall with its torn roof, the control gallery in it, and the switchgear behind it.</summary>
public sealed partial class Nightweir
{
    private const float Gallery = 3.4f, HallTop = 12.4f;

    private static readonly (float From, float To) HallX = (4f, 37.6f), HallZ = (-5.5f, 17f), AnnexX = (37.6f, 44f), AnnexZ = (-5.5f, 12f), TornX = (18.3f, 24.7f), TornZ = (-4f, 16f);

    private const string HallOpenings =
        "W 6@5.5 h5, N 2.4@15.2 h2.6, N 1.6@31.8 s3.4 h5.9, S 2@13 h2.6, S 2@30.6 h2.6, E 2@-2.8 h2.6, E 1.6@8.8 s3.4 h5.9, wN 3@10 s5 h8, wS 3@21 s6 h9, wN 3@26 s6.6 h9, wS 3@9 s6 h9, wW 3@-2.4 s6 h9, wW 3@13.4 s6 h9";

    private const string AnnexOpenings = "W 2@-2.8 h2.6, W 1.6@8.8 s3.4 h5.9, E 2@-3 h2.6, N 2.4@40.8 s3.4 h5.9, S 2@41 h2.6";

    private void BuildHall()
    {
        _kit.Group("Turbines");
        _kit.House("Turbine hall", HallX, HallZ, HallTop, HallOpenings, _kit.Palette.Concrete, null);
        // In parts, so that none of them reaches over the hole.
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((HallX.From, TornX.From), HallZ), ((TornX.To, HallX.To), HallZ), (TornX, (HallZ.From, TornZ.From)), (TornX, (TornZ.To, HallZ.To))])
            _kit.Block("Metal hall roof", x, z, (HallTop, HallTop + 0.3f), _kit.Palette.Roof);
        _kit.Glaze(HallX, HallZ, HallOpenings);
        _kit.Land("Tiles floor", (4.3f, 37.3f), (-5.2f, 16.7f), 0.02f, Surfaces.Tiles("#8e9c97"), 1.5f, static (x, z) => Color.White.Times((0.5f + 0.5f * Noise.Layered(x * 0.2f, z * 0.2f, 3)) * (x is > 17f and < 26f ? 0.66f : 1f)), (PitX, PitZ));
        Trusses();
        Crane();
        Unit(new Vector3(10.75f, 0f, -1.25f), "1");
        Unit(new Vector3(18.25f, 0f, -0.4f), "2");
        Unit(new Vector3(17.75f, 0f, 10.85f), "3");
        OpenUnit();
        HallWalls();
        // Its letters glow: it is read from the far end of the yard.
        _kit.Backdrop("Lettering", Lettering.Word("TURBINE HALL", 1.1f), new Material("Lit letters") { Shading = Shading.Unlit, Color = Color.Hex("#f0d9a0") }, new Vector3(3.96f, 7.5f, 5.5f), 90f);
    }

    /// <summary>Piers that carry the rails of the crane, paint up to the shoulder, and pipes.</summary>
    private void HallWalls()
    {
        const float West = 4.3f, South = -5.2f, North = 16.7f, High = 9.12f;
        var piers = new MeshBuilder().Painted(new Color(0.86f, 0.86f, 0.86f), Color.White);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)
                 [(5.6f, South), (11.4f, South), (17f, South), (24.5f, South), (28.4f, South), (34.5f, South), (6.6f, North), (12.6f, North), (18.5f, North), (22.8f, North), (29.4f, North), (35f, North)])
            piers.BevelBox(new Vector3(x, High * 0.5f - 0.02f, z), new Vector3(0.56f, High, 0.44f), 0.03f).BevelBox(new Vector3(x, High - 0.24f, z - 0.12f * MathF.Sign(z)), new Vector3(0.7f, 0.48f, 0.56f), 0.03f);
        foreach (var z in (ReadOnlySpan<float>)[0.8f, 10.2f]) piers.BevelBox(new Vector3(West, HallTop * 0.5f - 0.02f, z), new Vector3(0.44f, HallTop, 0.56f), 0.03f);
        _kit.Cladding("Hall piers", piers.Build("Hall piers"), _kit.Palette.Concrete, shadows: true);
        // Not behind the stairs.
        _kit.Panelling(HallX, HallZ, 1.5f, HallOpenings + ", S 7@24.25, N 7@24.25", Surfaces.Plaster("#4f7f7a"));
        var shape = new MeshBuilder().Pipe(Lagging, 0.11f, new(West, 4.4f, South + 0.34f), new(25f, 4.4f, South + 0.34f), new(25f, 4.4f, South)).Pipe(Lagging, 0.07f, new(West, 4.1f, South + 0.3f), new(25f, 4.1f, South + 0.3f), new(25f, 4.1f, South)).Pipe(Lagging, 0.11f, new(West, 4.2f, North - 0.34f), new(25f, 4.2f, North - 0.34f), new(25f, 4.2f, North));
        shape.Clock(new Vector3(West, 6.6f, 5.5f), 270f, 0.6f).FuseBox(new Vector3(West, 1.7f, 9.3f), 270f, pipe: 10.25f, size: 1.4f).Extinguisher(new Vector3(West, 1.3f, 1.6f), 270f).Hooks(new Vector3(8.6f, 1.9f, South), 180f, 7, Oilskin, Helmet).Notices(new Vector3(15.4f, 1.9f, South), 180f);
        _kit.Cladding("Hall fittings", shape.Build("Hall fittings"), _kit.Palette.Painted);
    }

    /// <summary>Steel under the roof; where it was hit, it hangs down.</summary>
    private void Trusses()
    {
        var steel = new MeshBuilder();
        for (var x = 6.8f; x < 37f; x += 3.9f)
        {
            var torn = x > TornX.From - 0.4f && x < TornX.To + 0.4f;
            steel.Painted(Color.Hex("#3c5a5c"), Color.Hex("#7fa0a2"));
            if (torn)
            {
                Bent(steel, x, HallZ.From + 0.3f, 1f);
                Bent(steel, x, HallZ.To - 0.3f, -1f);
                continue;
            }

            steel.Box(new Vector3(x, HallTop - 0.2f, 5.75f), new Vector3(0.16f, 0.16f, 21.8f)).Box(new Vector3(x, HallTop - 1.5f, 5.75f), new Vector3(0.14f, 0.14f, 21.8f));
            for (var z = -5f; z < 16f; z += 2.7f) steel.Cylinder(new Vector3(x, HallTop - 1.5f, z), new Vector3(x, HallTop - 0.2f, z + 1.35f), 0.045f, 4, caps: false).Cylinder(new Vector3(x, HallTop - 0.2f, z + 1.35f), new Vector3(x, HallTop - 1.5f, z + 2.7f), 0.045f, 4, caps: false);
        }

        _kit.Backdrop("Trusses", steel.Build("Trusses"), _kit.Palette.Painted, shadows: true);
        TornSheets();
    }

    /// <summary>Half a truss that was cut through in the middle: it hangs down towards the floor, bars and all.</summary>
    private static void Bent(MeshBuilder steel, float x, float wall, float away)
    {
        ReadOnlySpan<Vector2> upper = [new(0f, 0.2f), new(1.6f, 0.24f), new(3.2f, 0.4f), new(4.4f, 0.95f), new(5.3f, 1.9f), new(5.9f, 3.3f)], lower = [new(0f, 1.5f), new(1.5f, 1.52f), new(2.8f, 1.66f), new(3.7f, 2.1f), new(4.3f, 2.8f), new(4.7f, 3.8f)];
        for (var i = 1; i < upper.Length; i++)
        {
            Bar(upper[i - 1], upper[i], 0.14f);
            Bar(lower[i - 1], lower[i], 0.12f);
            Bar(upper[i - 1], lower[i], 0.07f);
            if (i < upper.Length - 1) Bar(lower[i], upper[i], 0.07f);
        }

        void Bar(Vector2 from, Vector2 to, float thick)
        {
            Vector3 a = At(from), b = At(to);
            steel.Push((a + b) * 0.5f, Look.Along(b - a)).Box(Vector3.Zero, new Vector3(thick, thick, Vector3.Distance(a, b) + thick * 0.5f)).Pop();
        }

        Vector3 At(Vector2 place) => new(x + 0.04f * place.Y * place.Y, HallTop - place.Y, wall + away * place.X);
    }

    /// <summary>Sheets of the roof are bent down over the edge of the hole: not far, or whoever stands below would see them hang in the sky.</summary>
    private void TornSheets()
    {
        // Each edge has its own, so that none of them reaches over the hole.
        var (edges, dice) = (new MeshBuilder[] { new(), new() }, new Dice(8));
        for (var i = 0; i < 11; i++)
        {
            var (sheets, edge, side) = i % 2 == 0 ? (edges[0], TornX.From, 1f) : (edges[1], TornX.To, -1f);
            var z = dice.Range(TornZ.From + 0.6f, TornZ.To - 0.6f);
            var wide = dice.Range(0.8f, 1.5f);
            sheets.Painted(Color.White.Times(dice.Range(0.6f, 0.95f))).Box(new Vector3(edge + side * 0.02f, HallTop + 0.14f, z), new Vector3(0.03f, 0.36f, wide));
            sheets.Push(new Vector3(edge + side * 0.02f, HallTop, z), Look.Euler(0f, 0f, -side * dice.Range(0f, 10f))).Box(new Vector3(side * 0.25f, 0f, 0f), new Vector3(0.52f, 0.03f, wide));
            sheets.Push(new Vector3(side * 0.5f, 0f, 0f), Look.Euler(0f, 0f, -side * dice.Range(0f, 14f))).Box(new Vector3(side * 0.14f, 0f, 0f), new Vector3(0.3f, 0.03f, wide)).Pop().Pop();
        }

        foreach (var sheets in edges) _kit.Backdrop("Torn sheets", sheets.Build("Torn sheets"), _kit.Palette.Roof, shadows: true);
    }

    /// <summary>A travelling crane that was lifting the fourth rotor.</summary>
    private void Crane()
    {
        var shape = new MeshBuilder().Painted(Amber, Color.Hex("#f2cd84"));
        foreach (var x in (ReadOnlySpan<float>)[10.1f, 11.5f]) shape.BevelBox(new Vector3(x, 9.9f, 5.75f), new Vector3(0.36f, 0.8f, 21.6f), 0.03f);
        shape.BevelBox(new Vector3(10.8f, 10.6f, 11f), new Vector3(1.9f, 0.6f, 1.8f), 0.05f);
        shape.Painted(Color.Hex("#3c5a5c"), Color.Hex("#7fa0a2"));
        foreach (var z in (ReadOnlySpan<float>)[HallZ.From + 0.55f, HallZ.To - 0.55f]) shape.BevelBox(new Vector3(20.8f, 9.3f, z), new Vector3(32.8f, 0.34f, 0.4f), 0.02f);
        shape.Painted(Color.Hex("#2b2f30"));
        foreach (var x in (ReadOnlySpan<float>)[10.5f, 11.1f]) shape.Cylinder(new Vector3(x, 10.4f, 11f), new Vector3(x, 3.2f, 11f), 0.025f, 4, caps: false);
        shape.Painted(Amber, Color.Hex("#f2cd84")).BevelBox(new Vector3(10.8f, 2.9f, 11f), new Vector3(0.8f, 0.6f, 0.3f), 0.06f);
        _kit.Cladding("Hall crane", shape.Build("Hall crane"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>The top of a generator: a ring of bolts, a cap, and its number.</summary>
    private void Unit(Vector3 foot, string number)
    {
        var shape = new MeshBuilder().Painted(Teal, TealEdge).Lathe([new(2.3f, 0f), new(2.3f, 1.15f), new(2.1f, 1.3f), new(1.35f, 1.34f), new(1.35f, 1.62f), new(0.9f, 1.8f), new(0f, 1.8f)], 26, 24f);
        shape.Painted(Color.Hex("#c9d6d3"), Color.White).Cylinder(new Vector3(0f, 0.5f, 0f), new Vector3(0f, 0.66f, 0f), 2.325f, 26, caps: false);
        for (var i = 0; i < 20; i++) shape.Painted(Color.Hex("#3b4547")).Cylinder(Look.Yaw(i * 18f).Forward() * 1.8f + Vector3.UnitY * 1.28f, Look.Yaw(i * 18f).Forward() * 1.8f + Vector3.UnitY * 1.4f, 0.06f, 6);
        var mesh = shape.Occlude(0.4f, 0.35f, floor: 0f).Build("Unit");
        var made = _kit.Put("Unit_Metal", mesh, _kit.Palette.Painted, foot);
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));
        // Shots pass over its shoulder, but nobody climbs there.
        new SceneObject("Bar", made.Transform) { Layer = GameLayers.PlayerClip }.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, 1.8f, 0f), 2.3f, 12).Build("Unit"), true));
        _kit.Sign(number, foot + new Vector3(-2.36f, 0.98f, 0f), 90f, 0.34f, Color.Hex("#dfe9e7"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            _kit.CoverSpot(foot + new Vector3(side * 3f, 0f, 0f), new Vector3(-side, 0f, 0f), low: false);
            _kit.CoverSpot(foot + new Vector3(0f, 0f, side * 3f), new Vector3(0f, 0f, -side), low: false);
        }
    }

    /// <summary>The fourth: an open pit, its rotor beside it.</summary>
    private void OpenUnit()
    {
        const float Floor = -2.5f;
        var concrete = Surfaces.Concrete("#9da39f");
        _kit.Land("Concrete pit", PitX, PitZ, Floor, concrete, 1.4f, Stained);
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((5.2f, 5.5f), (7.3f, 14.9f)), ((13f, 13.3f), (7.3f, 14.9f)), ((5.5f, 13f), (7.3f, 7.6f)), ((5.5f, 13f), (14.6f, 14.9f))]) _kit.Block("Concrete pit side", x, z, (Floor, -0.01f), concrete);
        _kit.Stairs("Metal pit stair E", (8.5f, 12.98f), (12.8f, 14.57f), (Floor, 0f), towards: 90f, _kit.Palette.Steel, rails: "S");
        _kit.Stairs("Metal pit stair N", (5.53f, 6.9f), (9.4f, 14.58f), (Floor, 0f), towards: 0f, _kit.Palette.Steel, rails: "E");
        _kit.Rail(new Vector3(5.57f, 0f, 7.66f), new Vector3(12.94f, 0f, 7.66f));
        _kit.Rail(new Vector3(12.94f, 0f, 7.66f), new Vector3(12.94f, 0f, 12.7f));
        _kit.Rail(new Vector3(5.57f, 0f, 7.66f), new Vector3(5.57f, 0f, 12.9f));
        _kit.Rail(new Vector3(7f, 0f, 14.54f), new Vector3(11.6f, 0f, 14.54f));
        _kit.Costly(new Vector3(5.5f, -2.7f, 7.6f), new Vector3(13f, 0.6f, 14.6f));
        var rotor = new MeshBuilder().Painted(Color.Hex("#8a5d3c"), Color.Hex("#c49a76")).Cylinder(Vector3.Zero, new Vector3(0f, 1.6f, 0f), 0.2f, 10);
        for (var i = 0; i < 12; i++) rotor.Painted(Color.Hex("#8a5d3c").Times(0.8f + 0.3f * (i % 2)), Color.Hex("#c49a76")).Push(Vector3.Zero, Look.Yaw(i * 30f)).BevelBox(new Vector3(0f, 0.75f, 0.52f), new Vector3(0.2f, 1.2f, 0.6f), 0.03f).Pop();
        _kit.PutMachine("Rotor_Metal", rotor.Build("Rotor"), new Vector3(10.7f, Floor, 10.8f));
    }

    private void BuildGallery()
    {
        _kit.Group("Watch room");
        _kit.Block("Concrete gallery", (27.5f, 37.3f), (-5.2f, 16.7f), (Gallery - 0.3f, Gallery), Surfaces.Concrete("#a9aea8"));
        foreach (var z in (ReadOnlySpan<float>)[-1.6f, 2f, 9f, 12.6f]) new Piece("Concrete post").Bevelled(new Vector3(27.7f, 0f, z - 0.2f), new Vector3(28.1f, Gallery - 0.3f, z + 0.2f), 0.03f).Stand(_kit.Root, _kit.Palette.Concrete);
        _kit.Block("Metal parapet", (27.5f, 27.65f), (-3.1f, 14.6f), (Gallery, Gallery + 0.9f), _kit.Palette.Steel);
        // Frames of the sight glass that is gone.
        var frame = new MeshBuilder().Painted(Teal, TealEdge);
        foreach (var z in (ReadOnlySpan<float>)[-3.05f, 0.5f, 4f, 7.5f, 11f, 14.55f]) frame.BevelBox(new Vector3(27.57f, Gallery + 1.65f, z), new Vector3(0.1f, 1.5f, 0.1f), 0.015f);
        frame.BevelBox(new Vector3(27.57f, Gallery + 2.42f, 5.75f), new Vector3(0.12f, 0.14f, 17.7f), 0.02f);
        _kit.Backdrop("Sight frames", frame.Build("Sight frames"), _kit.Palette.Painted, shadows: true);
        _kit.Stairs("Metal hall stair N", (21f, 27.5f), (14.6f, 16.6f), Gallery, towards: 90f, _kit.Palette.Steel, rails: "S");
        _kit.Stairs("Metal hall stair S", (21f, 27.5f), (-5.2f, -3.2f), Gallery, towards: 90f, _kit.Palette.Steel, rails: "N");
        _kit.Gallery("Metal balcony", (28f, 36f), (17f, 18.8f), Gallery, "N, E");
        _kit.Stairs("Metal balcony stair", (21.5f, 28f), (17f, 18.8f), Gallery, towards: 90f, _kit.Palette.Steel, rails: "N");
        _kit.Costly(new Vector3(21f, 0.2f, 14.6f), new Vector3(27.5f, 4.4f, 18.8f));
        _kit.Costly(new Vector3(21f, 0.2f, -5.2f), new Vector3(27.5f, 4.4f, -3.2f));
        foreach (var z in (ReadOnlySpan<float>)[2.4f, 8f]) Console(new Vector3(29.6f, Gallery, z));
        foreach (var z in (ReadOnlySpan<float>)[11.4f, -1.8f]) Cabinets(new Vector3(33.9f, Gallery, z));
        foreach (var (z, towards) in (ReadOnlySpan<(float, float)>)[(-2.2f, 1f), (5f, 1f), (10.6f, 1f)]) _kit.CoverSpot(new Vector3(28.3f, Gallery, z), -Vector3.UnitX * towards, low: true);
    }

    /// <summary>A desk of dials; some of them are still lit.</summary>
    private void Console(Vector3 at)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#6f8a88"), Color.Hex("#b4cac6")).Push(new Vector3(-1.2f, 0f, 0f), Look.Yaw(90f)).Extrude([new(-0.4f, 0f), new(-0.4f, 0.72f), new(-0.05f, 0.82f), new(0.24f, 1.1f), new(0.4f, 1.1f), new(0.4f, 0f)], 2.4f, 0.02f).Pop();
        var lights = new MeshBuilder();
        var dice = new Dice((int)(at.Z * 10f));
        for (var i = 0; i < 22; i++)
        {
            var spot = new Vector3(-1.05f + i % 11 * 0.21f, i < 11 ? 0.9f : 1.01f, i < 11 ? -0.045f : -0.16f);
            shape.Painted(Color.Hex("#1d2526")).Box(spot, new Vector3(0.13f, 0.05f, 0.05f));
            if (dice.Chance(0.45f)) lights.Painted(dice.Chance(0.3f) ? Color.Hex("#ff5a36") : dice.Chance(0.5f) ? Color.Hex("#6ff0c8") : Color.Hex("#ffc458")).Box(spot + new Vector3(0f, 0.012f, 0.012f), new Vector3(0.06f, 0.04f, 0.04f));
        }

        _kit.PutMachine("Desk_Metal", shape.Occlude(0.3f, 0.4f, floor: 0f).Build("Console"), at, 90f);
        _kit.Backdrop("Console lights", lights.Build("Console lights"), new Material("Console lights") { Shading = Shading.Unlit, Color = new Color(1.3f, 1.3f, 1.3f) }, at, 90f);
    }

    private void Cabinets(Vector3 at)
    {
        var shape = new MeshBuilder();
        for (var i = 0; i < 4; i++)
        {
            var x = -1.12f + i * 0.75f;
            shape.Painted(Color.Hex("#7d9693"), Color.Hex("#bfd2ce")).BevelBox(new Vector3(x, 1.05f, 0f), new Vector3(0.74f, 2.1f, 0.78f), 0.015f).Painted(Color.Hex("#5c7371"), Color.Hex("#9db5b1"));
            foreach (var side in (ReadOnlySpan<float>)[-0.4f, 0.4f]) shape.BevelBox(new Vector3(x, 1.1f, side), new Vector3(0.62f, 1.8f, 0.03f), 0.01f).Box(new Vector3(x + 0.22f, 1.1f, side * 1.06f), new Vector3(0.03f, 0.2f, 0.03f));
        }

        _kit.PutSolid("Cabinet_Steel", shape.Occlude(0.3f, 0.4f, floor: 0f).Build("Cabinets"), _kit.Palette.Painted, at, 90f);
    }

    private void BuildAnnex()
    {
        _kit.Group("Switchgear");
        _kit.House("Annex", AnnexX, AnnexZ, 6.6f, AnnexOpenings, _kit.Palette.Plaster, _kit.Palette.Roof);
        _kit.Land("Concrete annex floor", (37.9f, 43.7f), (-5.2f, 11.7f), 0.02f, Surfaces.Concrete("#9da39f"), 1.5f, Stained);
        _kit.Block("Concrete annex deck", (37.9f, 43.7f), (3f, 11.7f), (Gallery - 0.25f, Gallery), _kit.Palette.Concrete);
        _kit.Wall("Plaster partition", (37.9f, 43.7f), (2.7f, 3f), 6.6f, _kit.Palette.Plaster);
        _kit.Stairs("Metal annex stair", (39.6f, 42f), (12f, 18.5f), Gallery, towards: 180f, _kit.Palette.Steel, rails: "WE");
        _kit.Costly(new Vector3(37.9f, 3.2f, 3f), new Vector3(43.7f, 5f, 12f));
        _kit.Costly(new Vector3(39.6f, 0.2f, 12f), new Vector3(42f, 4.6f, 18.5f));
        Cabinets(new Vector3(43f, Gallery, 6f));
        Cabinets(new Vector3(43f, 0f, 0.4f));
    }
}

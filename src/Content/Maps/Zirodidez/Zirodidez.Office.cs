/*
 * Builds the yard office with its lamps, furniture and roof, starting from BuildOffice. The
 * extents OfficeX and OfficeZ and the string OfficeOpenings are shared by house, panelling and
 * glass, which makes their holes line up. Furniture, parapet and roof gear use literal positions
 * and don't follow when the extents change. ChartMaterial paints the wall chart in code from its
 * own copy of the port's plan.
 */
namespace Quellor.Content;

/// <summary>The yard office, which players hold: a room that somebody has lived in, with a view to all sides.</summary>
public sealed partial class Zirodidez
{
    /// <summary>
    /// An entry is side, width and centre along that wall: S 2.4@-2 is a hole from x -3.2 to -0.8.
    /// PileSalt leaves out the south, west and east entries that have no leading w, so change its
    /// runs along with them.
    /// </summary>
    private const string OfficeOpenings = "N 1.8@-5.5, S 2.4@-2, W 1.8@-5, E 1.8@-6.5, wN 2.4@0, wS 1.6@2, wE 2.4@-1.5, wW 2@-1, wS 1.6@-6";

    /// <summary>
    /// IsOpenGround, PileSalt and the chart repeat these extents as plain numbers.
    /// </summary>
    private static readonly (float From, float To) OfficeX = (-8f, 4f), OfficeZ = (-9.5f, 1.5f);

    private void BuildOffice()
    {
        _kit.Group("Holdout");
        _kit.House("Office", OfficeX, OfficeZ, 3.2f, OfficeOpenings, _kit.Palette.Plaster, _kit.Palette.Concrete);
        _kit.Panelling(OfficeX, OfficeZ, 1f, OfficeOpenings, Surfaces.Plaster("#5f7f78"));
        // The floor stops 0.1 inside the walls' outer lines and rises 0.02 above the yard, so the
        // two surfaces don't coincide.
        _kit.Block("Wood floor", (-7.9f, 3.9f), (-9.4f, 1.4f), 0.02f, Surfaces.Planks("#b3a693"));
        _kit.Beams((-6.4f, 3.5f), 2.2f, (-9.2f, 1.2f), 3.1f, new Color(0.8f, 0.75f, 0.7f));
        _kit.HangingLamp(new Vector3(-4.6f, 2.35f, -2.6f), 3.2f, 7f, 8f);
        _kit.HangingLamp(new Vector3(0.9f, 2.35f, -2.6f), 3.2f, 7f, 8f);
        _kit.HangingLamp(new Vector3(-2f, 2.35f, -7.2f), 3.2f, 7f, 8f);
        _kit.Glaze(OfficeX, OfficeZ, OfficeOpenings);
        Furnish();
        BuildOfficeRoof();
    }

    private void Furnish()
    {
        // The chart hangs on the north wall between the opening that ends at x -4.6 and the one
        // that starts at -1.2. With its frame it takes up -3.77 to -1.93.
        _kit.Backdrop("Chart", new MeshBuilder().Box(Vector3.Zero, new Vector3(1.7f, 1.15f, 0.02f)).Build("Chart"), ChartMaterial(), new Vector3(-2.85f, 1.72f, 1.18f));
        var frame = new MeshBuilder().Painted(Color.Hex("#6d4c33"), Color.Hex("#a37c57"));
        // Rails and uprights sit on the edges of the 1.7 by 1.15 board and overlap it, so no gap
        // shows round the chart.
        foreach (var y in (ReadOnlySpan<float>)[-0.6f, 0.6f]) frame.BevelBox(new Vector3(0f, y, 0f), new Vector3(1.84f, 0.07f, 0.05f), 0.01f);
        foreach (var x in (ReadOnlySpan<float>)[-0.88f, 0.88f]) frame.BevelBox(new Vector3(x, 0f, 0f), new Vector3(0.07f, 1.2f, 0.05f), 0.01f);
        _kit.Backdrop("Chart frame", frame.Build("Chart frame"), _kit.Palette.Painted, new Vector3(-2.85f, 1.72f, 1.17f));

        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(3.3f, 0f, -4.15f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-7.4f, 0f, 0.72f), 90f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(-7.42f, 0f, -7.7f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(3.35f, 0f, 0.72f), 270f);
        _kit.PutSolid("Crate", Props.Crate(), _kit.Palette.Wood, new Vector3(3.2f, 0f, -8.7f), 8f);
        _kit.PutSolid("Crate", Props.Crate(), _kit.Palette.Wood, new Vector3(-4.3f, 0f, -8.75f), -4f);
    }

    private void BuildOfficeRoof()
    {
        var rim = new MeshBuilder().Painted(new Color(0.86f, 0.84f, 0.8f), Color.White);
        // The long sides reach 0.15 past the walls, and the short ones run into them at the
        // corners. A centre of 3.55 and a height of 0.5 give a rim from 3.3 to 3.8.
        foreach (var (x, z, wide, deep) in (ReadOnlySpan<(float, float, float, float)>)[(-2f, -9.45f, 12.3f, 0.22f), (-2f, 1.45f, 12.3f, 0.22f), (-7.95f, -4f, 0.22f, 11.1f), (3.95f, -4f, 0.22f, 11.1f)])
            rim.BevelBox(new Vector3(x, 3.55f, z), new Vector3(wide, 0.5f, deep), 0.03f);
        _kit.Put("Concrete parapet", rim.Build("Parapet"), _kit.Palette.Concrete, Vector3.Zero);

        var things = new MeshBuilder().Painted(Color.Hex("#b9bdb8"), Color.White);
        // Heights in this mesh are map heights, as it is put at y 0 below. The box spans 3.5 to
        // 4.4 and so stands on the roof at 3.5.
        things.BevelBox(new Vector3(1.4f, 3.95f, -1.2f), new Vector3(1.5f, 0.9f, 0.9f), 0.04f);
        // A disc 0.02 thick that straddles the front of the box at z -1.65, which leaves 0.01 of
        // it in view.
        things.Painted(Color.Hex("#3a4144")).Cylinder(new Vector3(1.4f, 3.95f, -1.66f), new Vector3(1.4f, 3.95f, -1.64f), 0.34f, 14);
        things.Painted(Color.Hex("#7c5b45")).Lathe([new(0f, 4.4f), new(0.9f, 4.4f), new(0.92f, 4.5f), new(0.9f, 6f), new(0.5f, 6.3f), new(0f, 6.4f)], 16);
        things.Painted(Color.Hex("#5d6467"));
        foreach (var x in (ReadOnlySpan<float>)[-0.55f, 0.55f])
            foreach (var z in (ReadOnlySpan<float>)[-0.55f, 0.55f]) things.Box(new Vector3(x, 3.95f, z), new Vector3(0.09f, 0.95f, 0.09f));
        _kit.Backdrop("Roof things", things.Build("Roof things"), _kit.Palette.Painted, new Vector3(-5.2f, 0f, -5.8f), shadows: true);

        var mast = new MeshBuilder { Paint = Color.Hex("#6b7275") };
        mast.Cylinder(Vector3.Zero, new Vector3(0f, 6.5f, 0f), 0.045f, 5, 0.02f);
        foreach (var (y, wide) in (ReadOnlySpan<(float, float)>)[(4.2f, 1.5f), (4.9f, 1.1f), (5.6f, 0.7f)]) mast.Box(new Vector3(0f, y, 0f), new Vector3(wide, 0.03f, 0.03f));
        // Unlike the roof gear, the mast is modelled from 0 and lifted by 3.5. Its tip is
        // therefore at 10, and the beacon goes 0.1 above that.
        _kit.Backdrop("Antenna", mast.Build("Antenna"), _kit.Palette.Painted, new Vector3(3.4f, 3.5f, -8.6f), 35f, shadows: true);
        _kit.Beacon(new Vector3(3.4f, 10.1f, -8.6f));
        // Above the lamp, whose glare would swallow a letter.
        _kit.Sign("YARD OFFICE", new Vector3(-2f, 3.55f, -9.62f), 0f, 0.38f, Color.Hex("#244b53"));
    }

    /// <summary>The port on a sea chart, with the roads that lead in marked by hand.</summary>
    private static Material ChartMaterial()
    {
        var chart = Texture.Paint(256, 176, (u, v) =>
        {
            // Turns texture coordinates into map coordinates: x runs from -65 to 65 and z from
            // about -49.6 to 68.4, so the pier gate at z -47.5 still fits on the sheet.
            float x = (u - 0.5f) * 130f, z = (v - 0.42f) * 118f;
            var coast = -45f + 3f * MathF.Sin(x * 0.09f);
            // The water pales towards the coast over a distance of 24; at the coast itself the
            // blend is 1.
            var color = z < coast ? Color.Lerp(Color.Hex("#7fa3a6"), Color.Hex("#b9cbc2"), Maths.Clamp01((z - coast + 24f) / 24f)) : Color.Hex("#dccfae");
            bool In(float x0, float x1, float z0, float z1) => x > x0 && x < x1 && z > z0 && z < z1;
            // From here on later tests paint over earlier ones, so their order decides what shows:
            // buildings, quay, side walls, gate rings, then the grid and a mottling that darken or
            // lighten whatever is there. The rectangles are the hall, the yard office and the
            // harbour office.
            if (In(-24f, 15f, 18f, 36f) || In(-8f, 4f, -9.5f, 1.5f) || In(-45f, -36f, -25f, -16.5f)) color = Color.Hex("#7c6a55");
            if (In(-37f, 29f, -45.4f, -34f)) color = Color.Hex("#b7aa8c");
            if (MathF.Abs(MathF.Abs(x) - 47.5f) < 0.7f && z is > -45f and < 50f) color = Color.Hex("#5b5044");
            foreach (var (gx, gz) in (ReadOnlySpan<(float, float)>)[(-4.5f, 49.5f), (47.5f, 34f), (-47.5f, 31f), (-47.5f, -6f), (47.5f, 2f), (47.5f, -28f), (-8.5f, -47.5f)])
            {
                var away = new Vector2(x - gx, z - gz).Length();
                // A ring between 3 and 4.4 from the gate, which leaves the map visible inside it.
                if (away is > 3f and < 4.4f) color = Color.Hex("#b23a2a");
            }

            // Grid lines take up the first 3 % of a cell, about one pixel of the 32 in a column.
            if (MathF.Abs(u * 8f % 1f) < 0.03f || MathF.Abs(v * 5f % 1f) < 0.03f) color = color.Times(0.88f);
            return color.Times(0.9f + 0.2f * Pattern.Cloud(u, v, 5, 3, 7));
        }, "Chart");
        // The scale is one over the size of the board in Furnish and the offset is half a sheet,
        // which makes one print fill the centred board: 0.85 / 1.7 + 0.5 = 1. Resize both
        // together.
        return new Material("Chart") { Texture = chart, Tiling = new Vector4(1f / 1.7f, 1f / 1.15f, 0.5f, 0.5f), Smoothness = 0.15f };
    }
}

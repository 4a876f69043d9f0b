/*
 * Raises the barn and the separate hay stack by handing walls, roofs, meshes and lamps to the
 * shared _kit. BuildBarn fixes the order: shell, painted trim and doors gathered in one mesh,
 * posts, loose bales, then the stack with its strings. Bales repeats one cached mesh that MakeBale
 * shapes on first use. Bale and PlainBale also supply the hay rows used as cover, so a change to
 * their size or foot shows there too.
 */
namespace Quellor.Content;

/// <summary>The great barn and the hay beside the causeway.</summary>
public sealed partial class Chaffmoor
{
    /// <summary>
    /// The ends feed the walls, roof and door planes, but the door positions, the gable middle at z
    /// 27.5 and the posts are written out as numbers. Moving the barn means changing those along
    /// with this.
    /// </summary>
    private static readonly (float From, float To) BarnX = (-12f, 3f), BarnZ = (22f, 33f);

    /// <summary>
    /// Width, height and length. Bales repeats the height as its 0.62 layer step, and its 1.22
    /// spacing is the length plus 7 cm, because bales there lie turned by about 90 degrees.
    /// </summary>
    private static readonly Vector3 BaleSize = new(0.8f, 0.62f, 1.15f);

    /// <summary>
    /// Made on first use and then shared, so a change to this material shows on everything that
    /// wears it.
    /// </summary>
    private static Material BarnWood => field ??= Surfaces.Planks("#a8604c");

    private static Material Thatch => field ??= Surfaces.Straw("#9a9080");

    private void BuildBarn()
    {
        _kit.Group("Great shelter");
        const float Eaves = 5.2f, Ridge = 9.4f;
        _kit.House("Barn", BarnX, BarnZ, Eaves, "S 4@-5 h4, N 4@-8 h4, E 3@27 h3, W 2.4@29", BarnWood, null);
        _kit.GableRoof("Barn", BarnX, BarnZ, (Eaves, Ridge), 'x', Thatch, BarnWood);
        // White boards around the gables and across the doors, as everybody paints them here.
        var boards = new MeshBuilder().Painted(Color.Hex("#cdc6b2"), Color.White);
        // The sign points out of the gable. It pushes the dark panel 3 cm forward, so that its
        // face stands 1.5 cm proud of the white board instead of being buried in it.
        foreach (var (x, side) in (ReadOnlySpan<(float, float)>)[(BarnX.From - 0.03f, -1f), (BarnX.To + 0.03f, 1f)])
        {
            boards.BevelBox(new Vector3(x, 6.9f, 27.5f), new Vector3(0.07f, 1.5f, 1.7f), 0.015f);
            // The paint stays with the builder, so white has to come back here, or the eaves board
            // below would turn dark.
            boards.Painted(Color.Hex("#3a3028")).Box(new Vector3(x + side * 0.03f, 6.9f, 27.5f), new Vector3(0.04f, 1.2f, 1.4f)).Painted(Color.Hex("#cdc6b2"), Color.White);
            boards.BevelBox(new Vector3(x, Eaves, 27.5f), new Vector3(0.07f, 0.2f, 11f), 0.015f);
        }

        // Sliding doors on a rail, pushed aside.
        foreach (var (at, z, out_) in (ReadOnlySpan<(float, float, float)>)[(-5f, BarnZ.From, -1f), (-8f, BarnZ.To, 1f)])
        {
            // The rail centres -5 and -8 repeat the S and N doors in the opening string of the
            // walls. Both have to move together.
            boards.Painted(Color.Hex("#4a4e4c")).Box(new Vector3(at, 4.22f, z + out_ * 0.12f), new Vector3(8f, 0.09f, 0.06f));
            // Hangers reach from 1 cm inside the wall plane to 14 cm outside it, and so join the
            // rail to the wall.
            foreach (var x in (ReadOnlySpan<float>)[-3.8f, -2.2f, 2.2f, 3.8f]) boards.Box(new Vector3(at + x, 4.2f, z + out_ * 0.065f), new Vector3(0.08f, 0.12f, 0.15f));
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                // Leaves 2.05 wide, set 3 m to either side, keep 3.95 m free between them. They
                // run from 0.05 to 4.15 high, clear of the ground and just under the rail.
                var middle = new Vector3(at + side * 3f, 2.1f, z + out_ * 0.14f);
                boards.Painted(Color.Hex("#8e4a39"), Color.Hex("#c07e69")).BevelBox(middle, new Vector3(2.05f, 4.1f, 0.08f), 0.015f).Painted(Color.Hex("#cdc6b2"), Color.White);
                foreach (var y in (ReadOnlySpan<float>)[-1.95f, 0f, 1.95f]) boards.BevelBox(middle + new Vector3(0f, y, out_ * 0.05f), new Vector3(2.05f, 0.16f, 0.04f), 0.01f);
                foreach (var x in (ReadOnlySpan<float>)[-0.95f, 0.95f]) boards.BevelBox(middle + new Vector3(x, 0f, out_ * 0.05f), new Vector3(0.16f, 4.1f, 0.04f), 0.01f);
                // Braces are 1 cm thinner than the battens, so their faces lie 5 mm behind and
                // don't flicker where they cross. At 42 degrees, 2.5 m covers about 1.86 across
                // and 1.67 up, which fits half a leaf.
                foreach (var (y, turn) in (ReadOnlySpan<(float, float)>)[(-0.98f, 42f), (0.98f, -42f)]) boards.Push(middle + new Vector3(0f, y, out_ * 0.05f), Look.Euler(0f, 0f, turn)).Box(Vector3.Zero, new Vector3(2.5f, 0.14f, 0.03f)).Pop();
            }
        }

        _kit.Cladding("Timber doors", boards.Build("Timber doors"), _kit.Palette.Painted, shadows: true);
        // Posts that carry the loft, stalls, and what is left of the harvest.
        var frame = new Piece("Wood frame");
        frame.Shape.Painted(new Color(0.66f, 0.6f, 0.54f), Color.White);
        foreach (var x in (ReadOnlySpan<float>)[-9.6f, -1.2f])
            foreach (var z in (ReadOnlySpan<float>)[25.2f, 30.2f]) frame.Bevelled(new Vector3(x - 0.14f, 0f, z - 0.14f), new Vector3(x + 0.14f, Eaves, z + 0.14f), 0.02f);
        // Their grain runs upwards: boards across them would pass for a pile of blocks.
        frame.Shape.Lay(static (_, normal, old) => MathF.Abs(normal.Y) > 0.9f ? old : new Vector2(old.Y, old.X));
        frame.Stand(_kit.Root, _kit.Palette.Wood);
        // Three below and two above; the outermost bale ends near x -11.5, inside the wall at -12.
        Bales(-9.7f, 23.6f, 3, 2);
        Bales(1f, 31.8f, 2, 2);
        Bales(0.9f, 23.4f, 2, 3);
        // The lamps can take the ridge as the height they hang from because z 27.5 is right under
        // it.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-7.4f, 27.5f), (-1.4f, 27.5f)]) _kit.HangingLamp(new Vector3(x, 4.1f, z), Ridge, 15f, 12f);

        // The stack that hides the door of the bunker from the farm.
        var hay = Surfaces.Straw();
        _kit.Block("Hay stack", (1.5f, 6.2f), (-4.2f, 0.2f), 2.3f, hay);
        var top = new MeshBuilder().Painted(new Color(0.92f, 0.92f, 0.9f), Color.White);
        // Heights alternate between 0.34 and 0.30, for an uneven top. Undersides lie at 2.25 or
        // 2.27, sunk into the block that ends at 2.3, so no gap shows.
        for (var i = 0; i < 5; i++) top.BevelBox(new Vector3(2f + i * 0.92f, 2.42f, -2f), new Vector3(0.88f, 0.34f - 0.04f * (i % 2), 4.3f), 0.09f);
        _kit.PutSolid("Hay top", top.Build("Hay top"), hay, Vector3.Zero);
        var strings = new MeshBuilder().Painted(Color.Hex("#8c6a35"));
        // These slabs pass right through the stack and stand out 2 cm around it, so what shows is
        // a line on its faces. Three cuts quarter its height: 0.575, 1.15 and 1.725. The loops
        // below quarter the other two sides likewise.
        for (var y = 0.575f; y < 2.2f; y += 0.575f) strings.Box(new Vector3(3.85f, y, -2f), new Vector3(4.74f, 0.035f, 4.44f));
        for (var x = 2.675f; x < 6f; x += 1.175f) strings.Box(new Vector3(x, 1.15f, -2f), new Vector3(0.035f, 2.28f, 4.44f));
        for (var z = -3.1f; z < 0f; z += 1.1f) strings.Box(new Vector3(3.85f, 1.15f, z), new Vector3(4.74f, 2.28f, 0.035f));
        _kit.Backdrop("Hay joints", strings.Build("Hay joints"), _kit.Palette.Painted);
    }

    /// <summary>A pile of bales: how many side by side along x, and how many layers.</summary>
    private void Bales(float x, float z, int wide, int high)
    {
        // With more than one layer the top one has a bale less: wide 3 and high 2 gives 3, then 2.
        // A pile one wide would lose its top layer altogether. The remainder sum turns bales
        // between 87 and 92 degrees without dice, so a pile looks the same each time.
        for (var layer = 0; layer < high; layer++)
            for (var i = 0; i < wide - (layer == high - 1 && high > 1 ? 1 : 0); i++)
                _kit.PutSolid("Hay bale", Bale, Surfaces.Straw(), new Vector3(x + (i - (wide - 1) * 0.5f) * 1.22f + layer * 0.2f, layer * 0.62f, z), 90f + (i * 7 + layer * 5) % 6 - 3f);
    }

    /// <summary>Pressed straw under two strings, 1.1 m long.</summary>
    private static Mesh Bale => field ??= MakeBale(BaleSize, 12);

    /// <summary>Nobody stumbles over its single straws.</summary>
    private static Mesh PlainBale => new MeshBuilder().BevelBox(new Vector3(0f, BaleSize.Y * 0.5f, 0f), BaleSize, 0.07f).Build("Plain bale");

    /// <summary>
    /// The foot lies at y 0, so callers place a bale by where it stands. Another draw from the dice
    /// in the loop shifts the straws that follow.
    /// </summary>
    private static Mesh MakeBale(Vector3 size, int seed)
    {
        var dice = new Dice(seed);
        var shape = new MeshBuilder().Painted(new Color(0.88f, 0.88f, 0.86f), Color.White).BevelBox(new Vector3(0f, size.Y * 0.5f, 0f), size, 0.07f);
        // Straws in all directions break up its faces.
        for (var i = 0; i < 90; i++)
        {
            var side = dice.Range(0, 3);
            var at = new Vector3(dice.Range(-0.47f, 0.47f) * size.X, dice.Range(0.05f, 0.96f) * size.Y, dice.Range(-0.47f, 0.47f) * size.Z);
            // The point is moved onto the top or onto the nearer side: an x of -0.1 becomes -0.4.
            // The underside gets no straws.
            if (side == 0) at.Y = size.Y;
            else if (side == 1) at.X = MathF.CopySign(size.X * 0.5f, at.X);
            else at.Z = MathF.CopySign(size.Z * 0.5f, at.Z);
            shape.Paint = Color.White.Times(dice.Range(0.7f, 1f));
            shape.EdgePaint = null;
            shape.Push(at, Look.Euler(dice.Range(-70f, 70f), dice.Range(0f, 360f))).Box(Vector3.Zero, new Vector3(0.012f, 0.012f, dice.Range(0.1f, 0.26f))).Pop();
        }

        shape.Painted(new Color(0.4f, 0.3f, 0.24f));
        // Boxes 12 mm higher and longer than the bale leave 6 mm of string showing around it.
        foreach (var x in (ReadOnlySpan<float>)[-0.24f, 0.24f]) shape.Box(new Vector3(x * size.X, size.Y * 0.5f, 0f), new Vector3(0.018f, size.Y + 0.012f, size.Z + 0.012f));
        // Shading comes last, so that straws and strings take part in it.
        return shape.Occlude(0.3f, 0.45f, floor: 0f).Build("Hay bale");
    }
}

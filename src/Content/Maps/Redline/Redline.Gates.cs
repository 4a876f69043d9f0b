namespace Quellor.Content;

/// <summary>Gates that only this airfield has. See <see cref="GateFace"/> for the room that they have.</summary>
public sealed partial class Redline
{
    private const float GateWide = 3.2f, GateHigh = 3f, GateClear = 2.35f;

    private static readonly Color Ivory = Color.Hex("#d9d3c2"), Olive = Color.Hex("#5d6650"), PaleOlive = Color.Hex("#9aa488"), Iron = Color.Hex("#4f575b"), Amber = Color.Hex("#c9a13c");

    private static readonly GateFace
        BlastDoor = new("Blast door", BlastLeaf, static palette => palette.Concrete, 4.4f, 0.6f),
        HutGate = new("Hut gate", HutArch, static palette => palette.Roof, 4.5f),
        BarrierGate = new("Main gate", RaisedBooms, static palette => palette.Concrete, 4.4f, 0.35f),
        FuelGate = new("Fuel gate", PipeArch, static palette => palette.Sheet, 4.5f, 0.42f),
        CheckerGate = new("Apron gate", Checkers, static palette => palette.Sheet, 4.4f, 0.39f),
        FieldGate = new("Runway gate", Arrows, static palette => palette.Concrete, 4.2f, 0.39f),
        RevetmentGate = new("Gabion revetment", Gabions, static palette => palette.Roof, 4.4f, 0.61f);

    /// <summary>A thick steel leaf that has slid up half-way into a frame of concrete.</summary>
    private static Mesh BlastLeaf()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8f8d88"), Color.Hex("#c4c2bc"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.BevelBox(new Vector3(side * (GateWide * 0.5f + 0.42f), 1.85f, -0.1f), new Vector3(0.86f, 3.7f, 0.9f), 0.08f);
            for (var i = 0; i < 6; i++) shape.Painted(i % 2 == 0 ? Amber : Iron).Push(new Vector3(side * (GateWide * 0.5f + 0.42f), 0.5f + i * 0.36f, -0.57f), Look.Euler(0f, 0f, side * 24f)).Box(Vector3.Zero, new Vector3(0.5f, 0.17f, 0.02f)).Pop();
            shape.Painted(Color.Hex("#8f8d88"), Color.Hex("#c4c2bc"));
        }

        shape.BevelBox(new Vector3(0f, GateHigh + 0.36f, -0.1f), new Vector3(GateWide + 0.1f, 0.72f, 0.9f), 0.08f);
        shape.Painted(Olive, PaleOlive).BevelBox(new Vector3(0f, (GateClear + GateHigh) * 0.5f, 0f), new Vector3(GateWide, GateHigh - GateClear, 0.3f), 0.03f);
        for (var i = 0; i < 5; i++) shape.BevelBox(new Vector3(-1.2f + i * 0.6f, (GateClear + GateHigh) * 0.5f, -0.17f), new Vector3(0.12f, 0.5f, 0.06f), 0.02f);
        SignHolder(shape, 3.7f);
        return shape.Build("Blast door");
    }

    /// <summary>The round end of a hut of bent sheets, with sacks on both sides.</summary>
    private static Mesh HutArch()
    {
        const int Parts = 9;
        var shape = new MeshBuilder();
        for (var i = 0; i < Parts; i++)
        {
            Vector3 At(int step) => new(-MathF.Cos(MathF.PI * step / Parts) * 2.35f, 1.7f + MathF.Sin(MathF.PI * step / Parts) * 2.1f, -0.18f);
            // Each reaches into the next, or the sky would show between them.
            var lap = (At(i + 1) - At(i)).Direction() * 0.04f;
            shape.Painted(i % 2 == 0 ? Olive : Olive.Times(0.8f), PaleOlive).Cylinder(At(i) - lap, At(i + 1) + lap, 0.2f, 6);
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The second one holds the red lamp.
            shape.Painted(Olive, PaleOlive).BevelBox(new Vector3(side * 2.35f, 0.85f, -0.18f), new Vector3(0.36f, 1.7f, 0.4f), 0.04f).Box(new Vector3(side * 1.59f, 1.45f, -0.1f), new Vector3(0.08f, 0.06f, 0.24f));
            for (var row = 0; row < 5; row++) shape.Painted(Color.Hex(row % 2 == 0 ? "#a39676" : "#948766"), Ivory).BevelBox(new Vector3(side * (1.9f + 0.05f * (row % 2)), 0.12f + row * 0.23f, -0.42f), new Vector3(0.62f, 0.22f, 0.4f), 0.09f);
        }

        SignHolder(shape, 2.95f);
        return shape.Painted(Olive, PaleOlive).BevelBox(new Vector3(0f, GateHigh - 0.26f, 0f), new Vector3(GateWide, 0.5f, 0.16f), 0.03f).Build("Hut gate");
    }

    /// <summary>Two booms stand upright; nobody is left to lower them.</summary>
    private static Mesh RaisedBooms()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Iron, Ivory).BevelBox(new Vector3(side * (GateWide * 0.5f + 0.5f), 0.55f, -0.4f), new Vector3(0.5f, 1.1f, 0.5f), 0.05f);
            shape.Push(new Vector3(side * (GateWide * 0.5f + 0.5f), 0.99f, -0.4f), Look.Euler(0f, 0f, side * -6f));
            for (var i = 0; i < 10; i++) shape.Painted(i % 2 == 0 ? RedPaint : Ivory).Box(new Vector3(0f, 0.21f + i * 0.42f, 0f), new Vector3(0.15f, 0.42f, 0.1f));
            shape.Pop();
            shape.Painted(Color.Hex("#8f8d88"), Ivory).BevelBox(new Vector3(side * (GateWide * 0.5f + 0.12f), 1.6f, 0f), new Vector3(0.26f, 3.2f, 0.56f), 0.04f);
        }

        shape.BevelBox(new Vector3(0f, GateHigh + 0.2f, 0f), new Vector3(GateWide + 0.6f, 0.4f, 0.6f), 0.04f);
        for (var i = 0; i < 8; i++) shape.Painted(i % 2 == 0 ? RedPaint : Ivory).Box(new Vector3(-1.4f + i * 0.4f, GateClear + 0.2f, 0f), new Vector3(0.4f, 0.34f, 0.06f));
        SignHolder(shape, 3.3f);
        return shape.Build("Main gate");
    }

    /// <summary>Fuel pipes climb over the opening, with a wheel on each side.</summary>
    private static Mesh PipeArch()
    {
        var shape = new MeshBuilder();
        for (var i = 0; i < 3; i++)
        {
            float half = GateWide * 0.5f + 0.18f + i * 0.27f, high = GateHigh + 0.16f + i * 0.27f;
            shape.Painted(i == 1 ? RedPaint : i == 0 ? Amber : Ivory, Color.White).Tube([new(-half, 0f, -0.26f), new(-half, high - 0.2f, -0.26f), new(-half + 0.2f, high, -0.26f), new(half - 0.2f, high, -0.26f), new(half, high - 0.2f, -0.26f), new(half, 0f, -0.26f)], 0.11f, 8);
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var wheel = new Vector3(side * (GateWide * 0.5f + 0.45f), 1.3f, -0.52f);
            shape.Painted(RedPaint).Cylinder(wheel, wheel + new Vector3(0f, 0f, 0.16f), 0.04f, 6);
            for (var i = 0; i < 10; i++) shape.Cylinder(Rim(wheel, i), Rim(wheel, i + 1), 0.028f, 4);
            for (var i = 0; i < 10; i += 2) shape.Cylinder(wheel, Rim(wheel, i), 0.018f, 4);
            // The last one holds the red lamp.
            shape.Painted(Iron).BevelBox(new Vector3(side * (GateWide * 0.5f + 0.45f), 0.14f, -0.26f), new Vector3(0.9f, 0.28f, 0.4f), 0.03f).Box(new Vector3(side * 1.61f, 1.45f, -0.22f), new Vector3(0.14f, 0.06f, 0.04f));
        }

        for (var i = 0; i < 8; i++) shape.Painted(i % 2 == 0 ? Amber : Iron).Box(new Vector3(-1.4f + i * 0.4f, (GateClear + GateHigh) * 0.5f, 0.05f), new Vector3(0.4f, GateHigh - GateClear, 0.08f));
        SignHolder(shape, 2.95f);
        return shape.Build("Fuel gate");

        static Vector3 Rim(Vector3 middle, int step) => middle + new Vector3(MathF.Cos(step * 0.6283f), MathF.Sin(step * 0.6283f), 0f) * 0.24f;
    }

    /// <summary>Squares that pilots see from afar.</summary>
    private static Mesh Checkers()
    {
        var shape = new MeshBuilder();
        const float Square = 0.42f;
        for (var row = 0; row < 9; row++)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                for (var i = 0; i < 2; i++) shape.Painted((row + i) % 2 == 0 ? RedPaint : Ivory).Box(new Vector3(side * (GateWide * 0.5f - 0.012f + (i + 0.5f) * Square), (row + 0.5f) * Square, -0.04f), new Vector3(Square, Square, 0.6f));
        for (var i = 0; i < 8; i++)
            for (var row = 0; row < 2; row++) shape.Painted((row + i) % 2 == 0 ? RedPaint : Ivory).Box(new Vector3(-1.3895f + i * 0.397f, GateHigh + (row + 0.5f) * 0.39f, -0.04f), new Vector3(0.397f, 0.39f, 0.6f));
        SignHolder(shape, 3.7f);
        return shape.Painted(Iron, Ivory).BevelBox(new Vector3(0f, (GateClear + GateHigh) * 0.5f, 0.05f), new Vector3(GateWide, GateHigh - GateClear, 0.1f), 0.02f).Build("Apron gate");
    }

    /// <summary>Two posts carry the board with the gate's name above the wall, and an arm the lamp below it.</summary>
    /// <param name="foot">Where on the gate the posts stand.</param>
    private static void SignHolder(MeshBuilder shape, float foot)
    {
        const float Top = 4.6f;
        shape.Painted(Iron).Box(new Vector3(0f, 3.35f, 0.1f), new Vector3(0.05f, 0.05f, 0.46f));
        foreach (var x in (ReadOnlySpan<float>)[-1.3f, 1.3f]) shape.Box(new Vector3(x, (foot + Top) * 0.5f, -0.02f), new Vector3(0.09f, Top - foot, 0.11f));
    }

    /// <summary>Yellow boards with black arrows, as along every taxiway.</summary>
    private static Mesh Arrows()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Iron, Ivory).BevelBox(new Vector3(side * (GateWide * 0.5f + 0.12f), 1.7f, -0.04f), new Vector3(0.28f, 3.4f, 0.6f), 0.03f);
            // So far before the fence that players feel it.
            var board = new Vector3(side * (GateWide * 0.5f + 0.95f), 1.1f, -0.46f);
            shape.Painted(Amber, Ivory).BevelBox(board, new Vector3(1.3f, 0.8f, 0.12f), 0.03f);
            shape.Painted(Color.Hex("#1f2122")).Box(board + new Vector3(side * 0.12f, 0f, -0.07f), new Vector3(0.62f, 0.14f, 0.02f));
            foreach (var up in (ReadOnlySpan<float>)[-1f, 1f]) shape.Push(board + new Vector3(side * -0.14f, up * 0.11f, -0.07f), Look.Euler(0f, 0f, side * up * 45f)).Box(Vector3.Zero, new Vector3(0.4f, 0.13f, 0.02f)).Pop();
            shape.Painted(Iron).Cylinder(board - new Vector3(0.4f, 0.4f, 0f), board.Flat() - new Vector3(0.4f, 0f, 0f), 0.04f, 5).Cylinder(board + new Vector3(0.4f, -0.4f, 0f), board.Flat() + new Vector3(0.4f, 0f, 0f), 0.04f, 5);
        }

        shape.Painted(Iron, Ivory).BevelBox(new Vector3(0f, GateHigh + 0.24f, -0.04f), new Vector3(GateWide + 0.5f, 0.4f, 0.6f), 0.03f);
        for (var i = 0; i < 7; i++) shape.Painted(i % 2 == 0 ? Amber : Color.Hex("#1f2122")).Box(new Vector3(-1.38f + i * 0.46f, (GateClear + GateHigh) * 0.5f + 0.03f, 0.02f), new Vector3(0.46f, GateHigh - GateClear, 0.06f));
        return shape.Build("Runway gate");
    }

    /// <summary>Baskets full of stones, and a net of rags that hides the way in from above.</summary>
    private static Mesh Gabions()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var row = 0; row < 4; row++)
            {
                var middle = new Vector3(side * (GateWide * 0.5f + 0.58f - row * 0.03f), 0.46f + row * 0.92f, -0.2f);
                shape.Painted(Color.Hex(row % 2 == 0 ? "#8a8068" : "#978c73"), Ivory).BevelBox(middle, new Vector3(1.1f, 0.9f, 0.96f), 0.1f);
                shape.Painted(Iron);
                foreach (var x in (ReadOnlySpan<float>)[-0.36f, 0f, 0.36f]) shape.Box(middle + new Vector3(x, 0f, -0.49f), new Vector3(0.025f, 0.86f, 0.02f));
                foreach (var y in (ReadOnlySpan<float>)[-0.28f, 0f, 0.28f]) shape.Box(middle + new Vector3(0f, y, -0.49f), new Vector3(1f, 0.025f, 0.02f));
            }

        shape.Painted(Iron).Cylinder(new Vector3(-2f, GateHigh + 0.3f, -0.5f), new Vector3(2f, GateHigh + 0.3f, -0.5f), 0.06f, 5);
        for (var i = 0; i < 17; i++)
            shape.Painted(i % 3 == 0 ? Color.Hex("#6f6a4b") : i % 3 == 1 ? Olive : Color.Hex("#4d5540"))
                .Box(new Vector3(-1.6f + i * 0.2f, GateHigh + 0.28f - (0.3f + 0.2f * (i * 7 % 4)) * 0.5f, -0.5f), new Vector3(0.19f, 0.3f + 0.2f * (i * 7 % 4), 0.02f));
        return shape.Build("Gabion revetment");
    }
}

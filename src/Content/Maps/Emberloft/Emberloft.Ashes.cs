namespace Quellor.Content;

/// <summary>What the fires have sent over the roofs, and what the neighbours left up here when they ran.</summary>
public sealed partial class Emberloft
{
    private static readonly Color Ash = new(0.42f, 0.39f, 0.36f, 0.55f), Char = new(0.035f, 0.03f, 0.028f, 0.85f);

    private void StrewAshes()
    {
        _kit.Group("After the fire");
        // Wind from the south has laid ash against whatever faces it.
        _kit.Worn(Ash, 0f, (new(-28f, 16.8f), new(-16f, 17f), 2.4f), (new(-14f, 17f), new(-4f, 16.6f), 1.8f), (new(-29.2f, -2f), new(-29f, 15f), 1.6f), (new(11.4f, -10f), new(11.8f, 6f), 1.5f), (new(44.6f, -1f), new(44.8f, 8f), 2f), (new(20f, 8f), new(28f, 8.2f), 1.6f));
        _kit.Worn(Ash, D, (new(-22f, -13.6f), new(-2f, -13.4f), 1.8f), (new(-23.2f, -38f), new(-23f, -16f), 1.6f), (new(14f, -15f), new(15.6f, -20f), 1.6f));
        _kit.Worn(Char, 0.002f, (new(-17.4f, 7.6f), new(-15.6f, 8.4f), 3f), (new(2f, -3.6f), new(3f, -4.6f), 2.2f), (new(33f, -2.4f), new(34.4f, -1.6f), 2.6f));
        _kit.Worn(Char, D + 0.002f, (new(-6.4f, -31f), new(-4.6f, -30f), 3f), (new(-18f, -21.6f), new(-17f, -21f), 2f));
        foreach (var (x, z, radius, floor) in (ReadOnlySpan<(float, float, float, float)>)[(-23.6f, 6.4f, 1.3f, 0f), (-7.4f, -2.4f, 1.5f, 0f), (7.6f, 9.4f, 1f, 0f), (28.2f, 2.6f, 1.4f, 0f), (39f, -9.4f, 1.2f, 0f), (-9f, -20f, 1.5f, D), (7f, -37f, 1.1f, D), (-17f, -30.4f, 1.2f, D)]) _kit.Puddle(x, z, radius, floor);
        _kit.Duckboards(0f, (new(-11.8f, -11.4f), new(-16.4f, -6f)), (new(-16.4f, -6f), new(-16f, -1f)), (new(-16f, -1f), new(-7f, 3.4f)), (new(-7f, 3.4f), new(-1.6f, 10.6f)), (new(-16.4f, -6f), new(-28.6f, -6.8f)));
        _kit.Duckboards(D, (new(-11.5f, -16f), new(-12f, -23f)), (new(-12f, -23f), new(5f, -24.6f)));
        var (shape, dice) = (new MeshBuilder(), new Dice(81));
        // Rafters that flew here burning.
        foreach (var (x, z, floor) in (ReadOnlySpan<(float, float, float)>)[(-16.5f, 8f, 0f), (2.5f, -4.1f, 0f), (33.7f, -2f, 0f), (-5.5f, -30.5f, D), (-17.5f, -21.3f, D)])
            for (var i = 0; i < 7; i++) shape.Painted(Color.Hex("#1e1917").Times(dice.Range(0.8f, 1.5f)), Color.Hex("#5a4c44")).Push(new Vector3(x + dice.Range(-0.9f, 0.9f), floor + 0.05f, z + dice.Range(-0.7f, 0.7f)), Look.Yaw(dice.Range(0f, 180f))).Box(Vector3.Zero, new Vector3(dice.Range(0.06f, 0.12f), 0.08f, dice.Range(0.4f, 1.4f))).Pop();
        Hopscotch(shape, new Vector3(-23.4f, 0f, -3.4f), 12f);
        Aerials(shape);
        _kit.Backdrop("Left on the roofs", shape.Build("Left on the roofs"), _kit.Palette.Painted, shadows: true);
        Luggage(dice);
    }

    /// <summary>Chalk on felt: one to eight.</summary>
    private static void Hopscotch(MeshBuilder shape, Vector3 foot, float yaw)
    {
        const float Side = 0.52f, Line = 0.035f;
        shape.Push(foot, Look.Yaw(yaw)).Painted(Color.Hex("#d8d0c4"));
        foreach (var (x, row, number) in (ReadOnlySpan<(float, int, string)>)[(0f, 0, "1"), (0f, 1, "2"), (0f, 2, "3"), (-0.5f, 3, "4"), (0.5f, 3, "5"), (0f, 4, "6"), (-0.5f, 5, "7"), (0.5f, 5, "8")])
        {
            var at = new Vector3(x * Side, 0.014f, row * Side);
            foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f]) shape.Box(at + new Vector3(side * Side, 0f, 0f), new Vector3(Line, 0.004f, Side)).Box(at + new Vector3(0f, 0.001f, side * Side), new Vector3(Side, 0.004f, Line));
            shape.Push(at, Look.Euler(90f, 0f)).Append(Lettering.Word(number, 0.26f, 0.004f)).Pop();
        }

        shape.Pop();
    }

    /// <summary>On chimneys all over the block, with the wires that went from flat to flat.</summary>
    private void Aerials(MeshBuilder shape)
    {
        ReadOnlySpan<Vector3> feet = [new(-22f, 1.2f, 3f), new(-24f, 1.2f, -8f), new(-13f, 1.2f, 14.5f), new(-1f, 1.2f, -6f), new(8f, 1.2f, -8f), new(-20f, D + 1.2f, -33f), new(-14f, D + 1.2f, -20f), new(4f, D + 1.2f, -22f), new(11f, D + 1.2f, -28f)];
        foreach (var foot in feet)
        {
            var high = 2f + 0.9f * Noise.At(foot.X, foot.Z);
            shape.Painted(Color.Hex("#3f3b39")).Cylinder(foot - Vector3.UnitY * 0.03f, foot + Vector3.UnitY * high, 0.028f, 5, caps: false);
            var turn = Look.Yaw(35f + foot.X * 4f);
            shape.Push(foot + Vector3.UnitY * (high - 0.1f), turn).Box(Vector3.Zero, new Vector3(0.025f, 0.025f, 1.1f));
            for (var i = 0; i < 6; i++) shape.Box(new Vector3(0f, 0.02f, -0.5f + i * 0.2f), new Vector3(0.72f - i * 0.07f, 0.016f, 0.016f));
            shape.Pop();
        }

        Span<(Vector3, Vector3, float)> wires = new (Vector3, Vector3, float)[feet.Length - 1];
        for (var i = 1; i < feet.Length; i++) wires[i - 1] = (feet[i - 1] + Vector3.UnitY * 1.9f, feet[i] + Vector3.UnitY * 1.9f, 0.5f);
        _kit.Wires(0.012f, wires);
    }

    /// <summary>Packed, carried up the stairs, and left along the walls.</summary>
    private void Luggage(Dice dice)
    {
        var cases = new Piece("Wood cases");
        var shape = cases.Shape;
        ReadOnlySpan<string> tones = ["#7d4a30", "#3f5a64", "#8c6a3c", "#6a3434", "#5b5a48"];
        foreach (var (x, z, floor, yaw, count) in (ReadOnlySpan<(float, float, float, float, int)>)[(-8.42f, -8.82f, 0f, 180f, 4), (-29.8f, 3f, 0f, 270f, 4), (-18f, -13f, D, 0f, 5), (-23.8f, -28f, D, 270f, 4), (0f, -39.8f, D, 180f, 3)])
            for (var i = 0; i < count; i++)
            {
                float wide = dice.Range(0.5f, 0.76f), tall = dice.Range(0.36f, 0.52f);
                var tone = Color.Hex(tones[dice.Range(0, tones.Length)]);
                var (place, turn) = (new Vector3((i - count * 0.5f) * 0.84f, tall * 0.5f, 0.07f), Look.Yaw(yaw));
                Vector3 middle = new Vector3(x, floor, z) + Vector3.Transform(place, turn), half = Vector3.Abs(Vector3.Transform(new Vector3(wide, tall, 0.2f) * 0.5f, turn));
                cases.Solid(middle - half, middle + half);
                shape.Push(new Vector3(x, floor, z), turn).Push(place, Look.Euler(8f, dice.Range(-4f, 4f)));
                shape.Painted(tone, Color.Lerp(tone, Color.White, 0.3f)).BevelBox(Vector3.Zero, new Vector3(wide, tall, 0.19f), 0.03f).Painted(Color.Hex("#c7a25a")).Box(new Vector3(0f, tall * 0.5f + 0.02f, 0f), new Vector3(0.14f, 0.03f, 0.03f));
                foreach (var side in (ReadOnlySpan<float>)[-0.3f, 0.3f]) shape.Painted(tone.Times(0.55f)).Box(new Vector3(side * wide, 0f, 0f), new Vector3(0.04f, tall + 0.008f, 0.198f));
                shape.Pop().Pop();
            }

        cases.StandAsSeen(_kit.Root, _kit.Palette.Painted);
    }
}

namespace Quellor.Content;

/// <summary>The crusher house: a hall on a tipping floor whose mouth opens to the causeway, with the crusher in the dark below.</summary>
public sealed partial class Kilnscar
{
    private static readonly (float From, float To) HouseX = (-9f, 7f), HouseZ = (-16f, 3f);

    private const float HouseTop = 9.8f;
    private const string HouseOpenings = "N 9@0 s5 h9.3, N 2@-6.7 h2.6, E 2.6@-8.7 h3, E 1.4@-5.9 s5 h7.5, wE 3@-11.3 s5.9 h7.4, W 1.8@-12.5 s5 h7.5, wW 2.8@-8.4 s5.9 h7.4, W 2@-1 h2.6, S 2@-2 h2.6, wS 3@4 s5.9 h7.4";

    private void BuildHouse()
    {
        _kit.Group("Crusher");
        _kit.House("Concrete crusher house", HouseX, HouseZ, HouseTop, HouseOpenings, _kit.Palette.Concrete, _kit.Palette.Roof);
        _kit.Block("Concrete tipping floor", (-8.7f, 6.7f), (-15.7f, 2.7f), (Tip - 0.35f, Tip), Surfaces.Concrete("#b9ae9a"), ((-7.2f, 1.6f), (-15.7f, -13.6f)), ((2.6f, 5.4f), (-2.8f, 0.4f)));
        _kit.Stairs("Metal inner stair", (-7.2f, 1.59f), (-15.6f, -13.62f), Tip, towards: 90f, _kit.Palette.Steel);
        _kit.Rails((-7.2f, 1.6f), (-15.7f, -13.6f), Tip, "N 0.6..1.6, W");
        _kit.Block("Metal landing E", (7.01f, 9.2f), (-7f, -5f), (Tip - 0.2f, Tip - 0.012f), _kit.Palette.Plates);
        _kit.Rails((7f, 9.2f), (-7f, -5f), Tip, "S, E");
        _kit.Stairs("Metal east stair", (7.01f, 9.2f), (-4.99f, 3.6f), Tip, towards: 180f, _kit.Palette.Steel, rails: "E");
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(-7.2f, 0.3f, -15.7f), new(1.6f, 5.6f, -13.6f)), (new(7f, 0.3f, -7f), new(9.2f, 5.6f, 3.6f)), (new(-38.5f, 4.6f, -13.4f), new(-9f, 8.6f, -11.6f))]) _kit.Costly(from, to);
        Sheeting();
        Hopper();
        ConveyorWalk();
        _kit.LampLight = Color.Kelvin(3000f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-5f, -10f), (2f, -10f), (-5f, -2.4f)]) _kit.HangingLamp(new Vector3(x, 8.2f, z), HouseTop, 34f, 10f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-5f, -9f), (-5f, -2f), (3.4f, -10f)]) _kit.HangingLamp(new Vector3(x, 3.5f, z), Tip - 0.35f, 120f, 9.5f, floorAbove: true);
        _kit.Sign("KILNSCAR LIME", new Vector3(0f, 9.52f, 3.06f), 180f, 0.44f, Color.Hex("#6e4b28"));
    }

    /// <summary>Rusty sheets over the upper half, a lantern along the ridge, and dust on everything.</summary>
    private void Sheeting()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#b98f52"), Color.Hex("#e6c890"));
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(-9.05f, Tip + 0.1f, -16.05f), new(7.05f, Tip + 0.3f, -15.98f)), (new(-9.06f, HouseTop - 0.3f, -16.06f), new(7.06f, HouseTop, -15.97f))]) shape.BevelBox((from + to) * 0.5f, to - from, 0.02f);
        foreach (var z in (ReadOnlySpan<float>)[-13f, -7f, -1f]) shape.BevelBox(new Vector3(-1f, HouseTop + 0.9f, z), new Vector3(3.4f, 1.2f, 2.6f), 0.05f).Painted(Color.Hex("#8f6b42"), Color.Hex("#c9a678")).BevelBox(new Vector3(-1f, HouseTop + 1.56f, z), new Vector3(4f, 0.14f, 3.2f), 0.03f).Painted(Color.Hex("#b98f52"), Color.Hex("#e6c890"));
        foreach (var x in (ReadOnlySpan<float>)[-8.8f, 6.8f]) shape.BevelBox(new Vector3(x, HouseTop * 0.5f, 3.04f), new Vector3(0.5f, HouseTop, 0.16f), 0.02f);
        // Rubber flaps hang in the mouth.
        for (var x = -4.3f; x < 4.4f; x += 0.5f) shape.Painted(Color.Hex("#3d3833")).Push(new Vector3(x, 9.3f, 2.84f), Look.Euler(3f * MathF.Sin(x * 3f), 0f)).Box(new Vector3(0f, -0.34f, 0f), new Vector3(0.46f, 0.68f, 0.03f)).Pop();
        _kit.Backdrop("Sheeting", shape.Build("Sheeting"), _kit.Palette.Painted, shadows: true);
    }

    private void Hopper()
    {
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((2.4f, 5.6f), (0.4f, 0.6f)), ((2.4f, 5.6f), (-3f, -2.8f)), ((2.4f, 2.6f), (-2.8f, 0.4f)), ((5.4f, 5.6f), (-2.8f, 0.4f))]) _kit.Block("Concrete hopper kerb", x, z, (Tip, Tip + 0.9f), _kit.Palette.Concrete);
        // Nobody gets out of there again.
        _kit.Bar(new Vector3(2.4f, Tip, -3f), new Vector3(5.6f, Tip + 5f, 0.6f));
        _kit.PutMachine("Metal crusher", QuarryThings.Crusher(), new Vector3(4f, 0f, -1.2f));
        foreach (var side in (ReadOnlySpan<float>)[-4.1f, 1.8f]) _kit.CoverSpot(new Vector3(3.6f, 0f, side), new Vector3(0f, 0f, side < 0f ? 1f : -1f), low: false);
    }

    /// <summary>A belt from the west arm, and planks beside it that one can walk.</summary>
    private void ConveyorWalk()
    {
        (float From, float To) x = (-38.48f, -9.02f), z = (-13.4f, -11.6f);
        _kit.Ramp("Metal conveyor walk", x, z, (Tip, First), towards: 270f, _kit.Palette.Plates, open: true);
        // The southern railing ends at the landing, onto which one steps.
        foreach (var (side, end) in (ReadOnlySpan<(float, float)>)[(z.From + 0.05f, -34.5f), (z.To - 0.05f, x.From + 0.8f)]) _kit.Rail(new Vector3(x.To - 0.4f, Tip + 0.04f, side), new Vector3(end, Up(end), side));
        var belt = new MeshBuilder();
        float Up(float at) => Maths.Lerp(First, Tip, (at - x.From) / (x.To - x.From));
        // Clear of the landing, which one crosses, and of the door's open leaf.
        const float Beside = -15.2f, Start = -34.5f, Step = 1.497f;
        for (var i = 0; i < 17; i++)
        {
            float at = Start + i * Step, next = at + Step;
            Vector3 from = new(at, Up(at) + 0.5f, Beside), to = new(next, Up(next) + 0.5f, Beside);
            belt.Push((from + to) * 0.5f, Look.Along(to - from)).Painted(Color.Hex("#37332f")).Box(new Vector3(0f, 0.1f, 0f), new Vector3(1f, 0.05f, Step + 0.03f)).Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a"));
            foreach (var side in (ReadOnlySpan<float>)[-0.6f, 0.6f]) belt.Box(new Vector3(side, -0.06f, 0f), new Vector3(0.1f, 0.26f, Step + 0.03f));
            belt.Painted(Color.Hex("#8c857a")).Cylinder(new Vector3(-0.55f, 0.02f, 0f), new Vector3(0.55f, 0.02f, 0f), 0.07f, 6).Pop();
        }

        for (var at = x.From + 4.6f; at < x.To - 2f; at += 6.2f)
        {
            // Trestles stand clear of whoever walks below.
            belt.Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a"));
            foreach (var (side, top) in (ReadOnlySpan<(float, float)>)[(Beside, Up(at) + 0.2f), (z.To, Up(at) - 0.25f)]) belt.Box(new Vector3(at, top * 0.5f, side), new Vector3(0.16f, top, 0.16f));
            belt.Box(new Vector3(at, Up(at) + 0.25f, Beside), new Vector3(0.16f, 0.13f, 1.3f)).Box(new Vector3(at, Up(at) - 0.42f, (Beside + z.To) * 0.5f), new Vector3(0.16f, 0.2f, z.To - Beside + 0.2f));
            new Piece("Metal trestle").Solid(new Vector3(at - 0.1f, 0f, Beside - 0.1f), new Vector3(at + 0.1f, Up(at), Beside + 0.1f)).Solid(new Vector3(at - 0.1f, 0f, z.To - 0.1f), new Vector3(at + 0.1f, Up(at) - 0.4f, z.To + 0.1f)).Stand(_kit.Root);
        }

        var dice = new Dice(19);
        for (var i = 0; i < 70; i++)
        {
            var at = dice.Range(Start + 0.4f, x.To - 0.4f);
            belt.Painted(new Color(0.92f, 0.88f, 0.78f)).Push(new Vector3(at, Up(at) + 0.72f, Beside + dice.Range(-0.3f, 0.3f)), Look.Euler(dice.Range(0f, 90f), dice.Range(0f, 90f))).Box(Vector3.Zero, new Vector3(dice.Range(0.1f, 0.3f), 0.16f, 0.2f)).Pop();
        }

        // It goes into the house under a hood with rubber flaps.
        const float Mouth = -10.1f, Wall = -9f, Low = Tip + 0.2f, High = Tip + 1.5f;
        float middle = (Mouth + Wall) * 0.5f, deep = Wall - Mouth;
        belt.Painted(Color.Hex("#171513")).Box(new Vector3(Wall - 0.02f, (Low + High) * 0.5f, Beside), new Vector3(0.03f, High - Low, 1.4f)).Painted(Color.Hex("#b98f52"), Color.Hex("#e6c890"));
        foreach (var side in (ReadOnlySpan<float>)[-0.71f, 0.71f]) belt.BevelBox(new Vector3(middle, (Low + High) * 0.5f, Beside + side), new Vector3(deep, High - Low, 0.04f), 0.01f);
        belt.BevelBox(new Vector3(middle - 0.03f, High, Beside), new Vector3(deep + 0.06f, 0.06f, 1.52f), 0.01f).BevelBox(new Vector3(middle, Low, Beside), new Vector3(deep, 0.04f, 1.46f), 0.01f).Painted(Color.Hex("#3d3833"));
        for (var i = -2; i <= 2; i++) belt.Push(new Vector3(Mouth + 0.05f, High, Beside + i * 0.27f), Look.Euler(0f, 0f, 4f * MathF.Sin(i * 3f))).Box(new Vector3(0f, -0.24f, 0f), new Vector3(0.03f, 0.46f, 0.25f)).Pop();
        _kit.Backdrop("Conveyor", belt.Build("Conveyor"), _kit.Palette.Painted, shadows: true);
    }

    private void BuildCauseway()
    {
        _kit.Group("Causeway");
        (float From, float To) x = (-3.5f, 3.5f);
        foreach (var (z, low, high) in (ReadOnlySpan<((float From, float To), float, float)>)[((3.02f, 8.8f), Tip, 5.76f), ((14.4f, 25.98f), 6.49f, First)])
        {
            _kit.Block("Rock causeway", x, z, low, Stone);
            _kit.Ramp("Gravel causeway", x, z, (low, high), towards: 0f, Lime);
        }

        _kit.Ramp("Wood causeway deck", x, (8.8f, 14.4f), (5.76f, 6.49f), towards: 0f, _kit.Palette.Wood, open: true);
        var beams = new MeshBuilder().Painted(Color.Hex("#7d5c3c"), Color.Hex("#b8926a"));
        foreach (var px in (ReadOnlySpan<float>)[-3f, -1f, 1f, 3f]) beams.Push(new Vector3(px, 5.6f, 11.6f), Look.Euler(-7.4f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.3f, 0.4f, 5.6f), 0.02f).Pop();
        _kit.Backdrop("Beams", beams.Build("Beams"), _kit.Palette.Painted, shadows: true);
        // A rail on both sides, gone where trucks have leant on it.
        foreach (var side in (ReadOnlySpan<float>)[-3.46f, 3.46f])
        {
            _kit.Rail(new Vector3(side, Tip + 0.02f, 3.1f), new Vector3(side, 5.76f, 8.8f));
            _kit.Rail(new Vector3(side, 5.76f, 8.8f), new Vector3(side, 6.49f, 14.4f));
        }

        _kit.WallLamp(new Vector3(-3.2f, 4.1f, 8.86f), 0f, 9f, 9f);
    }
}

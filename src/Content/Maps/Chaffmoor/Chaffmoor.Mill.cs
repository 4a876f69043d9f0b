/*
 * Builds the mill beside the stream: its house, roof, lamp and stones, then the stone race and the
 * wheel that hangs in it. The wheel's mesh is made around its own origin and set down at the axle,
 * which other steps use too. BuildMill keeps the wheel's transform in a field for the weather that
 * later turns it.
 */
namespace Quellor.Content;

/// <summary>The mill on the stream, and its wheel, which turns for nobody.</summary>
public sealed partial class Chaffmoor
{
    private const float WheelRadius = 1.95f;

    /// <summary>
    /// Middle of the wheel in the world; the wheel's sound is placed here too. Paddles reach 1.96 m
    /// out, so they sweep from about y = -0.8 to 3.12.
    /// </summary>
    private static readonly Vector3 Axle = new(-48.2f, 1.16f, 27f);

    /// <summary>
    /// Null until BuildMill has run. PlaceMist hands it to the weather, so BuildPlaces must call
    /// BuildMill first.
    /// </summary>
    private Transform _wheel = null!;

    private void BuildMill()
    {
        // House and Glaze both read this string; give them different ones and the panes no longer
        // match the openings.
        const string Doors = "E 2.4@27, S 2.4@-43, N 1.8@-40, wE 1.4@24, wS 1.4@-40, wN 1.4@-44.4";
        _kit.Group("Stream side");
        _kit.House("Mill", (-47f, -38f), (22f, 32f), 6.2f, Doors, Fieldstone, null);
        _kit.GableRoof("Mill", (-47f, -38f), (22f, 32f), (6.2f, 10f), 'z', Surfaces.Sheet("#5c5f63"), Surfaces.Planks("#a49786"));
        _kit.Glaze((-47f, -38f), (22f, 32f), Doors);
        _kit.HangingLamp(new Vector3(-42.4f, 3.4f, 25f), 9.92f, 13f, 11f);
        // Two stones in their frame, and a hoist.
        var stones = new Piece("Stone mill").Solid(new Vector3(-46.4f, 0f, 28.4f), new Vector3(-43.6f, 1.2f, 31.2f));
        stones.Shape.Painted(new Color(0.8f, 0.78f, 0.74f)).Push(new Vector3(-45f, 0f, 29.8f)).Lathe([new(1.35f, 0f), new(1.35f, 0.62f), new(0f, 0.62f)], 18).Push(new Vector3(0f, 0.62f, 0f)).Lathe([new(1.1f, 0f), new(1.1f, 0.42f), new(0.16f, 0.42f), new(0.16f, 0.1f)], 18).Pop().Pop();
        stones.StandAsSeen(_kit.Root, _kit.Palette.Concrete);
        _kit.PutSolid("Grain sacks bag", Props.Sacks(), Surfaces.Sack("#d8c69c"), new Vector3(-38.75f, 0f, 30.4f), 90f);

        // The race: a wall in the stream that keeps feet out of the wheel, and one that keeps the bank out.
        _kit.Block("Stone race", (-49.15f, -48.85f), (24.2f, 29.8f), (Bed - 0.2f, 0.35f), Fieldstone);
        // Its top, at 1.1, lies inside the shaft, whose underside is at 1.16 - 0.13 = 1.03, so no
        // gap shows.
        _kit.Block("Stone bearing", (-49.15f, -48.85f), (26.7f, 27.3f), (0.35f, 1.1f), Fieldstone);
        foreach (var z in (ReadOnlySpan<float>)[24.2f, 29.5f]) _kit.Block("Stone race", (-48.85f, -47f), (z, z + 0.3f), (-0.4f, 0.12f), Fieldstone);
        _kit.Block("Stone race", (-47.55f, -47f), (24.5f, 29.5f), (Bed - 0.2f, 0.12f), Fieldstone);
        _kit.Bar(new Vector3(-49.15f, 0f, 24.2f), new Vector3(-47f, 4f, 29.8f));
        _wheel = _kit.MovingPart("Mill wheel", _kit.Root, Wheel(), _kit.Palette.Painted, Axle).Transform;
    }

    /// <summary>Turns around x, its middle.</summary>
    private static Mesh Wheel()
    {
        const int Paddles = 16;
        const float Half = 0.56f;
        var shape = new MeshBuilder().Painted(Color.Hex("#4f4437"), Color.Hex("#8b7a64")).Cylinder(new Vector3(-Half - 0.35f, 0f, 0f), new Vector3(Half + 0.9f, 0f, 0f), 0.13f, 10);
        for (var i = 0; i < Paddles; i++)
        {
            // Since i * 5 % 4 runs 0, 1, 2, 3, neighbours differ in light: 0.82, 0.87, 0.93, 0.98,
            // then again.
            var light = 0.82f + 0.16f * (i * 5 % 4) / 3f;
            shape.Painted(Color.Hex("#5e5344").Times(light), Color.Hex("#96866f").Times(light)).Push(Vector3.Zero, Look.Euler(i * 360f / Paddles, 0f));
            shape.BevelBox(new Vector3(0f, WheelRadius - 0.24f, 0f), new Vector3(Half * 2f, 0.5f, 0.05f), 0.01f);
            foreach (var x in (ReadOnlySpan<float>)[-Half, Half])
            {
                // One sixteenth of the rim is 0.648 m long here; the extra 4 % makes it 0.674, so
                // that straight pieces overlap.
                shape.BevelBox(new Vector3(x, WheelRadius - 0.3f, 0f), new Vector3(0.07f, 0.22f, (WheelRadius - 0.3f) * MathF.Tau / Paddles * 1.04f), 0.012f);
                if (i % 2 == 0) shape.BevelBox(new Vector3(x, WheelRadius * 0.5f, 0f), new Vector3(0.08f, WheelRadius, 0.1f), 0.012f);
            }

            shape.Pop();
        }

        return shape.Build("Mill wheel");
    }
}

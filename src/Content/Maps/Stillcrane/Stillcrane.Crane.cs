/*
 * Builds the tower crane: a concrete base, a lattice mast, the jib with its trolley, and a bundle
 * of girders hanging from it. The mast's lattice is drawn as a backdrop, while a separate piece
 * and a bar stand in the same place for the map and for people walking. Mast is the foot from
 * which the other places are reckoned. BuildCrane leaves the moving load in _load, which
 * PlaceWeather hands on, so it has to run before PlaceWeather.
 */
namespace Quellor.Content;

/// <summary>The crane that gave the place its name. Its load still swings a little.</summary>
public sealed partial class Stillcrane
{
    private static readonly Vector3 Mast = new(40f, 0f, 15f);

    private void BuildCrane()
    {
        const float High = 36f, Half = 0.9f, Out = 35f, Back = 10f;
        _kit.Group("Lifting gear");
        _kit.Block("Concrete crane base", (37.5f, 42.5f), (12.5f, 17.5f), 1.2f, _kit.Palette.Concrete);
        var mast = new MeshBuilder();
        // Bays of lattice, one on another.
        for (var y = 1.2f; y < High - 0.1f; y += 1.8f)
        {
            // The last bay is cut off at High: bays start at 1.2 and rise by 1.8, so the twentieth
            // runs from 35.4 to 36. The 0.1 in the loop's test keeps rounding from adding a sliver
            // on top.
            var to = Math.Min(y + 1.8f, High);
            mast.Painted(Yellow.Times(0.9f + 0.1f * Noise.At(y, 3f)), Color.Hex("#f2d68c"));
            foreach (var x in (ReadOnlySpan<float>)[-Half, Half])
                foreach (var z in (ReadOnlySpan<float>)[-Half, Half]) mast.Box(Mast + new Vector3(x, (y + to) * 0.5f, z), new Vector3(0.16f, to - y, 0.16f));
            foreach (var side in (ReadOnlySpan<float>)[-Half, Half])
            {
                // One diagonal for each of the four faces, from the foot of one leg to the top of
                // the next.
                mast.Cylinder(Mast + new Vector3(-Half, y, side), Mast + new Vector3(Half, to, side), 0.045f, 4, caps: false).Cylinder(Mast + new Vector3(side, y, Half), Mast + new Vector3(side, to, -Half), 0.045f, 4, caps: false);
                mast.Box(Mast + new Vector3(0f, to, side), new Vector3(Half * 2f, 0.07f, 0.07f)).Box(Mast + new Vector3(side, to, 0f), new Vector3(0.07f, 0.07f, Half * 2f));
            }
        }

        _kit.Backdrop("Tower crane mast", mast.Build("Mast"), _kit.Palette.Painted, shadows: true);
        var legs = new Piece("Tower crane mast_Metal");
        foreach (var x in (ReadOnlySpan<float>)[-Half, Half])
            foreach (var z in (ReadOnlySpan<float>)[-Half, Half]) legs.Solid(Mast + new Vector3(x - 0.1f, 1.2f, z - 0.1f), Mast + new Vector3(x + 0.1f, High, z + 0.1f));
        // From the sky one finds the mast by its top: its legs are thinner than the steps in which a map is looked through.
        legs.Solid(Mast + new Vector3(-1f, High - 0.1f, -1f), Mast + new Vector3(1f, High, 1f)).Stand(_kit.Root);
        // One sees and shoots through it, but nobody climbs in.
        _kit.Bar(Mast + new Vector3(-1f, 1.2f, -1f), Mast + new Vector3(1f, High, 1f));

        var arm = new MeshBuilder().Painted(Yellow, Color.Hex("#f2d68c"));
        // The jib is drawn around the mast's axis, not in world places. The lower chords are 45
        // long with their middle at 12.5, so they run from -10 behind the mast to 35 in front.
        foreach (var z in (ReadOnlySpan<float>)[-0.6f, 0.6f]) arm.Box(new Vector3((Out - Back) * 0.5f, High + 0.1f, z), new Vector3(Out + Back, 0.14f, 0.12f));
        arm.Box(new Vector3(Out * 0.5f, High + 1.4f, 0f), new Vector3(Out, 0.14f, 0.14f));
        // Twenty zigzags of 1.75 fill the 35 exactly; the test against Out - 0.5 stops a further
        // one from starting at the tip.
        for (var x = 0f; x < Out - 0.5f; x += 1.75f)
            foreach (var z in (ReadOnlySpan<float>)[-0.6f, 0.6f]) arm.Cylinder(new Vector3(x, High + 0.1f, z), new Vector3(x + 0.88f, High + 1.4f, 0f), 0.04f, 4, caps: false).Cylinder(new Vector3(x + 0.88f, High + 1.4f, 0f), new Vector3(x + 1.75f, High + 0.1f, z), 0.04f, 4, caps: false);
        // The trolley that the load hangs on.
        arm.Box(new Vector3(5.4f, High - 0.01f, 0f), new Vector3(0.9f, 0.12f, 1.34f));
        arm.Box(new Vector3(0f, High + 2.6f, 0f), new Vector3(0.3f, 5.2f, 0.3f)).Painted(Color.Hex("#b9b7b0"), Color.White).BevelBox(new Vector3(-Back + 1.4f, High - 0.7f, 0f), new Vector3(2.2f, 2f, 1.3f), 0.05f);
        // The pane's middle is at 2.26 while the cab's front ends at 2.25, so the glass stands a
        // little proud and is not swallowed by the wall.
        arm.Painted(Color.Hex("#d8d8d2"), Color.White).BevelBox(new Vector3(1.5f, High - 0.9f, 1.2f), new Vector3(1.5f, 1.9f, 1.2f), 0.06f).Painted(Color.Hex("#2b3a40")).Box(new Vector3(2.26f, High - 0.7f, 1.2f), new Vector3(0.03f, 1.1f, 0.96f));
        // Mast goes in here as the origin, since the arm's own numbers leave it out. The wires and
        // beacons below are in world places and add it themselves.
        _kit.Cladding("Crane jib", arm.Build("Jib"), _kit.Palette.Painted, Mast, shadows: false);
        _kit.Wires(0.05f, (Mast + new Vector3(0f, High + 5.2f, 0f), Mast + new Vector3(Out - 6f, High + 1.4f, 0f), 0.2f), (Mast + new Vector3(0f, High + 5.2f, 0f), Mast + new Vector3(-Back + 1f, High + 0.2f, 0f), 0.1f));
        _kit.Beacon(Mast + new Vector3(0f, High + 5.4f, 0f));
        _kit.Beacon(Mast + new Vector3(Out, High + 1.6f, 0f));

        // A bundle of girders on the hook, east of everything that is fought over.
        var hook = new SceneObject("Hook", _kit.Root);
        // 5.4 is also where the trolley sits on the jib and where PlaceWeather puts the chain's
        // sound; change them together. The load is drawn downwards from zero, so it turns about
        // the trolley when it swings.
        hook.Transform.Position = Mast + new Vector3(5.4f, High, 0f);
        var load = new MeshBuilder().Painted(Color.Hex("#3b3e3f")).Cylinder(Vector3.Zero, new Vector3(0f, -17.6f, 0f), 0.04f, 4, caps: false).Painted(Yellow).BevelBox(new Vector3(0f, -17.9f, 0f), new Vector3(0.34f, 0.7f, 0.24f), 0.05f);
        load.Painted(Color.Hex("#55585a"));
        foreach (var z in (ReadOnlySpan<float>)[-2f, 2f]) load.Cylinder(new Vector3(0f, -18.2f, 0f), new Vector3(0f, -20.4f, z), 0.025f, 4, caps: false);
        // Two girders side by side and one beneath. The lowest flange ends 21.13 below the hook,
        // which leaves nearly 15 of air above the ground.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-0.24f, -20.6f), (0.24f, -20.6f), (0f, -20.96f)])
        {
            load.Painted(Color.Hex("#9a4a30"), Color.Hex("#c98468"));
            foreach (var flange in (ReadOnlySpan<float>)[-0.15f, 0.15f]) load.Box(new Vector3(x, y + flange, 0f), new Vector3(0.3f, 0.04f, 6.4f));
            load.Box(new Vector3(x, y, 0f), new Vector3(0.04f, 0.3f, 6.4f));
        }

        _load = _kit.MovingPart("Hanging load", hook.Transform, load.Build("Hanging load"), _kit.Palette.Painted).Transform;
    }

    /// <summary>
    /// Null until BuildCrane has run, whatever the type says.
    /// </summary>
    private Transform _load = null!;
}

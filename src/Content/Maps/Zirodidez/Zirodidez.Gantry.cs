namespace Quellor.Content;

/// <summary>The container crane behind the east wall: it still moves boxes that nobody fetches.</summary>
public sealed partial class Zirodidez
{
    private const float GantryWest = 57f, GantryEast = 69f, GantryBeams = 13.4f, GantryDeep = 8f;

    private static readonly Color GantryRed = Color.Hex("#9c4433"), GantryEdge = Color.Hex("#c07a62");

    private void Gantry()
    {
        //                          x    z    high
        var stacks = (ReadOnlySpan<(float X, float Z, int High)>)[(60f, 6f, 2), (60f, 13f, 2), (66f, 22f, 3), (60f, 22f, 1), (66f, 6f, 1), (62f, 29f, 2)];
        foreach (var (x, z, high) in stacks) _kit.FarStack(new Vector3(x, 0f, z), high);
        var rails = new MeshBuilder { Paint = Color.Hex("#6d6259") };
        foreach (var x in (ReadOnlySpan<float>)[GantryWest, GantryEast]) rails.Box(new Vector3(x, 0.06f, 18f), new Vector3(0.12f, 0.12f, 34f));
        _kit.Backdrop("Gantry rails", rails.Build("Gantry rails"), _kit.Palette.Painted);

        var gantry = _kit.MovingPart("Gantry", _kit.Root, Portal(), _kit.Palette.Painted);
        var trolley = _kit.MovingPart("Gantry trolley", _kit.Root, Trolley(), _kit.Palette.Painted, new Vector3(0f, GantryBeams, 0f));
        var spreader = _kit.MovingPart("Gantry spreader", _kit.Root, Spreader(), _kit.Palette.Painted);
        var cables = _kit.MovingPart("Gantry cables", _kit.Root, Cables(), Wire.Look, shadows: false);
        cables.Get<MeshRenderer>()!.Override = new MaterialOverride(Own: 0.06f);
        gantry.Add<AmbientLoop>(wheels => (wheels.key, wheels.volume) = ("Ambience/gantry__wheels", 0.36f));
        spreader.Add<AmbientLoop>(winch => (winch.key, winch.volume) = ("Ambience/gantry__winch", 0.36f));
        new SceneObject("Gantry works", _kit.Root).Add<AmbientGantry>(works =>
        {
            (works.gantry, works.trolley, works.spreader, works.container, works.cables) = (gantry.Transform, trolley.Transform, spreader.Transform, _kit.CarriedContainer().Transform, [cables.Transform]);
            (works.drive, works.winch) = (gantry.Get<AmbientLoop>(), spreader.Get<AmbientLoop>());
            (works.restA, works.restB) = (OnTop(60f, 13f, 2), OnTop(66f, 22f, 3));
            (works.travelY, works.cableTopY) = (11.2f, GantryBeams - 0.7f);
        });

        static Vector3 OnTop(float x, float z, int high) => new(x, 2.6f * high + 1.3f, z);

        // Four legs on wheels, and two beams for the trolley.
        static Mesh Portal()
        {
            var shape = new MeshBuilder();
            foreach (var x in (ReadOnlySpan<float>)[GantryWest, GantryEast])
            {
                shape.Painted(GantryRed, GantryEdge);
                foreach (var z in (ReadOnlySpan<float>)[-0.5f, 0.5f]) shape.BevelBox(new Vector3(x, 7f, z * GantryDeep), new Vector3(0.7f, 13.2f, 0.7f), 0.06f);
                shape.BevelBox(new Vector3(x, 0.95f, 0f), new Vector3(0.9f, 0.9f, 10f), 0.06f).BevelBox(new Vector3(x, 9f, 0f), new Vector3(0.4f, 0.5f, GantryDeep), 0.04f);
                shape.Cylinder(new Vector3(x, 9f, GantryDeep * 0.5f), new Vector3(x, 1.4f, GantryDeep * -0.5f), 0.1f, 6, caps: false);
                shape.Painted(CraneDark);
                foreach (var z in (ReadOnlySpan<float>)[-4.4f, -3.4f, 3.4f, 4.4f]) shape.Cylinder(new Vector3(x - 0.16f, 0.4f, z), new Vector3(x + 0.16f, 0.4f, z), 0.3f, 12);
            }

            foreach (var z in (ReadOnlySpan<float>)[-0.5f, 0.5f]) Truss(shape, new Vector3(GantryWest - 4f, GantryBeams, z * GantryDeep), new Vector3(GantryEast + 4f, GantryBeams, z * GantryDeep), 1.3f, GantryRed);
            return shape.Repaint(static (at, _, color) => Dirt(at, color)).Build("Gantry");
        }

        // The winch's house, and below it the driver's cab, lit.
        static Mesh Trolley()
        {
            var shape = new MeshBuilder().Painted(Color.Hex("#d8cfb8"), Color.White).BevelBox(new Vector3(0f, 0.15f, 0f), new Vector3(2.6f, 1.4f, 4.2f), 0.06f);
            shape.Painted(CraneGrey, Color.Hex("#8d9598")).BevelBox(new Vector3(0f, -0.62f, 0f), new Vector3(2.9f, 0.18f, GantryDeep + 0.6f), 0.04f);
            // It hangs on the lower edges of both beams.
            foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
                foreach (var z in (ReadOnlySpan<float>)[-3.415f, 3.415f]) shape.BevelBox(new Vector3(x, -0.22f, z), new Vector3(0.36f, 0.68f, 0.24f), 0.03f);
            shape.Painted(GantryRed, GantryEdge).BevelBox(new Vector3(-2.1f, -1.5f, -2.2f), new Vector3(1.3f, 1.7f, 1.5f), 0.06f);
            shape.Painted(Color.Hex("#f4d9a0")).Box(new Vector3(-2.77f, -1.3f, -2.2f), new Vector3(0.02f, 0.8f, 1.2f)).Box(new Vector3(-2.1f, -1.3f, -2.97f), new Vector3(1f, 0.8f, 0.02f));
            return shape.Repaint(static (at, _, color) => Dirt(at, color)).Build("Gantry trolley");
        }

        static Mesh Spreader()
        {
            var shape = new MeshBuilder().Painted(Color.Hex("#d69a2c"), Color.Hex("#f0cf86")).BevelBox(new Vector3(0f, 0f, 0f), new Vector3(0.9f, 0.34f, 5.4f), 0.04f);
            foreach (var z in (ReadOnlySpan<float>)[-2.85f, 2.85f]) shape.BevelBox(new Vector3(0f, 0.01f, z), new Vector3(2.5f, 0.35f, 0.34f), 0.04f);
            return shape.Repaint(static (at, _, color) => Dirt(at, color)).Build("Gantry spreader");
        }

        static Mesh Cables() => Wire.Mesh("Gantry cables",
            (new(-0.8f, -0.5f, -2.85f), new(-0.8f, 0.5f, -2.85f), 0f), (new(0.8f, -0.5f, -2.85f), new(0.8f, 0.5f, -2.85f), 0f),
            (new(-0.8f, -0.5f, 2.85f), new(-0.8f, 0.5f, 2.85f), 0f), (new(0.8f, -0.5f, 2.85f), new(0.8f, 0.5f, 2.85f), 0f));
    }
}

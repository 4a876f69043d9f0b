/*
 * Builds charges, a remote, signal smoke and projectiles out of simple solids and registers them
 * as templates. Register hands a shape function, a material and places for a lamp or key to
 * Define, which notes the name and stores a recipe. Meshes are built by the first thing that needs
 * them and shared from then on; HookMaps goes through the noted names whenever a map has loaded,
 * to have that done early. Shapes are in metres, and places given in Register must match the
 * sockets that the shape functions draw.
 */
namespace Quellor.Content;

/// <summary>Charges, the remote that blows them, signal smoke, and what launchers fire.</summary>
internal static class GearModels
{
    private static readonly Color Steel = Color.Hex("#5f6468"), Olive = Color.Hex("#4b5236"), Sand = Color.Hex("#75674a"), Tape = Color.Hex("#23262a");
    private static readonly Color Brass = Color.Hex("#a98643"), Gold = Color.Hex("#c9a227"), Red = Color.Hex("#a3231c"), Grey = Color.Hex("#8a9094");

    /// <summary>
    /// One material for the lamps of all gear, so changing it here changes every one of them; to
    /// switch a single lamp, go by its object.
    /// </summary>
    private static readonly Material Lamp = new("Gear_Lamp") { Color = new Color(1f, 0.16f, 0.08f), Glow = new Color(5f, 0.5f, 0.25f) };

    /// <summary>
    /// Filled by Define and read by HookMaps, so a template defined without Define isn't made ready
    /// with the maps.
    /// </summary>
    private static readonly HashSet<string> Names = [];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The lamp sits over the steel socket in Charge, which ends at 0.077: with its radius of
        // 4.5 mm the bulb is partly sunk into it.
        Define("C4Charge", Charge, GunMaterials.Polymer, lamp: new Vector3(0.026f, 0.079f, 0.030f));
        // Lamp and key share x and y with the socket and the plate in Remote. Move one and the
        // other has to follow.
        Define("C4Remote", Remote, GunMaterials.Polymer, lamp: new Vector3(0.014f, 0.050f, 0.0172f), key: new Vector3(-0.004f, 0.030f, 0.0185f));
        Define("SignalGrenade", Signal, GunMaterials.Metal);
        Define("LauncherShell", Shell, GunMaterials.Metal);
        Define("Rocket", Rocket, GunMaterials.Metal);
        // Both bolts come from one function but have their own names, and so their own meshes.
        Define("CrossbowBolt", static () => Bolt(explosive: false), GunMaterials.Metal);
        Define("CrossbowBolt_Explosive", static () => Bolt(explosive: true), GunMaterials.Metal);
    }

    /// <summary>A mesh is made with the first of its kind: better while a map loads than when it is thrown.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ =>
    {
        foreach (var name in Names) BodyModels.Ready(name);
    });

    /// <param name="lamp">Where a red light sits that can be switched.</param>
    /// <param name="key">Where a red key sits on the front that can be pressed.</param>
    private static void Define(string name, Func<MeshBuilder> shape, Material look, Vector3? lamp = null, Vector3? key = null)
    {
        Names.Add(name);
        // These live as long as the recipe that captures them: one set per template, not per
        // thing. That is why they are checked before each use and built only when missing.
        Mesh? mesh = null, bulb = null, cap = null;
        Templates.Define(name, thing =>
        {
            if (!mesh.Exists()) mesh = shape().Occlude(0.03f, 0.4f).Build(name);
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, look));
            if (key is { } front)
            {
                // Modelled lying flat, 7 mm thick along y; the seat below turns it to the front.
                if (!cap.Exists()) cap = new MeshBuilder().Painted(Red, Red.Times(1.5f)).BevelBox(Vector3.Zero, new Vector3(0.018f, 0.007f, 0.018f), 0.002f).Build("Gear key");
                // Two objects, because the seat holds place and turn while the button rests at
                // zero within it. After a turn of 90 degrees the seat's own y points forward, so
                // moving the button down its y pushes it into the grip.
                var seat = new SceneObject("Key", thing.Transform);
                // Whoever presses a button moves it down.
                seat.Transform.SetLocalPose(front, Look.Euler(90f, 0f));
                new SceneObject("Button", seat.Transform).Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (cap, look));
            }

            // Leaves the recipe for things without a lamp, so whatever all things need has to come
            // before this.
            if (lamp is not { } at) return;
            if (!bulb.Exists()) bulb = new MeshBuilder().Sphere(Vector3.Zero, 0.0045f, 8).Build("Gear lamp");
            var light = new SceneObject("Light", thing.Transform);
            light.Transform.LocalPosition = at;
            // A bulb that shines shouldn't throw a shadow of its own.
            light.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material, renderer.Shadows) = (bulb, Lamp, ShadowMode.Off));
        });
    }

    /// <summary>34 cm long, its tip towards +z.</summary>
    private static MeshBuilder Bolt(bool explosive)
    {
        // The origin is where shaft and head meet: 30 cm of shaft lie behind it and 3.6 cm of head
        // before it.
        var made = new MeshBuilder().Painted(Tape).Cylinder(new Vector3(0f, 0f, -0.30f), Vector3.Zero, 0.0042f, 7).Painted(Steel, Steel.Times(1.5f)).Cylinder(Vector3.Zero, new Vector3(0f, 0f, 0.036f), 0.0075f, 6, 0.0008f);
        if (explosive) made.Painted(Red, Red.Times(1.5f)).Cylinder(new Vector3(0f, 0f, -0.075f), new Vector3(0f, 0f, -0.012f), 0.013f, 10).Painted(Gold).Cylinder(new Vector3(0f, 0f, -0.050f), new Vector3(0f, 0f, -0.042f), 0.0136f, 10);
        // Three vanes, 120 degrees apart. They reach from 2 to 22 mm off the axis, so their feet
        // are hidden in the shaft of 4.2 mm. Pop undoes the turn before the next one.
        for (var i = 0; i < 3; i++) made.Painted(Gold, Gold.Times(1.4f)).Push(new Vector3(0f, 0f, -0.26f), Look.Euler(0f, 0f, i * 120f)).BevelBox(new Vector3(0f, 0.012f, 0f), new Vector3(0.0015f, 0.02f, 0.06f), 0.0004f).Pop();
        return made;
    }

    /// <summary>Three blocks of putty, taped together, under a receiver with its wires. It lies on its back and points forward.</summary>
    private static MeshBuilder Charge()
    {
        var made = new MeshBuilder().Painted(Sand, Sand.Times(1.2f));
        // Blocks of 33.5 mm every 35 mm leave a gap of 1.5 mm, by which one tells them apart.
        for (var i = -1; i <= 1; i++) made.BevelBox(new Vector3(i * 0.035f, 0.024f, 0f), new Vector3(0.0335f, 0.046f, 0.160f), 0.006f);
        made.Painted(Tape, Tape.Times(1.5f));
        // The tape is wider and higher than the three blocks together, 110 mm against 103.5, so
        // that it wraps them instead of vanishing inside.
        foreach (var along in (ReadOnlySpan<float>)[-0.052f, 0.056f]) made.BevelBox(new Vector3(0f, 0.024f, along), new Vector3(0.110f, 0.051f, 0.020f), 0.007f);
        // Its underside is at 0.045 and the putty ends at 0.047, so the receiver is sunk in by 2
        // mm and no gap shows.
        made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(0.004f, 0.058f, 0.002f), new Vector3(0.066f, 0.026f, 0.074f), 0.004f);
        made.Painted(Tape).BevelBox(new Vector3(-0.006f, 0.0715f, -0.012f), new Vector3(0.034f, 0.003f, 0.026f), 0.001f);
        made.Painted(Steel, Steel.Times(1.4f)).Cylinder(new Vector3(0.026f, 0.070f, 0.030f), new Vector3(0.026f, 0.077f, 0.030f), 0.0055f, 10);
        made.Cylinder(new Vector3(-0.020f, 0.070f, 0.030f), new Vector3(-0.020f, 0.076f, 0.030f), 0.004f, 8);
        // Begins 2 mm below the top of its socket and then leans back to the side, as a limp
        // aerial does.
        made.Painted(Tape).Tube([new(-0.020f, 0.074f, 0.030f), new(-0.023f, 0.105f, 0.031f), new(-0.031f, 0.140f, 0.034f)], 0.0016f, 6);
        Wire(made, Red, -0.012f);
        Wire(made, Gold, 0.014f);
        return made;
    }

    /// <summary>From the receiver into the putty.</summary>
    private static void Wire(MeshBuilder made, Color colour, float side) => made.Painted(colour).Tube(
        [new(side, 0.060f, -0.034f), new(side * 1.3f, 0.070f, -0.050f), new(side * 1.8f, 0.064f, -0.068f), new(side * 1.9f, 0.044f, -0.072f)], 0.0017f, 6);

    /// <summary>A grip with a red key that looks forward, a lamp and an aerial. It stands upright.</summary>
    private static MeshBuilder Remote()
    {
        var made = new MeshBuilder().Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(0f, 0.004f, 0f), new Vector3(0.046f, 0.118f, 0.028f), 0.007f);
        made.Painted(Tape, Tape.Times(1.6f)).BevelBox(new Vector3(0f, -0.022f, 0.0005f), new Vector3(0.0475f, 0.052f, 0.0295f), 0.007f);
        // Ribs from -0.042 to -0.002, 1 cm apart, all on the dark sleeve.
        for (var rib = 0; rib < 5; rib++) made.BevelBox(new Vector3(0f, -0.042f + rib * 0.010f, 0.0155f), new Vector3(0.036f, 0.004f, 0.003f), 0.001f);
        // The plate behind the key; its front is at 0.0165, and the key reaches from 0.015 to
        // 0.022, so it stands out by 5.5 mm at rest.
        made.Painted(Steel, Steel.Times(1.5f)).BevelBox(new Vector3(-0.004f, 0.030f, 0.0150f), new Vector3(0.026f, 0.026f, 0.003f), 0.001f);
        made.Painted(Steel, Steel.Times(1.4f)).Cylinder(new Vector3(0.014f, 0.050f, 0.012f), new Vector3(0.014f, 0.050f, 0.0155f), 0.0055f, 10);
        made.Cylinder(new Vector3(-0.013f, 0.060f, 0f), new Vector3(-0.013f, 0.070f, 0f), 0.006f, 10);
        return made.Painted(Tape).Cylinder(new Vector3(-0.013f, 0.070f, 0f), new Vector3(-0.013f, 0.136f, 0f), 0.0032f, 8, endRadius: 0.0022f);
    }

    /// <summary>A smooth can with a coloured band, holes in its lid for the smoke, and the lever along its side.</summary>
    private static MeshBuilder Signal()
    {
        var made = new MeshBuilder().Painted(Grey, Grey.Times(1.3f));
        made.Lathe([new(0f, -0.068f), new(0.028f, -0.068f), new(0.0305f, -0.065f), new(0.0305f, -0.061f), new(0.029f, -0.059f), new(0.029f, 0.044f), new(0.0305f, 0.046f), new(0.0305f, 0.050f), new(0.027f, 0.053f), new(0f, 0.053f)], 18);
        made.Painted(Red).Cylinder(new Vector3(0f, -0.012f, 0f), new Vector3(0f, 0.022f, 0f), 0.0294f, 18);
        made.Painted(Tape);
        for (var hole = 0; hole < 4; hole++)
        {
            // Starting at 45 degrees keeps the holes clear of the lever, which runs along x. They
            // are dark discs 0.8 mm above the lid, not openings.
            var way = Vector3.Transform(Vector3.UnitX, Look.Yaw(45f + hole * 90f)) * 0.019f;
            made.Cylinder(way + Vector3.UnitY * 0.052f, way + Vector3.UnitY * 0.0538f, 0.0038f, 8);
        }

        made.Painted(Steel, Steel.Times(1.5f)).Cylinder(new Vector3(0f, 0.053f, 0f), new Vector3(0f, 0.070f, 0f), 0.0105f, 10);
        made.BevelBox(new Vector3(0.012f, 0.071f, 0f), new Vector3(0.038f, 0.005f, 0.013f), 0.0015f);
        made.Push(new Vector3(0.0345f, 0.034f, 0f), Look.Euler(0f, 0f, 3f)).BevelBox(Vector3.Zero, new Vector3(0.003f, 0.074f, 0.012f), 0.001f).Pop();
        // The pull ring: 13 points in steps of 30 degrees, so the last falls on the first and
        // closes the circle. With its ends together it needs no caps.
        return made.Tube([.. Enumerable.Range(0, 13).Select(i => new Vector3(-0.022f, 0.064f, 0f) + Vector3.Transform(Vector3.UnitX * 0.012f, Look.Around(Vector3.UnitZ, i * 30f)))], 0.0011f, 5, caps: false);
    }

    /// <summary>A 40 mm grenade: an olive can with a golden nose. It flies forward.</summary>
    private static MeshBuilder Shell() => Forward(made =>
    {
        // The three parts meet at -0.030 and 0.012; change a height and its neighbour must change
        // too.
        made.Painted(Brass, Brass.Times(1.4f)).Lathe([new(0f, -0.050f), new(0.0195f, -0.050f), new(0.0205f, -0.046f), new(0.0205f, -0.030f), new(0f, -0.030f)], 16);
        made.Painted(Olive, Olive.Times(1.5f)).Lathe([new(0f, -0.030f), new(0.0195f, -0.030f), new(0.0195f, 0.008f), new(0.0185f, 0.012f), new(0f, 0.012f)], 16);
        made.Painted(Gold, Gold.Times(1.2f)).Lathe([new(0f, 0.012f), new(0.0185f, 0.012f), new(0.0175f, 0.024f), new(0.0125f, 0.035f), new(0.005f, 0.041f), new(0f, 0.042f)], 16);
    });

    /// <summary>A pointed head on a thin motor with folded-out fins. It flies forward.</summary>
    private static MeshBuilder Rocket() => Forward(made =>
    {
        // The head ends at 0.02, where the motor begins, so the rocket turns around a point just
        // behind its head.
        made.Painted(Olive, Olive.Times(1.5f)).Lathe([new(0f, 0.275f), new(0.006f, 0.272f), new(0.020f, 0.225f), new(0.040f, 0.150f), new(0.043f, 0.120f), new(0.040f, 0.085f), new(0.022f, 0.035f), new(0.020f, 0.02f), new(0f, 0.02f)], 18);
        made.Painted(Gold).Cylinder(new Vector3(0f, 0.112f, 0f), new Vector3(0f, 0.124f, 0f), 0.0436f, 18);
        // After -0.268 the outline goes back in to -0.240, which leaves the nozzle hollow.
        made.Painted(Steel, Steel.Times(1.4f)).Lathe([new(0f, 0.02f), new(0.0195f, 0.02f), new(0.0195f, -0.235f), new(0.025f, -0.262f), new(0.021f, -0.268f), new(0.012f, -0.240f), new(0f, -0.240f)], 16);
        for (var fin = 0; fin < 4; fin++)
            made.Push(Vector3.Zero, Look.Yaw(fin * 90f)).BevelBox(new Vector3(0.045f, -0.205f, 0f), new Vector3(0.055f, 0.060f, 0.0025f), 0.001f).Pop();
    });

    /// <summary>Turned shapes stand upright; what flies lies along its way.</summary>
    private static MeshBuilder Forward(Action<MeshBuilder> shape)
    {
        // The turn is pushed before anything is drawn, so it applies to the whole shape and +y
        // comes out as +z. A shape must pop whatever it pushes, as the fins do, or the last Pop
        // takes off the wrong one.
        var made = new MeshBuilder().Push(Vector3.Zero, Look.Euler(90f, 0f));
        shape(made);
        return made.Pop();
    }
}

/*
 * Makes a worn rack, a headset, and the separate drones and lamps that sit on the rack. Frame and
 * Headset build meshes in the measures of the human layout and tie them wholly to one bone, the
 * upper chest or the head. Load adds objects to a skeleton instead, so that a drone or the lamps
 * can be handled apart from the frame. Frame and Load both place things by Behind, Aside and
 * Shelves, which keeps drones over their shelves when these change.
 */
namespace Quellor.Content;

/// <summary>What the Drone Operator carries: a frame that towers over him, with three drones on either side, like a tree with steel leaves.</summary>
internal static class DroneRack
{
    /// <summary>On his back, a drone is half as large as in the air.</summary>
    private const float Size = 0.52f;

    /// <summary>
    /// Distance of shelves and drones from the middle of the body: back along z, and to either side
    /// along x.
    /// </summary>
    private const float Behind = -0.40f, Aside = 0.37f;

    /// <summary>
    /// From the lowest to the highest. Load counts on there being three, in this order.
    /// </summary>
    private static readonly float[] Shelves = [1.14f, 1.52f, 1.90f];

    private static readonly Material Lamp = new("Rack_Lamp") { Color = new Color(0.6f, 0.95f, 1f), Glow = new Color(2.2f, 6f, 8f) };

    public static Mesh Frame(string name, GearColors colors)
    {
        var (dark, accent) = (Color.Hex(colors.Dark), Color.Hex(colors.Accent));
        var load = colors.Moulded();
        load.BevelBox(new Vector3(0f, 1.30f, -0.225f), new Vector3(0.34f, 0.50f, 0.13f), 0.025f);
        load.Painted(accent, accent.Times(1.3f)).BevelBox(new Vector3(0f, 1.46f, -0.295f), new Vector3(0.20f, 0.05f, 0.02f), 0.005f);
        load.Painted(dark, dark.Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            load.Tube([new(0.10f * side, 1.06f, -0.28f), new(0.10f * side, 1.14f, Behind), new(0.10f * side, 2.02f, Behind), new(0.05f * side, 2.12f, Behind)], 0.020f, 8);
            foreach (var height in Shelves)
            {
                load.Tube([new(0.08f * side, height - 0.10f, Behind), new(Aside * side, height - 0.04f, Behind)], 0.014f, 6);
                load.BevelBox(new Vector3(Aside * side, height - 0.035f, Behind), new Vector3(0.20f, 0.020f, 0.12f), 0.006f);
            }
        }

        foreach (var height in Shelves) load.Cylinder(new Vector3(-0.10f, height - 0.10f, Behind), new Vector3(0.10f, height - 0.10f, Behind), 0.014f, 6);
        // Cables from the box to the shelves.
        load.Painted(accent.Times(0.7f)).Tube([new(-0.12f, 1.40f, -0.29f), new(-0.16f, 1.52f, -0.34f), new(-0.11f, 1.70f, -0.38f)], 0.010f, 5);
        var worn = new Sculptor(HumanLayout.Human);
        // The argument is ignored: the whole load gets the chest bone, so the rack stays stiff
        // however the body bends.
        worn.Append(load, _ => worn.On(HumanBone.UpperChest));
        return worn.Build(name);
    }

    /// <summary>A peaked headset with a small screen before one eye, and a whip of an aerial.</summary>
    public static Mesh Headset(string name, GearColors colors)
    {
        var (dark, accent) = (Color.Hex(colors.Dark), Color.Hex(colors.Accent));
        var worn = new Sculptor(HumanLayout.Human);
        var kit = colors.Moulded();
        kit.Tube([new(-0.094f, 1.690f, -0.005f), new(-0.088f, 1.790f, -0.010f), new(0f, 1.838f, -0.012f), new(0.088f, 1.790f, -0.010f), new(0.094f, 1.690f, -0.005f)], 0.014f, 8);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) kit.Painted(dark, dark.Times(2f)).Cylinder(new Vector3(0.080f * side, 1.680f, -0.004f), new Vector3(0.116f * side, 1.680f, -0.004f), 0.046f, 14);
        kit.BevelBox(new Vector3(0.028f, 1.700f, 0.118f), new Vector3(0.070f, 0.050f, 0.020f), 0.008f).Tube([new(0.104f, 1.690f, 0.02f), new(0.098f, 1.705f, 0.09f), new(0.060f, 1.702f, 0.118f)], 0.007f, 6);
        kit.Painted(accent).BevelBox(new Vector3(0.028f, 1.700f, 0.130f), new Vector3(0.056f, 0.036f, 0.004f), 0.002f);
        kit.Painted(dark).Cylinder(new Vector3(-0.112f, 1.70f, -0.01f), new Vector3(-0.150f, 1.99f, -0.06f), 0.006f, 5, 0.003f);
        worn.Append(kit, _ => worn.On(HumanBone.Head));
        return worn.Build(name);
    }

    /// <summary>What leaves the frame, and the lamps that warn of it.</summary>
    public static void Load(Skeleton body)
    {
        var back = body.Bone(HumanBone.UpperChest);
        for (var i = 0; i < DroneOperator.PerLaunch; i++)
        {
            var bomber = i % 2 == 1;
            // Two names, so two meshes: drones of a kind share one.
            var mesh = BodyModels.Once(bomber ? "Carried bomber" : "Carried hornet", () => DroneModels.Carried(bomber).Build("Carried drone"));
            var drone = new SceneObject(DroneOperator.Slot + i, body.Transform);
            drone.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (mesh, AircraftPaint.Skin));
            // Even numbers sit on the left, odd ones on the right, and pairs fill the shelves from
            // the top: 0 and 1 at 1.90, 4 and 5 at 1.14. A number past 5 would give an index below
            // 0, so PerLaunch can't exceed six.
            drone.Transform.SetLocalPose(new Vector3(i % 2 == 0 ? -Aside : Aside, Shelves[2 - i / 2] + (bomber ? 0.10f : 0.06f), Behind), Look.Yaw(180f));
            drone.Transform.LocalScale = new Vector3(Size * (bomber ? 0.78f : 1f));
            // Comes after the pose, which is measured from the body's own origin; set under the
            // bone, the same numbers would count from the chest.
            drone.Transform.SetParent(back);
        }

        var bar = BodyModels.Once("Rack lamps", static () => new MeshBuilder().Cylinder(new Vector3(-0.06f, 0f, 0f), new Vector3(0.06f, 0f, 0f), 0.030f, 10).Build("Rack lamps"));
        var lamps = new SceneObject(DroneOperator.Lamps, body.Transform);
        lamps.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material, shown.Shadows) = (bar, Lamp, ShadowMode.Off));
        // Just over the frame, whose tubes end at 2.12.
        lamps.Transform.LocalPosition = new Vector3(0f, 2.15f, Behind);
        lamps.Transform.SetParent(back);
        // Built dark: the object exists from the start, so a warning only needs to switch it on.
        lamps.SetActive(false);
    }
}

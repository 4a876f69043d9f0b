/*
 * Registers four templates at load: two sentries, and armour for each. A template's callback hangs
 * nodes below the object it is handed and shows meshes on them; the MeshBuilder methods shape
 * those meshes when they are first needed, and they are kept for later objects. Stand, head and
 * lamp have one shape for both sentries, while gun and barrel differ. Parts meet only because
 * numbers agree across methods: a pivot moved in Define must move in DefineArmor too, and a longer
 * barrel needs a new muzzle distance.
 */
namespace Quellor.Content;

/// <summary>
/// The two sentries that players set up, and the plates that fit them. Each stands at the origin and fires along +z. What turns hangs below
/// "Yaw", what tilts below "Pitch", and the barrel that kicks below that.
/// </summary>
internal static class SentryModels
{
    /// <summary>Metres from the axis on which the gun tilts.</summary>
    private const float GunMuzzle = 0.86f, TubeMuzzle = 0.62f;

    private static readonly Color Steel = Color.Hex("#3b4145"), Dark = Color.Hex("#202427"), Olive = Color.Hex("#5f6a4b"), Worn = Color.Hex("#9a9f98"), Signal = Color.Hex("#d9e04a"), Brass = Color.Hex("#bb9746");
    private static readonly Color Plate = Color.Hex("#59616a"), Lens = Color.Hex("#16313a");

    private static readonly Material Lamp = new("SentryLamp") { Smoothness = 0.6f, Glow = Color.White };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("SentryGun", grenade: false);
        Define("GrenadeSentry", grenade: true);
        DefineArmor("SentryGunArmor", 0.50f, 0.036f, 0.32f);
        DefineArmor("GrenadeSentryArmor", 0.62f, 0.105f, 0.27f);
    }

    private static void Define(string name, bool grenade)
    {
        // The callback captures these variables, so they outlive this call: the first sentry of a
        // name fills them and later ones reuse the meshes. Where Live() gives null, the mesh is
        // built anew. Each call of Define has its own set, so the two sentries don't share even
        // the stand.
        Mesh? stand = null, head = null, gun = null, barrel = null, lamp = null;
        Templates.Define(name, sentry =>
        {
            Show(sentry, stand = stand.Live() ?? Stand().Build("Sentry stand"));
            // The stand ends at 0.925 and the head begins 0.02 below this node, at 0.93. That
            // leaves 5 mm between what stays and what turns.
            var yaw = Node(sentry, "Yaw", new Vector3(0f, 0.95f, 0f));
            Show(yaw, head = head.Live() ?? Head().Build("Sentry head"));
            // The lamp sits on the mast from Head: its lowest point is 0.018 below this node, at
            // 0.342, just inside the socket that ends at 0.345. It has a node of its own because
            // it uses another material than the head and casts no shadow.
            var light = Node(yaw, "StatusLight", new Vector3(0f, 0.36f, -0.155f));
            light.Add<MeshRenderer>(look => (look.Mesh, look.Material, look.Shadows) = (lamp = lamp.Live() ?? LampShape().Build("Sentry lamp"), Lamp, ShadowMode.Off));
            var pitch = Node(yaw, "Pitch", new Vector3(0f, 0.15f, 0f));
            // Gun and Launcher return their shapes without occlusion, so both get it here. Stand
            // and Head add their own.
            Show(pitch, gun = gun.Live() ?? (grenade ? Launcher() : Gun()).Occlude(0.08f, 0.5f).Build(name));
            // The node lies on the pitch axis itself, so Barrel and Tube are modelled in the same
            // coordinates as the gun, and moving the node along z slides the barrel in its
            // housing.
            Show(Node(pitch, "Barrel", default), barrel = barrel.Live() ?? (grenade ? Tube() : Barrel()).Build(name + " barrel"));
            // A sibling of the barrel and not its child, so the muzzle stays put while the barrel
            // kicks. It lies on the bore line, y = 0.02, a little before the metal: 0.86 against a
            // barrel that ends at 0.846, and 0.62 against a tube that ends at 0.601.
            Node(pitch, "Muzzle", new Vector3(0f, 0.02f, grenade ? TubeMuzzle : GunMuzzle));
        });
    }

    private static SceneObject Node(SceneObject parent, string name, Vector3 at)
    {
        var node = new SceneObject(name, parent.Transform);
        node.Transform.LocalPosition = at;
        return node;
    }

    /// <summary>
    /// All parts but the lamp share this one material, so their differences in colour have to come
    /// from what the builders pass to Painted.
    /// </summary>
    private static void Show(SceneObject thing, Mesh mesh) => thing.Add<MeshRenderer>(look => (look.Mesh, look.Material) = (mesh, GunMaterials.Metal));

    /// <summary>Three legs that fold, with spikes in their pads, around a column with the battery.</summary>
    private static MeshBuilder Stand()
    {
        var made = new MeshBuilder();
        // One leg points straight back and the others 60 degrees to either side of the front,
        // which spaces them evenly by 120 degrees.
        foreach (var turn in (ReadOnlySpan<float>)[180f, 60f, -60f])
        {
            var way = Look.Yaw(turn).Forward();
            Vector3 hip = way * 0.075f + Vector3.UnitY * 0.74f, knee = way * 0.30f + Vector3.UnitY * 0.40f, foot = way * 0.50f + Vector3.UnitY * 0.035f;
            // Hip and knee are about 0.41 apart. The extra 0.04 lets the box reach 2 cm past
            // either joint, so no gap opens where the leg bends.
            made.Painted(Olive, Olive.Times(1.5f)).Push((hip + knee) * 0.5f, Look.Along(knee - hip)).BevelBox(default, new Vector3(0.052f, 0.040f, Vector3.Distance(hip, knee) + 0.04f), 0.010f).Pop();
            made.Painted(Steel, Worn).Cylinder(knee - (foot - knee) * 0.12f, foot, 0.016f, 10).Cylinder(hip - way * 0.01f, hip + way * 0.05f, 0.036f, 12);
            // A strut that keeps the leg from spreading.
            made.Painted(Dark, Dark.Times(2f)).Cylinder(way * 0.055f + Vector3.UnitY * 0.52f, Vector3.Lerp(hip, knee, 0.8f), 0.009f, 8);
            // The profile's lowest point is 0.035 under the foot, which is itself at 0.035, so the
            // spike ends exactly at the ground, y = 0.
            made.Push(foot, Look.Yaw(turn)).Lathe([new(0f, -0.035f), new(0.066f, -0.033f), new(0.070f, -0.018f), new(0.040f, 0.002f), new(0.022f, 0.022f), new(0f, 0.024f)], 14).Pop();
            var side = Vector3.Cross(way, Vector3.UnitY);
            made.Painted(Worn).Cylinder(knee - side * 0.036f, knee + side * 0.036f, 0.021f, 10);
        }

        made.Painted(Olive, Olive.Times(1.5f)).Lathe([new(0f, 0.44f), new(0.046f, 0.45f), new(0.058f, 0.48f), new(0.058f, 0.66f), new(0.098f, 0.69f), new(0.104f, 0.78f), new(0.082f, 0.83f), new(0.062f, 0.85f), new(0.062f, 0.90f), new(0f, 0.90f)], 20);
        // The column's radius is 0.058 at this height; 0.0595 lets the band stand out by 1.5 mm,
        // so that the two surfaces don't coincide and flicker.
        made.Painted(Signal).Lathe([new(0f, 0.605f), new(0.0595f, 0.605f), new(0.0595f, 0.635f), new(0f, 0.635f)], 20);
        // The battery, and its cable up to the head.
        made.Painted(Dark, Dark.Times(2.2f)).BevelBox(new Vector3(0f, 0.555f, -0.105f), new Vector3(0.15f, 0.17f, 0.085f), 0.014f).Painted(Worn).BevelBox(new Vector3(0f, 0.648f, -0.105f), new Vector3(0.05f, 0.020f, 0.03f), 0.005f);
        // Both ends are sunk, the first in the battery and the last in the neck of the column. The
        // cable belongs to the stand and doesn't turn with the head.
        made.Painted(Dark).Tube([new(0.055f, 0.60f, -0.14f), new(0.125f, 0.66f, -0.13f), new(0.125f, 0.80f, -0.06f), new(0.055f, 0.885f, -0.02f)], 0.0095f, 8);
        return made.Painted(Steel, Worn).Lathe([new(0f, 0.895f), new(0.092f, 0.90f), new(0.092f, 0.925f), new(0f, 0.925f)], 24).Occlude(0.18f, 0.55f, floor: 0f);
    }

    /// <summary>A fork that carries the gun, with its motors, and the eye that looks for targets.</summary>
    private static MeshBuilder Head()
    {
        var made = new MeshBuilder().Painted(Steel, Worn).Lathe([new(0f, -0.02f), new(0.088f, -0.018f), new(0.094f, 0.0f), new(0.070f, 0.032f), new(0f, 0.034f)], 24);
        made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(0f, 0.040f, 0f), new Vector3(0.29f, 0.035f, 0.14f), 0.010f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Everything up to the Pop is placed from the middle of this arm of the fork. Offsets
            // along x are multiplied by side, so the arms mirror each other.
            made.Push(new Vector3(side * 0.128f, 0f, 0f));
            made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(0f, 0.110f, 0f), new Vector3(0.024f, 0.150f, 0.105f), 0.008f);
            // The axle lies at 0.15, the height of the "Pitch" node below "Yaw". If one is moved
            // without the other, the gun no longer tilts around its axle.
            made.Painted(Steel, Worn).Cylinder(new Vector3(-side * 0.02f, 0.15f, 0f), new Vector3(side * 0.036f, 0.15f, 0f), 0.043f, 16);
            made.Painted(Dark, Dark.Times(2f)).Cylinder(new Vector3(side * 0.036f, 0.15f, 0f), new Vector3(side * 0.044f, 0.15f, 0f), 0.026f, 12).Pop();
        }

        // The mast at the back holds its lamp and an aerial over everything.
        made.Painted(Steel, Worn).Tube([new(0f, 0.045f, -0.06f), new(0f, 0.07f, -0.155f), new(0f, 0.33f, -0.155f)], 0.012f, 8);
        made.Painted(Dark).Cylinder(new Vector3(0f, 0.325f, -0.155f), new Vector3(0f, 0.345f, -0.155f), 0.026f, 14).Cylinder(new Vector3(0.028f, 0.05f, -0.10f), new Vector3(0.075f, 0.56f, -0.20f), 0.0035f, 5, 0.002f);
        return made.Occlude(0.08f, 0.5f);
    }

    private static MeshBuilder LampShape() => new MeshBuilder().Painted(Color.White).Lathe([new(0f, -0.018f), new(0.021f, -0.016f), new(0.023f, 0.006f), new(0.015f, 0.022f), new(0f, 0.027f)], 14);

    /// <summary>A receiver with its cooling jacket, a case of belts at the left and the eye at the right.</summary>
    private static MeshBuilder Gun()
    {
        var made = new MeshBuilder().Painted(Steel, Worn);
        made.BevelBox(new Vector3(0f, 0.005f, -0.02f), new Vector3(0.118f, 0.142f, 0.46f), 0.014f).BevelBox(new Vector3(0f, 0.086f, -0.03f), new Vector3(0.092f, 0.030f, 0.32f), 0.010f);
        made.Painted(Dark, Dark.Times(2.2f)).BevelBox(new Vector3(0f, 0.0f, -0.275f), new Vector3(0.088f, 0.104f, 0.060f), 0.016f);
        made.Cylinder(new Vector3(0f, 0.02f, 0.20f), new Vector3(0f, 0.02f, 0.56f), 0.043f, 16);
        made.Painted(Steel, Worn);
        // Rings 0.023 long start every 0.054, which leaves gaps of 0.031 where the darker jacket
        // shows. The last one ends at 0.538, short of the jacket's end at 0.56.
        for (var ring = 0; ring < 6; ring++) made.Cylinder(new Vector3(0f, 0.02f, 0.245f + 0.054f * ring), new Vector3(0f, 0.02f, 0.268f + 0.054f * ring), 0.050f, 16);
        made.Painted(Signal).BevelBox(new Vector3(0f, 0.005f, 0.155f), new Vector3(0.1215f, 0.1455f, 0.022f), 0.004f);
        Eye(made, new Vector3(0.108f, 0.062f, 0.115f));
        Belts(made);
        return made;
    }

    /// <summary>Two lenses under a hood.</summary>
    private static void Eye(MeshBuilder made, Vector3 at)
    {
        made.Push(at).Painted(Olive, Olive.Times(1.5f)).BevelBox(default, new Vector3(0.076f, 0.088f, 0.155f), 0.012f).BevelBox(new Vector3(0f, 0.043f, 0.036f), new Vector3(0.084f, 0.010f, 0.150f), 0.003f);
        made.Painted(Dark).Cylinder(new Vector3(0f, 0.016f, 0.076f), new Vector3(0f, 0.016f, 0.094f), 0.024f, 14).Cylinder(new Vector3(0f, -0.026f, 0.076f), new Vector3(0f, -0.026f, 0.086f), 0.012f, 10);
        made.Painted(Lens, Lens.Times(3f)).Cylinder(new Vector3(0f, 0.016f, 0.094f), new Vector3(0f, 0.016f, 0.0955f), 0.020f, 14).Painted(Color.Hex("#a02a1e")).Cylinder(new Vector3(0f, -0.026f, 0.086f), new Vector3(0f, -0.026f, 0.0875f), 0.009f, 10).Pop();
    }

    private static void Belts(MeshBuilder made)
    {
        made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(-0.218f, -0.045f, -0.02f), new Vector3(0.130f, 0.200f, 0.270f), 0.014f);
        made.Painted(Olive.Times(0.75f), Olive.Times(1.3f)).BevelBox(new Vector3(-0.218f, 0.062f, -0.02f), new Vector3(0.136f, 0.018f, 0.276f), 0.005f);
        made.Painted(Signal).BevelBox(new Vector3(-0.2845f, -0.045f, -0.02f), new Vector3(0.004f, 0.045f, 0.16f), 0.001f);
        made.Painted(Steel, Worn).BevelBox(new Vector3(-0.125f, -0.045f, -0.02f), new Vector3(0.06f, 0.03f, 0.12f), 0.006f);
        for (var i = 0; i < 8; i++)
        {
            // Half a sine wave lifts the belt out of the case and down to the receiver: the rounds
            // start at a height of 0.078, peak near 0.108 at the fourth, and the eighth lies at
            // about 0.067.
            var at = new Vector3(-0.215f + 0.0215f * i, 0.078f + 0.030f * MathF.Sin(i * 0.50f), -0.045f);
            made.Painted(Brass, Brass.Times(1.4f)).Cylinder(at, at + Vector3.UnitZ * 0.055f, 0.0085f, 8).Cylinder(at + Vector3.UnitZ * 0.055f, at + Vector3.UnitZ * 0.078f, 0.007f, 8, 0.0025f);
        }
    }

    private static MeshBuilder Barrel()
    {
        // The barrel starts at 0.40, 16 cm inside the jacket that ends at 0.56, so its rear end
        // stays covered when it slides.
        var made = new MeshBuilder().Painted(Dark.Times(1.3f), Worn).Cylinder(new Vector3(0f, 0.02f, 0.40f), new Vector3(0f, 0.02f, 0.78f), 0.0205f, 14);
        made.Painted(Steel, Worn).Cylinder(new Vector3(0f, 0.02f, 0.755f), new Vector3(0f, 0.02f, 0.795f), 0.033f, 14, 0.036f).Cylinder(new Vector3(0f, 0.02f, 0.805f), new Vector3(0f, 0.02f, 0.825f), 0.036f, 14).Cylinder(new Vector3(0f, 0.02f, 0.78f), new Vector3(0f, 0.02f, 0.845f), 0.024f, 12);
        // The bore isn't hollow: a black disc, 1 mm thick on the front face, stands for it.
        return made.Painted(Color.Black).Cylinder(new Vector3(0f, 0.02f, 0.845f), new Vector3(0f, 0.02f, 0.846f), 0.014f, 12);
    }

    /// <summary>A short launcher behind a drum of six.</summary>
    private static MeshBuilder Launcher()
    {
        // Distance of the chambers from the drum's axis. The drum is pushed down by just as much
        // from the bore line at 0.02, to -0.042, so chamber 0, straight above the axis, comes back
        // to 0.02 and lines up with the tube.
        const float chamber = 0.062f;
        var made = new MeshBuilder().Painted(Steel, Worn);
        made.BevelBox(new Vector3(0f, -0.01f, -0.175f), new Vector3(0.160f, 0.165f, 0.135f), 0.018f).BevelBox(new Vector3(0f, 0.100f, 0.0f), new Vector3(0.050f, 0.026f, 0.39f), 0.008f);
        made.BevelBox(new Vector3(0f, 0.055f, 0.195f), new Vector3(0.110f, 0.110f, 0.040f), 0.014f);
        made.Painted(Dark, Dark.Times(2.2f)).BevelBox(new Vector3(0f, -0.01f, -0.268f), new Vector3(0.104f, 0.112f, 0.065f), 0.018f);
        // The drum turns around the lower axis; its uppermost chamber lies before the barrel.
        made.Push(new Vector3(0f, 0.02f - chamber, 0.045f)).Painted(Olive, Olive.Times(1.5f)).Cylinder(new Vector3(0f, 0f, -0.125f), new Vector3(0f, 0f, 0.115f), 0.088f, 26);
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6f);
            // Chambers lie every 60 degrees and the grooves halfway between them, at 30, 90 and so
            // on. A groove is not cut out; it is a dark cylinder centred near the drum's rim.
            Vector3 at = new(sin * chamber, cos * chamber, 0f), groove = new(MathF.Sin((i + 0.5f) * MathF.Tau / 6f) * 0.089f, MathF.Cos((i + 0.5f) * MathF.Tau / 6f) * 0.089f, 0f);
            made.Painted(Steel, Worn).Cylinder(at + Vector3.UnitZ * -0.10f, at + Vector3.UnitZ * 0.128f, 0.0285f, 12);
            made.Painted(Brass, Brass.Times(1.4f)).Cylinder(at + Vector3.UnitZ * 0.128f, at + Vector3.UnitZ * 0.140f, 0.0215f, 12, 0.012f);
            made.Painted(Dark, Dark.Times(2f)).Cylinder(groove + Vector3.UnitZ * -0.09f, groove + Vector3.UnitZ * 0.08f, 0.013f, 8);
        }

        // The Pop ends the drum's frame. The eye after it is placed from the pitch axis again, as
        // in Gun.
        made.Painted(Signal).Cylinder(new Vector3(0f, 0f, -0.120f), new Vector3(0f, 0f, -0.098f), 0.0895f, 26).Pop();
        Eye(made, new Vector3(0.128f, 0.095f, 0.02f));
        return made;
    }

    private static MeshBuilder Tube()
    {
        var made = new MeshBuilder().Painted(Dark.Times(1.5f), Worn).Cylinder(new Vector3(0f, 0.02f, 0.19f), new Vector3(0f, 0.02f, 0.58f), 0.0385f, 18);
        made.Painted(Steel, Worn).Cylinder(new Vector3(0f, 0.02f, 0.22f), new Vector3(0f, 0.02f, 0.265f), 0.047f, 18).Cylinder(new Vector3(0f, 0.02f, 0.55f), new Vector3(0f, 0.02f, 0.60f), 0.046f, 18);
        made.Painted(Olive, Olive.Times(1.5f));
        // Turning the frame around the bore line sets eight ribs 45 degrees apart. Each reaches
        // from 0.037 to 0.045 off the axis, so its foot is sunk in the tube of 0.0385, and it fits
        // between the two collars.
        for (var rib = 0; rib < 8; rib++) made.Push(new Vector3(0f, 0.02f, 0.405f), Look.Euler(0f, 0f, rib * 45f)).BevelBox(new Vector3(0f, 0.041f, 0f), new Vector3(0.010f, 0.008f, 0.23f), 0.002f).Pop();
        return made.Painted(Color.Black).Cylinder(new Vector3(0f, 0.02f, 0.600f), new Vector3(0f, 0.02f, 0.601f), 0.030f, 16);
    }

    /// <summary>A shield before the gun, that turns and tilts with it, and plates at the sides of the head.</summary>
    /// <param name="wide">Of the shield without its wings.</param>
    /// <param name="window">Half the height of the slot that the gun looks through.</param>
    private static void DefineArmor(string name, float wide, float window, float ahead)
    {
        Mesh? shield = null, sides = null;
        Templates.Define(name, armor =>
        {
            // The same pivots as in Define: 0.95 for yaw, and 0.95 + 0.15 = 1.10 for pitch. Both
            // nodes hang directly below the armour, side by side, so turning ArmorYaw doesn't
            // carry the shield along.
            Show(Node(armor, "ArmorPitch", new Vector3(0f, 1.10f, 0f)), shield = shield.Live() ?? Shield(wide, window, ahead).Build(name));
            Show(Node(armor, "ArmorYaw", new Vector3(0f, 0.95f, 0f)), sides = sides.Live() ?? Sides().Build(name + " sides"));
        });
    }

    private static MeshBuilder Shield(float wide, float window, float ahead)
    {
        var made = new MeshBuilder();
        // The slot reaches this far to either side, and the plates beside it keep a width of 0.19.
        // With wide 0.50 and window 0.036, half is 0.25, slot 0.06, low -0.186 and high 0.246.
        var (half, slot, low, high) = (wide * 0.5f, wide * 0.5f - 0.19f, -window - 0.15f, window + 0.21f);
        // Slabs around the slot: below, above, beside.
        Slab(new Vector3(0f, (low - window) * 0.5f, ahead), new Vector3(wide, -window - low, 0.022f));
        Slab(new Vector3(0f, (window + high) * 0.5f, ahead), new Vector3(wide, high - window, 0.022f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Slab(new Vector3(side * (half + slot) * 0.5f, 0f, ahead), new Vector3(half - slot, 2f * window, 0.022f));
            // A wing hinges on the shield's edge. Its slab starts 2.5 mm inside the hinge so that
            // the corner stays closed, and the sign of side angles the two wings as mirror images.
            made.Push(new Vector3(side * half, 0f, ahead), Look.Yaw(side * 38f));
            Slab(new Vector3(side * 0.055f, (low + high) * 0.5f + 0.01f, 0f), new Vector3(0.115f, high - low - 0.06f, 0.022f));
            made.Pop();
            made.Painted(Dark, Dark.Times(2f)).Cylinder(new Vector3(side * 0.15f, -0.02f, ahead - 0.01f), new Vector3(side * 0.07f, 0f, 0.06f), 0.012f, 8);
            made.Painted(Signal);
            // The plate's face is 0.011 before its middle, and the stripes begin at 0.0115, so
            // they lie just clear of it. The slant isn't multiplied by side: stripes lean the same
            // way on both halves.
            for (var stripe = 0; stripe < 2; stripe++) made.Push(new Vector3(side * (half - 0.065f - 0.05f * stripe), window + 0.15f, ahead + 0.0125f), Look.Euler(0f, 0f, -32f)).Box(default, new Vector3(0.020f, 0.070f, 0.002f)).Pop();
            made.Painted(Steel, Worn);
            foreach (var y in (ReadOnlySpan<float>)[low + 0.035f, window + 0.035f, high - 0.030f])
                foreach (var x in (ReadOnlySpan<float>)[0.035f, half * 0.55f]) made.Cylinder(new Vector3(side * (half - x), y, ahead + 0.010f), new Vector3(side * (half - x), y, ahead + 0.018f), 0.0095f, 7);
        }

        return made.Occlude(0.08f, 0.45f);

        // Draws into the frame that is pushed at the time, which is how the wings get their angle.
        // It also leaves the plate's colours set, so whatever follows a slab has to call Painted
        // again.
        void Slab(Vector3 at, Vector3 size) => made.Painted(Plate, Worn.Times(1.1f)).BevelBox(at, size, 0.006f);
    }

    private static MeshBuilder Sides()
    {
        var made = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The plate hangs below the turntable's level, from 0 down to -0.13. The bracket after
            // it reaches from 0.095 to 0.155 and so ends inside the plate, whose inner face is at
            // 0.150.
            made.Painted(Plate, Worn.Times(1.1f)).BevelBox(new Vector3(side * 0.160f, -0.065f, 0f), new Vector3(0.020f, 0.13f, 0.25f), 0.007f).Painted(Steel, Worn);
            made.BevelBox(new Vector3(side * 0.125f, -0.005f, 0f), new Vector3(0.06f, 0.016f, 0.08f), 0.004f);
            foreach (var z in (ReadOnlySpan<float>)[-0.09f, 0.09f]) made.Cylinder(new Vector3(side * 0.168f, -0.065f, z), new Vector3(side * 0.176f, -0.065f, z), 0.0095f, 7);
        }

        return made.Occlude(0.08f, 0.45f);
    }
}

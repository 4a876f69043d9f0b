/*
 * Builds the meshes of a mounted machine gun and registers them at load as a template. In it the
 * tripod sits on the root, while the shield and the empty nodes for muzzle and grips hang below a
 * "Gun" node, so whatever turns that node takes them along and leaves the tripod standing. Loads
 * uses the same gun shape, without belts, and a folded tripod as burdens on a walking body. Gun
 * and Folded only fill a mesh builder and leave the building to their caller; Tripod and Shield
 * return finished meshes.
 */
namespace Quellor.Content;

/// <summary>A heavy machine gun behind a shield, on a tripod that stands at the origin. It fires along +z.</summary>
internal static class HeavyGunModel
{
    /// <summary>
    /// Measured from the gun's pivot, which stands 0.80 m above the ground: with the gun level, the
    /// shield reaches from 0.30 to 1.30 m.
    /// </summary>
    private const float Bottom = -0.50f, Top = 0.50f, ShieldAhead = 0.30f;

    private static readonly Color Steel = Color.Hex("#33383b"), Olive = Color.Hex("#545b41"), Worn = Color.Hex("#8b8f86"), Brass = Color.Hex("#bb9746"), Rust = Color.Hex("#a0633c"), Mark = Color.Hex("#d0a23a");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The template's lambda captures these, so that guns share one mesh of each kind. Each is
        // built on first need, and again once Live no longer yields it.
        Mesh? tripod = null, gun = null, shield = null;
        Templates.Define("HeavyGun", nest =>
        {
            Look(nest, tripod = tripod.Live() ?? Tripod());
            var turns = Node(nest, "Gun", new(0f, 0.80f, 0f));
            Look(turns, gun = gun.Live() ?? Gun(new MeshBuilder()).Occlude(0.1f, 0.5f).Build("Heavy gun"));
            Look(Node(turns, "Shield", default), shield = shield.Live() ?? Shield());
            // These three nodes repeat numbers from Gun: the barrel ends at y 0.08, z 1.30, and
            // the handles stand at x ±0.085 between y 0.040 and 0.155. Whoever moves the shape
            // must move them too.
            Node(turns, "Muzzle", new(0f, 0.08f, 1.30f));
            Node(turns, "GripLeft", new(-0.085f, 0.10f, -0.475f));
            Node(turns, "GripRight", new(0.085f, 0.10f, -0.475f));
        });
    }

    /// <summary>The gun over the right shoulder of the first man, as he walks, and its tripod on the back of the second.</summary>
    public static void Loads(Skeleton body)
    {
        // Both loads go onto the body that is passed, as two objects told apart by name. Their
        // shapes are drawn in the body's space, so each starts under the body and only then goes
        // to the chest bone.
        Load("GunLoad", () =>
        {
            var made = new MeshBuilder();
            // The pivot lies 44 cm behind the body's axis, so the gun reaches about as far back
            // (0.90 m) as ahead (0.86 m). The negative pitch lifts the muzzle.
            made.Push(new Vector3(0.180f, 1.455f, -0.44f), Engine.Look.Euler(-5f, 4f));
            return Gun(made, belts: false).Pop().Build("Gun load");
        });
        Load("TripodLoad", () => Folded().Build("Tripod load"));

        void Load(string name, Func<Mesh> shape)
        {
            var mesh = BodyModels.Once(name, shape);
            var load = new SceneObject(name, body.Transform);
            Look(load, mesh);
            load.Transform.SetParent(body.Bone(HumanBone.UpperChest));
        }
    }

    private static void Look(SceneObject thing, Mesh mesh) => thing.Add<MeshRenderer>(look => (look.Mesh, look.Material) = (mesh, GunMaterials.Metal));

    private static SceneObject Node(SceneObject parent, string name, Vector3 at)
    {
        var node = new SceneObject(name, parent.Transform);
        node.Transform.LocalPosition = at;
        return node;
    }

    private static Mesh Tripod()
    {
        var made = new MeshBuilder();
        foreach (var turn in (ReadOnlySpan<float>)[0f, 128f, -128f])
        {
            var way = Engine.Look.Yaw(turn).Forward();
            // Each leg is two tubes that overlap between 0.55 and 0.62 of its length, about 6 cm,
            // and a wider sleeve covers the joint. One leg points ahead; the two at ±128° leave
            // 104° between them at the back.
            var (hip, foot) = (way * 0.05f + Vector3.UnitY * 0.64f, way * 0.66f + Vector3.UnitY * 0.03f);
            made.Painted(Olive, Olive.Times(1.5f)).Cylinder(hip, Vector3.Lerp(hip, foot, 0.62f), 0.027f, 10);
            made.Painted(Steel, Steel.Times(2f)).Cylinder(Vector3.Lerp(hip, foot, 0.55f), foot, 0.019f, 10).Cylinder(Vector3.Lerp(hip, foot, 0.55f), Vector3.Lerp(hip, foot, 0.62f), 0.034f, 10);
            made.Push(foot, Engine.Look.Yaw(turn)).BevelBox(new Vector3(0f, -0.01f, 0.03f), new Vector3(0.10f, 0.03f, 0.15f), 0.01f).Pop();
        }

        made.Painted(Olive, Olive.Times(1.5f)).Lathe([new(0f, 0.57f), new(0.085f, 0.58f), new(0.10f, 0.62f), new(0.085f, 0.68f), new(0.045f, 0.70f), new(0.040f, 0.76f), new(0f, 0.76f)], 16);
        made.Painted(Steel, Steel.Times(2f)).BevelBox(new Vector3(0f, 0.765f, 0f), new Vector3(0.13f, 0.05f, 0.15f), 0.012f).Cylinder(new Vector3(-0.11f, 0.66f, 0f), new Vector3(0.11f, 0.66f, 0f), 0.016f, 8);
        return made.Occlude(0.2f, 0.5f, floor: 0f).Build("Heavy tripod");
    }

    /// <summary>Its pivot is the origin, the barrel runs 8 cm above.</summary>
    private static MeshBuilder Gun(MeshBuilder made, bool belts = true)
    {
        made.Painted(Steel, Steel.Times(2.1f)).BevelBox(new Vector3(0f, 0.08f, -0.06f), new Vector3(0.115f, 0.150f, 0.62f), 0.014f).BevelBox(new Vector3(0f, 0.165f, -0.08f), new Vector3(0.100f, 0.035f, 0.42f), 0.010f);
        // Receiver, jacket, barrel and muzzle each start inside the part before, by 1, 6 and 4 cm,
        // so that no gap shows between them.
        made.Cylinder(new Vector3(0f, 0.08f, 0.24f), new Vector3(0f, 0.08f, 0.86f), 0.041f, 14).Cylinder(new Vector3(0f, 0.08f, 0.80f), new Vector3(0f, 0.08f, 1.24f), 0.021f, 12);
        for (var ring = 0; ring < 7; ring++) made.Cylinder(new Vector3(0f, 0.08f, 0.30f + 0.075f * ring), new Vector3(0f, 0.08f, 0.325f + 0.075f * ring), 0.046f, 14);
        made.Cylinder(new Vector3(0f, 0.08f, 1.20f), new Vector3(0f, 0.08f, 1.30f), 0.032f, 12, 0.036f);
        // Two handles, with the trigger between them.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.Painted(Steel, Steel.Times(2.1f)).BevelBox(new Vector3(0.055f * side, 0.035f, -0.405f), new Vector3(0.075f, 0.016f, 0.10f), 0.005f).BevelBox(new Vector3(0.055f * side, 0.160f, -0.405f), new Vector3(0.075f, 0.016f, 0.10f), 0.005f);
            made.Painted(Rust.Times(0.55f), Rust).Cylinder(new Vector3(0.085f * side, 0.040f, -0.445f), new Vector3(0.085f * side, 0.155f, -0.445f), 0.017f, 10);
        }

        made.Painted(Worn).BevelBox(new Vector3(0f, 0.115f, -0.385f), new Vector3(0.040f, 0.050f, 0.030f), 0.006f);
        made.Cylinder(new Vector3(0.06f, 0.10f, 0.02f), new Vector3(0.115f, 0.10f, 0.02f), 0.011f, 8).Cylinder(new Vector3(0.105f, 0.10f, 0.02f), new Vector3(0.135f, 0.10f, 0.02f), 0.018f, 10);
        made.BevelBox(new Vector3(0f, 0.205f, -0.20f), new Vector3(0.030f, 0.050f, 0.018f), 0.004f).BevelBox(new Vector3(0f, 0.155f, 0.60f), new Vector3(0.012f, 0.080f, 0.014f), 0.003f);
        if (!belts) return made;
        // The case of belts hangs at the left, and the belt runs over its rim.
        made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(-0.195f, -0.01f, -0.02f), new Vector3(0.160f, 0.230f, 0.300f), 0.012f).Painted(Mark).BevelBox(new Vector3(-0.195f, 0.03f, -0.02f), new Vector3(0.166f, 0.026f, 0.306f), 0.004f);
        for (var i = 0; i < 7; i++)
        {
            // Half a sine wave carries the belt over the rim of the case: the first round lies at
            // x -0.225, y 0.115, the fourth is highest at about 0.137, and the seventh is down
            // again at x -0.057, where the side of the receiver is.
            var at = new Vector3(-0.225f + 0.028f * i, 0.115f + 0.022f * MathF.Sin(i * 0.52f), -0.045f);
            made.Painted(Brass, Brass.Times(1.3f)).Cylinder(at, at + Vector3.UnitZ * 0.070f, 0.0095f, 8).Painted(Rust).Cylinder(at + Vector3.UnitZ * 0.070f, at + Vector3.UnitZ * 0.100f, 0.008f, 8, 0.003f);
        }

        return made;
    }

    /// <summary>Two plates that lean back, with a slit for the barrel and the eye.</summary>
    private static Mesh Shield()
    {
        var made = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Each plate turns about its inner edge, so its outer edge, 0.54 m away, ends up some
            // 8 cm further back. All that follows up to the last Pop is in the plate's space.
            made.Push(new Vector3(0.055f * side, 0f, ShieldAhead), Engine.Look.Yaw(9f * side));
            Vector2[] plate = [new(0f, Bottom), new(0.46f, Bottom), new(0.54f, Bottom + 0.10f), new(0.54f, Top - 0.16f), new(0.42f, Top), new(0f, Top)];
            // Mirroring alone would reverse the winding of the outline and turn the left plate
            // inside out; reversing the corners restores it.
            if (side < 0f) plate = [.. plate.Select(static corner => corner with { X = -corner.X }).Reverse()];
            made.Painted(Olive, Worn).Extrude(plate, 0.022f, 0.006f);
            made.Painted(Olive.Times(0.8f), Worn).BevelBox(new Vector3(0.27f * side, Top - 0.20f, 0.028f), new Vector3(0.44f, 0.035f, 0.014f), 0.004f).BevelBox(new Vector3(0.27f * side, Bottom + 0.16f, 0.028f), new Vector3(0.48f, 0.035f, 0.014f), 0.004f);
            made.Painted(Steel, Worn);
            // The bolts take the heights of the two braces above, so both must be changed
            // together.
            for (var bolt = 0; bolt < 4; bolt++)
                foreach (var y in (ReadOnlySpan<float>)[Bottom + 0.16f, Top - 0.20f]) made.Cylinder(new Vector3((0.09f + 0.12f * bolt) * side, y, 0.032f), new Vector3((0.09f + 0.12f * bolt) * side, y, 0.042f), 0.012f, 7);
            made.Painted(Mark);
            for (var stripe = 0; stripe < 3; stripe++) made.Push(new Vector3((0.16f + 0.11f * stripe) * side, -0.06f, 0.0245f), Engine.Look.Euler(0f, 0f, -32f)).Box(default, new Vector3(0.045f, 0.16f, 0.003f)).Pop();
            made.Painted(Steel, Steel.Times(2f)).Cylinder(new Vector3(0.12f * side, -0.20f, 0f), new Vector3(0.02f * side, -0.02f, -0.24f), 0.014f, 8).Pop();
        }

        // Two strips close the gap between the plates except from y -0.045 to 0.225. The jacket,
        // with its rings, fills 0.034 to 0.126 of that, and the rest above it is left for the eye.
        made.Painted(Olive, Worn).BevelBox(new Vector3(0f, 0.36f, ShieldAhead + 0.012f), new Vector3(0.13f, 0.27f, 0.024f), 0.005f).BevelBox(new Vector3(0f, -0.27f, ShieldAhead + 0.012f), new Vector3(0.13f, 0.45f, 0.024f), 0.005f);
        return made.Occlude(0.08f, 0.5f).Build("Gun shield");
    }

    /// <summary>Its feet stand up behind the head.</summary>
    private static MeshBuilder Folded()
    {
        var made = new MeshBuilder().Painted(Steel.Times(1.2f), Steel.Times(2f));
        var hub = new Vector3(0f, 1.16f, -0.215f);
        made.BevelBox(hub, new Vector3(0.15f, 0.12f, 0.10f), 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-0.34f, 0f, 0.34f])
        {
            // The outer feet are 12 cm lower than the middle one, which keeps the splayed legs
            // nearly as long as the straight one: 0.82 m against 0.86 m.
            var foot = new Vector3(x, 2.02f - MathF.Abs(x) * 0.35f, -0.265f);
            made.Painted(Olive, Olive.Times(1.4f)).Cylinder(hub, foot, 0.024f, 8).Painted(Steel).BevelBox(foot, new Vector3(0.085f, 0.05f, 0.07f), 0.012f);
        }

        return made;
    }
}

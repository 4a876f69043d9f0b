/*
 * Registers a mortar emplacement and its single round as templates at load. The pit's root carries
 * the sandbags, and below it hang a fixed stand and a leaning tube with an empty muzzle node at
 * its mouth. Ring, Stand and Barrel return finished meshes, while Round and Case add to a builder
 * that is passed in, so the same round serves as a template of its own and as spare ammunition in
 * the stand. Foot and Lean tie stand and tube together.
 */
namespace Quellor.Content;

/// <summary>A mortar in a ring of sandbags that is open at the back, with its ammunition. It fires along +z; two men kneel beside it.</summary>
internal static class MortarModel
{
    /// <summary>
    /// The centres of the bottom row span 280° around +z, which leaves 80° open at the back.
    /// </summary>
    private const float RingRadius = 1.7f, RingDegrees = 280f;
    private const int Bags = 13;

    private static readonly Color Olive = Color.Hex("#59613f"), Steel = Color.Hex("#3a3f42"), Dark = Color.Hex("#212426"), Rust = Color.Hex("#a0633c"), Brass = Color.Hex("#b99a4c"), Wood = Color.Hex("#8d7149");

    /// <summary>How far the barrel leans towards its target, in degrees, and where its foot stands.</summary>
    private const float Lean = 14f;

    /// <summary>
    /// Tube, base plate and legs are all placed from this point. It lies 2 cm below the top of the
    /// plate's socket, so that the ball of the barrel sits inside.
    /// </summary>
    private static readonly Vector3 Foot = new(0f, 0.07f, 0.16f);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Mesh? ring = null, stand = null, barrel = null, round = null;
        Templates.Define("MortarPit", pit =>
        {
            Look(pit, ring = ring.Live() ?? Ring(), Surfaces.Sandbag());
            Look(new SceneObject("Stand", pit.Transform), stand = stand.Live() ?? Stand(), GunMaterials.Metal);
            var tube = new SceneObject("Tube", pit.Transform);
            // The barrel is modelled upright, and this pose tips it towards +z. The muzzle, 1.04 m
            // along it, thus comes to about 1.08 m above the ground and 0.41 m ahead of the
            // origin.
            tube.Transform.SetLocalPose(Foot, Engine.Look.Euler(Lean, 0f));
            Look(tube, barrel = barrel.Live() ?? Barrel(), GunMaterials.Metal);
            new SceneObject("Muzzle", tube.Transform).Transform.LocalPosition = new Vector3(0f, 1.04f, 0f);
        });
        Templates.Define("MortarRound", thing => Look(thing, round = round.Live() ?? Round(new MeshBuilder()).Build("Mortar round"), GunMaterials.Metal));
    }

    private static void Look(SceneObject thing, Mesh mesh, Material material) => thing.Add<MeshRenderer>(look => (look.Mesh, look.Material) = (mesh, material));

    /// <summary>Three rows, the upper ones shorter, so that one sees the men's heads from all sides.</summary>
    private static Mesh Ring()
    {
        // The fixed seed gives the same ring at each build. The order of the draws matters too:
        // one more draw in the loop would change the bags after it.
        var (made, dice, sack) = (new MeshBuilder(), new Dice(23), Props.Sack(0.66f, 0.36f, 0.2f));
        for (var row = 0; row < 3; row++)
            for (var i = row; i < Bags - row; i++)
            {
                // Bags lie 280 / 12, or about 23.3°, apart. In the bottom row bag 0 is at -140°
                // and bag 6 straight ahead. The middle row is shifted by half a bag, so that its
                // bags bridge the joints below.
                var turn = RingDegrees * ((i + 0.5f * (row % 2)) / (Bags - 1) - 0.5f);
                var light = dice.Range(0.76f, 0.98f);
                made.Painted(new Color(light, light * 0.97f, light * 0.9f));
                made.Push(Engine.Look.Yaw(turn).Forward() * (RingRadius + dice.Range(-0.03f, 0.03f)) + Vector3.UnitY * (0.1f + 0.175f * row), Engine.Look.Euler(dice.Range(-4f, 4f), turn + dice.Range(-6f, 6f)));
                made.Append(sack).Pop();
            }

        return made.Occlude(0.35f, 0.6f, floor: 0f).Build("Mortar pit");
    }

    /// <summary>Base plate, two legs with their screw, two cases, and rounds that stand ready.</summary>
    private static Mesh Stand()
    {
        var made = new MeshBuilder().Painted(Olive, Olive.Times(1.4f));
        // This Push stays open for the ribs, which nest their own inside it; after the Pop below,
        // places are in the pit's space again.
        made.Push(new Vector3(Foot.X, 0f, Foot.Z)).Lathe([new(0f, 0f), new(0.27f, 0f), new(0.28f, 0.02f), new(0.24f, 0.04f), new(0.09f, 0.055f), new(0.07f, 0.09f), new(0f, 0.09f)], 20);
        for (var rib = 0; rib < 6; rib++) made.Push(default, Engine.Look.Yaw(rib * 60f)).BevelBox(new Vector3(0.16f, 0.045f, 0f), new Vector3(0.18f, 0.03f, 0.022f), 0.006f).Pop();
        made.Pop();
        // The legs belong to the stand and not to the tube, so the lean is worked out here once
        // more. The point is 0.72 m up the tube, in the middle of the dark band that Barrel draws
        // from 0.68 to 0.76.
        var collar = Foot + Engine.Look.Euler(Lean, 0f).Up() * 0.72f;
        made.Painted(Steel, Steel.Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var (top, foot) = (collar + new Vector3(0.03f * side, -0.09f, 0.10f), new Vector3(0.30f * side, 0.02f, 0.86f));
            made.Cylinder(top, foot, 0.017f, 8).Cylinder(foot + Vector3.UnitY * 0.02f, foot - Vector3.UnitY * 0.02f, 0.05f, 10, 0.06f);
        }

        made.Cylinder(collar + new Vector3(-0.16f, -0.07f, 0.09f), collar + new Vector3(0.16f, -0.07f, 0.09f), 0.014f, 8);
        made.Painted(Dark, Dark.Times(2f)).Cylinder(collar + new Vector3(-0.17f, -0.07f, 0.09f), collar + new Vector3(-0.19f, -0.07f, 0.09f), 0.045f, 12);
        Case(made, new Vector3(-1.02f, 0f, -0.72f), 24f);
        Case(made, new Vector3(1.04f, 0f, -0.66f), -14f);
        for (var i = 0; i < 4; i++)
        {
            // Remainder and whole division lay four rounds out two by two: round 3 stands at x
            // 1.05, z -0.27.
            made.Push(new Vector3(0.94f + 0.11f * (i % 2), 0f, -0.14f - 0.13f * (i / 2)));
            Round(made).Pop();
        }

        return made.Occlude(0.2f, 0.55f, floor: 0f).Build("Mortar stand");
    }

    private static void Case(MeshBuilder made, Vector3 at, float yaw)
    {
        made.Push(at, Engine.Look.Yaw(yaw)).Painted(Wood, Wood.Times(1.3f)).BevelBox(new Vector3(0f, 0.14f, 0f), new Vector3(0.62f, 0.26f, 0.34f), 0.012f);
        made.Painted(Olive, Olive.Times(1.4f));
        foreach (var x in (ReadOnlySpan<float>)[-0.22f, 0.22f]) made.BevelBox(new Vector3(x, 0.14f, 0f), new Vector3(0.06f, 0.275f, 0.355f), 0.006f);
        made.Painted(Dark, Dark.Times(2f)).BevelBox(new Vector3(0f, 0.20f, 0.178f), new Vector3(0.08f, 0.05f, 0.02f), 0.004f).Pop();
    }

    /// <summary>Stands on its fins.</summary>
    private static MeshBuilder Round(MeshBuilder made)
    {
        // The origin is at the tail, so a caller places a standing round by a Push alone. The body
        // starts at 0.09 m, where the stem, which ends at 0.10, runs into it.
        made.Painted(Olive.Times(0.9f), null).Lathe([new(0f, 0.09f), new(0.014f, 0.09f), new(0.036f, 0.17f), new(0.041f, 0.23f), new(0.036f, 0.29f), new(0.020f, 0.335f), new(0f, 0.335f)], 12);
        made.Painted(Rust).Lathe([new(0f, 0.262f), new(0.041f, 0.262f), new(0.039f, 0.278f), new(0f, 0.278f)], 12);
        made.Painted(Brass).Cylinder(new Vector3(0f, 0.33f, 0f), new Vector3(0f, 0.37f, 0f), 0.017f, 8, 0.009f);
        made.Painted(Steel).Cylinder(Vector3.Zero, new Vector3(0f, 0.10f, 0f), 0.011f, 6);
        // Each fin reaches from 0.010 to 0.038 m off the axis: its root is inside the stem and its
        // edge within the body's greatest radius, 0.041.
        for (var fin = 0; fin < 6; fin++) made.Push(default, Engine.Look.Yaw(fin * 60f)).Box(new Vector3(0.024f, 0.035f, 0f), new Vector3(0.028f, 0.06f, 0.004f)).Pop();
        return made;
    }

    /// <summary>Up along +y from its ball.</summary>
    private static Mesh Barrel()
    {
        var made = new MeshBuilder().Painted(Olive.Times(0.8f), Olive.Times(1.3f));
        // The profile climbs the outside to the rim at 1.04 m, then turns inwards and goes down to
        // 0.80 before it closes, so that the mouth is a real hollow, 24 cm deep.
        made.Lathe([new(0f, 0f), new(0.035f, 0.01f), new(0.03f, 0.045f), new(0.058f, 0.07f), new(0.062f, 0.12f), new(0.055f, 0.14f), new(0.052f, 0.98f), new(0.060f, 0.99f), new(0.060f, 1.04f), new(0.045f, 1.04f), new(0.043f, 0.80f), new(0f, 0.80f)], 18);
        made.Painted(Dark, Dark.Times(2f)).Cylinder(new Vector3(0f, 0.68f, 0f), new Vector3(0f, 0.76f, 0f), 0.068f, 16).BevelBox(new Vector3(0f, 0.72f, 0.07f), new Vector3(0.09f, 0.06f, 0.06f), 0.01f);
        made.Painted(Rust).Cylinder(new Vector3(0f, 0.93f, 0f), new Vector3(0f, 0.955f, 0f), 0.0545f, 16);
        made.Painted(Steel, Steel.Times(2f)).BevelBox(new Vector3(-0.085f, 0.74f, 0f), new Vector3(0.05f, 0.09f, 0.05f), 0.008f).Cylinder(new Vector3(-0.085f, 0.78f, -0.03f), new Vector3(-0.085f, 0.81f, 0.06f), 0.016f, 8);
        return made.Build("Mortar barrel");
    }
}

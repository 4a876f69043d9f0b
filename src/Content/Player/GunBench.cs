/*
 * Sets up a place on the map to buy guns: Place builds the bench, adds a rack with a trigger box
 * and a gun model for each name that it can resolve, and puts the ammo crate beside it. Bench and
 * Crate shape the two meshes with their origin on the floor, and Shown wraps a mesh in a scene
 * object. Racks and crate are children of the bench, so they follow its pose. The gun spacing in
 * Place has to agree with the board positions in Bench.
 */
namespace Quellor.Content;

/// <summary>A bench in the open with guns to buy, and a crate of rounds beside it.</summary>
internal static class GunBench
{
    /// <summary>
    /// Height is the table top, from which racks and boards are measured. Legs, rails and boards
    /// have x values of their own, so a new Width moves the planks, the bounds and the crate but
    /// not those.
    /// </summary>
    private const float Height = 0.92f, Width = 2.7f, Depth = 0.62f;

    /// <summary>Degrees by which the boards under the guns lean towards the buyer.</summary>
    private const float BoardSlope = 42f;

    /// <param name="parent">The map's group.</param>
    /// <param name="at">Its foot; players stand on the side that its yaw leads to.</param>
    /// <param name="guns">Names of up to three guns, from left to right.</param>
    public static void Place(Transform parent, Vector3 at, float yaw, params ReadOnlySpan<string> guns)
    {
        var bench = Shown("Gun bench", parent, Bench());
        bench.Transform.SetPose(at, Look.Yaw(yaw));
        MapKit.AsSeen(bench, [new Bounds(new Vector3(Width * -0.5f, 0f, Depth * -0.5f), new Vector3(Width * 0.5f, Height, Depth * 0.5f))]);
        // Three guns land at x = 0.88, 0 and -0.88, over the three boards; the minus puts the
        // first name on the buyer's left.
        for (var i = 0; i < guns.Length; i++) Offer(bench.Transform, guns[i], (i - (guns.Length - 1) * 0.5f) * -0.88f);
        var crate = Shown("Ammo crate", bench.Transform, Crate());
        crate.Add<BoxCollider>(static box => (box.Center, box.Size) = (new Vector3(0f, 0.28f, 0f), new Vector3(0.8f, 0.56f, 0.5f)));
        // The centre lies at x = -1.97, which leaves about 0.2 between crate and bench end, even
        // with the slight turn.
        crate.Transform.SetLocalPose(new Vector3(-Width * 0.5f - 0.62f, 0f, 0.05f), Look.Yaw(-8f));
        crate.Add<AmmoCrate>();
    }

    private static void Offer(Transform bench, string name, float aside)
    {
        var gun = Array.Find(GameAssets.I!.weapons, one => one.Name == name);
        // A name without a weapon or a model leaves its place empty; the other guns stay put,
        // since the offset comes from the index.
        if (gun is null || ArtRegistry.I?.Weapon(gun) is not { } model) return;
        var rack = new SceneObject($"{name} rack", bench);
        rack.Transform.LocalPosition = new Vector3(aside, Height, 0f);
        // At 0.84 wide against a spacing of 0.88, the triggers of neighbouring guns don't overlap.
        rack.Add<BoxCollider>(box => (box.Center, box.Size, box.IsTrigger) = (new Vector3(0f, 0.12f, 0f), new Vector3(0.84f, 0.4f, 0.6f), true));
        rack.Add<WeaponRack>(offer => offer.weapon = gun);
        // Leaning on its board, the muzzle to the left of whoever stands before it.
        var art = GunArt.Build(model, rack.Transform, Layers.Default, castShadows: true, gun.weaponClass != WeaponClass.Sidearm, gun);
        var size = GunArt.LocalBounds(art.root);
        // The roll of 42 - 90 = -48 degrees acts first, about the gun's own length; the yaw then
        // lays that length along the bench.
        var turn = Look.Yaw(90f) * Look.Euler(0f, 0f, BoardSlope - 90f);
        // Taking away the turned centre puts the middle of the gun's bounds at the given point,
        // wherever the model has its origin.
        art.root.SetLocalPose(new Vector3(0f, 0.145f, 0.035f) - Vector3.Transform(size.Center, turn), turn);
    }

    private static SceneObject Shown(string name, Transform parent, Mesh mesh)
    {
        var made = new SceneObject(name, parent);
        var renderer = made.Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Material = Uniforms.Kit;
        return made;
    }

    private static Mesh Bench()
    {
        var mesh = new MeshBuilder();
        for (var i = 0; i < 4; i++)
            mesh.Painted(Color.Hex(i % 2 == 0 ? "#8a6a45" : "#7d5f3e"), Color.Hex("#a98a62")).BevelBox(new Vector3(0f, Height - 0.025f, (i - 1.5f) * 0.152f), new Vector3(Width, 0.05f, 0.146f), 0.006f);
        foreach (var x in (ReadOnlySpan<float>)[-0.88f, 0f, 0.88f])
        {
            // Pop ends the tilt, so the two props that follow stand upright on the table top.
            mesh.Painted(Color.Hex("#3a4a44"), Color.Hex("#6f8a80")).Push(new Vector3(x, Height + 0.105f, -0.01f), Look.Euler(BoardSlope, 0f)).BevelBox(default, new Vector3(0.80f, 0.02f, 0.30f), 0.006f).Pop();
            foreach (var side in (ReadOnlySpan<float>)[-0.3f, 0.3f]) mesh.BevelBox(new Vector3(x + side, Height + 0.09f, -0.085f), new Vector3(0.03f, 0.18f, 0.03f), 0.004f);
        }

        mesh.Painted(Color.Hex("#27434c"), Color.Hex("#5f8791"));
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
        {
            // The legs are 0.87 high and centred at half of that, so they reach from the floor to
            // the underside of the planks.
            foreach (var z in (ReadOnlySpan<float>)[-0.24f, 0.24f]) mesh.BevelBox(new Vector3(x, (Height - 0.05f) * 0.5f, z), new Vector3(0.07f, Height - 0.05f, 0.07f), 0.008f);
            mesh.BevelBox(new Vector3(x, 0.22f, 0f), new Vector3(0.05f, 0.05f, 0.42f), 0.006f);
        }

        mesh.BevelBox(new Vector3(0f, Height - 0.09f, -0.24f), new Vector3(2.35f, 0.08f, 0.04f), 0.006f).BevelBox(new Vector3(0f, Height - 0.09f, 0.24f), new Vector3(2.35f, 0.08f, 0.04f), 0.006f);
        mesh.Painted(Color.Hex("#3b423a")).BevelBox(new Vector3(0.55f, 0.16f, 0f), new Vector3(0.7f, 0.32f, 0.4f), 0.015f);
        return mesh.Occlude(0.4f, 0.5f, floor: 0f).Build("Gun bench");
    }

    private static Mesh Crate()
    {
        var mesh = new MeshBuilder().Painted(Color.Hex("#5a6142"), Color.Hex("#8b9468")).BevelBox(new Vector3(0f, 0.25f, 0f), new Vector3(0.8f, 0.5f, 0.5f), 0.014f);
        mesh.Painted(Color.Hex("#4b5137"), Color.Hex("#8b9468")).BevelBox(new Vector3(0f, 0.53f, 0f), new Vector3(0.83f, 0.07f, 0.53f), 0.012f);
        mesh.Painted(Color.Hex("#c99a3a"));
        mesh.Box(new Vector3(0f, 0.28f, 0.2515f), new Vector3(0.44f, 0.09f, 0.004f));
        for (var i = 0; i < 4; i++) mesh.Capsule(new Vector3(-0.12f + i * 0.08f, 0.13f, 0.252f), new Vector3(-0.12f + i * 0.08f, 0.20f, 0.252f), 0.016f, 8);
        mesh.Painted(Color.Hex("#2a2c26"));
        // The latches span y = 0.41 to 0.53 and so bridge the seam between box and lid at about
        // 0.5.
        foreach (var x in (ReadOnlySpan<float>)[-0.28f, 0.28f]) mesh.BevelBox(new Vector3(x, 0.47f, 0.26f), new Vector3(0.06f, 0.12f, 0.03f), 0.006f);
        return mesh.Occlude(0.3f, 0.5f, floor: 0f).Build("Ammo crate");
    }
}

namespace Quellor.Content;

/// <summary>Standing figures and a rifle, in few pieces: they show how bodies stand out against the street.</summary>
internal static class GalleryPeople
{
    public static void Build()
    {
        Person(new Vector3(-0.4f, 0f, 6.3f), 196f, "#5a5f45", "#3b3f33", crouched: true);
        Person(new Vector3(3.3f, 0f, 9.2f), 205f, "#5a5f45", "#3b3f33", crouched: false);
        Person(new Vector3(-5.4f, 0.15f, 8.6f), 158f, "#6b5c48", "#4a3a2e", crouched: false);
        Person(new Vector3(0.9f, 0f, 17.5f), 186f, "#5a5f45", "#3b3f33", crouched: false);
        Person(new Vector3(-1.9f, 0f, 25f), 170f, "#5a5f45", "#3b3f33", crouched: false);
    }

    public static SceneObject Rifle(Transform parent, Vector3 at, Quaternion turn)
    {
        var gun = new MeshBuilder();
        Color steel = Color.Hex("#2c2f33"), edge = Color.Hex("#7d848a"), grip = Color.Hex("#3d3a33");
        gun.Painted(steel, edge).BevelBox(new Vector3(0f, 0f, 0f), new Vector3(0.045f, 0.075f, 0.3f), 0.006f);
        gun.BevelBox(new Vector3(0f, 0.045f, 0.02f), new Vector3(0.026f, 0.014f, 0.36f), 0.003f);
        gun.Painted(grip, Color.Hex("#6e6a5e")).BevelBox(new Vector3(0f, 0.004f, 0.27f), new Vector3(0.05f, 0.058f, 0.26f), 0.01f);
        gun.BevelBox(new Vector3(0f, -0.012f, -0.28f), new Vector3(0.04f, 0.1f, 0.2f), 0.012f);
        gun.Push(new Vector3(0f, -0.085f, -0.08f), Look.Euler(-18f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.034f, 0.12f, 0.05f), 0.01f).Pop();
        gun.Painted(steel, edge).Push(new Vector3(0f, -0.11f, 0.07f), Look.Euler(12f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.026f, 0.17f, 0.06f), 0.005f).Pop();
        gun.Painted(steel).Cylinder(new Vector3(0f, 0.008f, 0.39f), new Vector3(0f, 0.008f, 0.6f), 0.011f, 10);
        gun.Cylinder(new Vector3(0f, 0.008f, 0.58f), new Vector3(0f, 0.008f, 0.65f), 0.016f, 10);
        gun.BevelBox(new Vector3(0f, 0.085f, -0.02f), new Vector3(0.04f, 0.05f, 0.07f), 0.006f);
        gun.BevelBox(new Vector3(0f, 0.07f, 0.36f), new Vector3(0.006f, 0.05f, 0.008f), 0.001f);
        gun.Painted(Color.Hex("#8c6a50")).Ellipsoid(new Vector3(0.005f, -0.03f, 0.25f), new Vector3(0.04f, 0.035f, 0.05f), 10);
        gun.Painted(Color.Hex("#4b5040")).Cylinder(new Vector3(-0.01f, -0.05f, 0.23f), new Vector3(-0.16f, -0.3f, -0.1f), 0.042f, 12, 0.06f);
        gun.Occlude(0.08f, 0.6f);
        var made = Primitives.Make("Rifle", gun.Build("Rifle"), Surfaces.Plain("#ffffff", 0.45f, 0.15f), parent);
        made.Transform.SetLocalPose(at, turn);
        return made;
    }

    private static void Person(Vector3 at, float yaw, string uniform, string gear, bool crouched)
    {
        var body = new MeshBuilder();
        Color cloth = Color.Hex(uniform), kit = Color.Hex(gear), skin = Color.Hex("#a77b5d"), boots = Color.Hex("#2a2622");
        var hip = crouched ? 0.55f : 0.92f;
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Vector3 foot = new(side * 0.14f, 0.08f, crouched ? side * 0.22f : side * 0.08f), top = new(side * 0.1f, hip, 0f);
            var knee = Vector3.Lerp(foot, top, 0.5f) + new Vector3(side * 0.03f, 0f, crouched ? 0.3f : 0.05f);
            body.Painted(cloth).Loft([(top, 0.095f), (knee, 0.07f), (foot, 0.055f)], 8);
            body.Painted(boots).BevelBox(foot + new Vector3(0f, -0.02f, 0.05f), new Vector3(0.1f, 0.12f, 0.27f), 0.03f);
            var shoulder = new Vector3(side * 0.2f, hip + 0.47f, 0.02f);
            var hand = new Vector3(side > 0f ? 0.08f : -0.05f, hip + 0.36f, side > 0f ? 0.22f : 0.48f);
            var elbow = Vector3.Lerp(shoulder, hand, 0.5f) + new Vector3(side * 0.1f, -0.12f, -0.05f);
            body.Painted(cloth).Loft([(shoulder, 0.065f), (elbow, 0.052f), (hand, 0.04f)], 7);
            body.Painted(boots).Sphere(hand, 0.05f, 6);
        }

        body.Painted(cloth).Loft([(new(0f, hip - 0.05f, 0f), 0.155f), (new(0f, hip + 0.2f, 0f), 0.15f), (new(0f, hip + 0.45f, 0.01f), 0.19f), (new(0f, hip + 0.56f, 0f), 0.09f)], 10, flatten: 0.72f);
        body.Painted(kit, kit.Times(1.5f)).BevelBox(new Vector3(0f, hip + 0.28f, 0.01f), new Vector3(0.36f, 0.36f, 0.28f), 0.05f);
        foreach (var x in (ReadOnlySpan<float>)[-0.11f, 0f, 0.11f]) body.BevelBox(new Vector3(x, hip + 0.19f, 0.17f), new Vector3(0.09f, 0.14f, 0.06f), 0.015f);
        body.BevelBox(new Vector3(0f, hip + 0.3f, -0.2f), new Vector3(0.28f, 0.34f, 0.14f), 0.04f);
        body.Painted(skin).Ellipsoid(new Vector3(0f, hip + 0.7f, 0.03f), new Vector3(0.085f, 0.115f, 0.1f), 10);
        body.Painted(kit.Times(1.1f)).Ellipsoid(new Vector3(0f, hip + 0.75f, 0.01f), new Vector3(0.125f, 0.1f, 0.14f), 10);
        body.Occlude(0.3f, 0.6f, floor: 0f);
        var made = GalleryStreet.Put("Soldier", body.Build("Soldier"), Surfaces.Plain("#ffffff", 0.12f), at, yaw, standing: false);
        Rifle(made.Transform, new Vector3(0.06f, hip + 0.4f, 0.32f), Look.Euler(2f, 2f));
    }
}

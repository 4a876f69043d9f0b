namespace Quellor.Content;

/// <summary>Soldiers in the street, and the rifle in one's own hands: they show how bodies stand out.</summary>
internal static class GalleryPeople
{
    public static void Build()
    {
        Person("Body_Soldier_01", new Vector3(-0.4f, 0f, 6.3f), 196f, aims: true, crouches: true);
        Person("Body_Soldier_02", new Vector3(3.3f, 0f, 9.2f), 205f, aims: true);
        Person("Body_Light_01", new Vector3(-5.4f, 0.15f, 8.6f), 158f, walks: 1.5f);
        Person("Body_Heavy_01", new Vector3(0.9f, 0f, 17.5f), 186f, walks: 1.2f);
        Person("Body_Soldier_01", new Vector3(-1.9f, 0f, 25f), 170f, walks: 3.6f);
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

    private static void Person(string model, Vector3 at, float yaw, bool aims = false, bool crouches = false, float walks = 0f)
    {
        var body = Templates.Find(model)!.Spawn(at, Look.Yaw(yaw)).Get<Animator>()!;
        body.Controller = Assets.Load<AnimationController>("Human");
        body.Set(Animator.Hash("Aim"), aims);
        body.Set(Animator.Hash("VelZ"), walks);
        body.Set(Animator.Hash("Crouch"), crouches);
        if (crouches) body.CrossFade(Animator.Hash("Crouch"), 0f);
        TrainingRifle.Give(body.Skeleton!);
    }
}

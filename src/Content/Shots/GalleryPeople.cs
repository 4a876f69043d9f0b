/*
 * Places five soldiers in the gallery's street and builds the rifle that hangs before the camera.
 * Build calls Person for each, which spawns a template, sets its animation and hands it a training
 * rifle. Rifle is separate: it puts one mesh together from side outlines, boxes and two gloved
 * arms, and Gallery hangs it on the eyes.
 */
namespace Quellor.Content;

/// <summary>Soldiers in the street, and the rifle in one's own hands: they show how bodies stand out.</summary>
internal static class GalleryPeople
{
    public static void Build()
    {
        Person("Body_Soldier_01", new Vector3(0.1f, 0f, 3.6f), 196f, aims: true, crouches: true);
        Person("Body_Soldier_02", new Vector3(3.2f, 0f, 2.6f), 213f, aims: true);
        // He stands at 0.15, the top of the pavement; the others are on the road at 0.
        Person("Body_Light_01", new Vector3(-5.2f, 0.15f, 4.6f), 158f, walks: 1.5f);
        Person("Body_Heavy_01", new Vector3(1.1f, 0f, 14.5f), 186f, walks: 1.2f);
        Person("Body_Soldier_01", new Vector3(-1.4f, 0f, 22f), 170f, walks: 3.6f);
    }

    /// <summary>Drawn as a side view and given depth: muzzle to the left, as outlines run along -x.</summary>
    public static SceneObject Rifle(Transform parent, Vector3 at, Quaternion turn)
    {
        // One builder for everything, so the rifle is a single mesh. The paint set last holds for
        // the shapes after it.
        var gun = new MeshBuilder();
        Color steel = Color.Hex("#4a4f55"), edge = Color.Hex("#757c83"), frame = Color.Hex("#6a6650"), frameEdge = Color.Hex("#88846a");
        gun.Painted(steel, edge);
        Side(0.040f, 0.004f, new(-0.16f, -0.028f), new(-0.16f, 0.03f), new(0.15f, 0.03f), new(0.17f, 0.015f), new(0.17f, -0.012f), new(0.1f, -0.03f));
        Side(0.022f, 0.002f, new(-0.42f, 0.03f), new(-0.42f, 0.04f), new(0.14f, 0.04f), new(0.14f, 0.03f));
        // Twelve teeth on the rail, 0.02 long and 0.045 apart.
        for (var i = 0; i < 12; i++) Side(0.025f, 0.001f, new(-0.4f + i * 0.045f, 0.038f), new(-0.4f + i * 0.045f, 0.045f), new(-0.38f + i * 0.045f, 0.045f), new(-0.38f + i * 0.045f, 0.038f));
        Side(0.026f, 0.003f, new(-0.07f, -0.03f), new(-0.12f, -0.19f), new(-0.06f, -0.2f), new(-0.005f, -0.03f));
        gun.Painted(frame, frameEdge);
        Side(0.048f, 0.007f, new(-0.43f, -0.012f), new(-0.43f, 0.028f), new(-0.165f, 0.028f), new(-0.165f, -0.028f), new(-0.39f, -0.026f));
        Side(0.034f, 0.007f, new(0.07f, -0.025f), new(0.12f, -0.13f), new(0.165f, -0.12f), new(0.13f, -0.022f));
        Side(0.036f, 0.008f, new(0.17f, 0.02f), new(0.4f, 0.026f), new(0.42f, -0.01f), new(0.42f, -0.1f), new(0.39f, -0.1f), new(0.3f, -0.035f), new(0.17f, -0.012f));
        gun.Painted(steel).Cylinder(new Vector3(0f, 0.01f, 0.42f), new Vector3(0f, 0.01f, 0.56f), 0.009f, 10);
        // A lathe turns round y, so it is tipped by 90 degrees to lie along the barrel. The last
        // point goes back from 0.06 to 0.05, which makes the muzzle hollow.
        gun.Push(new Vector3(0f, 0.01f, 0.55f), Look.Euler(90f, 0f)).Lathe([new(0.009f, 0f), new(0.015f, 0.004f), new(0.015f, 0.055f), new(0.008f, 0.06f), new(0f, 0.05f)], 10).Pop();
        // A sight to look through: base, hoop, and its dot.
        gun.Painted(steel, edge).BevelBox(new Vector3(0f, 0.052f, 0.04f), new Vector3(0.03f, 0.014f, 0.06f), 0.003f);
        foreach (var x in (ReadOnlySpan<float>)[-0.018f, 0.018f]) gun.BevelBox(new Vector3(x, 0.078f, 0.05f), new Vector3(0.004f, 0.042f, 0.03f), 0.001f);
        gun.BevelBox(new Vector3(0f, 0.1f, 0.05f), new Vector3(0.04f, 0.004f, 0.034f), 0.001f);
        Glove(new Vector3(0.004f, -0.028f, 0.3f), new Vector3(-0.2f, -0.26f, -0.12f));
        Glove(new Vector3(0.004f, -0.075f, -0.11f), new Vector3(0.1f, -0.34f, -0.42f));
        // After the last shape, so that the gloves are shaded with the rest.
        gun.Occlude(0.07f, 0.55f);
        // White, so that the painted colours come through as they are.
        var made = Primitives.Make("Rifle", gun.Build("Rifle"), Surfaces.Plain("#ffffff", 0.36f, 0.1f), parent);
        made.Transform.SetLocalPose(at, turn);
        return made;

        // Turned by 90 degrees, an outline's x becomes -z: the fore-end drawn at -0.43 lies at z
        // 0.43, where the barrel takes over. The depth runs along x and is moved back by half the
        // width, to lie evenly about the middle.
        void Side(float width, float bevel, params ReadOnlySpan<Vector2> outline) =>
            gun.Push(new Vector3(-width * 0.5f, 0f, 0f), Look.Yaw(90f)).Extrude(outline, width, bevel).Pop();

        // The hand holds the gun, and the elbow only gives the arm its direction.
        void Glove(Vector3 hand, Vector3 elbow)
        {
            // The glove ends 22% of the way to the elbow. The sleeve begins there with a radius of
            // 0.038 against 0.031, so it covers the glove's edge.
            var wrist = Vector3.Lerp(hand, elbow, 0.22f);
            gun.Painted(Color.Hex("#2f2d29")).Ellipsoid(hand, new Vector3(0.038f, 0.034f, 0.05f), 12);
            for (var i = 0; i < 4; i++) gun.Capsule(hand + new Vector3(-0.03f, 0.0f, 0.032f - i * 0.021f), hand + new Vector3(0.022f, 0.03f, 0.03f - i * 0.021f), 0.0105f, 7);
            gun.Loft([(hand, 0.033f), (wrist, 0.031f)], 10);
            gun.Painted(Color.Hex("#5c6148")).Loft([(wrist, 0.038f), (Vector3.Lerp(hand, elbow, 0.5f), 0.05f), (elbow, 0.062f)], 12);
        }
    }

    /// <summary>
    /// The walking speed only goes to the animation; nothing here moves the body.
    /// </summary>
    private static void Person(string model, Vector3 at, float yaw, bool aims = false, bool crouches = false, float walks = 0f)
    {
        var body = Templates.Find(model)!.Spawn(at, Look.Yaw(yaw)).Get<Animator>()!;
        // Before the parameters, as they belong to the controller.
        body.Controller = Assets.Load<AnimationController>("Human");
        body.Set(Animator.Hash("Aim"), aims);
        body.Set(Animator.Hash("VelZ"), walks);
        body.Set(Animator.Hash("Crouch"), crouches);
        // Blended over no time at all, so that he is down from the first frame.
        if (crouches) body.CrossFade(Animator.Hash("Crouch"), 0f);
        TrainingRifle.Give(body.Skeleton!);
    }
}

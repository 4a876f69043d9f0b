/*
 * Builds the drone's model from simple solids: a fixed body, a mesh for the lights, four
 * propellers, and below it either a warhead or, for the bomber, a claw with a grenade. Body and
 * lights are drawn under a pushed scale, while parts added to the model by name have meshes and
 * places of their own and are multiplied by size by hand. Mixing up the two would scale a part
 * twice or not at all.
 */
namespace Quellor.Content;

/// <summary>A plain drone with a charge below it, or a larger one that carries a grenade.</summary>
internal static class BlockDrone
{
    private static readonly Color Green = new(0.34f, 0.35f, 0.24f), Grey = new(0.27f, 0.28f, 0.29f), Dark = new(0.10f, 0.10f, 0.11f), Metal = new(0.16f, 0.17f, 0.18f);
    private static readonly Color Blade = new(0.07f, 0.07f, 0.08f), Grenade = new(0.30f, 0.33f, 0.20f), Warhead = new(0.24f, 0.26f, 0.17f);

    public static AircraftModel Draw(bool bomber)
    {
        var size = bomber ? 1.3f : 1f;
        var model = new AircraftModel();
        var body = model.Body.Push(Vector3.Zero, scale: new Vector3(size));
        // Needs the same scale pushed again, because it is a separate builder; without it the
        // bomber's lights would sink into its larger hull.
        var lights = new MeshBuilder().Push(Vector3.Zero, scale: new Vector3(size)).Plated(Color.White);
        body.Plated(bomber ? Grey : Green).Box(new(0f, 0.035f, -0.005f), new(0.092f, 0.05f, 0.17f));
        body.Plated(Dark).Box(new(0f, 0.082f, -0.018f), new(0.074f, 0.042f, 0.12f)).Box(new(0f, -0.02f, 0f), new(0.1f, 0.012f, 0.2f)).Box(new(0f, 0.036f, 0.09f), new(0.04f, 0.036f, 0.03f));
        lights.Box(new(0f, 0.032f, -0.092f), new(0.034f, 0.014f, 0.01f));
        for (var i = 0; i < 4; i++)
        {
            // Goes round the corners as left front, right front, left back, right back, taking
            // positive z as front: 0 gives (-0.25, 0.25) and 3 gives (0.25, -0.25). The number
            // also ends up in the propeller's name.
            var end = new Vector3(i % 2 == 0 ? -0.25f : 0.25f, 0f, i < 2 ? 0.25f : -0.25f);
            // Centred halfway out and turned along the arm. The corner is 0.354 away and the box
            // 0.37 long, so it reaches a little into both hull and motor.
            body.Plated(Dark).Push(end * 0.5f, Look.Along(end)).Box(Vector3.Zero, new(0.034f, 0.013f, 0.37f)).Pop();
            body.Plated(Metal).Cylinder(end - Vector3.UnitY * 0.016f, end + Vector3.UnitY * 0.028f, 0.033f, 8);
            lights.Push(end * 0.8f, Look.Along(end)).Box(new(0f, -0.004f, 0f), new(0.04f, 0.018f, 0.11f)).Pop();
            // Turned by 37 degrees more each time, so that the blades don't all stand parallel.
            model.Add(AircraftArt.Propeller + i, (end + Vector3.UnitY * 0.034f) * size, new MeshBuilder().Plated(Blade).Box(Vector3.Zero, new Vector3(0.3f, 0.005f, 0.03f) * size), Look.Yaw(37f * i));
        }

        // Has to come before the Pop below, since Claw draws its frame on the body while the scale
        // is still in force.
        if (bomber) Claw(model, body, size);
        else
        {
            body.Plated(Warhead).Capsule(new(0f, -0.068f, -0.05f), new(0f, -0.068f, 0.07f), 0.042f, 10);
            lights.Cylinder(new(0f, -0.068f, 0.046f), new(0f, -0.068f, 0.06f), 0.045f, 10);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) body.Plated(Dark).Push(new(0.037f * side, 0.072f, -0.118f), Look.Euler(-35f, 0f, -15f * side)).Box(Vector3.Zero, new(0.008f, 0.1f, 0.008f)).Pop();
        }

        body.Pop();
        return model.Add(AircraftArt.Lights, Vector3.Zero, lights).Add(AircraftArt.Eye, new Vector3(0f, 0.036f, 0.115f) * size);
    }

    /// <summary>
    /// Side mirrors each half by the sign of x. The frame goes on the scaled body and takes no
    /// size; the fingers and the grenade are separate parts and do.
    /// </summary>
    private static void Claw(AircraftModel model, MeshBuilder body, float size)
    {
        foreach (var (name, side) in (ReadOnlySpan<(string, float)>)[(AircraftArt.ClawLeft, -1f), (AircraftArt.ClawRight, 1f)])
        {
            body.Plated(Dark).Box(new(0.075f * side, -0.105f, 0f), new(0.012f, 0.012f, 0.21f)).Box(new(0.055f * side, -0.065f, 0f), new(0.008f, 0.08f, 0.008f));
            // The box is 0.06 high and hangs 0.03 below the part's origin, so its upper end lies
            // on the origin and the finger turns there as on a hinge.
            model.Add(name, new Vector3(0.016f * side, -0.058f, 0f) * size, new MeshBuilder().Plated(Metal).Box(new Vector3(0.006f * side, -0.03f, 0f) * size, new Vector3(0.008f, 0.06f, 0.024f) * size));
        }

        model.Add(AircraftArt.Grenade, new Vector3(0f, -0.115f, 0f) * size, new MeshBuilder().Plated(Grenade).Ellipsoid(Vector3.Zero, new Vector3(0.031f, 0.035f, 0.031f) * size, 10));
    }
}

namespace Quellor.Content;

/// <summary>
/// The player's own hands: gloves closed around a grip, and sleeves. Each hand's origin is the middle of what it holds, +y up along it,
/// +z to the muzzle; its "Wrist" is where the sleeve begins.
/// </summary>
internal static class Gloves
{
    private static readonly Color Cloth = Color.Hex("#57523f");
    private static readonly Color Leather = Color.Hex("#332f29");
    private static readonly Color Pad = Color.Hex("#1f2022");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Templates.Define("Hand_RightGrip", hand => Fill(hand, Fist(1f), RightWrist));
        Templates.Define("Hand_LeftGrip", hand => Fill(hand, Fist(-1f), RightWrist with { X = -RightWrist.X }));
        Templates.Define("Hand_LeftCup", hand => Fill(hand, Cup(), new Vector3(-0.034f, -0.052f, -0.078f)));
        Templates.Define("Hand_Sleeve", sleeve =>
        {
            var renderer = sleeve.Add<MeshRenderer>();
            renderer.Mesh = Sleeve();
            renderer.Materials = [SleeveCloth(), Uniforms.Kit];
        });
    }

    private static readonly Vector3 RightWrist = new(0.040f, -0.030f, -0.088f);

    private static void Fill(SceneObject hand, Mesh mesh, Vector3 wrist)
    {
        var renderer = hand.Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Material = Uniforms.Kit;
        new SceneObject("Wrist", hand.Transform).Transform.LocalPosition = wrist;
    }

    /// <summary>Closed around a pistol grip, the first finger along the trigger.</summary>
    /// <param name="side">1 for the right hand, -1 for the left.</param>
    private static Mesh Fist(float side)
    {
        var mesh = new MeshBuilder();
        Vector3 At(float x, float y, float z) => new(x * side, y, z);

        // The back of the hand, from the wrist to the knuckles, and the web behind the grip.
        mesh.Painted(Cloth).Loft([(At(0.040f, -0.030f, -0.088f), 0.026f), (At(0.036f, -0.018f, -0.058f), 0.032f), (At(0.031f, -0.006f, -0.022f), 0.037f), (At(0.029f, 0f, 0.010f), 0.035f), (At(0.028f, 0.002f, 0.026f), 0.024f)], 16, flatten: 0.44f);
        mesh.Painted(Cloth).Loft([(At(0.030f, -0.034f, -0.052f), 0.018f), (At(0.014f, -0.026f, -0.042f), 0.021f), (At(-0.004f, -0.018f, -0.034f), 0.012f)], 12);
        mesh.Painted(Leather).Loft([(At(0.026f, -0.006f, -0.042f), 0.017f), (At(0.012f, 0.012f, -0.040f), 0.021f), (At(-0.006f, 0.026f, -0.035f), 0.013f)], 12);

        for (var finger = 0; finger < 3; finger++)
        {
            var y = 0.012f - finger * 0.0205f;
            var thick = 0.0108f - finger * 0.0006f;
            Finger(mesh, thick, At(0.031f, y + 0.002f, 0.018f), At(0.024f, y, 0.036f), At(0.004f, y - 0.001f, 0.041f), At(-0.017f, y - 0.001f, 0.032f), At(-0.026f, y, 0.013f));
        }

        Finger(mesh, 0.0102f, At(0.030f, 0.030f, 0.020f), At(0.026f, 0.038f, 0.042f), At(0.014f, 0.040f, 0.058f), At(0.001f, 0.039f, 0.062f));
        Finger(mesh, 0.0120f, At(0.014f, 0.030f, -0.036f), At(-0.012f, 0.038f, -0.032f), At(-0.026f, 0.036f, -0.006f), At(-0.027f, 0.032f, 0.020f));
        return mesh.Occlude(0.05f, 0.7f).Build(side > 0f ? "Right glove" : "Left glove");
    }

    /// <summary>The left hand under a fore-end: its origin lies on the underside.</summary>
    private static Mesh Cup()
    {
        var mesh = new MeshBuilder();
        mesh.Painted(Cloth).Loft([(new(-0.034f, -0.052f, -0.078f), 0.027f), (new(-0.026f, -0.042f, -0.048f), 0.035f), (new(-0.012f, -0.028f, -0.010f), 0.042f), (new(0f, -0.022f, 0.028f), 0.040f), (new(0.006f, -0.018f, 0.044f), 0.024f)], 14, flatten: 0.46f);
        mesh.Painted(Leather).Loft([(new(-0.030f, -0.036f, -0.050f), 0.015f), (new(-0.029f, -0.022f, -0.030f), 0.017f), (new(-0.031f, -0.010f, -0.012f), 0.013f)], 12);
        for (var finger = 0; finger < 4; finger++)
        {
            var z = 0.040f - finger * 0.0205f;
            Finger(mesh, 0.0108f - MathF.Abs(finger - 1.3f) * 0.0004f, new(0.014f, -0.020f, z), new(0.030f, -0.014f, z + 0.001f), new(0.037f, 0.004f, z + 0.002f), new(0.034f, 0.022f, z + 0.002f), new(0.026f, 0.032f, z + 0.001f));
        }

        Finger(mesh, 0.0120f, new(-0.026f, -0.018f, -0.024f), new(-0.036f, -0.002f, -0.004f), new(-0.036f, 0.014f, 0.018f), new(-0.031f, 0.022f, 0.038f));
        return mesh.Occlude(0.05f, 0.7f).Build("Left glove under a gun");
    }

    /// <summary>Cloth to the middle joint, leather to the tip.</summary>
    private static void Finger(MeshBuilder mesh, float thick, params ReadOnlySpan<Vector3> joints)
    {
        for (var i = 0; i < joints.Length - 1; i++)
            mesh.Painted(i < joints.Length - 2 ? Cloth : Leather).Capsule(joints[i], joints[i + 1], thick * (1f - i * 0.045f), 12);
    }

    /// <summary>The uniform's own cloth; its weave is made for bodies further away.</summary>
    private static Material SleeveCloth()
    {
        var cloth = Uniforms.Find("Desert").Copy("Sleeve");
        cloth.Tiling = new Vector4(4.2f, 4.2f, 0f, 0f);
        cloth.Color = new Color(0.80f, 0.78f, 0.74f);
        return cloth;
    }

    /// <summary>From the wrist (the origin) back to the elbow at +z, with folds and a cuff.</summary>
    private static Mesh Sleeve()
    {
        Span<(Vector3, float)> rings = stackalloc (Vector3, float)[14];
        for (var i = 0; i < rings.Length; i++)
        {
            var along = i / (rings.Length - 1f);
            var fold = (i & 1) * 0.0028f * (1f - along);
            rings[i] = (new Vector3(0f, 0f, 0.018f + along * 0.32f), 0.0345f + along * 0.020f + fold);
        }

        return new MeshBuilder()
            .Painted(Color.White).InPart(0).Loft(rings, 18, flatten: 0.9f)
            .Painted(Leather).InPart(1).Loft([(new(0f, 0f, -0.012f), 0.029f), (new(0f, 0f, 0f), 0.031f), (new(0f, 0f, 0.024f), 0.033f)], 18, flatten: 0.88f)
            .Painted(Pad).Loft([(new(0f, 0f, 0.004f), 0.0335f), (new(0f, 0f, 0.016f), 0.0345f)], 18, flatten: 0.88f)
            .Build("Sleeve");
    }
}

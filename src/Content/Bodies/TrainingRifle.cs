namespace Quellor.Content;

/// <summary>A plain rifle of the usual size, for looking at movements.</summary>
internal static class TrainingRifle
{
    public static Mesh Mesh { get; } = new MeshBuilder()
        .Painted(Color.Hex("#2b2d2f")).BevelBox(new(0f, 0.005f, 0.03f), new(0.042f, 0.075f, 0.24f), 0.008f)
        .Painted(Color.Hex("#4c4a40")).BevelBox(new(0f, 0.012f, 0.27f), new(0.046f, 0.052f, 0.25f), 0.01f)
        .Painted(Color.Hex("#1d1e20")).Cylinder(new(0f, 0.015f, 0.39f), new(0f, 0.015f, 0.55f), 0.010f, 8)
        .Painted(Color.Hex("#4c4a40")).BevelBox(new(0f, 0.004f, -0.13f), new(0.036f, 0.045f, 0.10f), 0.006f)
        .BevelBox(new(0f, -0.022f, -0.205f), new(0.04f, 0.125f, 0.09f), 0.01f)
        .Push(new(0f, -0.075f, -0.015f), Look.Euler(-18f, 0f)).BevelBox(default, new(0.032f, 0.095f, 0.042f), 0.008f).Pop()
        .Painted(Color.Hex("#2b2d2f")).Push(new(0f, -0.095f, 0.085f), Look.Euler(12f, 0f)).BevelBox(default, new(0.026f, 0.15f, 0.06f), 0.005f).Pop()
        .BevelBox(new(0f, 0.065f, 0.05f), new(0.034f, 0.045f, 0.07f), 0.008f)
        .Build("Training rifle");

    /// <summary>Puts one into the right hand of a body.</summary>
    public static SceneObject Give(Skeleton body)
    {
        var made = new SceneObject("Rifle", body.Bone(HumanBone.RightHand));
        made.Transform.SetLocalPose(RifleHold.FromRightHand, RifleHold.InRightHand);
        var renderer = made.Add<MeshRenderer>();
        renderer.Mesh = Mesh;
        renderer.Material = new Material("Rifle") { Smoothness = 0.4f };
        return made;
    }
}

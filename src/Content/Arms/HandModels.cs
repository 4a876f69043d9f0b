namespace Quellor.Content;

/// <summary>Small things that only hands before the eyes hold.</summary>
internal static class HandModels
{
    private static readonly Color Steel = Color.Hex("#8d9296"), Black = Color.Hex("#1c1d1f"), Grip = Color.Hex("#2f3129"), Hull = Color.Hex("#7d1f1a"), Brass = Color.Hex("#b08a3f");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("FieldKnife", Knife);
        Define("ShotShell", Shell);
    }

    private static void Define(string name, Func<MeshBuilder> shape)
    {
        Mesh? mesh = null;
        Templates.Define(name, made =>
        {
            if (!mesh.Exists()) mesh = shape().Build(name);
            made.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal));
        });
    }

    /// <summary>Held by the middle of its grip, the point up and the edge ahead.</summary>
    private static MeshBuilder Knife()
    {
        var made = new MeshBuilder().Painted(Grip, Grip.Times(1.3f));
        made.Skin([
            new(new Vector3(0f, -0.062f, 0f), new Vector3(0.011f, 0f, 0f), new Vector3(0f, 0f, 0.015f), 0.5f), new(new Vector3(0f, -0.052f, 0f), new Vector3(0.012f, 0f, 0f), new Vector3(0f, 0f, 0.016f), 0.4f),
            new(new Vector3(0f, -0.010f, 0f), new Vector3(0.011f, 0f, 0f), new Vector3(0f, 0f, 0.014f), 0.4f), new(new Vector3(0f, 0.048f, 0f), new Vector3(0.011f, 0f, 0f), new Vector3(0f, 0f, 0.015f), 0.4f)], 12);
        made.Painted(Black, Steel).BevelBox(new Vector3(0f, 0.052f, 0.002f), new Vector3(0.016f, 0.008f, 0.052f), 0.002f);
        // A ground edge: the blade is thick at its back and nothing at the front.
        made.Painted(Steel, Color.White);
        made.Skin([
            new(new Vector3(0f, 0.056f, 0f), new Vector3(0.0022f, 0f, 0f), new Vector3(0f, 0f, 0.0155f), 0f), new(new Vector3(0f, 0.150f, 0f), new Vector3(0.0022f, 0f, 0f), new Vector3(0f, 0f, 0.0155f), 0f),
            new(new Vector3(0f, 0.196f, -0.003f), new Vector3(0.0018f, 0f, 0f), new Vector3(0f, 0f, 0.0110f), 0f), new(new Vector3(0f, 0.226f, -0.010f), new Vector3(0.0008f, 0f, 0f), new Vector3(0f, 0f, 0.0020f), 0f)], 8);
        return made.Painted(Black).BevelBox(new Vector3(0f, 0.108f, -0.011f), new Vector3(0.0036f, 0.080f, 0.006f), 0.0008f);
    }

    /// <summary>A cartridge of shot, its closed end ahead.</summary>
    private static MeshBuilder Shell() => new MeshBuilder()
        .Painted(Hull, Hull.Times(1.4f)).Cylinder(new Vector3(0f, 0f, -0.014f), new Vector3(0f, 0f, 0.034f), 0.0098f, 14).Cylinder(new Vector3(0f, 0f, 0.034f), new Vector3(0f, 0f, 0.036f), 0.0098f, 14, 0.0070f)
        .Painted(Brass, Brass.Times(1.4f)).Cylinder(new Vector3(0f, 0f, -0.033f), new Vector3(0f, 0f, -0.014f), 0.0101f, 14).Cylinder(new Vector3(0f, 0f, -0.0350f), new Vector3(0f, 0f, -0.033f), 0.0112f, 14);
}

namespace Quellor.Content;

/// <summary>Field glasses, 17 cm wide. They look along +z.</summary>
internal static class Binoculars
{
    private static readonly Color Rubber = Color.Hex("#1f211f"), Olive = Color.Hex("#3f4531"), Glass = Color.Hex("#5b3f78");

    private static Mesh? _made;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Templates.Define("Binoculars", glasses => glasses.Add<MeshRenderer>(look =>
        (look.Mesh, look.Material) = (_made.Exists() ? _made : _made = Shape(), GunMaterials.Polymer)));

    private static Mesh Shape()
    {
        var made = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var (eye, lens) = (0.032f * side, 0.048f * side);
            made.Painted(Rubber, Rubber.Times(1.8f)).Cylinder(new Vector3(eye, 0f, -0.070f), new Vector3(eye, 0f, -0.035f), 0.017f, 12);
            made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(0.042f * side, 0f, -0.008f), new Vector3(0.050f, 0.048f, 0.060f), 0.010f);
            made.Cylinder(new Vector3(lens, 0f, 0.015f), new Vector3(lens, 0f, 0.070f), 0.026f, 14, 0.032f);
            made.Painted(Rubber, Rubber.Times(1.8f)).Cylinder(new Vector3(lens, 0f, 0.066f), new Vector3(lens, 0f, 0.076f), 0.034f, 14);
            made.Painted(Glass).Cylinder(new Vector3(lens, 0f, 0.0755f), new Vector3(lens, 0f, 0.0770f), 0.028f, 14);
        }

        made.Painted(Rubber, Rubber.Times(1.8f)).Cylinder(new Vector3(0f, 0.008f, -0.030f), new Vector3(0f, 0.008f, 0.030f), 0.010f, 10);
        return made.Occlude(0.03f, 0.4f).Build("Binoculars");
    }
}

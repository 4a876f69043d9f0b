/*
 * Defines the "MuzzleFlame" template once the code is loaded: an unlit, additive mesh without a
 * shadow, which Shape builds from lofted tubes along +Z.
 */
namespace Quellor.Content;

/// <summary>The flame of a shot: a bright core and tongues that reach forward. It lives for two frames.</summary>
internal static class MuzzleFlame
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Templates.Define("MuzzleFlame", flame =>
    {
        var renderer = flame.Add<MeshRenderer>();
        renderer.Mesh = Shape();
        // The lofts have no caps, so their insides can be seen; that is why the material is
        // two-sided.
        renderer.Material = new Material("Muzzle flame")
        {
            Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Color = new Color(1.6f, 1.15f, 0.7f),
        };
        renderer.Shadows = ShadowMode.Off;
    });

    private static Mesh Shape()
    {
        var mesh = new MeshBuilder();
        mesh.Painted(new Color(1f, 0.85f, 0.6f)).Loft([(new(0f, 0f, 0f), 0.010f), (new(0f, 0f, 0.03f), 0.024f), (new(0f, 0f, 0.075f), 0.016f), (new(0f, 0f, 0.15f), 0.001f)], 8, caps: false);
        // A wider, redder sheath, 0.22 long, around the core of 0.15; with additive blending the
        // two add up to the brightest part in the middle.
        mesh.Painted(new Color(1f, 0.55f, 0.2f)).Loft([(new(0f, 0f, 0f), 0.014f), (new(0f, 0f, 0.04f), 0.036f), (new(0f, 0f, 0.10f), 0.024f), (new(0f, 0f, 0.22f), 0.001f)], 8, caps: false);
        // Five tongues, 72 degrees apart, close the circle; each leans outwards more (0.085) than
        // forwards (0.05).
        for (var i = 0; i < 5; i++)
        {
            var aside = Vector3.Transform(Vector3.UnitX, Look.Euler(0f, 0f, i * 72f));
            mesh.Painted(new Color(1f, 0.6f, 0.25f)).Loft([(aside * 0.008f, 0.006f), (aside * 0.035f + Vector3.UnitZ * 0.02f, 0.011f), (aside * 0.085f + Vector3.UnitZ * 0.05f, 0.001f)], 6, caps: false);
        }

        return mesh.Build("Muzzle flame");
    }
}

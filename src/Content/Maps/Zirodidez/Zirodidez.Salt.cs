/*
 * Provides the salt material and builds a pan of dried brine from two parts, a steel basin and a
 * crust that lies inside it.
 */
namespace Quellor.Content;

/// <summary>What the port lived on: brine, salt, sacks of it.</summary>
public sealed partial class Zirodidez
{
    /// <summary>
    /// Made on first use and then kept, so the heaps in BuildOutskirts and the crusts share one
    /// material; changing it changes them all.
    /// </summary>
    private static Material Salt => field ??= new Material("Salt") { Texture = Surfaces.Snow().Texture, Tiling = new Vector4(0.3f, 0.3f, 0f, 0f), Color = Color.Hex("#f4efe6"), Smoothness = 0.3f };

    /// <summary>A steel basin in which brine has dried to a crust.</summary>
    private void SaltPan((float From, float To) x, (float From, float To) z, float height)
    {
        var piece = new Piece("Salt pan");
        // Rim is the thickness of the sides, Below the depth of the crust under their top. A pan
        // has to be higher than 0.16 and wider than 0.24, or nothing is left for the crust.
        const float Rim = 0.12f, Below = 0.16f;
        piece.Shape.Painted(new Color(0.78f, 0.62f, 0.5f), new Color(0.95f, 0.9f, 0.85f));
        piece.Solid(new Vector3(x.From, 0f, z.From), new Vector3(x.To, height - Below, z.To));
        foreach (var (low, high) in (ReadOnlySpan<(Vector3, Vector3)>)
                 [
                     (new(x.From, 0f, z.From), new(x.To, height, z.From + Rim)), (new(x.From, 0f, z.To - Rim), new(x.To, height, z.To)),
                     (new(x.From, 0f, z.From), new(x.From + Rim, height, z.To)), (new(x.To - Rim, 0f, z.From), new(x.To, height, z.To)),
                 ]) piece.Bevelled(low, high, 0.03f);
        // Ribs start 0.6 from the west end and follow every 1.4 along both long sides: a pan 5
        // long has them at 0.6, 2, 3.4 and 4.8.
        for (var px = x.From + 0.6f; px < x.To; px += 1.4f)
            foreach (var pz in (ReadOnlySpan<float>)[z.From - 0.05f, z.To + 0.05f]) piece.Shape.BevelBox(new Vector3(px, height * 0.5f, pz), new Vector3(0.1f, height, 0.1f), 0.015f);
        piece.Stand(_kit.Root, _kit.Palette.Plates);
        // The crust is inset by the rim and level with the top of the solid core. Its shade is
        // taken from the position, so pans in different places don't look alike.
        var crust = MapKit.Field("Salt crust", (x.From + Rim, x.To - Rim), (z.From + Rim, z.To - Rim), height - Below, 0.5f, (px, pz) =>
        {
            var light = 0.78f + 0.3f * Noise.Layered(px * 0.9f, pz * 0.9f, 3);
            return new Color(light, light * 0.98f, light * 0.96f);
        });
        _kit.Backdrop("Salt crust", crust, Salt);
    }
}

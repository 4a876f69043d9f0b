/*
 * Paints guns and builds the extra parts that a skin adds to them. Register walks the Skins table
 * twice: once to define a template of parts for each gun, and once, inside the catalogue's
 * factory, to paint a texture and look that template up by name. The parts come from a Fitter,
 * which cuts the gun's finished mesh at places along its length and lays cloth, tape or plates on
 * what it measures. The paints are pure functions of x and y with fixed seeds, so a skin looks the
 * same each time.
 */
namespace Quellor.Content;

/// <summary>Skins: a paint that no kills can earn, and what their owners have tied, riveted and taped to the gun. <c>./shots gun-paint</c> shows them.</summary>
internal static class GunSkinModels
{
    /// <summary>
    /// The gun's name is the key throughout: GunShapes.Of must know it, and PartsOf makes the
    /// template's name from it. The order of calls in Parts doesn't matter for the fit, since each
    /// part is measured on the bare gun and not on parts added before.
    /// </summary>
    private static readonly (string Gun, Func<float, float, Color> Paint, Func<Fitter, Fitter> Parts)[] Skins =
    [
        ("Kestrel", static (x, y) => Dunes(x, y, "#c4a069", "#e2c893", "#7d5b38"),            static gun => gun.Wound("#b09a72", 0.35f, 0.85f).Plate("#8c7a55")),
        ("Shrike",  static (x, y) => Stripe(x, y, "#26302b", "#6fbf3a"),                      static gun => gun.Taped("#6fbf3a").Plate("#1f2723")),
        ("Harrier", static (x, y) => Leaves(x, y, "#2d4a26", "#557a34", "#14201a"),           static gun => gun.Wound("#4e5a34", 0.20f, 0.80f).Garnished("#6d7f3c", "#3c4d26")),
        ("Osprey",  static (x, y) => Dunes(x, y, "#a97d4c", "#d8b27a", "#5c3d25"),            static gun => gun.Wound("#8a7450", 0.30f, 0.90f)),
        ("Goshawk", static (x, y) => Leaves(x, y, "#4b5a35", "#7d8a4f", "#2c3522"),           static gun => gun.Wound("#59633f", 0.25f, 0.75f).Garnished("#8a9457", "#4a5531")),
        ("Locust",  static (x, y) => Leaves(x, y, "#3b4a2c", "#63703a", "#20281a"),           static gun => gun.Plate("#4a5535")),
        ("Mantis",  static (x, y) => Dunes(x, y, "#cbb791", "#ece0c2", "#93805c"),            static gun => gun.Taped("#e9dfc6").Plate("#a8946a")),
        ("Bison",   static (x, y) => Dunes(x, y, "#98905a", "#b9b27a", "#575232"),            static gun => gun.Wound("#7c7648", 0.20f, 0.80f).Plate("#6b6540")),
        ("Mammoth", static (x, y) => Hammered(x, y, "#4a4d50", "#7a5a3a"),                    static gun => gun.Plate("#565a5e", thick: 0.005f).Wound("#4b3826", 0.30f, 0.80f)),
        ("Warthog", static (x, y) => Hammered(x, y, "#a88a58", "#6d4a2e"),                    static gun => gun.Plate("#8f7448", thick: 0.004f).Taped("#3b2c1e")),
    ];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        foreach (var (gun, _, parts) in Skins)
        {
            // Declared inside the loop, so each template's callback keeps a mesh of its own,
            // shared by the objects that it fills.
            Mesh? mesh = null;
            Templates.Define(PartsOf(gun), made =>
            {
                // Built when the callback first runs and not in Register, because measuring needs
                // the whole gun model. Later calls reuse the mesh for as long as it exists.
                if (!mesh.Exists()) mesh = parts(new Fitter(GunShapes.Of(gun).Body)).Build(gun);
                made.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, Uniforms.Kit));
            });
        }

        // The lookup goes by the names defined in the loop above, so both sides must use PartsOf.
        Assets.Define("GunSkinCatalog", static () => new GunSkinCatalog
        {
            skins = [.. Skins.Select(static skin => new GunSkinCatalog.Entry(skin.Gun, Texture.Paint(512, 512, skin.Paint, $"Skin {skin.Gun}"), Templates.Find(PartsOf(skin.Gun))))],
        });
    }

    private static string PartsOf(string gun) => $"HG_Skin_{gun}";

    /// <summary>Long ripples with a shadow behind each.</summary>
    private static Color Dunes(float x, float y, string ground, string crest, string lee)
    {
        // Runs from 0 to 1 across one ripple, nine times over the height. The cloud bends the
        // ripples so that they don't lie straight.
        var at = (y * 9f + 1.6f * (Pattern.Cloud(x, y, 3, 3, 511) - 0.5f)) % 1f;
        // Ground up to 0.25, then a slow rise to the full crest at 0.875.
        var colour = Color.Lerp(Color.Hex(ground), Color.Hex(crest), Maths.SmoothStep(0f, 1f, at * 1.6f - 0.4f));
        // The shadow comes in from 0.88 to 0.93, is full until 0.96 and is gone at 1, so it stays
        // a narrow band at the ripple's end.
        return Color.Lerp(colour, Color.Hex(lee), Maths.SmoothStep(0f, 1f, (at - 0.88f) / 0.05f) * Maths.SmoothStep(0f, 1f, (1f - at) / 0.04f)).WithAlpha(0f);
    }

    /// <summary>Nearly plain, with one sharp line of colour.</summary>
    private static Color Stripe(float x, float y, string ground, string line)
    {
        // Both factors are whole numbers, so the pattern repeats without a seam where x or y
        // passes from 1 to 0.
        var slant = (x * 2f + y * 2f) % 1f;
        // A broad line from 0.455 to 0.545 and a hairline from 0.608 to 0.632 beside it.
        var on = Math.Abs(slant - 0.5f) < 0.045f || Math.Abs(slant - 0.62f) < 0.012f;
        return on ? Color.Hex(line).WithAlpha(0.08f) : Color.Hex(ground).Times(0.9f + 0.2f * Pattern.Cloud(x, y, 24, 2, 521)).WithAlpha(0f);
    }

    /// <summary>Pointed leaves that lie on each other in all directions.</summary>
    private static Color Leaves(float x, float y, string ground, string leaf, string gap)
    {
        const int cells = 9;
        // Wraps cells around the edge so that the texture tiles: column -1 gives 8.5 / 9 and reads
        // column 8, while column 9 gives 18.5 / 9, less 2, and reads column 0.
        static float Chance(int column, int row, int seed) => Pattern.Rows((column + cells + 0.5f) / cells % 1f, (row + cells + 0.5f) / cells % 1f, cells, cells, 0f, seed).Chance;
        var (colour, highest) = (Color.Hex(gap), -1f);
        int column = (int)(x * cells), row = (int)(y * cells);
        // Two layers of the 3 by 3 cells around the point. For i = 13 that is the point's own cell
        // in the second layer, with seed 541. The layers' seeds are 10 apart because each leaf
        // uses four in a row.
        for (var i = 0; i < 18; i++)
        {
            var (c, r, seed) = (column + i % 3 - 1, row + i / 3 % 3 - 1, 531 + i / 9 * 10);
            var height = Chance(c, r, seed);
            // The highest leaf covers the others. A leaf counts only once the point proves to lie
            // on it; where none does, the gap's colour remains.
            if (height < highest) continue;
            var (sine, cosine) = MathF.SinCos(Chance(c, r, seed + 1) * MathF.Tau);
            var (u, v) = (x * cells - c - Chance(c, r, seed + 2), y * cells - r - Chance(c, r, seed + 3));
            // Turns the offset into the leaf's own axes: along its rib, and away from it on either
            // side.
            var (along, across) = (u * cosine + v * sine, Math.Abs(v * cosine - u * sine));
            // The half width is 0.30 of a cell in the middle and reaches zero at the tips, about
            // 0.74 from the centre. Tips must stay under 1, or leaves from cells that the loop
            // doesn't visit would be cut off.
            var edge = 0.30f * (1f - along * along / 0.55f) - across;
            if (edge < 0f) continue;
            highest = height;
            // A light rib, a dark rim, and between them a shade that brightens a little outwards.
            colour = Color.Lerp(Color.Hex(ground), Color.Hex(leaf), height).Times(across < 0.018f ? 1.25f : edge < 0.03f ? 0.7f : 0.92f + 0.5f * across);
        }

        return colour.WithAlpha(0f);
    }

    /// <summary>Beaten metal, rust in its hollows.</summary>
    private static Color Hammered(float x, float y, string metal, string rust)
    {
        var (distance, chance) = Pattern.Spots(x, y, 22, 541);
        var colour = Color.Hex(metal).Times(0.78f + 0.34f * Math.Min(1f, distance) + 0.1f * chance);
        // Rust begins where the cloud passes 0.56 and is full at about 0.67.
        return Color.Lerp(colour, Color.Hex(rust), Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 5, 4, 542) - 0.56f) * 9f)).WithAlpha(0f);
    }

    /// <summary>Measures a gun where something is tied to it.</summary>
    private sealed class Fitter(Mesh gun)
    {
        /// <summary>
        /// Each method adds to this one builder and returns the Fitter, so that a chain ends up as
        /// a single mesh.
        /// </summary>
        private readonly MeshBuilder _made = new();

        /// <summary>Cloth wound tightly around the stock, from one share of its length to another.</summary>
        public Fitter Wound(string cloth, float from, float to)
        {
            // Shares are counted from -0.10 back to the gun's rearmost point. If that is -0.310,
            // the shares 0.35 and 0.85 lie at -0.1735 and -0.2785.
            var (back, front) = (gun.Bounds.Min.Z, -0.10f);
            var rings = new MeshBuilder.Section[61];
            for (var i = 0; i < rings.Length; i++)
            {
                var part = i / (rings.Length - 1f);
                // Each turn lies with its edge on the one before.
                var edge = part * 9f % 1f;
                // Over each of the nine turns the cloth thickens from 0.0010 to nearly 0.0030 and
                // drops back in the last eighth, which makes the step between turns. The sine adds
                // fine creases.
                var thick = 0.0010f + 0.0020f * edge * Maths.SmoothStep(0f, 1f, (1f - edge) * 8f) + 0.0003f * MathF.Sin(part * 140f);
                var z = Maths.Lerp(front, back, Maths.Lerp(from, to, part));
                var (half, top, bottom) = Slice(z);
                // The 0.006 in the upward axis leans each ring forward at the top, so that the
                // cloth runs at a slant.
                rings[i] = new(new Vector3(0f, (top + bottom) * 0.5f, z), new Vector3(half + thick, 0f, 0f), new Vector3(0f, (top - bottom) * 0.5f + thick, 0.006f), 0.62f);
            }

            _made.Painted(Color.Hex(cloth)).Skin(rings, 20);
            return this;
        }

        /// <summary>Three rings of tape around the stock.</summary>
        public Fitter Taped(string tape)
        {
            // The rings are 0.022 apart and 0.014 wide, which leaves 0.008 of stock between them.
            for (var i = 0; i < 3; i++) Band(Maths.Lerp(-0.10f, gun.Bounds.Min.Z, 0.45f) - i * 0.022f, 0.014f, 0.0009f, Color.Hex(tape), 0f);
            return this;
        }

        /// <summary>Strips of cloth that break up the outline, below the stock.</summary>
        public Fitter Garnished(string light, string dark)
        {
            for (var i = 0; i < 9; i++)
            {
                var at = Maths.Lerp(-0.12f, gun.Bounds.Min.Z + 0.03f, i / 8f);
                var (_, _, bottom) = Slice(at);
                // Uneven without chance: i * 7 % 5 gives 0, 2, 4, 1, 3 and so on, for lengths from
                // 0.022 to 0.036.
                var length = 0.022f + 0.014f * (i * 7 % 5) / 4f;
                // The strip starts 0.004 above the stock's underside, so its upper end is hidden
                // in the stock. Each Push needs its Pop, or the next strip would be placed
                // relative to this one.
                _made.Painted(Color.Hex(i % 2 == 0 ? light : dark)).Push(new Vector3(0.006f * (i % 3 - 1), bottom + 0.004f, at), Look.Euler(8f * (i % 4 - 1.5f), i * 40f, 10f * (i % 3 - 1)))
                    .Box(new Vector3(0f, -length * 0.5f, 0f), new Vector3(0.009f, length, 0.0012f)).Pop();
            }

            return this;
        }

        /// <summary>A riveted plate on the left side; on the right one cases fly out.</summary>
        public Fitter Plate(string metal, float thick = 0.0025f)
        {
            // The surface is measured at 0.02 alone. An offset of 0.4 of the thickness, less than
            // half, sinks the plate's inner face slightly into the gun, so it doesn't float.
            var x = -Slice(0.02f).Half - thick * 0.4f;
            // The second Painted comes after the box because it colours the rivets that follow.
            _made.Painted(Color.Hex(metal), Color.Hex(metal).Times(1.5f)).BevelBox(new Vector3(x, 0.020f, 0.010f), new Vector3(thick, 0.026f, 0.090f), thick * 0.35f).Painted(Color.Hex(metal).Times(1.35f));
            foreach (var (y, z) in (ReadOnlySpan<(float, float)>)[(0.029f, -0.028f), (0.029f, 0.048f), (0.011f, -0.028f), (0.011f, 0.048f)])
                _made.Cylinder(new Vector3(x, y, z), new Vector3(x - thick * 0.5f - 0.0012f, y, z), 0.0028f, 8);
            return this;
        }

        public Mesh Build(string name) => _made.Occlude(0.02f, 0.4f).Build($"{name} skin");

        /// <summary>
        /// Lays a ring around the gun, measured at its middle only, so it suits narrow bands.
        /// </summary>
        private void Band(float z, float wide, float thick, Color paint, float slant)
        {
            var (half, top, bottom) = Slice(z);
            var across = new Vector3(half + thick, 0f, 0f);
            var up = new Vector3(0f, (top - bottom) * 0.5f + thick, slant * 0.5f);
            var middle = new Vector3(0f, (top + bottom) * 0.5f, z);
            var along = new Vector3(0f, 0f, wide * 0.5f);
            // The middle section is slightly larger than the two edges, which gives the band a
            // soft bulge.
            _made.Painted(paint).Skin([new(middle + along, across, up, 0.6f), new(middle, across * 1.03f, up * 1.02f, 0.6f), new(middle - along, across, up, 0.6f)], 18);
        }

        /// <summary>Half the width, the top and the bottom of the gun at a place along it.</summary>
        private (float Half, float Top, float Bottom) Slice(float z)
        {
            // The width never comes out below 0.005 on either side. Top and bottom start the wrong
            // way round, which later shows whether anything was cut.
            var (half, top, bottom) = (0.005f, float.MinValue, float.MaxValue);
            for (var i = 0; i < gun.Indices.Length; i++)
            {
                // Takes the edges of each triangle in turn; the third corner goes back to the
                // first, so index 5 pairs with index 3.
                var (from, to) = (gun.Positions[gun.Indices[i]], gun.Positions[gun.Indices[i % 3 == 2 ? i - 2 : i + 1]]);
                // Both ends on the same side means no crossing. This also drops edges of constant
                // Z, so the division below can't be by zero.
                if (from.Z > z == to.Z > z) continue;
                var at = Vector3.Lerp(from, to, (z - from.Z) / (to.Z - from.Z));
                (half, top, bottom) = (Math.Max(half, Math.Abs(at.X)), Math.Max(top, at.Y), Math.Min(bottom, at.Y));
            }

            return top < bottom ? (0.015f, 0.02f, -0.02f) : (half, top, bottom);
        }
    }
}

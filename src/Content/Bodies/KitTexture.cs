namespace Quellor.Content;

/// <summary>What a surface on a body is like from close by.</summary>
internal enum Grain
{
    /// <summary>Its texture runs on in metres.</summary>
    Woven,

    /// <summary>Parts of the uniform; see <see cref="Tailoring"/>.</summary>
    Jacket,
    Trousers,
    Sleeve,

    /// <summary>Soft, with folds, in the colours of its vertices; pouches and packs get seams, flaps and webbing.</summary>
    Cloth,

    Face,
    SternFace,
    WomansFace,

    /// <summary>Bare or smooth.</summary>
    Plain,
}

/// <summary>
/// One picture for all that people wear and are, apart from their uniforms. It holds only light and dark, as the colours are in the vertices.
/// From the bottom: panels of packs and plates, pouches, then a band of folded cloth, then three faces side by side.
/// </summary>
internal static class KitTexture
{
    /// <summary>How bright the picture is where nothing is on it, so that there is room for lighter places. The material makes up for it.</summary>
    public const float Even = 0.88f;

    /// <summary>Between these heights the head has a face.</summary>
    private const float Chin = 1.56f, Crown = 1.80f;

    private const float Large = 0.15f, Small = 0.040f, SmallPlate = 0.075f, HeadGirth = 0.55f, FaceWidth = 0.088f;

    private const int Faces = 3;

    /// <summary>The part of a <see cref="MeshBuilder"/> by which one knows that its pieces are sewn; all others are smooth.</summary>
    public const int Sewn = 1;

    private static readonly Vector2 Bare = new(0.985f, 0.03f);

    public static Material Material => field ??= new Material("Kit")
    {
        Smoothness = 0.13f, Color = new Color(1f / Even, 1f / Even, 1f / Even), Texture = Texture.PaintSurface("Kit", 1024, 0.006f, Paint),
    };

    /// <summary>For skins that are closed around something.</summary>
    /// <param name="around">0 to 1.</param>
    /// <param name="along">0 to 1 over the piece.</param>
    /// <param name="length">Of the piece in metres.</param>
    public static Vector2 Around(Grain grain, float around, float along, float length, float height) => grain switch
    {
        Grain.Jacket or Grain.Trousers or Grain.Sleeve => Tailoring.Place(grain, around, along * length, height),
        Grain.Face or Grain.SternFace or Grain.WomansFace => Features(grain, (around - 0.5f) * HeadGirth, height),
        Grain.Cloth => new(around * 2f, 0.51f + 0.23f * Maths.Clamp01(along * Math.Min(1f, length / 0.25f))),
        _ => Bare,
    };

    /// <summary>Where the picture shows what a face has there.</summary>
    /// <param name="aside">Metres from the middle of the face, around the head.</param>
    public static Vector2 Features(Grain face, float aside, float height) =>
        new((face - Grain.Face + 0.5f) / Faces + Math.Clamp(aside, -FaceWidth, FaceWidth) / HeadGirth, 0.755f + 0.24f * Maths.InverseLerp(Chin, Crown, height));

    /// <summary>Each flat side of a sewn thing gets a picture of its own: where it is large, rows of webbing, else a pouch. Those of hard things are plates.</summary>
    public static Vector2[] Panels(Mesh mesh, bool sewn)
    {
        // Vertices that triangles join belong to one side.
        var side = Enumerable.Range(0, mesh.Positions.Length).ToArray();
        int Root(int i)
        {
            while (side[i] != i) i = side[i] = side[side[i]];
            return i;
        }

        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            side[Root(mesh.Indices[i])] = Root(mesh.Indices[i + 1]);
            side[Root(mesh.Indices[i + 1])] = Root(mesh.Indices[i + 2]);
        }

        var laid = new Vector2[side.Length];
        foreach (var group in Enumerable.Range(0, side.Length).GroupBy(Root))
        {
            Vector2 low = new(float.MaxValue), high = new(float.MinValue);
            var flat = true;
            foreach (var i in group)
            {
                low = Vector2.Min(low, mesh.Coordinates[i]);
                high = Vector2.Max(high, mesh.Coordinates[i]);
                flat &= Vector3.Dot(mesh.Normals[i], mesh.Normals[group.Key]) > 0.99f;
            }

            var size = high - low;
            var smaller = Math.Min(size.X, size.Y);
            var isPlate = !sewn && smaller > Math.Max(SmallPlate, 0.45f * Math.Max(size.X, size.Y));
            var (start, share) = !flat || smaller < Small || mesh.Normals[group.Key].Y < -0.6f ? (Bare, Vector2.Zero)
                : isPlate ? (new Vector2(0.755f, 0.285f), new Vector2(0.24f, 0.21f)) : !sewn ? (new Vector2(0.755f, 0.185f), new Vector2(0.24f, 0.08f))
                : smaller > Large ? (new Vector2(0.005f), new Vector2(0.49f))
                : mesh.Normals[group.Key].Y < 0.6f && size.Y > size.X * 0.9f ? (new Vector2(0.505f, 0.005f), new Vector2(0.24f, 0.49f)) : (new Vector2(0.755f, 0.085f), new Vector2(0.24f, 0.085f));
            foreach (var i in group) laid[i] = start + (size.X > 0f && size.Y > 0f ? (mesh.Coordinates[i] - low) / size * share : Vector2.Zero);
        }

        return laid;
    }

    private static Color Paint(float x, float y)
    {
        if (y >= 0.75f) return Face(Grain.Face + (int)(x * Faces), (Maths.Repeat(x * Faces, 1f) - 0.5f) / Faces * HeadGirth, Chin + (Crown - Chin) * (y - 0.755f) / 0.24f);
        var (light, height) = y >= 0.5f ? Folds(x, y) : x < 0.5f ? Webbing(x * 2f, y * 2f) : x < 0.75f ? Pouch((x - 0.5f) * 4f, y * 2f) : Rest((x - 0.75f) * 4f, y);
        light = Maths.Clamp01(Even + light);
        return new Color(light, light, light, Maths.Clamp01(height));
    }

    private static (float Light, float Height) Rest(float x, float y) => y switch
    {
        < 0.08f => (0f, 0.5f),
        < 0.175f => Patch(x, (y - 0.08f) / 0.095f),
        < 0.275f => Scuffs(x, (y - 0.175f) / 0.1f),
        _ => Plate(x, (y - 0.275f) / 0.225f),
    };

    private static float Near(float value, float at, float width) => 1f - Maths.SmoothStep(0f, 1f, MathF.Abs(value - at) / width);

    private static float Above(float value, float from, float soft) => Maths.SmoothStep(0f, 1f, (value - from) / soft + 0.5f);

    /// <summary>Distance from the nearest edge of a panel, 0 to 0.5.</summary>
    private static float Inside(float x, float y) => Math.Min(Math.Min(x, 1f - x), Math.Min(y, 1f - y));

    /// <summary>A seam with its stitches, and dirt in it.</summary>
    private static (float Light, float Height) Hem(float x, float y, float at)
    {
        var edge = Inside(x, y);
        var stitch = Near(edge, at, 0.012f) * (0.5f + 0.5f * MathF.Sin((x + y) * 190f));
        var dirt = Pattern.Cloud(x, y, 5, 4, 611) - 0.5f;
        var groove = Near(edge, at * 1.5f, 0.02f);
        return (0.16f * dirt - 0.16f * groove + 0.07f * stitch - 0.10f * (1f - Above(edge, 0.01f, 0.03f)), 0.4f + 0.2f * dirt - 0.2f * groove + 0.1f * stitch);
    }

    private static (float Light, float Height) Webbing(float x, float y)
    {
        var (light, height) = Hem(x, y, 0.035f);
        if (x is < 0.09f or > 0.91f || y is < 0.08f or > 0.93f) return (light, height);
        var row = (y - 0.08f) / 0.17f;
        row -= MathF.Floor(row);
        var strap = Above(row, 0.16f, 0.08f) * (1f - Above(row, 0.74f, 0.08f));
        var column = (x - 0.09f) / 0.82f * 6f;
        column -= MathF.Floor(column);
        var tack = strap * Math.Max(Near(column, 0f, 0.05f), Near(column, 1f, 0.05f));
        return (light + 0.07f * strap - 0.14f * tack - 0.20f * Near(row, 0.12f, 0.07f), height + 0.28f * strap - 0.18f * tack);
    }

    private static (float Light, float Height) Pouch(float x, float y)
    {
        var (light, height) = Hem(x, y, 0.05f);
        // A flap over the upper part, with a strap and its buckle.
        var flap = Above(y, 0.60f - 0.05f * MathF.Cos((x - 0.5f) * 5f), 0.012f);
        light += 0.05f * flap - 0.24f * Near(y, 0.585f - 0.05f * MathF.Cos((x - 0.5f) * 5f), 0.03f) * (1f - flap);
        height += 0.25f * flap;
        var strap = (1f - Above(MathF.Abs(x - 0.5f), 0.13f, 0.03f)) * Above(y, 0.24f, 0.02f);
        light += 0.07f * strap - 0.14f * Near(MathF.Abs(x - 0.5f), 0.15f, 0.025f) * Above(y, 0.24f, 0.02f);
        height += 0.2f * strap;
        if (MathF.Abs(x - 0.5f) < 0.17f && MathF.Abs(y - 0.42f) < 0.055f) return (-0.46f + 0.25f * Near(MathF.Abs(y - 0.42f), 0.035f, 0.02f), 1f);
        return (light, height);
    }

    private static (float Light, float Height) Patch(float x, float y) => Hem(x, y, 0.06f);

    /// <summary>Hard things that are too small for a plate.</summary>
    private static (float Light, float Height) Scuffs(float x, float y)
    {
        var worn = Pattern.Cloud(x, y, 4, 4, 624) - 0.5f;
        var scratch = Pattern.Cracks(x, y, 3, 0.03f, 625) * Maths.Clamp01((worn + 0.06f) * 8f);
        return (0.40f * worn + 0.12f * scratch - 0.14f * Maths.Clamp01(0.45f - y), 0.5f - 0.1f * scratch);
    }

    /// <summary>Armour: a raised middle, screws in its corners, rubbed where it stands out, scratched, and dirty below.</summary>
    private static (float Light, float Height) Plate(float x, float y)
    {
        var edge = Inside(x, y);
        var worn = Pattern.Cloud(x, y, 7, 4, 621);
        var raised = Above(edge, 0.11f, 0.025f);
        var scratch = Pattern.Cracks(x, y, 5, 0.02f, 622) * Maths.Clamp01((worn - 0.45f) * 8f);
        var screw = new Vector2(0.5f - MathF.Abs(x - 0.5f) - 0.065f, 0.5f - MathF.Abs(y - 0.5f) - 0.065f).Length();
        var head = 1f - Above(screw, 0.022f, 0.008f);
        var light = 0.45f * (worn - 0.5f) - 0.26f * Near(edge, 0.095f, 0.022f) + 0.12f * Near(edge, 0.128f, 0.016f) * Above(worn, 0.46f, 0.1f) + 0.12f * scratch;
        light += 0.12f * Near(edge, 0f, 0.03f) * Above(worn, 0.44f, 0.1f) - 0.22f * Maths.Clamp01(0.5f - y) * Above(worn, 0.5f, 0.4f) - 0.25f * Near(screw, 0.027f, 0.009f) + 0.10f * head;
        return (light, 0.3f + 0.25f * raised + 0.2f * head - 0.1f * scratch + 0.06f * worn);
    }

    private static (float Light, float Height) Folds(float x, float y)
    {
        var fold = Fold(x, (y - 0.5f) * 2f, 6, 631);
        var fine = Pattern.Cloud(x, y, 90, 2, 633) - 0.5f;
        return (0.20f * (fold - 0.5f) + 0.10f * fine, 0.2f + 0.6f * fold + 0.05f * fine);
    }

    /// <summary>Creases that run across, each fading out at its ends: 0.5 is even cloth, 1 a crest, 0 the hollow beside it.</summary>
    public static float Fold(float x, float y, int along, int seed)
    {
        var bend = 0.16f * (Pattern.Cloud(x, y, 3, 3, seed) - 0.5f);
        float where = Pattern.Cloud(x, y, 4, 2, seed + 3), sum = 0f;
        for (var i = 0; i < 2; i++)
        {
            // Some run straight across, some aslant.
            var at = Pattern.Streaks(i == 0 ? y + bend : y - bend - x, x, along + i * 3, seed + 1 + i * 7) - 0.5f;
            var here = Maths.SmoothStep(0f, 1f, (i == 0 ? where - 0.44f : 0.50f - where) * 7f);
            sum += here * (i == 0 ? 1f : 0.6f) * (MathF.Exp(-at * at * 420f) - 0.8f * MathF.Exp(-(at - 0.085f) * (at - 0.085f) * 300f));
        }

        return Maths.Clamp01(0.5f + 0.5f * sum + 0.5f * (Pattern.Cloud(x, y, 5, 2, seed + 9) - 0.5f));
    }

    /// <param name="x">Metres from the middle of the face, around the head.</param>
    private static Color Face(Grain face, float x, float y)
    {
        bool stern = face == Grain.SternFace, woman = face == Grain.WomansFace;
        var side = MathF.Abs(x);
        float Spot(float atX, float atY, float wide, float high) => Maths.SmoothStep(0f, 1f, 1.4f - 1.4f * new Vector2((side - atX) / wide, (y - atY) / high).Length());
        // The cheeks behind see only the picture's rim.
        var pores = (Pattern.Cloud(x * 4f + 0.5f, y * 4f, 60, 2, 641) - 0.5f) * Maths.Clamp01((0.072f - side) * 50f);
        var skin = new Color(Even, Even, Even).Times(1f + 0.08f * pores);
        // Blood in cheeks and nose, a shade of beard, hollows around the eyes and under the lip.
        skin = Color.Lerp(skin, skin * new Color(1.02f, 0.84f, 0.80f), (woman ? 0.5f : 0.35f) * Math.Max(Spot(0.040f, 1.655f, 0.030f, 0.022f), Spot(0f, 1.652f, 0.016f, 0.016f)));
        if (!woman)
        {
            var beard = Maths.Clamp01((1.652f - y) * 40f) * Maths.Clamp01((0.076f - side) * 40f) * Maths.Clamp01(Math.Max((side - 0.012f) * 60f, (1.636f - y) * 90f));
            skin = Color.Lerp(skin, skin * new Color(0.62f, 0.63f, 0.67f), beard * ((stern ? 0.75f : 0.42f) + 0.8f * pores));
        }

        skin = skin.Times(1f - (stern ? 0.42f : 0.30f) * Spot(0.029f, 1.696f, 0.030f, 0.018f) - 0.26f * Spot(0f, 1.609f, 0.020f, 0.007f) - 0.16f * Spot(0.016f, 1.668f, 0.008f, 0.026f));
        // From the nose down past the mouth; between and under the eyes of those who frown.
        if (!woman) skin = skin.Times(1f - (stern ? 0.30f : 0.14f) * Near(side, 0.021f + (1.650f - y) * 0.42f, 0.0035f) * Maths.Clamp01((1.652f - y) * 150f) * Maths.Clamp01((y - 1.620f) * 120f));
        if (stern) skin = skin.Times(1f - 0.34f * Near(side, 0.0055f, 0.0022f) * Maths.Clamp01(1f - MathF.Abs(y - 1.708f) / 0.010f) - 0.28f * Near(y, 1.6815f + 12f * (side - 0.032f) * (side - 0.032f), 0.0022f) * Maths.Clamp01(1f - MathF.Abs(side - 0.032f) / 0.016f));
        // Lips and nostrils.
        var lips = Spot(0f, 1.6235f - 0.0035f * (side / 0.025f), stern ? 0.028f : 0.030f, stern ? 0.0080f : woman ? 0.0118f : 0.0100f);
        skin = Color.Lerp(skin, woman ? new Color(0.74f, 0.44f, 0.43f) : new Color(0.74f, 0.55f, 0.52f), (stern ? 0.45f : 0.7f) * lips);
        skin = skin.Times(1f - 0.62f * Near(y, 1.6240f + (stern ? -5f : 8f) * side * side, 0.0022f) * Maths.Clamp01((0.027f - side) * 200f));
        skin = skin.Times(1f - 0.6f * Spot(0.008f, 1.6425f, 0.0060f, 0.0034f));
        // Eyes: a white in the shade of its lid, the iris, and lashes above.
        float alongEye = (side - 0.030f) / 0.0155f, open = 1f - alongEye * alongEye, middle = 1.6950f + 0.0012f * alongEye;
        if (open > 0f)
        {
            var off = (y - middle) / ((stern ? 0.0056f : woman ? 0.0074f : 0.0068f) * MathF.Sqrt(open));
            if (MathF.Abs(off) < 1f)
            {
                var iris = new Vector2(side - 0.030f, y - middle - 0.0004f).Length();
                skin = iris < 0.0028f ? new Color(0.06f, 0.05f, 0.05f) : iris < 0.0060f ? new Color(0.30f, 0.27f, 0.24f) : new Color(0.90f, 0.96f, 1f).Times(0.94f - 0.28f * Math.Max(off, 0f));
            }

            skin = skin.Times(1f - (woman ? 0.9f : 0.75f) * Near(off, 1.08f, woman ? 0.30f : 0.22f) - 0.35f * Near(off, -1.1f, 0.2f));
        }

        // Stern ones are drawn down towards the nose.
        var arch = stern ? 1.7095f + 0.28f * (side - 0.020f) : 1.7120f + 0.10f * (side - 0.012f);
        var thick = stern ? 0.0034f : woman ? 0.0013f : 0.0022f;
        var brow = 1f - Maths.SmoothStep(0f, 1f, (MathF.Abs(y - arch + 3.2f * (side - 0.030f) * (side - 0.030f)) - thick) / 0.0022f);
        brow *= Maths.Clamp01((side - (stern ? 0.007f : 0.009f)) * 300f) * Maths.Clamp01((0.052f - side) * 120f);
        skin = Color.Lerp(skin, new Color(0.24f, 0.20f, 0.17f), 0.85f * brow * (0.8f + pores));
        return skin.WithAlpha(Maths.Clamp01(0.5f + 0.025f * pores - 0.2f * lips * Near(y, 1.624f, 0.003f) + 0.1f * brow));
    }
}

namespace Quellor.Content;

/// <summary>
/// What surfaces look like from close by. All are painted in light greys around the tone that a material's colour then gives them,
/// except where several colours belong together. Opacity tells the height.
/// </summary>
internal static class SurfaceTextures
{
    private const int Size = 512;

    /// <summary>Cast in boards, whose grain it keeps: faint seams, pores in swarms, stains.</summary>
    public static Texture Concrete() => Texture.PaintSurface("Concrete", Size * 2, 0.005f, (x, y) =>
    {
        float pores = 0f, swarm = Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 5, 3, 6) - 0.42f) * 4f);
        foreach (var (count, most) in (ReadOnlySpan<(int, float)>)[(34, 0.1f), (90, 0.2f)])
        {
            var pore = Pattern.Spots(x, y, count, 3 + count);
            if (pore.Chance < most * swarm) pores = Math.Max(pores, 1f - Maths.SmoothStep(0f, 1f, pore.Distance / (0.08f + 0.12f * (pore.Chance / most))));
        }

        var stain = Pattern.Cloud(x, y, 3, 5, 1);
        var grain = Pattern.Cloud(x, y, 150, 3, 2);
        var crack = Pattern.Cracks(x, y, 2, 0.005f, 8) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 2, 2, 9) - 0.5f) * 6f);
        // Boards of 60 cm stood side by side, and let a little cement through.
        var board = Pattern.Rows(x, y, 1, 5, 0f, 4);
        var seam = 1f - Maths.SmoothStep(0f, 1f, Math.Min(board.Inside.Y, 1f - board.Inside.Y) / 0.012f);
        var wood = Pattern.Streaks(y, (x + board.Chance) % 1f, 110, 5) - 0.5f;
        var light = 0.74f + 0.2f * (stain - 0.5f) + 0.16f * (grain - 0.5f) + 0.04f * wood + 0.07f * (board.Chance - 0.5f) - 0.24f * pores - 0.08f * crack - 0.12f * seam;
        return Grey(light, 0.02f * (stain - 0.5f), 0.6f + 0.2f * (grain - 0.5f) + 0.1f * wood + 0.14f * (board.Chance - 0.5f) - 0.5f * pores - 0.12f * crack - 0.2f * seam);
    }, loose: true);

    /// <summary>Brushed on by hand, dirty where rain runs down, flaked here and there.</summary>
    public static Texture Plaster() => Texture.PaintSurface("Plaster", Size * 2, 0.003f, (x, y) =>
    {
        var brush = Pattern.Cloud(x, y, 24, 4, 11);
        var dirt = Pattern.Streaks(x, y, 10, 12);
        // It comes off in small pieces. They hardly show: each wall has the same ones every few metres.
        var patch = Pattern.Cloud(x, y, 11, 5, 13) * 0.55f + Pattern.Cloud(x, y, 2, 3, 17) * 0.45f + 0.07f * (Pattern.Broken(x, y, 44, 38, 18).Chance - 0.5f);
        var flaked = Maths.SmoothStep(0f, 1f, (patch - 0.67f) * 50f);
        var rim = Maths.SmoothStep(0f, 1f, (patch - 0.66f) * 60f) - flaked;
        var crack = Pattern.Cracks(x, y, 3, 0.006f, 14) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 3, 2, 15) - 0.5f) * 8f);
        var trowel = Pattern.Cloud(y, x, 7, 2, 16);
        var light = 0.86f + 0.06f * (brush - 0.5f) + 0.07f * (trowel - 0.5f) - 0.14f * Math.Max(0f, dirt - 0.45f) - 0.02f * flaked + 0.01f * rim - 0.16f * crack;
        return Grey(light, 0.01f * (1f - flaked), 0.7f + 0.2f * (brush - 0.5f) + 0.16f * (trowel - 0.5f) - 0.16f * flaked - 0.3f * crack);
    }, loose: true);

    public static Texture Brick() => Texture.PaintSurface("Brick", Size * 2, 0.008f, (x, y) =>
    {
        var wobble = (Pattern.Cloud(x, y, 64, 2, 21) - 0.5f) * 0.003f;
        var brick = Pattern.Rows(x + wobble, y + wobble, 8, 26, 0.5f, 22);
        var joint = 1f - Maths.SmoothStep(0f, 1f, (brick.Edge - 0.05f) / 0.06f);
        var grain = Pattern.Cloud(x, y, 128, 3, 23);
        var soot = Pattern.Cloud(x, y, 4, 5, 24);
        var fired = Color.Lerp(Color.Hex("#9a6350"), Color.Hex("#c49577"), brick.Chance * 0.8f + grain * 0.3f - 0.1f);
        var face = Color.Lerp(fired, Color.Hex("#7d5c4e"), Maths.Clamp01((brick.Chance - 0.9f) * 7f));
        var color = Color.Lerp(face, Color.Hex("#a49a8b"), joint).Times(0.89f + 0.1f * (soot - 0.5f) + 0.14f * (grain - 0.5f));
        return color.WithAlpha(0.75f - 0.6f * joint + 0.2f * (grain - 0.5f));
    });

    public static Texture Asphalt() => Texture.PaintSurface("Asphalt", Size, 0.004f, (x, y) =>
    {
        var stone = Pattern.Spots(x, y, 80, 31);
        var patch = Pattern.Cloud(x, y, 3, 4, 32);
        var crack = Pattern.Cracks(x, y, 3, 0.014f, 33) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 2, 2, 34) - 0.48f) * 8f);
        var round = Math.Max(0f, 1f - stone.Distance * 1.5f);
        var light = 0.56f + 0.20f * (patch - 0.5f) + 0.24f * (stone.Chance - 0.5f) * round - 0.08f * crack;
        return Grey(light, 0.01f, 0.35f + 0.5f * round - 0.1f * crack);
    }, loose: true);

    /// <summary>Set stones, as old streets have them.</summary>
    public static Texture Cobble() => Texture.PaintSurface("Cobble", Size, 0.02f, (x, y) =>
    {
        // Rows run straight, and no stone is quite like its neighbour: rows that sway would be woven.
        float ragged = (Pattern.Cloud(x, y, 48, 2, 41) - 0.5f) * 0.006f;
        var stone = Pattern.Rows(x + ragged, y - ragged, 10, 14, 0.5f, 42);
        var dome = Maths.SmoothStep(0f, 1f, (stone.Edge - 0.05f * stone.Chance) / 0.24f);
        var grain = Pattern.Cloud(x, y, 70, 3, 43);
        var light = (0.54f + 0.17f * stone.Chance + 0.16f * (grain - 0.5f)) * (0.6f + 0.4f * dome);
        return Grey(light, 0.015f * (stone.Chance - 0.4f), dome * 0.85f + 0.15f * grain);
    });

    /// <summary>Large paving slabs.</summary>
    public static Texture Slabs() => Texture.PaintSurface("Slabs", Size, 0.006f, (x, y) =>
    {
        var slab = Pattern.Rows(x, y, 4, 4, 0.5f, 51);
        var joint = 1f - Maths.SmoothStep(0f, 1f, (slab.Edge - 0.012f) / 0.02f);
        var grain = Pattern.Cloud(x, y, 60, 3, 52);
        var stain = Pattern.Cloud(x, y, 4, 4, 53);
        var light = (0.72f + 0.10f * (slab.Chance - 0.5f) + 0.26f * (stain - 0.5f) + 0.10f * (grain - 0.5f)) * (1f - 0.45f * joint);
        return Grey(light, 0.015f, 0.8f - 0.7f * joint + 0.15f * (grain - 0.5f));
    });

    public static Texture Planks() => Texture.PaintSurface("Planks", Size, 0.005f, (x, y) =>
    {
        var plank = Pattern.Rows(x, y, 1, 8, 0.37f, 61);
        var joint = 1f - Maths.SmoothStep(0f, 1f, (Math.Min(plank.Inside.Y, 1f - plank.Inside.Y) - 0.02f) / 0.03f);
        var rings = Pattern.Streaks(y + plank.Chance * 0.37f, x + plank.Chance, 60, 62);
        // Some boards have a few knots, of any size, and most none.
        var knots = Pattern.Spots(x, y * 0.999f, 7, 63);
        var knot = knots.Chance > 0.84f && plank.Chance > 0.4f ? 1f - Maths.SmoothStep(0f, 1f, knots.Distance / (0.05f + (knots.Chance - 0.84f))) : 0f;
        // Where sun and rain got at it, it has turned grey.
        var grey = Maths.Clamp01(0.75f * Pattern.Cloud(x, y, 3, 4, 64) + 0.7f * plank.Chance - 0.35f);
        var wood = Color.Lerp(Color.Lerp(Color.Hex("#7c5f43"), Color.Hex("#b5946c"), 0.25f + 0.4f * plank.Chance + 0.7f * (rings - 0.5f)), Grey(0.52f + 0.3f * (rings - 0.5f), 0.03f, 1f), 0.6f * grey);
        return Color.Lerp(wood, Color.Hex("#3f2e20"), Math.Max(joint * 0.85f, knot * 0.7f)).WithAlpha(0.7f - 0.65f * joint + 0.35f * (rings - 0.5f) - 0.15f * knot);
    });

    /// <summary>Waves along x, with dents and rust around the bolts.</summary>
    public static Texture Corrugated() => Texture.PaintSurface("Corrugated", Size, 0.035f, (x, y) =>
    {
        var wave = Pattern.Waves(x, 12);
        var dent = Pattern.Cloud(x, y, 4, 3, 71);
        var rust = Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 6, 5, 72) * 0.6f + Pattern.Streaks(x, y, 14, 73) * 0.4f - 0.56f) * 12f);
        var paint = Grey(0.80f + 0.10f * (dent - 0.5f), 0f, 0f);
        return Color.Lerp(paint, Color.Hex("#8a5a3c"), rust * 0.8f).WithAlpha(wave * 0.9f + 0.1f * dent);
    });

    /// <summary>Long sheets on a wall: narrow ribs with sharp creases, rain marks, seams where one sheet ends. Nothing that shows when it repeats.</summary>
    public static Texture Sheet() => Texture.PaintSurface("Sheet", Size * 2, 0.03f, (x, y) =>
    {
        const int Waves = 16;
        // From the middle of a rib (0) to the middle of the next flat (1).
        var off = MathF.Abs(x * Waves % 1f - 0.5f) * 2f;
        var wave = 1f - Maths.Clamp01((off - 0.26f) / 0.2f);
        // Paint wears off along the ribs, and dirt stays beside them.
        var crease = Maths.Clamp01(1f - MathF.Abs(off - 0.26f) * 16f) * (0.4f + 0.6f * Pattern.Cloud(x, y, 60, 2, 142)) - 1.5f * Maths.Clamp01(1f - MathF.Abs(off - 0.5f) * 9f);
        // The flats are stiffened by two fine grooves.
        var groove = Maths.Clamp01(1f - MathF.Abs(off - 0.82f) * 26f);
        var rain = Pattern.Streaks(x, y, 24, 141);
        var seam = 1f - Maths.SmoothStep(0f, 1f, Math.Min(y, 1f - y) / 0.006f);
        // Screws on every other crest, in three rows; rust runs down from some.
        float crest = (x * Waves + 1f) % 2f - 0.5f, down = (0.985f - y + 1f) * 3f % 1f;
        var screw = 1f - Maths.SmoothStep(0f, 1f, new Vector2(crest / Waves, (down < 0.5f ? down : down - 1f) / 3f).Length() / 0.0032f - 0.5f);
        var bleeds = Pattern.Rows(x + 1.5f / Waves, (1.985f - y) % 1f, Waves / 2, 3, 0f, 143).Chance;
        var rust = Math.Max(0f, bleeds - 0.45f) * Maths.Clamp01(1f - MathF.Abs(crest) * (9f - 5f * down)) * Maths.Clamp01(1f - down * 1.6f) * Maths.Clamp01(down * 60f);
        var light = 0.92f + 0.16f * (rain - 0.5f) - 0.05f * (1f - wave) + 0.1f * crease - 0.07f * groove - 0.25f * seam - 0.28f * screw;
        return Color.Lerp(Grey(light, 0.012f * (rain - 0.5f), 0f), Color.Hex("#7a4c34"), rust * 1.5f).WithAlpha(Maths.Clamp01(0.1f + 0.8f * wave - 0.08f * groove - 0.1f * seam + 0.2f * screw));
    });

    /// <summary>Wide pressed ribs, as containers have them.</summary>
    public static Texture Ribs() => Texture.PaintSurface("Ribs", Size, 0.045f, (x, y) =>
    {
        var rib = Maths.Clamp01((Pattern.Waves(x, 8) - 0.5f) * 2.6f + 0.5f);
        var rain = Pattern.Streaks(x, y, 18, 151);
        var dust = Pattern.Cloud(x, y, 12, 3, 152);
        return Grey(0.92f + 0.12f * (rain - 0.5f) + 0.06f * (dust - 0.5f) - 0.1f * (1f - rib), 0.01f * (dust - 0.5f), rib * 0.9f);
    });

    /// <summary>Welded plates under thick paint.</summary>
    public static Texture Plates() => Texture.PaintSurface("Plates", Size, 0.006f, (x, y) =>
    {
        var plate = Pattern.Rows(x, y, 2, 3, 0.5f, 161);
        var seam = 1f - Maths.SmoothStep(0f, 1f, (plate.Edge - 0.004f) / 0.02f);
        var rain = Pattern.Streaks(x, y, 16, 162);
        var dust = Pattern.Cloud(x, y, 6, 4, 163);
        return Grey(0.82f + 0.04f * (plate.Chance - 0.5f) + 0.12f * (rain - 0.5f) + 0.1f * (dust - 0.5f) - 0.16f * seam, 0f, 0.5f + 0.45f * seam);
    });

    /// <summary>Painted sheet: scratches, and bare or rusty spots.</summary>
    public static Texture PaintedMetal() => Texture.PaintSurface("PaintedMetal", Size, 0.0015f, (x, y) =>
    {
        // Chips, close together where things knock against it, each with rust in its middle.
        var chips = Pattern.Cloud(x, y, 56, 4, 81) * 0.68f + Pattern.Cloud(x, y, 4, 3, 84) * 0.32f;
        var worn = Maths.SmoothStep(0f, 1f, (chips - 0.68f) * 40f);
        var rust = Maths.SmoothStep(0f, 1f, (chips - 0.695f) * 40f);
        var dust = Pattern.Cloud(x, y, 3, 4, 82);
        var scratch = Scratches(x, y, 83) * 0.8f;
        var paint = Grey(0.84f + 0.12f * (dust - 0.5f) + 0.1f * scratch, 0f, 0f);
        return Color.Lerp(Color.Lerp(paint, Color.Hex("#b9b4ab"), worn * 0.6f), Color.Hex("#8f6c57"), rust * 0.8f).WithAlpha(0.8f - 0.6f * worn - 0.2f * scratch);
    }, loose: true);

    /// <summary>Dust, scratches and dull spots on whatever colour, and as much relief as a coat of paint has.</summary>
    public static Texture Used() => Texture.PaintSurface("Used", Size, 0.0012f, (x, y) =>
    {
        float dust = Pattern.Cloud(x, y, 4, 5, 191), rain = Pattern.Streaks(x, y, 22, 192), scratch = Scratches(x, y, 193);
        var chip = Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 70, 3, 195) * 0.6f + Pattern.Cloud(x, y, 4, 3, 196) * 0.4f - 0.69f) * 20f);
        return Grey(0.9f + 0.2f * (dust - 0.5f) + 0.03f * (rain - 0.5f) + 0.08f * scratch - 0.08f * chip, 0.02f * (dust - 0.4f), 0.9f - 0.3f * scratch - 0.5f * chip);
    });

    /// <summary>
    /// Quarried stone: blocks between ledges, broken again and again. What leans back is lighter, as the sky shines on it: the relief alone is too fine
    /// to show that in the shade.
    /// </summary>
    public static Texture Rock() => Texture.PaintSurface("Rock", Size * 2, 0.07f, (x, y) =>
    {
        float raggedX = (Pattern.Cloud(x, y, 10, 6, 171) - 0.5f) * 0.045f, raggedY = (Pattern.Cloud(x, y, 10, 6, 172) - 0.5f) * 0.045f;
        var piece = Pattern.Fractured(x + raggedX, y + raggedY, 2, 3, 5, 183);
        float grit = 0.4f * Pattern.Cloud(x, y, 70, 2, 178) + 0.6f * Pattern.Cloud(x, y, 190, 2, 181), stain = Pattern.Cloud(x, y, 3, 5, 179), open = Pattern.Cloud(x, y, 5, 3, 175);
        // Here and there small flakes have come off. Each piece breaks in its own way: edges that ran on through others would look like a second picture laid over the first.
        float rough = Maths.Clamp01((Pattern.Cloud(x, y, 4, 3, 176) - 0.36f) * 4f), chip = 0f, rise = 0f;
        foreach (var (across, up, deep) in (ReadOnlySpan<(int, int, float)>)[(13, 21, 0.2f), (41, 57, 0.07f)])
        {
            var flake = Pattern.Broken(x + raggedX * 3f + piece.Chance, y + raggedY * 3f, across, up, 177 + across);
            chip += rough * deep * (flake.Height - 0.4f);
            rise += rough * (0.15f + deep) * flake.Rise;
        }

        // Only some cracks gape, and those go deep.
        var wide = 0.0085f * (piece.Age - 0.2f) * Maths.Clamp01((open - 0.51f) * 7f);
        var crack = wide > 0.0004f ? 1f - Maths.SmoothStep(0f, 1f, piece.Gap / wide) : 0f;
        // The others are as fine as a hair. Where the light is even, pieces would look like stains without them.
        var hair = 1f - Maths.SmoothStep(0f, 1f, piece.Gap / 0.0022f);
        var light = 0.61f + 0.04f * (piece.Chance - 0.5f) - 0.05f * Math.Clamp(piece.Rise, -0.5f, 0.5f) - 0.13f * rise - 0.22f * crack - 0.07f * hair + 0.2f * (grit - 0.5f) + 0.12f * (stain - 0.5f);
        return Grey(light, 0.05f * (stain - 0.4f), 0.5f + 0.26f * piece.Height - 0.3f * crack + chip + 0.05f * (grit - 0.5f));
    }, loose: true);

    /// <summary>Hewn blocks in courses of uneven height, as walls have that hold back a hillside.</summary>
    public static Texture Masonry() => Texture.PaintSurface("Masonry", Size * 2, 0.05f, (x, y) =>
    {
        float ragX = (Pattern.Cloud(x, y, 26, 3, 221) - 0.5f) * 0.012f, ragY = (Pattern.Cloud(x, y, 26, 3, 222) - 0.5f) * 0.012f;
        // Courses are of four heights, and no two blocks are as long.
        var course = y + ragY + 0.022f * MathF.Sin(y * MathF.Tau * 2f) + 0.012f * MathF.Sin(y * MathF.Tau * 3f + 1f);
        var along = x + ragX + 0.03f * MathF.Sin((x + MathF.Floor(course * 9f) * 0.37f) * MathF.Tau * 2f);
        var block = Pattern.Rows(along, course, 5, 9, 0.5f, 223);
        var joint = 1f - Maths.SmoothStep(0f, 1f, (block.Edge - 0.03f) / 0.05f);
        var hewn = Pattern.Split(x + ragX + block.Chance, y + ragY, 14, 20, 224);
        float dome = Maths.SmoothStep(0f, 1f, block.Edge / 0.3f), grit = Pattern.Cloud(x, y, 120, 3, 226), stain = Pattern.Cloud(x, y, 3, 4, 227);
        var light = 0.6f + 0.2f * (block.Chance - 0.5f) - 0.05f * hewn.Rise + 0.08f * (hewn.Height - 0.5f) + 0.22f * (grit - 0.5f) + 0.12f * (stain - 0.5f);
        return Grey(Maths.Lerp(light, 0.4f + 0.2f * (grit - 0.5f), joint), 0.03f * (block.Chance - 0.3f), (1f - joint) * (0.3f + 0.3f * dome + 0.3f * hewn.Height) + 0.08f * grit);
    });

    /// <summary>Long plates of old bark, broken across here and there, with narrow clefts between them.</summary>
    public static Texture Bark() => Texture.PaintSurface("Bark", Size, 0.016f, (x, y) =>
    {
        var bend = (Pattern.Cloud(x, y, 4, 4, 201) - 0.5f) * 0.09f;
        float plate = 1f - Pattern.Broken(x + bend, y, 10, 3, 203).Height, fine = 1f - Pattern.Broken(x + bend, y, 26, 9, 207).Height;
        float fibre = Pattern.Streaks(x + bend, y, 60, 202) - 0.5f, grit = Pattern.Cloud(x, y, 60, 3, 204) - 0.5f;
        var high = Maths.Clamp01(0.62f * plate + 0.36f * fine + 0.16f * fibre);
        return Grey(0.06f + 0.94f * high + 0.12f * fibre + 0.14f * grit + 0.1f * (Pattern.Cloud(x, y, 3, 3, 205) - 0.5f), 0.02f * high, high);
    });

    /// <summary>Scars of leaves that have been cut off, row above row, with fibres between them.</summary>
    public static Texture PalmBark() => Texture.PaintSurface("PalmBark", Size, 0.03f, (x, y) =>
    {
        float bendX = (Pattern.Cloud(x, y, 9, 3, 211) - 0.5f) * 0.03f, bendY = (Pattern.Cloud(x, y, 13, 3, 214) - 0.5f) * 0.04f;
        float fibre = Pattern.Streaks(x + bendX, y, 90, 213), grit = Pattern.Cloud(x, y, 90, 3, 215);
        // Each is a stub that was cut off slantwise: its point reaches up between two of the next row, and its cut is pale.
        float high = 0f, tone = 0.1f, cut = 0f;
        for (var row = 0; row < 2; row++)
        {
            var scar = Pattern.Rows(x + bendX + row * 0.0833f, y + bendY + row * 0.0625f, 6, 8, 0f, 212 + row);
            float aside = MathF.Abs(scar.Inside.X - 0.5f) * 2f, up = scar.Inside.Y, rim = 1f - aside - 0.75f * MathF.Abs(up - 0.45f) * 2f;
            var stub = Maths.Clamp01((rim + 0.22f + 0.12f * (fibre - 0.5f)) * 7f);
            var own = stub * (0.35f + 0.55f * (1f - up) + 0.1f * scar.Chance);
            if (own <= high) continue;
            (high, tone) = (own, 0.3f + 0.3f * scar.Chance + 0.25f * (1f - up));
            cut = Maths.Clamp01((0.42f - up) * 9f) * Maths.Clamp01((rim - 0.02f) * 8f) * Maths.Clamp01(scar.Chance * 3f - 0.9f);
        }

        var bark = Color.Lerp(Color.Hex("#4a3a2a"), Color.Hex("#a58d6e"), Maths.Clamp01(tone * (0.4f + 0.8f * high) + 0.42f * (fibre - 0.5f) + 0.3f * (grit - 0.5f)));
        return Color.Lerp(bark, Color.Hex("#c0aa88"), cut * 0.5f).WithAlpha(Maths.Clamp01(high + 0.14f * (fibre - 0.5f)));
    });

    /// <summary>Trodden soil with stones in it, large and small, each in a little hollow of its own.</summary>
    public static Texture Earth() => Texture.PaintSurface("Earth", Size * 2, 0.012f, (x, y) =>
    {
        float lumps = Pattern.Cloud(x, y, 10, 6, 91), wide = Pattern.Cloud(x, y, 2, 3, 93), grit = Pattern.Cloud(x, y, 140, 2, 96);
        // None of them is round.
        float bendX = (Pattern.Cloud(x, y, 60, 2, 94) - 0.5f) * 0.018f, bendY = (Pattern.Cloud(x, y, 60, 2, 95) - 0.5f) * 0.018f;
        float stone = 0f, hollow = 0f, pale = 0f;
        foreach (var (count, rare) in (ReadOnlySpan<(int, float)>)[(90, 0.5f), (34, 0.68f)])
        {
            var pebble = Pattern.Spots(x + bendX, y + bendY, count, 92 + count);
            if (pebble.Chance < rare) continue;
            var rim = 0.14f + 0.26f * (pebble.Chance - rare) / (1f - rare) - pebble.Distance;
            hollow = Math.Max(hollow, Maths.SmoothStep(0f, 1f, (rim + 0.14f) / 0.14f));
            if (rim > 0f) (stone, pale) = (Maths.SmoothStep(0f, 1f, rim / 0.08f), pebble.Chance * 61f % 1f - 0.35f);
        }

        var light = 0.66f + 0.34f * (lumps - 0.5f) + 0.22f * (wide - 0.5f) + 0.2f * (grit - 0.5f) - 0.1f * hollow * (1f - stone) + 0.34f * pale * stone;
        return Grey(light, 0.02f * (1f - stone), 0.4f + 0.5f * (lumps - 0.5f) + 0.1f * (grit - 0.5f) + 0.35f * stone);
    }, loose: true);

    public static Texture Grass() => Texture.PaintSurface("Grass", Size, 0.015f, (x, y) =>
    {
        // Blades lean one way here and another there, and none is straight: else they look woven.
        float bend = 1f + 0.11f * (Pattern.Cloud(x, y, 7, 3, 105) - 0.5f), sway = 1f + 0.11f * (Pattern.Cloud(x, y, 7, 3, 106) - 0.5f);
        float one = Pattern.Streaks((x + y + bend) % 1f, (x + sway - y) % 1f, 80, 101), other = Pattern.Streaks((x + sway - y) % 1f, (x + y + bend) % 1f, 70, 104);
        var blades = (0.08f + Maths.Lerp(one, other, Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 13, 3, 107) - 0.4f) * 5f))) * 0.5f + Pattern.Cloud(x, y, 70, 2, 102) * 0.5f - 0.06f;
        var patch = Pattern.Cloud(x, y, 3, 4, 103);
        var green = Color.Lerp(Color.Hex("#4c5a2e"), Color.Hex("#8d9050"), 0.1f + 0.9f * blades * (0.6f + 0.6f * patch));
        return Color.Lerp(green, Color.Hex("#7f7452"), Maths.SmoothStep(0f, 1f, (patch - 0.53f) * 5f) * 0.5f).WithAlpha(blades);
    }, loose: true);

    /// <summary>Stalks that lie across one another, pressed together.</summary>
    public static Texture Straw() => Texture.PaintSurface("Straw", Size, 0.02f, (x, y) =>
    {
        float along = Pattern.Streaks(x, y, 70, 161), across = Pattern.Streaks(y, x, 60, 162), slanted = Pattern.Streaks((x + y) % 1f, (x + 1f - y) % 1f, 50, 163);
        var high = Math.Max(along, Math.Max(across * 0.94f, slanted * 0.9f));
        var patch = Pattern.Cloud(x, y, 4, 3, 164);
        var tone = Color.Lerp(Color.Hex("#6e4f22"), Color.Hex("#e8ca86"), Maths.SmoothStep(0f, 1f, (high - 0.4f) * 2.4f));
        return Color.Lerp(tone, Color.Hex("#b5853c"), 0.35f * patch).WithAlpha(high);
    }, loose: true);

    /// <summary>Small leaves in four layers, dark between them; here and there one has turned.</summary>
    public static Texture Leaves() => Texture.PaintSurface("Leaves", Size * 2, 0.012f, (x, y) =>
    {
        // Deep between the leaves it is dark; each layer above is lighter and hides part of the one below.
        var (high, color) = (0.05f, Color.Hex("#151a0f"));
        for (var layer = 0; layer < 4; layer++)
        {
            var leaf = Pattern.Leaves(x, y, 40 + layer * 5, 151 + layer * 5);
            if (leaf.Inside <= 0f || (layer == 3 && leaf.Chance < 0.45f)) continue;
            var fresh = Color.Lerp(Color.Hex("#3c4c24"), Color.Hex("#7c8a45"), leaf.Chance * 0.5f + layer * 0.16f);
            if (leaf.Chance > 0.965f) fresh = Color.Hex("#8a6b38");
            var rib = leaf.Inside > 0.86f ? 1.14f : 1f;
            color = fresh.Times((0.48f + 0.17f * layer + 0.10f * leaf.Along + 0.10f * Math.Min(1f, leaf.Inside * 3f)) * rib);
            high = 0.15f + 0.2f * layer + 0.12f * leaf.Inside;
        }

        return color.WithAlpha(high);
    }, loose: true);

    public static Texture Snow() => Texture.PaintSurface("Snow", Size * 2, 0.02f, (x, y) =>
    {
        // Wind has blown it into low ridges, steep on one side, and frozen their crust.
        float bend = (Pattern.Cloud(x, y, 3, 4, 111) - 0.5f) * 0.5f, ridge = ((y + bend) * 9f + 4f) % 1f;
        ridge = (ridge < 0.72f ? ridge / 0.72f : (1f - ridge) / 0.28f) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 5, 3, 113) - 0.38f) * 4f);
        float drift = Pattern.Cloud(x, y, 4, 4, 114), crust = Pattern.Cloud(x, y, 70, 3, 112);
        // Crumbs that have frozen to it.
        var crumb = Pattern.Spots(x, y, 110, 115);
        var lump = crumb.Chance > 0.6f ? Maths.SmoothStep(0f, 1f, (0.1f + 0.7f * (crumb.Chance - 0.6f) - crumb.Distance) / 0.14f) : 0f;
        return Grey(0.91f + 0.06f * (drift - 0.5f) + 0.06f * (ridge - 0.3f) + 0.12f * (crust - 0.5f) + 0.05f * lump, -0.008f, drift * 0.42f + ridge * 0.32f + crust * 0.16f + 0.1f * lump);
    }, loose: true);

    /// <summary>Bathroom, metro, kitchen.</summary>
    public static Texture Tiles() => Texture.PaintSurface("Tiles", Size, 0.004f, (x, y) =>
    {
        var tile = Pattern.Rows(x, y, 8, 8, 0f, 121);
        var joint = 1f - Maths.SmoothStep(0f, 1f, (tile.Edge - 0.02f) / 0.035f);
        var dirt = Pattern.Cloud(x, y, 4, 4, 122);
        return Grey((0.88f + 0.05f * (tile.Chance - 0.5f) + 0.14f * (dirt - 0.5f)) * (1f - 0.4f * joint), 0f, 0.85f - 0.8f * joint);
    });

    /// <summary>Woven cloth.</summary>
    public static Texture Cloth() => Texture.PaintSurface("Cloth", 256, 0.0015f, (x, y) =>
    {
        var over = Pattern.Waves(x, 48) * Pattern.Waves(y + 0.5f / 48f, 48) + (1f - Pattern.Waves(x, 48)) * (1f - Pattern.Waves(y + 0.5f / 48f, 48));
        var fold = Pattern.Cloud(x, y, 4, 4, 131);
        return Grey(0.80f + 0.14f * (over - 0.5f) + 0.16f * (fold - 0.5f), 0f, over * 0.6f + fold * 0.4f);
    });

    /// <summary>A woven sack: x runs along it, y around it from the middle of one side. Its ends are sewn up, and both sides say what is in it.</summary>
    public static Texture Sack() => Sewn("Sack", "SALT");

    public static Texture Sandbag() => Sewn("Sandbag", "");

    private static Texture Sewn(string name, string print)
    {
        const float Long = 0.8f, Around = 1.7f, Letters = 0.105f;
        var mark = print.Length > 0 ? Lettering.Ink(print) : static _ => 1f;
        return Texture.PaintSurface(name, Size, 0.008f, (x, y) =>
        {
            var fromEnd = Math.Min(x, 1f - x) * Long;
            var weave = Pattern.Waves(x, 90) * Pattern.Waves(y, 128) + (1f - Pattern.Waves(x, 90)) * (1f - Pattern.Waves(y, 128));
            var fold = Pattern.Cloud(x, y, 4, 4, 141);
            // Gathered cloth runs out from the seams.
            var crease = Pattern.Streaks(y, x, 16, 142) * (1f - Maths.SmoothStep(0f, 1f, (fromEnd - 0.02f) / 0.2f));
            var thread = MathF.Abs(fromEnd - 0.034f) < 0.004f && y * 70f % 1f < 0.62f;
            var hem = fromEnd < 0.05f && fromEnd > 0.044f;
            var stripe = fromEnd is (> 0.12f and < 0.15f) or (> 0.16f and < 0.168f);
            // Seen from its own side, the word stands upright on both.
            var side = MathF.Abs(y - 0.5f) < 0.25f ? new Vector2(x - 0.5f, (0.5f - y) * Around / Long) : new Vector2(0.5f - x, (y > 0.5f ? y - 1f : y) * Around / Long);
            side *= Long / Letters;
            var word = MathF.Abs(side.Y) < 0.6f && MathF.Abs(side.X) < 2.6f ? 1f - Maths.SmoothStep(0f, 1f, mark(side) / 0.03f) : 0f;
            var ink = Math.Max(word, stripe && print.Length > 0 ? 1f : 0f) * Maths.Clamp01(1.5f - Pattern.Cloud(x, y, 20, 3, 143));
            var light = 0.83f + 0.12f * (weave - 0.5f) + 0.3f * (fold - 0.5f) - 0.3f * crease - (hem ? 0.18f : 0f);
            var cloth = thread ? new Color(0.3f, 0.24f, 0.2f) : Color.Lerp(new Color(light, light * 0.955f, light * 0.86f), new Color(0.16f, 0.33f, 0.38f), ink * 0.85f);
            return cloth.WithAlpha(Maths.Clamp01(0.35f + 0.12f * weave + 0.7f * (fold - 0.5f) + 0.4f * crease + (thread ? 0.15f : 0f)));
        });
    }

    /// <summary>Four cracks in squares that fade out towards their rims, for <see cref="MapKit.Cracks"/>.</summary>
    public static Texture Cracks() => Texture.Paint(Size, Size, static (x, y) =>
    {
        float u = x * 2f % 1f, v = y * 2f % 1f;
        var seed = 181 + (int)(x * 2f) + (int)(y * 2f) * 2;
        var wide = 0.006f + 0.016f * Pattern.Cloud(u, v, 4, 2, seed + 9);
        var fade = Maths.Clamp01((0.48f - new Vector2(u - 0.5f, (v - 0.5f) * 1.5f).Length()) * 5f);
        return Color.Black.WithAlpha(Pattern.Cracks(u, v, 2, wide, seed) * fade * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(u, v, 3, 2, seed + 5) - 0.36f) * 6f));
    }, "Cracks");

    /// <summary>Short straight lines, most of them where things knock against a surface.</summary>
    private static float Scratches(float x, float y, int seed)
    {
        float lean = Pattern.Streaks((x + y * 2f) % 1f, y, 110, seed), cross = Pattern.Streaks((x + 3f - y * 3f) % 1f, y, 90, seed + 1);
        return Maths.SmoothStep(0f, 1f, (Math.Max(lean, cross) - 0.8f) * 14f) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 5, 3, seed + 2) - 0.52f) * 9f);
    }

    /// <param name="warmth">Above 0 leans to yellow, below to blue.</param>
    private static Color Grey(float light, float warmth, float height) => new(light + warmth, light, light - warmth, Maths.Clamp01(height));
}

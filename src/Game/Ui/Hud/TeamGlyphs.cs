namespace Quellor;

/// <summary>The shapes of <see cref="TeamMarker"/>, white with a dark rim. Places run from -1 to 1, to the right and up.</summary>
internal static class TeamGlyphs
{
    private const int Side = 64;

    /// <summary>Texels of the rim, and how dark it is.</summary>
    private const int Rim = 2;

    private const float RimAlpha = 0.7f;

    /// <summary>How fast an edge fades, per unit.</summary>
    private const float Sharp = 30f;

    private static readonly Dictionary<string, Sprite> Made = [];

    public static Sprite Make(string name, Func<float, float, float> shape) => Made.TryGetValue(name, out var known) && known.Exists() ? known : Made[name] = Paint(name, shape);

    private static Sprite Paint(string name, Func<float, float, float> shape)
    {
        var filled = new float[Side, Side];
        for (var row = 0; row < Side; row++)
            for (var column = 0; column < Side; column++) filled[column, row] = shape((column + 0.5f) * 2f / Side - 1f, (row + 0.5f) * 2f / Side - 1f);
        return Sprite.Paint(Side, Side, (x, y) =>
        {
            var (column, row) = (Math.Clamp((int)(x * Side), 0, Side - 1), Math.Clamp((int)(y * Side), 0, Side - 1));
            var most = 0f;
            for (var i = Math.Max(0, row - Rim); i <= Math.Min(Side - 1, row + Rim); i++)
                for (var j = Math.Max(0, column - Rim); j <= Math.Min(Side - 1, column + Rim); j++) most = Math.Max(most, filled[j, i]);
            var own = filled[column, row];
            return new Color(own, own, own, Math.Max(own, RimAlpha * most));
        }, default, name);
    }

    public static float Cross(float x, float y) => (MathF.Abs(y) < 0.75f && MathF.Abs(x) < 0.2f) || (MathF.Abs(y) < 0.2f && MathF.Abs(x) < 0.75f) ? 1f : 0f;

    /// <summary>A V below a star.</summary>
    public static float Chevron(float x, float y)
    {
        var band = MathF.Abs(x) < 0.8f ? 1f - MathF.Abs(y - (0.75f * MathF.Abs(x) - 0.73f)) / 0.14f : 0f;
        return Math.Max(Maths.Clamp01(3f * band), Maths.Clamp01(Sharp * Star(x, y - 0.38f, 0.5f)));
    }

    /// <summary>The outline of a shield around a star.</summary>
    public static float Shield(float x, float y)
    {
        const float inner = 0.8f;
        var ring = Maths.Clamp01(Sharp * InShield(x, y)) * (1f - Maths.Clamp01(Sharp * inner * InShield(x / inner, y / inner)));
        return Math.Max(ring, Maths.Clamp01(Sharp * Star(x, y - 0.1f, 0.42f)));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Made.Clear();

    /// <summary>How far a place lies within a shield: flat on top, pointed below.</summary>
    private static float InShield(float x, float y) =>
        y is < -0.95f or > 0.75f ? -1f : (y > -0.1f ? 0.72f : 0.72f * MathF.Sqrt(Math.Max(0f, (y + 0.95f) / 0.85f))) - MathF.Abs(x);

    /// <summary>How far a place lies within a star of five points, one of them up.</summary>
    private static float Star(float x, float y, float radius)
    {
        const float half = MathF.PI / 5f;
        var angle = (MathF.Atan2(x, y) + half + MathF.Tau) % (2f * half);
        return radius * (1f - 0.58f * MathF.Abs(angle - half) / half) - MathF.Sqrt(x * x + y * y);
    }
}

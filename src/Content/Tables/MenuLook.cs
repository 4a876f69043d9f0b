namespace Quellor.Content;

/// <summary>The theme of all screens: dark steel, warm amber, condensed titles, and the emblem.</summary>
public static class MenuLook
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Assets.Define("UiTheme", () => new MenuTheme { emblem = Emblem(256) });

    /// <summary>A shield with three chevrons that stand on one another like a wall.</summary>
    /// <param name="size">Pixels on each side.</param>
    public static Sprite Emblem(int size) => Sprite.Paint(size, size, (x, y) =>
    {
        float side = MathF.Abs(x - 0.5f), up = y;
        var shield = Shield(side, up, 0f, size);
        var rim = shield * (1f - Shield(side, up, 0.035f, size));
        var chevrons = 0f;
        for (var i = 0; i < 3; i++)
        {
            var apex = 0.74f - i * 0.16f;
            chevrons = Math.Max(chevrons, Sharp(0.042f - MathF.Abs(up + side * 0.75f - apex), size));
        }

        chevrons *= Shield(side, up, 0.075f, size);
        var ink = Math.Max(rim, chevrons);
        var color = Color.Lerp(new Color(0.08f, 0.085f, 0.095f), Color.Lerp(new Color(0.85f, 0.5f, 0.12f), new Color(1f, 0.8f, 0.4f), y), ink);
        return color.WithAlpha(shield * Maths.Lerp(0.82f, 1f, ink));
    }, name: "Emblem");

    private static float Shield(float side, float up, float inset, int size)
    {
        var width = 0.42f * MathF.Min(1f, MathF.Pow(Maths.Clamp01((up - 0.04f) / 0.5f), 0.62f));
        return Sharp(Math.Min(width - side - inset, Math.Min(0.95f - side * 0.12f - up - inset, up - 0.05f - inset * 1.4f)), size);
    }

    /// <summary>1 where positive, with an edge of one pixel.</summary>
    private static float Sharp(float distance, int size) => Maths.Clamp01(distance * size + 0.5f);
}

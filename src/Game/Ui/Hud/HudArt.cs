/*
 * Works out sprites from formulas instead of loading pictures. The soft shapes multiply a fade
 * across by a fade upwards and hand that to UiKit.Paint. The two plates go through Plate, which
 * looks in Made first and calls PaintPlate only when nothing usable is there.
 */
namespace Quellor;

/// <summary>The display's soft shapes, painted once when they are first wanted.</summary>
public static partial class HudArt
{
    private static readonly Dictionary<string, Sprite> Made = [];

    /// <summary>White, fading out to the right.</summary>
    public static Sprite FadeRight => UiKit.Paint("HudFadeRight", 128, 32, static (x, y) =>
        (1f - Maths.Rise(0.3f, 1f, x)) * (1f - Maths.Rise(0.84f, 1f, Math.Abs(2f * y - 1f))));

    /// <summary>The same to the left.</summary>
    public static Sprite FadeLeft => UiKit.Paint("HudFadeLeft", 128, 32, static (x, y) =>
        Maths.Rise(0f, 0.7f, x) * (1f - Maths.Rise(0.84f, 1f, Math.Abs(2f * y - 1f))));

    /// <summary>Soft on all four sides.</summary>
    public static Sprite CentreBand => UiKit.Paint("HudCentreBand", 128, 16, static (x, y) =>
        (1f - Maths.Rise(0.45f, 1f, Math.Abs(2f * x - 1f))) * (1f - Maths.Rise(0.55f, 1f, Math.Abs(2f * y - 1f))));

    /// <summary>Darkness without an edge, for letters on a bright sky.</summary>
    public static Sprite Shade => UiKit.Paint("HudShade", 64, 32, static (x, y) =>
        (1f - Maths.Rise(0.3f, 1f, Math.Abs(2f * x - 1f))) * (1f - Maths.Rise(0.1f, 1f, Math.Abs(2f * y - 1f))));

    /// <summary>
    /// One pixel high, so only x counts; the swapped bounds of the second factor make it fall from
    /// 0.92 to 1.
    /// </summary>
    public static Sprite Rule => UiKit.Paint("HudRule", 128, 1, static (x, _) => Maths.Rise(0f, 0.08f, x) * Maths.Rise(1f, 0.92f, x));

    /// <summary>A dark plate with a light rim.</summary>
    public static Sprite KeyPlate => Plate("HudKeyPlate", 32, 7f, 1.1f, new Vector4(10f));

    public static Sprite KeyRound => Plate("HudKeyRound", 64, 31f, 1.75f, default);

    /// <summary>
    /// The name alone is the key, so plates that differ in any other argument need different names.
    /// A sprite that no longer exists is painted again and replaces its entry.
    /// </summary>
    private static Sprite Plate(string name, int side, float radius, float rimWidth, Vector4 border) =>
        Made.TryGetValue(name, out var known) && known.Exists() ? known : Made[name] = PaintPlate(name, side, radius, rimWidth, border);

    private static Sprite PaintPlate(string name, int side, float radius, float rimWidth, Vector4 border)
    {
        return Sprite.Paint(side, side, (x, y) =>
        {
            var half = new Vector2(side * 0.5f);
            // The extra half pixel keeps the outline inside the picture, leaving room for its soft
            // edge: with side 32 it runs 15.5 from the centre, not 16.
            var reach = Vector2.Abs(new Vector2(x, y) * side - half) - (half - new Vector2(radius + 0.5f));
            // Signed distance to the rounded outline in pixels, negative inside.
            var distance = Math.Min(Math.Max(reach.X, reach.Y), 0f) + Vector2.Max(reach, Vector2.Zero).Length() - radius;
            // The rim reaches inwards from the outline by twice rimWidth, so 1.1 gives about 2.2
            // pixels.
            var rim = Maths.Clamp01(0.5f - (Math.Abs(distance + rimWidth) - rimWidth));
            return new Color(0.03f + 0.9f * rim, 0.035f + 0.885f * rim, 0.04f + 0.84f * rim, Maths.Clamp01(0.5f - distance) * (0.78f + 0.17f * rim));
        }, border, name);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Made.Clear();
}

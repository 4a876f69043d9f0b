namespace Quellor;

/// <summary>The four buttons under a pad's right thumb, as they look on the pad in hand: letters or signs in its maker's colours.</summary>
public static class PadGlyph
{
    private const float Side = 64f, Stroke = 8f;

    private static readonly Dictionary<string, Color> Signs = new()
    {
        ["CROSS"] = Color.Hex("#8fb6f0"), ["CIRCLE"] = Color.Hex("#ff8078"), ["SQUARE"] = Color.Hex("#f09ad0"), ["TRIANGLE"] = Color.Hex("#68dcb4"),
    };

    private static readonly Dictionary<string, Color> Letters = new() { ["A"] = Color.Hex("#8ed45c"), ["B"] = Color.Hex("#ff8070"), ["X"] = Color.Hex("#78b4ff"), ["Y"] = Color.Hex("#ffcf4a") };

    /// <summary>Whether a button is one of the four, by the name that its pad gives it.</summary>
    public static bool IsFace(string key) => Letters.ContainsKey(key) || Signs.ContainsKey(key);

    public static Color Ink(string key) => Signs.TryGetValue(key, out var sign) ? sign : ControllerSettings.Family == PadFamily.Xbox && Letters.TryGetValue(key, out var letter) ? letter : UiKit.Ink;

    /// <summary>The sign on a button; null for one that has a letter.</summary>
    public static Sprite? Shape(string key) => key switch
    {
        "CROSS"    => UiKit.Paint("PadCross", 64, 64, static (x, y) => Line(MathF.Min(ToSegment(x, y, 0.27f, 0.27f, 0.73f, 0.73f), ToSegment(x, y, 0.27f, 0.73f, 0.73f, 0.27f)))),
        "CIRCLE"   => UiKit.Paint("PadCircle", 64, 64, static (x, y) => Line(MathF.Abs(Vector2.Distance(new(x, y), new(0.5f)) - 0.235f))),
        "SQUARE"   => UiKit.Paint("PadSquare", 64, 64, static (x, y) => Line(MathF.Abs(Math.Max(MathF.Abs(x - 0.5f), MathF.Abs(y - 0.5f)) - 0.205f))),
        "TRIANGLE" => UiKit.Paint("PadTriangle", 64, 64, static (x, y) => Line(MathF.Min(ToSegment(x, y, 0.5f, 0.76f, 0.26f, 0.36f), MathF.Min(ToSegment(x, y, 0.5f, 0.76f, 0.74f, 0.36f), ToSegment(x, y, 0.26f, 0.36f, 0.74f, 0.36f))))),
        _ => null,
    };

    private static float Line(float distance) => Maths.Clamp01(Stroke * 0.5f - distance * Side + 0.5f);

    private static float ToSegment(float x, float y, float fromX, float fromY, float toX, float toY)
    {
        var (from, way) = (new Vector2(fromX, fromY), new Vector2(toX - fromX, toY - fromY));
        return Vector2.Distance(new(x, y), from + way * Maths.Clamp01(Vector2.Dot(new Vector2(x, y) - from, way) / way.LengthSquared()));
    }
}

/*
 * Turns the player's changes into one line of text and back, with id, x, y, scale and alpha for
 * each button. Both ways use the invariant culture, so a comma only ever parts two numbers.
 */
using System.Globalization;
using System.Text;

namespace Quellor;

// What the player has changed, as it is kept: "Jump:412.3,300,1.2,0.35;Fire:235,250,1,0.42".
public static partial class TouchHudLayout
{
    /// <summary>Whatever can't be read, or is no place at all, is left out.</summary>
    public static Dictionary<string, HudButtonOverride> ParseOverrides(string? text)
    {
        var found = new Dictionary<string, HudButtonOverride>();
        var numbers = new float[4];
        foreach (var piece in (text ?? "").Split(';'))
        {
            var colon = piece.IndexOf(':', StringComparison.Ordinal);
            // Below 1 means no colon or an empty id, so null or empty text ends here too.
            if (colon < 1) continue;
            var parts = piece[(colon + 1)..].Split(',');
            var good = parts.Length == numbers.Length;
            // Stops at the first bad number; the shared array is read only if all four were filled
            // from this piece.
            for (var i = 0; good && i < numbers.Length; i++)
                good = float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]) && float.IsFinite(numbers[i]);
            // A repeated id replaces the earlier one, and a scale of 9 becomes 1.5.
            if (good) found[piece[..colon]] = new(numbers[0], numbers[1], Math.Clamp(numbers[2], MinScale, MaxScale), Math.Clamp(numbers[3], MinAlpha, MaxAlpha));
        }

        return found;
    }

    public static string SerializeOverrides(IReadOnlyDictionary<string, HudButtonOverride> overrides)
    {
        var text = new StringBuilder();
        foreach (var (id, its) in overrides)
            text.Append(text.Length > 0 ? ";" : "").Append(CultureInfo.InvariantCulture, $"{id}:{its.x:0.#},{its.y:0.#},{its.scale:0.##},{its.alpha:0.##}");
        return text.ToString();
    }
}

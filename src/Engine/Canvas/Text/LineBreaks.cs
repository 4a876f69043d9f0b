namespace Quellor.Engine;

/// <summary>Where lines may end: after spaces and hyphens, and between the signs of Chinese and Japanese, except next to some marks. Words in katakana stay whole.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = "、。，．：；？！」』）】〉》〕］｝’”…‥ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％";
    private const string NeverLast = "「『（【〈《〔［｛‘“";

    public static bool IsSpace(char character) => character is ' ' or '\t' or '\u3000';

    public static GlyphRole RoleOf(char character, char next)
    {
        if (IsSpace(character)) return GlyphRole.Space | GlyphRole.BreakAfter;
        if (character is '-' or '–' or '—' or '/' or '·' or '\u200B') return char.IsLetterOrDigit(next) ? GlyphRole.BreakAfter : GlyphRole.None;
        if (!IsIdeograph(character) && !IsIdeograph(next)) return GlyphRole.None;
        if (IsKatakana(character) && IsKatakana(next)) return GlyphRole.None;
        return NeverLast.Contains(character) || NeverFirst.Contains(next) || IsSpace(next) ? GlyphRole.None : GlyphRole.BreakAfter;
    }

    /// <summary>Without the dot that stands between two words.</summary>
    private static bool IsKatakana(char character) => character is >= 'ァ' and <= 'ヺ' or 'ー';

    private static bool IsIdeograph(char character) => character is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF';
}

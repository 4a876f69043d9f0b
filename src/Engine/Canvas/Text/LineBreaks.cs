namespace Quellor.Engine;

/// <summary>Where lines may end: after spaces and hyphens, and between the signs of Chinese and Japanese, except next to some marks. A number stays with its minus and its unit, a word in katakana in one piece, and no line of Russian ends in a word of one letter.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = "、。，．：；？！」』）】〉》〕］｝’”…‥ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％";
    private const string NeverLast = "「『（【〈《〔［｛‘“";

    /// <summary>Russian words of one letter. They are read together with the next one.</summary>
    private const string OneLetter = "авикосуяАВИКОСУЯ";

    public static bool IsSpace(char character) => character is ' ' or '\t' or '\u3000';

    public static GlyphRole RoleOf(string text, int at)
    {
        var (character, next) = (text[at], at + 1 < text.Length ? text[at + 1] : ' ');
        if (IsSpace(character)) return IsBeforeUnit(text, at) || IsBehindOneLetter(text, at) ? GlyphRole.Space : GlyphRole.Space | GlyphRole.BreakAfter;
        if (character == '-' && char.IsAsciiDigit(next)) return GlyphRole.None;
        if (character is '-' or '–' or '—' or '/' or '·' or '\u200B') return char.IsLetterOrDigit(next) ? GlyphRole.BreakAfter : GlyphRole.None;
        if (!IsIdeograph(character) && !IsIdeograph(next)) return GlyphRole.None;
        if (IsKatakana(character) && IsKatakana(next)) return GlyphRole.None;
        return NeverLast.Contains(character) || NeverFirst.Contains(next) || IsSpace(next) ? GlyphRole.None : GlyphRole.BreakAfter;
    }

    /// <summary>Without the dot that stands between two words.</summary>
    private static bool IsKatakana(char character) => character is >= 'ァ' and <= 'ヺ' or 'ー';

    /// <summary>"45 m", "5 s", "10 XP": whatever follows a number and has no more than two letters. Where that is a word, nobody misses it at the end of a line.</summary>
    private static bool IsBeforeUnit(string text, int space)
    {
        if (space == 0 || !char.IsAsciiDigit(text[space - 1])) return false;
        var end = space + 1;
        while (end < text.Length && (char.IsLetter(text[end]) || text[end] == '%') && !IsIdeograph(text[end])) end++;
        return end - space is 2 or 3;
    }

    /// <summary>"в доме", "и я". Behind a number, "с" is a unit.</summary>
    private static bool IsBehindOneLetter(string text, int space)
    {
        if (space == 0 || !OneLetter.Contains(text[space - 1])) return false;
        return space == 1 || (!char.IsLetterOrDigit(text[space - 2]) && (text[space - 1] is not ('с' or 'С') || !IsBeforeUnit(text, space - 2)));
    }

    private static bool IsIdeograph(char character) => character is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF';
}

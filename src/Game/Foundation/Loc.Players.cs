namespace Quellor;

/// <summary>What a player calls himself may be a word of the game, such as MEDIC, and stands inside of texts. No language changes it.</summary>
public static partial class Loc
{
    /// <summary>Around a name, and in its place while the rest is translated. Nobody can type them.</summary>
    private const char NameBegins = '\uE000', NameEnds = '\uE001', NamePlace = '\uE002';

    /// <summary>For one name in a text that is going to be translated.</summary>
    public static string AsTyped(string name) => $"{NameBegins}{name}{NameEnds}";

    /// <summary>The English text as it would be read.</summary>
    internal static string Plain(string en) => en.Contains(NameBegins) ? string.Concat(en.Split(NameBegins, NameEnds)) : en;

    private static string AroundName(string en)
    {
        int from = en.IndexOf(NameBegins), to = en.IndexOf(NameEnds);
        return to < from ? en.Replace(NameBegins, ' ') : T($"{en[..from]}{NamePlace}{en[(to + 1)..].Replace(NameBegins, ' ')}").Replace(NamePlace.ToString(), en[(from + 1)..to], StringComparison.Ordinal);
    }
}

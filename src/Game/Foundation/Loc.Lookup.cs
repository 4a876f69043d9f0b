using System.Text.RegularExpressions;

namespace Quellor;

/// <summary>
/// Texts are often put together while the game runs, with numbers, names, tags and separators. What has no entry of its own is taken
/// apart, one way after another, until its parts have one.
/// </summary>
public static partial class Loc
{
    private const int DeepestSplit = 2;

    private static int _depth;
    private static int _slotDepth;

    private static string? Lookup(string en)
    {
        if (Exact.TryGetValue(en, out var exact)) return exact;
        if (IsAllCaps(en) && UpperKeys.TryGetValue(en, out var upper)) return Upper(upper);
        var trimmed = en.Trim();
        if (trimmed.Length < en.Length && Exact.TryGetValue(trimmed, out exact)) return en.Replace(trimmed, exact, StringComparison.Ordinal);
        if (en is ['[', .. var key, ']'] && !key.Contains('[')) return $"[{Key(key)}]";
        return ByLines(en)
            ?? BySpeaker(en)
            ?? ByCounts(en)
            ?? (_slotDepth == 0 ? ByPatterns(SlotPatterns, en) : null)
            ?? ByRichTextRuns(en)
            ?? BySpacedLetters(en)
            ?? BySeparators(en)
            ?? ByUnit(en)
            ?? ByNumberAffix(en)
            ?? (_slotDepth > 0 || en.StartsWith("QUELLOR", StringComparison.Ordinal) ? null : ByPatterns(Patterns, en))
            ?? ByColonLabel(en);
    }

    private static string? ByLines(string en) => en.Contains('\n', StringComparison.Ordinal) ? ByPatterns(LinePatterns, en) ?? ByPieces(en.Split('\n'), 1, "\n") : null;

    /// <summary>Who speaks stays in front, wherever a language puts the first name of the sentence.</summary>
    private static string? BySpeaker(string en) => Deeper(en, static text =>
    {
        if (Speaker().Match(text) is not { Success: true } said || Lookup(said.Groups["words"].Value) is not { } words) return null;
        var who = said.Groups["who"].Value;
        return said.Groups["tag"].Value + (Exact.GetValueOrDefault($"{who}:") ?? (Lookup(who) ?? who) + Colon.TrimEnd(' ')) + said.Groups["gap"].Value + words;
    });

    /// <summary>A sentence that differs from its entry in nothing but numbers and times isn't taken apart.</summary>
    private static string? ByCounts(string en) => en.AsSpan().ContainsAnyInRange('0', '9') ? ByPatterns(Patterns, en, onlyNumbers: true) : null;

    private static string? ByPatterns(List<Template> list, string en, bool onlyNumbers = false)
    {
        foreach (var template in list)
        {
            if (!en.StartsWith(template.Start, StringComparison.Ordinal) || !en.EndsWith(template.End, StringComparison.Ordinal)) continue;
            var match = template.Matches.Match(en);
            if (!match.Success || (onlyNumbers && match.Groups.Values.Any(static group => group.Name[0] == 'p' && HasLetter(group.Value) && !LengthOfTime().IsMatch(group.Value)))) continue;
            var result = ChooseForms(template.Translation, match);
            foreach (Group group in match.Groups)
                if (group.Name[0] == 'p' && group.Success)
                    result = result.Replace($"{{{group.Name[1..]}!}}", group.Value, StringComparison.Ordinal).Replace($"{{{group.Name[1..]}}}", Slot(group.Value), StringComparison.Ordinal);
            return result;
        }

        return null;
    }

    /// <summary>What stands in a template's place: a name, a number, or words to translate.</summary>
    private static string Slot(string value)
    {
        if (Exact.TryGetValue(value, out var exact)) return exact;
        if (OfHeading(value) is { } name) return name;
        if (_slotDepth > 0 || !HasLetter(value)) return Numbered(value);
        _slotDepth++;
        try
        {
            return Lookup(value) ?? Numbered(value);
        }
        finally
        {
            _slotDepth--;
        }
    }

    /// <summary>A name that only headings have so far.</summary>
    private static string? OfHeading(string name) => Exact.TryGetValue(name.ToUpperInvariant(), out var heading) ? SmallLetters(heading) : null;

    /// <summary>A heading as it stands in a sentence. Where that can't be told from the capitals, the table has an entry of its own.</summary>
    private static string SmallLetters(string heading) => heading[..1] + (Lang == "tr" ? heading[1..].Replace('I', 'ı').Replace('İ', 'i') : heading[1..]).ToLowerInvariant();

    private static string? ByRichTextRuns(string en) =>
        en.Contains('<', StringComparison.Ordinal) ? Deeper(en, static text => RichTag().Split(text) is { Length: >= 3 } pieces ? ByPieces(pieces, 2, "") : null) : null;

    /// <summary>Commas come last: what stands between two dots may have one.</summary>
    private static string? BySeparators(string en) =>
        Deeper(en, static text => Separator().Split(text) is { Length: >= 3 } pieces ? ByPieces(pieces, 2, "") : null)
        ?? Deeper(en, static text => Comma().Split(text) is { Length: >= 3 } pieces ? ByPieces(pieces, 2, "")?.Replace(", ", Between, StringComparison.Ordinal) : null);

    /// <summary>Translates every piece that can be; null when none can.</summary>
    /// <param name="step">2 where every second piece only separates.</param>
    private static string? ByPieces(string[] pieces, int step, string glue)
    {
        var found = false;
        for (var i = 0; i < pieces.Length; i += step)
        {
            var words = pieces[i].Trim();
            var translation = HasLetter(words) ? Lookup(words) ?? OfHeading(words) : null;
            found |= translation is not null;
            pieces[i] = translation is null ? Numbered(pieces[i]) : pieces[i].Replace(words, translation, StringComparison.Ordinal);
        }

        return found ? string.Join(glue, pieces) : null;
    }

    /// <summary>Titles such as W A V E  C L E A R.</summary>
    private static string? BySpacedLetters(string en)
    {
        if (en.Length <= 2 || !SpacedLetters().IsMatch(en)) return null;
        var plain = string.Join(' ', WideGap().Split(en).Select(word => word.Replace(" ", "", StringComparison.Ordinal)));
        if (plain.Length <= 1) return null;
        if (!Exact.TryGetValue(plain, out var translation))
        {
            if (!IsAllCaps(plain) || !UpperKeys.TryGetValue(plain, out translation)) return null;
            translation = Upper(translation);
        }

        return IsCjk ? translation : Spread(translation);
    }

    /// <summary>A blank between letters; a blank of the text becomes wide.</summary>
    private static string Spread(string text) => string.Join(' ', text.Select(letter => letter == ' ' ? "  " : letter.ToString()));

    private static string? ByNumberAffix(string en) => Deeper(en, static text =>
        (EndsInGun(text) ? null : Affix(TrailingNumber().Match(text), words: 1)) ?? Affix(LeadingNumber().Match(text), words: 2)
        ?? Affix(RomanStep().Match(text), words: 1) ?? Affix(LeadingCount().Match(text), words: 2));

    /// <summary>Some guns have a number in their name, and it must stay there.</summary>
    private static bool EndsInGun(string text)
    {
        if (!char.IsAsciiDigit(text[^1]) || GameAssets.I is not { } assets) return false;
        foreach (var gun in assets.weapons)
            if (text.Length > gun.displayName.Length && text.EndsWith(gun.displayName, StringComparison.OrdinalIgnoreCase)) return true;
        return false;
    }

    private static string? Affix(Match match, int words)
    {
        if (!match.Success || Lookup(match.Groups[words].Value) is not { } translation) return null;
        return words == 1 ? translation + Numbered(match.Groups[2].Value) : Numbered(match.Groups[1].Value) + translation;
    }

    /// <summary>How far something is, or for how long, alone or behind its name.</summary>
    private static string? ByUnit(string en)
    {
        if (Measure().Match(en) is not { Success: true } match || !Exact.TryGetValue(match.Groups[4].Value + "|UNIT", out var unit)) return null;
        var name = match.Groups[1].Value;
        return (name.Length == 0 ? "" : Lookup(name) ?? Numbered(name)) + $"{match.Groups[2].Value}{Numbered(match.Groups[3].Value)}{(IsCjk ? "" : " ")}{unit}";
    }

    /// <summary>A label with its value: "Ammo: 30".</summary>
    private static string? ByColonLabel(string en) => Deeper(en, static text =>
    {
        var match = ColonLabel().Match(text);
        if (!match.Success) return null;
        var (label, value) = (match.Groups[1].Value, match.Groups[3].Value);
        var told = Lookup(label) is { } whole ? whole + match.Groups[2].Value : Lookup(label[..^1]) is { } word ? word + Colon : null;
        return told is null ? null : told + (Lookup(value) ?? Numbered(value));
    });

    /// <summary>What stands between the things of a list.</summary>
    private static string Between => Lang is "zh" or "ja" ? "、" : ", ";

    /// <summary>With the blanks that belong to it.</summary>
    private static string Colon => Lang switch { "fr" => "\u00A0: ", "zh" or "ja" => "：", _ => ": " };

    private static string? Deeper(string en, Func<string, string?> split)
    {
        if (_depth > DeepestSplit) return null;
        _depth++;
        try
        {
            return split(en);
        }
        finally
        {
            _depth--;
        }
    }

    private static bool HasLetter(string text)
    {
        foreach (var character in text)
            if (char.IsLetter(character)) return true;
        return false;
    }

    private static bool IsAllCaps(string text)
    {
        var any = false;
        foreach (var character in text)
        {
            if (char.IsLower(character)) return false;
            any |= char.IsUpper(character);
        }

        return any;
    }

    [GeneratedRegex(@"((?:^|\s+)[·|•/»](?:\s+|$)|\s{5,})", RegexOptions.CultureInvariant)]
    private static partial Regex Separator();

    [GeneratedRegex(@"(,\s+)", RegexOptions.CultureInvariant)]
    private static partial Regex Comma();

    [GeneratedRegex("(<[^<>]{1,40}>)", RegexOptions.CultureInvariant)]
    private static partial Regex RichTag();

    [GeneratedRegex(@"^\S( \S)+((  |   )\S( \S)*)*$", RegexOptions.CultureInvariant)]
    private static partial Regex SpacedLetters();

    [GeneratedRegex(@"^(?<tag><color=[^<>]+>)(?<who>[^<>]+):(?<gap></color>\s+)(?<words>\S.*)$", RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex Speaker();

    [GeneratedRegex(" {2,}", RegexOptions.CultureInvariant)]
    private static partial Regex WideGap();

    [GeneratedRegex(@"^(.*?[^\d\s.,:/%+x$-])(\s+[-+]?\$?[\d][\d.,:/%x]*%?)$", RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex TrailingNumber();

    [GeneratedRegex(@"^([-+]?\$?[\d][\d.,:/%]*%?\s+)(\D.*)$", RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex LeadingNumber();

    /// <summary>"Mk II" is one name, wherever a sentence has it.</summary>
    [GeneratedRegex(@"^(.*[A-Za-z].*?)(?<!\bM[Kk])(\s+(?:I|II|III|IV|V))$", RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex RomanStep();

    [GeneratedRegex(@"^(\s*\d+\s{2,})(\S.*)$", RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex LeadingCount();

    [GeneratedRegex(@"^(.*?)(\s*)(\d+(?:\.\d+)?) ?(ms|[ms])$", RegexOptions.CultureInvariant)]
    private static partial Regex Measure();

    /// <summary>27 MIN, 1 H 5 MIN, 2 D 3 H.</summary>
    [GeneratedRegex(@"^\d+ (?:D|H|MIN)(?: \d+ (?:H|MIN))?$", RegexOptions.CultureInvariant)]
    private static partial Regex LengthOfTime();

    [GeneratedRegex(@"^([^:\n<>]{2,30}:)(\s+)(\S[^\n]*)$", RegexOptions.CultureInvariant)]
    private static partial Regex ColonLabel();
}

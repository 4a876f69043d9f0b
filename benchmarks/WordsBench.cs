using System.Diagnostics;
using System.Text.RegularExpressions;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Whatever shows in a hundred waves is known in every language, and none of these takes more than twice as long as Spanish to load and to find the texts in.
/// <c>./bench words 41</c> plays ten waves from there, <c>./bench words ru</c> the first ten in that language, <c>./bench words each</c> in one after the other.
/// </summary>
public sealed partial class WordsBench : Bench
{
    private static readonly string[] Maps = ["Zirodidez", "Redline", "Dustline", "Rimeyard", "Chaffmoor", "Nightweir", "Stillcrane", "Panefall", "Emberloft", "Kilnscar"];

    public override string Name => "words";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        if (Only is not null && !char.IsAsciiDigit(Only[0]))
        {
            foreach (var language in Loc.Codes.Where(code => code != "en" && (Only == "each" || Only == code))) PlayIn(language, report);
            return;
        }

        SortedSet<string> said = new(StringComparer.Ordinal);
        for (var first = 1; first <= 91; first += 10)
        {
            if (Only is not null && Only != $"{first}") continue;
            var climb = new SquadClimb(Maps[first / 10], [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer], hasPartner: false, first, first + 9);
            climb.Play(first, () =>
            {
                foreach (var text in Scenes.FindAll<LocText>())
                    if (!text.Raw && text.Text.Length > 1) said.Add(text.Text);
            });
            report.AtLeast($"waves cleared on {climb.Map}", climb.Cleared, "", first + 9);
        }

        report.Row("different texts", said.Count, "");
        var spanish = 0d;
        foreach (var language in Loc.Codes.Where(static code => code != "en" && Loc.HasTable(code)))
        {
            var took = Enumerable.Range(0, 5).Min(_ => Read(language, said));
            if (language == "es") spanish = took;
            var unknown = said.Where(static text => !Loc.Knows(text) && !IsName(text)).ToArray();
            report.AtMost($"{language}: unknown texts", unknown.Length, "", 0);
            report.AtMost($"{language}: time to load and to find them all, against Spanish", took / spanish, "", 2);
            if (language == "es")
                foreach (var text in unknown) Console.WriteLine($"  {text.ReplaceLineEndings(" / ")}");
        }
    }

    /// <summary>The first ten waves in a language. Where it has letters of its own, English left within a line shows.</summary>
    private static void PlayIn(string language, Report report)
    {
        var errors = 0;
        void Note(LogLevel level, string text)
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.WriteLine($"  {text}");
        }

        Log.Written += Note;
        SortedSet<string> english = new(StringComparer.Ordinal);
        var climb = new SquadClimb(Maps[0], [CompanionKind.Wren], hasPartner: false, last: 10);
        climb.Play(1, () =>
        {
            if (Loc.Choice != language)
            {
                Loc.Choice = language;
                LocText.TranslateAll();
            }

            if (language is not ("ru" or "zh" or "ja" or "ko")) return;
            foreach (var text in Scenes.FindAll<LocText>())
                if (!text.Raw && EnglishWord().IsMatch(Tag().Replace(text.Text, "")) && !IsName(text.Text)) english.Add(text.Text);
        });
        Log.Written -= Note;
        report.AtLeast($"{language}: waves cleared", climb.Cleared, "", 10);
        report.AtMost($"{language}: errors", errors, "", 0);
        if (english.Count > 0) Console.WriteLine($"  {language}, with English words or names: {string.Join(" | ", english)}");
    }

    /// <returns>Milliseconds.</returns>
    private static double Read(string language, IEnumerable<string> texts)
    {
        var watch = Stopwatch.StartNew();
        Loc.Choice = language;
        foreach (var text in texts) _ = Loc.T(text);
        return watch.Elapsed.TotalMilliseconds;
    }

    /// <summary>Alike everywhere: figures, ranks in short, guns, people, maps, and several of these in a line.</summary>
    private static bool IsName(string text)
    {
        text = Tag().Replace(text, "").Trim();
        if (text.Contains('·')) return text.Split('·', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).All(IsName);
        return Short().IsMatch(text) || char.IsAsciiDigit(text[0]) || MapCatalog.All.Any(map => Is(map.displayName)) || CompanionDefs.All.Any(one => Is(one.displayName)) || GameAssets.I!.weapons.Any(gun => Is(gun.displayName));

        bool Is(string name) => text.Equals(name, StringComparison.OrdinalIgnoreCase);
    }

    [GeneratedRegex("[A-Za-z]{4,}")]
    private static partial Regex EnglishWord();

    [GeneratedRegex("<[^<>]*>")]
    private static partial Regex Tag();

    /// <summary>"MSL II  90", "x2  $600" and what called teams go by.</summary>
    [GeneratedRegex(@"^[A-Z]{2,4} I+\b|^x\d|^SABRE \d")]
    private static partial Regex Short();
}

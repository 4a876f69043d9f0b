/*
 * Splits the command's words into map, squad, first and last wave, and plays what they name.
 * Without words, Run hands the maps to SideBySide and afterwards plays the long evening itself.
 * With a map, it sends each chosen squad through Climb, which plays a SquadClimb to its end and
 * only then turns what the climb and its watch have gathered into rows. AtMost and AtLeast rows
 * carry a limit, plain Row ones only inform. Errors logged meanwhile are counted across squads and
 * reported once, last.
 */
using System.Diagnostics;
using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The whole game: squads of every size climb from wave 1 to the helicopter on every map, one of them with fifty interruptions, and then comes a long
/// evening (see <see cref="LongEvening"/>). Each map has a process of its own. <c>./bench run Panefall</c> plays on one map,
/// <c>./bench run Panefall alone</c> one squad there, <c>./bench run Panefall alone 70 72</c> three waves, <c>./bench run evening</c> the evening alone.
/// </summary>
public sealed class RunBench : Bench
{
    private const string Evening = "evening";
    private const int Seed = 5;

    /// <summary>
    /// Name is compared exactly with the command's second word and also stands in the label of each
    /// row, so renaming a squad changes both.
    /// </summary>
    private static readonly (string Name, CompanionKind[]? Companions, bool Partner, bool Interrupted)[] Squads =
    [
        ("alone", [], false, false),
        ("one", [CompanionKind.Wren], false, false),
        ("two", [CompanionKind.Wren, CompanionKind.Harrier], false, false),
        ("three", [CompanionKind.Wren, CompanionKind.Harrier, CompanionKind.Engineer], false, false),
        // Each with the companion of his choice.
        ("partner", null, true, false),
        ("interrupted", null, true, true),
    ];

    public override string Name => "run";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        // "Panefall alone 70 72" gives part "Panefall", squad "alone", and leaves words 2 and 3 to
        // WaveIn. Words that are missing come out as null, which below means all maps or all
        // squads.
        var words = Only?.Split(' ') ?? [];
        var (part, squad) = (words.ElementAtOrDefault(0), words.ElementAtOrDefault(1));
        if (part is null)
        {
            Loop.Begin();
            SideBySide.Run(report, Name, MapCatalog.Available().Select(static map => map.sceneName));
        }

        var errors = 0;
        // Listening begins only here, so errors logged while the content was added or SideBySide
        // ran are not in this count.
        Log.Written += (level, text) =>
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.WriteLine(text);
        };
        if (part is null or Evening) LongEvening.Play(report);
        else
            foreach (var one in Squads)
                if (squad is null || squad == one.Name) Climb(report, part, one, WaveIn(2, 1), WaveIn(3, ClimbTuning.FinalWave));
        report.AtMost("errors", errors, "", 0);

        // With "Panefall alone 70" the climb starts at 70 and ends at the final wave, as word 3 is
        // missing. A word that is no whole number throws.
        int WaveIn(int word, int usual) => words.Length > word ? int.Parse(words[word], CultureInfo.InvariantCulture) : usual;
    }

    private static void Climb(Report report, string map, (string Name, CompanionKind[]? Companions, bool Partner, bool Interrupted) squad, int first, int last)
    {
        var climb = new SquadClimb(map, squad.Companions, squad.Partner, first, last);
        var interruptions = squad.Interrupted ? new Interruptions(climb, Seed) : null;
        var start = Stopwatch.GetTimestamp();
        // Climb and interruptions share one fixed seed. Squads that nobody interrupts pass null
        // instead of a callback.
        climb.Play(Seed, interruptions is null ? null : interruptions.Consider);
        var (watch, name) = (climb.Watch, $"{map}, {squad.Name}");
        // Measured against the number of the last wave, not the count of waves played: from 70 to
        // 72 it must reach 72, not 3.
        report.AtLeast($"{name}: waves cleared{(climb.GotOut ? ", and out" : "")}", climb.Cleared, "", last);
        report.AtMost($"{name}: longest with nothing to shoot at (wave {watch.Quiet.Wave})", watch.Quiet.Seconds, "s", ClimbWatch.Dull);
        report.AtMost($"{name}: longest without progress (wave {watch.WithoutProgress.Wave})", watch.WithoutProgress.Seconds, "s", ClimbWatch.Stuck);
        report.Row($"{name}: longest wave ({watch.WholeWave.Wave})", watch.WholeWave.Seconds, "s");
        report.AtMost($"{name}: enemies who stood about", watch.StoodAbout, "", 0);
        report.AtMost($"{name}: frames over {ClimbWatch.LongFrame} ms", watch.LongFrames, "", 0);
        report.Row($"{name}: others in which the machine stood still", watch.StoodStill, "");
        report.Row($"{name}: slowest frame (wave {watch.SlowestIn})", watch.Slowest, "ms");
        report.Row($"{name}: stopped by the collector, of a minute", GC.GetTotalPauseDuration().TotalMilliseconds / (climb.Seconds / 60d), "ms");
        // Matches only with two samples or more; a climb with fewer gets no memory rows. The limit
        // is a ratio: 500 MB early allows 550 MB late.
        if (climb.Memory is [var early, .., var late])
        {
            report.Row($"{name}: memory in the middle", early.Megabytes, "MB");
            report.AtMost($"{name}: memory at the end", late.Megabytes / early.Megabytes, "x", 1.1);
            late.Heap.PrintGrowth(early.Heap, 12);
        }

        report.Row($"{name}: faster than real time", climb.Seconds / Stopwatch.GetElapsedTime(start).TotalSeconds, "x");
        if (squad.Partner) report.AtMost($"{name}: errors in the partner's game", climb.PartnersErrors.Count, "", 0);
        foreach (var line in climb.PartnersErrors) Console.WriteLine($"  {line}");
        if (interruptions is null) return;
        report.AtLeast($"{name}: interruptions ({string.Join(", ", interruptions.Tried.Select(static pair => $"{pair.Value} {pair.Key}"))})", interruptions.Done, "", Interruptions.Count);
        report.AtMost($"{name}: things that they changed", interruptions.Changed.Count, "", 0);
        foreach (var change in interruptions.Changed) Console.WriteLine($"  {change}");
    }
}

/*
 * Turns measured latency and loss into one region and a word for how it was picked.
 * RelayRegionPick first has FindHome look up the preferred region in the service's list, then
 * hands that, the samples and any forced region to Choose. There a listed forced region wins, then
 * measurement, then the preferred region, then a listed NextRegion, and last null, which leaves it
 * to the service. Region names are compared without regard to case, and nothing here keeps state.
 */
using System.Globalization;

namespace Quellor;

/// <summary>One region as it was measured.</summary>
/// <param name="LossPct">0 to 100.</param>
public readonly record struct QosSample(string Region, int LatencyMs, float LossPct);

/// <param name="Region">Empty or null leaves it to the service.</param>
/// <param name="How">"cached", "forced", "qos", "qos-prefer", "fallback" or "default".</param>
/// <param name="Table">What was measured, for the log.</param>
public readonly record struct RegionChoice(string? Region, string How, string Table);

/// <summary>Which region carries a match: the quickest, unless the preferred one is nearly as quick.</summary>
public static class RelayRegionRules
{
    public const string HomeRegion = "region-a1", NextRegion = "region-b1";
    public const int PreferWithinMs = 20, MaxLossPct = 5, TableRows = 8;

    public static RegionChoice Choose(IEnumerable<QosSample>? samples, IReadOnlyList<string>? ids, string? preferred, string forced)
    {
        // Samples without a name, below 1 ms or with total loss count as unmeasured, so a 0 ms
        // entry can't sort first as the quickest.
        var measured = (samples ?? []).Where(each => !string.IsNullOrEmpty(each.Region) && each is { LatencyMs: >= 1, LossPct: < 100f } && Listed(ids, each.Region)).ToList();
        measured.Sort(Compare);
        var table = Table(measured);
        if (forced.Trim() is { Length: > 0 } asked && Listed(ids, asked)) return new RegionChoice(asked, "forced", table);
        if (measured.Count == 0)
        {
            if (!string.IsNullOrEmpty(preferred) && Listed(ids, preferred)) return new RegionChoice(preferred, "fallback", table);
            return ids is not null && Listed(ids, NextRegion) ? new RegionChoice(NextRegion, "fallback", table) : new RegionChoice(null, "default", table);
        }

        var good = measured.FindAll(each => each.LossPct < MaxLossPct);
        // When no region stays under the loss limit, the lossy ones compete after all, so a
        // measurement still decides.
        if (good.Count == 0) good = measured;
        var best = good[0];
        var index = string.IsNullOrEmpty(preferred) ? -1 : good.FindIndex(each => Same(each.Region, preferred));
        // The list keeps Compare's order, so best is the quickest. With best at 30 ms, a preferred
        // region at 50 ms is still taken as "qos-prefer"; at 51 ms best wins as "qos".
        if (index < 0 || good[index].LatencyMs > best.LatencyMs + PreferWithinMs) return new RegionChoice(best.Region, "qos", table);
        return new RegionChoice(good[index].Region, Same(good[index].Region, best.Region) ? "qos" : "qos-prefer", table);
    }

    /// <summary>The preferred region, as the service spells it.</summary>
    public static string? FindHome(IReadOnlyList<string>? ids, IReadOnlyList<string>? descriptions)
    {
        if (ids is null) return null;
        if (ids.FirstOrDefault(id => Same(id, HomeRegion)) is { } home) return home;
        for (var i = 0; i < ids.Count; i++)
        {
            // Descriptions belong to ids by index. Where the list is null or too short, the text
            // counts as empty and only the id is searched.
            var description = i < descriptions?.Count ? descriptions[i] : "";
            if (ids[i].Length > 0 && (Has(ids[i], "harbour") || Has(ids[i], "home") || Has(description, "harbour") || Has(description, "home"))) return ids[i];
        }

        return null;
    }

    /// <summary>Without a list nothing is known, so every region may be there.</summary>
    public static bool Listed(IReadOnlyList<string>? ids, string region) => ids is null || ids.Any(id => Same(id, region));

    public static bool Has(string text, string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);

    public static int Compare(QosSample one, QosSample other) =>
        one.LatencyMs != other.LatencyMs ? one.LatencyMs.CompareTo(other.LatencyMs) : one.LossPct.CompareTo(other.LossPct);

    public static string Table(IReadOnlyList<QosSample> samples)
    {
        var rows = samples.Take(TableRows).Select(each => string.Create(CultureInfo.InvariantCulture, $"{each.Region} {each.LatencyMs}ms {each.LossPct:0.#}%"));
        // Ten samples give eight rows and then ", +2".
        return string.Join(", ", rows) + (samples.Count > TableRows ? $", +{samples.Count - TableRows}" : "");
    }

    private static bool Same(string one, string other) => string.Equals(one, other, StringComparison.OrdinalIgnoreCase);
}

/*
 * Turns the levels of tracks into the short strings that pages show. Figures come from Amount and
 * ReviveFactor and are written by Number, Pct and Secs in the invariant culture, so the decimal
 * sign is the same on every machine. A notice is built from the bottom up: NoticeRows asks
 * EffectLine for each path, and that joins what EffectShort says of its tracks. Names are looked
 * up by enum value, so tables and enums must keep the same order.
 */
using System.Globalization;

namespace Quellor;

// What pages say of tracks.
public static partial class PrestigeWebData
{
    private static readonly (string Name, string Blurb)[] Paths =
        [("PLAYER", "You, every match and every respawn"), ("SQUAD", "Companions and called-in teams"), ("SENTRY", "Your sentry guns")];

    /// <summary>A rank that brings points is called a level wherever it is spoken of them.</summary>
    public static string WordAt(int rank) => PointsAtLevel(rank) > 0 ? "level" : "rank";

    public static string PathName(PrestigePath path) => Paths[(int)path].Name;

    public static string PathBlurb(PrestigePath path) => Paths[(int)path].Blurb;

    /// <summary>
    /// Tracks of different paths share names, such as HEALTH, so the path has to be shown beside
    /// it.
    /// </summary>
    public static string TrackName(PrestigeTrack track) => Tracks[(int)track].Name;

    /// <summary>What somebody has at this level, not what he gains.</summary>
    public static string ValueText(PrestigeTrack track, int level)
    {
        var amount = Amount(track, level);
        // Health is shown as a total: level 2 gives the player 100 + 2 * 15 = 130. Sentry armour
        // has its own case for level 0, which would otherwise read "-0%".
        return track switch
        {
            PrestigeTrack.PlayerHealth => Number(BasePlayerHealth + amount),
            PrestigeTrack.PlayerArmor  => $"+{Number(amount)}",
            PrestigeTrack.SquadRevive  => Secs(ReviveFactor(level) * CompanionDefs.BaseReviveSeconds),
            PrestigeTrack.SentryHealth => Number(BaseSentryHealth * (1f + amount)),
            PrestigeTrack.SentryArmor  => level < 1 ? "0%" : $"-{Pct(amount)}%",
            _                          => $"+{Pct(amount)}%",
        };
    }

    public static string NowNextText(PrestigeTrack track, int level)
    {
        var unit = track == PrestigeTrack.SentryArmor ? " DMG" : "";
        // At the top there is no next level to show. Amount would clamp level + 1 and repeat the
        // same value.
        return level >= MaxLevelOf(track) ? $"{ValueText(track, level)}{unit}  MAX" : $"{ValueText(track, level)}  »  {ValueText(track, level + 1)}{unit}";
    }

    public static string EffectShort(PrestigeTrack track, int level)
    {
        var amount = Amount(track, level);
        // Revive goes by the factor, since its amount is a gain in speed: a factor of 0.625 is
        // 37.5% less time, but an amount of 0.6.
        return track switch
        {
            PrestigeTrack.PlayerHealth                             => $"+{Number(amount)} HP",
            PrestigeTrack.PlayerArmor                              => $"+{Number(amount)} ARMOUR",
            PrestigeTrack.SquadHealth or PrestigeTrack.SentryHealth => $"+{Pct(amount)}% HP",
            PrestigeTrack.SquadRevive                              => $"REVIVE -{Pct(1f - ReviveFactor(level))}%",
            PrestigeTrack.SentryArmor                              => $"DAMAGE TAKEN -{Pct(amount)}%",
            _                                                      => $"+{Pct(amount)}% DAMAGE",
        };
    }

    /// <summary>A line for each path that has anything.</summary>
    public static List<string> NoticeRows(ReadOnlySpan<int> levels)
    {
        var lines = new List<string>(3);
        for (var path = PrestigePath.Player; path <= PrestigePath.Sentry; path++)
        {
            var line = EffectLine(path, levels);
            if (line.Length > 0) lines.Add(path == PrestigePath.Player ? line : $"{PathName(path)} {line}");
        }

        return lines;
    }

    /// <summary>All that a path gives; empty when that is nothing.</summary>
    public static string EffectLine(PrestigePath path, ReadOnlySpan<int> levels)
    {
        var line = "";
        // A path owns three neighbouring track values, so the second path reads indexes 3 to 5. A
        // span that is too short ends the loop early.
        for (var track = (int)path * 3; track < (int)path * 3 + 3 && track < levels.Length; track++)
            if (levels[track] > 0) line += $"{(line.Length > 0 ? " · " : "")}{EffectShort((PrestigeTrack)track, levels[track])}";
        return line;
    }

    /// <summary>With a decimal only where there is one.</summary>
    private static string Pct(float fraction)
    {
        var percent = fraction * 100f;
        var whole = Maths.Round(percent);
        // The tolerance hides float error, so 15.000001 reads "15", while 10.5 keeps its decimal.
        return MathF.Abs(percent - whole) < 0.01f ? Number(whole) : percent.ToString("0.#", CultureInfo.InvariantCulture);
    }

    /// <summary>Rounded twice, so that a time between two tenths never looks shorter than it is.</summary>
    internal static string Secs(float seconds) =>
        string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(Maths.Round(seconds * 100f) / 10f, MidpointRounding.AwayFromZero) / 10f:0.0} s");

    private static string Number(float value) => value.ToString("0", CultureInfo.InvariantCulture);
}

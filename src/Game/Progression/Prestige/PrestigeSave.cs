using System.Globalization;

namespace Quellor;

/// <summary>A player's prestige as it is kept. Points are no part of it: they follow from the bests and from what the levels cost.</summary>
public sealed class PrestigeSaveData
{
    /// <summary>Bests of all time, on whichever map.</summary>
    public int bestLevel, bestWave;

    /// <summary>Points that the player has been told of.</summary>
    public int notified;

    public int[] levels = new int[PrestigeWebData.TrackCount];

    /// <summary>Two for each card: see <see cref="ExclusiveRules"/>.</summary>
    public int[] exclusive = new int[ExclusiveRules.Fields];

    /// <summary>An older record was turned into this one, and the player hasn't been told yet that his points came back.</summary>
    public bool newCard;

    /// <summary>Written by a version that this one doesn't know.</summary>
    public bool fromNewer;
}

/// <summary>Reads and writes that record: one line, such as PW4|120|45|75|0|15.8.0.0.0.0.3.0.0.</summary>
public static class PrestigeSave
{
    public const int Version = 4;

    /// <summary>What <see cref="Read"/> notes of a text that is no record.</summary>
    public const string Unreadable = "unreadable: reset";

    private const string Magic = "PW", CardsMark = "EX1:";
    private const int HighestLevel = 9_999_999, HighestWave = 9_999, HighestCard = 100_000;

    public static string Write(PrestigeSaveData data)
    {
        var line = string.Create(CultureInfo.InvariantCulture,
            $"{Magic}{Version}|{data.bestLevel}|{data.bestWave}|{data.notified}|{(data.newCard ? 1 : 0)}|{string.Join('.', data.levels)}");
        return Array.Exists(data.exclusive, static level => level > 0) ? $"{line}|{CardsMark}{string.Join('.', data.exclusive)}" : line;
    }

    /// <summary>Whatever the text says, the record is a possible one.</summary>
    /// <param name="note">"new", "ok", or what had to be done.</param>
    public static PrestigeSaveData Read(string text, out string note)
    {
        text = text.Trim();
        var data = new PrestigeSaveData();
        note = "new";
        if (text.Length == 0) return data;
        if (text.StartsWith('{')) note = ReadFirst(text, data);
        else if (text.StartsWith(Magic, StringComparison.Ordinal) && Number(text[Magic.Length..].Split('|')[0]) is > 0 and var version) note = ReadLine(text.Split('|'), version, data);
        else note = Unreadable;

        data.bestLevel = Math.Clamp(data.bestLevel, 0, HighestLevel);
        data.bestWave = Math.Clamp(data.bestWave, 0, HighestWave);
        data.notified = Math.Clamp(data.notified, 0, PrestigeWebData.MaxPoints);
        return data;
    }

    private static string ReadLine(string[] fields, int version, PrestigeSaveData data)
    {
        (data.bestLevel, data.bestWave, data.notified) = (Number(Field(1)), Number(Field(2)), Number(Field(3)));
        if (version < Version)
        {
            data.newCard = true;
            return string.Create(CultureInfo.InvariantCulture, $"web version {version} refunded");
        }

        data.newCard = Number(Field(4)) != 0;
        Fill(data.levels, Field(5), PrestigeWebData.MaxLevel);
        Fill(data.exclusive, Array.Find(fields, static field => field.StartsWith(CardsMark, StringComparison.Ordinal))?[CardsMark.Length..] ?? "", HighestCard);
        data.fromNewer = version > Version;
        return data.fromNewer ? string.Create(CultureInfo.InvariantCulture, $"newer version {version} read") : "ok";

        string Field(int index) => index < fields.Length ? fields[index] : "";
    }

    /// <summary>The first records were objects with names.</summary>
    private static string ReadFirst(string text, PrestigeSaveData data)
    {
        (data.bestLevel, data.bestWave, data.notified, data.newCard) = (Named("bestLevel"), Named("bestWave"), Named("notified"), true);
        return "web version 1 refunded";

        int Named(string key)
        {
            var at = text.IndexOf($"\"{key}\"", StringComparison.Ordinal);
            var colon = at < 0 ? -1 : text.IndexOf(':', at);
            if (colon < 0) return 0;
            var end = text.IndexOfAny([',', '}'], colon);
            return Number(text[(colon + 1)..(end < 0 ? text.Length : end)]);
        }
    }

    private static void Fill(int[] levels, string text, int highest)
    {
        var parts = text.Split('.');
        for (var i = 0; i < Math.Min(levels.Length, parts.Length); i++) levels[i] = Math.Clamp(Number(parts[i]), 0, highest);
    }

    /// <summary>0 for what is none.</summary>
    private static int Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}

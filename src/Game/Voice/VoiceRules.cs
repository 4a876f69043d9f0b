using System.Text;

namespace Quellor;

public enum VoiceAvail { None, NeedsOnline, Online }

/// <summary>How loud a partner is, whom one doesn't want to hear, and what is said about the microphone.</summary>
public static class VoiceRules
{
    public const float DefaultVolume = 0.7f;

    private const int MostBlocked = 50, LongestId = 64, LongestCallsign = 24;
    private const float Silent = 0.01f, FallsBy = 1.6f, QuietestShown = 60f;

    private static readonly (float Volume, string Name)[] Levels = [(0f, "OFF"), (0.35f, "LOW"), (0.7f, "MID"), (1f, "HIGH")];

    public static string LevelName(float volume) => Levels[IndexOf(volume)].Name;

    /// <summary>After the highest comes silence.</summary>
    public static float NextLevel(float volume) => Levels[(IndexOf(volume) + 1) % Levels.Length].Volume;

    public static bool IncomingMuted(float volume) => volume <= Silent;

    public static List<string> ParseIds(string saved)
    {
        var ids = new List<string>();
        foreach (var id in saved.Split(';')) AddId(ids, id);
        return ids;
    }

    /// <summary>The oldest make room. False for what is there already, or is no id.</summary>
    public static bool AddId(List<string> ids, string id)
    {
        var clean = CleanId(id);
        if (clean.Length == 0 || ids.Contains(clean)) return false;
        ids.Add(clean);
        if (ids.Count > MostBlocked) ids.RemoveRange(0, ids.Count - MostBlocked);
        return true;
    }

    /// <summary>Letters without accents, digits, "_" and "-".</summary>
    public static string CleanId(string? id) => string.Concat((id ?? "").Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-').Take(LongestId));

    public static string CleanCallsign(string? name)
    {
        var clean = string.Concat((name ?? "").Trim().Where(static letter => !char.IsControl(letter)));
        return (clean.Length > LongestCallsign ? clean[..LongestCallsign] : clean).Trim() is { Length: > 0 } rest ? rest : "-";
    }

    /// <summary>What happened can't be heard again, so whoever complains is asked to tell it.</summary>
    public static string Report(string time, string player, string callsign, string room, string session, string own) => new StringBuilder()
        .Append("Voice chat report (QUELLOR)\nTime (UTC): ").Append(time)
        .Append("\nReported player: ").Append(CleanCallsign(callsign))
        .Append("\nReported player ID: ").Append(player.Length > 0 ? CleanId(player) : "unknown")
        .Append("\nRoom code: ").Append(CleanId(room) is { Length: > 0 } code ? code : "-")
        .Append("\nSession: ").Append(CleanId(session) is { Length: > 0 } id ? id : "-")
        .Append("\nMy callsign: ").Append(CleanCallsign(own))
        .Append("\n\nWhat happened (voice is not recorded, so please describe it):\n").ToString();

    public static string ReportMail(string address, string report) => $"mailto:{address}?subject={Uri.EscapeDataString("QUELLOR voice report")}&body={Uri.EscapeDataString(report)}";

    /// <summary>For a meter: 0 for what nobody hears, 1 for the loudest there is.</summary>
    public static float Level(float loudness) => loudness <= 1e-6f ? 0f : Maths.Clamp01((20f * MathF.Log10(loudness) + QuietestShown) / QuietestShown);

    /// <summary>A meter rises at once, and falls slowly enough to be read.</summary>
    public static float Smooth(float shown, float target, float seconds) => Math.Max(target, shown - FallsBy * seconds);

    private static int IndexOf(float volume)
    {
        // Whoever is still heard, however softly, isn't off.
        var best = IncomingMuted(volume) ? 0 : 1;
        for (var i = best + 1; i < Levels.Length; i++)
            if (Math.Abs(Levels[i].Volume - volume) < Math.Abs(Levels[best].Volume - volume) - 0.0001f) best = i;
        return best;
    }
}

using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Quellor;

/// <summary>
/// Gathers what somebody who wants to help has to know: the machine, the settings, and how far the player has come. The game sends nothing: the
/// facts go onto the clipboard, and into a mail where whoever runs the service names an address.
/// </summary>
public static class BugReport
{
    private const int ValueMax = 80;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubEntry.Add(new(HubGroup.Program, 20, "REPORT A BUG", Open) { Name = "Report", Icon = HudIcons.Warning });
        AccountRow.Add(new(AccountSection.About, 40, "Report a bug", "Copies what others need to know about this machine and your progress.") { Value = static () => "COPY", Press = Open, InMatch = true });
    }

    public static void Open()
    {
        var (details, mail) = (Details(), UpdateHub.Said.Mail);
        Device.Clipboard = details;
        const string Title = "REPORT A BUG", Body = "VERSION, MACHINE AND SETTINGS ARE COPIED. PASTE THEM WHERE YOU DESCRIBE WHAT HAPPENED.";
        if (mail.Length == 0) ConfirmDialog.Notice(Title, Body, "OK", null);
        else ConfirmDialog.Ask(Title, Body, "WRITE AN EMAIL", "CLOSE", () => Device.OpenPage($"mailto:{mail}?subject={Uri.EscapeDataString("QUELLOR")}&body={Uri.EscapeDataString(details)}"), null, danger: false);
    }

    /// <summary>In English: others read it.</summary>
    public static string Details()
    {
        var (machine, map) = (Device.Profile, MapCatalog.Current ?? MapCatalog.Playable(MatchConfig.mapId));
        var best = Math.Max(Profile.BestWave(map), WaveDirector.I.Live()?.CurrentWave ?? 0);
        return string.Join('\n',
            Line("Game version", Device.AppVersion),
            Line("Device", machine.Model.Length > 0 ? machine.Model : $"{machine.GpuName}, {Environment.ProcessorCount} cores"),
            Line("System", machine.System.Length > 0 ? machine.System : RuntimeInformation.OSDescription),
            Line("Graphics", string.Create(CultureInfo.InvariantCulture, $"{GameSettings.GraphicsTierNames[GameSettings.GraphicsTierRow]} · {Screen.Width}x{Screen.Height}")),
            Line("Rank", Profile.Rank.ToString(CultureInfo.InvariantCulture)),
            Line("Last map", map?.displayName ?? ""),
            Line("Best wave", best.ToString(CultureInfo.InvariantCulture)),
            Line("Language", Loc.Lang),
            Line("Online", machine.Network == NetworkReach.None ? "no" : "yes"));
    }

    private static string Line(string key, string value) => $"{key}: {(Clean(value) is { Length: > 0 } clean ? clean : "-")}";

    /// <summary>One line, without a letter cut in two.</summary>
    private static string Clean(string value)
    {
        var clean = new StringBuilder();
        foreach (var rune in value.EnumerateRunes())
        {
            if (clean.Length + rune.Utf16SequenceLength > ValueMax) break;
            if (!Rune.IsControl(rune) && !Rune.IsWhiteSpace(rune)) clean.Append(rune);
            else if (clean.Length > 0 && clean[^1] != ' ') clean.Append(' ');
        }

        return clean.ToString().Trim();
    }
}

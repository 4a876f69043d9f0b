namespace Quellor;

/// <summary>
/// The control of the boost, in words. Tokens go by the name that they have always had; where one is explained, it says what they really do: five times the
/// experience instead of four.
/// </summary>
public static class DoubleXpUi
{
    /// <summary>Nothing is left to earn.</summary>
    public static bool Shown => !Profile.AtMaxLevel;

    public static string Label => XpBoost.UiState switch
    {
        XpUiState.Ready => "ACTIVATE DOUBLE XP",
        XpUiState.Paused => "RESUME DOUBLE XP",
        XpUiState.Armed or XpUiState.Running => "5X XP ON",
        XpUiState.Always => "4X XP ON",
        _ => "MAX LEVEL",
    };

    public static string Detail => XpBoost.UiState switch
    {
        XpUiState.Ready => XpBoost.Tokens == 1 ? "1 TOKEN" : $"{XpBoost.Tokens} TOKENS",
        XpUiState.Armed => ProgressionTracker.I.Exists() ? "ON RESUME" : "NEXT MATCH",
        XpUiState.Paused or XpUiState.Running => $"{XpBoostState.Duration(XpBoost.TokenSecondsLeft)} LEFT",
        XpUiState.Always => "NO TOKENS YET",
        _ => "",
    };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubEntry.Add(new(HubGroup.Rise, 10, "DOUBLE XP", Press) { Icon = HudIcons.Chevron, Says = static () => Label, Detail = static () => Detail, Shown = static () => Shown });
        AccountRow.Add(new(AccountSection.DoubleXp, 10, "Double XP", "What your matches pay.") { Value = static () => Label, Press = Press, Shown = static () => Shown });
        AccountRow.Add(new(AccountSection.DoubleXp, 20, "Use an XP token", "Its time only passes in matches.")
        {
            Option = (static () => XpBoost.UseTokens, static on => XpBoost.UseTokens = on), Shown = static () => Shown && XpBoostState.HasTime(XpBoost.D),
        });
    }

    /// <summary>Asks what the player wants to do with his tokens, or tells how to get some.</summary>
    public static void Press()
    {
        switch (XpBoost.UiState)
        {
            case XpUiState.Ready:
                ConfirmDialog.Ask("ACTIVATE DOUBLE XP?", $"Matches pay 5 times the XP instead of 4.\nUSES 1 TOKEN  ·  {XpBoostState.Duration(XpBoost.NextTokenSeconds)} OF PLAY", "ACTIVATE", "CANCEL", static () => XpBoost.UseTokens = true, null, danger: false);
                break;
            case XpUiState.Paused:
                ConfirmDialog.Ask("RESUME DOUBLE XP?", $"{XpBoostState.Duration(XpBoost.TokenSecondsLeft)} LEFT", "RESUME", "CANCEL", static () => XpBoost.UseTokens = true, null, danger: false);
                break;
            case XpUiState.Armed:
                ConfirmDialog.Ask("PAUSE DOUBLE XP?", "TOKEN STAYS BANKED", "PAUSE", "KEEP IT ON", static () => XpBoost.UseTokens = false, null, danger: false);
                break;
            case XpUiState.Running:
                ConfirmDialog.Ask("PAUSE DOUBLE XP?", "TIME LEFT IS KEPT", "PAUSE", "KEEP IT ON", static () => XpBoost.UseTokens = false, null, danger: false);
                break;
            case XpUiState.Always:
                ConfirmDialog.Notice("4X XP IS ALREADY ON", "A token makes it 5 times for a while. Tokens come with:\nDAILY SUPPLY  ·  CHALLENGES  ·  ACHIEVEMENTS", "OK", null);
                break;
            default:
                ConfirmDialog.Notice("MAX LEVEL", "NO MORE XP TO EARN", "OK", null);
                break;
        }
    }

    /// <summary>12:05. Minutes are never made hours.</summary>
    public static string Clock(float seconds)
    {
        var whole = float.IsFinite(seconds) ? Math.Max(0, (int)MathF.Ceiling(seconds)) : 0;
        return $"{whole / 60}:{whole % 60:00}";
    }
}

/*
 * Puts the state of the XP boost into a label, a detail line and the action of a button, and
 * registers them for the hub and the account page. Nothing is stored here: each text is worked out
 * from XpBoost when it is read, so the registered lambdas follow the current state. Press changes
 * nothing by itself; it opens a dialog, and only its confirming button sets XpBoost.UseTokens. The
 * HUD box borrows Clock for its countdown.
 */
namespace Quellor;

/// <summary>
/// The control of the boost, in words: matches always pay four times the experience, and five times while a token runs.
/// </summary>
public static class DoubleXpUi
{
    /// <summary>There is still something to earn.</summary>
    public static bool Shown => !Profile.AtMaxLevel;

    /// <summary>
    /// Ready and Paused name what a press would do, the other states what already holds.
    /// </summary>
    public static string Label => XpBoost.UiState switch
    {
        XpUiState.Ready => "ACTIVATE 5X XP",
        XpUiState.Paused => "RESUME 5X XP",
        XpUiState.Armed or XpUiState.Running => "5X XP ON",
        XpUiState.Always => "4X XP ON",
        _ => "MAX LEVEL",
    };

    /// <summary>How long it lasts, and what is left in the bank.</summary>
    public static string Detail => XpBoost.UiState switch
    {
        XpUiState.Ready => $"{(XpBoost.Tokens == 1 ? "1 TOKEN" : $"{XpBoost.Tokens} TOKENS")}  ·  {Saved}",
        XpUiState.Armed => $"{(ProgressionTracker.I.Exists() ? "ON RESUME" : "NEXT MATCH")}  ·  {NextToken}",
        XpUiState.Paused => $"PAUSED  ·  {TimeLeft}",
        XpUiState.Running => XpBoost.Tokens > 0 ? $"{TimeLeft}  ·  {XpBoost.Tokens} SAVED" : TimeLeft,
        XpUiState.Always => "ALWAYS ON",
        _ => "",
    };

    /// <summary>
    /// Full tokens are told by their single length, anything else by the sum. With 600 seconds to a
    /// token, 2 tokens and 1200 saved read as the length of one with EACH; 2 tokens and 900 saved
    /// read as the length of 900.
    /// </summary>
    private static string Saved => XpBoostState.SavedSeconds(XpBoost.D) is var all && all == XpBoost.Tokens * XpBoost.NextTokenSeconds ? $"{NextToken} EACH" : XpBoostState.Duration(all);

    private static string NextToken => XpBoostState.Duration(XpBoost.NextTokenSeconds);

    private static string TimeLeft => $"{XpBoostState.Duration(XpBoost.TokenSecondsLeft)} LEFT";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubEntry.Add(new(HubGroup.Rise, 10, "XP BOOST", Press) { Icon = HudIcons.Chevron, Says = static () => Label, Detail = static () => Detail, Shown = static () => Shown });
        AccountRow.Add(new(AccountSection.DoubleXp, 10, "XP boost", "How much XP your matches earn.") { Value = static () => Label, Press = Press, Shown = static () => Shown });
        // This switch needs more than the row above: it also stays hidden while the bank holds no
        // time. Its pair is the reader and the writer of the same flag that the dialogs in Press
        // set.
        AccountRow.Add(new(AccountSection.DoubleXp, 20, "Use an XP token", "Its timer only runs during matches.")
        {
            Option = (static () => XpBoost.UseTokens, static on => XpBoost.UseTokens = on), Shown = static () => Shown && XpBoostState.HasTime(XpBoost.D),
        });
    }

    /// <summary>Asks what the player wants to do with his tokens, or tells how to get some.</summary>
    public static void Press()
    {
        // The cancelling button has no action in these dialogs, so declining leaves UseTokens as
        // it was.
        switch (XpBoost.UiState)
        {
            case XpUiState.Ready:
                ConfirmDialog.Ask("ACTIVATE 5X XP?", $"Matches pay 5 times the XP instead of 4.\nUSES 1 TOKEN  ·  {NextToken} OF PLAY", "ACTIVATE", "CANCEL", static () => XpBoost.UseTokens = true, null, danger: false);
                break;
            case XpUiState.Paused:
                ConfirmDialog.Ask("RESUME 5X XP?", TimeLeft, "RESUME", "CANCEL", static () => XpBoost.UseTokens = true, null, danger: false);
                break;
            case XpUiState.Armed:
                ConfirmDialog.Ask("PAUSE 5X XP?", "TOKEN STAYS BANKED", "PAUSE", "KEEP IT ON", static () => XpBoost.UseTokens = false, null, danger: false);
                break;
            case XpUiState.Running:
                ConfirmDialog.Ask("PAUSE 5X XP?", "TIME LEFT IS KEPT", "PAUSE", "KEEP IT ON", static () => XpBoost.UseTokens = false, null, danger: false);
                break;
            // This guarded case has to stand before the plain one, which would otherwise take
            // every press in this state.
            case XpUiState.Always when AdOffers.TokenReady:
                AdOffers.OfferToken();
                break;
            case XpUiState.Always:
                ConfirmDialog.Notice("4X XP IS ALREADY ON", "A token makes it 5X for a while. Tokens come with:\nDAILY SUPPLY  ·  CHALLENGES  ·  ACHIEVEMENTS", "OK", null);
                break;
            default:
                ConfirmDialog.Notice("MAX LEVEL", "NO MORE XP TO EARN", "OK", null);
                break;
        }
    }

    /// <summary>12:05. Minutes are never made hours.</summary>
    public static string Clock(float seconds)
    {
        // Rounding comes before the split into minutes, so 59.2 becomes 60 and reads 1:00, not
        // 0:60. 3725 reads 62:05. Negative, infinite and NaN values read 0:00.
        var whole = float.IsFinite(seconds) ? Math.Max(0, (int)MathF.Ceiling(seconds)) : 0;
        return $"{whole / 60}:{whole % 60:00}";
    }
}

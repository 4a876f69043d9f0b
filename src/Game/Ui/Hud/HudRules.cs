/*
 * Ranks a centre message by searching its text for fixed phrases, friendly ones first, then
 * dangerous ones.
 */
namespace Quellor;

/// <summary>What the head-up display makes of words and numbers.</summary>
public static partial class HudRules
{
    private static readonly string[] FriendlyWords = ["AIR STRIKE", "CARE PACKAGE", "GUIDED MISSILE", "TEAM INBOUND", "SECOND WIND", "SUPPLY CRATE", "CALLED OFF"];

    /// <summary>
    /// Compared with an upper-case copy of the message, so entries in both lists must be upper case
    /// to match.
    /// </summary>
    private static readonly string[] DangerWords =
    [
        "COVER", "LOCKED ON", "INBOUND", "MORTAR", "GUN RUN", "RED SMOKE", "WOUNDED", "LOW HEALTH", "FINAL PUSH", "CONTACT", "BULWARK AT", "HEAVY AT", "IS HERE",
        "HELICOPTER", "BARRAGE", "LASER ON YOU", "RED RINGS", "SALVO INCOMING",
    ];

    /// <summary>Friendly words win: a team inbound is no danger.</summary>
    public static CentrePrio ToastPrio(string? message)
    {
        if (string.IsNullOrEmpty(message)) return CentrePrio.Hint;
        var upper = message.ToUpperInvariant();
        // Order matters: "Care package inbound" also contains INBOUND, yet ends here as a hint,
        // while "Mortar inbound" goes on and becomes danger.
        if (Array.Exists(FriendlyWords, upper.Contains)) return CentrePrio.Hint;
        return Array.Exists(DangerWords, upper.Contains) ? CentrePrio.Danger : CentrePrio.Hint;
    }
}

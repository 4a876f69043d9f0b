/*
 * Turns what a pad reports about itself into a PadFamily, and rewrites prompts written with Xbox
 * button names into that family's names. ControllerSettings.Family passes vendor and product to
 * Detect, then lets Resolve put the player's choice above the result. ControllerSettings.Pad hands
 * that family to Translate, which looks up each word through Glyph. The methods keep no state
 * between calls.
 */
using System.Text;

namespace Quellor;

/// <summary>Which pad rules apply when, and what its buttons are called.</summary>
public static class ControllerRules
{
    public const string P = "zorvik.pad.";

    public const int SonyVendorId = 0x054C, NintendoVendorId = 0x057E;

    public static readonly string[] TouchButtonNames = ["SHOW", "HIDE"];

    public static readonly string[] GlyphNames = ["AUTO", "XBOX", "PLAYSTATION"];

    private static readonly string[] NintendoNames = ["nintendo", "switch", "joy-con"];

    private static readonly string[] SonyNames = ["dualsense", "dualshock", "playstation", "ps4", "ps5"];

    public static bool AutoFireOn(bool touchAuto, bool touchAiming, bool padAuto, bool padAiming) => (padAuto && padAiming) || (touchAuto && touchAiming);

    public static PadFamily Detect(int vendor, string product)
    {
        // Nintendo is tested first, so a product name containing "switch" wins even over Sony's
        // vendor number.
        if (vendor == NintendoVendorId || Is(NintendoNames)) return PadFamily.Nintendo;
        // The whole trimmed name must match here: a mere search would also take "Xbox Wireless
        // Controller" for a PlayStation pad.
        return vendor == SonyVendorId || Is(SonyNames) || product.Trim().Equals("Wireless Controller", StringComparison.OrdinalIgnoreCase) ? PadFamily.PlayStation : PadFamily.Xbox;

        bool Is(string[] names) => Array.Exists(names, name => product.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    public static PadFamily Resolve(PadGlyphMode mode, PadFamily detected) => mode switch
    {
        PadGlyphMode.Xbox => PadFamily.Xbox,
        PadGlyphMode.PlayStation => PadFamily.PlayStation,
        _ => detected,
    };

    /// <summary>One button's name. What matters is where it lies: the lower one says yes on every pad.</summary>
    public static string Glyph(string xbox, PadFamily family) => family switch
    {
        PadFamily.PlayStation => OnPlayStation(xbox),
        PadFamily.Nintendo    => OnNintendo(xbox),
        _                     => xbox,
    };

    /// <summary>
    /// A and B trade names, as do X and Y, so translating a text twice would turn "A" into "B" and
    /// back.
    /// </summary>
    private static string OnNintendo(string xbox) => xbox switch
    {
        "A" => "B",
        "B" => "A",
        "X" => "Y",
        "Y" => "X",
        "LB" => "L",
        "RB" => "R",
        "LT" => "ZL",
        "RT" => "ZR",
        "VIEW" => "−",
        "MENU" => "+",
        _ => xbox,
    };

    private static string OnPlayStation(string xbox) => xbox switch
    {
        "A" => "CROSS",
        "B" => "CIRCLE",
        "X" => "SQUARE",
        "Y" => "TRIANGLE",
        "LB" => "L1",
        "RB" => "R1",
        "LT" => "L2",
        "RT" => "R2",
        "VIEW" => "SHARE",
        "MENU" => "OPTIONS",
        _ => xbox,
    };

    /// <summary>Every button's name in a text.</summary>
    public static string Translate(string text, PadFamily family)
    {
        if (family == PadFamily.Xbox || text.Length == 0) return text;
        var result = new StringBuilder(text.Length + 8);
        for (var i = 0; i < text.Length;)
        {
            var end = i;
            while (end < text.Length && char.IsAsciiLetterOrDigit(text[end])) end++;
            // In "HOLD [A]" the bracket is no word, so it is copied and end moves past it; without
            // that step the loop would never advance. "A" then goes to Glyph alone, while "HOLD"
            // comes back unchanged.
            if (end > i) result.Append(Glyph(text[i..end], family));
            else result.Append(text[end++]);
            i = end;
        }

        return result.ToString();
    }
}

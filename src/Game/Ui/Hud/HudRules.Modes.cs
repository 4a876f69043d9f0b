namespace Quellor;

/// <summary>What stands beside a teammate's marker.</summary>
public enum MarkerText : byte { None, Distance, Revive, Name, NameDistance }

// What each mode shows, and how large. FULL says everything, CLEAN what counts now, MINIMAL keeps quiet during a wave.
public static partial class HudRules
{
    public const int HpFont = 34, ArmorFont = 26, FeedFont = 19;
    public const int MoneyFontFull = 44, MoneyFontClean = 30;
    public const int ChipFontFull = 26, ChipFontClean = 22;

    /// <summary>The whole block is drawn smaller outside of FULL, so its small letters are larger there.</summary>
    public const int MagFontFull = 64, MagFontClean = 82;
    public const int ReserveFontFull = 30, ReserveFontClean = 38;
    public const int WeaponFontFull = 20, WeaponFontClean = 27;
    public const float ScrimAlpha = 0.36f;
    public const int HintFont = 22, ToastFont = 24;
    public const int BannerFontFull = 72, BannerFontClean = 44;
    public const int BannerSubFontFull = 26, BannerSubFontClean = 22;

    public const float WeaponNameHold = 2f, WeaponNameFade = 0.35f;
    public const float BriefSeconds = 4f, HintSeconds = 1.8f;

    public const float TickerSeconds = 2.4f;

    public const float PopX = 92f, PopY = -66f, RowPitch = 19f;
    public const float PopLife = 0.85f, PopFade = 0.25f, PopGroupWindow = 0.45f;
    public const float MultiX = 92f, MultiY = -50f, MultiLife = 1.15f;
    public const int PopSize = 16, MultiSize = 20;

    public const float MarkerFarM = 15f, MarkerFarFullM = 25f;

    public const int HintMatchLimit = 5;

    /// <param name="m">The mode.</param>
    /// <param name="sinceSwap">Seconds; negative before the first change of weapons.</param>
    public static float WeaponNameAlpha(HudMode m, float sinceSwap) =>
        m == HudMode.Full ? 1f : sinceSwap < 0f ? 0f : 1f - Maths.Clamp01((sinceSwap - WeaponNameHold) / WeaponNameFade);

    /// <summary>Place and size of the darkness behind health and money.</summary>
    public static (Vector2 position, Vector2 size) VitalsScrim(bool clean) =>
        clean ? (new Vector2(-100f, -56f), new Vector2(960f, 150f)) : (new Vector2(-100f, -56f), new Vector2(660f, 210f));

    public static bool MoneyPopups(HudMode m, bool waveActive) => m != HudMode.Minimal || !waveActive;

    /// <param name="m">The mode.</param>
    /// <param name="waveActive">A wave is being fought.</param>
    /// <param name="waveComplete">One has just been cleared.</param>
    /// <param name="sinceBrief">Seconds since the wave's challenges were named.</param>
    /// <param name="scoreboard">The scoreboard is up.</param>
    public static bool ChallengeList(HudMode m, bool waveActive, bool waveComplete, float sinceBrief, bool scoreboard) =>
        m == HudMode.Full
            ? waveActive || waveComplete
            : scoreboard || waveComplete || (m == HudMode.Clean && waveActive && sinceBrief is >= 0f and < BriefSeconds);

    public static bool ChallengeTicker(HudMode m, bool waveActive) => m == HudMode.Clean || (m == HudMode.Minimal && !waveActive);

    public static bool ChallengeCentreBanner(HudMode m) => m == HudMode.Full;

    /// <summary>No mode shows them: <see cref="TeamHud"/> says the same over their heads.</summary>
    public static bool CompanionCards => false;

    public static bool StreakBesideCrosshair(HudMode m) => m == HudMode.Full;

    /// <summary>Rewards are told when the wave is over.</summary>
    public static bool HoldRewardNotices(HudMode m, bool waveActive) => m != HudMode.Full && waveActive;

    /// <summary>A message that says what a hint already says is dropped.</summary>
    public static bool CentreArbiter(HudMode m) => m != HudMode.Full;

    public static MarkerText Marker(HudMode m, bool downed, bool offscreen, float dist)
    {
        if (downed) return MarkerText.Revive;
        if (m == HudMode.Full) return offscreen || dist > MarkerFarFullM ? MarkerText.NameDistance : MarkerText.Name;
        return offscreen || dist > MarkerFarM ? MarkerText.Distance : MarkerText.None;
    }

    public static bool HintAllowed(bool hintsOn, int matchIndex, bool shownThisMatch, HudMode m, bool waveActive) =>
        hintsOn && !shownThisMatch && matchIndex is >= 1 and <= HintMatchLimit && !(m == HudMode.Minimal && waveActive);

    public static string HintText(HudHint h) => h switch
    {
        HudHint.Wounded => "WOUNDED - NEXT DOWN TIMER IS HALVED",
        HudHint.LowHealth => "LOW HEALTH - GET TO COVER",
        _ => "",
    };
}

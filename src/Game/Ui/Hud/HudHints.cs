namespace Quellor;

/// <summary>Advice for new players.</summary>
public enum HudHint : byte { Wounded, LowHealth, Count }

/// <summary>Each hint comes once a match, and only in a player's first few.</summary>
public static class HudHints
{
    /// <summary>A match that begins again so soon is the same one.</summary>
    private const float SameMatchSeconds = 5f;

    private static readonly bool[] Shown = new bool[(int)HudHint.Count];

    private static int _matchIndex;
    private static double _lastBegin = -1;

    public static void BeginMatch()
    {
        if (_lastBegin >= 0 && Clock.RealTime - _lastBegin < SameMatchSeconds) return;
        _lastBegin = Clock.RealTime;
        Array.Clear(Shown);
        var before = HudPrefs.HintMatches;
        if (before <= HudRules.HintMatchLimit) HudPrefs.HintMatches = before + 1;
        _matchIndex = before + 1;
    }

    public static bool CanShow(HudHint hint) =>
        hint < HudHint.Count && HudRules.HintAllowed(HudPrefs.Hints, _matchIndex, Shown[(int)hint], HudPrefs.Mode, HudWave.Active);

    public static void MarkShown(HudHint hint)
    {
        if (hint < HudHint.Count) Shown[(int)hint] = true;
    }

    public static bool TryShow(HudHint hint)
    {
        if (!CanShow(hint)) return false;
        MarkShown(hint);
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Array.Clear(Shown);
        (_matchIndex, _lastBegin) = (0, -1);
    }
}

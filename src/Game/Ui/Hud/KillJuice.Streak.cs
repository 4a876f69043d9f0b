namespace Quellor;

// Left of the crosshair: how far the kill that was just made has brought a challenge that the next wound or pause would end.
public sealed partial class KillJuice
{
    private const float StreakX = -70f, StreakY = -58f, StreakLife = 1.2f, StreakFade = 0.4f;
    private const int StreakSize = 16;

    /// <summary>A kill and a step of a challenge belong together when they are no more seconds apart than this, whichever is told first.</summary>
    private const float PairWindow = 0.6f;

    /// <summary>One kill may bring two challenges on: steps that are no more seconds apart stand below each other.</summary>
    private const float SameKill = 0.05f;

    private static KillJuice? _shown;

    private readonly UiText _streak;
    private float _streakAge = -1f, _streakPop;

    /// <summary>What is to be shown, and since when; long ago once it has been.</summary>
    private (string Text, float At) _step = ("", -99f);

    /// <summary>The latest step, and the latest of the other challenge.</summary>
    private (string Text, ChallengeKind Kind, float At) _latest = ("", default, -99f), _other = ("", default, -99f);

    public static void OnChallengeStep(ChallengeKind kind, int progress, int goal)
    {
        if (_shown is not { } own || kind is not (ChallengeKind.Frenzy or ChallengeKind.CleanStreak) || !HudRules.StreakBesideCrosshair(HudPrefs.Mode)) return;
        var text = $"{ChallengeRules.Label(kind)}  {Numbers.Of(progress)}/{Numbers.Of(goal)}";
        // One blast may kill several, and each brings both on: only how far they have got stays.
        if (own._latest.Kind != kind) own._other = own._latest;
        own._latest = (text, kind, Clock.Time);
        if (Clock.Time - own._other.At <= SameKill) text = $"{own._other.Text}\n{text}";
        own._step = (text, Clock.Time);
        if (Clock.Time - own._lastKill <= PairWindow) own.ShowStreak();
    }

    private UiText MakeStreak(UiRect root)
    {
        _shown = this;
        var text = UiKit.Text("Streak", root, Middle, Vector2.One, new(StreakX, StreakY), new(320f, 26f), StreakSize, TextAlign.TopRight, UiKit.Accent, bold: true);
        text.Enabled = false;
        return text;
    }

    private void ShowStreak()
    {
        _streak.Text = _step.Text;
        _step.At = -99f;
        (_streak.Enabled, _streakAge, _streakPop) = (true, 0f, 1f);
    }

    private void TickStreak(float delta)
    {
        if (_streakAge < 0f) return;
        _streakAge += delta;
        if (_streakAge >= StreakLife)
        {
            (_streakAge, _streak.Enabled) = (-1f, false);
            return;
        }

        _streakPop = Maths.MoveTowards(_streakPop, 0f, 6f * delta);
        _streak.Rect.Scale = new Vector2(1f + 0.25f * _streakPop);
        _streak.Color = UiKit.Accent.WithAlpha(0.9f * Maths.Clamp01((StreakLife - _streakAge) / StreakFade));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _shown = null;
}

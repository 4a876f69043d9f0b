namespace Quellor;

// How long a break lasts: longer after a boss, for a squad that struggles, and for whoever buys on a phone.
public sealed partial class WaveDirector
{
    private const float TouchExtra = 15f;
    private const float TouchExtraAfterFifth = 30f;
    private const float TouchExtraAfterBoss = 25f;
    private const float GrowOnlyAbove = 5f;
    private const int LongTouchBreakFrom = 100;
    private const float Struggling = -0.4f;

    private float _breakDesktopLen;
    private float _breakTouchLen;
    private bool _breakMayGrow;

    /// <summary>This device is a phone, whatever it is played with, or is played by touch.</summary>
    public static bool LocalOnPhone => Device.IsMobile || Device.Hands == Hands.Touch;

    private static bool AnyHumanOnTouch()
    {
        if (LocalOnPhone) return true;
        foreach (var body in Combatant.PlayerSide)
            if (body.Object.Get<PlayerNet>() is { } player && (player.Stance & PlayerNet.StanceTouch) != 0) return true;
        return false;
    }

    private float FirstBreak() => CheckpointRun.FirstBreakSeconds(TouchBreakPick(DirectorTuning.FirstIntermission, TouchBreaks.First));

    private float NextIntermissionLength() => IntermissionBefore(CurrentWave + 1, BossBreakWave);

    internal float IntermissionBefore(int next, bool afterBoss)
    {
        var tier = TierOf(next);
        var today = (afterBoss ? DirectorTuning.PostBossIntermission : DirectorTuning.Intermission) + _squad.intermissionExtra;
        if (_paceBias < Struggling) today += DirectorTuning.StruggleIntermissionBonus;
        return TouchBreakPick(ClimbTuning.Intermission(tier, today), TouchBreakLength(tier, today, afterBoss));
    }

    private static float TouchBreakLength(int tier, float today, bool afterBoss)
    {
        var extra = afterBoss ? TouchExtraAfterBoss : TouchBreaks.AfterFifth(tier) ? TouchExtraAfterFifth : TouchExtra;
        var touch = ClimbTuning.Intermission(tier, today + extra);
        return tier >= LongTouchBreakFrom ? Math.Max(TouchBreaks.Final, touch) : touch;
    }

    /// <summary>The length to start with. A break for keyboards may still grow when somebody turns out to play by touch.</summary>
    private float TouchBreakPick(float desktop, float touch)
    {
        if (AnyHumanOnTouch())
        {
            _breakMayGrow = false;
            return touch;
        }

        (_breakTouchLen, _breakDesktopLen, _breakMayGrow) = (touch, desktop, desktop < touch);
        return desktop;
    }

    private void GrowTouchBreak()
    {
        if (!_breakMayGrow) return;
        if (Phase is WavePhase.Active or WavePhase.Halted) _breakMayGrow = false;
        if (Phase != WavePhase.Intermission || !AnyHumanOnTouch()) return;
        _breakMayGrow = false;
        if (_intermissionLeft <= GrowOnlyAbove) return;
        _intermissionLeft = TouchBreaks.Upgrade(_intermissionLeft, _breakDesktopLen, _breakTouchLen);
        _intermissionSeconds.Value = (int)MathF.Ceiling(Math.Max(0f, _intermissionLeft));
    }
}

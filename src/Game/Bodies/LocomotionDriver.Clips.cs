namespace Quellor;

/// <summary>
/// Movements of the whole body that are asked for by name. Whoever asks gets false, or nothing happens, when the body can't do it
/// now; it then shows what it can by itself.
/// </summary>
public sealed partial class LocomotionDriver
{
    /// <summary>Metres a second.</summary>
    private const float WalksOffFrom = 1f;

    private float _getUpUntil, _staggersFrom, _staggerUntil, _fullUntil;

    public bool Kneeling { get; private set; }

    /// <summary>A movement that lasts until it is ended, or 0.</summary>
    public int BaseHold { get; private set; }

    /// <summary>A lasting movement has the whole body, or the last one that ends it.</summary>
    public bool IsAtWork => BaseHold != 0 || Clock < _fullUntil;

    /// <summary>The same, or a stagger has it.</summary>
    public bool BaseClipOwned => IsAtWork || Clock < _staggerUntil;

    private bool IsProne => _proneOn || _lying > 0f;

    public void SetKneel(bool on)
    {
        if (!_config.HasKneel || !_puppet.Animated || on == Kneeling || (on && (IsProne || Airborne))) return;
        Kneeling = on;
        Turning = false;
        _anim.CrossFade(on ? BodyStates.KneelDown : BodyStates.KneelUp, 0.15f);
    }

    /// <summary>From lying on the back to the feet, within so many seconds.</summary>
    public bool PlayGetUp(float seconds)
    {
        if (!_config.HasGetUp || !_puppet.Animated) return false;
        _anim.Set(GetUpRate, Math.Clamp(_config.GetUpLength * (LocomotionConfig.GetUpExit - LocomotionConfig.GetUpFrom) / Math.Max(seconds, 0.3f), 0.8f, 3f));
        _anim.CrossFade(BodyStates.GetUp, 0.2f, start: _config.GetUpLength * LocomotionConfig.GetUpFrom);
        _getUpUntil = Clock + seconds;
        Kneeling = Turning = false;
        return true;
    }

    public bool PlayStagger()
    {
        if (!_config.HasStagger || !_puppet.Animated || IsProne || Airborne || Busy || Speed > AnimHookup.StaggerMaxSpeed) return false;
        _anim.CrossFade(BodyStates.StaggerHeavy, 0.06f);
        (_staggersFrom, _staggerUntil) = (Clock, Clock + AnimHookup.StaggerLength - 0.04f);
        Turning = false;
        return true;
    }

    /// <summary>Kneels beside somebody and tends them, until <see cref="PlayHelpUp"/> or <see cref="StopBaseHold"/>.</summary>
    /// <param name="elapsed">Seconds since it began.</param>
    public bool PlayRevive(float elapsed) => _config.HasRevivePair && !IsProne && Work(
        elapsed, BodyStates.ReviveEnter, AnimHookup.ReviveEnterLength, BodyStates.ReviveLoop, AnimHookup.ReviveLoopLength);

    public bool PlayRepair(float elapsed) => _config.HasRepairClips && !IsProne && Work(
        elapsed, BodyStates.RepairEnter, AnimHookup.RepairEnterLength, BodyStates.RepairLoop, AnimHookup.RepairLoopLength);

    /// <summary>Lies wounded and is tended.</summary>
    public bool PlayDownedLoop(float loopTime, float fade) => _config.HasRevivePair && Hold(BodyStates.DownedLoop, BodyStates.DownedLoop, fade, Math.Max(loopTime, 0f));

    /// <summary>His legs give way, from as low as the hips are by now; he ends as in <see cref="PlayDownedAim"/>.</summary>
    public bool PlayDownedFall() => _config.HasRevivePair && Hold(BodyStates.DownedFall, BodyStates.DownedAim, 0.1f, AnimHookup.DownedFallSinks * Maths.InverseLerp(-0.1f, AnimHookup.DownedFallSunk, _puppet.AnimHipsDy));

    /// <summary>Lies wounded with a gun in the right hand, and goes on fighting.</summary>
    public bool PlayDownedAim(float fade) => _config.HasRevivePair && Hold(BodyStates.DownedAim, BodyStates.DownedAim, fade, 0f);

    /// <summary>Pulls the other one up.</summary>
    public void PlayHelpUp(float elapsed) => Release(BodyStates.HelpUp, _config.HasRevivePair, 0.1f, elapsed, AnimHookup.HelpUpLength - 0.075f);

    /// <summary>Is pulled up.</summary>
    public void PlayDownedGetUp(float elapsed) => Release(BodyStates.DownedGetUp, _config.HasRevivePair, 0.12f, elapsed, AnimHookup.GetUpOnFeet);

    /// <summary>Gets up from the ground without a hand that pulls him.</summary>
    public void PlayDownedStandUp() => Release(BodyStates.DownedStandUp, _config.HasRevivePair, 0.12f, 0f, AnimHookup.GetUpOnFeet);

    public void PlayRepairExit()
    {
        if (BaseHold == BodyStates.RepairLoop) Release(BodyStates.RepairExit, _config.HasRepairClips, 0.1f, 0f, AnimHookup.RepairExitLength - 0.04f);
    }

    /// <summary>For somebody who doesn't wait for the end of his last movement.</summary>
    public void WalkOff()
    {
        if (Clock < _fullUntil && Speed >= WalksOffFrom) GoOn(crouch: false, 0.25f);
    }

    /// <summary>Whoever is on his way again has done with staggers and last movements: his feet would slide.</summary>
    private void GoOn(bool crouch, float fade)
    {
        _staggerUntil = _fullUntil = 0f;
        _anim.CrossFade(Standing(crouch), fade);
    }

    public void StopBaseHold(float fade)
    {
        if (BaseHold == 0) return;
        BaseHold = 0;
        if (_puppet.Animated) _anim.CrossFade(BodyStates.Stand, fade);
    }

    /// <summary>Begins a lasting movement, or joins it where it would be by now.</summary>
    private bool Work(float elapsed, int enter, float enterLength, int loop, float loopLength) => elapsed < enterLength - 0.05f
        ? Hold(enter, loop, 0.15f, Math.Max(elapsed, 0f))
        : Hold(loop, loop, 0.2f, Maths.Repeat(elapsed - enterLength, loopLength));

    private bool Hold(int state, int lasting, float fade, float start)
    {
        if (!_puppet.Animated) return false;
        _anim.CrossFade(state, fade, start: start);
        _staggerUntil = _fullUntil = 0f;
        Kneeling = Turning = Airborne = false;
        BaseHold = lasting;
        return true;
    }

    /// <summary>Ends what was held with a last movement, which may have begun some time ago.</summary>
    private void Release(int state, bool has, float fade, float elapsed, float length)
    {
        BaseHold = 0;
        if (!has || !_puppet.Animated) return;
        _anim.CrossFade(state, fade, start: Math.Clamp(elapsed, 0f, 1.5f));
        _fullUntil = Clock + Math.Max(length - elapsed, 0.1f);
    }
}

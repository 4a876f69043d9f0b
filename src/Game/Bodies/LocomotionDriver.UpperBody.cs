namespace Quellor;

/// <summary>
/// Arms that do something else than the legs. A clip such as a reload comes before anything that is held; what is held comes back
/// by itself afterwards.
/// </summary>
public sealed partial class LocomotionDriver
{
    private float _upperUntil, _reloadAt = -1f, _reloadLength;
    private int _upperHoldEnter;
    private float _holdGraceUntil, _oneShotUntil, _oneShotWeight;
    private int _oneShot;

    /// <summary>Share of the clip that shows during a reload; the rest is left to hands that follow the gun.</summary>
    public float ReloadClipWeight { get; set; } = 1f;

    /// <summary>How far a reload is, from 0 to 1, or -1.</summary>
    public float Reload01 => _reloadAt >= 0f && Clock - _reloadAt < _reloadLength ? (Clock - _reloadAt) / _reloadLength : -1f;

    public bool UpperIsReload { get; private set; }

    /// <summary>Weight of the clip, and what of it shows.</summary>
    public float UpperWeight { get; private set; }

    public float UpperLayerW => UpperWeight * (UpperIsReload ? ReloadClipWeight : 1f);

    /// <summary>What the arms do until told otherwise, or 0.</summary>
    public int UpperHold { get; private set; }

    public float HoldWeight { get; private set; }

    /// <summary>What the arms do once, or 0.</summary>
    public int UpperOneShot => Clock < _oneShotUntil ? _oneShot : 0;

    public void PlayReload(float seconds)
    {
        if (!_puppet.Animated) return;
        seconds = Math.Clamp(seconds, 0.8f, 6f);
        PlayUpper(BodyStates.Reload, Math.Min(seconds, 0.9f * (_lying > 0.5f ? _config.ProneReloadLength : _config.ReloadLength)), 0f);
        UpperIsReload = true;
        (_reloadAt, _reloadLength) = (Clock, seconds);
    }

    public void StopReload()
    {
        if (_reloadAt < 0f) return;
        _upperUntil = 0f;
        _reloadAt = -1f;
    }

    /// <param name="clipOffset">Seconds into the clip at which it begins.</param>
    public void PlayUpper(int state, float seconds, float clipOffset)
    {
        var prone = _lying > 0.5f;
        if (!_puppet.Animated || (prone && state != BodyStates.Reload)) return;
        _anim.CrossFade(prone ? BodyStates.ProneReload : state, 0.12f, LocomotionConfig.UpperLayer, clipOffset);
        UpperIsReload = false;
        _upperUntil = Clock + seconds;
    }

    /// <summary>Gives the arms something lasting; 0 ends it.</summary>
    /// <param name="enterVia">A movement that leads there, or 0.</param>
    public void SetUpperHold(int state, int enterVia, float enterSeconds, float fade)
    {
        if (state == UpperHold) return;
        (UpperHold, _upperHoldEnter) = (state, enterVia);
        if (state == 0 || !_puppet.Animated || UpperOneShot != 0 || Clock < _upperUntil) return;
        _anim.CrossFade(_upperHoldEnter != 0 ? _upperHoldEnter : state, _upperHoldEnter != 0 ? Math.Min(fade, 0.1f) : fade, LocomotionConfig.UpperLayer);
        _holdGraceUntil = Clock + (_upperHoldEnter != 0 ? enterSeconds : fade);
    }

    public void PlayUpperOneShot(int state, float seconds, float startAt, float fade)
    {
        if (!_puppet.Animated || _lying > 0.5f) return;
        _anim.CrossFade(state, fade, LocomotionConfig.UpperLayer, Math.Max(startAt, 0f));
        _oneShot = state;
        _oneShotUntil = _holdGraceUntil = Clock + Math.Max(seconds, 0.05f);
    }

    private void TickUpperClip(float dt) => UpperWeight = Maths.MoveTowards(UpperWeight, Clock < _upperUntil ? 1f : 0f, 7f * dt);

    private void TickHolds(float dt)
    {
        var once = UpperOneShot != 0;
        HoldWeight = Maths.MoveTowards(HoldWeight, UpperHold != 0 ? 1f : 0f, 6f * dt);
        _oneShotWeight = Maths.MoveTowards(_oneShotWeight, once ? 1f : 0f, (once ? 14f : 7f) * dt);
        if (!once && UpperHold != 0 && Clock >= _upperUntil && Clock >= _holdGraceUntil
            && !_anim.InTransition(LocomotionConfig.UpperLayer) && _anim.State(LocomotionConfig.UpperLayer) != UpperHold)
        {
            _anim.CrossFade(UpperHold, 0.2f, LocomotionConfig.UpperLayer);
            _holdGraceUntil = Clock + 0.25f;
        }

        _anim.SetLayerWeight(LocomotionConfig.UpperLayer, Math.Max(UpperLayerW, Math.Max(HoldWeight, _oneShotWeight)));
    }
}

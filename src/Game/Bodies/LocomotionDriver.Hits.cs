namespace Quellor;

/// <summary>Blows that jerk the upper body while the legs go on.</summary>
public sealed partial class LocomotionDriver
{
    /// <summary>Seconds after a heavy blow in which lighter ones don't show.</summary>
    private const float BigHitSeconds = 0.45f;

    private float _bigHitUntil;

    /// <summary>Neither lying nor kneeling nor doing something with the whole body.</summary>
    private bool CanFlinch => _puppet.Animated && !IsProne && !Kneeling && !BaseClipOwned;

    /// <summary>A heavy blow.</summary>
    /// <param name="travelLocal">The way the shot travels, seen from the body.</param>
    public void PlayHitReaction(Vector3 travelLocal, float weight)
    {
        if (!_config.HasHit || weight <= 0.02f || !CanFlinch || Clock < _getUpUntil) return;
        Jerk(HeavyBlow(travelLocal), 0.04f, weight);
        _bigHitUntil = Clock + BigHitSeconds;
    }

    public void PlayHitReaction(Vector3 travelLocal, float weight, bool big)
    {
        if (big) PlayHitReaction(travelLocal, weight);
        else if (_config.HasFlinch && weight > 0.02f && CanFlinch && Clock >= _getUpUntil && Clock >= _bigHitUntil)
            Jerk(AnimHookup.PickFlinch(travelLocal) switch
            {
                AnimHookup.Flinch.Front => BodyStates.FlinchFront,
                AnimHookup.Flinch.Back => BodyStates.FlinchBack,
                AnimHookup.Flinch.Left => BodyStates.FlinchLeft,
                _ => BodyStates.FlinchRight,
            }, 0.03f, weight);
    }

    public void PlayShieldBlock(float weight)
    {
        if (_config.HasShieldBlock && CanFlinch && Clock >= _bigHitUntil) Jerk(BodyStates.ShieldBlock, 0.03f, weight);
    }

    private int HeavyBlow(Vector3 travelLocal) =>
        _anim.Is(Crouch) ? BodyStates.HitCrouch
        : Speed > 1.2f ? BodyStates.HitWalk
        : AnimHookup.PickFlinch(travelLocal) switch
        {
            AnimHookup.Flinch.Back => BodyStates.HitBack,
            AnimHookup.Flinch.Front => Dice.Effects.Chance(0.5f) ? BodyStates.HitFront : BodyStates.HitRifle,
            AnimHookup.Flinch.Left => BodyStates.HitLeft,
            _ => BodyStates.HitRight,
        };

    /// <summary>The movement ends by itself, so that nobody has to fade the layer out.</summary>
    private void Jerk(int state, float fade, float weight)
    {
        _anim.CrossFade(state, fade, LocomotionConfig.HitLayer);
        _anim.SetLayerWeight(LocomotionConfig.HitLayer, weight);
    }
}

namespace Quellor;

// Recoil, hits taken, and the wavering of the hands: everything that moves the aim itself. Degrees; x is up, y is right.
public sealed partial class CameraRig
{
    private const float FlinchCap = 6f;

    /// <summary>As far from the horizon as kicks and hits turn the aim and the view.</summary>
    private const float SteepestAim = 88f;

    /// <summary>Sway from the hip and aimed.</summary>
    public float hipSway = 0.05f, adsSway = 0.12f;

    /// <summary>Factor on the sway when lying.</summary>
    public float proneSwayScale = 0.35f;

    /// <summary>Written each frame by the combat: the perks' share of the sway, and whether the gun's scope wobbles as it comes up.</summary>
    public float swayScale = 1f;
    public bool feelSettleScope;

    private Vector2 _recoil, _recoverable;
    private Vector2 _flinch, _flinchVelocity;
    private float _sinceShot = 99f;

    /// <summary>Seconds of this frame for which the recoil has returned already.</summary>
    private float _recovered;
    private float _settleTime = -1f;

    /// <summary>Seconds by which near misses have hurried the sway along.</summary>
    private float _hurried;

    public float AdsBlend { get; private set; }

    /// <summary>0 to 1: how close the bullets pass.</summary>
    public float Suppression { get; private set; }

    public void SetSuppression(float value) => Suppression = Maths.Clamp01(value);

    /// <summary>Recoil with chance to the side.</summary>
    /// <param name="vertical">Degrees up.</param>
    /// <param name="horizontal">Degrees to the right, and the range of chance.</param>
    /// <param name="recoverFraction">The share that returns by itself; the rest stays in the player's aim.</param>
    public void Kick(float vertical, float horizontal, float recoverFraction) =>
        KickExact(vertical, horizontal * 0.25f + Dice.Effects.Range(-horizontal, horizontal), recoverFraction);

    /// <param name="late">Seconds since the shot was due. What had returned by then was less, what returns after it more.</param>
    public void KickExact(float vertical, float horizontal, float recoverFraction, float late = 0f)
    {
        Recover(Math.Max(0f, Clock.Delta - late - _recovered));
        _sinceShot = 0f;
        var kick = new Vector2(vertical, horizontal);
        _recoil += kick;
        _recoverable += kick * recoverFraction;
    }

    /// <summary>Pulling down against the recoil uses up what would have returned, instead of counting twice.</summary>
    public void Compensate(float pitchDown)
    {
        if (pitchDown <= 0f || _recoverable.X <= 0f) return;
        var used = Math.Min(pitchDown, _recoverable.X);
        _recoverable.X -= used;
        _recoil.X -= used;
        if (motor.Exists()) motor.AddLook(0f, -used);
    }

    public void Flinch(float up, float right)
    {
        _flinch += new Vector2(up, right);
        var length = _flinch.Length();
        if (length > FlinchCap) _flinch *= FlinchCap / length;
    }

    /// <summary>Whoever looks straight up isn't turned over backwards by a hit: his radar would whirl round.</summary>
    private static float Upright(float pitch) => Math.Clamp(pitch, -SteepestAim, SteepestAim);

    private void RecoverRecoil(float delta)
    {
        Recover(Math.Max(0f, delta - _recovered));
        _recovered = 0f;
        if (!motor.Exists()) return;
        // Fast guns kick again before the last kick returns: firing on straight up, one would tip over backwards.
        var over = Math.Max(0f, _recoil.X - motor.Pitch - SteepestAim);
        _recoil.X -= over;
        _recoverable.X -= over;
        // What doesn't return is where the player aims from now on.
        var stays = _recoil - _recoverable;
        if (stays == Vector2.Zero) return;
        motor.AddLook(stays.Y, -stays.X);
        _recoil -= stays;
    }

    private void Recover(float time)
    {
        _recovered += time;
        _sinceShot += time;
        var left = _recoverable.Length();
        if (left <= 0f) return;
        var back = _recoverable * (1f - FeelV4Recoil.RecoverStep(left, time, _sinceShot) / left);
        _recoverable -= back;
        _recoil -= back;
    }

    private Vector2 Sway()
    {
        var size = Maths.Lerp(hipSway, adsSway, AdsBlend) * ProneScale(proneSwayScale);
        if (motor.Exists() && motor.IsCrouching) size *= 0.8f;
        size *= swayScale * (1f + Suppression) * (1f + _breath * 0.8f * (1f - AdsBlend));
        if (size <= 0f) return Vector2.Zero;
        var time = Clock.Time + _hurried;
        return new Vector2(Noise.At(time * 0.45f, 3.1f) - 0.5f, Noise.At(7.7f, time * 0.37f) - 0.5f) * (2f * size);
    }

    private Vector2 SettleSway()
    {
        var size = FeelV4Extras.SettleAmp(_settleTime, AdsBlend, feelSettleScope) * ProneScale(proneSwayScale);
        if (size <= 0f) return Vector2.Zero;
        var time = Clock.Time * FeelV4Extras.SettleNoiseRate;
        FeelV4Extras.SettleOffset(size * Maths.Clamp01(swayScale), Noise.At(time, 11.3f), Noise.At(5.9f, time), out var pitch, out var yaw);
        return new Vector2(pitch, yaw);
    }

    private float ProneScale(float lying) => motor.Exists() ? 1f + Maths.Clamp01(motor.ProneBlend) * (lying - 1f) : 1f;
}

namespace Quellor;

// A dog has thrown itself upon the player: he can't walk or shoot, looks it in the face, and has one blow to get free.
public sealed partial class PlayerCombat
{
    /// <summary>Seconds after the moment to strike back until the player is free without a word from the host.</summary>
    private const float ForgetsPin = 2f;

    /// <summary>Degrees that the view looks down at the dog, and how fast it is dragged there.</summary>
    private const float PinnedPitch = 38f, PinnedTurnRate = 360f, PinnedPitchRate = 160f;

    /// <summary>Degrees a second in which he looks up again, unless he looks about himself.</summary>
    private const float RisingRate = 90f;

    private EnemyAI? _pinDog;

    /// <summary>It holds him a moment longer than he may strike back.</summary>
    private bool _isPinned;

    private float _pinStart;
    private float _pinWindow;
    private bool _looksUp;

    /// <summary>He may strike back now.</summary>
    public bool DogPinned => _isPinned && Clock.Time - _pinStart < _pinWindow;

    /// <summary>What is left of that, 1 to 0.</summary>
    public float DogPinLeft01 => DogPinned ? 1f - (Clock.Time - _pinStart) / _pinWindow : 0f;

    /// <param name="window">Seconds to strike back.</param>
    public void BeginPin(EnemyAI dog, float window)
    {
        (_isPinned, _pinDog, _pinStart, _pinWindow) = (true, dog, Clock.Time, window);
        (_meleeTimer, _swapTimer, AdsBlend) = (0f, 0f, 0f);
        // A gun that was on its way up won't go off now.
        _tapTime = _launcherTap = -1f;
        _menu.Live()?.Close();
        Current?.CancelReload();
        Current?.CancelLauncherReload();
        if (motor.Exists()) motor.Frozen.Hold(this);
        if (rig.Live() is { } eyes)
        {
            eyes.LandingDip(1.4f * GameSettings.CameraShake);
            eyes.AddTrauma(0.6f);
        }

        OwnerSound(Sfx.Hurt, 0.7f, 0.9f);
    }

    public void EndPin(bool mauled)
    {
        if (!_isPinned) return;
        (_isPinned, _pinDog, _looksUp) = (false, null, true);
        if (motor.Exists()) motor.Frozen.Release(this);
        if (mauled) rig.Live()?.AddTrauma(0.5f);
    }

    /// <summary>The dog has dragged his view to the ground.</summary>
    private void LookUp(Vector2 looks, float delta)
    {
        _looksUp = motor.Exists() && looks == Vector2.Zero && motor.Pitch > 0f;
        if (_looksUp) motor!.SetLook(motor.Yaw, Maths.MoveTowards(motor.Pitch, 0f, RisingRate * delta));
    }

    private void TickPin(ref InputFrame frame, float delta, bool helpless)
    {
        if (!_isPinned)
        {
            if (_looksUp) LookUp(frame.lookDegrees, delta);
            return;
        }

        if (helpless || _pinDog.Live() is not { IsDead: false } dog || Clock.Time - _pinStart > _pinWindow + ForgetsPin)
        {
            EndPin(mauled: false);
            return;
        }

        var blow = frame.meleePressed;
        frame = default;
        frame.meleePressed = blow;
        if (!motor.Exists()) return;
        var way = (dog.Transform.Position - Transform.Position).Flat();
        var yaw = way.Length() > 0.1f ? Look.YawOf(way) : motor.Yaw;
        motor.SetLook(Maths.MoveTowardsAngle(motor.Yaw, yaw, PinnedTurnRate * delta), Maths.MoveTowards(motor.Pitch, PinnedPitch, PinnedPitchRate * delta));
    }
}

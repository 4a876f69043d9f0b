namespace Quellor;

/// <summary>Sits on a model whose movements tell of things that happen in them, passes these on, and lets the hands be heard.</summary>
public sealed class AnimEventRelay : Component
{
    /// <summary>Seconds before the same hands may be heard again.</summary>
    private const float ClickPause = 0.1f, RattlePause = 0.12f;

    private Animator? _animator;
    private float _nextFoley;

    /// <summary>Every event of a clip, by its text.</summary>
    public Signal<string> Fired { get; } = new();

    public static AnimEventRelay? Ensure(SceneObject? model) => model.Exists() ? model.GetOrAdd<AnimEventRelay>() : null;

    public void AnimEvent(string name)
    {
        Fired.Raise(name);
        if (Clock.Time < _nextFoley) return;
        switch (name)
        {
            case "MagTap":
                Click(Sfx.MagIn, 1.15f);
                break;
            case "ChargeHandle":
                Click(Sfx.BoltRack, 1.1f);
                break;
            case "LauncherGrab" or "Release" or "LauncherOnBack" or "ReviveTouch" or "Press" or "HandClasp":
                AudioPlayer.Play3D(SoundBank.GearRattle(), Transform.Position + Vector3.UnitY * 0.9f, 0.22f, Dice.Effects.Range(0.95f, 1.05f), 14f);
                _nextFoley = Clock.Time + RattlePause;
                break;
            case "FootPlantBack" or "FootPlantReturn":
                LocomotionDriver.StepSound(Transform.Position, 0.22f, running: false);
                break;
        }
    }

    protected override void OnEnabled()
    {
        _animator = Object.Get<Animator>();
        if (_animator.Exists()) _animator.ClipEvent += AnimEvent;
    }

    protected override void OnDisabled()
    {
        if (_animator.Exists()) _animator.ClipEvent -= AnimEvent;
    }

    private void Click(Sfx sound, float pitch)
    {
        AudioPlayer.Play3D(sound, Transform.Position + Vector3.UnitY * 1.2f, 0.18f, pitch, 12f);
        _nextFoley = Clock.Time + ClickPause;
    }
}

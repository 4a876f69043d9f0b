namespace Quellor;

// A shield on the left arm: it comes up from the back, goes before the body while it is raised, and leaves the gun to the right hand.
public sealed partial class WeaponViewModel
{
    private const float GuardTime = 0.22f;

    private bool _slings;

    /// <summary>With the shield goes a gun that another one comes up for: 1 when it is out of view.</summary>
    private float _sinks;

    private void HoldShield(float delta)
    {
        var arms = _arms!;
        arms.GuardBlend = Maths.MoveTowards(arms.GuardBlend, _equipment.Live() is { ShieldIsRaised: true } ? 1f : 0f, delta / GuardTime);
        _sinks = Maths.MoveTowards(_sinks, _slings && _next is not null ? 1f : 0f, delta / (LowerShare * _swapTime));
        var onArm = _equipment.Live() is { ShieldOnArm: true };
        if (onArm)
        {
            _slings = false;
            // It may have been on its way to the back.
            arms.Stop("sling");
            if (!arms.ShieldGunSet)
            {
                // A gun that needs both hands goes down first, unless he strikes.
                if (_next is not null && arms.IsPlaying("swap_out") && _combat.Live() is not { IsMeleeing: true }) return;
                CompleteSwap();
                arms.SetShieldGunSet(true);
                arms.Play("arm");
            }

            // A blow or a throw may cut short how it comes up.
            if (!arms.IsPlaying("arm")) arms.ShowShield(true);
        }
        else if (arms.ShieldGunSet && !(_slings && arms.IsPlaying("sling")))
        {
            // The gun that needs both hands comes up after it.
            var speed = _next is null ? 1f : arms.ClipLength("sling") / (LowerShare * _swapTime);
            if (!_slings && arms.Play("sling", 0f, speed, 0.05f)) _slings = true;
            else arms.SetShieldGunSet(_slings = false);
        }
    }
}

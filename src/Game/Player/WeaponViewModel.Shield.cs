namespace Quellor;

// A shield on the left arm: it comes up from the back, goes before the body while it is raised, and leaves the gun to the right hand.
public sealed partial class WeaponViewModel
{
    private const float GuardTime = 0.22f;

    private bool _slings;

    private void HoldShield(float delta)
    {
        var arms = _arms!;
        arms.GuardBlend = Maths.MoveTowards(arms.GuardBlend, _equipment.Live() is { ShieldIsRaised: true } ? 1f : 0f, delta / GuardTime);
        var onArm = _equipment.Live() is { ShieldOnArm: true };
        if (onArm)
        {
            _slings = false;
            if (!arms.ShieldGunSet)
            {
                CompleteSwap();
                arms.SetShieldGunSet(true);
                arms.Play("arm");
            }

            // A blow or a throw may cut short how it comes up.
            if (!arms.IsPlaying("arm")) arms.ShowShield(true);
        }
        else if (arms.ShieldGunSet && !(_slings && arms.IsPlaying("sling")))
        {
            if (!_slings && arms.Play("sling", 0f, 1f, 0.05f)) _slings = true;
            else arms.SetShieldGunSet(_slings = false);
        }
    }
}

namespace Quellor;

// Throwing, planting, and what the left hand holds up until then. Whatever was begun leaves the hand when the clip says so.
public sealed partial class WeaponViewModel
{
    /// <summary>Where clips stand still while a mine, the remote or a throw is held, in seconds.</summary>
    private const float ClaymoreHeld = 0.42f, DetonatorHeld = 0.30f, ThrowHeld = 0.30f;

    /// <summary>When a hand that throws is at the belt, before and after.</summary>
    private const float AtBelt = 0.12f, BackAtBelt = 0.78f;

    private HeldGear _heldShown;
    private bool _throwHeld;
    private float _handsFull;

    /// <summary>The template of what a hand holds for this.</summary>
    public static string GearModel(EquipmentUse use) => use switch
    {
        EquipmentUse.Claymore => "Claymore",
        EquipmentUse.StrikeMarker => "SignalGrenade",
        EquipmentUse.Flashbang => "StunGrenade",
        EquipmentUse.C4 => "C4Charge",
        EquipmentUse.Detonate => "C4Remote",
        _ => "FragGrenade",
    };

    private void OnEquipmentUsed(EquipmentUse use)
    {
        if (use == EquipmentUse.Detonate)
        {
            if (_arms!.DetonatorShown) _arms.PressDetonator();
            return;
        }

        _arms!.SetDetonator(false);
        var plants = use == EquipmentUse.Claymore;
        var held = plants && _heldShown == HeldGear.Claymore;
        _heldShown = HeldGear.None;
        if (!plants) _arms.SetThrowItem(use == EquipmentUse.Frag ? null : Templates.Find(GearModel(use)));
        CompleteSwap();
        var begun = plants ? _arms.Play("claymore_plant", held ? ClaymoreHeld : 0f, 1.4f, held ? 0.03f : 0.08f) : RaiseThrow();
        if (!begun) _equipment!.ReleasePending();
    }

    private bool RaiseThrow() => _arms!.Play("grenade_throw", 0.14f, 1.3f, 0.08f);

    /// <summary>Who carries a sentry has no hand left for a gun: 1 when it is out of view.</summary>
    private float HandsFull(float delta)
    {
        const float lowered = 0.2f;
        _handsFull = Maths.MoveTowards(_handsFull, _equipment.Live() is { IsCarryingSentry: true } ? 1f : 0f, delta / lowered);
        return Maths.SmoothStep(0f, 1f, _handsFull);
    }

    /// <summary>A mine or the remote takes the place of the gun.</summary>
    private void HoldGear()
    {
        var (arms, held) = (_arms!, _equipment.Live()?.Held ?? HeldGear.None);
        // The hand has to be rid of its shield first, or of its knife.
        if (held != HeldGear.None && (arms.ShieldGunSet || arms.IsPlaying("melee"))) return;
        switch (held)
        {
            case HeldGear.Detonator:
                var throws = !arms.DetonatorShown && arms.IsPlaying("grenade_throw");
                if (throws && arms.ActionTime < BackAtBelt) return;
                if (!arms.DetonatorShown || !arms.IsPlaying("grenade_throw"))
                {
                    CompleteSwap();
                    arms.Play("grenade_throw", throws ? AtBelt : 0.04f, 1.1f, 0.08f);
                    arms.SetDetonator(true);
                }

                HoldAt("grenade_throw", DetonatorHeld);
                break;
            case HeldGear.Claymore:
                arms.SetDetonator(false);
                if (_heldShown != HeldGear.Claymore || !arms.IsPlaying("claymore_plant"))
                {
                    CompleteSwap();
                    arms.Play("claymore_plant", 0.12f, 1.4f, 0.06f);
                }

                HoldAt("claymore_plant", ClaymoreHeld);
                break;
            default:
                if (_heldShown == HeldGear.Claymore && arms.IsPlaying("claymore_plant")) Raise();
                else if (_heldShown == HeldGear.Detonator && arms.IsPlaying("grenade_throw")) arms.Play("put_away", 0f, 1f, 0.05f);
                else if (_heldShown == HeldGear.Detonator) arms.SetDetonator(false);
                break;
        }

        _heldShown = held;
    }

    /// <summary>A throw waits at its highest point until the key is let go.</summary>
    private void HoldThrow()
    {
        var holds = _equipment.Live() is { IsHoldingThrow: true };
        if (holds)
        {
            // A shield may have come up meanwhile, or a gun, as after the last rocket.
            if (_arms!.Action is null or "swap_out" or "swap_in")
            {
                CompleteSwap();
                RaiseThrow();
            }

            HoldAt("grenade_throw", ThrowHeld);
        }
        else if (_throwHeld && _arms!.IsPlaying("grenade_throw") && _arms.ActionTime < 0.5f)
        {
            _arms.Play("grenade_throw", _arms.ActionTime, 1.3f, 0.02f);
        }

        _throwHeld = holds;
    }

    /// <summary>Hands that turn to something else before a throw is over let it fly at once.</summary>
    private void LetGo()
    {
        if (_equipment.Live() is { HasPendingRelease: true, IsHoldingThrow: false } gear && _arms!.Action is not ("grenade_throw" or "claymore_plant")) gear.ReleasePending();
    }

    private void HoldAt(string clip, float time)
    {
        if (_arms!.IsPlaying(clip) && _arms.ActionTime >= time) _arms.Drive(clip, time, 0.1f);
    }
}

namespace Quellor;

// How far the eye is from the gun while aiming, and how wide it sees the gun then: that depends on the sight.
public sealed partial class WeaponViewModel
{
    /// <summary>Metres from the eye to the gun's origin.</summary>
    private const float LongGunEye = 0.25f, SidearmEye = 0.44f;

    /// <summary>Degrees that the gun is seen under while aiming.</summary>
    private const float AimedView = 47f, LeastAimedView = 36f;

    /// <summary>Share of the picture's height that the window of a reflex sight should fill.</summary>
    private const float ReflexShare = 0.21f, HoloShare = 0.26f, SidearmReflexShare = 0.075f;

    /// <summary>The eye never goes further back than this for a window.</summary>
    private const float MostBack = 0.15f;

    private float _eye = LongGunEye;
    private int _paintVersion = -1, _palette = -1;

    /// <summary>Degrees that the camera of the gun should see while the player aims.</summary>
    public float AimedFieldOfView { get; private set; } = AimedView;

    private void Fit(int mask)
    {
        if (_art is null || _gun is null) return;
        _art.ApplyAttachments(mask);
        Paint();
        _arms?.FindPlaces(_art);
        var view = AimedView;
        var usual = _art.TwoHanded ? LongGunEye : SidearmEye;
        var sight = _art.SightPoint.Z;
        _eye = usual;
        if (Attachments.IsMagnified(_art.Optic)) _eye = Math.Max(0.05f, usual + (0.1f - sight - usual) * 0.7f);
        else if (_art.OpticWindow > 0f) _eye = BehindWindow(usual, out view);
        else _eye += AdsEyeRelief.IronsEyeBack(_gun.data.weaponClass, usual + sight);
        AimedFieldOfView = view;
        _art.ShowReticle(view);
        if (_rig.Exists()) _rig.aimedViewModelFov = view;
    }

    /// <summary>The player may choose other colours while the gun is in hand.</summary>
    private void Paint()
    {
        (_paintVersion, _palette) = (GunProgress.Version, GameSettings.CurrentPalette);
        if (_gun is not null) _art?.ApplyCamo(GunProgress.CamoShown(_gun.data, _gun.Scavenged));
        _art?.ShowReticle(AimedFieldOfView);
    }

    /// <summary>As close as the gun lets the cheek come; if that is too far for the window, the view gets narrower instead.</summary>
    private float BehindWindow(float usual, out float view)
    {
        view = AimedView;
        var share = _art!.Optic == Attachment.Holo ? HoloShare : _art.TwoHanded ? ReflexShare : SidearmReflexShare;
        var away = _art.OpticWindow / (share * 2f * MathF.Tan(AimedView * 0.5f * Maths.DegreesToRadians));
        var possible = _art.SightPoint.Z - _art.OpticEyeLimitZ;
        if (_art.TwoHanded && possible > away && !float.IsInfinity(possible))
        {
            view = Math.Clamp(2f * MathF.Atan(_art.OpticWindow / (share * 2f * possible)) * Maths.RadiansToDegrees, LeastAimedView, AimedView);
            away = possible;
        }

        return Math.Clamp(away - _art.SightPoint.Z, 0f, usual + MostBack);
    }
}

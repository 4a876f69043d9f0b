namespace Quellor;

/// <summary>Attachments on the model. Each is made when first shown and kept.</summary>
public sealed partial class GunArt
{
    /// <summary>How far a longer magazine reaches beyond the usual one.</summary>
    private const float LongMagazine = 1.4f;

    /// <summary>Whatever needs the place where a bipod folds.</summary>
    private static readonly int UnderBarrel = Attachments.All.Where(static kind => Attachments.SlotOf(kind) == AttachmentSlot.Underbarrel).Sum(static kind => 1 << (int)kind);

    private readonly Dictionary<Attachment, Transform?> _mounts = [];
    private readonly Transform? _bipod;
    private readonly bool _ownGrip;

    /// <summary>What is shown, as <see cref="WeaponInstance.AttachmentMask"/> tells it.</summary>
    public int AttachmentMask { get; private set; }

    public Attachment Optic { get; private set; }

    public Attachment MuzzleDevice { get; private set; }

    /// <summary>Where grenades or shells come out of what hangs under the barrel; null without it.</summary>
    public Transform? LauncherMuzzle { get; private set; }

    /// <summary>The left hand closes around an upright grip instead of lying under the gun.</summary>
    public bool HasGrip => _ownGrip || (AttachmentMask & 1 << (int)Attachment.Foregrip) != 0;

    public void ApplyAttachments(int mask)
    {
        if (!root.Exists() || mask == AttachmentMask) return;
        AttachmentMask = mask;
        // Empty pistols stand open; sights are measured with the slide where it belongs. Whoever works it moves it back in this frame.
        if (slide.Exists()) slide.LocalPosition = slideRest;
        ShowBare();
        foreach (var kind in Attachments.All)
        {
            if ((mask & 1 << (int)kind) == 0) continue;
            if (kind == Attachment.ExtendedMag) StretchMagazine();
            else if (MountOf(kind) is { } mount) Fit(kind, mount);
        }

        ShowSights();
        if (_bipod.Exists()) _bipod.Object.SetActive(!_fit.bipodOff || (mask & UnderBarrel) == 0);
    }

    private void ShowBare()
    {
        (Optic, MuzzleDevice, LauncherMuzzle) = (Attachment.None, Attachment.None, null);
        muzzle.LocalPosition = _bareMuzzle;
        gripL.LocalPosition = _bareGripL;
        magRest = _bareMagazine;
        if (magazine.Exists()) (magazine.LocalPosition, magazine.LocalScale) = (_bareMagazine, Vector3.One);
        foreach (var mount in _mounts.Values) mount.Live()?.Object.SetActive(false);
        AimOverIrons();
    }

    private void Fit(Attachment kind, Transform mount)
    {
        mount.Object.SetActive(true);
        switch (Attachments.SlotOf(kind))
        {
            case AttachmentSlot.Optic:
                Optic = kind;
                var glass = mount.FindDeep("Glass") ?? mount;
                SightPoint = root.InverseTransformPoint(glass.Position);
                SightTurn = SightVariantMath.OpticTurn(mount.LocalRotation);
                OpticWindow = Attachments.IsMagnified(kind) ? 0f : LocalBounds(glass, root).Size.Y;
                break;
            case AttachmentSlot.Muzzle:
                MuzzleDevice = kind;
                muzzle.LocalPosition = root.InverseTransformPoint((mount.FindDeep("Front") ?? mount).Position);
                break;
            default:
                if (TwoHanded && mount.FindDeep("Hold") is { } hold) gripL.LocalPosition = root.InverseTransformPoint(hold.Position);
                if (Attachments.IsTubeWeapon(kind)) LauncherMuzzle = mount.FindDeep("Front") ?? mount;
                break;
        }
    }

    /// <summary>Grows downwards: the top stays in the gun.</summary>
    private void StretchMagazine()
    {
        if (magazine.Exists()) magazine.LocalScale = new Vector3(1.04f, LongMagazine, 1.04f);
    }
}

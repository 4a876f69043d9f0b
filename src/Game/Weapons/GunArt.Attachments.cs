namespace Quellor;

/// <summary>
/// Attachments on the model. Each is made when first shown and kept. Their templates are called "Att_" and their kind; an optic's origin is the
/// middle of its foot, a muzzle device's the middle of its rear face, everything else hangs from its origin.
/// </summary>
public sealed partial class GunArt
{
    /// <summary>How far a longer magazine reaches beyond the usual one.</summary>
    private const float LongMagazine = 1.4f;

    private const float SidearmScale = 0.8f;

    private readonly Dictionary<Attachment, Transform?> _mounts = [];

    /// <summary>What is shown, as <see cref="WeaponInstance.AttachmentMask"/> tells it.</summary>
    public int AttachmentMask { get; private set; }

    public Attachment Optic { get; private set; }

    public Attachment MuzzleDevice { get; private set; }

    /// <summary>Where grenades or shells come out of what hangs under the barrel; null without it.</summary>
    public Transform? LauncherMuzzle { get; private set; }

    public bool HasLauncher => LauncherMuzzle.Exists();

    public void ApplyAttachments(int mask)
    {
        if (!root.Exists() || mask == AttachmentMask) return;
        AttachmentMask = mask;
        ShowBare();
        foreach (var kind in Attachments.All)
        {
            if ((mask & 1 << (int)kind) == 0) continue;
            if (kind == Attachment.ExtendedMag) StretchMagazine();
            else if (MountOf(kind) is { } mount) Fit(kind, mount);
        }

        foreach (var iron in _irons) iron.SetActive(Optic == Attachment.None);
        if (scope.Exists()) scope.Object.SetActive(Optic == Attachment.None);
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
                SightTurn = Quaternion.Identity;
                OpticWindow = Attachments.IsMagnified(kind) ? 0f : LocalBounds(glass).Size.Y * glass.LocalScale.Y;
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

    private Transform? MountOf(Attachment kind)
    {
        if (_mounts.TryGetValue(kind, out var known)) return known;
        if (Templates.Find($"Att_{kind}") is not { } template) return _mounts[kind] = null;
        var made = template.Spawn(parent: root);
        var at = Attachments.SlotOf(kind) switch
        {
            AttachmentSlot.Optic => rail.LocalPosition,
            AttachmentSlot.Muzzle => _bareMuzzle,
            _ => under.LocalPosition,
        };
        made.Transform.SetLocalPose(at, Quaternion.Identity);
        made.Transform.LocalScale = new Vector3(_class == WeaponClass.Sidearm ? SidearmScale : 1f);
        SetUp(made);
        // On a pistol the sight sits on the slide and moves with it.
        if (!TwoHanded && slide.Exists() && Attachments.SlotOf(kind) == AttachmentSlot.Optic) made.Transform.SetParent(slide);
        return _mounts[kind] = made.Transform;
    }

    /// <summary>Grows downwards: the top stays in the gun.</summary>
    private void StretchMagazine()
    {
        if (!magazine.Exists()) return;
        magazine.LocalScale = new Vector3(1.04f, LongMagazine, 1.04f);
        magazine.LocalPosition = magRest = _bareMagazine;
    }
}

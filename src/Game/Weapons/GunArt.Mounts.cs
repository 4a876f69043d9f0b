namespace Quellor;

/// <summary>
/// Where each attachment sits. An optic's origin is the middle of its foot, a muzzle device's the middle of its rear face, and everything
/// else hangs from its origin.
/// </summary>
public sealed partial class GunArt
{
    /// <summary>Room between a weapon under the barrel and the magazine behind it, and from its mouth back to the gun's own.</summary>
    private const float MagazineGap = 0.012f, MuzzleGap = 0.07f;

    private Transform? MountOf(Attachment kind)
    {
        if (_mounts.TryGetValue(kind, out var known)) return known;
        var scale = 1f;
        if (GunsmithArt.I?.Model(kind, !TwoHanded, _heavy, out scale) is not { } model) return _mounts[kind] = null;
        var made = model.Spawn(parent: root).Transform;
        made.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        made.LocalScale = new Vector3(scale);
        switch (Attachments.SlotOf(kind))
        {
            case AttachmentSlot.Optic:
                Stand(made, kind, scale);
                break;
            case AttachmentSlot.Muzzle:
                made.LocalPosition = _bareMuzzle - new Vector3(0f, 0f, BeforeBarrel);
                break;
            default:
                made.LocalPosition = Hang(made, kind);
                break;
        }

        SetUp(made.Object);
        // On a pistol the sight sits on the slide and moves with it.
        if (!TwoHanded && slide.Exists() && Attachments.SlotOf(kind) == AttachmentSlot.Optic) made.SetParent(slide);
        return _mounts[kind] = made;
    }

    /// <summary>On the rail, lifted by a block where the gun needs one.</summary>
    private void Stand(Transform optic, Attachment kind, float scale)
    {
        var turn = SightVariantMath.SeatRotation(_variants?.opticSeatUp ?? Vector3.UnitY, out _);
        var gap = Math.Max(0f, (Attachments.IsMagnified(kind) ? _fit.scopeDrop : _fit.dotDrop) + GunFit.Seat(_name, kind));
        var seat = (_variants?.opticSeat ?? _railPoint) + Vector3.Transform(new Vector3(0f, gap, 0f), turn);
        optic.SetLocalPose(SightVariantMath.SeatPosition(seat, turn, Vector3.Zero, scale), turn);
        var height = gap + (_variants?.riser ?? _sockets?.riser ?? 0f);
        if (height <= 0.001f || GunsmithArt.I?.riser is not { } block) return;
        var foot = LocalBounds(optic).Size;
        var riser = block.Spawn(parent: optic).Transform;
        riser.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        riser.LocalScale = new Vector3(Math.Min(foot.X * 0.8f, 0.026f), height / scale + 0.001f, Math.Max(foot.Z * 0.6f, 0.02f));
    }

    /// <summary>Under the barrel, clear of the magazine, and behind the muzzle.</summary>
    private Vector3 Hang(Transform made, Attachment kind)
    {
        var size = LocalBounds(made, root);
        var at = _underPoint;
        if (Attachments.IsTubeWeapon(kind))
        {
            if (magazine.Exists()) at.Z = Math.Max(at.Z, LocalBounds(magazine, root).Max.Z + MagazineGap - size.Min.Z);
            at.Z = Math.Min(at.Z, _bareMuzzle.Z - MuzzleGap - size.Max.Z);
            return at;
        }

        if (kind == Attachment.Laser) at.Z = Math.Min(at.Z, frontZ - size.Max.Z - 0.01f);
        return at + new Vector3(0f, _fit.underRaise + GunFit.Seat(_name, kind), GunFit.SeatZ(_name, kind));
    }
}

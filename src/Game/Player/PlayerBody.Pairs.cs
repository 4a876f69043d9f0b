namespace Quellor;

// A gun in each hand.
public sealed partial class PlayerBody
{
    /// <summary>Metres from the middle to each of the two.</summary>
    private const float FromMiddle = 0.14f;

    /// <summary>Metres by which they go down to be loaded, and degrees by which they are tipped up for it.</summary>
    private const float LoadsLower = 0.12f, LoadsTipped = 32f;

    private GunArt? _second;

    private bool HoldsPair => _second is not null && _body!.Gun == _gun && _body.GunPivot.Object.Active && !_wasDown && !HasShieldOnArm;

    /// <summary>The muzzle in his hands that is nearest to this place.</summary>
    public Vector3? MuzzleNear(Vector3 place)
    {
        var first = Muzzle.Live()?.Position;
        return HoldsPair && first is { } right && _second!.muzzle.Position is var left && Vector3.DistanceSquared(left, place) < Vector3.DistanceSquared(right, place) ? left : first;
    }

    private void TakeSecond(WeaponData? weapon)
    {
        if (_second is { } old && old.root.Exists()) old.root.Object.DestroyNow();
        _second = weapon.Live()?.RewardLeftArt is { } model ? GunArt.Build(model, _body!.Root, Layers.Default, castShadows: true, twoHanded: false, weapon) : null;
        if (_second is not null && IsOwn) LeaveShadow(_second.root);
    }

    private void PartPair(ArmedBody body)
    {
        if (!HoldsPair) return;
        var loads = body.Legs.Reload01 is > 0f and var part ? MathF.Sin(part * MathF.PI) : 0f;
        body.GunPivot.Position += Transform.Right * FromMiddle - Vector3.UnitY * (LoadsLower * loads);
        body.GunPivot.LocalRotation *= Look.Euler(-LoadsTipped * loads, 0f);
    }

    /// <summary>The left hand does as the right one.</summary>
    private void HoldSecond(ArmedBody body, ref HumanoidPuppet.Frame frame)
    {
        if (!HoldsPair) return;
        var pivot = body.GunPivot;
        frame.leftHand = pivot.Position - 2f * FromMiddle * Transform.Right + pivot.TransformDirection(GunHold.LeftWristAlone);
        (frame.palmL, frame.handDirL, frame.fistL) = (pivot.Right, frame.handDirR, true);
    }

    private void PlaceSecond(ArmedBody body)
    {
        if (_second is not { } second || !second.root.Exists()) return;
        var shown = HoldsPair && _gesture is null && _armUp < 0.5f;
        if (second.root.Object.ActiveSelf != shown) second.root.Object.SetActive(shown);
        if (shown) second.root.SetPose(body.Puppet.Bone(HumanBone.LeftHand)!.Position - body.GunPivot.TransformDirection(GunHold.LeftWristAlone), body.GunPivot.Rotation);
    }
}

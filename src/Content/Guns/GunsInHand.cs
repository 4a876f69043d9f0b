namespace Quellor.Content;

/// <summary>Puts guns into the hands of soldiers.</summary>
internal static class GunsInHand
{
    /// <summary>The bore of these guns lies higher than that of the rifle that the soldiers have trained with.</summary>
    private static readonly Vector3 Lower = new(0f, -0.012f, 0f);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyLooks.GiveGun = Give;

    private static Transform? Give(Skeleton body, WeaponData? weapon)
    {
        var looks = EnemyLoadout.Looks(weapon);
        if (ArtRegistry.I?.Weapon(looks) is not { } model || body.Bone(HumanBone.RightHand) is not { } hand) return null;
        var gun = GunArt.Build(model, hand, hand.Object.Layer, castShadows: true, looks!.weaponClass != WeaponClass.Sidearm, looks);
        gun.root.SetLocalPose(RifleHold.FromRightHand + Vector3.Transform(Lower, RifleHold.InRightHand), RifleHold.InRightHand);
        return gun.muzzle;
    }
}

namespace Quellor;

/// <summary>The gun in the player's own view.</summary>
public sealed partial class WeaponViewModel : Component
{
    public Transform Muzzle => Transform;

    public void Show(WeaponInstance gun, float equipTimeScale) { }

    public void SetAttachments(int mask) { }

    public void PlayFire(WeaponInstance gun, float adsBlend) { }
}

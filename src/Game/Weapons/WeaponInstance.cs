namespace Quellor;

/// <summary>One carried gun.</summary>
[Pending("Weapon data and weapon state")]
public sealed partial class WeaponInstance(WeaponData data, bool full = true)
{
    public readonly WeaponData data = data;

    /// <summary>Factor on damage, set by companions and enemies.</summary>
    public float damageScale = 1f;

    public int Mag { get; private set; } = full ? data.magSize : 0;

    public bool IsReloading => false;

    public void Tick(float delta) { }

    public void ReleaseTrigger() { }

    public bool StartReload() => false;

    public bool CanFireNow(float time) => false;

    public bool TryFire(
        float time, Vector3 origin, Vector3 forward, Vector3 up, float spread, SceneObject? owner, Team team, Vector3 muzzle, out ShotReport report)
    {
        report = default;
        return false;
    }
}

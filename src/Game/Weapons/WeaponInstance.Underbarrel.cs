/*
 * Runs the second weapon with its own rounds, reserve and timers, apart from those of the main
 * gun. TryFireLauncher only spends a round and sets the pause; the reserve is drawn on when
 * TickLauncher runs a reload out. Tick doesn't call TickLauncher, so the holder has to. Mounting
 * something in the underbarrel slot sets the counts anew and stops a reload.
 */
namespace Quellor;

/// <summary>The grenade launcher or the shotgun under the barrel. Who fires it makes the grenade or the blast.</summary>
public sealed partial class WeaponInstance
{
    public const int LauncherCapacity = 1, LauncherReserveMax = 2;
    public const int UnderShotgunCapacity = 4, UnderShotgunReserveMax = 4;

    /// <summary>Seconds.</summary>
    public const float LauncherReloadBase = 2.3f, LauncherCycle = 0.35f;

    /// <summary>Seconds. One reload fills all four shells.</summary>
    public const float UnderShotgunReloadBase = 2.4f, UnderShotgunCycle = 0.6f;

    private float _launcherReloadTimer;
    private float _launcherNextFire;

    public Signal LauncherReloadStarted { get; } = new();
    public Signal LauncherReloadFinished { get; } = new();

    public int LauncherLoaded { get; private set; }

    public int LauncherReserve { get; private set; }

    public bool LauncherReloading { get; private set; }

    public bool HasLauncher => Has(Attachment.Launcher);

    public bool HasUnderShotgun => Has(Attachment.Shotgun);

    public bool HasUnderbarrelWeapon => HasLauncher || HasUnderShotgun;

    /// <summary>
    /// Gives the launcher's 1 even with nothing under the barrel, so ask HasUnderbarrelWeapon
    /// first.
    /// </summary>
    public int TubeCapacity => HasUnderShotgun ? UnderShotgunCapacity : LauncherCapacity;

    public int TubeReserveMax => HasUnderShotgun ? UnderShotgunReserveMax : LauncherReserveMax;

    /// <summary>
    /// A gun with nothing under the barrel counts as full, as there is nothing to refill.
    /// </summary>
    public bool LauncherFull => !HasUnderbarrelWeapon || (LauncherLoaded >= TubeCapacity && LauncherReserve >= TubeReserveMax);

    public bool LauncherCanReload => HasUnderbarrelWeapon && !LauncherReloading && LauncherLoaded < TubeCapacity && LauncherReserve > 0;

    public float LauncherReloadTime => HasUnderShotgun ? UnderShotgunReloadBase * (perks.Live()?.ReloadTimeScale ?? 1f) : LauncherReloadBase * (perks.Live()?.LauncherReloadTimeScale ?? 1f);

    /// <summary>
    /// With 0.575 s left of 2.3 s this is 0.75; the lower bound rules out a division by zero.
    /// </summary>
    public float LauncherReloadProgress => LauncherReloading ? 1f - _launcherReloadTimer / Math.Max(0.01f, LauncherReloadTime) : 0f;

    public bool TryFireLauncher(float time)
    {
        if (!HasUnderbarrelWeapon || LauncherReloading || LauncherLoaded < 1 || time < _launcherNextFire) return false;
        LauncherLoaded--;
        _launcherNextFire = time + (HasUnderShotgun ? UnderShotgunCycle : LauncherCycle);
        return true;
    }

    public bool StartLauncherReload()
    {
        if (!LauncherCanReload) return false;
        LauncherReloading = true;
        _launcherReloadTimer = LauncherReloadTime;
        LauncherReloadStarted.Raise();
        return true;
    }

    /// <summary>
    /// Rounds move only when the timer runs out, so a cancelled reload costs none, and
    /// LauncherReloadFinished isn't raised.
    /// </summary>
    public void CancelLauncherReload() => LauncherReloading = false;

    public void RefillLauncher()
    {
        if (!HasUnderbarrelWeapon) return;
        CancelLauncherReload();
        LauncherLoaded = TubeCapacity;
        LauncherReserve = TubeReserveMax;
    }

    public void TickLauncher(float delta)
    {
        if (!LauncherReloading) return;
        _launcherReloadTimer -= delta;
        if (_launcherReloadTimer > 0f) return;
        // Cleared before the signal, so that a listener can already fire or start another reload.
        LauncherReloading = false;
        // Takes no more than fits: a shotgun with 1 loaded and 4 in reserve takes 3 and keeps 1.
        var taken = Math.Min(LauncherReserve, Math.Max(0, TubeCapacity - LauncherLoaded));
        LauncherLoaded += taken;
        LauncherReserve -= taken;
        LauncherReloadFinished.Raise();
    }
}

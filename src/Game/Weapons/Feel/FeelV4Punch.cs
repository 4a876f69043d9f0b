namespace Quellor;

/// <summary>
/// The physical punch of a player's shots. One shot gives the gun in the hand a velocity; a damped spring brings it back.
/// Everything here is a rule without state; the view model and the camera keep the springs.
/// </summary>
public static partial class FeelV4Punch
{
    private const float MinGunScale = 0.8f, MaxGunScale = 1.3f;

    /// <summary>Shares of the kick that are left at full aim.</summary>
    private const float AdsPosKeep = 0.65f, AdsRotKeep = 0.4f, CamAdsKeep = 0.6f;

    /// <summary>The largest punch of the camera: degrees and metres.</summary>
    public const float CamFovCap = 0.4f, CamBackCap = 0.006f;

    /// <summary>What kind of punch a gun has.</summary>
    public enum Kind { Rifle, SMG, MachinePistol, Pistol, LMG, DMR, Sniper, Shotgun, Launcher }

    public static Kind KindOf(WeaponClass weaponClass, bool automatic, float rpm) => weaponClass switch
    {
        WeaponClass.Sidearm => automatic ? Kind.MachinePistol : Kind.Pistol,
        WeaponClass.SMG => Kind.SMG,
        WeaponClass.Shotgun => Kind.Shotgun,
        WeaponClass.Marksman => rpm <= 60f ? Kind.Sniper : Kind.DMR,
        WeaponClass.LMG => Kind.LMG,
        _ => Kind.Rifle,
    };

    public static Kind KindFor(WeaponData? gun) => gun.Exists() ? KindOf(gun.weaponClass, gun.automatic, gun.rpm) : Kind.Rifle;

    public static bool Heavy(Kind kind) => kind >= Kind.DMR;

    public static Profile For(Kind kind) => PunchTable.Rows[(int)kind];

    /// <summary>How hard a gun punches among its kind.</summary>
    public static float GunScale(float recoilVertical, float reference) =>
        reference <= 0f ? 1f : Math.Clamp(MathF.Sqrt(Math.Max(0f, recoilVertical) / reference), MinGunScale, MaxGunScale);

    public static float GunScaleFor(WeaponData? gun, Kind kind) => gun.Exists() ? GunScale(gun.recoilVertical, For(kind).RefRecoil) : 1f;

    /// <summary>The velocities that one shot adds, so that the spring swings out exactly as far as the profile says.</summary>
    /// <param name="ads">0 from the hip, 1 fully aimed.</param>
    /// <param name="r1">This and the following: chance for side, yaw, roll, and shake across and up; from -1 to 1.</param>
    public static Kick Impulse(in Profile profile, float gunScale, float ads, float extra, float r1, float r2, float r3, float r4, float r5)
    {
        var reach = Math.Max(1e-5f, PeakPerVelocity(profile.Omega, profile.Zeta));
        ads = Maths.Clamp01(ads);
        var move = Maths.Lerp(1f, AdsPosKeep, ads) * gunScale * extra / reach;
        var turn = Maths.Lerp(1f, AdsRotKeep, ads) * gunScale * extra / reach;
        return new Kick(
            (profile.Side * Signed(r1) + profile.Shake * Signed(r4)) * move,
            (profile.Up + profile.Shake * Signed(r5)) * move,
            -profile.Back * move,
            -profile.Pitch * turn,
            profile.Yaw * Signed(r2) * turn,
            profile.Roll * Signed(r3) * turn);

        static float Signed(float chance) => Math.Clamp(chance, -1f, 1f);
    }

    /// <summary>How far a long burst may push the gun: metres along x, y, z, then degrees around them.</summary>
    public static void Caps(in Profile profile, out Vector3 position, out Vector3 rotation)
    {
        const float most = 1.6f * MaxGunScale;
        position = most * new Vector3(
            Math.Max(1e-4f, profile.Side + profile.Shake), Math.Max(1e-4f, profile.Up + profile.Shake), Math.Max(1e-4f, profile.Back));
        rotation = most * new Vector3(Math.Max(0.05f, profile.Pitch), Math.Max(0.05f, profile.Yaw), Math.Max(0.05f, profile.Roll));
    }

    /// <summary>Stops an axis at its cap. A velocity that already leads back stays.</summary>
    public static void ClampAxis(ref float position, ref float velocity, float cap)
    {
        if (position > cap)
        {
            position = cap;
            velocity = Math.Min(velocity, 0f);
        }
        else if (position < -cap)
        {
            position = -cap;
            velocity = Math.Max(velocity, 0f);
        }
    }

    /// <summary>The punch that the camera gets: degrees of view and metres backwards.</summary>
    public static void CamPunch(in Profile profile, float gunScale, float ads, out float fov, out float back)
    {
        var scale = Maths.Lerp(1f, CamAdsKeep, ads) * gunScale;
        fov = Math.Min(CamFovCap, profile.CamFov * scale);
        back = Math.Min(CamBackCap, profile.CamBack * scale);
    }

    /// <summary>The player's own choice of how much the camera shakes.</summary>
    public static float Comfort(float cameraShake) => Maths.Clamp01(cameraShake);

    /// <summary>One row of the punch table. Metres, degrees and seconds; side, yaw, roll and shake are scaled by chance for each shot.</summary>
    /// <param name="Omega">Stiffness of the spring, in radians a second.</param>
    /// <param name="Zeta">Below 1 it rings, above it creeps back.</param>
    /// <param name="RefRecoil">Vertical recoil of a gun that punches exactly as the row says.</param>
    /// <param name="VmLight">Light of the flash on the gun itself.</param>
    /// <param name="Tail">Volume of the echo outdoors.</param>
    public readonly record struct Profile(
        float Omega, float Zeta, float Back, float Up, float Side, float Pitch, float Yaw, float Roll, float Shake, float RefRecoil,
        float CamFov, float CamBack, float CamRecover, float FlashScale, float FlashBright, float VmLight, float Thump, float ThumpPitch, float Tail);

    /// <summary>Velocities: metres a second along x, y, z and degrees a second around them.</summary>
    public readonly record struct Kick(float Px, float Py, float Pz, float Rx, float Ry, float Rz);
}

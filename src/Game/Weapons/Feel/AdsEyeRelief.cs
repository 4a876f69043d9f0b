namespace Quellor;

/// <summary>The eye stays well behind the rear sight of a machine gun, which would fill the view otherwise.</summary>
public static class AdsEyeRelief
{
    private const float EyeToRear = 0.45f, MostBack = 0.15f;

    /// <summary>Metres to add to the distance from eye to gun while aiming over iron sights.</summary>
    public static float IronsEyeBack(WeaponClass weaponClass, float eyeToRear) =>
        weaponClass == WeaponClass.LMG ? Math.Clamp(EyeToRear - eyeToRear, 0f, MostBack) : 0f;
}

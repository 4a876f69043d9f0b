namespace Quellor;

/// <summary>Which effects of a fight are shown.</summary>
public static partial class GameSettings
{
    private const string Fx = P + "fx.";

    private static readonly string[] EffectKeys =
        [Fx + "muzzleLights", Fx + "worldShells", Fx + "barrelSmoke", Fx + "droppedMags", Fx + "blastScreen", Fx + "earRinging", Fx + "blastShake"];

    /// <summary>The corpse limits on offer.</summary>
    public static readonly int[] BodyChoices = [8, 16, 24];

    /// <summary>How many of the dead stay, at most.</summary>
    public static int Bodies = 16;

    private static int DefaultBodies => Device.IsMobile ? 8 : 16;

    public static void SetBodies(int count)
    {
        Bodies = count;
        SaveI(P + "bodies", count);
    }

    /// <summary>Takes a preset; single switches set before are forgotten.</summary>
    public static void SetFxLow(bool low)
    {
        FxQuality.ApplyPreset(low);
        SaveFlag(P + "fxLow", low);
        foreach (var key in EffectKeys) Preferences.Delete(key);
        SetBodies(low || Device.IsMobile ? 8 : 16);
        Preferences.Flush();
        NotifyChanged();
    }

    public static void SetMuzzleLights(bool on) => Switch(ref FxQuality.MuzzleLights, "muzzleLights", on);
    public static void SetWorldShells(bool on) => Switch(ref FxQuality.WorldShells, "worldShells", on);
    public static void SetBarrelSmoke(bool on) => Switch(ref FxQuality.BarrelSmoke, "barrelSmoke", on);
    public static void SetDroppedMags(bool on) => Switch(ref FxQuality.DroppedMags, "droppedMags", on);
    public static void SetBlastScreen(bool on) => Switch(ref FxQuality.BlastScreenFx, "blastScreen", on);
    public static void SetEarRinging(bool on) => Switch(ref FxQuality.EarRinging, "earRinging", on);

    public static void SetBlastShake(float part)
    {
        FxQuality.BlastShakeScale = Maths.Clamp01(part);
        SaveF(Fx + "blastShake", FxQuality.BlastShakeScale);
    }

    private static void Switch(ref bool effect, string key, bool on)
    {
        effect = on;
        SaveFlag(Fx + key, on);
    }

    private static void LoadEffects()
    {
        Bodies = Preferences.GetInt(P + "bodies", DefaultBodies);
        FxQuality.ApplyPreset(GetBool(P + "fxLow", Device.IsMobile));
        FxQuality.MuzzleLights = GetBool(Fx + "muzzleLights", FxQuality.MuzzleLights);
        FxQuality.WorldShells = GetBool(Fx + "worldShells", FxQuality.WorldShells);
        FxQuality.BarrelSmoke = GetBool(Fx + "barrelSmoke", FxQuality.BarrelSmoke);
        FxQuality.DroppedMags = GetBool(Fx + "droppedMags", FxQuality.DroppedMags);
        FxQuality.BlastScreenFx = GetBool(Fx + "blastScreen", FxQuality.BlastScreenFx);
        FxQuality.EarRinging = GetBool(Fx + "earRinging", FxQuality.EarRinging);
        FxQuality.BlastShakeScale = Part(Fx + "blastShake", FxQuality.BlastShakeScale);
    }

    private static void ResetEffects() => Bodies = 16;
}

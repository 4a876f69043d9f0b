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
        SaveFlag(P + "fxLow", low);
        foreach (var key in EffectKeys) Preferences.Delete(key);
        SetBodies(low || Device.IsMobile ? 8 : 16);
        Preferences.Flush();
        NotifyChanged();
    }

    public static void SetMuzzleLights(bool on) => SaveFlag(Fx + "muzzleLights", on);
    public static void SetWorldShells(bool on) => SaveFlag(Fx + "worldShells", on);
    public static void SetBarrelSmoke(bool on) => SaveFlag(Fx + "barrelSmoke", on);
    public static void SetDroppedMags(bool on) => SaveFlag(Fx + "droppedMags", on);
    public static void SetBlastScreen(bool on) => SaveFlag(Fx + "blastScreen", on);
    public static void SetEarRinging(bool on) => SaveFlag(Fx + "earRinging", on);

    public static void SetBlastShake(float part) => SaveF(Fx + "blastShake", Maths.Clamp01(part));

    /// <summary>As it stands written down.</summary>
    internal static PlayerQuality ChosenQuality => GfxSettings.AddTo(new PlayerQuality
    {
        Tier = GraphicsTier,
        RenderPct = RenderPct,
        MapDetail = StoredMapDetail,
        LowEffects = Chosen(P + "fxLow"),
        MuzzleLights = Chosen(Fx + "muzzleLights"),
        WorldShells = Chosen(Fx + "worldShells"),
        BarrelSmoke = Chosen(Fx + "barrelSmoke"),
        DroppedMags = Chosen(Fx + "droppedMags"),
        BlastScreenFx = Chosen(Fx + "blastScreen"),
        EarRinging = Chosen(Fx + "earRinging"),
        BlastShake = Preferences.Has(Fx + "blastShake") ? Part(Fx + "blastShake") : null,
    });

    private static bool? Chosen(string key) => Preferences.Has(key) ? GetBool(key, false) : null;

    private static void LoadEffects() => Bodies = Preferences.GetInt(P + "bodies", DefaultBodies);

    private static void ResetEffects() => (Bodies, _mapDetail) = (16, -1);
}

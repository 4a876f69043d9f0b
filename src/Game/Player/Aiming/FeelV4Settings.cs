namespace Quellor;

/// <summary>
/// The player's own look speeds while aiming and firing. Unless somebody chooses otherwise, a mouse or a stick turns the picture under the sight
/// as fast as the one from the hip; fingers on glass get more.
/// </summary>
public static class FeelV4Settings
{
    private const string KeyAdsSens = "zorvik.adsSens", KeyScopeSens = "zorvik.scopeSens", KeyFiringSens = "zorvik.firingSens";

    private static bool _loaded;
    private static float _ads, _scope, _firing;

    public static float AdsSens => Loaded(ref _ads);

    public static float ScopeSens => Loaded(ref _scope);

    public static float FiringSens => Loaded(ref _firing);

    public static void SetAdsSens(float value) => Save(KeyAdsSens, Loaded(ref _ads) = FeelV4Look.ClampSens(value));

    public static void SetScopeSens(float value) => Save(KeyScopeSens, Loaded(ref _scope) = FeelV4Look.ClampSens(value));

    public static void SetFiringSens(float value) => Save(KeyFiringSens, Loaded(ref _firing) = FeelV4Look.ClampSens(value));

    private static ref float Loaded(ref float field)
    {
        if (_loaded) return ref field;
        _loaded = true;
        _ads = FeelV4Look.ClampSens(Preferences.GetFloat(KeyAdsSens, Device.IsMobile ? FeelV4Look.DefaultAdsSens : 1f));
        _scope = FeelV4Look.ClampSens(Preferences.GetFloat(KeyScopeSens, Device.IsMobile ? FeelV4Look.DefaultScopeSens : 1f));
        _firing = FeelV4Look.ClampSens(Preferences.GetFloat(KeyFiringSens, FeelV4Look.DefaultFiringSens));
        return ref field;
    }

    private static void Save(string key, float value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _loaded = false;
}

namespace Quellor;

public static partial class GameSettings
{
    /// <summary>0 to 1; what every sound of the world is played at.</summary>
    public static float EffectsVolume => Preferences.GetFloat("zorvik.settings.effectsVolume", 1f);
}

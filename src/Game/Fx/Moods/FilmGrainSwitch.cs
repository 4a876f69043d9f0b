/*
 * Lays a persistent volume without grain above the moods' own and switches it by weight, so the
 * option wins over whichever grade a mood brings.
 */
namespace Quellor;

/// <summary>Film grain is off until the player asks for it, whatever the map's mood says.</summary>
public static class FilmGrainSwitch
{
    private const float AboveMoods = 100f;

    private static PostVolume? _off;

    public static bool On
    {
        get => Options.FilmGrain;
        set
        {
            Options.FilmGrain.Set(value);
            Apply();
        }
    }

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Apply()
    {
        if (!_off.Exists())
        {
            _off = new SceneObject("FilmGrainSwitch").Persist().Add<PostVolume>();
            (_off.Priority, _off.Profile) = (AboveMoods, new PostProfile { Grain = 0f });
        }

        // Full weight holds the grain at zero; no weight lets the mood's own through.
        _off.Weight = On ? 0f : 1f;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _off = null;
}

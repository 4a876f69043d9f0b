namespace Quellor.Content;

/// <summary>Registers the maps under the names by which the match loads them.</summary>
internal static class MapScenes
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define()
    {
        Scenes.Define<Zirodidez>();
        Scenes.Define<Redline>();
    }
}

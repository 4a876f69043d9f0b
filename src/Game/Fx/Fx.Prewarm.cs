namespace Quellor;

// Everything is made while a map loads, so that the first shot costs no more than the next one.
public sealed partial class Fx
{
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps()
    {
        Scenes.Loaded -= Prewarm;
        Scenes.Loaded += Prewarm;
    }

    private static void Prewarm(Scene scene)
    {
        if (MapCatalog.ForScene(scene.Name) is null) return;
        _ = I;
        _ = BlastConcussion.I;
    }
}

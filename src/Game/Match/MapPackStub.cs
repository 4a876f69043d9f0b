namespace Quellor;

/// <summary>Shown in place of a map whose pack hasn't arrived: says so, and leads back to the menu.</summary>
public sealed class MapPackStub : SceneDefinition
{
    private const string Menu = "MainMenu";

    public override string Name => "MapPackStub";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define()
    {
        Scenes.Define<MapPackStub>();
        Scenes.Loader = static name => MapPackDelivery.IsReady(MapCatalog.ForScene(name)?.id) ? Scenes.Begin(name) : Instead(name);
    }

    public override void Build() => new SceneObject("Notice").Add<Notice>();

    private static SceneLoad Instead(string map)
    {
        Log.Warn($"[MapPacks] {map} isn't there yet ({MapPackDelivery.Describe()})");
        return Scenes.Begin("MapPackStub");
    }

    private sealed class Notice : Component
    {
        protected override void OnStarted() => ConfirmDialog.Notice("MAP NOT READY", "STILL DOWNLOADING", "OK", static () => NetSession.I.Live()?.LeaveToMenu(Menu));
    }
}

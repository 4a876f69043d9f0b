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
        private bool _leaves;

        private static string Why => NetSession.I.Live()?.HostMapId is { } map && MapPackDelivery.GetState(map) is MapPackDelivery.State.WaitingForWifi or MapPackDelivery.State.Failed
            ? MapPackDelivery.StatusLine(map)
            : "STILL DOWNLOADING";

        /// <summary>There is no other way out. A question about the download may come in its place, and then it comes again.</summary>
        protected override void OnUpdate()
        {
            if (!_leaves && !ConfirmDialog.IsOpen && !ConfirmDialog.Answering) ConfirmDialog.Notice("MAP NOT READY", Why, "OK", Leave);
        }

        private void Leave()
        {
            _leaves = true;
            NetSession.I.Live()?.LeaveToMenu(Menu);
        }
    }
}

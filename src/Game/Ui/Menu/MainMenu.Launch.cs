namespace Quellor;

// From the menu into a match.
public sealed partial class MainMenu
{
    internal static void StartSolo() => Launch(static map =>
    {
        var session = NetSession.Ensure();
        if (session.StartSolo())
        {
            session.LoadMatch(map.sceneName);
            return;
        }

        RunSave.CancelPending();
        LoadingScreen.Fail();
    });

    /// <summary>The map for the next match, also after another start of the program.</summary>
    internal static void Choose(MapInfo map)
    {
        // A later start was picked for the map before.
        if (CoopCheckpoint.PickFor(map) == 0) CoopCheckpoint.Reset();
        MatchConfig.mapId = map.id;
        if (Preferences.GetString(MapKey) == map.id) return;
        Preferences.Set(MapKey, map.id);
        Preferences.Flush();
    }

    /// <summary>Covers the menu, and begins as soon as the last session has said its good-byes and nothing is missing that was done on another machine.</summary>
    private static async void Launch(Action<MapInfo> begin)
    {
        if (MapCatalog.Playable(MatchConfig.mapId) is not { } map)
        {
            Log.Warn("[MainMenu] no playable map in this build");
            return;
        }

        if (!MapPackDelivery.IsReady(map.id))
        {
            // Whoever doesn't wait hasn't asked for his saved run either.
            MapDownloadScreen.Run(map, () => Launch(begin), RunSave.CancelPending);
            return;
        }

        MenuSound.Confirm();
        // Whoever repeats the first lesson finds the map that he had chosen afterwards.
        if (!TutorialState.Replay) Choose(map);
        LoadingScreen.Begin(map);
        while (NetworkManager.Current is { ShuttingDown: true } || CloudSync.LooksElsewhere) await Wait.Frame(Find<MainMenu>()!);
        if (CloudSync.Restarts) LoadingScreen.Cancel();
        else begin(map);
    }

    private static void StartCoopMatch() => Launch(static map =>
    {
        MatchConfig.mode = MatchMode.Coop;
        if (!RunSave.ResumePending) CoopCheckpoint.ArmForStart(map);
        NetSession.Ensure().LoadMatch(map.sceneName);
    });
}

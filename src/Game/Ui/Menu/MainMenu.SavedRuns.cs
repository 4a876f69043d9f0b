using System.Globalization;

namespace Quellor;

/// <summary>Runs that wait for the player: the ways back into them, and the question before one is given up.</summary>
public sealed partial class MainMenu
{
    /// <summary>Asked once, when the game has started.</summary>
    private static bool _continueOffered;

    /// <summary>Whoever goes on with his run may play past midnight, or close the game from there, and what looking in brings would be gone.</summary>
    private static bool SupplyComesFirst => LiveRuz.ShouldShowLoginCard;

    /// <summary>Map, how far, and how long it has taken.</summary>
    internal static string RunSaveLine(RunSave.Summary run)
    {
        var map = MapCatalog.Get(run.mapId)?.displayName ?? run.mapId;
        var how = NightmareRules.IsStart(run.startWave) ? NightmareRules.Word
            : run.startWave > 1 ? CheckpointRules.FromLine(run.startWave)
            : string.Create(CultureInfo.InvariantCulture, $"{run.wavesCleared} {(run.wavesCleared == 1 ? "WAVE" : "WAVES")}");
        return $"{map.ToUpperInvariant()}  ·  {how}  ·  {RunSaveRules.ElapsedText(run.elapsed).ToUpperInvariant()}{(run.coop ? "  ·  CO-OP" : "")}";
    }

    /// <summary>Tells of saved runs that had to be removed.</summary>
    /// <param name="then">What else there is to ask.</param>
    internal static void RunSaveShowNotice(Action? then = null)
    {
        if (ConfirmDialog.IsOpen) return;
        if (RunSave.TryTakeNotice(out var title, out var body)) ConfirmDialog.Notice(title, body, "OK", then);
        else then?.Invoke();
    }

    /// <summary>What the player began last is one press away.</summary>
    private void RunSaveOfferContinue()
    {
        _continueOffered = true;
        // What was saved days from now was saved by a wrong clock, and is older than it says.
        var last = MapCatalog.Available().Where(static map => map.Unlocked).Select(static map => RunSave.Peek(map.id)).Where(static run => run is { coop: false })
            .MaxBy(static run => (run!.savedUtc - Clock.UtcNow < TimeSpan.FromDays(1), run.savedUtc));
        HubPopups.ContinueDone(offered: last is not null);
        // The question hides the line at the menu's foot, and whoever goes on at once should know.
        var trouble = DataFolder.Trouble.Length > 0 ? $"\n{DataFolder.Trouble}" : "";
        RunSaveShowNotice(last is null ? null : () =>
            ConfirmDialog.Ask("CONTINUE YOUR RUN?", $"{RunSaveLine(last)}{trouble}", RunSaveRules.ResumeLabel(last.wavesCleared), "LATER", () => ContinueRun(last.mapId), null, danger: false));
    }

    /// <summary>The question may have been open over midnight.</summary>
    private static void ContinueRun(string mapId)
    {
        if (SupplyComesFirst) LiveRuzLoginCard.OpenToday(() => RunSaveResume(mapId));
        else RunSaveResume(mapId);
    }

    internal static void RunSaveResume(string mapId)
    {
        MatchConfig.mapId = mapId;
        if (RunSave.BeginResume(mapId))
        {
            StartSolo();
            return;
        }

        Find<MapPage>()?.Refresh();
        RunSaveShowNotice();
    }

    /// <summary>Begins a new run. One that waits on that map is only given up when the player says so, and goes when the new one has begun.</summary>
    /// <param name="card">The checkpoint behind which it begins, or 100 for the waves beyond; 0 for wave 1.</param>
    internal static void StartNewRun(string mapId, int card)
    {
        if (RunSave.Peek(mapId) is not null) RunSaveAskDiscard(Begin);
        else RunSaveShowNotice(Begin);

        void Begin()
        {
            RunSave.CancelPending();
            CheckpointRun.Arm(mapId, card);
            MatchConfig.mapId = mapId;
            StartSolo();
        }
    }

    /// <summary>Keys and mouse go right into a map: then it may be the run that waits there which is wanted.</summary>
    internal static void SubmitChosenMap()
    {
        if (RunSave.Peek(MatchConfig.mapId) is not { } run)
        {
            StartNewRun(MatchConfig.mapId, card: 0);
            return;
        }

        ConfirmDialog.Ask("SAVED RUN", RunSaveLine(run), RunSaveRules.ResumeLabel(run.wavesCleared), "CANCEL", () => RunSaveResume(run.mapId), null, danger: false);
    }

    private static void RunSaveAskDiscard(Action start) => ConfirmDialog.Ask("START A NEW RUN?", "SAVED RUN IS DELETED  ·  XP KEPT", "NEW RUN", "CANCEL", start, null, danger: true);

    /// <summary>The same for two. A run that was begun behind a checkpoint stays one for one player.</summary>
    internal static void StartCoop()
    {
        if (!HostPage.MayStart) return;
        if (MapCatalog.Playable(MatchConfig.mapId) is { } map && !MapPackDelivery.IsReady(map.id))
        {
            var together = Net.HasRemotePeers;
            MapDownloadScreen.Run(map, () => GoOn(together));
            return;
        }

        if (MapPackLobby.HostMustWait(MatchConfig.mapId))
        {
            MapDownloadScreen.WaitForPartner(static () => MapPackLobby.PartnerProgress(MatchConfig.mapId), static () => !MapPackLobby.HostMustWait(MatchConfig.mapId), static () => GoOn(together: true));
            return;
        }

        RunSave.CancelPending();
        var hadPartner = Net.HasRemotePeers;
        if (RunSave.Peek(MatchConfig.mapId) is not { } run)
        {
            RunSaveShowNotice(Begin);
            return;
        }

        // Whoever has picked a later start for both wants no other run.
        if (CoopCheckpoint.StartFor(MapCatalog.Get(run.mapId)) > 0 || !CheckpointRules.CoopMayResume(run.startWave)) RunSaveAskDiscard(Begin);
        else ConfirmDialog.AskBack("SAVED RUN", RunSaveLine(run), RunSaveRules.ResumeLabel(run.wavesCleared), "NEW RUN", Resume, () => RunSaveAskDiscard(Begin), static () => { });

        // Whose partner has gone meanwhile, or gets no more of the map and would be thrown out, didn't ask to play alone.
        static void GoOn(bool together)
        {
            if (!together || Net.HasRemotePeers && (MapPackLobby.HostMustWait(MatchConfig.mapId) || !MapPackLobby.PartnerLacks(MatchConfig.mapId))) StartCoop();
        }

        void Resume()
        {
            if (RunSave.BeginResume(run.mapId)) Begin();
            else RunSaveShowNotice();
        }

        // The same while he reads a question, which hides the lobby. The room itself may be gone, too, or somebody have come who still gets ready.
        void Begin()
        {
            if (HostPage.MayStart && (!hadPartner || Net.HasRemotePeers)) StartCoopMatch();
            else RunSave.CancelPending();
        }
    }
}

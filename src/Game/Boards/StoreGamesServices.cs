namespace Quellor;

/// <summary>
/// Sends the player's runs, his level, his badge and ten deeds to the boards of the service that he has chosen. All of it waits on this
/// machine until there is one, and no match is disturbed by it.
/// </summary>
public sealed partial class StoreGamesServices : Component
{
    private const string Key = "quellor.games.v1";

    /// <summary>Seconds.</summary>
    private const double FlushGap = 30, SoonGap = 2;

    private const float Patience = 12f;

    private static StoreGamesServices? _inst;
    private static StoreGamesSave? _data;

    private double _flushAt;
    private bool _sending;

    /// <summary>Since the game began. The service's owner may have gone back to an earlier copy meanwhile, which knows less of him.</summary>
    private bool _toldAll;

    /// <summary>There is a service with boards.</summary>
    public static bool Available => Online.Games.IsAvailable;

    internal static StoreGamesSave D => _data ??= Read();

    /// <summary>The score that the service has yet to hear of; 0 for none.</summary>
    public static long PendingScore(string board) => StoreGamesRules.Waiting(D.Board(board));

    internal static string BoardOf(bool manual) => manual ? BoardRules.Manual : BoardRules.Auto;

    /// <summary>The run is over, and this is what came of it.</summary>
    /// <param name="lateJoin">He wasn't there from the start.</param>
    public static void RunEnded(RunSummary summary, bool lateJoin)
    {
        LeaderboardService.NewReport();
        if (_inst.Live() is not { _run: { } run } service || !ReferenceEquals(run.Match, GameSession.I)) return;
        if (!StoreGamesRules.RunCounts(!run.Coop && !lateJoin, summary.wave, summary.startWave, out var why))
        {
            Log.Info($"[StoreGames] run not on a board: {why}");
            return;
        }

        var (manual, score) = (!run.Auto, StoreGamesRules.Score(summary.wave, summary.kills, MapCatalog.Current?.healthMult ?? 1f));
        if (StoreGamesRules.Queue(D, BoardOf(manual), score, Clock.UtcNow))
        {
            Save();
            LeaderboardService.RunBest(manual, score);
        }
        else if (StoreGamesRules.QueueLesser(D, BoardOf(manual), score, Clock.UtcNow)) Save();

        Log.Info($"[StoreGames] run of {StoreGamesRules.PointsOf(score)} points for the {BoardOf(manual)} board");
        service.FlushSoon();
    }

    /// <summary>The player wants to see where he stands.</summary>
    internal static void SendSoon() => _inst.Live()?.FlushSoon();

    /// <summary>The service has forgotten what it heard last.</summary>
    internal static void SendAnew()
    {
        if (_inst.Live() is { } service) service._toldAll = false;
    }

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (_inst.Exists()) return;
        _inst = Services.Create<StoreGamesServices>();
        EnemyAI.AnyKilled.Listen(_inst, OnEnemyKilled);
    }

    /// <summary>Others read his name there, and add him by it.</summary>
    protected override void OnStarted() => GameSettings.Changed.Listen(this, () =>
    {
        if (Online.Games.Player is { } known && !HasName(known)) FlushSoon();
    });

    protected override void OnUpdate()
    {
        if (_run is { Match.Destroyed: true }) StopTracking();
        if (GameSession.I.Live() is { IsGameOver: false } match) TrackRun(match);
        else if (Clock.RealTime >= _flushAt) Flush();
    }

    private void FlushSoon() => _flushAt = Math.Min(_flushAt, Clock.RealTime + SoonGap);

    private async void Flush()
    {
        _flushAt = Clock.RealTime + FlushGap;
        // Also without a service: what was reached long before there is one is none of its first day.
        if (StoreGamesRules.Queue(D, BoardRules.Level, Profile.Level, Clock.UtcNow) | StoreGamesRules.Queue(D, BoardRules.Stars, MapBadges.Level, Clock.UtcNow)) Save();
        // A new player has yet to say how he is called, and a name stands there for a while.
        if (_sending || !Available || FirstRunPanel.Due) return;
        // Whoever has gone to another service is somebody else there.
        if (_toldAll && Online.Games.Player is { } known && known.Id == D.player && !SocialFriends.MustRename(known.Name) && !D.boards.Exists(static board => StoreGamesRules.Waiting(board) > 0) && StoreGamesRules.Due(D, Stats()).Count == 0) return;
        _sending = true;
        try
        {
            var player = await Wait.For(this, Online.Games.SignIn(ask: false), Patience);
            // Whoever had himself deleted on another machine is somebody new, and nothing of him goes back before he has said so.
            if (!player.Ok || !CloudSync.MayKeepAs(player.Value.Id)) return;
            if (player.Value.Id != D.player)
            {
                LeaderboardService.Forget();
                _toldAll = false;
            }

            if (!_toldAll) StoreGamesRules.SendAnew(D, player.Value.Id);
            _toldAll = true;

            // Others read there who he is.
            if (SocialFriends.MustRename(player.Value.Name) && (await Wait.For(this, Online.Accounts.Rename(SocialFriendsRules.NameBase(GameSettings.Callsign)), Patience)).Ok)
                await Wait.For(this, Online.Games.SignIn(ask: false), Patience);
            foreach (var board in D.boards.ToArray())
            {
                if (StoreGamesRules.Waiting(board) is not (> 0 and var score)) continue;
                if (!IsHeard(await Wait.For(this, Online.Games.Send(board.id, score, StoreGamesRules.AgeOf(board, Clock.UtcNow)), Patience))) return;
                StoreGamesRules.Confirmed(D, board.id, score);
                Save();
                Log.Info($"[StoreGames] {board.id} board: sent");
                LeaderboardService.BoardSent(board.id);
            }

            foreach (var (deed, steps) in StoreGamesRules.Due(D, Stats()))
            {
                if (!IsHeard(await Wait.For(this, Online.Games.Achieve(deed, steps), Patience))) return;
                StoreGamesRules.MarkSent(D, deed, steps);
                Save();
            }
        }
        finally
        {
            _sending = false;
        }
    }

    /// <summary>Known there as he calls himself now. By an earlier name nobody finds him.</summary>
    public static bool HasName(GamesPlayer player) => !SocialFriendsRules.NeedsRename(player.Name, GameSettings.Callsign);

    /// <summary>What the service won't believe today it won't believe tomorrow either.</summary>
    private static bool IsHeard(Answer<Done> answer) => answer.Ok || answer.Error == OnlineError.BadRequest;

    private static GamesStats Stats()
    {
        var deeds = LiveRuz.D.achievements;
        var guns = (GameAssets.I?.weapons ?? []).Where(static gun => gun.Exists() && Profile.OnLadder($"weapon.{gun.Name}")).ToArray();
        return new GamesStats(
            Value(LiveStat.Kills), Math.Max(Achievements.Value(deeds, Achievements.BestWave), MapCatalog.All.Max(static map => Profile.BestWave(map))), Value(LiveStat.Revives), D.gunships,
            Achievements.Value(deeds, Achievements.SetMk4), Profile.Rank, guns.Count(static gun => Profile.IsUnlocked($"weapon.{gun.Name}")), guns.Length);

        long Value(LiveStat stat) => Achievements.Value(deeds, Achievements.KeyOf(stat)!);
    }

    private static void OnEnemyKilled(EnemyAI enemy, DamageInfo hit)
    {
        if (!enemy.Flies || enemy.Archetype!.IsDrone || hit.attackerTeam != Team.Players) return;
        D.gunships++;
        Save();
    }

    private static void Save() => Records.Store(Key, D);

    private static StoreGamesSave Read() => Records.Load<StoreGamesSave>(Key) is { boards: not null, ach: not null } save ? save : new StoreGamesSave();

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _data) = (null, null);
}

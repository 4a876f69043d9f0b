namespace Quellor;

/// <summary>
/// The pages of the boards: those that came last are there at once, also while the service is away. After a run that was a best it asks which
/// place that is.
/// </summary>
public sealed class LeaderboardService : Component
{
    private const string Key = "quellor.lb.v1";

    /// <summary>Seconds.</summary>
    private const float StepTimeout = 12f, RunWait = 8f;
    private const double FreshFor = 60, ArmFor = 180;

    private static readonly Dictionary<(string Board, BoardSpan Span), Slot> Slots = [];

    private static LeaderboardService? _inst;
    private static LbCache? _cache;

    /// <summary>Of the last report; what belonged to one before doesn't count any more.</summary>
    private static int _report;

    /// <summary>The run that was a best, until the service has it.</summary>
    private static (bool Manual, long Score, double At)? _armed;

    /// <summary>One board of one span.</summary>
    public sealed class Slot
    {
        /// <summary>The last one that came, however long ago.</summary>
        public LbPage? Page { get; internal set; }

        public LbStatus Status { get; internal set; }

        /// <summary>It was never asked for, or the player has done better since.</summary>
        public bool IsDue => Status == LbStatus.Idle || Status == LbStatus.Ready && double.IsNegativeInfinity(AskedAt);

        internal double AskedAt { get; set; } = double.NegativeInfinity;
    }

    /// <summary>As it is stored.</summary>
    private sealed class LbCache
    {
        public int version = 1;
        public List<LbPage> pages = [];
        public long lastRankAuto, lastRankManual;
        public string board = BoardRules.Auto;
        public BoardSpan span;
    }

    public static Signal Changed { get; } = new();

    /// <summary>What the player looked at last, or where his last best run is.</summary>
    public static (string Board, BoardSpan Span) Last => (C.board, C.span);

    /// <summary>The place of the run that the report is about; empty until it is known.</summary>
    public static string RunLine { get; private set; } = "";

    private static LeaderboardService I => _inst.Live() ?? (_inst = Services.Create<LeaderboardService>());

    private static LbCache C => _cache ??= Read();

    public static void Remember(string board, BoardSpan span)
    {
        if (Last == (board, span)) return;
        (C.board, C.span) = (board, span);
        Save();
    }

    /// <param name="board">One of <see cref="BoardRules"/>.</param>
    public static Slot Get(string board, BoardSpan span)
    {
        if (Slots.TryGetValue((board, span), out var slot)) return slot;
        return Slots[(board, span)] = new Slot { Page = C.pages.Find(page => page.board == board && page.span == span) };
    }

    /// <param name="force">Although the page is fresh.</param>
    public static void Refresh(string board, BoardSpan span, bool force)
    {
        var slot = Get(board, span);
        if (slot.Status == LbStatus.Loading || slot.Status == LbStatus.Ready && !force && Clock.RealTime - slot.AskedAt < FreshFor) return;
        I.Load(slot, board, span);
    }

    /// <summary>A run has ended; what is still to come of another doesn't belong into its report.</summary>
    internal static void NewReport()
    {
        _report++;
        (RunLine, _armed) = ("", null);
    }

    internal static void RunBest(bool manual, long score)
    {
        _armed = (manual, score, Clock.RealTime);
        Remember(StoreGamesServices.BoardOf(manual), C.span);
    }

    /// <summary>The service has a new score of the player's.</summary>
    internal static void BoardSent(string board)
    {
        foreach (var span in Enum.GetValues<BoardSpan>()) Get(board, span).AskedAt = double.NegativeInfinity;
        if (_armed is not var (manual, score, at) || StoreGamesServices.BoardOf(manual) != board) return;
        _armed = null;
        if (Clock.RealTime - at < ArmFor) I.AskRank(manual, score);
    }

    /// <summary>The pages are those of a service that the player has left.</summary>
    internal static void Forget()
    {
        Slots.Clear();
        _cache = new LbCache { board = C.board, span = C.span };
        Save();
        Changed.Raise();
    }

    private async void Load(Slot slot, string board, BoardSpan span)
    {
        slot.AskedAt = Clock.RealTime;
        Set(slot, LbStatus.Loading);
        var first = await Wait.For(this, Online.Games.Read(board, span, around: false, LeaderboardRules.TopCount), StepTimeout);
        if (!first.Ok)
        {
            Log.Info($"[Leaderboard] load ended: {first.Error}");
            Set(slot, first.Error switch
            {
                OnlineError.SignedOut => LbStatus.SignedOut,
                OnlineError.TooOld => LbStatus.TooOld,
                _ => Device.Profile.Network == NetworkReach.None ? LbStatus.Offline : LbStatus.Failed,
            });
            return;
        }

        var (top, own) = (Believed(first.Value), first.Value.Own is { Rank: > 0 } row ? row : null);
        var page = new LbPage { board = board, span = span, top = Rows(top), myRank = own?.Rank ?? 0, myScore = own?.Score ?? 0, total = first.Value.Total };
        if (own is not null && !top.Any(row => row.Player == own.Player))
        {
            // Without them the page is still worth seeing.
            var near = await Wait.For(this, Online.Games.Read(board, span, around: true, LeaderboardRules.AroundCount), StepTimeout);
            if (near.Ok) page.around = Rows(Believed(near.Value).Where(row => !top.Any(other => other.Player == row.Player)));
        }

        // Meanwhile the player has gone to another service.
        if (Get(board, span) != slot) return;
        page.loadedUtcTicks = Clock.UtcNow.Ticks;
        slot.Page = page;
        C.pages.RemoveAll(old => old.board == board && old.span == span);
        C.pages.Add(page);
        if (span == BoardSpan.AllTime && page.myRank > 0 && LeaderboardRules.OfRuns(board)) LastRank(board == BoardRules.Manual) = page.myRank;
        Save();
        Set(slot, LbStatus.Ready);

        // Whoever answers may say anything.
        static BoardRow[] Believed(BoardPage said) => [.. said.Rows.Where(static row => row is { Rank: > 0 }).Take(LeaderboardRules.TopCount)];

        List<LbRow> Rows(IEnumerable<BoardRow> rows) =>
            [.. rows.Select(row => new LbRow { rank = row.Rank, name = row.Player == own?.Player ? "" : row.Name, score = row.Score, me = row.Player == own?.Player })];
    }

    private async void AskRank(bool manual, long score)
    {
        var report = _report;
        var page = await Wait.For(this, Online.Games.Read(StoreGamesServices.BoardOf(manual), BoardSpan.AllTime, around: false, 1), RunWait);
        // He may have done better on another machine. That place isn't this run's.
        if (!page.Ok || page.Value.Own is not { } own || own.Score != score || report != _report) return;
        RunLine = LeaderboardRules.RunLine(own.Rank, LastRank(manual));
        LastRank(manual) = own.Rank;
        Save();
    }

    private static ref long LastRank(bool manual) => ref manual ? ref C.lastRankManual : ref C.lastRankAuto;

    private static void Set(Slot slot, LbStatus status)
    {
        slot.Status = status;
        Changed.Raise();
    }

    private static void Save() => Records.Store(Key, C);

    /// <summary>What can't be read is asked for anew.</summary>
    private static LbCache Read() =>
        Records.Read<LbCache>(Preferences.GetString(Key)) is { pages: not null, board: not null } cache && Enum.IsDefined(cache.span)
            && cache.pages.TrueForAll(static page => page is { board: not null, top: not null, around: not null }) ? cache : new LbCache();

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Slots.Clear();
        (_inst, _cache, _armed, _report, RunLine) = (null, null, null, 0, "");
    }
}

/*
 * Shows how far a map download has come and carries on once it is done. Run and WaitForPartner
 * call ready at once if there is nothing to wait for; otherwise Show puts their questions and
 * callbacks into the one open screen. From then on Animate asks whether the map is ready, closes
 * and calls ready if so, or else retries and refreshes the display. Back closes it and calls
 * cancelled instead.
 */
namespace Quellor;

/// <summary>
/// Waits until a map can be played: here, or at the partner's. It goes by itself when that is so. A download that failed is asked for again
/// every few seconds; leaving the screen doesn't stop one.
/// </summary>
public sealed class MapDownloadScreen : MenuScreen
{
    private const float BarWidth = 800f;
    private const double RetryEvery = 5;

    private string _title = "";
    /// <summary>
    /// These defaults stand until Show has set the real questions, so a Refresh on opening already
    /// has something to ask: no progress, not ready, no status.
    /// </summary>
    private Func<float> _progress = static () => -1f;
    private Func<bool> _isReady = static () => false;
    private Func<string> _status = static () => "";
    private Action? _ready, _cancelled;
    /// <summary>
    /// Null while waiting for the partner, which turns off both the retries and the offline
    /// display.
    /// </summary>
    private string? _map;
    private double _retryAt;
    private bool _failed;
    private LocText _heading = null!, _percent = null!, _line = null!;
    private ProgressBar _bar = null!;
    private UiButton _leave = null!;

    public static bool IsOpen => Find<MapDownloadScreen>() is not null;

    protected override int Layer => 590;

    protected override UiSelectable First => _leave;

    /// <summary>Goes on at once with a map that is there already.</summary>
    public static void Run(MapInfo? map, Action? ready = null, Action? cancelled = null)
    {
        // No map counts as nothing to wait for, so ready is called here too, before Run returns
        // and without a screen.
        if (map is null || MapPackDelivery.IsReady(map.id))
        {
            ready?.Invoke();
            return;
        }

        MapPackDelivery.Request(map.id, playerAsked: true);
        Log.Info($"[MapPacks] download screen for {map.id}: {MapPackDelivery.Describe()}");
        Show("DOWNLOADING MAP", () => MapPackDelivery.Progress(map.id), () => MapPackDelivery.IsReady(map.id), () => MapPackDelivery.StatusLine(map.id), ready, cancelled, map.id);
    }

    /// <param name="progress">0 to 1; below 0 while the partner has said nothing.</param>
    public static void WaitForPartner(Func<float> progress, Func<bool> isReady, Action? ready = null, Action? cancelled = null)
    {
        if (isReady()) ready?.Invoke();
        else Show("PARTNER DOWNLOADING", progress, isReady, static () => "", ready, cancelled, null);
    }

    /// <summary>Nobody needs it any more; neither way on is taken.</summary>
    public static void CloseIfOpen()
    {
        if (Find<MapDownloadScreen>() is not { } open) return;
        (open._ready, open._cancelled) = (null, null);
        open.Close();
    }

    protected override void Build()
    {
        var (middle, top) = (new Vector2(0.5f), new Vector2(0f, 1f));
        var block = UiKit.Rect("Download", Safe, middle, middle, new Vector2(0f, 30f), new Vector2(BarWidth, 0f));
        block.Object.Add<UiStack>(static stack => (stack.Spacing, stack.FitSelf) = (18f, true));
        _heading = block.Text(UiTheme.TypeRole.Title, align: TextAlign.Center);
        _percent = block.Text(UiTheme.TypeRole.Page, ink: UiTheme.Accent, align: TextAlign.Center);
        _percent.FontSize = 92f;
        _bar = ProgressBar.Create(block, 18f);
        _line = block.Text(UiTheme.TypeRole.Label, ink: UiTheme.InkDim, align: TextAlign.Center);
        _line.Wrap = false;
        block.Gap(20f);
        _leave = MenuKit.Button(block, "Cancel", "CANCEL", top, top, Vector2.Zero, 0f, false, Back);
        Hints.Set();
    }

    protected override void OnOpened() => Refresh();

    protected override void Animate()
    {
        // A question that throws counts as "not ready", so the screen stays open and asks again.
        if (Ask(_isReady, false))
        {
            Log.Info("[MapPacks] download screen: ready");
            // The callback runs after Close, so that whatever it starts comes after this screen
            // has been told to go. The return keeps a finished download from being retried or
            // drawn.
            var ready = _ready;
            Close();
            ready?.Invoke();
            return;
        }

        if (_map is not null && Clock.RealTime >= _retryAt) Retry(_map);
        Refresh();
    }

    protected override void Back()
    {
        Log.Info($"[MapPacks] download screen: CANCEL ({MapPackDelivery.Describe()})");
        var cancelled = _cancelled;
        base.Back();
        cancelled?.Invoke();
    }

    private static void Show(string title, Func<float> progress, Func<bool> isReady, Func<string> status, Action? ready, Action? cancelled, string? map)
    {
        // A screen that is already open is taken over: the new callbacks replace the old ones,
        // which are not called. The first retry is due only after a full interval, as Run has just
        // made its request.
        var screen = Find<MapDownloadScreen>() ?? Open<MapDownloadScreen>();
        (screen._title, screen._progress, screen._isReady, screen._status) = (title, progress, isReady, status);
        (screen._ready, screen._cancelled, screen._map, screen._retryAt, screen._failed) = (ready, cancelled, map, Clock.RealTime + RetryEvery, false);
        // OnOpened may have drawn the defaults, and a screen taken over isn't opened again, so the
        // new values are drawn here.
        screen.Refresh();
    }

    /// <summary>A question that fails in every frame is told of once.</summary>
    private T Ask<T>(Func<T> question, T without)
    {
        // The readiness, progress and status questions share one flag, so after the first failure
        // none of them logs again until Show resets it. Each caller passes the answer that stands
        // in for a failed one.
        try
        {
            return question();
        }
        catch (Exception fault)
        {
            if (!_failed) Log.Error($"[MapPacks] How a download stands can't be told: {fault}");
            _failed = true;
            return without;
        }
    }

    private void Retry(string map)
    {
        // Set before anything is requested, so attempts stay an interval apart whatever comes of
        // them. Only a map that is not downloaded, failed or unknown is requested again; other
        // states are left alone.
        _retryAt = Clock.RealTime + RetryEvery;
        if (IsOffline(map)) OnlineCheck.Request(force: true);
        if (MapPackDelivery.GetState(map) is MapPackDelivery.State.NotDownloaded or MapPackDelivery.State.Failed or MapPackDelivery.State.Unknown) MapPackDelivery.Request(map, playerAsked: true);
    }

    /// <summary>What is on its way, or waits for another network, says so itself.</summary>
    private static bool IsOffline(string map) => (OnlineCheck.KnownOffline || Device.Profile.Network == NetworkReach.None)
        && MapPackDelivery.GetState(map) is not (MapPackDelivery.State.WaitingForWifi or MapPackDelivery.State.Transferring or MapPackDelivery.State.Ready);

    private void Refresh()
    {
        var offline = _map is not null && IsOffline(_map);
        _heading.Text = offline ? "NO INTERNET" : _title;
        MenuKit.LabelOf(_leave).Text = offline ? "BACK" : "CANCEL";
        // A negative part means unknown and gives an empty bar with "…". Otherwise the percentage
        // is cut, not rounded: 0.429 shows 42%, and 0.999 still shows 99%, so 100% appears only at
        // 1.
        var part = offline ? 0f : Ask(_progress, -1f);
        _bar.Part = Math.Max(0f, part);
        _percent.Text = offline ? "" : part < 0f ? "…" : $"{(int)(Maths.Clamp01(part) * 100f)}%";
        // The large number says the rest.
        var line = offline ? "ZIRODIDEZ PLAYS OFFLINE" : Ask(_status, "");
        _line.Text = line.EndsWith('%') ? "" : line;
    }
}

namespace Quellor;

// What comes from the store: states, downloads, and the files of complete packs.
public static partial class MapPackDelivery
{
    private const string SharedBundle = "maps_shared.bundle";

    /// <summary>Seconds between two questions to the store while something is missing.</summary>
    private const float AskEvery = 3f;

    private static readonly Queue<Action> MainThread = new();
    private static readonly HashSet<string> Found = [];

    /// <summary>Packs that the player himself waits for.</summary>
    private static readonly HashSet<string> Wanted = [];

    private static bool _booted;
    private static bool _sharedOpen;

    /// <summary>A phone puts its own in place before the first scene.</summary>
    public static IMapPackStore Store { get; set; } = new LocalMapPacks();

    private static string[] Names => Array.ConvertAll(Packs, static pack => pack.pack);

    public static string BundleFile(string? mapId) => $"map_{mapId?.ToLowerInvariant()}.bundle";

    /// <param name="playerAsked">Then he may be asked for mobile data, once for all that the map needs.</param>
    public static void Request(string mapId, bool playerAsked)
    {
        if (IsReady(mapId)) return;
        var mayAsk = playerAsked;
        Wanted.UnionWith(PacksNeeded(mapId));
        foreach (var pack in PacksNeeded(mapId))
            if (StateOf(pack) != State.Ready) Download(pack, Ask);

        void Ask()
        {
            if (!mayAsk) return;
            mayAsk = false;
            Store.AskForMobileData(allowed =>
            {
                if (allowed) Later(() => Request(mapId, playerAsked: false));
            });
        }
    }

    /// <summary>The device has a network again: what failed is tried once more. Whoever allowed one map to cost him something didn't allow all.</summary>
    private static void Retry()
    {
        foreach (var pack in Names)
            if ((Device.Profile.Network != NetworkReach.Carrier || Wanted.Contains(pack)) && StateOf(pack) is not (State.Ready or State.Downloading or State.Transferring)) Download(pack);
        RefreshAll();
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    public static void Boot()
    {
        if (_booted) return;
        _booted = true;
        RefreshAll();
        foreach (var pack in Packs)
            if (pack.delivery == PackDelivery.AfterInstall && StateOf(pack.pack) != State.Ready) Download(pack.pack);
        // Where all is there already, nobody has to wait for a frame, and nothing has to be watched.
        Work();
        if (!AllMounted) new SceneObject("[MapPackDelivery]").Persist().Add<Pump>();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        lock (Gate)
        {
            Status.Clear();
            MainThread.Clear();
        }

        MountedMaps.Clear();
        Found.Clear();
        Wanted.Clear();
        _booted = _sharedOpen = false;
        Store = new LocalMapPacks();
    }

    private static bool AllMounted
    {
        get
        {
            lock (Gate) return Array.TrueForAll(Packs, static pack => Status.GetValueOrDefault(pack.pack) is { mounted: true });
        }
    }

    private static State StateOf(string pack)
    {
        lock (Gate) return Status.GetValueOrDefault(pack)?.state ?? State.Unknown;
    }

    private static void RefreshAll() => Try("ask for states", () => Store.AskStates(Names, static reports =>
    {
        foreach (var report in reports) Take(report);
    }));

    /// <param name="waitsForWifi">On the main thread.</param>
    private static void Download(string pack, Action? waitsForWifi = null) => Try($"download {pack}", () => Store.Download(pack, report =>
    {
        Take(report);
        if (waitsForWifi is not null && Map(report.Status) == State.WaitingForWifi) Later(waitsForWifi);
    }));

    /// <summary>On any thread.</summary>
    private static void Take(PackReport report)
    {
        lock (Gate)
        {
            if (!Status.TryGetValue(report.Pack, out var status)) Status[report.Pack] = status = new PackStatus();
            (status.state, status.raw) = (Map(report.Status), report.Raw);
            if (report.Size > 0) (status.size, status.done) = (report.Size, report.Done);
        }

        Later(() => OnPackMoved(report.Pack));
    }

    private static void Later(Action action)
    {
        lock (Gate) MainThread.Enqueue(action);
    }

    private static void OnPackMoved(string name)
    {
        bool isNew;
        lock (Gate) isNew = Status[name] is { state: State.Ready, mounted: false };
        if (isNew && Array.Find(Packs, pack => pack.pack == name) is { } complete) Mount(complete);
        Changed.Raise(name);
    }

    /// <summary>A map is ready once its own file is there and what all maps share.</summary>
    private static void Mount(MapPack pack)
    {
        if (Store.FolderOf(pack.pack) is not { } folder) return;
        var whole = true;
        if (pack.carriesShared) whole = _sharedOpen = Store.Open(Path.Combine(folder, SharedBundle));
        foreach (var map in pack.maps)
        {
            if (Store.Open(Path.Combine(folder, BundleFile(map)))) Found.Add(map);
            else whole = false;
        }

        lock (Gate) Status[pack.pack].mounted = whole;
        if (!whole) Log.Warn($"[MapPacks] {pack.pack} is incomplete");
        if (_sharedOpen) MountedMaps.UnionWith(Found);
    }

    private static void Work()
    {
        while (true)
        {
            Action? next;
            lock (Gate)
                if (!MainThread.TryDequeue(out next)) return;
            Try("go on", next);
        }
    }

    private static void Try(string what, Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Warn($"[MapPacks] could not {what}: {error}");
        }
    }

    /// <summary>Does on the main thread what the store has reported, and asks again while something is missing, or when the network is another.</summary>
    private sealed class Pump : Component
    {
        private float _nextPoll;
        private NetworkReach _network = Device.Profile.Network;

        protected override void OnUpdate()
        {
            Work();
            var before = _network;
            _network = Device.Profile.Network;
            if (_network != before && _network != NetworkReach.None) Retry();
            if (Clock.RealTime < _nextPoll) return;
            _nextPoll = (float)Clock.RealTime + AskEvery;
            if (!AllMounted) RefreshAll();
        }
    }
}

using System.Globalization;

namespace Quellor;

/// <summary>
/// All maps after the first come in packs. Answers whether a map is ready to be played, how far its download has come, and what to say of it.
/// The other half of this class talks to the store.
/// </summary>
public static partial class MapPackDelivery
{
    private static readonly Dictionary<string, PackStatus> Status = [];
    private static readonly HashSet<string> MountedMaps = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Guards what stores report from threads of their own: <see cref="Status"/> and the queue.</summary>
    private static readonly Lock Gate = new();

    public static MapPack[] Packs { get; } =
    [
        new() { pack = "maps_a", delivery = PackDelivery.AfterInstall, maps = ["redline", "dustline", "rimeyard"], carriesShared = true },
        new() { pack = "maps_b", delivery = PackDelivery.AfterInstall, maps = ["chaffmoor", "nightweir", "stillcrane"] },
        new() { pack = "maps_c", delivery = PackDelivery.AfterInstall, maps = ["panefall", "emberloft", "kilnscar"] },
    ];

    /// <summary>Something is new about the pack of this name.</summary>
    public static Signal<string> Changed { get; } = new();

    public enum State { Ready, NotDownloaded, Pending, Downloading, Transferring, WaitingForWifi, Failed, Unknown }

    public sealed class PackStatus
    {
        public State state = State.Unknown;

        // Bytes.
        public long size, done;

        /// <summary>All its files were found.</summary>
        public bool mounted;

        /// <summary>In the store's words.</summary>
        public string raw = "";
    }

    /// <summary>Null for maps that came with the game itself.</summary>
    public static MapPack? PackFor(string? mapId) =>
        string.IsNullOrEmpty(mapId) ? null : Array.Find(Packs, pack => pack.maps.Contains(mapId, StringComparer.OrdinalIgnoreCase));

    public static MapPack? SharedPack() => Array.Find(Packs, static pack => pack.carriesShared);

    /// <summary>The pack that all maps need first, then the map's own.</summary>
    public static List<string> PacksNeeded(string? mapId)
    {
        if (PackFor(mapId) is not { } own) return [];
        return SharedPack() is { } shared && shared != own ? [shared.pack, own.pack] : [own.pack];
    }

    public static bool IsReady(string? mapId) => PackFor(mapId) is null || MountedMaps.Contains(mapId!);

    /// <summary>That of the pack which is worst off.</summary>
    public static State GetState(string? mapId)
    {
        if (IsReady(mapId)) return State.Ready;
        lock (Gate)
        {
            var worst = PacksNeeded(mapId).Select(static pack => Status.GetValueOrDefault(pack)?.state ?? State.Unknown).MaxBy(Rank);
            return worst == State.Ready ? State.Transferring : worst;
        }
    }

    /// <summary>0 to 1, and 1 only when the map can be played.</summary>
    public static float Progress(string? mapId)
    {
        const float Most = 0.99f;
        if (IsReady(mapId)) return 1f;
        var needed = PacksNeeded(mapId);
        var (ready, unsized, total, done) = (0, 0, 0L, 0L);
        lock (Gate)
        {
            foreach (var pack in needed)
            {
                var status = Status.GetValueOrDefault(pack);
                if (status?.state == State.Ready) ready++;
                else if (status is null or { size: 0 }) unsized++;
                else (total, done) = (total + status.size, done + Math.Min(status.done, status.size));
            }
        }

        var share = total == 0 ? 0d : (double)done / total;
        return Math.Clamp((float)((share * (needed.Count - unsized - ready) + ready) / needed.Count), 0f, Most);
    }

    /// <summary>What menus say beside the map; nothing when it is ready.</summary>
    public static string StatusLine(string? mapId) => GetState(mapId) switch
    {
        State.Ready => "",
        State.Transferring => "INSTALLING",
        State.WaitingForWifi => "WAITING FOR WI-FI",
        State.Failed => "DOWNLOAD FAILED",
        _ => string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(Progress(mapId) * 100f):0}%"),
    };

    /// <summary>All packs in one line, for the log.</summary>
    public static string Describe()
    {
        lock (Gate) return string.Join(", ", Packs.Select(static pack => $"{pack.pack}={Of(Status.GetValueOrDefault(pack.pack))}"));

        static string Of(PackStatus? status) => status is null
            ? "?"
            : $"{status.state}{(status.mounted ? "+mounted" : "")}{(status.size > 0 && status.state != State.Ready ? $" {status.done * 100 / status.size}%" : "")}";
    }

    /// <summary>From a store's number.</summary>
    internal static State Map(int status) => status switch
    {
        1 => State.Pending,
        2 => State.Downloading,
        3 => State.Transferring,
        4 => State.Ready,
        5 or 6 => State.Failed,
        7 => State.WaitingForWifi,
        8 => State.NotDownloaded,
        _ => State.Unknown,
    };

    /// <summary>Higher is worse.</summary>
    private static int Rank(State state) => state switch
    {
        State.Ready => 0,
        State.Transferring => 1,
        State.Downloading => 2,
        State.Pending => 3,
        State.Unknown => 4,
        State.NotDownloaded => 5,
        State.WaitingForWifi => 6,
        _ => 7,
    };
}

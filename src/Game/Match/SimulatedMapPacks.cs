/*
 * Progress comes from the clock, not from a transfer: Download only notes when a pack begins, and
 * StateOf works out the rest each time it is asked. Download calls back just once, so later
 * progress shows only through AskStates. Outcome goes first, so with no network even a finished
 * pack reports failure until the network is back.
 */
namespace Quellor;

/// <summary>A phone's store, pretended: packs come slowly, one after another, and how it goes depends on the network.</summary>
/// <param name="seconds">For a pack.</param>
public sealed class SimulatedMapPacks(float seconds = 12f) : IMapPackStore
{
    private const long Size = 180_000_000;
    private const int Downloading = 2, Installing = 3, Completed = 4, Failed = 5, WaitingForWifi = 7, NotDownloaded = 8;

    private readonly Dictionary<string, double> _begun = [];
    private bool _mobileData;

    /// <summary>For trials: what becomes of downloads instead; null for what the network allows.</summary>
    public int? Instead { get; set; }

    public void AskStates(string[] packs, Action<PackReport[]> answer) => answer(Array.ConvertAll(packs, StateOf));

    public void Download(string pack, Action<PackReport> changed)
    {
        // The count before the add queues the packs: at 12 seconds each, the first begins now, the
        // second 12 seconds after its own request. Asking again keeps the first start.
        if (Outcome == Downloading) _begun.TryAdd(pack, Clock.RealTime + _begun.Count * seconds);
        changed(StateOf(pack));
    }

    public void AskForMobileData(Action<bool> answer) => ConfirmDialog.Ask("DOWNLOAD WITHOUT WI-FI?", "The map is large. Your carrier may charge for it.", "DOWNLOAD", "WAIT", () => answer(_mobileData = true), () => answer(false), danger: false);

    public string? FolderOf(string pack) => "";

    public bool Open(string path) => true;

    private int Outcome => Instead ?? (Device.Profile.Network switch
    {
        NetworkReach.None => Failed,
        NetworkReach.Carrier when !_mobileData => WaitingForWifi,
        _ => Downloading,
    });

    private PackReport StateOf(string pack)
    {
        if (Outcome != Downloading) return new PackReport(pack, Outcome, "simulated", Size);
        if (!_begun.TryGetValue(pack, out var begun)) return new PackReport(pack, NotDownloaded, "simulated", Size);
        // Negative while a pack waits its turn, so it is held at 0. At 12 seconds a pack,
        // installing shows after about 11.04.
        var part = Math.Clamp((Clock.RealTime - begun) / seconds, 0d, 1d);
        return new PackReport(pack, part >= 1d ? Completed : part > 0.92 ? Installing : Downloading, "simulated", Size, (long)(Size * part));
    }
}

using System.Diagnostics;

namespace Quellor;

/// <summary>
/// Chooses the region that carries an online match. Measured ahead when the player turns to co-op, kept for ten minutes, and never slow enough to hold up
/// a host: without an answer the service chooses.
/// </summary>
public static class RelayRegionPick
{
    public const string PropKey = "rr";
    public const int StepTimeoutMs = 3000;
    public const double CacheSeconds = 600;

    /// <summary>Whoever tests several regions writes one into his preferences. It is used if the service has it.</summary>
    private const string ForcedKey = "zorvik.settings.relayRegion";

    private static string? _cacheRegion;
    private static double _cacheAt = -1;
    private static NetworkReach _cacheNet;
    private static Task<RegionChoice>? _inflight;

    /// <summary>Where this peer's room is, or was; empty is the service's choice.</summary>
    public static string LastRegion { get; private set; } = "";

    private static string Forced => Preferences.GetString(ForcedKey).Trim();

    public static bool CacheFresh => Forced.Length == 0 && !string.IsNullOrEmpty(_cacheRegion) && _cacheAt >= 0 && Clock.RealTime - _cacheAt < CacheSeconds && Device.Profile.Network == _cacheNet;

    /// <summary>Measures while the player still looks for somebody.</summary>
    public static void Prewarm()
    {
        if (Online.Accounts.Player.Length > 0 && !CacheFresh && _inflight is not { IsCompleted: false }) _inflight = MeasureAsync();
    }

    public static Task<RegionChoice> ChooseAsync()
    {
        if (!CacheFresh) return _inflight is { IsCompleted: false } running ? running : _inflight = MeasureAsync();
        LastRegion = _cacheRegion!;
        Log.Info($"{NetDiag.Tag}ev=RELAY_HOST region={_cacheRegion} pick=cached ms=0");
        return Task.FromResult(new RegionChoice(_cacheRegion, "cached", ""));
    }

    public static void NoteHosted(string? region, bool retried)
    {
        LastRegion = region ?? "";
        Log.Info($"{NetDiag.Tag}ev=RELAY_HOST_OK region={Named(region)}{(retried ? " retried=1" : "")}");
    }

    /// <summary>That region failed, and the service chooses now.</summary>
    public static void NoteRetry(string region, OnlineError error)
    {
        if (_cacheRegion == region) (_cacheRegion, _cacheAt) = (null, -1);
        Log.Info($"{NetDiag.Tag}ev=RELAY_RETRY region={region} err={error} -> service default");
    }

    public static void NoteJoined(Room room)
    {
        var region = room.Inside?.GetValueOrDefault(PropKey) ?? "";
        LastRegion = region.Length > 40 ? region[..40] : region;
        Log.Info($"{NetDiag.Tag}ev=RELAY_JOIN region={(LastRegion.Length > 0 ? LastRegion : "unknown")}");
    }

    private static async Task<RegionChoice> MeasureAsync()
    {
        var watch = Stopwatch.StartNew();
        var problems = new List<string>();
        var forced = Forced;
        var regions = await InTime(Online.Relay.Regions());
        if (!regions.Ok) problems.Add($"regions={regions.Error}");
        else if (regions.Value.Length == 0) problems.Add("regions=empty");
        var known = regions is { Ok: true, Value.Length: > 0 } ? regions.Value : null;
        QosSample[]? samples = null;
        if (known is not null && forced.Length == 0)
        {
            var quality = await InTime(Online.Relay.Measure(known));
            if (quality.Ok) samples = [.. quality.Value.Select(each => new QosSample(each.Region, each.LatencyMs, each.LossPct))];
            if (samples is not { Length: > 0 }) problems.Add(quality.Ok ? "qos=empty" : $"qos={quality.Error}");
        }

        string[]? ids = known is null ? null : [.. known.Select(region => region.Id)];
        var home = RelayRegionRules.FindHome(ids, known?.Select(region => region.Description).ToArray()) ?? (ids is null ? RelayRegionRules.HomeRegion : null);
        var choice = RelayRegionRules.Choose(samples, ids, home, forced);
        // Nobody has told which regions there are, so none can be asked for by name.
        if (ids is null) choice = choice with { Region = null, How = "default" };
        LastRegion = choice.Region ?? "";
        Log.Info($"{NetDiag.Tag}ev=RELAY_HOST region={Named(choice.Region)} pick={choice.How} ms={watch.ElapsedMilliseconds} listed={ids?.Length ?? -1} qos=[{choice.Table}]{(forced.Length > 0 ? $" forced={forced}" : "")}"
            + (problems.Count > 0 ? $" err={string.Join(" ", problems)}" : ""));
        if (LastRegion.Length > 0) (_cacheRegion, _cacheAt, _cacheNet) = (LastRegion, Clock.RealTime, Device.Profile.Network);
        return choice;
    }

    private static async Task<Answer<T>> InTime<T>(Task<Answer<T>> answer) =>
        await Task.WhenAny(answer, Task.Delay(StepTimeoutMs)) == answer ? await answer : default;

    private static string Named(string? region) => string.IsNullOrEmpty(region) ? "default" : region;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (LastRegion, _cacheRegion, _cacheAt, _inflight) = ("", null, -1, null);
}

/*
 * Measures what a network session adds to the host's ticks, in time, allocated bytes and bytes
 * sent. The solo part compares a crowd spawned in a session with one that was only created, while
 * the second part begins anew with a local transport and lets a partner join. Play is the unit of
 * work in both: it changes the values of a crowd and steps the loop by one tick. The crowd comes
 * from a template that a load hook defines, so this assembly has to be added before the first
 * crowd is made.
 */
namespace Quellor.Benchmarks;

/// <summary>What a session costs the host: alone, and with a partner to whom forty busy enemies are told.</summary>
public sealed class NetBench : Bench
{
    private const int Enemies = 40;
    private const float Tick = 1f / NetworkManager.TicksPerSecond;

    public override string Name => "net";

    public override void Run(Report report)
    {
        Log.ToConsole = false;
        // Crowd looks up the template "Enemy", which the hook Define registers, so this has to
        // come before the first Begin.
        LoadHooks.AddAssembly(typeof(NetBench).Assembly);
        MeasureSolo(report);
        var crowd = Begin(new LocalTransport());
        using var partner = Partner.Join();
        MeasureWithPartner(report, crowd, partner);
    }

    /// <summary>The crowd of a session against one that no session knows of.</summary>
    private static void MeasureSolo(Report report)
    {
        // Port 0 lets the system choose a free one, so the bench doesn't clash with a port in use.
        var crowd = Begin(new UdpTransport { Port = 0, ListenAddress = "127.0.0.1", MostLinks = 0 });
        // Made after Begin, so both crowds live in the same loop and each step carries all 80
        // enemies. The two measurements differ only in which crowd is stirred.
        var unknown = Crowd();
        var tick = 0;
        // Both share one counter that goes up before every call, so successive ticks within a
        // round bring new values to the crowd.
        var (solo, plain) = Measure.Compare(() => Play(crowd, ++tick), () => Play(unknown, ++tick), runs: 50, turns: 2_000);
        report.Row("a tick without a session", plain.Microseconds, "us");
        // When the difference is smaller than the noise it can fall below zero, which is reported
        // as 0.
        report.AtMost("solo adds to a tick", Math.Max(0, solo.Microseconds - plain.Microseconds), "us", 5);
        // Compare keeps the highest bytes of its turns, so one turn that allocates is enough to
        // miss the limit.
        report.AtMost("solo allocates", solo.Bytes, "bytes", 0);
    }

    /// <summary>A fresh run that hosts a session with its crowd.</summary>
    private static List<Enemy> Begin(ITransport transport)
    {
        Loop.Begin();
        new NetworkManager(transport).StartHost();
        var crowd = Crowd();
        // Spawned after StartHost, so the session knows these enemies; Crowd by itself only
        // creates them.
        foreach (var enemy in crowd) enemy.NetworkObject!.Spawn();
        return crowd;
    }

    private static List<Enemy> Crowd() =>
        [.. Enumerable.Range(0, Enemies).Select(_ => Templates.Find("Enemy")!.Spawn().Get<Enemy>()!)];

    /// <summary>Only the host's share: the partner takes in what has piled up between two rounds.</summary>
    private static void MeasureWithPartner(Report report, List<Enemy> crowd, Partner partner)
    {
        // The first 20 rounds don't count for bytes, which leaves 40 rounds of 30 ticks, 1,200 in
        // all, as the divisor below. The best time is taken from all 60.
        const int rounds = 60, warmUp = 20, ticks = 30;
        var network = NetworkManager.Current!;
        var best = double.MaxValue;
        var (allocated, sent) = (0L, 0L);
        for (var round = 0; round < rounds; round++)
        {
            // Starts the count of allocations over and notes how much has been sent so far, to be
            // taken off the total at the end.
            if (round == warmUp) (allocated, sent) = (0, network.BytesSent);
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = System.Diagnostics.Stopwatch.GetTimestamp();
            // Numbers go on from round to round, 60 to 89 in the third, so no tick repeats the
            // values of the one before.
            for (var i = 0; i < ticks; i++) Play(crowd, round * ticks + i);
            best = Math.Min(best, System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMicroseconds / ticks);
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            for (var i = 0; i < ticks; i++) partner.StepAlone(Tick);
        }

        report.AtMost("with a partner, a tick", best, "us", 100);
        report.AtMost("with a partner allocates", allocated / (double)((rounds - warmUp) * ticks), "bytes", 0);
        report.Row("with a partner sends", (network.BytesSent - sent) / (double)((rounds - warmUp) * ticks), "bytes a tick");
    }

    /// <summary>A tick in which every value of every enemy changes.</summary>
    private static void Play(List<Enemy> crowd, int tick)
    {
        foreach (var enemy in crowd) enemy.Stir(tick);
        Loop.Step(Tick);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Templates.Define("Enemy", root =>
    {
        root.Add<NetworkObject>();
        root.Add<NetworkTransform>();
        root.Add<Enemy>();
    });

    private sealed class Enemy : NetworkComponent
    {
        private readonly Replicated<byte> _role = new();
        private readonly Replicated<byte> _phase = new();
        private readonly Replicated<byte> _flags = new();
        private readonly Replicated<byte> _telegraph = new();
        private readonly Replicated<int> _archetype = new();
        private readonly Replicated<int> _variant = new();
        private readonly Replicated<float> _health = new();
        private readonly Replicated<float> _armour = new();
        private readonly Replicated<Vector3> _aim = new();
        private readonly Replicated<bool> _firing = new();

        public void Stir(int tick)
        {
            // The cast wraps after 255, yet two successive ticks still differ: 255 is followed by
            // 0. The flag below flips with each tick for the same reason, as an unchanged value
            // would make the tick cheaper than the worst case.
            _role.Value = _phase.Value = _flags.Value = _telegraph.Value = (byte)tick;
            _archetype.Value = _variant.Value = tick;
            _health.Value = _armour.Value = tick;
            _aim.Value = new Vector3(tick);
            _firing.Value = (tick & 1) == 0;
            Transform.Position = new Vector3(tick * 0.1f, 0f, 0f);
        }
    }
}

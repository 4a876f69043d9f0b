using System.Diagnostics.Tracing;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Who allocates while a match runs: the types, and how much of each a frame. Sampled, so small numbers are rough.</summary>
public sealed class AllocationsBench : Bench
{
    private const int Waves = 6;

    public override string Name => "allocations";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        Trial.Play("Zirodidez", 5, 2, prepare: MatchBench.Tough);
        // Building the map isn't play: only what comes after counts.
        Samples? samples = null;
        var frames = 0L;
        Trial.Play("Zirodidez", 5, Waves, prepare: MatchBench.Tough, eachSecond: () =>
        {
            if (samples is not null) return;
            samples = new Samples();
            frames = Clock.Frame;
        });
        frames = Clock.Frame - frames;
        samples!.Dispose();
        foreach (var (type, bytes) in samples.Bytes.OrderByDescending(pair => pair.Value).Take(20)) report.Row(type, bytes / (double)frames, "bytes");
    }

    /// <summary>The runtime tells of one object in every hundred kilobytes.</summary>
    private sealed class Samples : EventListener
    {
        private const string Source = "Microsoft-Windows-DotNETRuntime";
        private const EventKeywords GarbageCollector = (EventKeywords)1;
        private const string Sampled = "GCAllocationTick_V4";

        public Dictionary<string, long> Bytes { get; } = [];

        protected override void OnEventSourceCreated(EventSource source)
        {
            if (source.Name == Source) EnableEvents(source, EventLevel.Verbose, GarbageCollector);
        }

        protected override void OnEventWritten(EventWrittenEventArgs said)
        {
            if (said.EventName != Sampled || said.PayloadNames is not { } names) return;
            var type = (string)said.Payload![names.IndexOf("TypeName")]!;
            var bytes = (long)(ulong)said.Payload[names.IndexOf("AllocationAmount64")]!;
            lock (Bytes) Bytes[type] = Bytes.GetValueOrDefault(type) + bytes;
        }
    }
}

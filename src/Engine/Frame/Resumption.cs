using System.Collections.Concurrent;

namespace Quellor.Engine;

/// <summary>
/// Brings everything that was awaited back to the game's thread, once a frame, after the updates. Each run has a list of its own: what was awaited
/// in an earlier one and comes late is never heard of.
/// </summary>
internal static class Resumption
{
    private static GameThread _run = new();

    public static SynchronizationContext Context => _run;

    public static void RunDue()
    {
        // First, as an answer that is there beats the clock, and on its way to whoever waits for it may have to pass here.
        Wait.Resuming = true;
        RunPosted(_run.Posted);
        Wait.ResumeDue();
        Wait.Resuming = false;
    }

    private static void RunPosted(ConcurrentQueue<(SendOrPostCallback Callback, object? State)> posted)
    {
        // Only what is there now: what these callbacks post waits for the next frame.
        for (var left = posted.Count; left > 0 && posted.TryDequeue(out var next); left--)
        {
            try
            {
                next.Callback(next.State);
            }
            catch (SequenceEndedException)
            {
                // The owner is gone; the sequence's finally blocks have run.
            }
            catch (Exception fault)
            {
                Log.Error($"[Loop] An awaited sequence failed: {fault}");
            }
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _run.Posted.Clear();
        _run = new GameThread();
    }

    private sealed class GameThread : SynchronizationContext
    {
        public readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> Posted = new();

        public override void Post(SendOrPostCallback callback, object? state) => Posted.Enqueue((callback, state));

        public override SynchronizationContext CreateCopy() => this;
    }
}

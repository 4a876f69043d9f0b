using System.Collections.Concurrent;

namespace Quellor.Engine;

/// <summary>
/// Brings everything that was awaited back to the game's thread, once a frame, after the updates.
/// </summary>
internal static class Resumption
{
    public static readonly SynchronizationContext Context = new GameThread();

    private static readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> Posted = new();

    public static void RunDue()
    {
        Wait.ResumeDue();
        // Only what is there now: what these callbacks post waits for the next frame.
        for (var left = Posted.Count; left > 0 && Posted.TryDequeue(out var next); left--)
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
    internal static void ResetStatics() => Posted.Clear();

    private sealed class GameThread : SynchronizationContext
    {
        public override void Post(SendOrPostCallback callback, object? state) => Posted.Enqueue((callback, state));

        public override SynchronizationContext CreateCopy() => this;
    }
}

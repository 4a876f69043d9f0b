namespace Quellor.Engine.Tests;

public sealed class LoopTests : EngineTest
{
    /// <summary>The runtime would do it in one stop, which one sees.</summary>
    [Fact]
    public void What_quick_frames_leave_behind_is_collected_in_small_portions()
    {
        // Where a processor has a small cache, or doesn't tell, the runtime collects often enough.
        var byItself = Collections(static () => { });
        Assert.InRange(Collections(static () => Tidying.EndFrame(TimeSpan.FromMilliseconds(1))), 18, 40 + byItself);

        static int Collections(Action endFrame)
        {
            var before = GC.CollectionCount(0);
            for (var frame = 0; frame < 500; frame++)
            {
                for (var i = 0; i < 2; i++) _ = new byte[50_000];
                endFrame();
            }

            return GC.CollectionCount(0) - before;
        }
    }
}

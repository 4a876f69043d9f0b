namespace Quellor.Engine.Tests;

public sealed class LoopTests : EngineTest
{
    /// <summary>The runtime would do it in one stop, which one sees.</summary>
    [Fact]
    public void What_quick_frames_leave_behind_is_collected_in_small_portions()
    {
        var before = GC.CollectionCount(0);
        for (var frame = 0; frame < 500; frame++)
        {
            for (var i = 0; i < 2; i++) _ = new byte[50_000];
            Tidying.EndFrame(TimeSpan.FromMilliseconds(1));
        }

        Assert.InRange(GC.CollectionCount(0) - before, 18, 40);
    }
}

namespace Quellor.Engine.Tests;

public sealed class LoopTests : EngineTest
{
    private sealed class Wasteful : Component
    {
        public byte[] Waste { get; private set; } = [];

        protected override void OnUpdate() => Waste = new byte[50_000];
    }

    /// <summary>The runtime would do it in one stop, which one sees.</summary>
    [Fact]
    public void What_frames_leave_behind_is_collected_in_small_portions()
    {
        new SceneObject("Waste").Add<Wasteful>();
        var before = GC.CollectionCount(0);
        // 60 MB. Slow frames leave three times as much behind before it is collected, and on a busy machine all may be slow.
        Loop.StepFor(20f);
        Assert.InRange(GC.CollectionCount(0) - before, 8, 60);
    }
}

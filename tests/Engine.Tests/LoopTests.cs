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
        Loop.StepFor(5f);
        Assert.InRange(GC.CollectionCount(0) - before, 5, 20);
    }
}

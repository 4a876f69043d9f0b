/*
 * Steps the loop for half a second and expects the clock to follow.
 */
namespace Quellor.Game.Tests;

public sealed class StartTests
{
    [Fact]
    public void The_engine_starts_headless()
    {
        Loop.Begin();
        Loop.StepFor(0.5f);
        Assert.True(Clock.Time > 0.45f);
    }
}

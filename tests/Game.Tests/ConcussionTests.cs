/*
 * Checks to three decimals how loudly a blast rings in the ears: less behind a wall, and nothing
 * at distance 10 for size 1.
 */
namespace Quellor.Game.Tests;

public sealed class ConcussionTests
{
    [Theory]
    [InlineData(5f, 1f, true, 0.406f)]
    [InlineData(5f, 1f, false, 0.223f)]
    [InlineData(9.5f, 1f, true, 0.02f)]
    [InlineData(10f, 1f, true, 0f)]
    public void Ears_ring_by_distance_and_walls(float distance, float size, bool sawIt, float strength) =>
        Assert.Equal(strength, BlastConcussion.Strength(distance, size, sawIt), 3);
}

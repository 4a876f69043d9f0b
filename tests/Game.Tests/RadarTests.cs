/*
 * Checks the radar's arithmetic in RadarRules: how strongly an enemy shows, and where icons stand
 * when they are too far out or too close together.
 */
namespace Quellor.Game.Tests;

public sealed class RadarTests
{
    /// <summary>
    /// Either reason is enough: at 40 away a shot one second old still gives full strength, and at
    /// 10 away the last shot doesn't matter.
    /// </summary>
    [Theory]
    [InlineData(10f, 99f, 1f)]
    [InlineData(16f, 99f, 0.5f)]
    [InlineData(17f, 99f, 0f)]
    [InlineData(40f, 1f, 1f)]
    [InlineData(40f, 2f, 0.5f)]
    [InlineData(40f, 2.5f, 0f)]
    public void Enemies_show_when_near_or_after_a_shot(float distance, float sinceFire, float alpha) =>
        Assert.Equal(alpha, RadarRules.Alpha(distance, sinceFire), 3);

    /// <summary>
    /// With an inset of 5 the results put the rim at 110 for negative y and to the sides, but at 90
    /// for positive y. The point keeps its direction: (210, 21) is halved to (105, 10.5).
    /// </summary>
    [Theory]
    [InlineData(0f, -400f, 0f, -105f)]
    [InlineData(0f, 400f, 0f, 85f)]
    [InlineData(210f, 21f, 105f, 10.5f)]
    public void Whoever_is_far_away_stands_on_the_rim(float x, float y, float shownX, float shownY)
    {
        var point = new Vector2(x, y);
        Assert.True(RadarRules.Clamp(ref point, 5f));
        Assert.Equal((shownX, shownY), (MathF.Round(point.X, 2), MathF.Round(point.Y, 2)));
    }

    [Theory]
    [InlineData(400f, 0f)]
    [InlineData(-300f, 290f)]
    [InlineData(0f, 400f)]
    [InlineData(20f, -400f)]
    public void Icons_on_the_rim_are_seen_whole(float x, float y)
    {
        var at = new Vector2(x, y);
        RadarRules.Clamp(ref at, RadarRules.IconInset);
        var half = RadarHud.IconSide * 0.5f * RadarRules.Fit(at);
        Assert.InRange(Math.Abs(at.X) + half, 0f, 109f);
        // The upper bound has the whole side taken off, which is the same as at.Y + half being at
        // most 89.
        Assert.InRange(at.Y - half, -109f, 89f - 2f * half);
    }

    [Fact]
    public void Icons_of_stations_side_by_side_are_moved_apart()
    {
        Vector2[] icons = [new(10f, 0f), new(10f, 0f), new(80f, 0f)];
        RadarRules.Spread(icons);
        Assert.True(Vector2.Distance(icons[0], icons[1]) > 24f);
        Assert.Equal(new Vector2(80f, 0f), icons[2]);
    }
}

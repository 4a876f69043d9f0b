/*
 * Pins down the conventions of the maths that other code relies on: which way angles turn, how
 * directions and angles convert into each other, where projected points land, and how smoothing
 * and rounding behave. The tests are independent and use fixed inputs or a fixed seed.
 */
namespace Quellor.Engine.Tests;

public sealed class MathsTests
{
    [Theory]
    [InlineData(0f, 0f, 0f, 0f, 0f, 1f)]
    [InlineData(0f, 90f, 0f, 1f, 0f, 0f)]
    [InlineData(90f, 0f, 0f, 0f, -1f, 0f)]
    [InlineData(-45f, 180f, 0f, 0f, 0.70711f, -0.70711f)]
    public void Yaw_turns_clockwise_and_positive_pitch_looks_down(float pitch, float yaw, float roll, float x, float y, float z)
    {
        // Forward is +Z and up is +Y. A yaw of 90 therefore ends at +X, and a pitch of 90 at -Y.
        var forward = Vector3.Transform(Vector3.UnitZ, Look.Euler(pitch, yaw, roll));
        Assert.True(Vector3.Distance(new Vector3(x, y, z), forward) < 1e-4f, forward.ToString());
    }

    [Fact]
    public void Angles_and_directions_survive_a_round_trip()
    {
        var dice = new Dice(5);
        for (var i = 0; i < 500; i++)
        {
            // Turns are compared rather than their angles, since different angles can describe the
            // same turn. Pitch stays short of 90, where yaw and roll would turn about the same
            // axis.
            var turn = Look.Euler(dice.Range(-89f, 89f), dice.Range(0f, 360f), dice.Range(0f, 360f));
            Assert.True(Look.Angle(turn, Look.Euler(Look.Angles(turn))) < 0.2f);
            // There is no roll here, because a direction alone can't carry it.
            var level = Look.Euler(dice.Range(-89f, 89f), dice.Range(0f, 360f));
            Assert.True(Look.Angle(level, Look.Along(Vector3.Transform(Vector3.UnitZ, level))) < 0.2f);
        }
    }

    /// <summary>Whoever says that a wall looks nowhere must not turn what sticks to it into no number.</summary>
    [Fact]
    public void Nothing_turns_towards_nowhere() => Assert.Equal(Quaternion.Identity, Look.FromTo(Vector3.UnitY, Vector3.Zero));

    [Fact]
    public void A_point_ahead_and_to_the_right_is_seen_right_of_the_middle()
    {
        var clip = Vector4.Transform(new Vector4(1f, 1f, 10f, 1f), Project.Perspective(60f, 1.5f, 0.1f, 100f));
        Assert.True(clip.X / clip.W > 0f && clip.Y / clip.W > 0f && Math.Abs(clip.Z / clip.W) < 1f);
    }

    [Fact]
    public void Smooth_damping_arrives_without_overshooting_at_any_frame_rate()
    {
        // The last step, a third of a second, is longer than the smoothing time of 0.3, where a
        // careless step would shoot past 10.
        foreach (var delta in new[] { 1f / 240f, 1f / 60f, 1f / 3f })
        {
            float value = 0f, speed = 0f;
            for (var t = 0f; t < 3f; t += delta)
            {
                value = Maths.SmoothDamp(value, 10f, ref speed, 0.3f, delta);
                Assert.InRange(value, 0f, 10f);
            }

            Assert.Equal(10f, value, 0.01f);
        }
    }

    /// <summary>
    /// Rounding halves away from zero would give 1, 2, 3 and -3.
    /// </summary>
    [Fact]
    public void Halves_round_to_even() => Assert.Equal([0, 2, 2, -2], new[] { 0.5f, 1.5f, 2.5f, -2.5f }.Select(Maths.RoundToInt));
}

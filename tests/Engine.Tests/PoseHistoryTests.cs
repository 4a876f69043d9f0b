namespace Quellor.Engine.Tests;

/// <summary>What moves on another machine is seen to move as it does there, however badly the line carries it.</summary>
public sealed class PoseHistoryTests
{
    private const double Tick = 1.0 / 30, Frame = 1.0 / 60, Late = 0.1;
    private const float Speed = 5f;

    [Fact]
    public void Lost_and_late_poses_are_no_jumps()
    {
        var history = new PoseHistory();
        var onTheWay = new Queue<(double Comes, TimedPose Pose)>();
        var (last, sent) = (0f, 0);
        for (var now = 1.0; now < 5; now += Frame)
        {
            for (; 1 + sent * Tick <= now; sent++)
            {
                // Every eleventh and the one after it are lost, and every fifth comes much later.
                if (sent % 11 is 0 or 1 && sent > 0) continue;
                var at = 1 + sent * Tick;
                onTheWay.Enqueue((at + (sent % 5 == 4 ? 0.06 : 0.0), Runner(at)));
            }

            while (onTheWay.TryPeek(out var next) && next.Comes <= now) history.Add(onTheWay.Dequeue().Pose);
            history.At(now - Late, out var place, out _);
            if (now > 1.3)
            {
                Assert.InRange(place.X - last, 0.7f * Speed * (float)Frame, 1.3f * Speed * (float)Frame);
                Assert.Equal(Runner(now - Late).Position.X, place.X, 0.05f);
            }

            last = place.X;
        }
    }

    /// <summary>A machine that shows six pictures a second tells of them as often.</summary>
    [Fact]
    public void What_runs_on_a_slow_machine_runs_evenly_here()
    {
        const double slow = 1.0 / 6;
        var history = new PoseHistory();
        var (last, sent) = (0f, 0);
        for (var now = 1.0; now < 4; now += Frame)
        {
            for (; 1 + sent * slow <= now; sent++) history.Add(Runner(1 + sent * slow));
            history.At(now - Late, out var place, out _);
            if (now > 1.5) Assert.InRange(place.X - last, 0.7f * Speed * (float)Frame, 1.3f * Speed * (float)Frame);
            last = place.X;
        }
    }

    /// <summary>Also when nobody hears that it stands.</summary>
    [Fact]
    public void What_stops_ends_where_it_was_last_known_and_what_is_put_elsewhere_is_there_at_once()
    {
        var history = new PoseHistory();
        for (var i = 0; i < 8; i++) history.Add(Runner(i * Tick));
        for (var time = 0.1; time < 1; time += Frame) history.At(time, out _, out _);
        history.At(1, out var place, out _);
        Assert.Equal(Runner(7 * Tick).Position.X, place.X, 0.01f);

        history.Add(new TimedPose(1.2, new Vector3(80f, 0f, 0f), Quaternion.Identity));
        history.At(1.2, out place, out _);
        Assert.Equal(80f, place.X);
    }

    private static TimedPose Runner(double time) => new(time, new Vector3((float)time * Speed, 0f, 0f), Quaternion.Identity);
}

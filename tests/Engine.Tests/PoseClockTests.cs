namespace Quellor.Engine.Tests;

/// <summary>What moves elsewhere is shown at an even pace, whatever becomes of the packets that tell of it.</summary>
public sealed class PoseClockTests : EngineTest
{
    private const float Tick = 1f / 30f;

    private readonly PoseClock _clock = new();

    [Fact]
    public void Only_a_packet_that_was_sent_again_turns_nothing_back()
    {
        Hear(ticks: 60, late: 0.3);
        var shown = _clock.ShownTime;
        _clock.Heard(Clock.RealTime - 1.6);
        Assert.Equal(shown, _clock.ShownTime);

        // Whoever came to rest tells nothing newer meanwhile.
        Loop.Step(1.5f);
        shown = _clock.ShownTime;
        _clock.Heard(Clock.RealTime - 1.6);
        Assert.Equal(shown, _clock.ShownTime);

        // The other machine slept.
        Loop.Step(5f);
        Hear(ticks: 3, late: 5.3);
        Assert.Equal(Clock.RealTime - 5.3 - PoseClock.Lateness, _clock.ShownTime, 0.001);
    }

    private void Hear(int ticks, double late)
    {
        for (; ticks > 0; ticks--)
        {
            Loop.Step(Tick);
            _clock.Heard(Clock.RealTime - late);
        }
    }
}

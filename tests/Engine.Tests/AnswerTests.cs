namespace Quellor.Engine.Tests;

/// <summary>Awaiting what comes from outside the frame: a service, another thread.</summary>
public sealed class AnswerTests : EngineTest
{
    private readonly TaskCompletionSource<string> _service = new();

    [Fact]
    public void An_answer_beats_the_clock_and_none_in_time_is_the_default()
    {
        var slow = Ask(2f);
        var endless = Ask(100f);
        TimeScale.Hold(this, 0f);
        Loop.Step(1.9f);
        Assert.Null(slow.Heard);
        Loop.Step(0.2f);
        Assert.Equal("nothing", slow.Heard);

        // One frame in which a scene loads may last longer than any limit; what came meanwhile counts, even through another's hands.
        var relayed = Ask(3f, Relay(_service.Task));
        _service.SetResult("room 7");
        Loop.Step(1000f);
        Assert.Equal(("room 7", "room 7", "nothing"), (endless.Heard, relayed.Heard, slow.Heard));
        Assert.Equal(1, slow.Times);
    }

    [Fact]
    public void A_failure_is_no_answer_and_is_logged()
    {
        var (failed, cancelled) = (Ask(5f), Ask(5f, Task.FromCanceled<string>(new CancellationToken(true))));
        _service.SetException(new IOException("cable"));
        Loop.Step(0.1f);
        Assert.Equal(("nothing", "nothing"), (failed.Heard, cancelled.Heard));
        Assert.Contains("cable", Assert.Single(Errors));
    }

    [Fact]
    public void Nobody_hears_an_answer_who_is_gone()
    {
        var (destroyed, switchedOff) = (Ask(5f), Ask(5f));
        destroyed.Object.Destroy();
        switchedOff.Object.SetActive(false);
        Loop.Step(0.1f);
        _service.SetResult("late");
        Loop.Step(0.1f);
        Loop.Step(0.1f);
        Assert.Equal((null, null), (destroyed.Heard, switchedOff.Heard));
        Assert.True(destroyed.Ended && switchedOff.Ended);
    }

    [Fact]
    public void A_late_answer_does_not_reach_the_next_run()
    {
        var old = Ask(5f);
        var step = Relay(_service.Task);
        Loop.Begin();
        _service.SetResult("late");
        for (var i = 0; i < 10; i++) Loop.Step(1f);
        Assert.Null(old.Heard);
        Assert.False(step.IsCompleted);
    }

    /// <summary>A service with a step of its own on the game's thread.</summary>
    private static async Task<string> Relay(Task<string> from) => await from;

    private Asker Ask(float seconds, Task<string>? of = null)
    {
        var asker = new SceneObject("Asker").Add<Asker>();
        asker.Ask(of ?? _service.Task, seconds);
        return asker;
    }

    private sealed class Asker : Component
    {
        public string? Heard { get; private set; }

        public int Times { get; private set; }

        public bool Ended { get; private set; }

        public async void Ask(Task<string> answer, float seconds)
        {
            try
            {
                Heard = await Wait.For(this, answer, seconds) ?? "nothing";
                Times++;
            }
            finally
            {
                Ended = true;
            }
        }
    }
}

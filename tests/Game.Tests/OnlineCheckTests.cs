/*
 * Checks when the game asks a service for the time and what it reports while there is an answer,
 * none, or no service at all. The tests install simulated services through Online.Use, boot
 * OnlineCheck in the menu and step the loop, which lets answers arrive and time pass. A fault set
 * on the simulated line plays the broken connection. The last two tests call plain rules with
 * numbers and need no scene.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

public sealed class OnlineCheckTests : GameTest
{
    [Fact]
    public void The_services_time_goes_on_whatever_the_device_says()
    {
        var line = new SimulatedLine { Delay = 0.1f };
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", line));
        Loop.Step(0.01f, new DateTime(2026, 12, 24, 0, 0, 0, DateTimeKind.Utc));
        Scenes.LoadNow("MainMenu");
        OnlineCheck.Boot();
        Assert.False(OnlineCheck.Known);
        // The line answers after 0.1 seconds, so half a second is enough for the first answer.
        Loop.StepFor(0.5f);
        Assert.True(OnlineCheck.IsOnline);
        var then = OnlineCheck.TrustedUtcNow!.Value;
        Loop.StepFor(10f);
        // Ten seconds of play have to move the service's time by 9.9 to 10.1 seconds. The
        // fractions are whole-number products of ticks.
        Assert.InRange(OnlineCheck.TrustedUtcNow!.Value - then, TimeSpan.TicksPerSecond * 99 / 10, TimeSpan.TicksPerSecond * 101 / 10);

        line.Fault = OnlineError.NetworkError;
        // Forced, because the last answer is less than a minute old and would still serve.
        OnlineCheck.Request(force: true);
        Loop.StepFor(0.5f);
        Assert.True(OnlineCheck.KnownOffline);
        Assert.Null(OnlineCheck.TrustedUtcNow);
    }

    /// <summary>Only the calendar has gone on meanwhile. In a match nobody would ask again, and all that is done there would count for the day before.</summary>
    [Fact]
    public void A_machine_that_has_slept_asks_for_the_time()
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        Loop.Step(0.01f, new DateTime(2026, 12, 24, 22, 0, 0, DateTimeKind.Utc));
        Scenes.LoadNow("MainMenu");
        OnlineCheck.Boot();
        Loop.StepFor(2f);
        // The calendar jumps nine hours, past midnight, while the loop has counted no time. The
        // trusted time has to catch up within two seconds without a call to Request.
        Clock.SetUtc(Clock.UtcNow.AddHours(9));
        Loop.StepFor(2f);
        Assert.InRange(Clock.UtcNow.Ticks - OnlineCheck.TrustedUtcNow!.Value, -TimeSpan.TicksPerSecond, TimeSpan.TicksPerSecond);
    }

    [Fact]
    public void Without_a_service_nobody_is_told_that_he_is_offline()
    {
        Scenes.LoadNow("MainMenu");
        OnlineCheck.Boot();
        Loop.StepFor(1f);
        // Having no service is a state of its own: not known, not offline, and not asking.
        Assert.False(OnlineCheck.Known || OnlineCheck.KnownOffline || OnlineCheck.Checking);
        Assert.Null(OnlineCheck.TrustedUtcNow);
    }

    /// <summary>By a friend's invitation, or in the settings. Until its time is known, the day's rewards can't be taken.</summary>
    [Fact]
    public void A_service_is_asked_as_soon_as_there_is_one_and_again_while_it_is_silent()
    {
        Loop.Step(0.01f, new DateTime(2026, 12, 24, 0, 0, 0, DateTimeKind.Utc));
        Scenes.LoadNow("MainMenu");
        OnlineCheck.Boot();
        Loop.StepFor(1f);
        Assert.True(LiveRuz.CanPay);
        var line = new SimulatedLine { Fault = OnlineError.NetworkError };
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", line));
        Loop.StepFor(2f);
        Assert.True(OnlineCheck.KnownOffline);
        line.Fault = OnlineError.None;
        // Just over a minute, after which a failed question is repeated by itself.
        Loop.StepFor(62f);
        Assert.True(LiveRuz.CanPay);
    }

    /// <summary>
    /// The last check was at 100. At 140 its answer still serves, at 160 it doesn't, and force asks
    /// at once. At 95 the clock stands before the last check, so its age means nothing and the
    /// question is asked again.
    /// </summary>
    [Theory]
    [InlineData(40, false, false)]
    [InlineData(60, false, true)]
    [InlineData(1, true, true)]
    [InlineData(-5, false, true)]
    public void An_answer_serves_for_a_minute(double age, bool force, bool asks) =>
        Assert.Equal(asks, OnlineRules.NeedsCheck(inFlight: false, known: true, lastCheckAt: 100, now: 100 + age, force));

    /// <summary>
    /// No samples give false instead of numbers. For 1 to 30 the mean is 465 / 30 = 15.5, and the
    /// 95th percentile is the 29th value.
    /// </summary>
    [Fact]
    public void Trip_times_are_summed_up()
    {
        Assert.False(NetRttLog.Summarize([], out _, out _, out _));
        Assert.True(NetRttLog.Summarize([.. Enumerable.Range(1, 30).Select(each => (float)each)], out var average, out var p95, out var max));
        Assert.Equal((15.5f, 29f, 30f), (average, p95, max));
    }
}

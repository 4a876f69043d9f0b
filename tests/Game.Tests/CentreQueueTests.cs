/*
 * Checks which message the queue for the centre of the screen keeps, shows or drops. The tests
 * pass the time in as plain numbers to Push and Tick, so no scene or game loop is needed. Push
 * hands back an id, and the tests then ask about that id with Live and Showing, or by channel with
 * ActiveOf. xUnit builds a new object for each test, so _queue starts empty every time.
 */
namespace Quellor.Game.Tests;

public sealed class CentreQueueTests
{
    private readonly CentreQueue _queue = new();

    [Fact]
    public void A_banner_and_the_title_card_of_a_wave_are_one_message()
    {
        var banner = _queue.Push(CentreChannel.Banner, CentrePrio.Hint, 3f, 0f, CentreRules.BannerKey("WAVE 12"));
        var card = _queue.Push(CentreChannel.WaveCard, CentrePrio.Reward, 4.4f, 0.1f, CentreRules.WaveKey(12));
        Assert.Equal(banner, card);
        // The shared message now belongs to the channel that pushed last, and 0 means that nothing
        // stands on the other.
        Assert.Equal((card, 0), (_queue.ActiveOf(CentreChannel.WaveCard), _queue.ActiveOf(CentreChannel.Banner)));
        Assert.Equal(card, _queue.Push(CentreChannel.Banner, CentrePrio.Hint, 3f, 0.2f, CentreRules.BannerKey("WAVE 12")));
    }

    [Fact]
    public void Danger_cuts_a_banner_short_but_lets_it_be_read()
    {
        var banner = _queue.Push(CentreChannel.Banner, CentrePrio.Hint, 3f, 0f, "a");
        var danger = _queue.Push(CentreChannel.LowHealth, CentrePrio.Danger, 3f, 0.3f);
        // At 1.5 the danger has waited 1.2 s and the banner still holds; by 1.65 it has given way,
        // long before its own end at 3.
        _queue.Tick(1.5f);
        Assert.True(_queue.Showing(banner));
        _queue.Tick(1.65f);
        Assert.True(_queue.Showing(danger));
    }

    [Fact]
    public void A_hint_that_waits_too_long_is_dropped_and_a_banner_is_not()
    {
        _queue.Push(CentreChannel.WaveCard, CentrePrio.Streak, 10f, 0f, "card");
        var toast = _queue.Push(CentreChannel.Toast, CentrePrio.Hint, 2f, 0f, "toast");
        var banner = _queue.Push(CentreChannel.Banner, CentrePrio.Hint, 2f, 0f, "banner");
        // The card lasts until 10, so both hints are still waiting at 2.1. They have the same
        // priority, length and start.
        _queue.Tick(2.1f);
        Assert.False(_queue.Live(toast));
        Assert.True(_queue.Live(banner));
    }

    /// <summary>Danger waits for other danger, and for whoever stands at a shelf.</summary>
    [Fact]
    public void A_warning_of_what_is_over_isnt_given_any_more()
    {
        var isOver = false;
        _queue.Push(CentreChannel.Banner, CentrePrio.Danger, 4f, 0f, "HEAVY INBOUND");
        var salvo = _queue.Push(CentreChannel.Toast, CentrePrio.Danger, 2.2f, 0.5f, "ROCKET SALVO", outdated: () => isOver);
        _queue.Tick(2f);
        Assert.True(_queue.Live(salvo));
        isOver = true;
        // The banner has ended by now, and the salvo that waited behind it isn't put in its place
        // because outdated answers true.
        _queue.Tick(3.5f);
        Assert.Equal(0, _queue.Active);
    }

    /// <summary>While he buys or sees a film, the clock stands still.</summary>
    [Fact]
    public void A_warning_is_gone_when_its_danger_was_over_before_anybody_could_read_it()
    {
        var isOver = false;
        var salvo = Warn(0f);
        isOver = true;
        _queue.Tick(0f);
        Assert.False(_queue.Live(salvo));

        isOver = false;
        var read = Warn(1f);
        _queue.Tick(1.5f);
        // Once shown, a warning stays up even if its danger ends: this one has been on since the
        // tick at 1.5.
        isOver = true;
        _queue.Tick(1.6f);
        Assert.True(_queue.Showing(read));

        int Warn(float now) => _queue.Push(CentreChannel.Toast, CentrePrio.Danger, 2.2f, now, "ROCKET SALVO", outdated: () => isOver);
    }

    [Fact]
    public void Both_challenges_that_the_last_kill_of_a_wave_completes_are_told()
    {
        _queue.Push(CentreChannel.Banner, CentrePrio.Reward, 3.5f, 0f, "WAVE 4 CLEARED");
        int[] done = [_queue.Push(CentreChannel.ChallengeBanner, CentrePrio.Reward, 2.95f, 0f, "a"), _queue.Push(CentreChannel.ChallengeBanner, CentrePrio.Reward, 2.95f, 0f, "b")];
        var told = new HashSet<int>();
        // Ten seconds are enough for all three in turn: 3.5 + 2.95 + 2.95 = 9.4. The set also
        // gathers 0 while neither challenge shows, so it is checked as a superset.
        for (var now = 0f; now < 10f; now += 0.1f)
        {
            _queue.Tick(now);
            told.Add(_queue.ActiveOf(CentreChannel.ChallengeBanner));
        }

        Assert.Superset(done.ToHashSet(), told);
    }
}

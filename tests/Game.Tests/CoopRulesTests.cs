/*
 * Checks three co-op rules by their results alone, with no scene or session: repeating a join,
 * writing seconds, and showing the host's code.
 */
namespace Quellor.Game.Tests;

public sealed class CoopRulesTests
{
    [Fact]
    public void Only_a_first_attempt_over_a_bad_line_is_repeated()
    {
        var repeated = Enum.GetValues<JoinFail>().Where(fail => JoinRecovery.ShouldRetry(fail, 0));
        Assert.Equal([JoinFail.Transient, JoinFail.Offline], repeated);
        Assert.DoesNotContain(Enum.GetValues<JoinFail>(), fail => JoinRecovery.ShouldRetry(fail, 1));
    }

    /// <summary>
    /// A tie goes to the even digit, so 2.25 gives 2.2 and 2.75 gives 2.8; what rounds to zero
    /// loses its minus.
    /// </summary>
    [Theory]
    [InlineData(2.25, "2.2")]
    [InlineData(2.75, "2.8")]
    [InlineData(-0.04, "0.0")]
    [InlineData(-1.0, "-1.0")]
    [InlineData(double.NaN, "-")]
    public void Seconds_are_written_with_one_decimal(double seconds, string text) => Assert.Equal(text, CoopFix2Rules.Secs(seconds));

    /// <summary>
    /// With the room lost and the partner gone, 10 minutes still show the code, while 10.1 and -1
    /// don't.
    /// </summary>
    [Theory]
    [InlineData(false, false, -1, true)]
    [InlineData(true, true, -1, true)]
    [InlineData(true, false, -1, false)]
    [InlineData(true, false, 10, true)]
    [InlineData(true, false, 10.1, false)]
    public void A_lost_room_keeps_its_code_while_it_can_bring_the_partner_back(bool roomLost, bool partnerHere, double minutes, bool shown) =>
        Assert.Equal(shown, CoopFix2Rules.ShowHostCode(true, false, roomLost, partnerHere, minutes));
}

namespace Quellor.Game.Tests;

public sealed class CoopRulesTests
{
    [Theory]
    [InlineData("", "", JoinFail.Other)]
    [InlineData("LobbyFull", "player is already a member of the lobby", JoinFail.AlreadyMember)]
    [InlineData("RoomConflict", "conflict", JoinFail.AlreadyMember)]
    [InlineData("LobbyLocked", "lobby is full", JoinFail.Locked)]
    [InlineData("LobbyFullOfWater", "", JoinFail.Other)]
    [InlineData("SlotGone", "", JoinFail.Transient)]
    [InlineData("Unknown", "The request Timed Out", JoinFail.Transient)]
    [InlineData("Unknown", "HTTP/1.1 404", JoinFail.NotFound)]
    [InlineData("Unknown", "Relay allocation not found", JoinFail.Transient)]
    [InlineData("Unknown", "network is unreachable", JoinFail.Offline)]
    [InlineData("Unknown", "invalid", JoinFail.NotFound)]
    public void Join_errors_are_told_apart(string names, string text, JoinFail fail) => Assert.Equal(fail, JoinRecovery.Classify(names, text));

    [Fact]
    public void Only_a_first_attempt_over_a_bad_line_is_repeated()
    {
        var repeated = Enum.GetValues<JoinFail>().Where(fail => JoinRecovery.ShouldRetry(fail, 0));
        Assert.Equal([JoinFail.Transient, JoinFail.Offline], repeated);
        Assert.DoesNotContain(Enum.GetValues<JoinFail>(), fail => JoinRecovery.ShouldRetry(fail, 1));
    }

    [Theory]
    [InlineData("a b", "X1 Y2", "y2 ", "b")]
    [InlineData("a b", "X1 Y2", "Z3", null)]
    [InlineData("a", "", "Z3", "a")]
    [InlineData("a", "X1", "Z3", null)]
    public void The_room_that_was_meant_is_found(string ids, string codes, string typed, string? found) =>
        Assert.Equal(found, JoinRecovery.PickSession(ids.Split(' '), codes.Split(' '), typed));

    [Theory]
    [InlineData(2.25, "2.2")]
    [InlineData(2.75, "2.8")]
    [InlineData(-0.04, "0.0")]
    [InlineData(-1.0, "-1.0")]
    [InlineData(double.NaN, "-")]
    public void Seconds_are_written_with_one_decimal(double seconds, string text) => Assert.Equal(text, CoopFix2Rules.Secs(seconds));

    [Theory]
    [InlineData(false, false, -1, true)]
    [InlineData(true, true, -1, true)]
    [InlineData(true, false, -1, false)]
    [InlineData(true, false, 10, true)]
    [InlineData(true, false, 10.1, false)]
    public void A_lost_room_keeps_its_code_while_it_can_bring_the_partner_back(bool roomLost, bool partnerHere, double minutes, bool shown) =>
        Assert.Equal(shown, CoopFix2Rules.ShowHostCode(true, false, roomLost, partnerHere, minutes));
}

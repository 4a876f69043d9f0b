namespace Quellor.Game.Tests;

/// <summary>What the row of the squad says, and the bodies behind it.</summary>
public sealed class SquadStripTests : GameTest
{
    [Theory]
    [InlineData(5, 1f, 0f, 0, 0)]
    [InlineData(5, 0.5f, 0f, 3, 0)]
    [InlineData(5, 0.5f, 0.8f, 1, 4)]
    [InlineData(1, 0.2f, 0.5f, 0, 1)]
    [InlineData(4, 1f, 1f, 0, 4)]
    public void Letters_tell_of_health_and_armour(int letters, float health, float armor, int red, int blue) =>
        Assert.Equal((red, blue), SquadStripRules.NameTint(letters, health, armor));

    [Fact]
    public void A_partner_who_is_away_is_told_of_once()
    {
        var away = new AwayTracker();
        away.Tick(true, 100f);
        Assert.False(away.AnnounceDue(129f, silent: false));
        Assert.True(away.AnnounceDue(102.5f, silent: true));
        Assert.True(away.AnnounceDue(130f, silent: false));
        away.Announced(shown: false, 130f);
        Assert.False(away.AnnounceDue(134f, silent: false));
        away.Announced(shown: true, 135f);
        Assert.False(away.AnnounceDue(500f, silent: false));
        away.Tick(false, 501f);
        away.Tick(true, 502f);
        Assert.True(away.AnnounceDue(533f, silent: false));
    }
}

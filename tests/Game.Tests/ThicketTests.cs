namespace Quellor.Game.Tests;

public sealed class ThicketTests : GameTest
{
    [Theory]
    [InlineData(12f, 0.6f, 1.5f, true)]   // crouches behind it
    [InlineData(12f, 0.6f, 0f, true)]     // crouches in it
    [InlineData(2f, 0.6f, 0f, false)]     // crouches in it, and the other one stands before it
    [InlineData(12f, 1.65f, 1.5f, false)] // stands behind it
    [InlineData(12f, 0.6f, -1.5f, false)] // crouches before it
    public void Leaves_hide_two_people_from_each_other(float away, float height, float behind, bool hidden)
    {
        var bush = new SceneObject("Bush");
        bush.Transform.Position = new Vector3(4f, 0f, 0f);
        bush.Add<Thicket>(leaves => leaves.size = new Vector3(1.4f, 1.2f, 1.4f));
        Vector3 viewer = new(4f, 1.65f, -away), other = new(4f, height, behind);
        Assert.Equal(hidden, !Combatant.CanSee(viewer, other));
        Assert.Equal(hidden, !Combatant.CanSee(other, viewer));
        bush.DestroyNow();
        Assert.True(Combatant.CanSee(viewer, other));
    }
}

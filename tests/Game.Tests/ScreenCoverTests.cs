namespace Quellor.Game.Tests;

public sealed class ScreenCoverTests : GameTest
{
    [Fact]
    public void Only_what_is_large_and_dense_enough_hides_the_scene()
    {
        var root = Canvas.Create("Test", 1).Rect;
        var group = root.AddChild("Group").Stretch().Object.Add<CanvasGroup>();
        var plate = UiKit.Image("Plate", group.Object.Get<UiRect>()!, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Black, UiKit.White);
        plate.Rect.Stretch();
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.True(ScreenCover.Covers(plate, 0.9f));

        group.Alpha = 0.5f;
        Assert.False(ScreenCover.Covers(plate, 0.9f));
        group.Alpha = 1f;
        plate.Rect.Stretch(right: 20f);
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.False(ScreenCover.Covers(plate, 0.9f));
        plate.Destroy();
        Assert.False(ScreenCover.Covers(plate, 0f));
    }
}

/*
 * Checks two ways in which the scene gets hidden: a plate judged by ScreenCover.Covers, and stills
 * taken by BlurBackdrop, which show in Screen.WorldHidden and Screen.HiddenBelow. Both tests build
 * bare canvases.
 */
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

        // The plate itself stays opaque black. Only the group above it brings it below 0.9, and
        // that must count without another step.
        group.Alpha = 0.5f;
        Assert.False(ScreenCover.Covers(plate, 0.9f));
        group.Alpha = 1f;
        // A gap of 20 units at one edge is enough to fail.
        plate.Rect.Stretch(right: 20f);
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.False(ScreenCover.Covers(plate, 0.9f));
        plate.Destroy();
        // Even a threshold of zero doesn't make a destroyed plate a cover.
        Assert.False(ScreenCover.Covers(plate, 0f));
    }

    /// <summary>The menu may take its own still while a page lies over it already.</summary>
    [Fact]
    public void The_topmost_still_hides_everything_below_it_whichever_was_taken_last()
    {
        var page = BlurBackdrop.Create(Canvas.Create("Page", 30).Rect);
        var menu = BlurBackdrop.Create(Canvas.Create("Menu", 10).Rect, sharp: true);
        page.Capture();
        menu.Capture();
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.Equal((true, 30), (Screen.WorldHidden, Screen.HiddenBelow));

        page.Clear();
        // With the page's still gone, the menu's older one counts at once, at its own canvas order
        // of 10.
        Assert.Equal((true, 10), (Screen.WorldHidden, Screen.HiddenBelow));
        menu.Clear();
        Assert.False(Screen.WorldHidden);
    }
}

/*
 * Checks where the marks that lead to shelves stand on the screen and when they show. The theory
 * asks StationMarkers.Pin directly; the other tests load a level with a PresentationManager, move
 * the local player about the support armory, and read the HUD element "Station_Support". The HUD
 * follows the world only while the loop runs, so a step comes between each move and its check.
 */
namespace Quellor.Game.Tests;

/// <summary>The marks that lead to the shelves.</summary>
public sealed class StationMarkerTests : GameTest
{
    /// <summary>
    /// Columns: offset from the eye in metres, expected pixel, and whether Pin gives a direction,
    /// which it does for a mark at the rim. On a 1920 wide picture the sides lie 70 pixels in, at
    /// 70 and 1850. A y of 0 is no pixel: it asks merely for the lower half.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f, 20f, 960f, 540f, false)]
    [InlineData(0f, 0f, -20f, 960f, 170f, true)]
    [InlineData(100f, 0f, 1f, 1850f, 540f, true)]
    [InlineData(-5f, 0f, -0.1f, 70f, 0f, true)]
    [InlineData(10f, 0f, -20f, 1850f, 240f, true)]
    public void What_is_not_in_the_picture_stands_at_its_rim(float right, float up, float ahead, float x, float y, bool atRim)
    {
        var eye = new SceneObject("Eye").Add<Camera>(static camera => camera.FixedAspect = 16f / 9f);
        Screen.Resize(1920, 1080);
        var (at, way) = StationMarkers.Pin(new Vector3(right, up, ahead), eye, new Vector2(1920f, 1080f));
        Assert.Equal(atRim, way is not null);
        Assert.Equal(x, at.X, 1f);
        if (y > 0f) Assert.Equal(y, at.Y, 1f);
        else Assert.True(at.Y < 540f, "what lies behind is looked for by turning");
    }

    [Fact]
    public void Marks_lead_to_shelves_and_beat_when_one_opens()
    {
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f);
        var player = PlayerCombat.Local!;
        var support = Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Support);
        support.opensAfterWave = 3;
        Stand(4f);
        Assert.False(Mark().ActiveSelf, "whoever stands before it sees it");
        Stand(-2f);
        Assert.True(Mark().ActiveSelf, "nobody sees it from behind");
        Stand(4f);
        // The shelf sinks while the player stays. Stand would not do here, as it places him by the
        // shelf's own height and would take him down too.
        support.Transform.Position -= Vector3.UnitY * 3.5f;
        Loop.StepFor(0.1f);
        Assert.True(Mark().ActiveSelf, "nobody sees it through a floor");
        support.Transform.Position += Vector3.UnitY * 3.5f;
        Stand(12f);
        Assert.True(Mark().ActiveSelf);
        Assert.True(Mark().Transform.Find("Lock")!.Object.Get<UiImage>()!.Enabled);
        support.opensAfterWave = 0;
        // The beat is over soon, so the largest scale is gathered frame by frame for one second; a
        // single look afterwards could miss it.
        var largest = 0f;
        for (var i = 0; i < 60; i++)
        {
            Loop.StepFor(1f / 60f);
            largest = Math.Max(largest, Mark().Get<UiRect>()!.Scale.X);
        }

        Assert.True(largest > 1.3f);
        Assert.False(Mark().Transform.Find("Lock")!.Object.Get<UiImage>()!.Enabled);
        Loop.StepFor(3f);
        Assert.Equal(1f, Mark().Get<UiRect>()!.Scale.X, 0.001f);
        Assert.Empty(Errors);

        static SceneObject Mark() => PlayerHud.Local!.Root!.Transform.FindDeep("Station_Support")!.Object;

        // Puts the player on the shelf's axis, looking against its Forward. A positive distance
        // has him face the shelf, a negative one leaves it at his back.
        void Stand(float away)
        {
            player.motor!.Teleport(support.Transform.Position + support.Transform.Forward * away, Look.YawOf(-support.Transform.Forward));
            Loop.StepFor(0.5f);
        }
    }

    /// <summary>As when somebody is down, others stand beside him, and a card tells of a new enemy.</summary>
    [Fact]
    public void Marks_stand_in_the_picture_when_the_whole_rim_is_taken()
    {
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f);
        var hud = PlayerHud.Local!.Root!;
        var taken = UiKit.Rect("Taken", hud, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(110f, hud.Size.Y));
        MarkRoom.KeepOff(taken, whole: true);
        var support = Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Support).Transform;
        // The extra 90 degrees put the shelf beside the view, so its mark belongs at the rim that
        // was just taken.
        PlayerCombat.Local!.motor!.Teleport(support.Position + support.Forward * 12f, Look.YawOf(-support.Forward) + 90f);
        Loop.StepFor(1.5f);
        var (mark, picture) = (hud.Transform.FindDeep("Station_Support")!.Object.Get<UiRect>()!.CanvasBounds(), hud.CanvasBounds());
        Assert.InRange(mark.X, taken.CanvasBounds().Right, picture.Center.X);
        Assert.True(mark.Y >= picture.Y && mark.Top <= picture.Top, $"{mark} in {picture}");

        var (people, eye) = (new WorldMarkers(hud, "People"), PlayerCombat.Local.rig!.cam!.Transform);
        people.Begin();
        people.Add(eye.Position - 6f * eye.Right, Color.White, "WREN");
        people.End();
        var (name, diamond) = (hud.Transform.FindDeep("People")!.FindDeep("Label")!.Object.Get<UiRect>()!.CanvasBounds(), hud.Transform.FindDeep("People")!.FindDeep("Diamond")!.Object.Get<UiRect>()!.CanvasBounds());
        Assert.True(diamond.Y >= picture.Y && name.Top <= picture.Top, $"{diamond}, {name} in {picture}");
    }
}

using Silk.NET.OpenGL;

namespace Quellor.Engine.Tests;

public sealed class WindowPictureTests : EngineTest
{
    private const int Wide = 64, High = 48;

    /// <summary>Without a graphics processor a picture is finished after the game has thought on: nothing of the next moment may show in it.</summary>
    [Fact]
    public void A_picture_that_is_finished_late_shows_the_moment_it_was_drawn_in()
    {
        using var window = new GlWindow("Test", Wide, High, visible: false);
        // Simpler meshes, which come when they are ready, would differ.
        RenderQuality.Use(PictureQuality.Of(QualityLevel.Software) with { Detail = 100f });
        using var renderer = new GlRenderer(window.Gl);
        Screen.Resize(Wide, High);
        var eye = new SceneObject("Eye") { Tag = "Main" };
        eye.Transform.Position = -5f * Vector3.UnitZ;
        eye.Add<Camera>(static camera => camera.DrawsSky = false);
        var ball = Primitives.Make("Ball", Primitives.Sphere, new Material { Color = Color.White, Shading = Shading.Unlit });
        var mark = Canvas.Create("Page", 0, referenceHeight: 0f).Rect.AddChild<UiImage>("Mark");
        var tag = new SceneObject("Tag").Add<Canvas>(static canvas => canvas.InWorld = true);
        tag.Rect.SizeDelta = Vector2.One;
        tag.Rect.AddChild<UiImage>("Plate").Rect.Stretch();

        var (atOnce, late) = (new List<uint[]>(), new List<uint[]>());
        for (var moment = 0; moment < 4; moment++)
        {
            Set(moment);
            renderer.DrawOnWindow(Wide, High);
            atOnce.Add(Read());
        }

        for (var moment = 0; moment < 4; moment++)
        {
            Set(moment);
            renderer.DrawOnWindow(Wide, High, Show);
        }

        Show();
        Assert.Equal(atOnce, late[^4..]);
        Assert.NotEqual(atOnce[0], atOnce[1]);

        void Set(int moment)
        {
            ball.Transform.Position = new Vector3(moment - 1.5f, 0f, 0f);
            tag.Transform.Position = new Vector3(1.5f - moment, 1f, 0f);
            mark.Color = moment % 2 == 0 ? Color.Hex("#ff0000") : Color.Hex("#00ff00");
            mark.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(moment * 5f, 0f), new Vector2(20f, 10f));
            Loop.Step(0.01f);
        }

        void Show()
        {
            renderer.Complete();
            late.Add(Read());
        }

        uint[] Read() => WindowPictureTests.Read(window);
    }

    [Fact]
    public void A_late_picture_is_shown_before_one_without_a_camera_is_drawn()
    {
        using var window = new GlWindow("Test", Wide, High, visible: false);
        RenderQuality.Use(PictureQuality.Of(QualityLevel.Software));
        using var renderer = new GlRenderer(window.Gl);
        Screen.Resize(Wide, High);
        var eye = new SceneObject("Eye") { Tag = "Main" }.Add<Camera>(static camera => (camera.DrawsSky, camera.Background) = (false, Color.White));
        Loop.Step(0.01f);
        renderer.DrawOnWindow(Wide, High, renderer.Complete);
        eye.Object.Destroy();
        Loop.Step(0.01f);
        renderer.DrawOnWindow(Wide, High, renderer.Complete);
        renderer.Complete();
        Assert.All(Read(window), static pixel => Assert.Equal(0u, pixel & 0xffffff));
    }

    /// <summary>Of a page that hides the world only what changes is drawn anew: it has to look as if all of it were.</summary>
    [Fact]
    public void A_page_on_which_things_move_looks_as_if_it_were_drawn_whole()
    {
        using var window = new GlWindow("Test", Wide, High, visible: false);
        using var renderer = new GlRenderer(window.Gl);
        Screen.Resize(Wide, High);
        Screen.WorldHidden = true;
        var page = Canvas.Create("Page", 0, referenceHeight: 0f).Rect;
        var ground = page.AddChild<UiImage>("Ground");
        ground.Rect.Stretch();
        ground.Color = Color.Hex("#203040");
        var marks = new UiImage[6];
        for (var i = 0; i < marks.Length; i++)
        {
            marks[i] = page.AddChild<UiImage>("Mark");
            marks[i].Color = new Color(1f, i / 6f, 0.2f, 0.5f);
        }

        var partly = Play(() =>
        {
            renderer.DrawOnWindow(Wide, High);
            return Read(window);
        });
        var whole = Play(() =>
        {
            renderer.DrawFrame();
            return renderer.Capture();
        });
        Assert.Equal(whole, partly);

        List<uint[]> Play(Func<uint[]> draw)
        {
            var dice = new Dice(3);
            foreach (var mark in marks)
            {
                (mark.Enabled, mark.Rect.Transform.SiblingIndex) = (true, 6);
                mark.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero);
            }

            var pictures = new List<uint[]>();
            for (var step = 0; step < 40; step++)
            {
                var mark = marks[dice.Range(0, marks.Length)];
                mark.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(dice.Range(-4f, 50f), dice.Range(-4f, 40f)), new Vector2(dice.Range(2f, 20f), 9f));
                if (step % 3 == 0) marks[dice.Range(0, marks.Length)].Enabled ^= true;
                if (step % 7 == 0) mark.Rect.Transform.SiblingIndex = 1;
                Loop.Step(0.01f);
                pictures.Add(draw());
            }

            return pictures;
        }
    }

    private static unsafe uint[] Read(GlWindow window)
    {
        var pixels = new uint[Wide * High];
        window.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        fixed (uint* data = pixels) window.Gl.ReadPixels(0, 0, Wide, High, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        return pixels;
    }
}

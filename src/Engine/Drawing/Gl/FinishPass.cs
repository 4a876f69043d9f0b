using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>What becomes of a camera's scene, settled when it is drawn: it may be finished while the game thinks on.</summary>
/// <param name="HasLook">It is graded as the scene's volumes say.</param>
/// <param name="Smooth">Steps along edges are softened.</param>
internal readonly record struct FinishPlan(PostSettings Settings, bool HasLook, bool Smooth, Vector4 Lens, Surface Scene, int Width, int Height, bool KeepOpacity);

/// <summary>From the lit scene to the picture: glow, lens, grading, film, smooth edges.</summary>
internal sealed class FinishPass(Gpu gpu) : IDisposable
{
    private const int GlowSteps = 4;

    private readonly GradeTable _own = new(gpu), _plain = new(gpu);

    /// <summary>What a picture needs of the last shader; one program each.</summary>
    [Flags]
    private enum Parts { None = 0, Glow = 1, Fringes = 2, Focus = 4, Grain = 8, SeeThrough = 16, Even = 32 }

    /// <param name="lens">Near and far, first depth and range of depths.</param>
    /// <param name="keepOpacity">The picture has a see-through background and stays premultiplied.</param>
    public static FinishPlan Plan(Camera camera, Vector4 lens, Surface scene, int width, int height, bool keepOpacity)
    {
        var settings = camera.Post ? PostVolume.Blend() : PostSettings.Neutral;
        if (camera.Post)
        {
            settings.Contrast = Math.Min(settings.Contrast + RenderQuality.Now.Contrast, 100f);
            // A picture without colours has none on livelier screens either.
            if (settings.Saturation > -100f) settings.Saturation = Math.Min(settings.Saturation + RenderQuality.Now.Saturation, 100f);
        }

        return new FinishPlan(settings, camera.Post, RenderQuality.SmoothEdges && camera.SmoothEdges, lens, scene, width, height, keepOpacity);
    }

    /// <summary>All but the size: soft canvases may be drawn over what is bound afterwards.</summary>
    /// <returns>What <see cref="Stretch"/> takes to the target, or null when it is there already.</returns>
    public Surface? Develop(in FinishPlan plan, uint target)
    {
        gpu.Gl.Disable(EnableCap.DepthTest);
        gpu.Gl.Disable(EnableCap.Blend);
        var scene = plan.Scene;
        var glow = RenderQuality.Bloom && plan.HasLook && plan.Settings.Bloom > 0.001f ? Glow(scene, plan.Settings) : null;
        var colors = plan.HasLook ? _own : _plain;
        colors.Update(plan.Settings);
        // A scene drawn smaller than its target is graded at its own size and stretched at the end.
        var graded = plan.Smooth || scene.Width < plan.Width ? gpu.Surfaces.Get(SurfaceUse.Graded, Math.Min(plan.Width, scene.Width), Math.Min(plan.Height, scene.Height), Surface.Finished) : null;
        if (graded is null) gpu.BindTarget(target, plan.Width, plan.Height);
        else graded.Bind();
        Develop(plan.Settings, plan.Lens, scene, graded?.Width ?? plan.Width, glow, colors, plan.KeepOpacity);
        return graded;
    }

    public void Stretch(Surface graded, in FinishPlan plan, uint target)
    {
        gpu.Gl.Disable(EnableCap.DepthTest);
        gpu.Gl.Disable(EnableCap.Blend);
        gpu.BindTarget(target, plan.Width, plan.Height);
        var shader = gpu.Shaders.Full(plan.Smooth ? "smooth.frag" : "copy.frag");
        shader.Use();
        if (plan.Smooth) shader.Set("texel", new Vector2(1f / graded.Width, 1f / graded.Height));
        gpu.Bind(Units.Surface, graded.Color);
        gpu.DrawFull();
    }

    /// <summary>Uses the last shader in each way that can come up in the middle of a game, such as colour fringes under fire.</summary>
    public void DrawSamples()
    {
        gpu.Surfaces.Get(SurfaceUse.Graded, 16, 16, Surface.Finished).Bind();
        gpu.Gl.Disable(EnableCap.DepthTest);
        gpu.Gl.Disable(EnableCap.Blend);
        var always = RenderQuality.Bloom ? Parts.Glow | Parts.Even : Parts.Even;
        foreach (var parts in (ReadOnlySpan<Parts>)[Parts.None, Parts.Fringes, Parts.Grain, Parts.Fringes | Parts.Grain])
        {
            Shader(always | parts).Use();
            gpu.DrawFull();
        }
    }

    /// <summary>Copies a finished picture, blurred by making it smaller and larger again with a soft brush.</summary>
    /// <param name="blur">Steps down, up to 4.</param>
    public void Copy(Surface picture, uint target, int width, int height, int blur)
    {
        gpu.Gl.Disable(EnableCap.DepthTest);
        gpu.Gl.Disable(EnableCap.Blend);
        blur = Math.Clamp(blur, 0, GlowSteps);
        var shader = gpu.Shaders.Full("spread.frag");
        shader.Use();
        shader.Set("strength", 1f);
        var from = picture;
        for (var step = 0; step < blur; step++) Brush(Step(picture, step));
        for (var step = blur - 2; step >= 0; step--) Brush(Step(picture, step));
        gpu.BindTarget(target, width, height);
        shader.Set("texel", blur == 0 ? Vector2.Zero : new Vector2(1f / from.Width, 1f / from.Height));
        gpu.Bind(Units.Surface, from.Color);
        gpu.DrawFull();

        void Brush(Surface to)
        {
            to.Bind();
            shader.Set("texel", new Vector2(1f / from.Width, 1f / from.Height));
            gpu.Bind(Units.Surface, from.Color);
            gpu.DrawFull();
            from = to;
        }
    }

    public void Dispose()
    {
        _own.Dispose();
        _plain.Dispose();
    }

    private void Develop(in PostSettings settings, Vector4 lens, Surface scene, int width, Surface? glow, GradeTable colors, bool keepOpacity)
    {
        var parts = glow is null ? Parts.None : Parts.Glow;
        if (settings.Aberration > 0.001f) parts |= Parts.Fringes;
        if (settings.FocusRadius > 0.01f) parts |= Parts.Focus;
        if (settings.Grain > 0.001f) parts |= Parts.Grain;
        if (keepOpacity) parts |= Parts.SeeThrough;
        if (scene.Width == width) parts |= Parts.Even;
        var shader = Shader(parts);
        shader.Use();
        gpu.Bind(Units.Surface, scene.Color);
        gpu.Bind(Units.Detail, glow?.Color ?? scene.Color);
        gpu.Bind(Units.Depth, scene.Depth);
        gpu.Bind(Units.Colors, colors.Texture);
        shader.Set("lensing", new Vector4(settings.Bloom, settings.Aberration, settings.FocusStart, settings.FocusEnd));
        shader.Set("lens", lens);
        shader.Set("vignette", new Vector4(settings.VignetteColor.R, settings.VignetteColor.G, settings.VignetteColor.B, settings.Vignette));
        shader.Set("film", new Vector4(settings.Grain, Clock.Frame % 64, settings.VignetteSmoothness, settings.FocusRadius));
        gpu.DrawFull();
    }

    private ShaderProgram Shader(Parts parts) => gpu.Shaders.Full("post.frag", (int)parts, "GLOW", "FRINGES", "FOCUS", "GRAIN", "SEE_THROUGH", "EVEN");

    /// <summary>Quarters the picture, halves it again and again, then adds the small ones back onto the larger ones.</summary>
    private Surface Glow(Surface scene, in PostSettings settings)
    {
        var halve = gpu.Shaders.Full("glow.frag");
        halve.Use();
        var from = scene;
        for (var step = 0; step < GlowSteps; step++)
        {
            var to = Step(scene, step);
            to.Bind();
            halve.Set("texel", new Vector2(1f / from.Width, 1f / from.Height));
            halve.Set("threshold", step == 0 ? settings.BloomThreshold : 0f);
            gpu.Bind(Units.Surface, from.Color);
            gpu.DrawFull();
            from = to;
        }

        var spread = gpu.Shaders.Full("spread.frag");
        spread.Use();
        spread.Set("strength", 0.4f + settings.BloomSpread * 0.7f);
        gpu.Gl.Enable(EnableCap.Blend);
        gpu.Gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        for (var step = GlowSteps - 1; step > 0; step--)
        {
            from = Step(scene, step);
            Step(scene, step - 1).Bind();
            spread.Set("texel", new Vector2(1f / from.Width, 1f / from.Height));
            gpu.Bind(Units.Surface, from.Color);
            gpu.DrawFull();
        }

        gpu.Gl.Disable(EnableCap.Blend);
        return Step(scene, 0);
    }

    private Surface Step(Surface scene, int step) =>
        gpu.Surfaces.Get(SurfaceUse.Glow0 + step, scene.Width >> (step + 2), scene.Height >> (step + 2));
}

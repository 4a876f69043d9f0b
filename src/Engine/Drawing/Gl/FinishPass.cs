using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>From the lit scene to the picture: glow, lens, grading, film, smooth edges.</summary>
internal sealed class FinishPass(Gpu gpu)
{
    private const int GlowSteps = 5;

    /// <param name="keepOpacity">The picture has a see-through background and stays premultiplied.</param>
    public void Draw(Camera camera, Surface scene, uint target, int width, int height, bool keepOpacity)
    {
        gpu.Gl.Disable(EnableCap.DepthTest);
        gpu.Gl.Disable(EnableCap.Blend);
        var settings = camera.Post ? PostVolume.Blend() : PostSettings.Neutral;
        var glow = RenderQuality.Bloom && camera.Post && settings.Bloom > 0.001f ? Glow(scene, settings) : null;
        // A scene drawn smaller than its target is graded at its own size and stretched at the end.
        var smooth = RenderQuality.SmoothEdges && camera.SmoothEdges;
        var stretched = scene.Width < width;
        if (!smooth && !stretched)
        {
            gpu.BindTarget(target, width, height);
            Grade(settings, scene, glow, keepOpacity);
            return;
        }

        var graded = gpu.Surfaces.Get(SurfaceUse.Graded, Math.Min(width, scene.Width), Math.Min(height, scene.Height), InternalFormat.Rgba8);
        graded.Bind();
        Grade(settings, scene, glow, keepOpacity);
        gpu.BindTarget(target, width, height);
        var shader = gpu.Shaders.Full(smooth ? "smooth.frag" : "copy.frag");
        shader.Use();
        if (smooth) shader.Set("texel", new Vector2(1f / graded.Width, 1f / graded.Height));
        gpu.Bind(Units.Surface, graded.Color);
        gpu.DrawFull();
    }

    private void Grade(in PostSettings settings, Surface scene, Surface? glow, bool keepOpacity)
    {
        var shader = gpu.Shaders.Full("post.frag");
        shader.Use();
        gpu.Bind(Units.Surface, scene.Color);
        gpu.Bind(Units.Detail, glow?.Color ?? scene.Color);
        gpu.Bind(Units.Depth, scene.Depth);
        shader.Set("lensing", new Vector4(glow is null ? 0f : settings.Bloom, settings.Aberration, settings.FocusStart, settings.FocusEnd));
        shader.Set("grade", new Vector4(MathF.Pow(2f, settings.Exposure), 1f + settings.Contrast / 100f, 1f + settings.Saturation / 100f, settings.FocusRadius));
        shader.Set("balance", new Vector4(settings.Balance, 0f));
        shader.Set("lift", new Vector4((settings.Lift.AsVector3() - Vector3.One) * 0.2f + new Vector3(settings.Lift.W), 0f));
        shader.Set("gamma", new Vector4(Vector3.One / Vector3.Max(settings.Gamma.AsVector3() + new Vector3(settings.Gamma.W), new Vector3(0.1f)), 0f));
        shader.Set("gain", new Vector4(settings.Gain.AsVector3() + new Vector3(settings.Gain.W), 0f));
        shader.Set("dark", new Vector4(settings.DarkTint, settings.SplitBalance / 100f));
        shader.Set("bright", new Vector4(settings.BrightTint, 0f));
        shader.Set("vignette", new Vector4(settings.VignetteColor.R, settings.VignetteColor.G, settings.VignetteColor.B, settings.Vignette));
        shader.Set("film", new Vector4(settings.Grain, Clock.Frame % 64, settings.VignetteSmoothness, keepOpacity ? 1f : 0f));
        gpu.DrawFull();
    }

    /// <summary>Halves the picture again and again, then adds the small ones back onto the larger ones.</summary>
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
        gpu.Gl.Enable(EnableCap.Blend);
        gpu.Gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        for (var step = GlowSteps - 1; step > 0; step--)
        {
            var to = Step(scene, step - 1);
            from = Step(scene, step);
            to.Bind();
            spread.Set("texel", new Vector2(1f / from.Width, 1f / from.Height));
            spread.Set("strength", 0.4f + settings.BloomSpread * 0.7f);
            gpu.Bind(Units.Surface, from.Color);
            gpu.DrawFull();
        }

        gpu.Gl.Disable(EnableCap.Blend);
        return Step(scene, 0);
    }

    private Surface Step(Surface scene, int step) =>
        gpu.Surfaces.Get(SurfaceUse.Glow0 + step, scene.Width >> (step + 1), scene.Height >> (step + 1));
}

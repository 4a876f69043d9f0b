using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>From the lit scene to the picture: glow, grading, lens and film, smooth edges.</summary>
public sealed unsafe partial class GlRenderer
{
    private void Finish(Camera camera, Surface scene, uint target, int width, int height, bool full, bool keepOpacity)
    {
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.Blend);
        var settings = full ? PostVolume.Blend() : PostSettings.Neutral;
        var bloom = RenderQuality.Bloom && full && settings.Bloom > 0.001f;
        if (bloom) SpreadGlow(scene, settings.BloomThreshold);

        var smooth = RenderQuality.SmoothEdges && !keepOpacity;
        _graded.Resize(width, height);
        if (smooth) _graded.Bind();
        else BindTarget(target, width, height);
        _post.Use();
        BindPicture(0, scene.Color);
        BindPicture(6, bloom ? _bloomA.Color : scene.Color);
        BindPicture(7, scene.Depth);
        _post.Set("grade", new Vector4(MathF.Pow(2f, settings.Exposure), 1f + settings.Contrast / 100f, 1f + settings.Saturation / 100f, bloom ? settings.Bloom : 0f));
        _post.Set("filterColor", new Vector4(settings.Filter.ToLinear(), settings.Aberration));
        _post.Set("vignette", new Vector4(settings.VignetteColor.R, settings.VignetteColor.G, settings.VignetteColor.B, settings.Vignette));
        _post.Set("film", new Vector4(settings.Grain, Clock.Frame % 64, settings.VignetteSmoothness, keepOpacity ? 1f : 0f));
        _post.Set("focus", new Vector4(settings.FocusStart, settings.FocusEnd, settings.FocusRadius, camera.Near));
        _post.Set("shadowTint", new Vector4(settings.Shadows.ToLinear(), 0f));
        _post.Set("highlightTint", new Vector4(settings.Highlights.ToLinear(), 0f));
        DrawFull();
        if (!smooth) return;

        BindTarget(target, width, height);
        _smooth.Use();
        _smooth.Set("texel", new Vector2(1f / width, 1f / height));
        BindPicture(0, _graded.Color);
        DrawFull();
    }

    private void SpreadGlow(Surface scene, float threshold)
    {
        _bloomA.Resize(scene.Width / 4, scene.Height / 4);
        _bloomB.Resize(scene.Width / 4, scene.Height / 4);
        _bloomA.Bind();
        _bloom.Use();
        _bloom.Set("texel", new Vector2(1f / scene.Width, 1f / scene.Height));
        _bloom.Set("threshold", threshold);
        BindPicture(0, scene.Color);
        DrawFull();
        _blur.Use();
        for (var spread = 1f; spread < 3f; spread++)
        {
            _bloomB.Bind();
            _blur.Set("way", new Vector2(spread / _bloomA.Width, 0f));
            BindPicture(0, _bloomA.Color);
            DrawFull();
            _bloomA.Bind();
            _blur.Set("way", new Vector2(0f, spread / _bloomA.Height));
            BindPicture(0, _bloomB.Color);
            DrawFull();
        }
    }

    private void BindTarget(uint framebuffer, int width, int height)
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        _gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    private void BindPicture(int unit, uint texture)
    {
        _gl.ActiveTexture(TextureUnit.Texture0 + unit);
        _gl.BindTexture(TextureTarget.Texture2D, texture);
    }
}

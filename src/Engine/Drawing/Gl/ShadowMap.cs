using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>
/// The sun's view of a square around the camera. Scenery is drawn only when the square moves on; each frame starts from that picture
/// and adds what moves.
/// </summary>
internal sealed unsafe class ShadowMap(GL gl) : IDisposable
{
    private const float Depth = 260f;

    private readonly Depths _scenery = new(gl);
    private readonly Depths _all = new(gl);
    private (Vector3 Center, Quaternion Turn, int Size, float Reach, int Scene, int Casters) _drawn;

    public Matrix4x4 Matrix { get; private set; } = Matrix4x4.Identity;

    public float Texel => 1f / Math.Max(1, _all.Size);

    public uint Texture => _all.Texture;

    /// <param name="draw">Draws the casters of one kind into the bound map.</param>
    public void Update(Camera camera, Light sun, Action<Matrix4x4, bool> draw)
    {
        var size = RenderQuality.ShadowSize;
        var reach = RenderQuality.ShadowDistance;
        var turn = sun.Transform.Rotation;
        // The square moves in wide steps of whole texels, so that edges don't crawl and scenery is seldom drawn anew.
        var step = reach * 0.25f;
        var ahead = camera.Transform.Position + camera.Transform.Forward.Flat().Direction() * (reach * 0.45f);
        var local = Vector3.Transform(ahead, Quaternion.Conjugate(turn));
        var center = new Vector3(MathF.Round(local.X / step) * step, MathF.Round(local.Y / step) * step, MathF.Round(local.Z / 20f) * 20f);
        var casters = 0;
        foreach (var renderer in Renderer.All)
            if (renderer.Static) casters++;
        var wanted = (center, turn, size, reach, Scenes.Active.Handle, casters);
        var fresh = _scenery.Resize(size) | _all.Resize(size) || wanted != _drawn;
        if (fresh)
        {
            _drawn = wanted;
            var eye = Vector3.Transform(center, turn) - turn.Forward() * (Depth * 0.5f);
            Matrix = Project.View(eye, turn) * Project.Orthographic(reach, 1f, 0.1f, Depth);
            _scenery.Begin(clear: true);
            draw(Matrix, true);
        }

        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _scenery.Framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _all.Framebuffer);
        gl.BlitFramebuffer(0, 0, size, size, 0, 0, size, size, ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
        _all.Begin(clear: false);
        draw(Matrix, false);
    }

    public void Dispose()
    {
        _scenery.Dispose();
        _all.Dispose();
    }

    private sealed class Depths(GL gl) : IDisposable
    {
        public int Size { get; private set; }

        public uint Texture { get; private set; }

        public uint Framebuffer { get; private set; }

        public bool Resize(int size)
        {
            if (size == Size) return false;
            Dispose();
            Size = size;
            Texture = gl.GenTexture();
            gl.BindTexture(TextureTarget.Texture2D, Texture);
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
            Framebuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Texture, 0);
            gl.DrawBuffer(DrawBufferMode.None);
            gl.ReadBuffer(ReadBufferMode.None);
            return true;
        }

        public void Begin(bool clear)
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
            gl.Viewport(0, 0, (uint)Size, (uint)Size);
            if (clear) gl.Clear(ClearBufferMask.DepthBufferBit);
        }

        public void Dispose()
        {
            if (Framebuffer == 0) return;
            gl.DeleteFramebuffer(Framebuffer);
            gl.DeleteTexture(Texture);
            Framebuffer = Texture = 0;
            Size = 0;
        }
    }
}

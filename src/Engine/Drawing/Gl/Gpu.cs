using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>What all passes share: the library, the stores of what is on the GPU, and the frame's numbers.</summary>
internal sealed unsafe class Gpu : IDisposable
{
    private readonly uint _frameBuffer, _emptyArray;

    public Gpu(GL gl)
    {
        Gl = gl;
        Textures = new TextureStore(gl);
        Meshes = new MeshStore(gl);
        Shaders = new ShaderLibrary(gl);
        Surfaces = new SurfacePool(gl);
        _frameBuffer = gl.GenBuffer();
        _emptyArray = gl.GenVertexArray();
    }

    public GL Gl { get; }

    public TextureStore Textures { get; }

    public MeshStore Meshes { get; }

    public ShaderLibrary Shaders { get; }

    public SurfacePool Surfaces { get; }

    /// <summary>Since the frame began.</summary>
    public int DrawCalls { get; set; }

    /// <summary>Of meshes, since the frame began.</summary>
    public int Triangles { get; set; }

    public void Upload(in FrameData frame)
    {
        Gl.BindBuffer(BufferTargetARB.UniformBuffer, _frameBuffer);
        fixed (FrameData* data = &frame) Gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameData), data, BufferUsageARB.StreamDraw);
        Gl.BindBufferBase(BufferTargetARB.UniformBuffer, ShaderProgram.FrameBlock, _frameBuffer);
    }

    /// <summary>Fills a vertex buffer anew; the old contents may still be in use by earlier draws.</summary>
    public void Fill<T>(uint buffer, ReadOnlySpan<T> contents) where T : unmanaged
    {
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        fixed (T* data = contents) Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(contents.Length * sizeof(T)), data, BufferUsageARB.StreamDraw);
    }

    /// <summary>A triangle that covers the picture, at the farthest depth.</summary>
    public void DrawFull()
    {
        Gl.Disable(EnableCap.CullFace);
        Gl.BindVertexArray(_emptyArray);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        DrawCalls++;
    }

    public void Bind(int unit, uint texture)
    {
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    public void BindTarget(uint framebuffer, int width, int height)
    {
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    /// <summary>Premultiplied: what is drawn covers what was there by its opacity.</summary>
    public void BlendOver()
    {
        Gl.Enable(EnableCap.Blend);
        Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    public void Sweep()
    {
        Textures.Sweep();
        Meshes.Sweep();
    }

    public void Dispose()
    {
        Textures.Dispose();
        Meshes.Dispose();
        Shaders.Dispose();
        Surfaces.Dispose();
        Gl.DeleteBuffer(_frameBuffer);
        Gl.DeleteVertexArray(_emptyArray);
    }
}

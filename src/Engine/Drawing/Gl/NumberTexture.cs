using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>A long row of numbers that shaders can look up by index.</summary>
internal sealed unsafe class NumberTexture : IDisposable
{
    /// <summary>
    /// Bytes: it grows in such steps, and is always a little longer. Drivers without a graphics processor make a program anew for every kind of
    /// texture that it reads, in the middle of a fight, and take one whose length is a power of two, or very short, for another kind.
    /// </summary>
    private const int Step = 1024, Beyond = 256;

    private readonly GL _gl;
    private readonly uint _buffer;
    private readonly uint _texture;

    public NumberTexture(GL gl, SizedInternalFormat format)
    {
        _gl = gl;
        _buffer = gl.GenBuffer();
        _texture = gl.GenTexture();
        gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, Step + Beyond, null, BufferUsageARB.StreamDraw);
        gl.BindTexture(TextureTarget.TextureBuffer, _texture);
        gl.TexBuffer(TextureTarget.TextureBuffer, format, _buffer);
    }

    public void Fill<T>(ReadOnlySpan<T> numbers) where T : unmanaged
    {
        if (numbers.IsEmpty) return;
        _gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        // New memory first: the old numbers may still be in use, and writing over them would wait for that.
        var size = (nuint)(numbers.Length * sizeof(T));
        _gl.BufferData(BufferTargetARB.TextureBuffer, (size + Step - 1) / Step * Step + Beyond, null, BufferUsageARB.StreamDraw);
        fixed (T* data = numbers) _gl.BufferSubData(BufferTargetARB.TextureBuffer, 0, size, data);
    }

    public void Bind(int unit)
    {
        _gl.ActiveTexture(TextureUnit.Texture0 + unit);
        _gl.BindTexture(TextureTarget.TextureBuffer, _texture);
    }

    public void Dispose()
    {
        _gl.DeleteTexture(_texture);
        _gl.DeleteBuffer(_buffer);
    }
}

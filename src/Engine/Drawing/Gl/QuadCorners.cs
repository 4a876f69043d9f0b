using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Says which corners make the triangles of quads that stand one after another in a buffer: four corners each, once around.</summary>
internal sealed unsafe class QuadCorners(GL gl) : IDisposable
{
    /// <summary>In a list of numbers.</summary>
    public const int PerQuad = 6;

    private readonly uint _buffer = gl.GenBuffer();
    private int _quads;

    /// <summary>The bound vertex array draws by this list from now on.</summary>
    public void Bind() => gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _buffer);

    /// <summary>Makes the list long enough.</summary>
    public void Count(int quads)
    {
        if (quads <= _quads) return;
        _quads = Math.Max(quads, Math.Max(1024, _quads * 2));
        var corners = new uint[_quads * PerQuad];
        ReadOnlySpan<uint> order = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < corners.Length; i++) corners[i] = (uint)(i / PerQuad * 4) + order[i % PerQuad];
        // As what it is, strict drivers take it only while a vertex array is bound. It is filled like any other buffer.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        fixed (uint* data = corners) gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(corners.Length * sizeof(uint)), data, BufferUsageARB.StaticDraw);
    }

    public void Dispose() => gl.DeleteBuffer(_buffer);
}

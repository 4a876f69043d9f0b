using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Canvases: flat triangles in sRGB over the finished picture. Unchanged ones stay on the GPU.</summary>
internal sealed unsafe class CanvasPass(Gpu gpu) : IDisposable
{
    private readonly Dictionary<int, Memory> _canvases = [];
    private readonly List<int> _gone = [];

    private sealed class Memory(CanvasBatch owner, uint vertexArray, uint buffer)
    {
        public readonly WeakReference<CanvasBatch> Owner = new(owner);
        public readonly uint VertexArray = vertexArray;
        public readonly uint Buffer = buffer;
        public int Version = -1;
    }

    /// <summary>Into the bound target.</summary>
    public void Draw(CanvasBatch canvas, int width, int height)
    {
        if (canvas.Draws.IsEmpty) return;
        var gl = gpu.Gl;
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gpu.BlendOver();
        gl.BindVertexArray(Remember(canvas).VertexArray);
        var shader = gpu.Shaders.Named("canvas", "canvas.vert", "canvas.frag");
        shader.Use();
        shader.Set("size", canvas.Size);
        var scale = new Vector2(width / canvas.Size.X, height / canvas.Size.Y);
        foreach (ref readonly var draw in canvas.Draws)
        {
            if (!Clip(draw.Clip, scale)) continue;
            shader.Set("mode", (float)draw.Paint);
            gpu.Textures.Bind(draw.Texture, Units.Surface);
            gl.DrawArrays(PrimitiveType.Triangles, draw.Start, (uint)draw.Count);
            gpu.DrawCalls++;
        }

        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.Blend);
    }

    public void Sweep()
    {
        foreach (var (id, memory) in _canvases)
            if (!memory.Owner.TryGetTarget(out _)) _gone.Add(id);
        foreach (var id in _gone)
        {
            Free(_canvases[id]);
            _canvases.Remove(id);
        }

        _gone.Clear();
    }

    public void Dispose()
    {
        foreach (var memory in _canvases.Values) Free(memory);
        _canvases.Clear();
    }

    /// <summary>False when nothing is left of the clip.</summary>
    private bool Clip(Rect? clip, Vector2 scale)
    {
        if (clip is not { } area)
        {
            gpu.Gl.Disable(EnableCap.ScissorTest);
            return true;
        }

        int left = (int)MathF.Round(area.X * scale.X), bottom = (int)MathF.Round(area.Y * scale.Y);
        int right = (int)MathF.Round(area.Right * scale.X), top = (int)MathF.Round(area.Top * scale.Y);
        if (right <= left || top <= bottom) return false;
        gpu.Gl.Enable(EnableCap.ScissorTest);
        gpu.Gl.Scissor(left, bottom, (uint)(right - left), (uint)(top - bottom));
        return true;
    }

    private Memory Remember(CanvasBatch canvas)
    {
        var gl = gpu.Gl;
        if (!_canvases.TryGetValue(canvas.Id, out var memory))
        {
            _canvases[canvas.Id] = memory = new Memory(canvas, gl.GenVertexArray(), gl.GenBuffer());
            gl.BindVertexArray(memory.VertexArray);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, memory.Buffer);
            var stride = (uint)sizeof(CanvasVertex);
            gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, stride, (void*)0);
            gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, stride, (void*)8);
            gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, stride, (void*)16);
            for (uint i = 0; i < 3; i++) gl.EnableVertexAttribArray(i);
        }

        if (memory.Version == canvas.Version) return memory;
        memory.Version = canvas.Version;
        gpu.Fill(memory.Buffer, canvas.Vertices);
        return memory;
    }

    private void Free(Memory memory)
    {
        gpu.Gl.DeleteVertexArray(memory.VertexArray);
        gpu.Gl.DeleteBuffer(memory.Buffer);
    }
}

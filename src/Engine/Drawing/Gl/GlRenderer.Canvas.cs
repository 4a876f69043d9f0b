using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Canvases: flat triangles in sRGB over the finished picture. Unchanged ones stay on the GPU.</summary>
public sealed unsafe partial class GlRenderer
{
    private readonly Dictionary<int, CanvasMemory> _canvases = [];
    private readonly List<int> _goneCanvases = [];

    private sealed class CanvasMemory(CanvasBatch owner, uint vertexArray, uint buffer)
    {
        public readonly WeakReference<CanvasBatch> Owner = new(owner);
        public readonly uint VertexArray = vertexArray;
        public readonly uint Buffer = buffer;
        public int Version = -1;
    }

    /// <summary>Draws a canvas into a texture instead of the window.</summary>
    public void DrawCanvas(CanvasBatch canvas, RenderTarget target, Color background)
    {
        BindTarget(_textures.FramebufferOf(target), target.Width, target.Height);
        _gl.Disable(EnableCap.ScissorTest);
        _gl.ClearColor(background.R * background.A, background.G * background.A, background.B * background.A, background.A);
        _gl.Clear(ClearBufferMask.ColorBufferBit);
        Draw(canvas, target.Width, target.Height);
    }

    private void DrawOverlays()
    {
        _screen.Bind();
        foreach (var canvas in Overlays) Draw(canvas, _screen.Width, _screen.Height);
    }

    private void Draw(CanvasBatch canvas, int width, int height)
    {
        if (canvas.Draws.IsEmpty) return;
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.CullFace);
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        var memory = Remember(canvas);
        _gl.BindVertexArray(memory.VertexArray);
        _canvas.Use();
        _canvas.Set("size", new Vector4(2f / canvas.Size.X, 2f / canvas.Size.Y, -1f, -1f));
        _canvas.Set("world", 0f);
        var scale = new Vector2(width / canvas.Size.X, height / canvas.Size.Y);
        foreach (ref readonly var draw in canvas.Draws)
        {
            if (draw.Clip is { } clip)
            {
                var left = (int)MathF.Round(clip.X * scale.X);
                var bottom = (int)MathF.Round(clip.Y * scale.Y);
                var right = (int)MathF.Round(clip.Right * scale.X);
                var top = (int)MathF.Round(clip.Top * scale.Y);
                if (right <= left || top <= bottom) continue;
                _gl.Enable(EnableCap.ScissorTest);
                _gl.Scissor(left, bottom, (uint)(right - left), (uint)(top - bottom));
            }
            else
            {
                _gl.Disable(EnableCap.ScissorTest);
            }

            _canvas.Set("mode", (float)draw.Paint);
            _textures.Bind(draw.Texture, 0);
            _gl.DrawArrays(PrimitiveType.Triangles, draw.Start, (uint)draw.Count);
            DrawCalls++;
        }

        _gl.Disable(EnableCap.ScissorTest);
        _gl.Disable(EnableCap.Blend);
    }

    private CanvasMemory Remember(CanvasBatch canvas)
    {
        if (!_canvases.TryGetValue(canvas.Id, out var memory))
        {
            _canvases[canvas.Id] = memory = new CanvasMemory(canvas, _gl.GenVertexArray(), _gl.GenBuffer());
            _gl.BindVertexArray(memory.VertexArray);
            _gl.BindBuffer(BufferTargetARB.ArrayBuffer, memory.Buffer);
            var stride = (uint)sizeof(CanvasVertex);
            _gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, stride, (void*)0);
            _gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, stride, (void*)8);
            _gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, stride, (void*)16);
            for (uint i = 0; i < 3; i++) _gl.EnableVertexAttribArray(i);
        }

        if (memory.Version == canvas.Version) return memory;
        memory.Version = canvas.Version;
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, memory.Buffer);
        fixed (CanvasVertex* data = canvas.Vertices)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(canvas.Vertices.Length * sizeof(CanvasVertex)), data, BufferUsageARB.DynamicDraw);
        return memory;
    }

    private void SweepCanvases()
    {
        foreach (var (id, memory) in _canvases)
            if (!memory.Owner.TryGetTarget(out _)) _goneCanvases.Add(id);
        foreach (var id in _goneCanvases)
        {
            _gl.DeleteVertexArray(_canvases[id].VertexArray);
            _gl.DeleteBuffer(_canvases[id].Buffer);
            _canvases.Remove(id);
        }

        _goneCanvases.Clear();
    }
}

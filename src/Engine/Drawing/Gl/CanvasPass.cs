using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Canvases: flat quads in sRGB over a finished picture. Unchanged ones stay on the GPU.</summary>
internal sealed unsafe class CanvasPass : IDisposable
{
    private readonly Gpu _gpu;
    private readonly Dictionary<int, Memory> _canvases = [];
    private readonly List<int> _gone = [];
    private readonly List<(Canvas Canvas, float Ahead)> _panels = [];
    private readonly CanvasSheets _now = new();
    private readonly ShaderProgram _flat;
    private readonly ShaderProgram _panel;
    private readonly QuadCorners _corners;
    private bool _onBlack, _usedRare;

    public CanvasPass(Gpu gpu)
    {
        _gpu = gpu;
        _flat = gpu.Shaders.Named("canvas", "canvas.vert", "canvas.frag");
        _panel = gpu.Shaders.Named("panel", "panel.vert", "panel.frag");
        _corners = new QuadCorners(gpu.Gl);
    }

    private sealed class Memory(CanvasBatch owner, uint vertexArray, uint buffer)
    {
        public readonly WeakReference<CanvasBatch> Owner = new(owner);
        public readonly uint VertexArray = vertexArray;
        public readonly uint Buffer = buffer;
        public int Version = -1;
    }

    /// <summary>Draws the canvases that have textures of their own.</summary>
    public void DrawTargets()
    {
        foreach (var canvas in Canvas.Layered)
        {
            if (!canvas.IsLayer || !canvas.Root.Target.Exists()) continue;
            var target = canvas.Root.Target;
            _gpu.BindTarget(_gpu.Textures.FramebufferOf(target), target.Width, target.Height);
            if (ReferenceEquals(canvas.Root, canvas))
            {
                var background = canvas.Background;
                _gpu.Gl.ClearColor(background.R * background.A, background.G * background.A, background.B * background.A, background.A);
                _gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
            }

            Draw(canvas.Batch);
        }
    }

    /// <summary>The bound target is black. Whatever a first picture all over it shows needs no blending, which is dear without a graphics card.</summary>
    public void BeginOnBlack() => _onBlack = true;

    /// <summary>Draws into the bound target what belongs to a camera's picture; with null, what lies over the finished one.</summary>
    /// <param name="from">The first order that is drawn.</param>
    /// <param name="below">The first that isn't any more.</param>
    public void DrawOver(Camera? camera, int from = int.MinValue, int below = int.MaxValue)
    {
        foreach (var canvas in Canvas.Layered)
            if ((canvas.Order ?? 0) >= from && (canvas.Order ?? 0) < below && LiesOver(camera, canvas)) Draw(canvas.Batch);
    }

    /// <summary>Takes what belongs to a camera's picture; with null, what lies over the finished one.</summary>
    public void TakeOver(Camera? camera, CanvasSheets sheets)
    {
        foreach (var canvas in Canvas.Layered)
            if (LiesOver(camera, canvas)) Take(canvas.Batch, sheets);
    }

    /// <summary>Takes the soft ones, which lie over the world's picture before it is stretched to the window.</summary>
    public void TakeSoft(CanvasSheets sheets)
    {
        foreach (var canvas in Canvas.Layered)
            if (canvas.IsSoftLayer) Take(canvas.Batch, sheets);
    }

    /// <summary>Takes the panels that stand in the world: they lie behind what the scene's depth says is nearer.</summary>
    /// <param name="lens">See <see cref="FrameData.Lens"/>.</param>
    public void TakeWorld(Camera camera, Vector4 lens, int height, CanvasSheets sheets)
    {
        _panels.Clear();
        foreach (var canvas in Canvas.Layered)
            if (canvas.InWorld && Layers.Contains(camera.Mask, canvas.Object.Layer)) _panels.Add((canvas, Vector3.Transform(canvas.Transform.Position, camera.View).Z));
        if (_panels.Count == 0) return;
        _panels.Sort(static (a, b) => (a.Canvas.Order ?? 0) != (b.Canvas.Order ?? 0) ? (a.Canvas.Order ?? 0).CompareTo(b.Canvas.Order ?? 0) : b.Ahead.CompareTo(a.Ahead));
        foreach (var (canvas, ahead) in _panels)
        {
            if (ahead < camera.Near) continue;
            canvas.SharpenFor(camera, height);
            Take(canvas.Batch, sheets, new CanvasPlace(canvas.ToWorld * camera.View * camera.Projection, canvas.ThroughWalls ? Vector4.Zero : lens));
        }
    }

    /// <summary>Draws what was taken into the bound target.</summary>
    /// <param name="scene">Whose depth hides panels that stand in the world, of a target of this size.</param>
    public void Draw(CanvasSheets sheets, Surface? scene = null, int width = 0, int height = 0)
    {
        foreach (ref readonly var sheet in sheets.All)
        {
            var shader = sheet.Place is null ? _flat : _panel;
            shader.Use();
            if (sheet.Place is { } place)
            {
                shader.Set("place", place.Matrix);
                shader.Set("lens", place.Lens);
                shader.Set("pixel", new Vector2(1f / width, 1f / height));
                _gpu.Bind(Units.Depth, scene!.Depth);
            }
            else shader.Set("size", sheet.Size);
            Draw(sheet.VertexArray, sheets.DrawsOf(sheet), shader);
        }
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
        _corners.Dispose();
    }

    private static bool LiesOver(Camera? camera, Canvas canvas) =>
        !canvas.IsSoftLayer && canvas.IsLayer && canvas.Root is { InWorld: false } root && !root.Target.Exists() && ReferenceEquals(root.Camera.Live(), camera);

    private void Take(CanvasBatch canvas, CanvasSheets sheets, CanvasPlace? place = null)
    {
        if (canvas.Draws.IsEmpty) return;
        sheets.Add(Remember(canvas).VertexArray, canvas.Size, place);
        foreach (ref readonly var draw in canvas.Draws) sheets.Add(new CanvasPiece(_gpu.Textures.NameOf(draw.Texture), draw.Paint, draw.Start, draw.Count));
    }

    private void Draw(CanvasBatch canvas)
    {
        _now.Clear();
        Take(canvas, _now);
        Draw(_now);
    }

    private void Draw(uint vertexArray, ReadOnlySpan<CanvasPiece> pieces, ShaderProgram shader)
    {
        var gl = _gpu.Gl;
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        _gpu.BlendOver();
        gl.BindVertexArray(vertexArray);
        foreach (ref readonly var piece in pieces)
        {
            shader.Set("premultiplied", piece.Paint == CanvasPaint.Premultiplied ? 1f : 0f);
            _gpu.Bind(Units.Surface, piece.Texture);
            if (_onBlack && piece.Count == 4) gl.Disable(EnableCap.Blend);
            gl.DrawElements(PrimitiveType.Triangles, (uint)piece.Count / 4 * 6, DrawElementsType.UnsignedInt, (void*)(piece.Start / 4 * 6 * sizeof(uint)));
            if (_onBlack) gl.Enable(EnableCap.Blend);
            _onBlack = false;
            _gpu.DrawCalls++;
        }

        if (!_usedRare && ReferenceEquals(shader, _flat)) UseRare(pieces[0]);
        gl.Disable(EnableCap.Blend);
    }

    /// <summary>
    /// Drivers without a graphics processor make a program for each way in which pictures are looked up, by filter and by whether their sides are powers of
    /// two. With the first canvas of all that hurts nobody; in the middle of a fight it would. Nothing of it can be seen.
    /// </summary>
    private void UseRare(in CanvasPiece like)
    {
        _usedRare = true;
        if (!Device.DrawsInSoftware) return;
        var gl = _gpu.Gl;
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(0, 0, 0, 0);
        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(1, 3), (4, 4)])
        {
            var sharp = new Texture(width, height, new uint[width * height], "Sharp") { Mipmaps = false, Filter = TextureFilter.Sharp };
            _gpu.Textures.Bind(sharp, Units.Surface);
            gl.DrawElements(PrimitiveType.Triangles, (uint)like.Count / 4 * 6, DrawElementsType.UnsignedInt, (void*)(like.Start / 4 * 6 * sizeof(uint)));
            sharp.Destroy();
        }

        gl.Disable(EnableCap.ScissorTest);
    }

    private Memory Remember(CanvasBatch canvas)
    {
        var gl = _gpu.Gl;
        if (!_canvases.TryGetValue(canvas.Id, out var memory))
        {
            _canvases[canvas.Id] = memory = new Memory(canvas, gl.GenVertexArray(), gl.GenBuffer());
            gl.BindVertexArray(memory.VertexArray);
            _corners.Bind();
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, memory.Buffer);
            var stride = (uint)sizeof(CanvasVertex);
            gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, stride, (void*)0);
            gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, stride, (void*)8);
            gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, stride, (void*)16);
            for (uint i = 0; i < 3; i++) gl.EnableVertexAttribArray(i);
        }

        if (memory.Version == canvas.Version) return memory;
        memory.Version = canvas.Version;
        _gpu.Fill(memory.Buffer, canvas.Vertices);
        _corners.Count(canvas.Vertices.Length / 4);
        return memory;
    }

    private void Free(Memory memory)
    {
        _gpu.Gl.DeleteVertexArray(memory.VertexArray);
        _gpu.Gl.DeleteBuffer(memory.Buffer);
    }
}

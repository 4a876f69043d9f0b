using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>
/// Draws everything that cameras see: the sun's shadow, then each camera's things from near to far, sky, what is see-through,
/// the finishing touches, and the canvases on top. Start reading at <see cref="DrawFrame"/>.
/// </summary>
public sealed unsafe partial class GlRenderer : IDisposable
{
    private readonly GL _gl;
    private readonly TextureStore _textures;
    private readonly MeshStore _meshes;
    private readonly DrawList _list = new();
    private readonly LampGrid _lamps = new();
    private readonly ShadowMap _shadows;
    private readonly NumberTexture _lampData, _lampCells, _lampList, _boneData;
    private readonly Surface _scene, _bloomA, _bloomB, _graded, _screen;
    private readonly uint _frameBuffer, _instanceBuffer, _emptyArray;
    private readonly Dictionary<int, ShaderProgram> _worldShaders = [];
    private readonly ShaderProgram _shadow, _shadowSkinned, _sky, _bloom, _blur, _post, _smooth, _copy, _canvas, _particles;
    private Instance[] _instances = new Instance[1024];
    private FrameData _frame;
    private Light? _sun;
    private bool _shadowsDrawn;
    private int _frames;

    public GlRenderer(GL gl)
    {
        _gl = gl;
        _textures = new TextureStore(gl);
        _meshes = new MeshStore(gl);
        _shadows = new ShadowMap(gl);
        _lampData = new NumberTexture(gl, SizedInternalFormat.Rgba32f);
        _lampCells = new NumberTexture(gl, SizedInternalFormat.RG32ui);
        _lampList = new NumberTexture(gl, SizedInternalFormat.R16ui);
        _boneData = new NumberTexture(gl, SizedInternalFormat.Rgba32f);
        _scene = new Surface(gl, InternalFormat.Rgba16f, depth: true);
        _bloomA = new Surface(gl, InternalFormat.Rgba16f, depth: false);
        _bloomB = new Surface(gl, InternalFormat.Rgba16f, depth: false);
        _graded = new Surface(gl, InternalFormat.Rgba8, depth: false);
        _screen = new Surface(gl, InternalFormat.Rgba8, depth: false);
        _frameBuffer = gl.GenBuffer();
        _instanceBuffer = gl.GenBuffer();
        _emptyArray = gl.GenVertexArray();
        _shadow = new ShaderProgram(gl, "shadow", ShaderText.WorldVertex, ShaderText.ShadowFragment, "SHADOW");
        _shadowSkinned = new ShaderProgram(gl, "skinned shadow", ShaderText.WorldVertex, ShaderText.ShadowFragment, "SHADOW", "SKINNED");
        _sky = new ShaderProgram(gl, "sky", ShaderText.FullVertex, ShaderText.SkyFragment);
        _bloom = new ShaderProgram(gl, "bloom", ShaderText.FullVertex, ShaderText.BloomFragment);
        _blur = new ShaderProgram(gl, "blur", ShaderText.FullVertex, ShaderText.BlurFragment);
        _post = new ShaderProgram(gl, "post", ShaderText.FullVertex, ShaderText.PostFragment);
        _smooth = new ShaderProgram(gl, "smooth edges", ShaderText.FullVertex, ShaderText.SmoothFragment);
        _copy = new ShaderProgram(gl, "copy", ShaderText.FullVertex, ShaderText.CopyFragment);
        _canvas = new ShaderProgram(gl, "canvas", ShaderText.CanvasVertex, ShaderText.CanvasFragment);
        _particles = new ShaderProgram(gl, "particles", ShaderText.ParticleVertex, ShaderText.ParticleFragment);
        gl.FrontFace(FrontFaceDirection.CW);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        PrepareParticles();
        Current = this;
    }

    /// <summary>The one that draws, or null when headless.</summary>
    public static GlRenderer? Current { get; private set; }

    /// <summary>Canvases to lay over the picture, in order. The canvas module fills it before each frame.</summary>
    public List<CanvasBatch> Overlays { get; } = [];

    public int DrawCalls { get; private set; }

    /// <summary>Draws all cameras and overlays at <see cref="Screen"/>'s size. Show it with <see cref="Present"/> or read it with <see cref="Capture"/>.</summary>
    public void DrawFrame()
    {
        DrawCalls = 0;
        if (++_frames % 120 == 0) SweepUnused();
        foreach (var renderer in Renderer.All) renderer.Seen = false;
        _shadowsDrawn = false;
        _screen.Resize(Screen.Width, Screen.Height);
        Camera.All.Sort((a, b) => a.Order.CompareTo(b.Order));
        foreach (var camera in Camera.All)
            if (camera.Target.Exists() && (camera.Running || camera.Wanted)) DrawInto(camera, camera.Target);
        DrawWindow();
        DrawOverlays();
    }

    /// <summary>Draws one camera into its target now, in the middle of a frame.</summary>
    public void DrawNow(Camera camera)
    {
        if (camera.Target.Exists()) DrawInto(camera, camera.Target);
    }

    /// <summary>Copies the finished picture to the window.</summary>
    public void Present(int width, int height)
    {
        _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _screen.Framebuffer);
        _gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        _gl.BlitFramebuffer(0, 0, _screen.Width, _screen.Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    /// <summary>The finished picture, bottom row first.</summary>
    public uint[] Capture()
    {
        var pixels = new uint[_screen.Width * _screen.Height];
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _screen.Framebuffer);
        fixed (uint* data = pixels)
            _gl.ReadPixels(0, 0, (uint)_screen.Width, (uint)_screen.Height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        return pixels;
    }

    /// <summary>Reads a camera's picture back, for thumbnails that are kept.</summary>
    public uint[] Read(RenderTarget target)
    {
        var pixels = new uint[target.Width * target.Height];
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _textures.FramebufferOf(target));
        fixed (uint* data = pixels)
            _gl.ReadPixels(0, 0, (uint)target.Width, (uint)target.Height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        return pixels;
    }

    public void Dispose()
    {
        if (ReferenceEquals(Current, this)) Current = null;
        _textures.Dispose();
        _meshes.Dispose();
        _shadows.Dispose();
        foreach (var surface in new[] { _scene, _bloomA, _bloomB, _graded, _screen }) surface.Dispose();
        foreach (var numbers in new[] { _lampData, _lampCells, _lampList, _boneData }) numbers.Dispose();
        foreach (var shader in _worldShaders.Values) shader.Dispose();
        foreach (var shader in new[] { _shadow, _shadowSkinned, _sky, _bloom, _blur, _post, _smooth, _copy, _canvas, _particles }) shader.Dispose();
    }

    private void SweepUnused()
    {
        _textures.Sweep();
        _meshes.Sweep();
        SweepCanvases();
        _list.Clear();
        _list.Forget();
        foreach (var renderer in Renderer.All) renderer.Remembered = [];
    }

    private void DrawWindow()
    {
        _scene.Resize((int)(Screen.Width * RenderQuality.Scale), (int)(Screen.Height * RenderQuality.Scale));
        Camera? first = null;
        foreach (var camera in Camera.All)
        {
            if (!camera.Running || camera.Target.Exists() || camera.Mask == 0) continue;
            DrawCamera(camera, _scene);
            first ??= camera;
        }

        if (first.Exists()) Finish(first, _scene, _screen.Framebuffer, _screen.Width, _screen.Height, first.Post, keepOpacity: false);
        else
        {
            _screen.Bind();
            _gl.ClearColor(0f, 0f, 0f, 1f);
            _gl.Clear(ClearBufferMask.ColorBufferBit);
        }
    }

    private void DrawInto(Camera camera, RenderTarget target)
    {
        camera.Wanted = false;
        _scene.Resize(target.Width, target.Height);
        DrawCamera(camera, _scene);
        Finish(camera, _scene, _textures.FramebufferOf(target), target.Width, target.Height, camera.Post, keepOpacity: camera.Background is { A: < 1f });
    }

    private void DrawCamera(Camera camera, Surface surface)
    {
        _sun = FindSun(camera);
        if (!_shadowsDrawn && camera.Shadows && RenderQuality.ShadowSize > 0 && _sun is { Shadows: true } && !camera.Orthographic)
        {
            _shadowsDrawn = true;
            _shadows.Update(camera, _sun, DrawCasters);
        }

        SetFrame(camera, surface);
        surface.Bind();
        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(true);
        if (camera.Background is { } background)
        {
            var linear = background.ToLinear() * background.A;
            _gl.ClearColor(linear.X, linear.Y, linear.Z, background.A);
            _gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        }
        else
        {
            _gl.Clear(ClearBufferMask.DepthBufferBit);
        }

        _list.Clear();
        _list.Gather(new Frustum(_frame.ViewProjection), camera.Transform.Position, camera.Mask, shadows: false, null);
        _boneData.Fill(_list.Bones);
        BindLight();
        DrawGroups(_list.Groups, null);
        if (camera.DrawsSky && camera.Background is { A: >= 1f }) DrawSky(camera);
        DrawTransparent();
        DrawParticles(camera, surface);
    }

    private static Light? FindSun(Camera camera)
    {
        Light? best = null;
        foreach (var light in Light.All)
            if (light.Kind == LightKind.Sun && light.Running && (light.Mask & camera.Mask) != 0 && (best is null || light.Intensity > best.Intensity)) best = light;
        return best;
    }

    private void DrawCasters(Matrix4x4 matrix, bool scenery)
    {
        _frame.SunMatrix = matrix;
        UploadFrame();
        _list.Clear();
        _list.Gather(new Frustum(matrix), default, ~0, shadows: true, scenery);
        _boneData.Fill(_list.Bones);
        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(true);
        _gl.Disable(EnableCap.CullFace);
        _gl.Enable(EnableCap.PolygonOffsetFill);
        _gl.PolygonOffset(1.5f, 2f);
        DrawGroups(_list.Groups, _shadow);
        _gl.Disable(EnableCap.PolygonOffsetFill);
    }

    private void SetFrame(Camera camera, Surface surface)
    {
        var view = camera.View;
        var projection = camera.Projection;
        var sun = _sun;
        var ambient = Atmosphere.AmbientBrightness;
        _frame.View = view;
        _frame.Projection = projection;
        _frame.ViewProjection = view * projection;
        _frame.SunMatrix = _shadows.Matrix;
        _frame.Eye = new Vector4(camera.Transform.Position, Clock.Time % 3600f);
        _frame.SunWay = new Vector4(sun is null ? Vector3.UnitY : -sun.Transform.Forward, 1f);
        _frame.SunLight = new Vector4(sun is null ? Vector3.Zero : sun.Color.ToLinear() * sun.Intensity, _shadows.Texel);
        _frame.SkyLight = new Vector4(camera.Ambient?.ToLinear() ?? Atmosphere.AmbientSky.ToLinear() * ambient, 0f);
        _frame.SideLight = new Vector4(camera.Ambient?.ToLinear() * 0.8f ?? Atmosphere.AmbientSide.ToLinear() * ambient, 0f);
        _frame.GroundLight = new Vector4(camera.Ambient?.ToLinear() * 0.55f ?? Atmosphere.AmbientGround.ToLinear() * ambient, 0f);
        _frame.FogColor = new Vector4(Fog.Color.ToLinear() * Atmosphere.SkyBrightness, camera.Fog ? (float)Fog.Mode : 0f);
        _frame.FogRange = new Vector4(Fog.Start, Fog.End, Fog.Density, Fog.HeightFalloff);
        _frame.SkyTop = new Vector4(Atmosphere.SkyTop.ToLinear() * Atmosphere.SkyBrightness, 0f);
        _frame.SkyHorizon = new Vector4(Atmosphere.SkyHorizon.ToLinear() * Atmosphere.SkyBrightness, Atmosphere.Clouds);
        _frame.SkyGround = new Vector4(Atmosphere.SkyGround.ToLinear() * Atmosphere.SkyBrightness, Atmosphere.Stars);
        _lamps.Fill(camera, view, sun);
        _frame.Grid = new Vector4(LampGrid.Columns, LampGrid.Rows, LampGrid.Slices, LampGrid.Near);
        _frame.Screen = new Vector4(surface.Width, surface.Height, 0f, LampGrid.SliceScale);
        var shadows = _shadowsDrawn && camera.Shadows && sun is { Shadows: true };
        _frame.Flags = new Vector4(_lamps.Count > 0 ? 1f : 0f, shadows ? 1f : 0f, 0f, Atmosphere.Wetness);
        UploadFrame();
        if (_lamps.Count == 0) return;
        _lampData.Fill<Vector4>(_lamps.Data.AsSpan(0, _lamps.Count * 3));
        _lampCells.Fill<uint>(_lamps.Cells);
        _lampList.Fill<ushort>(_lamps.List.AsSpan(0, Math.Max(1, _lamps.ListLength)));
    }

    private void UploadFrame()
    {
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _frameBuffer);
        fixed (FrameData* data = &_frame) _gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameData), data, BufferUsageARB.StreamDraw);
        _gl.BindBufferBase(BufferTargetARB.UniformBuffer, ShaderProgram.FrameBlock, _frameBuffer);
    }

    private void BindLight()
    {
        _gl.ActiveTexture(TextureUnit.Texture1);
        _gl.BindTexture(TextureTarget.Texture2D, _shadows.Texture);
        _lampData.Bind(2);
        _lampCells.Bind(3);
        _lampList.Bind(4);
    }

    /// <param name="caster">Draw with this instead of the things' own look.</param>
    private void DrawGroups(List<DrawGroup> groups, ShaderProgram? caster)
    {
        var total = 0;
        foreach (var group in groups)
        {
            group.First = total;
            total += group.Count;
        }

        if (total == 0) return;
        if (_instances.Length < total) _instances = new Instance[total * 2];
        foreach (var group in groups) group.Instances.AsSpan(0, group.Count).CopyTo(_instances.AsSpan(group.First));
        UploadInstances(total);
        _gl.Disable(EnableCap.Blend);
        _boneData.Bind(5);
        foreach (var group in groups)
        {
            (caster is null ? WorldShader(group) : group.Skinned ? _shadowSkinned : caster).Use();
            if (caster is null) SetCulling(group.TwoSided);
            Draw(group, group.First, group.Count);
        }
    }

    private void DrawTransparent()
    {
        var things = _list.Transparent;
        if (things.IsEmpty) return;
        if (_instances.Length < things.Length) _instances = new Instance[things.Length * 2];
        for (var i = 0; i < things.Length; i++) _instances[i] = things[i].Instance;
        UploadInstances(things.Length);
        _gl.Enable(EnableCap.Blend);
        _gl.DepthMask(false);
        for (var i = 0; i < things.Length;)
        {
            var group = things[i].Group;
            var end = i + 1;
            while (end < things.Length && ReferenceEquals(things[end].Group, group)) end++;
            WorldShader(group).Use();
            SetCulling(group.TwoSided);
            if (group.DepthTest) _gl.Enable(EnableCap.DepthTest);
            else _gl.Disable(EnableCap.DepthTest);
            if (group.Blend == Blend.Multiply) _gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha);
            else _gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
            Draw(group, i, end - i);
            i = end;
        }

        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(true);
        _gl.Disable(EnableCap.Blend);
    }

    private void UploadInstances(int count)
    {
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _instanceBuffer);
        fixed (Instance* data = _instances)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(Instance)), data, BufferUsageARB.StreamDraw);
    }

    private void Draw(DrawGroup group, int first, int count)
    {
        var mesh = _meshes.Get(group.Mesh);
        _gl.BindVertexArray(mesh.VertexArray);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _instanceBuffer);
        // OpenGL 3.3 knows no first instance: the attributes are pointed at it instead.
        for (uint row = 0; row < Instance.Rows; row++)
            _gl.VertexAttribPointer(8 + row, 4, VertexAttribPointerType.Float, false, (uint)sizeof(Instance), (void*)(first * sizeof(Instance) + row * 16));
        _textures.Bind(group.Texture, 0);
        var part = group.Mesh.Parts[group.Part];
        _gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)part.Count, DrawElementsType.UnsignedInt, (void*)(part.Start * sizeof(int)), (uint)count);
        DrawCalls++;
    }

    private void SetCulling(bool twoSided)
    {
        if (twoSided) _gl.Disable(EnableCap.CullFace);
        else _gl.Enable(EnableCap.CullFace);
    }

    private ShaderProgram WorldShader(DrawGroup group)
    {
        var key = (int)group.Shading | (int)group.Blend << 2 | (group.Skinned ? 64 : 0) | (RenderQuality.Fast ? 128 : 0);
        if (_worldShaders.TryGetValue(key, out var known)) return known;
        var defines = new List<string>();
        if (group.Shading == Shading.Unlit) defines.Add("UNLIT");
        if (group.Blend == Blend.Cutout) defines.Add("CUTOUT");
        if (group.Blend is Blend.Alpha or Blend.Additive or Blend.Multiply) defines.Add("BLENDED");
        if (group.Blend == Blend.Additive) defines.Add("ADDITIVE");
        if (group.Skinned) defines.Add("SKINNED");
        if (RenderQuality.Fast) defines.Add("FAST");
        return _worldShaders[key] = new ShaderProgram(_gl, "world " + string.Join(' ', defines), ShaderText.WorldVertex, ShaderText.WorldFragment, defines.ToArray());
    }

    private void DrawSky(Camera camera)
    {
        _sky.Use();
        Matrix4x4.Invert(camera.View, out var inverse);
        _sky.Set("inverseView", inverse);
        var tall = MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        _sky.Set("lens", new Vector2(tall * camera.Aspect, tall));
        _gl.DepthMask(false);
        DrawFull();
        _gl.DepthMask(true);
    }

    /// <summary>A triangle that covers the picture, at the farthest depth.</summary>
    private void DrawFull()
    {
        _gl.Disable(EnableCap.CullFace);
        _gl.BindVertexArray(_emptyArray);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        DrawCalls++;
    }
}

using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>
/// Draws everything that cameras see, once a frame: off-screen cameras first, then those of the window, the finishing touches, and the
/// canvases on top. Start reading at <see cref="DrawFrame"/>; each pass has a class of its own.
/// </summary>
public sealed unsafe class GlRenderer : IDisposable
{
    /// <summary>Frames between two look-outs for things that nobody needs any more.</summary>
    private const int SweepEvery = 180;

    /// <summary>Cameras that draw over others get a slice of the depths in front of theirs, so that both stay readable.</summary>
    private const float FirstDepth = 0.1f, OverlayDepth = 0.03f;

    /// <summary>Uses more pictures at once than anything else.</summary>
    private static readonly SurfaceEffect AllPictures = new("all pictures", "s.color = texture(detail, uv).rgb + behind(vec2(0.0));") { SeesBehind = true };

    private readonly GL _gl;
    private readonly Gpu _gpu;
    private readonly WorldPass _world;
    private readonly Lighting _light;
    private readonly FinishPass _finish;
    private readonly CanvasPass _canvas;
    private readonly DrawList _list = new();
    private readonly Scenery _scenery = new();
    private readonly WallMap _walls = new();

    /// <summary>
    /// For shaders that could read what is behind when nobody needs it: left with the picture they draw into, drivers would finish that before each of
    /// them. It is of the same kind, with sides that aren't powers of two, so that drivers needn't make them anew once there is something to read.
    /// </summary>
    private readonly Surface _nothing;

    private readonly ChangedAreas _changes = new();
    private readonly StillPicture _still = new();
    private readonly CanvasSheets _soft = new(), _over = new();
    private Surface? _screen;
    private Vector4 _lens;

    /// <summary>How the picture becomes that of the window, while <see cref="_isUnfinished"/>.</summary>
    private FinishPlan _plan;
    private bool _isUnfinished;

    /// <summary>Shows the picture before this one, if that is still to be done.</summary>
    private Action? _showLast;

    /// <exception cref="PlatformNotSupportedException">The driver lacks something; the message says what, for the player to read.</exception>
    public GlRenderer(GL gl)
    {
        _gl = gl;
        _gpu = new Gpu(gl);
        _world = new WorldPass(_gpu);
        _light = new Lighting(_gpu, _world, _scenery, _list);
        _finish = new FinishPass(_gpu);
        _canvas = new CanvasPass(_gpu);
        _nothing = new Surface(gl, 3, 3, InternalFormat.Rgba16f, depth: true);
        Times = new PassTimes(gl);
        gl.FrontFace(FrontFaceDirection.CW);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        DrawFirst();
        Current = this;
    }

    /// <summary>The one that draws, or null when headless.</summary>
    public static GlRenderer? Current { get; private set; }

    /// <summary>Of the last frame.</summary>
    public int DrawCalls { get; private set; }

    /// <summary>Of all meshes in the last frame: what they cost without a graphics processor.</summary>
    public int Triangles { get; private set; }

    public PassTimes Times { get; }

    /// <summary>Draws all cameras and overlays at <see cref="Screen"/>'s size, to be read with <see cref="Capture"/>.</summary>
    public void DrawFrame()
    {
        Complete();
        DrawWhole();
        // What somebody looks at for long has the versions of meshes that a running game would show by then.
        if (!CoarseMesh.Finish()) return;
        _scenery.ChangeShadows();
        DrawWhole();

        void DrawWhole()
        {
            _changes.Forget();
            DrawFrame(straight: false);
        }
    }

    /// <summary>Draws a frame into the window, whose picture has this size.</summary>
    /// <param name="showLast">
    /// Shows the picture before this one, after <see cref="Complete"/>. Without a graphics processor that comes late: its world is painted while the game
    /// thinks on, and it is finished while this one is prepared.
    /// </param>
    public void DrawOnWindow(int width, int height, Action? showLast = null)
    {
        if (_still.Holds())
        {
            showLast?.Invoke();
            Present(width, height);
            return;
        }

        if (!_still.HasOnlyCanvases) _changes.Forget();
        // Copies can only be taken of a picture that is drawn elsewhere first; and one that stands still is shown again.
        var straight = Screen.Wanted.Count == 0 && !Screen.WorldHidden && width == Screen.Width && height == Screen.Height;
        var isLate = showLast is not null && straight && RenderQuality.Fast && Device.DrawsInSoftware;
        _showLast = showLast;
        if (isLate) Complete();
        else ShowLast();
        _light.TakesTurns = RenderQuality.Fast;
        DrawFrame(straight, isLate);
        _light.TakesTurns = false;
        if (!straight) Present(width, height);
    }

    /// <summary>Does what is left to do for the picture on the window.</summary>
    public void Complete()
    {
        if (!_isUnfinished) return;
        _isUnfinished = false;
        FinishPicture(0);
        _gl.Flush();
    }

    /// <summary>Draws one camera into its target now, in the middle of a frame.</summary>
    public void DrawNow(Camera camera)
    {
        if (!camera.Target.Exists()) return;
        Complete();
        _list.BeginMoment();
        _scenery.Update();
        DrawInto(camera, camera.Target);
    }

    /// <summary>Uses a material in every way it can be used, too small to be seen, so that the driver has it ready.</summary>
    internal void DrawSample(Material look)
    {
        var scene = _gpu.Surfaces.Get(SurfaceUse.Scene, 16, 16, InternalFormat.Rgba16f, depth: true);
        _gpu.Upload(new FrameData { Screen = new Vector4(16f, 16f, 0f, 0f), Lens = new Vector4(0.1f, 100f, 0f, 1f), Grid = Vector4.One });
        scene.Bind();
        _gl.Enable(EnableCap.DepthTest);
        _light.Bind();
        BindBehind(_nothing);
        _list.Sample(look);
        _world.DrawSolid(_list, _light);
        _world.DrawSeeThrough(_list, _light);
        if (!look.SeeThrough) _light.DrawShadowSample();
    }

    /// <summary>Begins simpler versions of all that the scene holds, so that nothing is drawn whole when somebody first turns round.</summary>
    internal void PrepareMeshes()
    {
        _scenery.Update();
        foreach (var chunk in _scenery.Chunks) CoarseMesh.Prepare(chunk.Mesh, chunk.Key.Casts);
        foreach (var renderer in Renderer.All)
        {
            var mesh = renderer switch { MeshRenderer { Memory.Chunks.Count: 0 } rigid => rigid.Mesh.Live(), SkinnedRenderer body => body.Mesh.Live(), _ => null };
            if (mesh is not null) CoarseMesh.Prepare(mesh, renderer.Shadows != ShadowMode.Off);
        }
    }

    /// <summary>Uploads a picture unless it is there already.</summary>
    internal void Prepare(Texture picture) => _gpu.Textures.NameOf(picture);

    /// <summary>Runs what happens to a finished picture, so that the driver has that ready too.</summary>
    internal void DrawFinishSamples()
    {
        _finish.DrawSamples();
        _gl.Enable(EnableCap.DepthTest);
        PaintCopy(_gpu.Surfaces.Get(SurfaceUse.Scene, 16, 16, InternalFormat.Rgba16f, depth: true), _gpu.Surfaces.Get(SurfaceUse.Behind, 16, 16, depth: true));
    }

    /// <summary>Draws the scene's sky, too small to be seen: a storm in it takes another program.</summary>
    internal void DrawSkySample()
    {
        if (Camera.Main is not { DrawsSky: true } camera) return;
        _gpu.Surfaces.Get(SurfaceUse.Scene, 16, 16, InternalFormat.Rgba16f, depth: true).Bind();
        _gl.Enable(EnableCap.DepthTest);
        DrawSky(camera);
    }

    /// <summary>The finished picture, bottom row first.</summary>
    public uint[] Capture() => _screen is null ? new uint[Screen.Width * Screen.Height] : Read(_screen.Framebuffer, _screen.Width, _screen.Height);

    /// <summary>Reads a camera's picture back, for thumbnails that are kept.</summary>
    public uint[] Read(RenderTarget target) => Read(_gpu.Textures.FramebufferOf(target), target.Width, target.Height);

    public void Dispose()
    {
        if (ReferenceEquals(Current, this)) Current = null;
        _scenery.Dispose();
        _light.Dispose();
        _world.Dispose();
        _canvas.Dispose();
        _finish.Dispose();
        _nothing.Dispose();
        _gpu.Dispose();
    }

    /// <param name="isLate">The window's picture is left unfinished.</param>
    private void DrawFrame(bool straight, bool isLate = false)
    {
        Renderer.DrawnFrames++;
        _gpu.Surfaces.Begin(Renderer.DrawnFrames);
        if (Renderer.DrawnFrames % SweepEvery == 0)
        {
            ShowLast();
            Sweep();
        }

        _list.BeginMoment();
        _scenery.Update();
        Camera.All.Sort(static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Id.CompareTo(b.Id));
        foreach (var camera in Camera.All)
            if (camera.Target.Exists() && (camera.Running || camera.Wanted)) DrawInto(camera, camera.Target);
        _canvas.DrawTargets();
        DrawWindow(straight, isLate);
        (DrawCalls, Triangles) = (_gpu.DrawCalls, _gpu.Triangles);
        (_gpu.DrawCalls, _gpu.Triangles) = (0, 0);
        Times.EndFrame();
    }

    /// <summary>Draws an empty picture, so that a driver that can't do it fails now, while somebody can still be told.</summary>
    private void DrawFirst()
    {
        try
        {
            // See pictures.glsl: whatever is drawn later finds each place set.
            DrawSample(new Material("First") { Blend = Blend.Alpha, Effect = AllPictures });
            DrawSample(new Material("First"));
            DrawWindow(straight: false);
        }
        catch (Silk.NET.Core.Loader.SymbolLoadingException missing)
        {
            throw new PlatformNotSupportedException($"This graphics driver lacks a part of OpenGL 3.3. A newer one should help. ({missing.Message})", missing);
        }
    }

    /// <summary>Copies the finished picture to the window.</summary>
    private void Present(int width, int height)
    {
        if (_screen is null) return;
        _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _screen.Framebuffer);
        _gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        _gl.BlitFramebuffer(0, 0, _screen.Width, _screen.Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
    }

    private void Sweep()
    {
        _gpu.Sweep();
        _canvas.Sweep();
        _light.Sweep();
        _list.Forget();
    }

    /// <param name="straight">Without the detour over a picture that can be read.</param>
    /// <param name="isLate">It is left unfinished.</param>
    private void DrawWindow(bool straight, bool isLate = false)
    {
        _screen = _gpu.Surfaces.Get(SurfaceUse.Screen, Screen.Width, Screen.Height, Surface.Finished);
        var scene = _gpu.Surfaces.Get(
            SurfaceUse.Scene, (int)(Screen.Width * RenderQuality.Scale), (int)(Screen.Height * RenderQuality.Scale), InternalFormat.Rgba16f, depth: true, RenderQuality.Samples);
        Camera? first = null;
        var overlays = 0;
        var least = Camera.Main.Live()?.Priority ?? int.MinValue;
        var hidden = Screen.WorldHidden && Screen.Wanted.Count == 0;
        foreach (var camera in Camera.All)
        {
            if (hidden || !camera.Running || camera.Target.Exists() || camera.Mask == 0 || camera.Priority < least) continue;
            DrawCamera(camera, scene, first is null || camera.Background is not null ? 0 : ++overlays);
            first ??= camera;
        }

        // Without any camera it is still to be done.
        ShowLast();
        if (first.Exists()) Plan(first, scene);
        if (isLate && first.Exists())
        {
            _canvas.TakeOver(null, _over);
            _isUnfinished = true;
            return;
        }

        var target = straight ? 0 : _screen.Framebuffer;
        if (first.Exists())
        {
            scene.Settle(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
            FinishPicture(target);
            Times.Begin();
            DrawOverAll(_screen);
            Times.End("canvas");
            return;
        }

        Times.Begin();
        _gpu.BindTarget(target, _screen.Width, _screen.Height);
        if (!hidden) DrawPages(_screen);
        else
        {
            _gl.Enable(EnableCap.ScissorTest);
            foreach (var area in _changes.Take(_screen))
            {
                Narrow(_screen, area);
                DrawPages(_screen);
            }

            _gl.Disable(EnableCap.ScissorTest);
        }

        Times.End("canvas");
    }

    /// <summary>Draws the canvases alone.</summary>
    private void DrawPages(Surface screen)
    {
        _gl.ClearColor(0f, 0f, 0f, 1f);
        _gl.Clear(ClearBufferMask.ColorBufferBit);
        _canvas.BeginOnBlack();
        foreach (var camera in Camera.All)
            if (camera.Running && !camera.Target.Exists()) _canvas.DrawOver(camera);
        DrawOverAll(screen);
    }

    /// <summary>Lets only this part of the picture be drawn anew.</summary>
    private void Narrow(Surface picture, in ChangedAreas.Area area)
    {
        var size = new Vector2(picture.Width, picture.Height);
        // Edges are drawn into the pixels that they touch.
        var (low, high) = (Vector2.Max(area.Low * size - Vector2.One, Vector2.Zero), Vector2.Min(area.High * size + Vector2.One, size));
        var (left, bottom) = ((int)low.X, (int)low.Y);
        _gl.Scissor(left, bottom, (uint)((int)MathF.Ceiling(high.X) - left), (uint)((int)MathF.Ceiling(high.Y) - bottom));
    }

    /// <summary>Settles how the picture will be finished, while everything is as it was drawn.</summary>
    private void Plan(Camera camera, Surface scene)
    {
        _plan = FinishPass.Plan(camera, _lens, scene, _screen!.Width, _screen.Height, keepOpacity: false);
        _soft.Clear();
        _over.Clear();
        _canvas.TakeSoft(_soft);
        _canvas.TakeWorld(camera, _lens, _screen.Height, _over);
        foreach (var other in Camera.All)
            if (other.Running && !other.Target.Exists()) _canvas.TakeOver(other, _over);
    }

    /// <summary>Makes the window's picture of the world's, with the canvases that belong to it.</summary>
    private void FinishPicture(uint target)
    {
        Times.Begin();
        var graded = _finish.Develop(_plan, target);
        _canvas.Draw(_soft, _plan.Scene, _plan.Width, _plan.Height);
        if (graded is null) _gpu.BindTarget(target, _plan.Width, _plan.Height);
        else _finish.Stretch(graded, _plan, target);
        Times.End("finish");
        _canvas.Draw(_over, _plan.Scene, _plan.Width, _plan.Height);
        Times.End("canvas");
    }

    private void ShowLast()
    {
        _showLast?.Invoke();
        _showLast = null;
    }

    /// <summary>The canvases over the finished picture, from below. On the way copies are taken of what is there by then.</summary>
    private void DrawOverAll(Surface screen)
    {
        var from = Screen.WorldHidden && Screen.Wanted.Count == 0 ? Screen.HiddenBelow : int.MinValue;
        Screen.Wanted.Sort(static (a, b) => a.Below.CompareTo(b.Below));
        foreach (var (target, blur, below) in Screen.Wanted)
        {
            if (!target.Exists()) continue;
            _canvas.DrawOver(null, from, below);
            from = below;
            _finish.Copy(screen, _gpu.Textures.FramebufferOf(target), target.Width, target.Height, blur);
            screen.Bind();
        }

        Screen.Wanted.Clear();
        _canvas.DrawOver(null, from);
    }

    private void DrawInto(Camera camera, RenderTarget target)
    {
        camera.Wanted = false;
        // More samples a pixel come from a larger picture, which also smooths what shaders draw.
        var factor = MathF.Sqrt(target.Samples);
        var scene = _gpu.Surfaces.Get(SurfaceUse.Scene, (int)(target.Width * factor), (int)(target.Height * factor), InternalFormat.Rgba16f, depth: true);
        DrawCamera(camera, scene, 0);
        var plan = FinishPass.Plan(camera, _lens, scene, target.Width, target.Height, keepOpacity: camera.Background is { A: < 1f });
        if (_finish.Develop(plan, _gpu.Textures.FramebufferOf(target)) is { } graded) _finish.Stretch(graded, plan, _gpu.Textures.FramebufferOf(target));
        _gpu.BindTarget(_gpu.Textures.FramebufferOf(target), target.Width, target.Height);
        _canvas.DrawOver(camera);
    }

    /// <param name="overlay">0 for a picture of its own; 1 and up for cameras that draw over it, the topmost last.</param>
    private void DrawCamera(Camera camera, Surface surface, int overlay)
    {
        var frame = new FrameData { View = camera.View, Projection = camera.Projection };
        frame.ViewProjection = frame.View * frame.Projection;
        frame.Eye = new Vector4(camera.Transform.Position, Clock.Time % 3600f);
        Times.Begin();
        _light.Prepare(camera, ref frame);
        Times.End("shadows and lamps");

        var area = camera.Viewport;
        int left = (int)(area.X * surface.Width), bottom = (int)(area.Y * surface.Height);
        int width = Math.Max(1, (int)(area.Width * surface.Width)), height = Math.Max(1, (int)(area.Height * surface.Height));
        frame.Screen = new Vector4(width, height, left, bottom);
        var (firstDepth, depths) = overlay == 0 ? (FirstDepth, 1f - FirstDepth) : (Math.Max(0f, FirstDepth - overlay * OverlayDepth), OverlayDepth);
        frame.Lens = new Vector4(camera.Near, camera.Far, firstDepth, depths);
        if (overlay == 0) _lens = frame.Lens;
        _gpu.Upload(frame);

        surface.Bind();
        _gl.Viewport(left, bottom, (uint)width, (uint)height);
        // With floats it would be a call that only OpenGL 4.1 has.
        _gl.DepthRange((double)firstDepth, firstDepth + depths);
        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(true);
        if (overlay == 0) Clear(camera, left, bottom, width, height);
        var walls = overlay == 0 ? WallsBefore(camera) : null;
        _list.Gather(DrawView.Of(camera, height) with { IsOwn = overlay > 0, Walls = walls, Lightwards = _light.Lightwards, Lamps = RenderQuality.Fast ? _light.Lamps : null }, _scenery);
        _world.Sift(_list, frame.ViewProjection, new Vector2(width, height), walls);
        ShowLast();
        _light.Bind();
        _world.DrawSolid(_list, _light);
        Times.End("solid");
        if (RenderQuality.CornerShade && overlay == 0 && !camera.Orthographic && area is { Width: 1f, Height: 1f }) ShadeCorners(camera, surface);
        Times.End("corners");
        if (camera.DrawsSky && camera.Background is { A: >= 1f }) DrawSky(camera);
        Times.End("sky");
        if (!_list.SeeThrough.IsEmpty)
        {
            KeepBehind(surface);
            _world.DrawSeeThrough(_list, _light);
        }

        Times.End("see-through");
        _gl.DepthRange(0d, 1d);
    }

    /// <summary>To know what they hide pays where triangles are dear.</summary>
    private WallMap? WallsBefore(Camera camera)
    {
        if (!RenderQuality.Fast || camera.Orthographic) return null;
        _walls.Paint(camera, _scenery);
        return _walls;
    }

    private void Clear(Camera camera, int left, int bottom, int width, int height)
    {
        _gl.Enable(EnableCap.ScissorTest);
        _gl.Scissor(left, bottom, (uint)width, (uint)height);
        var background = camera.Background ?? Color.Black;
        var linear = background.ToLinear() * background.A;
        _gl.ClearColor(linear.X, linear.Y, linear.Z, background.A);
        _gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        _gl.Disable(EnableCap.ScissorTest);
    }

    private void DrawSky(Camera camera)
    {
        // Drivers without a graphics processor work through all of a program, also where nothing comes of it.
        var shader = _gpu.Shaders.Full("sky.frag", (RenderQuality.Fast ? 1 : 0) | (Atmosphere.Front.Height > 0f ? 2 : 0), "FAST", "FRONT");
        shader.Use();
        Matrix4x4.Invert(camera.View, out var inverse);
        shader.Set("inverseView", inverse);
        shader.Set("halfPicture", HalfPicture(camera));
        if (!RenderQuality.Fast) _gpu.Textures.Bind(CloudMap.Texture, Units.Surface);
        _gl.DepthMask(false);
        _gpu.DrawFull();
        _gl.DepthMask(true);
    }

    /// <summary>Measured at half size, then laid over the picture. It also dims direct light a little, which nobody minds in corners.</summary>
    private void ShadeCorners(Camera camera, Surface surface)
    {
        _gl.Disable(EnableCap.DepthTest);
        surface.Settle(ClearBufferMask.DepthBufferBit);
        var corners = _gpu.Surfaces.Get(SurfaceUse.Corners, surface.Width / 2, surface.Height / 2, InternalFormat.RG16f);
        corners.Bind();
        var shader = _gpu.Shaders.Full("corners.frag");
        shader.Use();
        shader.Set("halfPicture", HalfPicture(camera));
        _gpu.Bind(Units.Depth, surface.Depth);
        _gpu.DrawFull();

        _gpu.BindTarget(surface.WithoutDepth, surface.Width, surface.Height);
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.Zero);
        shader = _gpu.Shaders.Full("shade.frag");
        shader.Use();
        shader.Set("halfPicture", HalfPicture(camera));
        _gpu.Bind(Units.Surface, corners.Color);
        _gpu.DrawFull();
        _gl.Disable(EnableCap.Blend);
        _gl.Enable(EnableCap.DepthTest);
        surface.Bind();
    }

    /// <summary>Some see-through things read how far the solid ones are, or what they look like: from a copy, as the original is drawn into.</summary>
    private void KeepBehind(Surface surface)
    {
        ClearBufferMask needed = 0;
        foreach (ref readonly var thing in _list.SeeThrough)
        {
            if ((thing.Look.Softness > 0f && RenderQuality.SoftParticles) || (!RenderQuality.Fast && thing.Look.Effect is { SeesDepth: true })) needed |= ClearBufferMask.DepthBufferBit;
            if (thing.Look.Effect is { SeesBehind: true }) needed |= ClearBufferMask.ColorBufferBit;
            if (!RenderQuality.Fast && thing.Look.Effect is { Mirrors: true }) needed |= ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit;
        }

        if (needed == 0)
        {
            BindBehind(_nothing);
            return;
        }

        var copy = _gpu.Surfaces.Get(SurfaceUse.Behind, surface.Width, surface.Height, depth: true);
        if (Device.DrawsInSoftware && !surface.IsSampled) PaintCopy(surface, copy);
        else
        {
            _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, surface.Framebuffer);
            _gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, copy.Framebuffer);
            _gl.BlitFramebuffer(0, 0, surface.Width, surface.Height, 0, 0, surface.Width, surface.Height, needed, BlitFramebufferFilter.Nearest);
        }

        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, surface.Framebuffer);
        BindBehind(copy);
    }

    /// <summary>Drivers without a graphics processor copy on this thread, and wait for all that isn't painted yet. As a drawing it has its turn like the rest.</summary>
    private void PaintCopy(Surface surface, Surface copy)
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, copy.Framebuffer);
        _gpu.Shaders.Full("behind.frag").Use();
        _gpu.Bind(Units.Surface, surface.Color);
        _gpu.Bind(Units.Depth, surface.Depth);
        _gl.DepthFunc(DepthFunction.Always);
        _gpu.DrawFull();
        _gl.DepthFunc(DepthFunction.Lequal);
    }

    private void BindBehind(Surface picture)
    {
        _gpu.Bind(Units.Depth, picture.Depth);
        picture.SetDepthAsSurfaces();
        _gpu.Bind(Units.Behind, picture.Color);
    }

    private uint[] Read(uint framebuffer, int width, int height)
    {
        var pixels = new uint[width * height];
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        fixed (uint* data = pixels) _gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        return pixels;
    }

    /// <summary>Half the width and height of the picture, a metre ahead.</summary>
    private static Vector2 HalfPicture(Camera camera)
    {
        var tall = MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        return new Vector2(tall * camera.Aspect, tall);
    }
}

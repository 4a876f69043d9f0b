using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Everything that lights a camera's picture: its sun with shadows, the open sky, lamps, haze. Made ready before the camera draws.</summary>
internal sealed class Lighting : ICasterDrawer, IDisposable
{
    private const int MostSuns = 3;

    /// <summary>Pixels of a shadow map that simpler shapes may be off by, where triangles are dear.</summary>
    private const float FastGrain = 1.7f;

    /// <summary>Of the light from all around: where lamps are dear, they reach no farther than they add so much.</summary>
    private const float Faint = 0.08f;

    private readonly Gpu _gpu;
    private readonly WorldPass _world;
    private readonly Scenery _scenery;
    private readonly DrawList _list;
    private readonly SkyMap _sky;
    private readonly NumberTexture _lampData, _lampCells, _lampList, _lampShadows;
    private int _lampShadowsVersion = -1, _daylightVersion = -1;
    private readonly uint _daylight;
    private readonly List<SunShadows> _suns = [];

    /// <summary>Bound when there are no shadows: samplers of one kind must not be left pointing at a texture of another.</summary>
    private DepthMap _noShadow;

    private SunShadows? _shadows;
    [Live]
    private Light? _sun;

    /// <summary>Lights as the sun does, but without shadows.</summary>
    [Live]
    private Light? _fill;

    /// <param name="list">Shared with the cameras, which fill it anew once the shadows are drawn.</param>
    public Lighting(Gpu gpu, WorldPass world, Scenery scenery, DrawList list)
    {
        _gpu = gpu;
        _world = world;
        _scenery = scenery;
        _list = list;
        _sky = new SkyMap(gpu);
        _noShadow = new DepthMap(gpu.Gl, 1, compared: !RenderQuality.Fast);
        _lampData = new NumberTexture(gpu.Gl, SizedInternalFormat.Rgba32f);
        _lampCells = new NumberTexture(gpu.Gl, SizedInternalFormat.RG32ui);
        _lampList = new NumberTexture(gpu.Gl, SizedInternalFormat.R16ui);
        _lampShadows = new NumberTexture(gpu.Gl, SizedInternalFormat.R32f);
        _daylight = gpu.Gl.GenTexture();
    }

    /// <summary>Shadow maps of one sun: a sharp one around the camera and a wide one.</summary>
    private sealed class SunShadows(GL gl, Light owner) : IDisposable
    {
        public Light Owner { get; set; } = owner;

        public int DrawnIn { get; set; } = -1;

        public ShadowMap Near { get; } = new(gl);

        public ShadowMap Far { get; } = new(gl);

        public void Dispose()
        {
            Near.Dispose();
            Far.Dispose();
        }
    }

    /// <summary>
    /// More frames follow at once, so that what stands may cast its shadows strip by strip. A picture that is kept has them all.
    /// </summary>
    public bool TakesTurns { get; set; }

    /// <summary>Draws the maps that this camera needs and puts its light into the frame's numbers.</summary>
    public void Prepare(Camera camera, ref FrameData frame)
    {
        _sun = FindSun(camera, null);
        _fill = _sun is null ? null : FindSun(camera, _sun);
        _shadows = _sun is { Shadows: true } && camera.Shadows && RenderQuality.ShadowSize > 0 && !camera.Orthographic ? ShadowsOf(_sun, camera) : null;
        if (camera is { Shadows: true, Orthographic: false } && RenderQuality.SkyShade)
            _sky.Update(Middle(Viewer(camera)), Standing, !TakesTurns, this);

        // Drivers prepare programs for the kind of map too: what is drawn ahead without shadows would be prepared again in play.
        if (_noShadow.IsCompared == RenderQuality.Fast)
        {
            _noShadow.Dispose();
            _noShadow = new DepthMap(_gpu.Gl, 1, compared: !RenderQuality.Fast);
        }

        LampShadows.Trace();
        if (_lampShadowsVersion != LampShadows.Version)
        {
            _lampShadowsVersion = LampShadows.Version;
            _lampShadows.Fill(LampShadows.Nearness);
        }

        if (!RenderQuality.Fast) Daylight.Trace();
        if (_daylightVersion != Daylight.Version) KeepDaylight();
        var sunLight = _sun is null ? Vector3.Zero : _sun.Color.ToLinear() * _sun.Intensity;
        var brightness = Atmosphere.AmbientBrightness;
        var bounced = sunLight * (Math.Max(0f, -(_sun?.Transform.Forward.Y ?? 0f)) * Atmosphere.Bounce);
        var flash = new Vector3(0.72f, 0.82f, 1f) * Atmosphere.Flash.Strength;
        frame.SunNear = _shadows?.Near.Matrix ?? Matrix4x4.Identity;
        frame.SunFar = _shadows?.Far.Matrix ?? Matrix4x4.Identity;
        frame.SkyMap = _sky.Matrix;
        frame.SunWay = new Vector4(_sun is null ? Vector3.UnitY : -_sun.Transform.Forward, _sun?.ShadowStrength ?? 0f);
        frame.SunLight = new Vector4(sunLight, 1f / Math.Max(1, RenderQuality.ShadowSize));
        frame.SkyLight = new Vector4(camera.Ambient?.ToLinear() ?? Ambient(Atmosphere.AmbientSky) * brightness + flash, Atmosphere.Indoors);
        Lamps.Faint = RenderQuality.Fast ? Faint * Vector3.Dot(frame.SkyLight.AsVector3(), new Vector3(0.3f, 0.5f, 0.2f)) : 0f;
        Lamps.Fill(camera, frame.View, _sun, _fill);
        frame.SideLight = new Vector4(camera.Ambient?.ToLinear() * 0.8f ?? Ambient(Atmosphere.AmbientSide) * brightness + bounced * 0.5f + flash * 0.6f, RenderQuality.SharpShadowDistance);
        frame.GroundLight = new Vector4(camera.Ambient?.ToLinear() * 0.55f ?? Ambient(Atmosphere.AmbientGround) * brightness + bounced, MathF.Cos(Atmosphere.SunSize * 0.5f * Maths.DegreesToRadians));
        frame.FogColor = new Vector4(Fog.Color.ToLinear() * Atmosphere.SkyBrightness, camera.Fog && !Fog.Unseen ? (float)Fog.Mode : 0f);
        frame.FogRange = new Vector4(Fog.Start, Fog.End, Fog.Density, Fog.HeightFalloff);
        frame.SkyTop = new Vector4(Atmosphere.SkyTop.ToLinear() * Atmosphere.SkyBrightness, Atmosphere.SunDisc);
        frame.SkyHorizon = new Vector4(Atmosphere.SkyHorizon.ToLinear() * Atmosphere.SkyBrightness, Atmosphere.Clouds);
        frame.SkyGround = new Vector4(Atmosphere.SkyGround.ToLinear() * Atmosphere.SkyBrightness, Atmosphere.Stars);
        var (frontYaw, frontHeight) = Atmosphere.Front;
        var frontWay = Look.Yaw(frontYaw).Forward();
        frame.Front = new Vector4(frontWay.X, frontWay.Z, MathF.Sin(frontHeight * Maths.DegreesToRadians), CloudMap.Drift);
        frame.Flash = new Vector4(Atmosphere.Flash.Towards, Atmosphere.Flash.Strength);
        frame.FillWay = new Vector4(_fill is null ? Vector3.UnitY : -_fill.Transform.Forward, 0f);
        frame.FillLight = new Vector4(_fill is null ? Vector3.Zero : _fill.Color.ToLinear() * _fill.Intensity, _shadows?.Far.Rise ?? 0f);
        frame.DayStart = new Vector4(Daylight.Start, Daylight.Size.X > 1 ? 1f : 0f);
        frame.DaySize = new Vector4(Daylight.Size.X * Daylight.Apart, Daylight.Size.Y * Daylight.Storey, Daylight.Size.Z * Daylight.Apart, 0f);
        frame.Grid = new Vector4(LampGrid.Columns, LampGrid.Rows, LampGrid.Slices, LampGrid.Near);
        frame.Lamps = new Vector4(Lamps.Count, 0f, 0f, LampGrid.SliceScale);
        var sky = camera is { Shadows: true, Ambient: null } && RenderQuality.SkyShade && _sky.IsDrawn;
        frame.Flags = new Vector4(Lamps.Count > 0 ? 1f : 0f, _shadows is null ? 0f : RenderQuality.SharpShadows ? 2f : 1f, sky ? 1f : 0f, Atmosphere.Wetness);
        if (Lamps.Count == 0) return;
        _lampData.Fill(Lamps.Data);
        _lampCells.Fill(Lamps.Cells);
        _lampList.Fill(Lamps.List);
    }

    public void Bind()
    {
        _gpu.Bind(Units.ShadowFar, _shadows?.Far.Texture ?? _noShadow.Texture);
        _gpu.Bind(Units.ShadowNear, _shadows is not null && RenderQuality.SharpShadows ? _shadows.Near.Texture : _shadows?.Far.Texture ?? _noShadow.Texture);
        _gpu.Bind(Units.SkyHeights, _sky.Texture);
        if (!RenderQuality.Fast) _gpu.Textures.Bind(GrainMap.Texture, Units.Grain);
        _lampData.Bind(Units.LampData);
        _lampCells.Bind(Units.LampCells);
        _lampList.Bind(Units.LampList);
        _lampShadows.Bind(Units.LampShadows);
        if (RenderQuality.Fast) return;
        _gpu.Gl.ActiveTexture(TextureUnit.Texture0 + Units.Daylight);
        _gpu.Gl.BindTexture(TextureTarget.Texture3D, _daylight);
    }

    private unsafe void KeepDaylight()
    {
        _daylightVersion = Daylight.Version;
        var gl = _gpu.Gl;
        gl.ActiveTexture(TextureUnit.Texture0 + Units.Daylight);
        gl.BindTexture(TextureTarget.Texture3D, _daylight);
        var (x, y, z) = Daylight.Size;
        fixed (byte* places = Daylight.Places) gl.TexImage3D(TextureTarget.Texture3D, 0, InternalFormat.Rgba8, (uint)x, (uint)y, (uint)z, 0, PixelFormat.Rgba, PixelType.UnsignedByte, places);
        foreach (var filter in (ReadOnlySpan<TextureParameterName>)[TextureParameterName.TextureMinFilter, TextureParameterName.TextureMagFilter]) gl.TexParameter(TextureTarget.Texture3D, filter, (int)TextureMinFilter.Linear);
        foreach (var side in (ReadOnlySpan<TextureParameterName>)[TextureParameterName.TextureWrapS, TextureParameterName.TextureWrapT, TextureParameterName.TextureWrapR]) gl.TexParameter(TextureTarget.Texture3D, side, (int)TextureWrapMode.ClampToEdge);
    }

    /// <summary>Draws the list's shadows where they are drawn in play, as drivers prepare programs for the kind of picture too.</summary>
    public void DrawShadowSample()
    {
        _noShadow.Begin(clear: false);
        _world.DrawShadows(_list);
    }

    public LampGrid Lamps { get; } = new();

    /// <summary>Where most light comes from: between the sun and the sky above.</summary>
    public Vector3 Lightwards => (Vector3.UnitY * 0.5f - (_sun?.Transform.Forward ?? default)).Direction();

    /// <summary>1 when the sun lights this layer, else 0; the same for the second one.</summary>
    public Vector2 SunsOn(int layer) => new(Lights(_sun, layer), Lights(_fill, layer));

    /// <summary>Changes when maps of what stands would look different: with the scenery, and where simpler shapes cast its shadows.</summary>
    private int Standing => _scenery.Version * 4 + (RenderQuality.Fast ? 1 : 0) + (RenderQuality.SmallestCaster > 0f ? 2 : 0);

    public void Sweep()
    {
        for (var i = _suns.Count - 1; i >= 0; i--)
        {
            if (!_suns[i].Owner.Destroyed) continue;
            _suns[i].Dispose();
            _suns.RemoveAt(i);
        }
    }

    public void DrawDepths(uint map)
    {
        _gpu.Gl.Enable(EnableCap.DepthTest);
        _gpu.Gl.DepthMask(true);
        _gpu.Gl.DepthFunc(DepthFunction.Always);
        _gpu.Shaders.Full("depth.frag").Use();
        _gpu.Bind(Units.Depth, map);
        _gpu.DrawFull();
        _gpu.Gl.DepthFunc(DepthFunction.Lequal);
    }

    public void DrawCasters(in Matrix4x4 matrix, in Frustum part, Quaternion turn, float grain, DrawPurpose purpose)
    {
        _gpu.Upload(new FrameData { SunFar = matrix, Eye = new Vector4(0f, 0f, 0f, Clock.Time % 3600f) });
        _list.Gather(new DrawView(purpose, part, ~0, default, turn) { Grain = RenderQuality.Fast ? grain * FastGrain : grain }, _scenery);
        _world.DrawShadows(_list);
    }

    public void Dispose()
    {
        foreach (var sun in _suns) sun.Dispose();
        _sky.Dispose();
        _noShadow.Dispose();
        _lampData.Dispose();
        _lampCells.Dispose();
        _lampList.Dispose();
        _lampShadows.Dispose();
        _gpu.Gl.DeleteTexture(_daylight);
    }

    private static Vector3 Ambient(Color color)
    {
        var quality = RenderQuality.Now;
        if (quality is { AmbientSaturation: 1f, AmbientBrightness: 1f }) return color.ToLinear();
        var grey = new Vector3(0.2126f * color.R + 0.7152f * color.G + 0.0722f * color.B);
        var lit = Vector3.Max(Vector3.Lerp(grey, new Vector3(color.R, color.G, color.B), quality.AmbientSaturation), Vector3.Zero) * quality.AmbientBrightness;
        return new Color(lit.X, lit.Y, lit.Z).ToLinear();
    }

    private static float Lights(Light? sun, int layer) => sun is not null && Layers.Contains(sun.Mask, layer) ? 1f : 0f;

    /// <summary>The sun that lights most of this camera's layers; of equals the one with shadows, then the brightest.</summary>
    /// <param name="first">Taken already.</param>
    private static Light? FindSun(Camera camera, Light? first)
    {
        Light? best = null;
        var bestWorth = 0f;
        foreach (var light in Light.All)
        {
            if (light.Kind != LightKind.Sun || ReferenceEquals(light, first) || !light.Running || !camera.IsLitBy(light)) continue;
            var worth = BitOperations.PopCount((uint)(light.Mask & camera.Mask)) * 10_000f + (light.Shadows ? 1_000f : 0f) + Math.Min(light.Intensity, 900f);
            if (worth <= bestWorth) continue;
            best = light;
            bestWorth = worth;
        }

        return best;
    }

    /// <summary>Half-way into what the camera looks at; nearer where it is dear to draw what stands anew for whoever turns.</summary>
    private static Vector3 Middle(Camera camera) =>
        camera.Transform.Position + camera.Transform.Forward.Flat() * (RenderQuality.ShadowDistance * (RenderQuality.Fast ? 0.3f : 0.45f));

    /// <summary>Small pictures of the same place share the maps of the player's own view.</summary>
    private static Camera Viewer(Camera camera) => camera.Object.Diorama is null && Camera.Main is { } main && (main.Mask & camera.Mask) != 0 ? main : camera;

    private SunShadows ShadowsOf(Light sun, Camera camera)
    {
        SunShadows? shadows = null;
        foreach (var known in _suns)
            if (ReferenceEquals(known.Owner, sun)) shadows = known;
        if (shadows is null)
        {
            if (_suns.Count < MostSuns) _suns.Add(shadows = new SunShadows(_gpu.Gl, sun));
            else
            {
                shadows = _suns[0];
                (shadows.Owner, shadows.DrawnIn) = (sun, -1);
            }
        }

        if (shadows.DrawnIn == Renderer.DrawnFrames) return shadows;
        shadows.DrawnIn = Renderer.DrawnFrames;
        var viewer = Viewer(camera);
        var size = RenderQuality.ShadowSize;
        var turn = sun.Transform.Rotation;
        shadows.Far.Update(Middle(viewer), turn, RenderQuality.ShadowDistance, size, Standing, !TakesTurns, this);
        if (!RenderQuality.SharpShadows) return shadows;
        var near = viewer.Transform.Position + viewer.Transform.Forward.Flat() * (RenderQuality.SharpShadowDistance * 0.6f);
        shadows.Near.Update(near, turn, RenderQuality.SharpShadowDistance, size, Standing, !TakesTurns, this);
        return shadows;
    }
}

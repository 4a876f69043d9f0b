using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>Draws what casts a shadow into the bound map.</summary>
internal interface ICasterDrawer
{
    /// <summary>Fills the bound map with another one of its size.</summary>
    void DrawDepths(uint map);

    /// <param name="part">What of the map is drawn.</param>
    /// <param name="grain">Metres a pixel of the map.</param>
    void DrawCasters(in Matrix4x4 matrix, in Frustum part, Quaternion turn, float grain, DrawPurpose purpose);
}

/// <summary>
/// Draws what stands into a map of depths. That is a whole town, and where triangles are dear one strip a frame is enough: nobody sees a map before it is
/// finished.
/// </summary>
/// <param name="strips">As many frames as it takes.</param>
internal sealed class StandingCasters(GL gl, int strips)
{
    private int _left;

    /// <summary>A map has been begun and isn't finished.</summary>
    public bool IsDrawing => _left > 0;

    public void Begin() => _left = strips;

    public void Stop() => _left = 0;

    /// <summary>Goes on with the map.</summary>
    /// <returns>True when it is finished.</returns>
    public bool Draw(DepthMap map, in Matrix4x4 matrix, Quaternion turn, float grain, bool atOnce, ICasterDrawer drawer)
    {
        var count = atOnce ? _left : 1;
        var (first, width) = (strips - _left, map.Size / strips);
        _left -= count;
        // Across the whole map, x runs from -1 to 1.
        var (low, high) = (first * 2f / strips - 1f, (first + count) * 2f / strips - 1f);
        var (scale, shift) = (2f / (high - low), (high + low) / (high - low));
        var part = matrix with { M11 = matrix.M11 * scale, M21 = matrix.M21 * scale, M31 = matrix.M31 * scale, M41 = matrix.M41 * scale - shift };
        // All of it with the first strip: for clearing a part, drivers without a graphics processor build a program, in mid-fight.
        map.Begin(clear: first == 0);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(first * width, 0, (uint)(count * width), (uint)map.Size);
        drawer.DrawCasters(matrix, new Frustum(part), turn, grain, DrawPurpose.StandingCasters);
        gl.Disable(EnableCap.ScissorTest);
        return _left == 0;
    }
}

/// <summary>
/// The sun's view of a square around the camera. What stands is drawn only when the square moves on or the scenery changes; each
/// frame begins with that picture and adds what moves. At fast quality, every other frame keeps the last one's.
/// </summary>
internal sealed class ShadowMap(GL gl) : IDisposable
{
    private const float Depth = 300f;

    /// <summary>
    /// Steps by which the square may lie off. Above a half, so that whoever looks to and fro doesn't have it moved each time; where triangles are dear, not
    /// even who turns round.
    /// </summary>
    private const float Off = 0.75f, FastOff = 1.6f;

    private readonly StandingCasters _casters = new(gl, 8);
    private DepthMap? _standing, _next, _all;
    private (Vector3 Center, Quaternion Turn, int Size, float Reach, int Scenery) _drawn, _begun;
    private long _movedIn;

    public Matrix4x4 Matrix { get; private set; } = Matrix4x4.Identity;

    public uint Texture => _all?.Texture ?? 0;

    /// <summary>What makes of a normal, turned into the map and divided by how much it faces the sun, how much deeper its surface lies one texel on.</summary>
    public float Rise => _all is null ? 0f : 2f * _drawn.Reach * _drawn.Reach / (Depth * _all.Size);

    /// <param name="around">Middle of what is looked at.</param>
    /// <param name="reach">Half the side of the square, in metres.</param>
    /// <param name="scenery">Changes when what stands has changed.</param>
    /// <param name="atOnce">Draws all that stands now, however long it takes.</param>
    public void Update(Vector3 around, Quaternion turn, float reach, int size, int scenery, bool atOnce, ICasterDrawer drawer)
    {
        // The square moves in wide steps of whole texels, so that edges don't crawl and scenery is seldom drawn anew.
        var step = reach * 0.25f;
        var local = Vector3.Transform(around, Quaternion.Conjugate(turn));
        var center = new Vector3(MathF.Round(local.X / step) * step, MathF.Round(local.Y / step) * step, MathF.Round(local.Z / 20f) * 20f);
        var off = Vector3.Abs(local - _drawn.Center);
        if (_drawn.Reach == reach && Math.Max(off.X, off.Y) < step * (RenderQuality.Fast ? FastOff : Off) && off.Z < 20f * Off) center = _drawn.Center;
        if (_all?.Size != size || _all.IsCompared == RenderQuality.Fast)
        {
            Dispose();
            _standing = new DepthMap(gl, size, compared: false);
            _all = new DepthMap(gl, size, compared: !RenderQuality.Fast);
            _drawn = default;
        }

        var wanted = (center, turn, size, reach, scenery);
        // The last map still serves whoever looks about. Elsewhere, and under another sun, there is nothing to show meanwhile.
        atOnce |= _drawn.Reach != reach || _drawn.Turn != turn || Math.Max(off.X, off.Y) > reach || off.Z > reach;
        if (wanted == _drawn) _casters.Stop();
        else if (!_casters.IsDrawing || atOnce)
        {
            _begun = wanted;
            _casters.Begin();
        }

        if (!atOnce && _casters.IsDrawing) _next ??= new DepthMap(gl, size, compared: false);
        if (_casters.IsDrawing && _casters.Draw(atOnce ? _standing! : _next!, MatrixOf(_begun), turn, 2f * reach / size, atOnce, drawer))
        {
            if (!atOnce) (_standing, _next) = (_next, _standing);
            _drawn = _begun;
            Matrix = MatrixOf(_drawn);
        }
        else if (RenderQuality.Fast && Clock.Frame == _movedIn + 1)
        {
            return;
        }

        _movedIn = Clock.Frame;
        CopyStanding(drawer);
        drawer.DrawCasters(Matrix, new Frustum(Matrix), turn, 2f * reach / size, DrawPurpose.MovingCasters);
    }

    /// <summary>To copy a map, drivers without a graphics processor stop this thread. To draw it costs more in all, which shows with large ones.</summary>
    private void CopyStanding(ICasterDrawer drawer)
    {
        if (!RenderQuality.Fast)
        {
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _standing!.Framebuffer);
            gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _all!.Framebuffer);
            gl.BlitFramebuffer(0, 0, _all.Size, _all.Size, 0, 0, _all.Size, _all.Size, ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
        }

        _all!.Begin(clear: false);
        if (RenderQuality.Fast) drawer.DrawDepths(_standing!.Texture);
    }

    private static Matrix4x4 MatrixOf((Vector3 Center, Quaternion Turn, int Size, float Reach, int Scenery) map)
    {
        var eye = Vector3.Transform(map.Center, map.Turn) - map.Turn.Forward() * (Depth * 0.5f);
        return Project.View(eye, map.Turn) * Project.Orthographic(map.Reach, 1f, 0.1f, Depth);
    }

    public void Dispose()
    {
        _standing?.Dispose();
        _next?.Dispose();
        _all?.Dispose();
        _standing = _next = _all = null;
    }
}

/// <summary>A square of depths alone.</summary>
internal sealed unsafe class DepthMap : IDisposable
{
    private readonly GL _gl;

    /// <param name="compared">Shaders ask whether something is nearer than a given depth, softly; otherwise they read the depth.</param>
    public DepthMap(GL gl, int size, bool compared)
    {
        _gl = gl;
        Size = size;
        IsCompared = compared;
        Texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, Texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        Set(TextureParameterName.TextureMinFilter, (int)(compared ? TextureMinFilter.Linear : TextureMinFilter.Nearest));
        Set(TextureParameterName.TextureMagFilter, (int)(compared ? TextureMagFilter.Linear : TextureMagFilter.Nearest));
        Set(TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        if (compared)
        {
            Set(TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
            Set(TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        }

        Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    public int Size { get; }

    public bool IsCompared { get; }

    public uint Texture { get; }

    public uint Framebuffer { get; }

    public void Begin(bool clear)
    {
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        _gl.Viewport(0, 0, (uint)Size, (uint)Size);
        if (clear) _gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void Dispose()
    {
        _gl.DeleteFramebuffer(Framebuffer);
        _gl.DeleteTexture(Texture);
    }

    private void Set(TextureParameterName name, int value) => _gl.TexParameter(TextureTarget.Texture2D, name, value);
}

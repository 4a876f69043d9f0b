using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>
/// The scenery seen from straight above, blurred: it tells how much sky a place sees, so that rooms, alleys and the ground beside walls
/// are darker than open squares. Drawn only when the camera has moved on or the scenery changes.
/// </summary>
internal sealed class SkyMap(Gpu gpu) : IDisposable
{
    private const int Size = 512;
    private const float Reach = 90f, Above = 120f, Depth = 200f, Step = 40f;

    /// <summary>Metres by which the map may lie off where triangles are dear: it is as large as a town, which nobody draws anew for each turn of the head.</summary>
    private const float FastOff = 34f;

    private static readonly Quaternion Down = Look.Euler(90f, 0f);

    private readonly Surface _heights = new(gpu.Gl, Size, Size, InternalFormat.RG32f, depth: false);
    private DepthMap? _depth;
    private readonly StandingCasters _casters = new(gpu.Gl, 16);
    private (Vector3 Center, int Scenery) _drawn, _begun;

    public Matrix4x4 Matrix { get; private set; } = Matrix4x4.Identity;

    public uint Texture => _heights.Color;

    public bool IsDrawn { get; private set; }

    public void Update(Vector3 around, int scenery, bool atOnce, ICasterDrawer drawer)
    {
        var wanted = (new Vector3(MathF.Round(around.X / Step), MathF.Round(around.Y / Step), MathF.Round(around.Z / Step)) * Step, scenery);
        if (RenderQuality.Fast && scenery == _drawn.Scenery && Vector3.Distance(around, _drawn.Center) < FastOff) wanted = _drawn;
        if (IsDrawn && wanted == _drawn)
        {
            _casters.Stop();
            return;
        }

        atOnce |= !IsDrawn || Vector3.Distance(around, _drawn.Center) > Reach;
        if (!_casters.IsDrawing || atOnce)
        {
            _begun = wanted;
            _casters.Begin();
        }

        _depth ??= new DepthMap(gpu.Gl, Size, compared: false);
        var center = _begun.Center;
        var matrix = Project.View(center + Vector3.UnitY * Above, Down) * Project.Orthographic(Reach, 1f, 0f, Depth);
        if (!_casters.Draw(_depth, matrix, Down, 2f * Reach / Size, atOnce, drawer)) return;
        Blur(_heights);
        _drawn = _begun;
        IsDrawn = true;

        // Shaders want x and y as the camera from above saw them, and the height in metres above the middle.
        Matrix = matrix;
        Matrix = Matrix with { M13 = 0f, M23 = 1f, M33 = 0f, M43 = -center.Y };
    }

    public void Dispose()
    {
        _depth?.Dispose();
        _heights.Dispose();
    }

    private void Blur(Surface heights)
    {
        var gl = gpu.Gl;
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        var shader = gpu.Shaders.Full("heights.frag");
        var across = gpu.Surfaces.Get(SurfaceUse.Heights, Size, Size, InternalFormat.RG32f);
        across.Bind();
        shader.Use();
        shader.Set("highest", Above);
        shader.Set("reach", Depth);
        shader.Set("way", new Vector2(1f / Size, 0f));
        gpu.Bind(Units.Surface, _depth!.Texture);
        gpu.DrawFull();
        heights.Bind();
        shader.Set("highest", 0f);
        shader.Set("way", new Vector2(0f, 1f / Size));
        gpu.Bind(Units.Surface, across.Color);
        gpu.DrawFull();
        gl.Enable(EnableCap.DepthTest);
    }
}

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

    private static readonly Quaternion Down = Look.Euler(90f, 0f);

    private readonly Surface _heights = new(gpu.Gl, Size, Size, InternalFormat.RG32f, depth: false);
    private DepthMap? _depth;
    private (float X, float Y, float Z, int Scenery) _drawn = (float.NaN, 0f, 0f, 0);

    public Matrix4x4 Matrix { get; private set; } = Matrix4x4.Identity;

    public uint Texture => _heights.Color;

    public bool IsDrawn => _depth is not null;

    public void Update(Vector3 around, int scenery, ICasterDrawer drawer)
    {
        var wanted = (MathF.Round(around.X / Step) * Step, MathF.Round(around.Y / Step) * Step, MathF.Round(around.Z / Step) * Step, scenery);
        if (wanted == _drawn) return;
        _drawn = wanted;
        var center = new Vector3(wanted.Item1, wanted.Item2, wanted.Item3);
        _depth ??= new DepthMap(gpu.Gl, Size, compared: false);
        var matrix = Project.View(center + Vector3.UnitY * Above, Down) * Project.Orthographic(Reach, 1f, 0f, Depth);
        _depth.Begin(clear: true);
        drawer.DrawCasters(matrix, Down, 2f * Reach / Size, DrawPurpose.StandingCasters);
        Blur(_heights);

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

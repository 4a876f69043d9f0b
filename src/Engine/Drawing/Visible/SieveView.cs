namespace Quellor.Engine;

/// <summary>Where things lie in a picture. Divided by its last number, the first two of a place are pixels, and the third is 1 / metres ahead.</summary>
internal sealed class SieveView
{
    private Matrix4x4 _toPixels;
    private PixelPose[] _bones = new PixelPose[256];

    public Vector2 Size { get; private set; }

    public WallMap? Walls { get; private set; }

    /// <summary>Of everything that bends, as <see cref="DrawList.Bones"/> has them.</summary>
    public ReadOnlySpan<PixelPose> Bones => _bones;

    public void Set(in Matrix4x4 view, Vector2 size, WallMap? walls, ReadOnlySpan<Vector4> bones)
    {
        (Size, Walls) = (size, walls);
        var (x, y) = (size.X * 0.5f, size.Y * 0.5f);
        _toPixels = new Matrix4x4(
            (view.M11 + view.M14) * x, (view.M12 + view.M14) * y, 0f, view.M14,
            (view.M21 + view.M24) * x, (view.M22 + view.M24) * y, 0f, view.M24,
            (view.M31 + view.M34) * x, (view.M32 + view.M34) * y, 0f, view.M34,
            (view.M41 + view.M44) * x, (view.M42 + view.M44) * y, 1f, view.M44);
        if (_bones.Length < bones.Length / 3) _bones = new PixelPose[bones.Length];
        for (var i = 0; i < bones.Length / 3; i++) _bones[i] = PoseOf(bones[i * 3], bones[i * 3 + 1], bones[i * 3 + 2]);
    }

    /// <param name="row0">The pose, one world axis a row.</param>
    public PixelPose PoseOf(Vector4 row0, Vector4 row1, Vector4 row2)
    {
        var (x, y, z) = (_toPixels.X, _toPixels.Y, _toPixels.Z);
        return new PixelPose(
            x * row0.X + y * row1.X + z * row2.X, x * row0.Y + y * row1.Y + z * row2.Y, x * row0.Z + y * row1.Z + z * row2.Z, x * row0.W + y * row1.W + z * row2.W + _toPixels.W);
    }
}

/// <summary>From a mesh to the picture: what each axis adds.</summary>
internal readonly record struct PixelPose(Vector4 X, Vector4 Y, Vector4 Z, Vector4 Start)
{
    public Vector4 Of(Vector3 place) => X * place.X + Y * place.Y + Z * place.Z + Start;
}

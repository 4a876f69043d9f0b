namespace Quellor.Engine;

/// <summary>
/// Left-handed view and projection matrices for row vectors, with the depth range -1..1 that OpenGL expects.
/// </summary>
public static class Project
{
    public static Matrix4x4 View(Vector3 position, Quaternion rotation)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(rotation));
        return Matrix4x4.CreateTranslation(-position) * turn;
    }

    /// <param name="fieldOfView">Vertical, in degrees.</param>
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var scale = 1f / MathF.Tan(fieldOfView * 0.5f * Maths.DegreesToRadians);
        return new Matrix4x4(
            scale / aspect, 0f, 0f, 0f,
            0f, scale, 0f, 0f,
            0f, 0f, (far + near) / (far - near), 1f,
            0f, 0f, -2f * far * near / (far - near), 0f);
    }

    /// <param name="halfHeight">Half of what is seen from bottom to top, in metres.</param>
    public static Matrix4x4 Orthographic(float halfHeight, float aspect, float near, float far) => new(
        1f / (halfHeight * aspect), 0f, 0f, 0f,
        0f, 1f / halfHeight, 0f, 0f,
        0f, 0f, 2f / (far - near), 0f,
        0f, 0f, -(far + near) / (far - near), 1f);
}

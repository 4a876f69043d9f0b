namespace Quellor.Engine;

/// <summary>Questions about flat matrices.</summary>
internal static class Flat
{
    /// <summary>Neither turned nor sheared; it may be scaled or mirrored.</summary>
    public static bool IsUpright(this in Matrix3x2 matrix) => matrix is { M12: 0f, M21: 0f };

    /// <summary>How much larger things become, on average.</summary>
    public static float Scale(this in Matrix3x2 matrix) => MathF.Sqrt(Math.Abs(matrix.GetDeterminant()));
}

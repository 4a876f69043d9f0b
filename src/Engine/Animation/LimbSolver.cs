namespace Quellor.Engine;

/// <summary>Bends an arm or a leg so that its end reaches a point.</summary>
public static class LimbSolver
{
    /// <summary>
    /// Turns the upper and the middle bone; the end bone keeps its own turn relative to the middle one.
    /// The joint bends towards <paramref name="pole"/>. Out of reach, the limb points straight at the target.
    /// </summary>
    public static void Solve(Transform upper, Transform middle, Transform end, Vector3 target, Vector3 pole)
    {
        Vector3 a = upper.Position, b = middle.Position, c = end.Position;
        var joint = Joint(a, Vector3.Distance(a, b), Vector3.Distance(b, c), target, pole, upper.Forward);
        upper.Rotation = Look.FromTo(b - a, joint - a) * upper.Rotation;
        b = middle.Position;
        middle.Rotation = Look.FromTo(end.Position - b, target - b) * middle.Rotation;
    }

    /// <summary>Where the elbow or the knee of a limb goes whose end reaches for a point.</summary>
    /// <param name="fallback">The limb's direction while the target lies on its root.</param>
    public static Vector3 Joint(Vector3 root, float upperLength, float lowerLength, Vector3 target, Vector3 pole, Vector3 fallback)
    {
        var way = target - root;
        var distance = way.Length();
        var reach = Math.Clamp(distance, 0.01f, 0.999f * (upperLength + lowerLength));
        var along = way.LengthSquared() <= 1e-6f ? fallback : way / distance;
        var side = (pole - root).OnPlane(along);
        if (side.LengthSquared() < 1e-6f) side = (-Vector3.UnitY).OnPlane(along);
        side = side.Direction();
        var cosine = Math.Clamp((upperLength * upperLength + reach * reach - lowerLength * lowerLength) / (2f * upperLength * reach), -1f, 1f);
        return root + along * (upperLength * cosine) + side * (upperLength * MathF.Sqrt(1f - cosine * cosine));
    }
}

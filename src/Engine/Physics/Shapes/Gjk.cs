/*
 * Finds how far apart two convex point sets are by searching their difference, a - b, for the
 * point nearest to the origin. Distance keeps a simplex of up to four corners of that difference:
 * each step adds the corner farthest towards the origin, and Reduce drops those that the nearest
 * point does not need. The weights left by Reduce then mix the stored points of b into the nearest
 * point of b. Four corners around the origin mean overlap. No state outlives a call, and neither
 * set may be empty.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// Distance between two convex sets of points. The solver works in double:
/// in float it stops centimetres off on thin triangles, once in a hundred thousand calls.
/// </summary>
internal static class Gjk
{
    /// <summary>
    /// When the steps run out, the loop just ends and the nearest point found so far gives the
    /// result.
    /// </summary>
    private const int MostSteps = 32;

    /// <summary>
    /// The distance after a was shifted, with the direction from b to a and the nearest point of b.
    /// 0 and a zero normal when they overlap.
    /// </summary>
    [SkipLocalsInit]
    public static float Distance(ReadOnlySpan<Vector3> a, Vector3 shift, ReadOnlySpan<Vector3> b, out Vector3 normal, out Vector3 pointOnB)
    {
        Span<Corner> simplex = stackalloc Corner[4];
        Span<double> weights = stackalloc double[4];
        var count = 0;
        // Any point of the difference will do as a start. It is not in the simplex and has no
        // weights, hence the tests for count > 0 below.
        var nearest = new Precise(a[0] + shift - b[0]);
        normal = default;
        pointOnB = b[0];
        for (var step = 0; step < MostSteps; step++)
        {
            var towards = nearest.ToVector();
            // The shift moves all of a alike, so it cannot change which point is farthest and is
            // added afterwards.
            var fromA = Farthest(a, -towards) + shift;
            var fromB = Farthest(b, towards);
            var corner = new Precise(fromA) - new Precise(fromB);
            var length = Precise.Dot(nearest, nearest);
            if (length < 1e-12) break;
            // Stops when the new corner gains no more than a millionth of the squared length:
            // nearest (2, 0, 0) has length 4, and a corner with x = 2 gains 4 - 4 = 0. A corner
            // that the simplex already holds brings nothing new, so it ends the search as well.
            if (count > 0 && (length - Precise.Dot(nearest, corner) <= 1e-6 * length || Contains(simplex[..count], corner))) break;
            simplex[count++] = new Corner { Difference = corner, OnB = fromB };
            if (Reduce(simplex, ref count, weights, out nearest)) continue;
            pointOnB = fromB;
            return 0f;
        }

        var distance = Math.Sqrt(Precise.Dot(nearest, nearest));
        if (count > 0)
        {
            // nearest is the mix of the differences with these weights, so the same mix of their
            // points on b lies on b.
            pointOnB = default;
            for (var i = 0; i < count; i++) pointOnB += simplex[i].OnB * (float)weights[i];
        }

        if (distance < 1e-6) return 0f;
        normal = (nearest * (1.0 / distance)).ToVector();
        return (float)distance;
    }

    private static Vector3 Farthest(ReadOnlySpan<Vector3> points, Vector3 direction)
    {
        var best = points[0];
        var reach = Vector3.Dot(best, direction);
        for (var i = 1; i < points.Length; i++)
        {
            var along = Vector3.Dot(points[i], direction);
            if (along <= reach) continue;
            reach = along;
            best = points[i];
        }

        return best;
    }

    /// <summary>
    /// The gap is squared: corners less than 1e-7 apart count as the same.
    /// </summary>
    private static bool Contains(ReadOnlySpan<Corner> simplex, Precise corner)
    {
        foreach (ref readonly var known in simplex)
        {
            var gap = known.Difference - corner;
            if (Precise.Dot(gap, gap) < 1e-14) return true;
        }

        return false;
    }

    /// <summary>Cuts the simplex down to its part nearest to the origin; false when the origin is inside.</summary>
    private static bool Reduce(Span<Corner> simplex, ref int count, Span<double> weights, out Precise nearest)
    {
        Span<double> all = stackalloc double[4];
        // OnTriangle writes only the weights of the part it picks, so the others must be zero
        // beforehand.
        all.Clear();
        switch (count)
        {
            case 1:
                all[0] = 1;
                break;
            case 2:
                var part = OnLine(simplex[0].Difference, simplex[1].Difference);
                all[0] = 1 - part;
                all[1] = part;
                break;
            case 3:
                OnTriangle(simplex, 0, 1, 2, all);
                break;
            default:
                if (!OnTetrahedron(simplex, all))
                {
                    nearest = default;
                    return false;
                }

                break;
        }

        // Moves the corners that carry weight to the front, in place; kept never passes i, so none
        // is overwritten before it is read. Four corners come down to one face, three at most,
        // which leaves room for the next one.
        var kept = 0;
        nearest = default;
        for (var i = 0; i < count; i++)
        {
            if (all[i] <= 0) continue;
            simplex[kept] = simplex[i];
            weights[kept] = all[i];
            nearest += simplex[kept].Difference * all[i];
            kept++;
        }

        count = kept;
        return true;
    }

    private static bool OnTetrahedron(ReadOnlySpan<Corner> simplex, Span<double> weights)
    {
        var best = double.MaxValue;
        var outside = false;
        Span<double> face = stackalloc double[4];
        for (var opposite = 0; opposite < 4; opposite++)
        {
            var i = opposite == 0 ? 1 : 0;
            var j = opposite <= 1 ? 2 : 1;
            var k = opposite <= 2 ? 3 : 2;
            var corner = simplex[i].Difference;
            var normal = Precise.Cross(simplex[j].Difference - corner, simplex[k].Difference - corner);
            var origin = -Precise.Dot(corner, normal);
            var inner = Precise.Dot(simplex[opposite].Difference - corner, normal);
            // The origin lies on the same side of this face as the fourth corner, so the face does
            // not part them. In a flat tetrahedron inner is close to 0; then the face is tried
            // regardless, and flatness is not mistaken for overlap.
            if (origin * inner > 0 && Math.Abs(inner) > 1e-14) continue;
            outside = true;
            face.Clear();
            OnTriangle(simplex, i, j, k, face);
            var point = simplex[i].Difference * face[i] + simplex[j].Difference * face[j] + simplex[k].Difference * face[k];
            var distance = Precise.Dot(point, point);
            if (distance >= best) continue;
            best = distance;
            face.CopyTo(weights);
        }

        return outside;
    }

    /// <summary>
    /// The share of b in the point nearest to the origin, clamped to the segment: a = (1, 0, 0) and
    /// b = (-3, 0, 0) give 4 / 16 = 0.25. Ends that coincide give 0, which avoids dividing by zero.
    /// </summary>
    private static double OnLine(Precise a, Precise b)
    {
        var way = b - a;
        var length = Precise.Dot(way, way);
        return length < 1e-18 ? 0 : Math.Clamp(-Precise.Dot(a, way) / length, 0, 1);
    }

    /// <summary>
    /// Tries corners and edges before the inside, and returns at the first that fits. With a = (-1,
    /// 1, 0), b = (3, 1, 0) and c = (-1, 1, 4), abA is 4, abB is -12 and overC is 0, so edge a-b
    /// wins with weights 0.75 and 0.25.
    /// </summary>
    private static void OnTriangle(ReadOnlySpan<Corner> simplex, int i, int j, int k, Span<double> weights)
    {
        Precise a = simplex[i].Difference, b = simplex[j].Difference, c = simplex[k].Difference;
        Precise ab = b - a, ac = c - a;
        double abA = -Precise.Dot(ab, a), acA = -Precise.Dot(ac, a);
        if (abA <= 0 && acA <= 0) { weights[i] = 1; return; }
        double abB = -Precise.Dot(ab, b), acB = -Precise.Dot(ac, b);
        if (abB >= 0 && acB <= abB) { weights[j] = 1; return; }
        var overC = abA * acB - abB * acA;
        if (overC <= 0 && abA >= 0 && abB <= 0) { Edge(weights, i, j, abA / (abA - abB)); return; }
        double abC = -Precise.Dot(ab, c), acC = -Precise.Dot(ac, c);
        if (acC >= 0 && abC <= acC) { weights[k] = 1; return; }
        var overB = abC * acA - abA * acC;
        if (overB <= 0 && acA >= 0 && acC <= 0) { Edge(weights, i, k, acA / (acA - acC)); return; }
        var overA = abB * acC - abC * acB;
        if (overA <= 0 && acB - abB >= 0 && abC - acC >= 0) { Edge(weights, j, k, (acB - abB) / (acB - abB + (abC - acC))); return; }
        // The origin projects into the triangle. Each over value is in proportion to the area
        // across from its corner, so its part of the sum is that corner's weight.
        var sum = overA + overB + overC;
        weights[j] = overB / sum;
        weights[k] = overC / sum;
        weights[i] = 1 - weights[j] - weights[k];
    }

    private static void Edge(Span<double> weights, int from, int to, double part)
    {
        weights[from] = 1 - part;
        weights[to] = part;
    }

    /// <summary>
    /// OnB travels with the difference, as the point on b could not be told from the difference
    /// alone.
    /// </summary>
    private struct Corner
    {
        public Precise Difference;
        public Vector3 OnB;
    }

    private readonly struct Precise(double x, double y, double z)
    {
        private readonly double _x = x, _y = y, _z = z;

        public Precise(Vector3 vector) : this(vector.X, vector.Y, vector.Z) { }

        public static Precise operator -(Precise a, Precise b) => new(a._x - b._x, a._y - b._y, a._z - b._z);

        public static Precise operator +(Precise a, Precise b) => new(a._x + b._x, a._y + b._y, a._z + b._z);

        public static Precise operator *(Precise a, double by) => new(a._x * by, a._y * by, a._z * by);

        public static double Dot(in Precise a, in Precise b) => a._x * b._x + a._y * b._y + a._z * b._z;

        public static Precise Cross(in Precise a, in Precise b) => new(a._y * b._z - a._z * b._y, a._z * b._x - a._x * b._z, a._x * b._y - a._y * b._x);

        public Vector3 ToVector() => new((float)_x, (float)_y, (float)_z);
    }
}

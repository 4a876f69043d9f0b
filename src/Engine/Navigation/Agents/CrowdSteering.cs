/*
 * Turns neighbours into limits on velocity and searches for the best velocity within them.
 * NavigationAgent.GiveWay calls Against through PassBy for the neighbours it found, then hands the
 * lines to Solve together with its top speed. Solve first lets Satisfy take the lines one after
 * another, with OnLine moving the result onto a line that it breaks. Only when no velocity meets
 * them all does Solve look for the one that breaks the worst line least. Nothing is kept between
 * calls.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// Keeps walkers from running into one another: every neighbour forbids half a plane of velocities,
/// and the allowed velocity nearest to the wanted one is taken.
/// </summary>
internal static class CrowdSteering
{
    /// <summary>Velocities left of the line are allowed.</summary>
    public struct Line
    {
        /// <summary>
        /// Way must have length 1, as OnLine measures along it. A velocity v is allowed while
        /// Cross(Way, Point - v) &lt;= 0.
        /// </summary>
        public Vector2 Point, Way;
    }

    /// <param name="toOther">From one walker to the other.</param>
    /// <param name="own">Velocity.</param>
    /// <param name="other">The other's velocity.</param>
    /// <param name="distance">Both radii together.</param>
    /// <param name="horizon">Seconds ahead.</param>
    /// <param name="delta">Length of this step.</param>
    /// <param name="share">How much of the way round is ours to go, 0 to 1.</param>
    public static Line Against(Vector2 toOther, Vector2 own, Vector2 other, float distance, float horizon, float delta, float share)
    {
        var relative = own - other;
        var apart = toOther.LengthSquared();
        Line line;
        Vector2 change;
        if (apart > distance * distance)
        {
            // The forbidden relative velocities form a cone with a round tip. With toOther (4, 0),
            // distance 1, horizon 2 and relative (1, 0), the tip's circle lies around (2, 0) with
            // radius 0.5; change becomes (0.5, 0), so closing in at up to 1.5 is allowed.
            var fromTip = relative - toOther / horizon;
            var along = Vector2.Dot(fromTip, toOther);
            if (along < 0f && along * along > distance * distance * fromTip.LengthSquared())
            {
                var length = fromTip.Length();
                var outward = fromTip / length;
                line.Way = new Vector2(outward.Y, -outward.X);
                change = outward * (distance / horizon - length);
            }
            else
            {
                // Beside the tip, the nearest way out is onto one of the cone's two edges. The
                // root is real because the two don't touch here.
                var leg = MathF.Sqrt(apart - distance * distance);
                line.Way = Cross(toOther, fromTip) > 0f
                    ? new Vector2(toOther.X * leg - toOther.Y * distance, toOther.X * distance + toOther.Y * leg) / apart
                    : -new Vector2(toOther.X * leg + toOther.Y * distance, -toOther.X * distance + toOther.Y * leg) / apart;
                change = line.Way * Vector2.Dot(relative, line.Way) - relative;
            }
        }
        else
        {
            // Already too close: delta replaces the horizon, so that they are apart after this
            // very step. AgentCrowd stops before this when Clock.Delta is not above 0, which keeps
            // the division valid.
            var fromCenter = relative - toOther / delta;
            var length = fromCenter.Length();
            var outward = length > 1e-6f ? fromCenter / length : Vector2.UnitX;
            line.Way = new Vector2(outward.Y, -outward.X);
            change = outward * (distance / delta - length);
        }

        line.Point = own + change * share;
        return line;
    }

    /// <summary>The allowed velocity nearest to the wanted one; in a crowd the least bad one.</summary>
    [SkipLocalsInit]
    public static Vector2 Solve(ReadOnlySpan<Line> lines, float speed, Vector2 wanted)
    {
        var result = Vector2.Zero;
        var failed = Satisfy(lines, speed, wanted, towards: false, ref result);
        if (failed == lines.Length) return result;
        Span<Line> between = stackalloc Line[lines.Length];
        var worst = 0f;
        // Lines before the failed one are met. A later line matters only if it is broken by more
        // than the worst so far; then the result moves as far to its allowed side as it can
        // without breaking an earlier line by more.
        for (var i = failed; i < lines.Length; i++)
        {
            if (Cross(lines[i].Way, lines[i].Point - result) <= worst) continue;
            var count = 0;
            for (var j = 0; j < i; j++)
            {
                var skew = Cross(lines[i].Way, lines[j].Way);
                Line line;
                if (MathF.Abs(skew) < 1e-6f)
                {
                    if (Vector2.Dot(lines[i].Way, lines[j].Way) > 0f) continue;
                    line.Point = (lines[i].Point + lines[j].Point) * 0.5f;
                }
                else
                {
                    // Along the new line, both lines are broken equally; its left side is where
                    // line j is broken no more than line i.
                    line.Point = lines[i].Point + lines[i].Way * (Cross(lines[j].Way, lines[i].Point - lines[j].Point) / skew);
                }

                line.Way = Vector2.Normalize(lines[j].Way - lines[i].Way);
                between[count++] = line;
            }

            var before = result;
            if (Satisfy(between[..count], speed, new Vector2(-lines[i].Way.Y, lines[i].Way.X), towards: true, ref result) < count) result = before;
            worst = Cross(lines[i].Way, lines[i].Point - result);
        }

        return result;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    private static int Satisfy(ReadOnlySpan<Line> lines, float speed, Vector2 wanted, bool towards, ref Vector2 result)
    {
        result = towards ? wanted * speed : wanted.LengthSquared() > speed * speed ? Vector2.Normalize(wanted) * speed : wanted;
        for (var i = 0; i < lines.Length; i++)
        {
            // A line that already holds changes nothing. Otherwise the best velocity lies on the
            // line itself, within what the earlier ones allow.
            if (Cross(lines[i].Way, lines[i].Point - result) <= 0f) continue;
            var before = result;
            if (OnLine(lines, i, speed, wanted, towards, ref result)) continue;
            result = before;
            return i;
        }

        return lines.Length;
    }

    private static bool OnLine(ReadOnlySpan<Line> lines, int index, float speed, Vector2 wanted, bool towards, ref Vector2 result)
    {
        var line = lines[index];
        var along = Vector2.Dot(line.Point, line.Way);
        // Cuts the line with the circle of top speed. Point (0, 3), Way (1, 0) and speed 5 give
        // room 16, so -4 to 4 along the line; at speed 2 room is -5 and the line misses the
        // circle.
        var room = along * along + speed * speed - line.Point.LengthSquared();
        if (room < 0f) return false;
        var half = MathF.Sqrt(room);
        float low = -along - half, high = -along + half;
        for (var i = 0; i < index; i++)
        {
            var skew = Cross(line.Way, lines[i].Way);
            var gap = Cross(lines[i].Way, line.Point - lines[i].Point);
            if (MathF.Abs(skew) < 1e-6f)
            {
                if (gap < 0f) return false;
                continue;
            }

            // Line i allows the places where at * skew <= gap, so the sign of skew tells which end
            // it cuts.
            if (skew >= 0f) high = Math.Min(high, gap / skew);
            else low = Math.Max(low, gap / skew);
            if (low > high) return false;
        }

        var at = towards ? (Vector2.Dot(wanted, line.Way) > 0f ? high : low) : Math.Clamp(Vector2.Dot(line.Way, wanted - line.Point), low, high);
        result = line.Point + line.Way * at;
        return true;
    }
}

/*
 * Keeps the place on the path as a segment and the metres along it, and moves that place forward
 * only. After Path has been filled, Restart must run before Next, as it resets the place and makes
 * a single corner into a segment of no length. Next brings the place up to date; Remaining just
 * reads it.
 */
namespace Quellor.Engine;

/// <summary>
/// Follows a path by keeping to its line and aiming a little ahead. No corner ever has to be "reached", so nobody circles around one.
/// </summary>
internal sealed class PathFollower
{
    private const float Ahead = 0.5f;
    private const float Window = 1.5f;

    private int _segment;
    private float _along;

    public NavigationPath Path { get; } = new();

    public void Restart()
    {
        _segment = 0;
        _along = 0f;
        if (Path.Corners.Count == 1) Path.Corners.Add(Path.Corners[0]);
    }

    /// <summary>The point to walk to from here.</summary>
    public Vector3 Next(Vector3 position)
    {
        var corners = Path.Corners;
        Advance(corners, position);
        var segment = _segment;
        var rest = Vector3.Distance(corners[segment], corners[segment + 1]) - _along;
        if (rest >= Ahead || segment + 2 >= corners.Count) return corners[segment + 1];
        // What is left of the look-ahead is carried past the corner: with 0.2 m to the corner, the
        // aim is 0.3 m into the next segment.
        var left = Ahead - rest;
        for (segment++;; segment++)
        {
            var length = Vector3.Distance(corners[segment], corners[segment + 1]);
            if (left <= length || segment + 2 >= corners.Count)
                return Vector3.Lerp(corners[segment], corners[segment + 1], length < 1e-4f ? 1f : Math.Min(1f, left / length));
            left -= length;
        }
    }

    /// <summary>Metres left along the path.</summary>
    public float Remaining(Vector3 position)
    {
        var corners = Path.Corners;
        if (corners.Count < 2) return 0f;
        var rest = Vector3.Distance(position, corners[_segment + 1]);
        for (var i = _segment + 2; i < corners.Count; i++) rest += Vector3.Distance(corners[i - 1], corners[i]);
        return rest;
    }

    private void Advance(List<Vector3> corners, Vector3 position)
    {
        var nearest = float.MaxValue;
        // Metres from the old place to the start of segment i, negative for the current one. At 4
        // m along a 5 m segment it goes from -4 to 1, so the next segment is searched for 0.5 m.
        // The window keeps a later stretch that passes close by from being taken.
        var walked = -_along;
        var segment = _segment;
        var along = _along;
        for (var i = _segment; i < corners.Count - 1 && walked < Window; i++)
        {
            var way = corners[i + 1] - corners[i];
            var length = way.Length();
            if (length < 1e-4f) continue;
            way /= length;
            // The lower bound prevents going back; the upper one is held at or above it, because
            // Math.Clamp throws when they are crossed.
            var at = Math.Clamp(Vector3.Dot(position - corners[i], way), i == _segment ? _along : 0f, Math.Max(i == _segment ? _along : 0f, Math.Min(length, Window - walked)));
            var distance = Vector3.DistanceSquared(position, corners[i] + way * at);
            if (distance < nearest - 1e-6f)
            {
                nearest = distance;
                segment = i;
                along = at;
            }

            walked += length;
        }

        _segment = segment;
        _along = along;
    }
}

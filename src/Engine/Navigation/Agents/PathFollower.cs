namespace Quellor.Engine;

/// <summary>
/// Follows a path by keeping to its line and aiming a little ahead. No corner ever has to be "reached", so nobody circles around one.
/// Lengths are seen from above: between two corners the ground may bend up and down.
/// </summary>
internal sealed class PathFollower
{
    /// <summary>Metres of the path that are looked over for the place nearest to the walker.</summary>
    private const float Window = 1.5f;

    /// <summary>How near one must come to the top of a drop.</summary>
    private const float DropReach = 0.4f;

    private int _segment;
    private float _along;

    public NavigationPath Path { get; } = new();

    private List<Vector3> Corners => Path.Corners;

    /// <summary>The corner up to which one can walk: the next drop, or the end.</summary>
    private int SectionEnd
    {
        get
        {
            foreach (var drop in Path.Drops)
                if (drop >= _segment) return drop;
            return Corners.Count - 1;
        }
    }

    public void Restart()
    {
        _segment = 0;
        _along = 0f;
    }

    /// <summary>Notes how far along the path a walker is. Only ever goes forward.</summary>
    public void Advance(Vector3 position)
    {
        var nearest = float.MaxValue;
        var walked = -_along;
        var (segment, along) = (_segment, _along);
        var end = SectionEnd;
        for (var i = _segment; i < end && walked < Window; i++)
        {
            var way = (Corners[i + 1] - Corners[i]).Flat();
            var length = way.Length();
            if (length < 1e-4f) continue;
            way /= length;
            var from = i == _segment ? _along : 0f;
            var at = Math.Clamp(Vector3.Dot(position - Corners[i], way), from, Math.Max(from, Math.Min(length, Window - walked)));
            var distance = (position - Corners[i] - way * at).Flat().LengthSquared();
            if (distance < nearest - 1e-6f) (nearest, segment, along) = (distance, i, at);
            walked += length;
        }

        (_segment, _along) = (segment, along);
    }

    /// <summary>The next corner; or, when that is nearer than <paramref name="ahead"/>, the point so far along the path.</summary>
    public Vector3 Corner(float ahead)
    {
        var end = SectionEnd;
        if (_segment >= end) return Corners[end];
        return Length(_segment) - _along >= ahead ? Corners[_segment + 1] : Along(ahead);
    }

    /// <summary>The point so many metres further along the path.</summary>
    public Vector3 Along(float ahead)
    {
        var end = SectionEnd;
        var left = ahead + _along;
        for (var i = _segment; i < end; i++)
        {
            var length = Length(i);
            if (left <= length) return Vector3.Lerp(Corners[i], Corners[i + 1], left / length);
            left -= length;
        }

        return Corners[end];
    }

    /// <summary>A point ahead and so many metres to the right of the path; null shortly before the next corner, which all have to pass.</summary>
    public Vector3? Beside(float right)
    {
        const float ahead = 4f;
        if (_segment >= SectionEnd || Length(_segment) is var length && length - _along < ahead) return null;
        var way = Corners[_segment + 1] - Corners[_segment];
        return Corners[_segment] + way * ((_along + ahead) / length) + Vector3.Cross(Vector3.UnitY, way.Flat() / length) * right;
    }

    /// <summary>Metres left from here to the end of the path.</summary>
    public float Remaining(Vector3 position)
    {
        if (_segment + 1 >= Corners.Count) return Corners.Count == 0 ? 0f : Vector3.Distance(position, Corners[^1]);
        var rest = Vector3.Distance(position, Corners[_segment + 1]);
        for (var i = _segment + 2; i < Corners.Count; i++) rest += Vector3.Distance(Corners[i - 1], Corners[i]);
        return rest;
    }

    /// <summary>True when the walker stands at the top of a drop; the path then goes on from where it lands.</summary>
    public bool TakeDrop(Vector3 position, out Vector3 landing)
    {
        landing = position;
        var end = SectionEnd;
        if (end + 1 >= Corners.Count || Vector3.DistanceSquared(position, Corners[end]) > DropReach * DropReach) return false;
        landing = Corners[end + 1];
        (_segment, _along) = (end + 1, 0f);
        return true;
    }

    private float Length(int segment) => (Corners[segment + 1] - Corners[segment]).Flat().Length();
}

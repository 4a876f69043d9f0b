namespace Quellor.Engine;

// Moving a capsule among walls: straight on, along them, and out of them.
public sealed partial class CharacterController
{
    private const int MostPlanes = 5;

    /// <summary>Straight on, up to the skin's distance from what is in the way; true when something is.</summary>
    private bool Advance(ref Vector3 feet, Vector3 direction, float length, out RayHit hit)
    {
        if (!Cast(feet, direction, length + Skin, out hit))
        {
            feet += direction * length;
            return false;
        }

        feet += direction * Math.Clamp(hit.Distance - Skin / Math.Max(0.2f, -Vector3.Dot(hit.Normal, direction)), 0f, length);
        return true;
    }

    /// <summary>Moves and slides along up to five planes, never back against the wanted way. True when it was held up.</summary>
    /// <param name="feet">Where it stands, before and after.</param>
    /// <param name="wanted">The whole way.</param>
    /// <param name="onGround">Steep and overhanging surfaces count as upright walls.</param>
    private bool Slide(ref Vector3 feet, Vector3 wanted, bool onGround)
    {
        Span<Vector3> planes = stackalloc Vector3[MostPlanes];
        var count = 0;
        var blocked = false;
        var rest = wanted;
        for (var i = 0; i < MostPlanes; i++)
        {
            var length = rest.Length();
            if (length < 1e-5f) break;
            var direction = rest / length;
            var from = feet;
            if (!Advance(ref feet, direction, length, out var hit)) break;
            rest = direction * Math.Max(0f, length - Vector3.Dot(feet - from, direction));
            var normal = hit.Normal;
            if (MathF.Abs(normal.Y) < 0.7f) Touching |= Touch.Sides;
            if (onGround && normal.Y < WalkableCosine)
            {
                normal = normal.Flat();
                var flatLength = normal.Length();
                if (flatLength < 0.05f) break;
                normal /= flatLength;
                blocked = true;
                // Or its downward part keeps pressing into the slanted contact: frozen beside stairs.
                rest.Y = 0f;
            }

            planes[count++] = normal;
            if (!Clip(planes[..count], ref rest) || Vector3.Dot(rest, wanted) <= 0f) return true;
        }

        return blocked;
    }

    /// <summary>Takes out of a way what leads into the planes; false when nothing is left.</summary>
    private static bool Clip(ReadOnlySpan<Vector3> planes, ref Vector3 way)
    {
        foreach (var plane in planes)
        {
            var clipped = way - plane * Math.Min(0f, Vector3.Dot(way, plane));
            var free = true;
            foreach (var other in planes) free &= Vector3.Dot(clipped, other) >= -1e-5f;
            if (!free) continue;
            way = clipped;
            return true;
        }

        if (planes.Length != 2) return false;
        var crease = Vector3.Cross(planes[0], planes[1]);
        var length = crease.Length();
        if (length < 1e-4f) return false;
        crease /= length;
        way = crease * Vector3.Dot(crease, way);
        return true;
    }

    /// <summary>
    /// Gets out of whatever moved into it, and wins back the skin that grazing slides eat up:
    /// without it the way down from a step catches on edges beside the capsule.
    /// </summary>
    private void Recover()
    {
        var grazes = 0;
        for (var i = 0; i < 6; i++)
        {
            if (!Physics.World.Deepest(new CapsuleVolume(Low(_feet), High(_feet), Radius + Skin * 0.5f), Filter, out var normal, out var depth)) return;
            var overlap = depth - Skin * 0.5f;
            if (overlap > 1e-4f) Push(normal, overlap + 1e-3f);
            else if (++grazes > 2) return;
            else Advance(ref _feet, normal, depth + Skin * 0.4f, out _);
        }
    }

    /// <summary>Whoever pushes, the middle of the body never enters a wall: a thin one would let it out on the far side.</summary>
    private void Push(Vector3 way, float length)
    {
        const float Spine = 0.05f;
        if (Physics.World.First(new CapsuleProbe(Low(_feet), High(_feet), Spine, way, StartOverlap.Skip), length + Skin, Filter, out var wall)) length = Math.Clamp(wall.Distance - Skin, 0f, length);
        _feet += way * length;
    }
}

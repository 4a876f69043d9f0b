using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// What walls hide. The large faces of everything that stands are painted into a small map of distances; whatever lies wholly behind
/// them needn't be drawn. Where in doubt, it is.
/// </summary>
internal sealed class WallMap
{
    private const int Width = 160, Height = 90;

    /// <summary>Square metres of a face that is worth painting, and the least share of the view that it covers, in square metres a metre ahead.</summary>
    private const float LeastArea = 0.9f, LeastShare = 0.004f;

    /// <summary>Metres from the eye within which nothing is ever hidden.</summary>
    private const float Near = 0.3f;

    /// <summary>What lies on a wall is not behind it.</summary>
    private const float Apart = 1.002f;

    /// <summary>1 / metres ahead of the nearest wall that covers all of a pixel, as between two of them may be a gap; 0 for none. Larger is nearer.</summary>
    private readonly float[] _near = new float[Width * Height];

    private readonly List<Face> _faces = [];
    private readonly List<MeshRenderer> _walls = [];
    private readonly HashSet<Mesh> _unknown = [];
    private readonly Vector3[] _corners = new Vector3[5];
    private int _scenery = -1;
    private Matrix4x4 _view;
    private Vector2 _scale;

    /// <summary>A rectangle, or what has become of it by uneven scale.</summary>
    /// <param name="Normal">As long as the face has square metres.</param>
    private readonly record struct Face(Vector3 A, Vector3 U, Vector3 V, Vector3 Normal, int Layer, bool TwoSided);

    /// <summary>Paints the walls that a camera sees.</summary>
    public void Paint(Camera camera, Scenery scenery)
    {
        if (_scenery != scenery.Version)
        {
            _scenery = scenery.Version;
            Collect();
        }

        Array.Clear(_near);
        _view = camera.View;
        var high = 1f / MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        _scale = new Vector2(high / camera.Aspect * Width * 0.5f, high * Height * 0.5f);
        var eye = camera.Transform.Position;
        foreach (ref readonly var face in CollectionsMarshal.AsSpan(_faces))
        {
            var way = eye - face.A;
            var towards = Vector3.Dot(face.Normal, way);
            if (face.TwoSided) towards = Math.Abs(towards);
            if (towards <= 0f || !Layers.Contains(camera.Mask, face.Layer)) continue;
            var squared = Vector3.DistanceSquared(eye, face.A + (face.U + face.V) * 0.5f);
            if (towards * towards < LeastShare * LeastShare * squared * squared * squared) continue;
            Paint(face);
        }
    }

    /// <summary>Whether nobody could see what lies within a part of the picture.</summary>
    /// <param name="low">Its first pixel.</param>
    /// <param name="high">Its last pixel, and 1 / metres ahead of what is nearest there.</param>
    /// <param name="size">Pixels of the picture.</param>
    public bool Hides(Vector4 low, Vector4 high, Vector2 size)
    {
        var (wide, tall, nearest) = (Width / size.X, Height / size.Y, high.Z * Apart);
        var (left, right) = ((int)Math.Max(low.X * wide, 0f), (int)Math.Min(high.X * wide, Width - 1f));
        var (bottom, top) = ((int)Math.Max(low.Y * tall, 0f), (int)Math.Min(high.Y * tall, Height - 1f));
        for (var row = bottom; row <= top; row++)
            for (var at = row * Width + left; at <= row * Width + right; at++)
                if (_near[at] <= nearest) return false;
        return true;
    }

    /// <summary>Whether nobody could see any of it.</summary>
    public bool Hides(Vector3 center, Vector3 extents)
    {
        var middle = Vector3.Transform(center, _view);
        var x = new Vector3(_view.M11, _view.M12, _view.M13) * extents.X;
        var y = new Vector3(_view.M21, _view.M22, _view.M23) * extents.Y;
        var z = new Vector3(_view.M31, _view.M32, _view.M33) * extents.Z;
        var nearest = middle.Z - Math.Abs(x.Z) - Math.Abs(y.Z) - Math.Abs(z.Z);
        if (nearest < Near) return false;
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var corner = 0; corner < 8; corner++)
        {
            var at = middle + ((corner & 1) == 0 ? x : -x) + ((corner & 2) == 0 ? y : -y) + ((corner & 4) == 0 ? z : -z);
            var place = new Vector2(at.X, at.Y) / at.Z;
            (least, most) = (Vector2.Min(least, place), Vector2.Max(most, place));
        }

        var left = Math.Max(0, (int)MathF.Floor(least.X * _scale.X + Width * 0.5f));
        var right = Math.Min(Width - 1, (int)MathF.Floor(most.X * _scale.X + Width * 0.5f));
        var bottom = Math.Max(0, (int)MathF.Floor(least.Y * _scale.Y + Height * 0.5f));
        var top = Math.Min(Height - 1, (int)MathF.Floor(most.Y * _scale.Y + Height * 0.5f));
        if (left > right || bottom > top) return false;
        var farther = 1f / nearest;
        for (var row = bottom; row <= top; row++)
            if (!AllNearer(_near.AsSpan(row * Width + left, right - left + 1), farther)) return false;
        return true;
    }

    private static bool AllNearer(ReadOnlySpan<float> walls, float than)
    {
        var wanted = new Vector<float>(than);
        while (walls.Length >= Vector<float>.Count)
        {
            if (!Vector.GreaterThanAll(new Vector<float>(walls), wanted)) return false;
            walls = walls[Vector<float>.Count..];
        }

        foreach (var wall in walls)
            if (wall <= than) return false;
        return true;
    }

    /// <summary>Floors are left out: hardly anything lies below them.</summary>
    private void Collect()
    {
        _faces.Clear();
        _walls.Clear();
        foreach (var renderer in Renderer.All)
        {
            if (renderer is not MeshRenderer { Memory.Stands: true, Shadows: not ShadowMode.Only } wall || !wall.Mesh.Exists() || wall.Materials.Length == 0) continue;
            if (Largest(wall.Mesh.Bounds.Size) * Stretch(wall.Transform.LocalToWorld) < LeastArea) continue;
            _walls.Add(wall);
            if (wall.Mesh.Sides is null) _unknown.Add(wall.Mesh);
        }

        // Hundreds when a map has just been loaded.
        Parallel.ForEach(_unknown, static mesh => mesh.Sides = FlatSides.Of(mesh));
        _unknown.Clear();
        foreach (var wall in _walls) Add(wall);
    }

    private void Add(MeshRenderer wall)
    {
        var pose = wall.Transform.LocalToWorld;
        var stretch = Stretch(pose);
        foreach (var side in wall.Mesh!.Sides!)
        {
            if (side.Normal.Length() * stretch < LeastArea) break;
            var material = wall.Materials[Math.Min(side.Part, wall.Materials.Length - 1)];
            if (!material.Exists() || material.Blend != Blend.Opaque || material.Effect is { Move.Length: > 0 } || !material.DepthTest) continue;
            var (u, v) = (Vector3.TransformNormal(side.U, pose), Vector3.TransformNormal(side.V, pose));
            var normal = Vector3.Cross(u, v);
            var area = normal.Length();
            if (area >= LeastArea && normal.Y < area * 0.7f) _faces.Add(new Face(Vector3.Transform(side.A, pose), u, v, normal, wall.Object.Layer, material.TwoSided));
        }
    }

    /// <summary>Of a box's sides, in square metres.</summary>
    private static float Largest(Vector3 size) => Math.Max(size.X * size.Y, Math.Max(size.Y * size.Z, size.X * size.Z));

    /// <summary>How many times larger a pose makes a face at most.</summary>
    private static float Stretch(in Matrix4x4 pose) => Math.Max(
        new Vector3(pose.M11, pose.M12, pose.M13).LengthSquared(),
        Math.Max(new Vector3(pose.M21, pose.M22, pose.M23).LengthSquared(), new Vector3(pose.M31, pose.M32, pose.M33).LengthSquared()));

    private void Paint(in Face face)
    {
        var count = 0;
        Vector3 a = Vector3.Transform(face.A, _view), u = Vector3.TransformNormal(face.U, _view), v = Vector3.TransformNormal(face.V, _view);
        Keep(a, a + u);
        Keep(a + u, a + u + v);
        Keep(a + u + v, a + v);
        Keep(a + v, a);
        if (count < 3) return;

        // 1 / metres ahead is even over the picture.
        var plane = Vector3.Cross(u, v);
        plane /= Vector3.Dot(plane, a);
        var (overX, overY) = (plane.X / _scale.X, plane.Y / _scale.Y);
        // Where a pixel's wall is farthest.
        var start = plane.Z - (overX * Width + overY * Height) * 0.5f - (Math.Abs(overX) + Math.Abs(overY)) * 0.5f;

        var (low, high) = (float.MaxValue, float.MinValue);
        for (var i = 0; i < count; i++)
        {
            ref var corner = ref _corners[i];
            corner = new Vector3(corner.X / corner.Z * _scale.X + Width * 0.5f, corner.Y / corner.Z * _scale.Y + Height * 0.5f, 0f);
            (low, high) = (Math.Min(low, corner.Y), Math.Max(high, corner.Y));
        }

        var (bottom, top) = ((int)Math.Max(0f, MathF.Ceiling(low)), (int)Math.Min(Height, MathF.Floor(high)));
        var below = Across(bottom, count);
        for (var row = bottom; row < top; row++)
        {
            var above = Across(row + 1f, count);
            var first = (int)Math.Max(0f, MathF.Ceiling(Math.Max(below.Left, above.Left)));
            var last = (int)Math.Min(Width - 1f, MathF.Floor(Math.Min(below.Right, above.Right)) - 1f);
            if (first <= last) Fill(_near.AsSpan(row * Width + first, last - first + 1), start + overX * (first + 0.5f) + overY * (row + 0.5f), overX);
            below = above;
        }

        // Cuts off what lies behind the eye.
        void Keep(Vector3 from, Vector3 to)
        {
            if (from.Z >= Near) _corners[count++] = from;
            if (from.Z >= Near != to.Z >= Near) _corners[count++] = Vector3.Lerp(from, to, (Near - from.Z) / (to.Z - from.Z));
        }
    }

    /// <summary>Where a row enters and leaves the painted face.</summary>
    private (float Left, float Right) Across(float row, int corners)
    {
        var (left, right) = (float.MaxValue, float.MinValue);
        for (var i = 0; i < corners; i++)
        {
            Vector3 from = _corners[i], to = _corners[i + 1 < corners ? i + 1 : 0];
            if (from.Y <= row == to.Y <= row) continue;
            var x = from.X + (row - from.Y) / (to.Y - from.Y) * (to.X - from.X);
            (left, right) = (Math.Min(left, x), Math.Max(right, x));
        }

        return (left, right);
    }

    private static void Fill(Span<float> row, float value, float step)
    {
        if (row.Length >= Vector<float>.Count)
        {
            var values = new Vector<float>(value) + Vector<float>.Indices * step;
            var steps = new Vector<float>(step * Vector<float>.Count);
            while (row.Length >= Vector<float>.Count)
            {
                Vector.Max(new Vector<float>(row), values).CopyTo(row);
                values += steps;
                value += step * Vector<float>.Count;
                row = row[Vector<float>.Count..];
            }
        }

        foreach (ref var pixel in row)
        {
            pixel = Math.Max(pixel, value);
            value += step;
        }
    }
}

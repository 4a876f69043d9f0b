using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Quellor.Engine;

/// <summary>Works for a <see cref="TriangleSieve"/> on one thread.</summary>
internal sealed class TriangleSifter(TriangleSieve sieve) : IThreadPoolWorkItem
{
    /// <summary>Pixels that drivers may round differently.</summary>
    private const float Rounding = 0.01f;

    /// <summary>Metres ahead: what reaches nearer has no place in the picture.</summary>
    private const float Nearest = 0.02f;

    /// <summary>A draw of its own takes as long as so many triangles.</summary>
    private const int CostOfDraw = 60;

    private static readonly Vector4 Behind = new(0f, 0f, -1f, 0f);

    private Vector4[] _places = new Vector4[4096];
    private int[] _corners = new int[16_384];
    private float[] _distances = new float[1024];
    private int _count, _isBusy;

    private readonly record struct Triangle(int A, int B, int C);

    public ReadOnlySpan<int> Corners => _corners.AsSpan(0, _count);

    /// <summary>Where its corners begin among all.</summary>
    public int First { get; set; }

    public void Clear() => _count = 0;

    public void Execute()
    {
        if (Interlocked.Exchange(ref _isBusy, 1) != 0) return;
        while (sieve.Take() is { } group)
        {
            if (group.Look is { Outline: 0f, Effect: null or { Move: "" } }) Sift(group);
            sieve.NoteDone();
        }

        Volatile.Write(ref _isBusy, 0);
    }

    private void Sift(DrawGroup group)
    {
        group.Sort();
        group.KeptBy = this;
        var (mesh, start, draws, twoSided) = (group.Mesh, _count, 0, group.Look.TwoSided);
        var part = group.Part < 0 ? new SubMesh(0, mesh.Indices.Length) : mesh.Parts[group.Part];
        var corners = (mesh.Squares?.Indices ?? mesh.Indices).AsSpan();
        if (group.Vertices.Version != mesh.Version) group.Vertices = Range(mesh.Version, corners.Slice(part.Start, part.Count));
        var (_, first, end) = group.Vertices;
        if (_places.Length < end) _places = new Vector4[end * 2];
        for (var i = 0; i < group.Count; i++)
        {
            ref readonly var instance = ref group.Instances[group.Order[i]];
            if (group.Skinned) PlaceBody(mesh, first, end, (int)instance.Extra.Y / 3);
            else Place(mesh, first, end, sieve.View.PoseOf(instance.Row0, instance.Row1, instance.Row2));
            var from = _count;
            if (group.Runs.Count == 0) Keep(corners.Slice(part.Start, part.Count), twoSided);
            foreach (var run in group.Runs) Keep(corners.Slice(run.Start, run.Count), twoSided);
            if (group.Look.Blend == Blend.Cutout) SortNearFirst(from);
            group.Kept.Add(new SubMesh(from, _count - from));
            if (_count > from) draws++;
        }

        // Small things in great number are drawn in one go.
        if (draws <= 1 || (_count - start) / 3 + (draws - 1) * CostOfDraw < part.Count / 3 * group.Count) return;
        group.Kept.Clear();
        _count = start;
    }

    /// <summary>Leaves lie behind one another in many layers: what the near ones hide need not be painted.</summary>
    private void SortNearFirst(int from)
    {
        var triangles = MemoryMarshal.Cast<int, Triangle>(_corners.AsSpan(from, _count - from));
        if (_distances.Length < triangles.Length) _distances = new float[triangles.Length * 2];
        var distances = _distances.AsSpan(0, triangles.Length);
        for (var i = 0; i < triangles.Length; i++) distances[i] = -(_places[triangles[i].A].Z + _places[triangles[i].B].Z + _places[triangles[i].C].Z);
        distances.Sort(triangles);
    }

    private static (int Version, int First, int End) Range(int version, ReadOnlySpan<int> corners)
    {
        var (first, last) = (int.MaxValue, -1);
        foreach (var corner in corners) (first, last) = (Math.Min(first, corner), Math.Max(last, corner));
        return last < 0 ? (version, 0, 0) : (version, first, last + 1);
    }

    private void Place(Mesh mesh, int first, int end, in PixelPose pose)
    {
        var from = mesh.Positions.AsSpan(first, end - first);
        var to = _places.AsSpan(first, end - first);
        var (x, y, z, start) = pose;
        for (var i = 0; i < from.Length; i++) to[i] = Seen(x * from[i].X + y * from[i].Y + z * from[i].Z + start);
    }

    private void PlaceBody(Mesh mesh, int first, int end, int bones)
    {
        var poses = sieve.View.Bones[bones..];
        var from = mesh.Positions.AsSpan(first, end - first);
        var weights = mesh.Weights.AsSpan(first, end - first);
        var to = _places.AsSpan(first, end - first);
        for (var i = 0; i < from.Length; i++)
        {
            ref readonly var bound = ref weights[i];
            // As the driver gets them, in bytes. That they don't add up to 1 cancels out.
            var pull = Vector4.Round(bound.Weights * 255f) / 255f;
            var at = poses[bound.Bone0].Of(from[i]) * pull.X;
            if (pull.Y > 0f) at += poses[bound.Bone1].Of(from[i]) * pull.Y;
            if (pull.Z > 0f) at += poses[bound.Bone2].Of(from[i]) * pull.Z;
            if (pull.W > 0f) at += poses[bound.Bone3].Of(from[i]) * pull.W;
            to[i] = Seen(at);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector4 Seen(Vector4 at) => at.W > Nearest ? at / at.W : Behind;

    private void Keep(ReadOnlySpan<int> corners, bool twoSided)
    {
        if (_corners.Length < _count + corners.Length) Array.Resize(ref _corners, (_count + corners.Length) * 2);
        var (size, walls) = (sieve.View.Size, sieve.View.Walls);
        var most = new Vector4(size.X - 1f, size.Y - 1f, 0f, 0f);
        var count = _count;
        for (var i = 0; i + 2 < corners.Length; i += 3)
        {
            Vector4 a = _places[corners[i]], b = _places[corners[i + 1]], c = _places[corners[i + 2]];
            Vector4 low = Vector4.Min(a, Vector4.Min(b, c)), high = Vector4.Max(a, Vector4.Max(b, c));
            if (low.Z < 0f ? high.Z < 0f : IsLost(a, b, c, low, high, most, twoSided) || walls?.Hides(low, high, size) == true) continue;
            (_corners[count], _corners[count + 1], _corners[count + 2]) = (corners[i], corners[i + 1], corners[i + 2]);
            count += 3;
        }

        _count = count;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool IsLost(Vector4 a, Vector4 b, Vector4 c, Vector4 low, Vector4 high, Vector4 most, bool twoSided)
    {
        var unsure = (high.X - low.X + high.Y - low.Y) * Rounding;
        var turn = Side(a, b, c);
        if (turn > unsure && !twoSided) return true;
        // The first and last pixels whose middles it may cover.
        var first = Vector4.Max(Vector128.Ceiling((low - new Vector4(0.5f + Rounding)).AsVector128()).AsVector4(), Vector4.Zero);
        var last = Vector4.Min(Vector128.Floor((high - new Vector4(0.5f - Rounding)).AsVector128()).AsVector4(), most);
        if (first.X > last.X || first.Y > last.Y) return true;
        if (first.X < last.X || first.Y < last.Y) return false;
        var middle = first + new Vector4(0.5f);
        if (turn > 0f) (a, b) = (b, a);
        return Side(a, b, middle) > unsure || Side(b, c, middle) > unsure || Side(c, a, middle) > unsure;
    }

    /// <summary>Above 0 where the third place lies to the left of the way from the first to the second; twice the triangle's area.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Side(Vector4 a, Vector4 b, Vector4 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}

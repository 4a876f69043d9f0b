namespace Quellor.Engine;

/// <summary>
/// Leaves out triangles that would paint nothing: those that look away, lie beside the picture or behind walls, or pass between the middles of its
/// pixels. Drivers without a graphics processor take many times as long to find out, on the one thread that everything waits for; here others help.
/// </summary>
internal sealed class TriangleSieve
{
    private const int MostHelpers = 3;

    /// <summary>The first one works on the thread that draws.</summary>
    private readonly TriangleSifter[] _sifters = new TriangleSifter[1 + Math.Min(MostHelpers, Environment.ProcessorCount - 1)];

    private List<DrawGroup> _groups = [];
    private int[] _corners = new int[65_536];
    private int _count, _left, _done;

    public TriangleSieve()
    {
        for (var i = 0; i < _sifters.Length; i++) _sifters[i] = new TriangleSifter(this);
    }

    /// <summary>Of all triangles that are left, three each, as places in their meshes.</summary>
    public ReadOnlySpan<int> Corners => _corners.AsSpan(0, _count);

    /// <summary>What the sifters go by.</summary>
    public SieveView View { get; } = new();

    /// <summary>Begins with the solid things of a list, which has to stay as it is until <see cref="Finish"/>.</summary>
    /// <param name="view">From the world to the picture.</param>
    /// <param name="size">Of the picture, in pixels.</param>
    public void Begin(DrawList list, in Matrix4x4 view, Vector2 size, WallMap? walls)
    {
        View.Set(view, size, walls, list.Bones);
        foreach (var sifter in _sifters) sifter.Clear();
        (_groups, _done) = (list.Groups, 0);
        // Whoever comes late from the last picture may help with this one.
        Volatile.Write(ref _left, _groups.Count);
        for (var i = 1; i < _sifters.Length; i++) ThreadPool.UnsafeQueueUserWorkItem(_sifters[i], preferLocal: false);
    }

    /// <summary>Does what nobody has begun yet, and waits for the others.</summary>
    public void Finish()
    {
        _sifters[0].Execute();
        var wait = new SpinWait();
        while (Volatile.Read(ref _done) < _groups.Count) wait.SpinOnce(sleep1Threshold: -1);
        _count = 0;
        foreach (var sifter in _sifters)
        {
            sifter.First = _count;
            _count += sifter.Corners.Length;
            if (_corners.Length < _count) Array.Resize(ref _corners, _count * 2);
            sifter.Corners.CopyTo(_corners.AsSpan(sifter.First));
        }
    }

    /// <summary>The next group that nobody has begun with, or null.</summary>
    public DrawGroup? Take() => Interlocked.Decrement(ref _left) is >= 0 and var next ? _groups[next] : null;

    public void NoteDone() => Interlocked.Increment(ref _done);
}

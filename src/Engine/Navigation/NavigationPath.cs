namespace Quellor.Engine;

public enum PathStatus
{
    /// <summary>There is no walkable ground at the start.</summary>
    Invalid,

    /// <summary>Leads to the place nearest to the goal that can be reached.</summary>
    Partial,

    Complete,
}

/// <summary>A way on foot. Keep one and let it be filled again and again.</summary>
public sealed class NavigationPath
{
    public PathStatus Status { get; internal set; }

    /// <summary>From the start to the end, both included.</summary>
    public List<Vector3> Corners { get; } = new(64);

    /// <summary>Metres along the corners.</summary>
    public float Length
    {
        get
        {
            var length = 0f;
            for (var i = 1; i < Corners.Count; i++) length += Vector3.Distance(Corners[i - 1], Corners[i]);
            return length;
        }
    }

    /// <summary>The corners from which one jumps down to the next.</summary>
    internal List<int> Drops { get; } = new(4);

    public void Clear()
    {
        Status = PathStatus.Invalid;
        Corners.Clear();
        Drops.Clear();
    }
}

namespace Quellor;

/// <summary>How somebody carries himself. One knows him by it from afar, before his face or his clothes can be seen.</summary>
public sealed record Manner
{
    /// <summary>Steps against those of others at the same speed: fewer are longer.</summary>
    public float Cadence { get; init; } = 1f;

    /// <summary>Degrees by which the trunk leans forward.</summary>
    public float Lean { get; init; }

    /// <summary>Metres by which the hips are lower, and the knees bent for it.</summary>
    public float Low { get; init; }

    /// <summary>Metres by which he rises over each foot, and goes to its side.</summary>
    public float Bounce { get; init; }

    public float Sway { get; init; }

    /// <summary>Degrees by which the shoulders sink over each foot, and turn against it.</summary>
    public float Roll { get; init; }

    public float Swing { get; init; }

    /// <summary>Metres by which each foot steps further out.</summary>
    public float Width { get; init; }

    /// <summary>How he holds a long gun while there is nothing to shoot at: turned on its pivot, and moved from there.</summary>
    public Quaternion GunTurn { get; init; } = GunHold.Ready;

    public Vector3 GunAt { get; init; }
}

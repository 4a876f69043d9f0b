namespace Quellor.Engine;

/// <summary>How carefully an agent goes around others: how many of the nearest ones it looks at.</summary>
public enum AvoidanceQuality { None = 0, Low = 2, Medium = 5, High = 10 }

/// <summary>
/// Walks an object over the navigation mesh to its destination, around others on the way. Moves after the components' updates.
/// </summary>
public sealed partial class NavigationAgent : Component
{
    private readonly float[] _areaCosts = [.. Enumerable.Repeat(1f, NavigationArea.Count)];

    /// <summary>Metres a second.</summary>
    public float Speed { get; set => Take(ref field, value); } = 3.5f;

    /// <summary>Metres a second, every second. It stops faster than it starts.</summary>
    public float Acceleration { get; set => Take(ref field, value); } = 8f;

    /// <summary>Degrees a second.</summary>
    public float TurnRate { get; set => Take(ref field, value); } = 360f;

    /// <summary>It has arrived when this much of the way is left.</summary>
    public float StoppingDistance { get; set => Take(ref field, value); }

    /// <summary>Slows down towards the end, so as to stand still there.</summary>
    public bool AutoBrake { get; set; } = true;

    /// <summary>Looks for a new way when the ground has changed.</summary>
    public bool AutoRepath { get; set; } = true;

    /// <summary>What others keep away from. How near it comes to walls is the mesh's affair.</summary>
    public float Radius { get; set => Take(ref field, value); } = 0.38f;

    public float Height { get; set => Take(ref field, value); } = 1.8f;

    public AvoidanceQuality Avoidance { get; set; } = AvoidanceQuality.High;

    /// <summary>Lower numbers are given way to.</summary>
    public int Priority { get; set; } = 50;

    /// <summary>Off: code moves the object, and reads <see cref="NextPosition"/>.</summary>
    public bool MovesBody { get; set; } = true;

    /// <summary>Off: code turns the object.</summary>
    public bool TurnsBody { get; set; } = true;

    /// <summary>Metres that it keeps to the right of its path, below 0 to the left, where there is room: several on one way don't go in single file.</summary>
    public float Aside { get; set => Take(ref field, value, anySign: true); }

    /// <summary>Metres that the object stands above the mesh.</summary>
    public float BaseOffset { get; set => Take(ref field, value, anySign: true); }

    /// <summary>Stands still, but keeps its path.</summary>
    public bool Stopped { get; set; }

    public bool IsOnMesh => Running && _place.Exists;

    /// <summary>On its way down a drop.</summary>
    public bool IsDropping => _drop is not null;

    /// <summary>Asked for a way and not answered yet. It keeps to its old path until then.</summary>
    public bool PathPending { get; private set; }

    /// <summary>On its way, or standing where a partial path ends. False once it has arrived.</summary>
    public bool HasPath { get; private set; }

    /// <summary>Of the last answer.</summary>
    public PathStatus PathStatus => _follower.Path.Status;

    /// <summary>The last answer. Read it, never change it.</summary>
    public NavigationPath Path => _follower.Path;

    /// <summary>Metres left to the end of the path; 0 without one, and infinite while the answer is pending.</summary>
    public float RemainingDistance => PathPending ? float.PositiveInfinity : HasPath ? _follower.Remaining(_place.Position) : 0f;

    /// <summary>The point so many metres further along its path, at most where that or the ground before a drop ends; its own place without one.</summary>
    public Vector3 Along(float metres) => HasPath ? _follower.Along(metres) : _place.Position;

    /// <summary>The point that it walks towards right now.</summary>
    public Vector3 SteeringTarget { get; private set; }

    /// <summary>Where it stands on the mesh, whether the body is there too or not.</summary>
    public Vector3 NextPosition
    {
        get => _place.Position;
        set
        {
            if (Navigation.Accepts(value)) KeepUpWith(value);
        }
    }

    /// <summary>Metres a second over ground, as it really moves.</summary>
    public Vector3 Velocity
    {
        get => _velocity;
        set
        {
            if (Navigation.Accepts(value)) _velocity = value.Flat();
        }
    }

    /// <summary>Where it is going; its own place when it isn't going anywhere.</summary>
    public Vector3 Destination
    {
        get => HasPath || PathPending ? _destination : _place.Position;
        set => SetDestination(value);
    }

    public float AreaCost(int area) => _areaCosts[area];

    /// <summary>How much longer a metre of this area seems to it. See <see cref="NavigationArea"/>.</summary>
    public void SetAreaCost(int area, float cost) => Take(ref _areaCosts[area], cost);

    /// <summary>Asks for the way to a point, and goes as soon as it is known. False when it doesn't stand on the mesh.</summary>
    public bool SetDestination(Vector3 point)
    {
        if (!Navigation.Accepts(point) || !IsOnMesh) return false;
        _destination = point;
        RequestPath();
        return true;
    }

    /// <summary>Forgets where it was going, and comes to a stop.</summary>
    public void ResetPath() => HasPath = PathPending = false;

    /// <summary>Puts it down somewhere else at once, without a path; false when there is no ground nearby.</summary>
    public bool Warp(Vector3 point)
    {
        if (!Navigation.Accepts(point) || !Running) return false;
        ResetPath();
        _velocity = Vector3.Zero;
        if (!PlaceAt(point)) return false;
        PlaceBody();
        return true;
    }

    /// <summary>Puts it down somewhere else, without a path; its body follows in a straight line, through whatever stands between.</summary>
    public bool Pass(Vector3 point)
    {
        if (!Navigation.Accepts(point) || !IsOnMesh || IsDropping) return false;
        ResetPath();
        return StepTo(point);
    }

    /// <summary>Moves it at once by this much, as far as the ground goes; along its edge if need be. Returns the way it really made.</summary>
    public Vector3 Move(Vector3 offset)
    {
        if (!Navigation.Accepts(offset) || !IsOnMesh || IsDropping || Navigation.Mesh is not { } mesh) return Vector3.Zero;
        var before = _place.Position;
        Slide(mesh.Cells, offset.Flat());
        PlaceBody();
        return _place.Position - before;
    }

    private static void Take(ref float field, float value, bool anySign = false)
    {
        if (Navigation.Accepts(default, value)) field = anySign ? value : Math.Max(0f, value);
    }
}

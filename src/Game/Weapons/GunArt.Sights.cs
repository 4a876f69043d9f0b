namespace Quellor;

/// <summary>The line that a gun is aimed along: through its iron sights, the scope it was built with, or the optic on its rail.</summary>
public sealed partial class GunArt
{
    /// <summary>The most that a crooked pair of sights is turned level, in degrees.</summary>
    private const float MaxSightTurn = 3f;

    private readonly List<SceneObject> _irons = [];
    private Vector3 _ironRear;
    private Vector3 _ironFront;

    /// <summary>The point that goes to the middle of the view while aiming.</summary>
    public Vector3 SightPoint { get; private set; }

    public float sightY => SightPoint.Y;

    /// <summary>Turns the sight line onto the barrel's direction.</summary>
    public Quaternion SightTurn { get; private set; } = Quaternion.Identity;

    /// <summary>Height of the window of a reflex sight; 0 without one.</summary>
    public float OpticWindow { get; private set; }

    /// <summary>The tip of the front sight.</summary>
    public Vector3 IronFront => _ironFront;

    private void FindSights()
    {
        foreach (var child in root.Children)
            if (child.Object.Name.StartsWith("Iron_", StringComparison.Ordinal)) _irons.Add(child.Object);
        var above = rail.LocalPosition + new Vector3(0f, 0.03f, 0f);
        _ironRear = root.Find("SightRear")?.LocalPosition ?? above;
        _ironFront = root.Find("SightFront")?.LocalPosition ?? above + new Vector3(0f, 0f, 0.3f);
        AimOverIrons();
    }

    private void AimOverIrons()
    {
        OpticWindow = 0f;
        if (scope.Exists() && scope.FindDeep("Glass") is { } glass)
        {
            SightPoint = root.InverseTransformPoint(glass.Position);
            SightTurn = Quaternion.Identity;
            return;
        }

        SightPoint = _ironRear;
        SightTurn = Levelled(_ironFront - _ironRear);
    }

    /// <summary>The turn that lays a line onto +z, as far as that is allowed.</summary>
    private static Quaternion Levelled(Vector3 line)
    {
        if (line.Z < 0.05f) return Quaternion.Identity;
        var way = line.Direction();
        var axis = Vector3.Cross(way, Vector3.UnitZ);
        var angle = MathF.Atan2(axis.Length(), way.Z);
        return angle < 1e-5f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis.Direction(), Math.Min(angle, MaxSightTurn * Maths.DegreesToRadians));
    }
}

namespace Quellor.Engine;

/// <summary>How every bone of a layout lies relative to its parent.</summary>
public sealed class Pose
{
    public Pose(BoneLayout layout)
    {
        Layout = layout;
        Positions = new Vector3[layout.Count];
        Rotations = new Quaternion[layout.Count];
        Rest();
    }

    public BoneLayout Layout { get; }

    public Vector3[] Positions { get; }

    public Quaternion[] Rotations { get; }

    /// <summary>Back to the pose the body was modelled in.</summary>
    public void Rest()
    {
        Layout.RestPositions.CopyTo(Positions, 0);
        Layout.RestRotations.CopyTo(Rotations, 0);
    }

    /// <summary>Fills where each bone is and how it is turned, seen from the model's own space.</summary>
    public void Place(Span<Vector3> positions, Span<Quaternion> rotations)
    {
        for (var i = 0; i < Layout.Count; i++)
        {
            var parent = Layout.Parents[i];
            positions[i] = parent < 0 ? Positions[i] : positions[parent] + Vector3.Transform(Positions[i], rotations[parent]);
            rotations[i] = parent < 0 ? Rotations[i] : rotations[parent] * Rotations[i];
        }
    }
}

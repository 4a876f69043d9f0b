namespace Quellor.Engine;

/// <summary>A bone as it is authored: where it starts and how it is turned at rest, seen from the model's own space.</summary>
public readonly record struct BoneRest(string Name, string? Parent, Vector3 Position, Quaternion Rotation, HumanBone? Role = null);

/// <summary>
/// The bones of one kind of body at rest, parents before children. All bodies of the kind share it, and clips are matched to it once.
/// Left and right must mirror each other, so that every clip can be played mirrored.
/// </summary>
public sealed class BoneLayout
{
    private readonly BoneRest[] _bones;
    private readonly Dictionary<string, int> _byName = [];
    private readonly int[] _byRole = new int[HumanBones.Count];

    public BoneLayout(string name, params BoneRest[] bones)
    {
        Name = name;
        _bones = bones;
        Parents = new int[bones.Length];
        Mirrors = new int[bones.Length];
        RestPositions = new Vector3[bones.Length];
        RestRotations = new Quaternion[bones.Length];
        Array.Fill(_byRole, -1);
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = bones[i];
            Parents[i] = bone.Parent is null ? -1 : Index(bone.Parent);
            if (bone.Parent is not null && Parents[i] < 0) throw new ArgumentException($"The bone \"{bone.Name}\" comes before its parent \"{bone.Parent}\".");
            _byName.Add(bone.Name, i);
            if (bone.Role is { } role) _byRole[(int)role] = i;
            var away = Parents[i] < 0 ? Quaternion.Identity : Quaternion.Conjugate(bones[Parents[i]].Rotation);
            var start = Parents[i] < 0 ? Vector3.Zero : bones[Parents[i]].Position;
            RestPositions[i] = Vector3.Transform(bone.Position - start, away);
            RestRotations[i] = Quaternion.Normalize(away * bone.Rotation);
        }

        for (var i = 0; i < bones.Length; i++) Mirrors[i] = Index(OtherSide(bones[i].Name)) is >= 0 and var other ? other : i;
        var hips = Index(HumanBone.Hips);
        Human = hips >= 0 && Index(HumanBone.Head) >= 0;
        Scale = Human ? bones[hips].Position.Y / HumanBones.HipsHeight : 1f;
    }

    public string Name { get; }

    public int Count => _bones.Length;

    /// <summary>The bones as authored, in the model's own space.</summary>
    public ReadOnlySpan<BoneRest> Bones => _bones;

    /// <summary>It knows the human bones by role.</summary>
    public bool Human { get; }

    /// <summary>Size against the human that clips are keyed for.</summary>
    public float Scale { get; }

    /// <summary>Index of each bone's parent, or -1.</summary>
    public int[] Parents { get; }

    /// <summary>For each bone its counterpart on the other side, or itself.</summary>
    public int[] Mirrors { get; }

    /// <summary>Relative to the parent.</summary>
    public Vector3[] RestPositions { get; }

    /// <summary>Relative to the parent.</summary>
    public Quaternion[] RestRotations { get; }

    /// <summary>The index of a bone, or -1.</summary>
    public int Index(string name) => _byName.GetValueOrDefault(name, -1);

    public int Index(HumanBone role) => _byRole[(int)role];

    private static string OtherSide(string name)
    {
        if (name.StartsWith("Left", StringComparison.Ordinal)) return "Right" + name[4..];
        if (name.StartsWith("Right", StringComparison.Ordinal)) return "Left" + name[5..];
        if (name.EndsWith("_L", StringComparison.Ordinal)) return name[..^1] + "R";
        return name.EndsWith("_R", StringComparison.Ordinal) ? name[..^1] + "L" : name;
    }
}

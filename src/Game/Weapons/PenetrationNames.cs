namespace Quellor;

/// <summary>
/// How many metres of a thing bullets can pass, by the names that map builders give to objects and materials.
/// The first line that fits decides; names that fit none leave the question to the parent, then to the material.
/// </summary>
internal static class PenetrationNames
{
    private const float Stops = 0f, SoftWall = 0.3f, Furniture = 1.1f, Crate = 1.5f, Container = 2.7f;

    private static readonly (float Metres, string[] Begins, string[] Contains)[] Objects =
    [
        (Stops,     ["Barrier"],          []),
        (Crate,     [],                   ["Crate"]),
        (Container, ["Cont_"],            []),
        (Furniture, ["Desk", "Cabinet"],  ["Table", "Shelf"]),
        (Stops,     [],                   ["Concrete", "Wall", "Salt", "Slab", "Pillar", "Stair", "Floor", "Pocket"]),
        (Stops,     [],                   ["Quay", "Pier", "Silo", "Tank", "Bunker", "Brick", "Stone", "Rock"]),
        (SoftWall,  ["Off_"],             ["Plywood", "Wood", "Pallet", "Plank"]),
    ];

    private static readonly (float Metres, string[] Begins, string[] Contains)[] Materials =
    [
        (Stops,     [], ["Concrete", "SW_Wall", "SWA_Wall", "Salt"]),
        (SoftWall,  [], ["Office"]),
        (Container, [], ["Cont"]),
        (SoftWall,  [], ["Plywood", "Wood", "Plank", "GB_Cover"]),
    ];

    public static float Classify(Collider collider)
    {
        var at = collider.Transform;
        for (var level = 0; level < 3 && at is not null; level++, at = at.Parent)
            if (Find(Objects, at.Object.Name) is { } byName) return byName;
        return collider.Object.Get<MeshRenderer>()?.Material.Live() is { } material ? Find(Materials, material.Name) ?? Stops : Stops;
    }

    private static float? Find((float Metres, string[] Begins, string[] Contains)[] lines, string name)
    {
        foreach (var (metres, begins, contains) in lines)
        {
            foreach (var key in begins)
                if (name.StartsWith(key, StringComparison.OrdinalIgnoreCase)) return metres;
            foreach (var key in contains)
                if (name.Contains(key, StringComparison.OrdinalIgnoreCase)) return metres;
        }

        return null;
    }
}

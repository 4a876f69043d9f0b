/*
 * Turns a collider into a SurfaceType by searching names for known words, and remembers the answer
 * by collider id. Classify and TryClassify go through that cache, and on a miss Resolve tries
 * material, object and mesh names in turn. FromFlesh puts rules for bodies before the names, and
 * At first finds the collider again with a short ray. Because answers are kept, a collider that is
 * renamed or gets another material later still gives its first one until the cache is emptied.
 */
namespace Quellor;

/// <summary>
/// Guesses what things are made of by what they are called: their material first, then the object and what it hangs on.
/// Maps need no other marks, as long as they name things plainly. Each collider is looked at once.
/// </summary>
public static class SurfaceLookup
{
    /// <summary>
    /// Kept for colliders whose names say nothing, so that they aren't searched again either. It
    /// must stay outside the values of SurfaceType, which end at 7.
    /// </summary>
    private const byte Unknown = 255;
    /// <summary>
    /// Past this the whole cache is dropped, which costs no more than looking the colliders up
    /// again.
    /// </summary>
    private const int MostKept = 4096;

    /// <summary>The first list with a match wins, so that a "Salt wall" is salt.</summary>
    private static readonly (SurfaceType Type, string[] Words)[] Lists =
    [
        (SurfaceType.Glass, ["Glass", "Window"]),
        (SurfaceType.Water, ["Water", "Ocean", "Puddle", "River"]),
        (SurfaceType.Salt, ["Salt", "Snow"]),
        (SurfaceType.Dirt, ["Sand", "Dirt", "Soil", "Mud", "Grass", "Ground", "Terrain", "Gabion", "Bag", "Tent", "Tarp", "Mound", "Tyre", "Tire", "Hay", "Gravel"]),
        (SurfaceType.Wood, ["Dock", "Wood", "Plank", "Crate", "Pallet", "Timber", "Log", "Tree", "Branch", "Table", "Chair", "Bench", "Shelf", "Spool"]),
        (SurfaceType.Metal,
        [
            "Metal", "Rust", "Cont", "Steel", "Iron", "Truck", "Car", "Veh", "Tank", "Barrel", "Drum", "Pipe", "Sign", "Fence", "Gate", "Heli", "Offroader", "PatrolVeh", "Locker", "Generator",
            "Pole", "Crane", "Rail", "Tower", "Antenna", "Scaffold", "Silo", "Roof", "Target", "Station", "Ammo", "Grate", "Ladder", "Vent", "Duct", "Machine", "Conveyor", "Hopper", "Forklift",
            "Sentry", "Turret", "Drone", "Robot", "Plate", "Armor", "Armour", "Shield", "Radio", "Engine", "Can_", "Lamp", "Door", "Shutter", "Trim", "Tread",
        ]),
        (SurfaceType.Concrete,
        [
            "Concrete", "Wall", "Barrier", "Quay", "Office", "Floor", "Brick", "Stone", "Rock", "Cliff", "Bunker", "Building", "Bld", "Block", "Stair", "Pillar", "Road", "Pavement", "Kerb", "Curb",
            "Line", "Support", "Slab", "Column", "Plaster",
        ]),
    ];

    /// <summary>
    /// From the collider's id to a SurfaceType as a byte, or Unknown.
    /// </summary>
    private static readonly Dictionary<int, byte> Known = new(512);

    /// <summary>
    /// For callers who need some answer: a missing collider and an unknown one both give concrete.
    /// </summary>
    public static SurfaceType Classify(Collider? collider)
    {
        TryClassify(collider, out var type);
        return type;
    }

    /// <summary>False, with concrete as the answer, when no name says anything.</summary>
    public static bool TryClassify(Collider? collider, out SurfaceType type)
    {
        type = SurfaceType.Concrete;
        if (!collider.Exists()) return false;
        if (!Known.TryGetValue(collider.Id, out var kept))
        {
            if (Known.Count > MostKept) Known.Clear();
            // Resolve writes the type before the cast reads it. When it fails it leaves concrete
            // there, which the return for Unknown below relies on.
            Known[collider.Id] = kept = Resolve(collider, out type) ? (byte)type : Unknown;
        }

        if (kept == Unknown) return false;
        type = (SurfaceType)kept;
        return true;
    }

    /// <summary>What was hit on a body: flesh, or an armour plate.</summary>
    /// <param name="multiplier">Of the part that was hit; armour has little.</param>
    public static SurfaceType FromFlesh(Collider? collider, float multiplier)
    {
        // Comes before the check of the collider, so a low multiplier means metal even without
        // one. Exactly 0.5 is no longer armour.
        if (multiplier < 0.5f) return SurfaceType.Metal;
        if (!collider.Exists()) return SurfaceType.Flesh;
        // An enemy's body says itself what it is made of, which needn't be flesh.
        if (collider.Object.Get<Hitbox>()?.owner.Live()?.Object.Get<EnemyBody>() is { } enemy) return enemy.MadeOf;
        if (collider.Object.GetInParents<Combatant>() is not null) return SurfaceType.Flesh;
        // Not Classify, because here an unknown thing should count as flesh and not as concrete.
        return TryClassify(collider, out var type) ? type : SurfaceType.Flesh;
    }

    /// <summary>The surface under a point that travelled over the net.</summary>
    public static SurfaceType At(Vector3 point, Vector3 normal, byte kind)
    {
        var isBody = kind == (byte)PelletKind.Fighter;
        var outwards = normal.Direction(Vector3.UnitY);
        // Starts 0.06 outside the surface and runs 0.2 inwards, so it still hits when the point
        // lies slightly off. If nothing is there, the kind alone decides.
        if (!Physics.Ray(point + outwards * 0.06f, -outwards, 0.2f, Ballistics.ShotMask, out var hit)) return isBody ? SurfaceType.Flesh : SurfaceType.Concrete;
        // A collider without a Hitbox counts with a multiplier of 1, so it isn't taken for armour.
        return isBody ? FromFlesh(hit.Collider, hit.Collider.Live()?.Object.Get<Hitbox>()?.multiplier ?? 1f) : Classify(hit.Collider);
    }

    /// <summary>
    /// These two marks beat all the lists: "Accent wall" is metal, though "Wall" is a word for
    /// concrete.
    /// </summary>
    internal static bool FromName(string? name, out SurfaceType type)
    {
        type = SurfaceType.Concrete;
        if (string.IsNullOrEmpty(name)) return false;
        if (Has(name, "Accent")) type = SurfaceType.Metal;
        else if (Has(name, "GB_Cover")) type = SurfaceType.Wood;
        else return FromLists(name, out type);
        return true;
    }

    /// <summary>
    /// The order of the lists decides, not that of the words in the name: "Metal crate" is wood, as
    /// wood is listed before metal. Words also match inside longer ones, as "Cont" does in
    /// "Container", so check a short new word against names in use.
    /// </summary>
    private static bool FromLists(string name, out SurfaceType type)
    {
        foreach (var (listed, words) in Lists)
            foreach (var word in words)
            {
                if (!Has(name, word)) continue;
                type = listed;
                return true;
            }

        type = SurfaceType.Concrete;
        return false;
    }

    private static bool Resolve(Collider collider, out SurfaceType type)
    {
        var renderer = collider.Object.Get<Renderer>() ?? collider.Object.GetInChildren<Renderer>() ?? collider.Object.GetInParents<Renderer>();
        // A renderer that is switched off shows no material, so the object names are asked before
        // it. With material "Rust_01" on "Crate_3", a visible one is metal and a hidden one wood.
        var isHidden = renderer is { Enabled: false };
        if (isHidden && FromHierarchy(collider, renderer, out type)) return true;
        // Names with "Atlas" or "Default" are passed over, so that the object names get their
        // turn.
        if (renderer?.Material.Live() is { } material && !Has(material.Name, "Atlas") && !Has(material.Name, "Default") && FromName(material.Name, out type)) return true;
        if (!isHidden && FromHierarchy(collider, renderer, out type)) return true;
        return FromName((collider as MeshCollider)?.Mesh.Live()?.Name, out type);
    }

    /// <summary>
    /// Asks the collider's own object, its parent and its grandparent, the nearest match winning,
    /// and then the renderer's object if that is another one.
    /// </summary>
    private static bool FromHierarchy(Collider collider, Renderer? renderer, out SurfaceType type)
    {
        Transform? at = collider.Transform;
        for (var level = 0; level < 3 && at is not null; level++, at = at.Parent)
            if (FromName(at.Object.Name, out type)) return true;
        type = SurfaceType.Concrete;
        return renderer is not null && renderer.Object != collider.Object && FromName(renderer.Object.Name, out type);
    }

    /// <summary>
    /// Ignores case and the machine's language, so a name gives the same surface everywhere.
    /// </summary>
    private static bool Has(string name, string word) => name.Contains(word, StringComparison.OrdinalIgnoreCase);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Known.Clear();
}

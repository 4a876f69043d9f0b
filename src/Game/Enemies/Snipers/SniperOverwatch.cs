namespace Quellor;

/// <summary>
/// Places from which marksmen can watch a map: those chosen by hand, behind cover, and one in each few metres of open ground. They are found
/// while the map loads. Read Search next: it chooses among them.
/// </summary>
public static partial class SniperOverwatch
{
    internal const float EyeUp = 1.6f, ChestUp = 1.3f;

    private const int MostSpots = 520;
    private const float CellSide = 5f, CellHeight = 2.5f;

    /// <summary>Square metres of ground that are looked at first, and at all.</summary>
    private const float LargeArea = 2f, SmallArea = 0.25f;

    private const float NearGround = 1.2f, BesideOther = 1.5f, DoorWidth = 2.4f;

    /// <summary>Metres around the places where the enemy comes in.</summary>
    private const float StagingRadius = 11f, StagingHeight = 4f;

    private const float CoverReach = 1.6f;

    private static readonly List<Spot> Spots = new(MostSpots);
    private static readonly HashSet<(int X, int Y, int Z)> Cells = [];
    private static int _builtFor = int.MinValue;

    private sealed class Spot(Vector3 at, bool perch)
    {
        public readonly Vector3 At = at;
        public readonly bool Perch = perch;
        public readonly float Cover = CoverAt(at);
        public float UsedAt = -999f;
    }

    public static int Count => Spots.Count;

    /// <summary>All places of this map that somebody could overlook it from.</summary>
    internal static IEnumerable<Vector3> Places
    {
        get
        {
            Ensure();
            return Spots.Select(static spot => spot.At);
        }
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Ensure());

    /// <summary>Scenes that are no maps are looked at when the first marksman asks.</summary>
    internal static void Ensure()
    {
        if (_builtFor == Scenes.Active.Handle) return;
        _builtFor = Scenes.Active.Handle;
        Spots.Clear();
        Cells.Clear();
        ForgetSights();
        var regions = Scenes.FindAll<SpawnRegion>();
        var perches = SniperPerches.For(Scenes.Active.Name);
        for (var i = 0; i + 2 < perches.Length; i += 3)
            if (Navigation.Sample(new Vector3(perches[i], perches[i + 1], perches[i + 2]), NearGround, out var at)) Add(at, perch: true);
        foreach (var point in CoverPoint.All)
            if (Navigation.Sample(point.Transform.Position, NearGround, out var at) && !Spots.Exists(spot => Vector3.Distance(spot.At, at) < BesideOther) && Suits(at, regions)) Add(at, perch: false);
        var ground = Navigation.Triangles();
        AddOpenGround(ground, regions, LargeArea, float.MaxValue);
        AddOpenGround(ground, regions, SmallArea, LargeArea);
        Cells.Clear();
    }

    private static void AddOpenGround(NavigationTriangles ground, IReadOnlyList<SpawnRegion> regions, float least, float most)
    {
        for (var i = 0; i < ground.Count && Spots.Count < MostSpots; i++)
        {
            var area = ground.Area(i);
            if (area < least || area >= most) continue;
            var centre = ground.Center(i);
            if (Cells.Contains(Cell(centre)) || !Navigation.Sample(centre, 0.6f, out var at) || !HasRoom(at)) continue;
            Cells.Add(Cell(centre));
            if (Suits(at, regions)) Add(at, perch: false);
        }
    }

    private static void Add(Vector3 at, bool perch)
    {
        if (Spots.Count >= MostSpots) return;
        Spots.Add(new Spot(at, perch));
        Cells.Add(Cell(at));
    }

    private static (int, int, int) Cell(Vector3 at) => ((int)MathF.Floor(at.X / CellSide), (int)MathF.Floor(at.Y / CellHeight), (int)MathF.Floor(at.Z / CellSide));

    private static bool HasRoom(Vector3 at) => !Physics.CheckCapsule(at + Vector3.UnitY * 0.8f, at + Vector3.UnitY * 1.3f, 0.3f, Combatant.EnvMask);

    /// <summary>Neither in a doorway nor where the enemy comes in.</summary>
    private static bool Suits(Vector3 at, IReadOnlyList<SpawnRegion> regions)
    {
        if (MineSpots.SpawnSide(at) || MineSpots.Door(at) < DoorWidth) return false;
        foreach (var region in regions)
            foreach (var point in region.points)
                if (point.Exists() && Maths.FlatDistance(point.Position, at) < StagingRadius && Math.Abs(point.Position.Y - at.Y) < StagingHeight) return false;
        return true;
    }

    /// <summary>Something at one side or two is good; walls all around are a poor place to shoot from.</summary>
    private static float CoverAt(Vector3 at)
    {
        var walls = 0;
        for (var turn = 0f; turn < 360f; turn += 45f)
            if (Physics.Ray(at + Vector3.UnitY, Look.Yaw(turn).Forward(), CoverReach, Combatant.EnvMask, out _)) walls++;
        return walls switch { <= 5 => Math.Min(walls, 3) / 3f, 6 => 0.5f, _ => 0.1f };
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _builtFor = int.MinValue;
        Spots.Clear();
        ForgetSights();
    }
}

namespace Quellor.Engine;

/// <summary>The ground of a scene before any obstacle stands on it. Shared by all meshes over equal scenes: never change it.</summary>
/// <param name="Landmarks">Measured while the scene goes on loading.</param>
/// <param name="PlainLandmarks">The same for those who keep to <see cref="WalkableCells.Plain"/> ground.</param>
internal sealed record BakedGround(ulong Key, WalkableCells Cells, GroundDrop[] Drops, Task<Landmarks> Landmarks, Task<Landmarks> PlainLandmarks);

/// <summary>Turns the scene's standing colliders, volumes and drops into walkable cells, or finds that this was done before.</summary>
internal static class GroundBaker
{
    private const float DropSnap = 1f;
    private const int MostKept = 4;

    /// <summary>Latest last. Outlives runs: equal content gives equal ground.</summary>
    private static readonly List<BakedGround> Kept = [];

    /// <param name="known">Returned again if the scene still looks the same.</param>
    public static BakedGround Bake(Bounds? area, NavigationSettings settings, BakedGround? known)
    {
        using var geometry = StaticGeometry.OfScene(settings.Mask);
        var volumes = Scenes.FindAll<NavigationVolume>();
        var drops = Scenes.FindAll<NavigationDrop>();
        var bounds = area ?? geometry.Bounds;
        var key = Hash(geometry, bounds, settings, volumes, drops);
        if (known?.Key == key) return known;

        var baked = Kept.Find(ground => ground.Key == key);
        if (baked is not null) Kept.Remove(baked);
        else baked = Bake(geometry, bounds, settings, volumes, drops, key);
        Kept.Add(baked);
        if (Kept.Count > MostKept) Kept.RemoveAt(0);
        return baked;
    }

    private static BakedGround Bake(
        StaticGeometry geometry, Bounds bounds, NavigationSettings settings, List<NavigationVolume> volumes, List<NavigationDrop> drops, ulong key)
    {
        if (bounds.IsEmpty) bounds = new Bounds(Vector3.Zero, Vector3.Zero);
        var cells = new GroundSampler(geometry, settings, bounds).Run();
        foreach (var volume in volumes)
            foreach (var (_, floor) in new CoveredFloors(cells, volume.Footprint, 0f, settings.Step))
                if (cells.Areas[floor] != NavigationArea.Blocked) cells.Areas[floor] = volume.Area;

        var snapped = drops.Select(drop => Snap(cells, drop)).Where(drop => drop.FromFloor >= 0).ToArray();
        new Islands(cells, snapped).Remove(settings.SmallestIsland);
        var (plain, landmarks) = (cells.Plain(), Task.Run(() => new Landmarks(cells, snapped)));
        return new BakedGround(key, cells, snapped, landmarks, plain == cells ? landmarks : Task.Run(() => new Landmarks(plain, snapped)));
    }

    private static GroundDrop Snap(WalkableCells cells, NavigationDrop drop)
    {
        var found = GroundQueries.Nearest(cells, drop.Transform.Position, DropSnap, out var from);
        if (found & GroundQueries.Nearest(cells, drop.Transform.TransformPoint(drop.To), DropSnap, out var to))
            return new GroundDrop(from.Floor, to.Floor, from.Position, to.Position);
        Log.Warn($"[Navigation] The drop \"{drop.Object.Name}\" has no ground at its {(found ? "foot" : "top")}.");
        return new GroundDrop(-1, -1, default, default);
    }

    private static ulong Hash(
        StaticGeometry geometry, Bounds bounds, NavigationSettings settings, List<NavigationVolume> volumes, List<NavigationDrop> drops)
    {
        var hash = new ContentHash();
        geometry.AddTo(ref hash);
        hash.Add(bounds.Min);
        hash.Add(bounds.Max);
        hash.Add(settings.GetHashCode());
        foreach (var volume in volumes)
        {
            var footprint = volume.Footprint;
            hash.Add(footprint.Center);
            hash.Add(footprint.HalfSize);
            hash.Add(footprint.Yaw);
            hash.Add(volume.Area);
        }

        foreach (var drop in drops)
        {
            hash.Add(drop.Transform.Position);
            hash.Add(drop.Transform.TransformPoint(drop.To));
        }

        return hash.Value;
    }
}

using System.Text;

namespace Quellor;

/// <summary>What players call the places where enemies come in, and which of them is nearest.</summary>
public static class Landmarks
{
    private const int MostNames = 3;

    /// <summary>Seconds after which the places of a scene are looked up anew.</summary>
    private const float Keeps = 10f;

    private static SpawnRegion[] _regions = [];
    private static Scene _scene = Scene.None;
    private static float _until;

    private static SpawnRegion[] Regions
    {
        get
        {
            if (_scene == Scenes.Active && Clock.UnscaledTime < _until && Array.TrueForAll(_regions, static region => region.Exists())) return _regions;
            (_scene, _until) = (Scenes.Active, Clock.UnscaledTime + Keeps);
            return _regions = [.. Scenes.FindAll<SpawnRegion>()];
        }
    }

    /// <summary>Fills the list with up to three places, each once.</summary>
    /// <param name="directions">Zones with slashes between them, as a push is announced.</param>
    public static void FromDirections(string directions, List<string> names)
    {
        names.Clear();
        foreach (var zone in directions.Split('/'))
        {
            if (names.Count == MostNames) return;
            if (FromZone(zone) is { Length: > 0 } name && !names.Contains(name)) names.Add(name);
        }
    }

    /// <summary>The names as one says them: "Hall, Silo and Crane".</summary>
    public static string Join(List<string> names) => names.Count < 2 ? names.FirstOrDefault("") : $"{string.Join(", ", names.Take(names.Count - 1))} and {names[^1]}";

    /// <summary>The place nearest to a point, level; empty where the map has none.</summary>
    public static string Nearest(Vector3 point)
    {
        var nearest = Regions.MinBy(region => (region.GatePosition - point).Flat().LengthSquared());
        return nearest is null ? "" : nearest.landmark.Length > 0 ? nearest.landmark : FromZone(nearest.zone);
    }

    public static string FromZone(string zone)
    {
        var key = Key(zone);
        if (key.Length == 0) return "";
        foreach (var region in Regions)
            if (region.landmark.Length > 0 && Key(region.zone) == key) return region.landmark;
        return key[0] + key[1..].ToLowerInvariant();
    }

    /// <summary>Only its letters: "north-east 2" and "NorthEast" are one zone.</summary>
    private static string Key(string zone)
    {
        var letters = new StringBuilder(zone.Length);
        foreach (var letter in zone)
            if (char.IsLetter(letter)) letters.Append(char.ToUpperInvariant(letter));
        return letters.ToString();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_regions, _scene, _until) = ([], Scene.None, 0f);
}

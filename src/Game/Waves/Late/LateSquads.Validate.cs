using System.Globalization;

namespace Quellor;

// What has to hold of the plan of late specials and of the places chosen for them.
public static partial class LateSquads
{
    /// <summary>One line for each rule that is broken.</summary>
    public static List<string> Validate()
    {
        var faults = new List<string>();
        if (Enumerable.Range(1, FromWave - 1).Any(wave => MortarWave(wave) || HeliWave(wave) || GunCrewWave(wave)))
            faults.Add(string.Create(CultureInfo.InvariantCulture, $"a second-batch enemy before wave {FromWave}"));
        var scenes = new HashSet<string>();
        foreach (var map in LateMapData.Maps)
        {
            if (map.scene.Length == 0) faults.Add("a map row without a scene name");
            else if (!scenes.Add(map.scene)) faults.Add($"two rows for {map.scene}");
        }

        return faults;
    }
}

namespace Quellor;

/// <summary>A place at the edge of the map where enemies come in: a gate, and points behind it that nobody sees.</summary>
public sealed class SpawnRegion : Component
{
    /// <summary>Compass name, as announcements say it: "North", "SouthEast".</summary>
    public string zone = "North";

    /// <summary>What players call the place; empty for none.</summary>
    public string landmark = "";

    public Transform? gate;
    public Transform[] points = [];

    /// <summary>The first wave in which enemies come from here.</summary>
    public int openFromWave = 1;

    public float LastUsedTime { get; set; } = -999f;

    public Vector3 GatePosition => gate.Exists() ? gate.Position : Transform.Position;
}

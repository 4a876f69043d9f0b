namespace Quellor;

public enum ArmoryKind { Weapons, Equipment, Support }

/// <summary>A station that sells one kind of goods.</summary>
[Pending("Stations")]
public class Armory : Component
{
    public ArmoryKind kind;

    /// <summary>The wave after which it opens.</summary>
    public int opensAfterWave;
}

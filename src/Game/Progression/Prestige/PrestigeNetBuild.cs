namespace Quellor;

/// <summary>What others are told of a player's prestige.</summary>
/// <param name="low">With <paramref name="high"/>: see <see cref="PrestigeBuild.ToWire"/>.</param>
/// <param name="level">With <paramref name="milestones"/> it says how many points there can be.</param>
/// <param name="cards">See <see cref="ExclusiveRules.NoLevels"/>; never 0 once something was sent.</param>
public readonly record struct PrestigeNetBuild(ulong low, ulong high, byte level, byte milestones, ulong cards) : INetworkRecord<PrestigeNetBuild>
{
    public bool WasSent => cards != 0;

    /// <summary>The most points that its sender can have spent.</summary>
    public int Ceiling => level < PrestigeWebData.FirstPointLevel ? 0 : PrestigeWebData.LevelPoints(level) + Math.Min((int)milestones, PrestigeWebData.MilestoneWaves.Length);

    public void Write(NetWriter to)
    {
        to.ULong(low);
        to.ULong(high);
        to.Byte(level);
        to.Byte(milestones);
        to.ULong(cards);
    }

    public static PrestigeNetBuild Read(NetReader from) => new(from.ULong(), from.ULong(), from.Byte(), from.Byte(), from.ULong());
}

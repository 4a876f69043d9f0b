namespace Quellor;

/// <summary>A host on this network, as the menu shows him.</summary>
/// <param name="address">Where he was heard from.</param>
/// <param name="sameVersion">His game and this one understand each other.</param>
/// <param name="ageMs">Since he was last heard.</param>
public readonly record struct LanGame(
    uint sessionId, string address, ushort gamePort, int players, int maxPlayers, string callsign, string mapId, bool sameVersion, int ageMs)
{
    public bool Full => players >= maxPlayers;

    /// <summary>Some of what he says gets lost.</summary>
    public bool Weak => ageMs > LanListener.WeakMs;
}

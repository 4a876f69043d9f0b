namespace Quellor;

/// <summary>The perks a player has bought in this run.</summary>
[Pending("Perks")]
public sealed partial class PlayerPerks : Component;

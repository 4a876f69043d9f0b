namespace Quellor;

/// <summary>The perks that a player has bought in this run.</summary>
[Pending("Perks")]
public sealed partial class PlayerPerks : Component
{
    public bool Has(Perk perk) => false;

    /// <summary>Factor on spare rounds.</summary>
    public float ReserveScale => 1f;

    public float ReloadTimeScale => 1f;

    public float AdsTimeScale => 1f;

    public float HipSpreadScale => 1f;
}

namespace Quellor;

// What a player's support does is his doing, though he stands elsewhere.
public sealed partial class PlayerEquipment
{
    private const string CreditName = "SupportCredit";

    private SceneObject? _creditProxy;

    /// <summary>The attacker whom the host names when a player's support hurts somebody.</summary>
    public SceneObject CreditProxy => _creditProxy.Live() ?? (_creditProxy = new SceneObject(CreditName, Transform));

    /// <summary>It wasn't the player's own hand that struck.</summary>
    public static bool IsCreditProxy(SceneObject attacker) => attacker.Name == CreditName;
}

namespace Quellor;

// What a player's support does is his doing, though he stands elsewhere.
public sealed partial class PlayerEquipment
{
    private const string CreditName = "SupportCredit", SentryCreditName = "SentryCredit";

    private SceneObject? _creditProxy, _sentryProxy;

    /// <summary>The attacker whom the host names when a player's support hurts somebody.</summary>
    public SceneObject CreditProxy => _creditProxy.Live() ?? (_creditProxy = new SceneObject(CreditName, Transform));

    /// <summary>The same for his sentries, also when a drum that they have shot bursts.</summary>
    public SceneObject SentryProxy => _sentryProxy.Live() ?? (_sentryProxy = new SceneObject(SentryCreditName, Transform));

    /// <summary>It wasn't the player's own hand that struck.</summary>
    public static bool IsCreditProxy(SceneObject attacker) => attacker.Name is CreditName or SentryCreditName;

    public static bool IsSentryProxy(SceneObject attacker) => attacker.Name == SentryCreditName;
}

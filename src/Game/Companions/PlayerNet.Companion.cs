namespace Quellor;

// Whom this player brings along, and what he tells his squad.
public sealed partial class PlayerNet
{
    private const byte NotChosen = 255;

    private static readonly RemoteCall<PlayerNet, (byte command, Vector3 at, ulong focus)> Order =
        new(SendTo.Host, (player, order) => player.ServerOrder(order.command, order.at, order.focus));

    private readonly Replicated<byte> _companion = new(NotChosen, WrittenBy.Owner);

    /// <summary>Null until it is known. Whoever claims one above his rank gets the first.</summary>
    public CompanionKind? CompanionKind
    {
        get
        {
            if (_companion.Value == NotChosen || !_prestige.Value.WasSent) return null;
            var kind = CompanionRules.Sanitize(_companion.Value);
            return IsOwner || CompanionRules.IsUnlocked(CompanionDefs.Get(kind), _prestige.Value.level) ? kind : default(CompanionKind);
        }
    }

    /// <param name="focus">The enemy in the player's sights, or null.</param>
    public void SendCommand(CompanionCommand command, Vector3 at, Combatant? focus) =>
        Order.Send(this, ((byte)command, at, focus.Live()?.Object.GetInParents<NetworkObject>()?.ObjectId ?? 0));

    private void ServerOrder(byte command, Vector3 at, ulong focus)
    {
        if (!Enum.IsDefined((CompanionCommand)command) || !Maths.IsFinite(at) || !_combat.Exists()) return;
        CompanionCommandBus.Raise(_combat, (CompanionCommand)command, at, focus == 0 ? null : NetworkObject.Find(focus).Live()?.Object.Get<Combatant>());
    }

    private void TellCompanion()
    {
        if (IsOwner) _companion.Value = (byte)CompanionRoster.Selected;
        _companion.Changed += OnCompanionChosen;
        BringCompanion();
    }

    private void OnCompanionChosen(byte before, byte now) => BringCompanion();

    /// <summary>His choice and his rank come one after the other.</summary>
    private void BringCompanion()
    {
        if (IsServer && CompanionKind is not null && GameSession.I.Live() is { } session && _combat.Exists() && session.players.Contains(_combat)) session.ServerEnsureCompanions(_combat);
    }
}

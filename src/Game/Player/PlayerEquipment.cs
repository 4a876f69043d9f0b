namespace Quellor;

/// <summary>The gadgets a player carries.</summary>
[Pending("Player equipment")]
public sealed partial class PlayerEquipment : NetworkComponent
{
    public bool HasSelfRevive => false;

    public void ServerConsumeSelfRevive() { }
}

namespace Quellor;

/// <summary>A player's body as all peers know it.</summary>
[Pending("Networked player")]
public sealed partial class PlayerNet : NetworkComponent
{
    public void ServerAddKill(bool headshot) { }

    public void ServerAddDown() { }

    public void ServerAddRevive() { }

    public void ServerTeleport(Vector3 position, float yaw) => Transform.SetPose(position, Look.Yaw(yaw));
}

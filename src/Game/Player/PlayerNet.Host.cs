namespace Quellor;

// What the host does with a player's body.
public sealed partial class PlayerNet
{
    private static readonly RemoteCall<PlayerNet, (Vector3 position, Degrees yaw)> Moved = new(SendTo.Everyone, (player, to) => player.Arrive(to.position, to.yaw));

    /// <summary>Seconds after which a guest counts as there, whatever his game says.</summary>
    public const float LongestLoad = 30f;

    private float _spawnedAt = -99f;
    private float _lastServerMove = -99f;

    /// <summary>Seconds since the host put the player somewhere.</summary>
    public float SinceServerMove => Clock.Time - Math.Max(_lastServerMove, _spawnedAt);

    /// <summary>Until then the loading picture is before his eyes, and his keys count for nothing.</summary>
    public bool SeesMap => _seesMap.Value || Clock.Time - _spawnedAt > LongestLoad;

    public void ServerTeleport(Vector3 position, float yaw)
    {
        if (!IsServer || !Maths.IsFinite(position) || !float.IsFinite(yaw)) return;
        if (IsSpawned) Moved.Send(this, (position, yaw));
        else Arrive(position, yaw);
    }

    private void Arrive(Vector3 position, float yaw)
    {
        _lastServerMove = Clock.Time;
        if (IsOwner && _motor.Exists()) _motor.Teleport(position, yaw);
        else Transform.SetPose(position, Look.Yaw(yaw));
    }
}

namespace Quellor;

// A player who stands beside an enemy's grenade and looks at it may throw it back. The player's machine asks, the host decides.
public sealed partial class EnemyGrenade
{
    private const float ThrowBackReach = 2f, ThrowBackHeight = 2.2f, ThrowBackSpeed = 16f, ThrowBackLift = 3f;
    private const float AskAgainAfter = 0.6f, LeastFuse = 0.15f;
    private const float AimedWithin = 0.45f, AimedAngle = 28f;

    private float _askedAt = -99f;

    /// <summary>The local player may throw it back right now.</summary>
    public bool CanThrowBack(PlayerCombat? player)
    {
        if (Consumed || !IsEnemy || !player.Exists() || player.rig.Live() is not { } rig || Clock.Time - _askedAt < AskAgainAfter) return false;
        if (FuseLeft < LeastFuse || player.Disabled || player.DogPinned || player.health.Live() is { IsAlive: false }) return false;
        // Full hands take up nothing.
        if (player.Object.Get<PlayerEquipment>() is { IsCarryingSentry: true } or { IsHoldingThrow: true }) return false;
        var offset = Position - player.Transform.Position;
        if (Math.Abs(offset.Y) > ThrowBackHeight || offset.Flat().Length() > ThrowBackReach) return false;
        var way = Position - rig.AimOrigin;
        if (way.Length() < 0.05f) return true;
        var ahead = Vector3.Dot(way, rig.AimForward);
        if (ahead <= 0f || ((way - rig.AimForward * ahead).Length() > AimedWithin && Look.Angle(way, rig.AimForward) > AimedAngle)) return false;
        return Combatant.CanReach(rig.AimOrigin, Position + Vector3.UnitY * 0.08f);
    }

    public void RequestThrowBack(PlayerCombat? player)
    {
        if (!player.Exists() || player.rig.Live() is not { } rig) return;
        _askedAt = Clock.Time;
        player.OwnerSound(Sfx.WeaponSwap, 0.7f, 0.85f);
        // One looks at it to take it, and throws it away, not into the ground before one's feet.
        var way = rig.AimForward.Y >= 0f ? rig.AimForward : player.Transform.Forward;
        EnemyAI.RequestGrenadeThrowBack(GrenadeId, ClearOf(rig.AimOrigin, rig.AimOrigin + way * 0.45f + Vector3.UnitY * 0.1f), way * ThrowBackSpeed + Vector3.UnitY * ThrowBackLift);
    }

    /// <summary>The wanted point, or short of the wall that stands before it.</summary>
    internal static Vector3 ClearOf(Vector3 eye, Vector3 wanted)
    {
        var way = wanted - eye;
        var length = way.Length();
        return length > 0.01f && Physics.SphereCast(eye, 0.08f, way / length, length, Combatant.EnvMask, out var wall)
            ? eye + way / length * Math.Max(wall.Distance - 0.1f, 0f)
            : wanted;
    }
}

namespace Quellor;

// What it shouts.
public sealed partial class EnemyAI
{
    private static readonly RemoteCall<EnemyAI, EnemyVoice.Line> Shout = new(SendTo.Everyone, EnemyVoice.Play);

    /// <summary>A player who still stands is this near.</summary>
    public static bool HumanWithin(Vector3 point, float metres)
    {
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true } && Vector3.DistanceSquared(body.Transform.Position, point) < metres * metres) return true;
        return false;
    }

    /// <summary>Host: calls out, if it is a person and may speak now. Returns whether it did.</summary>
    public bool Bark(EnemyVoice.Line line)
    {
        if (!IsServer || !IsSpawned || IsDead || Body.Live() is not SoldierBody || !EnemyVoice.ServerAllow(line, Transform.Position)) return false;
        Shout.Send(this, line);
        return true;
    }
}

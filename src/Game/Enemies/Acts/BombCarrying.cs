namespace Quellor;

/// <summary>A dog with a charge on its back. Killed far away it is harmless; killed beside somebody it is a warning of three seconds.</summary>
public sealed class BombCarrying : EnemyAct
{
    public override void Died(DamageInfo hit)
    {
        if (Enemy.Variant == EnemyVariant.Bomb && !EnemyAI.MatchOver) BombCorpse.Light(Enemy, hit.attackerTeam == Team.Players ? hit.attacker : null);
    }
}

namespace Quellor;

/// <summary>Behind his shield hardly a bullet hurts him. A strong blast makes him lower it and stand still for a moment.</summary>
public sealed class ShieldBearer(EnemyAI enemy) : EnemySpecial(enemy)
{
    private const float StrongBlast = 12f, LoweredFor = 1.2f;

    private float _loweredUntil;

    public override bool Act(float delta)
    {
        if (!Enemy.ShieldDown) return false;
        Enemy.Halt();
        if (Clock.Time >= _loweredUntil) Enemy.LowerShield(false);
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (hit.kind != DamageKind.Explosion || hit.amount < StrongBlast) return;
        _loweredUntil = Clock.Time + LoweredFor;
        Enemy.LowerShield(true);
    }

    public override void Cancel() => Enemy.LowerShield(false);
}

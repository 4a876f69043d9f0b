namespace Quellor;

/// <summary>Behind his shield hardly a bullet hurts him, and a blast in front of it half as much. A strong one makes him lower it and stand still for a moment.</summary>
public sealed class ShieldBearer : EnemyAct
{
    private const float StrongBlast = 12f, LoweredFor = 1.2f;
    private const float BlastShare = 0.45f, InFront = 0.35f, AtHisFeet = 0.2f;

    private float _loweredUntil;

    public override bool ActAlone(float delta)
    {
        if (Enemy.ShieldDown && Clock.Time >= _loweredUntil) Lower(false);
        return false;
    }

    public override bool Act(float delta)
    {
        if (!Enemy.ShieldDown) return false;
        Enemy.Walk.Halt();
        return true;
    }

    public override float HitScale(in DamageInfo hit)
    {
        if (hit.kind != DamageKind.Explosion || Enemy.ShieldDown || Enemy.IsDead) return 1f;
        var way = (hit.origin - Transform.Position).Flat();
        return way.Length() >= AtHisFeet && Vector3.Dot(way.Direction(), Transform.Forward.Flat().Direction()) >= InFront ? BlastShare : 1f;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (hit.kind != DamageKind.Explosion || hit.amount < StrongBlast) return;
        _loweredUntil = Clock.Time + LoweredFor;
        Lower(true);
    }

    public override void Interrupted(Interruption why)
    {
        if (why != Interruption.Blinded) Lower(false);
    }

    private void Lower(bool lowered)
    {
        if (lowered) Enemy.CancelMelee();
        Enemy.Show(EnemySign.ShieldDown, lowered);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<ShieldBearer>(EnemyRole.Bastion);
}

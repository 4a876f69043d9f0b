namespace Quellor;

/// <summary>
/// Walks up behind his shield, strikes with it and pushes people away. Hardly a bullet hurts him from the front, and a blast half as much;
/// a strong one makes him lower it and stand still for a moment.
/// </summary>
public sealed class ShieldBearer : EnemyAct
{
    private const float StrongBlast = 12f, LoweredFor = 1.2f;
    private const float BlastShare = 0.45f, InFront = 0.35f, AtHisFeet = 0.2f;

    /// <summary>Metres to whoever he strikes, and by which he pushes him.</summary>
    private const float StandsAt = 1.9f, Shove = 1.6f;

    /// <summary>Metres to the target at which he goes straight for it.</summary>
    private const float GoesStraight = 12f;

    /// <summary>Metres to whoever hears that he comes, and seconds between two such shouts.</summary>
    private const float TellsWithin = 30f, TellsAtLeast = 12f, TellsAtMost = 18f;

    private float _loweredUntil, _nextTold;

    /// <summary>Whoever walks around him gets to his side: the shield is heavy.</summary>
    public override float TurnScale => 0.16f;

    private bool _shouted;

    public override void Begin(EnemyArchetype type) => _nextTold = Clock.Time + Dice.Rules.Range(1.5f, 4f);

    public override bool Steer(float distance)
    {
        Enemy.Doing = EnemyAI.State.Advance;
        Enemy.ReleaseCover();
        if (Enemy.ShieldDown || Enemy.MeleeWindingUp)
        {
            if (Enemy.MeleeWindingUp && !_shouted) _shouted = Enemy.Bark(EnemyVoice.Line.ShieldBash);
            Enemy.Walk.Halt();
            return true;
        }

        _shouted = false;
        if (Enemy.GoesAround(distance, GoesStraight)) return true;
        if (distance <= StandsAt && Enemy.SeesTarget)
        {
            Enemy.Walk.Halt();
            return true;
        }

        Enemy.Pursue(distance, mayRun: false);
        if (!Enemy.SeesTarget || distance >= TellsWithin || Clock.Time < _nextTold) return true;
        _nextTold = Clock.Time + Dice.Rules.Range(TellsAtLeast, TellsAtMost);
        Enemy.Bark(EnemyVoice.Line.ShieldPush, 0.7f);
        return true;
    }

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

    public override void Struck(Combatant victim)
    {
        var way = (victim.Transform.Position - Transform.Position).Flat();
        EnemyAI.Push(victim, (way.Length() > 0.1f ? way.Direction() : Transform.Forward) * Shove);
        NetFxRelay.PlayForAll(Sfx.ArmorHit, victim.ChestPoint, 1f, 0.55f);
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

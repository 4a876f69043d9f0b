namespace Quellor.Content;

/// <summary>
/// Reads what a boss is about to do: out of sight while he attacks, back as soon as he rests. Shield bearers are shot in the shins or get a grenade, and new
/// plates come from the armory, as anybody would do it.
/// </summary>
public sealed class BossHunter : CarefulPlayer
{
    private const float Shins = 0.3f, BetweenFrags = 25f, FragFrom = 8f, FragTo = 30f;

    private const float PlatesBelow = 40f, Plates = 250f;

    private float _nextFrag;

    protected override bool IsWarned
    {
        get
        {
            foreach (var boss in BossMove.All)
                if (boss is { Phase: not 0, IsDangerous: true } and not Warlord && !boss.Enemy.IsDead && boss.Enemy.Target.Live()?.Object == Object) return true;
            return false;
        }
    }

    protected override void Decide()
    {
        base.Decide();
        if (HasCredit && Hands.health!.Armor < PlatesBelow && !IsWarned && ShopFor(ArmoryKind.Equipment) is { } shop)
        {
            Post = shop;
            if ((shop - Transform.Position).Flat().Length() < 2f) Hands.health.AddArmor(Plates, Plates);
        }

        if (Clock.Time < _nextFrag || Target is not { } enemy || (!enemy.IsBoss && !HasShield(enemy))) return;
        if (Vector3.Distance(enemy.Transform.Position, Transform.Position) is < FragFrom or > FragTo) return;
        _nextFrag = Clock.Time + BetweenFrags;
        ThrowFrag();
    }

    protected override Vector3 PointOn(EnemyAI enemy, Vector3 eye)
    {
        if (enemy.BossMove is SiegeShield) return enemy.EyePoint;
        var shins = enemy.Transform.Position + Vector3.UnitY * Shins;
        return HasShield(enemy) && Combatant.CanSee(eye, shins) ? shins : base.PointOn(enemy, eye);
    }

    private static bool HasShield(EnemyAI enemy) => enemy.Object.Get<ShieldBearer>() is not null && !enemy.ShieldDown;
}

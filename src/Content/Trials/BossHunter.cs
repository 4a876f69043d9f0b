namespace Quellor.Content;

/// <summary>
/// Reads what a boss is about to do: out of sight while he attacks, back as soon as he rests. Shield bearers are shot in the shins or get a grenade, as
/// anybody would do it. Who sends others and stays away himself is looked for.
/// </summary>
public sealed class BossHunter : CarefulPlayer
{
    private const float BetweenFrags = 25f, FragFrom = 8f, FragTo = 30f;

    /// <summary>Metres at which a shotgun does little.</summary>
    private const float ShotgunReach = 13f;

    /// <summary>Metres that he keeps from a Warlord.</summary>
    private const float KeepsFrom = 12f;

    /// <summary>Metres around somebody who sends others in which his soldiers come first.</summary>
    private const float GuardedWithin = 20f;

    /// <summary>A boss who sends others counts as so much nearer than he is, and a drone that is about to strike.</summary>
    private const float MasterFirst = 0.35f, StrikesFirst = 0.5f;

    /// <summary>Soldiers come before the helicopter that has brought them.</summary>
    private const float AircraftLast = 1.5f;

    /// <summary>A step beside his cover everybody would see him.</summary>
    private const float RightBehind = 0.3f, SomewhereNear = 1.2f;

    /// <summary>Degrees by which he may look past whom he throws a grenade at. From behind a wall it would come back to him.</summary>
    private const float ThrowsWithin = 5f;

    private float _nextFrag;

    protected override bool IsWarned
    {
        get
        {
            foreach (var boss in BossMove.All)
                if (boss is { Phase: not 0, IsDangerous: true } and not (Warlord or DroneOperator or MortarCommander) && !boss.Enemy.IsDead && boss.Enemy.Target.Live()?.Object == Object) return true;
            return false;
        }
    }

    protected override void Decide()
    {
        base.Decide();
        StopsWithin = IsHiding ? RightBehind : SomewhereNear;
        // That his cover is good doesn't help whoever has stopped a foot beside it.
        if (IsHiding && Maths.FlatDistance(Post, Transform.Position) <= RightBehind && IsSeen(Transform.Position, 0.9f)) Post = Shelter() ?? Post;
        // Two shields and their master strike whoever walks up to them.
        if (!IsHiding && Target is not null && BossMove.All.Exists(boss => boss is Warlord && Maths.FlatDistance(Post, boss.Transform.Position) < KeepsFrom)) Post = Transform.Position;
        if (Shotgunner() is { } shotgunner) Post = AwayFrom(shotgunner);
        if (BossMove.All.Find(SendsOthers) is { } master && !IsGuarded(master.Enemy)) GoAfter(master.Enemy);
        // Nobody hits a runner with a grenade.
        if (Clock.Time < _nextFrag || Target is not { } enemy || (!enemy.IsBoss && !HasShield(enemy)) || enemy is { BossMove: SniperAce, Walk.Runs: true }) return;
        if (Vector3.Distance(enemy.Transform.Position, Transform.Position) is < FragFrom or > FragTo) return;
        if (IsHiding || Look.Angle(Hands.rig!.AimForward, enemy.Combatant!.ChestPoint - Hands.rig.AimOrigin) > ThrowsWithin) return;
        _nextFrag = Clock.Time + BetweenFrags;
        ThrowFrag();
    }

    /// <summary>No helicopter comes while a boss stands, so nobody has to wait for it in the open.</summary>
    protected override Vector3? WayOut() => BossMove.All.Exists(static boss => !boss.Enemy.IsDead) ? null : base.WayOut();

    private Vector3? Shotgunner()
    {
        foreach (var boss in BossMove.All)
            if (boss is ShotgunTwins { Enemy.IsDead: false } && Vector3.Distance(boss.Transform.Position, Transform.Position) < ShotgunReach) return boss.Transform.Position;
        return null;
    }

    private static bool IsGuarded(EnemyAI master) => EnemyAI.Alive.Exists(man => man is { IsDead: false, IsBoss: false, Flies: false } && man.Object.Get<MortarTeam>() is null
        && Vector3.Distance(man.Transform.Position, master.Transform.Position) < GuardedWithin);

    private void GoAfter(EnemyAI master)
    {
        if (!IsHiding && AboutToBlow() is null && DangerZone.At(Transform.Position) is null && !Combatant.CanSee(Hands.rig!.AimOrigin, master.Combatant!.ChestPoint)) Post = PlaceToMeet(master);
    }

    protected override float Nearness(EnemyAI enemy) => enemy.BossMove is { } boss && SendsOthers(boss) ? MasterFirst
        : enemy.Object.Get<DroneFlight>() is { Phase: DronePhase.Lock or DronePhase.Tell } ? StrikesFirst
        : enemy.BossMove is DoorGunChopper ? AircraftLast
        : base.Nearness(enemy);

    private static bool SendsOthers(BossMove boss) => boss is DroneOperator or MortarCommander && !boss.Enemy.IsDead;

    protected override Vector3 PointOn(EnemyAI enemy, Vector3 eye) => PastShield(enemy, eye) ?? base.PointOn(enemy, eye);
}

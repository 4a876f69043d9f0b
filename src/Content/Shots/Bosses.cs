/*
 * Films four boss fights one after another in the same yard. Each fight opens with Meet, which
 * clears the enemies and sets _boss and _who; Step, Both, Hurt and End then work on these two
 * fields. No fight may call them before its own Meet. Names are built from _who, the step and, for
 * close pictures, a suffix.
 */
namespace Quellor.Content;

/// <summary>Four bosses from far and near, then their attacks as the player meets them, their wounds and their ends.</summary>
public sealed partial class Bosses : YardFight
{
    /// <summary>
    /// The man whom waits, looks and wounds refer to. Meet sets it, and Trio sets it again when one
    /// of the three may have fallen.
    /// </summary>
    private EnemyAI _boss = null!;
    private string _who = "";

    public override string Name => "bosses";

    public override IEnumerable<string> Play()
    {
        Enter(50, seed: 11);
        // Or they would have somebody else before them.
        foreach (var companion in CompanionAI.All.ToArray()) companion.NetworkObject!.Despawn();
        foreach (var name in Captain()) yield return name;
        foreach (var name in Ace()) yield return name;
        foreach (var name in Trio()) yield return name;
        foreach (var name in Warlord()) yield return name;
    }

    private IEnumerable<string> Captain()
    {
        foreach (var name in Meet("captain", EnemyRole.MercenaryCaptain, 21f, (EnemyRole.Standard, -2f), (EnemyRole.Standard, 2f))) yield return name;
        foreach (var name in Step(1, 0.7f, "2-winds-up")) yield return name;
        foreach (var name in Step(2, 2f, "3-sweeps")) yield return name;
        foreach (var name in Step(3, 1.6f, "4-loads")) yield return name;
        // Lets him finish loading and return to phase 0 before End wounds him.
        Until(0);
        foreach (var name in End()) yield return name;
    }

    private IEnumerable<string> Ace()
    {
        foreach (var name in Meet("ace", EnemyRole.SniperAce, 28f)) yield return name;
        foreach (var name in Step(1, 0.9f, "2-aims")) yield return name;
        Hurt(0.1f);
        foreach (var name in Step(3, 0.4f, "3-smokes")) yield return name;
        Run(2f);
        yield return "ace-4-in-smoke";
        _boss.ReactFlash(1f);
        // By now one sees him again.
        Run(1.1f);
        foreach (var name in Both("5-staggers")) yield return name;
        Player.motor!.Teleport(_boss.Transform.Position + _boss.Transform.Forward * 7f, Look.YawOf(-_boss.Transform.Forward));
        // Waits on the condition itself, and so without the turn towards him that Until(byte)
        // adds.
        Until(() => _boss.BossMove!.Phase == 0);
        Run(1f);
        foreach (var name in Both("5-draws")) yield return name;
        foreach (var name in End()) yield return name;
    }

    private IEnumerable<string> Trio()
    {
        foreach (var name in Meet("trio", EnemyRole.GunTrio, 19f, (EnemyRole.GunTrio, -4f), (EnemyRole.GunTrio, 4f))) yield return name;
        // Comes after Meet, because all three gunners must have been spawned before they can form
        // a team.
        BossTeam.Form(_boss);
        foreach (var name in Step(1, 0.7f, "2-aims")) yield return name;
        foreach (var name in Step(2, 0.6f, "3-fires")) yield return name;
        Hurt(0.4f);
        // The one who was hit may be dead, so the part goes on with the first gunner still alive.
        // First throws if none is left.
        _boss = EnemyAI.Alive.First(static one => one.Archetype!.role == EnemyRole.GunTrio);
        Run(0.6f);
        yield return "trio-4-one-falls";
        Hurt(0.7f);
        _boss = EnemyAI.Alive.First(static one => one.Archetype!.role == EnemyRole.GunTrio);
        foreach (var name in Step(3, 0.6f, "5-rages")) yield return name;
        foreach (var name in End()) yield return name;
    }

    private IEnumerable<string> Warlord()
    {
        foreach (var name in Meet("warlord", EnemyRole.Warlord, 21f, (EnemyRole.Bastion, -1.5f), (EnemyRole.Bastion, 1.5f))) yield return name;
        foreach (var name in Step(1, 0.8f, "2-calls")) yield return name;
        foreach (var name in Step(2, 1f, "3-rallies")) yield return name;
        Run(1.5f);
        yield return "warlord-4-flare";
        foreach (var name in End()) yield return name;
    }

    /// <param name="men">Who comes with him, and how many metres beside him.</param>
    private IEnumerable<string> Meet(string who, EnemyRole role, float ahead, params (EnemyRole Role, float Aside)[] men)
    {
        // Clears away the fight before. The loop goes over a copy, so despawning may change the
        // list of the living.
        foreach (var enemy in EnemyAI.Alive.ToArray()) EnemyPool.Despawn(enemy);
        Run(0.1f);
        Player.motor!.Teleport(Stand, StandYaw);
        _who = who;
        _boss = Bring(role, ahead, 0f);
        // The men stand 1 m nearer to the player than their boss: the captain at 21 m has his two
        // at 20 m, 2 m to either side.
        foreach (var (kind, aside) in men) Bring(kind, ahead - 1f, aside).ServerSetBossMaster(_boss);
        Run(0.8f);
        LookAt(_boss.Combatant!.ChestPoint);
        foreach (var name in Both("1-arrives")) yield return name;
    }

    /// <summary>
    /// Spawns an enemy on the line the player looks along, turned round to face him, with the
    /// scaling of wave 50. A Bastion comes as a guard, other roles without a variant.
    /// </summary>
    private static EnemyAI Bring(EnemyRole role, float ahead, float aside)
    {
        var way = Look.Yaw(StandYaw);
        var at = Stand + way.Forward() * ahead + Vector3.Transform(Vector3.UnitX, way) * aside;
        return EnemyPool.Spawn(GameAssets.I!.Enemy(role), at, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, role), role == EnemyRole.Bastion ? EnemyVariant.Guard : EnemyVariant.None)!;
    }

    /// <summary>
    /// Not an iterator itself: waiting, running and aiming happen at the call, and only the
    /// pictures from Both are made as the caller goes through them. For the captain, Step(1, 0.7f,
    /// "2-winds-up") gives "captain-2-winds-up", then "captain-2-winds-up-near".
    /// </summary>
    private IEnumerable<string> Step(byte phase, float into, string name)
    {
        Until(phase);
        Run(into);
        LookAt(_boss.Combatant!.ChestPoint);
        return Both(name);
    }

    private IEnumerable<string> Both(string name)
    {
        Run(0.02f);
        yield return $"{_who}-{name}";
        foreach (var _ in Near(_boss)) yield return $"{_who}-{name}-near";
    }

    /// <summary>
    /// Wounds, kills and shows the body. The short runs let him react before the first picture and
    /// fall before the second.
    /// </summary>
    private IEnumerable<string> End()
    {
        Hurt(0.6f);
        Run(0.15f);
        foreach (var name in Both("6-wounded")) yield return name;
        _boss.Health!.Kill(new DamageInfo { kind = DamageKind.Bullet, origin = Player.Transform.Position, point = _boss.EyePoint, attacker = Player.Object, attackerTeam = Team.Players });
        Run(0.7f);
        foreach (var name in Both("7-falls")) yield return name;
        Run(2f);
        yield return $"{_who}-8-lies";
    }

    /// <summary>
    /// Takes a share of the health he has now, not of his full health. Applied in full, 0.1 and
    /// then 0.6 bring 1000 down to 900 and then to 360.
    /// </summary>
    private void Hurt(float share) => _boss.Health!.ApplyDamage(new DamageInfo
    {
        amount = _boss.Health.Current * share, kind = DamageKind.Bullet, origin = Player.Transform.Position, point = _boss.EyePoint, attacker = Player.Object, attackerTeam = Team.Players,
    });

    /// <summary>
    /// Aims again after the wait, since he may have walked meanwhile.
    /// </summary>
    private void Until(byte phase)
    {
        Until(() => _boss.BossMove!.Phase == phase);
        LookAt(_boss.Combatant!.ChestPoint);
    }
}

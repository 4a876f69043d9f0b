namespace Quellor;

/// <summary>What everybody sees of a helicopter's intentions.</summary>
[Flags]
public enum KiteSign : byte { None = 0, Winding = 1, Firing = 2, Leaving = 4 }

/// <summary>Where a helicopter wants to be next, and how.</summary>
/// <param name="Speed">At most, in metres a second.</param>
/// <param name="Face">The way in which its nose should point.</param>
/// <param name="Turn">Factor on how fast it turns.</param>
internal readonly record struct Course(Vector3 Goal, float Speed, Vector3 Face, float Turn = 1f);

/// <summary>
/// The mind of a helicopter, on the host. It comes in from beyond the map, circles above the squad, breaks off to attack and goes on at
/// another point of its circle; when the match is over it flies away. How it attacks is up to its <see cref="KiteArms"/>.
/// It moves after players have fired: they have aimed at the last picture, and in long frames the men in its doors would be gone from there.
/// </summary>
[Order(update: 15)]
public sealed partial class KiteFlight : EnemyAct
{
    private const float ThinkEvery = 0.2f, FirstAttackAfter = 5f, NoChance = 1f;
    private const float EnteredWithin = 10f, ThereWithin = 9f, LeavesFaster = 1.1f, LeavesAt = 36f, LeavesFor = 4f;

    /// <summary>What a bullet and a blast are worth against its armour.</summary>
    private const float BulletWorth = 0.5f, BlastWorth = 1.5f;

    private readonly Replicated<KiteSign> _signs = new();
    private readonly Replicated<Vector3> _aim = new();

    private KiteArms? _arms;
    private Phase _phase;
    private float _thinkIn;
    private float _nextAttack;
    private Vector3 _exit;
    private bool _storms;
    private float _foughtAt, _arrivedAt, _leftAt, _hitByPlayerAt;

    private enum Phase : byte { Enter, Circle, Attack, Reposition, Withdraw }

    /// <summary>It is about to attack.</summary>
    public bool IsWinding => (_signs.Value & KiteSign.Winding) != 0;

    public bool IsFiring => (_signs.Value & KiteSign.Firing) != 0;

    public bool IsLeaving => (_signs.Value & KiteSign.Leaving) != 0;

    /// <summary>Host: seconds for which it has been here without a fight.</summary>
    internal float IdleFor => _phase is Phase.Enter or Phase.Withdraw ? 0f : Clock.Time - Math.Max(_foughtAt, Enemy.Health!.LastDamageTime);

    /// <summary>Host: seconds since it reached its circle.</summary>
    internal float HereFor => _phase == Phase.Enter ? 0f : Clock.Time - _arrivedAt;

    /// <summary>Host: seconds since a player himself hit it.</summary>
    internal float SparedFor => Clock.Time - _hitByPlayerAt;

    /// <summary>Host: how often it has had soldiers sent to those whom it can't get at, and when it did so last.</summary>
    internal (int Times, float At) Calls { get; set; }

    /// <summary>What its gun points at.</summary>
    public Vector3 AimPoint => _aim.Value;

    /// <summary>The enemy that it moves.</summary>
    internal EnemyAI Craft => Enemy;

    internal EnemyArchetype Type => Enemy.Archetype!;

    internal Combatant? Target { get; private set; }

    internal bool SeesTarget { get; private set; }

    internal Vector3 Muzzle => Enemy.Body.Live()?.MuzzlePosition ?? Transform.Position;

    public override void Begin(EnemyArchetype type)
    {
        _arms = Enemy.Variant switch
        {
            _ when Object.Get<HeliMove>() is { } boss => boss.Arm(this),
            EnemyVariant.RocketKite => new RocketPods(this),
            EnemyVariant.Militia => new DoorGunners(this),
            _ => new GunTurret(this),
        };
        (_phase, _thinkIn, _nextAttack, _storms, _hitByPlayerAt) = (Phase.Enter, 0f, float.MaxValue, false, float.MinValue);
        Calls = default;
        BeginFlight(type);
        TellSoldiers();
    }

    /// <summary>The first soldier who may speak tells the others that help has come.</summary>
    private static void TellSoldiers()
    {
        foreach (var soldier in EnemyAI.Alive)
            if (soldier.Bark(EnemyVoice.Line.AirSupport)) return;
    }

    /// <summary>Soldiers' thoughts are not for it.</summary>
    public override bool Holds(float delta) => true;

    public override float HitScale(in DamageInfo hit) => hit.kind switch { DamageKind.Explosion => BlastWorth, DamageKind.Bullet => BulletWorth, _ => 1f };

    public override void Damaged(DamageInfo hit)
    {
        if (BossTopLive.IsFromPlayer(hit)) _hitByPlayerAt = Clock.Time;
    }

    public override void Died(DamageInfo hit)
    {
        Show(KiteSign.Winding | KiteSign.Firing | KiteSign.Leaving, false);
        KiteFall.Begin(Enemy.ObjectId, Transform.Position, CrashPoint(), _yaw, Dice.Rules.Chance(0.5f) ? 1f : -1f);
    }

    public override void Interrupted(Interruption why)
    {
        if (why is Interruption.Died or Interruption.Removed or Interruption.MatchOver) _arms?.End();
    }

    /// <summary>Host: nobody comes out to it, so it flies away for good.</summary>
    internal void GiveUp()
    {
        if (_phase != Phase.Withdraw) Withdraw();
    }

    /// <summary>Host: it makes an end of it, and from now on stays where it sees somebody, and he it.</summary>
    internal void Storm() => _storms = true;

    internal void Show(KiteSign sign, bool on) => _signs.Value = on ? _signs.Value | sign : _signs.Value & ~sign;

    internal void Aim(Vector3 at)
    {
        if (Vector3.DistanceSquared(at, _aim.Value) > 0.01f) _aim.Value = at;
    }

    /// <summary>The attack is over, or came to nothing: on to another point of the circle.</summary>
    /// <param name="pause">Seconds until the next one.</param>
    internal void EndAttack(float pause)
    {
        Show(KiteSign.Winding | KiteSign.Firing, false);
        _nextAttack = Clock.Time + pause;
        NewSlot();
    }

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        if (!IsSpawned || !IsServer || delta <= 0f || _arms is null || Enemy.IsDead) return;
        if (EnemyAI.MatchOver && _phase != Phase.Withdraw) Withdraw();
        _thinkIn -= delta;
        if (_thinkIn <= 0f)
        {
            _thinkIn = ThinkEvery;
            Think();
            if (_phase == Phase.Enter) _arrivedAt = Clock.Time;
            if (_phase is Phase.Enter or Phase.Attack || _arms.IsFighting) _foughtAt = Clock.Time;
        }

        if (_phase == Phase.Withdraw && IsGone())
        {
            EnemyPool.Despawn(Enemy);
            return;
        }

        Fly(_phase switch
        {
            Phase.Enter => Enter(),
            Phase.Circle => Circle(delta),
            Phase.Attack => _arms.Attack(delta) ?? Wait(),
            Phase.Withdraw => new Course(_exit, Type.runSpeed * LeavesFaster, _velocity),
            _ => Reposition(),
        }, delta);
        _arms.Step(delta, mayAct: !EnemyAI.MatchOver && _phase is Phase.Circle or Phase.Attack or Phase.Reposition);
    }

    private Course Enter()
    {
        var (at, angle) = (Transform.Position, AngleOf(Transform.Position));
        var goal = OnCircle(angle);
        if (Maths.FlatDistance(goal, at) < EnteredWithin)
        {
            (_angle, _phase, _nextAttack) = (angle, Phase.Circle, Clock.Time + FirstAttackAfter);
            _arms!.Arrived();
        }

        return new Course(goal, Type.runSpeed, _velocity);
    }

    private Course Circle(float delta)
    {
        if (_arms!.WantsNewSlot) NewSlot();
        else if (_arms.IsDue(_nextAttack - Clock.Time) && (SeesTarget || !_arms.MustSee) && (Target.Live() ?? Hidden()) is { IsTargetable: true } target)
        {
            if (_arms.Begin(target)) _phase = Phase.Attack;
            else _nextAttack = Clock.Time + NoChance;
        }

        return Around(delta, _arms);
    }

    private Course Reposition()
    {
        var goal = OnCircle(_angle);
        if (Maths.FlatDistance(goal, Transform.Position) < ThereWithin) _phase = Phase.Circle;
        return new Course(goal, Type.runSpeed, _velocity);
    }

    /// <summary>Its attack has just ended.</summary>
    private Course Wait() => new(Transform.Position, 1f, _velocity);

    private void NewSlot()
    {
        if (_phase == Phase.Withdraw) return;
        _phase = Phase.Reposition;
        ChooseSlot(_arms!);
        _arms!.SlotChosen();
    }

    private void Withdraw()
    {
        _arms!.End();
        Show(KiteSign.Winding | KiteSign.Firing, false);
        Show(KiteSign.Leaving, true);
        (_phase, Target, _leftAt) = (Phase.Withdraw, null, Clock.Time);
        var way = (Transform.Position - PlayArea.Centre).Flat();
        way = way.LengthSquared() < 1f ? Transform.Forward.Flat() : way;
        _exit = (PlayArea.Centre + way.Direction() * PlayArea.ExitRadius) with { Y = PlayArea.GroundY + LeavesAt };
    }

    /// <summary>What one sees of it flies on, but no wave waits for it.</summary>
    private bool IsGone() => Clock.Time - _leftAt >= LeavesFor || Maths.FlatDistance(Transform.Position, PlayArea.Centre) > PlayArea.ExitRadius - 3f || Vector3.Distance(Transform.Position, _exit) < 6f;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.Define<KiteGunship>(EnemyRole.Kite, static enemy => enemy.Add<KiteFlight>());
}

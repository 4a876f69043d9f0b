namespace Quellor;

/// <summary>
/// He walks up and sweeps fire across everybody before him. First his nozzle spits at the sky, and the ground shows where the flames will go.
/// From afar he lifts a burning bottle: hit him hard enough then, and it breaks at his own feet. His armour is thick in front only.
/// </summary>
public sealed partial class FlameJuggernaut : BossMove
{
    private const byte Spits = 1, Sweeps = 2, Lifts = 3, Burns = 4;

    private const float SpitTime = 0.8f, SweepTime = 1.6f, LiftTime = 0.8f, BurnTime = 4f, LowersFor = 0.25f;
    private const float FirstSweep = 3f, FirstBottle = 6f, SweepPause = 2f, BottlePause = 5.2f, SpoiltBottle = 3f, DroppedBottle = 6f;

    /// <summary>Metres to somebody whom he sweeps, and how much higher or lower that one may stand.</summary>
    private const float SweepsWithin = 7.5f, SweepHeight = 2f;

    /// <summary>Metres to somebody at whom he throws; nearer only while he doesn't see him.</summary>
    private const float ThrowsFrom = 9f, ThrowsTo = 22f;

    /// <summary>Seconds for which he remembers where somebody was.</summary>
    private const float KnowsToSweep = 1f, KnowsToThrow = 4f;

    private const float StandsAt = 1.6f;

    /// <summary>What of his strength makes him drop the bottle, at most so much damage; and how much of his health that costs him.</summary>
    private const float DropShare = 0.02f, DropAtMost = 50f, BurnShare = 0.06f;

    private const float SelfTick = 0.25f;
    private const float FrontShare = 0.6f, FrontBlastShare = 0.8f, InFront = 0.5f;

    private static readonly Posture NozzleAloft = new() { GunUp = 74f, GunMoved = new Vector3(0.04f, 0.34f, 0.08f), Bend = -10f };
    private static readonly Posture Leaning = new() { Bend = 10f };
    private static readonly Posture BottleAloft = new() { LeftHand = new Vector3(-0.34f, 1.2f, 0.02f), InLeftHand = "BossBottle", Bend = -10f, Turn = -12f };
    private static readonly Posture Alight = new() { LeftHand = new Vector3(-0.12f, 0.62f, 0.34f), Bend = 26f, Turn = 14f };

    private float _nextSweep, _nextBottle;
    private Vector3 _aim;
    private SceneObject? _burntBy;
    private float _nextSelfTick;

    private bool LowersNozzle => Phase == Spits && PhaseTime >= SpitTime - LowersFor;

    public override string StateWord => Phase == Burns ? "ON FIRE" : "";

    public override bool IsDangerous => Phase is Spits or Sweeps or Lifts;

    /// <summary>While he aims he only turns to where he last saw somebody.</summary>
    public override float TurnScale => Phase is Spits or Lifts ? 0f : 1f;

    /// <summary>He has no gun to strike with.</summary>
    public override bool HoldsMelee => true;

    public override (int State, float Seconds) Ending => (BodyStates.BossOverturns, 1.7f);

    /// <summary>He opens his arms, as if nothing could hurt him.</summary>
    protected override Posture Greeting => new() { Bend = -16f, GunUp = -18f, GunMoved = new Vector3(0.26f, 0.02f, -0.04f), LeftHand = new Vector3(-0.66f, 0.62f, 0.06f) };

    public override Posture Posture => Phase switch
    {
        Spits => LowersNozzle ? Leaning : NozzleAloft,
        Sweeps => Leaning,
        Lifts => BottleAloft,
        Burns => Alight,
        _ => base.Posture,
    };

    public static bool WantsToThrow(float distance, bool sees) => distance <= ThrowsTo && (distance >= ThrowsFrom || !sees);

    public override void Begin(EnemyArchetype type)
    {
        (_nextSweep, _nextBottle) = (Clock.Time + FirstSweep, Clock.Time + FirstBottle);
        Phase = 0;
    }

    public override bool Steer(float distance)
    {
        Enemy.ReleaseCover();
        Enemy.Doing = Phase == 0 ? EnemyAI.State.Advance : EnemyAI.State.Engage;
        // His flames end at a pane, or a net of wire: he has to get round it.
        var isOpen = !Enemy.SeenThrough.Exists();
        if (Phase != 0 || (isOpen && BeginsToSweep()) || BeginsToThrow() || (isOpen && distance <= StandsAt && Enemy.SeesTarget)) Enemy.Walk.Halt();
        else if (!KeepsOff()) Enemy.Pursue(distance, mayRun: false);
        return true;
    }

    /// <summary>Nobody has to be there for him to burn.</summary>
    public override bool ActAlone(float delta)
    {
        if (base.ActAlone(delta)) return true;
        if (Phase != Burns) return false;
        Enemy.Walk.Halt();
        if (Clock.Time >= _nextSelfTick)
        {
            _nextSelfTick += SelfTick;
            BurnHimself();
        }

        if (PhaseTime >= BurnTime) Phase = 0;
        return true;
    }

    public override bool Act(float delta)
    {
        if (Phase != 0) Enemy.Walk.Halt();
        if (Phase is Spits or Lifts)
        {
            if (Enemy.SeesTarget) _aim = Enemy.Target!.Transform.Position;
            Enemy.ShowAim(_aim);
            var way = _aim - Transform.Position;
            // As his nozzle comes down he turns to the side on which his sweep begins.
            Enemy.Walk.TurnTo(LowersNozzle ? Vector3.Transform(way, Look.Yaw(SweepAngle(0f, _side))) : way, Enemy.Archetype!.turnRate * delta);
        }

        if (Phase == Spits && PhaseTime >= SpitTime) BeginSweep();
        else if (Phase == Sweeps) Sweep(delta);
        else if (Phase == Lifts && PhaseTime >= LiftTime) Throw();

        // What he holds is no gun.
        return true;
    }

    public override float HitScale(in DamageInfo hit)
    {
        var from = (hit.origin - Transform.Position).Flat();
        if (from.Length() < 0.1f || Vector3.Dot(from.Direction(), Transform.Forward.Flat().Direction()) < InFront) return 1f;
        return hit.kind == DamageKind.Explosion ? FrontBlastShare : FrontShare;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (Phase == Lifts && IsSpoiltBy(hit, DropShare, DropAtMost)) Drop(hit.attacker);
    }

    public override void Interrupted(Interruption why)
    {
        if (Phase == Lifts && why == Interruption.Blinded) Drop(null);
        else if (Phase == Lifts) (Phase, _nextBottle) = (0, Clock.Time + SpoiltBottle);
        else if (Phase is Spits or Sweeps) (Phase, _nextSweep) = (0, Clock.Time + SweepPause);
        else if (Phase == Burns && why >= Interruption.MatchOver) Phase = 0;
    }

    private bool BeginsToSweep()
    {
        if (Clock.Time < _nextSweep || KnownAim(KnowsToSweep) is not { } aim) return false;
        var way = aim - Transform.Position;
        if (way.Flat().Length() > SweepsWithin || Math.Abs(way.Y - Enemy.Target!.chestHeight) >= SweepHeight) return false;
        (Phase, _aim, _side) = (Spits, aim, Dice.Rules.Chance(0.5f) ? 1f : -1f);
        Enemy.CancelMelee();
        return true;
    }

    private bool BeginsToThrow()
    {
        if (Clock.Time < _nextBottle || KnownAim(KnowsToThrow) is not { } aim) return false;
        if (!WantsToThrow(Maths.FlatDistance(aim, Transform.Position), Enemy.SeesTarget)) return false;
        _aim = aim - Vector3.UnitY * Enemy.Target!.chestHeight;
        Phase = Lifts;
        Enemy.CancelMelee();
        return true;
    }

    private void Throw()
    {
        (Phase, _nextBottle) = (0, Clock.Time + Rest(BottlePause));
        var hand = EnemyGrenade.ClearOf(Enemy.EyePoint, FistPoint);
        EnemyAI.PlanThrow(hand, _aim, out var velocity);
        BossMolotov.Throw(hand, velocity, Object, _aim);
    }

    private void Drop(SceneObject? by)
    {
        (Phase, _nextBottle, _nextSelfTick, _burntBy) = (Burns, Clock.Time + DroppedBottle, Clock.Time + SelfTick, by);
        BossMolotov.Drop(Transform.Position + Vector3.UnitY * 0.5f, Object);
    }

    /// <summary>It counts for whoever made him drop the bottle.</summary>
    private void BurnHimself()
    {
        var (health, by) = (Enemy.Health!, _burntBy.Live());
        health.ApplyDamage(new DamageInfo
        {
            amount = health.max * BurnShare * SelfTick / BurnTime, point = Transform.Position + Vector3.UnitY, direction = -Vector3.UnitY, attacker = by, origin = Transform.Position,
            attackerTeam = Team.Players, kind = DamageKind.Explosion,
        });
        if (health.IsDead) PlayerEquipment.CreditExplosiveKills(by, 1);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<FlameJuggernaut>(EnemyRole.FlameJuggernaut);
}

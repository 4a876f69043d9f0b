namespace Quellor;

/// <summary>
/// What makes a boss: his attacks, one after the other, each in steps that everybody can read. The host decides and names the step he is in;
/// every peer lights, sounds and draws it from that, so all see the same. Numbers a boss shares beyond it are values of his own class.
/// </summary>
[Order(late: 20)]
public abstract partial class BossMove : EnemyAct
{
    /// <summary>Metres: somebody who stands in him is before him, whatever way he looks.</summary>
    protected const float AtHisFeet = 0.2f;

    /// <summary>Seconds after which he tires, and how many times as much he takes of each hit from then on: nobody has to fight him for ever.</summary>
    private const float TiresAfter = 150f, WhenTired = 3f;

    private readonly Replicated<byte> _phase = new();
    private float _cameAt, _foundAt;
    private bool _rages;

    /// <summary>Every boss on the field, on every peer.</summary>
    public static List<BossMove> All { get; } = [];

    /// <summary>The step he is in; 0 while he fights like any soldier. Each boss names his own.</summary>
    public byte Phase
    {
        get => _phase.Value;
        protected set
        {
            _hurt = 0f;
            // Whoever enters the same step again begins it anew.
            PhaseBegan = Clock.Time;
            _phase.Value = value;
        }
    }

    /// <summary>Seconds since it began, as this peer saw it.</summary>
    public float PhaseTime => Clock.Time - PhaseBegan;

    /// <summary>Nothing hurts him now.</summary>
    public virtual bool IsInvincible => false;

    /// <summary>Nobody has been told of him yet.</summary>
    public virtual bool ComesUnseen => false;

    /// <summary>What he does, in a word beside his name, and whether the players had better run from it.</summary>
    public virtual string StateWord => "";
    public virtual bool IsDangerous => true;

    /// <summary>How he holds himself now. Asked on every peer, each frame.</summary>
    public virtual Posture Posture => IsArriving ? Greeting : default;

    /// <summary>The movement in which he dies, unless a blast throws him. Left out, he goes to his knees and topples.</summary>
    public virtual (int State, float Seconds) Ending => default;

    public override bool IsBusy => Phase != 0 || IsArriving;

    protected float PhaseBegan { get; private set; }

    /// <summary>Host: he has been here for so long that the fight has to come to an end.</summary>
    protected bool IsTired { get; private set; }

    /// <summary>His muzzle, wherever the body holds it.</summary>
    protected Vector3 GunPoint => Enemy.Body.Live()?.MuzzlePosition ?? Transform.Position + Vector3.UnitY * 1.3f;

    /// <summary>His left hand, wherever a posture has put it.</summary>
    protected Vector3 FistPoint => (Enemy.Body.Live() as SoldierBody)?.LeftFist ?? Enemy.EyePoint;

    /// <summary>How many others come under the same name and still stand.</summary>
    public int BrothersStanding => All.Count(other => other != this && other.Enemy is { IsDead: false, Archetype: { } type } && BossDefs.For(type.role)?.id == BossDefs.For(Enemy.Archetype!.role)?.id);

    /// <summary>Seconds since he came.</summary>
    public float Age => Clock.Time - _cameAt;

    public override bool ThinkAlone()
    {
        GrowOld();
        return false;
    }

    /// <summary>Whoever lives too long for the players' taste tires and grows wild, and stays so.</summary>
    protected void GrowOld()
    {
        if (!IsTired && Age > TiresAfter) FeelHits(IsTired = true);
        if (_rages || !MapDifficulty.BossRaging(Age)) return;
        _rages = true;
        Enrage();
    }

    public override void Damaged(DamageInfo hit)
    {
        // His squad may keep him busy for minutes, while the player whom he was sent after waits.
        if (BossTopLive.IsFromPlayer(hit)) _foundAt = Clock.Time;
    }

    public override float Prefers(Combatant body) => body.isHuman ? BossTop.HunterMetres * BossTopLive.Pressure : 0f;

    protected virtual void Enrage() => Enemy.Enrage();

    /// <summary>Every peer: he has entered another step. Guests may miss those that last no longer than a tick.</summary>
    protected virtual void ShowPhase(byte before, byte now) { }

    /// <summary>Every peer, each frame after the bodies have moved, dead or alive.</summary>
    protected virtual void ShowFrame(float delta) { }

    /// <summary>Every peer: he falls.</summary>
    protected virtual void ShowDeath() => Shout(Cry.Death);

    /// <summary>Every peer: he leaves the field. Whatever he has made beyond his own object goes with him.</summary>
    protected virtual void ShowNothing() { }

    /// <summary>Host, at his death: one of his men lives on without him.</summary>
    protected internal virtual void Orphans(EnemyAI escort) { }

    /// <summary>Seconds between attacks: fewer on later maps, when he rages, and against squads that are too strong.</summary>
    protected float Rest(float seconds) => seconds * MapDifficulty.BossRest(Age) * BossTop.RestScale(Age, Enemy.Health!.Fraction < 0.5f, BossTopLive.Pressure);

    /// <summary>The target's chest, or where that was if he has lost sight of it this many seconds ago.</summary>
    protected Vector3? KnownAim(float within) => Enemy.Target.Live() is not { } target ? null
        : Enemy.SeesTarget ? target.ChestPoint
        : Enemy.RecentlySeen(within) + Vector3.UnitY * target.chestHeight;

    /// <summary>Where a shot at the target goes: to the head, if that is all he sees of it.</summary>
    protected Vector3? KnownShot(float within) => (Enemy is { SeesTarget: true, Target: not null } ? Enemy.ShownPoint() : null) ?? KnownAim(within);

    /// <summary>Towards the target, whatever cover there is.</summary>
    protected void ComeOn(float distance, bool mayRun)
    {
        Enemy.ReleaseCover();
        Enemy.Doing = EnemyAI.State.Advance;
        Enemy.Pursue(distance, mayRun);
    }

    /// <summary>He was sent after somebody, and no player has found him yet. Whoever is found fights in his own way again.</summary>
    /// <param name="unhurtFor">Seconds without a player's hit after which nobody seems to find him: enough to get to a place that suits him.</param>
    protected bool IsSentOut(float unhurtFor = 20f) => Enemy.StallHunting && Clock.Time - _foundAt > unhurtFor;

    /// <summary>In this frame the clock of a step has passed one of its moments.</summary>
    protected static bool Passes(float time, float moment)
    {
        // The length of the frame isn't what the rounded clock has gone by: a moment on the beat of frames would be missed, or come twice.
        var gone = Clock.Time - (float)(Clock.PreciseTime - Clock.Delta);
        return time >= moment && time - gone < moment;
    }

    /// <param name="halfArc">Degrees to either side of where he looks.</param>
    protected bool IsBefore(Vector3 point, float halfArc)
    {
        var way = (point - Transform.Position).Flat();
        return way.Length() <= AtHisFeet || Look.Angle(Transform.Forward.Flat(), way) <= halfArc;
    }

    /// <summary>Half as fast again as he turns anyway: he keeps somebody who runs before his gun.</summary>
    protected void KeepUpWith(Vector3 point, float delta) => Enemy.Walk.TurnTo(point - Transform.Position, 0.5f * Enemy.Archetype!.turnRate * delta);

    protected override void OnSpawned()
    {
        (_cameAt, _foundAt, PhaseBegan, _rages, _arrivedAt) = (Clock.Time, -99f, Clock.Time, false, -1f);
        All.Add(this);
        // Nobody finds a boss in the rooms that his men come from.
        Enemy.Walk.Shuns = place => SpawnPockets.Contains(place) && !SpawnPockets.Contains(Transform.Position);
        _phase.Changed += OnPhaseChanged;
        _arrives.Changed += OnArrival;
        if (Object.Get<Health>() is not { } health) return;
        health.Died.Listen(this, OnDied);
        FeelHits(IsTired = false);
    }

    protected override void OnDespawned()
    {
        All.Remove(this);
        ShowNothing();
        _phase.Changed -= OnPhaseChanged;
        _arrives.Changed -= OnArrival;
        Object.Get<Health>()?.Died.Forget(OnDied);
    }

    protected override void OnLateUpdate()
    {
        if (IsSpawned) ShowFrame(Clock.Delta);
    }

    private void FeelHits(bool tired) =>
        Enemy.Health!.IncomingScale.Hold(this, (WaveDirector.I.Live() is { } director ? BossSchedule.ComboHarm(director.CurrentWave) : 1f) * (tired ? WhenTired : 1f));

    private void OnPhaseChanged(byte before, byte now)
    {
        PhaseBegan = Clock.Time;
        ShowPhase(before, now);
    }

    private void OnDied(DamageInfo hit)
    {
        ShowDeath();
        BossKillMoment.Play(this);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();
}

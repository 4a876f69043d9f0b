namespace Quellor;

// One frame of the host: the state of the wave, a thought when it is due, then hands and legs.
public sealed partial class CompanionAI
{
    /// <summary>Thoughts a second.</summary>
    private const float ThinkRate = 6.5f;

    private const float ForcedEvery = 0.3f;
    private const float RegenDelay = 3.8f, RegenPerSecond = 32f;
    private const float SuppressionDecay = 0.45f;

    /// <summary>Seconds for which he lets others think first. In slow frames, or beside a whole team, his turn would else never come.</summary>
    private const float WaitsAtMost = 0.1f;

    /// <summary>One companion thinks in a frame, the others wait for the next.</summary>
    private static long _thoughtFrame = -1;

    private float _thinkIn;
    private float _lastForced = -99f;
    private bool _standsDown;

    /// <summary>How pinned down he is, 0 to 1.</summary>
    private float _suppression;

    /// <summary>Metres by which hits have thrown his aim off.</summary>
    private Vector3 _flinch;

    protected override void OnUpdate()
    {
        if (!IsSpawned || !IsServer) return;
        var delta = Clock.Delta;
        if (!Leader.Exists()) FindLeader();
        if (RunEndRules.RunLostNow) StandDown();
        else
        {
            WatchWave();
            foreach (var kit in _kits) kit.Always(delta);
            if (Health.IsDead) LieDead();
            else if (Health.IsDowned) LieDowned(delta);
            else if (!Hangs(delta)) Live(delta);
        }

        Publish();
    }

    /// <summary>Thinks in the next frame, as something has happened.</summary>
    internal void ThinkSoon()
    {
        if (Clock.Time - _lastForced < ForcedEvery) return;
        (_lastForced, _thinkIn) = (Clock.Time, 0f);
    }

    private bool Hangs(float delta)
    {
        var hangs = false;
        foreach (var kit in _kits) hangs |= kit.Hangs(delta);
        return hangs;
    }

    private void Live(float delta)
    {
        if (!IsTeam && Clock.Time - Health.LastDamageTime > RegenDelay && Health.Current < Health.max) Health.Heal(RegenPerSecond * delta);
        _suppression = Math.Max(0f, _suppression - SuppressionDecay * delta);
        _flinch -= _flinch * Maths.Clamp01(6f * delta);
        _thinkIn -= delta;
        if (_thinkIn <= 0f && (_thoughtFrame != Clock.Frame || _thinkIn < -WaitsAtMost))
        {
            _thoughtFrame = Clock.Frame;
            _thinkIn = Dice.Rules.Range(0.85f, 1.15f) / ThinkRate;
            Think();
        }

        TickGuns(delta);
        TickRevive(delta);
        if (RisesTogether)
        {
            Halt();
            return;
        }

        foreach (var kit in _kits) kit.Act(delta);
        AimAndFire(delta);
        Move(delta);
    }

    /// <summary>The order matters: each step reads what those before it have found.</summary>
    private void Think()
    {
        FindLeader();
        Perceive();
        Assess();
        SelectTarget();
        UpdateReviveTarget();
        ChooseGoal();
        CheckBlockingLeader();
        StepOutOfHumans();
        StepOutOfHazards();
        SpreadFromSquad();
        if (!StepsAside) ExecuteGoal();
        WatchTheWay();
        UpdatePeek();
        ManageWeapons();
        foreach (var kit in _kits) kit.Think();
        CheckStuck();
        Callouts();
    }

    /// <summary>Whatever runs ends.</summary>
    private void Break(CompanionBreak why)
    {
        StopReviving();
        ClearTarget();
        ReleaseCover();
        Halt();
        foreach (var kit in _kits) kit.Broken(why);
    }

    /// <summary>The run is lost: nobody fights on.</summary>
    private void StandDown()
    {
        if (!_standsDown) Break(CompanionBreak.RunLost);
        _standsDown = true;
        (_wounded, _revivePlan, _crouches, _sprints) = (null, RevivePlan.None, false, false);
        _goal = Health.IsDead ? CompanionGoal.Dead : Health.IsDowned ? CompanionGoal.Downed : CompanionGoal.Follow;
    }
}

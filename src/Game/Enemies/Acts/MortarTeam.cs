namespace Quellor;

/// <summary>
/// Two men at a mortar far from the fight. They shell whoever stays in one place under open sky, else the way out of somebody's shelter. One
/// finds them by the sound of the tube; when both are dead, what is still in the air is called off.
/// </summary>
public sealed partial class MortarTeam : EnemyAct
{
    private const float FirstBarrage = 8f, NothingToShell = 2f, WatchEvery = 0.2f;
    private const float AtPost = 1f, StandsUpWithin = 26f;
    private const int MostTargets = 8;

    /// <summary>Degrees that he looks down at his work.</summary>
    private const float WorkPitch = 20f;

    /// <summary>Whoever comes from a shelf isn't sent to a crew that is dead by then.</summary>
    private static readonly Announcement<bool> Found = new(SendTo.Everyone, static _ =>
        PresentationManager.I?.OnCallout("MORTAR TEAM FIRING", "FOLLOW THE THUMPS - KILL THE CREW", CalloutStyle.Notable, static () => First(except: null) is null));

    private static readonly List<Watched> Watch = new(MostTargets);
    private static readonly SharedRest Reload = new();
    private static MortarBarrage? _barrage;
    private static float _nextWatch;
    private static bool _announced;

    /// <summary>The middle of the last barrage.</summary>
    private static Vector3? _last;

    private const float LeavesFor = 7f, LeavesBy = 14f;

    private Vector3 _post;
    private float _leavesUntil;
    private bool _kneels;

    private sealed class Watched(Combatant who)
    {
        public readonly Combatant Who = who;
        public CampTrack Camp;
        public float ShelledAt = -999f;
    }

    public override bool IsBusy => _kneels;

    public override bool CanWait => _kneels;

    /// <summary>Whoever of them comes first aims for both, unless he has left.</summary>
    private bool Leads => First(except: null, atMortar: true) == this;

    private bool HasLeft => _leavesUntil > 0f || Enemy.StallHunting;

    /// <summary>Host: for so many seconds no team fires by itself.</summary>
    internal static void Silence(float seconds) => Reload.Begin(seconds);

    /// <summary>Host: it has nobody left to fire for. It runs, and is gone soon.</summary>
    internal void Leave() => _leavesUntil = Clock.Time + LeavesFor;

    public override void Begin(EnemyArchetype type)
    {
        (_post, _leavesUntil) = (Transform.Position, 0f);
        if (First(except: this) is not null) return;
        Watch.Clear();
        (_barrage, _nextWatch, _last, _announced) = (null, 0f, null, false);
        Reload.Begin(FirstBarrage);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The other one still knows who stays where.
        if (First(except: this) is null) Watch.Clear();
    }

    protected override void OnSpawned() => MortarPit.Dig(Transform.Position, Look.YawOf(Transform.Forward));

    public override bool Holds(float delta)
    {
        if (_leavesUntil > 0f && Clock.Time >= _leavesUntil)
        {
            EnemyPool.Despawn(Enemy);
            return true;
        }

        if (Clock.Time < _nextWatch || EnemyAI.MatchOver || !Leads) return false;
        _nextWatch = Clock.Time + WatchEvery;
        Track();
        if (Reload.IsOver && !MortarBarrage.IsBusy) Fire();
        return false;
    }

    public override bool Steer(float distance)
    {
        if (_leavesUntil > 0f)
        {
            Kneel(false);
            var from = (Transform.Position - Enemy.Target!.Transform.Position).Flat().Direction();
            Enemy.Walk.Go(Navigation.Sample(Transform.Position + from * LeavesBy, 4f, out var ground) ? ground : _post, run: true);
            return true;
        }

        // Nobody has come for them: they come themselves.
        if (Enemy.StallHunting)
        {
            Kneel(false);
            return false;
        }

        Enemy.ReleaseCover();
        var away = (_post - Transform.Position).Flat().LengthSquared() > AtPost * AtPost;
        Kneel(!away && !(Enemy.SeesTarget && distance <= StandsUpWithin));
        Enemy.Doing = away ? EnemyAI.State.Advance : EnemyAI.State.Engage;
        if (away) Enemy.Walk.Go(_post, run: true);
        else Enemy.Walk.Halt();
        return true;
    }

    public override bool ActAlone(float delta)
    {
        if (!_kneels || MortarPit.Near(_post) is not { } pit) return _kneels;
        Enemy.Walk.TurnsBody = false;
        Enemy.Walk.TurnTo(pit.Muzzle - Transform.Position, Enemy.Archetype!.turnRate * delta);
        Enemy.PitchGun(WorkPitch);
        return true;
    }

    public override void Died(DamageInfo hit)
    {
        // Whoever fights their boss has other news to read.
        if (hit.attackerTeam != Team.Players || Enemy.WasBossMan || First(except: this) is not null) return;
        var calledOff = _barrage.Live() is { IsPending: true };
        PresentationNet.Callout("MORTAR TEAM DOWN", calledOff ? "BARRAGE CALLED OFF" : "", calledOff ? CalloutStyle.Objective : CalloutStyle.Notable);
    }

    public override void Interrupted(Interruption why)
    {
        Kneel(false);
        if (why < Interruption.MatchOver || First(except: this) is not null) return;
        _barrage.Live()?.CallOff();
        _barrage = null;
    }

    private static MortarTeam? First(MortarTeam? except, bool atMortar = false)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (enemy is { IsDead: false, WoundedActive: false } && enemy.Object.Get<MortarTeam>() is { } one && one != except && !(atMortar && one.HasLeft)) return one;
        return null;
    }

    private static void Track()
    {
        Watch.RemoveAll(static one => !one.Who.Exists() || !Combatant.PlayerSide.Contains(one.Who));
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman && Watch.Count < MostTargets && !Watch.Exists(one => one.Who == body)) Watch.Add(new Watched(body));
        foreach (var one in Watch)
        {
            var at = one.Who.Transform.Position;
            LateSquadRules.CampStep(ref one.Camp, new Vector2(at.X, at.Z), !SkyCheck.Covered(at), one.Who.IsTargetable, WatchEvery);
        }
    }

    private void Kneel(bool on)
    {
        if (_kneels == on) return;
        _kneels = on;
        Enemy.Walk.TurnsBody = !on;
        Enemy.TelegraphSpecial(on);
    }

    /// <summary>Only when nobody can be shelled in the open are ways out of shelters looked for.</summary>
    private void Fire()
    {
        Span<MortarTarget> targets = stackalloc MortarTarget[Watch.Count];
        Span<Vector3> places = stackalloc Vector3[Watch.Count];
        var anyInOpen = false;
        for (var i = 0; i < targets.Length; i++)
        {
            var one = Watch[i];
            places[i] = one.Who.Transform.Position;
            var range = Maths.FlatDistance(places[i], _post);
            targets[i] = new MortarTarget(one.Who.IsTargetable, one.Camp.has, one.Camp.dwell, range, Clock.Time - one.ShelledAt, MortarMission.None, 0f, NeverShelled);
            anyInOpen |= targets[i] is { valid: true, open: true } && MortarRules.InRange(range);
        }

        for (var i = 0; i < targets.Length && !anyInOpen; i++)
        {
            if (targets[i] is not { valid: true, open: false } || WayOut(Watch[i].Who, _post) is not var (mission, at)) continue;
            places[i] = at;
            targets[i] = targets[i] with { fallback = mission, fallbackFromPit = Maths.FlatDistance(at, _post), fallbackFromLast = _last is { } last ? Maths.FlatDistance(at, last) : NeverShelled };
        }

        if (MortarRules.Pick(targets, out var chosenMission) is not (>= 0 and var chosen))
        {
            Reload.Begin(NothingToShell);
            return;
        }

        var shells = LateSquads.MortarShells(WaveDirector.I.Live()?.CurveWave ?? 30);
        var centre = Navigation.Sample(places[chosen], 2f, out var onGround) ? onGround : places[chosen];
        (Watch[chosen].Camp.dwell, Watch[chosen].ShelledAt, _last) = (0f, Clock.Time, centre);
        Reload.Begin(MortarRules.Cycle(shells, chosenMission));
        _barrage = MortarBarrage.Call(Enemy, centre, shells);
        Reveal();
    }

    /// <summary>Whoever has fired can be found.</summary>
    private static void Reveal()
    {
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Object.Get<MortarTeam>().Exists()) enemy.Show(EnemySign.Revealed, true);
        if (_announced) return;
        _announced = true;
        Found.Send(true);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<MortarTeam>(EnemyRole.MortarCrew);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Watch.Clear();
        (_barrage, _nextWatch, _last, _announced) = (null, 0f, null, false);
    }
}

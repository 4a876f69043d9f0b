namespace Quellor;

/// <summary>One of the two men who bring a heavy gun. See <see cref="GunTeam"/> for what they do together.</summary>
public sealed class GunCrew : EnemyAct
{
    /// <summary>Metres from his place at which he walks there, and at which he is exactly there.</summary>
    private const float WalksFrom = 0.8f, Exact = 0.05f;

    /// <summary>Metres a second by which he settles into it.</summary>
    private const float Settles = 0.9f;

    /// <summary>Somebody whom the gun can't reach seems this much farther away, and somebody in sight so much nearer.</summary>
    private const float OutOfArc = -1000f, InSight = 25f;

    /// <summary>Metres within which he lets go of everything and fights with his own gun, and from which he goes back to work.</summary>
    private const float CloseBy = 10f, GoneFrom = 13f;

    private GunTeam? _team;
    private bool _kneels;

    public override bool IsBusy => _kneels;

    public override bool CanWait => _kneels;

    public override bool HoldsMelee => _team is not null && !DefendsHimself;

    /// <summary>Somebody has come so close that his own gun is the better answer.</summary>
    internal bool DefendsHimself { get; private set; }

    /// <summary>In a few seconds the gun is ready.</summary>
    internal bool SetsUp => _team is { Doing: GunTeam.Phase.Setup };

    private bool MansGun => _team is { Doing: GunTeam.Phase.Ready } && _team.Gunner == this;

    public override void Begin(EnemyArchetype type)
    {
        _team = GunTeam.Join(this);
        Enemy.Show(EnemySign.Tripod, !_team.IsFirst(this));
    }

    public override float Prefers(Combatant body)
    {
        if (!MansGun) return 0f;
        var inArc = _team!.InArc(body.Transform.Position);
        if (!inArc && Vector3.Distance(body.Transform.Position, Transform.Position) > GoneFrom) return OutOfArc;
        return Combatant.CanSee(Enemy.EyePoint, body.ChestPoint) ? InSight : inArc ? 0f : OutOfArc;
    }

    public override bool Steer(float distance)
    {
        // Nobody has come for them: they leave their gun.
        if (Enemy.StallHunting || _team is { WaitsInVain: true }) Leave(killedByPlayers: false);
        if (_team is not { } team) return false;
        DefendsHimself = MustDefendHimself(team, distance);
        team.Think(this);
        Enemy.ReleaseCover();
        if (MansGun)
        {
            Enemy.Show(EnemySign.Revealed, !DefendsHimself);
            // Whomever he was sent after, he fights who comes before his gun.
            Enemy.SetPressureTarget(null);
        }

        if (DefendsHimself)
        {
            Kneel(false);
            return KeepsAtIt();
        }

        var isThere = IsAtHisPlace(team);
        Enemy.Doing = team.Doing == GunTeam.Phase.Carry ? EnemyAI.State.Advance : EnemyAI.State.Engage;
        if (isThere || (team.Doing == GunTeam.Phase.Carry && team.Away(this) <= 0.3f)) Enemy.Walk.Halt();
        else Enemy.Walk.Go(team.PlaceOf(this), run: false, sameWithin: 0.3f);
        Kneel(isThere && (team.Doing == GunTeam.Phase.Setup || team.Gunner is { } gunner && gunner != this));
        return true;
    }

    public override bool ActAlone(float delta)
    {
        if (_team is not { } team || DefendsHimself) return false;
        var isThere = IsAtHisPlace(team);
        if (MansGun && isThere && Enemy.Target.Live() is { } target && team.InArc(target.Transform.Position))
        {
            Settle(delta);
            return false;
        }

        Enemy.Walk.TurnsBody = !isThere;
        if (!isThere) return true;
        Settle(delta);
        Enemy.Walk.TurnTo(Look.Yaw(team.Yaw).Forward(), Enemy.Archetype!.turnRate * delta);
        Enemy.PitchGun(0f);
        return true;
    }

    public override void Died(DamageInfo hit) => Leave(hit.attackerTeam == Team.Players);

    public override void Interrupted(Interruption why)
    {
        Kneel(false);
        DefendsHimself = false;
        if (why >= Interruption.Died) Leave(killedByPlayers: false);
    }

    private bool MustDefendHimself(GunTeam team, float distance) => Enemy.SeesTarget && distance <= (DefendsHimself ? GoneFrom : CloseBy) && !(MansGun && team.InArc(Enemy.Target!.Transform.Position));

    private bool IsAtHisPlace(GunTeam team) => team.Doing != GunTeam.Phase.Carry && team.Away(this) <= WalksFrom;

    private void Settle(float delta)
    {
        var way = (_team!.PlaceOf(this) - Transform.Position).Flat();
        if (way.Length() > Exact) Enemy.Walk.Step(way.Direction() * Math.Min(Settles * delta, way.Length()));
    }

    private void Leave(bool killedByPlayers)
    {
        Kneel(false);
        var team = _team;
        (_team, DefendsHimself) = (null, false);
        team?.Leave(this, killedByPlayers);
        if (!Enemy.IsDead) Enemy.Show(EnemySign.Revealed, false);
    }

    private void Kneel(bool on)
    {
        if (_kneels == on) return;
        _kneels = on;
        Enemy.TelegraphSpecial(on);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<GunCrew>(EnemyRole.GunCrew);
}

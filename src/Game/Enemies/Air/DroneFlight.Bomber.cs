namespace Quellor;

// Looks for somebody who keeps to one place or hides, hangs over him and lets go.
public sealed partial class DroneFlight
{
    private const float PicksEvery = 1f, GivesUpFor = 8f, FliesOff = 10f, ThinksAgainAfter = 1f;

    /// <summary>What makes somebody worth a grenade, against each metre of the way to him.</summary>
    private const float PerStillSecond = 0.6f, WhenHidden = 2f, WhenHuman = 2f, WhenChosen = 1.5f, PerMetre = 0.08f;

    /// <summary>Metres above the ground that it needs for a grenade.</summary>
    private const float DropsFrom = 1.6f + DroneRules.BomberAbove;

    private Combatant? _below, _spared;
    private float _belowSince, _nextPick, _sparedUntil;
    private Vector3 _retreat;

    /// <summary>It has found somebody under a roof too low for grenades, or up where it can't get over him.</summary>
    private bool _rams;

    private void BeginBomber()
    {
        _brain.InitBomber(Clock.Time);
        _height = DroneRules.BomberCruise;
    }

    private void SteerBomber()
    {
        var now = Clock.Time;
        if (now >= _nextPick || _below.Live() is not { IsTargetable: true })
        {
            _nextPick = now + PicksEvery;
            var best = PickBelow();
            if (best != _below) (_below, _belowSince) = (best, now);
        }

        if ((_below.Live() ?? Enemy.Target.Live()) is not { } target) return;
        if (_brain.Phase == DronePhase.Climb) Enemy.Walk.Go(_retreat, run: true);
        if (_brain.Phase != DronePhase.Transit) return;
        var goal = Navigation.Sample(target.Transform.Position, 3f, out var ground) ? ground : target.Transform.Position;
        Enemy.Walk.Go(goal, run: true);
        var overhead = Maths.FlatDistance(target.Transform.Position, Transform.Position) <= DroneRules.BomberOverhead;
        if (_brain.CanTell(now, overhead, overhead && HasClearFall(target.EyePoint.Y)))
        {
            _brain.BeginTell(now);
            (Enemy.BossMaster?.BossMove as DroneOperator)?.SpaceDrops(this);
            Enemy.Walk.Halt();
            var from = Transform.Position - Vector3.UnitY * 0.3f;
            if (IsSpawned) Tells.Send(this, Physics.Ray(from, -Vector3.UnitY, 20f, Combatant.EnvMask, out var floor) ? floor.Point : from - Vector3.UnitY * DroneRules.BomberCruise);
        }
        else if ((overhead && _height < DropsFrom) || (HasHadEnough(now) && HasCome(goal) && !GetsOver(target, overhead)))
        {
            _rams = true;
            BeginKamikaze();
        }
        else if (HasHadEnough(now)) (_spared, _sparedUntil, _nextPick) = (target, now + GivesUpFor, 0f);
    }

    private bool HasHadEnough(float now) => now - _belowSince > DroneRules.BomberRetarget && _brain.DropDue(now);

    /// <summary>Or as near as the way leads. Whoever is sent to where he is already has to wait for his way again.</summary>
    private bool HasCome(Vector3 goal) => Vector3.Distance(_legs.NextPosition, goal) < TooNear || Enemy.Walk.IsNear(TooNear);

    /// <summary>From the end of its way. Beside somebody up on a roof, or level with him, it would hang for ever.</summary>
    private bool GetsOver(Combatant target, bool overhead) => overhead && _legs.NextPosition.Y + _height - target.Transform.Position.Y >= DropsFrom;

    private Combatant? PickBelow()
    {
        Combatant? best = null;
        var most = float.MinValue;
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsTargetable) continue;
            var worth = Math.Min(body.StillFor, 8f) * PerStillSecond + (Combatant.CanSee(Transform.Position, body.ChestPoint) ? 0f : WhenHidden) + (body.isHuman ? WhenHuman : 0f)
                + (body == _below ? WhenChosen : 0f) - PerMetre * Maths.FlatDistance(body.Transform.Position, Transform.Position) - (body == _spared && Clock.Time < _sparedUntil ? 100f : 0f);
            if (worth > most) (best, most) = (body, worth);
        }

        return best;
    }

    /// <summary>Nothing between it and somebody far enough below, be it under a roof, and no friend of its own where the grenade goes off.</summary>
    private bool HasClearFall(float eyes)
    {
        var (from, height) = (Transform.Position - Vector3.UnitY * 0.3f, Transform.Position.Y - eyes);
        return height >= DroneRules.BomberAbove && !Physics.Ray(from, -Vector3.UnitY, Math.Max(height - 0.5f, 0.1f), Combatant.EnvMask, out _) && SparesFriends();
    }

    private bool SparesFriends() => Physics.Ray(Transform.Position - Vector3.UnitY * 0.3f, -Vector3.UnitY, 20f, Combatant.EnvMask, out var floor) && !Enemy.FriendsNear(floor.Point);

    private void FlyBomber(float delta)
    {
        KeepBelowCeiling(DroneRules.BomberCruise);
        Hover(delta);
        Face(_brain.Phase == DronePhase.Transit && _below.Live() is { } target ? target.Transform.Position - Transform.Position : _legs.Velocity, delta);
        if (_brain.Phase == DronePhase.Tell) Enemy.Walk.Halt();
        _brain.ClimbStep(Clock.Time);
        if (_brain.Phase == DronePhase.Tell && !SparesFriends()) _brain.Abort(Clock.Time, ThinksAgainAfter, 0f);
        if (_brain.Drop(Clock.Time)) LetGo();
    }

    private void LetGo()
    {
        var at = Transform.Position;
        if (IsSpawned && !EnemyAI.MatchOver)
        {
            Enemy.LaunchGrenade(EnemyGrenadeKind.Frag, at - Vector3.UnitY * 0.3f, new Vector3(Dice.Rules.Range(-0.3f, 0.3f), -1f, Dice.Rules.Range(-0.3f, 0.3f)), DroneRules.BomberFragFuse);
            Drops.Send(this, true);
        }

        var away = (_below.Live() is { } target ? at - target.Transform.Position : Transform.Forward).Flat();
        if (away.LengthSquared() < 0.01f) away = Look.Yaw(Dice.Rules.Range(0f, 360f)).Forward();
        _retreat = Navigation.Sample(at.Flat() + Vector3.UnitY * _legs.NextPosition.Y + away.Direction() * FliesOff, 6f, out var ground) ? ground : _legs.NextPosition;
        Enemy.Walk.Go(_retreat, run: true);
    }
}

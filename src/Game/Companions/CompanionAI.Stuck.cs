namespace Quellor;

// Whoever doesn't get on tries another way, and at last is put where he is needed.
public sealed partial class CompanionAI
{
    private const float StuckAfter = 1.4f, Progress = 0.4f, ForgetsAfter = 4f;
    private const float LostBeyond = 45f, LostAfter = 12f;

    /// <summary>Degrees from where his leader looks: in a corner there may only be room before him.</summary>
    private static readonly float[] BehindLeader = [210f, 150f, 235f, 125f, 260f, 100f], BeforeLeader = [285f, 75f, 315f, 45f];

    /// <summary>Metres from him, the best first.</summary>
    private static readonly float[] AwayFromLeader = [3.5f, 2f, 5f];

    private Vector3 _progressAt;
    private float _progressTime, _lastRecovery = -99f;
    private float? _lostSince;
    private int _stuckStage;

    /// <summary>He helps somebody on top of something that nobody walks on, and has no ground of his own there.</summary>
    private bool _isUp;

    /// <summary>How often he had to be put somewhere, for whoever watches over the game.</summary>
    public int Warps { get; private set; }

    private void CheckStuck()
    {
        var now = Clock.Time;
        if (_isUp)
        {
            if (_reviving || now < _togetherUntil || (_wounded.Live() is { IsDowned: true } body && Vector3.Distance(Place, body.Transform.Position) < body.reviveRange)) return;
            (_isUp, Walk.Enabled) = (false, true);
        }

        if (!Walk.OnMesh)
        {
            if (!(OnMesh(Place, 5f, out var ground) && Walk.PutAt(ground)) && !WarpNearReviveBody()) WarpNearLeader();
            return;
        }

        if (_order == CompanionCommand.Follow && LeaderStands && _leaderDistance > LostBeyond && _goal is not (CompanionGoal.Revive or CompanionGoal.Repair) && !_reviving)
        {
            _lostSince ??= now;
            if (now - _lostSince > LostAfter)
            {
                _lostSince = null;
                WarpNearLeader();
                return;
            }
        }
        else _lostSince = null;

        if (!(IsUnderway || IsHeldUp) || Vector3.Distance(Place, _progressAt) > Progress)
        {
            (_progressAt, _progressTime) = (Place, now);
            if (now - _lastRecovery > ForgetsAfter) _stuckStage = 0;
        }
        else if (now - _progressTime > StuckAfter)
        {
            _progressTime = _lastRecovery = now;
            Recover(++_stuckStage);
        }
    }

    private void Recover(int stage)
    {
        switch (stage)
        {
            case 1:
                var goal = _destination!.Value;
                Walk.Stop();
                MoveTo(goal, _pace);
                break;
            case 2:
                var back = Vector3.Transform(-Transform.Forward.Flat().Direction(), Look.Yaw(Dice.Rules.Range(-120f, 120f)));
                if (OnMesh(Place + back * 2.5f, 2f, out var spot)) StepAside(spot, Def.runSpeed, 1f);
                break;
            case 3:
                (_spot, _attackSpot, _retreatSpot, _followSide) = (null, null, null, -_followSide);
                Halt();
                break;
            default:
                _stuckStage = 0;
                if (!WarpNearReviveBody()) WarpNearLeader();
                break;
        }
    }

    private bool WarpNearReviveBody()
    {
        if (_wounded.Live() is not { IsDowned: true } body || (_goal != CompanionGoal.Revive && !_reviving)) return false;
        var at = body.Transform.Position;
        var away = (Place - at).Flat();
        away = away.Length() < 0.1f ? -LeaderForward : away.Direction();
        return (OnMesh(AnimHookup.KneelSpot(at, away), 1.2f, out var spot) && WarpToBody(spot, at))
            || (OnMesh(AnimHookup.KneelSpot(at, -away), 1.2f, out spot) && WarpToBody(spot, at))
            || (OnMesh(at, 2.5f, out spot) && WarpToBody(spot, at))
            || ClimbToBody(at, away);
    }

    /// <summary>Containers and flat roofs are no ground to him, but players fight from there, and fall there.</summary>
    private bool ClimbToBody(Vector3 body, Vector3 away)
    {
        // On a narrow top he gets closer, and where nobody else has room he stands over the body.
        foreach (var share in (ReadOnlySpan<float>)[1f, 0.5f])
            for (var turn = 0f; turn < 360f; turn += 45f)
                if (HasRoomUp(Vector3.Lerp(body, AnimHookup.KneelSpot(body, Vector3.Transform(away, Look.Yaw(turn))), share), out var spot) && ReviveReach(spot, body) && ClimbTo(spot)) return true;
        return ClimbTo(body);
    }

    private static bool HasRoomUp(Vector3 place, out Vector3 spot)
    {
        const float Room = 0.3f;
        var stands = Physics.Ray(place + Vector3.UnitY * 0.5f, -Vector3.UnitY, 0.8f, Combatant.EnvMask, out var floor) && floor.Normal.Y >= 0.7f;
        spot = floor.Point;
        return stands && !Physics.CheckCapsule(spot + Vector3.UnitY * (Room + 0.1f), spot + Vector3.UnitY * 1.2f, Room, Combatant.EnvMask);
    }

    private bool ClimbTo(Vector3 spot)
    {
        if (HazardAt(spot) == Hazard.Danger) return false;
        (_isUp, Walk.Enabled) = (true, false);
        Transform.Position = spot;
        Warps++;
        Arrive(spot);
        return true;
    }

    private bool WarpToBody(Vector3 spot, Vector3 body) => ReviveReach(spot, body) && HazardAt(spot) != Hazard.Danger && Warp(spot);

    internal void WarpNearLeader()
    {
        if (HasLeader && FindSpotNearLeader(out var spot)) Warp(spot);
    }

    private bool Warp(Vector3 spot)
    {
        var from = Place;
        if (!Walk.PutAt(spot)) return false;
        Warps++;
        Log.Info($"[Companion] {Def.displayName} was put from {from} to {spot}");
        Arrive(spot);
        return true;
    }

    /// <summary>He is somewhere else now: all his plans belong to the old place.</summary>
    private void Arrive(Vector3 spot)
    {
        ReleaseCover();
        (_destination, _spot, _attackSpot, _retreatSpot) = (null, null, null, null);
        (_progressAt, _progressTime) = (spot, Clock.Time);
    }

    private bool FindSpotNearLeader(out Vector3 spot)
    {
        foreach (var angles in (ReadOnlySpan<float[]>)[BehindLeader, BeforeLeader])
            foreach (var away in AwayFromLeader)
                foreach (var angle in angles)
                    if (OnMesh(LeaderPlace + Vector3.Transform(LeaderForward, Look.Yaw(angle)) * away, Math.Min(2f, away - 1f), out spot) && Math.Abs(spot.Y - LeaderPlace.Y) <= 2f && !IsCrowded(spot, 1.5f) && MayAppear(spot, LeaderPlace)) return true;
        return OnMesh(LeaderPlace, 3f, out spot);
    }

    /// <summary>Somebody can be put there beside a player: not behind a wall, nor where he is about to be hurt.</summary>
    internal static bool MayAppear(Vector3 spot, Vector3 player) => HazardAt(spot) != Hazard.Danger && IsAtSide(spot, GroundUnder(player));
}

namespace Quellor;

// What kits may know and ask of whoever carries them.
public sealed partial class CompanionAI
{
    /// <summary>Everybody he knows of.</summary>
    internal List<Track> Tracks => _tracks;

    /// <summary>Whom he fights and sees, once he has had the time to react.</summary>
    internal Track? ReadyTarget => !TutorialCoach.WrenHoldFire && _target is { visible: true } target && target.enemy.Exists() && !target.enemy.IsDead && Clock.Time >= _reactsAt ? target : null;

    internal Vector3 AimDirection => _aimDirection;

    /// <summary>Somebody is down whom he goes to or guards.</summary>
    internal bool HasWounded => _wounded.Exists();

    internal bool IsAbout(CompanionGoal goal) => _goal == goal;

    /// <summary>He gets out of danger, or makes room, whatever he is about.</summary>
    internal bool StepsAside => Clock.Time < _aside;

    /// <summary>Two who rise hand in hand stay together until both stand, unless somebody shoots at them.</summary>
    internal bool RisesTogether => Clock.Time < _togetherUntil && _target is not { visible: true };

    /// <summary>On his feet, and his hands are free for something else than the gun.</summary>
    internal bool HandsFree => Health.IsAlive && !_reviving && !RisesTogether && !_sprints && !ProneBusy;

    /// <summary>He has no time for anything but that. Whoever clears the way to a body has.</summary>
    internal bool IsHurried => _goal is CompanionGoal.Retreat or CompanionGoal.Regroup or CompanionGoal.Resupply || (_goal == CompanionGoal.Revive && _revivePlan == RevivePlan.ReviveNow);

    /// <summary>Nobody is to be fought, helped or obeyed: there is time for other things.</summary>
    internal bool IsAtEase => Health.IsAlive && !_reviving && !_wounded.Exists() && !LeaderDowned && _visible == 0 && _order == CompanionCommand.Follow && !_regroups && HasLeader;

    /// <summary>Something stands in his way: he goes elsewhere.</summary>
    internal void TellBlocked() => _blockedAt = Clock.Time;

    /// <summary>The finger leaves the trigger.</summary>
    internal void HoldFire()
    {
        _burstLeft = 0;
        Current?.ReleaseTrigger();
        Current?.CancelBurst();
    }
}

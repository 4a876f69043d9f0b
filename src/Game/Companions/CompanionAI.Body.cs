namespace Quellor;

// Hit, down, dead and back; and what he does when a wave begins or ends.
public sealed partial class CompanionAI
{
    private const float CrawlSpeed = 0.55f, LiesStill = 0.15f, CrawlsBeyond = 3f, HelperWithin = 3.5f, CallsEvery = 9f, ComesBackAfter = 8f;

    /// <summary>Metres that the legs of somebody on his back take up before him.</summary>
    private const float LegRoom = 0.85f;

    private bool _break = true, _diedInBreak;
    private float _diedAt, _nextCrawl, _nextCall;

    private void ListenToBody()
    {
        Health.Damaged.Listen(this, OnHurt);
        Health.Downed.Listen(this, OnDowned);
        Health.Died.Listen(this, OnDied);
        Health.Revived.Listen(this, OnRevived);
        Downable.AnyDowned.Listen(this, OnAnyDowned);
    }

    private void OnHurt(DamageInfo hit)
    {
        _suppression = Math.Min(1f, _suppression + hit.amount / 50f);
        _flinch += Dice.Rules.InsideSphere() * Math.Min(0.6f, hit.amount / 40f);
        if (_reviving) _hurtMeanwhile += hit.amount;
        var way = ((hit.attacker.Live()?.Transform.Position ?? hit.origin) - Place).Flat();
        if (_target is not { visible: true } && way.Length() > 0.1f) (_glanceWay, _glanceUntil) = (way.Direction(), Clock.Time + 1.2f);
        if (Health.IsAlive && (hit.amount >= 18f || Health.Fraction < 0.4f) && Dice.Rules.Chance(0.6f)) Say(CompanionVoice.Line.TakingFire, Place);
    }

    private void OnDowned(DamageInfo hit)
    {
        Break(CompanionBreak.Downed);
        (_goal, _goalSince, _nextCall, _prone) = (CompanionGoal.Downed, Clock.Time, Clock.Time + 2.5f, false);
        if (SomebodyMayHelp()) Say(CompanionVoice.Line.SelfDowned, Place);
    }

    private void OnDied(DamageInfo hit)
    {
        Break(CompanionBreak.Died);
        (_goal, _diedAt, _diedInBreak) = (CompanionGoal.Dead, Clock.Time, _break);
    }

    /// <summary>Whoever comes back from the dead comes to his leader.</summary>
    private void OnRevived()
    {
        var wasDead = _goal == CompanionGoal.Dead;
        if (wasDead)
        {
            RefillAmmo();
            // He may have died on a container, up to which no way leads.
            (_isUp, Walk.Enabled) = (false, true);
            // That one may be back as well, and until now he went with the other player.
            FindLeader();
            if (HasLeader && FindSpotNearLeader(out var spot) && Walk.PutAt(spot)) Arrive(spot);
        }
        else _togetherUntil = Clock.Time + AnimHookup.GetUpOnFeet;

        (_goal, _goalSince) = (CompanionGoal.Follow, Clock.Time);
        WearArmor();
        if (_owedLoadout) TakeFromLadder();
        _owedLoadout = false;
        Say(wasDead ? CompanionVoice.Line.Respawned : CompanionVoice.Line.SelfRevived, Place);
        ThinkSoon();
    }

    private void OnAnyDowned(Downable body)
    {
        if (body == Downable || !Health.IsAlive || body.health.Live() is not { team: Team.Players }) return;
        if (body.Object == Leader?.Object) _regroups = false;
        ThinkSoon();
    }

    /// <summary>Back with the end of the wave; who died in a break doesn't miss the next one. Soldiers of a team don't come back.</summary>
    private void LieDead()
    {
        if (!IsTeam && _break && (!_diedInBreak || Clock.Time - _diedAt > ComesBackAfter) && RunEndRules.RespawnAllowedNow) Health.Revive(1f);
    }

    /// <summary>Crawls towards his leader while no help is near.</summary>
    private void LieDowned(float delta)
    {
        var crawls = !Downable.IsBeingRevived && LeaderStands && Maths.FlatDistance(LeaderPlace, Place) > CrawlsBeyond && !HelpIsNear();
        if (!crawls) Halt();
        else if (Clock.Time >= _nextCrawl)
        {
            _nextCrawl = Clock.Time + 0.8f;
            MoveTo(LeaderPlace, CrawlSpeed);
        }

        Walk.Speed = _pace;
        // On his way round a wall he looks where he crawls.
        var way = Walk.Velocity.Flat();
        if (way.Length() <= LiesStill) way = (LeaderPlace - Place).Flat();
        if (!Downable.IsBeingRevived && way.Length() > 0.2f) Walk.TurnTo(PastWalls(way.Direction()), (crawls ? 140f : 80f) * delta);
        if (Downable.IsBeingRevived || Clock.Time < _nextCall || !LeaderStands) return;
        _nextCall = Clock.Time + CallsEvery;
        Say(CompanionVoice.Line.DownedHelp, Place);
    }

    /// <summary>Where his legs have no room, they lie along what stands there.</summary>
    private Vector3 PastWalls(Vector3 way)
    {
        // In a corner there are two.
        for (var i = 0; i < 2; i++)
        {
            if (!Physics.SphereCast(Place + Vector3.UnitY * 0.35f, 0.15f, way, LegRoom, Combatant.EnvMask, out var wall)) break;
            var off = wall.Normal.Flat();
            way = (way + (0.3f - Vector3.Dot(way, off)) * off).Direction();
        }

        return way;
    }

    private bool SomebodyMayHelp()
    {
        foreach (var body in Combatant.PlayerSide)
            if (body != Combatant && body.health is { IsAlive: true } && (body.isHuman || body.Object.Get<CompanionAI>() is not null)) return true;
        return false;
    }

    private bool HelpIsNear()
    {
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman && body.health is { IsAlive: true } && Maths.FlatDistance(body.Transform.Position, Place) <= HelperWithin) return true;
        foreach (var mate in All)
            if (mate != this && mate._wounded == Downable && !mate._onlyGuards && Maths.FlatDistance(mate.Place, Place) <= HelperWithin) return true;
        return false;
    }

    /// <summary>Between two waves everybody loads up.</summary>
    private void WatchWave()
    {
        var breaks = WaveDirector.I.Live() is not { Phase: WavePhase.Active };
        if (breaks == _break) return;
        _break = breaks;
        _refillsUsed = 0;
        if (!breaks)
        {
            ApplyTier();
            foreach (var kit in _kits) kit.WaveStarted();
        }
        else
        {
            RefillAmmo();
            WearOwnArmor();
            foreach (var kit in _kits) kit.WaveEnded();
            _focus = null;
        }

        // Whoever is out has other things to say than that it is quiet for now.
        if (!Health.IsAlive || WaveDirector.I.Live() is { Extracted: true }) return;
        var better = TakeFromLadder();
        Say(better ? CompanionVoice.Line.Upgrade : breaks ? CompanionVoice.Line.WaveCleared : CompanionVoice.Line.WaveStart, Place);
    }
}

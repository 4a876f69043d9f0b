/*
 * Settles on one goal per thought and carries it out. Think calls ChooseGoal once sight, danger
 * and target are up to date; the Consider methods bid scores into _best and _bestScore, and the
 * winner goes to SetGoal, which drops what the new goal must not inherit. Later in the same
 * thought ExecuteGoal hands _goal to the method that moves him, unless he is stepping aside.
 * DoRegroup calls SetGoal too, once he has come.
 */
namespace Quellor;

// What to do next. Every thought, all wishes are weighed anew; what he is doing counts a little more, so that he doesn't dither.
public sealed partial class CompanionAI
{
    /// <summary>What a goal that is pursued already counts more, and the seconds that it lasts at least.</summary>
    private const float Held = 0.08f, LastsAtLeast = 0.5f;

    private CompanionGoal _goal, _best;
    private float _bestScore, _goalSince;

    /// <summary>What he is doing, for whoever looks into his head.</summary>
    public override string ToString() =>
        $"{Def.displayName}: {_goal}, {(_goal == CompanionGoal.Revive ? $"{_revivePlan}, " : "")}{DisplayCommand}, {Current?.DisplayName ?? "no gun"}, sees {_visible}, leader {_leaderDistance:0.0} m";

    /// <summary>
    /// Shorter or longer as enemies come and go, so the same distance may be within bounds in one
    /// thought and beyond them in the next.
    /// </summary>
    private float CurrentLeash => _visible > 0 || _enemiesNearLeader > 0 ? Def.combatLeash : Def.leash;

    /// <summary>
    /// Only a higher score displaces the best, so on a tie the earlier bid stays. A Defend of 0.45
    /// that is pursued counts 0.53 and holds out against a new Attack of 0.5.
    /// </summary>
    private void Consider(CompanionGoal goal, float score)
    {
        if (goal == _goal) score += Held;
        if (score > _bestScore) (_best, _bestScore) = (goal, score);
    }

    private void ChooseGoal()
    {
        (_best, _bestScore) = (CompanionGoal.Follow, -1f);
        // Follow bids in every case, so there is a goal even when nothing else is wished. The 0.45
        // outbids a new Defend from memory at 0.42, but not one already pursued, at 0.5.
        Consider(CompanionGoal.Follow, HasLeader && LeaderSpeed > 2f && _visible == 0 ? 0.45f : 0.3f);
        if (_wounded.Exists()) Consider(CompanionGoal.Revive, 0.95f);
        ConsiderRegroup();
        ConsiderRetreat();
        ConsiderAttack();
        if (_visible > 0) Consider(CompanionGoal.Defend, IsOutOfRange ? 0.45f : 0.6f + Math.Min(0.2f, 0.04f * _danger));
        else if (_recent > 0) Consider(CompanionGoal.Defend, 0.42f);
        ConsiderResupply();
        foreach (var kit in _kits)
            if (kit.Wish() is > 0f and var wish) Consider(kit.Trade, wish);
        // These don't wait out LastsAtLeast. A Regroup that comes from the leash alone does.
        var urgent = _best is CompanionGoal.Retreat or CompanionGoal.Revive || (_best == CompanionGoal.Regroup && _regroups);
        if (_best != _goal && (urgent || Clock.Time - _goalSince >= LastsAtLeast)) SetGoal(_best);
    }

    private void ConsiderRegroup()
    {
        if (_wounded.Exists()) return;
        if (_regroups)
        {
            // With nobody to revive, 1 tops even a pursued Retreat, which reaches 0.98 at most.
            Consider(CompanionGoal.Regroup, 1f);
            return;
        }

        // A crate may stand farther off than his leash reaches. Called back, he would run to and fro at its end and never get there.
        if (_order != CompanionCommand.Follow || !LeaderStands || _goal == CompanionGoal.Resupply) return;
        var beyond = _leaderDistance - CurrentLeash;
        // Up to 2 metres beyond, the bid is only 0.55 to 0.61, and Defend in real danger outbids
        // it. Farther off, 0.93 tops a new Retreat, capped at 0.9.
        if (beyond > 2f) Consider(CompanionGoal.Regroup, 0.93f);
        else if (beyond > 0f) Consider(CompanionGoal.Regroup, Math.Min(0.9f, 0.55f + 0.03f * beyond));
        else if (!_leaderSeen && _visible == 0 && _leaderDistance > Def.followMax && !WaitsBesideAim()) Consider(CompanionGoal.Regroup, 0.5f);
    }

    private void ConsiderRetreat()
    {
        var health = Health.Fraction;
        // Health 0.5 and _danger 2.5 give 0.65 * 0.5 = 0.325. Even unhurt he gets 0.15 once
        // _danger reaches 5.
        var wish = _visible > 0 || _danger > 0f ? (1.15f - health) * Maths.Clamp01(_danger / 5f) : 0f;
        if (_surrounded) wish += 0.3f;
        if (_flanked && !_inCover) wish += 0.15f;
        if (_heavy is { distance: < 7f }) wish += 0.55f;
        if (_rusherClose && Current is { IsEmpty: true }) wish += 0.3f;
        if (_visible > 0 && health < 0.3f) wish += 0.3f;
        if (Clock.Time < _calmUntil) wish /= 2f;
        // Added after the halving, so _calmUntil doesn't weaken it.
        if (_visible > 0 && _nearestVisible < Def.closeRetreatRange) wish += Def.closeRetreatBonus;
        // Whoever is tough thinks of himself last, until it is serious.
        if (health >= 0.3f) wish *= Math.Min(Def.retreatScale, 1f);
        if (wish > 0.05f) Consider(CompanionGoal.Retreat, Math.Min(wish, 0.9f));
    }

    private void ConsiderAttack()
    {
        if (_focus.Exists() && FindTrack(_focus) is { visible: false }) Consider(CompanionGoal.Attack, 0.72f);
        else if (IsOutOfRange && !Def.staysPut && WithinOrderBounds(Place, 0f)) Consider(CompanionGoal.Attack, 0.5f);
        else if (_target is null && _looksFor is { } lost && !Def.staysPut && _order == CompanionCommand.Follow && HasLeader && Clock.Time - _lastVisible > 1.5f
            && Vector3.Distance(lost.lastKnown, LeaderPlace) <= Def.combatLeash + 6f) Consider(CompanionGoal.Attack, 0.5f);
        // Apart from the chain above: it counts even if one of those cases has already bid.
        if (_flankOpportunity) Consider(CompanionGoal.Attack, 0.9f);
    }

    private void ConsiderResupply()
    {
        if (_refillsUsed >= CrateRefills) return;
        // Without ammunition he goes even with enemies in sight: a new bid of 0.75 outbids a new
        // Defend until _danger passes 3.75.
        var empty = IsEmpty;
        if (!empty && (_visible > 0 || AmmoLeft >= 0.25f)) return;
        if (FindCrate().Exists()) Consider(CompanionGoal.Resupply, empty ? 0.75f : 0.5f);
    }

    /// <summary>He sees somebody whom nothing that he carries reaches.</summary>
    private bool IsOutOfRange => _target is { visible: true } target && Current is { } gun && target.distance > 1.05f * Reach(gun.data)
        && (Primary is not { } primary || target.distance > Reach(primary.data));

    private void SetGoal(CompanionGoal goal)
    {
        if (goal == _goal) return;
        var before = _goal;
        (_goal, _goalSince) = (goal, Clock.Time);
        switch (goal)
        {
            case CompanionGoal.Revive: break;
            case CompanionGoal.Defend:
                if (Clock.Time - _spotChosen > 5f) _spot = null;
                break;
            // Under another order Follow means staying at his post, where he may go on defending,
            // so cover and _spot are kept.
            case CompanionGoal.Follow when _order != CompanionCommand.Follow: break;
            case CompanionGoal.Retreat:
                _retreatSpot = null;
                Say(CompanionVoice.Line.Retreat, Place);
                break;
            default:
                ReleaseCover();
                _spot = null;
                _nextAttackSearch = 0f;
                if (goal == CompanionGoal.Regroup && !_regroups) Say(CompanionVoice.Line.MovingToYou, Place);
                break;
        }

        // Needs the old goal, as _goal is overwritten by now.
        if (before == CompanionGoal.Revive) StopReviving();
    }

    private void ExecuteGoal()
    {
        switch (_goal)
        {
            case CompanionGoal.Follow: DoFollow(); break;
            case CompanionGoal.Defend: DoDefend(AnchorPos, AnchorRadius); break;
            case CompanionGoal.Attack: DoAttack(); break;
            case CompanionGoal.Retreat: DoRetreat(); break;
            case CompanionGoal.Revive: DoRevive(); break;
            case CompanionGoal.Regroup: DoRegroup(); break;
            case CompanionGoal.Resupply: DoResupply(); break;
            case CompanionGoal.Repair or CompanionGoal.Heal:
                // Every kit of that trade acts, not just the one whose wish won.
                foreach (var kit in _kits)
                    if (kit.Trade == _goal) kit.Pursue();
                break;
        }
    }
}

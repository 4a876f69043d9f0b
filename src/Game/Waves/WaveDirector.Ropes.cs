/*
 * Brings squads down ropes from a helicopter instead of through a gate. RopesStep has to be called
 * again and again: it calls a transport once orders wait in _roped, and LetDown then moves them
 * one by one to _onRopes. Each is spawned through SpawnAt when his slide is over. _transport holds
 * the one craft in use, or null. Orders that find no place or no time go back to _queue through
 * ToGates.
 */
using System.Globalization;

namespace Quellor;

// Some late squads don't come through a gate: a helicopter lets them down near the players. Where it has no room, they walk after all.
public sealed partial class WaveDirector
{
    private const float FirstRope = 1.4f, RopeGap = 0.9f, RopeWindow = 16f, AfterLast = 1.2f;

    /// <summary>Metres from the nearest player at which a squad may come down.</summary>
    private const float RopesNearest = 10f, RopesFarthest = 45f;

    private readonly List<SpawnOrder> _roped = [];
    /// <summary>
    /// At is when the slide ends. Until then he isn't in EnemyAI.Alive, so LetDown adds this count
    /// when it checks AliveCap.
    /// </summary>
    private readonly List<(SpawnOrder Order, Vector3 Foot, float At)> _onRopes = [];
    private (int Id, Vector3 Land, Vector3 Heading, float Since)? _transport;
    /// <summary>
    /// Earliest start of the next slide. The first is set to FlyIn + 1.4 s - Slide after the call,
    /// so that he lands 1.4 s after the fly-in at the earliest.
    /// </summary>
    private float _nextRope;
    private int _ropeSlot;

    private int ComingByRope => _roped.Count + _onRopes.Count;

    private void ClearRopes()
    {
        if (_transport is { } flies) RopeTransport.Dismiss(flies.Id);
        _transport = null;
        _roped.Clear();
        _onRopes.Clear();
    }

    private void RopesStep()
    {
        // Backwards, because RemoveAt shifts everything behind i.
        for (var i = _onRopes.Count - 1; i >= 0; i--)
        {
            if (Clock.Time < _onRopes[i].At) continue;
            var (order, foot, _) = _onRopes[i];
            _onRopes.RemoveAt(i);
            if (Archetype(order.role) is { } type) SpawnAt(order with { tactic = SpawnTactic.Assault, region = -1 }, type, -1, foot, Look.Yaw(Dice.Rules.Range(0f, 360f)));
        }

        if (_transport is { } craft) LetDown(craft.Id, craft.Land, craft.Heading, Clock.Time - craft.Since);
        else if (_roped.Count > 0) CallTransport();
    }

    private void CallTransport()
    {
        if (RopePlace() is not { } spot)
        {
            ToGates();
            return;
        }

        var heading = Look.Yaw(spot.yaw).Forward();
        _transport = (RopeTransport.Call(spot.Position, heading), spot.Position, heading, Clock.Time);
        (_nextRope, _ropeSlot) = (Clock.Time + RopeTransport.FlyIn + FirstRope - RopeTransport.Slide, 0);
        Decide(string.Create(CultureInfo.InvariantCulture, $"Helicopter drop: {_roped.Count} soldiers at {spot.Position:0}"));
    }

    private void LetDown(int id, Vector3 land, Vector3 heading, float since)
    {
        // After FlyIn + 16 s nobody else is let down, and whoever still waits, perhaps held up by
        // AliveCap, goes to the gates. Those already sliding still land through RopesStep.
        var closes = since > RopeTransport.FlyIn + RopeWindow;
        if (_roped.Count > 0 && !closes && Clock.Time >= _nextRope && EnemyAI.Alive.Count + _onRopes.Count < AliveCap)
        {
            var order = _roped[0];
            _roped.RemoveAt(0);
            var foot = RopeTransport.Foot(land, heading, _ropeSlot);
            // Without ground within 2 m of his own rope, or without a way from there to the squad,
            // he lands at the common spot.
            if (!Navigation.Sample(foot, 2f, out var ground) || !ReachesSquad(ground)) ground = land;
            RopeTransport.LetDown(id, order.role, _ropeSlot++);
            _onRopes.Add((order, ground, Clock.Time + RopeTransport.Slide));
            _nextRope = Clock.Time + RopeGap;
            return;
        }

        // _nextRope - RopeGap is when the last one started, so the craft stays until 1.2 s after
        // his slide ends.
        if (!closes && (_roped.Count > 0 || Clock.Time < _nextRope - RopeGap + RopeTransport.Slide + AfterLast)) return;
        RopeTransport.Dismiss(id);
        _transport = null;
        ToGates();
    }

    private void ToGates()
    {
        foreach (var order in _roped) _queue.Add(order with { tactic = SpawnTactic.Assault, region = -1 });
        _roped.Clear();
    }

    /// <summary>The nearest known place with open sky from which the squad can be reached, though not on top of it.</summary>
    private static LateSpot? RopePlace()
    {
        var spots = Array.Find(LateMapData.Maps, map => map.scene == Scenes.Active.Name)?.ropePoints ?? [];
        LateSpot? best = null;
        var least = RopesFarthest;
        foreach (var spot in spots)
        {
            // With no active player this is float.MaxValue, so no spot passes and the squad goes
            // to the gates. Otherwise 10 m passes and 45 m doesn't, and least shrinks with each
            // better spot.
            var nearest = Combatant.PlayerSide.Where(static body => body.IsActive).Select(body => (body.Transform.Position - spot.Position).Flat().Length()).DefaultIfEmpty(float.MaxValue).Min();
            if (nearest < RopesNearest || nearest >= least || SkyCheck.Covered(spot.Position, RopeTransport.HoverHeight) || !Navigation.Sample(spot.Position, 2f, out _)) continue;
            (best, least) = (spot, nearest);
        }

        return best;
    }
}

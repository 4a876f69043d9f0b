using System.Globalization;

namespace Quellor;

// A wave ends when everybody is dead, so nobody may get lost. Who has left the map's ground or finds no way to the squad comes back through a
// gate, and is taken off the field without pay if that isn't possible or doesn't help.
public sealed partial class WaveDirector
{
    /// <summary>Seconds from one enemy to the next: looking for a way takes time.</summary>
    private const float LookAfterNext = 0.5f;

    /// <summary>Seconds outside, and without a way, until somebody counts as lost.</summary>
    private const float OutsideFor = 8f, CutOffFor = 20f;

    private const float NearGround = 2f, NearGate = 3f;

    private readonly Dictionary<EnemyAI, Astray> _astray = [];
    private Rect[] _pockets = [];
    private float _nextLookAfter;
    private int _lookAfter;

    /// <param name="BroughtBack">Has come through a gate a second time.</param>
    private readonly record struct Astray(float Since, bool BroughtBack);

    private void LookAfterTheLost()
    {
        var now = Clock.Time;
        if (now < _nextLookAfter || EnemyAI.Alive.Count == 0) return;
        _nextLookAfter = now + LookAfterNext;
        _lookAfter = (_lookAfter + 1) % EnemyAI.Alive.Count;
        var enemy = EnemyAI.Alive[_lookAfter];
        if (enemy.IsDead || enemy.WoundedActive || enemy.Archetype?.Is(EnemyTraits.Flies) == true) return;

        var at = enemy.Transform.Position;
        var outside = !OnMapGround(at);
        if (!outside && (!AllHaveCome || LateSpots.ReachesHuman(at)))
        {
            _astray.Remove(enemy);
            return;
        }

        if (!_astray.TryGetValue(enemy, out var track)) _astray[enemy] = track = new Astray(now, false);
        if (now - track.Since < (outside ? OutsideFor : CutOffFor)) return;
        var gate = GateToSquad(at);
        if (gate is null && !outside)
        {
            // It is the squad that nobody gets to.
            _astray.Remove(enemy);
        }
        else if (gate is { } way && !track.BroughtBack && enemy.ServerPutAt(way))
        {
            _astray[enemy] = new Astray(now, true);
            enemy.SetPressureTarget(NearestHuman(way));
            Decide(string.Create(CultureInfo.InvariantCulture, $"{enemy.Name} was lost at {at:0}, comes back through a gate"));
        }
        else if (enemy.IsBoss)
        {
            // Nobody is robbed of a boss: he is tried again.
            _astray.Remove(enemy);
        }
        else
        {
            _astray.Remove(enemy);
            EnemyPool.Despawn(enemy);
            Decide(string.Create(CultureInfo.InvariantCulture, $"{enemy.Name} was lost at {at:0}, taken off the field"));
        }
    }

    /// <summary>Inside of the map's bounds, or still in the pocket behind a gate.</summary>
    private bool OnMapGround(Vector3 point)
    {
        if (!PlayZones.TryGet(Scenes.Active.Name, out var zone) || PlayZones.InsideRects(zone, point)) return true;
        if (point.Y < zone.minY) return false;
        if (_pockets.Length != _regions.Length) _pockets = Array.ConvertAll(_regions, PlayZones.PocketOf);
        foreach (var pocket in _pockets)
            if (PlayZones.In(pocket, point, 0f)) return true;
        return false;
    }

    /// <summary>The nearest gate from which the squad can be reached.</summary>
    private Vector3? GateToSquad(Vector3 from)
    {
        Vector3? best = null;
        foreach (var region in _regions)
        {
            if (!region.Exists() || !Navigation.Sample(region.GatePosition, NearGate, out var gate)) continue;
            if (best is { } known && Vector3.DistanceSquared(gate, from) >= Vector3.DistanceSquared(known, from)) continue;
            if (LateSpots.ReachesHuman(gate)) best = gate;
        }

        return best;
    }
}

namespace Quellor;

// A way may end where whom it leads to can't be seen: below his roof, or on the other side of his wall. There both would wait for ever.
public sealed partial class EnemyAI
{
    /// <summary>Places that it thinks of each time, their metres from the target, and from there to the ground. Whose gun doesn't carry that far is at least seen himself.</summary>
    private const int GuessesAtOnce = 6;
    private const float GuessNearest = 1f, GuessFarthest = 45f, GuessToGround = 3f;

    /// <summary>Metres: by more than a jump.</summary>
    private const float ComesDownBy = 1.2f;

    /// <summary>Where it goes instead, or has gone: from there the target shows.</summary>
    private Vector3? _showsFrom;

    /// <summary>How high the target stood when that place was found.</summary>
    private float _soughtAt;

    /// <summary>Since when it stands at the end of its way. What may close that is looked for first.</summary>
    private float? _endedSince;

    /// <summary>On its way to that place, which may first lead away from the target.</summary>
    internal bool GoesRound => !SeesTarget && _showsFrom is { } place && Vector3.DistanceSquared(Walk.Destination, place) <= 1f;

    /// <summary>Any place from which the target shows, for whoever has come as near as the way leads and doesn't see him.</summary>
    private Vector3? PlaceInSight()
    {
        // A drone looks from where it flies, and its ways lie below.
        var (at, here, stands) = (_target!.Transform.Position, Walk.Foothold, Walk.IsNear(1f));
        var eye = EyePoint.Y - here.Y;
        if (!stands && _showsFrom is { } known && ShowsTarget(known, eye)) return known;
        var wasSent = _showsFrom is not null;
        _showsFrom = null;
        if (!stands || _target.isStructure || !(wasSent || Walk.FindsOnlyPart || Maths.FlatDistance(at, here) < WayEndsNear))
        {
            _endedSince = null;
            return null;
        }

        _endedSince ??= Clock.Time;
        if (!wasSent && Clock.Time - _endedSince <= LooksForItEvery) return null;
        for (var i = 0; i < GuessesAtOnce; i++)
        {
            var guess = Around(at, Dice.Rules.Range(GuessNearest, GuessFarthest)) with { Y = Dice.Rules.Chance(0.5f) ? at.Y : here.Y };
            if (!Navigation.Sample(guess, GuessToGround, out var ground) || !ShowsTarget(ground, eye) || !Navigation.Joins(here, ground)) continue;
            _soughtAt = at.Y;
            return _showsFrom = ground;
        }

        return null;
    }
}

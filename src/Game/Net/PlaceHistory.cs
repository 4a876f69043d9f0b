namespace Quellor;

/// <summary>Where something was in the last <see cref="CoopGuardRules.RewindMax"/> seconds, whatever the frame rate.</summary>
public sealed class PlaceHistory
{
    /// <summary>Seconds between two notes at least, and their number: together a little more than has to be remembered.</summary>
    private const double Spacing = 0.012;

    private const int Capacity = 104;

    private readonly (double Time, Vector3 Place)[] _notes = new (double, Vector3)[Capacity];
    private int _newest = -1, _count;

    public void Add(double time, Vector3 place)
    {
        if (_count > 0 && time - _notes[_newest].Time < Spacing) return;
        _newest = (_newest + 1) % Capacity;
        _notes[_newest] = (time, place);
        _count = Math.Min(_count + 1, Capacity);
    }

    /// <param name="now">Where it is at present, for moments after the last note.</param>
    public Vector3 At(double time, Vector3 now)
    {
        if (_count == 0 || time >= _notes[_newest].Time) return now;
        var later = _notes[_newest];
        for (var back = 1; back < _count; back++)
        {
            var earlier = _notes[(_newest - back + Capacity) % Capacity];
            if (earlier.Time <= time) return Vector3.Lerp(earlier.Place, later.Place, (float)((time - earlier.Time) / (later.Time - earlier.Time)));
            later = earlier;
        }

        return later.Place;
    }
}

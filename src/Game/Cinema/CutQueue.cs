namespace Quellor;

/// <summary>How somebody new is shown: not at all, with a card, in a small picture, or with the whole screen while time stands still.</summary>
public enum CutMode : byte { None, Notice, Pip, FullCut }

/// <summary>What the queue has to know to choose the moment.</summary>
/// <param name="Alone">Nobody else's time is stopped.</param>
/// <param name="Blocked">Nothing can be shown now.</param>
/// <param name="Busy">The player is in the middle of something.</param>
/// <param name="NoticeBusy">Other news stands where a small picture would, or it couldn't show who he is.</param>
/// <param name="WaveAge">Real seconds since the wave began; below 0 between waves.</param>
/// <param name="Weak">The device has enough to do with one picture.</param>
public readonly record struct CutSituation(bool Alone, int Cinematics, bool Blocked, bool Busy, bool NoticeBusy, float Now, float WaveAge, bool Weak = false);

/// <param name="Arrival">Somebody mighty has come; otherwise a kind is seen for the first time.</param>
/// <param name="FirstEver">This player has never met that kind.</param>
public sealed record CutRequest(EnemyIntel Intel, string Name, Combatant? Who, Vector3 Point, bool Arrival, bool FirstEver, float OfferedAt)
{
    private readonly bool _hasBody = Who.Exists();
    private Vector3 _last = Point;

    /// <summary>Gone are those who had a body and have none any more.</summary>
    public bool IsThere => !_hasBody || Who is { IsActive: true };

    /// <summary>Where he is, or was last seen.</summary>
    public Vector3 Focus => _last = Who is { IsActive: true } ? Who.ChestPoint : _last;
}

/// <summary>
/// Those who wait to be shown. Arrivals overtake; pictures keep their distance from one another and from the start of a wave. Whoever
/// would have to wait too long gets a card instead.
/// </summary>
public sealed class CutQueue
{
    public const int Capacity = 4;

    /// <summary>Real seconds from one picture to the next, and from the start of a wave to the first.</summary>
    private const float MinGap = 20f, WaveStartQuiet = 5f;

    /// <summary>How long each may wait for a better moment.</summary>
    private const float ArrivalWait = 5f, IntroWait = 10f;

    private readonly List<CutRequest> _pending = new(Capacity);
    private float _lastCutAt = -1_000f;

    public int Count => _pending.Count;

    public bool Has(string id) => _pending.Exists(request => request.Intel.id == id);

    /// <summary>False when too many wait.</summary>
    public bool Offer(CutRequest request)
    {
        if (_pending.Count >= Capacity || Has(request.Intel.id)) return false;
        _pending.Add(request);
        return true;
    }

    public void Clear() => _pending.Clear();

    /// <summary>Another run.</summary>
    public void Reset()
    {
        Clear();
        _lastCutAt = -1_000f;
    }

    /// <summary>It wasn't a good moment after all. False when there won't be another one.</summary>
    public bool PutBack(CutRequest request, float now)
    {
        if (TimeLeft(request, now) <= 0f) return false;
        _pending.Insert(0, request);
        return true;
    }

    /// <summary>A picture has really begun.</summary>
    public void NoteCut(float now) => _lastCutAt = now;

    /// <summary>Whose turn it is now, and how to show him; null to go on waiting.</summary>
    public (CutRequest Request, CutMode Mode)? Next(in CutSituation s)
    {
        if (_pending.Count == 0) return null;
        var first = _pending.Find(static request => request.Arrival) ?? _pending[0];
        var left = TimeLeft(first, s.Now);
        if (s.Blocked) return left > 0f ? null : Take(CutMode.None);
        if (s.Cinematics == GameSettings.CinematicsOff || s.WaveAge < 0f) return Take(CutMode.Notice);
        var best = s.Alone && s.Cinematics == GameSettings.CinematicsFull ? CutMode.FullCut : CutMode.Pip;
        var gate = Math.Max(WaveStartQuiet - s.WaveAge, _lastCutAt + MinGap - s.Now);
        if (gate > left || (best == CutMode.Pip && s.Weak)) return Take(CutMode.Notice);
        if (gate > 0f) return null;
        if (!s.Busy && !(best == CutMode.Pip && s.NoticeBusy)) return Take(best);
        return left > 0f ? null : Take(CutMode.Notice);

        (CutRequest, CutMode) Take(CutMode mode)
        {
            _pending.Remove(first);
            return (first, mode);
        }
    }

    private static float TimeLeft(CutRequest request, float now) => (request.Arrival ? ArrivalWait : IntroWait) + request.OfferedAt - now;
}

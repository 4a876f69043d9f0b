namespace Quellor;

/// <summary>
/// A heel or a palm that stays on the ground while the body moves on, until it has to step. It lands where the body will be by then.
/// </summary>
public sealed class CrawlContact
{
    /// <summary>Metres a second from which whoever lay still crawls, and below which he lies still again.</summary>
    private const float MovesFrom = 0.1f, StillBelow = 0.05f;

    /// <summary>As shares of the reach: how far ahead it lands, how far it trails behind, and where it is torn along whatever the others do.</summary>
    private const float LandsAhead = 0.8f, LiftsBehind = 0.7f, Stretched = 1.6f, Forced = 2.4f;

    /// <summary>Metres a second from which steps go as far ahead as they can.</summary>
    private const float FullStep = 0.4f;

    /// <summary>Seconds that a step takes, and one that only tidies up.</summary>
    private const float ShortestStep = 0.16f, LongestStep = 0.32f, TidyStep = 0.26f;

    /// <summary>Metres off its place that are put right after so many seconds of stillness.</summary>
    private const float Untidy = 0.035f, TidiesAfter = 0.2f;

    /// <summary>Metres a second that nobody crawls: the body was put elsewhere.</summary>
    private const float Teleported = 12f;

    private Vector3 _from, _lastAnchor, _velocity;
    private float _time, _length, _still;
    private bool _known;

    /// <summary>On the ground plane; the height is up to whoever knows the ground.</summary>
    public Vector3 At { get; private set; }

    public bool Swings { get; private set; }

    /// <summary>The place that it belongs to is under way.</summary>
    public bool Moves { get; private set; }

    public bool Landed { get; private set; }

    /// <summary>Height of the step now, 0 to 1, and how far the step is.</summary>
    public float Lift => Swings ? MathF.Sin(MathF.PI * MathF.Pow(Part, 0.85f)) : 0f;

    public float Part => Swings ? Maths.Clamp01(_time / _length) : 1f;

    public void Reset() => (_known, Swings, Moves, _still) = (false, false, false, 0f);

    /// <param name="anchor">Where it belongs.</param>
    /// <param name="reach">Metres of an easy step.</param>
    /// <param name="partnerSwings">Somebody has to keep the body up.</param>
    public void Step(Vector3 anchor, float delta, float reach, bool partnerSwings)
    {
        Landed = false;
        anchor = anchor.Flat();
        var velocity = delta > 0f ? (anchor - _lastAnchor) / delta : Vector3.Zero;
        if (!_known || velocity.Length() > Teleported)
        {
            (_known, Swings, At, _lastAnchor, _velocity) = (true, false, anchor, anchor, Vector3.Zero);
            return;
        }

        if (delta <= 0f) return;
        _lastAnchor = anchor;
        _velocity += (velocity - _velocity) * Maths.Approach(12f, delta);
        var speed = _velocity.Length();
        Moves = speed > (Moves ? StillBelow : MovesFrom);
        _still = Moves ? 0f : _still + delta;
        if (Swings) Swing(anchor, delta, reach);
        else if (HasToStep(anchor, reach, partnerSwings)) (Swings, _time, _from, _length) = (true, 0f, At, Moves ? Math.Clamp(0.75f * reach / speed, ShortestStep, LongestStep) : TidyStep);
    }

    private void Swing(Vector3 anchor, float delta, float reach)
    {
        _time += delta;
        var landing = anchor + _velocity * Math.Max(0f, _length - _time) + _velocity * (LandsAhead * reach / Math.Max(_velocity.Length(), FullStep));
        At = Vector3.Lerp(_from, landing, Maths.SmoothStep(0f, 1f, Part));
        // The last half of a frame would be spent sliding on the ground.
        if (_time + 0.5f * delta < _length) return;
        (Swings, Landed) = (false, true);
    }

    private bool HasToStep(Vector3 anchor, float reach, bool partnerSwings)
    {
        var off = At - anchor;
        var away = off.Length();
        if (away > Forced * reach) return true;
        if (partnerSwings) return false;
        if (!Moves) return away > Untidy && _still > TidiesAfter;
        return away > Stretched * reach || Vector3.Dot(off, _velocity.Direction()) < -LiftsBehind * reach;
    }
}

namespace Quellor;

/// <summary>
/// How a body gives way to what hits it: the chest tips away from the shot, the head snaps, a knee buckles. Bodies add these
/// offsets to whatever pose they are in. Angles in degrees, lengths in metres.
/// </summary>
public sealed class HitReact
{
    /// <summary>Stiffness of each group; the knees are slowest to follow and a stagger takes the longest.</summary>
    public const float TorsoW = 17f, HeadW = 19f, HipW = 15f, KneeW = 14f, StaggerW = 9f;

    /// <summary>Hits below this height above the feet are in the leg.</summary>
    private const float LegHeight = 0.85f;

    private const float MostTwist = 9f, TwistPerMetre = 55f;

    private DampedSpring3 _torso, _head, _hipsRot, _hipsPos, _knees, _stagger;

    public bool Active { get; private set; }

    public Vector3 Torso => _torso.x + _stagger.x;

    public Vector3 Head => _head.x;

    public Vector3 HipsEuler => _hipsRot.x;

    public Vector3 HipsOffset => _hipsPos.x;

    public float KneeL => Math.Max(0f, _knees.x.X);

    public float KneeR => Math.Max(0f, _knees.x.Y);

    /// <param name="dirLocal">The way the shot travels, seen from the body.</param>
    /// <param name="pointLocal">Where it hits, from the body's feet.</param>
    /// <param name="severity">From 0 to 1.</param>
    /// <param name="big">A blow that makes the whole body lurch.</param>
    /// <param name="scale">How much this body gives way at all; 0 for one that doesn't.</param>
    public void Hit(Vector3 dirLocal, Vector3 pointLocal, float severity, bool headshot, bool big, float scale)
    {
        if (scale <= 0f) return;
        var way = dirLocal.Flat().Direction(-Vector3.UnitZ);
        var s = Maths.Clamp01(severity);
        var away = new Vector3(way.Z, 0f, -way.X);
        var twist = Math.Clamp(TwistPerMetre * (pointLocal.Z * way.X - pointLocal.X * way.Z), -MostTwist, MostTwist) * scale * (0.5f + 0.5f * s);
        var tip = (5f + 10f * s) * scale;

        if (headshot)
        {
            _head.Kick(away * (26f * scale) + new Vector3(0f, 0.6f * twist, 0f), HeadW, 32f);
            _torso.Kick(away * (0.45f * tip), TorsoW, 18f);
        }
        else if (pointLocal.Y < LegHeight)
        {
            var left = pointLocal.X < 0f;
            var buckle = (16f + 14f * s) * scale;
            _knees.Kick(left ? new Vector3(buckle, 0f, 0f) : new Vector3(0f, buckle, 0f), KneeW, 40f);
            _hipsRot.Kick(new Vector3(0f, 0f, (left ? 4.5f : -4.5f) * scale), HipW, 8f);
            _hipsPos.Kick(new Vector3(0f, -(0.04f + 0.04f * s) * scale, 0f), HipW, 0.12f);
            _torso.Kick(away * (0.35f * tip) + new Vector3(4f * scale, 0.5f * twist, 0f), TorsoW, 18f);
        }
        else
        {
            _torso.Kick(away * tip + new Vector3(0f, twist, 0f), TorsoW, 18f);
            _head.Kick(away * (0.5f * tip), HeadW, 20f);
        }

        if (big)
        {
            _stagger.Kick(away * ((9f + 6f * s) * scale), StaggerW, 18f);
            _hipsPos.Kick(way * (0.07f * scale) + new Vector3(0f, -0.04f * scale, 0f), HipW, 0.14f);
        }

        Active = true;
    }

    public void Step(float dt)
    {
        if (!Active) return;
        _torso.Step(dt, TorsoW);
        _head.Step(dt, HeadW);
        _hipsRot.Step(dt, HipW);
        _hipsPos.Step(dt, HipW);
        _knees.Step(dt, KneeW);
        _stagger.Step(dt, StaggerW);
        if (_torso.Settled && _head.Settled && _hipsRot.Settled && _hipsPos.Settled && _knees.Settled && _stagger.Settled) Clear();
    }

    public void Clear()
    {
        _torso = _head = _hipsRot = _hipsPos = _knees = _stagger = default;
        Active = false;
    }
}

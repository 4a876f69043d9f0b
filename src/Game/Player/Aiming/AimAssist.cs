namespace Quellor;

/// <summary>
/// Helps somebody who aims with a stick, a little and unseen: looks slow down over an enemy and go along with him, the view drifts to whoever
/// is near the crosshair while the player does something, and comes closer to him when a sight is raised. Angles are yaw and pitch in degrees,
/// as the motor has them.
/// </summary>
public sealed partial class AimAssist
{
    private Combatant? _followed;
    private Vector2 _followedAt;
    private float _followedChest;
    private bool _aimed;
    private float _snapLeft, _nextSnapAt;
    private Vector2 _snap;

    /// <param name="LookScale">Degrees that one unit of a look turns the view.</param>
    /// <param name="ConeScale">Share of the cones that a magnifying scope leaves.</param>
    /// <param name="Aims">The sight is up, or on its way.</param>
    /// <param name="ByFinger">Whoever looks with a finger is never slowed on his way to somebody.</param>
    public readonly record struct Situation(Vector3 Eye, Vector2 View, float LookScale, float ConeScale, bool Aims, bool ByFinger = false);

    /// <returns>The look as it is carried out.</returns>
    public Vector2 Apply(in AimAssistProfile help, Vector2 look, in Situation now, float delta)
    {
        var raised = now.Aims && !_aimed;
        _aimed = now.Aims;
        if (delta <= 0f || !help.Any)
        {
            (_followed, _snapLeft) = (null, 0f);
            return look;
        }

        var scale = Math.Max(now.LookScale, 0.05f);
        var active = look.LengthSquared() > 1e-6f || now.Aims || AutoFire.Firing;
        var target = raised && Clock.Time >= _nextSnapAt ? BeginSnap(help, now) : Find(Search.Slow, help, now);
        var snaps = _snapLeft > 0f;
        var turn = Snap(delta);
        if (target is { } near && ConeAt(Search.Slow, help, near.Distance, now.ConeScale) is var cone && near.Away <= cone)
        {
            var slows = !now.ByFinger || TouchAim1020.Brakes(look with { Y = -look.Y }, Between(now.View, near.At), TouchAim1020.CoreCone(near.Distance, cone));
            if (slows && !FeelV4Look.IsFlick(look.Length(), delta, scale)) look *= help.SlowFactor;
            // His chest, also while the crosshair passes from there to the head: that is no movement of his. Nor is it one when he lies down, and is aimed at lower at once.
            var (chest, height) = (Angles(near.Body.ChestPoint - now.Eye), near.Body.chestHeight);
            if (near.Body == _followed && height == _followedChest) turn += help.Follow * Between(_followedAt, chest);
            (_followed, _followedAt, _followedChest) = (near.Body, chest, height);
        }
        else
        {
            _followed = null;
        }

        if (active && !snaps && Find(Search.Pull, help, now) is { } pulls) turn += AimAssistTuning.PullStep(Between(now.View, pulls.At), pulls.Cone, help.PullRate, delta);
        return look + new Vector2(turn.X, -turn.Y) / scale;
    }

    /// <summary>The sight comes up: the view begins to turn to whoever is near.</summary>
    private Target? BeginSnap(in AimAssistProfile help, in Situation now)
    {
        if (Find(Search.Snap, help, now) is not { } target) return null;
        _nextSnapAt = Clock.Time + AimAssistTuning.SnapCooldown;
        _snapLeft = AimAssistTuning.SnapTime;
        _snap = Between(now.View, target.At);
        if (_snap.Length() is var away && away > help.SnapMax) _snap *= help.SnapMax / away;
        return target;
    }

    private Vector2 Snap(float delta)
    {
        if (_snapLeft <= 0f) return Vector2.Zero;
        var step = _snap * Math.Min(delta / _snapLeft, 1f);
        _snapLeft -= delta;
        _snap -= step;
        return step;
    }

    private static Vector2 Between(Vector2 from, Vector2 to) => new(Maths.DeltaAngle(from.X, to.X), to.Y - from.Y);
}

namespace Quellor;

// It slides on, falls onto the side to which the hit threw it, and lies.
public sealed partial class HoundBody
{
    /// <summary>Metres a second, each second, by which a sliding body slows down.</summary>
    private const float SlideStops = 18f;

    /// <summary>Share of its size that it sinks when it is cleared away.</summary>
    private const float SinkDepth = 0.35f;

    /// <summary>Metres: what it slides up at once, how deep it can fall, and from its middle to its paws.</summary>
    private const float StepUp = 0.7f, Deepest = 60f, ToPaws = 0.4f;

    /// <summary>Degrees that it lies aslant at most, over an edge or on a stair.</summary>
    private const float Steepest = 40f;

    private const float Gravity = 9.81f;

    private Vector3 _slide;
    private float _fallSpeed;
    private bool _lies;

    public override void OnEnemyDespawn()
    {
        if (IsBuilt && IsFallen && !_lies) EndFall();
    }

    protected override void LieThere()
    {
        _action = Clips.DeathLeft;
        EndFall();
        if (Pack.Live() is { } pack) pack.IsFused = true;
    }

    protected override void Fall(in DamageInfo hit)
    {
        (_lies, _flash, _actionTime, _fallSpeed) = (false, 1f, 0f, 0f);
        _action = Transform.InverseTransformDirection(Travel(hit)).X >= 0f ? Clips.DeathRight : Clips.DeathLeft;
        _slide = _velocity.Flat();
        // Not through a wall.
        var length = _slide.LengthSquared() / (2f * SlideStops);
        if (length > 0.05f && Physics.Ray(Transform.Position + Vector3.UnitY * 0.3f, _slide.Direction(), length + 0.5f, Combatant.EnvMask, out var wall))
            _slide *= MathF.Sqrt(Maths.Clamp01((wall.Distance - 0.5f) / length));
        Say("Enemy/hound__death", 0.95f, Dice.Effects.Range(0.94f, 1.04f));
    }

    private void EndFall()
    {
        _actionTime = _moves[(int)_action].Clip.Length;
        Drop(Deepest);
        LieStill();
    }

    private void StepDeath(float delta)
    {
        if (_lies) return;
        _actionTime += delta;
        _model.Position += _slide * delta;
        _slide = _slide.Direction() * Math.Max(0f, _slide.Length() - SlideStops * delta);
        _fallSpeed += Gravity * delta;
        var landed = Drop(_fallSpeed * delta);
        if (landed) _fallSpeed = 0f;
        _model.LocalRotation = Quaternion.Slerp(_model.LocalRotation, Look.Euler(-_slope, 0f), Maths.Approach(8f, delta));
        Mix(delta);
        if (landed && _actionTime >= _moves[(int)_action].Clip.Length + 0.05f) LieStill();
    }

    /// <summary>Down a stair, over an edge, or out of a leap; and up a slope on which it slides on.</summary>
    /// <returns>True on the ground, and where there is none.</returns>
    private bool Drop(float most)
    {
        var at = _model.Position;
        if (GroundBelow(at) is not { } ground) return true;
        _model.Position = at with { Y = Math.Max(ground, at.Y - most) };
        if (ground < at.Y - most) return false;
        var ahead = _model.Forward.Flat().Direction() * ToPaws;
        var rise = (GroundBelow(at + ahead) ?? ground) - (GroundBelow(at - ahead) ?? ground);
        _slope = Math.Clamp(MathF.Atan2(rise, 2f * ToPaws) * Maths.RadiansToDegrees, -Steepest, Steepest);
        return true;
    }

    private static float? GroundBelow(Vector3 at) => Physics.Ray(at + Vector3.UnitY * StepUp, -Vector3.UnitY, Deepest, Combatant.EnvMask, out var hit) ? hit.Point.Y : null;

    /// <summary>From now on it belongs to the dead, whatever becomes of the enemy.</summary>
    private void LieStill()
    {
        _lies = true;
        Mix(1f);
        (_flash, _alarm) = (0f, 0f);
        BodyTint.Rest(_coat, Color.White);
        if (_signal.Exists()) _signal.Override = default;
        _model.SetParent(null);
        if (Ragdoll.AdoptStatic(_model, _bones.Bone("Pelvis"), _model.Scale.Y * SinkDepth) is { } corpse) corpse.Pinned = Pack.Live() is { IsFused: true };
    }
}

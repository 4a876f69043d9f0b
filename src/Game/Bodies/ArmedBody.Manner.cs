namespace Quellor;

// The habits of one person, over the steps that all people have.
public sealed partial class ArmedBody
{
    /// <summary>Metres a second from which a walk shows all of them.</summary>
    private const float WalksFrom = 1.2f;

    /// <summary>How fast the body finds into the steps of another movement, as a rate a second.</summary>
    private const float StepInto = 9f;

    private float _habits;
    private int _movement;

    /// <summary>How it swings with its steps, and by how much that is still off them.</summary>
    private Vector3 _swing, _swingOff;

    /// <summary>Lays them over the pose of the pivots.</summary>
    public void Stroll(float delta)
    {
        if (_figure.Manner is not { } manner) return;
        var upright = Legs.BaseHold == 0 && !Legs.Kneeling && Legs.ProneWeight <= 0f && !Legs.Airborne;
        _habits = Maths.MoveTowards(_habits, upright ? 1f : 0f, 3f * delta);
        if (_habits <= 0f) return;
        var walks = _habits * Maths.Clamp01(Speed / WalksFrom);
        var (left, over, ahead) = Swing(delta);
        Hips.LocalPosition += new Vector3(-left * manner.Sway * walks, over * manner.Bounce * walks - manner.Low * _habits, 0f);
        Torso.LocalRotation = Look.Euler(0f, ahead * manner.Swing * walks, left * manner.Roll * walks) * Torso.LocalRotation;
    }

    /// <summary>From -1 to 1: to the left foot, up over the foot that stands, and ahead.</summary>
    private (float Left, float Over, float Ahead) Swing(float delta)
    {
        // The left foot lands at 0, the right one half a round later.
        var (left, ahead) = MathF.SinCos(Legs.StepPhase * MathF.Tau);
        var steps = new Vector3(left, -MathF.Cos((Legs.StepPhase * 2f - 0.1f) * MathF.Tau), ahead);
        // A turn or a walk begins with its first step, wherever the last movement was.
        if (_movement != Legs.Movement) (_movement, _swingOff) = (Legs.Movement, _swing - steps);
        _swingOff *= 1f - Maths.Approach(StepInto, delta);
        _swing = steps + _swingOff;
        return (_swing.X, _swing.Y, _swing.Z);
    }
}

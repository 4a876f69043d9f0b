namespace Quellor;

// The habits of one person, over the steps that all people have.
public sealed partial class ArmedBody
{
    /// <summary>Metres a second from which a walk shows all of them.</summary>
    private const float WalksFrom = 1.2f;

    private float _habits;

    /// <summary>Lays them over the pose of the pivots.</summary>
    public void Stroll(float delta)
    {
        if (_figure.Manner is not { } manner) return;
        var upright = Legs.BaseHold == 0 && !Legs.Kneeling && Legs.ProneWeight <= 0f && !Legs.Airborne;
        _habits = Maths.MoveTowards(_habits, upright ? 1f : 0f, 3f * delta);
        if (_habits <= 0f) return;
        var walks = _habits * Maths.Clamp01(Speed / WalksFrom);
        // The left foot lands at 0, the right one half a round later.
        var (left, ahead) = MathF.SinCos(Legs.StepPhase * MathF.Tau);
        var over = -MathF.Cos((Legs.StepPhase * 2f - 0.1f) * MathF.Tau);
        Hips.LocalPosition += new Vector3(-left * manner.Sway * walks, over * manner.Bounce * walks - manner.Low * _habits, 0f);
        Torso.LocalRotation = Look.Euler(0f, ahead * manner.Swing * walks, left * manner.Roll * walks) * Torso.LocalRotation;
    }
}

namespace Quellor;

// Looking around corners.
public sealed partial class PlayerMotor
{
    /// <summary>Metres sideways and degrees of roll at full lean.</summary>
    public float leanDistance = 0.35f, leanRoll = 12f;

    /// <summary>Seconds to a full lean.</summary>
    public float leanTime = 0.18f;

    /// <summary>Factor on the speed at full lean.</summary>
    public float leanMoveFactor = 0.75f;

    /// <summary>-1 fully left, 1 fully right.</summary>
    public float Lean { get; private set; }

    public float LeanOffset => Lean * leanDistance;

    public float LeanRollDegrees => -(Lean * leanRoll);

    private void LeanOut(float asked, bool downed, float delta)
    {
        var target = Math.Clamp(asked, -1f, 1f);
        if (IsSprinting || downed || !IsGrounded || Frozen || IsProne || ProneBlend > 0f) target = 0f;
        Lean = Maths.MoveTowards(Lean, target, delta / Math.Max(leanTime, 0.02f));
        if (Lean == 0f) return;
        // However fast the player turns, a wall pushes the head back at once.
        var (side, far) = (MathF.Sign(Lean), MathF.Abs(Lean));
        var eye = Transform.Position + Vector3.UnitY * _eyeHeight;
        if (Physics.SphereCast(eye, HeadRadius, Transform.Right * side, far * leanDistance + 0.05f, ClimbMask, out var wall))
            Lean = side * Math.Min(far, Maths.Clamp01((wall.Distance - 0.05f) / Math.Max(leanDistance, 0.01f)));
    }
}

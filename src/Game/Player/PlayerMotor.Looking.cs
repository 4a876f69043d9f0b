namespace Quellor;

// Turning: the body takes the yaw, the camera the pitch. A lying body turns slowly and can't look far up or down.
public sealed partial class PlayerMotor
{
    private const float SteepestPitch = 85f;

    /// <summary>Degrees a second at which a view beyond a limit that has just narrowed comes back.</summary>
    private const float PitchReturnRate = 90f;

    /// <summary>Degrees a second while lying.</summary>
    public float proneTurnRate = 150f;

    /// <summary>Degrees above and below the horizon that a lying player can look.</summary>
    public float pronePitchUp = 50f, pronePitchDown = 30f;

    private readonly AimAssist _assist = new();

    /// <summary>Both angles as they are, for whoever takes over the view.</summary>
    public void SetLook(float yaw, float pitch) => (Yaw, Pitch) = (yaw, pitch);

    /// <param name="yaw">Degrees to the right.</param>
    /// <param name="pitch">Degrees down.</param>
    public void AddLook(float yaw, float pitch)
    {
        // Whoever keeps turning the same way aims as finely after hours. After two whole turns all numbers of a rotation are the same again.
        Yaw = MathF.IEEERemainder(Yaw + yaw, 720f);
        var lying = Maths.SmoothStep(0f, 1f, ProneBlend);
        var highest = -(SteepestPitch + (pronePitchUp - SteepestPitch) * lying);
        var lowest = SteepestPitch + (pronePitchDown - SteepestPitch) * lying;
        var next = Pitch + pitch;
        var back = PitchReturnRate * Clock.Delta;
        if (next < highest) next = Pitch < highest ? Math.Min(highest, Math.Max(next, Pitch) + back) : highest;
        else if (next > lowest) next = Pitch > lowest ? Math.Max(lowest, Math.Min(next, Pitch) - back) : lowest;
        Pitch = Math.Clamp(next, -SteepestPitch, SteepestPitch);
    }

    /// <summary>Sticks and fingers get help. A mouse needs none, and ends what was helped before.</summary>
    private Vector2 Helped(in InputFrame frame, float delta)
    {
        var device = _input.Live() switch { { UsingGamepadLast: true } => InputKind.Gamepad, { UsingFingers: true } => InputKind.Touch, _ => InputKind.Mouse };
        if (!_combatant.Exists()) return frame.lookDegrees;
        var help = AimAssistTuning.For(device == InputKind.Touch ? MobileControlSettings.AssistLevel : ControllerSettings.AssistLevel, device);
        return _assist.Apply(help, frame.lookDegrees, new AimAssist.Situation(_combatant.EyePoint, new Vector2(Yaw, Pitch), lookScale, assistConeScale, frame.aimHeld, ByFinger: device == InputKind.Touch), delta);
    }

    private void TurnView(Vector2 look, float delta)
    {
        var yaw = look.X * lookScale;
        if (IsProne || ProneBlend > 0f)
        {
            var most = proneTurnRate * delta * (StanceBusy ? 0.6f : 1f);
            yaw = Math.Clamp(yaw, -most, most);
            if (MathF.Abs(yaw) > 0.001f && ProneBlend > 0.5f && ProneRoom(Transform.Position, Yaw) && !ProneRoom(Transform.Position, Yaw + yaw)) yaw = 0f;
        }

        AddLook(yaw, -look.Y * lookScale);
        Transform.Rotation = Look.Yaw(Yaw);
    }
}

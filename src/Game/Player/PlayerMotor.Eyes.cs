namespace Quellor;

// The eyes follow the stance and the ground, and carry the camera.
public sealed partial class PlayerMotor
{
    /// <summary>Room that the eyes need to all sides, so that no corner of a wide picture shows the inside of a wall.</summary>
    private const float HeadRadius = 0.21f;

    /// <summary>Metres up for each metre ahead; what rises faster is a step.</summary>
    private const float SteepestStride = 0.6f;

    /// <summary>A second at which the eyes catch up with a step.</summary>
    private const float StepCatchUp = 12f;

    /// <summary>Metres a second by which the head moves forward, and back where nothing pushes it.</summary>
    private const float HeadRate = 1.5f;

    /// <summary>Metres from the eyes to the top of the head.</summary>
    private const float AboveEyes = 0.14f;

    private readonly DownedReviveCam _reviveCam = new();
    private float _eyeHeight;
    private float _headAhead;
    private float _stepLag;

    private float CurrentEye => _eyeHeight + ProneEase(ProneBlend) * (proneEye - _eyeHeight);

    /// <summary>Capsule, eyes and camera follow the stance.</summary>
    private void PoseEyes(bool downed, float delta)
    {
        var before = ProneBlend;
        ProneBlend = Maths.MoveTowards(ProneBlend, IsProne ? 1f : 0f, delta / Math.Max(IsProne ? proneDownTime : proneUpTime, 0.05f));
        if (IsProne && before < 1f && ProneBlend >= 1f)
        {
            ProneLanded.Raise();
            Cue("Foley/prone__land", 0.45f, 0.72f);
        }

        var lying = ProneEase(ProneBlend);
        var low = IsCrouching || IsDucking;
        if (_controller.Exists())
        {
            var height = IsProne || downed ? proneHeight : Maths.Lerp(low ? crouchHeight : standHeight, proneHeight, lying);
            // Whoever drops at a run slides on, and his eyes would go through what his legs fit under.
            _controller.Height = Math.Max(Maths.MoveTowards(_controller.Height, height, 6f * delta), CurrentEye + AboveEyes);
            _controller.Center = new Vector3(0f, _controller.Height * 0.5f, 0f);
        }

        if (downed) _eyeHeight = Maths.MoveTowards(_eyeHeight, downedEye, 3f * delta);
        // Whoever lies down from a crouch would lift his head first.
        else if (!IsProne) _eyeHeight = Maths.MoveTowards(_eyeHeight, low ? crouchEye : standEye, 5f * delta);

        // Whoever is shot down while he lies draws it back in his own time.
        var ahead = HeadAhead(downed ? _headAhead - HeadRate * delta : proneHeadAhead * lying);
        _headAhead = ahead < _headAhead ? ahead : Maths.MoveTowards(_headAhead, ahead, HeadRate * delta);
        _stepLag -= _stepLag * Maths.Approach(StepCatchUp, delta);
        if (!cameraPivot.Exists()) return;
        cameraPivot.LocalPosition = new Vector3(LeanOffset, CurrentEye - 0.04f * MathF.Abs(Lean) - _stepLag, _headAhead);
        ExposeBody();
        cameraPivot.Position += _reviveCam.Tick(_downable, Transform, cameraPivot.Position, ClimbMask, delta);
    }

    /// <summary>The head of a lying player stays out of the wall.</summary>
    /// <param name="ahead">Metres, if there is room.</param>
    private float HeadAhead(float ahead)
    {
        if (ahead <= 0.001f) return 0f;
        return Physics.SphereCast(Transform.Position + Vector3.UnitY * proneEye, HeadRadius, Transform.Forward, proneHeadAhead, ClimbMask, out var wall)
            ? Math.Min(ahead, wall.Distance)
            : ahead;
    }

    /// <summary>The feet take a step in one frame, the eyes glide after them. Slopes lift both alike.</summary>
    /// <param name="moved">Of the body, in this frame.</param>
    /// <param name="mostWay">Metres that his own speed takes him: a step may take him further.</param>
    private void SoftenStep(Vector3 moved, float mostWay)
    {
        var slope = SteepestStride * Math.Min(moved.Flat().Length(), mostWay);
        var step = moved.Y - Math.Clamp(moved.Y, -slope, slope);
        _stepLag += step;
        if (cameraPivot.Exists()) cameraPivot.LocalPosition -= Vector3.UnitY * step;
    }
}

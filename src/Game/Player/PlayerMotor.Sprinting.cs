namespace Quellor;

// Sprinting lasts as long as the breath does.
public sealed partial class PlayerMotor
{
    private const float SprintSeconds = 4f, SprintRecoverSeconds = 3f, SprintRecoverDelay = 0.4f;

    /// <summary>Breath at which a winded player can sprint again.</summary>
    private const float SprintWindedResume = 0.33f;

    private bool _sprintLatched;

    /// <summary>Ducking ends a sprint: the key that is still held means nothing until it is pressed anew.</summary>
    private bool _sprintSpent;

    private float _sprintRecoverWait;

    /// <summary>Out of breath.</summary>
    public Signal SprintExhausted { get; } = new();

    public bool IsSprinting { get; private set; }

    /// <summary>0 walking, 1 in full sprint.</summary>
    public float SprintBlend { get; private set; }

    public float SprintStamina { get; private set; } = 1f;

    public bool SprintWinded { get; private set; }

    private void Sprint(in InputFrame frame, float delta)
    {
        if (frame.sprintPressed || !frame.sprintHeld) _sprintSpent = false;
        // The same click may take the gun from the eye, which the combat tells only afterwards.
        if (frame.sprintPressed && !frame.sprintHeld) _sprintLatched = !_sprintLatched;
        else if (sprintBlocked) _sprintLatched = false;
        var wants = !SprintWinded && !sprintBlocked && frame.move.Y > 0.4f && ((frame.sprintHeld && !_sprintSpent) || _sprintLatched);
        if (frame.move.LengthSquared() < 0.05f || frame.move.Y < 0.2f) _sprintLatched = false;
        if (wants)
        {
            if (IsProne) RiseFromProne(toCrouch: false);
            else if (IsCrouching && ProneBlend <= 0f) TryStand();
        }

        IsSprinting = wants && !IsCrouching && !IsProne && ProneBlend <= 0f && IsGrounded;
        Breathe(delta);
        SprintBlend = Maths.MoveTowards(SprintBlend, IsSprinting ? 1f : 0f, 6f * delta);
    }

    private void Breathe(float delta)
    {
        if (IsSprinting)
        {
            _sprintRecoverWait = SprintRecoverDelay;
            SprintStamina -= delta / (SprintSeconds * (_perks.Live()?.SprintTimeScale ?? 1f));
            if (SprintStamina > 0f) return;
            SprintStamina = 0f;
            SprintWinded = true;
            IsSprinting = _sprintLatched = false;
            SprintExhausted.Raise();
            AudioPlayer.PlayOwner(Object.Get<PlayerCombat>(), SoundBank.Named("Body/breath__gasp"), 0.3f, Dice.Effects.Range(0.95f, 1.05f));
            return;
        }

        _sprintRecoverWait -= delta;
        if (_sprintRecoverWait > 0f) return;
        SprintStamina = Math.Min(1f, SprintStamina + delta * (_perks.Live()?.SprintRecoverScale ?? 1f) / SprintRecoverSeconds);
        if (SprintStamina >= SprintWindedResume) SprintWinded = false;
    }
}

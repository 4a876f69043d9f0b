namespace Quellor;

// Which clips play, how much of each, and when in them. Gaits share one stride, so that paws keep in step while one gait becomes another.
public sealed partial class HoundBody
{
    /// <summary>Seconds after a bite in which a landing becomes one.</summary>
    private const float BiteCounts = 0.4f;

    private const float LeapTime = 0.44f, GaitFade = 0.2f;

    /// <summary>Degrees.</summary>
    private const float LeansInAir = 12f;

    /// <summary>In the order in which the content names them.</summary>
    private enum Clips { Idle, Walk, Trot, Gallop, Crouch, Leap, Land, Bite, Maul, DeathLeft, DeathRight, Count }

    /// <summary>Seconds in which an action takes over.</summary>
    private static readonly float[] Fades = [0f, 0f, 0f, 0f, 0.1f, 0.05f, 0.05f, 0.06f, 0.12f, 0.08f, 0.08f];

    private readonly float[] _weights = new float[(int)Clips.Count];
    private HoundConfig.Move[] _moves = [];
    private ClipMixer _mixer = null!;
    private Clips _action;
    private float _actionTime;
    private float _stride, _idleTime;
    private Vector3 _lastPlace, _velocity;
    private float _lastYaw, _turning, _leaning, _speed, _slope;

    private void ResetMoves(HoundConfig config)
    {
        _moves = config.Moves;
        _mixer = new ClipMixer(_bones);
        foreach (var move in _moves) _mixer.Add(move.Clip);
        Array.Clear(_weights);
        _weights[0] = 1f;
        (_action, _actionTime, _stride, _idleTime) = (Clips.Idle, 0f, Dice.Effects.Range(0f, 1f), Dice.Effects.Range(0f, 4f));
        (_lastPlace, _lastYaw, _velocity) = (Transform.Position, Look.YawOf(Transform.Forward), Vector3.Zero);
        _turning = _leaning = _speed = _slope = 0f;
    }

    private void StepAlive(float delta)
    {
        Watch(delta);
        var before = _action;
        _actionTime += delta;
        Choose();
        if (_action != before)
        {
            _actionTime = 0f;
            if (_action == Clips.Crouch) Say("Enemy/hound__snarl", 1f, Dice.Effects.Range(0.95f, 1.05f));
            else if (_action == Clips.Leap) Say("Enemy/hound__lunge", 1f, Dice.Effects.Range(0.95f, 1.05f));
        }

        Mix(delta);
        Lean(delta);
        Talk(_speed);
    }

    /// <summary>How it moves over the ground, whoever moves it.</summary>
    private void Watch(float delta)
    {
        var place = Transform.Position;
        _velocity += ((place - _lastPlace) / delta - _velocity) * Maths.Approach(15f, delta);
        _lastPlace = place;
        var flat = _velocity.Flat().Length();
        _speed += (flat - _speed) * Maths.Approach(12f, delta);
        var yaw = Look.YawOf(Transform.Forward);
        _turning += (Maths.DeltaAngle(_lastYaw, yaw) / delta - _turning) * Maths.Approach(8f, delta);
        _lastYaw = yaw;
        // In the air the leap itself lifts its head.
        var steepest = _action is Clips.Leap or Clips.Bite or Clips.Land ? LeansInAir : Steepest;
        if (flat > 0.5f) _slope += (Math.Clamp(MathF.Atan2(_velocity.Y, flat) * Maths.RadiansToDegrees, -steepest, steepest) - _slope) * Maths.Approach(8f, delta);
    }

    private void Choose()
    {
        switch (Phase)
        {
            case HoundAttack.Phase.Windup: _action = Clips.Crouch; return;
            case HoundAttack.Phase.Leap: _action = Clips.Leap; return;
            case HoundAttack.Phase.Pin: _action = Clips.Maul; return;
        }

        // What follows a leap plays to its end; whoever meets somebody in the last moment still bites.
        if (_action == Clips.Leap || (_action == Clips.Land && _actionTime < 0.25f && HasJustBitten)) _action = HasJustBitten ? Clips.Bite : Clips.Land;
        else if (_action is Clips.Crouch or Clips.Maul || (_action is Clips.Land or Clips.Bite && _actionTime >= _moves[(int)_action].Clip.Length)) _action = Clips.Idle;
    }

    private void Mix(float delta)
    {
        var acting = 0f;
        for (var i = Clips.Crouch; i < Clips.Count; i++)
        {
            ref var weight = ref _weights[(int)i];
            weight = Maths.MoveTowards(weight, i == _action ? 1f : 0f, delta / (i == _action ? Fades[(int)i] : _action == Clips.Idle ? GaitFade : Fades[(int)_action]));
            acting += weight;
            _mixer.SetWeight((int)i, weight);
        }

        if (_action != Clips.Idle) _mixer.SetTime((int)_action, TimeIn(_action));
        Pace(delta, Maths.Clamp01(1f - acting));
        _mixer.Evaluate();
    }

    private float TimeIn(Clips action)
    {
        var length = _moves[(int)action].Clip.Length;
        return action switch
        {
            Clips.Crouch => length * Maths.Clamp01(_actionTime / HoundAttack.Windup),
            Clips.Leap => length * Maths.Clamp01(_actionTime / LeapTime),
            Clips.Maul => _actionTime % length,
            _ => Math.Min(_actionTime, length),
        };
    }

    /// <summary>The gait, as the ground goes by.</summary>
    /// <param name="share">What actions leave of the body.</param>
    private void Pace(float delta, float share)
    {
        // A larger dog walks where a smaller one trots.
        var speed = _speed / Math.Max(_model.Scale.Y, 0.1f);
        Span<float> wanted = [1f - Maths.SmoothStep(0f, 1f, (speed - 0.15f) / 0.45f), Band(speed, 0.15f, 0.6f, 1.7f, 2.4f), Band(speed, 1.7f, 2.4f, 5f, 6.2f), Maths.SmoothStep(0f, 1f, (speed - 5f) / 1.2f)];
        var (sum, stride) = (0f, 0f);
        for (var i = 0; i < wanted.Length; i++)
        {
            _weights[i] = Maths.MoveTowards(_weights[i], wanted[i], delta / GaitFade);
            _mixer.SetWeight(i, _weights[i] * share);
            if (i == 0) continue;
            sum += _weights[i];
            stride += _weights[i] * _moves[i].Speed * _moves[i].Clip.Length;
        }

        if (sum > 0.01f) _stride = Maths.Repeat(_stride + speed * delta * sum / stride, 1f);
        for (var i = 1; i < wanted.Length; i++) _mixer.SetTime(i, _stride * _moves[i].Clip.Length);
        _idleTime = (_idleTime + delta) % _moves[0].Clip.Length;
        _mixer.SetTime(0, _idleTime);
    }

    /// <summary>Rises from one speed to the next, and falls again.</summary>
    private static float Band(float speed, float from, float full, float until, float gone) =>
        Math.Min(Maths.SmoothStep(0f, 1f, (speed - from) / (full - from)), 1f - Maths.SmoothStep(0f, 1f, (speed - until) / (gone - until)));

    /// <summary>Into the turn, along the slope; the head is there first. Hits shake the back.</summary>
    private void Lean(float delta)
    {
        const float gravity = 9.81f, most = 22f, bendMost = 28f;
        var lean = Math.Clamp(MathF.Atan(_speed * _turning * Maths.DegreesToRadians / gravity) * Maths.RadiansToDegrees * 0.6f, -most, most);
        _leaning += (lean - _leaning) * Maths.Approach(8f, delta);
        _model.LocalRotation = Look.Euler(-_slope, 0f, -_leaning);
        var bend = Math.Clamp(_turning * 0.09f, -bendMost, bendMost);
        if (Math.Abs(bend) > 0.2f)
        {
            _bones.Bone("Loin")!.LocalRotation *= Look.Yaw(bend * 0.3f);
            _bones.Bone("Neck")!.LocalRotation *= Look.Yaw(bend * 0.7f);
        }

        _flinch.Step(delta, 16f, 0.35f);
        if (_flinch.x.LengthSquared() > 0.0001f) _bones.Bone("Loin")!.Rotation = _model.Rotation * Look.Euler(_flinch.x.X, 0f, _flinch.x.Z) * Quaternion.Conjugate(_model.Rotation) * _bones.Bone("Loin")!.Rotation;
    }
}

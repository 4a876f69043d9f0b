namespace Quellor;

// Down and wounded: on his back, he crawls away with his heels and shoots with his pistol, until he dies or is helped up.
public sealed partial class SoldierBody
{
    /// <summary>Degrees by which the whole body tips over.</summary>
    private const float LyingAngle = 72f;

    /// <summary>Degrees by which his knees are bent, and by how much more one that he has drawn up.</summary>
    private const float WoundKnees = 60f, DrawnUp = 48f;

    /// <summary>Seen from the torso.</summary>
    private static readonly Vector3 OnHisWound = new(0.03f, 0.32f, 0.19f);

    /// <summary>0 on his feet, 1 on his back, and the same eased.</summary>
    private float _woundBlend, _woundPoseW;

    /// <summary>One leg pushes, then the other: -1 to 1.</summary>
    private float _woundPaddle;

    private float _crawlPhase;
    private float _thudAt = -1f;
    private bool _wasWounded, _wasGettingUp, _rootPosed;

    /// <summary>The mercenary knows that his medic comes: he holds his wound, one knee up, and fights for breath.</summary>
    private bool WaitsForHelp => _role == EnemyRole.MercMedic;

    private static float Gasp => MathF.Sin(5.6f * Clock.Time);

    private void ResetWounded()
    {
        (_woundBlend, _woundPoseW, _woundPaddle, _thudAt) = (0f, 0f, 0f, -1f);
        (_wasWounded, _wasGettingUp, _rootPosed) = (false, false, false);
    }

    private void UpdateWoundedPose(float delta, ref Vector3? leftHand)
    {
        var down = Preview?.wounded ?? Mind.Live() is { IsWounded: true };
        WoundCues(down);
        _woundBlend = Maths.MoveTowards(_woundBlend, down ? 1f : 0f, (down ? 2.4f : 1f / EnemyAI.WoundGetUpSeconds) * delta);
        if (_woundBlend <= 0f)
        {
            (_woundPoseW, _woundPaddle) = (0f, 0f);
            if (!_wanted.Sidearm) ShowSidearm(false);
            if (_rootPosed) _body.Root.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            _rootPosed = false;
            return;
        }

        _rootPosed = true;
        if (down && _woundBlend > 0.35f) ShowSidearm(!_isBoss);
        else if (!down && _woundBlend < 0.5f) ShowSidearm(false);
        LieDown(down, delta);
        if (_woundPoseW <= 0.5f) return;
        var place = WaitsForHelp ? _body.Torso.TransformPoint(OnHisWound) : Transform.Position + (Transform.Up * 0.12f - Transform.Forward * 0.3f - Transform.Right * 0.35f) * _body.Root.LocalScale.Y;
        Reach(ref leftHand, place, Maths.SmoothStep(0f, 1f, 2f * _woundPoseW - 1f));
    }

    /// <summary>Degrees by which his head has sunk to one side.</summary>
    private Vector3 SunkenHead() => WaitsForHelp ? new Vector3(9f + 2f * Gasp, 0f, 13f + 5f * MathF.Sin(0.9f * Clock.Time)) * _woundPoseW : Vector3.Zero;

    private void LieDown(bool down, float delta)
    {
        var (w, size) = (Maths.SmoothStep(0f, 1f, _woundBlend), _body.Root.LocalScale.Y);
        _woundPoseW = w;
        if (down && _body.Speed > 0.05f)
        {
            _crawlPhase = Maths.Repeat(_crawlPhase + 7f * delta, MathF.Tau);
            _woundPaddle = MathF.Sin(_crawlPhase);
        }
        else _woundPaddle = Maths.MoveTowards(_woundPaddle, 0f, 3f * delta);

        var push = _woundPaddle;
        var (sine, cosine) = MathF.SinCos(LyingAngle * w * Maths.DegreesToRadians);
        _body.Root.SetLocalPose(new Vector3(0f, (ArmedBody.HipsHeight - 0.83f * w - cosine * ArmedBody.HipsHeight) * size, sine * ArmedBody.HipsHeight * size), Look.Euler(-LyingAngle * w, 0f, w * (3f * push + 8f)));
        _body.Hips.LocalPosition = Vector3.Lerp(_body.Hips.LocalPosition, new Vector3(0f, ArmedBody.HipsHeight, 0f), w);
        // Thighs and knees go together, so that the heels stay on the ground.
        TurnTo(_body.LegL, Look.Euler(12f * push - 45f, 0f, -8f), w);
        TurnTo(_body.LegR, Look.Euler(-45f - 12f * push - (WaitsForHelp ? 26f : 0f), 0f, 8f), w);
        TurnTo(_body.Torso, Look.Euler(42f - 3f * push - (WaitsForHelp ? 3.5f * Gasp : 0f), 0f, 4f * push), w);
        var pitch = Math.Clamp(Mind.Live()?.AimPitch ?? 0f, -45f, 45f) + 30f - _lean.X;
        TurnTo(_body.GunPivot, Look.Euler(pitch - Recoil * (_sidearmShown ? 18f : 8f), 0f), w);
    }

    /// <summary>The pistol is held out on a long arm.</summary>
    private Vector3 WoundPistolReach() =>
        !_sidearmShown || _woundPoseW <= 0f ? Vector3.Zero : Vector3.Transform(new Vector3(-0.07f, 0.05f, 0.2f - 0.07f * Recoil), _body.GunPivot.LocalRotation) * _woundPoseW;

    /// <summary>A cry and a thud on going down, and an effort on getting up.</summary>
    private void WoundCues(bool down)
    {
        var rising = Preview is null ? Mind.Live() is { WoundGettingUp: true } : _wasWounded && !down;
        if (down && !_wasWounded)
        {
            CryDown();
            _body.Legs.StopReload();
            _thudAt = Clock.Time + 0.4f;
        }

        if (_thudAt > 0f && Clock.Time >= _thudAt)
        {
            _thudAt = -1f;
            AudioPlayer.Cue3D("Body/body__fall", Sfx.Land, Transform.Position, 0.6f, 0.7f, 40f, 0.9f);
        }

        if (rising && !_wasGettingUp)
        {
            AudioPlayer.Cue3D("Body/getup__enemy", Sfx.ReviveDone, Transform.Position + Vector3.UnitY * 0.6f, 0.7f, 0.85f, 40f);
            _body.Legs.PlayGetUp(EnemyAI.WoundGetUpSeconds);
        }

        (_wasWounded, _wasGettingUp) = (down, rising);
    }

    private void CryDown()
    {
        var mouth = Transform.Position + Vector3.UnitY * 1.2f;
        if (Clock.Time >= _nextPainVoiceAny && SoundBank.Named("Voice/pain__hit") is { } cry)
        {
            AudioPlayer.Play3D(cry, mouth, 0.85f, 0.97f * Pitch, 40f);
            (_nextPainVoice, _nextPainVoiceAny) = (Clock.Time + 4f, Clock.Time + PainGapAny);
        }
        else AudioPlayer.Play3D(Sfx.Hurt, mouth, 0.8f, 0.75f, 40f);
    }
}

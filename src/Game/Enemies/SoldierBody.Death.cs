namespace Quellor;

// From the last hit to a body that lies still. Some take a few more steps, a heavy goes to his knees; then all go limp.
public sealed partial class SoldierBody
{
    private const float StumbleTime = 0.6f, StumbleDistance = 0.7f;

    /// <summary>Seconds until a kneeling heavy has come down, and until he topples.</summary>
    private const float KneelTime = 0.75f, ToppleAfter = 0.9f;

    private const float SparksEvery = 0.11f;

    /// <summary>Seconds since it died.</summary>
    private float _deathT;

    private DeathMode _deathMode;

    /// <summary>The way it falls, in the world.</summary>
    private Vector3 _deathDir;

    private bool _deathHeadshot;

    /// <summary>The hit that it died of is known.</summary>
    private bool _deathReliable;

    private Vector3 _stumbleDir;
    private float _nextDeathFx;

    private enum DeathMode : byte { None, Stumble, Kneel, Limp }

    public override void OnEnemyDespawn()
    {
        if (IsFallen) GoLimp(priority: true);
    }

    private void ResetDeath()
    {
        (_deathT, _deathMode, _ragdoll, _bodyFallDone) = (0f, DeathMode.None, null, false);
    }

    protected override void Fall(in DamageInfo hit)
    {
        if (!_animator.Exists()) return;
        (_deathT, _nextDeathFx) = (0f, 0f);
        _react.Clear();
        PutOutLights();
        _deathReliable = hit.amount > 0f && Clock.Time - Health!.LastDamageTime < 0.5f;
        _deathDir = _deathReliable ? HitDirection(hit) : AwayFromPlayers();
        _deathHeadshot = _deathReliable && hit.headshot;
        DeathVoice();
        var blast = _deathReliable && DeathRules.IsBlast(hit);
        var lying = Math.Max(_divePose, _loco?.ProneWeight ?? 0f);
        if (_woundBlend > 0.3f) FallFromGround(0.4f, _deathReliable ? 25f : 12f, headshot: false);
        else if (lying > 0.3f) FallFromGround(0.25f, _deathReliable ? 22f : 10f, _deathHeadshot);
        else if (_deathReliable && lying <= 0.05f && DeathRules.Stumbles(hit, _role, Mind.Live()?.ObjectId ?? 0, Transform.Position, _speedSmoothed)) BeginStumble();
        else if (_isHeavy && !blast)
        {
            BurstPack();
            BeginKneel();
        }
        else if (GoLimp()) Throw(hit, blast);
        else BeginKneel();
    }

    private void StepDeath(float delta)
    {
        _deathT += delta;
        UpdateFlash(delta);
        if (_deathMode == DeathMode.Stumble) Stumble();
        else if (_deathMode == DeathMode.Kneel) Kneel();
        else ListenForFall(delta);
    }

    private void BeginStumble()
    {
        _deathMode = DeathMode.Stumble;
        _stumbleDir = Transform.InverseTransformDirection(_deathDir).Flat().Direction();
        if (_stumbleDir == Vector3.Zero) _stumbleDir = -Vector3.UnitZ;
    }

    /// <summary>Slower and slower steps along the shot, bent over, the gun sinking.</summary>
    private void Stumble()
    {
        var part = Maths.Clamp01(_deathT / StumbleTime);
        var left = 1f - part;
        _root!.LocalPosition = _stumbleDir * (StumbleDistance * (1f - left * left));
        var steps = _stumbleDir * (2f * StumbleDistance / StumbleTime * left);
        _animator!.Set(VelX, steps.X);
        _animator.Set(VelZ, steps.Z);
        _animator.Set(Aim, left);
        var struck = Math.Min(_deathT / 0.12f, 1f);
        Bow(_deathDir, 6f * part + 16f * struck, 12f * struck);
        if (part >= 1f && GoLimp()) Push(_root.Position + Vector3.UnitY * (1.3f * _root.Scale.Y), _deathDir, 30f);
    }

    /// <summary>For a heavy, and for whoever has no room yet to fall among the others.</summary>
    private void BeginKneel()
    {
        _deathMode = DeathMode.Kneel;
        _animator!.CrossFade(BodyStates.KneelDown, 0.15f);
    }

    private void Kneel()
    {
        var part = Maths.SmoothStep(0f, 1f, _deathT / KneelTime);
        Bow(Transform.Forward, 20f * part, 25f * part);
        if (!_isHeavy)
        {
            if (GoLimp()) Push(Chest, _deathDir, 30f);
            return;
        }

        if (_deathT >= _nextDeathFx)
        {
            _nextDeathFx = _deathT + SparksEvery;
            Fx.Impact(PackPoint, (Dice.Effects.InsideSphere() * 0.6f - Transform.Forward).Direction(), SurfaceType.Metal, false, Transform.Forward, 1f, true);
        }

        if (_deathT >= KneelTime && !_bodyFallDone)
        {
            _bodyFallDone = true;
            AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, Transform.Position, 1f, 0.45f, 55f);
            Fx.Impact(Transform.Position + Transform.Forward * 0.2f + Vector3.UnitY * 0.05f, Vector3.UnitY, SurfaceType.Dirt, false, -Vector3.UnitY, 1f, true);
        }

        if (_deathT < ToppleAfter || !GoLimp()) return;
        _bodyFallDone = false;
        _ragdoll!.Hit(Transform.Position + Vector3.UnitY * (1.15f * _root!.Scale.Y) - Transform.Forward * 0.1f, Transform.Forward, 150f, headshot: false);
    }

    /// <summary>Bends the upper body to one side, over the movement that plays. The gun sinks, and the hands stay on it.</summary>
    private void Bow(Vector3 toward, float back, float head)
    {
        var axis = Transform.InverseTransformDirection(Vector3.Cross(Vector3.UnitY, toward.Flat()).Direction());
        _puppet!.BeginFrame();
        _hips!.SetLocalPose(new Vector3(0f, HipsHeight + _puppet.AnimHipsDy, 0f), Quaternion.Identity);
        _torso!.LocalRotation = Look.Around(axis, back);
        _gunPivot!.LocalRotation = Look.Euler(back, 0f);
        _puppet.PlaceGun(Vector3.Zero, 1f);
        _puppet.ApplyAnimated(new HumanoidPuppet.Frame { rightHand = RightGrip, leftHand = LeftGrip, fistL = true, fistR = true, footIK = 1f });
        _puppet.AddHeadRotation(axis * head);
    }

    private Vector3 Chest => Transform.Position + Vector3.UnitY * (1.3f * _root!.Scale.Y);

    private Vector3 PackPoint => Transform.Position + Vector3.UnitY * (1.4f * _root!.Scale.Y) - Transform.Forward * 0.35f;

    private void BurstPack()
    {
        Fx.Explosion(PackPoint, 0.5f);
        Fx.Impact(PackPoint, -Transform.Forward, SurfaceType.Metal, false, Transform.Forward, 1f, true);
        AudioPlayer.Cue3D("Explosions/burst__small", Sfx.Explosion, PackPoint, 0.35f, 1.6f, 60f);
        AudioPlayer.Play3D(Sfx.ArmorHit, PackPoint, 0.9f, 0.5f, 50f);
    }
}

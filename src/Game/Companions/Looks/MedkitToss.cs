namespace Quellor;

/// <summary>How Rey reaches for a medkit and throws it: the case is seen in her left hand, then in the air.</summary>
public sealed class MedkitToss : BodyProp
{
    /// <summary>Seconds from reaching for it to the end of the throw.</summary>
    private const float Whole = 0.9f;

    private const float Apex = 0.5f;

    /// <summary>The left wrist, seen from the chest: behind the shoulder, and in front when it lets go.</summary>
    private static readonly Vector3 WindUp = new(-0.36f, 0.30f, -0.10f), LetsGo = new(-0.16f, 0.40f, 0.56f);

    private Transform? _root, _case;
    private float _time = -1f, _flown = -1f;
    private Vector3 _from, _to;

    protected override void OnStarted()
    {
        if (Object.Get<CompanionMedkits>() is not { } kit) return;
        kit.WindingUp.Listen(this, Begin);
        kit.Thrown.Listen(this, at => (_from, _to, _flown) = (_case.Live()?.Position ?? Transform.Position + Vector3.UnitY * 1.1f, at, 0f));
    }

    protected override void OnDestroyed()
    {
        if (_case.Exists()) _case.Object.Destroy();
    }

    public void Begin(Vector3 at)
    {
        (_time, _flown) = (0f, -1f);
        if (!_case.Exists()) _case = Templates.Find("MedkitCase")?.Spawn(Transform.Position, Transform.Rotation, _root.Live()).Transform;
    }

    public override void Dress(ArmedBody body) => (_root, _time) = (body.Root, -1f);

    /// <summary>Nothing stays in the air without her.</summary>
    public override void Fall(Ragdoll corpse)
    {
        if (_case.Exists()) _case.Object.Destroy();
        (_time, _flown) = (-1f, -1f);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        Fly(delta);
        if (_time < 0f) return;
        _time += delta;
        if (_time >= Whole || body.Legs.BaseHold != 0) _time = -1f;
        if (_time < 0f || frame.leftHand is not { } atGun) return;
        var up = Maths.SmoothStep(0f, 1f, Math.Min(_time / 0.25f, (Whole - _time) / 0.3f));
        var swing = Maths.SmoothStep(0f, 1f, (_time - 0.3f) / 0.2f);
        frame.leftHand = Vector3.Lerp(atGun, body.Torso.TransformPoint(Vector3.Lerp(WindUp, LetsGo, swing)), up);
        frame.palmL = body.Torso.Forward;
    }

    public override void Place(ArmedBody body)
    {
        if (!_case.Exists() || _flown >= 0f) return;
        if (_time < 0f)
        {
            _case.Object.Destroy();
            return;
        }

        // The handle lies in the hand, the case hangs below it.
        Vector3 elbow = body.Puppet.Bone(HumanBone.LeftLowerArm)!.Position, wrist = body.Puppet.Bone(HumanBone.LeftHand)!.Position;
        _case.SetPose(wrist + (wrist - elbow).Direction() * 0.1f - Vector3.UnitY * 0.13f, Transform.Rotation * Look.Euler(90f, 0f));
    }

    private void Fly(float delta)
    {
        if (_flown < 0f || !_case.Exists()) return;
        // Only the frame after it has come down brings the one that lies there.
        if (_flown >= CompanionMedkits.Flight)
        {
            _case.Object.Destroy();
            _flown = -1f;
            return;
        }

        _flown += delta;
        var part = Maths.Clamp01(_flown / CompanionMedkits.Flight);
        var at = Vector3.Lerp(_from, _to, part);
        var top = Math.Max(_from.Y, _to.Y) + Apex;
        at.Y = Maths.Lerp(Maths.Lerp(_from.Y, top, part), Maths.Lerp(top, _to.Y, part), part);
        _case.SetPose(at, Transform.Rotation * Look.Euler(90f * (1f - part), 0f));
    }
}

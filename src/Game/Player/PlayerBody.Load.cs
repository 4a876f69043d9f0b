namespace Quellor;

// What fills both hands of a partner: a folded sentry, or the screen through which he steers a missile.
public sealed partial class PlayerBody
{
    /// <summary>Seconds in which the arms take it up or put it down.</summary>
    private const float LoadTime = 0.25f;

    private CarriedGear _loadShown;
    private SceneObject? _load;
    private float _loadUp;

    /// <summary>How a load is held, as the chest sees it.</summary>
    /// <param name="Hand">The right wrist; the left one mirrors it.</param>
    /// <param name="LooksDown">Degrees.</param>
    private readonly record struct Grasp(string Model, Vector3 At, Vector3 Turn, float Size, Vector3 Hand, Vector3 Palm, float LooksDown);

    private static Grasp HowToHold(CarriedGear load) => load switch
    {
        CarriedGear.Missile => new("BossTablet", new(0f, 0.12f, 0.40f), new(32f, 0f, 0f), 0.62f, new(0.15f, 0.10f, 0.34f), new(-1f, 0f, 0.3f), 34f),
        CarriedGear.GrenadeSentry => new("GrenadeSentry", new(0f, -0.50f, 0.54f), default, 0.58f, new(0.17f, -0.02f, 0.48f), new(-1f, 0f, 0f), 8f),
        _ => new("SentryGun", new(0f, -0.50f, 0.54f), default, 0.58f, new(0.17f, -0.02f, 0.48f), new(-1f, 0f, 0f), 8f),
    };

    /// <summary>One load goes before the next is taken up.</summary>
    private void TakeLoad(CarriedGear wanted, float delta)
    {
        _loadUp = Maths.MoveTowards(_loadUp, wanted != CarriedGear.None && wanted == _loadShown ? 1f : 0f, delta / LoadTime);
        if (_loadUp <= 0f && wanted != _loadShown)
        {
            if (_load.Exists()) _load.Destroy();
            _load = null;
            _loadShown = wanted;
            if (wanted == CarriedGear.None || Templates.Find(HowToHold(wanted).Model) is not { } model) return;
            var hold = HowToHold(wanted);
            _load = model.Spawn(parent: _body!.Torso);
            _load.Transform.SetLocalPose(hold.At, Look.Euler(hold.Turn));
            _load.Transform.LocalScale = new Vector3(hold.Size);
            if (IsOwn) LeaveShadow(_load.Transform);
        }

        if (_load.Exists() && _load.ActiveSelf != _loadUp > 0.3f) _load.SetActive(_loadUp > 0.3f);
    }

    private void HoldLoad(ref HumanoidPuppet.Frame frame)
    {
        if (_loadUp <= 0f) return;
        var (body, hold, up) = (_body!, HowToHold(_loadShown), Maths.SmoothStep(0f, 1f, _loadUp));
        // Before somebody who lies, it stands on the ground.
        var at = body.Torso.TransformPoint(hold.At);
        var lift = Vector3.UnitY * Math.Max(0f, Transform.Position.Y - at.Y);
        if (_load.Exists()) _load.Transform.Position = at + lift;
        frame.rightHand = Reach(frame.rightHand, HumanBone.RightHand, hold.Hand);
        frame.leftHand = Reach(frame.leftHand, HumanBone.LeftHand, hold.Hand with { X = -hold.Hand.X });
        (frame.rightHandOff, frame.handDirL, frame.handDirR) = (0f, Vector3.Zero, Vector3.Zero);
        (frame.palmR, frame.palmL) = (body.Torso.TransformDirection(hold.Palm), body.Torso.TransformDirection(hold.Palm with { X = -hold.Palm.X }));
        frame.aimDir = body.AimDirection(hold.LooksDown * up);

        Vector3 Reach(Vector3? from, HumanBone hand, Vector3 to) => Vector3.Lerp(from ?? body.Puppet.Bone(hand)!.Position, body.Torso.TransformPoint(to) + lift, up);
    }
}

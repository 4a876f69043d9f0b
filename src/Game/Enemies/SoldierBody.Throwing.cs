namespace Quellor;

// What he holds up before he throws it. Cans hiss already, so that one sees from afar what is coming.
public sealed partial class SoldierBody
{
    /// <summary>Metres from the wrist to the middle of what the hand holds.</summary>
    private const float InFist = 0.1f;

    private static readonly Color GasHiss = new(0.72f, 0.85f, 0.3f, 0.8f), SmokeHiss = new(0.85f, 0.86f, 0.88f, 0.8f), SignalHiss = new(0.95f, 0.22f, 0.14f, 0.9f);

    private SceneObject? _inHand;

    private bool WindsUp => _role == EnemyRole.Censer ? Mind.Live() is { SpecialWindingUp: true } : Mind.Live() is { GrenadeWindingUp: true };

    /// <summary>The thing's template, and what comes out of it.</summary>
    private (string Model, Color? Hiss) Throws =>
        _role == EnemyRole.Censer ? ("GasCanister", GasHiss)
        : _role == EnemyRole.Leader ? ("SignalCanister", SignalHiss)
        : Mind.Live() is { HoldsSmoke: true } ? ("SmokeCanister", SmokeHiss)
        : Type is { fragGrenades: > 0 } ? ("FragGrenade", null)
        : ("StunGrenade", null);

    /// <summary>After the arms have been posed: it goes with the hand.</summary>
    private void HoldThrown()
    {
        if (!WindsUp)
        {
            LetGoOfThrown();
            return;
        }

        var left = _role == EnemyRole.Censer;
        Vector3 elbow = _body.Puppet.Bone(left ? HumanBone.LeftLowerArm : HumanBone.RightLowerArm)!.Position, wrist = _body.Puppet.Bone(left ? HumanBone.LeftHand : HumanBone.RightHand)!.Position;
        if (!_inHand.Exists()) _inHand = TakeOut(wrist);
        _inHand.Transform.SetPose(wrist + (wrist - elbow).Direction() * InFist, _body.Torso.Rotation);
    }

    private SceneObject TakeOut(Vector3 hand)
    {
        AudioPlayer.Cue3D("Weapons/grenade__pin", Sfx.MagOut, hand, 0.9f, 1.8f, 35f);
        var (model, hiss) = Throws;
        var thing = new SceneObject("In hand", Transform);
        thing.Transform.Position = hand;
        Templates.Find(model)?.Spawn(hand, Quaternion.Identity, thing.Transform);
        if (hiss is { } colour) Canister.Hiss(thing.Transform, colour);
        return thing;
    }

    private void LetGoOfThrown()
    {
        if (_inHand.Exists()) _inHand.Destroy();
        _inHand = null;
    }
}

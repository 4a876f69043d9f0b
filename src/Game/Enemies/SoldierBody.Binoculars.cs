/*
 * Moves an observer's binoculars between chest and eyes. HoldBinoculars turns one raised share, 0
 * to 1, into their pose, the hands' targets and whether the gun shows, then lets Flash drive the
 * lenses. BuildBinoculars must have run first; otherwise it returns at once.
 */
namespace Quellor;

// An observer lifts his binoculars. Their lenses flash at whoever he might be looking at, faster the longer he does.
public sealed partial class SoldierBody
{
    /// <summary>Shares a second by which they go up and down.</summary>
    private const float RaiseRate = 4f;

    /// <summary>Seconds after which the flashes come fastest; how often they come at first, and then, a second.</summary>
    private const float Certain = 4f, SlowFlashes = 1.2f, FastFlashes = 4.5f;

    private Transform? _binoculars;
    private MeshRenderer? _lenses;
    private float _binocularsUp;
    private float _observesFor;
    private float _flashPhase;

    private bool Observes => Preview?.binoculars ?? (_wanted.Binoculars || Mind.Live() is { ObserverObserving: true });

    private void BuildBinoculars()
    {
        _binoculars = new SceneObject("Binoculars", Transform).Transform;
        Templates.Find("Binoculars")?.Spawn(_binoculars.Position, _binoculars.Rotation, _binoculars);
        // Child of the body, not of the binoculars, so RemoveBinoculars has to destroy it
        // separately.
        _lenses = Primitives.Make("Lenses", Primitives.Quad, FxMaterials.Glint, Transform).Get<MeshRenderer>()!;
        (_lenses.Shadows, _lenses.Enabled) = (ShadowMode.Off, false);
    }

    private void RemoveBinoculars()
    {
        if (_binoculars.Exists()) _binoculars.Object.Destroy();
        if (_lenses.Exists()) _lenses.Object.Destroy();
        (_binoculars, _lenses, _binocularsUp, _observesFor) = (null, null, 0f, 0f);
    }

    /// <summary>They hang before the chest, or are held to the eyes with both hands.</summary>
    private void HoldBinoculars(ref HumanoidPuppet.Frame frame, float pitch, float delta)
    {
        if (!_binoculars.Exists()) return;
        // Drops to 0 at once when he stops, while the binoculars take a quarter of a second to
        // sink.
        _observesFor = Observes ? _observesFor + delta : 0f;
        _binocularsUp = Maths.MoveTowards(_binocularsUp, Observes ? 1f : 0f, RaiseRate * delta);
        var (size, up) = (_body.Root.Scale.Y, Maths.SmoothStep(0f, 1f, _binocularsUp));
        var ahead = Vector3.Transform(Transform.Forward, Look.Around(Transform.Right, Math.Clamp(pitch, -30f, 30f)));
        var above = Vector3.Cross(ahead, Transform.Right);
        var eyes = _body.Puppet.Bone(HumanBone.Head)!.Position + (ahead * 0.15f + above * 0.07f) * size;
        var chest = _body.Chest.Position + (Transform.Forward * 0.17f - Vector3.UnitY * 0.08f) * size;
        _binoculars.SetPose(Vector3.Lerp(chest, eyes, up), Quaternion.Slerp(Look.Along(-Vector3.UnitY, Transform.Forward), Look.Along(ahead, above), up));
        // Comes before the return below, so that the lenses also go dark on the way down.
        Flash(ahead, delta);
        // While the pistol is out, ShowSidearm keeps the gun hidden, and this must not show it
        // again.
        if (_primary is not null && !_sidearmShown) _primary.root.Object.SetActive(up < 0.5f && _gunAway < 0.5f);
        if (up <= 0.01f) return;
        var grip = _binoculars.Position - (above * 0.03f + ahead * 0.02f) * size;
        // Blends from the hand's present target, else its hold on the gun, else the grip itself,
        // so that the hand doesn't jump.
        frame.rightHand = Vector3.Lerp(frame.rightHand ?? RightAtGun ?? grip, grip + Transform.Right * (0.06f * size), up);
        frame.leftHand = Vector3.Lerp(frame.leftHand ?? LeftAtGun ?? grip, grip - Transform.Right * (0.06f * size), up);
    }

    private void Flash(Vector3 ahead, float delta)
    {
        _lenses!.Enabled = _binocularsUp > 0.9f && Camera.Main.Exists();
        if (!_lenses.Enabled) return;
        // Adding up the phase keeps the flashes smooth as their rate changes; after 2 s it is 2.85
        // a second.
        _flashPhase += Maths.Lerp(SlowFlashes, FastFlashes, Maths.Clamp01(_observesFor / Certain)) * delta;
        // The cube makes short peaks: halfway through the swing, 0.5 becomes 0.125.
        var pulse = MathF.Pow(0.5f + 0.5f * MathF.Sin(MathF.Tau * _flashPhase), 3f);
        var at = _binoculars!.Position + ahead * 0.1f;
        _lenses.Transform.SetPose(at, Look.Along(at - Camera.Main!.Transform.Position));
        _lenses.Transform.LocalScale = new Vector3(0.12f + 0.38f * pulse);
    }
}

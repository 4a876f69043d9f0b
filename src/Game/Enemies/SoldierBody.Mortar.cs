namespace Quellor;

// Two men at a mortar: one keeps it aimed, the other lets round after round fall into the barrel.
public sealed partial class SoldierBody
{
    /// <summary>Shares a second by which hands go to the mortar, and a round to its muzzle.</summary>
    private const float MortarRate = 4f, LoadRate = 3.5f;

    private float _atMortar, _reach;
    private Transform? _round;

    /// <summary>He kneels at his mortar, or at his heavy gun.</summary>
    private bool CrewKneels => _role is EnemyRole.MortarCrew or EnemyRole.GunCrew && Mind.Live() is { SpecialWindingUp: true };

    private void LetGoOfRound()
    {
        if (_round.Exists()) _round.Object.Destroy();
        (_round, _atMortar, _reach) = (null, 0f, 0f);
    }

    private void HoldMortar(ref HumanoidPuppet.Frame frame, float delta)
    {
        if (_role != EnemyRole.MortarCrew) return;
        var works = CrewKneels;
        var pit = works || _atMortar > 0f ? MortarPit.Near(Transform.Position) : null;
        _atMortar = Maths.MoveTowards(_atMortar, works && pit is not null ? 1f : 0f, MortarRate * delta);
        if (_primary is not null && !_sidearmShown) _primary.root.Object.SetActive(_atMortar < 0.5f);
        _reach = Maths.MoveTowards(_reach, works && pit is { IsLoading: true } ? 1f : 0f, LoadRate * delta);
        if (pit is null || _atMortar <= 0.01f) return;
        var (size, up, share) = (_body.Root.Scale.Y, Vector3.UnitY, Maths.SmoothStep(0f, 1f, _atMortar));
        var side = Vector3.Dot(Transform.Position - pit.Transform.Position, pit.Transform.Right) < 0f ? -1f : 1f;
        var barrel = pit.Muzzle - up * 0.32f + pit.Transform.Right * (0.07f * side);
        var lap = _body.Chest.Position + (Transform.Forward * 0.30f - up * 0.12f) * size;
        // Who stands to the right of it loads.
        var loads = side > 0f;
        var drop = Vector3.Lerp(lap, pit.Muzzle + up * 0.16f, Maths.SmoothStep(0f, 1f, _reach));
        var (left, right) = loads ? (barrel, drop) : (lap - Transform.Right * 0.1f, barrel);
        frame.leftHand = Vector3.Lerp(frame.leftHand ?? LeftAtGun ?? left, left, share);
        frame.rightHand = Vector3.Lerp(frame.rightHand ?? RightAtGun ?? right, right, share);
        frame.palmL = frame.palmR = frame.handDirL = frame.handDirR = Vector3.Zero;
        if (loads && !_round.Exists()) _round = Templates.Find("MortarRound")?.Spawn(parent: Transform).Transform;
    }

    /// <summary>After the hands have moved.</summary>
    private void HoldRound()
    {
        if (!_round.Exists()) return;
        // What he has just let go is gone, until his hand comes down for the next.
        var holds = CrewKneels && _atMortar > 0.9f && (_reach < 0.4f || MortarPit.Near(Transform.Position) is { IsLoading: true });
        if (_round.Object.ActiveSelf != holds) _round.Object.SetActive(holds);
        if (holds) _round.SetPose(_body.Puppet.Bone(HumanBone.RightHand)!.Position + Transform.Forward * 0.06f - Vector3.UnitY * 0.2f, Quaternion.Identity);
    }
}

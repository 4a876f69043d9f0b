namespace Quellor;

// The two of a heavy gun: what each carries on the way, and their hands once it stands.
public sealed partial class SoldierBody
{
    private const float GunHandsRate = 3.5f;

    /// <summary>Metres to the gun from which he can reach its grips.</summary>
    private const float AtGrips = 1.3f;

    private Transform? _gunLoad, _tripodLoad;
    private float _atGun;
    private bool _hasPutDown;

    /// <summary>1 while his hands are on its grips, 0 at its belt.</summary>
    private float _onGrips;

    /// <summary>He stands behind the heavy gun and fires it. Blinded, or in a leap from a grenade, he lets go of it.</summary>
    private bool MansGun => _role == EnemyRole.GunCrew && Mind.Live() is { IsRevealed: true, IsDead: false, IsFlashed: false, IsDiving: false }
        && HeavyGun.Near(Transform.Position) is { IsReady: true } gun && Maths.FlatDistance(gun.Transform.Position, Transform.Position) <= AtGrips;

    private void TakeLoads()
    {
        (_gunLoad, _tripodLoad, _atGun, _hasPutDown) = (null, null, 0f, false);
        if (_role != EnemyRole.GunCrew) return;
        (_gunLoad, _tripodLoad) = (_body.Root.FindDeep("GunLoad"), _body.Root.FindDeep("TripodLoad"));
        ShowLoad();
    }

    /// <summary>One has the gun, the other its tripod, until they put them down. Whoever leaves them doesn't take them along.</summary>
    private void ShowLoad()
    {
        var set = _hasPutDown |= HeavyGun.Near(Transform.Position) is not null;
        var second = Mind.Live() is { CarriesTripod: true };
        if (_gunLoad.Exists() && _gunLoad.Object.ActiveSelf == (set || second)) _gunLoad.Object.SetActive(!set && !second);
        if (_tripodLoad.Exists() && _tripodLoad.Object.ActiveSelf == (set || !second)) _tripodLoad.Object.SetActive(!set && second);
    }

    private void HoldHeavyGun(ref HumanoidPuppet.Frame frame, float delta)
    {
        if (_role != EnemyRole.GunCrew) return;
        ShowLoad();
        var mans = MansGun;
        var works = mans || CrewKneels;
        var gun = works || _atGun > 0f ? HeavyGun.Near(Transform.Position) : null;
        if (works) _onGrips = Maths.MoveTowards(_onGrips, mans ? 1f : 0f, _atGun > 0f ? GunHandsRate * delta : 1f);
        _atGun = Maths.MoveTowards(_atGun, works && gun is not null ? 1f : 0f, GunHandsRate * delta);
        if (_primary is not null && !_sidearmShown) _primary.root.Object.SetActive(_atGun < 0.5f);
        Muzzle = mans && gun?.MuzzlePart.Live() is { } muzzle ? muzzle : _primary?.muzzle;
        if (gun is null || _atGun <= 0.01f) return;
        var (share, onGrips) = (Maths.SmoothStep(0f, 1f, _atGun), Maths.SmoothStep(0f, 1f, _onGrips));
        // Who doesn't fire it feeds the belt, or screws it together.
        var left = Vector3.Lerp(gun.Belt, gun.GripLeft, onGrips);
        var right = Vector3.Lerp(gun.Belt - Transform.Right * 0.1f + Vector3.UnitY * 0.05f, gun.GripRight, onGrips);
        frame.leftHand = Vector3.Lerp(frame.leftHand ?? LeftAtGun ?? left, left, share);
        frame.rightHand = Vector3.Lerp(frame.rightHand ?? RightAtGun ?? right, right, share);
        frame.palmL = frame.palmR = frame.handDirL = frame.handDirR = Vector3.Zero;
        frame.fistL = frame.fistR = onGrips > 0.5f;
    }
}

namespace Quellor;

// The dead body as a ragdoll: how it starts, what throws it, how it is heard to land.
public sealed partial class SoldierBody
{
    private Ragdoll? _ragdoll;
    private float _chestHeight;

    /// <summary>Lets the body go and drops the gun. False while too many others are falling.</summary>
    private bool GoLimp(bool priority = false)
    {
        if (_ragdoll.Exists()) return true;
        if (!_root.Exists() || _animator.Live()?.Skeleton.Live() is not { } body) return false;
        var weight = _isHeavy ? 1.8f : _isArmored ? 1.2f : _isBastion ? 1.25f : 1f;
        var gun = HeldGun(body);
        // Or the neck would stay bent as the last hit left it.
        _puppet!.AddHeadRotation(-_lastHeadAdd);
        _lastHeadAdd = Vector3.Zero;
        _ragdoll = Ragdoll.Create(body, new Ragdoll.Setup(_root, _velSmoothed, weight, 0.6f * _root.Scale.Y), priority);
        if (!_ragdoll.Exists()) return false;
        _deathMode = DeathMode.Limp;
        TakeGearAlong(_ragdoll);
        if (gun is not null && GunArt.LocalBounds(gun) is { IsEmpty: false } size) _ragdoll.AddProp(gun, size, _isHeavy ? 14f : 3.5f);
        DropShield(_ragdoll);
        return true;
    }

    /// <summary>The gun with all that is on it.</summary>
    private Transform? HeldGun(Skeleton body)
    {
        var hand = body.Bone(HumanBone.RightHand);
        for (var at = Muzzle.Live(); at is not null; at = at.Parent)
            if (ReferenceEquals(at.Parent, hand) || ReferenceEquals(at.Parent, _gunPivot)) return at;
        return null;
    }

    /// <summary>What hung on the torso's pivot hangs on the fallen chest, with its lamps out.</summary>
    private void TakeGearAlong(Ragdoll fallen)
    {
        if (!_torso.Exists() || fallen.ChestBone.Live() is not { } chest) return;
        for (var i = _torso.Children.Count - 1; i >= 0; i--)
        {
            var gear = _torso.Children[i];
            if (ReferenceEquals(gear, _head) || ReferenceEquals(gear, _armL) || ReferenceEquals(gear, _armR) || ReferenceEquals(gear, _gunPivot)) continue;
            gear.SetParent(chest);
            if (gear.Object.Get<Light>() is { } lamp) lamp.Enabled = false;
        }
    }

    private void Push(Vector3 point, Vector3 way, float impulse)
    {
        _ragdoll!.Buckle(1f);
        _ragdoll.Hit(point, way, impulse, headshot: false);
    }

    /// <summary>Somebody who lies already only slumps.</summary>
    private void FallFromGround(float height, float impulse, bool headshot)
    {
        if (GoLimp(priority: true)) _ragdoll!.Hit(_root!.Position + Vector3.UnitY * height, _deathDir, impulse, headshot);
    }

    /// <summary>The hit that killed throws the body: along the shot, or folded up against it after one in the head.</summary>
    private void Throw(in DamageInfo hit, bool blast)
    {
        if (blast)
        {
            _ragdoll!.Buckle(0.5f);
            Blast(hit);
            return;
        }

        if (!_deathReliable)
        {
            Push(Chest, _deathDir, 25f);
            return;
        }

        _ragdoll!.Buckle(1f);
        _ragdoll.Hit(hit.point == Vector3.Zero ? Chest : hit.point, _deathDir, DeathRules.Impulse(hit), _deathHeadshot);
        if (_deathHeadshot) _ragdoll.Crumple(-_deathDir, 1f);
    }

    private void Blast(in DamageInfo hit) =>
        _ragdoll!.Blast(DeathRules.BlastCenter(hit, Transform.Position, _deathDir), (_isHeavy ? 0.6f : 1f) * Maths.Clamp01(hit.amount / 100f));

    /// <summary>A thud when the chest comes down, or when it has stopped on something.</summary>
    private void ListenForFall(float delta)
    {
        if (_bodyFallDone || _ragdoll.Live()?.ChestBone.Live() is not { } chest || delta <= 0f) return;
        var at = chest.Position;
        var falling = _deathT <= delta || (at.Y - _chestHeight) / delta <= -0.2f;
        _chestHeight = at.Y;
        if (_deathT < 0.12f) return;
        if (_deathT > 3f) _bodyFallDone = true;
        else if (Physics.Ray(at, -Vector3.UnitY, 0.35f * _root!.Scale.Y, Combatant.EnvMask, out var ground)) PlayBodyFall(ground.Point);
        else if (_deathT > 0.5f && !falling) PlayBodyFall(at);
    }
}

namespace Quellor;

// What a gun leaves behind: cases, empty magazines, smoke. All of it falls in the world, so it is carried there from the view of the gun.
public sealed partial class WeaponViewModel
{
    /// <summary>Seconds after a shot until hands have opened a pump or a bolt.</summary>
    private const float PumpOpens = 0.36f, BoltOpens = 0.5f;

    private const float MostHeat = 10f, SmokesAbove = 1.5f, Cooling = 1.6f;

    private float _heat, _wisp, _ejectAt = -1f;
    private int _burst;

    /// <summary>Where something that the gun's own camera sees has to be for the world's camera to see it in the same place.</summary>
    private Vector3 InWorld(Vector3 point)
    {
        if (!_rig.Exists() || !_rig.cam.Exists() || !_rig.viewModelCam.Exists()) return point;
        var seen = _rig.viewModelCam.WorldToViewport(point);
        return seen.Z > 0.02f ? _rig.cam.ViewportToWorld(seen) : point;
    }

    /// <summary>What falls keeps the player's speed. On the ground that is level, though the motor presses downwards.</summary>
    private Vector3 Moving => !_motor.Exists() ? Vector3.Zero : _motor.IsGrounded ? _motor.Velocity.Flat() : _motor.Velocity;

    private void CountShot(WeaponInstance gun)
    {
        var now = Clock.Time;
        var isNew = now - _lastShot > FeelV4Punch.BurstGap;
        _lastShot = now;
        // A string burns no powder.
        if (gun.data.rewardMech == RewardGunMech.Crossbow) return;
        _burst = isNew ? 1 : _burst + 1;
        var warmth = gun.data.weaponClass switch { WeaponClass.Shotgun => 3f, WeaponClass.Sidearm => 0.7f, _ => 1f };
        _heat = Math.Min(MostHeat, _heat + warmth * (gun.Suppressed ? 1.5f : 1f));
        if (gun.data.revolver || RewardGunRules.NoBrass(gun.data.rewardMech) || RewardGunRules.Projectile(gun.data.rewardMech)) return;
        if (gun.data.IsPump) _ejectAt = now + PumpOpens;
        else if (gun.data.IsBolt) _ejectAt = now + BoltOpens;
        else EjectShell();
    }

    private void TickBarrel(float delta)
    {
        var now = Clock.Time;
        _heat = Math.Max(0f, _heat - Cooling * delta);
        if (_ejectAt > 0f && now >= _ejectAt)
        {
            _ejectAt = -1f;
            EjectShell();
        }

        if (_hidden || !FxQuality.BarrelSmoke) return;
        if (_heat > SmokesAbove && now - _lastShot > 0.15f && (_wisp -= delta) <= 0f)
        {
            _wisp = Dice.Effects.Range(0.05f, 0.09f);
            Fx.BarrelWisp(InWorld(Muzzle.Position), Vector3.UnitY, 0.125f * _heat);
        }

        if (_burst < 1 || now - _lastShot <= FeelV4Punch.PuffDelay) return;
        var puffs = FeelV4Punch.PuffCount(_kind, _burst, FxQuality.ParticleScale, barrelSmoke: true);
        _burst = 0;
        var forward = _gunRoot.Forward;
        for (var i = 0; i < puffs; i++) Fx.BarrelWisp(InWorld(Muzzle.Position + forward * (0.01f + 0.015f * i)), forward * 1.6f + Vector3.UnitY * 0.6f, 1f);
    }

    /// <summary>To the right and up, faster from long guns.</summary>
    private void EjectShell()
    {
        if (_hidden || _art is null || _gun is null) return;
        var dice = Dice.Effects;
        var (aside, up, back) = _gun.data.weaponClass switch
        {
            WeaponClass.Sidearm => (dice.Range(1.7f, 2.3f), dice.Range(1f, 1.4f), dice.Range(0.1f, 0.4f)),
            WeaponClass.Shotgun => (dice.Range(1f, 1.5f), dice.Range(0.8f, 1.2f), dice.Range(0.2f, 0.5f)),
            _ => (dice.Range(2f, 2.6f), dice.Range(0.9f, 1.3f), dice.Range(0.1f, 0.5f)),
        };
        var barrel = _gunRoot.Forward;
        Fx.EjectShell(_gun.data, InWorld(((_leftNext ? _arms?.AkimboEject : null) ?? _art.eject).Position), _gunRoot.Right * aside + _gunRoot.Up * up - barrel * back + Moving, barrel);
    }

    /// <summary>The empty one falls; the hand brings another.</summary>
    private void DropMagazine(Transform magazine)
    {
        if (_hidden) return;
        var dice = Dice.Effects;
        var velocity = Moving - _gunRoot.Up * dice.Range(0.7f, 1.2f) + _gunRoot.Right * dice.Range(-0.15f, 0.3f) + Transform.Forward * dice.Range(0.05f, 0.25f);
        MagDrops.Drop(magazine, InWorld(magazine.Position), magazine.Rotation, velocity);
    }

    /// <summary>All cases of a revolver at once.</summary>
    private void DropCases()
    {
        Span<Vector3> chambers = stackalloc Vector3[_gun!.data.magSize];
        if (_hidden || !_arms!.RevolverCases(chambers)) return;
        foreach (var chamber in chambers)
            Fx.EjectShell(_gun.data, InWorld(chamber), Moving - _gunRoot.Forward * Dice.Effects.Range(0.6f, 1f) + Dice.Effects.InsideSphere() * 0.25f, _gunRoot.Forward);
    }

    private void ResetBarrel() => (_heat, _burst, _ejectAt) = (0f, 0, -1f);
}

namespace Quellor;

// Bursts, and when not to fire: at nothing, at walls, and never past a friend.
public sealed partial class CompanionAI
{
    /// <summary>Metres from the line of fire at which a friend is safe.</summary>
    private const float FriendWidth = 0.75f;

    private const float RecoilControl = 0.6f;
    private const int ShotsAtOnce = 3;

    private int _burstLeft;
    private float _burstPauseUntil, _nextTap, _nextLineCheck;
    private float _lastShotTime = -99f, _blockedAt = -99f, _lastKillCall = -99f;

    /// <summary>A companion has fired, with whatever he carries.</summary>
    public static Signal<CompanionAI> Fired { get; } = new();

    /// <summary>Somebody of the own side stands in the way of a shot.</summary>
    /// <param name="orLies">Whoever is down counts, too.</param>
    public bool FriendInLine(Vector3 eye, Vector3 way, float distance, bool orLies = true)
    {
        foreach (var friend in Combatant.PlayerSide)
        {
            if (friend == Combatant || !friend.IsActive || (friend.IsDowned && !orLies)) continue;
            var to = friend.ChestPoint - eye;
            var along = Vector3.Dot(to, way);
            if (along > 0f && along <= distance + 0.5f && (to - way * along).LengthSquared() < FriendWidth * FriendWidth) return true;
        }

        return false;
    }

    /// <summary>The middle of what he last fired at, from before he hit it.</summary>
    public Vector3 FiredAt { get; private set; }

    /// <summary>He has fired his gun, or something else.</summary>
    internal void TellFired(Vector3 at)
    {
        (_lastShotTime, FiredAt) = (Clock.Time, at);
        Fired.Raise(this);
    }

    private void TryShoot(Vector3 eye, Vector3 wanted)
    {
        if (Current is not { } gun || !MayFire || Clock.Time < _reactsAt) return;
        if (gun.IsEmpty || (gun.IsReloading && !gun.data.reloadPerShell)) return;
        var distance = Vector3.Distance(eye, _target!.body.ChestPoint);
        if (distance > 1.1f * EffectiveRange(gun.data)) return;
        if (Look.Angle(_aimDirection, wanted) > Math.Max(0.8f, MathF.Atan2(0.25f, Math.Max(1f, distance)) * Maths.RadiansToDegrees)) return;
        if (!StillSeesIt(eye, gun)) return;

        // Neither where the shot goes nor where he means it to go.
        if (FriendInLine(eye, ShotWay, distance) || FriendInLine(eye, (_target.body.ChestPoint - eye).Direction(), distance)) _blockedAt = Clock.Time;
        else Fire(gun, eye, _target.body.ChestPoint);
    }

    /// <summary>His gun is in his hands, and nothing forbids him to use it.</summary>
    private bool MayFire
    {
        get
        {
            if (_equipLeft > 0f || _sprints || ProneBusy || TutorialCoach.WrenHoldFire) return false;
            foreach (var kit in _kits)
                if (kit.HoldsGun) return false;
            return true;
        }
    }

    /// <summary>Where his gun points, as far as the recoil has thrown it off.</summary>
    private Vector3 ShotWay => Vector3.Transform(_aimDirection, Look.Around(Vector3.UnitY, _recoilYaw) * Look.Around(RightOf(_aimDirection), -_recoilPitch));

    /// <summary>Goes on with a burst, or begins the next one when it is time.</summary>
    private void Fire(WeaponInstance gun, Vector3 eye, Vector3 at)
    {
        var (now, distance) = (Clock.Time, Vector3.Distance(eye, at));
        if (_burstLeft < 1)
        {
            if (now < _burstPauseUntil) return;
            _burstLeft = NewBurst(gun.data, distance);
        }

        if (!gun.data.automatic && !gun.BurstActive)
        {
            if (now < _nextTap) return;
            gun.ReleaseTrigger();
        }

        var way = ShotWay;
        var muzzle = Body.MuzzlePosition ?? eye + _aimDirection * 0.6f;
        for (var shot = 0; shot < ShotsAtOnce; shot++)
        {
            if (!gun.TryFire(Clock.PreciseTime, new ShotAim(eye, way, Vector3.Cross(way, RightOf(_aimDirection)), Spread(gun), muzzle), Object, Team.Players, out var report)) return;
            OnShot(gun, report, distance);
            TellFired(at);
            if (_burstLeft < 1 || (!gun.data.automatic && !gun.BurstActive)) return;
        }
    }

    /// <summary>Looks anew a few times a second: whoever has ducked away is out of sight.</summary>
    private bool StillSeesIt(Vector3 eye, WeaponInstance gun)
    {
        if (Clock.Time < _nextLineCheck) return true;
        _nextLineCheck = Clock.Time + (_burstLeft < 1 ? 0.05f : 0.1f);
        if (Combatant.CanSee(eye, _cleanAim)) return true;
        (_target!.visible, _burstLeft) = (false, 0);
        gun.ReleaseTrigger();
        gun.CancelBurst();
        return false;
    }

    /// <summary>Degrees.</summary>
    private float Spread(WeaponInstance gun)
    {
        var moves = Maths.Clamp01(Walk.Velocity.Length() / 4.6f);
        var spread = moves * gun.data.moveSpreadPenalty * (1f - 0.75f * _adsBlend) + Maths.Lerp(gun.data.hipSpread, gun.data.adsSpread, _adsBlend) + gun.Bloom * (1f - 0.65f * _adsBlend);
        if (_inCover && _spotLow) spread *= 0.8f;
        return _prone ? spread * 0.7f : spread;
    }

    private bool SingleShots(WeaponData gun) => (Def.singleShots && gun.weaponClass == WeaponClass.Marksman) || IsCloseGun(gun);

    private bool IsCloseGun(WeaponData gun) => Def.HasCloseGun && gun.displayName == Def.closeGun;

    private int NewBurst(WeaponData gun, float distance)
    {
        if (SingleShots(gun)) return 1;
        if (Def.burst > 0 && gun is { automatic: true, weaponClass: WeaponClass.Rifle or WeaponClass.LMG }) return Def.burst;
        if (gun.pellets > 1) return Dice.Rules.Range(1, 3);
        if (gun.IsBurst) return gun.burstCount * (distance < 15f ? Dice.Rules.Range(1, 3) : 1);
        if (!gun.automatic) return distance < 15f ? Dice.Rules.Range(3, 6) : Dice.Rules.Range(2, 4);
        return distance < 12f ? Dice.Rules.Range(5, 10) : distance < 30f ? Dice.Rules.Range(3, 7) : Dice.Rules.Range(2, 5);
    }

    private float BurstPause(WeaponData gun, float distance)
    {
        var pause = SingleShots(gun) ? (IsCloseGun(gun) ? Def.closeGunShotPause : Def.shotPause) * Dice.Rules.Range(0.85f, 1.15f)
            : !gun.automatic ? Dice.Rules.Range(0.25f, 0.5f)
            : distance < 12f ? Dice.Rules.Range(0.15f, 0.3f)
            : distance < 30f ? Dice.Rules.Range(0.3f, 0.55f)
            : Dice.Rules.Range(0.5f, 0.9f);
        return pause * (1f + 0.8f * _suppression);
    }

    private void OnShot(WeaponInstance gun, in ShotReport report, float distance)
    {
        var data = gun.data;
        var kick = (1f - 0.4f * _adsBlend) * (1f - RecoilControl);
        _burstLeft--;
        _recoilPitch += kick * data.recoilVertical;
        _recoilYaw += kick * data.recoilHorizontal * Dice.Rules.Range(-1f, 1f);
        if (_burstLeft < 1) _burstPauseUntil = Clock.Time + BurstPause(data, distance);
        if (!data.automatic) _nextTap = Clock.Time + (data.IsBurst ? data.burstDelay : data.FireInterval) + Dice.Rules.Range(0.05f, 0.16f) + 0.004f * distance;
        if (report.kills < 1) return;
        ThinkSoon();
        _reactsAt = Clock.Time + Dice.Rules.Range(0.12f, 0.25f);
        if (Clock.Time - _lastKillCall <= 12f || !Dice.Rules.Chance(0.35f) || _target?.enemy == _focus) return;
        _lastKillCall = Clock.Time;
        Say(CompanionVoice.Line.Kill, Place);
    }
}

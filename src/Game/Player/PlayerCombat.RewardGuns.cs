/*
 * Handles what the map-paid guns do beyond plain firing, along two paths. UseRewardGun comes first
 * in a frame: it drops state left by another gun, then spins, charges, locks or launches for the
 * gun in hand. Guns that launch something set _triggerWaits, which makes Shoot return before it
 * fires, and send their shot through LaunchReward instead. The others leave the shot to Shoot,
 * which reads _triggerWaits and calls AfterRewardShot for the answering akimbo shot. Bolts, levels
 * and the shell arc are looked after on the same pass, whichever gun is held.
 */
namespace Quellor;

// The guns that maps pay, and what each does beside firing: two at once, barrels that spin up, bolts of two kinds, rockets that lock on.
public sealed partial class PlayerCombat
{
    /// <summary>Loudness of the beep that tells of a lock.</summary>
    private const float LockHeard = 0.45f;

    /// <summary>Charge from which coils are heard, and sparks a second of full ones.</summary>
    private const float ChargeHeard = 0.02f, CoilSparks = 14f;

    private readonly List<RewardBolt> _ownBolts = [];
    private readonly ThrowPreview _shellArc = new();

    /// <summary>
    /// _triggerWaits, _firesBoth and _heldTight are worked out anew on each pass of UseRewardGun;
    /// the other three carry over from frame to frame.
    /// </summary>
    private bool _triggerWaits, _firesBoth, _secondDue, _explosiveBolts, _heldTight, _spinHeard;
    private float _spin, _lock, _charge;
    /// <summary>
    /// The GunProgress.Version whose levels were last given to the guns in slots.
    /// </summary>
    private int _levelsOf = -1;

    /// <summary>The next bolt bursts.</summary>
    public bool RewardExplosiveSelected => _explosiveBolts && Current is { RewardAltLeft: > 0 };

    public Combatant? RewardLockTarget { get; private set; }

    public float RewardLockProgress => _lock;

    /// <summary>How fast the barrels turn, 0 to 1.</summary>
    public float RewardSpin => _spin;

    /// <summary>
    /// SpreadNow multiplies by this, so only the gun that sets _heldTight gets another cone from
    /// it, and only while aim is held.
    /// </summary>
    private float RewardSpreadScale => _heldTight ? RewardGunRules.AkimboAimSpread : 1f;

    /// <summary>Pace that a gun leaves to whoever carries it.</summary>
    private float RewardMoveMultiplier(WeaponData gun) =>
        gun.rewardMech == RewardGunMech.Minigun ? RewardGunRules.MoveMultiplier(gun.moveSpeedMultiplier, _spin, gun.rewardFiringMove) : gun.moveSpeedMultiplier;

    internal void RewardNoteBolt(RewardBolt bolt) => _ownBolts.Add(bolt);

    private void UseRewardGun(ref InputFrame frame, float delta)
    {
        var gun = Current!;
        var mech = gun.data.rewardMech;
        // A _triggerWaits left over from a launching gun would keep the next ordinary gun from
        // firing in Shoot.
        _triggerWaits = _heldTight = _firesBoth = false;
        // Progress belongs to the gun in hand: whoever swaps away from half-charged coils finds
        // them at 0 when he comes back.
        if (mech != RewardGunMech.Minigun) (_spin, _spinHeard) = (0f, false);
        if (mech != RewardGunMech.LockOn) (_lock, RewardLockTarget) = (0f, null);
        if (mech != RewardGunMech.Akimbo) _secondDue = false;
        if (mech != RewardGunMech.RailLance) _charge = 0f;
        RefreshRewardLevels();
        CollectBolts();
        if (mech == RewardGunMech.Thermal && Local == this && IsScoped) RewardThermal.Show();
        var canAct = !IsSwapping && !IsMeleeing && !LauncherActive && motor.Live() is not { IsSprinting: true };
        // Time may stand still in a film, and the gun stays up.
        ShowShellArc(gun, canAct && Local == this && !PlayerHud.LooksElsewhere);
        switch (mech)
        {
            case RewardGunMech.Akimbo:
                _firesBoth = frame.aimHeld;
                break;
            case RewardGunMech.AkimboIncendiary:
                _heldTight = frame.aimHeld;
                break;
            case RewardGunMech.Minigun:
                // Aim alone turns the barrels too, so they can be kept ready without a shot.
                // Reloading or an empty magazine lets them run down.
                SpinBarrels(gun, canAct && (frame.fireHeld || frame.aimHeld) && gun is { IsReloading: false, IsEmpty: false }, delta);
                break;
            case RewardGunMech.Flamethrower:
                if (Local == this && rig.Exists()) Fx.RewardFlamePose(TracerStart(), rig.AimOrigin, rig.AimForward);
                break;
            case RewardGunMech.RailLance:
                _triggerWaits = true;
                ChargeCoils(gun, canAct && frame.fireHeld && gun is { IsReloading: false, IsEmpty: false }, delta);
                break;
            case RewardGunMech.Crossbow or RewardGunMech.GrenadeLauncher or RewardGunMech.LockOn:
                _triggerWaits = true;
                if (mech == RewardGunMech.Crossbow) ChooseBolt(ref frame, gun);
                if (mech == RewardGunMech.LockOn) FollowTarget(gun.data, delta);
                // TrySpendShot has to stay last, because it takes the round: a check after it
                // could lose one without a launch. TapWaits lets a press that came slightly too
                // early still count.
                if ((frame.firePressed || TapWaits) && GunIsUp && !LauncherActive && rig.Exists() && _gear.Exists() && gun.TrySpendShot(Clock.PreciseTime)) LaunchReward(gun);
                break;
        }
    }

    private void SpinBarrels(WeaponInstance gun, bool spinning, float delta)
    {
        _spin = RewardGunRules.Spin(_spin, spinning, delta, gun.data.rewardSpinUp);
        // Only the change from resting to spinning gives the sound; _spinHeard keeps it from
        // starting again in each frame.
        if (spinning && !_spinHeard) AudioPlayer.CueOwner(this, "Weapons/minigun__spin", Sfx.WeaponSwap, 0.5f, 0.55f, 1f);
        _spinHeard = spinning;
        _triggerWaits = !RewardGunRules.SpunUp(_spin);
    }

    /// <summary>It fires by itself as soon as the charge is complete.</summary>
    private void ChargeCoils(WeaponInstance gun, bool held, float delta)
    {
        var before = _charge;
        _charge = RewardGunRules.Charge(_charge, held, delta, gun.data.rewardChargeTime);
        // Heard once a charge, as the value climbs past ChargeHeard. The last argument is 1 for a
        // charge time of 1.5 s; the floor of 0.3 s caps it at 5 and keeps a time of zero from
        // dividing.
        if (before <= ChargeHeard && _charge > ChargeHeard) AudioPlayer.CueOwner(this, "Weapons/kite__spinup", Sfx.Beep, 0.42f, 0.9f, 1.5f / Math.Max(gun.data.rewardChargeTime, 0.3f));
        // The chance grows with charge and frame time: at full charge and a frame of 0.02 s it is
        // 1 * 14 * 0.02 = 0.28, which comes to about 14 sparks a second at any frame rate.
        if (viewModel.Exists() && Dice.Effects.Chance(_charge * CoilSparks * delta)) Fx.CoilCrackle(viewModel.Muzzle.Position - viewModel.Muzzle.Forward * Dice.Effects.Range(0.05f, 0.3f));
        if (!RewardGunRules.ChargedNow(before, _charge, held)) return;
        // Emptied before the checks below, so a charge is used up even if no shot can leave.
        _charge = 0f;
        // The charge is the wait here; without this the gun's own rhythm could still refuse the
        // shot.
        gun.AllowImmediate(Clock.PreciseTime);
        if (!rig.Exists() || !_gear.Exists() || !gun.TrySpendShot(Clock.PreciseTime)) return;
        LaunchReward(gun);
        Fx.ShockMuzzle(TracerStart(), rig.AimForward);
    }

    private void ChooseBolt(ref InputFrame frame, WeaponInstance gun)
    {
        if (!frame.launcherPressed) return;
        // The press is used up here, so that code reading this frame later doesn't take it as a
        // call for the launcher as well.
        frame.launcherPressed = false;
        // With no explosive bolts left, a press can only lead to plain ones.
        _explosiveBolts = !_explosiveBolts && gun.RewardAltLeft > 0;
        OwnerSound(Sfx.WeaponSwap, 0.4f, _explosiveBolts ? 0.8f : 1.2f);
        // Nothing else says it, so what he has changed again is never read last.
        var explosive = _explosiveBolts;
        if (Local == this) PlayerHud.Local.Live()?.ShowToast(explosive ? "EXPLOSIVE BOLTS" : "BOLTS", outdated: () => _explosiveBolts != explosive);
    }

    /// <summary>
    /// Callers have already spent the round and made sure that rig and _gear exist; both are used
    /// here without asking.
    /// </summary>
    private void LaunchReward(WeaponInstance gun)
    {
        var data = gun.data;
        var (from, way) = MouthAndWay(0.3f, 0.05f);
        var muzzle = TracerStart();
        var explosive = RewardExplosiveSelected;
        // The choice was read into a local before this count: with the last bolt, 1 becomes 0 and
        // RewardExplosiveSelected turns false, yet this shot still bursts.
        if (explosive && --gun.RewardAltLeft == 0) _explosiveBolts = false;
        // A target goes along only once the lock is complete. The lock is cleared further down,
        // after it has been read here.
        _gear!.OwnerLaunchReward(data, from, way, muzzle, explosive, RewardGunRules.Locked(_lock) ? RewardLockTarget : null);
        LastShotAt = Clock.Time;
        rig!.Kick(data.recoilVertical * (1f - 0.4f * AdsBlend), Dice.Effects.Range(-data.recoilHorizontal, data.recoilHorizontal), data.recoilRecovery);
        rig.AddTraumaCapped(data.shakeOnFire, CamShake.FireStackCap);
        if (viewModel.Exists()) viewModel.PlayFire(gun, AdsBlend);
        _lock = 0f;
        HearShot(gun);
        if (data.rewardMech is not (RewardGunMech.Crossbow or RewardGunMech.RailLance)) Fx.MuzzleSmoke(muzzle, way, data);
        RaiseGunshot(this);
    }

    /// <summary>With both triggers pulled, the left gun answers the right one at once.</summary>
    private void AfterRewardShot(WeaponInstance gun)
    {
        if (gun.data.rewardMech != RewardGunMech.Akimbo) return;
        // _secondDue also keeps Shoot's loop going for a gun that isn't automatic, so the answer
        // can come in the same frame. If the first shot took the last round, there is no second.
        if (_firesBoth && !_secondDue && !gun.IsEmpty)
        {
            _secondDue = true;
            gun.AllowImmediate(Clock.PreciseTime);
            return;
        }

        // The pair pays for its pause here, after the second shot, since the first one waived it.
        if (_secondDue) gun.DelayNext(RewardGunRules.AkimboPairDelay(gun.data.rpm));
        _secondDue = false;
    }

    private void FollowTarget(WeaponData gun, float delta)
    {
        var found = AdsBlend > 0.5f && rig.Exists() ? NearestToAim(gun) : null;
        var before = _lock;
        // Another target starts from 0; only the same one builds on what was there. Without sights
        // more than half up, nothing is found.
        _lock = RewardGunRules.Lock(found == RewardLockTarget ? _lock : 0f, found.Exists(), delta, gun.rewardLockTime);
        RewardLockTarget = found;
        if (before < 1f && RewardGunRules.Locked(_lock)) OwnerSound(Sfx.Beep, LockHeard, 1.9f);
        if (Local == this) RewardLockHud.Show(RewardLockTarget, _lock);
    }

    /// <summary>Walls are asked about only for whoever would be nearer to the middle than those before.</summary>
    private Combatant? NearestToAim(WeaponData gun)
    {
        Combatant? best = null;
        // Starts at the cone's edge and shrinks with each better find: after a body at 3 degrees,
        // one at 5 is passed over without a look for walls.
        var least = gun.rewardLockCone;
        foreach (var body in Combatant.EnemySide)
        {
            if (!body.IsActive || body.Hidden || !RewardLockable(body.Object.Get<EnemyAI>())) continue;
            var way = body.ChestPoint - rig!.AimOrigin;
            var (distance, angle) = (way.Length(), Look.Angle(rig.AimForward, way));
            if (angle > least || !RewardGunRules.InCone(angle, distance, gun.rewardLockCone, gun.rewardLockRange)) continue;
            // What it fires flies through glass.
            if (Combatant.SightBlocked(rig.AimOrigin, rig.AimOrigin + way / distance * Math.Max(distance - 1f, 0f))) continue;
            (best, least) = (body, angle);
        }

        return best;
    }

    /// <summary>Whatever flies, wears a lot of steel, or leads.</summary>
    private static bool RewardLockable(EnemyAI? enemy) =>
        enemy.Exists() && !enemy.IsDead && enemy.Archetype is { } type && (enemy.Flies || enemy.IsBoss || type.Is(EnemyTraits.Plated));

    /// <summary>
    /// Called for whichever gun is held, because a swap must hide the arc too. Hiding is immediate;
    /// redrawing happens only every LauncherArcEvery frames.
    /// </summary>
    private void ShowShellArc(WeaponInstance gun, bool canAct)
    {
        var data = gun.data;
        var shows = canAct && data.rewardMech == RewardGunMech.GrenadeLauncher && rig.Exists() && AdsBlend > 0.5f && gun is { IsReloading: false, IsEmpty: false } && health.Live() is not { IsAlive: false };
        if (!shows) _shellArc.Hide();
        else if (Clock.Frame % RewardGunRules.LauncherArcEvery == 0)
            _shellArc.ShowLauncher(rig!.AimOrigin + rig.AimForward * 0.3f, rig.AimForward * data.rewardProjectileSpeed, data.rewardProjectileGravity, RewardGunRules.LauncherArcSeconds, TracerStart(), data.rewardSplash, data.rewardArmDistance);
    }

    /// <summary>Bolts that stick somewhere are picked up by walking past.</summary>
    private void CollectBolts()
    {
        // Backwards, because RemoveAt moves up the entries behind it.
        for (var i = _ownBolts.Count - 1; i >= 0; i--)
        {
            var bolt = _ownBolts[i];
            // Bolts that no longer exist pass this check too, so that their entries are dropped
            // below.
            if (bolt.Exists() && !(bolt.Stuck && RewardGunRules.PicksUp(Vector3.Distance(bolt.Transform.Position, Transform.Position + Vector3.UnitY), bolt.Explosive, bolt.StuckFor))) continue;
            // If the player no longer owns the bow this stays null; the comparison below is then
            // false, and the bolt is cleared away without giving a round.
            var bow = bolt.Exists() && Owns(bolt.Data, out var owned) ? owned : null;
            // There is room once the bow has been loaded.
            if (bow?.Reserve >= bow?.MaxReserve) continue;
            _ownBolts.RemoveAt(i);
            if (!bolt.Exists()) continue;
            if (bow?.AddAmmo(1) > 0) OwnerSound(Sfx.Pickup, 0.4f, 1.4f);
            bolt.Remove();
        }
    }

    /// <summary>Guns grow with the kills made with them, also during a match.</summary>
    private void RefreshRewardLevels()
    {
        // Levels are looked up only when the version has moved. A gun that enters slots in between
        // isn't reached by this loop.
        if (Local != this || _levelsOf == GunProgress.Version) return;
        _levelsOf = GunProgress.Version;
        foreach (var gun in slots) LevelReward(gun);
    }

    private void LevelReward(WeaponInstance gun)
    {
        if (gun.data.IsRewardGun && Local == this) gun.RewardLevel = MapRewardGuns.UpgradeLevel(gun.data);
    }

    /// <summary>Whoever has earned a gun and chosen it begins with it in place of the pistol.</summary>
    private WeaponData RewardStartGun(WeaponData gun) =>
        gun == GameAssets.I?.startingSidearm && Local == this ? MapRewardGuns.SecondaryWeapon.Live() ?? gun : gun;
}

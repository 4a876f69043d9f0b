/*
 * Fall chooses an ending from the killing hit and from how the body stands or lies, and StepDeath
 * then advances it. Stumble and Kneel pose the animated body themselves until GoLimp turns it into
 * a ragdoll, after which ListenForFall waits for the thud. GoLimp can refuse; the mode then stays
 * as it was and the next step asks again. All of them share _deathT, which starts at zero in Fall
 * and again in GoLimp, so that the same field times first the ending and then the ragdoll.
 */
namespace Quellor;

// From the last hit to a body that lies still. Some take a few more steps, heavies and bosses go to their knees; then all go limp.
public sealed partial class SoldierBody
{
    /// <summary>Seconds and metres of the last steps, and metres that have to be free beyond them.</summary>
    private const float StumbleTime = 0.6f, StumbleDistance = 0.7f, StumbleRoom = 0.35f;

    /// <summary>Seconds until a kneeling heavy has come down, and until he topples.</summary>
    private const float KneelTime = 0.75f, ToppleAfter = 0.9f;

    /// <summary>
    /// Seconds between sparks from a kneeling heavy's pack. A step longer than this gives one
    /// burst, with no catching up.
    /// </summary>
    private const float SparksEvery = 0.11f;

    private static readonly int VelX = Animator.Hash("VelX");
    private static readonly int VelZ = Animator.Hash("VelZ");
    private static readonly int Aim = Animator.Hash("Aim");

    /// <summary>Seconds since he died, or since he went limp.</summary>
    private float _deathT;

    private DeathMode _deathMode;
    private DeathRagdoll.Hit _death;
    /// <summary>
    /// Flat, and in the soldier's own space, because it moves the root locally and feeds the
    /// animator's VelX and VelZ.
    /// </summary>
    private Vector3 _stumbleDir;
    private float _nextDeathFx;
    private Ragdoll? _ragdoll;
    /// <summary>
    /// Height of the chest at the previous step, from which ListenForFall gets its vertical speed.
    /// </summary>
    private float _chestHeight;

    private enum DeathMode : byte { None, Stumble, Kneel, Acts, Limp }

    private Vector3 PackPoint => Transform.Position + Vector3.UnitY * (1.4f * _body.Root.Scale.Y) - Transform.Forward * 0.35f;

    public override void OnEnemyDespawn() => GiveWay();

    /// <summary>Whatever a dying man was still doing is over.</summary>
    internal void GiveWay()
    {
        if (IsFallen) GoLimp(priority: true);
    }

    protected override void Fall(in DamageInfo hit)
    {
        (_deathT, _nextDeathFx) = (0f, 0f);
        _body.Shock.Clear();
        PutOutLights();
        HideBlow();
        // Read before the choice below, since the branches and the later pushes rely on its
        // direction and on whether it is known.
        _death = DeathRagdoll.Read(hit, Health!, AwayFromPlayers());
        _body.Puppet.Ease(ChangeTime);
        DeathVoice();
        if (_isHeavy) BurstPack();
        // Above 0.3 he counts as lying, and only up to 0.05 may he stumble. At 0.2 he does
        // neither, and goes limp or kneels.
        var lying = Math.Max(_divePose, _body.Legs.ProneWeight);
        // The first match wins, so the order matters: somebody on the ground must be caught before
        // the endings that need him upright. GoLimp acts inside the conditions. If it refuses for
        // the one on the rope, the later cases are still tried; if it refuses at the end, he
        // kneels until there is room.
        if (_woundBlend > 0.3f) FallFromGround(0.4f, _death.Known ? 25f : 12f, headshot: false);
        else if (lying > 0.3f) FallFromGround(0.25f, _death.Known ? 22f : 10f, _death.IsHeadshot);
        else if (!_isBoss && _death.Known && lying <= 0.05f && DeathRules.Stumbles(hit, _role, Mind.Live()?.ObjectId ?? 0, Transform.Position, _body.Speed) && CanStumble(_death.Way)) BeginStumble();
        else if (_boss.Live() is ShadowCell { IsOnRope: true } && GoLimp(priority: true)) DeathRagdoll.Throw(_ragdoll!, _death, _body.ChestPoint);
        else if (!_death.IsBlast && _boss.Live() is { Ending: { Seconds: > 0f } ending }) BeginEnding(ending);
        else if ((_isHeavy || _isBoss) && !_death.IsBlast) BeginKneel();
        else if (GoLimp()) DeathRagdoll.Throw(_ragdoll!, _death, _body.ChestPoint, _isHeavy ? 0.6f : 1f);
        else BeginKneel();
    }

    protected override void LieThere()
    {
        // Keeps ListenForFall silent, as this body is already down.
        _bodyFallDone = true;
        PutOutLights();
        if (!GoLimp(priority: true)) return;
        DeathRagdoll.Throw(_ragdoll!, new DeathRagdoll.Hit(Known: false, AwayFromPlayers()), _body.ChestPoint);
        _ragdoll!.AppearAtRest();
    }

    /// <summary>
    /// Only lets go of the ragdoll. Were the reference kept, GoLimp would take the old body for the
    /// new one and return true at once.
    /// </summary>
    private void ResetDeath()
    {
        (_deathT, _deathMode, _ragdoll, _bodyFallDone) = (0f, DeathMode.None, null, false);
    }

    private void StepDeath(float delta)
    {
        // Counted before the branches, so the first step after GoLimp sees _deathT equal to delta.
        // ListenForFall relies on that.
        _deathT += delta;
        UpdateFlash(delta);
        if (_deathMode == DeathMode.Stumble) Stumble(delta);
        else if (_deathMode == DeathMode.Kneel) Kneel(delta);
        else if (_deathMode == DeathMode.Acts) PlayEnding(delta);
        else ListenForFall(delta);
    }

    /// <summary>Lets the body go and drops what he held. False while too many others are falling.</summary>
    private bool GoLimp(bool priority = false)
    {
        // A second call ends here, so nothing is dropped twice.
        if (_ragdoll.Exists()) return true;
        _ragdoll = _body.Fall(_lastHeadAdd, _isHeavy ? 1.8f : _isArmored ? 1.2f : _isBastion ? 1.25f : 1f, _isHeavy ? 14f : 3.5f, priority);
        _lastHeadAdd = Vector3.Zero;
        // Mode and clock stay untouched, so a stumble or a kneel goes on and can ask again.
        if (!_ragdoll.Exists()) return false;
        (_deathMode, _deathT) = (DeathMode.Limp, 0f);
        DropShield(_ragdoll);
        Drop(_binoculars, 1f);
        Drop(_gunLoad, 16f);
        // Forgotten, or ShowLoad could still switch the fallen gun on or off.
        _binoculars = _gunLoad = null;
        return true;
    }

    /// <summary>What hung on him falls beside him.</summary>
    /// <param name="mass">Kilograms.</param>
    private void Drop(Transform? thing, float mass)
    {
        // A load that is hidden, such as the gun on the man who has the tripod, doesn't fall.
        if (thing.Exists() && thing.Object.ActiveSelf) _ragdoll!.AddProp(thing, GunArt.LocalBounds(thing), mass);
    }

    /// <summary>Somebody who lies already only slumps.</summary>
    private void FallFromGround(float height, float impulse, bool headshot)
    {
        if (GoLimp(priority: true)) _ragdoll!.Hit(_body.Root.Position + Vector3.UnitY * height, _death.Way, impulse, headshot);
    }

    /// <summary>
    /// Needs a ragdoll, so call it only after GoLimp has returned true.
    /// </summary>
    private void Push(Vector3 point, float impulse)
    {
        _ragdoll!.Buckle(1f);
        _ragdoll.Hit(point, _death.Way, impulse, headshot: false);
    }

    /// <summary>He is on his feet, and neither a wall nor a drop is in his way.</summary>
    private bool CanStumble(Vector3 way)
    {
        if (_body.Legs.Kneeling || _body.Legs.BaseClipOwned) return false;
        var (feet, ahead) = (Transform.Position, way.Flat().Direction());
        // Two rays, at knee and chest height, look 0.7 + 0.35 = 1.05 m ahead. The third starts 0.3
        // m above the last step and reaches 0.6 m down, so the ground there may lie at most 0.3 m
        // below his feet.
        return !Physics.Ray(feet + Vector3.UnitY * 0.5f, ahead, StumbleDistance + StumbleRoom, Combatant.EnvMask, out _)
            && !Physics.Ray(feet + Vector3.UnitY * 1.3f, ahead, StumbleDistance + StumbleRoom, Combatant.EnvMask, out _)
            && Physics.Ray(feet + ahead * StumbleDistance + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.6f, Combatant.EnvMask, out _);
    }

    private void BeginStumble()
    {
        _deathMode = DeathMode.Stumble;
        _stumbleDir = Transform.InverseTransformDirection(_death.Way).Flat().Direction();
        // A shot from straight above or below leaves no flat direction; he then steps backwards.
        if (_stumbleDir == Vector3.Zero) _stumbleDir = -Vector3.UnitZ;
    }

    /// <summary>Slower and slower steps along the shot, bent over, the gun sinking.</summary>
    private void Stumble(float delta)
    {
        var part = Maths.Clamp01(_deathT / StumbleTime);
        var left = 1f - part;
        // Set from the time and not added up, so the length of a step doesn't matter. After 0.3 s
        // he has gone 0.7 * 0.75 = 0.525 m, and he reaches 0.7 m with no speed left.
        _body.Root.LocalPosition = _stumbleDir * (StumbleDistance * (1f - left * left));
        // The speed that belongs to that path, about 2.3 m/s at first and 0 at the end, so that
        // the legs match the ground covered.
        var steps = _stumbleDir * (2f * StumbleDistance / StumbleTime * left);
        var animator = _body.Puppet.anim;
        animator.Set(VelX, steps.X, 0.1f, delta);
        animator.Set(VelZ, steps.Z, 0.1f, delta);
        animator.Set(Aim, left, 0.1f, delta);
        // The jolt is complete after 0.12 s, while the slower bend grows to the end: 16 + 6 = 22
        // degrees in all.
        var struck = Math.Min(_deathT / 0.12f, 1f);
        Bow(_death.Way, 6f * part + 16f * struck, 12f * struck, delta);
        // Measured from the root, which has left Transform.Position by now. While GoLimp refuses,
        // he stays bowed at the end of his steps.
        if (part >= 1f && GoLimp()) Push(_body.Root.Position + Vector3.UnitY * (1.3f * _body.Root.Scale.Y), 30f);
    }

    /// <summary>For a heavy, and for whoever has no room yet to fall among the others.</summary>
    private void BeginKneel()
    {
        _deathMode = DeathMode.Kneel;
        _body.Puppet.anim.CrossFade(BodyStates.KneelDown, 0.15f);
    }

    private void Kneel(float delta)
    {
        _barrelSpin = Maths.MoveTowards(_barrelSpin, 0f, SlowsDying * delta);
        TurnBarrels(_barrelSpin * SpinSpeed * delta);
        var part = Maths.SmoothStep(0f, 1f, _deathT / KneelTime);
        Bow(Transform.Forward, 20f * part, 25f * part, delta);
        // Whoever kneels only for want of room doesn't wait for KneelTime; he falls as soon as
        // GoLimp lets him.
        if (!_isHeavy && !_isBoss)
        {
            if (GoLimp()) Push(_body.ChestPoint, 30f);
            return;
        }

        if (_isHeavy && _deathT >= _nextDeathFx)
        {
            _nextDeathFx = _deathT + SparksEvery;
            Fx.Impact(PackPoint, (Dice.Effects.InsideSphere() * 0.6f - Transform.Forward).Direction(), SurfaceType.Metal, false, Transform.Forward, 1f, true);
        }

        // Here _bodyFallDone means that the knees have landed, so their thud sounds once.
        if (_deathT >= KneelTime && !_bodyFallDone)
        {
            _bodyFallDone = true;
            AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, Transform.Position, 1f, 0.45f, 55f);
            Fx.Impact(Transform.Position + Transform.Forward * 0.2f + Vector3.UnitY * 0.05f, Vector3.UnitY, SurfaceType.Dirt, false, -Vector3.UnitY, 1f, true);
        }

        if (_deathT < ToppleAfter || !GoLimp()) return;
        // Cleared again, or ListenForFall would take the thud of the knees for that of the chest.
        _bodyFallDone = false;
        _ragdoll!.Sprawl(1f);
        _ragdoll.Hit(Transform.Position + Vector3.UnitY * (1.15f * _body.Root.Scale.Y) - Transform.Forward * 0.1f, Transform.Forward, 150f, headshot: false);
    }

    /// <summary>Bends the upper body to one side, over the movement that plays. The gun sinks, and the hands stay on it.</summary>
    private void Bow(Vector3 toward, float back, float head, float delta)
    {
        // Level and at right angles to the lean: for one straight ahead it is his own X axis.
        var axis = Transform.InverseTransformDirection(Vector3.Cross(Vector3.UnitY, toward.Flat()).Direction());
        var puppet = _body.Puppet;
        puppet.BeginFrame();
        _body.Hips.SetLocalPose(new Vector3(0f, ArmedBody.HipsHeight + puppet.AnimHipsDy, 0f), Quaternion.Identity);
        _body.Torso.LocalRotation = Look.Around(axis, back);
        _body.GunPivot.LocalRotation = Look.Euler(back, 0f);
        puppet.PlaceGun(Vector3.Zero, 1f);
        var frame = new HumanoidPuppet.Frame { twist = -_body.Legs.Lag, rightHand = _body.RightGrip, leftHand = _body.LeftGrip, fistL = true, fistR = true, footIK = 1f };
        if (_body is { Gun: { } gun, RightGrip: not null }) GunHold.Close(ref frame, gun, _body.GunPivot);
        puppet.ApplyAnimated(frame);
        puppet.FollowPose(delta, _body.GunPivot);
        puppet.AddHeadRotation(axis * head);
        // GoLimp hands this on to the body, so after a bow it hands on zero.
        _lastHeadAdd = Vector3.Zero;
    }

    private void BurstPack()
    {
        Fx.Explosion(PackPoint, 0.5f);
        Fx.Impact(PackPoint, -Transform.Forward, SurfaceType.Metal, false, Transform.Forward, 1f, true);
        AudioPlayer.Cue3D("Explosions/burst__small", Sfx.Explosion, PackPoint, 0.35f, 1.6f, 60f);
        AudioPlayer.Play3D(Sfx.ArmorHit, PackPoint, 0.9f, 0.5f, 50f);
    }

    /// <summary>A thud when the chest comes down, or when it has stopped on something.</summary>
    private void ListenForFall(float delta)
    {
        if (_bodyFallDone || _ragdoll.Live()?.ChestBone.Live() is not { } chest || delta <= 0f) return;
        var at = chest.Position;
        // The first step has no earlier height to compare with and counts as falling. Later, 5 mm
        // down in a sixtieth of a second is -0.3 m/s and still falling, 2 mm is -0.12 and not.
        var falling = _deathT <= delta || (at.Y - _chestHeight) / delta <= -0.2f;
        _chestHeight = at.Y;
        // Comes after the height is stored, so that the speed is right once this time is over.
        if (_deathT < 0.12f) return;
        // After three seconds it gives up without a sound.
        if (_deathT > 3f) _bodyFallDone = true;
        else if (Physics.Ray(at, -Vector3.UnitY, 0.35f * _body.Root.Scale.Y, Combatant.EnvMask, out var ground)) PlayBodyFall(ground.Point);
        else if (_deathT > 0.5f && !falling) PlayBodyFall(at);
    }
}

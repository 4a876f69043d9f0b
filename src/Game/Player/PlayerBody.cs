namespace Quellor;

/// <summary>
/// What others see of a player, and what bullets hit: a dressed body that walks, aims, crouches, lies, reloads and goes down as its
/// owner tells. Like an enemy's it is a model that follows a few pivots.
/// </summary>
[Order(late: 10)]
public sealed partial class PlayerBody : Component
{
    private const string Model = "Body_Player_01";

    /// <summary>Metres above the ground at which the hips are in standing.</summary>
    private const float HipsHeight = 0.95f;

    private PlayerNet? _net;
    private Health? _health;
    private HumanoidPuppet? _puppet;
    private LocomotionDriver? _loco;
    private Transform? _pelvis, _torso, _gunPivot;
    private Vector3 _lastPlace, _velocity;

    /// <summary>What a body does at a moment.</summary>
    /// <param name="Stance">Bits of <see cref="PlayerNet"/>.</param>
    /// <param name="Pitch">Degrees that it looks down.</param>
    /// <param name="Weapon">See <see cref="Ballistics.WeaponByIndex"/>.</param>
    /// <param name="Attachments">See <see cref="GunArt.ApplyAttachments"/>.</param>
    /// <param name="Lean">-1 fully left, 1 fully right.</param>
    public readonly record struct State(int Stance, float Pitch, int Weapon, int Attachments = 0, bool Downed = false, float Lean = 0f)
    {
        public bool Is(int stance) => (Stance & stance) != 0;
    }

    /// <summary>For bodies without a player, on stages and in pictures.</summary>
    public State? Preview { get; set; }

    /// <summary>The player behind the eyes sees no more of it than its shadow.</summary>
    private bool IsOwn => _net.Live() is { IsOwner: true };

    private State Now => Preview ?? new State(_net!.Stance, _net.AimPitch, _net.HeldWeaponIndex, _net.HeldAttachmentMask, _health.Live() is { IsDowned: true }, _net.Lean);

    protected override void OnStarted()
    {
        _net = Object.Get<PlayerNet>();
        _health = Object.Get<Health>();
        var rig = Pivot("AvatarRig", Transform, Vector3.Zero);
        _pelvis = Pivot("Pelvis", rig, new Vector3(0f, HipsHeight, 0f));
        _torso = Pivot("Torso", _pelvis, new Vector3(0f, 0.08f, 0f));
        _gunPivot = Pivot("GunPivot", _torso, Vector3.Zero);
        _puppet = HumanoidPuppet.Create(Templates.Find(Model), rig, Layers.Default);
        if (_puppet is null) return;
        _puppet.BindHips(_pelvis);
        _puppet.Bind(HumanBone.Spine, _torso, 0.35f);
        _puppet.Bind(HumanBone.Chest, _torso, 0.7f);
        foreach (var role in (ReadOnlySpan<HumanBone>)[HumanBone.UpperChest, HumanBone.LeftShoulder, HumanBone.RightShoulder, HumanBone.Neck, HumanBone.Head]) _puppet.Bind(role, _torso, 1f);
        _gunPivot.LocalPosition = _puppet.GunPivotFor(_torso, GunHold.AtCheek);
        if (_puppet.EnableAnimation(LocomotionConfig.I))
        {
            _puppet.RegisterGun(_gunPivot);
            _loco = new LocomotionDriver(_puppet, Transform, LocomotionDriver.Hash(_net.Live()?.ObjectId ?? 0), 0f, LocomotionStyle.Rifle) { ReloadClipWeight = 0.2f };
        }

        if (IsOwn) LeaveShadow(_puppet.model);
        else if (_health.Exists())
        {
            HitVolumes.Add(_puppet.anim.Skeleton!, _health, GameLayers.Player);
            _health.Damaged.Listen(this, Flinch);
        }

        _lastPlace = Transform.Position;
    }

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        if (_loco is null || delta <= 0f || (Preview is null && !_net.Exists())) return;
        var dead = _health.Live() is { IsDead: true };
        if (_torso!.Object.ActiveSelf == dead) ShowAll(!dead);
        if (dead) return;

        var moved = Transform.Position - _lastPlace;
        _lastPlace = Transform.Position;
        _velocity += (moved / delta - _velocity) * Maths.Approach(14f, delta);
        var now = Now;
        TakeGun(now.Weapon, now.Attachments);
        Pose(now, delta);
        if (!IsOwn && !now.Downed && _loco.Speed > 0.6f && _puppet!.FootPlant() is > 0 and var foot)
            LocomotionDriver.StepSound(_puppet.FootPosition(left: foot == 1), now.Is(PlayerNet.StanceCrouch) ? 0.1f : now.Is(PlayerNet.StanceSprint) ? 0.34f : 0.22f, _loco.Speed > 4.5f);
    }

    private static Transform Pivot(string name, Transform below, Vector3 at)
    {
        var pivot = new SceneObject(name, below).Transform;
        pivot.SetLocalPose(at, Quaternion.Identity);
        return pivot;
    }

    private static void LeaveShadow(Transform model)
    {
        var parts = new List<Renderer>();
        model.Object.GetInChildren(parts, includeInactive: true);
        foreach (var part in parts) part.Shadows = ShadowMode.Only;
    }

    private void ShowAll(bool shown)
    {
        _puppet!.model.Object.SetActive(shown);
        _torso!.Object.SetActive(shown);
    }
}

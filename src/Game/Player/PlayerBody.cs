namespace Quellor;

/// <summary>What others see of a player, and what bullets hit: a dressed body that walks, aims, crouches and lies as its owner tells.</summary>
[Order(late: 10)]
public sealed class PlayerBody : Component
{
    private const string Model = "Body_Player_01";
    private const float SpeedDamping = 0.12f;

    private static readonly int VelX = Animator.Hash("VelX"), VelZ = Animator.Hash("VelZ"), Aim = Animator.Hash("Aim");
    private static readonly int Crouch = Animator.Hash("Crouch"), Prone = Animator.Hash("Prone");
    private static readonly int Stand = Animator.Hash("Stand"), Downed = Animator.Hash("DownedLoop"), GetUp = Animator.Hash("DownedGetUp"), Reload = Animator.Hash("Reload");

    private PlayerNet? _net;
    private Health? _health;
    private Animator? _animator;
    private SceneObject? _gun;
    private Vector3 _lastPlace, _velocity;
    private int _heldWeapon = -1;
    private bool _down, _reloading;

    /// <summary>Where shots of this player are seen to begin.</summary>
    public Transform? Muzzle { get; private set; }

    protected override void OnStarted()
    {
        _net = Object.Get<PlayerNet>();
        _health = Object.Get<Health>();
        if (Templates.Find(Model) is not { } template) return;
        var model = template.Spawn(Transform.Position, Transform.Rotation, Transform);
        _animator = model.Get<Animator>()!;
        _animator.Controller = LocomotionConfig.I?.Controller;
        HitVolumes.Add(_animator.Skeleton!, _health!, GameLayers.Player);
        _lastPlace = Transform.Position;
    }

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        if (!_animator.Exists() || !_net.Exists() || delta <= 0f) return;
        var dead = _health.Live() is { IsDead: true };
        if (_animator.Object.ActiveSelf == dead) _animator.Object.SetActive(!dead);
        if (dead) return;

        var speed = Transform.InverseTransformDirection((Transform.Position - _lastPlace) / delta);
        _lastPlace = Transform.Position;
        _velocity = Vector3.Lerp(_velocity, speed with { Y = 0f }, Maths.Approach(1f / SpeedDamping, delta));
        var stance = _net.Stance;
        _animator.Set(VelX, _velocity.X);
        _animator.Set(VelZ, _velocity.Z);
        _animator.Set(Aim, (stance & PlayerNet.StanceSprint) != 0 ? 0f : 1f, 0.15f, delta);
        _animator.Set(Crouch, (stance & PlayerNet.StanceCrouch) != 0);
        _animator.Set(Prone, (stance & PlayerNet.StanceProne) != 0);
        ShowDowned(_health.Live() is { IsDowned: true });
        ShowReload((stance & PlayerNet.StanceReload) != 0);
        if (_heldWeapon != _net.HeldWeaponIndex) TakeGun(_net.HeldWeaponIndex);
    }

    /// <summary>The back bends to where the player looks.</summary>
    protected override void OnLateUpdate()
    {
        if (_down || !_animator.Exists() || !_net.Exists() || _animator.Skeleton.Live()?.Bone(HumanBone.Spine) is not { } spine) return;
        spine.Rotation = Look.Around(Transform.Right, Math.Clamp(_net.AimPitch, -55f, 55f) * 0.8f) * spine.Rotation;
    }

    private void ShowDowned(bool down)
    {
        if (_down == down) return;
        _down = down;
        _animator!.CrossFade(down ? Downed : _animator.HasState(GetUp) ? GetUp : Stand, 0.25f);
    }

    private void ShowReload(bool reloading)
    {
        if (reloading && !_reloading) _animator!.CrossFade(Reload, 0.15f, LocomotionConfig.UpperLayer);
        _reloading = reloading;
    }

    private void TakeGun(int weapon)
    {
        _heldWeapon = weapon;
        if (_gun.Exists()) _gun.DestroyNow();
        _gun = null;
        Muzzle = EnemyLooks.GiveGun?.Invoke(_animator!.Skeleton!, Ballistics.WeaponByIndex(weapon));
        // The muzzle hangs somewhere in the gun, which hangs in the hand.
        if (Muzzle.Live() is not { } part || _animator!.Skeleton!.Bone(HumanBone.RightHand) is not { } hand) return;
        while (part.Parent is { } above && above != hand) part = above;
        _gun = part.Object;
    }
}

namespace Quellor;

/// <summary>
/// The body that everybody sees of an enemy, and that bullets hit: a dressed model that walks as fast as it moves, with a volume for
/// each part. Dead, it falls and stays for a while.
/// </summary>
[Order(late: 10)]
public sealed partial class EnemyBody : Component
{
    private const float SpeedDamping = 0.12f;
    private const float CorpseSeconds = 20f;
    private const float ShotPush = 28f;

    private static readonly int VelX = Animator.Hash("VelX");
    private static readonly int VelZ = Animator.Hash("VelZ");
    private static readonly int Aim = Animator.Hash("Aim");

    private EnemyAI? _brain;
    private SceneObject? _model;
    private Animator? _animator;
    private Transform? _muzzle;
    private Vector3 _lastPos;
    private Vector3 _velocity;
    private HumanRagdoll? _ragdoll;

    public Vector3 MuzzlePosition => _muzzle.Exists() ? _muzzle.Position : Transform.Position + Vector3.UnitY * 1.45f + Transform.Forward * 0.6f;

    /// <summary>Where it points while it aims.</summary>
    public Vector3 MuzzleForward => _muzzle.Exists() ? _muzzle.Forward : Transform.Forward;

    /// <summary>Dresses the body. Called again when a late number tells that it is another type.</summary>
    public void Build(EnemyArchetype type)
    {
        if (_model.Exists()) _model.DestroyNow();
        _brain = Object.Get<EnemyAI>();
        var look = EnemyLooks.Of(type.role);
        if (Templates.Find(look.Model) is not { } template) return;
        _model = template.Spawn(Transform.Position, Transform.Rotation, Transform);
        _model.Transform.LocalScale = new Vector3(EnemySize.Visual(type));
        _animator = _model.Get<Animator>()!;
        _animator.Controller = LocomotionConfig.I?.Controller;
        _lastPos = Transform.Position;
        HitVolumes.Add(_animator.Skeleton!, Object.Get<Health>()!);
        if (EnemyLooks.GiveGun?.Invoke(_animator.Skeleton!, _brain.Live()?.FireWeapon) is { } gun) _muzzle = gun.FindDeep("Muzzle") ?? gun;
    }

    /// <summary>The gun jumps.</summary>
    public void Kick() { }

    protected override void OnEnabled()
    {
        if (Object.Get<Health>() is { } health) health.Died += Fall;
    }

    protected override void OnDisabled()
    {
        if (Object.Get<Health>() is { } health) health.Died -= Fall;
    }

    protected override void OnUpdate()
    {
        if (!_animator.Exists() || _ragdoll is not null) return;
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        var position = Transform.Position;
        var speed = Transform.InverseTransformDirection((position - _lastPos) / delta);
        _lastPos = position;
        _velocity = Vector3.Lerp(_velocity, speed with { Y = 0f }, Maths.Approach(1f / SpeedDamping, delta));
        _animator.Set(VelX, _velocity.X);
        _animator.Set(VelZ, _velocity.Z);
        _animator.Set(Aim, _brain.Live()?.Target.Exists() == true || _velocity.LengthSquared() < 6f ? 1f : 0f, 0.15f, delta);
    }

    protected override void OnLateUpdate() => _ragdoll?.PoseHead();

    private void Fall(DamageInfo hit)
    {
        if (!_model.Exists() || !_animator.Exists() || _ragdoll is not null) return;
        _animator.Enabled = false;
        HitVolumes.Remove(_animator.Skeleton!);
        // The corpse outlives the enemy itself.
        _model.Transform.SetParent(null);
        _ragdoll = HumanRagdoll.Build(_animator.Skeleton!.Bone, _model.Transform, GameLayers.Corpse, _velocity.Length() * Transform.Forward);
        if (_ragdoll is not null) _ragdoll[RagdollPart.Chest].Live()?.AddAt(hit.direction * ShotPush, hit.point == default ? Transform.Position + Vector3.UnitY * 1.2f : hit.point);
        _model.Destroy(CorpseSeconds);
    }
}

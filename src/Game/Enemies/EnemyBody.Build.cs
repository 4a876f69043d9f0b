namespace Quellor;

// What a body is made of: pivots that carry gear and poses, a model that wears the role's clothes, a gun.
public sealed partial class EnemyBody
{
    /// <summary>Height of the hips above the ground, before the body's own size.</summary>
    private const float HipsHeight = 0.95f;

    private EnemyArchetype? _built;
    private EnemyRole _role;
    private bool _isHeavy, _isArmored, _isBastion;

    /// <summary>All that can be seen hangs below this; its scale is the size of the body. A corpse takes it along.</summary>
    private Transform? _root;

    private Transform? _hips, _torso, _head, _armL, _armR, _legL, _legR, _gunPivot, _muzzle;
    private SceneObject? _model;
    private Animator? _animator;

    /// <summary>Dresses the body. Called again when a late number tells that it is another type.</summary>
    public void Build(EnemyArchetype? type)
    {
        if (type is null || type == _built) return;
        _built = type;
        if (_root.Exists()) _root.Object.DestroyNow();
        ResetStep();
        ResetGun();
        ResetPoses();
        ResetHits();
        ResetDeath();

        _role = type.role;
        (_isHeavy, _isArmored, _isBastion) = (_role == EnemyRole.Heavy, _role == EnemyRole.Armored, _role == EnemyRole.Bastion);
        BuildPivots(EnemySize.Visual(type));
        Dress(type);
    }

    private void BuildPivots(float size)
    {
        _root = Pivot("Rig", Transform, Vector3.Zero);
        _root.LocalScale = new Vector3(size);
        _hips = Pivot("Hips", _root, new(0f, HipsHeight, 0f));
        _legL = Pivot("LegL", _hips, new(-0.13f, 0f, 0f));
        _legR = Pivot("LegR", _hips, new(0.13f, 0f, 0f));
        _torso = Pivot("Torso", _hips, new(0f, 0.05f, 0f));
        _head = Pivot("Head", _torso, new(0f, 0.72f, 0f));
        _armL = Pivot("ArmL", _torso, new(-0.3f, 0.55f, 0f));
        _armR = Pivot("ArmR", _torso, new(0.3f, 0.55f, 0f));
        _gunPivot = Pivot("Gun", _torso, new(0.12f, 0.42f, 0.2f));

        static Transform Pivot(string name, Transform parent, Vector3 at)
        {
            var made = new SceneObject(name, parent).Transform;
            made.SetLocalPose(at, Quaternion.Identity);
            return made;
        }
    }

    private void Dress(EnemyArchetype type)
    {
        if (ArtRegistry.I?.Character(type.role, Object.Id) is not { } template) return;
        _model = template.Spawn(_root!.Position, _root.Rotation, _root);
        _model.Transform.LocalScale = Vector3.One;
        _animator = _model.Get<Animator>()!;
        _animator.Controller = LocomotionConfig.I?.Controller;
        if (_health.Exists()) HitVolumes.Add(_animator.Skeleton!, _health);
        if (EnemyLooks.GiveGun?.Invoke(_animator.Skeleton!, FireWeaponFor(type)) is { } gun) _muzzle = gun.FindDeep("Muzzle") ?? gun;
    }

    private WeaponData? FireWeaponFor(EnemyArchetype type) =>
        _ai.Exists() && _ai.Archetype == type ? _ai.FireWeapon : EnemyLoadout.FireWeapon(type, PreviewWeaponTier);
}

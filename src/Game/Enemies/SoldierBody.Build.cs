namespace Quellor;

// What a body is made of: pivots that carry poses, a model that wears the role's clothes and follows them, a gun.
public sealed partial class SoldierBody
{
    /// <summary>Height of the hips above the ground, before the body's own size.</summary>
    private const float HipsHeight = 0.95f;

    private EnemyRole _role;
    private bool _isHeavy, _isArmored, _isBastion;

    /// <summary>Its gun is held in one hand.</summary>
    private bool _isPistol;

    /// <summary>All that can be seen hangs below this; its scale is the size of the body.</summary>
    private Transform? _root;

    /// <summary>The poses turn these, and the model's bones follow.</summary>
    private Transform? _hips, _torso, _head, _armL, _armR, _legL, _legR, _gunPivot;

    protected override void Make(EnemyArchetype type)
    {
        if (_root.Exists()) _root.Object.DestroyNow();
        ResetHitZones();
        ResetRoleParts();
        ResetStep();
        ResetGun();
        ResetPoses();
        ResetHits();
        ResetDeath();

        _role = type.role;
        (_isHeavy, _isArmored, _isBastion) = (_role == EnemyRole.Heavy, _role == EnemyRole.Armored, _role == EnemyRole.Bastion);
        _isPistol = HoldsPistol(type);
        BuildPivots(EnemySize.Visual(type));
        Dress(type);
        if (_puppet is null) return;
        GiveGun(type);
        BuildHitZones(type);
        BuildRoleParts(type);
        EnableLocomotion(type);
    }

    private bool HoldsPistol(EnemyArchetype type) => type.role is EnemyRole.Censer or EnemyRole.Bastion or EnemyRole.Observer
        || EnemyLoadout.Looks(FireWeaponFor(type)) is { weaponClass: WeaponClass.Sidearm };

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
    }

    private static Transform Pivot(string name, Transform parent, Vector3 at)
    {
        var made = new SceneObject(name, parent).Transform;
        made.SetLocalPose(at, Quaternion.Identity);
        return made;
    }
}

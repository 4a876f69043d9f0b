namespace Quellor;

// The model that everybody sees, its colours, and the movements it plays.
public sealed partial class SoldierBody
{
    /// <summary>Colours of ordinary soldiers are a little darker than their clothes, so that they stand out less than players.</summary>
    public static readonly Color EnemyGrade = new(0.82f, 0.82f, 0.86f);

    /// <summary>Where a heavy has his gun, seen from the right shoulder.</summary>
    private static readonly Vector3 GunAtHip = new(0.02f, -0.34f, 0.16f);

    /// <summary>How much brighter than usual a body is that has just been hit.</summary>
    private const float FlashLight = 1.8f;

    private HumanoidPuppet? _puppet;
    private LocomotionDriver? _loco;
    private Animator? _animator;
    private Color _puppetTint = Color.White;

    /// <summary>While set, every new body wears this model.</summary>
    public static Template? PreviewCharacter { get; set; }

    /// <summary>Gives a preview body habits of its own, so that two of a kind don't walk in step.</summary>
    public void ReseedLocomotion(ulong id)
    {
        if (_loco is not null && Type is not null) _loco = Driver(Type, id);
    }

    private void Dress(EnemyArchetype type)
    {
        (_loco, _animator) = (null, null);
        _puppet = HumanoidPuppet.Create(PreviewCharacter ?? ArtRegistry.I?.Character(type.role, Object.Id), _root!, Layers.Default);
        if (_puppet is null) return;
        _animator = _puppet.anim;
        _puppet.BindHips(_hips);
        _puppet.Bind(HumanBone.Spine, _torso, 0.35f);
        _puppet.Bind(HumanBone.Chest, _torso, 0.7f);
        foreach (var role in (ReadOnlySpan<HumanBone>)[HumanBone.UpperChest, HumanBone.LeftShoulder, HumanBone.RightShoulder, HumanBone.Neck, HumanBone.Head]) _puppet.Bind(role, _torso, 1f);
        _puppet.Bind(HumanBone.LeftUpperLeg, _legL, 1f);
        _puppet.Bind(HumanBone.RightUpperLeg, _legR, 1f);
        _gunPivot!.LocalPosition = _puppet.GunPivotFor(_torso!, _isHeavy ? GunAtHip : GunHold.AtCheek);
        _puppetTint = TintOf(type.role);
        ApplyTint();
    }

    private static Color TintOf(EnemyRole role) => role switch
    {
        EnemyRole.Heavy => Color.White,
        EnemyRole.Armored => new(0.58f, 0.6f, 0.64f),
        EnemyRole.Bastion => new(0.64f, 0.68f, 0.74f),
        EnemyRole.Sapper => new(0.42f, 0.42f, 0.46f),
        EnemyRole.Censer => new(0.52f, 0.57f, 0.58f),
        _ => EnemyGrade,
    };

    /// <summary>Back to its own colours, after a flash or another look.</summary>
    private void ApplyTint() => BodyTint.Rest(_puppet!.renderers, _puppetTint);

    /// <summary>The light of a hit fades within an eighth of a second.</summary>
    private void UpdateFlash(float delta)
    {
        if (_flash <= 0f || _puppet is null) return;
        _flash = Maths.MoveTowards(_flash, 0f, 7f * delta);
        BodyTint.Rest(_puppet.renderers, _puppetTint.Times(1f + FlashLight * _flash));
    }

    private void EnableLocomotion(EnemyArchetype type)
    {
        if (!_puppet!.EnableAnimation(LocomotionConfig.I)) return;
        _puppet.RegisterGun(_gunPivot);
        _loco = Driver(type, Mind.Live()?.ObjectId is > 0 and var id ? id : (ulong)Object.Id);
    }

    private LocomotionDriver Driver(EnemyArchetype type, ulong id) => new(_puppet!, Transform, LocomotionDriver.Hash(id), HeavinessOf(type.role), type.role switch
    {
        EnemyRole.Heavy => LocomotionStyle.Heavy,
        EnemyRole.Bastion => LocomotionStyle.Shield,
        _ => LocomotionStyle.Rifle,
    });

    private static float HeavinessOf(EnemyRole role) => role switch
    {
        EnemyRole.Heavy => 1f,
        EnemyRole.Armored => 0.6f,
        EnemyRole.Bastion => 0.45f,
        _ => 0f,
    };
}

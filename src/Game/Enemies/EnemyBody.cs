namespace Quellor;

/// <summary>
/// The body that everybody sees of an enemy, and that shots hit. It decides nothing: each frame it shows what the enemy's mind tells all
/// peers. A kind of body derives from this, says what it is made of, how it moves, flinches and falls, and registers a template of its own
/// with <see cref="EnemyTemplates"/>. People are <see cref="SoldierBody"/>s.
/// </summary>
[Order(late: 10)]
public abstract partial class EnemyBody : Component
{
    /// <summary>Metres within which a shot that others saw belongs to the muzzle.</summary>
    private const float OwnMuzzle = 0.6f;

    /// <summary>Every enabled body.</summary>
    public static List<EnemyBody> Live { get; } = new(32);

    /// <summary>What it was built as.</summary>
    public EnemyArchetype? Type { get; private set; }

    /// <summary>Its enemy has died. What is left of the body falls or lies.</summary>
    public bool IsFallen { get; private set; }

    /// <summary>What a shot throws up that strikes it.</summary>
    public virtual SurfaceType MadeOf => SurfaceType.Flesh;

    /// <summary>A bullet has struck something that it carries before itself.</summary>
    public virtual bool IsShieldedFrom(in DamageInfo hit) => false;

    /// <summary>Where its shots, its laser and its flashes start.</summary>
    public Vector3 MuzzlePosition => Muzzle.Exists() ? Muzzle.Position : Transform.Position + Vector3.UnitY * 1.4f + Transform.Forward * 0.6f;

    /// <summary>Where it points while it aims.</summary>
    public Vector3 MuzzleForward => Muzzle.Exists() ? Muzzle.Forward : Transform.Forward;

    /// <summary>There is something to show.</summary>
    protected bool IsBuilt { get; private set; }

    /// <summary>All that it shows, and that shots hit, hangs below this.</summary>
    [Live]
    protected virtual Transform? Shown => null;

    /// <summary>Whoever joins after its death finds it on the ground. What flew has crashed by then, and must not hang in the air for him.</summary>
    private bool LeavesCorpse => Type?.Is(EnemyTraits.Flies) != true;

    /// <summary>Null for bodies in pictures and menus.</summary>
    protected EnemyAI? Mind { get; private set; }

    protected Health? Health { get; private set; }

    protected Combatant? Fighter { get; private set; }

    protected Transform? Muzzle { get; set; }

    /// <summary>Of the jump after a shot, a second: up while its flash still stands before the muzzle, then slowly down.</summary>
    private const float RecoilUp = 16f, RecoilDown = 8f;

    private long _kickedIn;
    private bool _rises;

    /// <summary>The jump after a shot, 0 to 1.</summary>
    protected float Recoil { get; private set; }

    /// <summary>Builds the body anew, unless it is of this type already. Called again when a late number tells that it is another one.</summary>
    public void Build(EnemyArchetype? type)
    {
        if (type is null || type == Type) return;
        ThermalHot = false;
        DropVolumes();
        (Type, IsFallen, Muzzle, Recoil) = (type, false, null, 0f);
        // Whoever joins late may first see it when it is dead already.
        var isDead = Health.Live() is { IsDead: true };
        IsBuilt = (!isDead || LeavesCorpse) && Make(type);
        if (Fighter.Exists()) Fighter.eye = HeadVolume;
        // Bosses walk up to people; nobody is to be walled in by one.
        if (BossDefs.IsBoss(type.role))
            foreach (var volume in _volumes) volume.LetsWalkersThrough = true;
        if (isDead && GivesUp()) LieThere();
    }

    /// <summary>Nothing of it is seen, and nothing can be hit, until it is shown again.</summary>
    public void Hide(bool hidden)
    {
        if (Shown.Live() is { } all && all.Object.ActiveSelf == hidden) all.Object.SetActive(!hidden);
    }

    /// <summary>It fires: called once for every shot.</summary>
    public void Kick() => (_rises, _kickedIn) = (true, Clock.Frame);

    /// <summary>Once a frame. The flash is drawn where the muzzle was, so the gun stays there until the next.</summary>
    protected void StepRecoil(float delta)
    {
        Recoil = _rises && _kickedIn == Clock.Frame ? Recoil : Maths.MoveTowards(Recoil, _rises ? 1f : 0f, (_rises ? RecoilUp : RecoilDown) * delta);
        _rises &= Recoil < 1f;
    }

    /// <summary>A shot that another peer has fired: shows on the body that stands there.</summary>
    public static void RemoteShotAt(Vector3 muzzle)
    {
        EnemyBody? nearest = null;
        var least = OwnMuzzle * OwnMuzzle;
        foreach (var body in Live)
        {
            if (body.IsFallen || !body.Muzzle.Exists()) continue;
            var distance = Vector3.DistanceSquared(body.Muzzle.Position, muzzle);
            if (distance >= least) continue;
            (nearest, least) = (body, distance);
        }

        if (nearest is not null) nearest.Kick();
    }

    /// <summary>Its gun lies on the ground from now on, for whoever wants it.</summary>
    /// <returns>Where it was until now.</returns>
    public virtual (Vector3 Place, Quaternion Turn)? HideHeldGun() => null;

    /// <summary>The enemy's object goes; what is left of the body may stay.</summary>
    public virtual void OnEnemyDespawn() { }

    /// <summary>Removes what an earlier type has left, then makes model, muzzle and hit volumes.</summary>
    /// <returns>False when there is nothing to show; none of the steps below is called then.</returns>
    protected abstract bool Make(EnemyArchetype type);

    /// <summary>One frame, alive or fallen, after the animators have posed their bones.</summary>
    protected abstract void Step(float delta);

    /// <summary>How a hit shows on the living.</summary>
    protected abstract void Flinch(in DamageInfo hit);

    /// <summary>It has died. Its hit volumes are gone already.</summary>
    /// <param name="hit">Empty when nobody knows any more what it died of.</param>
    protected abstract void Fall(in DamageInfo hit);

    /// <summary>It was dead before anybody here saw it, and just lies there.</summary>
    protected virtual void LieThere() { }

    protected override void OnCreated()
    {
        Mind = Object.Get<EnemyAI>();
        Health = Object.Get<Health>();
        Fighter = Object.Get<Combatant>();
        if (!Health.Exists()) return;
        Health.Damaged.Listen(this, OnDamaged);
        Health.Died.Listen(this, OnDied);
    }

    protected override void OnEnabled()
    {
        if (!Live.Contains(this)) Live.Add(this);
    }

    protected override void OnDisabled()
    {
        Live.Remove(this);
        // The model may stay, as a corpse.
        ThermalHot = false;
    }

    protected override void OnLateUpdate()
    {
        if (IsBuilt) Step(Clock.Delta);
    }

    private void OnDamaged(DamageInfo hit)
    {
        if (IsBuilt && !IsFallen) Flinch(hit);
    }

    private void OnDied(DamageInfo hit)
    {
        if (GivesUp()) Fall(hit);
    }

    /// <returns>False when there is nothing of it that could fall, or when it has fallen already.</returns>
    private bool GivesUp()
    {
        if (!IsBuilt || IsFallen) return false;
        IsFallen = true;
        DropVolumes();
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Live.Clear();
        ThermalBodies.Clear();
        _thermalLook = null;
    }
}

namespace Quellor;

/// <summary>
/// The body of a dog. A gait by its speed, in step with the ground, and over it what the dog is about: crouching, leaping, biting. It leans
/// into turns and lies as the ground does. Read Moves for how clips are mixed, Death for the end.
/// </summary>
public sealed partial class HoundBody : EnemyBody
{
    /// <summary>How far its voice carries, in metres, and from how far away nobody listens for it.</summary>
    private const float VoiceRange = 45f, AmbientWithin = 40f;

    /// <summary>Times brighter than its coat when it is hit.</summary>
    private const float FlashLight = 1.8f;

    private static readonly Color SignalLight = new(9f, 0.9f, 0.25f);

    private readonly List<Renderer> _skin = [];
    private HoundAttack? _attack;
    private Skeleton _bones = null!;
    private Transform _model = null!;
    private Renderer? _coat, _signal;
    private Spring3 _flinch;
    private float _flash, _alarm;
    private float _nextGrowl, _nextBark;

    /// <summary>What a body without a mind shows, in pictures and menus.</summary>
    public PreviewSignals? Preview { get; set; }

    public record struct PreviewSignals
    {
        public HoundAttack.Phase phase;

        /// <summary>It has just bitten.</summary>
        public bool bites;

        public bool carriesBomb;
    }

    /// <summary>On the back of some.</summary>
    public BombPack? Pack { get; private set; }

    protected override IReadOnlyList<Renderer> Skin => _skin;

    private HoundAttack.Phase Phase => Preview?.phase ?? _attack.Live()?.Doing ?? HoundAttack.Phase.Run;

    private bool HasJustBitten => Preview?.bites ?? (_attack.Live() is { } attack && Clock.Time - attack.BitAt < BiteCounts);

    private Vector3 Mouth => _bones.Bone("Head")!.Position;

    protected override void OnCreated()
    {
        base.OnCreated();
        _attack = Object.Get<HoundAttack>();
    }

    protected override bool Make(EnemyArchetype type)
    {
        if (IsBuilt && _model.Exists()) _model.Object.DestroyNow();
        if (HoundConfig.I is not { } config) return false;
        var dog = config.Model.Spawn(Transform.Position, Transform.Rotation, Transform);
        (_model, _bones) = (dog.Transform, dog.Get<Skeleton>()!);
        _model.LocalScale = new Vector3(EnemySize.Visual(type));
        _skin.Clear();
        dog.GetInChildren(_skin);
        (_coat, _signal) = (_skin.Find(static part => part.Object.Name == "Body"), _skin.Find(static part => part.Object.Name == "Signal"));
        Muzzle = _bones.Bone("Head");
        MountPack(_skin.Find(static part => part.Object.Name == "Bomb"));
        ResetMoves(config);
        (_flash, _alarm, _flinch) = (0f, 0f, default);
        _nextGrowl = Clock.Time + Dice.Effects.Range(0.5f, 2f);
        _nextBark = Clock.Time + Dice.Effects.Range(1f, 4f);
        if (!Health.Exists()) return true;
        // As the dog stands at rest.
        AddBox("HitChest", "Chest", new Vector3(0f, 0.50f, 0.12f), new Vector3(0.25f, 0.32f, 0.40f));
        AddBox("HitRump", "Pelvis", new Vector3(0f, 0.52f, -0.24f), new Vector3(0.23f, 0.26f, 0.34f));
        AddVolume<SphereCollider>("HitHead", _bones.Bone("Head")!, _bones.Bone("Head")!.Position + _model.TransformVector(new Vector3(0f, 0f, 0.065f)), 1f, static ball => ball.Radius = 0.11f, isHead: true);
        return true;
    }

    protected override void Step(float delta)
    {
        if (delta <= 0f) return;
        if (IsFallen) StepDeath(delta);
        else StepAlive(delta);
        Shine(delta);
    }

    protected override void Flinch(in DamageInfo hit)
    {
        if (hit.amount <= 0f) return;
        _flash = 1f;
        var side = Transform.InverseTransformDirection(Travel(hit)).X;
        var share = Maths.Clamp01(hit.amount / Math.Max(Health!.max, 1f) / 0.4f);
        _flinch.v += new Vector3(-80f, 0f, -260f * side) * share;
        if (share > 0.5f && Health.IsAlive) Say("Enemy/hound__yelp", 0.75f, 1.1f, 35f);
    }

    private void MountPack(Renderer? charge)
    {
        Pack = null;
        if (!charge.Exists()) return;
        charge.Hidden = true;
        _skin.Remove(charge);
        if (!(Preview?.carriesBomb ?? Mind.Live()?.Variant == EnemyVariant.Bomb)) return;
        var holder = new SceneObject("BombPack", _bones.Bone("Chest"));
        holder.Transform.Position = _model.TransformPoint(new Vector3(0f, 0.72f, 0.035f));
        Pack = holder.Add<BombPack>(pack => pack.Charge = charge);
    }

    /// <summary>The way of a shot; one that doesn't say came from the front.</summary>
    private Vector3 Travel(in DamageInfo hit) => hit.direction.Direction(-Transform.Forward);

    private void AddBox(string name, string bone, Vector3 center, Vector3 size) =>
        AddVolume<BoxCollider>(name, _bones.Bone(bone)!, _model.TransformPoint(center), 1f, box => box.Size = size);

    /// <summary>White when it is hit; the signal on its harness lights up before a leap.</summary>
    private void Shine(float delta)
    {
        var alarm = !IsFallen && Phase is HoundAttack.Phase.Windup or HoundAttack.Phase.Leap ? 1f : 0f;
        if (_flash <= 0f && _alarm == alarm) return;
        _flash = Maths.MoveTowards(_flash, 0f, 7f * delta);
        _alarm = Maths.MoveTowards(_alarm, alarm, 12f * delta);
        BodyTint.Rest(_coat, Color.White.Times(1f + FlashLight * _flash));
        if (_signal.Exists()) _signal.Override = _signal.Override with { Glow = _alarm > 0f ? SignalLight.Times(_alarm) : null };
    }

    private void Talk(float speed)
    {
        if (!PlayerCombat.Local.Exists() || AudioPlayer.ListenerDistance(Transform.Position) > AmbientWithin) return;
        if (Clock.Time >= _nextGrowl)
        {
            _nextGrowl = Clock.Time + Dice.Effects.Range(2.2f, 4.5f);
            if (Phase != HoundAttack.Phase.Windup) Say("Enemy/hound__growl", 0.55f, Dice.Effects.Range(0.9f, 1.08f), 30f);
        }

        if (Clock.Time < _nextBark || speed <= 2f) return;
        _nextBark = Clock.Time + Dice.Effects.Range(3.5f, 8f);
        Say("Enemy/hound__bark", 0.9f, Dice.Effects.Range(0.92f, 1.08f), 55f);
    }

    private void Say(string key, float volume, float pitch, float range = VoiceRange) => AudioPlayer.Play3D(SoundBank.Named(key), Mouth, volume, pitch, range, Transform);
}

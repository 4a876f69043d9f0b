namespace Quellor;

/// <summary>
/// The steel wall that one of the captain's men throws before him while he loads. It springs up where it lands, stops bullets and folds by
/// itself; only a blast of the players' blows it apart before. Every peer has its own.
/// </summary>
public sealed class CaptainCover : Component
{
    public const float Width = 1.7f, Height = 1.25f;

    private const float TossFor = 0.45f, RiseFor = 0.35f, FoldFor = 0.3f;

    /// <summary>Damage of the weakest blast that blows it, and up to how far away: in metres, and as a share of its radius if that is more.</summary>
    private const float BlownBy = 30f, BlownFrom = 3.2f, BlownWithin = 0.6f;

    private static readonly Vector3 Middle = new(0f, Height / 2f, 0f), Size = new(Width, Height, 0.14f);
    private static readonly Collider[] Inside = new Collider[16];

    private readonly List<CharacterController> _walkOut = new(2);
    private BoxCollider _box = null!;
    private Transform _wall = null!, _case = null!;
    private Step _step;
    private float _time, _standsUntil;
    private Vector3 _from, _spot;

    private enum Step : byte { Hidden, Flies, Rises, Stands, Folds }

    /// <summary>Host: a blast has struck it that it can't withstand.</summary>
    public Signal Struck { get; } = new();

    public bool Stands => _step is Step.Rises or Step.Stands;

    /// <summary>On its way to where it will stand.</summary>
    public bool Flies => _step == Step.Flies;

    /// <summary>Seconds for which it would stand if it were thrown only now.</summary>
    public float StillWorth => _standsUntil - Clock.Time - TossFor - RiseFor;

    /// <param name="yaw">Degrees that it faces.</param>
    /// <param name="seconds">For which it stands.</param>
    public void Throw(Vector3 from, Vector3 spot, float yaw, float seconds)
    {
        Become(Step.Flies);
        (_from, _spot, _standsUntil) = (from, spot, Clock.Time + TossFor + RiseFor + seconds);
        Transform.SetPose(spot, Look.Yaw(yaw));
        Fly();
        AudioPlayer.Cue3D("Foley/gear__rattle", Sfx.Pickup, from, 0.8f, 0.9f, 40f);
    }

    public void Fold()
    {
        if (_step == Step.Flies) Become(Step.Hidden);
        if (!Stands) return;
        Become(Step.Folds);
        AudioPlayer.Cue3D("Weapons/heavygun__clank", Sfx.WeaponSwap, _spot + Middle, 0.6f, 1.1f, 35f, 1.15f);
    }

    public void Burst()
    {
        if (_step == Step.Hidden) return;
        var at = _spot + Middle;
        Fx.Explosion(at, 0.35f);
        for (var i = 0; i < 4; i++)
            Fx.Impact(at + Transform.Right * Dice.Effects.Range(-0.7f, 0.7f) + Vector3.UnitY * Dice.Effects.Range(-0.4f, 0.4f), -Transform.Forward, SurfaceType.Metal, false, Transform.Forward, 1f, true);
        AudioPlayer.Cue3D("Impacts/armor__hit", Sfx.Land, at, 1f, 0.7f, 60f, 0.8f);
        Become(Step.Hidden);
    }

    protected override void OnCreated()
    {
        _box = Object.Add<BoxCollider>(box => (box.Center, box.Size, box.Enabled) = (Middle, Size, false));
        _wall = Part("CaptainWall");
        _case = Part("CaptainWallCase");
        Explosions.Exploded.Listen(this, OnBlast);
        Become(Step.Hidden);
    }

    protected override void OnUpdate()
    {
        if (_step == Step.Hidden) return;
        _time += Clock.Delta;
        if (_step == Step.Flies) Fly();
        else if (_step == Step.Rises) Unfold();
        else if (_step == Step.Stands && Clock.Time >= _standsUntil) Fold();
        else if (_step == Step.Folds) Sink();
        LetOut();
    }

    private void Fly()
    {
        var part = Maths.Clamp01(_time / TossFor);
        _case.Position = Vector3.Lerp(_from, _spot + Vector3.UnitY * 0.2f, part) + Vector3.UnitY * (1.1f * MathF.Sin(part * MathF.PI));
        _case.LocalRotation = Look.Euler(540f * part, 0f);
        if (part < 1f) return;
        Become(Step.Rises);
        Unfold();
        FindThoseInside();
        AudioPlayer.Cue3D("Weapons/heavygun__clank", Sfx.WeaponSwap, _spot + Vector3.UnitY * 0.5f, 1f, 0.9f, 55f);
        AudioPlayer.Cue3D("Impacts/thud__crate", Sfx.Land, _spot, 0.8f, 0.8f, 40f);
    }

    private void Unfold()
    {
        var part = Maths.Clamp01(_time / RiseFor);
        // It springs a little too high.
        var tall = part >= 1f ? 1f : 0.05f + 0.95f * (1f - (1f - part) * (1f - part)) + 0.06f * MathF.Sin(part * MathF.PI);
        _wall.LocalScale = new Vector3(1f, tall, 1f);
        if (part >= 1f) Become(Step.Stands);
    }

    private void Sink()
    {
        var part = Maths.Clamp01(_time / FoldFor);
        _wall.LocalScale = new Vector3(1f, 1f - 0.96f * part * part, 1f);
        if (part >= 1f) Become(Step.Hidden);
    }

    private void Become(Step step)
    {
        (_step, _time) = (step, 0f);
        _box.Enabled = Stands;
        _case.Object.SetActive(step == Step.Flies);
        _wall.Object.SetActive(step is Step.Rises or Step.Stands or Step.Folds);
    }

    /// <summary>Whoever stands where it rises may walk out of it.</summary>
    private void FindThoseInside()
    {
        var count = Physics.OverlapBox(_spot + Middle, Size / 2f, Transform.Rotation, Physics.Everything, Inside);
        for (var i = 0; i < count; i++)
        {
            if (Inside[i] is not CharacterController walker || _walkOut.Contains(walker)) continue;
            Physics.IgnorePair(walker, _box);
            _walkOut.Add(walker);
        }
    }

    private void LetOut()
    {
        for (var i = _walkOut.Count - 1; i >= 0; i--)
        {
            var walker = _walkOut[i];
            if (walker.Exists())
            {
                var count = Stands ? Physics.OverlapBox(_spot + Middle, Size / 2f, Transform.Rotation, Physics.Everything, Inside) : 0;
                if (Array.IndexOf(Inside, walker, 0, count) >= 0) continue;
                Physics.IgnorePair(walker, _box, ignore: false);
            }

            _walkOut.RemoveAt(i);
        }
    }

    /// <summary>What an enemy's mine or charge does to his own people comes from nobody.</summary>
    private void OnBlast(Blast blast)
    {
        if (!Stands || blast.AttackerTeam == Team.Enemies || !blast.Attacker.Exists() || blast.Damage < BlownBy) return;
        if (Vector3.Distance(blast.At, _spot + Middle) <= Math.Max(BlownWithin * blast.Radius, BlownFrom)) Struck.Raise();
    }

    private Transform Part(string model)
    {
        var part = new SceneObject(model, Transform).Transform;
        Templates.Find(model)?.Spawn(Transform.Position, Transform.Rotation, part);
        return part;
    }
}

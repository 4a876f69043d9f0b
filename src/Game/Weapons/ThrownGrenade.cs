namespace Quellor;

/// <summary>
/// A grenade on its way: it bounces, rolls out and beeps before it goes off. Only the copy that decides goes off, and tells the others where.
/// </summary>
public sealed class ThrownGrenade : ThrownThing
{
    public const float Fuse = 2.2f, FlashFuse = 1.5f;

    private const float BeepBefore = 0.9f, BeepEvery = 0.3f, BeepRange = 20f;

    /// <summary>Seconds after its fuse in which a copy waits for word of the blast.</summary>
    private const float WaitsForWord = 1.5f;

    private Action<ThrownGrenade, Vector3>? _onDetonate;
    private float _fuseLeft = Fuse;
    private float _beepTimer;

    /// <summary>Beeps, and soldiers run from it.</summary>
    public bool Lethal { get; private set; } = true;

    public float FuseLeft => Math.Max(0f, _fuseLeft);

    protected override Vector3 Tumble => new(540f, 180f, 0f);

    /// <param name="onDetonate">Only the copy that has it decides.</param>
    /// <param name="cooked">Seconds that it was held with the pin out.</param>
    public static ThrownGrenade Spawn(int id, Vector3 origin, Vector3 velocity, Action<ThrownGrenade, Vector3>? onDetonate, float cooked = 0f) =>
        Throw<ThrownGrenade>($"Frag_{id}", "FragGrenade", id, ThrowForm.Grenade, origin, velocity, grenade =>
            (grenade._onDetonate, grenade._fuseLeft) = (onDetonate, Fuse - Math.Clamp(cooked, 0f, Fuse)));

    public static ThrownGrenade SpawnFlash(int id, Vector3 origin, Vector3 velocity, Action<ThrownGrenade, Vector3>? onDetonate) =>
        Throw<ThrownGrenade>($"Flash_{id}", "StunGrenade", id, ThrowForm.Grenade, origin, velocity, grenade =>
            (grenade._onDetonate, grenade._fuseLeft, grenade.Lethal) = (onDetonate, FlashFuse, false));

    /// <summary>For who has another fuse of its own.</summary>
    public void BurnFor(float seconds) => _fuseLeft = seconds;

    protected override void OnUpdate()
    {
        // It goes off where it is at that moment, not where a slow picture would have shown it next.
        Fly(Math.Min(Clock.Delta, _fuseLeft));
        _fuseLeft -= Clock.Delta;
        Beep();
        if (_onDetonate is not null && _fuseLeft <= 0f)
        {
            _onDetonate(this, Transform.Position);
            Object.Destroy();
        }
        else if (_fuseLeft <= -WaitsForWord)
        {
            Object.Destroy();
        }
    }

    protected override void OnStruck(in RayHit hit, Vector3 incoming) => Knock(hit, incoming, (0.94f, 1.1f));

    private void Beep()
    {
        _beepTimer -= Clock.Delta;
        if (!Lethal || _fuseLeft > BeepBefore || _beepTimer > 0f) return;
        AudioPlayer.Cue3D("Device/frag__beep", Sfx.Beep, Transform.Position, 0.35f, 1.5f, BeepRange);
        _beepTimer = BeepEvery;
    }
}

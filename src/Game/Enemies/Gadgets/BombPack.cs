namespace Quellor;

/// <summary>The charge on a dog's back. It beeps and blinks, the faster the nearer it is to the player; once the dog is dead, its fuse does that.</summary>
public sealed class BombPack : Component
{
    /// <summary>Seconds between two beeps beside the player, and from this many metres on.</summary>
    private const float Fastest = 0.15f, Slowest = 0.9f, Near = 2f, Far = 25f;

    private const float Brightness = 2.5f, BlinkTime = 0.07f;

    private static readonly Color Red = new(1f, 0.08f, 0.05f);

    private Light _lamp = null!;
    private float _nextBeep, _litUntil;

    /// <summary>What one sees of it.</summary>
    public Renderer Charge { get; set; } = null!;

    /// <summary>The dog is dead. Its fuse beeps, as long as it burns.</summary>
    public bool IsFused { get; set; }

    public void Lamp(bool lit) => _lamp.Intensity = lit ? IsFused ? 4f : Brightness : 0f;

    /// <summary>It has gone off.</summary>
    public void Spend()
    {
        (Charge.Hidden, IsFused) = (true, false);
        if (Object.GetInParents<Ragdoll>() is { } corpse) corpse.Pinned = false;
        Object.SetActive(false);
    }

    protected override void OnCreated()
    {
        Charge.Hidden = false;
        _lamp = Object.Add<Light>(lamp => (lamp.Color, lamp.Range, lamp.Intensity) = (Red, 2.2f, 0f));
        // Two that come together don't beep in step.
        _nextBeep = Clock.Time + Dice.Effects.Range(0.1f, 0.6f);
    }

    protected override void OnUpdate()
    {
        if (IsFused) return;
        if (Clock.Time >= _nextBeep && !EnemyAI.MatchOver)
        {
            var distance = PlayerCombat.Local.Exists() ? AudioPlayer.ListenerDistance(Transform.Position) : Far;
            var pause = Maths.Lerp(Fastest, Slowest, Maths.InverseLerp(Near, Far, distance));
            (_nextBeep, _litUntil) = (Clock.Time + pause, Clock.Time + Math.Min(pause * 0.5f, BlinkTime));
            AudioPlayer.Cue3D("Device/sapper__fuse", Sfx.Beep, Transform.Position, 0.55f, 1.5f, 35f);
        }

        Lamp(Clock.Time < _litUntil);
    }
}

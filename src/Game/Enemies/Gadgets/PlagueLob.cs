/*
 * Carries gas from launch to cloud. On the host, Fire or Throw solves the arc and announces it;
 * each peer then launches its own round, marks the landing spot as dangerous and opens its own
 * PlagueCloud where the round comes down. No message announces that cloud, so the peers agree on
 * it only because they fly the same Lob.
 */
namespace Quellor;

/// <summary>Gas of the plague doctor on its way: a shell from his launcher, which one hears come, or a can from his hand.</summary>
public abstract class PlagueLob : LobbedRound
{
    /// <summary>
    /// Lower end of the random range for the hiss cue, whose upper end is 1.04; it is no moment of
    /// the flight.
    /// </summary>
    private const float HissAt = 0.95f;

    /// <summary>Of the cloud that comes out of it: metres, and seconds.</summary>
    protected abstract (float Radius, float Seconds) Holds { get; }

    protected override float Stays => 0.3f;

    protected override void OnCreated()
    {
        base.OnCreated();
        DangerZone.Mark(this, Holds.Radius + DangerZone.Margin, Lob.Landing);
    }

    protected override void OnLanded()
    {
        // The age stays at its default of 0, so on the host this counts as a new cloud and may
        // make the oldest one thin out.
        PlagueCloud.Create(Lob.Landing, Holds.Radius, Holds.Seconds, fog: false, Lob.Owner);
        AudioPlayer.Cue3D("Boss/PlagueDoctor__hiss", Sfx.Land, Lob.Landing, 0.9f, 0.6f, 45f, Dice.Effects.Range(HissAt, 1.04f));
    }
}

/// <inheritdoc/>
public sealed class PlagueShell : PlagueLob
{
    /// <summary>Metres a second, and the shortest and longest flight in seconds.</summary>
    private const float Speed = 16f, Least = 0.9f, Most = 1.8f;

    private const float WhistleFor = 0.8f, SmokesEvery = 0.035f;

    private static readonly Announcement<Lob> Fired = new(SendTo.Everyone, static lob =>
    {
        Launch<PlagueShell>(lob);
        // A shell shown to a newcomer in mid-flight has an age above 0, so he doesn't hear a
        // launch that is long past.
        if (lob.Age <= 0f) AudioPlayer.Cue3D("Boss/PlagueDoctor__thunk", Sfx.Land, lob.From, 1f, 0.6f, 90f);
    });

    private bool _whistled;
    private float _nextPuff;

    protected override string Model => "PlagueShell";

    protected override (float Radius, float Seconds) Holds => (4f, 8f);

    /// <summary>
    /// 20 m take 1.25 s; up to 14.4 m it is 0.9 s, and from 28.8 m on 1.8 s.
    /// </summary>
    public static float Flight(float distance) => Math.Clamp(distance / Speed, Least, Most);

    /// <summary>Host: for everybody.</summary>
    public static void Fire(Vector3 from, Vector3 to, EnemyAI owner) => Fired.Send(Lob.Solve(from, to, Flight(Vector3.Distance(from, to)), owner.ObjectId));

    protected override void ShowTo(ulong newcomer)
    {
        if (Now is { } now) Fired.Send(now, newcomer);
    }

    protected override void OnFlying()
    {
        // Sounds once, above the landing spot rather than at the shell. Least is longer than
        // WhistleFor, so even the shortest flight begins without it.
        if (!_whistled && Lob.Seconds - Age <= WhistleFor)
        {
            _whistled = true;
            AudioPlayer.Cue3D("Boss/PlagueDoctor__shellair", Sfx.Beep, Lob.Landing + Vector3.UnitY * 2f, 0.8f, 0.8f, 70f, Dice.Effects.Range(0.95f, 1.05f));
        }

        if (Clock.Time < _nextPuff) return;
        // The floor of 0.3 keeps the division from zero and the gap at 0.117 s or less; at full
        // scale it is 0.035 s.
        _nextPuff = Clock.Time + SmokesEvery / Math.Max(FxQuality.ParticleScale, 0.3f);
        Fx.AirSmoke(Transform.Position, Dice.Effects.InsideSphere() * 0.4f, Dice.Effects.Range(0.5f, 1f), Dice.Effects.Range(0.8f, 1.2f), new Color(0.42f, 0.5f, 0.2f, 0.6f));
    }
}

/// <inheritdoc/>
public sealed class PlagueCan : PlagueLob
{
    private const float Speed = 12f, Least = 0.6f, Most = 1.2f;

    private static readonly Announcement<Lob> Thrown = new(SendTo.Everyone, static lob =>
    {
        Launch<PlagueCan>(lob);
        if (lob.Age <= 0f) AudioPlayer.Cue3D("Grenade/throw__whoosh", Sfx.WeaponSwap, lob.From, 0.7f, 0.9f, 35f, Dice.Effects.Range(0.85f, 0.95f));
    });

    protected override string Model => "PlagueCan";

    protected override (float Radius, float Seconds) Holds => (3.1f, 7f);

    protected override Vector3 Tumbles => new(380f, 0f, 140f);

    /// <summary>
    /// Throw adds its delay after this clamp, so a can may fly longer than Most: 9 m with a delay
    /// of 0.6 s take 1.35 s.
    /// </summary>
    public static float Flight(float distance) => Math.Clamp(distance / Speed, Least, Most);

    /// <summary>Host: for everybody.</summary>
    /// <param name="later">Seconds by which it comes down after the first of a throw.</param>
    public static void Throw(Vector3 from, Vector3 to, float later, EnemyAI owner) => Thrown.Send(Lob.Solve(from, to, Flight(Vector3.Distance(from, to)) + later, owner.ObjectId));

    protected override void ShowTo(ulong newcomer)
    {
        if (Now is { } now) Thrown.Send(now, newcomer);
    }

    protected override void OnLanded()
    {
        base.OnLanded();
        AudioPlayer.Cue3D("Boss/PlagueDoctor__clink", Sfx.GrenadeBounce, Lob.Landing, 0.7f, 0.9f, 30f, Dice.Effects.Range(0.85f, 0.95f));
    }
}

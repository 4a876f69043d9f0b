/*
 * Turns the boss's phase and its time into what players see and hear: the hold of the wall, the
 * glow of its slit, the posture, the sign at the gun and the sounds. Wall, Warning and Posture
 * keep nothing and are worked out anew at each read. ShowFrame plays the sounds, and Beat counts
 * those already played, so each is heard once. This code only raises Beat and relies on it being 0
 * when a phase or the arrival begins.
 */
namespace Quellor;

// What he does with wall and launcher in each step, and how one hears it around the corner.
public sealed partial class SiegeShield
{
    private const float SlamAt = 0.4f, ArrivalSlamAt = 0.55f, ArrivalLoadAt = 1.7f, ScrapeSpeed = 0.4f;

    /// <summary>
    /// Seconds into Loads, in rising order because Beat is the index. A time past LoadFor would not
    /// be heard.
    /// </summary>
    private static readonly float[] RatchetAt = [0.7f, 1.2f, 1.7f];

    private static readonly TowerShield.Hold
        Set = new(new Vector3(-0.06f, 0.01f, 0.50f), new Vector3(-6f, 6f, 0f)),
        Lifted = new(new Vector3(-0.10f, 0.30f, 0.60f), new Vector3(-3f, 4f, 0f)),
        DrawnBack = new(new Vector3(-0.20f, 0.22f, 0.34f), new Vector3(6f, -20f, 0f)),
        Thrust = new(new Vector3(0.04f, 0.24f, 0.98f), new Vector3(-4f, 4f, 0f));

    /// <summary>How he carries it when he does nothing else.</summary>
    public static readonly TowerShield.Hold Carried = new(new Vector3(-0.10f, 0.03f, 0.48f), new Vector3(-4f, 4f, 0f));

    private static readonly Posture
        Aims = new() { GunUp = 46f, GunMoved = new Vector3(-0.02f, 0.30f, 0.10f) },
        Shakes = new() { GunUp = 74f, GunMoved = new Vector3(0f, 0.16f, -0.04f), Turn = 10f, Bend = 6f },
        Leans = new() { Turn = 26f, Bend = 10f };

    private BossSign? _sign;
    private float _nextScrape;
    /// <summary>
    /// Kept from frame to frame because Scrape gets his speed from the way covered.
    /// </summary>
    private Vector3 _lastPlace;

    /// <summary>Where the wall is now, on every peer.</summary>
    public TowerShield.Hold Wall => IsArriving ? Slam(ArrivedFor, ArrivalSlamAt) : Phase switch
    {
        Plants => Slam(PhaseTime, SlamAt),
        Lobs or Loads => Set,
        Strikes => PhaseTime < Knock.Lands - 0.08f ? DrawnBack : PhaseTime < Knock.Lands + 0.12f ? Thrust : Carried,
        _ => Carried,
    };

    /// <summary>0 to 1: how brightly the slit of the wall warns.</summary>
    public float Warning => Phase is Plants or Lobs ? 1f : IsArriving ? 0.7f : 0f;

    /// <summary>
    /// Until the wall is down at SlamAt, Plants falls through to the last arm, so the launcher
    /// comes up only afterwards.
    /// </summary>
    public override Posture Posture => Phase switch
    {
        Plants when PhaseTime > SlamAt => Aims,
        Lobs => Aims,
        Loads => Shakes,
        Strikes => Leans,
        _ => IsArriving && ArrivedFor > ArrivalLoadAt - 0.4f ? Shakes : default,
    };

    protected override void ShowFrame(float delta)
    {
        var aims = Phase is Plants or Lobs && !Enemy.IsDead;
        (_sign ??= new BossSign(Transform, BossSign.Orange)).Show(GunPoint, aims ? Maths.Clamp01((Phase == Lobs ? 1f : 0f) + 2f * (PhaseTime - SlamAt)) : 0f);
        if (Enemy.IsDead) return;
        if (IsArriving) BeatArrival();
        else if (Phase == Plants && Beat == 0 && PhaseTime >= SlamAt) Thud(0.85f, 0.25f);
        else if (Phase == Loads && Beat < RatchetAt.Length && PhaseTime >= RatchetAt[Beat]) AudioPlayer.Cue3D("Boss/SiegeShield__ratchet", Sfx.BoltRack, GunPoint, 0.8f, 0.8f, 30f, 0.92f + 0.05f * Beat++);
        else if (Phase == 0) Scrape(delta);
        // Updated in all phases, else the first scrape after a pause would divide a long way by
        // one frame's time.
        _lastPlace = Transform.Position;
    }

    /// <summary>
    /// Lifted for the first 55 % of the time, then down in a straight blend. With at = 0.4 the drop
    /// begins at 0.22 s and is half done at 0.31 s.
    /// </summary>
    private static TowerShield.Hold Slam(float time, float at) => time < 0.55f * at ? Lifted : time < at ? TowerShield.Hold.Lerp(Lifted, Set, (time / at - 0.55f) / 0.45f) : Set;

    private void BeatArrival()
    {
        // Beat keeps the order: the loading sound can't come before the thud, even after a long
        // frame.
        if (Beat == 0 && ArrivedFor >= ArrivalSlamAt) Thud(1f, 0.4f);
        else if (Beat == 1 && ArrivedFor >= ArrivalLoadAt)
        {
            Beat++;
            AudioPlayer.Cue3D("GunMech/pump__shotgun", Sfx.WeaponSwap, GunPoint, 1f, 0.75f, 45f, 0.75f);
        }
    }

    private void Thud(float volume, float shake)
    {
        // Counts for both callers, whose checks of Beat would else repeat the thud on the next
        // frame.
        Beat++;
        var foot = Transform.Position + Transform.Forward * 0.7f;
        AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, foot, volume, 0.7f, 55f, 0.7f);
        AudioPlayer.Cue3D("Body/shield__hit", Sfx.ArmorHit, foot, 0.55f, 0.62f, 45f, 0.62f);
        CamShake.At(foot, shake, 12f);
        Fx.Impact(foot, Vector3.UnitY, SurfaceType.Dirt, decal: false, -Vector3.UnitY, 1.4f, silent: true);
    }

    /// <summary>Steel over stone tells from afar that he comes.</summary>
    private void Scrape(float delta)
    {
        if (delta <= 0f || Clock.Time < _nextScrape) return;
        var speed = Maths.FlatDistance(Transform.Position, _lastPlace) / delta;
        // Slower counts as standing, faster as a jump in position and not a walk.
        if (speed is < ScrapeSpeed or > 10f) return;
        // About one scrape for each 2.1 m: at 1.5 m/s every 1.4 s, within the limits.
        _nextScrape = Clock.Time + Math.Clamp(2.1f / speed, 0.9f, 2.2f);
        AudioPlayer.Cue3D("Boss/SiegeShield__scrape", Sfx.Land, Transform.Position + Transform.Forward * 0.7f, 0.5f, 0.6f, 32f, Dice.Effects.Range(0.9f, 1.08f));
    }
}

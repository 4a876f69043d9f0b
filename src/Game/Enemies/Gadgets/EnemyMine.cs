/*
 * Puts a proximity mine on every peer and follows it until it blows up or fades. Plant, on the
 * host, sends an announcement that runs Create on each peer, then looks the id up to set the owner
 * on its own copy. Steps into the ring are judged by IsTripped, and players' blasts come in
 * through OnBlast, which acts on the host alone. OnUpdate weighs the mine's wave against the waves
 * cleared, in this order: destroy, fade, turn into a leftover, blink as usual. Done and Fading
 * shut a mine out of fusing, counting and showing to newcomers.
 */
namespace Quellor;

/// <summary>
/// A mine in a red ring. Whoever steps into the ring has a quarter of a second; whoever shoots it, or throws something at it, gets all that
/// its blast does, and it takes the mines beside it along. It outlives its wave by one.
/// </summary>
public sealed class EnemyMine : PlantedBomb
{
    /// <summary>Of one wave, and altogether.</summary>
    public const int MostOfWave = 6, Most = 12;

    /// <summary>Metres from which a step sets it off.</summary>
    public const float Trigger = 1.5f;

    private const float Damage = 120f;

    /// <summary>Metres to which a blast sets off others, and seconds until they follow.</summary>
    private const float ChainReach = 3f, ChainFuse = 0.15f;

    private const float FadeSeconds = 1.5f, LeftoverFlash = 0.4f;

    private static readonly Announcement<(int id, Vector3 at, Degrees yaw, WaveNumber wave, bool stands)> Planted = new(SendTo.Everyone, it => Create(it.id, it.at, it.yaw, it.wave, it.stands));

    private GroundRing _ring = null!;
    private Transform? _model;
    private int _wave;
    private bool _isLeftover;
    private float _flashLeft;
    private float _fadeLeft;

    /// <summary>
    /// Derived from the time left, so it is false both before a fade and after it; Done tells the
    /// two apart.
    /// </summary>
    public bool Fading => _fadeLeft > 0f;

    protected override float ArmsAfter => 1f;

    protected override float Fuse => 0.25f;

    protected override float Toughness => 1f;

    protected override (float, float) Blinks => (Fusing ? 0.1f : Armed ? 0.8f : 0.3f, 0.4f);

    /// <summary>Those of this wave that still lie in wait.</summary>
    public static int ThisWaveCount
    {
        // A mine whose fuse is burning still counts, until it is done.
        get
        {
            var (count, wave) = (0, CurrentWave);
            foreach (var bomb in All)
                if (bomb is EnemyMine { Done: false, Fading: false } mine && mine._wave == wave) count++;
            return count;
        }
    }

    /// <summary>
    /// Zero without a live director. A mine of wave 0 never turns into a leftover, as that asks for
    /// a wave above zero.
    /// </summary>
    private static int CurrentWave => WaveDirector.I.Live()?.CurrentWave ?? 0;

    /// <summary>Host: a mine for everybody.</summary>
    public static void Plant(EnemyAI? owner, Vector3 at, float yaw)
    {
        var id = EnemyAI.NextGrenadeId();
        Planted.Send((id, at, yaw, CurrentWave, false));
        // Relies on Send having run Create on this peer already; otherwise nothing is found and
        // the mine stays without an owner.
        if (Find(id) is EnemyMine mine) mine.Owner = owner;
    }

    public static bool AnyNear(Vector3 point, float radius)
    {
        // Fading mines count as well, and so does height. A mine at exactly the radius does not.
        foreach (var bomb in All)
            if (bomb is EnemyMine && Vector3.DistanceSquared(bomb.Transform.Position, point) < radius * radius) return true;
        return false;
    }

    public override void BeginFuse(float seconds)
    {
        // The first fuse stands: a second trigger neither restarts the time nor chirps again.
        if (Fusing || Done || Fading) return;
        base.BeginFuse(seconds);
        Chirp(1f, 2.1f, 40f);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _model = Templates.Find("EnemyMine")?.Spawn(Transform.Position, Transform.Rotation, Transform).Transform;
        _ring = GroundRing.Create("TriggerRing", Transform).SetDisc(Trigger, 0.1f);
        (_ring.Tint, _ring.Fill, _ring.EdgeGlow, _ring.Glow) = (new Color(1f, 0.1f, 0.06f), 0.08f, 1.2f, 0.45f);
        _ring.Place(Transform.Position);
        DangerZone.Mark(this, Trigger + DangerZone.Margin);
        Explosions.Exploded.Listen(this, OnBlast);
        FadeOldest();
    }

    protected override void OnUpdate()
    {
        if (Done) return;
        // The last condition catches a wave count that has gone back: a mine of wave 5 goes at
        // once when only 3 are cleared.
        if (WaveDirector.I.Live() is not { Phase: not (WavePhase.Waiting or WavePhase.Halted) } director || EnemyAI.MatchOver || director.WavesCleared < _wave - 1)
        {
            Object.Destroy();
            return;
        }

        // A mine of wave 3 is a leftover at 3 cleared waves and fades at 4. One whose fuse is
        // burning is left to go off.
        if (!Fading && !Fusing && director.WavesCleared > _wave) BeginFade();
        if (Fading)
        {
            Fade();
            return;
        }

        if (!_isLeftover && director.WavesCleared >= _wave && _wave > 0)
        {
            (_isLeftover, _flashLeft) = (true, LeftoverFlash);
            Chirp(0.8f, 1.4f, 35f);
        }

        // Taken before the base update, so that the chirp sounds only in the frame in which the
        // mine becomes armed.
        var wasArmed = Armed;
        base.OnUpdate();
        if (Armed && !wasArmed) Chirp(0.8f, 1.4f, 35f);
        _ring.Opacity = Fusing || _flashLeft > 0f ? 1f : 0.85f;
        _ring.Pulse = Fusing ? (0.55f, 9f) : (Armed ? 0.2f : 0f, 1.25f);
        if (_flashLeft <= 0f) return;
        _flashLeft -= Clock.Delta;
        Glow(8f);
    }

    protected override bool IsTripped() => StandsNear(Combatant.PlayerSide, Trigger, Trigger);

    protected override float Harm(Vector3 at, float radius, float edge, SceneObject attacker)
    {
        Explosions.ServerDamage(at, radius, Damage, attacker, Team.Enemies, edge);
        return Damage;
    }

    protected override void ShowTo(ulong newcomer)
    {
        if (!Done && !Fading) Planted.Send((BombId, Transform.Position, Look.YawOf(Transform.Forward), _wave, true), newcomer);
    }

    /// <param name="stands">It has been there for a while: no sound, and armed.</param>
    private static void Create(int id, Vector3 at, float yaw, int wave, bool stands)
    {
        // A repeated announcement makes no second mine.
        if (Find(id) is not null) return;
        var body = new SceneObject($"EnemyMine_{id}");
        body.Transform.SetPose(at, Look.Yaw(yaw));
        // An age of 1 matches ArmsAfter. Being marked as a leftover already, a standing copy also
        // skips that flash and chirp.
        body.Add<EnemyMine>(mine => (mine.BombId, mine._wave, mine._isLeftover, mine.Age) = (id, wave, stands, stands ? 1f : 0f));
        if (!stands) AudioPlayer.Play3D(Sfx.MagIn, at, 0.6f, 0.7f, 30f);
    }

    /// <summary>A player's blast takes it along, and the player is credited with what comes of it.</summary>
    private void OnBlast(Blast blast)
    {
        if (!IsServer || Done || Fading || Fusing || blast.AttackerTeam != Team.Players || !blast.Attacker.Exists() || EnemyAI.MatchOver) return;
        var top = Transform.Position + Vector3.UnitY * 0.2f;
        // The smaller reach counts: a blast of radius 5 takes mines within 3 metres, one of radius
        // 2 only within 2.
        if (Vector3.Distance(top, blast.At) > Math.Min(blast.Radius, ChainReach)) return;
        var eye = Explosions.BlastEye(blast.At);
        var way = top - eye;
        // The ray ends 0.2 metres short, so that what lies right at the mine does not shield it.
        // At 0.3 metres or less there is too little way left to test.
        if (way.Length() > 0.3f && Physics.Ray(eye, way, way.Length() - 0.2f, Combatant.EnvMask, out _)) return;
        SetOff(ChainFuse, blast.Attacker);
    }

    /// <summary>
    /// Counts first, then fades from the front of the list until 12 are left waiting: of 14, the
    /// first two go. Mines with a burning fuse are neither counted nor taken.
    /// </summary>
    private static void FadeOldest()
    {
        var waiting = 0;
        foreach (var bomb in All)
            if (bomb is EnemyMine { Done: false, Fading: false, Fusing: false }) waiting++;
        foreach (var bomb in All)
        {
            if (waiting <= Most) return;
            if (bomb is not EnemyMine { Done: false, Fading: false, Fusing: false } mine) continue;
            mine.BeginFade();
            waiting--;
        }
    }

    private void BeginFade()
    {
        // Set before anything else, since Fading follows from it and BeginFuse refuses a fading
        // mine.
        _fadeLeft = FadeSeconds;
        Defuse();
        Chirp(0.35f, 0.6f, 20f);
    }

    private void Fade()
    {
        _fadeLeft -= Clock.Delta;
        var left = Maths.Clamp01(_fadeLeft / FadeSeconds);
        Glow(_fadeLeft % 0.12f < 0.06f ? 3f * left : 0f);
        (_ring.Opacity, _ring.Pulse) = (0.85f * left, default);
        // Full size until 0.625 of the fade is left, then it shrinks to a twentieth.
        if (_model.Exists()) _model.LocalScale = new Vector3(0.05f + 0.95f * Maths.Clamp01(1.6f * left));
        if (_fadeLeft > 0f) return;
        // Fading has just turned false again, so without this the mine would pass for a waiting
        // one.
        Done = true;
        Object.Destroy();
    }

    private void Chirp(float volume, float pitch, float range) => AudioPlayer.Cue3D("Device/sapper__fuse", Sfx.Beep, Transform.Position, volume, pitch, range);
}

namespace Quellor;

/// <summary>
/// Plays every sound of the game: flat ones on two sources, and those with a place on a pool in which the least important one gives way.
/// Lives in the scene; the first sound after a scene load makes a new one.
/// </summary>
public sealed partial class AudioPlayer : Component
{
    private const int PoolSize = 64;

    // Metres over which a near recording gives way to the far one.
    private const float GunNear = 10f;
    private const float GunFar = 45f;
    private const float BlastNear = 18f;
    private const float BlastFar = 70f;
    private const float FarGain = 1.15f;

    /// <summary>Least seconds between two rattles of debris.</summary>
    private const float DebrisGap = 0.6f;

    /// <summary>Nobody moves faster, in metres a second.</summary>
    private const float ListenerSpeedMax = 20f;

    /// <summary>Full at the source, silent at the greatest distance, gentle at both ends.</summary>
    private static readonly Curve RollOffCurve = Curve.EaseInOut(0f, 1f, 1f, 0f);

    private static AudioPlayer? _instance;
    private static float _lastDebris = -99f;

    private readonly List<SoundSource> _sources = new(PoolSize);
    private SoundSource _ui = null!;
    private SoundSource _uiUnpaused = null!;

    /// <summary>What the player of this device is heard by as "me": its sounds have no place.</summary>
    public static Component? ListenerOwner { get; set; }

    /// <summary>On phones, sounds that end before anybody could come near enough are not played.</summary>
    public static bool SkipOutOfRange { get; set; } = true;

    [Live]
    public static AudioPlayer I => _instance.Live() ?? Create();

    /// <summary>Plays a sound without a place.</summary>
    public static void Play2D(SoundClip? clip, float volume = 1f, float pitch = 1f)
    {
        if (clip is null) return;
        SoundBank.TakeTag(clip, out var tagPitch, out var gain, out _);
        var level = gain * Wanted(clip) * volume;
        var speed = tagPitch * pitch;
        if (SoundListener.Paused) I._uiUnpaused.PlayOneShot(clip, level);
        else if (Math.Abs(1f - speed) < 1e-6f * Math.Max(Math.Abs(speed), 1f) && !Warns(clip) && !Speaks(clip)) I._ui.PlayOneShot(clip, level);
        else I.PlayBent(clip, level, speed);
    }

    public static void Play2D(Sfx effect, float volume = 1f, float pitch = 1f) => Play2D(SoundBank.Get(effect, pitch), volume, pitch);

    /// <summary>A recording of the key at a slightly different pitch each time, or the plain effect in its place.</summary>
    public static void PlayUi(string key, float volume, Sfx fallback, float fallbackVolume, float fallbackPitch = 1f)
    {
        if (SoundBank.Named(key) is { } clip) Play2D(clip, volume, Dice.Effects.Range(0.97f, 1.03f));
        else Play2D(SoundBank.Synth(fallback), fallbackVolume, fallbackPitch);
    }

    /// <summary>Plays the recording of a key, or the effect in its place.</summary>
    /// <returns>Whether there was a recording.</returns>
    public static bool Cue2D(string key, Sfx fallback, float volume, float synthPitch, float recPitch = 1f)
    {
        if (SoundBank.Named(key) is { } clip)
        {
            Play2D(clip, volume * SoundBank.Trim(key), recPitch);
            return true;
        }

        Play2D(fallback, volume, synthPitch);
        return false;
    }

    /// <inheritdoc cref="Cue2D"/>
    /// <param name="by">Whose sound it is: it goes along with him, and breaks off when he dies.</param>
    public static bool Cue3D(string key, Sfx fallback, Vector3 position, float volume, float synthPitch, float maxDistance = 70f, float recPitch = 1f, Transform? by = null)
    {
        if (SoundBank.Named(key) is { } clip)
        {
            Play3D(clip, position, volume * SoundBank.Trim(key), recPitch, maxDistance, by);
            return true;
        }

        Play3D(fallback, position, volume, synthPitch, maxDistance, by);
        return false;
    }

    /// <inheritdoc cref="Cue2D"/>
    public static bool CueOwner(Component? owner, string key, Sfx fallback, float volume, float synthPitch, float recPitch = 1f)
    {
        if (SoundBank.Named(key) is { } clip)
        {
            PlayOwner(owner, clip, volume * SoundBank.Trim(key), recPitch);
            return true;
        }

        PlayOwner(owner, SoundBank.Get(fallback), volume, synthPitch);
        return false;
    }

    /// <summary>Plays what a fighter does: without a place for the player of this device, at the chest of everybody else.</summary>
    public static void PlayOwner(Component? owner, SoundClip? clip, float volume = 1f, float pitch = 1f)
    {
        if (owner.Exists() && ListenerOwner.Exists() && owner != ListenerOwner && owner.Object != ListenerOwner.Object)
            Play3D(clip, owner.Transform.Position + Vector3.UnitY * 1.5f, volume, pitch, 60f);
        else Play2D(clip, volume, pitch);
    }

    /// <param name="by">Whose sound it is: it goes along with him, and breaks off when he dies.</param>
    public static void Play3D(SoundClip? clip, Vector3 position, float volume = 1f, float pitch = 1f, float maxDistance = 70f, Transform? by = null) =>
        Play3DLayered(clip, position, volume, pitch, maxDistance, blast: false, by);

    /// <inheritdoc cref="Play3D(SoundClip, Vector3, float, float, float, Transform)"/>
    public static void Play3D(Sfx effect, Vector3 position, float volume = 1f, float pitch = 1f, float maxDistance = 70f, Transform? by = null)
    {
        var clip = SoundBank.Get(effect, pitch);
        var blast = effect == Sfx.Explosion;
        var recorded = blast && SoundBank.FarFor(clip) is not null;
        Play3DLayered(clip, position, volume, pitch, maxDistance, blast, by);
        if (recorded) DebrisAfter(position, volume, pitch);
    }

    /// <summary>Plays an explosion and what rains down after it.</summary>
    public static void PlayBlast(SoundClip? clip, Vector3 position, float volume = 1f, float pitch = 1f, float maxDistance = 120f)
    {
        Play3DLayered(clip, position, volume, pitch, maxDistance, blast: true);
        DebrisAfter(position, volume, pitch);
    }

    public static void DebrisAfter(Vector3 position, float volume, float pitch)
    {
        if (volume < 0.8f || pitch > 1.15f || Clock.Time - _lastDebris <= DebrisGap || ListenerDistance(position) >= 40f) return;
        if (SoundBank.Named("Debris/debris__rattle") is not { } rattle) return;
        _lastDebris = Clock.Time;
        I.PlaySource(rattle, position, volume * 0.55f * GameSettings.EffectsVolume, Dice.Effects.Range(0.9f, 1.1f), 45f, 0.35f);
    }

    /// <summary>Plays a clip near and far at once, each as loud as the distance asks for.</summary>
    public static void Play3DLayered(SoundClip? clip, Vector3 position, float volume, float pitch, float maxDistance, bool blast, Transform? by = null)
    {
        if (clip is null) return;
        SoundBank.TakeTag(clip, out var tagPitch, out var gain, out var far);
        var level = gain * Wanted(clip) * volume;
        var speed = tagPitch * pitch;
        if (far is null)
        {
            I.PlaySource(clip, position, level, speed, maxDistance, 0f, by);
            return;
        }

        var farness = blast
            ? Maths.InverseLerp(BlastNear, BlastFar, ListenerDistance(position))
            : Maths.InverseLerp(GunNear, GunFar, ListenerDistance(position));
        var (farShare, nearShare) = MathF.SinCos(farness * MathF.PI / 2f);
        if (nearShare > 0.03f) I.PlaySource(clip, position, level * nearShare, speed, maxDistance, 0f, by);
        if (farShare > 0.03f) I.PlaySource(far, position, level * farShare * FarGain, speed, Math.Max(2f * maxDistance, 180f), 0f, by);
    }

    /// <summary>Metres to whoever listens; 0 when nobody does.</summary>
    public static float ListenerDistance(Vector3 position) => SoundListener.Ear is { } ear ? Vector3.Distance(ear.Position, position) : 0f;

    /// <summary>Plays one clip on a source of the pool.</summary>
    public void PlaySource(SoundClip clip, Vector3 position, float volume, float pitch, float maxDistance, float delay, Transform? by = null)
    {
        if (SkipOutOfRange && Device.IsMobile)
        {
            var heardWithin = Math.Max(delay, 0f) + clip.Length / Math.Max(Math.Abs(pitch), 0.05f);
            if (ListenerDistance(position) > maxDistance + 2f + heardWithin * ListenerSpeedMax) return;
        }

        var distance = ListenerDistance(position);
        if (Next(clip, distance, volume * RollOffCurve.At(distance / Math.Max(maxDistance, 0.01f))) is not { } source) return;
        source.Transform.Position = position;
        (source.SpatialBlend, source.IgnoreVolume, source.MaxDistance) = (1f, false, maxDistance);
        (source.Clip, source.Volume, source.Pitch) = (clip, volume, pitch);
        source.Play(delay);
        if (by.Exists()) GoAlong(source, by);
    }

    /// <summary>Complete at once, also where a scene that is still being built makes the first sound.</summary>
    private static AudioPlayer Create()
    {
        var player = new SceneObject("[Audio]").Add<AudioPlayer>();
        player._ui = player.Object.Add<SoundSource>();
        player._uiUnpaused = player.Object.Add<SoundSource>();
        player._uiUnpaused.IgnorePause = true;
        for (var i = 0; i < PoolSize; i++)
        {
            var source = new SceneObject($"src{i}", player.Transform).Add<SoundSource>();
            (source.SpatialBlend, source.RollOff, source.RollOffCurve) = (1f, RollOff.Curve, RollOffCurve);
            (source.MinDistance, source.MaxDistance, source.Spread) = (2f, 70f, 60f);
            player._sources.Add(source);
        }

        return _instance = player;
    }

    /// <summary>While the report ducks the rest, sounds without a place stay as loud as they are.</summary>
    protected override void OnLateUpdate()
    {
        var exempt = AudioFocusPause.Exempt;
        _ui.IgnoreVolume = _uiUnpaused.IgnoreVolume = exempt;
        _ui.Volume = _uiUnpaused.Volume = exempt ? AudioFocusPause.ExemptGain : 1f;
        StepBack(Clock.UnscaledDelta);
        FollowMakers();
    }

    /// <summary>One-shots share the pitch of their source, so a bent sound needs one of its own.</summary>
    private void PlayBent(SoundClip clip, float level, float pitch)
    {
        if (Next(clip, 0f, level) is not { } source) return;
        source.Transform.Position = Vector3.Zero;
        source.SpatialBlend = 0f;
        source.IgnoreVolume = AudioFocusPause.Exempt;
        (source.Clip, source.Volume, source.Pitch) = (clip, source.IgnoreVolume ? level * AudioFocusPause.ExemptGain : level, pitch);
        source.Play();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_instance, ListenerOwner) = (null, null);
        (_lastDebris, SkipOutOfRange) = (-99f, true);
    }
}

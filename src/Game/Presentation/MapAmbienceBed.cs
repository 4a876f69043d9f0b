namespace Quellor;

/// <summary>
/// The sound of a place, without any direction: a bed that loops, the distant war below it, and now and then a sound of
/// the map's own. Made by itself in every map that has a bed.
/// </summary>
public sealed class MapAmbienceBed : Component
{
    private const float BedVolume = 0.42f;
    private const float SpotVolume = 0.2f;
    private const float WarVolume = 0.26f;

    /// <summary>Share of the distant war while the war is here.</summary>
    private const float WarInWave = 0.77f;

    private const float WarNightweirTrim = 1.3f;

    // Seconds.
    private const float FadeIn = 4f;
    private const float WarFadeIn = 12f;
    private const float WarFadeOut = 4f;
    private const float WarJumpEvery = 100f;
    private const float SpotFirstMin = 20f, SpotFirstMax = 45f;
    private const float SpotGapMin = 45f, SpotGapMax = 100f;

    private const int MostSpots = 8;

    /// <summary>Stretches of the war recording, in seconds, that are quiet enough to cut into.</summary>
    private static readonly (float Start, float End)[] WarGaps = [(10f, 16f), (38f, 53f), (58f, 68f), (92f, 99f), (139f, 144f), (147f, 155f), (171f, 185f), (189f, 201f)];

    private SoundSource? _bed;
    private SoundSource? _war;
    private SoundSource? _spot;
    private SoundClip[] _spots = [];
    private int _lastSpot = -1;
    private float _age;
    private float _spotClock;
    private float _nextSpot;
    private float _warFade;
    private float _warTrim = 1f;
    private float _warSinceJump;
    private int _warGap = -1;

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Hook() => MapCatalog.WhenLoaded(PlayFor);

    /// <summary>The map's own sounds, numbered from 1; empty when it has none.</summary>
    public static SoundClip[] Spots(string mapId)
    {
        var key = "Ambience/spot__" + mapId;
        if (SoundBank.Named(key) is not { } any) return [];
        var found = new List<SoundClip>();
        for (var i = 0; i < MostSpots; i++)
            if (SoundBank.NamedAt(key, i) is { } clip) found.Add(clip);
        return found.Count > 0 ? [.. found] : [any];
    }

    private static void PlayFor(MapInfo map)
    {
        if (SoundBank.Named("Ambience/amb__" + map.id) is not { } bed) return;
        var ambience = new SceneObject("[AmbienceBed] " + map.id).Add<MapAmbienceBed>();
        if (map.id == "nightweir") ambience._warTrim = WarNightweirTrim;
        ambience.Begin(bed, Spots(map.id));
    }

    private void Begin(SoundClip bed, SoundClip[] spots)
    {
        _bed = Loop(bed, 220);
        if (SoundBank.Named("Ambience/amb__war") is { } war)
        {
            _war = Loop(war, 230);
            _war.Pitch = Dice.Effects.Range(0.96f, 1.02f);
        }

        if (spots.Length == 0) return;
        _spots = spots;
        _spot = Object.Add<SoundSource>();
        (_spot.Priority, _spot.Volume) = (225, 0f);
        _nextSpot = Dice.Effects.Range(SpotFirstMin, SpotFirstMax);
    }

    private SoundSource Loop(SoundClip clip, int priority)
    {
        var source = Object.Add<SoundSource>();
        (source.Clip, source.Loop, source.Priority, source.Volume) = (clip, true, priority, 0f);
        source.Play();
        if (clip.Length > 10f) source.Time = Dice.Effects.Range(0f, clip.Length - 1f);
        return source;
    }

    protected override void OnUpdate()
    {
        if (!_bed.Exists()) return;
        var loudness = RadioVoice.AmbienceDuck * GameSettings.EffectsVolume;
        _age += Clock.UnscaledDelta;
        _bed.Volume = loudness * Maths.Clamp01(_age / FadeIn) * BedVolume;
        if (_war.Exists()) PlayWar(_war, loudness);
        if (_spot.Exists()) PlaySpots(_spot, loudness);
    }

    private void PlayWar(SoundSource war, float loudness)
    {
        var outro = ExtractionEvents.OutroActive;
        var target = outro ? 0f : WaveDirector.I.Live()?.Phase == WavePhase.Active ? WarInWave : 1f;
        _warFade = Maths.MoveTowards(_warFade, target, Clock.UnscaledDelta / (outro ? WarFadeOut : WarFadeIn));
        war.Volume = loudness * _warFade * _warTrim * WarVolume;
        JumpWarInGap(war);
    }

    /// <summary>Asked in every frame once it is time, so without a search that allocates.</summary>
    private static int GapAt(float time)
    {
        for (var i = 0; i < WarGaps.Length; i++)
            if (WarGaps[i].Start <= time && time < WarGaps[i].End - 1f) return i;
        return -1;
    }

    /// <summary>Goes on from another quiet stretch now and then, so that a long match doesn't hear the same order twice.</summary>
    private void JumpWarInGap(SoundSource war)
    {
        _warSinceJump += Clock.UnscaledDelta;
        if (_warSinceJump < WarJumpEvery || !war.Playing) return;
        var here = GapAt(war.Time);
        if (here < 0) return;
        var next = Dice.Effects.Range(0, WarGaps.Length - 1);
        if (next >= here) next++;
        if (next == _warGap)
        {
            next = (next + 1) % WarGaps.Length;
            if (next == here) next = (next + 1) % WarGaps.Length;
        }

        (_warSinceJump, _warGap) = (0f, here);
        war.Time = Math.Min(WarGaps[next].Start, war.Clip!.Length - 1f);
    }

    private void PlaySpots(SoundSource spot, float loudness)
    {
        spot.Volume = loudness * SpotVolume;
        if (spot.Playing) return;
        _spotClock += Clock.Delta;
        if (_spotClock < _nextSpot) return;
        (_spotClock, _nextSpot) = (0f, Dice.Effects.Range(SpotGapMin, SpotGapMax));
        spot.Clip = _spots[_lastSpot = NextSpot()];
        spot.Pan = Dice.Effects.Range(-0.6f, 0.6f);
        spot.Pitch = Dice.Effects.Range(0.96f, 1.04f);
        spot.Play();
    }

    /// <summary>Never the same twice in a row, if there is a choice.</summary>
    private int NextSpot()
    {
        if (_spots.Length == 1) return 0;
        if (_lastSpot < 0) return Dice.Effects.Range(0, _spots.Length);
        var next = Dice.Effects.Range(0, _spots.Length - 1);
        return next >= _lastSpot ? next + 1 : next;
    }
}

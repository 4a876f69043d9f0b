namespace Quellor;

/// <summary>The music of the menu and of a run's end. It fades out by itself when its scene is left.</summary>
public sealed class MenuMusic : Component
{
    private const string MenuClip = "Music/MainMenu_Theme";
    private const string GameOverClip = "Music/GameOver_Theme";
    private const float MenuLevel = 0.55f;
    private const float GameOverLevel = 0.5f;

    /// <summary>Nobody hears it, but only what isn't silent is recorded.</summary>
    private const float Unheard = 0.0001f;

    // Seconds for the whole way.
    private const float FadeIn = 2.5f;
    private const float FadeOut = 1.8f;

    /// <summary>The making of a map holds every sound up, so the music has gone with the picture before it.</summary>
    private const float FadeBehindCover = 0.25f;

    private static MenuMusic? _current;

    private SoundSource _source = null!;
    private string _path = "";
    private Scene _home = Scene.None;
    private float _level;
    private float _target;
    private bool _report;
    private bool _exempt;

    /// <summary>Screens lower it while something else should be heard, and set it back to 1.</summary>
    public static float Duck { get; set; } = 1f;

    public static void Play() => Play(MenuClip, MenuLevel, false);

    public static void PlayGameOver() => Play(GameOverClip, GameOverLevel, true);

    public static void PlayWin() => Play(MenuClip, GameOverLevel, true);

    /// <param name="report">Belongs to the end of a run: it never outlives the scene.</param>
    public static void Play(string path, float level, bool report)
    {
        if (_current.Live() is { } playing)
        {
            if (playing._path == path)
            {
                (playing._level, playing._target, playing._report) = (level, level, report);
                if (!report) playing._home = Scenes.Active;
                return;
            }

            playing._target = 0f;
            _current = null;
        }

        if (Assets.Load<SoundClip>(path) is not { } clip) return;
        var music = new SceneObject("Music_" + clip.Name).Persist().Add<MenuMusic>();
        (music._path, music._level, music._target, music._report, music._home) = (path, level, level, report, Scenes.Active);
        music._source.Clip = clip;
        music._source.Play();
        _current = music;
    }

    protected override void OnCreated()
    {
        _source = Object.Add<SoundSource>();
        (_source.Loop, _source.Volume, _source.Priority, _source.IgnorePause) = (true, Unheard * GameSettings.MusicVolume, 0, true);
    }

    protected override void OnEnabled() => Scenes.Loaded += FollowScene;

    protected override void OnDisabled() => Scenes.Loaded -= FollowScene;

    protected override void OnUpdate()
    {
        // A piece that is still being recorded shall begin softly too.
        if (_source.Time <= 0f && _target > 0f) return;
        FollowFocus();
        var gain = _exempt ? Math.Max(0f, AudioFocusPause.ExemptGain) : 1f;
        var covered = LoadingScreen.Visible;
        var goal = covered ? 0f : gain * _target * GameSettings.MusicVolume * Maths.Clamp01(Duck);
        var seconds = covered ? FadeBehindCover : goal > _source.Volume ? FadeIn : FadeOut;
        _source.Volume = gain <= 0f ? 0f : Maths.MoveTowards(_source.Volume, goal, _level / seconds * Clock.UnscaledDelta);
        if (_target > 0f || _source.Volume > 0.001f) return;
        if (_current == this) _current = null;
        Object.Destroy();
    }

    /// <summary>While the report ducks everything else, its music keeps its loudness.</summary>
    private void FollowFocus()
    {
        if (_exempt == AudioFocusPause.Exempt) return;
        _exempt = !_exempt;
        _source.IgnoreVolume = _exempt;
        var gain = AudioFocusPause.ExemptGain;
        if (_exempt) _source.Volume *= Math.Max(0f, gain);
        else if (gain > 0.001f) _source.Volume = Maths.Clamp01(_source.Volume / gain);
    }

    private void FollowScene(Scene scene) => _target = !_report && scene == _home && _current == this ? _level : 0f;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_current, Duck) = (null, 1f);
}

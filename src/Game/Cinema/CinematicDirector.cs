namespace Quellor;

/// <summary>
/// The camera that tells the story: how a match begins, its turns, and how one falls. It takes the player's view for a moment and gives it back.
/// Who has the view is asked anew each frame; camera, display, time, hands and sound follow from the answer, so that whatever ends a
/// sequence early leaves nothing behind. One for the process; each peer sees its own.
/// </summary>
[Order(update: 1_050, late: 1_050)]
public sealed partial class CinematicDirector : Component
{
    private CinematicOverlay _overlay = null!;
    private CinematicGrade _grade = null!;
    private GameOverCinematic _final = null!;
    private WaveDirector? _match;
    private PlayerCombat? _player;

    [Live]
    public static CinematicDirector? I { get; private set; }

    internal static float Now => Clock.UnscaledTime;

    private static bool IsOver => GameSession.I.Live() is { IsGameOver: true };

    /// <summary>Time belongs to all who play together, so only whoever plays alone may slow it.</summary>
    internal static bool PlaysAlone => Net.IsServer && !Net.HasRemotePeers;

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Boot()
    {
        if (I is null) new SceneObject("[Cinematics]").Persist().Add<CinematicDirector>();
    }

    protected override void OnCreated()
    {
        I = this;
        (_overlay, _grade, _final) = (new CinematicOverlay(Transform), new CinematicGrade(Object), new GameOverCinematic(Object));
        _hold = MenuKit.FillImage("IntroHold", _overlay.Over, Color.Black);
        _hold.Object.Transform.SiblingIndex = 0;
        _hold.Enabled = false;
        RadioVoice.IntroOwnsMatchStartQuery = IntroOwnsRadio;
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnEnabled()
    {
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        GameOverPanel.SectionShown.Listen(this, _final.OnSection);
    }

    protected override void OnDisabled()
    {
        WaveDirector.PhaseChanged.Forget(OnPhase);
        GameOverPanel.SectionShown.Forget(_final.OnSection);
        EndAll();
    }

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        if (I == this) I = null;
    }

    protected override void OnUpdate()
    {
        var (match, player) = (WaveDirector.I.Live(), PlayerCombat.Local.Live());
        if (match != _match || player != _player) EndAll();
        if (match != _match) _decided = false;
        if (player != _player)
        {
            _playerSince = Now;
            _overlay.ForgetMate();
        }

        (_match, _player) = (match, player);
        TickIntro();
        DecideIntro();
        TickDeath();
        TickMoments();
        HoldView();
    }

    /// <summary>After everybody has moved, so that the camera looks at where they are.</summary>
    protected override void OnLateUpdate()
    {
        PlayIntro(Clock.SteadyDelta);
        ShowDeath(Clock.SteadyDelta);
        Compose();
    }

    /// <summary>Another match, another player, or none: whatever ran is over.</summary>
    private void EndAll()
    {
        EndIntro();
        EndDeath(revived: false);
        EndMoments();
        EndCut();
        HoldView();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}

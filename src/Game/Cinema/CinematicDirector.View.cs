namespace Quellor;

// The one camera that stands in for the player's eyes, and what it means for display and hands that he doesn't see through them.
public sealed partial class CinematicDirector
{
    /// <summary>Above every other camera that may show the world.</summary>
    private const int Priority = 100;

    private const float Near = 0.05f, Far = 1_600f, HudReturns = 0.5f;

    /// <summary>Metres from the player's own chest within which he would look at himself from inside.</summary>
    private const float OutOfBody = 0.9f;

    private readonly CutInput.Block _hands = new();
    private Camera? _eye;

    /// <summary>Whoever follows a squad mate hears what that one hears, also in the last film when he falls, too.</summary>
    private SoundListener? _ear;

    private float _hudBackAt = -1f;

    /// <summary>The display is out of sight, or just coming back.</summary>
    public static bool HidesHud => PlayerHud.Opacity < 0.99f || PlayerHud.Covered;

    /// <summary>What is told beside the fight can't be seen: behind a pause, also one in which a partner fights on, or while a missile is steered.</summary>
    internal static bool IsCovered => PlayerHud.Covered || GameSession.I.Live() is { IsPaused: true };

    /// <summary>A sequence of the director's own has the view; nobody else gets it.</summary>
    public bool ViewTaken => IntroHasView || _death != DeathMode.None;

    /// <summary>Somebody has borrowed the camera.</summary>
    public bool CutActive { get; private set; }

    /// <summary>Written each frame by whoever has borrowed it: how far the bars are in, 0 to 1.</summary>
    public float CutLetterbox { get; set; }

    /// <summary>What the player sees through now.</summary>
    [Live]
    public Camera? ViewCamera => _eye.Live() is { Running: true } eye ? eye : _player.Live()?.rig.Live()?.cam.Live() ?? Camera.Main;

    /// <summary>Lends the camera, which begins where the player's eyes are. Null while something else has it.</summary>
    public Camera? CutBegin(PlayerCombat player)
    {
        if (player != _player) return null;
        // Whoever lay dead as the squad got out stands where the match began now. The film is elsewhere: he sees and hears only that.
        if (_death != DeathMode.None && !IsOver && player.health is { IsDead: false })
        {
            EndDeath(revived: false);
            if (_ear.Exists()) _ear.Enabled = true;
        }

        if (ViewTaken) return null;
        (CutActive, CutLetterbox, _hudBackAt) = (true, 0f, -1f);
        HoldView();
        if (_eye.Live() is { Running: true } eye) return eye;
        EndCut();
        return null;
    }

    /// <param name="fadeHud">The display comes back gently; otherwise it is there at once.</param>
    public void CutEnd(bool fadeHud)
    {
        if (!CutActive) return;
        EndCut();
        // He sees through his own eyes in this frame already.
        if (fadeHud && !ViewTaken) _hudBackAt = Now - Clock.UnscaledDelta;
        HoldView();
    }

    private void EndCut() => (CutActive, CutLetterbox, _hudBackAt) = (false, 0f, -1f);

    /// <summary>Everything that depends on who has the view, and nothing that would have to be put back later.</summary>
    private void HoldView()
    {
        var own = _player.Live()?.rig.Live()?.cam.Live();
        if (own is not null && (ViewTaken || CutActive)) LookFrom(own);
        else if (_eye.Exists()) _eye.Enabled = false;
        // The last film is about the one whom he has followed.
        if (_ear.Exists()) _ear.Enabled = _eye!.Enabled && (_death == DeathMode.Spectate || ((CutActive || _death == DeathMode.GameOver) && _ear.Enabled));
        _hands.Hold(IntroHasView ? _player : null);
        if (_player.Live()?.Object.Get<PlayerBody>() is { } body)
            body.SeenFromOutside.HoldWhile(this, _eye.Live() is { Running: true } eye && Vector3.Distance(eye.Transform.Position, body.Resting) > OutOfBody);
        var hud = HudNow();
        if (hud < 1f) PlayerHud.Opacity.Hold(this, hud);
        else PlayerHud.Opacity.Release(this);
    }

    private float HudNow()
    {
        if (ViewTaken || CutActive) return 0f;
        if (_intro >= 0f) return Maths.Rise(MatchIntro.DiveEnd, MatchIntro.Length, _intro);
        if (_hudBackAt < 0f) return 1f;
        var shown = Maths.Rise(0f, HudReturns, Now - _hudBackAt);
        if (shown >= 1f) _hudBackAt = -1f;
        return shown;
    }

    /// <summary>Where a picture begins, in metres: from high up, what lies close together would flicker if that were as near as for a player's eyes.</summary>
    internal static float NearAt(float height) => Near + 0.95f * Maths.Clamp01((height - 2f) / 120f);

    /// <summary>Takes over from the player's eyes. A camera that shows already stays where it is.</summary>
    private void LookFrom(Camera own)
    {
        if (!_eye.Exists())
        {
            _eye = new SceneObject("CinematicCam", Transform) { Tag = "Main" }.Add<Camera>(static eye => eye.Enabled = false);
            _ear = _eye.Object.Add<SoundListener>(static ear => ear.Enabled = false);
        }

        if (_eye.Enabled) return;
        _eye.CopyFrom(own);
        (_eye.Priority, _eye.Near, _eye.Far, _eye.Enabled) = (Priority, Near, Far, true);
        _eye.Mask &= ~(1 << GameLayers.ViewModel);
        _eye.Transform.SetPose(own.Transform.Position, own.Transform.Rotation);
    }
}

/*
 * Plays the card that announces an unlocked checkpoint. Play notes what was earned and sets a
 * time; from then on each late update waits for a quiet moment, asks HudCentre for a ticket and,
 * while that ticket is shown, poses the whole scene from the seconds it has been visible. Almost
 * nothing is kept between frames but the turn of the card, which happens once. Begin starts over
 * and End hands the ticket back and hides the scene, which is built once for a HUD and used again.
 */
using System.Globalization;

namespace Quellor;

/// <summary>
/// A later start was earned: its card rises in the middle, locked, and turns over to its open face. A newer one takes the place of the one that
/// plays, a fight puts it off, and none outlives its match.
/// </summary>
[Order(late: PlayerHud.LateOrder + 22)]
public sealed class CheckpointUnlockCinematic : Component
{
    /// <summary>Seconds before the card comes, while the cleared wave is announced.</summary>
    private const float Delay = 2.2f;

    // Moments since then.
    private const float Rise = 0.5f, FlipAt = 0.75f, FlipLength = 0.36f, TurnsAt = FlipAt + FlipLength / 2f, WordsAt = 1.25f, LineAt = 1.55f, ReadAt = 2f, OutAt = 4.1f, OutLength = 0.45f;

    private const float CardHeight = 330f, CardWidth = 264f, BandHeight = 470f;

    private static readonly Color FlashTint = new(1f, 0.93f, 0.75f);

    private static CheckpointUnlockCinematic? _instance;

    private (string mapId, int checkpoint) _what;
    /// <summary>
    /// Unscaled time from which the card may ask for the screen, or below zero when there is
    /// nothing to play.
    /// </summary>
    private float _askAt = -1f;
    /// <summary>
    /// 0 until the queue has been asked, and again after End.
    /// </summary>
    private int _ticket;
    private bool _turned;

    private UiRect? _root;
    private UiRect _card = null!, _sweep = null!;
    private CheckpointFace _face = null!;
    private UiImage _band = null!, _flash = null!;
    private LocText _title = null!, _line = null!;

    public static void Play(string mapId, int checkpoint)
    {
        if (!CheckpointRules.IsCheckpoint(checkpoint)) return;
        if (!_instance.Exists()) _instance = new SceneObject("[CheckpointUnlockCinematic]").Add<CheckpointUnlockCinematic>();
        _instance.Begin(mapId, checkpoint);
    }

    protected override void OnLateUpdate()
    {
        if (_askAt < 0f || Clock.UnscaledTime < _askAt || PlayerHud.Local.Live()?.Root.Live() is not { } hud) return;
        // Whoever is at a shelf sees it when he leaves. If the wave has begun by then he sees it after that one: it would hide his enemies.
        var waits = HudCentre.Covered || HudWave.Active;
        // Holds only before the ticket is drawn. Later a shelf or a wave is dealt with below,
        // depending on how much has been seen.
        if (_ticket == 0 && waits) return;
        if (!_root.Exists()) Build(hud);
        if (_ticket == 0) _ticket = HudCentre.Push(CentreChannel.Checkpoint, CentrePrio.Reward, OutAt + OutLength);
        // A ticket that is no longer live has run its 4.55 s or was dropped. If something comes
        // between before 2 s, the card begins again with its full delay; after that it counts as
        // read and plays on. ShownFor should be below that limit for a ticket still waiting, so
        // that one is withdrawn too.
        if (!HudCentre.Live(_ticket) || GameSession.I.Live() is { IsGameOver: true }) End();
        else if (waits && HudCentre.ShownFor(_ticket) < ReadAt) Begin(_what.mapId, _what.checkpoint);
        else if (HudCentre.Showing(_ticket)) Show(HudCentre.ShownFor(_ticket));
    }

    /// <summary>
    /// End has to come first: it gives back the old ticket, which would otherwise be overwritten
    /// while its message stays in the queue.
    /// </summary>
    private void Begin(string mapId, int checkpoint)
    {
        End();
        (_what, _askAt, _turned) = ((mapId, checkpoint), Clock.UnscaledTime + Delay, false);
    }

    private void End()
    {
        if (_ticket > 0) HudCentre.Finish(_ticket);
        (_askAt, _ticket) = (-1f, 0);
        if (_root.Exists()) _root.Object.SetActive(false);
    }

    private void Show(float time)
    {
        // The hidden root marks the first frame of a run, so texts and the locked face are set
        // once for each run and not every frame.
        if (!_root!.Object.ActiveSelf)
        {
            _root.Object.SetActive(true);
            _root.Transform.SiblingIndex = int.MaxValue;
            // There may be only seconds left to choose it, and the band would darken it.
            if (_root.Parent!.Transform.Find("RewardCard") is { } reward) reward.SiblingIndex = int.MaxValue;
            _line.Text = string.Create(CultureInfo.InvariantCulture, $"REPLAY FROM WAVE {CheckpointRules.StartWave(_what.checkpoint)}  ·  MAP PAGE");
            _face.Show(_what.mapId, _what.checkpoint, locked: true);
        }

        // At 0.93 s the card stands edge on and has no width, so nobody sees the faces change. A
        // slow frame may step past that moment; the flag still lets it turn exactly once.
        if (!_turned && time >= TurnsAt) TurnOver();

        // 1 until 4.1 s, then down to 0 at 4.55 s. Every part is multiplied by it, so all fade out
        // together.
        var stays = 1f - Maths.Clamp01((time - OutAt) / OutLength);
        _band.Color = Color.Black.WithAlpha(0.62f * Maths.Clamp01(4f * time) * stays);
        // Fast at first and slow at the end: after half of the rise, at 0.25 s, it is already at
        // 0.875. The card climbs from -260 to 50.
        var risen = 1f - Cube(1f - Maths.Clamp01(time / Rise));
        _card.Position = new Vector2(0f, 310f * risen - 260f);
        var turn = (time - FlipAt) / FlipLength;
        var turns = turn is >= 0f and < 1f;
        var size = (0.55f + 0.45f * risen) * (turns ? 1f + 0.08f * MathF.Sin(MathF.PI * turn) : 1f);
        // Only the width follows the cosine, from 1 through 0 back to 1, which looks like a turn
        // around the upright axis. Outside the turn it is the plain size.
        _card.Scale = new Vector2(size * (turns ? MathF.Abs(MathF.Cos(MathF.PI * turn)) : 1f), size);
        _face.Alpha = Maths.Clamp01(time / 0.18f) * stays;

        // The streak of light starts as the open face appears and crosses from -260 to 260 within
        // 0.55 s.
        var sweep = (time - TurnsAt) / 0.55f;
        _sweep.Object.SetActive(sweep is >= 0f and <= 1f);
        _sweep.Position = new Vector2(520f * sweep - 260f, 0f);
        _flash.Color = FlashTint.WithAlpha(_turned ? stays * 0.55f * Maths.Clamp01(1f - (time - TurnsAt) / 0.35f) : 0f);

        var words = Maths.Clamp01((time - WordsAt) / 0.22f);
        _title.Color = UiTheme.Accent.WithAlpha(words * stays);
        _title.Rect.Scale = new Vector2(1f + 0.25f * Cube(1f - words));
        _line.Color = UiKit.Ink.WithAlpha(Maths.Clamp01((time - LineAt) / 0.3f) * stays);
    }

    private void TurnOver()
    {
        _turned = true;
        _face.Show(_what.mapId, _what.checkpoint, locked: false);
        AudioPlayer.Cue2D("UI/sting__levelup", Sfx.WaveEnd, 0.85f, 1.35f, 1.08f);
    }

    private static float Cube(float x) => x * x * x;

    private void Build(UiRect hud)
    {
        var (middle, below) = (new Vector2(0.5f), new Vector2(0.5f, 0f));
        _root = UiKit.Rect("CheckpointUnlock", hud, middle, middle, Vector2.Zero, new Vector2(1920f, BandHeight));
        _band = UiKit.Image("Band", _root, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear);
        // Reaches 2000 units past both sides, so that the band has no visible ends on a wide
        // screen.
        _band.Rect.Stretch(-2000f, 0f, -2000f, 0f);
        _card = UiKit.Rect("Card", _root, middle, middle, Vector2.Zero, new Vector2(CardWidth, CardHeight));
        MarkRoom.KeepOff(_card, whole: true);
        MarkRoom.KeepOff(_root);
        // Cuts the slanted sweep, which is taller than the card, and the flash to the card's
        // edges.
        _card.Object.Add<UiMask>();
        _face = CheckpointFace.Create(_card, CardWidth);
        _flash = UiKit.Image("Flash", _card, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear);
        _flash.Rect.Stretch();
        _sweep = UiKit.Image("Sweep", _card, middle, middle, Vector2.Zero, new Vector2(70f, 1.6f * CardHeight), Color.White.WithAlpha(0.38f)).Rect;
        _sweep.Rotation = -22f;
        _title = UiKit.Text("Title", _root, below, middle, new Vector2(0f, 64f), new Vector2(1400f, 64f), 50, TextAlign.Center, UiTheme.Accent, bold: true);
        _title.Text = "CHECKPOINT UNLOCKED";
        _line = UiKit.Text("Line", _root, below, middle, new Vector2(0f, 22f), new Vector2(1400f, 40f), 28, TextAlign.Center, UiKit.Ink, bold: true);
        // Show takes a hidden root for a new run, so it must start hidden or the first run would
        // get no texts.
        _root.Object.SetActive(false);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}

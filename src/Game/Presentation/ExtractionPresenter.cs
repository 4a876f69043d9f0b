/*
 * Follows the extraction phase of the wave director and turns it into a line of text, a world
 * mark, and banner, radio and sound cues. OnLateUpdate polls the director through UnderWay and
 * rewrites the line when a shown value changes, while OnPhase plays each cue once as the phase
 * changes. Mark is called from outside with the markers to add to, and shares UnderWay and
 * MetresTo with the line. A single instance is held in a static field, which Ensure fills.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Leads the squad to the landing zone: a line at the top says what to do and for how long, a mark shows where.</summary>
[Order(late: 520)]
public sealed class ExtractionPresenter : Component
{
    private const float MarkHeight = 2.2f;
    private const float FadeRate = 4f;
    /// <summary>
    /// Compared with whole seconds, so the boss text starts at 15 and not yet at 16.
    /// </summary>
    private const float BossTime = 15.5f;

    private static readonly Color ZoneColor = new(0.45f, 0.95f, 0.5f);
    private static ExtractionPresenter? _instance;

    private LocText? _line;
    private float _alpha;
    /// <summary>
    /// What the text was last built from; comparing it spares building the same string in every
    /// frame.
    /// </summary>
    private (ExtractPhase phase, bool counting, int seconds, int metres, int humans, bool bossUp) _shown;

    public static void Ensure()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[Extraction]").Add<ExtractionPresenter>();
    }

    /// <summary>Marks the zone for whoever isn't there.</summary>
    public static void Mark(WorldMarkers markers)
    {
        if (UnderWay() is not { } director) return;
        var metres = MetresTo(director.ExtractionZone);
        if (metres > ExtractionTuning.ZoneRadius) markers.Add(director.ExtractionZone + Vector3.UnitY * MarkHeight, ZoneColor, "LZ  " + Numbers.Metres(metres));
    }

    protected override void OnEnabled() => WaveDirector.ExtractionChanged.Listen(this, OnPhase);

    protected override void OnDisabled() => WaveDirector.ExtractionChanged.Forget(OnPhase);

    protected override void OnLateUpdate()
    {
        var director = UnderWay();
        // The line hangs under the HUD's root, so it waits for a local HUD and is made again if it
        // was destroyed along with one.
        if (!_line.Exists())
        {
            if (director is null || PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
            var top = new Vector2(0.5f, 1f);
            _line = UiKit.Text("ExtractionLine", root, top, top, new(0f, -88f), new(900f, 40f), 28, TextAlign.Top, ZoneColor, bold: true);
            _alpha = 0f;
        }

        if (director is not null)
        {
            // Metres are rounded up, so 12.1 reads as 13 and a player just outside a radius of
            // whole metres isn't taken to be inside.
            var now = (director.Extraction, director.ExtractionCounting, director.ExtractionSeconds, (int)MathF.Ceiling(MetresTo(director.ExtractionZone)), director.HumansConnected, director.ExtractionBossUp);
            if (now != _shown) _line.Text = LineText(_shown = now);
        }

        // Unscaled time lets the fade, a quarter of a second in full, run on while the game clock
        // stands. Without a director the last text stays on the line as it fades out.
        _alpha = Maths.MoveTowards(_alpha, director is null ? 0f : 1f, FadeRate * Clock.UnscaledDelta);
        _line.Color = ZoneColor.WithAlpha(_alpha);
        _line.Enabled = _alpha > 0.01f;
    }

    protected override void OnDestroyed()
    {
        // Only the current instance clears the field, so a late destruction can't drop its
        // successor.
        if (_instance == this) _instance = null;
        if (_line.Exists()) _line.Object.Destroy();
    }

    /// <summary>
    /// Depends on its argument and the zone radius alone. In Hold, 75 seconds gives "1:15"; at 15
    /// seconds with the boss up the boss text wins, even if the timer is stopped. Board is asked
    /// with the inside case first, as the plain case after it would catch both.
    /// </summary>
    internal static string LineText((ExtractPhase phase, bool counting, int seconds, int metres, int humans, bool bossUp) state)
    {
        var (phase, counting, seconds, metres, humans, bossUp) = state;
        var inside = metres <= ExtractionTuning.ZoneRadius;
        var away = inside ? "" : string.Create(CultureInfo.InvariantCulture, $"   {metres} m");
        var clock = string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
        return phase switch
        {
            ExtractPhase.Called => inside ? "LANDING ZONE REACHED" : "GET TO THE LANDING ZONE" + away,
            ExtractPhase.Hold => (seconds <= BossTime && bossUp ? "KILL THE BOSS   " : counting ? "HOLD THE LANDING ZONE   " : "TIMER STOPPED   GET BACK TO THE LANDING ZONE   ") + clock + away,
            ExtractPhase.Board when inside => humans < 2 ? "ABOARD" : "ABOARD   WAITING FOR YOUR PARTNER",
            ExtractPhase.Board => "BOARD THE HELICOPTER" + away,
            _ => "",
        };
    }

    private static void OnPhase(ExtractPhase before, ExtractPhase now)
    {
        switch (now)
        {
            case ExtractPhase.Called:
                PlayerHud.Local.Live()?.ShowBanner("EXTRACTION INBOUND", "GET TO THE LANDING ZONE", 4f);
                RadioVoice.Say(RadioLine.GetToExtraction);
                break;
            case ExtractPhase.Hold:
                RadioVoice.Say(RadioLine.HoldYourPosition);
                break;
            case ExtractPhase.Board:
                AudioPlayer.Cue2D("UI/alert__push", Sfx.Beep, 0.7f, 0.9f);
                break;
            case ExtractPhase.Extracted:
                RadioVoice.Say(RadioLine.MissionAccomplished);
                break;
        }
    }

    /// <summary>
    /// A finished game counts as no extraction, whatever phase the director is still in, which
    /// hides both line and mark.
    /// </summary>
    private static WaveDirector? UnderWay() => GameSession.I.Live() is { IsGameOver: true } ? null
        : WaveDirector.I.Live() is { IsSpawned: true, Extraction: ExtractPhase.Called or ExtractPhase.Hold or ExtractPhase.Board } director ? director : null;

    /// <summary>
    /// Level distance, ignoring height. Without a local player it is 0, which counts as inside the
    /// zone, so no mark is added.
    /// </summary>
    private static float MetresTo(Vector3 zone) => PlayerCombat.Local.Live() is { } player ? (player.Transform.Position - zone).Flat().Length() : 0f;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}

using System.Globalization;

namespace Quellor;

/// <summary>
/// Leads the squad out: green smoke and a mark show where, a line at the top says what to do and for how long, the helicopter comes, and
/// whoever is out is taken from his place. Each peer shows it from what the host tells.
/// </summary>
[Order(late: 520)]
public sealed class ExtractionPresenter : Component
{
    private const float MarkHeight = 2.2f;
    private const float FadeRate = 4f;
    private const float BossTime = 15.5f;
    private const float LineWidth = 900f, LeastLine = 640f, LineTop = 88f, LineHeight = 40f;

    private static readonly Color ZoneColor = new(0.45f, 0.95f, 0.5f);
    private static ExtractionPresenter? _instance;

    /// <summary>Seconds for which the smoke burns at most, and in which the helicopter comes once boarding has begun, or the squad is gone already.</summary>
    private const float SmokeFor = 900f, LateApproach = 4f, LastApproach = 0.5f;

    /// <summary>Who sees no film watches the helicopter leave for so many seconds.</summary>
    private const float FarewellSeconds = 2.5f;

    private ExtractPhase _phase;
    private SignalSmoke? _smoke;
    private ExtractionHelicopter? _helicopter;
    private ExtractionCast? _cast;
    private LocText? _line;
    private float _alpha, _farewell;
    private (ExtractPhase phase, bool counting, int seconds, int metres, bool stands, int humans, bool bossUp) _shown;

    public static void Ensure()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[Extraction]").Add<ExtractionPresenter>();
    }

    /// <summary>Where something at the right edge stands clear of the line, which may reach as far; both from the upper edge.</summary>
    public static float Below(float top) => _instance.Live()?._line.Live() is { Enabled: true } ? Math.Max(top, LineTop + LineHeight) : top;

    /// <summary>Marks the zone for whoever isn't there.</summary>
    public static void Mark(WorldMarkers markers)
    {
        if (UnderWay() is not { } director) return;
        var metres = MetresTo(director.ExtractionZone);
        if (metres > ExtractionTuning.ZoneRadius) markers.Add(director.ExtractionZone + Vector3.UnitY * MarkHeight, ZoneColor, "LZ  " + Numbers.Metres(metres));
    }

    protected override void OnUpdate()
    {
        var director = WaveDirector.I.Live() is { IsSpawned: true } match ? match : null;
        var phase = director?.Extraction ?? ExtractPhase.None;
        if (phase != _phase) Enter(_phase = phase, director);
        if (director is null) return;
        if (phase is ExtractPhase.Called or ExtractPhase.Hold or ExtractPhase.Board && !_smoke.Exists()) _smoke = SignalSmoke.Create(director.ExtractionZone, SmokeFor, safe: true);
        if (phase == ExtractPhase.Board) Call(director, LateApproach);
        else if (phase == ExtractPhase.Hold && director.ExtractionSeconds <= ExtractionTuning.HelicopterLead) Call(director, Math.Max(3f, director.ExtractionSeconds));
        else if (phase == ExtractPhase.Extracted && !ExtractionEvents.OutroActive) SayFarewell();
    }

    /// <summary>A film would say itself when it lifts off, and when the report may come.</summary>
    private void SayFarewell()
    {
        _helicopter.Live()?.LiftOff(ExtractionHelicopter.FlyOut);
        if ((_farewell += Clock.Delta) >= FarewellSeconds) GameSession.I.Live()?.WantReport();
    }

    protected override void OnLateUpdate()
    {
        var director = UnderWay();
        if (!_line.Exists())
        {
            if (director is null || PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
            var top = new Vector2(0.5f, 1f);
            _line = UiKit.Text("ExtractionLine", root, top, top, new(0f, -LineTop), new(LineWidth, LineHeight), 28, TextAlign.Top, ZoneColor, bold: true);
            MenuSkin.OneLine(_line);
            MarkRoom.KeepOff(_line.Rect);
            _alpha = 0f;
        }

        if (director is not null)
        {
            var now = (director.Extraction, director.ExtractionCounting, director.ExtractionSeconds, MetresLeft(director.ExtractionZone),
                PlayerCombat.Local.Live()?.health.Live() is { IsAlive: true }, Awaited(director), director.ExtractionBossUp);
            if (now != _shown)
            {
                _line.Text = LineText(_shown = now);
                // The map hangs beside it.
                _line.Rect.SizeDelta = _line.Rect.SizeDelta with { X = Math.Clamp(PlayerHud.Local.Live()?.TopRoom ?? LineWidth, LeastLine, LineWidth) };
            }
        }

        _alpha = Maths.MoveTowards(_alpha, director is null ? 0f : 1f, FadeRate * Clock.UnscaledDelta);
        _line.Color = ZoneColor.WithAlpha(_alpha);
        _line.Enabled = _alpha > 0.01f;
    }

    protected override void OnDestroyed()
    {
        if (_instance == this) _instance = null;
        if (_line.Exists()) _line.Object.Destroy();
        Clear();
    }

    internal static string LineText((ExtractPhase phase, bool counting, int seconds, int metres, bool stands, int humans, bool bossUp) state)
    {
        var (phase, counting, seconds, metres, stands, humans, bossUp) = state;
        var inside = metres <= ExtractionTuning.ZoneRadius;
        var away = inside ? "" : string.Create(CultureInfo.InvariantCulture, $"   {metres} m");
        return phase switch
        {
            ExtractPhase.Called => inside ? "LANDING ZONE REACHED" : "GET TO THE LANDING ZONE" + away,
            // Whoever lies there can't get back, and needn't.
            ExtractPhase.Hold => (seconds <= BossTime && bossUp ? "KILL THE BOSS   " : counting ? "HOLD THE LANDING ZONE   " : inside && !stands ? "TIMER STOPPED   " : "TIMER STOPPED   GET BACK TO THE LANDING ZONE   ") + ClimbRecords.Clock(seconds) + away,
            // Who lies there has to be helped up first.
            ExtractPhase.Board when inside && stands => humans < 2 ? "ABOARD" : "ABOARD   WAITING FOR YOUR PARTNER",
            ExtractPhase.Board => "BOARD THE HELICOPTER" + away,
            _ => "",
        };
    }

    private void Call(WaveDirector director, float seconds)
    {
        if (!_helicopter.Exists()) _helicopter = ExtractionHelicopter.Create(director.ExtractionZone, Look.Yaw(director.ExtractionHeading).Forward(), director.ExtractionLanding, seconds);
    }

    private void Enter(ExtractPhase phase, WaveDirector? director)
    {
        switch (phase)
        {
            case ExtractPhase.None:
                Clear();
                break;
            case ExtractPhase.Called:
                Tell("EXTRACTION INBOUND", static () => "Get to the green smoke and hold the landing zone");
                RadioVoice.Say(RadioLine.GetToExtraction);
                break;
            case ExtractPhase.Hold:
                Tell("HOLD THE LANDING ZONE", () => $"Helicopter in {ClimbRecords.Clock(director!.ExtractionSeconds)}");
                RadioVoice.Say(RadioLine.HoldYourPosition);
                break;
            case ExtractPhase.Board:
                if (GameSettings.Cinematics != GameSettings.CinematicsOff) Cast(director!);
                Tell("BOARD THE HELICOPTER", static () => "Everyone into the green smoke");
                AudioPlayer.Cue2D("UI/alert__push", Sfx.Beep, 0.7f, 0.9f);
                break;
            case ExtractPhase.Extracted:
                RadioVoice.Say(RadioLine.MissionAccomplished);
                _smoke.Live()?.Stop();
                Call(director!, LastApproach);
                TakeAway();
                ExtractionEvents.Boarded.Raise(new(director!.ExtractionZone, Look.Yaw(director.ExtractionHeading).Forward(), _helicopter, Cast(director)));
                break;
        }
    }

    /// <summary>Most displays keep news until the wave is over. By then the squad is out.</summary>
    private void Tell(string title, Func<string> line)
    {
        var phase = _phase;
        SideNotice.Show(title, line, HudIcons.Support, outdated: () => _phase != phase);
    }

    private ExtractionCast Cast(WaveDirector director)
    {
        if (!_cast.Exists()) _cast = ExtractionCast.Build(Transform, director.ExtractionZone, Look.Yaw(director.ExtractionHeading).Forward());
        return _cast;
    }

    /// <summary>Nobody stands on the field any more. Each wish ends with this object, or with the run.</summary>
    private void TakeAway()
    {
        PlayerEquipment.CallOffAirSupport();
        foreach (var body in Combatant.PlayerSide) body.Object.Get<PlayerBody>()?.Hidden.Hold(this);
        if (PlayerCombat.Local.Live() is not { } player) return;
        player.Disabled.Hold(this);
        player.motor.Live()?.Frozen.Hold(this);
    }

    private void Clear()
    {
        _smoke.Live()?.Stop();
        if (_helicopter.Exists()) _helicopter.Object.Destroy();
        if (_cast.Exists()) _cast.Object.Destroy();
        (_smoke, _helicopter, _cast) = (null, null, null);
        foreach (var body in Combatant.PlayerSide) body.Object.Get<PlayerBody>()?.Hidden.Release(this);
        if (PlayerCombat.Local.Live() is not { } player) return;
        player.Disabled.Release(this);
        player.motor.Live()?.Frozen.Release(this);
    }

    /// <summary>For how many players the helicopter waits, this one included. A partner who is there already, or can't come, doesn't hold it up.</summary>
    private static int Awaited(WaveDirector director)
    {
        if (SquadStatus.HumanPartner(PlayerCombat.Local) is not { } partner) return Net.HasRemotePeers ? 2 : director.HumansConnected;
        return partner.health is { IsAlive: true } && !director.IsAboard(partner.Transform) ? 2 : 1;
    }

    private static WaveDirector? UnderWay() => GameSession.I.Live() is { IsGameOver: true } ? null
        : WaveDirector.I.Live() is { IsSpawned: true, Extraction: ExtractPhase.Called or ExtractPhase.Hold or ExtractPhase.Board } director ? director : null;

    /// <summary>As many as its mark says, but nobody outside reads that he is there.</summary>
    private static int MetresLeft(Vector3 zone) => MetresTo(zone) is var away && away <= ExtractionTuning.ZoneRadius ? 0 : Math.Max((int)ExtractionTuning.ZoneRadius + 1, Maths.RoundToInt(away));

    private static float MetresTo(Vector3 zone) => PlayerCombat.Local.Live() is { } player ? Maths.FlatDistance(player.Transform.Position, zone) : 0f;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}

namespace Quellor;

/// <summary>
/// Tells the log where the player is and what it must not name. Whoever wants no log has none; nothing of it is ever sent.
/// </summary>
public sealed class CrashReport : Component
{
    private const string ConsentKey = "zorvik.privacy.crashReports";
    private const double PollEvery = 1;

    private static bool _deleted;

    private (string Map, int Wave, SessionKind Mode, string Relay, int RoundTrip) _at = ("", -1, SessionKind.None, "", -1);
    private string[] _hidden = [];
    private double _nextPoll;

    /// <summary>A log is kept on this machine.</summary>
    public static bool Consent
    {
        get => Preferences.GetInt(ConsentKey, 1) != 0;
        set
        {
            Preferences.Set(ConsentKey, value ? 1 : 0);
            Preferences.Flush();
            Apply();
        }
    }

    /// <summary>How the match is played, in one word.</summary>
    public static string Mode => NetSession.I.Live()?.Kind switch
    {
        null => "none",
        SessionKind.Solo => "solo",
        SessionKind.LanHost => "lan-host",
        SessionKind.LanClient => "lan-client",
        SessionKind.OnlineHost => "online-host",
        SessionKind.OnlineClient => "online-client",
        _ => "menu",
    };

    /// <param name="stopForSession">None is kept any more until the program ends, whatever is set.</param>
    public static void DeleteLocalLogs(bool stopForSession)
    {
        _deleted |= stopForSession;
        LogFile.Current?.Stop();
        Apply();
    }

    /// <summary>The first lines are written before anybody could ask: they go, too.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Apply()
    {
        if (Consent && !_deleted) LogFile.Current?.Resume();
        else LogFile.Current?.Stop();
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => AccountRow.Add(new(AccountSection.Privacy, 10, "Keep a log", "For when something breaks. It stays on this machine and is never sent.")
    {
        Option = (static () => Consent, static on => Consent = on), InMatch = true,
    });

    [LoadHook(LoadPhase.BeforeFirstScene, -200)]
    internal static void Boot()
    {
        if (LogFile.Current is not null) Services.Create<CrashReport>().Poll();
    }

    protected override void OnUpdate()
    {
        if (Clock.RealTime >= _nextPoll) Poll();
    }

    private void Poll()
    {
        _nextPoll = Clock.RealTime + PollEvery;
        if (LogFile.Current is not { } log) return;
        var mode = NetSession.I.Live()?.Kind ?? SessionKind.None;
        var online = mode is SessionKind.OnlineHost or SessionKind.OnlineClient;
        var at = (Map: MapCatalog.ForScene(Scenes.Active.Name)?.id ?? "-", Wave: WaveDirector.I.Live()?.CurrentWave ?? 0, Mode: mode, Relay: online ? RelayRegionPick.LastRegion : "", RoundTrip: online ? NetRttLog.Average : -1);
        if (at != _at)
        {
            _at = at;
            log.Context = $"map={at.Map} wave={(at.Wave > 0 ? at.Wave : "-")} mode={Mode}{(at.Relay.Length > 0 ? $" relay={at.Relay}" : "")}{(at.RoundTrip >= 0 ? $" rtt={at.RoundTrip}" : "")}";
        }

        string[] hidden = [.. Private().Where(static word => word is not (GameSettings.DefaultCallsign or GameSettings.PartnerCallsign))];
        if (hidden.AsSpan().SequenceEqual(_hidden)) return;
        _hidden = hidden;
        log.Hide(hidden);
    }

    /// <summary>All that this game knows of people, and of ways to them.</summary>
    private static IEnumerable<string> Private()
    {
        yield return GameSettings.Callsign;
        if (ServicePlace.Chosen is { } service) yield return service.Host;
        if (NetSession.I.Live() is { } session)
        {
            yield return session.RoomCode;
            yield return session.HostCallsign;
        }

        if (GameSession.I.Live() is not { } match) yield break;
        foreach (var player in match.players)
            if (player.Live()?.Object.Get<Combatant>()?.callsign is { } callsign) yield return callsign;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _deleted = false;
}

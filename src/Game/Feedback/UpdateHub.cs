namespace Quellor;

/// <summary>
/// Asks the publisher and the player's service which versions there are, and tells him between matches. A service that wants a newer game closes
/// what goes through it, and nothing else. Where a new version is found is known to this build alone.
/// </summary>
public sealed class UpdateHub : Component
{
    private const string KeySeenCode = "upd.seenCode", KeyShownKey = "upd.shownKey", KeyShownDay = "upd.shownDay";

    /// <summary>Seconds.</summary>
    private const double RetrySeconds = 60;
    private const float Patience = 5f;

    private static VersionInfo? _said;
    private static ServiceAddress? _from;

    /// <summary>In this visit of the menu he has been told.</summary>
    private static bool _told;

    private static VersionInfo _published = VersionInfo.None;

    private double _askAt, _askPublisherAt;

    /// <summary>Where this build's next version is found; empty when whoever made it doesn't say.</summary>
    public static string DownloadPage { get; set; } = "";

    /// <summary>Asks whoever publishes the game; null when this build doesn't know where.</summary>
    public static Func<Task<Answer<string>>>? Publisher { get; set; }

    /// <summary>What the service in use has said; nothing before it was asked.</summary>
    public static VersionInfo Said => _said is { } said && _from == ServicePlace.Chosen ? said : VersionInfo.None;

    /// <summary>The service in use doesn't understand this game any more.</summary>
    public static bool IsTooOld => UpdateRules.MustUpdate(Said, Version);

    /// <summary>Whoever knows the newest version is believed.</summary>
    private static VersionInfo News => UpdateRules.CodeOf(_published) > UpdateRules.CodeOf(Said) ? _published : Said;

    private static bool MustUpdate => IsTooOld || UpdateRules.MustUpdate(_published, Version);

    private static int Version => UpdateRules.CodeOf(Device.AppVersion);

    private static int Today => (int)(Clock.UtcNow.ToLocalTime().Date - new DateTime(2000, 1, 1)).TotalDays;

    public static void OpenDownload()
    {
        if (ReviewPrompt.Service.Supported) ReviewPrompt.Service.OpenStorePage();
        else if (DownloadPage.Length > 0) Device.OpenPage(DownloadPage);
    }

    /// <summary>There is a way to a newer version.</summary>
    public static bool HasDownload => ReviewPrompt.Service.Supported || DownloadPage.Length > 0;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubPopups.Add(1, static () => MustUpdate && !_told, static () =>
        {
            _told = true;
            UpdatePopup.Show(UpdatePopup.Mode.Must, UpdateRules.Label(News.latest), News.Notes);
        }, must: true);
        // Just after its start, the game may begin anew with what was done on another machine. Whoever hasn't read the card by then finds it again.
        HubPopups.Add(2, static () => NewsDue() == UpdateRules.WhatsNew.Show, static () =>
            UpdatePopup.Show(UpdatePopup.Mode.WhatsNew, UpdateRules.Label(Device.AppVersion), UpdateRules.CurrentNotes, NoteSeen), must: true);
        HubPopups.Add(60, OfferDue, static () =>
        {
            Preferences.Set(KeyShownKey, News.Key);
            NoteOffered();
            // He may close it only after midnight.
            UpdatePopup.Show(UpdatePopup.Mode.Offer, UpdateRules.Label(News.latest), News.Notes, NoteOffered);
        });
        AccountRow.Add(new(AccountSection.About, 50, "Help", "Answers from whoever runs your online service.") { Press = static () => Device.OpenPage(Said.Help), Shown = static () => Said.Help.Length > 0 });
        AccountRow.Add(new(AccountSection.About, 60, "Rules", "How players should treat each other there.") { Press = static () => Device.OpenPage(Said.Rules), Shown = static () => Said.Rules.Length > 0 });
        AccountRow.Add(new(AccountSection.About, 70, "New versions", "Where the next one is found.") { Press = OpenDownload, Shown = static () => HasDownload });
    }

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (NewsDue() == UpdateRules.WhatsNew.Record) NoteSeen();
        Services.Create<UpdateHub>();
        Scenes.Loaded += static _ => _told = false;
    }

    protected override void OnUpdate()
    {
        if (GameSession.I.Exists()) return;
        if (Publisher is { } publisher && ReferenceEquals(_published, VersionInfo.None) && Clock.RealTime >= _askPublisherAt)
        {
            _askPublisherAt = Clock.RealTime + RetrySeconds;
            AskPublisher(publisher);
        }

        if (Clock.RealTime < _askAt) return;
        var asks = Online.Web.KeepsTime && (_said is null || _from != ServicePlace.Chosen);
        _askAt = Clock.RealTime + (asks ? RetrySeconds : 1);
        if (asks) Ask();
    }

    private async void Ask()
    {
        var from = ServicePlace.Chosen;
        var said = await Wait.For(this, Online.Web.Versions(), Patience);
        if (!said.Ok) return;
        (_said, _from) = (VersionInfo.Read(said.Value) ?? VersionInfo.None, from);
        Log.Info($"[Update] latest {_said.latestCode}, least {_said.minCode}, running {Version}");
    }

    private async void AskPublisher(Func<Task<Answer<string>>> publisher)
    {
        var said = await Wait.For(this, publisher(), Patience);
        if (!said.Ok) return;
        _published = VersionInfo.Read(said.Value) ?? VersionInfo.None;
        Log.Info($"[Update] latest {_published.latestCode}, least {_published.minCode}, running {Version}, by the publisher");
    }

    private static UpdateRules.WhatsNew NewsDue() => UpdateRules.DecideWhatsNew(Preferences.GetInt(KeySeenCode), Version);

    private static void NoteSeen()
    {
        Preferences.Set(KeySeenCode, Version);
        Preferences.Flush();
    }

    private static void NoteOffered()
    {
        Preferences.Set(KeyShownDay, Today);
        Preferences.Flush();
    }

    /// <summary>Once a day, and only where he can get it.</summary>
    private static bool OfferDue() =>
        HasDownload && !MustUpdate && UpdateRules.IsNewer(News, Version) && (Preferences.GetString(KeyShownKey) != News.Key || Preferences.GetInt(KeyShownDay, -1) != Today);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_said, _from, _told, _published) = (null, null, false, VersionInfo.None);
}

namespace Quellor;

/// <summary>
/// Something that stands about on every peer without being an object of the net: each has made its own from an announcement. Who joins
/// late hears of it from the host.
/// </summary>
public abstract class StandingThing : NetworkComponent
{
    /// <summary>Seconds that a machine has to lose at once for it to matter how far things are on another.</summary>
    private const float LosesAtLeast = 0.5f;

    /// <summary>Seconds without a sound from the host after which the line was gone: also while nothing happens he is heard once a second.</summary>
    private const float GoneAfter = 1.5f;

    /// <summary>Seconds between two questions of a client, in the long run, and how many may have been saved up.</summary>
    private const float AskedEvery = 0.5f, AskedCap = 2f;

    /// <summary>A client's machine stood still, or its line was gone: what it only hears of now may be over already.</summary>
    private static readonly Announcement<bool> Missed = new(SendTo.Host, static _ =>
    {
        if (CoopGuardRules.Take(ref _asked, Clock.UnscaledTime, AskedEvery, AskedCap)) ShowAnew(RemoteCall.Caller);
    });

    /// <summary>What still stands is said right behind this.</summary>
    private static readonly Announcement<bool> Outdated = new(SendTo.Clients, static _ =>
    {
        foreach (var thing in Scenes.FindAll<StandingThing>())
            if (thing.RunsOut) thing.MakeWay();
    });

    private static CoopGuardRules.Credit _asked;

    /// <summary>Host: in the last frame, of which its partners hear now.</summary>
    private static bool _stoodStill;

    /// <summary>Client: the line is gone.</summary>
    private static bool _isCutOff;

    /// <summary>Host: things have gone on at this client while the host stood still, or the other way round. He hears anew how far they are.</summary>
    public static Signal<ulong> Renewed { get; } = new();

    /// <summary>It threatens or hides people for some seconds, so that all have to see the same of it.</summary>
    protected virtual bool RunsOut => false;

    /// <summary>
    /// Once a frame. While a guest's machine stood still, things went on at the host's. While the host's did, his partners have seen the end of
    /// them, and would be hurt by nothing. What he made while a guest's line was gone would begin for that one as it is back. Each time they are
    /// shown anew how far everything is.
    /// </summary>
    internal static void MindStandstills()
    {
        var before = _stoodStill;
        var now = Clock.UnscaledDelta - Clock.LongestDelta >= LosesAtLeast;
        _stoodStill = now && Net.IsServer;
        var wasCutOff = _isCutOff;
        _isCutOff = Net.IsClientOnly && !NetworkManager.Current!.Hears(0, GoneAfter);
        if (Net.IsClientOnly && (now || (wasCutOff && !_isCutOff)) && PlayerCombat.Local.Exists()) Missed.Send(true);
        if (!before || NetworkManager.Current is not { IsServer: true } manager) return;
        foreach (var client in manager.ConnectedClients)
            if (client != 0) ShowAnew(client);
    }

    /// <summary>Host: on his way in, he may have heard of something that he is about to be shown.</summary>
    internal static void MakeWayFor(ulong newcomer) => Outdated.Send(true, newcomer);

    protected override void OnCreated()
    {
        if (!IsServer) return;
        GameSession.Newcomer.Listen(this, ShowTo);
        if (RunsOut) Renewed.Listen(this, ShowTo);
    }

    /// <summary>Host: says to this client alone what stands here, and how long it has.</summary>
    protected abstract void ShowTo(ulong newcomer);

    /// <summary>The host says anew how far it is.</summary>
    protected virtual void MakeWay() => Object.DestroyNow();

    /// <summary>Who has only just come in is shown everything once.</summary>
    private static void ShowAnew(ulong client)
    {
        if (!NetworkManager.Current!.PlayerOf(client).Exists()) return;
        Outdated.Send(true, client);
        Renewed.Raise(client);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStandstills() => (_asked, _stoodStill, _isCutOff) = (default, false, false);
}

namespace Quellor;

/// <summary>
/// Something that stands about on every peer without being an object of the net: each has made its own from an announcement. Who joins
/// late hears of it from the host.
/// </summary>
public abstract class StandingThing : NetworkComponent
{
    /// <summary>Seconds that a machine has to lose at once for it to matter how far things are on another.</summary>
    private const float LosesAtLeast = 0.5f;

    private long _madeIn;

    /// <summary>Host: in the last frame, of which its partners hear now.</summary>
    private bool _stoodStill;

    protected override void OnCreated()
    {
        _madeIn = Clock.Frame;
        if (IsServer) GameSession.Newcomer.Listen(this, ShowTo);
    }

    /// <summary>Host: says to this client alone what stands here, and how long it has.</summary>
    protected abstract void ShowTo(ulong newcomer);

    /// <summary>
    /// Seconds by which it is older in this frame. While a guest's machine stood still, it went on at the host's. While the host's did, his
    /// partners have seen the end of it, and would be hurt by nothing: they are shown anew how far it is.
    /// </summary>
    protected float Passed()
    {
        var lost = Clock.UnscaledDelta - Clock.LongestDelta;
        var (stoodStill, before) = (lost >= LosesAtLeast && _madeIn != Clock.Frame, _stoodStill);
        _stoodStill = stoodStill && IsServer;
        if (stoodStill && !IsServer) return Clock.Delta + lost;
        if (!before || NetworkManager.Current is not { } manager) return Clock.Delta;
        foreach (var client in manager.ConnectedClients)
            if (client != 0) ShowTo(client);
        return Clock.Delta;
    }
}

namespace Quellor;

/// <summary>News of the match that the host tells to every screen at once.</summary>
public sealed partial class PresentationNet : NetworkComponent
{
    private static readonly Announcement<(string title, string sub, CalloutStyle style)> Said =
        new(SendTo.Everyone, static it => PresentationManager.I?.OnCallout(it.title, it.sub, it.style));

    /// <summary>Each peer names him: of two companions who are called alike, the own one has the plain name.</summary>
    private static readonly Announcement<(string title, NetworkObject? killer, CalloutStyle style)> Killed =
        new(SendTo.Everyone, static it => PresentationManager.I?.OnCallout(it.title, it.killer.Live()?.Object.Get<Combatant>() is { } killer ? NameOf(killer) : "", it.style));

    /// <summary>Host: a line in the feed of everybody.</summary>
    /// <param name="title">In capitals. Where it ends with "DOWN", "NEUTRALISED" or "LEFT", the radio reports a fallen enemy.</param>
    /// <param name="sub">Smaller, behind the title; may be empty.</param>
    public static void Callout(string title, string sub, CalloutStyle style) => Said.Send((title, sub, style));

    /// <param name="killer">Stands behind the title; may be null.</param>
    public static void Callout(string title, Combatant? killer, CalloutStyle style) => Killed.Send((title, killer.Live()?.Object.Get<NetworkObject>(), style));

    /// <summary>A sentry is called by words.</summary>
    private static string NameOf(Combatant killer) => killer.callsign.ToUpperInvariant() is var name && killer.isHuman ? GameSettings.CallsignInText(name) : name;
}

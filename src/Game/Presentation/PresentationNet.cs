namespace Quellor;

/// <summary>News of the match that the host tells to every screen at once.</summary>
public sealed partial class PresentationNet : NetworkComponent
{
    private static readonly Announcement<(string title, string sub, CalloutStyle style)> Said =
        new(SendTo.Everyone, static it => PresentationManager.I?.OnCallout(it.title, it.sub, it.style));

    /// <summary>Host: a line in the feed of everybody.</summary>
    /// <param name="sub">Smaller, behind the title; may be empty.</param>
    public static void Callout(string title, string sub, CalloutStyle style) => Said.Send((title, sub, style));
}

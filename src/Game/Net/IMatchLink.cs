namespace Quellor;

/// <summary>
/// Who carries a match between its players. Each session chooses one at its start; all the rest of the game is the same over any of them.
/// </summary>
public interface IMatchLink
{
    /// <summary>What leads a partner to the host, as players type it; empty where nobody can come.</summary>
    string Invite { get; }

    /// <summary>A transport for one session, of the host or of a guest.</summary>
    ITransport Open();

    /// <summary>Guest: what he says of himself when he joins.</summary>
    byte[] Introduce();

    /// <summary>
    /// Host: which player is at the other end, always by the same name. Null for somebody of whom that isn't certain; he isn't let in.
    /// </summary>
    /// <param name="link">As the transport numbers it.</param>
    /// <param name="said">His introduction: believe of it what only he can know.</param>
    string? Recognise(int link, NetReader said);
}

namespace Quellor.Engine;

public enum Delivery
{
    /// <summary>Arrives once, after everything reliable that was sent to the same peer before it.</summary>
    Reliable,

    /// <summary>May be lost, doubled or overtaken. For what the next one replaces.</summary>
    Unreliable,
}

/// <summary>
/// Carries packets between this process and others. Links are numbered by the transport. Nothing is raised but inside
/// <see cref="Receive"/>, on the game's thread.
/// </summary>
public interface ITransport
{
    /// <summary>No unreliable packet may be longer.</summary>
    int LargestUnreliable { get; }

    /// <summary>No reliable packet may be longer.</summary>
    int LargestReliable { get; }

    /// <summary>False once <see cref="Close"/> has said good-bye to everyone, and before any start.</summary>
    bool IsOpen { get; }

    /// <summary>Waits for others to connect. False when that can't be done here.</summary>
    bool Host(ITransportEvents events);

    /// <summary>Begins to connect to a host. The outcome is an event.</summary>
    bool Connect(ITransportEvents events);

    /// <summary>Early in the frame: hands over what came in since the last time.</summary>
    void Receive();

    void Send(int link, ReadOnlySpan<byte> packet, Delivery delivery);

    /// <summary>Late in the frame: what was sent needn't wait any longer.</summary>
    void Flush();

    /// <summary>Says from where somebody came: the same for all links of one machine. Empty where that can't be told.</summary>
    string OriginOf(int link);

    /// <summary>Closes a link. The other end learns the reason, but perhaps not what was sent just before.</summary>
    void Disconnect(int link, string reason);

    /// <summary>Milliseconds to the other end and back, or -1 while unknown.</summary>
    int RoundTrip(int link);

    /// <summary>Seconds in which nothing has come from the other end, where something comes all the time.</summary>
    float Silence(int link);

    /// <summary>Closes every link. Keep calling <see cref="Receive"/> while <see cref="IsOpen"/>: good-byes may need a moment.</summary>
    void Close();
}

/// <summary>What a transport tells its user.</summary>
public interface ITransportEvents
{
    void Connected(int link);

    /// <summary>The bytes are valid until this returns.</summary>
    void Received(int link, byte[] data, int start, int length);

    /// <summary>The link is gone, or never came about. The reason is empty when the other end gave none.</summary>
    void Disconnected(int link, string reason);

    /// <summary>The transport itself has failed; all its links are dead.</summary>
    void Failed(string why);
}

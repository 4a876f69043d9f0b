namespace Quellor;

/// <summary>A fiftieth of a second of somebody's voice. Read it before the next one comes.</summary>
internal readonly record struct VoicePacket(ushort Number, ReadOnlyMemory<byte> Sound) : INetworkRecord<VoicePacket>
{
    private static readonly byte[] Heard = new byte[VoiceSender.LongestPacket];

    public void Write(NetWriter to)
    {
        to.UShort(Number);
        to.Block(Sound.Span);
    }

    public static VoicePacket Read(NetReader from)
    {
        var number = from.UShort();
        var sound = from.Block();
        if (sound.Length > Heard.Length) throw new BadMessageException("A voice is never that long.");
        sound.CopyTo(Heard);
        return new VoicePacket(number, Heard.AsMemory(0, sound.Length));
    }
}

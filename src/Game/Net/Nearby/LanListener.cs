/*
 * Collects beacons into _table, one entry for each session. The worker's thread sends queries in
 * Turn and hands what Hear gets to Note, which adds, renews, moves or removes entries; CopyGames
 * reads them for the caller's thread. _gate guards the table between both.
 */
using System.Net;
using System.Net.Sockets;

namespace Quellor;

/// <summary>Asks a network who hosts, and remembers for a few seconds who has said so.</summary>
/// <param name="version">Of this game.</param>
internal sealed class LanListener(string version) : LanWorker
{
    public const int WeakMs = 2300;

    private const int ExpireMs = 4000, MaxGames = 8, FastQueryMs = 1000, SlowQueryMs = 2000, FastForMs = 6000;

    /// <summary>Two players may sit at one computer. Whoever makes up more hosts there hides nobody else.</summary>
    private const int MostFromOne = 2;

    private readonly Lock _gate = new();
    private readonly List<Entry> _table = [];
    private readonly byte[] _query = new byte[LanPacket.QuerySize];
    private readonly string _version = LanPacket.CleanVersion(version);
    private readonly long _startedAt = Now;
    private uint _number = (uint)Random.Shared.Next();
    private long _nextAt;

    private sealed class Entry
    {
        public LanBeaconData data;
        public IPAddress from = IPAddress.None;
        public long heardAt;
    }

    protected override bool AsksGateways => true;

    protected override int MostAtOnce => 32;

    /// <summary>Who is there now.</summary>
    public void CopyGames(List<LanGame> games)
    {
        games.Clear();
        lock (_gate)
        {
            foreach (var entry in _table)
            {
                var (data, age) = (entry.data, (int)Math.Max(0, Now - entry.heardAt));
                // Note drops stale entries only when another beacon arrives, so a host who fell
                // silent has to be skipped here too.
                if (age > ExpireMs) continue;
                games.Add(new LanGame(data.sessionId, entry.from.ToString(), data.gamePort, data.players, data.maxPlayers, data.callsign, data.mapId, data.gameVersion == _version, age));
            }
        }
    }

    protected override void Turn()
    {
        if (Now < _nextAt) return;
        // Off the port only replies to its own queries arrive, so it never slows down: after one
        // lost reply the age is about 2000, still below WeakMs.
        _nextAt = Now + (Now - _startedAt < FastForMs || !OnPort ? FastQueryMs : SlowQueryMs);
        SendAll(_query.AsSpan(0, LanPacket.EncodeQuery(_query, _number++)));
    }

    protected override void Hear(ReadOnlySpan<byte> packet, IPEndPoint sender) => Note(packet, sender.Address, Now);

    internal void Note(ReadOnlySpan<byte> packet, IPAddress from, long now)
    {
        if (from.AddressFamily != AddressFamily.InterNetwork || !LanPacket.TryDecodeBeacon(packet, out var data)) return;
        var closing = (packet[LanPacket.FlagsAt] & LanPacket.FlagClosing) != 0;
        lock (_gate)
        {
            _table.RemoveAll(entry => now - entry.heardAt > ExpireMs);
            if (_table.Find(entry => entry.data.sessionId == data.sessionId) is not { } known)
            {
                // A ninth host, or a third from one address, stays out until an entry goes; known
                // ones are still renewed.
                if (closing || _table.Count >= MaxGames || _table.Count(entry => entry.from.Equals(from)) >= MostFromOne) return;
                _table.Add(known = new Entry { from = from });
            }
            // One machine in two networks is heard twice; and nobody speaks in another's name while that one is there.
            else if (!known.from.Equals(from))
            {
                // After 2000 ms of silence a beacon from another address is dropped, after 2500 it
                // takes the entry over. A farewell from there removes nothing.
                if (closing || now - known.heardAt <= WeakMs) return;
                known.from = from;
            }
            else if (closing)
            {
                // A host's second farewell finds no entry, and the closing test above keeps it
                // from adding one.
                _table.Remove(known);
                return;
            }

            (known.data, known.heardAt) = (data, now);
        }
    }
}

/*
 * Checks the codec of saved runs from both ends: what it writes must read back the same, and what
 * it can't have written must be refused. Full gives each test a fresh run to encode, change or
 * damage, while Old builds files of earlier layouts by hand. A file has 16 bytes of header, with
 * the magic at 0, version at 4, payload length at 8 and checksum at 12, and then the payload. A
 * harmed payload ends at BadChecksum, so tests aimed at the content seal it again.
 */
using System.Buffers.Binary;
using System.Text.Json;

namespace Quellor.Game.Tests;

/// <summary>Runs that were saved by any version of the game, and files that none has written.</summary>
public sealed class SavedRunFormatTests
{
    /// <summary>
    /// System.Text.Json leaves public fields out unless told otherwise. Without this, data held in
    /// fields would be missing from both texts, and a lost value would not show.
    /// </summary>
    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    /// <summary>A run with something in every field.</summary>
    internal static RunSaveFile Full() => new()
    {
        gameVersion = "1.4.2", seq = 7, runId = 0xFEDC_BA98_7654_3210, mapId = "zirodidez", wavesCleared = 37, mode = 1, savedAtUtcTicks = 638_000_000_000_000_000,
        elapsed = 4_000_000f, resumesLeft = 1, paceBias = -1f, companionKills = 1, companionHeadshots = 2, companionDowns = 3, companionRevives = 4, teamKills = 5, teamHeadshots = 6,
        players = [Player("HOST"), Player("PARTNER")],
        sections = [new RunSaveSection { key = "ckpt", data = "c1;31;0" }, new RunSaveSection { key = "climb", data = new string('ü', RunSaveFormat.MaxSectionChars) }],
    };

    /// <summary>
    /// Each call makes new lists and a new kit, so a case can harm one player and leave the other
    /// whole.
    /// </summary>
    private static RunSavePlayer Player(string name) => new()
    {
        present = true, callsign = name, money = 12_345, lifetimeEarned = 99_999, health = 73.25f, armor = 118.5f, selfRevive = true, kills = 400, headshots = 120, downs = 2, revives = 1,
        placedClaymores = 3, liveC4 = 2, sentries = [new RunSaveSentry { grenade = true, hp = 0.5f }, new RunSaveSentry { armored = true }],
        teamKind = 2, teamAlive = 1, teamSize = 3, teamPaid = 6_000, hasCompanion = true, companionKind = 4, companionTier = 3, companionArmor = 50f,
        squad = [new RunSaveCompanion { kind = 1, tier = 2, armor = 10f }], hasBuild = true, buildLo = ulong.MaxValue, buildHi = 1, buildLevel = 200, buildMilestones = 16, buildOwner = 77,
        hasKit = true,
        kit = new RunSaveKit
        {
            guns =
            [
                new RunSaveGun { slot = 0, id = "Vantage", tier = 4, upgradeSpend = 6_400, attachmentMask = 0xFFFF, mag = 31, reserve = 240, tubeLoaded = 1, tubeReserve = 2, value = 9_000, rounds = 2, roundsLeft = 88 },
                new RunSaveGun { slot = 2, id = "Sidearm", scavenged = true, mag = 7 },
            ],
            inHand = 1, frags = 4, flashbangs = 3, claymores = 2, c4 = 1, sentries = 1, sentryIsGrenade = true, supportSlot = 3, shield = false, rocket = true, rocketsLeft = 2,
            perks = [1, 5, 9, 63], kills = 1, headshots = 2, wavesCleared = 3, xpGained = 4, shots = 5, hits = 6, challenges = 7, elapsed = 8.5f,
        },
    };

    [Fact]
    public void Everything_comes_back_to_the_last_bit()
    {
        var run = Full();
        var bytes = RunSaveCodec.Encode(run)!;
        Assert.Equal(RunSaveStatus.Ok, RunSaveCodec.Decode(bytes, out var back));
        Assert.Equal(JsonSerializer.Serialize(run, Fields), JsonSerializer.Serialize(back, Fields));
        var kit = RunSaveCodec.DecodeKit(RunSaveCodec.EncodeKit(run.players[0].kit));
        Assert.Equal(JsonSerializer.Serialize(run.players[0].kit, Fields), JsonSerializer.Serialize(kit, Fields));
    }

    /// <summary>The layout as each version wrote it, put together here byte by byte.</summary>
    [Theory]
    [InlineData(1, 1), InlineData(2, 1), InlineData(3, 2), InlineData(4, 2), InlineData(4, 1)]
    public void A_run_of_any_version_goes_on(int version, int kitVersion)
    {
        // The kit starts with a version byte of its own, so a file of version 4 may hold a kit of
        // version 1. What a layout lacks comes back as a default: version 2 has a build, but its
        // teamPaid reads 0.
        Assert.Equal(RunSaveStatus.Ok, RunSaveCodec.Decode(Old(version, kitVersion), out var run));
        var player = run!.Player(0)!;
        Assert.Equal((version, "redline", 12, 0.5f), (run.saveVersion, run.mapId, run.wavesCleared, run.paceBias));
        Assert.Equal(("ME", 800, 50f, version > 1, version > 2 ? 3_000 : 0, version > 2 ? 1 : 0), (player.callsign, player.money, player.armor, player.hasBuild, player.teamPaid, player.squad.Count));
        var gun = player.kit!.guns[0];
        Assert.Equal(("Carbine", 30, kitVersion > 1 ? 9 : 0, 6), (gun.id, gun.mag, gun.roundsLeft, player.kit.perks[0]));
        Assert.Equal("c1;1;1", run.Section("ckpt"));
        // Whatever version was read, Encode writes the current one, so an old run moves up with
        // its next save.
        RunSaveCodec.Decode(RunSaveCodec.Encode(run), out var again);
        Assert.Equal(RunSaveFormat.Version, again!.saveVersion);
    }

    /// <summary>
    /// Plain changes leave the old checksum in place; those through Sealed renew it, so that the
    /// content itself must be refused. The newer case also sets byte 6 and still expects
    /// NewerFormat, while byte 7 alone makes a current file Malformed.
    /// </summary>
    public static TheoryData<string, Action<byte[]>, RunSaveStatus> Damage => new()
    {
        { "magic", bytes => bytes[0] = 0, RunSaveStatus.BadMagic },
        { "newer", bytes => (bytes[4], bytes[6]) = (RunSaveFormat.Version + 1, 1), RunSaveStatus.NewerFormat },
        { "version 0", bytes => bytes[4] = 0, RunSaveStatus.Malformed },
        { "reserved", bytes => bytes[7] = 1, RunSaveStatus.Malformed },
        { "length", bytes => bytes[8]++, RunSaveStatus.LengthMismatch },
        { "checksum", bytes => bytes[12]++, RunSaveStatus.BadChecksum },
        { "payload", bytes => bytes[^1]++, RunSaveStatus.BadChecksum },
        { "flags of a later version", bytes => Sealed(bytes, 4, 1), RunSaveStatus.Malformed },
        { "too many players", bytes => Sealed(bytes, PlayersAt, 3), RunSaveStatus.Malformed },
        { "one player fewer than written", bytes => Sealed(bytes, PlayersAt, 1), RunSaveStatus.Malformed },
        { "a kit of nobody", bytes => Sealed(bytes, PlayersAt + 1, 8), RunSaveStatus.Malformed },
        { "a letter beyond the alphabet", bytes => Sealed(bytes, PlayersAt + 3, 200), RunSaveStatus.Malformed },
    };

    /// <summary>Where the players begin in <see cref="Full"/>: their number, what the first one has, and the length of his name.</summary>
    private static readonly int PlayersAt = RunSaveCodec.Encode(Full()).AsSpan().IndexOf("HOST"u8) - 3;

    [Theory, MemberData(nameof(Damage))]
    public void What_was_never_written_is_refused(string what, Action<byte[]> harm, RunSaveStatus status)
    {
        var bytes = RunSaveCodec.Encode(Full())!;
        harm(bytes);
        // The run must be null as well, so no caller can go on with half of one.
        Assert.True(status == RunSaveCodec.Decode(bytes, out var run) && run is null, what);
    }

    [Fact]
    public void A_file_cut_anywhere_gives_nothing()
    {
        var bytes = RunSaveCodec.Encode(Full())!;
        // Tries each length below 900 and then every 97th, as far as the file goes: 899, 900, 997,
        // 1094.
        for (var length = 0; length < bytes.Length; length += length < 900 ? 1 : 97)
        {
            Assert.NotEqual(RunSaveStatus.Ok, RunSaveCodec.Decode(bytes.AsSpan(0, length), out _));
            if (length < 16) continue;
            // Also when whoever cut it has set length and checksum right.
            var cut = bytes[..length];
            // The length counts the payload alone: a cut at 500 gets 484. The range made a copy,
            // so the next round still cuts from the whole file.
            BinaryPrimitives.WriteInt32LittleEndian(cut.AsSpan(8), length - 16);
            Assert.Equal(RunSaveStatus.Malformed, RunSaveCodec.Decode(Seal(cut), out _));
        }
    }

    /// <summary>
    /// Each change breaks a rule in a run that is otherwise accepted. inHand is a place in the list
    /// of guns, not a slot: 2 is refused though a gun has slot 2, as two guns take places 0 and 1.
    /// The second section is already at MaxSectionChars, so one letter more is too long. The last
    /// case adds six times 8,192 letters of three UTF-8 bytes, 147,456 bytes in all.
    /// </summary>
    public static TheoryData<string, Action<RunSaveFile>> Impossible => new()
    {
        { "a map outside the folder", run => run.mapId = "../x" },
        { "no wave", run => run.wavesCleared = 0 },
        { "no id", run => run.runId = 0 },
        { "no number", run => run.players[0].armor = float.NaN },
        { "debts", run => run.players[1].money = -1 },
        { "nobody", run => run.players[0].present = false },
        { "two guns in one place", run => run.players[0].kit!.guns[1].slot = 0 },
        { "a hand too many", run => run.players[0].kit!.inHand = 2 },
        { "no perk", run => run.players[0].kit!.perks[0] = 0 },
        { "a build of nobody", run => run.players[0].buildOwner = 0 },
        { "a squad without a first", run => run.players[0].hasCompanion = false },
        { "one section twice", run => run.sections[1].key = "ckpt" },
        { "a section too long", run => run.sections[1].data += "x" },
        { "more than a file holds", run => run.sections.AddRange(Enumerable.Range(0, 6).Select(i => new RunSaveSection { key = $"s{i}", data = new string('語', 8_192) })) },
    };

    [Theory, MemberData(nameof(Impossible))]
    public void What_can_t_be_isn_t_written(string what, Action<RunSaveFile> change)
    {
        var run = Full();
        change(run);
        // Encode answers with null rather than an exception, so its callers have to check.
        Assert.True(RunSaveCodec.Encode(run) is null, what);
    }

    /// <summary>
    /// Serves changes that would otherwise end at BadChecksum. Index 4 lies in the header, which
    /// the checksum does not cover.
    /// </summary>
    private static void Sealed(byte[] bytes, int at, byte value)
    {
        bytes[at] = value;
        Seal(bytes);
    }

    /// <summary>
    /// Writes the checksum of all from byte 16 on into bytes 12 to 15, in place, and returns the
    /// same array. The length at 8 is the caller's to set, and an array under 16 bytes throws.
    /// </summary>
    private static byte[] Seal(byte[] bytes)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(12), Crc32.Of(bytes.AsSpan(16)));
        return bytes;
    }

    /// <summary>
    /// The casts fix the layout, as Put picks the width by type: (byte)1 takes one byte and 1 takes
    /// four. Dropping a cast shifts all that follows.
    /// </summary>
    private static byte[] Old(int version, int kitVersion)
    {
        var kit = new NetWriter();
        Put(kit, (byte)kitVersion, (byte)1, (byte)0, "Carbine", (byte)2, 1000, 5, 30, 90, (byte)0, (byte)0, false, 2_500);
        // Only a kit of version 2 has these two values; the 9 comes back as roundsLeft.
        if (kitVersion > 1) Put(kit, (byte)1, 9);
        Put(kit, (byte)0, (byte)1, (byte)2, (byte)0, (byte)0, (byte)0, false, byte.MaxValue, false, false, (byte)0, (byte)1, (byte)6, 1, 2, 3, 4, 5, 6, 7, 60f);

        var run = new NetWriter();
        Put(run, "1.0", 3, 42L, "redline", 12, (byte)0, 5L, 600f, (byte)1, 0.5f, 0, 0, 0, 0, 0, 0, (byte)1);
        // The first byte holds flags: 29 is 13 plus 16 for the build, and 61 adds 32 when version
        // 3 brings the squad. A flag and its fields must come together.
        Put(run, (byte)(version switch { 1 => 13, 2 => 29, _ => 61 }), "ME", 800, 900, 100f, 50f, 1, 2, 3, 4, (byte)1, (byte)0, (byte)1, (byte)2, 0.5f, (byte)0, (byte)2, (byte)3);
        if (version > 2) Put(run, 3_000);
        Put(run, 2, (byte)1, 25f);
        if (version > 1) Put(run, 11L, 22L, (byte)30, (byte)4, 55L);
        if (version > 2) Put(run, (byte)1, (byte)3, (byte)1, 5f);
        run.UShort((ushort)kit.Length);
        run.Raw(kit.Written);
        Put(run, (byte)1, "ckpt");
        run.UShort(6);
        run.Raw("c1;1;1"u8);

        var file = new NetWriter();
        file.Raw("QRUN"u8);
        file.Int(version);
        file.Int(run.Length);
        // Holds the place of the checksum until Seal fills it in.
        file.Int(0);
        file.Raw(run.Written);
        return Seal(file.Written.ToArray());
    }

    /// <summary>
    /// Chooses by the type each value has at run time; one without a case writes nothing, so a new
    /// type needs a case. Text becomes a length byte and one byte a letter, so it must be ASCII of
    /// at most 255 letters: ME is written as 2, M, E.
    /// </summary>
    private static void Put(NetWriter to, params object[] values)
    {
        foreach (var value in values)
            switch (value)
            {
                case byte small: to.Byte(small); break;
                case bool flag: to.Bool(flag); break;
                case int number: to.Int(number); break;
                case long large: to.Long(large); break;
                case float fraction: to.Float(fraction); break;
                case string text:
                    to.Byte((byte)text.Length);
                    foreach (var letter in text) to.Byte((byte)letter);
                    break;
            }
    }
}

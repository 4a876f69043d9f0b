/*
 * Turns the bytes of a saved run back into a RunSaveFile. ReadPayload reads the head, then the
 * players through ReadPlayer, then the sections; ReadPlayer passes the kit's own block of bytes on
 * to ReadKit. The fields have no names in the bytes, so the order of the reads is the format.
 * Demand ends the reading with an exception at an impossible count or flag, while ranges such as
 * that of money are left to ValidPlayer.
 */
namespace Quellor;

// The format has grown: 2 brought the prestige build, 3 the squad and what troops had cost; 4 is laid out like 3. What an older file lacks keeps its default.
public static partial class RunSaveCodec
{
    /// <summary>
    /// The flags each version may carry. A new flag needs a new version with its own set, or
    /// ReadPlayer refuses the files that have it.
    /// </summary>
    private const PlayerFlags FlagsV1 = PlayerFlags.Present | PlayerFlags.SelfRevive | PlayerFlags.Companion | PlayerFlags.Kit;
    private const PlayerFlags FlagsV2 = FlagsV1 | PlayerFlags.Build, FlagsV3 = FlagsV2 | PlayerFlags.Squad;

    /// <summary>
    /// C# runs the assignments of an initializer from first to last, so swapping two of them here
    /// reads both from the wrong bytes. The same goes for the tuples below.
    /// </summary>
    private static RunSaveFile ReadPayload(NetReader from, int version)
    {
        var file = new RunSaveFile
        {
            saveVersion = version, gameVersion = Str(from), seq = from.UInt(), runId = from.ULong(), mapId = Str(from), wavesCleared = from.Int(), mode = from.Byte(),
            savedAtUtcTicks = from.Long(), elapsed = from.Float(), resumesLeft = from.Byte(), paceBias = from.Float(),
            companionKills = from.Int(), companionHeadshots = from.Int(), companionDowns = from.Int(), companionRevives = from.Int(),
            teamKills = from.Int(), teamHeadshots = from.Int(),
        };
        for (var left = UpTo(from, RunSaveFormat.MaxPlayers); left > 0; left--) file.players.Add(ReadPlayer(from, version));
        for (var left = UpTo(from, RunSaveFormat.MaxSections); left > 0; left--)
            file.sections.Add(new RunSaveSection { key = Str(from), data = StrictUtf8.GetString(from.Raw(from.UShort())) });
        return file;
    }

    private static RunSavePlayer ReadPlayer(NetReader from, int version)
    {
        var flags = (PlayerFlags)from.Byte();
        bool Has(PlayerFlags flag) => (flags & flag) != 0;
        // A bit that the version did not know is refused: Build throws in a file of version 1 and
        // passes in version 2.
        Demand((flags & ~(version switch { 1 => FlagsV1, 2 => FlagsV2, _ => FlagsV3 })) == 0);
        // An absent player may still have SelfRevive or Companion set, but none of the flags that
        // bring further bytes.
        Demand(Has(PlayerFlags.Present) || !Has(PlayerFlags.Kit | PlayerFlags.Build | PlayerFlags.Squad));
        var player = new RunSavePlayer
        {
            present = Has(PlayerFlags.Present), selfRevive = Has(PlayerFlags.SelfRevive), hasCompanion = Has(PlayerFlags.Companion),
            hasKit = Has(PlayerFlags.Kit), hasBuild = Has(PlayerFlags.Build),
            callsign = Str(from), money = from.Int(), lifetimeEarned = from.Int(), health = from.Float(), armor = from.Float(),
            kills = from.Int(), headshots = from.Int(), downs = from.Int(), revives = from.Int(), placedClaymores = from.Byte(), liveC4 = from.Byte(),
        };
        for (var left = UpTo(from, RunSaveFormat.MaxSentries); left > 0; left--)
        {
            // Two answers in one byte: 1 is a grenade sentry, 2 an armored one, 3 both.
            var kind = UpTo(from, 3);
            player.sentries.Add(new RunSaveSentry { grenade = (kind & 1) != 0, armored = (kind & 2) != 0, hp = from.Float() });
        }

        (player.teamKind, player.teamAlive, player.teamSize) = ((sbyte)from.Byte(), from.Byte(), from.Byte());
        // Older files have no bytes for this; reading it anyway would eat into the companion's
        // fields.
        if (version > 2) player.teamPaid = from.Int();
        (player.companionKind, player.companionTier, player.companionArmor) = (from.Int(), from.Byte(), from.Float());
        if (player.hasBuild)
            (player.buildLo, player.buildHi, player.buildLevel, player.buildMilestones, player.buildOwner) = (from.ULong(), from.ULong(), from.Byte(), from.Byte(), from.ULong());
        if (Has(PlayerFlags.Squad))
        {
            var count = UpTo(from, RunSaveFormat.MaxSquadExtra);
            // The flag promises at least one companion beside the first, so a count of 0, or a
            // squad without hasCompanion, throws.
            Demand(count > 0 && player.hasCompanion);
            for (; count > 0; count--) player.squad.Add(new RunSaveCompanion { kind = from.Byte(), tier = from.Byte(), armor = from.Float() });
        }

        if (!player.hasKit) return player;
        var length = from.UShort();
        Demand(length is >= 1 and <= RunSaveFormat.MaxKitBytes);
        player.kit = Whole(from.Raw(length), ReadKit);
        Demand(player.kit is not null);
        return player;
    }

    private static RunSaveKit ReadKit(NetReader from)
    {
        // The kit counts its versions apart from the file's. The rounds of a gun depend on this
        // number, not on the one ReadPlayer was given.
        int version = from.Byte();
        Demand(version is >= RunSaveFormat.OldestKitVersion and <= RunSaveFormat.KitVersion);
        var kit = new RunSaveKit();
        for (var left = UpTo(from, RunSaveFormat.MaxGuns); left > 0; left--)
        {
            var gun = new RunSaveGun
            {
                slot = from.Byte(), id = Str(from), tier = from.Byte(), upgradeSpend = from.Int(), attachmentMask = from.Int(), mag = from.Int(), reserve = from.Int(),
                tubeLoaded = from.Byte(), tubeReserve = from.Byte(), scavenged = YesOrNo(from), value = from.Int(),
            };
            if (version > 1) (gun.rounds, gun.roundsLeft) = (from.Byte(), from.Int());
            kit.guns.Add(gun);
        }

        kit.inHand = (sbyte)from.Byte();
        (kit.frags, kit.flashbangs, kit.claymores, kit.c4, kit.sentries) = (from.Byte(), from.Byte(), from.Byte(), from.Byte(), from.Byte());
        kit.sentryIsGrenade = YesOrNo(from);
        // The byte 255 becomes -1. ValidKit accepts that here, but not for inHand, which is read
        // the same way.
        kit.supportSlot = (sbyte)from.Byte();
        (kit.shield, kit.rocket, kit.rocketsLeft) = (YesOrNo(from), YesOrNo(from), from.Byte());
        for (var left = UpTo(from, RunSaveFormat.MaxPerks); left > 0; left--) kit.perks.Add(from.Byte());
        (kit.kills, kit.headshots, kit.wavesCleared, kit.xpGained) = (from.Int(), from.Int(), from.Int(), from.Int());
        (kit.shots, kit.hits, kit.challenges, kit.elapsed) = (from.Int(), from.Int(), from.Int(), from.Float());
        return kit;
    }

    private static string Str(NetReader from)
    {
        // One byte of length, then one byte a letter, widened as it is. Whether the letters are
        // allowed is for ValidText to say.
        var count = UpTo(from, RunSaveFormat.MaxIdChars);
        return string.Create(count, from.Raw(count), static (text, bytes) =>
        {
            for (var i = 0; i < text.Length; i++) text[i] = (char)bytes[i];
        });
    }

    /// <summary>
    /// Counts pass through here before a loop or Raw uses them, so a damaged byte throws instead of
    /// asking for more than the format allows.
    /// </summary>
    private static int UpTo(NetReader from, int most)
    {
        var value = from.Byte();
        Demand(value <= most);
        return value;
    }

    private static bool YesOrNo(NetReader from) => UpTo(from, 1) == 1;

    private static void Demand(bool holds)
    {
        if (!holds) throw new BadMessageException("no saved run looks like this");
    }
}

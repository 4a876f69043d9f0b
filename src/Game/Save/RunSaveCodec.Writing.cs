/*
 * Lays a run out as one flat stream of values, with no names and no padding, so the order of the
 * writes is itself the file format and whatever reads it has to follow the same order.
 * WritePayload begins with the run's own numbers and then hands each player to WritePlayer, which
 * embeds the kit that WriteKit produces. WriteKit also serves EncodeKit, where a kit travels
 * without a run. The small helpers at the end narrow numbers and texts without checking them, so
 * callers validate a run or kit before it comes here.
 */
using System.Text;

namespace Quellor;

public static partial class RunSaveCodec
{
    /// <summary>Refuses what is no text rather than guessing at it.</summary>
    private static readonly UTF8Encoding StrictUtf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    [Flags]
    private enum PlayerFlags : byte
    {
        /// <summary>
        /// These values are stored in the file, so renumbering them changes what existing saves
        /// mean. Kit, Build and Squad each announce an optional block; a present player with a
        /// companion and a kit, but no build or squad, gives 1 + 4 + 8 = 13.
        /// </summary>
        Present = 1, SelfRevive = 2, Companion = 4, Kit = 8, Build = 16, Squad = 32,
    }

    private static void WritePayload(NetWriter to, RunSaveFile file)
    {
        Str(to, file.gameVersion);
        to.UInt(file.seq);
        to.ULong(file.runId);
        Str(to, file.mapId);
        to.Int(file.wavesCleared);
        to.Byte(file.mode);
        to.Long(file.savedAtUtcTicks);
        to.Float(file.elapsed);
        to.Byte((byte)file.resumesLeft);
        to.Float(file.paceBias);
        Ints(to, file.companionKills, file.companionHeadshots, file.companionDowns, file.companionRevives, file.teamKills, file.teamHeadshots);
        to.Byte((byte)file.players.Count);
        foreach (var player in file.players) WritePlayer(to, player);
        to.Byte((byte)file.sections.Count);
        foreach (var section in file.sections)
        {
            Str(to, section.key);
            // A section may hold 8,192 characters, more than the one-byte length of Str can tell.
            LongStr(to, section.data);
        }
    }

    private static void WritePlayer(NetWriter to, RunSavePlayer player)
    {
        // Worked out once, so that the byte in the file and the blocks written further down can't
        // disagree.
        var flags = FlagsOf(player);
        to.Byte((byte)flags);
        Str(to, player.callsign);
        Ints(to, player.money, player.lifetimeEarned);
        to.Float(player.health);
        to.Float(player.armor);
        Ints(to, player.kills, player.headshots, player.downs, player.revives);
        Bytes(to, player.placedClaymores, player.liveC4, player.sentries.Count);
        foreach (var sentry in player.sentries)
        {
            // Bit 1 is the grenade kind and bit 2 the armor, so an armored grenade sentry is
            // written as 3.
            to.Byte((byte)((sentry.grenade ? 1 : 0) | (sentry.armored ? 2 : 0)));
            to.Float(sentry.hp);
        }

        // Without troops teamKind is -1 and goes out as 255.
        Bytes(to, player.teamKind, player.teamAlive, player.teamSize);
        Ints(to, player.teamPaid, player.companionKind);
        to.Byte((byte)player.companionTier);
        to.Float(player.companionArmor);
        if ((flags & PlayerFlags.Build) != 0)
        {
            to.ULong(player.buildLo);
            to.ULong(player.buildHi);
            Bytes(to, player.buildLevel, player.buildMilestones);
            to.ULong(player.buildOwner);
        }

        if ((flags & PlayerFlags.Squad) != 0)
        {
            to.Byte((byte)player.squad.Count);
            foreach (var companion in player.squad)
            {
                Bytes(to, companion.kind, companion.tier);
                to.Float(companion.armor);
            }
        }

        if ((flags & PlayerFlags.Kit) == 0) return;
        // The kit gets a writer of its own because its length has to stand before it and is only
        // known once it is written.
        var kit = new NetWriter(128);
        WriteKit(kit, player.kit!);
        to.UShort((ushort)kit.Length);
        to.Raw(kit.Written);
    }

    /// <summary>
    /// An absent player keeps only the self-revive and companion bits. The early return withholds
    /// Kit, Build and Squad, so none of the optional blocks follow for him.
    /// </summary>
    private static PlayerFlags FlagsOf(RunSavePlayer player)
    {
        var flags = player.selfRevive ? PlayerFlags.SelfRevive : 0;
        if (player.hasCompanion) flags |= PlayerFlags.Companion;
        if (!player.present) return flags;
        flags |= PlayerFlags.Present;
        if (player is { hasKit: true, kit: not null }) flags |= PlayerFlags.Kit;
        if (player.hasBuild) flags |= PlayerFlags.Build;
        if (player.hasCompanion && player.squad.Count > 0) flags |= PlayerFlags.Squad;
        return flags;
    }

    private static void WriteKit(NetWriter to, RunSaveKit kit)
    {
        // The kit opens with its own version, apart from the one in the file header, since it is
        // also encoded alone.
        Bytes(to, RunSaveFormat.KitVersion, kit.guns.Count);
        foreach (var gun in kit.guns)
        {
            to.Byte((byte)gun.slot);
            Str(to, gun.id);
            to.Byte((byte)gun.tier);
            Ints(to, gun.upgradeSpend, gun.attachmentMask, gun.mag, gun.reserve);
            Bytes(to, gun.tubeLoaded, gun.tubeReserve);
            to.Bool(gun.scavenged);
            to.Int(gun.value);
            to.Byte((byte)gun.rounds);
            to.Int(gun.roundsLeft);
        }

        Bytes(to, kit.inHand, kit.frags, kit.flashbangs, kit.claymores, kit.c4, kit.sentries);
        to.Bool(kit.sentryIsGrenade);
        to.Byte((byte)kit.supportSlot);
        to.Bool(kit.shield);
        to.Bool(kit.rocket);
        Bytes(to, kit.rocketsLeft, kit.perks.Count);
        foreach (var perk in kit.perks) to.Byte((byte)perk);
        Ints(to, kit.kills, kit.headshots, kit.wavesCleared, kit.xpGained, kit.shots, kit.hits, kit.challenges);
        to.Float(kit.elapsed);
    }

    private static void Ints(NetWriter to, params ReadOnlySpan<int> values)
    {
        // No count is written: the order and number of arguments at the call are the layout.
        foreach (var value in values) to.Int(value);
    }

    /// <summary>Numbers that fit a byte; a negative one keeps its sign.</summary>
    private static void Bytes(NetWriter to, params ReadOnlySpan<int> values)
    {
        // Keeps the low eight bits: -1 becomes 255, but 300 would become 44.
        foreach (var value in values) to.Byte((byte)value);
    }

    /// <summary>A short text of plain letters, one byte each.</summary>
    private static void Str(NetWriter to, string text)
    {
        // The length is one byte while the loop writes the whole text, so a text beyond 255
        // characters would put everything after it out of step.
        to.Byte((byte)text.Length);
        foreach (var letter in text) to.Byte((byte)letter);
    }

    private static void LongStr(NetWriter to, string text)
    {
        // Half a letter, as a careless cut leaves it, is written as a question mark of its own rather than losing the run.
        var bytes = Encoding.UTF8.GetBytes(text);
        // Counts bytes, not characters. A section at its limit needs at most 8,192 × 3 = 24,576
        // bytes, which fits the two-byte length.
        to.UShort((ushort)bytes.Length);
        to.Raw(bytes);
    }
}

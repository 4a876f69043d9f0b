/*
 * Judges whether a run in memory keeps to the limits of the format, without changing it. Validate
 * goes down through ValidPlayer and ValidSections, ValidPlayer through ValidCompanion and
 * ValidKit, and ValidKit through ValidGun; one failed test makes the whole answer false.
 * RunSave.CaptureKit also asks ValidKit by itself and returns no kit when it fails. CleanText
 * works ahead of the tests and makes text fit to pass them.
 */
namespace Quellor;

// What a saved run may hold. Writer and reader both ask, so nothing is written that could not be read again.
public static partial class RunSaveCodec
{
    /// <summary>
    /// Space to tilde is printable ASCII, so each letter fits the single byte that Str reads back.
    /// </summary>
    private const char FirstLetter = ' ', LastLetter = '~';

    /// <summary>
    /// The order matters: the count of players must be known to be at least 1 before players[0] is
    /// looked at. That first player must be present, while others may be absent. A runId of 0 is
    /// refused, since RunId uses 0 for a run not yet heard of.
    /// </summary>
    public static bool Validate(RunSaveFile? file) =>
        file is not null && ValidText(file.gameVersion, 0) && ValidMapId(file.mapId) && file.runId != 0
        && Within(file.wavesCleared, 1, 100_000) && file.mode < 2 && Within(file.resumesLeft, 0, 9)
        && Finite(file.elapsed, 0f, RunSaveFormat.MaxSeconds) && Finite(file.paceBias, -1f, 1f)
        && Counts(file.companionKills, file.companionHeadshots, file.companionDowns, file.companionRevives, file.teamKills, file.teamHeadshots)
        && Within(file.players.Count, 1, RunSaveFormat.MaxPlayers) && file.players[0] is { present: true } && file.players.TrueForAll(ValidPlayer)
        && ValidSections(file.sections);

    /// <summary>
    /// The numbers of an absent player are checked too, but kit and build only where he is present
    /// and has the flag; a null kit then fails. In the last test &amp;&amp; binds tighter than ||,
    /// so owner, level and milestones together are one condition.
    /// </summary>
    public static bool ValidPlayer(RunSavePlayer? player) =>
        player is not null && ValidText(player.callsign, 0) && Money(player.money) && Money(player.teamPaid)
        && Counts(player.lifetimeEarned, player.kills, player.headshots, player.downs, player.revives)
        && Hardness(player.health) && Hardness(player.armor) && Hardness(player.companionArmor)
        && Within(player.placedClaymores, 0, RunSaveFormat.MaxStanding) && Within(player.liveC4, 0, RunSaveFormat.MaxStanding)
        && player.sentries.Count <= RunSaveFormat.MaxSentries && player.sentries.TrueForAll(static sentry => sentry is not null && Finite(sentry.hp, 0f, 1f))
        && Within(player.teamKind, -1, 15) && Within(player.teamAlive, 0, RunSaveFormat.MaxStanding) && Within(player.teamSize, 0, RunSaveFormat.MaxStanding)
        && ValidCompanion(player.companionKind, player.companionTier, player.companionArmor)
        && player.squad.Count <= RunSaveFormat.MaxSquadExtra && (player.squad.Count == 0 || player is { present: true, hasCompanion: true })
        && player.squad.TrueForAll(static one => one is not null && ValidCompanion(one.kind, one.tier, one.armor))
        && (!player.present || !player.hasKit || ValidKit(player.kit))
        && (!player.present || !player.hasBuild || player.buildOwner != 0
            && Within(player.buildLevel, 0, RunSaveFormat.MaxBuildLevel) && Within(player.buildMilestones, 0, RunSaveFormat.MaxBuildMilestones));

    /// <summary>
    /// Two guns in one slot are refused: ApplyKit fills an array by slot and would pass over the
    /// second.
    /// </summary>
    public static bool ValidKit(RunSaveKit? kit) =>
        kit is not null && kit.guns.Count <= RunSaveFormat.MaxGuns && kit.guns.TrueForAll(ValidGun) && kit.guns.DistinctBy(static gun => gun.slot).Count() == kit.guns.Count
        && Within(kit.inHand, 0, 1) && Within(kit.supportSlot, -1, 63)
        && Small(kit.frags, kit.flashbangs, kit.claymores, kit.c4, kit.sentries, kit.rocketsLeft)
        && kit.perks.Count <= RunSaveFormat.MaxPerks && kit.perks.TrueForAll(static perk => Within(perk, 1, 63))
        && Counts(kit.kills, kit.headshots, kit.wavesCleared, kit.xpGained, kit.shots, kit.hits, kit.challenges)
        && Finite(kit.elapsed, 0f, RunSaveFormat.MaxSeconds);

    /// <summary>Plain letters, and not too many.</summary>
    public static bool ValidText(string? text, int least) =>
        text is not null && Within(text.Length, least, RunSaveFormat.MaxIdChars) && text.AsSpan().IndexOfAnyExceptInRange(FirstLetter, LastLetter) < 0;

    /// <summary>The id becomes part of a file's name.</summary>
    public static bool ValidMapId(string? id) =>
        !string.IsNullOrEmpty(id) && id.Length <= RunSaveFormat.MaxIdChars && id.All(static letter => letter is >= 'a' and <= 'z' or >= '0' and <= '9' or '-' or '_');

    /// <summary>Any text, made fit to be saved.</summary>
    public static string CleanText(string? text) => string.IsNullOrEmpty(text) ? "" : string.Create(Math.Min(text.Length, RunSaveFormat.MaxIdChars), text, static (clean, text) =>
    {
        // Each letter outside the range becomes a question mark, so "Zoë" is saved as "Zo?". Null
        // or empty text stays empty, which ValidText passes only where least is 0.
        for (var i = 0; i < clean.Length; i++) clean[i] = text[i] is >= FirstLetter and <= LastLetter ? text[i] : '?';
    });

    /// <summary>
    /// The attachment mask is read as a full int, but only its lowest 16 bits may be set. The id
    /// needs at least one letter, as FindWeapon looks the gun up by it.
    /// </summary>
    private static bool ValidGun(RunSaveGun? gun) =>
        gun is not null && Within(gun.slot, 0, RunSaveGun.Stowed) && ValidText(gun.id, 1) && Within(gun.tier, 1, 9) && Money(gun.upgradeSpend) && Money(gun.value)
        && Within(gun.attachmentMask, 0, ushort.MaxValue) && Within(gun.mag, 0, 100_000) && Within(gun.reserve, 0, 1_000_000)
        && Small(gun.tubeLoaded, gun.tubeReserve) && Within(gun.rounds, 0, 63) && Within(gun.roundsLeft, 0, 1_100_000);

    private static bool ValidCompanion(int kind, int tier, float armor) => Within(kind, 0, byte.MaxValue) && Within(tier, 0, 9) && Hardness(armor);

    /// <summary>
    /// The pattern also fails for a null section or null data. Keys must differ, because a section
    /// is looked up by its key alone.
    /// </summary>
    private static bool ValidSections(List<RunSaveSection> sections) =>
        sections.Count <= RunSaveFormat.MaxSections
        && sections.TrueForAll(static section => section is { data.Length: <= RunSaveFormat.MaxSectionChars } && ValidText(section.key, 1))
        && sections.DistinctBy(static section => section.key).Count() == sections.Count;

    /// <summary>
    /// Both ends are allowed: with 0 to 9, a value of 9 passes and 10 fails.
    /// </summary>
    private static bool Within(int value, int least, int most) => value >= least && value <= most;

    private static bool Money(int value) => Within(value, 0, RunSaveFormat.MaxMoney);

    private static bool Hardness(float value) => Finite(value, 0f, RunSaveFormat.MaxHealth);

    /// <summary>False for what is no number, too.</summary>
    private static bool Finite(float value, float least, float most) => value >= least && value <= most;

    /// <summary>
    /// The search gives -1 when no value lies outside the range, so below 0 means that all fit.
    /// With 3, -5, 7 it gives index 1, and the answer is false.
    /// </summary>
    private static bool Counts(params ReadOnlySpan<int> values) => values.IndexOfAnyExceptInRange(0, RunSaveFormat.MaxCount) < 0;

    private static bool Small(params ReadOnlySpan<int> values) => values.IndexOfAnyExceptInRange(0, RunSaveFormat.MaxSmall) < 0;
}

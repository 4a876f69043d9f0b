using System.Buffers;

namespace Quellor;

/// <summary>Which stored values travel with the player, and which belong to the machine. Whoever stores something new says here which it is.</summary>
public static partial class CloudSyncRules
{
    public const int Schema = 1, MaxChars = CloudSave.Longest;

    public const string ProfileKey = "zorvik.profile.v1", PrestigeKey = "zorvik.prestige.v1", MapBadgesKey = "quellor.mapbadges.v1";

    public const string BestPrefix = "zorvik.best.", ExtractedPrefix = "zorvik.extracted.", ExtractTimePrefix = "zorvik.extracttime.", CheckpointPrefix = "zorvik.ckpt.", NightmarePrefix = "zorvik.nm.";

    public const string SquadSlotPrefix = "zorvik.squad.slot", EnemyIntroPrefix = "zorvik.enemyIntro.seen.v";
    public const int SquadSlots = 3;

    public const string MapGunsKey = MapRewardGuns.EarnedKey, MapGunsShownKey = MapRewardGuns.ShownKey, MapGunsWaitingKey = MapRewardGuns.WaitingKey, MapGunSecondaryKey = MapRewardGuns.SecondaryKey;

    private const int LongestKey = 96;

    private static readonly (string Prefix, CloudPrefKind Kind)[] PerMap =
    [
        (BestPrefix, CloudPrefKind.Int), (ExtractedPrefix, CloudPrefKind.Int), (ExtractTimePrefix, CloudPrefKind.Float), (CheckpointPrefix, CloudPrefKind.Int), (NightmarePrefix, CloudPrefKind.Int),
    ];

    private static readonly SearchValues<char> KeyLetters = SearchValues.Create([.. Enumerable.Range('!', '~' - '!' + 1).Select(static letter => (char)letter)]);

    public static readonly (string Key, CloudPrefKind Kind)[] FixedKeys =
    [
        (ProfileKey, CloudPrefKind.String),
        (PrestigeKey, CloudPrefKind.String),
        (GunsKey, CloudPrefKind.String),
        (GunSkinRules.SaveKey, CloudPrefKind.String),
        (LookInKey, CloudPrefKind.String),
        (XpBoost.Key, CloudPrefKind.String),
        (GiftReceipts.Key, CloudPrefKind.String),
        ("quellor.supplycash.v1", CloudPrefKind.String),
        // The choice of a single companion, from before there were squads: carried along, but no save has it any more, so nobody reads these two.
        ("zorvik.companion.selected", CloudPrefKind.String),
        ("zorvik.squad.slotsV", CloudPrefKind.Int),
        ("zorvik.squad.capPick", CloudPrefKind.Int),
        ("zorvik.briefedRank", CloudPrefKind.Int),
        ("zorvik.cine.prestigeMoment", CloudPrefKind.Int),
        (CallsignKey, CloudPrefKind.String),
        (MapBadgesKey, CloudPrefKind.String),
        ("quellor.tutorial.v1", CloudPrefKind.Int),
        ("quellor.tutorial.steps.v1", CloudPrefKind.Int),
        ("quellor.tutorial.jit.v1", CloudPrefKind.Int),
        (MapGunsKey, CloudPrefKind.Int),
        (MapGunsWaitingKey, CloudPrefKind.Int),
        (MapGunsShownKey, CloudPrefKind.Int),
        (MapGunSecondaryKey, CloudPrefKind.Int),
        ("quellor.rank25.v1", CloudPrefKind.Int),
        ("quellor.ads.ledger.v1", CloudPrefKind.String),

        // Told already, on whichever machine.
        ("quellor.briefed.seen", CloudPrefKind.String),
        ("quellor.briefed.points", CloudPrefKind.Int),
        ("quellor.prestige.remindedEarned", CloudPrefKind.Int),
        ("zorvik.hud.hintMatches", CloudPrefKind.Int),
        (PlayerVitals.FallHintKey, CloudPrefKind.Int),
        // A run that a friend keeps for him may go on with his laptop.
        (ToldDeeds.Key, CloudPrefKind.String),
        // Who was blocked once stays so.
        (BlockedKey, CloudPrefKind.String),
        // Friends see him wherever he plays, and those who were invited bring rewards.
        (SocialFriends.UsedKey, CloudPrefKind.Int),
        (InviteService.UsedKey, CloudPrefKind.Int),
    ];

    /// <summary>
    /// Beginnings of keys whose values stay on the machine: it has another screen, other hands, other files. What travels is asked for first, so a
    /// whole family may stay except for one.
    /// </summary>
    private static readonly string[] Staying =
    [
        // Picture, sound, controls.
        "zorvik.settings.", "zorvik.hud.", "zorvik.pad.", "zorvik.touch.", "zorvik.haptics.", "zorvik.masterVolume", "zorvik.musicVolume", "zorvik.recordedAudio", "zorvik.fullscreen",
        "zorvik.lookSensitivity", "zorvik.adsSens", "zorvik.scopeSens", "zorvik.firingSens", "quellor.firemode.asked.v1", "quellor.voice.volume", "quellor.voice.rulesOk", "zorvik.mobileLowSafety",
        // Where the player was last.
        "zorvik.map", "quellor.coop.", "quellor.tip",
        // Runs lie on the disk of their host, who knows his players by tokens.
        "zorvik.runsave.", "quellor.runsave.", "zorvik.ckptfill.", "zorvik.prestige.owner",
        // Services, and this machine's secrets there.
        "quellor.online.", "quellor.installation.", "quellor.codes.", "quellor.invite.", "quellor.cloud.", "quellor.privacy.",
        // Scores and deeds that wait for the service, and whether logs are kept here.
        "quellor.games.", "quellor.lb.", "zorvik.privacy.", "quellor.review.", "upd.",
        // As a newer game has left it.
        "zorvik.prestige.v1.newer",
        // Advertisements of this device, and the age it was told.
        "quellor.ads.", "quellor.age.v1",
        // How the first lesson went here.
        "quellor.tutorial.funnel.v1",
    ];

    private static readonly Dictionary<string, CloudPrefKind> Fixed = FixedKeys.ToDictionary(static each => each.Key, static each => each.Kind);

    public static bool IsSyncedKey(string? key, out CloudPrefKind kind)
    {
        kind = CloudPrefKind.String;
        if (string.IsNullOrEmpty(key) || key.Length > LongestKey || key.AsSpan().ContainsAnyExcept(KeyLetters)) return false;
        if (Fixed.TryGetValue(key, out kind)) return true;
        foreach (var (prefix, its) in PerMap)
        {
            if (!Follows(prefix)) continue;
            kind = its;
            return true;
        }

        return Follows(SquadSlotPrefix) && key.Length == SquadSlotPrefix.Length + 1 && key[^1] is >= '0' and < (char)('0' + SquadSlots)
            || Follows(EnemyIntroPrefix) && !key.AsSpan(EnemyIntroPrefix.Length).ContainsAnyExceptInRange('0', '9');

        bool Follows(string prefix) => key.Length > prefix.Length && key.StartsWith(prefix, StringComparison.Ordinal);
    }

    /// <summary>It is said of this value that it stays.</summary>
    public static bool Stays(string key) => !IsSyncedKey(key, out _) && Array.Exists(Staying, prefix => key.StartsWith(prefix, StringComparison.Ordinal));

    public static bool IsPerMapRecord(string key) => Array.Exists(PerMap, family => key.StartsWith(family.Prefix, StringComparison.Ordinal));

    /// <summary>Every key that a player may have something under.</summary>
    public static List<string> KnownKeys(IEnumerable<string> scenes, string enemyIntroKey)
    {
        List<string> keys = [.. FixedKeys.Select(static each => each.Key), .. Enumerable.Range(0, SquadSlots).Select(static slot => $"{SquadSlotPrefix}{slot}")];
        if (enemyIntroKey.Length > 0) keys.Add(enemyIntroKey);
        foreach (var scene in scenes)
            if (scene.Length > 0) keys.AddRange(PerMap.Select(family => family.Prefix + scene));
        return keys;
    }
}

namespace Quellor;

// What a player chooses rather than earns: a name, an outfit, his squad. Of two copies, the one that has changed it is right, whichever is ahead.
public static partial class CloudSyncRules
{
    public const string CallsignKey = GameSettings.CallsignKey, LookInKey = LiveRuz.Key, GunsKey = GunProgress.Key, BlockedKey = VoiceChat.BlockedKey;

    private static readonly Choice[] Choices =
    [
        Whole(CallsignKey), Whole(BlockedKey) with { Join = JoinBlocked }, Whole(MapGunSecondaryKey), Whole([.. Enumerable.Range(0, SquadSlots).Select(static slot => $"{SquadSlotPrefix}{slot}")]),
        Part(ProfileKey, Records.Read<Profile.Data>, static data => data.outfit, static (ours, theirs) => ours.outfit = theirs.outfit),
        Part(LookInKey, LiveRuz.Read, static data => data.achievements.title, static (ours, theirs) => Achievements.EquipTitle(ours.achievements, theirs.achievements.title)),
        Part(LookInKey, LiveRuz.Read, static data => data.achievements.banner, static (ours, theirs) => Achievements.EquipBanner(ours.achievements, theirs.achievements.banner)),
        Part(GunSkinRules.SaveKey, Records.Read<GunSkinSave>, static data => string.Join(';', data.worn ?? []), static (ours, theirs) => ours.worn = theirs.worn),
        Part(GunsKey, GunProgress.Read, static data => string.Join(';', data.guns.Where(static gun => gun.camo > 0).Select(static gun => $"{gun.gun} {gun.camo}").Order(StringComparer.Ordinal)), static (ours, theirs) => GunProgress.TakeCamos(ours, theirs)),
        // That he has looked in is nobody's choice, but as little to be seen by his progress. Both copies' days are joined by <see cref="Merge"/>.
        Part(LookInKey, LiveRuz.Read, static data => Text(CloudPref.Int(data.login.dates.count)), static (_, _) => { }),
    ];

    /// <summary>What two copies agree on is kept as this text, to know later which of them has changed what.</summary>
    public static string ChoicesOf(CloudSnapshot snapshot) => string.Join('.', Choices.Select(choice => Mark(choice, snapshot)));

    /// <param name="agreed">What <see cref="ChoicesOf"/> said when both copies were the same; empty when nobody knows.</param>
    /// <param name="asked">The player himself has preferred one copy: of the other's choices, it only gets whom he has blocked.</param>
    public static void MergeChoices(CloudSnapshot merged, CloudSnapshot loser, string agreed, bool asked = false)
    {
        var before = agreed.Split('.');
        for (var i = 0; i < Choices.Length; i++)
        {
            var (ours, theirs, known) = (Mark(Choices[i], merged), Mark(Choices[i], loser), before.Length == Choices.Length ? before[i] : "");
            if (theirs == ours || theirs == known) continue;
            if (ours == known && !asked) Choices[i].Take(merged, loser);
            else Choices[i].Join?.Invoke(merged, loser);
        }
    }

    private static string Mark(Choice choice, CloudSnapshot snapshot) => LiveRuzClock.Hash(choice.Read(snapshot)).ToString("x", Inv);

    private static Choice Whole(params string[] keys) => new(snapshot => string.Join('\n', keys.Select(key => Text(snapshot.prefs.GetValueOrDefault(key)))), (merged, loser) =>
    {
        foreach (var key in keys)
            if (loser.prefs.TryGetValue(key, out var theirs)) merged.prefs[key] = theirs;
    });

    /// <summary>Whoever was blocked on one machine can't come back through the other.</summary>
    private static void JoinBlocked(CloudSnapshot merged, CloudSnapshot loser) =>
        merged.prefs[BlockedKey] = CloudPref.Str(string.Join(';', VoiceRules.ParseIds($"{loser.prefs.GetValueOrDefault(BlockedKey).s};{merged.prefs.GetValueOrDefault(BlockedKey).s}")));

    private static Choice Part<T>(string key, Func<string, T?> load, Func<T, string?> read, Action<T, T> take) where T : class
    {
        return new Choice(snapshot => Of(snapshot) is { } record ? read(record) ?? "" : "", (merged, loser) =>
        {
            if (Of(merged) is not { } ours || Of(loser) is not { } theirs) return;
            take(ours, theirs);
            merged.prefs[key] = CloudPref.Str(Records.Write(ours));
        });

        T? Of(CloudSnapshot snapshot) => load(snapshot.prefs.GetValueOrDefault(key).s ?? "");
    }

    /// <param name="Join">For what both copies have changed. Without it, the better one's stays.</param>
    private sealed record Choice(Func<CloudSnapshot, string> Read, Action<CloudSnapshot, CloudSnapshot> Take, Action<CloudSnapshot, CloudSnapshot>? Join = null);
}

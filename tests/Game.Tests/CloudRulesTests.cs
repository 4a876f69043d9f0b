/*
 * Checks which stored keys travel between a player's machines, how a received copy is parsed, and
 * how two sets of choices are merged. The pure rules are tried through CloudSyncRules with keys,
 * texts and hand-built snapshots. The other tests put real values into static game state, turn
 * them into a snapshot with CloudSync.BuildLocal, then merge or apply it and look at the live
 * state again. One process plays both machines, so the order of changes and snapshots decides
 * which snapshot counts as ours and which as theirs.
 */
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Quellor.Game.Tests;

/// <summary>What travels with the player, and how the copy of it is read.</summary>
public sealed class CloudRulesTests : GameTest
{
    /// <summary>Of all keys; one is written with a capital.</summary>
    private static readonly string[] Beginnings = ["zorvik.", "quellor.", "upd."];

    /// <summary>Names of what is said between players. They look like keys, and nothing is stored under them.</summary>
    private static readonly string[] Messages = ["zorvik.lobby.", "quellor.voice.up", "quellor.voice.down"];

    /// <summary>Whoever stores something new has to say in <see cref="CloudSyncRules"/> whether it travels or stays.</summary>
    [Fact]
    public void Of_every_stored_key_it_is_said_whether_it_travels()
    {
        // Sorted and free of duplicates, so a literal met twice is named once and the failure text
        // keeps a steady order.
        var unsaid = new SortedSet<string>();
        foreach (var module in (Type[])[typeof(Preferences), typeof(CloudSync), typeof(Content.ContentRoot)])
        {
            using var file = new PEReader(File.OpenRead(module.Assembly.Location));
            var code = file.GetMetadataReader();
            // The user string heap holds the literals that compiled code loads, so a new key is
            // found without being registered here. Offset 0 is the heap's empty entry, hence the
            // start at 1; a nil handle marks the end.
            for (var at = MetadataTokens.UserStringHandle(1); !at.IsNil; at = code.GetNextHandle(at))
            {
                var key = code.GetUserString(at);
                // A bare beginning such as "upd." is passed over, since the key must be longer
                // than it. A family literal like "zorvik.best." is no valid key by itself, so the
                // check below also tries it with "0" and ".v1" appended; one recognised form is
                // enough.
                if (!Array.Exists(Beginnings, one => key.Length > one.Length && key.StartsWith(one, StringComparison.OrdinalIgnoreCase))) continue;
                // Families are known by their beginnings; what follows is a map or a number.
                if (!new[] { key, $"{key}0", $"{key}.v1" }.Any(static one => CloudSyncRules.IsSyncedKey(one, out _) || CloudSyncRules.Stays(one)) && !Array.Exists(Messages, key.StartsWith)) unsaid.Add(key);
            }
        }

        // Comparing joined text instead of a count makes the failure name the undecided keys.
        Assert.Equal("", string.Join(", ", unsaid));
    }

    /// <summary>
    /// A null kind means the key is refused. A family needs a well-formed ending: slot2 passes
    /// while slot3 and slot10 don't, v12 passes while v1a doesn't, and a map name with a space is
    /// turned away.
    /// </summary>
    [Theory]
    [InlineData("zorvik.best.", null)]
    [InlineData("zorvik.best.Zirodidez", CloudPrefKind.Int)]
    [InlineData("zorvik.extracttime.Zirodidez", CloudPrefKind.Float)]
    [InlineData("zorvik.squad.slot2", CloudPrefKind.String)]
    [InlineData("zorvik.squad.slot3", null)]
    [InlineData("zorvik.squad.slot10", null)]
    [InlineData("zorvik.enemyIntro.seen.v12", CloudPrefKind.String)]
    [InlineData("zorvik.enemyIntro.seen.v1a", null)]
    [InlineData("zorvik.best.a b", null)]
    [InlineData("zorvik.settings.callsign", CloudPrefKind.String)]
    [InlineData("zorvik.settings.fov", null)]
    [InlineData("quellor.online.localhost:7780.secret", null)]
    public void Only_known_keys_travel(string key, CloudPrefKind? kind) => Assert.Equal(kind, CloudSyncRules.IsSyncedKey(key, out var found) ? found : null);

    /// <summary>
    /// Dropped counts the entries refused one by one, which needn't spoil the copy. In the last row
    /// the profile is kept and three go: 2147483648 is one above the largest int, 1e31 is refused
    /// although a float could hold it, and "evil" is no known key. Without a usable profile the
    /// copy is Corrupt, as when it comes with type "i".
    /// </summary>
    [Theory]
    [InlineData(" ", CloudRead.Empty, 0)]
    [InlineData("{", CloudRead.Corrupt, 0)]
    [InlineData("""{"schema":"1"}""", CloudRead.Corrupt, 0)]
    [InlineData("""{"schema":2}""", CloudRead.NewerSchema, 0)]
    [InlineData("""{"schema":1,"progress":{},"prefs":{}}""", CloudRead.Corrupt, 0)]
    [InlineData("""{"schema":1,"progress":{},"prefs":{"zorvik.profile.v1":{"t":"i","v":1}}}""", CloudRead.Corrupt, 1)]
    [InlineData("""{"schema":1,"progress":{},"prefs":{"zorvik.profile.v1":{"t":"s","v":"{}"},"zorvik.best.X":{"t":"i","v":2147483648},"zorvik.extracttime.X":{"t":"f","v":1e31},"evil":{"t":"i","v":1}}}""", CloudRead.Ok, 3)]
    public void Copies_from_elsewhere_are_believed_within_reason(string text, CloudRead expected, int dropped) =>
        Assert.Equal((expected, dropped), (CloudSyncRules.TryRead(text, out _, out var found), found));

    [Fact]
    public void A_copy_reads_back_as_it_was_written()
    {
        Profile.AddXP(Profile.XpForRank(12));
        Profile.RecordRun("Zirodidez", 37, 5, 2, 36);
        Preferences.Set("zorvik.extracttime.Zirodidez", 610.55f);
        GameSettings.SetCallsign("NIGHT OWL");
        var snapshot = CloudSync.BuildLocal(flush: true);
        Assert.Equal((CloudRead.Ok, 0), (CloudSyncRules.TryRead(CloudSyncRules.Write(snapshot), out var read, out var dropped), dropped));
        Assert.Equal((snapshot.progress, snapshot.savedUtcTicks, snapshot.device, snapshot.app), (read!.progress, read.savedUtcTicks, read.device, read.app));
        Assert.Equal(snapshot.prefs, read.prefs);
        Assert.Equal("RANK 12", CloudSyncRules.LevelText(read.progress));
        // Set after the snapshot was taken. If this key travels, the hashes below agree only when
        // ApplyToPrefs also removes what the snapshot lacks, instead of just writing over what it
        // has.
        Preferences.Set("zorvik.ckpt.Zirodidez", 11);
        CloudSync.ApplyToPrefs(read);
        Assert.Equal(CloudSyncRules.ContentHash(snapshot), CloudSyncRules.ContentHash(CloudSync.BuildLocal(flush: false)));
    }

    /// <summary>He has chosen them on his other machine, and plays here. Whatever he wears is seen without a restart.</summary>
    [Fact]
    public void Choices_from_another_machine_are_worn_at_once()
    {
        // Two different guns, so that the camo on one and the skin on the other can't affect each
        // other's result.
        var (painted, skinned) = (EnemyLoadout.W("Kestrel")!, GunSkins.Candidates().Select(static one => EnemyLoadout.W(one.gun)!).First(static gun => gun.Name != "Kestrel"));
        GunProgress.AddKills(painted, Camos.UnlockKills(1));
        GunSkins.D.owned.Add(skinned.Name);
        LiveRuz.D.achievements.ownedTitles.Add("TESTED");
        LiveRuz.Save();
        // Taken after the unlocks and before any choice: this is the common ground of the
        // three-way merge.
        var agreed = CloudSyncRules.ChoicesOf(CloudSync.BuildLocal(flush: true));
        Choose(1, "TESTED", blocks: true);
        var theirs = CloudSync.BuildLocal(flush: true);
        // Puts the choices back, so ours equals the agreed state and only theirs has changed; that
        // is why theirs must win.
        Choose(0, "", blocks: false);
        var ours = CloudSync.BuildLocal(flush: true);
        Assert.Equal(agreed, CloudSyncRules.ChoicesOf(ours));
        CloudSyncRules.MergeChoices(ours, theirs, agreed);
        CloudSync.ApplyPerMap(ours);
        Assert.Equal((1, true, "TESTED", true), (GunProgress.SelectedCamo(painted), GunSkins.IsWorn(skinned), LiveRuz.Title, VoiceChat.I.IsBlocked("somebody")));

        // Camo 0 also tells it to take the skin off. Selecting and equipping report success, so a
        // missing unlock fails here and not later in the merge.
        void Choose(int camo, string title, bool blocks)
        {
            Assert.True(GunProgress.SelectCamo(painted, camo));
            if (camo > 0) Assert.True(GunSkins.Equip(skinned));
            else GunSkins.Unequip(skinned);
            LiveRuz.EquipTitle(title);
            VoiceChat.I.SetBlocked("somebody", blocks);
        }
    }

    /// <summary>He has earned more there, but the progress of this machine is ahead and stays.</summary>
    [Fact]
    public void What_only_the_other_machine_has_earned_takes_nothing_off()
    {
        var gun = EnemyLoadout.W("Kestrel")!;
        Earn(1, "HERE");
        var ours = CloudSync.BuildLocal(flush: true);
        Earn(2, "THERE");
        // Ours is also the agreed state, so theirs is the only side that changed and would
        // normally win. Camo 2 and "THERE" were earned only after ours was taken, so they must not
        // replace camo 1 and "HERE".
        CloudSyncRules.MergeChoices(ours, CloudSync.BuildLocal(flush: true), CloudSyncRules.ChoicesOf(ours));
        CloudSync.ApplyPerMap(ours);
        Assert.Equal((1, "HERE"), (GunProgress.SelectedCamo(gun), LiveRuz.Title));

        void Earn(int camo, string title)
        {
            GunProgress.AddKills(gun, Camos.UnlockKills(camo));
            Assert.True(GunProgress.SelectCamo(gun, camo));
            LiveRuz.D.achievements.ownedTitles.Add(title);
            LiveRuz.EquipTitle(title);
        }
    }

    /// <param name="agreed">Whom both machines had blocked when they were last the same; null when they never were.</param>
    [Theory]
    [InlineData(null,  "ann", "bob", false, "bob;ann")]
    [InlineData("",    "ann", "bob", false, "bob;ann")]
    [InlineData("",    "",    "bob", true,  "bob")]
    [InlineData("ann", "",    "ann", false, "")]
    [InlineData("ann", "ann", "",    false, "")]
    public void Whoever_was_blocked_on_one_machine_stays_so_until_the_player_lets_him_go(string? agreed, string ours, string theirs, bool asked, string expected)
    {
        var merged = Blocking(ours);
        // A null agreed gives an empty text, while "" gives the choices of a snapshot with nobody
        // blocked; both must keep ann and bob. With ann agreed, her absence on either side counts
        // as letting her go.
        CloudSyncRules.MergeChoices(merged, Blocking(theirs), agreed is null ? "" : CloudSyncRules.ChoicesOf(Blocking(agreed)), asked);
        // Compared as plain text, so the order matters too: "bob;ann" puts theirs before ours.
        Assert.Equal(expected, merged.prefs[CloudSyncRules.BlockedKey].s);

        static CloudSnapshot Blocking(string players)
        {
            var snapshot = new CloudSnapshot();
            snapshot.prefs[CloudSyncRules.BlockedKey] = CloudPref.Str(players);
            return snapshot;
        }
    }

    /// <summary>The player reads that his progress is restored, and meanwhile the service pays him and is thanked. It wouldn't pay again.</summary>
    [Fact]
    public void A_gift_that_comes_before_the_restart_outlives_the_restore()
    {
        var folder = Directory.CreateTempSubdirectory("quellor-test-").FullName;
        DataFolder.Claim(folder);
        try
        {
            Profile.AddXP(500);
            var copy = CloudSyncRules.Write(CloudSync.BuildLocal(flush: true));
            Assert.True(CloudSync.WriteFile("restore_pending.json", copy));
            // The hash is of the very text written to the file, and both must be in place before
            // ApplyPendingRestore runs.
            Preferences.Set("quellor.cloud.pendingHash", CloudSync.Sha256(copy));
            // Paid after the copy was made, so the copy knows neither the 12 tokens nor the
            // receipt.
            Assert.True(GiftReceipts.Pay("ann", "late", 12));
            CloudSync.ApplyPendingRestore();
            // Both are read anew from storage; otherwise the checks could pass on what Pay had
            // left in memory.
            GiftReceipts.ReloadFromPrefs();
            XpBoost.ReloadFromPrefs();
            Assert.Equal(12, XpBoost.D.giftTokens);
            // The receipt must survive along with the tokens, or the same gift could be paid
            // twice.
            Assert.False(GiftReceipts.Pay("ann", "late", 12));
        }
        finally
        {
            // Released before the folder is deleted, and in a finally so that a failed check
            // doesn't leave the claim to later tests.
            DataFolder.Release();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>
    /// Units are cut, not rounded: 3599 seconds is 59 minutes. Hours run on to 47, and days begin
    /// at 172,800 seconds, which is 48 hours. A negative age, from a clock that is ahead, reads as
    /// JUST NOW.
    /// </summary>
    [Theory]
    [InlineData(59, "JUST NOW")]
    [InlineData(-600, "JUST NOW")]
    [InlineData(3599, "59 MIN AGO")]
    [InlineData(172_799, "47 H AGO")]
    [InlineData(172_800, "2 DAYS AGO")]
    public void An_age_is_told_in_whole_units(int seconds, string expected) => Assert.Equal(expected, CloudSyncRules.Ago(TimeSpan.TicksPerDay * 9, TimeSpan.TicksPerDay * 9 - seconds * TimeSpan.TicksPerSecond));
}

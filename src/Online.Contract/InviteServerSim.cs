/*
 * Applies each call about invitations to one State, which holds players, codes, friends by
 * inviter, and devices. Status hands out a player's code and says what may be paid, Link ties him
 * to an inviter, Report raises his rank in that inviter's list, and Ack records what was paid.
 * These and TesterRank15 pass through May first, which counts them against one hourly limit per
 * player; Forget, Erase and Unite don't. Records come into being when they are first looked up.
 * The decisions themselves are made by InviteRules.
 */
namespace Quellor.Contract;

/// <summary>
/// Everybody who invites or was invited, and what each call changes of it. The service gives it only those whom a call is about; the game without a service
/// has one of its own for as long as it runs.
/// </summary>
/// <param name="random">Chance for new codes, from 0 up to 1.</param>
public sealed class InviteServerSim(Func<double> random, InviteServerSim.State? kept = null)
{
    private const int MaxDeviceInviters = 8, MaxListed = 50, Draws = 20;
    public const int MostMachines = 10;

    /// <summary>
    /// A welcome gift goes from 0 to pending in Link and from pending to seen in Ack.
    /// </summary>
    private const int WelcomePending = 1, WelcomeSeen = 2;

    /// <summary>
    /// A state handed in is used itself, not copied, so its owner sees each change and can store it
    /// after a call.
    /// </summary>
    private readonly State all = kept ?? new State();

    /// <summary>
    /// The fixed seed makes the codes come in the same order in each run.
    /// </summary>
    public InviteServerSim()
        : this(new Random(1017).NextDouble) { }

    public sealed class State
    {
        public Dictionary<string, PlayerRec> players = [];
        public Dictionary<string, string> codes = [];
        /// <summary>
        /// By inviter, then by "f_" and the friend's id. Link, AsFriend, Forget and Erase have to
        /// build that key alike.
        /// </summary>
        public Dictionary<string, Dictionary<string, InviteFriend>> friends = [];
        public Dictionary<string, DeviceRec> devices = [];

        /// <summary>Owners and invited friends of these codes are testers.</summary>
        public HashSet<string> testerCodes = [];
    }

    public sealed class PlayerRec
    {
        public string code = "";
        /// <summary>
        /// The device of his latest Status call. Link compares it with the phone of whoever types
        /// his code.
        /// </summary>
        public string dev = "";
        /// <summary>
        /// Empty while nobody has invited him, and "gone" once that player was erased. It is then
        /// still not empty, so he stays linked.
        /// </summary>
        public string inviter = "";
        public string invCode = "";
        public long linkedAt;
        public int welcome;
        /// <summary>
        /// The highest reward slot confirmed as paid. Ack doesn't lower it, and Forget carries it
        /// over.
        /// </summary>
        public int applied;
        public GiftHolder rewards = new();
        public long rlStart;
        public int rlCalls;

        /// <summary>Those that know of him, the oldest first.</summary>
        public List<string> machines = [];

        /// <summary>Whom he had invited before he forgot them. They still know by whom.</summary>
        public HashSet<string> once = [];

        /// <summary>Friends who counted and were deleted since. Whoever comes next opens the next reward.</summary>
        public int gone;
    }

    public sealed class DeviceRec
    {
        /// <summary>
        /// Who was linked on this device: empty for nobody, "gone" when he was erased, which keeps
        /// the device used.
        /// </summary>
        public string friend = "";
        public List<string> inviters = [];

        /// <summary>
        /// Derived from the other two, so it isn't stored. A record for which it is true says
        /// nothing and can be removed.
        /// </summary>
        [System.Text.Json.Serialization.JsonIgnore]
        public bool IsEmpty => friend.Length == 0 && inviters.Count == 0;
    }

    /// <summary>
    /// Looking somebody up also adds him when he is missing, as with the two lookups below.
    /// </summary>
    public PlayerRec Rec(string player) => Of(all.players, player);

    public Dictionary<string, InviteFriend> FriendsOf(string inviter) => Of(all.friends, inviter);

    public DeviceRec Dev(string device) => Of(all.devices, device);

    public static InviteResult Refuse(InviteRefusal refusal, long now) => new() { refusal = refusal, now = now };

    public bool Tester(PlayerRec rec) => rec.code.Length > 0 && all.testerCodes.Contains(rec.code) || rec.invCode.Length > 0 && all.testerCodes.Contains(rec.invCode);

    /// <summary>
    /// Replies carry copies, so that later calls, which change the stored friends, don't alter a
    /// reply already given.
    /// </summary>
    public static InviteFriend Copy(InviteFriend friend) => new()
    {
        id = friend.id, name = friend.name, rank = friend.rank, seen = friend.seen, at15 = friend.at15, linked = friend.linked, counted = friend.counted,
    };

    public InviteResult Status(string player, string device, long now)
    {
        if (!May(player, now, out var rec)) return Refuse(InviteRefusal.Rate, now);
        if (rec.code.Length == 0)
        {
            var code = InviteRules.MakeCode(random);
            // Up to 20 codes are drawn in all. If the last is taken too, TryAdd fails, no code is
            // kept, and the next Status tries again.
            for (var draws = 1; draws < Draws && all.codes.ContainsKey(code); draws++) code = InviteRules.MakeCode(random);
            if (!all.codes.TryAdd(code, player)) return Refuse(InviteRefusal.Offline, now);
            rec.code = code;
        }

        if (device.Length > 0)
        {
            rec.dev = device;
            // The device remembers who invites from it, and LinkCheck refuses their codes there.
            // Beyond eight, the oldest inviters drop out.
            var inviters = Shown(rec, player, device).inviters;
            if (!inviters.Contains(player)) inviters.Add(player);
            if (inviters.Count > MaxDeviceInviters) inviters.RemoveRange(0, inviters.Count - MaxDeviceInviters);
        }

        // A new list of the stored friends themselves, so MarkCounted sets its flags on the kept
        // records.
        List<InviteFriend> friends = [.. FriendsOf(player).Values];
        var counted = InviteRules.MarkCounted(friends, rec.gone);
        // The holder is asked last, because asking can claim the gift for this device; that must
        // not happen while nothing is due. Another device still gets counted and applied, but
        // nothing to pay.
        var pays = (rec.welcome == WelcomePending || counted > rec.applied) && rec.rewards.Is(device, now);
        return new InviteResult
        {
            ok = true, now = now, code = rec.code, counted = counted, applied = rec.applied, linked = rec.inviter.Length > 0,
            welcomePending = pays && rec.welcome == WelcomePending, tester = Tester(rec), pending = pays ? InviteRules.SlotsToGrant(counted, rec.applied) : [],
            friends = [.. InviteRules.ListOrder(friends, now).Take(MaxListed).Select(Copy)],
        };
    }

    public InviteResult Link(string player, string typed, string device, string name, int rank, long now, bool fromStore = false, int captured = 0)
    {
        if (!May(player, now, out var rec)) return Refuse(InviteRefusal.Rate, now);
        var code = InviteRules.NormaliseCode(typed);
        var inviter = all.codes.GetValueOrDefault(code, "");
        // The phone is noted before the link is judged, so even a refused try puts it among the
        // player's machines.
        var phone = device.Length > 0 ? Shown(rec, player, device) : null;
        var refusal = InviteRules.LinkCheck(
            player, inviter, inviter.Length > 0 ? Rec(inviter).dev : "", device, rec.inviter, phone?.friend ?? "", phone?.inviters, InviteRules.GateRank(fromStore, captured, rank));
        if (refusal != InviteRefusal.None) return Refuse(refusal, now);
        // A repeated link to the same inviter gets here as well. It must not write again, or the
        // welcome gift would be pending a second time.
        if (rec.inviter.Length == 0)
        {
            (rec.inviter, rec.invCode, rec.linkedAt, rec.welcome) = (inviter, code, now, WelcomePending);
            // This is the present rank, even where the check went by the captured one. The time in
            // linked starts the wait that ApplyReport demands before the goal.
            FriendsOf(inviter)["f_" + player] = new InviteFriend { id = player, name = InviteRules.CleanName(name), rank = InviteRules.Clamp(rank, 1, 100), seen = now, linked = now };
            if (phone is not null) phone.friend = player;
            // Claims the welcome gift for the device on which the code was entered, unless another
            // one holds the gifts already.
            rec.rewards.Is(device, now);
        }

        return new InviteResult { ok = true, now = now, linked = true, welcomePending = rec.welcome == WelcomePending, tester = Tester(rec) };
    }

    public InviteResult Report(string player, int rank, string name, long now)
    {
        if (!May(player, now, out var rec)) return Refuse(InviteRefusal.Rate, now);
        if (rec.inviter.Length == 0) return Refuse(InviteRefusal.NotLinked, now);
        var friend = AsFriend(player, rec, now);
        // An empty name leaves the known one as it is.
        if (name.Length > 0) friend.name = InviteRules.CleanName(name);
        InviteRules.ApplyReport(friend, rank, now, tester: false);
        return new InviteResult { ok = true, now = now, linked = true, rank = friend.rank, reached = friend.at15 > 0, tester = Tester(rec) };
    }

    public InviteResult Ack(string player, int upTo, bool welcome, long now)
    {
        if (!May(player, now, out var rec)) return Refuse(InviteRefusal.Rate, now);
        var counted = InviteRules.MarkCounted([.. FriendsOf(player).Values], rec.gone);
        // Confirms no more than has been earned and takes nothing back: with applied 1, counted 3
        // and upTo 5 it becomes 3.
        rec.applied = Math.Max(rec.applied, Math.Min(upTo, counted));
        if (welcome && rec.welcome == WelcomePending) rec.welcome = WelcomeSeen;
        // With nothing left to pay the holder is released, so the next gift goes to whichever
        // machine asks first instead of waiting for this one.
        if (counted <= rec.applied && rec.welcome != WelcomePending) rec.rewards.LetGo();
        return new InviteResult { ok = true, now = now, counted = counted, applied = rec.applied, linked = rec.inviter.Length > 0, welcomePending = rec.welcome == WelcomePending };
    }

    public InviteResult TesterRank15(string player, long now)
    {
        if (!May(player, now, out var rec)) return Refuse(InviteRefusal.Rate, now);
        if (rec.inviter.Length == 0) return Refuse(InviteRefusal.NotLinked, now);
        // The code by which he was invited decides here; owning a tester code himself isn't
        // enough.
        if (!all.testerCodes.Contains(rec.invCode)) return Refuse(InviteRefusal.NotTester, now);
        var friend = AsFriend(player, rec, now);
        InviteRules.ApplyReport(friend, InviteRules.GoalRank, now, tester: true);
        return new InviteResult { ok = true, now = now, linked = true, rank = friend.rank, reached = friend.at15 > 0, tester = true };
    }

    /// <summary>Rewards that were paid stay known, and so does the phone: nobody is new twice.</summary>
    public InviteResult Forget(string player, long now)
    {
        var rec = Rec(player);
        if (rec.inviter.Length > 0) FriendsOf(rec.inviter).Remove("f_" + player);
        if (rec.code.Length > 0) all.codes.Remove(rec.code);
        // The ids for once are read before his list is removed below. As applied stays and the
        // list starts empty, a player with 3 paid rewards needs a fourth counted friend to open
        // slot 4.
        all.players[player] = new PlayerRec { applied = rec.applied, machines = rec.machines, once = [.. rec.once, .. FriendsOf(player).Values.Select(static friend => friend.id)] };
        all.friends.Remove(player);
        return new InviteResult { ok = true, now = now };
    }

    /// <summary>He is deleted wherever his id stands. That his phone once had a friend stays true.</summary>
    public void Erase(string player)
    {
        if (Rec(player).inviter is { Length: > 0 } inviter)
        {
            // The flags may be out of date, so they are set anew before the friend disappears. If
            // he counted, gone keeps his place: of three, two remain and 1 + 2 is still 3.
            InviteRules.MarkCounted([.. FriendsOf(inviter).Values], Rec(inviter).gone);
            if (FriendsOf(inviter).GetValueOrDefault("f_" + player) is { counted: true }) Rec(inviter).gone++;
        }

        Forget(player, 0);
        // Forget has just left a fresh record for him, so it has to go after that call.
        all.players.Remove(player);
        foreach (var device in all.devices.Values)
        {
            device.inviters.Remove(player);
            if (device.friend == player) device.friend = "gone";
        }

        foreach (var (name, _) in all.devices.Where(static one => one.Value.IsEmpty).ToArray()) all.devices.Remove(name);

        // "gone" instead of an empty string keeps them linked, so that LinkCheck refuses them
        // another inviter.
        foreach (var rec in all.players.Values)
            if (rec.inviter == player) rec.inviter = "gone";
    }

    /// <summary>He is somebody else from now on. Friends whom he has invited bring their rewards there, each once.</summary>
    public void Unite(string player, string now)
    {
        // Here now is the id of the other player, not a time. Counting with TryAdd also moves the
        // friends over. Paid rewards and gone are added up, to at most five, when at least one
        // friend was new there; a second run finds them all present and adds nothing twice.
        var (before, rec, friends) = (Rec(player), Rec(now), FriendsOf(now));
        // Broken off, it is done again.
        if (FriendsOf(player).Count(one => friends.TryAdd(one.Key, one.Value)) > 0)
            (rec.applied, rec.gone) = (Math.Min(InviteRules.MaxRewards, rec.applied + before.applied), Math.Min(InviteRules.MaxRewards, rec.gone + before.gone));
        // This has to precede Erase, which would mark these friends' inviter as gone.
        foreach (var friend in FriendsOf(player).Values)
            if (friend.id != now && Rec(friend.id).inviter == player) Rec(friend.id).inviter = now;
        if (rec.code.Length == 0 && before.code.Length > 0)
        {
            // The old code leads to the new player when he has none. Clearing it in the old record
            // keeps Forget from removing it.
            all.codes[before.code] = now;
            (rec.code, before.code) = (before.code, "");
        }

        // Whoever has invited him keeps what he has brought.
        before.inviter = "";
        // With the inviter cleared above, this neither takes the old entry from the inviter's list
        // nor raises his gone.
        Erase(player);
    }

    /// <summary>Who names ever new machines is forgotten at the first of them: what all players share mustn't grow by what one of them makes up.</summary>
    private DeviceRec Shown(PlayerRec rec, string player, string device)
    {
        // Taking it out and adding it again moves a known machine to the newest end. Callers pass
        // no empty device.
        rec.machines.Remove(device);
        rec.machines.Add(device);
        if (rec.machines.Count > MostMachines)
        {
            // The player's own traces are wiped from the oldest machine; what others left there
            // stays. One removal is enough, as a call adds one machine at most.
            var oldest = Dev(rec.machines[0]);
            oldest.inviters.Remove(player);
            if (oldest.friend == player) oldest.friend = "";
            if (oldest.IsEmpty) all.devices.Remove(rec.machines[0]);
            rec.machines.RemoveAt(0);
        }

        return Dev(device);
    }

    /// <summary>
    /// Needs a linked player. A missing entry is made again with the time of the original link, so
    /// the wait for the goal doesn't start over.
    /// </summary>
    private InviteFriend AsFriend(string player, PlayerRec rec, long now)
    {
        var friends = FriendsOf(rec.inviter);
        return friends.TryGetValue("f_" + player, out var friend) ? friend : friends["f_" + player] = new InviteFriend { id = player, linked = rec.linkedAt, seen = now };
    }

    private bool May(string player, long now, out PlayerRec rec)
    {
        rec = Rec(player);
        // The counters are changed in place in the player's record, so they are kept with the
        // state. Calls refused later for another reason have been counted too.
        return InviteRules.RateOk(ref rec.rlStart, ref rec.rlCalls, now);
    }

    private static T Of<T>(Dictionary<string, T> all, string key)
        where T : new() => all.TryGetValue(key, out var found) ? found : all[key] = new T();
}

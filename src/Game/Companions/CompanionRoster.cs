namespace Quellor;

/// <summary>Whom the player takes along. The choice is kept; who can't come is replaced when the squad is formed.</summary>
public static class CompanionRoster
{
    private const string KeySlot = "zorvik.squad.slot", KeyCapPick = "zorvik.squad.capPick";

    /// <summary>Who stands in each place of a player who has never chosen.</summary>
    private static readonly string[] AtFirst = ["brant", "rook", "finch"];

    private static readonly Func<CompanionDef, bool> Usable = static def => CompanionRules.IsUnlocked(def, Profile.Rank);

    /// <summary>The player has chosen anew.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>Phones that are short of breath bear one companion less.</summary>
    public static bool WeakPhoneSquadCap => Device.IsMobile && MobileRuntime.ActiveTier == MobileRuntime.TierLow;

    /// <summary>Who comes along then, see <see cref="SquadRules.ResolveKeep"/>.</summary>
    public static int SquadCapPick
    {
        get => Preferences.GetInt(KeyCapPick);
        private set
        {
            if (value == SquadCapPick) return;
            Preferences.Set(KeyCapPick, value);
            Preferences.Flush();
            Changed.Raise();
        }
    }

    /// <summary>Whom this player brings when each player brings one.</summary>
    public static CompanionKind Selected => Slots() is [{ filled: true } first, ..] ? first.kind : CompanionKind.Wren;

    public static bool IsUnlocked(CompanionDef def) => Usable(def);

    /// <summary>The three places as they stand at this player's rank.</summary>
    public static SquadSlots.Entry[] Slots()
    {
        var saved = new string?[SquadSlots.Max];
        for (var i = 0; i < saved.Length; i++) saved[i] = Preferences.GetString(KeySlot + i, AtFirst[i]);
        var entries = new SquadSlots.Entry[SquadSlots.Max];
        SquadSlots.Resolve(saved, Profile.Rank, Usable, WeakPhoneSquadCap, SquadCapPick, entries);
        return entries;
    }

    /// <summary>Who comes along. With a partner it is the first, also when he stays at home otherwise.</summary>
    public static CompanionDef[] Coming(bool solo) =>
        solo ? [.. Slots().Where(static place => place.Comes).Select(static place => CompanionDefs.Get(place.kind))] : [CompanionDefs.Get(Selected)];

    /// <summary>False when he can't stand there.</summary>
    public static bool AssignSlot(int slot, CompanionKind kind) => Save(SquadSlots.Assign(Slots(), slot, kind, Usable));

    /// <summary>False when nobody would be left.</summary>
    public static bool Leave(CompanionKind kind) => Save(SquadSlots.Leave(Slots(), kind));

    /// <summary>The player taps a place while one has to stay at home: who does changes.</summary>
    public static bool SwapCappedSlot(int slot)
    {
        var filled = 0;
        var entries = Slots();
        for (var i = 0; i < entries.Length; i++) filled |= entries[i].filled ? 1 << i : 0;
        var cap = SquadRules.Cap(WeakPhoneSquadCap);
        var swapped = SquadRules.SwapCapped(filled, cap, SquadCapPick, slot);
        if (swapped == SquadRules.ResolveKeep(filled, cap, SquadCapPick)) return false;
        SquadCapPick = swapped;
        return true;
    }

    private static bool Save(string?[]? picks)
    {
        if (picks is null) return false;
        for (var i = 0; i < picks.Length; i++)
        {
            if (picks[i] is { } pick) Preferences.Set(KeySlot + i, pick);
            else Preferences.Delete(KeySlot + i);
        }

        Preferences.Flush();
        Changed.Raise();
        CloudSync.RequestUpload();
        return true;
    }
}

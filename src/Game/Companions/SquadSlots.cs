namespace Quellor;

/// <summary>
/// The three places of a squad. What a player has saved for each is a companion's <see cref="CompanionDef.id"/>, or <see cref="LeftEmpty"/>.
/// Whoever isn't there to be taken is replaced by somebody who is.
/// </summary>
public static class SquadSlots
{
    public const int Max = 3;

    /// <summary>Saved for a place in which the player wants nobody.</summary>
    public const string LeftEmpty = "-";

    private static readonly int[] Ranks = [1, 40, 80];

    private static readonly CompanionKind[] Classics = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];

    /// <summary>What has become of one place.</summary>
    public record struct Entry
    {
        public bool open;
        public int unlockRank;
        public bool filled;
        public CompanionKind kind;

        /// <summary>Stays at home, as this device can't bear more.</summary>
        public bool cappedOff;

        public readonly bool Comes => filled && !cappedOff;
    }

    public static int SlotRank(int slot) => Ranks[Math.Clamp(slot, 0, Max - 1)];

    /// <summary>The usual one of a place, for when the chosen one can't come.</summary>
    public static CompanionKind Classic(int slot) => Classics[Math.Clamp(slot, 0, Max - 1)];

    /// <summary>Who stands where; returns how many come.</summary>
    /// <param name="saved">One for each place; null where nothing was saved.</param>
    /// <param name="keep">Who comes along when not all may, see <see cref="SquadRules.ResolveKeep"/>.</param>
    public static int Resolve(ReadOnlySpan<string?> saved, int rank, Func<CompanionDef, bool> usable, bool weakDevice, int keep, Span<Entry> entries)
    {
        if (entries.Length < Max) throw new ArgumentException($"needs {Max} slots", nameof(entries));
        var (taken, filled) = (0, 0);
        for (var slot = 0; slot < Max; slot++)
        {
            ref var entry = ref entries[slot];
            entry = new Entry { unlockRank = SlotRank(slot), open = rank >= SlotRank(slot) };
            if (!entry.open) continue;
            var id = slot < saved.Length ? saved[slot] : null;
            if (slot > 0 && id == LeftEmpty) continue;
            var wanted = CompanionDefs.ById(id) is { } def && (taken & 1 << (int)def.kind) == 0 && usable(def) ? def.kind : (CompanionKind?)null;
            if ((wanted ?? FirstFree(slot, taken, usable)) is not { } kind) continue;
            (entry.filled, entry.kind) = (true, kind);
            taken |= 1 << (int)kind;
            filled |= 1 << slot;
        }

        var comes = SquadRules.ResolveKeep(filled, SquadRules.Cap(weakDevice), keep);
        for (var slot = 0; slot < Max; slot++) entries[slot].cappedOff = entries[slot].filled && (comes & 1 << slot) == 0;
        return BitOperations.PopCount((uint)comes);
    }

    /// <summary>The usual one of a place, else the first who is free.</summary>
    /// <param name="taken">A bit for each kind that stands elsewhere.</param>
    public static CompanionKind? FirstFree(int slot, int taken, Func<CompanionDef, bool> usable)
    {
        if (IsFree(CompanionDefs.Get(Classic(slot)))) return Classic(slot);
        return Array.Find(CompanionDefs.All, IsFree)?.kind;

        bool IsFree(CompanionDef def) => (taken & 1 << (int)def.kind) == 0 && usable(def);
    }

    /// <summary>Puts somebody into a place. Who stands elsewhere changes places. Returns what to save, or null when it can't be.</summary>
    public static string?[]? Assign(ReadOnlySpan<Entry> entries, int slot, CompanionKind kind, Func<CompanionDef, bool> usable)
    {
        if (slot is < 0 or >= Max || !entries[slot].open || !usable(CompanionDefs.Get(kind))) return null;
        var picks = Snapshot(entries);
        var from = -1;
        for (var i = 0; i < Max; i++)
            if (entries[i].filled && entries[i].kind == kind) from = i;
        if (from == slot) return picks;
        var old = picks[slot];
        picks[slot] = CompanionDefs.Get(kind).id;
        if (from >= 0) picks[from] = from == 0 && old == LeftEmpty ? null : old;
        if (picks[0] is not null) return picks;
        var taken = 0;
        foreach (var pick in picks)
            if (CompanionDefs.ById(pick) is { } def) taken |= 1 << (int)def.kind;
        if (FirstFree(0, taken, usable) is not { } first) return null;
        picks[0] = CompanionDefs.Get(first).id;
        return picks;
    }

    /// <summary>Where somebody new would stand: the first empty place, or the only one there is. Null when it is for the player to say who makes room.</summary>
    public static int? RoomFor(ReadOnlySpan<Entry> entries)
    {
        var open = 0;
        for (var i = 0; i < entries.Length; i++)
        {
            if (!entries[i].open) continue;
            if (!entries[i].filled) return i;
            open++;
        }

        return open > 1 ? null : 0;
    }

    /// <summary>Somebody leaves, and whoever stood behind him moves up. Returns what to save, or null when nobody would be left.</summary>
    public static string?[]? Leave(ReadOnlySpan<Entry> entries, CompanionKind kind)
    {
        var (picks, stay) = (Snapshot(entries), 0);
        var gone = false;
        foreach (var entry in entries)
        {
            if (!entry.filled) continue;
            if (entry.kind == kind) gone = true;
            else picks[stay++] = CompanionDefs.Get(entry.kind).id;
        }

        if (!gone || stay == 0) return null;
        for (; stay < Max; stay++) picks[stay] = entries[stay].open ? LeftEmpty : null;
        return picks;
    }

    /// <summary>The names of those who come.</summary>
    public static string Label(ReadOnlySpan<Entry> entries)
    {
        var names = new List<string>(Max);
        foreach (var entry in entries)
            if (entry.Comes) names.Add(CompanionDefs.Get(entry.kind).displayName.ToUpperInvariant());
        return string.Join(", ", names);
    }

    private static string?[] Snapshot(ReadOnlySpan<Entry> entries)
    {
        var picks = new string?[Max];
        for (var i = 0; i < Max; i++)
            picks[i] = !entries[i].open ? null : entries[i].filled ? CompanionDefs.Get(entries[i].kind).id : i > 0 ? LeftEmpty : null;
        return picks;
    }
}

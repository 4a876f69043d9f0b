/*
 * Gives the middle of the screen to one message at a time and lets the others wait, expire or cut
 * the shown one short. Push renews or merges a message that is already there, or else adds one;
 * Tick drops what is over, starts the best of the waiting and brings forward the end of the shown
 * one if another should follow. Waiting and shown messages share one list, and a start below zero
 * marks those that wait. Callers pass the time themselves, so it has to come from the same clock
 * in every call.
 */
namespace Quellor;

/// <summary>
/// Decides which of many messages has the middle of the screen. It draws nothing: whoever pushed a message holds a ticket, and asks
/// with it each frame how visible the message is.
/// </summary>
public sealed class CentreQueue
{
    private const float MaxWait = 2.5f;
    private const float FadeIn = 0.2f;
    private const float FadeOut = 0.25f;
    private const float PreemptFade = 0.2f;
    private const float DangerProtect = 1.5f;

    /// <summary>
    /// Holds the shown entry too, until its time is over; _active only points into this list.
    /// </summary>
    private readonly List<Entry> _live = new(16);
    private Entry? _active;
    private int _nextTicket = 1;

    /// <summary>Only danger may start.</summary>
    public bool Blocked { get; set; }

    /// <summary>Something lies over the screen, so that nobody can read it.</summary>
    public bool Covered { get; set; }

    /// <summary>The ticket on screen, or 0.</summary>
    public int Active => _active?.ticket ?? 0;

    public bool AnyImportant
    {
        get
        {
            foreach (var entry in _live)
                if (entry.important) return true;
            return false;
        }
    }

    private sealed class Entry
    {
        public int ticket, rank, version;
        public CentreChannel channel;
        public CentrePrio prio;
        public bool important, yields, closing;
        public float want, min, maxWait, enq, end;
        /// <summary>
        /// Below zero while it waits; Tick sets it together with the end.
        /// </summary>
        public float start = -1f;
        public string? key, extra;
        public object? data;
        public Func<bool>? outdated;
    }

    /// <param name="outdated">Whether it has become untrue while it waited. Then it is dropped, however urgent it was.</param>
    public int Push(CentreChannel channel, CentrePrio prio, float want, float now, string? key = null, object? data = null, Func<bool>? outdated = null)
    {
        var spec = CentreRules.For(channel);
        // Clears away what has just ended, so that the message is not joined to one that is
        // already over.
        Tick(now);
        want = Math.Max(want, 0.05f);
        // A null key equals a null key, so two messages without a key on one channel count as the
        // same one. A closing message is passed over, and the new one is queued behind it.
        if (_live.Find(entry => entry.channel == channel && entry.key == key && !entry.closing) is { } same) return Refresh(same, prio, want, now, data, outdated);
        if (key is not null && _live.Find(entry => entry.channel != channel && entry.key == key) is { closing: false } other) return Merge(other, channel, spec, prio, want, data);
        var added = new Entry
        {
            ticket = _nextTicket++, channel = channel, rank = spec.rank, prio = prio, want = want, min = Math.Min(want, spec.min), maxWait = spec.maxWait,
            important = spec.important || prio == CentrePrio.Danger, yields = spec.yields, enq = now, key = key, data = data, outdated = outdated,
        };
        _live.Add(added);
        // Starts the message in this very call if the middle is free, or else lets it shorten the
        // one that is shown.
        Tick(now);
        return added.ticket;
    }

    /// <summary>
    /// Can be called several times with the same time, as Push does. Only a message that has not
    /// started can be dropped for waiting too long.
    /// </summary>
    public void Tick(float now)
    {
        // Its time stands still while nobody can read it, and so long it waits like the others.
        if (_active is not null && (now >= _active.end || ((Covered || now <= _active.start) && _active.outdated?.Invoke() == true)))
        {
            _live.Remove(_active);
            _active = null;
        }

        Entry? best = null;
        // Runs backwards because RemoveAt moves the later entries down. Important ones outlast any
        // wait, but not their own untruth.
        for (var i = _live.Count - 1; i >= 0; i--)
            if (_live[i] is { start: < 0f } waiting && ((!waiting.important && now - waiting.enq > waiting.maxWait) || waiting.outdated?.Invoke() == true)) _live.RemoveAt(i);
        foreach (var entry in _live)
            if (entry.start < 0f && (best is null || Better(entry, best))) best = entry;
        if (best is null) return;
        if (_active is null)
        {
            // Danger sorts before everything else, so if the best is not danger, no danger is
            // waiting.
            if (Blocked && best.prio != CentrePrio.Danger) return;
            _active = best;
            (best.start, best.end) = (now, now + best.want);
            return;
        }

        // The end only ever moves forward in the queue's favour, to an earlier time. EndFor is
        // asked again on each tick with a later now, and without the minimum a fade that has begun
        // would be put off each time.
        _active.end = Math.Min(_active.end, EndFor(_active, best, now));
    }

    /// <summary>
    /// The nearer of the two ends decides. Shown for 1 s, it is at half after 0.1 s and again 0.125
    /// s before the end.
    /// </summary>
    public float Alpha(int ticket, float now) =>
        _active is { } shown && shown.ticket == ticket ? Maths.Clamp01(Math.Min((now - shown.start) / FadeIn, (shown.end - now) / FadeOut)) : 0f;

    /// <summary>
    /// Active is 0 when nothing is shown, so without the first test a caller with no ticket would
    /// seem to be on screen.
    /// </summary>
    public bool Showing(int ticket) => ticket > 0 && Active == ticket;

    public bool Live(int ticket) => Of(ticket) is not null;

    public float ShownFor(int ticket, float now) => Showing(ticket) ? now - _active!.start : -1f;

    public int ActiveOf(CentreChannel channel) => _active is { } shown && shown.channel == channel ? shown.ticket : 0;

    public object? DataOf(int ticket) => Of(ticket)?.data;

    public string? ExtraOf(int ticket) => Of(ticket)?.extra;

    /// <summary>Grows with every change that has to be drawn.</summary>
    public int VersionOf(int ticket) => Of(ticket)?.version ?? -1;

    public bool AnyLive(params ReadOnlySpan<CentreChannel> channels)
    {
        foreach (var entry in _live)
            if (channels.Contains(entry.channel)) return true;
        return false;
    }

    /// <summary>
    /// A waiting message goes at once, a shown one fades for up to 0.25 s and is removed by a later
    /// Tick. Unknown tickets, and 0, do nothing.
    /// </summary>
    public void Finish(int ticket, float now)
    {
        if (Of(ticket) is not { } entry) return;
        if (entry != _active)
        {
            _live.Remove(entry);
            return;
        }

        entry.closing = true;
        entry.end = Math.Min(entry.end, now + FadeOut);
    }

    /// <summary>Adds a text to a message instead of showing another.</summary>
    public bool TryMerge(CentreChannel channel, string keyPart, string extra)
    {
        if (_live.Find(entry => entry.channel == channel && !entry.closing && entry.key?.Contains(keyPart, StringComparison.Ordinal) == true) is not { } into) return false;
        // The text is already there: that counts as merged, but nothing has to be drawn again.
        if (into.extra?.Contains(extra, StringComparison.Ordinal) == true) return true;
        into.extra = into.extra is null ? extra : $"{into.extra}  ·  {extra}";
        into.version++;
        return true;
    }

    /// <summary>
    /// The ticket counter runs on, so a ticket from before cannot match a later message.
    /// </summary>
    public void Clear()
    {
        _live.Clear();
        _active = null;
    }

    /// <summary>Asked for many times a frame.</summary>
    private Entry? Of(int ticket)
    {
        foreach (var entry in _live)
            if (entry.ticket == ticket) return entry;
        return null;
    }

    /// <summary>
    /// The time of joining the queue stays, so repeating a waiting message does not let it wait
    /// longer. Old data stays if none is given, but the test for being outdated is replaced even by
    /// null.
    /// </summary>
    private int Refresh(Entry entry, CentrePrio prio, float want, float now, object? data, Func<bool>? outdated)
    {
        (entry.data, entry.outdated) = (data ?? entry.data, outdated);
        entry.version++;
        entry.prio = (CentrePrio)Math.Max((byte)entry.prio, (byte)prio);
        // A shown message gets more time only if nothing else is in the list; otherwise repeating
        // it could keep the others out.
        if (entry != _active) entry.want = Math.Max(entry.want, want);
        else if (_live.Count == 1) entry.end = Math.Max(entry.end, now + want);
        return entry.ticket;
    }

    /// <summary>The same message from another speaker: the one of higher rank shows it.</summary>
    private static int Merge(Entry entry, CentreChannel channel, CentreRules.Spec spec, CentrePrio prio, float want, object? data)
    {
        // At equal or higher rank the newcomer changes nothing: a Banner (4) that meets a WaveCard
        // (5) just gets its ticket. The other way round the WaveCard takes the entry over, and the
        // ticket given out before stays valid.
        if (entry.rank >= spec.rank) return entry.ticket;
        (entry.channel, entry.rank, entry.data) = (channel, spec.rank, data);
        entry.version++;
        entry.prio = (CentrePrio)Math.Max((byte)entry.prio, (byte)prio);
        entry.important |= spec.important;
        entry.min = Math.Max(entry.min, Math.Min(want, spec.min));
        // Counted from the start, not from now, so the takeover does not begin the time again.
        if (entry.start >= 0f) entry.end = Math.Max(entry.end, entry.start + want);
        else entry.want = want;
        return entry.ticket;
    }

    /// <summary>
    /// When the shown message should end for the sake of the next. Danger cuts in after 0.2 s, but
    /// an important message first keeps up to 1.5 s from its start.
    /// </summary>
    private static float EndFor(Entry shown, Entry next, float now)
    {
        if (next.prio == CentrePrio.Danger && shown.prio < CentrePrio.Danger)
            return Math.Max(now, shown.start + (shown.important ? Math.Min(shown.min, DangerProtect) : 0f)) + PreemptFade;
        if (!next.important && next.prio < shown.prio && !shown.yields) return float.MaxValue;
        // An unimportant message would be dropped at maxWait, so its turn is planned at 80 percent
        // of that. A Toast queued at 10.5 waits 1.6 s; a WaveCard of equal urgency, shown since 10
        // with a minimum of 1.8 s, then ends at 12.1, before the Toast expires at 12.5.
        var patience = next.important ? MaxWait : 0.8f * next.maxWait;
        return Math.Max(Math.Max(shown.start + shown.min, next.enq + Math.Min(MaxWait, patience)), now + FadeOut);
    }

    /// <summary>
    /// Urgency first. Among dangers the oldest wins before rank is looked at; among others rank
    /// comes before age. Tickets differ, so there is no tie.
    /// </summary>
    private static bool Better(Entry a, Entry b)
    {
        if (a.prio != b.prio) return a.prio > b.prio;
        if (a.prio == CentrePrio.Danger && a.enq != b.enq) return a.enq < b.enq;
        if (a.rank != b.rank) return a.rank > b.rank;
        return a.enq != b.enq ? a.enq < b.enq : a.ticket < b.ticket;
    }
}

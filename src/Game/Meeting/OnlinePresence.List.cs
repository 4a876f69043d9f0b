namespace Quellor;

// Others' cards.
public sealed partial class OnlinePresence
{
    private readonly List<PresenceEntry> _listed = [];
    private bool _listOpen, _listing;
    private double _listAt, _nextFind;
    private OnlineError _listError = OnlineError.None;

    /// <summary>Who can be seen online, those first who can be joined.</summary>
    public IReadOnlyList<PresenceEntry> Listed => _listed;

    /// <summary>The list has been read since it was opened, and the service still answers.</summary>
    public bool ListKnown { get; private set; }

    public bool ListFailed => _listError != OnlineError.None;

    /// <summary>There is nobody who could know.</summary>
    public bool HasNoService => _listError == OnlineError.NoService;

    /// <summary>Rooms open on their hosts' own networks. Other trouble may be over with the next question.</summary>
    public bool LeavesOnlyLan => CoopOnline.LeavesOnlyLan(_listError);

    /// <summary>The service wants a newer game.</summary>
    public bool IsTooOld => _listError == OnlineError.TooOld;

    /// <summary>Somebody looks at the list, so it is kept fresh.</summary>
    public void SetListOpen(bool open)
    {
        _listOpen = open;
        if (open) (_listAt, _retryAt, ListKnown) = (0, 0, false);
    }

    public void RefreshSoon() => _listAt = Math.Min(_listAt, Clock.RealTime + 1);

    /// <summary>All cards, or those of open quick rooms, also of players who hide themselves. Questions keep the distance that the service asks for.</summary>
    public async Task<Answer<PresenceEntry[]>> Find(bool quickRooms)
    {
        var status = quickRooms ? OnlinePresenceRules.StatusCode(PresenceStatus.QuickRoom) : null;
        for (var again = false; ; again = true)
        {
            var slot = Math.Max(Clock.RealTime, _nextFind);
            _nextFind = slot + OnlinePresenceRules.FindGap;
            if (slot > Clock.RealTime) await Wait.RealSeconds(this, (float)(slot - Clock.RealTime));
            var found = await Wait.For(this, Online.Rooms.Find(OnlinePresenceRules.IndexKey(Device.AppVersion), status), Patience);
            if (found.Error != OnlineError.RateLimited || again)
                return found.Ok ? found.Value.Select(static room => OnlinePresenceRules.Read(room, Device.AppVersion)).OfType<PresenceEntry>().ToArray() : found.Error;
            // On a bad line, the one before may have come late, and this one right behind it.
            _nextFind = Math.Max(_nextFind, Clock.RealTime + OnlinePresenceRules.FindGap);
        }
    }

    private void KeepList(double now)
    {
        if (_listOpen && !_listing && now >= _listAt && InMenu) ReadList();
    }

    private async void ReadList()
    {
        _listing = true;
        try
        {
            _listAt = Clock.RealTime + OnlinePresenceRules.ListEvery;
            var account = await Wait.For(this, Online.Accounts.SignIn(), Patience);
            var found = account.Ok ? await Wait.For(this, Find(quickRooms: false), Patience) : account.Error;
            (_listError, ListKnown) = (found.Error, found.Ok);
            if (!found.Ok) return;
            _listed.Clear();
            _listed.AddRange(found.Value.Where(static entry => OnlinePresenceRules.Listed(entry, Me, VoiceChat.I.IsBlocked(entry.PlayerId))));
            OnlinePresenceRules.Sort(_listed);
        }
        finally
        {
            _listing = false;
            Changed.Raise();
        }
    }
}

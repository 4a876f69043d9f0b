namespace Quellor;

/// <summary>What a search needs of the menu and the session.</summary>
public interface IQuickSeat
{
    QuickMatchRules.Seeker Seeker { get; }

    bool CanHost { get; }

    /// <summary>The wave behind which an own room begins; 0 for wave 1.</summary>
    int Checkpoint { get; }

    /// <summary>An own room is there, or on its way.</summary>
    bool HasRoom { get; }

    /// <summary>It can be joined, and nobody has yet.</summary>
    bool WaitsInRoom { get; }

    /// <summary>Cards of open quick rooms.</summary>
    Task<Answer<PresenceEntry[]>> Find();

    Task<bool> Join(PresenceEntry room);

    void OpenRoom();

    /// <summary>Closes the own room for good. False when somebody has come in the meantime.</summary>
    Task<bool> GiveUpRoom();

    /// <summary>There is nobody to ask.</summary>
    void SayOffline();
}

/// <summary>
/// Brings two players together without a code: it looks for an open room, joins it, and opens one when there is none. Of those who have opened rooms at the
/// same time, all go to one. Whoever finds that full searches on.
/// </summary>
/// <param name="owner">With it, the search ends.</param>
/// <param name="ownsRoom">The own room is one that it has opened before the last match.</param>
public sealed class QuickMatch(Component owner, IQuickSeat seat, bool ownsRoom = false)
{
    private const float FindPatience = 20f;

    /// <summary>The way into a room ends by itself, but whoever is asked something meanwhile may take his time to answer.</summary>
    private const float JoinPatience = float.PositiveInfinity;

    /// <summary>Seconds for which nobody goes to a host whose room let him down, or in whose lobby he has waited in vain; four times as long after each further time.</summary>
    private const double Wary = 15, Tired = 60;

    /// <summary>Seconds after which whoever leaves a lobby did so because nothing happened there.</summary>
    private const double InVain = 30;

    /// <summary>Seconds after which whoever waits in his own room would rather go back there: nobody else may be looking.</summary>
    private const double Lonely = 45;

    private readonly HashSet<string> _tried = [];

    /// <summary>By host. A card may name ever other rooms that aren't there.</summary>
    private readonly Dictionary<string, (double Until, double Next, bool LetIn)> _letDown = [];

    /// <summary>To whom the last search has led, and when. Once he begins, menu and search are gone: whoever searches again has left him before.</summary>
    private (string Host, double At)? _found;
    private bool _busy, _opening, _lookedLast;
    private double _startedAt, _endAt, _lookAt, _openedAt, _noRoomUntil;

    /// <summary>Rises with every start and stop. What was asked before that counts no more.</summary>
    private int _search;

    /// <summary>The service has answered what was asked last, and anything in this search.</summary>
    private bool _isHeard, _wasHeard;

    public QuickMatchPhase Phase { get; private set; }

    /// <summary>The own room is one that anybody may come to.</summary>
    public bool OwnsRoom { get; private set; } = ownsRoom;

    /// <summary>The room that is being joined.</summary>
    public PresenceEntry? Target { get; private set; }

    public string Line => Phase == QuickMatchPhase.Searching && _opening ? QuickMatchRules.WaitingForRoomLine
        : Phase == QuickMatchPhase.Idle && !seat.CanHost ? QuickMatchRules.OnlyJoinsLine
        : QuickMatchRules.Line(Phase, _endAt - Clock.RealTime, Target?.Callsign ?? "", MapCatalog.Get(Target?.Card.MapId ?? "")?.displayName ?? "", Target?.Checkpoint ?? 0);

    /// <summary>The player's press: begins, or stops a search. A room that is being joined can't be called back.</summary>
    public void Tap()
    {
        if (Phase == QuickMatchPhase.Joining) return;
        if (Phase == QuickMatchPhase.Searching) Stop();
        else Begin();
    }

    public void Stop()
    {
        _search++;
        if (Phase != QuickMatchPhase.Joining) Phase = QuickMatchPhase.Idle;
    }

    /// <summary>Each frame.</summary>
    public void Tick()
    {
        var now = Clock.RealTime;
        OwnsRoom &= seat.HasRoom;
        if (Phase == QuickMatchPhase.NoRoom && now > _noRoomUntil) Phase = QuickMatchPhase.Idle;
        if (_busy) return;
        if (Phase == QuickMatchPhase.Searching)
        {
            // Whoever can only go to others looks once more before he is told that there is nobody.
            var ends = now >= _endAt;
            if (ends && (seat.CanHost || _lookedLast)) EndSearch();
            else if (ends || now >= _lookAt)
            {
                _lookedLast = ends;
                Look();
            }
        }
        else if (OwnsRoom && seat.WaitsInRoom && now >= _lookAt) LookAround();
    }

    private void Begin()
    {
        _search++;
        _tried.Clear();
        if (_found is var (host, at) && Clock.RealTime - at >= InVain) Avoid(host, Tired, letIn: true);
        _found = null;
        (Phase, _opening, _isHeard, _wasHeard, _startedAt, _lookAt) = (QuickMatchPhase.Searching, false, false, false, Clock.RealTime, 0);
        // Not everybody who began together shall open a room together, and whoever can't open one waits until the others have.
        _endAt = _startedAt + (seat.CanHost ? Dice.Effects.Range(QuickMatchRules.SearchMin, QuickMatchRules.SearchMax) : QuickMatchRules.SearchMax);
    }

    private void EndSearch()
    {
        if (!seat.CanHost && !_wasHeard)
        {
            // Nobody knows whether there is a room.
            Stop();
            seat.SayOffline();
            return;
        }

        if (!seat.CanHost)
        {
            (Phase, _noRoomUntil) = (QuickMatchPhase.NoRoom, Clock.RealTime + QuickMatchRules.NoRoomFor);
            return;
        }

        (Phase, _openedAt, _lookAt) = (QuickMatchPhase.Idle, Clock.RealTime, Clock.RealTime + QuickMatchRules.YieldEvery);
        seat.OpenRoom();
        OwnsRoom = seat.HasRoom;
    }

    private async void Look()
    {
        var search = _search;
        _busy = true;
        try
        {
            _lookAt = Clock.RealTime + QuickMatchRules.PollEvery;
            var found = await Wait.For(owner, seat.Find(), FindPatience);
            if (search != _search) return;
            // Any line may break for a moment. Whoever was just heard asks once more.
            var isGone = found.Error is OnlineError.NoService or OnlineError.TooOld || (found.Error == OnlineError.NetworkError && !_isHeard);
            _isHeard = found.Ok;
            _wasHeard |= found.Ok;
            if (isGone)
            {
                Stop();
                seat.SayOffline();
            }
            else if (found.Error == OnlineError.NetworkError)
            {
                // Some lines take seconds to break. Nobody is told that there is no room before one has answered.
                _lookAt = Clock.RealTime + QuickMatchRules.PollEvery;
                (_endAt, _lookedLast) = (Math.Max(_endAt, _lookAt), false);
            }

            if (!found.Ok) return;
            var seeker = seat.Seeker;
            var cards = Trusted(found.Value, goesBack: !seat.CanHost);
            if (QuickMatchRules.PickRoom(cards, seeker, _tried) is { } room)
            {
                await Wait.For(owner, Join(room), JoinPatience);
                return;
            }

            _opening = QuickMatchRules.SomeoneOpening(cards, seeker);
            if (_opening) _endAt = Math.Max(_endAt, Math.Min(_startedAt + QuickMatchRules.LongestWait, Clock.RealTime + QuickMatchRules.PollEvery + 1));
        }
        finally
        {
            _busy = false;
            // However it ended: nobody is left with a button that does nothing.
            if (Phase == QuickMatchPhase.Joining) Phase = QuickMatchPhase.Idle;
        }
    }

    /// <summary>Somebody may have opened a room at the same time, and also waits.</summary>
    private async void LookAround()
    {
        _busy = true;
        try
        {
            _lookAt = Clock.RealTime + QuickMatchRules.YieldEvery;
            var found = await Wait.For(owner, seat.Find(), FindPatience);
            if (!found.Ok || !OwnsRoom || !seat.WaitsInRoom) return;
            var cards = Trusted(found.Value, goesBack: Clock.RealTime - _openedAt >= Lonely);
            if (QuickMatchRules.YieldTo(cards, seat.Seeker, seat.Checkpoint) is not { } room) return;
            // Whoever is on his way in must not find an empty house.
            if (!await Wait.For(owner, seat.GiveUpRoom(), FindPatience)) return;
            Log.Info("[QuickMatch] two open rooms: joining the other");
            OwnsRoom = false;
            Begin();
            await Wait.For(owner, Join(room), JoinPatience);
        }
        finally
        {
            _busy = false;
            if (Phase == QuickMatchPhase.Joining) Phase = QuickMatchPhase.Idle;
        }
    }

    /// <param name="goesBack">He would rather wait in the same lobby again than alone, or nowhere, as whoever can't host.</param>
    private PresenceEntry[] Trusted(PresenceEntry[] cards, bool goesBack)
    {
        var avoided = cards.ToLookup(card => _letDown.GetValueOrDefault(card.PlayerId).Until > Clock.RealTime);
        return [.. avoided[false], .. avoided[true].Where(card => goesBack && _letDown[card.PlayerId].LetIn)];
    }

    private async Task<bool> Join(PresenceEntry room)
    {
        var search = _search;
        _tried.Add(room.RoomCode);
        (Phase, Target) = (QuickMatchPhase.Joining, room);
        var joined = await Wait.For(owner, seat.Join(room), JoinPatience);
        if (joined) _found = (room.PlayerId, Clock.RealTime);
        else Avoid(room.PlayerId, Wary, letIn: false);
        Phase = joined || search != _search ? QuickMatchPhase.Idle : QuickMatchPhase.Searching;
        _endAt = Math.Max(_endAt, Clock.RealTime + QuickMatchRules.GoOnFor);
        return joined;
    }

    private void Avoid(string host, double atLeast, bool letIn)
    {
        var seconds = Math.Max(atLeast, _letDown.GetValueOrDefault(host).Next);
        _letDown[host] = (Clock.RealTime + seconds, 4 * seconds, letIn);
    }
}

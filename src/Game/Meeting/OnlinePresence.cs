namespace Quellor;

/// <summary>
/// By which players find one another: a public room that is this player's card, the list of others' cards, and asking one of them to let him join. The
/// menu says each frame what the card is to tell, a match tells it by itself. A minimised window is still online; only a closed game, or one that a phone has put away, takes its card down.
/// </summary>
public sealed partial class OnlinePresence : Component
{
    private const float Patience = 15f;

    private static OnlinePresence? _inst;

    private Room? _card;
    private PresenceCard _wanted, _told;
    private bool _toldHidden, _busy, _hears;
    private double _menuAt = double.NegativeInfinity, _seenAt = double.NegativeInfinity, _toldAt, _retryAt, _tellAt, _matchCardAt;

    public static OnlinePresence I => _inst.Live() ?? (_inst = Services.Create<OnlinePresence>());

    public static string Me => Online.Accounts.Player;

    /// <summary>The card, the list, who asks or how far an own question has come.</summary>
    public Signal Changed { get; } = new();

    /// <summary>Others can see this player.</summary>
    public bool Shown => _card is not null && !_toldHidden;

    /// <summary>On the steady clock: a menu that has hung for some seconds, as under a window that is dragged, is still there.</summary>
    private bool InMenu => Clock.SteadyTime - _menuAt < OnlinePresenceRules.MenuGone;

    /// <summary>Each frame while there is a menu.</summary>
    public void MenuTick(in PresenceCard card) => (_wanted, _menuAt) = (card, Clock.SteadyTime);

    protected override void OnStarted()
    {
        Online.Rooms.Changed.Listen(this, OnRoom);
        Online.Rooms.Gone.Listen(this, OnGone);
        ServiceQuestion.Agreed.Listen(this, () => (_retryAt, _tellAt, _listAt) = (0, 0, 0));
    }

    protected override void OnUpdate()
    {
        var now = Clock.RealTime;
        if (!InMenu)
        {
            ListKnown = false;
            if (NetSession.InMatch) TellMatch(now);
        }

        if (InMenu || NetSession.InMatch) _seenAt = now;
        if (_hears != Online.Rooms.HasEvents)
        {
            _hears = !_hears;
            // A service that was away may have forgotten the card.
            if (_hears) (_retryAt, _tellAt, _toldAt) = (0, 0, double.NegativeInfinity);
        }

        KeepCard(now);
        KeepPlacesFree(now);
        KeepList(now);
        if (!InMenu) CancelAsk();
    }

    protected override void OnQuit()
    {
        if (_card is { } card) _ = Online.Rooms.Delete(card.Id);
    }

    /// <summary>A phone stops a game that is put away, so nobody would answer. The next frame puts up a new card.</summary>
    protected override void OnPause(bool paused)
    {
        if (!paused || _card is not { } card) return;
        _ = Online.Rooms.Delete(card.Id);
        Forget();
        _retryAt = 0;
    }

    private void TellMatch(double now)
    {
        if (now < _matchCardAt) return;
        _matchCardAt = now + 2;
        _wanted = new PresenceCard(
            PresenceStatus.InMatch, GameSettings.Callsign, Profile.Level, MapCatalog.Current?.id ?? "", Wave: Math.Max(0, WaveDirector.I.Live()?.CurrentWave ?? 0),
            CanHost: CoopUnlock.CanHost, Coop: MatchConfig.mode == MatchMode.Coop);
    }

    private void KeepCard(double now)
    {
        if (_busy) return;
        var shows = FindCoopPrefs.ShowOnline.Value;
        var wanted = OnlinePresenceRules.CardWanted(
            now - _seenAt < OnlinePresenceRules.BetweenScenes, Device.Profile.Network != NetworkReach.None, shows, InMenu && _wanted.Status == PresenceStatus.QuickRoom);
        if (!wanted)
        {
            if (_card is not null) TakeDown();
            return;
        }

        if (_card is null)
        {
            if (now >= _retryAt) PutUp(!shows);
            return;
        }

        var changed = _wanted != _told || _toldHidden == shows;
        var onlyWave = _toldHidden != shows && _wanted.SameButWave(_told);
        var due = OnlinePresenceRules.PushDue(changed, onlyWave, !InMenu, now - _toldAt);
        var beat = InMenu && !Online.Rooms.HasEvents ? OnlinePresenceRules.HeartbeatWithoutEvents : OnlinePresenceRules.HeartbeatEvery;
        if (now >= _tellAt && (due || now - _toldAt >= beat)) Tell(due, !shows);
    }

    private async void PutUp(bool hidden)
    {
        _busy = true;
        try
        {
            var card = _wanted;
            var account = await Wait.For(this, Online.Accounts.SignIn(), Patience);
            var data = OnlinePresenceRules.Write(card, hidden, Device.AppVersion);
            var room = account.Ok ? await Wait.For(this, Online.Rooms.Create(new NewRoom(OnlinePresenceRules.CardMembers, Private: false, data)), Patience) : account.Error;
            if (room.Ok || room.Error == OnlineError.NoService) _listError = room.Error;
            if (!room.Ok)
            {
                _retryAt = Clock.RealTime + (room.Error == OnlineError.NoService ? OnlinePresenceRules.LookAgainAfter : OnlinePresenceRules.RetryAfter);
                if (room.Error != OnlineError.NoService) Log.Info($"[OnlinePresence] no card: {room.Error}");
                return;
            }

            (_card, _told, _toldHidden, _toldAt) = (room.Value, card, hidden, Clock.RealTime);
            Log.Info("[OnlinePresence] card up");
            Changed.Raise();
        }
        finally
        {
            _busy = false;
        }
    }

    /// <summary>What has changed, or only that he is still there. The answer tells who has come to the card meanwhile.</summary>
    private async void Tell(bool news, bool hidden)
    {
        _busy = true;
        try
        {
            var (id, card) = (_card!.Id, _wanted);
            _toldAt = Clock.RealTime;
            var room = await Wait.For(this, Online.Rooms.Change(id, new RoomChange(Data: news ? OnlinePresenceRules.Write(card, hidden, Device.AppVersion) : null)), Patience);
            if (_card?.Id != id) return;
            if (room.Error is OnlineError.LobbyNotFound or OnlineError.Forbidden) Lose();
            // A service that has gone isn't called all evening as if it were there.
            if (!room.Ok) _tellAt = Clock.RealTime + OnlinePresenceRules.RetryAfter;
            if (!room.Ok) return;
            if (news) (_told, _toldHidden) = (card, hidden);
            OnRoom(room.Value);
        }
        finally
        {
            _busy = false;
        }
    }

    private async void TakeDown()
    {
        _busy = true;
        try
        {
            var id = _card!.Id;
            Forget();
            await Wait.For(this, Online.Rooms.Delete(id), Patience);
            Log.Info("[OnlinePresence] card down");
        }
        finally
        {
            _busy = false;
        }
    }

    /// <summary>The service has forgotten it: a new one comes soon.</summary>
    private void Lose()
    {
        Log.Info("[OnlinePresence] the card is gone on the service");
        Forget();
        _retryAt = Clock.RealTime + 2;
    }

    private void Forget()
    {
        _card = null;
        _askers.Clear();
        Changed.Raise();
    }

    private void OnRoom(Room room)
    {
        if (room.Id == _card?.Id && room.Change >= _card.Change)
        {
            _card = room;
            SeeAskers(room);
        }
        else _ask?.See(room);
    }

    private void OnGone(string id)
    {
        if (id == _card?.Id) Lose();
        else _ask?.SeeGone(id);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}

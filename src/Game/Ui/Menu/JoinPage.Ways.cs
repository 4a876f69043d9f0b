namespace Quellor;

// Without typing: an invitation from the clipboard, or a host who was heard on this network.
public sealed partial class JoinPage
{
    /// <summary>Of the line that says how many others there are.</summary>
    private const float MoreHeight = 42f;

    /// <summary>Seconds after which an empty list says where it looks.</summary>
    private const double HintAfter = 6;

    /// <summary>Rows for fingers are so high that a third would push the code off the screen.</summary>
    private readonly NearbyRow[] _nearby = new NearbyRow[MenuKit.ForFingers ? 2 : 3];
    private readonly List<LanGame> _shownGames = [];
    private UiRect _nearbyHeading = null!, _nearbyLine = null!;
    private LocText _nearbyNote = null!;
    private double _shuffledUntil, _listensSince;

    /// <summary>One of those in the list can be joined now.</summary>
    private bool _isHostNear;

    /// <summary>The player has done nothing here yet, so the first of them is chosen for him as soon as he is heard.</summary>
    private bool _offersNearby;

    /// <summary>What was pasted last. It counts for as long as its code stands in the field.</summary>
    private RoomInvite _invited;

    /// <summary>The same with another service, where the room is looked for when ours doesn't have it, or doesn't answer.</summary>
    private RoomInvite _elsewhere;

    /// <summary>
    /// What he joined last, or tried to, when the page was open before, or has just said no to. He is asked about its service as if he had just pasted it.
    /// </summary>
    private RoomInvite _last;

    /// <summary>The player had no service of his own and has agreed to this one. It becomes his once he gets in, however often he tries.</summary>
    private ServiceAddress? _agreed;

    /// <summary>It is his for the try that runs.</summary>
    private bool _triesService;

    /// <summary>What stands in the field, with the service that it came with: its code alone may lead nowhere.</summary>
    private RoomInvite Invite => _last.Code == _address.Text ? _last : _elsewhere.Code == _address.Text ? _elsewhere : _invited.Code == _address.Text ? _invited : new RoomInvite(_address.Text, null);

    private float RowHeight => _nearby[0].Button.Object.Get<UiRect>()!.Height;

    private void BuildNearby(UiRect choices)
    {
        _nearbyHeading = choices.Heading("ON YOUR NETWORK");
        _listensSince = Clock.RealTime;
        for (var i = 0; i < _nearby.Length; i++)
        {
            var place = i;
            _nearby[i] = new NearbyRow(Row(choices, $"Nearby{i + 1}", "", () => JoinNearby(place)));
        }

        _nearbyLine = choices.Line(RowHeight);
        _nearbyNote = _nearbyLine.Text(UiTheme.TypeRole.Caption, " ", UiTheme.InkDim);
        _nearbyNote.Wrap = false;
    }

    /// <param name="shown">Nobody is joined yet.</param>
    /// <param name="free">Nor on the way there.</param>
    private void ShowNearby(bool shown, bool free)
    {
        var before = _shownGames.ToArray();
        _shownGames.Clear();
        // Nobody can choose those for whom there is no row.
        if (shown) _shownGames.AddRange(LanDiscovery.Games.OrderBy(static game => game is not { sameVersion: true, Full: false }).ThenBy(static game => game.sessionId).Take(_nearby.Length));
        for (var i = 0; i < Math.Min(before.Length, _shownGames.Count); i++)
            if (before[i].sessionId != _shownGames[i].sessionId) _shuffledUntil = Clock.RealTime + ShuffleGuard;
        var more = LanDiscovery.Games.Count - _shownGames.Count;
        _nearbyHeading.Object.SetActive(shown);
        _nearbyLine.Object.SetActive(shown && (more > 0 || _shownGames.Count == 0));
        // Alone it is as high as a host, so that nothing moves when the first is heard.
        _nearbyLine.SizeDelta = new Vector2(0f, more > 0 ? MoreHeight : RowHeight);
        _nearbyNote.Text = more > 0 ? $"+{Numbers.Of(more)} MORE" : LanDiscovery.IsAlone ? CoopOnline.FailedLine
            : Clock.RealTime - _listensSince < HintAfter ? "SEARCHING" : "NO OPEN ROOM HERE YET";
        for (var i = 0; i < _nearby.Length; i++)
        {
            _nearby[i].Button.Object.SetActive(i < _shownGames.Count);
            if (i < _shownGames.Count) _nearby[i].Show(_shownGames[i], free);
        }

        OfferNearby();
    }

    private void OfferNearby()
    {
        var open = Array.Find(_nearby, static row => row.Button is { Interactable: true, Object.ActiveSelf: true });
        _isHostNear = open is not null;
        _offersNearby &= !_address.Input.Editing;
        if (!_offersNearby || open is null) return;
        _offersNearby = false;
        _shuffledUntil = Clock.RealTime + ShuffleGuard;
        Focus(open.Button);
    }

    private void JoinNearby(int place)
    {
        if (Joined || place >= _shownGames.Count || Clock.RealTime < _shuffledUntil) return;
        var host = _shownGames[place];
        // Whoever leaves his match finds the way back here: once it runs, it isn't listed.
        _address.Text = $"{host.address}:{host.gamePort}";
        JoinHost();
    }

    private void PasteByHand()
    {
        if (!Paste(Device.Clipboard)) MenuSound.Refuse();
    }

    private bool Paste(string text)
    {
        if (!_address.Input.Usable) return false;
        var isAddress = LanLink.IsInvite(text);
        var room = isAddress ? null : RoomInvite.Parse(text);
        if (!isAddress && room is null) return false;
        _address.Input.End(keep: true);
        if (isAddress) _address.Text = text.Trim();
        else if (Take(room!.Value)) return true;
        Refresh();
        UiEvents.Select(_joinGo.Object);
        return true;
    }

    /// <summary>Takes the code. When the room is at another service than ours, the player is asked once, and is on his way there with the answer.</summary>
    /// <returns>Whether he is asked.</returns>
    private bool Take(RoomInvite invite)
    {
        _last = default;
        (_invited, _elsewhere) = invite.MayBeOurs || invite.MayBeInOurHouse ? (invite with { Service = null }, invite) : (invite, default);
        var (code, service) = _invited;
        _address.Text = code;
        if (service is null || service == RealServices.Place?.Known) return false;
        _last = invite;
        AskAbout(service, () =>
        {
            _last = default;
            JoinHost();
        });
        return true;
    }

    /// <summary>He may be a guest in the host's house, or the host have another service after all. Whatever he answers, the next try begins at his own service: it may be back.</summary>
    private void LookElsewhere() => ConfirmDialog.WhenFree(() =>
    {
        if (!Showing || Joined || NetSession.I.Live() is { Busy: true } || _elsewhere.Code != _address.Text || _elsewhere.Service is not { } service) return;
        AskAbout(service, () =>
        {
            TryService(service);
            JoinRoom(service);
        });
    });

    private void AskAbout(ServiceAddress service, Action join)
    {
        var first = ServicePlace.Chosen is null;
        ConfirmDialog.Ask("JOIN AT ANOTHER SERVICE?", first ? $"Your friend's room is at {service}. From then on, your game uses this service for rooms, friends and saves."
            : $"Your friend's room is at {service}. Your game connects there for this session only.", "JOIN", "CANCEL", Agree, null, danger: false);

        void Agree()
        {
            if (first) _agreed = service;
            join();
        }
    }

    private void TryService(ServiceAddress? service)
    {
        if (service is null || service != _agreed || ServicePlace.Chosen is not null) return;
        ServicePlace.Try(service);
        _triesService = true;
    }

    /// <summary>An invitation that led nowhere leaves nothing behind.</summary>
    private void KeepService(bool joined)
    {
        if (_triesService) ServicePlace.Chosen = joined ? ServicePlace.Chosen : null;
        _triesService = false;
    }
}

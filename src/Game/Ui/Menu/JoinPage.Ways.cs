namespace Quellor;

// Without typing: an invitation from the clipboard, or a host who was heard on this network.
public sealed partial class JoinPage
{
    private const int MostNearby = 4;

    private readonly UiButton[] _nearby = new UiButton[MostNearby];
    private readonly List<LanGame> _shownGames = [];
    private UiRect _nearbyHeading = null!;

    /// <summary>The service of an invitation is on trial; this is the one from before.</summary>
    private (bool IsOn, ServiceAddress? Before) _trial;

    private void BuildNearby(UiRect choices)
    {
        _nearbyHeading = choices.Heading("ON YOUR NETWORK");
        for (var i = 0; i < MostNearby; i++)
        {
            var place = i;
            _nearby[i] = Row(choices, $"Nearby{i + 1}", "", () => JoinNearby(place));
            ((LocText)MenuKit.LabelOf(_nearby[i])).Raw = true;
        }
    }

    private void ShowNearby(bool free)
    {
        _shownGames.Clear();
        if (free) _shownGames.AddRange(LanDiscovery.Games.OrderBy(static game => game.sessionId).Take(MostNearby));
        _nearbyHeading.Object.SetActive(_shownGames.Count > 0);
        for (var i = 0; i < MostNearby; i++)
        {
            _nearby[i].Object.SetActive(i < _shownGames.Count);
            if (i >= _shownGames.Count) continue;
            var game = _shownGames[i];
            var facts = !game.sameVersion ? "DIFFERENT GAME VERSION" : game.Full ? "MATCH FULL" : MapCatalog.Get(game.mapId)?.displayName.ToUpperInvariant() ?? "";
            MenuKit.LabelOf(_nearby[i]).Text = $"{GameSettings.ReadCallsign(GameSettings.CallsignOfOther(game.callsign))}  ·  {Loc.T(facts)}";
            _nearby[i].Interactable = game is { sameVersion: true, Full: false };
        }
    }

    private void JoinNearby(int place)
    {
        if (Joined || place >= _shownGames.Count) return;
        MenuSound.Confirm();
        var host = _shownGames[place];
        NetSession.Ensure().JoinLan(host.address, host.gamePort);
        Refresh();
    }

    private void PasteByHand()
    {
        if (!Paste(Device.Clipboard)) MenuSound.Refuse();
    }

    /// <summary>Takes the code. When the room is at another service than ours, the player is asked once, and is on his way there with the answer.</summary>
    private bool Paste(string text)
    {
        if (!_address.Input.Usable || RoomInvite.Parse(text) is not var (code, service)) return false;
        _address.Input.End(keep: true);
        _address.Text = code;
        if (service is null || service == RealServices.Place?.Known)
        {
            UiEvents.Select(_joinGo.Object);
            return true;
        }

        ConfirmDialog.Ask("JOIN AT ANOTHER SERVICE?", $"Your friend's room is at {service}. From then on, your game uses this service for rooms, friends and saves.", "JOIN", "CANCEL", () =>
        {
            _trial = (true, ServicePlace.Chosen);
            ServicePlace.Chosen = service;
            JoinHost();
        }, null, danger: false);
        return true;
    }

    /// <summary>An invitation that led nowhere doesn't cut the player off from his friends.</summary>
    private void KeepService(bool joined)
    {
        if (_trial.IsOn && !joined) ServicePlace.Chosen = _trial.Before;
        _trial = default;
    }
}

/*
 * Fills three tabs of the co-op screen: players online, friends, and joining by code. The Build
 * methods create the controls once and leave the changing texts empty; RefreshOnline and
 * RefreshFriends then write the current state into them, so they need their pane built first. Rows
 * are reused from one refresh to the next, and each pass sets their text and both buttons again.
 * Joins, invitations and asks go through Go to FindCoop, while friend requests go to SocialFriends
 * and report back through Tell.
 */
namespace Quellor;

// What the tabs hold.
public sealed partial class FindCoopScreen
{
    private const string FriendLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-#_ ";

    private static readonly Color Green = new(0.36f, 0.78f, 0.42f), Grey = new(0.55f, 0.56f, 0.58f);

    /// <summary>
    /// Kept between refreshes. PersonRow.Fit matches the number of rows to the number of people,
    /// and a row belongs to whoever has its index at that moment.
    /// </summary>
    private readonly List<PersonRow> _onlineRows = [], _friendRows = [];
    private MenuList _onlineList = null!, _friendList = null!;
    private LocText _onlineEmpty = null!, _onlineHint = null!, _onlineNote = null!, _friendsEmpty = null!;
    private UiRect _addLine = null!;
    private UiButton _invite = null!, _nearby = null!;
    private UiRect _nearCard = null!, _codeCard = null!;
    private TextField _friendCode = null!, _roomCode = null!;

    private void BuildOnline(UiRect pane)
    {
        _onlineEmpty = pane.Text(UiTheme.TypeRole.Heading);
        _onlineHint = pane.Text(UiTheme.TypeRole.Body, "", UiTheme.InkDim);
        _invite = pane.Button("INVITE FRIENDS", static () => Open<InvitePage>());
        _onlineList = List(pane);
        _onlineNote = pane.Text(UiTheme.TypeRole.Caption, "ONLY CALLSIGNS ARE SHOWN · PLAYERS CAN HIDE THEMSELVES IN SETTINGS", UiTheme.InkFaint);
    }

    private void BuildFriends(UiRect pane)
    {
        _friendsEmpty = pane.Text(UiTheme.TypeRole.Heading);
        _friendList = List(pane);
        _addLine = pane.Line(UiTheme.ButtonH(primary: false));
        _friendCode = TextField.Create(_addLine, "FRIEND CODE", FriendLetters, 24, static _ => { });
        _friendCode.Object.Get<UiRect>()!.Grow = 1f;
        // Entering the text and pressing the button lead to the same method, so both get the same
        // check for an empty field.
        _friendCode.Entered += AddFriend;
        _addLine.Button("ADD FRIEND", AddFriend).Object.Get<UiRect>()!.SizeDelta = new Vector2(280f, 0f);
    }

    private void BuildCode(UiRect pane)
    {
        _nearCard = pane.Card("ON YOUR NETWORK", gap: MenuParts.UsualGap);
        _nearCard.Text(UiTheme.TypeRole.Body, "One of you opens HOST CO-OP, the other finds him under JOIN CO-OP.", UiTheme.InkDim);
        _nearby = _nearCard.Button("JOIN CO-OP", static () => FindCoop.I?.OpenJoinPage(), primary: true);
        var card = _codeCard = pane.Card("JOIN A ROOM WITH A CODE", gap: MenuParts.UsualGap);
        card.Text(UiTheme.TypeRole.Body, "THE CODE FROM YOUR FRIEND'S HOST SCREEN", UiTheme.InkDim);
        // The limits come from JoinPage because the field also takes an address, not only a room
        // code.
        _roomCode = TextField.Create(card, "ROOM CODE", JoinPage.Digits, JoinPage.LongestAddress, static _ => { }, 84f);
        _roomCode.Entered += JoinByCode;
        card.Button("JOIN", JoinByCode, primary: true);
    }

    private static MenuList List(UiRect pane)
    {
        var place = pane.AddChild("Place");
        // Lets the list take the height that the other parts of the pane leave over.
        place.Grow = 1f;
        return MenuList.Create(place, 8f);
    }

    /// <summary>A small round light; in a line it takes its place.</summary>
    private static UiImage Dot(UiRect line)
    {
        var place = line.AddChild("Dot");
        place.SizeDelta = new Vector2(18f, 0f);
        return place.Icon(SettingsSkin.Knob, 16f, Green);
    }

    private void RefreshOnline(OnlinePresence online)
    {
        var cards = online.Listed;
        PersonRow.Fit(_onlineRows, cards.Count, _onlineList.Content);
        for (var i = 0; i < cards.Count; i++)
        {
            var entry = cards[i];
            var inMatch = entry.Status == PresenceStatus.InMatch;
            // Full is tested first and gets the accent colour, a match is grey, and the rest are
            // green. Only a row in a match is dimmed as well.
            var light = entry.Status == PresenceStatus.Full ? UiTheme.Accent : inMatch ? Grey : Green;
            _onlineRows[i].Say(entry.Card.Rank, FindCoopRules.Shown(entry.Callsign, entry.PlayerId), OnlinePresenceRules.RowLine(entry, MapCatalog.Get(entry.Card.MapId)?.displayName ?? ""), light, dim: inMatch);
            // Only the player being asked gets the countdown. With 7 seconds left it reads CANCEL
            // 7 S, and JOINING 7 S once he has accepted, when there is nothing left to cancel and
            // the button has no action.
            if (online.Asking?.PlayerId == entry.PlayerId)
            {
                var left = OnlinePresenceRules.WholeSeconds(online.AskSecondsLeft);
                if (online.AskAccepted) _onlineRows[i].First($"JOINING {left} S", null);
                else _onlineRows[i].First($"CANCEL {left} S", online.CancelAsk);
            }
            else
            {
                var state = online.StateOf(entry);
                // While one ask is running, the other rows keep their label but lose their action,
                // so a second can't be started from here. The lambda captures entry, which is new
                // in each pass of the loop, so each button keeps its own player.
                _onlineRows[i].First(OnlinePresenceRules.AskLabel(state), state == AskState.Free && online.Asking is null ? () => Go(() => FindCoop.I?.AskTap(entry)) : null);
            }

            var isFriend = SocialFriends.I.FriendOf(entry.PlayerId) is not null;
            // Rows are reused, so the button has to be emptied here; otherwise it would keep the
            // label and action of an earlier refresh.
            if (!SocialFriends.I.Available) _onlineRows[i].Second("", null);
            else _onlineRows[i].Second(isFriend ? "FRIENDS" : "+ FRIEND", isFriend ? null : () => SocialFriends.I.SendRequestToPlayer(entry.PlayerId, Tell));
        }

        var empty = cards.Count == 0;
        // The first case that holds wins: a known list comes before each reason for having none,
        // and LOOKING is what remains when no reason is known. The text is set even if players are
        // listed, but is then hidden.
        _onlineEmpty.Text = online.ListKnown ? "NO ONE ONLINE RIGHT NOW" : online.HasNoService ? JoinRecovery.NoServiceLine : ServiceQuestion.IsOpen ? ServiceQuestion.Title : online.IsTooOld ? JoinRecovery.TooOldLine : online.ListFailed ? "NO CONNECTION" : "LOOKING FOR PLAYERS...";
        _onlineEmpty.Object.SetActive(empty);
        _onlineHint.Text = online.HasNoService ? CoopOnline.NoServiceHelp : "QUICK MATCH KEEPS A ROOM OPEN FOR THE NEXT PLAYER";
        // Shown only over an empty list, either to help when there is no service, or to suggest a
        // quick match to someone who is allowed to host.
        _onlineHint.Object.SetActive(empty && (online.HasNoService || (online.ListKnown && CoopUnlock.CanHost)));
        _invite.Object.SetActive(empty && online.ListKnown);
        _onlineNote.Object.SetActive(!empty);
    }

    private void RefreshFriends(SocialFriends social)
    {
        // Requests come first, and the loop relies on it: with 2 requests and 3 friends, rows 0
        // and 1 are requests and rows 2 to 4 are friends. Without the service the array is empty,
        // so no rows remain.
        SocialPerson[] all = social.Available ? [.. social.IncomingRequests, .. social.Friends] : [];
        PersonRow.Fit(_friendRows, all.Length, _friendList.Content);
        for (var i = 0; i < all.Length; i++)
        {
            var (person, row) = (all[i], _friendRows[i]);
            if (i < social.IncomingRequests.Count)
            {
                row.Say(person.Rank, person.Shown, "FRIEND REQUEST", UiTheme.Accent);
                row.First("ACCEPT", () => social.Accept(person.PlayerId, Tell));
                row.Second("DECLINE", () => social.Decline(person.PlayerId, Tell));
                continue;
            }

            // -1 stands for a time that isn't known. A last visit 90 minutes ago gives 1.5, and
            // one that seems to lie ahead, because two clocks differ, gives 0 and so can't be
            // mistaken for unknown.
            var hours = person.LastSeenUtc == default ? -1 : Math.Max(0, (SocialFriends.Now - person.LastSeenUtc).TotalHours);
            row.Say(person.Rank, person.Shown, FindCoopRules.FriendLine(person.Online, person.InMatch, person.Status, hours), person.Online ? Green : Grey, dim: !person.Online);
            // A null action leaves the label in place for a friend who can't be invited now.
            row.First("INVITE", person.CanInvite ? () => Go(() => FindCoop.I?.InviteFriend(person)) : null);
            row.Second("...", () => FriendMenuPopup.Show(person, Tell));
        }

        // Asked in order, as on the online tab, but the friends service has its own reason, which
        // tells connecting from not available.
        _friendsEmpty.Text = social.Available ? "NO FRIENDS YET · SHARE YOUR FRIEND CODE" : ServiceQuestion.IsOpen ? ServiceQuestion.Title : OnlinePresence.I.HasNoService ? JoinRecovery.NoServiceLine : OnlinePresence.I.IsTooOld ? JoinRecovery.TooOldLine : social.Reason == "CONNECTING" ? "CONNECTING" : "FRIENDS ARE NOT AVAILABLE RIGHT NOW";
        _friendsEmpty.Object.SetActive(all.Length == 0);
        // A request can't be sent without the service, so the code field and its button go too.
        _addLine.Object.SetActive(social.Available);
    }

    private void AddFriend()
    {
        UiEvents.TurnPage(); // A second request is answered ALREADY SENT.
        var code = _friendCode.Text;
        // An empty field isn't sent; it is selected instead, so that the player can type. The code
        // is kept in a local because the reply comes later, when the field may hold something
        // else.
        if (code.Trim().Length == 0) UiEvents.Select(_friendCode.Input.Object);
        else SocialFriends.I.SendRequestByCode(code, (sent, line) =>
        {
            Tell(sent, line);
            // He may be typing the next one by now.
            if (sent && !Destroyed && _friendCode.Text == code) _friendCode.Text = "";
        });
    }

    private void JoinByCode()
    {
        // A typed code carries no service, hence the null. Only a pasted invitation can name one.
        if (_roomCode.Text.Trim() is { Length: > 0 } code) Go(() => FindCoop.I?.JoinRoom(new RoomInvite(code, null)));
        else UiEvents.Select(_roomCode.Input.Object);
    }

    /// <summary>A friend's invitation also says at which service his room is. Where he hosts without one, his screen has an address in place of a code.</summary>
    private bool PasteCode(string text)
    {
        // A local network invitation is recognised first and taken whole as the code; other text
        // has to parse as an invitation.
        var pasted = LanLink.IsInvite(text) ? new RoomInvite(text.Trim(), null) : RoomInvite.Parse(text);
        // False tells the caller that the text wasn't used, which is also the case on the other
        // tabs.
        if (_tab != Tab.Code || pasted is not { } invite) return false;
        // Typing is ended before the text is replaced, so that the edit in progress is over when
        // the pasted code goes in.
        _roomCode.Input.End(keep: true);
        _roomCode.Text = invite.Code;
        // An invitation that names its service is enough to join at once. Without one the code
        // only fills the field and waits for JOIN; both count as used.
        if (invite.Service is not null) Go(() => FindCoop.I?.JoinRoom(invite));
        return true;
    }

    /// <summary>The search may have led him to a lobby meanwhile. What didn't work he hears there.</summary>
    private void Tell(bool done, string line)
    {
        // The reply may arrive after this screen is destroyed. A success is then dropped, and a
        // failure goes to FindCoop if that still exists.
        if (!Destroyed) Say(line);
        else if (!done && FindCoop.I is not null) FindCoop.Say(line);
    }
}

/*
 * Collects an address, starts a LAN session with it and shows what is known of the host. Keyboard
 * and pad both end in TypeAddress, which changes _joinAddress and calls RefreshJoin; that one
 * derives the texts, the button and the panel from the address and the session. JoinHost hands the
 * address to NetSession. The address can't be changed while the menu is busy or a client session
 * exists.
 */
namespace Quellor;

/// <summary>Typing a host's address, with keys or on the pad of digits, and waiting there for the match.</summary>
public sealed partial class MainMenu
{
    /// <summary>
    /// Serves twice: its order lays out the pad, and TypeAddress accepts no other characters
    /// besides backspace.
    /// </summary>
    private const string Digits = "123456789.0";
    /// <summary>
    /// Room for four groups of three digits and the three dots between them: 4 × 3 + 3 = 15.
    /// </summary>
    private const int LongestAddress = 15;

    /// <summary>Of the panel, before and after a host is known.</summary>
    private const float ConnectionHeight = 226f, ConnectedHeight = 640f;

    private UiButton _joinGo = null!;
    private LocText _typed = null!;
    private UiRect _connection = null!;
    private LocText _joinStatus = null!;
    private LocText _joinHelp = null!;
    private UiRect _hostBlock = null!;
    private UiRawImage _hostShot = null!;
    private LocText _hostName = null!;
    private LocText _hostMapName = null!;
    private LocText _hostTier = null!;
    private string _joinAddress = "";
    /// <summary>
    /// The map the host block was last filled for; null makes RefreshJoin fill it again.
    /// </summary>
    private string? _hostMapShown;

    /// <summary>
    /// Already true while the client is still connecting; RefreshJoin checks the connection itself.
    /// </summary>
    private static bool Joined => NetSession.I.Live() is { Kind: SessionKind.LanClient or SessionKind.OnlineClient };

    private void BuildJoin()
    {
        var page = NewPage(Page.Join);
        PageTitle(page, "JOIN CO-OP");
        var top = new Vector2(0f, 1f);
        var field = UiKit.Image("Field", page, top, top, new Vector2(Left, -200f), new Vector2(ColumnWidth, 80f), Color.White);
        ButtonSkin.Paint(field, ButtonLook.Recessed, false, 0.9f);
        _typed = UiKit.Text("Text", field.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, 40, TextAlign.Center, UiKit.Ink, bold: true);
        _typed.Rect.Stretch(16f, 0f, 16f, 0f);

        const float gap = 10f, height = 68f, width = (ColumnWidth - 2f * gap) / 3f;
        // Runs one past the digits, so the twelfth key is backspace.
        for (var i = 0; i <= Digits.Length; i++)
        {
            // Declared inside the loop, so each key's handler holds its own letter; capturing i
            // would give them all its last value.
            var letter = i < Digits.Length ? Digits[i] : '\b';
            // Three to a row: key 4 gets column 1, row 1, at -294 - 78 = -372. The last row ends
            // at -596, above the JOIN button at -622.
            var at = new Vector2(Left + i % 3 * (width + gap), -294f - i / 3 * (height + gap));
            var key = MenuKit.Button(page, $"Key{i}", letter == '\b' ? "←" : letter.ToString(), top, top, at, width, primary: false, () => TypeAddress(letter), height);
            key.Object.Get<UiRect>()!.SizeDelta = new Vector2(width, height);
            if (i == 0) _first[Page.Join] = key;
        }

        _joinGo = MenuKit.Button(page, "JoinGo", "JOIN", top, top, new Vector2(Left, -622f), ColumnWidth, primary: true, JoinHost, height: 96f);

        var card = _connection = MenuKit.Panel("Connection", page, Vector2.One, Vector2.One, new Vector2(-72f, -72f), new Vector2(LobbyWidth, ConnectionHeight), "CONNECTION");
        _joinHelp = UiKit.Text("Help", card, top, top, new Vector2(28f, -146f), new Vector2(LobbyWidth - 56f, 60f), 23, TextAlign.TopLeft, UiTheme.InkDim);
        (_joinHelp.Wrap, _joinHelp.Text) = (true, "Your partner opens HOST CO-OP and reads it out to you. Both of you have to be on the same network.");
        _joinStatus = UiKit.Text("Status", card, top, top, new Vector2(28f, -92f), new Vector2(LobbyWidth - 56f, 60f), 34, TextAlign.TopLeft, UiKit.Ink, bold: true);
        // Lies over the help text's place. They don't show together, because the help needs Joined
        // to be false and this block needs it true. It ends at 162 + 450 = 612, which leaves 28 in
        // the tall panel.
        _hostBlock = UiKit.Rect("HostBlock", card, top, top, new Vector2(28f, -162f), new Vector2(LobbyWidth - 56f, 450f));
        var shot = UiKit.Image("ShotBg", _hostBlock, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.05f, 0.055f, 0.06f)).Rect.Stretch();
        _hostShot = MenuArt.Cover("Shot", shot);
        UiKit.ScrimBand(shot, bottom: true, height: 0.5f, alpha: 0.9f);
        _hostMapName = UiKit.Text("MapName", shot, Vector2.Zero, Vector2.Zero, new Vector2(24f, 46f), new Vector2(500f, 50f), 40, TextAlign.BottomLeft, UiKit.Ink, bold: true);
        _hostTier = UiKit.Text("MapTier", shot, Vector2.Zero, Vector2.Zero, new Vector2(25f, 18f), new Vector2(500f, 26f), 20, TextAlign.BottomLeft, UiTheme.InkDim, bold: true);
        UiKit.Text("K_HOST", shot, new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-24f, 58f), new Vector2(300f, 22f), 17, TextAlign.BottomRight, UiKit.Dim, bold: true).Text = "HOST";
        _hostName = UiKit.Text("HostName", shot, new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-24f, 18f), new Vector2(400f, 40f), 32, TextAlign.BottomRight, UiTheme.Accent, bold: true);
        _hostName.Raw = true;
    }

    private void OpenJoin()
    {
        // Taken off first, so that opening the page again doesn't make each key count twice.
        InputDevices.Typed -= TypeByKey;
        InputDevices.Typed += TypeByKey;
        _hostMapShown = null;
        RefreshJoin();
    }

    /// <summary>Whoever types on a keyboard ends with enter.</summary>
    private void TypeByKey(char letter)
    {
        TypeAddress(letter);
        // Selecting JOIN lets enter press it. TypeAddress has refreshed the button by now, so with
        // the address deleted it is no longer interactable.
        if (_joinGo.Usable) UiEvents.Select(_joinGo.Object);
    }

    private void TypeAddress(char letter)
    {
        if (Busy || Joined) return;
        // Backspace on an empty address changes nothing, but still sounds and refreshes.
        if (letter == '\b') _joinAddress = _joinAddress.Length > 0 ? _joinAddress[..^1] : "";
        else if (Digits.Contains(letter) && _joinAddress.Length < LongestAddress) _joinAddress += letter;
        else return;
        MenuSound.Hover();
        RefreshJoin();
    }

    private void RefreshJoin()
    {
        var session = NetSession.I.Live();
        (_typed.Raw, _typed.Text, _typed.Color) = _joinAddress.Length > 0 ? (true, _joinAddress, UiKit.Ink) : (false, "HOST'S ADDRESS", MenuKit.Muted);
        _joinGo.Interactable = !Joined && _joinAddress.Length > 0;
        var connected = Joined && NetworkManager.Current is { IsConnectedClient: true };
        var knowsHost = connected && session is { HostMapId.Length: > 0 };
        // A live connection goes before the session's own status, and the request to type comes
        // last.
        _joinStatus.Text = connected ? "WAITING FOR HOST" : session is { Status.Length: > 0 } ? session.Status : "ENTER THE HOST'S ADDRESS";
        _hostBlock.Object.SetActive(knowsHost);
        _joinHelp.Enabled = !Joined;
        _connection.SizeDelta = new Vector2(LobbyWidth, knowsHost ? ConnectedHeight : ConnectionHeight);
        // knowsHost implies a session, so the access holds. The same map again leaves early,
        // without loading its picture anew.
        if (!knowsHost || _hostMapShown == session!.HostMapId) return;
        _hostMapShown = session.HostMapId;
        // An id that the catalog doesn't know is shown as it is, without a tier.
        var map = MapCatalog.Get(_hostMapShown);
        MenuArt.Show(_hostShot, MenuArt.Card(_hostMapShown), new Color(0.07f, 0.075f, 0.08f));
        _hostMapName.Text = (map?.displayName ?? _hostMapShown).ToUpperInvariant();
        _hostTier.Text = map is null ? "" : MapSlots.TierTag(map.tier);
        _hostName.Text = session.HostCallsign.Length > 0 ? session.HostCallsign : "HOST";
    }

    private void JoinHost()
    {
        // Asks again what the button's state already reflects, since Busy isn't part of that
        // state.
        if (Busy || Joined || _joinAddress.Length == 0) return;
        MenuSound.Confirm();
        NetSession.Ensure().JoinLan(_joinAddress, NetSession.DefaultPort);
        RefreshJoin();
    }
}

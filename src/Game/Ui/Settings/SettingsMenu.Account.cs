namespace Quellor;

/// <summary>Who the player is, here and for others, and what becomes of all that is kept of him.</summary>
public sealed partial class SettingsMenu
{
    private static readonly Dictionary<AccountSection, string> AccountHeadings = new()
    {
        [AccountSection.Profile] = "PROFILE", [AccountSection.Online] = "ONLINE", [AccountSection.CloudSave] = "CLOUD SAVE",
        [AccountSection.DoubleXp] = "EXPERIENCE", [AccountSection.Privacy] = "PRIVACY", [AccountSection.About] = "ABOUT",
    };

    /// <summary>Rows that others have added and that stand there, to see when others are due.</summary>
    private readonly List<AccountRow> _offered = [];

    private (CloudUi, bool) _cloudSeen;
    private double _lookAt, _copiedUntil;
    private AccountRow? _copied;

    private void AccountRows()
    {
        LanguageRow();
        _offered.Clear();
        foreach (var (section, heading) in AccountHeadings)
        {
            var rows = AccountRow.All.Where(row => row.Section == section && row.IsShown).ToArray();
            if (rows.Length > 0 || section is AccountSection.Profile or AccountSection.Online) Section(heading);
            if (section == AccountSection.Profile) Words("Callsign", "The name under which others see you.", PadKeypad.CallsignChars, GameSettings.CallsignMax, () => GameSettings.ChosenCallsign, GameSettings.SetCallsign, GameSettings.DefaultCallsign);
            if (section == AccountSection.Online) OnlineRows();
            foreach (var row in rows) Offer(row);
        }
    }

    private void LanguageRow()
    {
        string[] codes = [Loc.Auto, .. Loc.Codes.Where(Loc.HasTable)];
        Choice("Language", "AUTO follows this machine.", [.. codes.Select(code => code == Loc.Auto ? "AUTO" : Loc.Names[Array.IndexOf(Loc.Codes, code)])],
            () => Math.Max(0, Array.IndexOf(codes, Loc.Choice)), index =>
            {
                Loc.Choice = codes[index];
                LocText.TranslateAll();
                // Rows are as wide as their words.
                _rebuild = true;
            });
    }

    private void OnlineRows()
    {
        Words("Online service", "For friends elsewhere and your cloud save. Empty: one on your network, for rooms and friends.", ServiceAddress.Letters + RoomInvite.Between, ServiceAddress.Longest,
            () => ServicePlace.Chosen?.ToString().ToUpperInvariant() ?? "", static text =>
            {
                // What is no address leaves him the service that he has. In a friend's invitation it stands behind the code.
                var typed = ServiceAddress.Parse(text[(text.LastIndexOf(RoomInvite.Between) + 1)..]);
                if (typed is not null || text.Length == 0) ServicePlace.Chosen = typed;
            }, example: "HOST.EXAMPLE.ORG");
        Toggle("Show me online", "When on, others see you under FIND CO-OP. Friends always do.", FindCoopPrefs.ShowOnline);
        Toggle("Allow friend requests", "Others can send you friend requests.", FindCoopPrefs.FriendRequests);
    }

    private void Offer(AccountRow row)
    {
        _offered.Add(row);
        if (row.Option is { } option)
        {
            Toggle(row.Label, row.Note, option.Read, option.Write);
            return;
        }

        if (row.Typed is { } typed)
        {
            Words(row.Label, row.Note, typed.Letters, typed.Longest, typed.Read, typed.Write);
            return;
        }

        var value = Press(row.Label, row.Note, () => _copied == row && Clock.RealTime < _copiedUntil ? "COPIED" : row.Value(), () =>
        {
            UiEvents.TurnPage(); // It may open a page of the web.
            if (row.Copies is { } text)
            {
                Device.Clipboard = text();
                (_copied, _copiedUntil) = (row, Clock.RealTime + 3);
                MenuSound.Confirm();
            }

            row.Press?.Invoke();
            Refresh();
        });
        if (row.Tint is { } tint) _refreshers.Add(() => value.Color = tint());
    }

    /// <summary>Rows come and go while one looks at them: somebody signed in, a service was lost.</summary>
    private void WatchAccount()
    {
        if (_lastTab != Tab.Account) return;
        if (_cloudSeen != (CloudSync.Ui, CloudSync.Busy) || Clock.RealTime >= _lookAt)
        {
            // Rows also tell of time that goes by, and of what comes by itself.
            (_cloudSeen, _lookAt) = ((CloudSync.Ui, CloudSync.Busy), Clock.RealTime + 1);
            Refresh();
        }

        var due = 0;
        for (var i = 0; i < AccountRow.All.Count; i++)
        {
            if (!AccountRow.All[i].IsShown) continue;
            if (due >= _offered.Count || !ReferenceEquals(_offered[due], AccountRow.All[i])) _rebuild = true;
            due++;
        }

        _rebuild |= due != _offered.Count;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void RegisterAbout()
    {
        AccountRow.Add(new(AccountSection.About, 20, "Credits", "Who made this.") { Value = static () => Loc.Sense("PLAY", "FILM"), Press = static () => CreditsRoll.Play() });
        AccountRow.Add(new(AccountSection.About, 30, "Licences", "Terms for everything in the game made by others.") { Value = static () => "READ", Press = static () => OpenFrom<LicencesPage>() });
    }
}

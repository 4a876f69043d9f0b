/*
 * Shows the player's own invite code, the ladder of rewards and the friends who joined, and takes
 * codes typed or pasted. Build makes the widgets, and Refresh fills them from InviteService on
 * opening and whenever its Changed event fires. A code comes through the field, the paste event or
 * the PASTE hint, and the Enter that takes a string sends it to CodeService or InviteService.
 * Their answers may come after the player has left, so callbacks check whether the page is still
 * showing or on top. What he saw here is reported back to InviteService when the page closes.
 */
namespace Quellor;

/// <summary>What friends bring whom one invites, the code to give them, how far they are, and a field for their codes and those of gifts.</summary>
public sealed class InvitePage : MenuScreen
{
    /// <summary>
    /// Rows are made once for this many friends. ShowFriends counts the rest in one line, so 8
    /// friends give six rows and "+2 MORE".
    /// </summary>
    private const int MostRows = 6;
    /// <summary>
    /// WaitSeconds keeps a line such as "CHECKING..." up longer than the usual 5 seconds, until the
    /// answer replaces it.
    /// </summary>
    private const float LadderHeight = 150f, LeftWidth = 640f, RowHeight = 64f, WaitSeconds = 30f;

    private static readonly Color Green = new(0.55f, 0.78f, 0.45f);

    /// <summary>
    /// Index 0 is slot 1: InviteRules counts slots from 1, so Build passes i + 1.
    /// </summary>
    private readonly (UiImage Plate, LocText Hours, LocText Tag)[] _rewards = new (UiImage, LocText, LocText)[InviteRules.MaxRewards];
    private readonly (UiRect Row, LocText Name, LocText Line, ProgressBar Bar)[] _friends = new (UiRect, LocText, LocText, ProgressBar)[MostRows];
    private UiRect _ladder = null!, _complete = null!;
    private LocText _progress = null!, _code = null!, _help = null!, _nobody = null!, _more = null!;
    private UiButton _copy = null!;
    private TextField _enter = null!;
    private StatusLine _status = null!;
    /// <summary>
    /// The first is read on opening and then stays as it is for the visit. The second is renewed by
    /// Animate while the page is on top, so that OnClosed knows whether a refusal was there to be
    /// read.
    /// </summary>
    private bool _showsComplete, _showsRefusal;

    protected override string Title => "INVITE FRIENDS";

    /// <summary>
    /// COPY can't be used until the player's own code is known, so the focus then starts in the
    /// field.
    /// </summary>
    protected override UiSelectable First => _copy.Interactable ? _copy : _enter.Input;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The detail is read through a delegate, so it follows the count. It is empty at 0 and
        // once all rewards are earned.
        HubEntry.Add(new(HubGroup.Profile, 50, "INVITE FRIENDS", static () => Open<InvitePage>())
        {
            Name = "Invite", Icon = HudIcons.ItemTeamSupport, Detail = static () => InviteService.Done is > 0 and < InviteRules.MaxRewards and var done ? $"{done}/{InviteRules.MaxRewards}" : "",
        });
        // Appears only when there is a code of his own to share, and copies the same text as the
        // COPY button.
        AccountRow.Add(new(AccountSection.Profile, 10, "Share game", "Copies your invitation, for friends to paste under INVITE FRIENDS.")
        {
            Value = static () => "COPY", Copies = static () => InviteService.ShareText, Shown = static () => InviteService.MyCode.Length > 0, InMatch = true,
        });
    }

    protected override void Build()
    {
        _progress = UiKit.Text("Progress", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -88f), new Vector2(900f, 40f), 24, TextAlign.Right, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_progress);
        // The ladder and the card for the finished state are both made here. Refresh shows one and
        // hides the other.
        _ladder = Body.Grid(InviteRules.MaxRewards);
        for (var i = 0; i < _rewards.Length; i++) _rewards[i] = BuildReward(i + 1);
        _complete = Body.Card(height: LadderHeight);
        _complete.Object.Get<UiImage>()!.Color = UiTheme.InfoFill;
        _complete.Text(UiTheme.TypeRole.Page, "COMPLETE", UiTheme.Accent, TextAlign.Center);
        _complete.Text(UiTheme.TypeRole.Body, "RECRUIT UNLOCKED", align: TextAlign.Center);

        Body.Gap(4f);
        var halves = Body.Line(gap: 56f);
        BuildCode(halves.Column(width: LeftWidth));
        BuildFriends(halves.Column(6f));
        // Needs the button and the field that BuildCode makes, so it comes after the columns.
        MenuKit.Chain(_copy, _enter.Input);
        Hints.Set(new KeyHintBar.Hint("PASTE", "CTRL V", "X", PasteByHand, button: "west"), KeyHintBar.Select, KeyHintBar.Back(Back));
        InviteService.Changed.Listen(this, Refresh);
    }

    protected override void OnOpened()
    {
        // Must be read before Refresh, which chooses between ladder and card by it.
        _showsComplete = InviteService.CompleteDue;
        InputDevices.Pasted = Paste;
        Refresh();
        InviteService.PageOpened();
        // A gift may be paid out at any time after this. It is told on the status line if the page
        // is on top, and otherwise in the menu, so that the news isn't lost.
        CodeService.PageOpened(hours =>
        {
            if (OnTop) Tell(GiftWords.Of(CodeResult.Ok, hours));
            else CodeService.TellInMenu(hours);
        });
    }

    protected override void OnClosed()
    {
        // Takes away this page's handler only. One that another screen has put there stays.
        InputDevices.Pasted -= Paste;
        // The finished card counts as seen only if this visit showed it. If the last reward comes
        // while the page is open, the ladder stays and the card is left for the next opening.
        if (_showsComplete) InviteService.MarkCompleteSeen();
        if (_showsRefusal) InviteService.RefusalTold();
    }

    protected override void Animate()
    {
        // Quick match may have led to a lobby over it, and from there he comes back here.
        if (OnTop && InputDevices.Pasted is null) InputDevices.Pasted = Paste;
        // A match that begins in that lobby takes the page away before he has read it.
        if (OnTop) _showsRefusal = InviteService.Refused != InviteRefusal.None;
        InviteService.PageTick();
    }

    private (UiImage, LocText, LocText) BuildReward(int slot)
    {
        var card = _ladder.Card(height: LadderHeight, gap: 0f);
        card.Object.Name = $"Card{slot}";
        card.Text(UiTheme.TypeRole.Caption, $"{slot}", UiTheme.InkFaint);
        var recruit = InviteRules.UnlocksRecruit(slot);
        // At the last level the hours are worth nothing, so only the recruit is named and the
        // other cards show "-". Below it, the card of the recruit names both.
        var (what, unitName) = Profile.AtMaxLevel ? (recruit ? "RECRUIT" : "-", "") : ($"{InviteRules.Hours(slot)} H", recruit ? "5X XP + RECRUIT" : "5X XP");
        var hours = card.Text(UiTheme.TypeRole.Title, what, align: TextAlign.Center);
        var unit = card.Text(UiTheme.TypeRole.Caption, unitName, align: TextAlign.Center);
        unit.Wrap = false;
        // The tag starts blank. Refresh gives it its text and colour and decides whether it shows.
        return (card.Object.Get<UiImage>()!, hours, card.Tag(" "));
    }

    private void BuildCode(UiRect column)
    {
        column.Heading("YOUR CODE");
        var plate = column.Card(height: 100f);
        plate.Object.Get<UiStack>()!.Padding = new Vector4(22f, 18f, 22f, 18f);
        _code = plate.Text(UiTheme.TypeRole.Page, align: TextAlign.Center);
        (_code.Raw, _code.Wrap, _code.Tracking) = (true, false, 0.2f);
        _copy = column.Button("COPY", Copy, primary: true);
        _help = column.Text(UiTheme.TypeRole.Caption);
        column.Gap(14f);
        column.Heading("FRIEND'S CODE OR GIFT CODE");
        // The callback given here does nothing: a code is acted on only when it is entered,
        // through Entered below.
        _enter = TextField.Create(column, "ENTER CODE", CodeRules.KeypadChars, CodeRules.CodeLength, static _ => { }, UiTheme.ButtonH(primary: false));
        _enter.TakesTyping = true;
        _enter.Entered += Enter;
        _status = StatusLine.Create(column, UiTheme.TypeRole.Body);
    }

    private void BuildFriends(UiRect column)
    {
        column.Heading("FRIENDS");
        _nobody = column.Text(UiTheme.TypeRole.Body, "NO FRIENDS YET", UiTheme.InkFaint);
        // Every row is made in advance, and ShowFriends only switches them on and off.
        for (var i = 0; i < _friends.Length; i++)
        {
            var row = column.Column(4f);
            var line = row.Line(RowHeight - 14f);
            var name = line.Text(UiTheme.TypeRole.Label);
            (name.Raw, name.Wrap) = (true, false);
            var how = line.Text(UiTheme.TypeRole.Label, align: TextAlign.Right);
            (how.Wrap, how.Rect.Grow) = (false, 1f);
            _friends[i] = (row, name, how, ProgressBar.Create(row, 4f));
        }

        _more = column.Text(UiTheme.TypeRole.Caption, ink: UiTheme.InkFaint);
    }

    private void Refresh()
    {
        // It may be going with its scene.
        if (!Showing) return;
        var (net, done, code) = (InviteService.Net, InviteService.Done, InviteService.MyCode);
        var known = code.Length > 0;
        // A known code wins over the state of the network, so progress stays readable while
        // offline. The state is named only when there is no code yet.
        _progress.Text = known ? GiftWords.Progress(done) : net switch { InviteNet.Off => GiftWords.NoService, InviteNet.Offline => GiftWords.Offline, _ => "CONNECTING" };
        _progress.Color = known || net is InviteNet.Busy or InviteNet.Waiting ? UiTheme.Accent : UiTheme.InkFaint;
        _ladder.Object.SetActive(!_showsComplete);
        _complete.Object.SetActive(_showsComplete);
        // With done = 2, cards 0 and 1 are marked DONE, card 2 is marked NEXT, and later ones have
        // no tag.
        for (var i = 0; i < _rewards.Length; i++)
        {
            var (plate, hours, tag) = _rewards[i];
            plate.Color = i < done ? UiTheme.InfoFill : UiTheme.PanelFill.WithAlpha(0.92f);
            hours.Color = i <= done ? UiTheme.Accent : UiKit.Ink;
            tag.Text = i < done ? "DONE" : Loc.Sense("NEXT", "REWARD");
            // The tag's parent is its coloured plate, so that is what gets hidden. Hiding the text
            // alone would leave an empty patch.
            tag.Rect.Parent!.Object.SetActive(i <= done);
            tag.Rect.Parent!.Object.Get<UiImage>()!.Color = i < done ? Green : UiTheme.Accent;
        }

        (_code.Text, _code.Color) = known ? (code, UiKit.Ink) : ("------", UiTheme.InkFaint);
        _copy.Interactable = known;
        // The ranks are literals in this text, whereas GiftWords reads the goal from InviteRules.
        _help.Text = net == InviteNet.Off
            ? "Invitations and gifts need an online service. Enter its address in the settings, or paste a friend's invitation here."
            : $"Send it to friends who are new to the game. They paste it here before they pass rank 10.{(done < InviteRules.MaxRewards ? " You get your reward when they reach rank 15." : "")}";
        // A link still being joined comes before an earlier refusal. With no service set, nothing
        // is being joined, so the refusal or an empty line shows.
        _status.Usual = InviteService.LinkWaiting && net != InviteNet.Off ? "JOINING..." : InviteService.Refused is not InviteRefusal.None and var why ? GiftWords.Of(why) : "";
        ShowFriends(InviteService.Friends);
    }

    private void ShowFriends(IReadOnlyList<InviteFriend> friends)
    {
        for (var i = 0; i < _friends.Length; i++)
        {
            var (row, name, line, bar) = _friends[i];
            row.Object.SetActive(i < friends.Count);
            // Spare rows are hidden and skipped, as there is no friend at that index.
            if (i >= friends.Count) continue;
            var friend = friends[i];
            (name.Text, line.Text) = (friend.name, GiftWords.Of(friend));
            // Green means the friend has been counted. The accent means he has reached the goal
            // but isn't counted yet.
            line.Color = friend.counted ? Green : friend.at15 > 0 ? UiTheme.Accent : UiKit.Ink;
            // The cast keeps the fraction: dividing whole numbers would give 0 for every rank
            // below the goal.
            bar.Part = friend.at15 > 0 ? 1f : (float)friend.rank / InviteRules.GoalRank;
        }

        _nobody.Object.SetActive(friends.Count == 0);
        _more.Text = friends.Count > MostRows ? $"+{friends.Count - MostRows} MORE" : "";
    }

    private void Copy()
    {
        Device.Clipboard = InviteService.ShareText;
        MenuSound.Confirm();
        Tell("COPIED");
    }

    private void Enter() => Enter(_enter.Text);

    /// <summary>
    /// Gift codes are tried first. Next comes a friend's code that this player's rank no longer
    /// allows, and all else goes to InviteService, which also answers for codes it can't read.
    /// </summary>
    private void Enter(string typed)
    {
        if (typed.Length == 0) return;
        // Below what this one brings, it would look as if that had been refused.
        InviteService.RefusalTold();
        if (CodeRules.LooksLikePromo(typed))
        {
            Tell("CHECKING...", WaitSeconds);
            CodeService.Redeem(typed, (result, hours) =>
            {
                Hear(GiftWords.Of(result, hours), result == CodeResult.Ok, typed);
                // He has left the page or was led away, or reads there that this code was wrong while an earlier one was paid.
                if (!OnTop || result != CodeResult.Ok) CodeService.TellInMenu(hours);
            });
        }
        else if (InviteRules.NormaliseCode(typed).Length > 0 && !InviteService.Linked && !InviteRules.CanEnterCode(linked: false, Profile.Rank))
        {
            // Answered without asking the service, since his rank alone settles it. A player who
            // is already linked goes on to the service instead.
            Hear(GiftWords.Of(InviteRefusal.NotNew), good: false);
        }
        else
        {
            Tell("JOINING...", WaitSeconds);
            InviteService.EnterCode(typed, refusal =>
            {
                // Tells the outcome only if the page still shows. The lines below then mark it as
                // told, but only when the page is on top.
                Hear(GiftWords.Of(refusal), refusal == InviteRefusal.None, typed);
                // Otherwise the menu tells him, or this page when he is back.
                if (!OnTop) return;
                if (refusal == InviteRefusal.None) InviteService.WelcomeTold();
                else InviteService.RefusalTold();
            });
        }
    }

    /// <param name="code">The one that was asked about. He may be typing the next by now.</param>
    private void Hear(string came, bool good, string code = "")
    {
        // The answer can come after the page is destroyed, so that is tested before anything else
        // is touched.
        if (Destroyed || !Showing) return;
        if (good) MenuSound.Confirm();
        else MenuSound.Refuse();
        // Only an accepted code is cleared, and only if the field still holds it. A refused one
        // stays there to be corrected.
        if (good && _enter.Text == code) _enter.Text = "";
        Tell(came);
    }

    private void Tell(string line, float seconds = 5f)
    {
        if (Showing) _status.Say(line, seconds);
    }

    private void PasteByHand()
    {
        UiEvents.TurnPage(); // A second time the code is answered CODE ALREADY USED.
        // The refusal sound here means that the clipboard held no code. If it held one, Enter or
        // the dialog answers.
        if (!Paste(Device.Clipboard)) MenuSound.Refuse();
    }

    /// <summary>Takes the code. A friend's comes with the address of his service: when it isn't ours, the player is asked once.</summary>
    private bool Paste(string text)
    {
        // False tells the caller that the text held no code and nothing was changed.
        if (RoomInvite.Parse(text) is not { } invite) return false;
        var (code, service) = invite;
        _enter.Input.End(keep: true);
        // Must come before Enter below, which reads the code from the field.
        _enter.Text = code;
        // Enters at once if no service is named, if it may be ours, or if it is the confirmed
        // place. Without any place the comparison fails, as service isn't null by then, so
        // IsConfirmed is never read from null.
        if (service is null || invite.MayBeOurs || service == RealServices.Place?.Known && RealServices.Place.IsConfirmed) Enter();
        else
        {
            // The code stays in the field if he cancels, but isn't entered.
            ConfirmDialog.Ask("JOIN AT ANOTHER SERVICE?", $"Your friend plays at {service}. From then on, your game uses this service for rooms, friends and saves.", "JOIN", "CANCEL", () =>
            {
                _status.Say("JOINING...", WaitSeconds);
                // The code may be entered only once the new service answers, or the old one would
                // be asked about it. The captured code is used, not the field.
                InviteService.GoTo(service, answers =>
                {
                    // He may have left the page by now, or be typing another code.
                    if (answers) Enter(code);
                    else Hear("OFFLINE", good: false);
                });
            }, null, danger: false);
        }

        // True means that the text was understood, even while the question is still open.
        return true;
    }
}

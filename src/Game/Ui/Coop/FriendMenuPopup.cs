/*
 * Asks whether to unfriend or block one friend. Show stores the name and both SocialFriends calls
 * before Build uses them, and Choose closes the popup and runs the chosen one, which reports
 * through done. CANCEL, Back and a press beside the card do neither.
 */
namespace Quellor;

/// <summary>What else can be done about a friend: to be one no longer, or to hear nothing of him any more.</summary>
public sealed class FriendMenuPopup : MenuScreen
{
    private const float Width = 900f;

    private string _name = "PLAYER";
    private Action _unfriend = static () => { }, _block = static () => { };
    private UiButton _cancel = null!;

    protected override int Layer => 592;

    protected override bool HidesBelow => false;

    /// <summary>
    /// The focus starts on CANCEL, so a hasty press changes nothing.
    /// </summary>
    protected override UiSelectable First => _cancel;

    public static void Show(SocialPerson friend, Action<bool, string> done) => Open<FriendMenuPopup>(null, popup => (popup._name, popup._unfriend, popup._block) =
        (friend.Shown, () => SocialFriends.I.Remove(friend.PlayerId, done), () => SocialFriends.I.Block(friend.PlayerId, done)));

    protected override void Build()
    {
        var around = Dim.Object.Add<UiButton>();
        // Keys and pads walk only among the three buttons; the surround is there for pointers.
        around.Walk = UiWalk.PointersOnly;
        around.Clicked += Back;
        var card = Safe.Card(gap: 18f).Place(new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(Width, 0f));
        var name = card.Text(UiTheme.TypeRole.Title, _name);
        (name.Raw, name.Rich) = (true, false);
        card.Text(UiTheme.TypeRole.Body, "UNFRIEND OR BLOCK THIS PLAYER?");
        var buttons = card.Grid(3);
        buttons.Button("UNFRIEND", () => Choose(_unfriend));
        buttons.Button("BLOCK", () => Choose(_block)).Object.Get<RaisedButton>()!.SetLook(ButtonLook.Danger);
        _cancel = buttons.Button("CANCEL", Back);
        Hints.Set();
    }

    private void Choose(Action what)
    {
        MenuSound.Confirm();
        // Closed first, so whatever the action or its done opens doesn't meet this popup still up.
        Close();
        what();
    }
}

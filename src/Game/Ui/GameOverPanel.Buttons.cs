namespace Quellor;

/// <summary>What next: only the host decides for everybody.</summary>
public sealed partial class GameOverPanel
{
    private const float ButtonH = 92f, Gap = 16f;

    private UiButton _again = null!;
    private UiButton _map = null!;
    private UiButton _leave = null!;

    private void BuildButtons()
    {
        _again = Button("PlayAgain", primary: true, Choice.PlayAgain);
        _map = Button("ChangeMap", primary: false, Choice.ChangeMap);
        _leave = Button("MainMenu", primary: false, Choice.Leave);
        MenuKit.LabelOf(_map).Text = "CHANGE MAP";
        MenuKit.LabelOf(_leave).Text = "MAIN MENU";
    }

    private UiButton Button(string name, bool primary, Choice choice)
    {
        var button = MenuKit.Button(_panel, name, "", Vector2.Zero, Vector2.Zero, new Vector2(Pad), 200f, primary, () => Take(choice), ButtonH);
        button.Walk = UiWalk.Explicit;
        return button;
    }

    private void FillButtons()
    {
        MenuKit.LabelOf(_again).Text = _host ? "PLAY AGAIN" : "WAITING FOR HOST…";
        _again.Interactable = _host;
        var choosesMap = _host && MapSlots.AnyChoice;
        _map.Object.SetActive(choosesMap);
        UiButton[] shown = choosesMap ? [_again, _map, _leave] : [_again, _leave];
        var width = (W - 2f * Pad - Gap * (shown.Length - 1)) / shown.Length;
        for (var i = 0; i < shown.Length; i++)
        {
            var rect = shown[i].Object.Get<UiRect>()!;
            (rect.Position, rect.SizeDelta) = (new Vector2(Pad + i * (width + Gap), Pad), new Vector2(width, ButtonH));
            // Whichever keys one has under the hand lead from button to button.
            shown[i].Left = shown[i].Up = shown[(i + shown.Length - 1) % shown.Length];
            shown[i].Right = shown[i].Down = shown[(i + 1) % shown.Length];
        }
    }

    private void Take(Choice choice)
    {
        if (_exitAt >= 0 || Clock.RealTime - _t0 < Beat + InputGrace || (choice != Choice.Leave && !_host) || (choice == Choice.ChangeMap && !MapSlots.AnyChoice)) return;
        MenuSound.Confirm();
        (_pending, _exitAt) = (choice, Clock.RealTime);
    }
}

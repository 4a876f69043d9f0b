namespace Quellor;

/// <summary>What next: only the host decides for everybody.</summary>
public sealed partial class GameOverPanel
{
    private const float Gap = 16f;
    private const string Waits = "WAITING FOR PARTNER…", PickMap = "PICK ANOTHER MAP?";

    private UiButton _again = null!;
    private UiButton _map = null!;
    private UiButton _leave = null!;
    private Choice _wish;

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
        // Three of them stand side by side, and may have to say whom they wait for.
        MenuSkin.OneLine(MenuKit.LabelOf(button), 0.5f);
        return button;
    }

    /// <summary>The partner isn't through with the last film and his report. What the host chooses for both comes after it.</summary>
    public bool PartnerIsBusy { get; set; }

    /// <summary>Nobody will begin another match.</summary>
    public void HostIsGone(string why) => MenuKit.LabelOf(_again).Text = why;

    /// <summary>What the menu shall offer; null for the map of this match.</summary>
    public MapInfo? NextMap { get; private set; }

    /// <summary>The briefing over the report leads to a new map. A partner comes along as ever, and whoever has lost his host finds it in the menu.</summary>
    public void ChangeMap(MapInfo map)
    {
        NextMap = map;
        if (!_host) MainMenu.PendingMapSelect = map.id;
        Take(_host ? Choice.ChangeMap : Choice.Leave);
    }

    private static float ButtonH => Finger(92f);

    /// <summary>At the size at which a phone shows the report.</summary>
    private static float Finger(float height) => Wide ? Math.Max(height, MathF.Ceiling(MenuKit.TouchUnits(height, MenuKit.FingerMm) / LargestBesideFilm)) : height;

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
        if (_exitAt >= 0 || Clock.SteadyTime - _t0 < Beat + InputGrace || (choice != Choice.Leave && !_host) || (choice == Choice.ChangeMap && !MapSlots.AnyChoice)) return;
        MenuSound.Confirm();
        if (choice == Choice.ChangeMap && Net.HasRemotePeers) AskForMap("YOUR PARTNER COMES ALONG TO THE LOBBY");
        else Do(choice);
    }

    private void AskForMap(string partner) => ConfirmDialog.Ask(PickMap, partner, "CHANGE MAP", "CANCEL", () => Do(Choice.ChangeMap), null, danger: false);

    private void Do(Choice choice)
    {
        if (PartnerIsBusy && choice != Choice.Leave) Wish(choice);
        else (_pending, _exitAt) = (choice, Clock.SteadyTime);
    }

    private void Wish(Choice choice)
    {
        _wish = choice;
        MenuKit.LabelOf(_again).Text = choice == Choice.PlayAgain ? Waits : "PLAY AGAIN";
        MenuKit.LabelOf(_map).Text = choice == Choice.ChangeMap ? Waits : "CHANGE MAP";
    }

    /// <summary>Not while he is asked whether he would rather have another, nor while he spends points, which he can't in a match.</summary>
    private void FulfilWish()
    {
        if (_wish != Choice.None && !PartnerIsBusy && _exitAt < 0 && OnTop) (_pending, _exitAt) = (_wish, Clock.SteadyTime);
    }
}

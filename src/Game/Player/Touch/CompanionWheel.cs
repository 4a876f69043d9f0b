namespace Quellor;

/// <summary>The orders that fold out below the button for the squad. One tap gives one order and folds them up.</summary>
public sealed class CompanionWheel
{
    private const float Apart = TouchLayout.MinTarget + 10f;

    private static readonly (string Label, CompanionCommand Order)[] Orders =
    [
        ("HOLD", CompanionCommand.Hold), ("REGROUP", CompanionCommand.Regroup), ("DEFEND", CompanionCommand.DefendHere), ("FOLLOW", CompanionCommand.Follow),
    ];

    private readonly TouchButton[] _options;

    /// <param name="from">The middle of the button that they belong to.</param>
    public CompanionWheel(UiRect parent, Vector2 from) => _options = Array.ConvertAll(Orders, order =>
    {
        var button = new TouchButton(parent, order.Label, from - new Vector2(0f, Apart * (1 + Array.IndexOf(Orders, order))), TouchLayout.MinTarget, 0.4f);
        button.SetVisible(false);
        return button;
    });

    public ReadOnlySpan<TouchButton> Options => _options;

    public bool Expanded { get; private set; }

    public bool Has(TouchButton button) => Array.IndexOf(_options, button) >= 0;

    public void Toggle(bool open)
    {
        if (Expanded == open) return;
        Expanded = open;
        for (var i = 0; i < _options.Length; i++)
        {
            // Fingers hold a button, companions their place.
            if (open) _options[i].Skin.SetFace("", Loc.Sense(Orders[i].Label, "PLACE"));
            _options[i].SetVisible(open);
        }
    }

    public CompanionCommand PollCommand()
    {
        for (var i = 0; Expanded && i < _options.Length; i++)
        {
            if (!_options[i].PressedThisFrame) continue;
            Toggle(false);
            return Orders[i].Order;
        }

        return CompanionCommand.None;
    }
}

namespace Quellor;

// Below the crosshair: what the use button does right now, with its key.
public sealed partial class PlayerHud
{
    private const float PromptY = -120f;

    private UiText _promptText = null!;
    private UiText _promptLead = null!;
    private HudKeyPlate _promptKey = null!;
    private UiImage _promptBack = null!;
    private UiImage _promptBar = null!;
    private UiImage _promptBarBack = null!;
    private (string line, string? key) _prompt = ("", null);
    private (string Said, string Upper) _closed = ("", "");

    private void BuildPrompt()
    {
        _promptBack = UiKit.Image("PromptBack", Root, Middle, new(0.5f, 1f), new(0f, -113f), new(400f, 46f), Color.Black.WithAlpha(0.5f), HudArt.CentreBand);
        _promptText = UiKit.Text("Prompt", Root, Middle, new(0.5f, 1f), new(0f, PromptY), new(800f, 34f), 26, TextAlign.Top, UiKit.Ink);
        _promptLead = UiKit.Text("PromptLead", Root, Middle, new(0f, 1f), new(0f, PromptY), new(200f, 34f), 26, TextAlign.TopLeft, UiKit.Ink);
        _promptKey = new HudKeyPlate(Root, "PromptKey", Middle, new(0f, 0.5f), 36f, 22);
        _promptBarBack = UiKit.Image("PromptBg", Root, Middle, new(0.5f, 1f), new(0f, -158f), new(180f, 5f), Color.White.WithAlpha(0.15f), UiKit.White);
        _promptBar = UiKit.Image("PromptBar", _promptBarBack.Rect, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(0f, 5f), UiKit.Accent, UiKit.White);
        Show(_promptBack, false);
        Show(_promptLead, false);
        Show(_promptBarBack, false);
    }

    private void TickPrompt()
    {
        if (health!.IsDead || combat!.FocusedInteractable.Live() is not { } station)
        {
            SetPrompt("", null, "");
            Show(_promptBarBack, false);
            return;
        }

        var open = station.IsOpen;
        SetPrompt(open ? station.Prompt(combat) : ClosedUpper(station.ClosedPrompt), open ? GameSettings.KeyText("Interact", "key/e") : null, "Hold");
        _promptText.Color = open && wallet!.CanAfford(station.Cost(combat)) ? UiKit.Ink : UiKit.Dim;
        Show(_promptBarBack, combat.InteractProgress > 0f);
        _promptBar.Rect.SizeDelta = new Vector2(180f * combat.InteractProgress, 5f);
    }

    /// <summary>Asked for in every frame, and nearly always the same.</summary>
    private string ClosedUpper(string closed)
    {
        if (closed != _closed.Said) _closed = (closed, closed.ToUpperInvariant());
        return _closed.Upper;
    }

    /// <summary>One centred row: lead, key, line.</summary>
    private void SetPrompt(string line, string? keyText, string lead)
    {
        if (_prompt == (line, keyText)) return;
        _prompt = (line, keyText);
        _promptText.Text = line;
        var withKey = line.Length > 0 && HudKeyPlate.Strip(keyText) is not null;
        var plate = _promptKey.Set(withKey ? keyText : null, GameSettings.Prompts == GameSettings.PromptScheme.Gamepad);
        Show(_promptLead, withKey);
        Show(_promptBack, line.Length > 0);
        if (!withKey)
        {
            _promptText.Align = TextAlign.Top;
            _promptText.Rect.Place(Middle, new(0.5f, 1f), new(0f, PromptY), new(800f, 34f));
            _promptBack.Rect.SizeDelta = new Vector2(_promptText.PreferredWidth + 180f, 46f);
            return;
        }

        _promptLead.Text = lead;
        var first = _promptLead.PreferredWidth + 12f;
        var total = first + plate + 12f + _promptText.PreferredWidth;
        _promptLead.Rect.Position = new Vector2(-total * 0.5f, PromptY);
        _promptKey.Position = new Vector2(-total * 0.5f + first, PromptY - 15f);
        _promptText.Align = TextAlign.TopLeft;
        _promptText.Rect.Place(Middle, new(0f, 1f), new(-total * 0.5f + first + plate + 12f, PromptY), new(800f, 34f));
        _promptBack.Rect.SizeDelta = new Vector2(total + 180f, 50f);
    }
}

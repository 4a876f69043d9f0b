/*
 * Tells on a card in the report how the run ended: in green after an extraction, otherwise in red
 * with the killer's glyph, name and a tip. BuildCard creates the pieces without their words, and
 * FillCard then colours and fills them from _data, so it can only run after BuildCard.
 */
namespace Quellor;

/// <summary>What ended the run, and what helps against it.</summary>
public sealed partial class GameOverPanel
{
    private const float CardTop = 140f, CardH = 112f, IconRoom = 140f;

    private static readonly Color WonColor = new(0.35f, 0.9f, 0.4f);

    private UiImage _card = null!;
    private UiImage _cardStripe = null!;
    private UiImage _cardIcon = null!;
    private LocText _cardKicker = null!;
    private LocText _cardTitle = null!;
    private LocText _cardTip = null!;

    private void BuildCard()
    {
        var top = new Vector2(0f, 1f);
        var width = W - 2f * Pad;
        _card = UiKit.Image("Card", _panel, top, top, new Vector2(Pad, -CardTop), new Vector2(width, CardH), Color.Clear);
        _cardStripe = UiKit.Image("Stripe", _card.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(6f, CardH), UiKit.Danger);
        _cardIcon = UiKit.Image("KillerIcon", _card.Rect, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-26f, 0f), new Vector2(92f), new Color(1f, 0.36f, 0.3f, 0.5f));
        _cardKicker = Line("Kicker", -12f, 18, UiKit.Danger, bold: true);
        _cardTitle = Line("Killer", -34f, 30, UiKit.Ink, bold: true);
        _cardTip = Line("Tip", -74f, 22, UiKit.Ink.WithAlpha(0.86f), bold: false);

        // Boxes hang from the card's top edge, so y is negative; the tip ends at 74 + 30 = 104 of
        // 112. To the right they stop 152 before the edge, and the icon takes up 26 + 92 = 118 of
        // that.
        LocText Line(string name, float y, int size, Color color, bool bold)
        {
            var text = UiKit.Text(name, _card.Rect, top, top, new Vector2(28f, y), new Vector2(width - 40f - IconRoom, size + 8f), size, TextAlign.TopLeft, color, bold);
            MenuSkin.OneLine(text);
            return text;
        }
    }

    private void FillCard()
    {
        _card.Color = _data.extracted ? new Color(0.05f, 0.16f, 0.07f, 0.55f) : new Color(0.2f, 0.07f, 0.06f, 0.55f);
        _cardStripe.Color = _cardKicker.Color = _data.extracted ? WonColor : UiKit.Danger;
        _cardIcon.Sprite = _data.extracted ? null : HudArt.KillerGlyph(_data.killer);
        // Without a sprite the image would be a plain coloured box, as the card itself is.
        _cardIcon.Enabled = _cardIcon.Sprite is not null;
        if (_data.extracted)
        {
            _cardKicker.Text = _data.checkpointUnlocked == NightmareRules.FinalWave ? $"EXTRACTION COMPLETE  ·  {NightmareRules.UnlockLine}" : "EXTRACTION COMPLETE";
            (_cardTitle.Text, _cardTip.Text) = (ClimbRecords.CardTitle(_data), ClimbRecords.CardTip(_data));
            // Nobody is pictured, so a second line has room.
            if (_data.allCleared.Length > 0) (_cardTip.Rect.Position, _cardTip.Rect.SizeDelta) = (new Vector2(28f, -69f), new Vector2(_card.Rect.Width - 40f, 41f));
            return;
        }

        var name = DeathTips.EnemyName(_data.killer);
        var (title, tip) = DeathTips.For(_data.killer);
        (_cardTitle.Text, _cardTip.Text) = (title, tip);
        var how = _data.killer.downed ? "DOWNED BY" : "KILLED BY";
        // The name is left out where the title below already says it, whatever the case of its
        // letters: "Brute" over "BRUTE" leaves only KILLED BY. Without a valid killer, neither
        // name nor verb is used.
        _cardKicker.Text = !_data.killer.Valid ? "THE LINE BROKE" : name.Length == 0 || name.Equals(title, StringComparison.OrdinalIgnoreCase) ? how : $"{how}  ·  {name}";
    }
}

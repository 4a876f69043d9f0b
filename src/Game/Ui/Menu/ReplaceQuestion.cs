/*
 * Asks which companion leaves when a new one joins a full squad. Ask opens the screen and hands
 * over the newcomer, Build shows a tile for each filled slot, and a press goes to Replace, which
 * gives the newcomer that place and closes the screen. CANCEL goes back and assigns nothing.
 */
namespace Quellor;

/// <summary>The squad is full, and somebody new shall join it: who makes room?</summary>
public sealed class ReplaceQuestion : MenuScreen
{
    private const float TileWidth = 250f, TileHeight = 330f, Inset = 34f;

    /// <summary>
    /// Wren merely keeps the field from being null. Ask puts the real newcomer in.
    /// </summary>
    private CompanionDef _newcomer = CompanionDefs.Wren;

    protected override int Layer => 600;

    protected override bool HidesBelow => false;

    public static void Ask(CompanionDef newcomer) => Open<ReplaceQuestion>(prepare: question => question._newcomer = newcomer);

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var slots = CompanionRoster.Slots();
        // Counted first, because the panel is as wide as its tiles: each adds 250 and a gap, and
        // the inset comes once.
        var filled = slots.Count(static slot => slot.filled);
        var panel = Safe.Card("REPLACE WHO?", gap: 18f).Place(middle, middle, Vector2.Zero, new Vector2(filled * (TileWidth + MenuParts.UsualGap) + Inset, 0f));
        var line = panel.Line(TileHeight);
        for (var i = 0; i < slots.Length; i++)
        {
            if (!slots[i].filled) continue;
            var def = CompanionDefs.Get(slots[i].kind);
            // Remembers who is on the tile and not the slot's number, which may be out of date at
            // the press.
            var tile = line.Column().Tile(def.displayName, TileHeight, () => Replace(def.kind));
            var card = tile.Object.Get<UiRect>()!;
            var frame = card.AddChild("Portrait");
            frame.Grow = 1f;
            MenuArt.Show(MenuArt.Cover("Face", frame), CompanionPortraits.Get(def), UiTheme.HeaderFill);
            card.Text(UiTheme.TypeRole.Value, def.displayName.ToUpperInvariant());
            MenuSkin.OneLine(card.Text(UiTheme.TypeRole.Caption, def.roleName, def.accent));
        }

        panel.Button("CANCEL", Back);
        Hints.Set();
    }

    /// <summary>What was chosen on another machine may have come since the question was asked: he can stand elsewhere by now, or nowhere.</summary>
    private void Replace(CompanionKind leaver)
    {
        // Gives -1 if he has left the squad. AssignSlot gets that as well, and its answer decides
        // the sound.
        var place = Array.FindIndex(CompanionRoster.Slots(), slot => slot.filled && slot.kind == leaver);
        if (CompanionRoster.AssignSlot(place, _newcomer.kind)) MenuSound.Confirm();
        else MenuSound.Refuse();
        Close();
    }
}

/*
 * One movable piece in the touch layout editor, either a button or a block of the display. Both
 * public Create methods start from the private one, then dress the piece: a button gets a skin, a
 * block gets a frame, a name and a wider reach. Input isn't acted on here but passed to the
 * editor, which decides what is chosen, carried or dropped. Each kind has its own Show, and the
 * button's needs a skin, so it must not be called for a block.
 */
namespace Quellor;

/// <summary>Something that the player can put elsewhere: a button on the glass, or a block of the display. Only a movement moves it; a tap just chooses it.</summary>
internal sealed class LayoutPiece : UiSelectable, ISubmit, IMove, IMayDrag, IDrag, IEndDrag
{
    private static readonly Vector2 Middle = new(0.5f);

    private TouchLayoutEditor _editor = null!;
    private UiRect _rect = null!;
    /// <summary>
    /// Set for a button, null for a block.
    /// </summary>
    private TouchSkin? _skin;
    /// <summary>
    /// The edges of a block's outline, kept so that Show can recolour them; empty for a button.
    /// </summary>
    private readonly List<UiImage> _frame = new(4);

    /// <summary>A finger hits it also where it is low.</summary>
    private UiImage? _reach;

    /// <summary>From the finger to the middle, in pixels.</summary>
    private Vector2 _grip;

    /// <summary>
    /// The button's id or the block's enum name; unlike Label, it doesn't depend on the wording on
    /// the screen.
    /// </summary>
    public string Key { get; private set; } = "";

    /// <summary>Null for a button.</summary>
    public HudBlock? Block { get; private set; }

    public string Label { get; private set; } = "";

    public static LayoutPiece Create(TouchLayoutEditor editor, UiRect glass, in HudButtonSpec row)
    {
        var piece = Create(editor, glass, row.id, NameOf(row.id));
        piece._skin = new TouchSkin(piece._rect, row.diameter, row.alpha, TouchSkin.IsPrimary(row.id));
        // The second fire button says just FIRE on its face, while its Label tells which side it
        // is on.
        piece._skin.SetFace(IconOf(row.id), row.id == "LeftFire" ? "FIRE" : piece.Label);
        if (row.id == "Gadget") piece._skin.MarkWheel();
        return piece;
    }

    public static LayoutPiece Create(TouchLayoutEditor editor, UiRect glass, HudBlock block)
    {
        var piece = Create(editor, glass, block.ToString(), HudBlocks.Name(block));
        piece.Block = block;
        piece._rect.Object.Get<UiImage>()!.Color = Color.Black.WithAlpha(0.45f);
        // Starts without a size and gets one in Show. It is invisible but takes touches.
        piece._reach = UiKit.Image("Reach", piece._rect, Middle, Middle, Vector2.Zero, Vector2.Zero, Color.Clear);
        piece._reach.IsTarget = true;
        MenuSkin.Outline(piece._rect, UiKit.Dim, 3f).Object.GetInChildren(piece._frame);
        var name = UiKit.Text("Name", piece._rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, 24, TextAlign.Left, UiKit.Ink, bold: true);
        name.Rect.Stretch(14f, 2f, 8f, 2f);
        name.Text = piece.Label;
        MenuSkin.OneLine(name);
        return piece;
    }

    public void Show(HudBox box, float alpha, bool chosen)
    {
        (_rect.Position, _rect.SizeDelta) = (new Vector2(box.Cx, box.Cy), new Vector2(box.x1 - box.x0, box.y1 - box.y0));
        // Widens only the touch area, not what is seen. If MinTarget were 80, a block of 300 by 20
        // would be hit within 300 by 80.
        if (_reach.Live() is { } reach) reach.Rect.SizeDelta = Vector2.Max(_rect.SizeDelta, new Vector2(TouchLayout.MinTarget));
        foreach (var edge in _frame) edge.Color = (chosen ? UiTheme.Accent : UiKit.Dim).WithAlpha(alpha);
    }

    public void Show(in HudButtonSpec row, Vector2 at, bool wrong, bool chosen)
    {
        _rect.Position = at;
        _skin!.Resize(row.diameter);
        _skin.SetAlpha(row.alpha);
        // A wrong place is marked even on the chosen piece, so red goes before the accent colour;
        // the halo still tells that it is chosen.
        _skin.MarkEdge(wrong ? new Color(1f, 0.25f, 0.2f) : chosen ? UiTheme.Accent : null);
        _skin.SetHalo(chosen ? 0.6f : -1f);
    }

    /// <summary>
    /// Being selected is enough to be chosen, so a player without a finger on the glass gets there
    /// too.
    /// </summary>
    public override void Select()
    {
        base.Select();
        _editor.Choose(this);
    }

    public override void PointerDown(PointerEvent pointer)
    {
        base.PointerDown(pointer);
        if (Usable) _editor.Choose(this);
    }

    public void Submit() => _editor.TakeUp(this);

    /// <summary>
    /// The direction isn't used here; the answer only tells whether the editor is carrying this
    /// piece.
    /// </summary>
    public bool Move(Vector2 direction) => _editor.Carries(this);

    /// <summary>
    /// Keeps the distance between finger and middle, so that the piece doesn't jump to the finger
    /// when the drag starts. With the middle at (400, 300) and the finger at (410, 290) the grip is
    /// (-10, 10); a finger moved to (450, 290) then puts the middle at (440, 300).
    /// </summary>
    public void MayDrag(PointerEvent pointer) => _grip = _rect.ToScreen(_rect.Size * 0.5f) - pointer.Position;

    public void Drag(PointerEvent pointer) => _editor.Drag(this, pointer.Position + _grip);

    public void EndDrag(PointerEvent pointer) => _editor.Drop();

    /// <summary>What the buttons carry; the editor's gadget is a grenade.</summary>
    internal static string IconOf(string id) => id switch
    {
        "LeftFire"            => "fire",
        "Gadget" or "Grenade" => "frag",
        "Flashbang"           => "flash",
        "Support"             => "strike",
        _                     => id.ToLowerInvariant(),
    };

    /// <summary>
    /// Names that fit on a button; an id without an entry is shown in capitals. The side of the
    /// second fire button is read when the piece is made, so a later change of hand doesn't rename
    /// it.
    /// </summary>
    private static string NameOf(string id) => id switch
    {
        "LeftFire"  => TouchLayout.LeftHanded ? "RIGHT FIRE" : "LEFT FIRE",
        "Ads"       => "AIM",
        "Grenade"   => "NADE",
        "Launcher"  => "40MM",
        "Flashbang" => "FLASH",
        "Claymore"  => "MINE",
        "Sentry"    => "TURRET",
        "Support"   => "STRIKE",
        _           => id.ToUpperInvariant(),
    };

    private static LayoutPiece Create(TouchLayoutEditor editor, UiRect glass, string id, string name)
    {
        // The plate has no colour but must be a target, or the piece couldn't be touched. Its
        // pivot is the middle, which is why both Show methods place it by its centre.
        var plate = UiKit.Image(id, glass, Vector2.Zero, Middle, Vector2.Zero, Vector2.Zero, Color.Clear);
        plate.IsTarget = true;
        return plate.Object.Add<LayoutPiece>(made => (made._editor, made._rect, made.Key, made.Label) = (editor, plate.Rect, id, name));
    }
}

using System.Globalization;

namespace Quellor;

// The panel of facts between title and list: what the chosen row does, how it looks, and on a gun's page what a purchase changes.
public sealed partial class ArmoryMenu
{
    private const float InfoPlain = 150f, InfoWithCard = 304f;
    private const int MaxTier = 4;

    private static readonly Vector2 Corner = Vector2.Zero;
    private static readonly Color NoteInk = new(0.93f, 0.92f, 0.86f, 0.9f), StatTrack = Color.White.WithAlpha(0.16f), StatFill = new(1f, 0.72f, 0.25f, 0.95f);

    private readonly StatView[] _stats = new StatView[GunStats.Count];
    private LocText _main = null!, _note = null!;
    private UiRawImage _picture = null!;
    private UiImage _icon = null!;
    private UiRect _card = null!;
    private (Row? Row, MenuRowState State, string? Note, int Index) _infoShown;

    private sealed class StatView
    {
        public required UiRect Track;
        public required UiImage Fill, Gain, Loss, Tick;
        public required LocText Value;
    }

    private void BuildInfo()
    {
        _main = UiKit.Text("Desc", _info, new(0f, 1f), new(0f, 1f), new(22f, -16f), new(530f, 80f), 23, TextAlign.TopLeft, Yellow);
        _note = UiKit.Text("Note", _info, Corner, Corner, new(22f, 14f), new(530f, 52f), 19, TextAlign.BottomLeft, NoteInk);
        _main.Wrap = _note.Wrap = true;
        _picture = UiKit.Rect("Thumb", _info, Right, Right, new(-12f, 0f), new(294.4f, 138f)).Object.Add<UiRawImage>();
        (_picture.IsTarget, _picture.Color) = (false, new Color(0.62f, 0.68f, 0.78f));
        _icon = UiKit.Image("Icon", _info, Right, Centre, new(-159.2f, 0f), new(104f), new Color(1f, 0.62f, 0.3f));
        _icon.KeepAspect = true;
        _card = UiKit.Rect("Stats", _info, Corner, Corner, new(22f, 12f), new(Width - 44f, 135f));
        const float ColumnGap = 28f, NameWidth = 168f, ValueWidth = 84f, StatRow = 27f;
        var column = (Width - 44f - ColumnGap) * 0.5f;
        var track = column - NameWidth - ValueWidth - 12f;
        for (var i = 0; i < GunStats.Count; i++)
        {
            var (x, y) = (i / 5 * (column + ColumnGap), (4 - i % 5) * StatRow + StatRow * 0.5f);
            UiKit.Text($"L{i}", _card, Corner, Left, new(x, y), new(NameWidth, StatRow), 17, TextAlign.Left, NoteInk).Text = GunStats.Names[i];
            var bar = UiKit.Image($"T{i}", _card, Corner, Left, new(x + NameWidth, y), new(track, 6f), StatTrack, UiKit.White).Rect;
            _stats[i] = new StatView
            {
                Track = bar, Fill = Part("F", bar, StatFill), Gain = Part("G", bar, Green), Loss = Part("X", bar, Red),
                Tick = UiKit.Image("Tick", bar, Left, Centre, Vector2.Zero, new(3f, 14f), White, UiKit.White),
                Value = UiKit.Text($"V{i}", _card, Corner, Right, new(x + column, y), new(ValueWidth, StatRow), 17, TextAlign.Right, White, bold: true),
            };
        }

        static UiImage Part(string name, UiRect bar, Color color) => UiKit.Image(name, bar, Left, Left, Vector2.Zero, new(0f, 6f), color, UiKit.White);
    }

    private float LayOutInfo(bool card)
    {
        var height = card ? InfoWithCard : InfoPlain;
        _info.SizeDelta = new Vector2(Width, height);
        _card.Object.SetActive(card);
        var anchor = card ? Vector2.One : Right;
        _picture.Rect.Place(anchor, anchor, new Vector2(-12f, card ? -8f : 0f), new Vector2(294.4f, 138f));
        _note.Rect.Position = new Vector2(22f, card ? 157f : 14f);
        _infoShown = (null, default, null, -2);
        return height;
    }

    private void PaintInfo()
    {
        var row = SelectedRow;
        var note = row is null ? null : NoteOf(row);
        var now = (row, row?.Shown ?? default, note, _selected);
        if (_infoShown == now) return;
        _infoShown = now;
        var onGun = Top.Kind == PageKind.Gun && _user.Owns(Top.Gun, out _);
        var picture = onGun ? PaintCard(row) : row?.Kind == RowKind.Category ? WeaponThumbs.Get(FirstGun(row.Category)) : WeaponThumbs.Get(row?.Offer?.MenuWeapon);
        _main.Text = row?.Offer is { } offer ? BuyRules.Line(offer) : _armory!.Rule;
        _note.Text = note ?? (_armory!.kind == ArmoryKind.Support ? _armory!.Rule : "");
        Show(_picture, picture.Exists());
        _picture.Texture = picture;
        var icon = picture.Exists() ? null : HudIcons.Get(row?.Offer?.MenuIcon ?? _armory.Live()?.Icon);
        Show(_icon, icon?.Exists() == true);
        _icon.Sprite = icon;
    }

    private string? NoteOf(Row row)
    {
        var quote = row.Quote;
        return row.Shown switch
        {
            MenuRowState.CantAfford => BuyRules.NeedText(quote.price, Money) + (quote.note is null ? "" : $"  ·  {quote.note}"),
            MenuRowState.Locked when quote.kills > 0 => quote.note,
            MenuRowState.Locked => quote.lockText ?? $"RANK {quote.rank}",
            MenuRowState.Upgrade or MenuRowState.Attached => null,
            _ => quote.note,
        };
    }

    /// <summary>The first gun of a kind that the player may buy, or else the first at all.</summary>
    private WeaponData? FirstGun(WeaponCategory category)
    {
        var guns = GunRacks.Where(rack => rack.weapon!.Category == category).Select(static rack => rack.weapon!).ToList();
        return guns.Find(static gun => Profile.IsUnlocked($"weapon.{gun.Name}")) ?? guns.FirstOrDefault();
    }

    /// <summary>The gun as it is beside the gun as it would be.</summary>
    private Texture? PaintCard(Row? row)
    {
        _user.Owns(Top.Gun, out var held);
        var add = row is { Station: AttachmentStation bench, Shown: not (MenuRowState.NotAvailable or MenuRowState.Attached) } ? bench.fixedAttachment : Attachment.None;
        var tier = row is { Station: WeaponRack { mode: RackMode.Tier }, Shown: not MenuRowState.Full } ? Math.Min(held!.Tier + 1, MaxTier) : held!.Tier;
        var before = GunStats.Imagine(held, held.Tier, Attachment.None);
        var after = tier == held.Tier && add == Attachment.None ? before : GunStats.Imagine(held, tier, add);
        for (var i = 0; i < GunStats.Count; i++) PaintStat(_stats[i], GunStats.Of(before, i).Bar, GunStats.Of(after, i));
        return WeaponThumbs.Get(held.data, after.AttachmentMask);
    }

    private static void PaintStat(StatView view, float before, (float Bar, string Text) after)
    {
        var length = view.Track.Width;
        var low = Math.Min(before, after.Bar) * length;
        var change = after.Bar - before;
        view.Fill.Rect.SizeDelta = new Vector2(low, 6f);
        foreach (var (part, shown) in (ReadOnlySpan<(UiImage, bool)>)[(view.Gain, change > 0.004f), (view.Loss, change < -0.004f)])
        {
            Show(part, shown);
            (part.Rect.Position, part.Rect.SizeDelta) = (new Vector2(low, 0f), new Vector2(Math.Max(3f, Math.Abs(change) * length), 6f));
        }

        view.Tick.Rect.Position = new Vector2(Math.Clamp(after.Bar * length, 1.5f, length - 1.5f), 0f);
        (view.Value.Text, view.Value.Color) = (after.Text, change > 0.004f ? Green : change < -0.004f ? Red : White);
    }
}

/// <summary>Ten numbers that tell a gun's character, each as a bar and as a text.</summary>
public static class GunStats
{
    private const float WidestZoom = 6.5f;

    public static readonly string[] Names =
        ["Damage", "Range", "Hip accuracy", "Aim accuracy", "Recoil control", "Zoom", "Aim speed", "Magazine", "Stealth", "Fire mode"];

    public static int Count => Names.Length;

    public static (float Bar, string Text) Of(WeaponInstance gun, int stat)
    {
        var data = gun.data;
        var damage = data.damage * Math.Max(1, data.pellets) * gun.TierDamageScale;
        var aimed = FeelV4Accuracy.AdsSpread(gun);
        var kick = gun.RecoilVertical + 0.6f * gun.RecoilHorizontal;
        var zoom = Attachments.Zoom(gun.AdsFov);
        var (bar, text) = stat switch
        {
            0 => (damage / 130f, Say($"{Maths.RoundToInt(damage)}{(data.pellets >= 2 ? " / blast" : "")}")),
            1 => (data.falloffEnd / 150f, Say($"{data.falloffEnd:0} m")),
            2 => (1f - gun.HipSpread / 6.5f, Say($"{gun.HipSpread:0.0}°")),
            3 => (1f - aimed / 3.2f, Say($"{aimed:0.00}°")),
            4 => (1f - kick / 5.5f, Say($"{kick:0.00}")),
            5 => (MathF.Log(Math.Max(1f, zoom)) / MathF.Log(WidestZoom), Say($"{zoom:0.0}x")),
            6 => (1f - 2f * (gun.AdsTime - 0.08f), Say($"{gun.AdsTime * 1000f:0} ms")),
            7 => (Math.Min(1f, MathF.Sqrt(gun.MagSize / 150f)), Say($"{gun.MagSize}")),
            8 => (1f - 0.75f * gun.NoiseScale, gun.NoiseScale < 0.99f ? "Quiet" : "Loud"),
            _ => (data.SustainedRpm / 1000f, data.FireModeName),
        };
        return (Maths.Clamp01(bar), text);

        static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The gun with another tier and one more attachment; the player's own stays as it is.</summary>
    public static WeaponInstance Imagine(WeaponInstance gun, int tier, Attachment add)
    {
        var copy = new WeaponInstance(gun.data) { perks = gun.perks };
        while (copy.Tier < tier && copy.Upgrade(0)) { }
        foreach (var slot in Enum.GetValues<AttachmentSlot>()) copy.Mount(gun.Mounted(slot), 0);
        copy.Mount(add, 0);
        return copy;
    }
}

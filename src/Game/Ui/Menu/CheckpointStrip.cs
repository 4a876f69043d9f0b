namespace Quellor;

/// <summary>The later starts of a map side by side, the waves beyond 100 last. It moves sideways to whatever is chosen. Locked cards shake.</summary>
public sealed class CheckpointStrip : Component
{
    private const float Gap = 14f, Side = 28f, Aspect = 0.8f;

    /// <summary>Seconds, and units to each side.</summary>
    private const float ShakeTime = 0.35f, ShakeWidth = 6f;

    private readonly List<Card> _cards = [];
    private UiScroll _scroll = null!;
    private string _shownMap = "";

    /// <param name="Wave">A checkpoint, or 100.</param>
    private sealed record Card(int Wave, UiButton Button, CheckpointFace Face)
    {
        public bool Locked { get; set; }

        public float ShakesUntil { get; set; }
    }

    /// <summary>An open card was chosen.</summary>
    public Signal<int> Chosen { get; } = new();

    /// <summary>The map has something to offer.</summary>
    public bool Shown => Object.ActiveSelf;

    public IEnumerable<UiButton> Buttons => _cards.Select(static card => card.Button);

    public static CheckpointStrip Create(UiRect parent, Vector2 at, Vector2 size)
    {
        var top = new Vector2(0f, 1f);
        // A drag anywhere on it moves it.
        var row = UiKit.Image("Checkpoints", parent, top, top, at, size, Color.Clear);
        row.IsTarget = true;
        row.Object.Add<UiMask>();
        var strip = row.Object.Add<CheckpointStrip>();
        strip._scroll = row.Object.Add<UiScroll>();
        (strip._scroll.Sideways, strip._scroll.Sensitivity) = (true, 110f);
        var content = strip._scroll.Content = UiKit.Rect("Strip", row.Rect, top, top, Vector2.Zero, size);
        // The frame of a chosen card stands out a little.
        var height = size.Y - 16f;
        var width = Maths.Round(height * Aspect);
        foreach (var wave in CheckpointRules.Tuning.waves.Append(NightmareRules.FinalWave)) strip.Add(content, wave, new Vector2(width, height));
        content.SizeDelta = new Vector2(2f * Side + strip._cards.Count * (width + Gap) - Gap, size.Y);
        row.Object.SetActive(false);
        return strip;
    }

    /// <summary>Shows what of a map is open, the newest in sight; hides without a map, or when there is nothing.</summary>
    public void Show(MapInfo? map)
    {
        var (highest, beyond) = (CheckpointUnlocks.Highest(map), NightmareUnlocks.Unlocked(map));
        Object.SetActive(map is not null && (highest > 0 || beyond));
        if (!Shown) return;
        foreach (var card in _cards)
        {
            var last = card.Wave == NightmareRules.FinalWave;
            card.Locked = last ? !beyond : !CheckpointRules.IsUnlocked(highest, card.Wave);
            card.Face.Show(map!.id, card.Wave, card.Locked, last ? NightmareUnlocks.Best(map) : 0);
        }

        if (_shownMap == map!.id) return;
        _shownMap = map.id;
        _scroll.Offset = 0f;
        if (_cards.FindLast(static card => !card.Locked) is { } newest) _scroll.Show(newest.Button.Object.Get<UiRect>()!, newest.Button.Object.Get<UiRect>()!.Width * 0.35f);
    }

    protected override void OnUpdate()
    {
        foreach (var card in _cards)
        {
            var left = card.ShakesUntil - Clock.UnscaledTime;
            card.Face.Object.Get<UiRect>()!.Position = new Vector2(left > 0f ? MathF.Sin(70f * Clock.UnscaledTime) * ShakeWidth * left / ShakeTime : 0f, 0f);
        }
    }

    private void Add(UiRect content, int wave, Vector2 size)
    {
        var at = new Vector2(Side + _cards.Count * (size.X + Gap) + size.X * 0.5f, 0f);
        var (left, middle) = (new Vector2(0f, 0.5f), new Vector2(0.5f));
        var frame = UiKit.Image("Focus", content, left, middle, at, size + new Vector2(8f), UiTheme.Accent);
        var plate = UiKit.Image($"Card{wave}", content, left, middle, at, size, UiTheme.HeaderFill);
        plate.IsTarget = true;
        var button = plate.Object.Add<UiButton>();
        button.Walk = UiWalk.Explicit;
        var card = new Card(wave, button, CheckpointFace.Create(plate.Rect, size.X));
        frame.Enabled = false;
        plate.Object.Add<FocusVisual>(look => look.onFocus = focused =>
        {
            frame.Enabled = focused;
            frame.Rect.Scale = plate.Rect.Scale = new Vector2(focused ? 1.04f : 1f);
            // A mouse would have the cards run away from it.
            if (focused && InputDevices.LastUsed != InputKind.Mouse) _scroll.Show(plate.Rect);
        });
        plate.Object.Add<HoverSelect>();
        button.Clicked += () => Press(card);
        _cards.Add(card);
    }

    private void Press(Card card)
    {
        if (!card.Locked)
        {
            Chosen.Raise(card.Wave);
            return;
        }

        card.ShakesUntil = Clock.UnscaledTime + ShakeTime;
        MenuSound.Refuse();
    }
}

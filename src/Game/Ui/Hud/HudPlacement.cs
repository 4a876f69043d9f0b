namespace Quellor;

/// <summary>Keeps the display clear of the buttons on the glass, and where the player wants it. Without buttons everything has its usual place.</summary>
public static class HudPlacement
{
    private const string Key = "zorvik.hud.layout.v1";
    private const float Gap = 10f;

    /// <summary>The button that begins the next wave. Only breaks have it.</summary>
    private const string Ready = "Ready";

    /// <summary>Around the crosshair, to either side.</summary>
    private const float AimWidth = 110f, AimHeight = 90f;

    private static readonly List<HudBox> Buttons = [];

    /// <summary>The buttons, and what is around the crosshair.</summary>
    private static readonly List<HudBox> Taken = [];

    private static (bool Touch, bool Break, int Version, HudMode Mode, float K, int Width, int Height, Rect Safe) _arrangedFor;
    private static HudSpot[] _spots = [];

    /// <summary>The buttons are there, and so places count.</summary>
    public static bool Active => TouchControls.Showing;

    /// <summary>Rises whenever something may stand elsewhere.</summary>
    public static int Stamp
    {
        get
        {
            Refresh();
            return field;
        }

        private set;
    }

    /// <summary>What fingers press now, in units of the display from its lower left.</summary>
    public static IReadOnlyList<HudBox> KeepOut
    {
        get
        {
            Refresh();
            return Buttons;
        }
    }

    internal static string Saved => Preferences.GetString(Key);

    public static Dictionary<HudBlock, HudBlockPlace> Copy() => HudBlocks.Parse(Saved);

    public static void Save(IReadOnlyDictionary<HudBlock, HudBlockPlace> places)
    {
        if (places.Count == 0) Preferences.Delete(Key);
        else Preferences.Set(Key, HudBlocks.Serialize(places));
        Preferences.Flush();
    }

    /// <summary>What the pause button takes of the upper right corner.</summary>
    public static float Corner => Active ? 130f * HudScale.TouchToHud : 0f;

    /// <summary>Null where nothing is in the way of its usual place.</summary>
    public static HudSpot? Of(HudBlock block)
    {
        Refresh();
        return _spots.Length > 0 ? _spots[(int)block] : null;
    }

    /// <summary>How far something at the left edge moves, so that neither a button nor the partner's card lies on it: down, for left-handed players at the other edge.</summary>
    public static Vector2 Clear(HudBox usual)
    {
        var across = Active && TouchLayout.LeftHanded ? PlayerHud.Local!.Root.Size.X - usual.x0 - usual.x1 : 0f;
        var way = new Vector2(Math.Max(0f, across), 0f);
        // The map above it may stand at the right edge, and is narrower.
        if (Active) way.X = Math.Min(way.X, HudCoreLayout.SafeBox(HudEdges.Now).x1 - usual.x1);
        // The partner's card hangs at that edge, too, above the buttons or among them.
        var card = Of(HudBlock.Partner)?.Box ?? default;
        Below(card);
        foreach (var button in KeepOut) Below(button);
        Below(card);
        // Where the player has put the map among them, there may be the next below one, or the end of the screen.
        var box = usual.Moved(way.X, way.Y);
        if (!Active || (box.y0 >= 0f && !HudRules.AnyOverlap(box, KeepOut, 0f))) return way;
        var free = Free(box);
        return new Vector2(free.x0 - usual.x0, free.y0 - usual.y0);

        void Below(in HudBox other)
        {
            if (usual.Moved(way.X, way.Y).Overlaps(other, 0f)) way.Y = other.y0 - Gap - usual.y1;
        }
    }

    /// <summary>The nearest place for a picture that shows for a moment: clear of buttons, of what stands there always, and of what the player aims at.</summary>
    public static HudBox Free(in HudBox usual)
    {
        Refresh();
        if (Buttons.Count == 0) return usual;
        List<HudBox> taken = [.. Taken];
        foreach (var block in (ReadOnlySpan<HudBlock>)[HudBlock.Map, HudBlock.Ammo, HudBlock.Health, HudBlock.Boss]) taken.Add(_spots[(int)block].Box);
        return HudRules.Nudge(usual, taken, HudCoreLayout.SafeBox(HudEdges.Now), Gap);
    }

    /// <summary>The nearest place that no button covers, and that leaves the crosshair free.</summary>
    /// <param name="usual">From the lower left of the display.</param>
    public static HudBox BesideButtons(in HudBox usual)
    {
        Refresh();
        return Buttons.Count > 0 ? HudRules.Nudge(usual, Taken, HudCoreLayout.SafeBox(HudEdges.Now), Gap) : usual;
    }

    /// <summary>Puts a block where it belongs.</summary>
    /// <param name="rect">It hangs in <see cref="PlayerHud.Root"/>, and its pivot is a corner or the middle of an edge.</param>
    /// <param name="usual">Its position without buttons on the glass.</param>
    /// <returns>Its scale.</returns>
    public static float Put(UiRect rect, HudBlock block, Vector2 usual)
    {
        var spot = Of(block);
        var at = usual;
        if (spot is { Box: var box })
            at = new Vector2(Maths.Lerp(box.x0, box.x1, rect.Pivot.X), Maths.Lerp(box.y0, box.y1, rect.Pivot.Y)) - rect.AnchorMin * rect.Parent!.Size;
        if (Vector2.DistanceSquared(rect.Position, at) > 0.0001f) rect.Position = at;
        return spot?.Scale ?? 1f;
    }

    /// <summary>Where the radar hangs with all that is below it, in units of the buttons' canvas.</summary>
    public static HudBox UsualColumn(Vector2 canvas)
    {
        var size = (HudBlocks.Size(HudBlock.Map, HudMode.Full) + new Vector2(HudCoreLayout.RadarHudX, -HudCoreLayout.RadarHudY)) / HudScale.TouchToHud;
        return new HudBox(0f, canvas.Y - size.Y, size.X, canvas.Y);
    }

    /// <summary>Boxes around buttons.</summary>
    /// <param name="into">Gets those that may be in the display's way.</param>
    public static void AddButtons(List<HudBox> into, IReadOnlyList<HudButtonSpec> rows, Vector2 canvas, in HudCoreLayout.Screen screen)
    {
        foreach (var row in rows)
            if (row.id != Ready) into.Add(BoxOf(row, canvas, screen));
    }

    /// <summary>Where the player aims: no block may stand there.</summary>
    public static HudBox Aim(Vector2 canvas, in HudCoreLayout.Screen screen)
    {
        var (aim, safe, unit) = (TouchHudLayout.CrosshairBox(canvas), HudCoreLayout.SafeBox(screen), HudRules.TouchToHud(screen.touchRefH, screen.k));
        return new HudBox(aim.x0 * unit, aim.y0 * unit, aim.x1 * unit, aim.y1 * unit).Moved(safe.x0, safe.y0);
    }

    private static void Refresh()
    {
        // For the first seconds after a wave, those who fell last are still listed where things would move to. The button comes as they go.
        var isBreak = Active && WaveDirector.I.Live() is { Phase: WavePhase.Intermission };
        var now = (Active, isBreak, TouchLayout.Version, HudPrefs.Mode, HudScale.K, Screen.Width, Screen.Height, Device.SafeArea);
        if (now == _arrangedFor) return;
        _arrangedFor = now;
        Stamp++;
        Buttons.Clear();
        Taken.Clear();
        _spots = [];
        if (!now.Active || Screen.Height < 1) return;
        var (screen, canvas, rows) = (HudEdges.Now, TouchLayout.CanvasUnits, MobileControlSettings.ActiveSpecs);
        AddButtons(Buttons, rows, canvas, screen);
        var middle = 0.5f * HudScale.PerPixel * new Vector2(Screen.Width, Screen.Height);
        Taken.AddRange(Buttons);
        Taken.Add(new HudBox(middle.X - AimWidth, middle.Y - AimHeight, middle.X + AimWidth, middle.Y + AimHeight));
        HudBox? ready = isBreak && TouchHudLayout.TryGet(rows, Ready, out var button) ? BoxOf(button, canvas, screen) : null;
        if (ready is { } there) Taken.Add(there);
        _spots = HudBlocks.Arrange(now.Mode, screen, [.. Buttons, Aim(canvas, screen)], Copy(), ready: ready);
    }

    private static HudBox BoxOf(in HudButtonSpec row, Vector2 canvas, in HudCoreLayout.Screen screen)
    {
        var (safe, unit) = (HudCoreLayout.SafeBox(screen), HudRules.TouchToHud(screen.touchRefH, screen.k));
        var (at, half) = (TouchHudLayout.Place(row, canvas, screen.leftHanded) * unit + new Vector2(safe.x0, safe.y0), row.diameter * 0.5f * unit);
        return new HudBox(at.X - half, at.Y - half, at.X + half, at.Y + half);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Buttons.Clear();
        Taken.Clear();
        (_arrangedFor, _spots, Stamp) = (default, [], 0);
    }
}

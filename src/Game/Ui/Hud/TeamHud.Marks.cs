namespace Quellor;

// The marks over teammates, and all words that this part of the display says.
public sealed partial class TeamHud
{
    private const int LongestName = 8;
    private const float HeadHeight = 2.1f, DownedHeight = 0.9f;

    /// <summary>Metres a second at which a mark sinks with whoever goes down, and rises with him.</summary>
    private const float SinkRate = 3f;

    private readonly List<Label> _labels = new(4);

    /// <summary>What a mark says, kept until it has something else to say.</summary>
    private struct Label
    {
        public (Combatant Mate, string Name, MarkerText Kind, HudMode Mode, int Metres, bool Away, string Order) For;
        public string Text;

        /// <summary>Metres above his feet.</summary>
        public float Height;
    }

    /// <summary>What whoever is down may hope for.</summary>
    /// <param name="help">Somebody who could come is on his feet.</param>
    /// <param name="kit">He carries what gets him up by himself.</param>
    /// <param name="idles">They come only once he fights.</param>
    public static (string Text, Color Colour) DownLine(bool revived, bool help, bool kit, bool idles) => (revived, help) switch
    {
        (true, true) => ("Being revived — hang on", UiKit.Ok),
        (false, true) when idles => ("Shoot, or nobody gets you up", UiKit.Danger),
        (false, true) => ("Keep shooting. Wait for a revive.", UiKit.Ink),
        _ => revived || kit ? ("Hold on — Second Wind", UiKit.Ok) : ("The run ends if nobody gets you up", UiKit.Danger),
    };

    /// <summary>Short enough to stand over a head.</summary>
    public static string PartnerName(string? callsign)
    {
        var name = callsign?.Trim().ToUpperInvariant() ?? "";
        return name.Length == 0 ? "ALLY" : name.Length <= LongestName ? name : name[..(LongestName - 1)].TrimEnd() + "…";
    }

    /// <param name="order">What he was told to do; empty for nothing special.</param>
    /// <param name="companion">Three of them are always there: a quiet display has only the first letter of each, and the number of a partner's who is called like one's own.</param>
    public static string MarkText(MarkerText kind, HudMode mode, string callsign, int metres, bool away, string order = "", bool companion = false)
    {
        var name = mode == HudMode.Full ? callsign : companion && callsign.Length > 0 ? char.IsAsciiDigit(callsign[^1]) ? $"{callsign[0]}{callsign[^1]}" : callsign[..1] : PartnerName(callsign);
        if (callsign.Length > 0) name = GameSettings.CallsignInText(name);
        if (kind == MarkerText.Revive) return mode == HudMode.Full ? $"REVIVE {name}  {metres}m" : $"REVIVE  {metres}m";
        if (away) return mode == HudMode.Full ? name + "  PAUSED" : "PAUSED";
        if (order.Length > 0) name += " · " + order;
        return kind is MarkerText.None or MarkerText.Name ? name : $"{name}  {metres}m";
    }

    private void MarkMates()
    {
        _marks.Begin();
        var count = 0;
        foreach (var mate in Combatant.PlayerSide)
            if (IsMate(mate) && !IsOffered(mate)) Mark(mate, count++);
        MarkOrders();
        _marks.End();
    }

    /// <summary>The line below the crosshair already says how to get him up, unless it tells of what the hands hold.</summary>
    private bool IsOffered(Combatant mate) => _hud!.combat.Live()?.FocusedInteractable is ReviveInteractable fallen && fallen.Object == mate.Object
        && Object.Get<PlayerEquipment>() is not ({ Held: not HeldGear.None } or { IsCarryingSentry: true });

    private void Mark(Combatant mate, int index)
    {
        if (index == _labels.Count) _labels.Add(default);
        var (was, wanted) = (_labels[index], mate.IsDowned ? DownedHeight : HeadHeight);
        var height = was.For.Mate == mate ? Maths.MoveTowards(was.Height, wanted, SinkRate * Clock.Delta) : wanted;
        var place = mate.Transform.Position + Vector3.UnitY * height;
        var distance = Vector3.Distance(Transform.Position, mate.Transform.Position);
        var away = !_marks.Sees(place);
        var kind = HudRules.Marker(HudPrefs.Mode, mate.IsDowned, away, distance);
        // The right edge of the glass has no room for long words, and the icon says the same.
        if (away && kind == MarkerText.Revive && HudPlacement.Active) kind = MarkerText.Distance;
        var companion = mate.Object.Get<CompanionAI>();
        var now = (Mate: mate, Name: mate.callsign, Kind: kind, Mode: HudPrefs.Mode, Metres: Maths.RoundToInt(distance), Away: mate.Object.Get<PlayerNet>() is { AwayShown: true }, Order: companion is null || mate.IsDowned ? "" : OrderWord(companion));
        _labels[index] = new Label { For = now, Text = was.For == now ? was.Text : MarkText(kind, now.Mode, now.Name, now.Metres, now.Away, now.Order, companion is not null), Height = height };
        var colour = mate.IsDowned ? GameSettings.AllyDownedColor : mate.isHuman ? GameSettings.CoopPartnerColor : GameSettings.CompanionColor;
        _marks.Add(place, colour, _labels[index].Text, scale: mate.IsDowned ? 1.15f + 0.15f * MathF.Sin(8f * Clock.Time) : companion is not null && Clock.Time - companion.OrderedAt < NewFor ? 1.35f : 1f, icon: mate.IsDowned ? HudIcons.Get(HudIcons.ItemRevive) : null, largest: mate.IsDowned ? 1.3f : 0f);
    }
}

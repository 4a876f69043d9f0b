/*
 * Announces a finished challenge in the middle of the display. Show only hands an Entry to
 * HudCentre; Tick learns from the active ticket whose turn it is, has Begin write the texts and
 * play the sound once, and then derives fade and movement from how long HudCentre has shown that
 * ticket. While PlaceIsTaken holds, the banner is merely transparent: nothing here stops or
 * restarts its time.
 */
namespace Quellor;

/// <summary>Celebrates a challenge that was done, when the middle of the screen is free for it.</summary>
public sealed class ChallengeBanner
{
    /// <summary>
    /// Y runs from the middle of the display up to the middle of the banner. PlaceIsTaken turns
    /// that into the distance from the top to the banner's upper edge: at a height of 1080 it is
    /// 0.5 * (1080 - 120) - 185 = 295.
    /// </summary>
    private const float Seconds = 2.95f, Y = 185f, Height = 120f;
    private const float InTime = 0.22f, OutTime = 0.35f, Drop = 22f, Lift = 14f;

    private readonly CanvasGroup _group;
    private readonly UiRect _body, _band, _rule;
    private readonly UiText _kicker, _main;
    private int _ticket;

    public ChallengeBanner(UiRect hud)
    {
        var middle = new Vector2(0.5f);
        var root = UiKit.Rect("ChallengeBanner", hud, middle, middle, new(0f, Y), new(1_000f, Height));
        MarkRoom.KeepOff(root);
        _group = root.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        // Tick moves and scales only the body, so the root stays in the place that was given to
        // MarkRoom.
        _body = UiKit.Rect("Body", root, middle, middle, Vector2.Zero, new(1_000f, Height));
        _band = UiKit.Image("Band", _body, middle, middle, new(0f, -2f), new(820f, 96f), Color.Black.WithAlpha(0.46f), HudArt.CentreBand).Rect;
        _kicker = UiKit.Text("Kicker", _body, middle, middle, new(0f, 30f), new(900f, 26f), 19, TextAlign.Center, UiKit.Accent, bold: true);
        _main = UiKit.Text("Main", _body, middle, middle, new(0f, -6f), new(900f, 54f), 46, TextAlign.Center, UiKit.Ink, bold: true);
        _rule = UiKit.Image("Rule", _body, middle, middle, new(0f, -38f), new(40f, 2f), UiKit.Accent.WithAlpha(0.85f), UiKit.White).Rect;
        UiTheme.Apply(root, hud: true);
    }

    /// <summary>Whoever is down reads there how long he has left, and with large letters the last one standing what depends on him. The list says it, too.</summary>
    private static bool PlaceIsTaken =>
        PlayerCombat.Local.Live() is { health.IsDowned: true } || (PlayerHud.Local.Live() is { } hud && hud.LastStandFoot > 0.5f * (hud.Root.Size.Y - Height) - Y);

    private sealed record Entry(ChallengeKind Kind, int Reward);

    /// <summary>Several that are done together come one after the other.</summary>
    public void Show(ChallengeKind kind, int reward) =>
        HudCentre.Push(CentreChannel.ChallengeBanner, CentrePrio.Reward, Seconds, $"challenge:{kind}:{reward}", new Entry(kind, reward));

    public void Clear() => (_ticket, _group.Alpha) = (0, 0f);

    public void Tick()
    {
        var ticket = HudCentre.ActiveOf(CentreChannel.ChallengeBanner);
        if (ticket != _ticket)
        {
            // Remembered before its data is looked at, so that Begin runs once for a ticket and
            // not on every Tick. Data that isn't an Entry leaves the old texts alone.
            _ticket = ticket;
            if (HudCentre.DataOf(ticket) is Entry entry) Begin(entry);
        }

        var age = _ticket > 0 ? HudCentre.ShownFor(_ticket) : -1f;
        _group.Alpha = age < 0f || PlaceIsTaken ? 0f : HudCentre.Alpha(_ticket);
        if (age < 0f) return;
        // It drops into its place, and leaves upwards.
        var above = MathF.Pow(1f - Maths.Clamp01(age / InTime), 3f);
        // Leaving starts at 2.95 - 0.35 = 2.6 s; at 2.775 s this is 0.5, and the body stands 7
        // higher.
        var gone = Maths.Clamp01((age - Seconds + OutTime) / OutTime);
        _body.Position = new Vector2(0f, Drop * above + Lift * gone);
        _body.Scale = new Vector2(1f + 0.38f * above);
        _rule.SizeDelta = new Vector2(40f + 420f * Maths.Rise(0.08f, 0.48f, age), 2f);
    }

    private void Begin(Entry entry)
    {
        // The tier isn't part of the entry but follows from the reward: 900 is three times the
        // base of 300, so the text says x3.
        var (tier, money) = (ChallengeRules.Tier(entry.Reward), "$" + Numbers.Sum(entry.Reward));
        var times = tier > 1 ? $"  <color=#FFB840>x{Numbers.Of(tier)}</color>" : "";
        _main.Text = $"{ChallengeRules.Label(entry.Kind)}{times}   <color=#FADB9E>+{money}</color>";
        var squad = WaveDirector.I.Live() is { HumansConnected: >= 2 };
        _kicker.Text = (squad ? $"SQUAD CHALLENGE COMPLETE  ·  {money} EACH" : "CHALLENGE COMPLETE") + (tier == ChallengeRules.MaxRepeatMultiplier ? "  ·  FINAL TIER" : "");
        // Has to come after both texts are set, since the wider of them decides how far the band
        // reaches.
        _band.SizeDelta = new Vector2(Math.Max(_main.PreferredWidth, _kicker.PreferredWidth) + 300f, 96f);
        AudioPlayer.Cue2D("UI/chime__best", Sfx.WaveEnd, 0.5f, 1.45f, 1f + (tier - 1) * 0.05f);
    }
}

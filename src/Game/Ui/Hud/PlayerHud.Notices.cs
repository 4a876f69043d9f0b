namespace Quellor;

// Good news: rewards, and stations that have opened.
public sealed partial class PlayerHud
{
    /// <summary>Seconds for which good news shows, and in which one can read it.</summary>
    private const float RewardSeconds = 3.5f, Readable = 2f;

    /// <summary>So long a station that has opened waits for the words that the wave is cleared, to be told with them.</summary>
    private const float JoinWithin = 1f;

    private readonly List<(StationKind Kind, float Since)> _opened = [];

    /// <summary>The news that shows, and for how many seconds it has.</summary>
    private (int Ticket, ToastMsg? What, float Age) _reward;

    private UiImage _toastIcon = null!;
    private UiImage _toastBand = null!;

    /// <param name="icon">Stands before the words.</param>
    /// <param name="outdated">Whether it has become untrue while it waited. Then nobody reads it.</param>
    public int ShowReward(string message, Sprite? icon, Func<bool>? outdated = null) =>
        string.IsNullOrEmpty(message) ? 0 : Tell(new ToastMsg(message, HudRules.ToastFont, icon, Outdated: outdated));

    private static int Tell(ToastMsg reward) => HudCentre.Push(CentreChannel.Notice, CentrePrio.Reward, RewardSeconds, reward.Text, reward, reward.Outdated);

    /// <summary>What a warning took away before anybody could read it is told again.</summary>
    private void TickReward()
    {
        var ticket = HudCentre.ActiveOf(CentreChannel.Notice);
        if (ticket != _reward.Ticket)
        {
            var (_, last, age) = _reward;
            _reward = (ticket, HudCentre.DataOf(ticket) as ToastMsg, 0f);
            if (last is not null && last.SeenFor + age < Readable && last.Outdated?.Invoke() != true) Tell(last with { SeenFor = last.SeenFor + age });
        }

        _reward.Age += HudCentre.Delta;
    }

    private void BuildToastIcon()
    {
        _toastIcon = UiKit.Image("ToastIcon", Root, Middle, new(1f, 0.5f), new(0f, -205f), new(40f), UiKit.Accent);
        _toastBand = UiKit.Image("ToastBand", Root, Middle, new(0.5f, 1f), Vector2.Zero, Vector2.Zero, Color.Clear, HudArt.CentreBand);
        _toastBand.Object.Transform.SiblingIndex = _toastText.Object.Transform.SiblingIndex;
        (_toastIcon.KeepAspect, _toastIcon.Enabled, _toastBand.Enabled) = (true, false, false);
    }

    /// <summary>Left of the first letter, level with the first line. All words stand on a dark band: red ones are read before red smoke, and yellow ones before sand.</summary>
    private void PlaceToastIcon(Sprite? icon)
    {
        (_toastIcon.Sprite, _toastIcon.Enabled, _toastBand.Enabled) = (icon, icon is not null, _toastText.Text.Length > 0);
        var size = _toastText.FontSize;
        _toastIcon.Rect.SizeDelta = new Vector2(Maths.Round(1.5f * size));
        var width = Math.Min(_toastText.Rect.Width, _toastText.PreferredWidth);
        _toastIcon.Rect.Position = _toastText.Rect.Position - new Vector2(width * 0.5f + 0.35f * size, 0.62f * size);
        _toastBand.Rect.Position = _toastText.Rect.Position + new Vector2(0f, 0.6f * size);
        _toastBand.Rect.SizeDelta = new Vector2(width + 12f * size, _toastText.PreferredHeight + 1.2f * size);
    }

    /// <summary>Each kind once. A run that begins in a later wave says nothing of what was open before.</summary>
    private void OnWavesCleared(int before, int now)
    {
        if (before == 0 && (now > 1 || WaveDirector.I.Live() is { startWave: > 1 })) return;
        foreach (var station in Interactable.All)
        {
            var kind = StationKinds.Of(station);
            if (kind != StationKind.None && station.opensAfterWave > before && station.opensAfterWave <= now && !_opened.Exists(one => one.Kind == kind)) _opened.Add((kind, HudCentre.Now));
        }
    }

    private void TellOpened()
    {
        // The words that it would join may be gone before anybody can read them.
        if (HudCentre.Covered) return;
        for (var i = _opened.Count - 1; i >= 0; i--)
        {
            var (kind, since) = _opened[i];
            var news = StationKinds.Name(kind) + " ENABLED!";
            // Whoever goes to a shelf at once, and stays there until the next wave, won't read those words.
            var joins = HudCentre.MergeIntoCleared(news);
            if (HudCentre.Now - since < (joins ? Readable : JoinWithin)) continue;
            if (!joins) SideNotice.Show(news, icon: StationKinds.Icon(kind));
            _opened.RemoveAt(i);
        }
    }
}

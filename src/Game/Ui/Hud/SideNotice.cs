namespace Quellor;

/// <summary>
/// News that can wait: a headline with a line and an icon, or a short list. One shows at a time, at the right where much is shown, else at
/// the top, and never over another message.
/// </summary>
[Order(late: PlayerHud.LateOrder + 20)]
public sealed partial class SideNotice : Component
{
    private const float Hold = 6f, HoldPerRow = 0.8f, FadeIn = 0.25f, FadeOut = 0.5f;
    private const int MaxRows = 4, MaxPending = 7;

    private static readonly List<Item> Pending = new(MaxPending + 1);

    private static SideNotice? _instance;

    private Item _item;
    private float _age = -1f, _life;
    private int _ticket;

    private readonly record struct Item(string Title, Func<string> Sub, string? Icon, (string Text, string Icon)[]? Rows, string? About = null, Func<bool>? Outdated = null, float SeenFor = 0f)
    {
        public bool HasRows => Rows is { Length: > 0 };

        public float Life => HasRows ? Hold + HoldPerRow * (Rows!.Length - 1) : Hold;

        public CentrePrio Prio => HudRules.ToastPrio(Title) == CentrePrio.Danger ? CentrePrio.Danger : CentrePrio.Reward;
    }

    /// <summary>One shows, or waits to.</summary>
    public static bool Showing => Pending.Count > 0 || Visible;

    public static bool Visible => _instance.Live() is { _age: >= 0f };

    /// <summary>Nothing new shows before the wave is over.</summary>
    public static bool WaitsForWave => HudRules.HoldRewardNotices(PlaceNow, HudWave.Active);

    /// <param name="title">In capitals. Its words say whether there is danger.</param>
    /// <param name="sub">The line below.</param>
    /// <param name="icon">Of <see cref="HudIcons"/>.</param>
    /// <param name="about">Takes the place of what still waits to be said about the same.</param>
    /// <param name="outdated">Whether it has become untrue while it waited. Then nobody reads it.</param>
    public static void Show(string title, string? sub = null, string? icon = null, string? about = null, Func<bool>? outdated = null) => Add(new Item(title, () => sub ?? "", icon, null, about, outdated));

    /// <param name="title">In capitals.</param>
    /// <param name="sub">For a line that changes while the notice waits.</param>
    /// <param name="icon">Of <see cref="HudIcons"/>.</param>
    /// <param name="outdated">Whether it has become untrue while it waited. Then nobody reads it.</param>
    public static void Show(string title, Func<string> sub, string? icon, Func<bool>? outdated) => Add(new Item(title, sub, icon, null, Outdated: outdated));

    /// <param name="title">In capitals.</param>
    /// <param name="rows">Of which the first four show, each with an icon of <see cref="HudIcons"/>.</param>
    public static void ShowRows(string title, params (string Text, string Icon)[] rows) => Add(new Item(title, static () => "", null, rows));

    protected override void OnLateUpdate()
    {
        if (!_panel.Exists())
        {
            if (PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
            Build(root);
        }

        if (_age < 0f && !Begin())
        {
            _group.Alpha = 0f;
            return;
        }

        _age += HudCentre.Delta;
        _group.Alpha = Math.Min(Maths.Clamp01(Math.Min(_age / FadeIn, (_life - _age) / FadeOut)), HudCentre.Alpha(_ticket));
        Place(Maths.Clamp01(_age / FadeIn));
        if (_age < _life && HudCentre.Live(_ticket)) return;

        // Something urgent came before anybody could read it.
        if (_item.SeenFor + _age < CentreRules.For(CentreChannel.Notice).min) Pending.Insert(0, _item with { SeenFor = _item.SeenFor + _age });
        HudCentre.Finish(_ticket);
        (_age, _ticket, _group.Alpha) = (-1f, 0, 0f);
    }

    protected override void OnDestroyed()
    {
        if (_panel.Exists()) _panel.Object.Destroy();
        if (_instance == this) ResetStatics();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _instance = null;
        Pending.Clear();
    }

    private static void Add(Item item)
    {
        if (!_instance.Exists()) _instance = new SceneObject("[SideNotice]").Add<SideNotice>();
        if (item.About is not null && Pending.RemoveAll(older => older.About == item.About) > 0 && !Visible) _instance.LoseTurn();
        if (Pending.Count >= MaxPending)
        {
            Pending.RemoveAt(0);
            if (!Visible) _instance.LoseTurn();
        }

        Pending.Add(item);
    }

    /// <summary>Asks for a turn, and waits for it.</summary>
    private bool Begin()
    {
        if (Pending.RemoveAll(static item => item.Outdated?.Invoke() == true) > 0) LoseTurn();
        if (Pending.Count == 0) return false;
        var next = Pending[0];
        if (PlayerHud.Silenced || WaitsForWave || (next.Prio < CentrePrio.Danger && (WaveReportPanel.AnyOpen || LiesOnUnlocks(next))))
        {
            // A turn that comes meanwhile would pass unseen.
            LoseTurn();
            return false;
        }

        if (_ticket == 0) _ticket = HudCentre.Push(CentreChannel.Notice, next.Prio, next.Life, outdated: next.Outdated);
        if (!HudCentre.Showing(_ticket))
        {
            if (HudCentre.Live(_ticket)) return false;
            Pending.RemoveAt(0);
            _ticket = 0;
            return false;
        }

        Pending.RemoveAt(0);
        (_item, _age, _life) = (next, 0f, next.Life);
        Present(next);
        AudioPlayer.Cue2D("UI/notice__side", Sfx.Beep, 0.3f, 1.35f);
        return true;
    }

    /// <summary>It was asked for one notice, and would end with it.</summary>
    private void LoseTurn()
    {
        HudCentre.Finish(_ticket);
        _ticket = 0;
    }
}

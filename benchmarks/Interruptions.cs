using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// What comes between a player and his match: fifty times on the way up, at random moments. Afterwards the match stands as it did before, and goes on.
/// </summary>
internal sealed class Interruptions
{
    public const int Count = 50;

    private static readonly string[] Steps = ["key/rightArrow", "key/leftArrow"];

    private readonly SquadClimb _climb;
    private readonly Random _chance;
    private readonly (string Name, Action Act)[] _kinds;
    private double _next;

    public Interruptions(SquadClimb climb, int seed)
    {
        (_climb, _chance) = (climb, new Random(seed));
        _kinds = [("pause", Pause), ("settings", ChangeSetting), ("lost focus", LoseFocus), ("lost pad", LosePad), ("partner", PartnerLeavesOrComes), ("save and resume", SaveAndResume)];
    }

    public int Done { get; private set; }

    /// <summary>How often there was each kind.</summary>
    public Dictionary<string, int> Tried { get; } = [];

    /// <summary>What wasn't as before.</summary>
    public List<string> Changed { get; } = [];

    private static GameSession Session => GameSession.I!;

    /// <summary>Evenly over the hundred waves, each at any moment of its wave or break.</summary>
    public void Consider()
    {
        var director = WaveDirector.I!;
        if (Done >= Count || Done >= director.CurrentWave * Count / ClimbTuning.FinalWave || director.Extracted) return;
        if (_next == 0d) _next = Clock.PreciseTime + _chance.Next(60);
        if (Clock.PreciseTime < _next) return;
        _next = 0d;
        Done++;
        var (name, act) = _kinds[_chance.Next(_kinds.Length)];
        Tried[name] = Tried.GetValueOrDefault(name) + 1;
        var (wave, before) = (director.CurrentWave, State());
        act();
        _climb.StepFor(0.3f);
        if (State() is var after && after != before) Changed.Add($"{name} in wave {wave}: {before} became {after}");
        // Time also stands still while a film introduces somebody.
        for (var left = 10; left > 0 && MatchCuts.I is { CutPlaying: true }; left--) _climb.StepFor(0.5f);
        if (Clock.Scale == 0f || Session.IsPaused || MenuScreen.HasHands || PlayerCombat.Local!.Disabled)
            Changed.Add($"{name} in wave {wave} has left the player without hands: {(Session.IsPaused ? "paused" : "not paused")}, time {Clock.Scale}, {MenuScreen.Top?.GetType().Name ?? "no menu"}");
    }

    /// <summary>What no interruption may take or give. The companion of a partner who has left stays with the player for a while; his own comes first.</summary>
    private static string State()
    {
        var player = PlayerCombat.Local!;
        return $"{string.Join('/', player.slots.Select(static gun => $"{gun.data.Name} {gun.Tier}"))}, {(CompanionAI.For(player) is { } own ? $"{own.kind} {own.UpgradeTier}" : "alone")}";
    }

    private void Pause()
    {
        Session.SetPaused(true);
        _climb.StepFor(_chance.Next(1, 20));
        Session.SetPaused(false);
    }

    /// <summary>One option anywhere in the menu, with the keys.</summary>
    private void ChangeSetting()
    {
        Session.SetPaused(true);
        _climb.StepFor(0.3f);
        SettingsMenu.Open();
        _climb.StepFor(0.3f);
        var tabs = Enum.GetValues<SettingsMenu.Tab>();
        Scenes.FindFirst<SettingsMenu>()!.Show(tabs[_chance.Next(tabs.Length)]);
        var rows = Scenes.FindObject("SettingsRows")!.Transform.Children.ToArray().Select(static row => row.Object.GetInChildren<UiSelectable>()).Where(static row => row is MenuChoice or UiSlider).ToArray();
        UiEvents.Select(rows[_chance.Next(rows.Length)]!.Object);
        Press(Steps[_chance.Next(Steps.Length)]);
        SettingsMenu.CloseIfOpen();
        _climb.StepFor(0.3f);
        Session.SetPaused(false);
    }

    private void LoseFocus()
    {
        InputDevices.ReleaseAll();
        Loop.Focus(false);
        _climb.StepFor(_chance.Next(1, 20));
        Loop.Focus(true);
        _climb.StepFor(0.3f);
        if (Session.IsPaused) Session.SetPaused(false);
    }

    /// <summary>In the middle of a movement; it comes back later.</summary>
    private void LosePad()
    {
        var pad = Gamepad.Connect("Pad");
        pad.Feed("leftStick", new Vector2(0.4f, 1f));
        pad.Feed("rightTrigger", 1f);
        _climb.StepFor(_chance.Next(1, 5));
        pad.Disconnect();
        _climb.StepFor(_chance.Next(1, 5));
        if (Session.IsPaused) Session.SetPaused(false);
    }

    private void PartnerLeavesOrComes()
    {
        if (_climb.Partner is not { } partner) return;
        if (partner.Get(static () => GameSession.I.Exists()))
        {
            partner.Do(static () => GameSession.I!.Leave());
            _climb.StepFor(2f);
        }
        else Rejoin(partner);
    }

    private void Rejoin(Partner partner)
    {
        TwoPlayers.Join(partner);
        for (var left = 60; left > 0 && partner.Get(static () => !PlayerCombat.Local.Exists()); left--) _climb.StepFor(0.5f);
        if (partner.Get(static () => !PlayerCombat.Local.Exists())) Changed.Add($"the partner didn't get in again: {string.Join(" / ", partner.Lines.TakeLast(6))}");
    }

    /// <summary>Through the menu and back. Who may not leave in the middle of a wave leaves after it.</summary>
    private void SaveAndResume()
    {
        var map = MapCatalog.ForScene(_climb.Map)!.id;
        while (WaveDirector.I!.WavesCleared == 0) _climb.PlaySecond();
        if (!RunSaveRuntime.BetweenWaves && RunSave.Peek(map) is null) RunSaveRuntime.I!.ArmLeaveAfterWave();
        else Session.Leave();
        _climb.StepFor(1f);
        while (GameSession.I.Exists()) _climb.PlaySecond();
        _climb.StepFor(1f);
        var cleared = RunSave.Peek(map)?.wavesCleared;
        if (_climb.Partner is { } partner)
        {
            partner.Do(static () => ConfirmDialog.CloseAll());
            NetSession.Ensure().HostLan(NetSession.DefaultPort);
            TwoPlayers.Join(partner);
            _climb.StepFor(1f);
        }

        if (!RunSave.BeginResume(map)) throw new InvalidOperationException($"{map}: the run wasn't saved.");
        if (_climb.Partner is null) Scenes.LoadNow(_climb.Map);
        else NetSession.I!.LoadMatch(_climb.Map);
        for (var left = 60; left > 0 && !PlayerCombat.Local.Exists(); left--) _climb.StepFor(0.5f);
        _climb.StepFor(2f);
        if (WaveDirector.I!.WavesCleared != cleared) Changed.Add($"{cleared} waves were cleared, {WaveDirector.I.WavesCleared} are after the resume");
    }

    private void Press(string key)
    {
        InputDevices.Feed(key, 1f);
        _climb.StepFor(0.1f);
        InputDevices.Feed(key, 0f);
        _climb.StepFor(0.1f);
    }
}

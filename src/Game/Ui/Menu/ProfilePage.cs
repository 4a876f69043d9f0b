/*
 * Shows the player's career, callsign and loadout on the left, his best wave on each map beside
 * it, and the ladder of ranks on the right. Build creates the three columns once and wires how the
 * selection moves between them. Refresh fills in the values, both on opening and when a page above
 * is closed, and ends with RefreshLadder.
 */
using System.Globalization;

namespace Quellor;

/// <summary>How far the player has come, on which maps, and what every rank opens.</summary>
public sealed partial class ProfilePage : MenuPage
{
    private const float OwnWidth = 440f, BestWidth = 220f, Between = 32f;

    /// <summary>
    /// In the order of the captions in Build, which the counts in Refresh must keep.
    /// </summary>
    private readonly LocText[] _lifetime = new LocText[3];
    private readonly List<(MapInfo Map, LocText Name, LocText Wave)> _best = [];
    private RankPlate _ownRank = null!;
    private TextField _callsign = null!;
    private UiButton _sidearm = null!;

    public override string Stage => "Profile";

    protected override string Title => "RANK";

    /// <summary>What comes next, in the list.</summary>
    protected override UiSelectable First => NextLine.Row;

    /// <summary>
    /// Runs while the game loads, so the entry is in the hub before any page of this type exists.
    /// </summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 10, "RANK & UNLOCKS", static () => Open<ProfilePage>()) { Name = "Profile", Icon = HudIcons.Rank });

    protected override void Build()
    {
        // Rows for fingers need the room.
        var own = Choices(190f, OwnWidth, MenuKit.ForFingers ? 4f : 14f);
        _ownRank = RankPlate.Create(own);
        own.Heading("CAREER");
        var facts = own.Grid(3);
        ReadOnlySpan<string> captions = ["RUNS", "KILLS", "WAVES"];
        for (var i = 0; i < captions.Length; i++) MenuSkin.OneLine(_lifetime[i] = facts.Fact(captions[i]));
        own.Heading("CALLSIGN");
        _callsign = TextField.Create(own, "CALLSIGN", PadKeypad.CallsignChars, GameSettings.CallsignMax, text =>
        {
            GameSettings.SetCallsign(text);
            // Reads the setting back, so the field shows what was really kept and not what was
            // typed.
            _callsign.Text = GameSettings.ChosenCallsign;
        });
        _callsign.Input.Placeholder!.Text = GameSettings.DefaultCallsign;

        if (!MenuKit.ForFingers) own.Heading("SOLDIER");
        var rows = own.Column(2f);
        // The order here is the order in which the selection moves. The sidearm's row starts
        // without words, because Refresh writes the chosen gun into it.
        UiSelectable[] ways =
        [
            _callsign.Input, PrestigeRow.Create(rows), Row(rows, "Outfit", "OUTFIT", OpenFrom<OutfitsPage>), _sidearm = Row(rows, "Secondary", "", OpenFrom<SecondaryPage>),
            Row(rows, "Briefings", "BRIEFINGS", static () => Brief(rank: 0)),
        ];

        BuildBest(Choices(190f, BestWidth, 4f));
        BuildLadder();
        // The ladder has to be built by now, since its rows are linked here. They lead left to the
        // callsign. The way right is left to RefreshLadder, as it changes with the player's rank.
        MenuKit.Chain(ways);
        foreach (var way in ways) way.Walk = UiWalk.Explicit;
        foreach (var line in _ladder) line.Row.Left = _callsign.Input;
        _ways = ways;
    }

    protected override void OnOpened()
    {
        Refresh();
        base.OnOpened();
    }

    /// <summary>
    /// A page opened from here may have changed what is shown, such as the sidearm.
    /// </summary>
    protected override void OnUncovered() => Refresh();

    private static void OpenFrom<T>() where T : MenuScreen, new()
    {
        MenuSound.Confirm();
        Open<T>();
    }

    /// <summary>
    /// Comes from a ladder row with its rank, or from the BRIEFINGS row with 0.
    /// </summary>
    private static void Brief(int rank)
    {
        MenuSound.Confirm();
        UnlockBriefing.OpenArchive(rank);
    }

    private void BuildBest(UiRect column)
    {
        // Moves the column 440 + 32 = 472 to the right, past the player's own.
        column.Object.Get<UiRect>()!.Position += new Vector2(OwnWidth + Between, 0f);
        column.Heading("BEST WAVE");
        foreach (var map in MapCatalog.All)
        {
            var line = column.Line(38f);
            var (name, wave) = (line.Text(UiTheme.TypeRole.Caption), line.Text(UiTheme.TypeRole.Label, align: TextAlign.Right));
            (name.Wrap, wave.Wrap, wave.Rect.Grow) = (false, false, 1f);
            _best.Add((map, name, wave));
        }
    }

    private void Refresh()
    {
        var data = Profile.D;
        _ownRank.Refresh();
        _callsign.Text = GameSettings.ChosenCallsign;
        MenuKit.LabelOf(_sidearm).Text = $"SIDEARM  ·  {MapRewardGuns.GunTitle(MapRewardGuns.SecondaryWeapon)}";
        // Kills and waves take the larger of the booked number and the achievement's counter: 500
        // booked and 530 counted show 530. Runs are shown as booked.
        ReadOnlySpan<long> counts = [data.runs, Done(LiveStat.Kills, data.kills), Done(LiveStat.WavesCleared, data.wavesCleared)];
        for (var i = 0; i < counts.Length; i++) _lifetime[i].Text = counts[i].ToString("N0", CultureInfo.InvariantCulture);
        foreach (var (map, name, wave) in _best)
        {
            // Name and wave are judged apart: a locked map hides its name, and a best of 0 shows a
            // dash.
            var best = Profile.BestWave(map);
            (name.Text, wave.Text) = (map.Unlocked ? map.displayName : "CLASSIFIED", best > 0 ? Numbers.Of(best) : "–");
            name.Color = map.Unlocked ? UiKit.Ink : UiTheme.InkFaint;
            wave.Color = best > 0 ? UiTheme.Accent : UiTheme.InkFaint;
        }

        RefreshLadder();

        // The profile books whole runs only. What was done in those that he left counts, too.
        static long Done(LiveStat stat, int booked) => Math.Max(booked, Achievements.Value(LiveRuz.D.achievements, Achievements.KeyOf(stat)!));
    }
}

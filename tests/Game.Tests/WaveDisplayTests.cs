/*
 * Brings the game to a certain moment of a wave or a break and reads what the player is shown
 * there: marks over comrades, banners, side notices, the ready hint and the wave report. The tests
 * drive WaveDirector, the wallet or PlayerHud directly, step the loop so that the display follows,
 * and find its texts by the names of their objects and parents; whoever renames those objects has
 * to change these lookups too. Two tests play a match with a partner and step it through
 * Partner.Play.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class WaveDisplayTests : GameTest
{
    /// <summary>However high the player looks: who is behind him stands at the lower rim, who is before him never under what is told, and all names are whole.</summary>
    /// <param name="ahead">Metres.</param>
    [Theory]
    [InlineData(-6f)]
    [InlineData(8f)]
    public void Marks_over_comrades_can_always_be_read(float ahead)
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman];
        Loop.Start("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f);
        var player = PlayerCombat.Local!;
        var (mates, root) = (CompanionAI.All.ToArray(), PlayerHud.Local!.Root!);
        Assert.NotEmpty(mates);
        var from = player.Transform.Position;
        for (var pitch = -30f; pitch <= 30f; pitch += 3f)
        {
            player.motor!.SetLook(player.motor.Yaw, pitch);
            // They are put in place anew for each pitch. A negative distance puts them behind him:
            // with -6 the first stands 6 m straight behind, the second 1.5 m to the side of that.
            for (var i = 0; i < mates.Length; i++) mates[i].Transform.Position = from + player.Transform.Forward * ahead + player.Transform.Right * (1.5f * i);
            PlayerHud.Local.ShowBanner("HEAVY INBOUND - NORTH GATE", "PREPARE: 5 s", 4f);
            Loop.StepFor(0.05f);
            var title = Scenes.FindAll<LocText>().Find(static text => text.Object.Name == "Title" && text.Rect.Parent!.Object.Name == "Banner")!;
            var marks = root.Transform.Find("Mates")!.Children.ToArray().Where(static mark => mark.Object.Active).ToArray();
            Assert.Equal(mates.Length, marks.Length);
            foreach (var mark in marks)
            {
                var box = BoxOf(root, mark.Find("Label")!.Object.Get<UiText>()!);
                // Each label has to lie wholly inside the root. For comrades behind him its upper
                // edge must also stay below 45 % of the height, as y counts upwards.
                Assert.True(box.x0 >= 0f && box.x1 <= root.Size.X && box.y0 >= 0f && box.y1 <= root.Size.Y && (ahead > 0f || box.y1 < 0.45f * root.Size.Y), $"{pitch}: {box}");
                Assert.False(box.Overlaps(BoxOf(root, title), 0f), $"{pitch}: {box}");
            }
        }
    }

    private static HudBox BoxOf(UiRect root, UiText text)
    {
        // The box is built from the text's width and font size and not from its rect, which may be
        // larger than what is written. A text 100 wide with size 20 around (200, 50) gives 150 to
        // 250 across and 40 to 60 up.
        var (middle, half) = (root.From(text.Rect, 0.5f * text.Rect.Size), 0.5f * new Vector2(text.PreferredWidth, text.FontSize));
        return new HudBox(middle.X - half.X, middle.Y - half.Y, middle.X + half.X, middle.Y + half.Y);
    }

    /// <summary>The display names the key for it, and he may not have bought anything yet.</summary>
    [Fact]
    public void Whoever_is_not_ready_after_all_has_the_rest_of_the_break()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var director = WaveDirector.I!;
        director.BeginIntermission(2, 40f);
        Press("key/enter", after: 1f);
        Assert.Equal("TO CANCEL", Hint());
        Assert.InRange(director.IntermissionTimeLeft, 3f, DirectorTuning.ReadySkipTo);
        Press("key/enter", after: 1f);
        Assert.Equal("TO READY", Hint());
        // The 40 s break counts on as if it had never been cut: about two seconds have been
        // played, so some 38 are left.
        Assert.InRange(director.IntermissionTimeLeft, 36f, 39f);
        Press("key/enter", after: 6f);
        // Of the 40 s only about eight are over, so it is the third press that has brought the
        // wave.
        Assert.Equal(WavePhase.Active, director.Phase);

        static string Hint() => Scenes.FindAll<LocText>().Find(static text => text.Object.Name == "Hint" && text.Rect.Parent!.Object.Name == "WavePanel")!.Text;
    }

    [Fact]
    public void A_station_that_opens_is_told_with_the_cleared_wave()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        Scenes.FindAll<Armory>().Find(station => station.kind == ArmoryKind.Support)!.opensAfterWave = 3;
        WaveDirector.I!.BeginIntermission(3, 1f);
        Loop.StepFor(6f, 1f / 30f);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.5f, 1f / 30f);
        var banner = Scenes.FindAll<LocText>().Find(text => text.Object.Name == "Sub" && text.Rect.Parent!.Object.Name == "Banner")!;
        Assert.Contains("SUPPORT ARMORY ENABLED!", banner.Text, StringComparison.Ordinal);
    }

    /// <param name="after">Seconds from the end of the last wave until he is there. He has read nothing by then.</param>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.6f)]
    public void Whoever_shops_until_the_next_wave_reads_what_has_opened_but_no_more_that_the_last_one_is_cleared(float after)
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        HudPrefs.SetMode(HudMode.Full);
        Scenes.FindAll<Armory>().Find(station => station.kind == ArmoryKind.Support)!.opensAfterWave = 3;
        WaveDirector.I!.BeginIntermission(3, 1f);
        Loop.StepFor(6f, 1f / 30f);
        // At 0 the display is silenced before the wave ends, so nothing of its banner can show; at
        // 0.6 it has had that long. The same holder holds again further down, and the one Release
        // has to undo both.
        if (after == 0f) PlayerHud.Silenced.Hold(this);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(after, 1f / 30f);
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(20f, 1f / 30f);
        WaveDirector.I.BeginIntermission(4, 1f);
        Loop.StepFor(2f, 1f / 30f);
        PlayerHud.Silenced.Release(this);
        HashSet<string> said = [];
        for (var step = 0; step < 100; step++)
        {
            Loop.StepFor(0.1f, 1f / 30f);
            // News may come up in either of the two places, and a group more than half opaque
            // counts as read. The set keeps each title once, however many of the 100 looks find
            // it.
            foreach (var piece in (ReadOnlySpan<string>)["Banner", "SideNotice"])
                if (Scenes.FindAll<CanvasGroup>().Find(group => group.Object.Name == piece) is { Alpha: > 0.5f } shown) said.Add(shown.Transform.Find("Title")!.Object.Get<UiText>()!.Text);
        }

        Assert.Equal(["SUPPORT ARMORY ENABLED!"], said);
    }

    [Fact]
    public void A_cleared_wave_is_told_before_its_report_also_after_a_double_kill()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        WaveDirector.I!.StartWave(2);
        Loop.StepFor(6f, 1f / 30f);
        // Two kills paid without a step between them make a double kill, which is already there
        // when the wave is cleared.
        for (var kills = 0; kills < 2; kills++) PlayerCombat.Local!.wallet!.Add(40, PayKind.Kill);
        WaveDirector.I.CompleteWave();
        List<CentreChannel> told = [];
        for (var step = 0; step < 50; step++)
        {
            // Keeps the order in which the channels are first seen active, each of them once; 50
            // looks at 0.1 s cover five seconds.
            foreach (var channel in (ReadOnlySpan<CentreChannel>)[CentreChannel.MultiKill, CentreChannel.Banner, CentreChannel.Report])
                if (HudCentre.ActiveOf(channel) != 0 && !told.Contains(channel)) told.Add(channel);
            Loop.StepFor(0.1f, 1f / 30f);
        }

        Assert.Equal([CentreChannel.MultiKill, CentreChannel.Banner, CentreChannel.Report], told);
    }

    [Fact]
    public void Whoever_comes_back_from_the_menu_to_a_fight_that_went_on_reads_no_old_news()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        // A running director could bring news of its own.
        WaveDirector.I!.Enabled = false;
        GameSession.I!.SetPaused(true);
        for (var wave = 1; wave < 5; wave++)
        {
            PlayerHud.Local!.ShowBanner($"WAVE {wave} CLEARED", "", 3.5f);
            Partner.Play(8f, 0.1f);
        }

        GameSession.I.SetPaused(false);
        Partner.Play(0.5f);
        Assert.False(HudCentre.AnyImportant);
    }

    [Fact]
    public void A_guest_reads_a_report_too()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(2);
        Partner.Play(0.5f);
        var wallet = GameSession.I!.players[1].wallet!;
        // Taken before the wave is completed, so that the difference is what the completion has
        // paid the guest. It is then compared with the text on the guest's own display.
        var before = wallet.LifetimeEarned;
        WaveDirector.I.CompleteWave();
        Partner.Play(6f);
        Assert.Equal($"+${wallet.LifetimeEarned - before}", partner.Get(static () => Scenes.FindAll<LocText>().Find(text => text.Object.Name == "Total")!.Text));
    }

    [Fact]
    public void The_report_lists_what_a_wave_paid()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        WaveDirector.I!.ServerSetBreak(30f);
        var wallet = PlayerCombat.Local!.wallet!;
        wallet.Add(200, new PayReason(PayKind.Kills, "40"));
        // Kills paid by themselves open no report; it takes the payments that follow, led by the
        // wave's. This first $200 also stays out of the total below: 300 + 135 + 200 = 635.
        Assert.False(WaveReportPanel.AnyOpen);
        wallet.Add(300, new PayReason(PayKind.Wave, "12"));
        wallet.Tell(new PayReason(PayKind.Time, "91.5s"));
        wallet.Add(135, new PayReason(PayKind.Headshots, "9"));
        wallet.Add(200, new PayReason(PayKind.Kills, "40"));
        Assert.True(WaveReportPanel.AnyOpen);
        Loop.StepFor(5f, 1f / 30f);
        Assert.Equal(["TIME 91.5s ", "WAVE 12 +$300", "KILLS 40 +$200", "HEADSHOTS 9 +$135"], Rows());
        Assert.Equal("+$635", Scenes.FindAll<LocText>().Find(text => text.Object.Name == "Total")!.Text);
        Loop.StepFor(6f, 1f / 30f);
        Assert.False(WaveReportPanel.AnyOpen);

        static List<string> Rows()
        {
            var texts = Scenes.FindAll<LocText>().FindAll(text => text.Enabled && text.Object.Name is "Line" or "Value" or "Amount" && text.Rect.Parent!.Object.Name == "WaveReport");
            // Texts at one height make a row, and as y counts upwards the descending order reads
            // from top to bottom. The time has no amount, but its empty text is joined too, hence
            // the blank at the end of "TIME 91.5s ".
            return [.. texts.Where(text => text.Enabled).GroupBy(text => text.Rect.Position.Y).OrderByDescending(row => row.Key).Select(row => string.Join(' ', row.Select(text => text.Text)))];
        }
    }
}

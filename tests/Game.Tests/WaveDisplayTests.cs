using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class WaveDisplayTests : GameTest
{
    [Theory]
    [InlineData(500f, 300f, 5f, 500f, 300f, true)]
    [InlineData(40f, 300f, 5f, 70f, 313f, false)]         // just inside the margin counts as outside
    [InlineData(2000f, 500f, 5f, 930f, 500f, false)]
    [InlineData(500f, 500f, -5f, 500f, 70f, false)]       // behind: look down, or turn round
    [InlineData(700f, 500f, -5f, 70f, 500f, false)]       // behind and seen mirrored
    public void Markers_stay_within_the_picture(float x, float y, float ahead, float shownX, float shownY, bool inside)
    {
        Assert.Equal(inside, WorldMarkers.Pin(new Vector3(x, y, ahead), new Vector2(1000f), out var at, out _));
        Assert.Equal((shownX, shownY), (MathF.Round(at.X), MathF.Round(at.Y)));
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

    [Fact]
    public void A_cleared_wave_is_told_before_its_report_also_after_a_double_kill()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        WaveDirector.I!.StartWave(2);
        Loop.StepFor(6f, 1f / 30f);
        for (var kills = 0; kills < 2; kills++) PlayerCombat.Local!.wallet!.Add(40, PayKind.Kill);
        WaveDirector.I.CompleteWave();
        List<CentreChannel> told = [];
        for (var step = 0; step < 50; step++)
        {
            foreach (var channel in (ReadOnlySpan<CentreChannel>)[CentreChannel.MultiKill, CentreChannel.Banner, CentreChannel.Report])
                if (HudCentre.ActiveOf(channel) != 0 && !told.Contains(channel)) told.Add(channel);
            Loop.StepFor(0.1f, 1f / 30f);
        }

        Assert.Equal([CentreChannel.MultiKill, CentreChannel.Banner, CentreChannel.Report], told);
    }

    [Fact]
    public void A_guest_reads_a_report_too()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(2);
        Partner.Play(0.5f);
        var wallet = GameSession.I!.players[1].wallet!;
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
            return [.. texts.Where(text => text.Enabled).GroupBy(text => text.Rect.Position.Y).OrderByDescending(row => row.Key).Select(row => string.Join(' ', row.Select(text => text.Text)))];
        }
    }
}

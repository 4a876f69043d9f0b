/*
 * Walks through the menu's pages with one profile that keeps growing, and yields a name for each
 * picture. Experience, bought tracks, best waves and badges pile up as Play goes on, so a page
 * shows what the steps before it left behind, and moving a step changes the later pictures. Look
 * swaps one page for the next; the partner's page, the badge dialogs and the final report are
 * opened without it.
 */
namespace Quellor.Content;

/// <summary>Prestige with nothing, half and all of it spent, closed, and a partner's; the badges; the rank page of somebody new and somebody old; the sidearms.</summary>
public sealed class Prestige : Shot
{
    public override string Name => "prestige";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return Look<ProfilePage>("rank-new");
        yield return Look<PrestigePage>("locked");
        Profile.AddXP(Profile.XpForRank(96));
        yield return Look<PrestigePage>("nothing");
        PrestigeWeb.BuyTo(PrestigeTrack.PlayerHealth, 6);
        PrestigeWeb.BuyTo(PrestigeTrack.WeaponDamage, 6);
        PrestigeWeb.BuyTo(PrestigeTrack.PlayerArmor, 3);
        PrestigeWeb.BuyTo(PrestigeTrack.SquadRevive, 2);
        yield return Look<PrestigePage>("half");
        var partner = new PrestigeBuild();
        partner.Load([2, 0, 1, 8, 9, 5, 3, 0, 0], 60);
        // The partner's page is opened without Look, which would have closed the half-spent page,
        // so that is done here.
        MenuScreen.Top!.Close();
        PrestigePage.OpenPartner(partner, "NIGHTOWL");
        Run(0.6f);
        yield return "partner";

        // The key ends in a scene name, as in the loop over MapCatalog.All below, which raises the
        // maps it covers to 100.
        foreach (var (map, wave) in ((string, int)[])[("Zirodidez", 101), ("Redline", 64), ("Dustline", 51), ("Rimeyard", 23)]) Preferences.Set($"zorvik.best.{map}", wave);
        MapRewardGuns.Reload();
        MapRewardGuns.SelectSecondary(1);
        yield return Look<SecondaryPage>("sidearm");
        (Profile.D.runs, Profile.D.kills, Profile.D.wavesCleared) = (231, 48_874, 3_161);
        yield return Look<ProfilePage>("rank-old");
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        foreach (var best in MapCatalog.All) Preferences.Set($"zorvik.best.{best.sceneName}", 100);
        PrestigeWeb.ReportWave(100);
        PrestigeWeb.AutoSpend();
        yield return Look<PrestigePage>("all");
        MenuScreen.Top!.Close();
        // The scenes are marked again on every turn because a Reset lies between one badge and the
        // next. The question is only pictured: CloseAll puts it away and Reset is called directly.
        for (var badge = 1; badge <= MapBadgeRules.Max; badge++)
        {
            foreach (var scene in MapBadges.Scenes) Preferences.Set($"zorvik.extracted.{scene}", 1);
            MapBadgeDialogs.Open();
            Run(0.6f);
            yield return $"badge-{badge}-question";
            ConfirmDialog.CloseAll();
            MapBadges.Reset();
            Run(1.5f);
            yield return $"badge-{badge}-hub";
        }

        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { mapName = "Zirodidez", wave = 17, wavesCleared = 16, kills = 214, xpAtStart = 3_900, xpEnd = 4_100 }, host: true, skipBeat: true);
        Run(6f);
        yield return "badge-report";
    }

    private static string Look<T>(string name) where T : MenuScreen, new()
    {
        // Closes the page of the last call, so that pages don't pile up. With the main menu on top
        // nothing is closed.
        if (MenuScreen.Top is not MainMenu) MenuScreen.Top!.Close();
        MenuScreen.Open<T>();
        Run(0.8f);
        return name;
    }
}

/*
 * Leads one player's profile through the menu, from a newcomer's hub to the loading screen, and
 * stops at each page on the way. Play is one long story whose order matters: XP, kills and
 * purchases pile up in the profile, and later pictures show what earlier steps left behind. Each
 * page is closed, or another shown, before the next picture. After the dialog the menu is switched
 * off, and the pause menu and the reports stand on an object of their own.
 */
namespace Quellor.Content;

/// <summary>Everything between the start of the program and the first step on a map.</summary>
public sealed class MenuPages : Shot
{
    public override string Name => "menu";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    /// <summary>
    /// A new summary at each call. Its numbers have to agree with each other: 3,900 XP at the start
    /// and 3,215 gained make 7,115 at the end, and wave 17 was reached with 16 cleared.
    /// </summary>
    private static RunSummary Run17 => new()
    {
        mapName = "Zirodidez", wave = 17, wavesCleared = 16, newBest = true, previousBest = 9, checkpointUnlocked = 10, kills = 214, headshots = 61, shots = 1_830, hits = 742,
        moneyEarned = 48_250, seconds = 1_734.6f, xpGained = 3_215, xpAtStart = 3_900, xpEnd = 7_115,
        killer = new KillerRecord(DeathCause.Gunfire, EnemyRole.Flanker, "Stalker", downed: true),
    };

    /// <summary>
    /// Goes on where Run17 ends: 7,115 and 48,100 make 55,215. The extraction took 12,887 seconds
    /// against 13,402 before, so it counts as a new best.
    /// </summary>
    private static RunSummary Won => new()
    {
        mapName = "Zirodidez", wave = 100, wavesCleared = 100, newBest = true, previousBest = 71, kills = 2_255, headshots = 702, shots = 21_400, hits = 11_930,
        moneyEarned = 412_300, seconds = 12_907f, xpGained = 48_100, xpAtStart = 7_115, xpEnd = 55_215,
        extracted = true, extractSeconds = 12_887f, extractPreviousBest = 13_402f, extractNewBest = true, extractions = 2,
    };

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return "hub-new";
        // The same 3,900 that Run17 gives as its XP at the start.
        Profile.AddXP(3_900);
        GunProgress.AddKills(EnemyLoadout.W("Kestrel"), 21);
        (Profile.D.runs, Profile.D.kills, Profile.D.wavesCleared) = (23, 1_874, 161);
        Preferences.Set("zorvik.best.Zirodidez", 17);
        var menu = Scenes.FindFirst<MainMenu>()!;
        Run(1f);
        menu.ShowPage(MainMenu.Page.Hub);
        Run(0.6f);
        yield return "hub";
        menu.ShowPage(MainMenu.Page.Maps);
        Run(1.5f);
        yield return "maps";
        menu.ShowPage(MainMenu.Page.Profile);
        Run(1.5f);
        yield return "profile";
        menu.ShowPage(MainMenu.Page.Host);
        Run(1.5f);
        yield return "host";
        menu.ShowPage(MainMenu.Page.Join);
        Run(1.5f);
        yield return "join";
        menu.ShowPage(MainMenu.Page.Hub);
        Run(1.5f);
        MenuScreen.Open<CompanionsPage>();
        Run(0.6f);
        yield return "squad";
        MenuScreen.Find<CompanionsPage>()!.Close();
        // Adds just what is missing, so that XP lands on the threshold of rank 96 whatever earlier
        // steps have added. The prestige purchases come after it.
        Profile.AddXP(Profile.XpForRank(96) - Profile.XP);
        PrestigeWeb.BuyTo(PrestigeTrack.PlayerHealth, 6);
        PrestigeWeb.BuyTo(PrestigeTrack.PlayerArmor, 3);
        PrestigeWeb.BuyTo(PrestigeTrack.SquadRevive, 9);
        MenuScreen.Open<PrestigePage>();
        Run(0.6f);
        yield return "prestige";
        MenuScreen.Find<PrestigePage>()!.Close();
        MenuScreen.Open<OutfitsPage>();
        Run(1.6f);
        yield return "outfit";
        PlayerOutfits.Select(OutfitDefs.Founder);
        Run(0.2f);
        yield return "outfit-founder";
        // The standard outfit is put back, so that the founder's does not stay on in later
        // pictures.
        PlayerOutfits.Select(OutfitDefs.Standard);
        MenuScreen.Find<OutfitsPage>()!.Close();
        menu.ShowPage(MainMenu.Page.Maps);
        Run(1.5f);
        yield return "maps-veteran";
        menu.ShowPage(MainMenu.Page.Hub);
        // Nobody answers this question; CloseAll takes it away after the picture, and both actions
        // can therefore be null.
        ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true);
        Run(0.6f);
        yield return "dialog";
        ConfirmDialog.CloseAll();
        menu.Object.SetActive(false);
        var pause = PauseMenu.Create(new SceneObject("Session").Transform);
        pause.Show(PauseMenu.Role.Solo, "SOLO  ·  ZIRODIDEZ  ·  WAVE 7", frozen: true);
        Run(0.6f);
        yield return "pause";
        pause.Hide();
        Profile.AddXP(3_215);
        var report = GameOverPanel.Create(pause.Transform);
        report.Show(Run17, host: true, skipBeat: false);
        // One report is caught twice while it plays: at 4.2 seconds for the promotion, and 6
        // seconds later when it has had 10.2 in all. A change to its timing may need new numbers
        // here.
        Run(4.2f);
        yield return "promotion";
        Run(6f);
        yield return "report";
        report.SetPartner(new PartnerSummary("NIGHTOWL", 187, 44, 2_104, 690, 39_800, 2_940, 16, badge: 2));
        report.SetDamageShare("DAMAGE  GUN 81%  ·  KIT 12%  ·  AIR 7%");
        Run(0.1f);
        yield return "report-coop";
        report.Object.Destroy();
        // A new panel instead of a second Show, so that the partner and the damage shares given to
        // the first one are not carried over.
        report = GameOverPanel.Create(pause.Transform);
        report.Show(Won, host: true, skipBeat: true);
        Run(10f);
        yield return "report-won";
        MenuScreen.Open<ShareCardScreen>(prepare: static card => card.Run = Won);
        Run(0.6f);
        yield return "share";
        MenuScreen.Find<ShareCardScreen>()!.Close();
        report.Object.Destroy();
        // Comes last, since it starts to leave the menu for a map. Only 0.8 seconds pass, to catch
        // the loading screen itself.
        LoadingScreen.Begin(MapCatalog.Get("zirodidez"));
        Run(0.8f);
        yield return "loading";
    }
}

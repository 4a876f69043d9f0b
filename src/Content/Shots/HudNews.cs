/*
 * Brings up the messages of a match one after another and hands back names for pictures of them.
 * Most go through OnEachScreen, which repeats a moment on the three screens and then restores the
 * size. Play first stays in a long break, where nothing disturbs the notices, and starts a wave
 * only for the last part. The waits between the messages let one go before the next comes, so they
 * have to outlast it.
 */
namespace Quellor.Content;

/// <summary>What the display tells of the squad and of the player's progress: the last one standing, notices, promotions, the scoreboard.</summary>
public sealed class HudNews : Shot
{
    private static readonly (int Width, int Height)[] Screens = [(1920, 1080), (960, 1040), (3440, 1440)];
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    public override string Name => "hud-news";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman];
        Scenes.LoadNow("Zirodidez");
        Run(1f);
        var (player, director) = (PlayerCombat.Local!, WaveDirector.I!);
        player.motor!.Teleport(Yard, 90f);
        // The player can't be hurt from here on, which is why he is the one left standing when the
        // squad falls at the end.
        player.health!.Invulnerable.Hold(player);
        // The break is far longer than all the notices take, so that no wave starts before
        // StartWave below.
        director.BeginIntermission(12, 600f);
        Run(1f);
        // The scoreboard shows while the key is down, so it is held over all three screens.
        InputDevices.Feed("key/tab", 1);
        Run(0.5f);
        foreach (var picture in OnEachScreen("scoreboard")) yield return picture;
        InputDevices.Feed("key/tab", 0);
        Run(0.5f);

        foreach (var mode in (HudMode[])[HudMode.Full, HudMode.Clean])
        {
            HudPrefs.SetMode(mode);
            var name = HudPrefs.ModeNames[(int)mode].ToLowerInvariant();
            SideNotice.Show("CONNECTION LOST", "Playing solo. Your companions take over.", HudIcons.Squad);
            Run(2f);
            foreach (var picture in OnEachScreen("notice-" + name)) yield return picture;
            Run(5f);
            SideNotice.ShowRows("PRESTIGE", [.. PrestigeWebData.NoticeRows([12, 6, 11, 11, 11, 6, 11, 11, 5]).Select(static row => (row, HudIcons.Perks))]);
            Run(2f);
            yield return "rows-" + name;
            Run(8f);
        }

        CornerNotice.Show("RUN SAVED", "WAVE 11 CLEARED");
        Run(1f);
        foreach (var picture in OnEachScreen("corner")) yield return picture;
        Run(3f);
        Profile.AddXP(260);
        PromotionHud.AddXp(260);
        foreach (var (rank, count) in ((int, int)[])[(12, 1), (20, 2), (31, 6)])
        {
            // The unlocks are samples and not those of the rank: all of ranks 2 to 61 are put in
            // one row, and for rank 20 the first 20 are skipped and the next 2 taken.
            PromotionHud.Enqueue(new PromotionHud.Promotion(rank - 1, rank, [.. Enumerable.Range(2, 60).SelectMany(UnlockKinds.InfoAt).Skip(rank).Take(count)]));
            // The first picture catches the notice 0.25 s after it was queued, the second one at
            // 2.45 s, when it has settled.
            Run(0.25f);
            yield return $"promotion-{count}-strikes";
            Run(2.2f);
            yield return $"promotion-{count}";
            Run(6f);
        }

        // A promotion wouldn't last over three screens, so each screen gets its own, seen 2.5 s
        // after it was queued.
        foreach (var picture in OnEachScreen("promotion", () => PromotionHud.Enqueue(new PromotionHud.Promotion(30, 31, [.. Enumerable.Range(2, 60).SelectMany(UnlockKinds.InfoAt).Skip(20).Take(4)])), 2.5f)) yield return picture;
        Run(5f);

        director.StartWave(12);
        Run(6f);
        // Goes over a copy, as the list may change while companions fall.
        foreach (var companion in CompanionAI.All.ToArray())
            foreach (var amount in (float[])[300f, 900f]) companion.Health.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
        Run(1f);
        foreach (var picture in OnEachScreen("last")) yield return picture;
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND - NORTH GATE", "PREPARE: 5 s", 4f);
        Run(0.8f);
        foreach (var picture in OnEachScreen("last-banner")) yield return picture;
    }

    /// <summary>
    /// Names each picture by moment and width, such as "last-960". With first given, it waits 5 s
    /// for the former message to go, calls first, and takes the picture after the given time. Being
    /// an iterator, it restores the size only when the caller goes through to its end.
    /// </summary>
    private static IEnumerable<string> OnEachScreen(string moment, Action? first = null, float after = 0.05f)
    {
        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var screen in Screens)
        {
            Screen.Resize(screen.Width, screen.Height);
            if (first is not null) Run(5f);
            first?.Invoke();
            Run(after);
            yield return $"{moment}-{screen.Width}";
        }

        Screen.Resize(width, height);
    }
}

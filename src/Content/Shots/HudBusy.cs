/*
 * Builds one crowded moment of a fight with two players and repeats it for each mode, screen and
 * language. BeginWave runs once: it starts a late wave, clears its enemies away and brings the
 * boss, which it keeps in _boss. Threaten runs before each picture and sets up again whatever
 * fades, runs out or gets hurt, so that the pictures can be compared. It relies on _boss, so
 * BeginWave has to come first.
 */
namespace Quellor.Content;

/// <summary>
/// A wave at its busiest: a boss attacks, the partner lies beside the player, the squad is hurt, a grenade can be thrown back, the magazine is nearly
/// empty, somebody speaks on the radio, and news come in. In each mode, on screens of each shape, and in some languages; one of them in all.
/// </summary>
public sealed class HudBusy : Shot
{
    private static readonly (int Width, int Height)[] Screens = [(1920, 1080), (1280, 720), (800, 600), (960, 1040), (2560, 1080)];
    private static readonly string[] Languages = ["en", "es", "ru"];
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    private EnemyAI _boss = null!;

    public override string Name => "hud-busy";

    public override int Width => 1920;

    public override int Height => 1080;

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // The squad is chosen before the match begins, since the companions come with it.
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman, CompanionKind.Shield];
        GameSettings.SetSubtitles(true);
        using var partner = TwoPlayers.Begin("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        BeginWave();
        var mate = GameSession.I!.players.First(player => player != Player);
        mate.Object.Get<PlayerNet>()!.ServerTeleport(Yard + new Vector3(1.7f, 0f, 0.3f), 270f);
        Partner.Play(0.5f);
        foreach (var amount in (float[])[70f, 200f]) mate.health!.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
        Partner.Play(1f);
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, UnlockKinds.InfoAt(12)));
        var (width, height, language) = (Screen.Width, Screen.Height, Loc.Choice);
        foreach (var mode in Enum.GetValues<HudMode>())
        {
            HudPrefs.SetMode(mode);
            foreach (var screen in Screens)
            {
                Screen.Resize(screen.Width, screen.Height);
                // The full mode on 1280x720 goes through each language that has a table; elsewhere
                // the three of Languages do. Another mode thus gives 5 screens times 3 languages,
                // 15 pictures.
                foreach (var tongue in mode == HudMode.Full && screen == Screens[1] ? Loc.Codes.Where(Loc.HasTable) : Languages)
                {
                    // The choice comes before TranslateAll, which renews the texts already on the
                    // screen, and Threaten then gives them 0.6 s to settle.
                    Loc.Choice = tongue;
                    LocText.TranslateAll();
                    Threaten();
                    yield return $"{HudPrefs.ModeNames[(int)mode].ToLowerInvariant()}-{screen.Width}-{tongue}";
                }
            }
        }

        Loc.Choice = language;
        Screen.Resize(width, height);
    }

    private void BeginWave()
    {
        var director = WaveDirector.I!;
        // The director runs for 5 s, long enough for the wave to get going, and is then switched
        // off, so that it sends nobody after the enemies are cleared away.
        director.Enabled = true;
        director.StartWave(21);
        Partner.Play(5f);
        director.Enabled = false;
        // Goes over a copy, because despawning takes enemies out of the list of the living.
        foreach (var enemy in EnemyAI.Alive.ToArray()) EnemyPool.Despawn(enemy);
        Player.motor!.Teleport(Yard, 90f);
        // Held for the whole run: the boss may attack through dozens of pictures, while Threaten
        // sets the health directly.
        Player.health!.Invulnerable.Hold(Player);
        _boss = Bring(EnemyRole.MercenaryCaptain, new Vector3(19f, 0f, -3f));
        Bring(EnemyRole.Standard, new Vector3(16f, 0f, 3f));
    }

    private static EnemyAI Bring(EnemyRole role, Vector3 from) => EnemyPool.Spawn(role, Yard + from, 270f);

    /// <summary>All of it anew: grenades go off, and whoever bleeds doesn't wait.</summary>
    private void Threaten()
    {
        Player.motor!.Teleport(Yard, 90f);
        Player.health!.ServerSetCurrent(46f);
        _boss.Health!.ServerSetCurrent(0.6f * _boss.Health.max);
        foreach (var companion in CompanionAI.All) companion.Health.ServerSetCurrent(0.3f * companion.Health.max);
        // Grenades of the last round are destroyed before they can go off, and a new one is laid
        // 1.2 m from the player, so each picture finds it at the same age.
        foreach (var grenade in EnemyGrenade.Live.ToArray()) grenade.Object.Destroy();
        _boss.LaunchGrenade(EnemyGrenadeKind.Frag, Yard + new Vector3(0.9f, 0.3f, -0.8f), Vector3.Zero, 2.5f);
        Player.Current!.SetAmmo(2, 120);
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND - NORTH GATE", "PREPARE: 5 s", 4f);
        // Three enemies are spawned far off and killed at once in the player's name, so that the
        // news of kills is fresh on each picture.
        foreach (var role in (EnemyRole[])[EnemyRole.Armored, EnemyRole.Heavy, EnemyRole.Standard])
            Bring(role, new Vector3(30f, 0f, -12f)).Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet });
        Subtitles.Show("Overlord", "9EC7E6", "Hostiles inbound, 12 contacts. Sappers in the mix. Watch your footing.", 4f);
        Partner.Play(0.6f);
    }
}

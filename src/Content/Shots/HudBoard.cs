namespace Quellor.Content;

/// <summary>The display over a match on the first map: each mode on a small, a common and a very wide screen, before a bright sky and in a dark hall.</summary>
public sealed class HudBoard : Shot
{
    private static readonly (int Width, int Height)[] Screens = [(1280, 720), (1920, 1080), (3440, 1440)];
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    public override string Name => "hud";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Scenes.LoadNow("Zirodidez");
        Run(1f);
        var player = PlayerCombat.Local!;
        var motor = player.Object.Get<PlayerMotor>()!;
        player.AddWeapon(GameAssets.I!.weapons.First(gun => gun.Name == "Kestrel"), equip: true);
        WaveDirector.I!.StartWave(3);
        motor.Teleport(Yard, 90f);
        Run(9f);
        player.health!.Heal(1000f);
        player.health.ApplyDamage(new DamageInfo { amount = 28f, kind = DamageKind.Fall });
        Run(4f);

        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var mode in Enum.GetValues<HudMode>())
        {
            HudPrefs.SetMode(mode);
            foreach (var screen in Screens)
            {
                Screen.Resize(screen.Width, screen.Height);
                Pay();
                yield return $"{HudPrefs.ModeNames[(int)mode].ToLowerInvariant()}-{screen.Width}";
            }
        }

        HudPrefs.SetSize(HudPrefs.SizeNames.Length - 1);
        foreach (var mode in (HudMode[])[HudMode.Full, HudMode.Clean])
        {
            HudPrefs.SetMode(mode);
            Screen.Resize(1280, 720);
            Pay();
            yield return $"largest-{HudPrefs.ModeNames[(int)mode].ToLowerInvariant()}";
        }

        HudPrefs.SetSize(1);
        Screen.Resize(width, height);
        motor.SetLook(140f, -28f);
        Run(0.3f);
        yield return "sky";
        motor.Teleport(new Vector3(-21f, 0.1f, 20f), 64f);
        motor.SetLook(64f, 0f);
        Run(0.3f);
        yield return "hall";

        void Pay()
        {
            player.wallet!.Add(60, "HEADSHOT");
            player.wallet.Add(150, "REVIVE");
            Run(0.5f);
        }
    }
}

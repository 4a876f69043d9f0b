/*
 * Pictures the same scenes under one graphics setting after another. Play chooses a tier, or the
 * top tier and one switch, and then runs through Fights, which loads the maps again with the same
 * seeds and places, so that only the setting differs. Smoke is added to the fight of the day, haze
 * and night each start a fight of their own through Fight, and Rain goes to another map. Build is
 * empty because these loads make the scenes.
 */
namespace Quellor.Content;

/// <summary>
/// The same fights at every graphics quality, then at the best with each switch off: by day, behind smoke, in haze, at night and in the rain.
/// Whoever is found in the best picture must be found in all of them, and nobody else.
/// </summary>
public sealed class QualityLevels : YardFight
{
    /// <summary>In the open, before the hall of the dam.</summary>
    private static readonly Vector3 Apron = new(-23f, 0f, 9f);

    /// <summary>
    /// The effects go the other way round from the rest: they are reduced by turning SetFxLow on.
    /// </summary>
    private static readonly (string Name, Action Off)[] Switches =
    [
        ("shadows", static () => GfxSettings.SetShadows(GfxSettings.ShadowsOff)), ("post", static () => GfxSettings.SetPost(false)),
        ("weather", static () => GfxSettings.SetFogWeather(false)), ("edges", static () => GfxSettings.SetAntiAliasing(false)), ("effects", static () => GameSettings.SetFxLow(true)),
    ];

    public override string Name => "quality";

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // Starts at 1, leaving row 0 out. The row picks both the setting and the name that ends
        // the picture's own.
        for (var row = 1; row < GameSettings.GraphicsTierNames.Length; row++)
        {
            GameSettings.SetGraphicsTierRow(row);
            foreach (var fight in Fights()) yield return $"{fight}-{row}-{GameSettings.GraphicsTierNames[row].ToLowerInvariant()}";
        }

        foreach (var (name, off) in Switches)
        {
            // The tier is chosen before the switch, so that the switch has the last word.
            GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
            off();
            foreach (var fight in Fights()) yield return $"{fight}-without-{name}";
        }
    }

    private static IEnumerable<string> Fights()
    {
        Fight("Dusk");
        yield return "day";
        SmokeScreen.Create(Ahead(9f, 3f), 4f, 20f, age: 4f);
        Run(0.5f);
        yield return "smoke";
        Fight("Dusk", WaveModifier.Haze);
        yield return "haze";
        Fight("Night");
        yield return "night";
        Rain();
        yield return "rain";
    }

    /// <summary>
    /// Counts aside to the right of StandYaw: 9 and -2.5 mean nine metres ahead and 2.5 to the
    /// left.
    /// </summary>
    private static Vector3 Ahead(float metres, float aside) => Stand + Look.Yaw(StandYaw).Forward() * metres + Look.Yaw(StandYaw).Right() * aside;

    private static void Fight(string mood, WaveModifier modifier = WaveModifier.None)
    {
        GameSession.SquadInstead = [];
        Scenes.LoadNow("Zirodidez");
        Enter(20, seed: 5);
        MoodController.I!.SetMood(mood, 0f);
        Dice.Effects.Seed(5);
        Player.motor!.Teleport(Stand, StandYaw);
        foreach (var (role, ahead, aside) in ((EnemyRole, float, float)[])[(EnemyRole.Standard, 9f, -2.5f), (EnemyRole.Rusher, 14f, 2f), (EnemyRole.Bastion, 18f, -1f), (EnemyRole.Standard, 27f, 3f), (EnemyRole.Standard, 34f, -19f)])
        {
            // Turned to face the player. With both the soldier and its agent switched off it stays
            // where it was put, so the pictures can be compared.
            var soldier = EnemyPool.Spawn(role, Ahead(ahead, aside), StandYaw + 180f);
            (soldier.Enabled, soldier.Object.Get<NavigationAgent>()!.Enabled) = (false, false);
        }

        HazeFog.OnModifier(modifier);
        // Haze gets its whole fade and a second more, so that it is at full strength in the
        // picture.
        Run(modifier == WaveModifier.Haze ? HazeFog.FadeIn + 1f : 1f);
        Fx.Explosion(Ahead(16f, -6f), 1f);
        Run(0.25f);
    }

    private static void Rain()
    {
        Scenes.LoadNow("Nightweir");
        Enter(20, seed: 5);
        Player.motor!.Teleport(Apron, 98f);
        var (at, way) = (Apron, Look.Yaw(98f).Forward());
        foreach (var ahead in (ReadOnlySpan<float>)[7f, 15f])
        {
            var soldier = EnemyPool.Spawn(EnemyRole.Standard, at + way * ahead, Look.YawOf(-way));
            (soldier.Enabled, soldier.Object.Get<NavigationAgent>()!.Enabled) = (false, false);
        }

        Run(3f);
    }
}

/*
 * Puts one player into the Zirodidez scene and steps the game loop by hand from picture to
 * picture. Play is an iterator: each yield names a picture while the game stands at that moment,
 * and the next steps run only when the caller asks for more. The stages build on each other, from
 * suppression over hits in each palette to the fall and the revival.
 */
namespace Quellor.Content;

/// <summary>What a player sees while bullets pass close, and when he lies on the ground with a helper bent over him.</summary>
public sealed class UnderFire : Shot
{
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    public override string Name => "under-fire";

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Scenes.LoadNow("Zirodidez");
        GameSession.SquadInstead = [CompanionKind.Harrier];
        Go(0.5f);
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Stand, Yaw);
        Go(1f);
        yield return "calm";
        var fire = player.Object.Get<PlayerSuppression>()!;
        fire.Bump(0.25f);
        Go(0.05f);
        yield return "near-miss";
        for (var shot = 0; shot < 12; shot++)
        {
            fire.Bump(0.3f);
            Go(0.08f);
        }

        yield return "pinned-down";
        Go(1.5f);
        yield return "easing";
        Go(3f);
        yield return "clear-again";

        foreach (var palette in Enum.GetValues<GameSettings.Palette>())
        {
            Options.Palette.Set((int)palette);
            // Two hits 20 units off, at 70 degrees to one side of his view and 120 to the other:
            // yaws 187.4 and -2.6.
            foreach (var side in (float[])[70f, -120f])
                player.health!.ApplyDamage(new DamageInfo { amount = 8f, kind = DamageKind.Bullet, attackerTeam = Team.Enemies, origin = Stand + Look.Yaw(Yaw + side).Forward() * 20f });
            Go(0.12f);
            yield return $"hit-{palette.ToString().ToLowerInvariant()}";
            Go(2f);
        }

        Options.Palette.Set((int)GameSettings.Palette.Default);
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 1_000f, attackerTeam = Team.Enemies });
        // Waits at most 12 s for a helper to begin; after that the picture is taken all the same.
        for (var waited = 0f; waited < 12f && !player.Object.Get<Downable>()!.IsBeingRevived; waited += 0.1f) Go(0.1f);
        Go(1.2f);
        yield return "helped";
        if (Scenes.FindFirst<CompanionAI>() is not { } helper) yield break;
        // From the player to the helper, so its yaw turns him to face the helper; the negative
        // pitch looks up.
        var way = helper.Transform.Position - player.Transform.Position;
        player.motor.SetLook(Look.YawOf(way), -20f);
        Go(0.4f);
        yield return "helped-face-to-face";
    }

    private static void Go(float seconds) => Loop.StepFor(seconds, 1f / 60f);
}

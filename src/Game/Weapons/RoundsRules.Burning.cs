namespace Quellor;

/// <summary>Enemies that burn. The host keeps them and hurts them four times a second.</summary>
public static partial class RoundsRules
{
    /// <summary>Seconds that a body burns, for the eyes as for its hit points.</summary>
    internal const float BurnSeconds = 3f;

    private const float BurnDps = 12f;
    private const float BurnTick = 0.25f;
    private const int BurnTicks = (int)(BurnSeconds / BurnTick);

    /// <summary>A whole burn takes at least this share of the hit points.</summary>
    private const float BurnHealthShare = 0.12f;

    private static readonly List<Burn> Burning = new(32);

    public static float BurnDpsFor(Health? health, bool boss) =>
        boss || !health.Exists() ? BurnDps : Math.Max(BurnDps, health.max * BurnHealthShare / BurnSeconds);

    /// <summary>Neither a machine nor in the heaviest of suits.</summary>
    public static bool CatchesFire(Health health) => ShotTargets.TypeOf(health) is { burns: true };

    /// <summary>Sets a body on fire, or keeps it burning.</summary>
    /// <param name="gun">That its death counts for, if it was one.</param>
    public static void Ignite(Health? health, SceneObject? by, WeaponData? gun = null)
    {
        if (!health.Exists() || health.IsDead || !CatchesFire(health)) return;
        Fx.OnIgnite(health);
        for (var i = 0; i < Burning.Count; i++)
        {
            if (Burning[i].Health != health) continue;
            Burning[i] = Burning[i] with { By = by, Gun = gun, Left = BurnTicks };
            return;
        }

        Burning.Add(new Burn(health, by, gun, BurnTicks, Clock.Time + BurnTick, BurnDpsFor(health, ShotTargets.IsBoss(health))));
    }

    /// <summary>Every frame on the host.</summary>
    public static void ServerTick()
    {
        for (var i = Burning.Count - 1; i >= 0; i--)
        {
            var burn = Burning[i];
            if (!burn.Health.Exists() || burn.Health.IsDead || !burn.Health.Running || burn.Left == 0) Burning.RemoveAt(i);
            else if (Clock.Time >= burn.Next) Hurt(i, burn);
        }
    }

    private static void Hurt(int index, Burn burn)
    {
        Burning[index] = burn with { Left = burn.Left - 1, Next = burn.Next + BurnTick };
        var at = burn.Health.Transform.Position;
        burn.Health.ApplyDamage(new DamageInfo
        {
            amount = burn.Dps * BurnTick, point = at + Vector3.UnitY, direction = -Vector3.UnitY, origin = at,
            attacker = burn.By.Live(), attackerTeam = Team.Players, kind = DamageKind.Bullet,
        });
        if (burn.Health.IsDead) PlayerNet.ServerDiedLater(burn.By, burn.Gun);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Burning.Clear();

    private readonly record struct Burn(Health Health, SceneObject? By, WeaponData? Gun, int Left, float Next, float Dps);
}

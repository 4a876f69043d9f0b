namespace Quellor;

// What the player's perks and his prestige come to. Whoever handles guns or legs asks here, and knows neither.
public sealed partial class PlayerPerks
{
    /// <summary>Share of <see cref="PrestigeStat.Sprint"/> that makes him faster; all of it lets him run longer.</summary>
    private const float SprintSpeedShare = 0.5f;

    public float ReloadTimeScale => LauncherReloadTimeScale / More(PrestigeStat.ReloadSpeed);

    /// <summary>For grenades and rockets, which only the perk loads faster, no prestige.</summary>
    public float LauncherReloadTimeScale => With(Perk.Quickhands, 0.75f);

    public float AdsTimeScale => With(Perk.SnapSight, 0.7f) / More(PrestigeStat.AdsSpeed);

    public float EquipTimeScale => With(Perk.QuickDraw, 0.6f) / More(PrestigeStat.SwapSpeed);

    public float FireIntervalScale => 1f / More(PrestigeStat.FireRate);

    public float HipSpreadScale => With(Perk.SteadyHands, 0.75f) * Less(PrestigeStat.HipSpread);

    public float RecoilScale => Less(PrestigeStat.Recoil);

    public float SwayScale => With(Perk.SteadyHands, 0.7f);

    public float MagScale => More(PrestigeStat.MagSize);

    /// <summary>Factor on spare rounds.</summary>
    public float ReserveScale => With(Perk.QuickDraw, 1.25f) * More(PrestigeStat.ReserveAmmo);

    /// <summary>More grenades and mines of each kind.</summary>
    public int ExtraCarry => Has(Perk.Bandolier) ? MostExtraCarry : 0;

    public float SprintSpeedScale => With(Perk.FleetFoot, 1.08f) * More(PrestigeStat.Sprint, SprintSpeedShare);

    public float SprintExitScale => With(Perk.FleetFoot, 0.6f);

    public float SprintTimeScale => With(Perk.LongStride, 2f) * More(PrestigeStat.Sprint);

    public float SprintRecoverScale => With(Perk.LongStride, 1.5f) * More(PrestigeStat.SprintRecover);

    public float AdsMoveScale => With(Perk.FleetFoot, 1.2f);

    public float SuppressionScale => With(Perk.IronNerve, 0.5f);

    public float FlinchScale => With(Perk.IronNerve, 0.6f) * Less(PrestigeStat.Flinch);

    public float RegenDelayScale => With(Perk.IronNerve, 0.6f) * Less(PrestigeStat.RegenDelay);

    /// <summary>Factor on what blasts do to a player.</summary>
    public static float BlastScaleFor(Combatant? body) => body.Live()?.Object.Get<PlayerPerks>() is { } perks ? perks.With(Perk.FlakLiner, 0.55f) * perks.Less(PrestigeStat.BlastResist) : 1f;

    private float With(Perk perk, float scale) => Has(perk) ? scale : 1f;

    private float More(PrestigeStat stat, float share = 1f) => 1f + share * PrestigeHooks.Total(Object, stat);

    private float Less(PrestigeStat stat) => PrestigeRules.Less(PrestigeHooks.Total(Object, stat));
}

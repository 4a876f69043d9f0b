namespace Quellor;

/// <summary>What a fire shows besides its flames: nothing, the burnt ground that stays, or also a dark column that one sees from afar.</summary>
public enum FireTrace : byte { None, Scorch, Column }

/// <summary>
/// Ground that bosses have set on fire. Everybody sees it burn; the host burns whoever of the players' side stands in it, and sees to it that
/// nobody takes more than he can bear, however many fires there are.
/// </summary>
public sealed class BossFirePatches : StandingThing
{
    /// <summary>The oldest goes out when there are more.</summary>
    private const int Most = 24;

    private const float HurtsEvery = 0.25f;

    /// <summary>Metres above and below its middle to which a fire reaches.</summary>
    private const float Height = 1.5f;

    /// <summary>Metres above the ground at which a wall holds it off, and from its middle within which there can be none.</summary>
    private const float Low = 0.5f, Middle = 0.1f;

    /// <summary>Metres of ground that one flame covers, and seconds between two, and between two puffs of smoke.</summary>
    private const float OneFlame = 1.3f, FlameEvery = 0.12f, FlameEveryLow = 0.2f, PuffEvery = 0.1f;

    /// <summary>Size of burnt ground, in radii of its fire, and the seconds for which it is seen: under a sweep of flames, and where a rocket burns.</summary>
    private static readonly (float Size, float Seconds) UnderSweep = (2.1f, 14f), UnderRocket = (1.6f, 16f);

    private static readonly Announcement<(Vector3 at, Metres radius, Seconds seconds, FireTrace trace)> Lit = new(SendTo.Everyone, it => All.Burn(it.at, it.radius, it.seconds, it.trace));

    private static BossFirePatches? _all;

    /// <summary>What all fire of bosses together has done to each lately, the jet of a flamethrower too.</summary>
    private readonly DamageWindow _borne = new(most: 85f, seconds: 6f);

    private readonly Patch[] _patches = new Patch[Most];
    private int _newest;
    private float _nextTick;

    private struct Patch
    {
        public Vector3 At;
        public float Radius, Until, Seconds, Harm, NextFlame, NextPuff;
        public FireTrace Trace;
        public SceneObject? By;
        public DangerZone? Zone;

        public readonly bool Burns => Clock.Time < Until;

        public readonly bool Covers(Vector3 feet)
        {
            if (!Burns || Math.Abs(feet.Y - At.Y) > Height) return false;
            var way = Maths.FlatDistance(feet, At);
            return way <= Radius && (way < Middle || !Physics.Line(At + Vector3.UnitY * Low, feet + Vector3.UnitY * Low, Combatant.EnvMask));
        }
    }

    private static BossFirePatches All => _all.Exists() ? _all : _all = new SceneObject("[Fires]").Add<BossFirePatches>();

    protected override bool RunsOut => true;

    /// <summary>Host: sets a round patch on fire, for everybody.</summary>
    /// <param name="harm">Damage a second.</param>
    public static void ServerAdd(Vector3 at, float radius, float seconds, float harm, SceneObject? by, FireTrace trace = FireTrace.None)
    {
        Lit.Send((at, radius, seconds, trace));
        ref var patch = ref All._patches[All._newest];
        (patch.Harm, patch.By) = (harm, by);
    }

    /// <summary>Whether somebody who stands there is in a fire.</summary>
    public static bool Burning(Vector3 feet)
    {
        if (!_all.Exists()) return false;
        foreach (ref readonly var patch in _all._patches.AsSpan())
            if (patch.Covers(feet)) return true;
        return false;
    }

    /// <summary>Host: burns somebody, as much as he still can bear.</summary>
    /// <returns>Whether it did.</returns>
    public static bool ServerBurn(Combatant body, float amount, SceneObject? by, Vector3 from, Vector3 way)
    {
        amount = Math.Min(amount, All._borne.LeftFor(body));
        if (amount <= 0f || body.health.Live() is not { IsDead: false } health) return false;
        All._borne.Add(body, amount);
        health.ApplyDamage(new DamageInfo { amount = amount, point = body.ChestPoint, direction = way, attacker = by, origin = from, attackerTeam = Team.Enemies, kind = DamageKind.Explosion });
        return true;
    }

    protected override void OnLateUpdate()
    {
        foreach (ref var patch in _patches.AsSpan())
        {
            if (!patch.Burns)
            {
                patch.Zone?.End();
                patch.Zone = null;
            }

            if (patch is { Burns: true, Trace: FireTrace.Column } && Clock.Time >= patch.NextPuff)
            {
                patch.NextPuff = Clock.Time + PuffEvery;
                Fx.FireColumn(patch.At, patch.Radius);
            }

            if (!patch.Burns || Clock.Time < patch.NextFlame) continue;
            patch.NextFlame = Clock.Time + Maths.Lerp(FlameEveryLow, FlameEvery, FxQuality.Fire) * Dice.Effects.Range(0.8f, 1.2f);
            var left = Maths.Clamp01((patch.Until - Clock.Time) / patch.Seconds);
            for (var flames = Math.Max(1, (int)MathF.Round(patch.Radius / OneFlame)); flames > 0; flames--) Fx.BossFloorFlame(patch.At, patch.Radius, left);
        }

        if (!IsServer || EnemyAI.MatchOver || !EnemyAI.WaveLive || (_nextTick -= Clock.Delta) > 0f) return;
        _nextTick += HurtsEvery;
        for (var i = Combatant.PlayerSide.Count - 1; i >= 0; i--) Hurt(Combatant.PlayerSide[i]);
    }

    protected override void ShowTo(ulong newcomer)
    {
        foreach (var patch in _patches)
            if (patch.Burns) Lit.Send((patch.At, patch.Radius, patch.Until - Clock.Time, patch.Trace), newcomer);
    }

    protected override void MakeWay()
    {
        foreach (ref var patch in _patches.AsSpan()) patch.Until = 0f;
    }

    private void Burn(Vector3 at, float radius, float seconds, FireTrace trace)
    {
        var isBurnt = Array.Exists(_patches, patch => patch.At == at);
        _newest = (_newest + 1) % Most;
        _patches[_newest].Zone?.End();
        _patches[_newest] = new Patch
        {
            At = at, Radius = radius, Trace = trace, Seconds = Math.Max(seconds, 0.1f), Until = Clock.Time + seconds, Zone = DangerZone.Mark(this, radius + DangerZone.Margin, at, Height),
        };
        if (isBurnt || trace == FireTrace.None || !Physics.Ray(at + Vector3.UnitY * Low, -Vector3.UnitY, 2f * Low, Combatant.EnvMask, out var floor)) return;
        var (size, lasts) = trace == FireTrace.Column ? UnderRocket : UnderSweep;
        Fx.BossScorch(floor.Point, floor.Normal, size * radius, lasts);
    }

    /// <summary>In several fires only the hottest counts.</summary>
    private void Hurt(Combatant body)
    {
        if (!body.IsActive || body.IsDowned) return;
        var hottest = -1;
        for (var i = 0; i < Most; i++)
            if (_patches[i].Burns && (hottest < 0 || _patches[i].Harm > _patches[hottest].Harm) && _patches[i].Covers(body.Transform.Position)) hottest = i;
        if (hottest >= 0) ServerBurn(body, _patches[hottest].Harm * HurtsEvery, _patches[hottest].By, _patches[hottest].At, Vector3.UnitY);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _all = null;
}

namespace Quellor.Content;

/// <summary>A player in the yard of the port, and whoever comes at him there.</summary>
public abstract class YardFight : Shot
{
    protected static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);
    protected const float StandYaw = 117.4f;

    private Camera? _near;

    public override int Width => 1600;

    public override int Height => 900;

    protected static PlayerCombat Player => PlayerCombat.Local!;

    public override IEnumerable<float> Prepare() => new Zirodidez().Prepare();

    public override void Build()
    {
        // Nobody helps, or it would be over before it is seen.
        GameSession.SquadInstead = [];
        new Zirodidez().Build();
    }

    /// <summary>The match stands still at this wave, and nothing harms the player.</summary>
    protected static void Enter(int wave, int seed)
    {
        Dice.Rules.Seed(seed);
        WaveDirector.I!.startWave = wave;
        Run(1f);
        WaveDirector.I.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
    }

    protected static void LookAt(Vector3 place)
    {
        var way = place - Player.rig!.AimOrigin;
        Player.motor!.SetLook(Look.YawOf(way), -MathF.Asin(way.Direction().Y) * Maths.RadiansToDegrees);
    }

    protected static void Until(Func<bool> happens, float longest = 25f)
    {
        for (; longest > 0f && !happens(); longest -= 1f / 60f) Run(1f / 60f);
    }

    /// <summary>The player stands where he stood, and this one comes from ahead.</summary>
    protected static EnemyAI Bring(EnemyRole role, float ahead, float aside = 0f, EnemyVariant variant = EnemyVariant.None)
    {
        Player.motor!.Teleport(Stand, StandYaw);
        var (way, right) = (Look.Yaw(StandYaw).Forward(), Look.Yaw(StandYaw).Right());
        var soldier = EnemyPool.Spawn(role, Stand + way * ahead + right * aside, StandYaw + 180f, variant);
        // Nobody does anything special in his first seconds.
        (soldier.Enabled, soldier.Object.Get<NavigationAgent>()!.Enabled) = (false, false);
        Run(5f);
        (soldier.Enabled, soldier.Object.Get<NavigationAgent>()!.Enabled) = (true, true);
        return soldier;
    }

    protected static void GoTo(Vector3 place, Vector3 lookAt)
    {
        Player.motor!.Teleport(place, StandYaw);
        Run(0.05f);
        LookAt(lookAt);
    }

    /// <summary>As somebody sees it who stands before the enemy.</summary>
    protected IEnumerable<int> Near(EnemyAI enemy)
    {
        if (!_near.Exists()) _near = new SceneObject("Near").Add<Camera>(eyes => (eyes.Order, eyes.Mask, eyes.FieldOfView) = (10, ~(1 << GameLayers.ViewModel), 45f));
        var (at, ahead, right) = (enemy.Transform.Position, enemy.Transform.Forward, enemy.Transform.Right);
        _near.Object.SetActive(true);
        _near.Transform.Position = at + ahead * 3.4f + right * 1.2f + Vector3.UnitY * 1.5f;
        _near.Transform.LookAt(at + Vector3.UnitY * 1.15f);
        // Until nothing of the old view is left in the picture.
        Run(0.05f);
        yield return 0;
        _near.Object.SetActive(false);
    }
}

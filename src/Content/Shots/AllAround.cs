/*
 * Pictures each kind of walking figure as a row of four copies, every copy turned to another side.
 * Build sets up the camera, the sun and the ground once; Play goes through comrades, support
 * teams, enemies, variants and bosses. For each of them Turn replaces the row by calling a maker,
 * usually Enemy or Support, once per side. The copies live in _row until the next Turn.
 */
namespace Quellor.Content;

/// <summary>Everybody who walks on two legs, from four sides and as near as two metres: gear that floats, cuts through or reads as something else shows here.</summary>
public sealed class AllAround : Shot
{
    private const float Apart = 1.2f, Away = 5f;

    /// <summary>
    /// Yaws a quarter turn apart, from left to right along the row.
    /// </summary>
    private static readonly float[] Sides = [200f, 110f, 20f, 290f];

    private static readonly EnemyVariant[] Variants = [EnemyVariant.Operator, EnemyVariant.Explosive, EnemyVariant.Sentinel, EnemyVariant.Guard];

    private readonly List<SceneObject> _row = [];

    public override string Name => "all-around";

    public override int Width => 1800;

    public override int Height => 1000;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => (camera.FieldOfView, camera.DrawsSky, camera.Background, camera.Fog) = (28f, false, Color.Hex("#aeb4b4"), false));
        eyes.Transform.SetPose(new Vector3(0f, 1.4f, -Away), Look.Euler(4.5f, 0f));
        Light.Sun(2.3f, 42f, -30f);
        Primitives.Block("Ground", Surfaces.Plain("#8d8478", 0.1f), new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f));
    }

    public override IEnumerable<string> Play()
    {
        foreach (var who in CompanionDefs.All)
            yield return Turn($"comrade-{who.id}", (at, yaw) => Companions.Stand(who, at, yaw).Object, 4f);
        foreach (var job in Enum.GetValues<SupportRole>())
            yield return Turn($"team-{job}", (at, yaw) => Support(TeamKind.Support, job, at, yaw), 4f);
        yield return Turn("team-shield", static (at, yaw) => Support(TeamKind.Shield, default, at, yaw), 4f);
        foreach (var role in Soldiers.Roles) yield return Turn($"enemy-{role}", (at, yaw) => Enemy(role, EnemyVariant.None, at, yaw));
        // The variant decides which role carries it: Operator is a Standard, Guard is a Bastion,
        // and Explosive and Sentinel are Heavy.
        foreach (var variant in Variants)
            yield return Turn($"enemy-{variant}", (at, yaw) => Enemy(variant switch { EnemyVariant.Operator => EnemyRole.Standard, EnemyVariant.Guard => EnemyRole.Bastion, _ => EnemyRole.Heavy }, variant, at, yaw));
        // Takes the bosses that the waves bring and leaves out the helicopters.
        foreach (var role in Enum.GetValues<EnemyRole>())
            if (BossDefs.IsBoss(role) && !Bosses2.IsHeli(role) && WaveDirector.Brings(role)) yield return Turn($"boss-{role}", (at, yaw) => Enemy(role, EnemyVariant.None, at, yaw));
    }

    private string Turn(string name, Func<Vector3, float, SceneObject> make, float settle = 1f)
    {
        // The new row stands in the same places, so the old one has to be gone at once, before it
        // is built.
        foreach (var one in _row) one.DestroyNow();
        _row.Clear();
        // Centres the row on the camera: four sides stand at x = -1.8, -0.6, 0.6 and 1.8. The
        // maker has to return a new object on each call, since each one is destroyed later.
        for (var i = 0; i < Sides.Length; i++) _row.Add(make(new Vector3((i - (Sides.Length - 1) * 0.5f) * Apart, 0f, 0f), Sides[i]));
        Run(settle);
        return name.ToLowerInvariant();
    }

    private static SceneObject Enemy(EnemyRole role, EnemyVariant variant, Vector3 at, float yaw)
    {
        var body = new SceneObject(role.ToString()).Add<SoldierBody>();
        body.Transform.SetPose(at, Look.Yaw(yaw));
        // Set before Build, so that the variant is known when the body is put together.
        body.Preview = new SoldierBody.PreviewSignals { engaged = true, variant = variant };
        body.Build(GameAssets.I!.Enemy(role));
        return body.Object;
    }

    private static SceneObject Support(TeamKind kind, SupportRole job, Vector3 at, float yaw)
    {
        var one = new SceneObject("Soldier");
        one.Transform.SetPose(at, Look.Yaw(yaw));
        // Has to run before the next line, which fetches the PlayerBody from an object that was
        // created empty.
        SupportTeamLook.Dress(one, kind, job);
        // The figure holds the first weapon on the ladder of its kind.
        one.Get<PlayerBody>()!.Preview = new PlayerBody.State(0, 4f, Ballistics.WeaponIndex(GameAssets.I!.Find(TeamDefs.Of(kind).ladder[0])));
        return one;
    }
}

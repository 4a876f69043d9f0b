/*
 * Shows what a body looks like when it is driven only by the state that others receive, one board
 * of acts after another. Build sets up the camera and two shelves. For each board, Play puts every
 * act on both shelves, seen from the side below and from ahead above, and counts down the last 2.5
 * s before the picture. In each frame an act's State function turns the seconds left into the
 * state that the body previews. The bodies are destroyed after the picture, so each board starts
 * empty.
 */
namespace Quellor.Content;

/// <summary>A partner as others see him: everything that his owner may tell of him, from the side and from ahead.</summary>
public sealed class PartnerBody : Shot
{
    /// <summary>
    /// Apart is the room between neighbours, Shelf the height from one row to the next, and Lead
    /// the seconds played before each picture. Lead must outlast the longest change on a board: in
    /// "rising" one begins 1.26 s before the end.
    /// </summary>
    private const float Apart = 1.55f, Shelf = 2.3f, Lead = 2.5f;

    private static readonly int Rifle = Gun("Kestrel"), Pistol = 0;

    /// <summary>
    /// Time runs backwards here: left falls from 2.5 towards 0, so left &lt; 0.17f means the last
    /// 0.17 s. In "throws" the gear vanishes and the count of throws goes from 0 to 1 at that
    /// moment, which catches the throw partway. "falling" and "rising" spread one movement over
    /// eight bodies: body 7 goes down 0.63 s before the picture and takes the pistol 0.12 s later,
    /// while body 0 still stands.
    /// </summary>
    private static readonly (string Name, Act[] Acts)[] Boards =
    [
        ("moves",
        [
            new("aims",       _ => new(0, 0f, Rifle)),
            new("looks up",   _ => new(0, -35f, Rifle)),
            new("looks down", _ => new(0, 40f, Rifle)),
            new("leans",      _ => new(0, 0f, Rifle, Lean: 1f)),
            new("walks",      _ => new(0, 0f, Rifle), 3.2f),
            new("sprints",    _ => new(PlayerNet.StanceSprint, 0f, Rifle), 6f),
            new("crouches",   _ => new(PlayerNet.StanceCrouch, 0f, Rifle), 1.4f),
            new("lies",       _ => new(PlayerNet.StanceProne, 0f, Rifle)),
        ]),
        ("hands",
        [
            new("reloads",    left => new(left < 0.8f ? PlayerNet.StanceReload : 0, 5f, Rifle)),
            new("lowers",     left => new(0, 0f, left < 0.14f ? Pistol : Rifle)),
            new("draws",      left => new(0, 0f, left < 0.28f ? Pistol : Rifle)),
            new("pistol",     _ => new(0, 0f, Pistol)),
            new("fires",      left => new(0, 0f, Rifle, Acts: new(Fires: left < 0.02f))),
            new("about to throw", _ => new(0, -6f, Rifle, Gear: EquipmentUse.Frag)),
            new("throws",     left => new(0, -6f, Rifle, Gear: left < 0.17f ? null : EquipmentUse.Frag, Acts: new(Throws: left < 0.17f ? 1 : 0))),
            new("strikes",    left => new(0, 0f, Rifle, Acts: new(Blows: left < 0.2f ? 1 : 0))),
            new("plants",     left => new(0, 20f, Rifle, Gear: left < 0.3f ? null : EquipmentUse.Claymore, Acts: new(Plants: left < 0.45f ? 1 : 0))),
        ]),
        ("gear",
        [
            new("claymore",   _ => new(0, 10f, Rifle, Gear: EquipmentUse.Claymore)),
            new("remote",     _ => new(0, 0f, Rifle, Gear: EquipmentUse.Detonate)),
            new("sentry",     _ => new(0, 0f, Rifle, Carries: CarriedGear.Sentry), 1.5f),
            new("grenade sentry", _ => new(0, 0f, Rifle, Carries: CarriedGear.GrenadeSentry)),
            new("missile",    _ => new(0, 0f, Rifle, Carries: CarriedGear.Missile)),
            new("revives",    _ => new(PlayerNet.StanceReviving, 0f, Rifle)),
        ]),
        ("heavy",
        [
            new("shield",     _ => new(0, 0f, Pistol), 1.5f, static who => who.Add<PlayerShield>(prop => prop.shown = ShieldState.Arm)),
            new("raised",     _ => new(0, 0f, Pistol), 0f, static who => who.Add<PlayerShield>(prop => prop.shown = ShieldState.Raised)),
            new("on back",    _ => new(0, 0f, Pistol), 0f, static who => who.Add<PlayerShield>(prop => prop.shown = ShieldState.Slung)),
            new("one of a pair", _ => new(0, 0f, Prize("zirodidez")), 0f, static who => who.Add<PlayerShield>(prop => prop.shown = ShieldState.Arm)),
            new("launcher",   _ => new(0, 0f, -1), 0f, static who => who.Add<PlayerLauncher>(prop => prop.raised = true)),
            new("slung",      _ => new(0, 0f, Pistol), 3.2f, static who => who.Add<PlayerLauncher>(prop => prop.slung = true)),
            new("raises tube", left => new(left < 0.5f ? PlayerNet.StanceLauncher : 0, 0f, Rifle, Attachments: 1 << (int)Attachment.Launcher)),
        ]),
        ("pairs",
        [
            new("aims",       _ => new(0, 0f, Prize("zirodidez"))),
            new("looks up",   _ => new(PlayerNet.StanceAds, -30f, Prize("zirodidez"))),
            new("sprints",    _ => new(PlayerNet.StanceSprint, 0f, Prize("zirodidez")), 6f),
            new("reloads",    left => new(left < 0.9f ? PlayerNet.StanceReload : 0, 0f, Prize("zirodidez"))),
            new("small guns", _ => new(0, 0f, Prize("kilnscar"))),
            new("barrels",    _ => new(0, 0f, Prize("panefall"), Acts: new(Fires: true))),
            new("bow",        _ => new(0, 0f, Prize("dustline"))),
            new("drum",       _ => new(0, 0f, Prize("chaffmoor"))),
        ]),
        ("falling", [.. Enumerable.Range(0, 8).Select(static i => new Act("falls", left => new(0, 0f, left < 0.09f * i - 0.12f ? Pistol : Rifle, Downed: left < 0.09f * i)))]),
        ("rising", [.. Enumerable.Range(0, 8).Select(static i => new Act("gets up", left => new(0, 0f, Pistol, Downed: left > 0.18f * i)))]),
        ("down",
        [
            new("is down",    _ => new(0, 0f, Pistol, Downed: true)),
            new("aims up",    _ => new(0, -30f, Pistol, Downed: true)),
            new("crawls back", _ => new(0, 0f, Pistol, Downed: true), -0.9f),
            new("crawls on",  _ => new(0, 0f, Pistol, Downed: true), 0.9f),
        ]),
    ];

    private Camera _eyes = null!;

    public override string Name => "partner";

    public override int Width => 1900;

    public override int Height => 900;

    /// <param name="State">For the seconds that are left until the picture.</param>
    /// <param name="Speed">Metres a second ahead.</param>
    /// <param name="Dress">Gives him what he wears besides.</param>
    private sealed record Act(string Name, Func<float, PlayerBody.State> State, float Speed = 0f, Action<SceneObject>? Dress = null);

    public override void Build()
    {
        _eyes = GreyPaper.Unroll();
        // The slabs are 0.1 thick and centred 0.05 below the row's height, so their tops lie at 0
        // and 2.3, where the feet are placed.
        for (var row = 0; row < 2; row++)
        {
            var shelf = Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8478", 0.1f), collider: true);
            shelf.Transform.SetPose(new Vector3(0f, row * Shelf - 0.05f, 0f), Quaternion.Identity);
            shelf.Transform.LocalScale = new Vector3(120f, 0.1f, 2.2f);
        }
    }

    public override IEnumerable<string> Play()
    {
        foreach (var (name, acts) in Boards)
        {
            // Eight acts need 1.55 * 8.4 = 13.02 across, which leaves a margin at both ends.
            var width = Apart * (acts.Length + 0.4f);
            // Fits the board from 40 away by its width or by the height of both shelves, whichever
            // needs more. At an aspect of 1900 to 900, eight acts need 6.17 of height, more than
            // the 4.83 of the shelves, and get about 8.8 degrees. Four acts need only 3.23, so the
            // shelves decide and give about 6.9. Angles this narrow keep perspective from
            // distorting the outer bodies.
            _eyes.FieldOfView = 2f * MathF.Atan(Math.Max(width / _eyes.Aspect, 2.1f * Shelf) * 0.5f / 40f) * Maths.RadiansToDegrees;
            // Half the width less 0.7 of a gap is exactly the middle between the first body and
            // the last, for any number of acts.
            _eyes.Transform.SetPose(new Vector3(width * 0.5f - Apart * 0.7f, Shelf * 0.95f, -40f), Quaternion.Identity);
            var bodies = new List<(PlayerBody Body, Vector3 Place, Act Act)>();
            for (var row = 0; row < 2; row++)
                for (var i = 0; i < acts.Length; i++)
                {
                    var who = new SceneObject(acts[i].Name);
                    // Shield or launcher goes on before PlayerBody is added, so it is already
                    // there when the body starts.
                    acts[i].Dress?.Invoke(who);
                    var body = who.Add<PlayerBody>();
                    // The camera looks along positive Z, so 90 degrees gives a side view and 155 a
                    // front view turned 25 degrees away.
                    body.Transform.Rotation = Look.Yaw(row == 0 ? 90f : 155f);
                    bodies.Add((body, new Vector3(i * Apart, row * Shelf, 0f), acts[i]));
                }

            // Each walks on his own line and is in his place at the end.
            for (var left = Lead; left > 0f; left -= 1f / 60f)
            {
                foreach (var (body, place, act) in bodies)
                {
                    body.Preview = act.State(left);
                    // Puts him as far behind his place as he still has to go: at 3.2 m/s he starts
                    // 8 m back and arrives as left nears 0. A negative speed starts him ahead and
                    // brings him backwards.
                    body.Transform.Position = place - body.Transform.Forward * (act.Speed * left);
                }

                Run(1f / 60f);
            }

            yield return name;
            foreach (var (body, _, _) in bodies) body.Object.DestroyNow();
        }
    }

    /// <summary>What a map pays.</summary>
    private static int Prize(string map) => Ballistics.WeaponIndex(MapRewardGuns.Weapon(MapRewardRules.MapIndex(map), gold: false));

    private static int Gun(string name) => Ballistics.WeaponIndex(EnemyLoadout.W(name));
}

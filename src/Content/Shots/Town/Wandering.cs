/*
 * Lets a crowd of agents walk through a random town for 12 seconds and then photographs it from
 * three places. Build lays out the town, the navigation surface and a hidden view of that surface;
 * Play needs all three, since Wanderer.Spawn puts soldiers only where navigation finds ground.
 * Wanderer chooses the goals, the agent moves, and WalkingBody only turns the agent's velocity
 * into animation. The seeds for town and soldiers are fixed, so the layout and the first dice
 * throws repeat from run to run.
 */
namespace Quellor.Content;

/// <summary>Soldiers wander through a town thrown together by dice: from above, in a street, and on the ground that their paths are made of.</summary>
public sealed class Wandering : Shot
{
    private const int Soldiers = 40;

    private readonly RandomTown _town = new(6);
    private Camera _eyes = null!;
    private NavigationView _ground = null!;

    public override string Name => "wandering";

    public override void Build()
    {
        Light.Sun(2.8f, 48f, -35f);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        // The town comes before the navigation surface, which needs its blocks to find out where
        // one can walk.
        _town.Build();
        // Without the roofs that no stair leads to.
        new SceneObject("Navigation").Add<NavigationSurface>(surface => surface.Settings = new NavigationSettings { SmallestIsland = 150f });
        _ground = new SceneObject("Ground").Add<NavigationView>();
        _ground.Enabled = false;
    }

    public override IEnumerable<string> Play()
    {
        // Spawn gives up after ten tries per soldier, so there may be fewer than 40. The body is
        // added last because it looks up the agent when it is created.
        foreach (var soldier in Wanderer.Spawn(Soldiers, 3)) soldier.Object.Add<WalkingBody>();
        Run(12f);
        yield return View("town", new Vector3(-30f, 34f, -52f), new Vector3(0f, 0f, -6f), 45f);
        // Same camera as the picture before, so the two can be laid over each other. The walkable
        // ground is shown for this and the next view, then hidden again.
        _ground.Enabled = true;
        yield return View("ground", new Vector3(-30f, 34f, -52f), new Vector3(0f, 0f, -6f), 45f);
        yield return View("ways", new Vector3(-14f, 9f, -20f), new Vector3(-1f, 0f, -6f), 55f);
        _ground.Enabled = false;
        // Plots lie 16.5 m apart, so x -8.2 is nearly the middle of a street; the camera looks
        // along it at eye height.
        yield return View("street", new Vector3(-8.2f, 1.7f, -22f), new Vector3(-8.2f, 1.4f, 0f), 60f);
    }

    private string View(string name, Vector3 from, Vector3 to, float field)
    {
        _eyes.Watch(from, to, field);
        Run(0.05f);
        return name;
    }

    /// <summary>Gives an agent a soldier's body that walks as fast as it does.</summary>
    private sealed class WalkingBody : Component
    {
        private static readonly int Sideways = Animator.Hash("VelX"), Forward = Animator.Hash("VelZ");

        private NavigationAgent _agent = null!;
        private Animator _body = null!;

        /// <summary>
        /// The model becomes a child with no offset of its own, so it goes wherever the agent's
        /// object goes.
        /// </summary>
        protected override void OnCreated()
        {
            _agent = Object.Get<NavigationAgent>()!;
            _body = Templates.Find("Body_Soldier_01")!.Spawn(Transform.Position, Transform.Rotation, Transform).Get<Animator>()!;
            _body.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            _body.Controller = Assets.Load<AnimationController>("Human");
        }

        protected override void OnUpdate()
        {
            // World velocity is turned into the soldier's own directions: someone who walks east
            // while facing east gets a forward value and no sideways one.
            var velocity = Transform.InverseTransformDirection(_agent.Velocity);
            _body.Set(Sideways, velocity.X, 0.1f, Clock.Delta);
            _body.Set(Forward, velocity.Z, 0.1f, Clock.Delta);
        }
    }
}

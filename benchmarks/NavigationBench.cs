/*
 * Lets agents wander through generated towns, then times the building of the mesh and the single
 * questions put to it. Wander goes through the same ten seeds twice, first with agents alone and
 * then with bodies that collide, so the two results can be held side by side. Load comes before
 * each measurement, as it begins the loop anew and fills it with a town of the given seed and its
 * navigation surface. Ask stays in one town and puts its questions from the same list of sampled
 * places.
 */
using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Forty soldiers wander through ten towns that nobody has seen before; then what the mesh and its answers cost.</summary>
public sealed class NavigationBench : Bench
{
    private const int Soldiers = 40, Towns = 10;
    /// <summary>
    /// Simulated time per town: 4 minutes are 240 s, which Wander plays in 7,200 steps of 1/30 s.
    /// </summary>
    private const float Minutes = 4f;

    /// <summary>
    /// Kept between calls, so that a new path object for each question doesn't break the limit of 0
    /// bytes in Ask.
    /// </summary>
    private readonly NavigationPath _path = new();

    public override string Name => "navigation";

    public override void Run(Report report)
    {
        var agents = Wander(collide: false);
        report.AtMost("soldiers that got stuck", agents.Stuck, "times", 2);
        report.AtMost("longest time until free again", agents.Longest, "s", 2);
        // Walked is a sum over 10 towns and 40 soldiers for 240 s each, so 96,000 m in all would
        // make 1 m/s.
        report.Row("each walked", agents.Walked / Towns / Soldiers / (Minutes * 60f), "m/s");
        var bodies = Wander(collide: true);
        report.AtMost("stuck, with bodies that bump into things", bodies.Stuck, "times", 2);
        report.AtMost("longest time until free again, with bodies", bodies.Longest, "s", 2);
        Build(report);
        Ask(report);
    }

    private static void Load(int seed)
    {
        Loop.Begin();
        Scenes.Define("Town", () => new Town(seed));
        Scenes.LoadNow("Town");
    }

    /// <summary>
    /// Adds up the times stuck and the metres walked, but keeps the longest wait of any one soldier
    /// in any town.
    /// </summary>
    private static (int Stuck, float Longest, float Walked) Wander(bool collide)
    {
        var sum = (Stuck: 0, Longest: 0f, Walked: 0f);
        for (var seed = 1; seed <= Towns; seed++)
        {
            Load(seed);
            var soldiers = Wanderer.Spawn(Soldiers, seed);
            if (collide)
                foreach (var soldier in soldiers) soldier.Object.Add<CollidingBody>();
            Loop.StepFor(Minutes * 60f, 1f / 30f);
            foreach (var soldier in soldiers)
                sum = (sum.Stuck + soldier.TimesStuck, Math.Max(sum.Longest, soldier.LongestStuck), sum.Walked + soldier.Walked);
        }

        return sum;
    }

    private static void Build(Report report)
    {
        var fresh = double.MaxValue;
        var known = double.MaxValue;
        // These seeds don't overlap with the 1 to 10 of Wander. The least of eight times counts
        // for each row, so it shows the quickest build and not the average one.
        for (var seed = 101; seed <= 108; seed++)
        {
            Load(seed);
            // The height sets these settings apart from the plain ones timed next, which the
            // report lists as built before.
            fresh = Math.Min(fresh, TimeOfBuild(new NavigationSettings { Height = 1.81f }));
            known = Math.Min(known, TimeOfBuild(new NavigationSettings()));
        }

        report.Row("mesh of a town, built", fresh, "ms");
        report.Row("mesh of a town, built before", known, "ms");
    }

    private static double TimeOfBuild(NavigationSettings settings)
    {
        var start = Stopwatch.GetTimestamp();
        Navigation.Build(null, settings);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private void Ask(Report report)
    {
        Load(1);
        var dice = new Dice(3);
        var places = new Vector3[400];
        // Draws again until there is ground within 2 m of the point, so every place is a valid
        // start or end for the questions below. It needs a town with ground in this square of 80
        // m.
        for (var i = 0; i < places.Length; i++)
            while (!Navigation.Sample(new Vector3(dice.Range(-40f, 40f), 0f, dice.Range(-40f, 40f)), 2f, out places[i]));

        // Goes 15 m towards one fixed place, whatever the second argument is, which keeps the
        // length alike for all pairs.
        Measured("path of 10 to 20 m", (from, to) => Navigation.FindPath(from, from + (places[7] - from).Direction() * 15f, _path));
        Measured("path across the town", (from, to) => Navigation.FindPath(from, to, _path));
        Measured("nearest ground", (from, to) => Navigation.Sample(from + new Vector3(0.4f, 0.5f, 0f), 2f, out _));
        Measured("ray over the ground", (from, to) => Navigation.Ray(from, to, out _));
        Measured("nearest edge", (from, to) => Navigation.NearestEdge(from, 3f, out _));

        var crate = new SceneObject("Crate").Add<NavigationObstacle>();
        var change = Measure.Of(() =>
        {
            // Runs take turns between putting down and taking away, so the row is a mean of both.
            // The question at the end belongs to the timed work, so that anything the change
            // leaves for the next answer is paid for here.
            crate.Transform.Position = dice.Pick(places);
            crate.Enabled = !crate.Enabled;
            Navigation.Sample(places[0], 1f, out _);
        });
        report.Row("crate put down or taken away", change.Microseconds, "us");

        void Measured(string name, Action<Vector3, Vector3> ask)
        {
            // One run asks 399 questions, one for each pair of successive places, hence the
            // division of the time. The bytes stay undivided: a single allocation in a usual run
            // breaks the limit.
            var cost = Measure.Of(() =>
            {
                for (var i = 1; i < places.Length; i++) ask(places[i - 1], places[i]);
            }, 2);
            report.Row(name, cost.Microseconds / (places.Length - 1), "us");
            report.AtMost($"{name}, allocated", cost.Bytes, "bytes", 0);
        }
    }

    private sealed class Town(int seed) : SceneDefinition
    {
        public override string Name => "Town";

        public override void Build()
        {
            new RandomTown(seed, bare: true).Build();
            new SceneObject("Navigation").Add<NavigationSurface>();
        }
    }

    /// <summary>Walks with a controller after its agent, which has to wait for it.</summary>
    private sealed class CollidingBody : Component
    {
        private const int Soldier = 9;

        private NavigationAgent _agent = null!;
        private CharacterController _body = null!;

        protected override void OnCreated()
        {
            Object.Layer = Soldier;
            // Soldiers don't collide with one another, so what holds them up is the town and not
            // the crowd.
            Physics.IgnoreLayers(Soldier, Soldier);
            _agent = Object.Get<NavigationAgent>()!;
            // From here on the controller alone moves the object; otherwise agent and controller
            // would both do so.
            _agent.MovesBody = false;
            _body = Object.Add<CharacterController>();
        }

        protected override void OnLateUpdate()
        {
            // Follows the agent on the flat and presses 0.1 m down in each step, 3 m/s at 30 steps
            // a second, to stay on the ground. The agent is then set to where the body really got,
            // so a body held by a wall holds its agent back, too.
            _body.Move((_agent.NextPosition - Transform.Position).Flat() - new Vector3(0f, 0.1f, 0f));
            _agent.NextPosition = Transform.Position;
        }
    }
}

/*
 * Checks the life of scene objects and components: when callbacks run, in which order, and what is
 * left after destruction, failures and scene changes. The small components at the end write words
 * or their object's name into the shared list Seen, and a test compares that list with the
 * expected sequence. Creating, activating and DestroyNow act at once, while updates, Destroy,
 * Scenes.Load and waiting sequences need steps of the Loop. Sequences are async methods whose
 * waits are tied to a component, so their end depends on that component's life.
 */
namespace Quellor.Engine.Tests;

public sealed class ObjectTests : EngineTest
{
    /// <summary>
    /// Static, because components are made by Add and hold no reference to the test. The
    /// constructor empties it before each test, which suffices as xUnit runs the tests of one class
    /// one after another.
    /// </summary>
    private static readonly List<string> Seen = [];

    public ObjectTests() => Seen.Clear();

    [Fact]
    public void An_added_component_wakes_at_once_and_starts_before_its_first_update()
    {
        var thing = new SceneObject("Thing");
        thing.Add<Witness>();
        Assert.Equal(["created", "enabled"], Seen);
        Loop.Step(0.02f);
        // A step of 0.02 is long enough to bring a fixed update, which comes after the start and
        // before the normal update.
        Assert.Equal(["created", "enabled", "started", "fixed", "update", "late"], Seen);
    }

    [Fact]
    public void A_standing_mesh_can_be_set_up_whole()
    {
        // A tuple assignment stores from left to right, so the mesh is there before the renderer
        // becomes static.
        var wall = new SceneObject("Wall").Add<MeshRenderer>(static wall => (wall.Mesh, wall.Static) = (Primitives.Cube, true));
        Assert.True(wall.Static);
    }

    /// <summary>
    /// Waking is put off as a whole: not even OnCreated runs under an inactive parent. Once
    /// disabled through the parent, the child isn't disabled a second time when it is destroyed,
    /// and without a step in between it never starts.
    /// </summary>
    [Fact]
    public void Under_an_inactive_object_a_component_sleeps_until_activation()
    {
        var parent = new SceneObject("Parent");
        parent.SetActive(false);
        var child = new SceneObject("Child", parent.Transform);
        child.Add<Witness>();
        Loop.Step(0.01f);
        Assert.Empty(Seen);
        parent.SetActive(true);
        Assert.Equal(["created", "enabled"], Seen);
        parent.SetActive(false);
        child.DestroyNow();
        Assert.Equal(["created", "enabled", "disabled", "destroyed"], Seen);
    }

    [Fact]
    public void A_destroyed_object_exists_until_the_frame_ends_and_is_missing_afterwards()
    {
        var thing = new SceneObject("Thing");
        var witness = thing.Add<Witness>();
        thing.Destroy();
        Assert.True(witness.Exists());
        Loop.Step(0.01f);
        Assert.False(witness.Exists());
        Assert.False(thing.Exists());
        Assert.Null(witness.Live());
        Assert.Null(Scenes.FindFirst<Witness>(includeInactive: true));
    }

    /// <summary>
    /// Plain has no order number and runs between -5 and 5. The objects are made in another
    /// sequence than they should run in, so creation order alone would give a, b, c, d and fail.
    /// </summary>
    [Fact]
    public void Updates_run_by_order_number_then_in_scene_order()
    {
        new SceneObject("a").Add<Late>();
        new SceneObject("b").Add<Plain>();
        new SceneObject("c").Add<Early>();
        new SceneObject("d").Add<Plain>();
        Loop.Step(0.01f);
        Assert.Equal(["c", "b", "d", "a"], Seen);
    }

    [Fact]
    public void A_scene_builds_everything_before_its_components_wake_by_order()
    {
        Scenes.Define("First", () => new Built("First", () => new SceneObject("Old").Add<Witness>()));
        Scenes.Define("Second", () => new Built("Second", () =>
        {
            // The seeker comes first and looks for a Plain as soon as it is created. It can find
            // one only if all objects exist before the first component wakes.
            new SceneObject("Seeker").Add<Seeker>();
            new SceneObject("Found").Add<Plain>();
        }));
        Scenes.LoadNow("First");
        var first = Scenes.Active.Handle;
        // Loading the first scene has already written the waking of its witness, which isn't part
        // of what is compared.
        Seen.Clear();
        Scenes.Loaded += scene => Seen.Add("loaded " + scene.Name);
        Scenes.Load("Second");
        Assert.Empty(Seen);
        Loop.Step(0.01f);
        // Load waits for the step, and the old scene is torn down before the new one wakes. Only
        // the first four entries count, because updates in the same step may add more.
        Assert.Equal(["disabled", "destroyed", "found Found", "loaded Second"], Seen[..4]);
        Assert.NotEqual(first, Scenes.Active.Handle);
        Assert.Null(Scenes.FindObject("Old", includeInactive: true));
    }

    [Fact]
    public void A_failing_component_is_logged_once_and_the_others_go_on()
    {
        new SceneObject("Broken").Add<Broken>();
        new SceneObject("Sound").Add<Plain>();
        Loop.Step(0.01f);
        Loop.Step(0.01f);
        Assert.Single(Errors);
        Assert.Contains("Broken", Errors[0]);
        // Both steps reached the sound component, while the two failures of the other one gave a
        // single line.
        Assert.Equal(2, Seen.Count);
    }

    [Fact]
    public void A_sequence_ends_with_its_owner_and_runs_its_finally_blocks()
    {
        var owner = new SceneObject("Owner").Add<Sequence>();
        owner.Play();
        Loop.StepFor(0.5f);
        Assert.Equal(["begun"], Seen);
        Loop.StepFor(0.6f);
        Assert.Equal(["begun", "one second"], Seen);
        // Being switched off for a moment ends the sequence for good. The second wait would be
        // over within the 2 seconds that follow, so a sequence that lived on would add "never".
        owner.Object.SetActive(false);
        owner.Object.SetActive(true);
        Loop.StepFor(2f);
        Assert.Equal(["begun", "one second", "finally"], Seen);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_condition_that_fails_ends_its_own_sequence_and_no_other()
    {
        var faulty = new SceneObject("Faulty").Add<Waiter>();
        var sound = new SceneObject("Sound").Add<Waiter>();
        faulty.Begin(() => throw new InvalidOperationException("no answer"));
        sound.Begin(() => Clock.Frame >= 3);
        Loop.StepFor(0.1f);
        Assert.Equal("left", faulty.State);
        Assert.Equal("done", sound.State);
        Assert.Contains("no answer", Assert.Single(Errors));
    }

    /// <summary>
    /// Both conditions come true in the same frame, and the killer began first, so it goes on
    /// first. Its action destroys the victim, whose own wait is over by then but must not lead on
    /// to "done".
    /// </summary>
    [Fact]
    public void Who_is_destroyed_by_another_sequence_of_the_frame_does_not_go_on()
    {
        var victim = new SceneObject("Victim").Add<Waiter>();
        new SceneObject("Killer").Add<Waiter>().Begin(() => Clock.Frame >= 2, victim.Object.DestroyNow);
        victim.Begin(() => Clock.Frame >= 2);
        Loop.StepFor(0.1f);
        Assert.Equal("left", victim.State);
    }

    [Fact]
    public void Something_may_destroy_its_object_and_those_above_while_it_is_being_destroyed()
    {
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child", parent.Transform).Add<Stubborn>();
        // The component destroys its parent and its own object again from within its own
        // destruction, so this call is entered anew before it returns. Ends shows that OnDestroyed
        // still ran only once.
        child.DestroyNow();
        Assert.Equal(1, child.Ends);
        Assert.False(parent.Exists());
        Assert.Null(Scenes.FindObject("Child"));
        Loop.StepFor(0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_template_spawns_awake_objects_and_keeps_a_readable_prototype()
    {
        var template = Templates.Define("Lamp", made => made.Add<Light>().Range = 7f);
        Assert.Equal(7f, template.Prototype.Get<Light>()!.Range);
        var lamp = template.Spawn(new Vector3(1f, 2f, 3f));
        Assert.Equal(new Vector3(1f, 2f, 3f), lamp.Transform.Position);
        // The prototype carries a light as well, but only the spawned one may be listed.
        Assert.Single(Light.All);
    }

    [Fact]
    public void Reparenting_keeps_the_world_pose_and_moved_parents_carry_their_children()
    {
        var parent = new SceneObject("Parent").Transform;
        parent.SetPose(new Vector3(5f, 0f, 0f), Look.Euler(0f, 90f));
        parent.LocalScale = new Vector3(2f);
        var child = new SceneObject("Child").Transform;
        child.SetPose(new Vector3(5f, 0f, -2f), Look.Euler(0f, 90f));
        child.SetParent(parent);
        AssertNear(new Vector3(5f, 0f, -2f), child.Position);
        // The child is 2 away along negative z. A quarter turn maps the parent's x axis to that
        // direction, and its scale of 2 halves the distance, which gives (1, 0, 0). Without the
        // turn the same local place lies at 5 + 2 * 1 = 7.
        AssertNear(new Vector3(1f, 0f, 0f), child.LocalPosition);
        parent.Rotation = Quaternion.Identity;
        AssertNear(new Vector3(7f, 0f, 0f), child.Position);
        AssertNear(Vector3.UnitZ, child.Forward);
    }

    /// <summary>
    /// Turning and scaling in floats leaves small errors, so places are compared by distance
    /// instead of exactly.
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"expected {expected}, was {actual}");

    /// <summary>
    /// Lets a test give a scene's content as a lambda; it runs when the scene is loaded, not when
    /// it is defined.
    /// </summary>
    private sealed class Built(string name, Action build) : SceneDefinition
    {
        public override string Name => name;

        public override void Build() => build();
    }

    private sealed class Witness : Component
    {
        protected override void OnCreated() => Seen.Add("created");
        protected override void OnEnabled() => Seen.Add("enabled");
        protected override void OnStarted() => Seen.Add("started");
        protected override void OnFixedUpdate() => Seen.Add("fixed");
        protected override void OnUpdate() => Seen.Add("update");
        protected override void OnLateUpdate() => Seen.Add("late");
        protected override void OnDisabled() => Seen.Add("disabled");
        protected override void OnDestroyed() => Seen.Add("destroyed");
    }

    private sealed class Plain : Component
    {
        protected override void OnUpdate() => Seen.Add(Object.Name);
    }

    [Order(update: -5)]
    private sealed class Early : Component
    {
        protected override void OnUpdate() => Seen.Add(Object.Name);
    }

    [Order(update: 5)]
    private sealed class Late : Component
    {
        protected override void OnUpdate() => Seen.Add(Object.Name);
    }

    private sealed class Seeker : Component
    {
        protected override void OnCreated() => Seen.Add("found " + Scenes.FindFirst<Plain>()!.Object.Name);
    }

    private sealed class Broken : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("on purpose");
    }

    private sealed class Sequence : Component
    {
        /// <summary>
        /// As async void, it returns to the caller at the first wait. Both waits name this
        /// component as their owner, and when it is disabled the wait doesn't complete but leaves
        /// through the finally block.
        /// </summary>
        public async void Play()
        {
            try
            {
                Seen.Add("begun");
                await Wait.Seconds(this, 1f);
                Seen.Add("one second");
                await Wait.Seconds(this, 1f);
                Seen.Add("never");
            }
            finally
            {
                Seen.Add("finally");
            }
        }
    }

    /// <summary>
    /// Tells from outside how a sequence ended. State is empty while it waits, "done" once the wait
    /// and the action after it are through, and "left" if either was cut short, since the finally
    /// block only fills in a state that is still empty.
    /// </summary>
    private sealed class Waiter : Component
    {
        public string State { get; private set; } = "";

        public async void Begin(Func<bool> condition, Action? then = null)
        {
            try
            {
                await Wait.Until(this, condition);
                then?.Invoke();
                State = "done";
            }
            finally
            {
                if (State.Length == 0) State = "left";
            }
        }
    }

    private sealed class Stubborn : Component
    {
        public int Ends { get; private set; }

        /// <summary>
        /// Switching itself on again while being switched off must not stop or restart the
        /// destruction.
        /// </summary>
        protected override void OnDisabled() => Enabled = true;

        protected override void OnDestroyed()
        {
            Ends++;
            Transform.Parent!.Object.DestroyNow();
            Object.DestroyNow();
        }
    }
}

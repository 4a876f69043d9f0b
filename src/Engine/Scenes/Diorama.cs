namespace Quellor.Engine;

/// <summary>
/// A small world beside the scene, such as a stage whose picture stands on a page. Whatever hangs below it has clocks, chance and eyes of its own, and
/// moves only by <see cref="Advance"/>: it always goes the same way, whether somebody watches it, poses it or skips to its end. Its lamps light
/// nothing else. Bodies of the simulation and awaited sequences keep the scene's time; fixed steps aren't taken in here.
/// </summary>
public sealed class Diorama : Component
{
    private readonly Updates _updates = new();
    private Clock.Reading _clock;
    private Random _chance = new(1);
    private int _count;

    /// <summary>Whose time goes by at this moment; null for the scene's.</summary>
    [Live]
    public static Diorama? Current { get; private set; }

    /// <summary>Stands for the player's eyes while time goes by in here.</summary>
    public Camera? Eyes { get; set; }

    internal Updates Updates => _updates;

    /// <summary>Puts clocks, chance and the numbers of objects back to their start.</summary>
    public void Rewind(int seed) => (_clock, _chance, _count) = (default, new Random(seed), 0);

    /// <summary>One frame of this length: updates, fresh poses, particles, late updates.</summary>
    public void Advance(float delta)
    {
        _clock = _clock.After(delta);
        using (Enter())
        {
            _updates.RunUpdates();
            Animator.StepAll();
            Particles.AdvanceAll();
            _updates.RunLate();
        }
    }

    /// <summary>What is done or built until the end of the block happens in here.</summary>
    public Visit Enter() => new(this);

    /// <summary>The number of another object that is built in here.</summary>
    internal int Count() => ++_count;

    /// <summary>Whether this moves with the time that goes by at this moment.</summary>
    internal static bool Moves(Component component) => ReferenceEquals(component.Object.Diorama, Current);

    protected override void OnCreated() => Object.SetDiorama(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Current = null;

    /// <summary>Time that is spent in a diorama.</summary>
    public readonly ref struct Visit
    {
        private readonly Diorama _visited;
        private readonly Diorama? _before;
        private readonly Clock.Reading _clock;
        private readonly Random _chance;

        internal Visit(Diorama visited)
        {
            (_visited, _before, _clock) = (visited, Current, Clock.Now);
            (Current, Clock.Now) = (visited, visited._clock);
            _chance = Dice.Effects.Swap(visited._chance);
        }

        public void Dispose()
        {
            _visited._chance = Dice.Effects.Swap(_chance);
            (Current, Clock.Now) = (_before, _clock);
        }
    }
}

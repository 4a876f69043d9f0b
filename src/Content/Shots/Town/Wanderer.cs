namespace Quellor.Content;

/// <summary>Walks from one random place to the next, and notes when it gets nowhere.</summary>
public sealed class Wanderer : Component
{
    /// <summary>Who means to walk, but stays within <see cref="Room"/> metres for so many seconds, is stuck.</summary>
    private const float Patience = 2f, Room = 0.5f;

    private Vector3 _anchor;
    private float _anchoredFor;
    private float _rest;

    public Dice Dice { get; set; } = Dice.Effects;

    public NavigationAgent Agent { get; private set; } = null!;

    public int TimesStuck { get; private set; }

    /// <summary>Seconds that it was stuck at the most, after it was found to be.</summary>
    public float LongestStuck { get; private set; }

    /// <summary>Metres.</summary>
    public float Walked { get; private set; }

    /// <summary>Fills a town with soldiers on random free places.</summary>
    public static List<Wanderer> Spawn(int count, int seed)
    {
        var dice = new Dice(seed);
        var all = new List<Wanderer>();
        for (var tries = 0; all.Count < count && tries < count * 10; tries++)
        {
            if (!RandomPlace(dice, out var place)) continue;
            var soldier = new SceneObject("Soldier");
            soldier.Transform.Position = place;
            soldier.Add<NavigationAgent>(agent => (agent.Speed, agent.Acceleration, agent.StoppingDistance, agent.Priority) =
                (dice.Range(2f, 5f), 16f, 0.5f, dice.Range(30, 70)));
            all.Add(soldier.Add<Wanderer>(wanderer => wanderer.Dice = dice));
        }

        return all;
    }

    protected override void OnCreated() => Agent = Object.Get<NavigationAgent>()!;

    protected override void OnUpdate()
    {
        Walked += Agent.Velocity.Length() * Clock.Delta;
        var arrived = !Agent.PathPending && Agent.RemainingDistance <= 1.7f;
        Watch(!arrived);
        if (!arrived || (_rest -= Clock.Delta) > 0f || !RandomPlace(Dice, out var goal)) return;
        _rest = Dice.Range(0f, 2f);
        Agent.Destination = goal;
    }

    private static bool RandomPlace(Dice dice, out Vector3 place)
    {
        var reach = RandomTown.HalfSize - 1f;
        return Navigation.Sample(new Vector3(dice.Range(-reach, reach), dice.Range(0f, 4f), dice.Range(-reach, reach)), 3f, out place);
    }

    private void Watch(bool wantsToWalk)
    {
        var position = Transform.Position;
        if (!wantsToWalk || Vector3.DistanceSquared(position, _anchor) > Room * Room)
        {
            (_anchor, _anchoredFor) = (position, 0f);
            return;
        }

        var before = _anchoredFor;
        _anchoredFor += Clock.Delta;
        if (before < Patience && _anchoredFor >= Patience) TimesStuck++;
        LongestStuck = Math.Max(LongestStuck, _anchoredFor - Patience);
    }
}

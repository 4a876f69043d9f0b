/*
 * Checks walking and path finding in a town built from a seed: a crowd has to wander without
 * getting stuck and end in the same places on a second run, and ways between random points have to
 * be about as long back as there. Both tests begin with Load, which defines the scene for a seed
 * and loads it at once. The town builds its geometry before it adds the navigation surface.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Soldiers in a town that nobody laid out for them.</summary>
public sealed class WanderingTests : GameTest
{
    private readonly NavigationPath _there = new(), _back = new();

    [Fact]
    public void Forty_soldiers_wander_without_getting_stuck_and_the_same_way_every_time()
    {
        var first = Wander();
        Assert.All(first, soldier => Assert.Equal(0, soldier.TimesStuck));
        Assert.InRange(first.Average(soldier => soldier.Walked), 40f, 100f);
        var places = first.Select(soldier => soldier.Transform.Position).ToArray();
        Assert.Equal(places, Wander().Select(soldier => soldier.Transform.Position));

        static List<Wanderer> Wander()
        {
            Load(2);
            var soldiers = Wanderer.Spawn(40, 2);
            Loop.StepFor(20f, 1f / 30f);
            return soldiers;
        }
    }

    [Fact]
    public void The_way_back_is_as_long_as_the_way_there()
    {
        Load(12);
        var dice = new Dice(1);
        for (var i = 0; i < 300; i++)
        {
            Vector3 from = Somewhere(), to = Somewhere();
            // Random points may have no complete way between them; such pairs are passed over.
            if (!Navigation.FindPath(from, to, _there) || _there.Status != PathStatus.Complete) continue;
            Navigation.FindPath(to, from, _back);
            Assert.Equal(PathStatus.Complete, _back.Status);
            // The two lengths may differ by less than 8 % of the way there plus 0.3 m: by 4.3 m on
            // a way of 50 m. The fixed part matters on short ways, where 8 % is next to nothing.
            Assert.True(MathF.Abs(_there.Length - _back.Length) < 0.08f * _there.Length + 0.3f, $"{from} to {to}: {_there.Length} m there, {_back.Length} m back");
        }

        Vector3 Somewhere() => new(dice.Range(-40f, 40f), dice.Range(0f, 3f), dice.Range(-40f, 40f));
    }

    private static void Load(int seed)
    {
        Loop.Begin();
        Scenes.Define("Town", () => new Town(seed));
        Scenes.LoadNow("Town");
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
}

/*
 * Checks that a Diorama runs what hangs below it by its own clock and dice, apart from the scene's
 * loop. Each test puts a Drunkard inside, advances the world or the loop, and reads from its sums
 * who updated it and with what time.
 */
namespace Quellor.Engine.Tests;

public sealed class DioramaTests : EngineTest
{
    [Fact]
    public void It_moves_only_when_told_to_and_goes_the_same_way_each_time()
    {
        var world = new SceneObject("World").Add<Diorama>();
        List<string> ways = [];
        for (var i = 0; i < 2; i++)
        {
            world.Rewind(5);
            var walker = new SceneObject("Walker", world.Transform).Add<Drunkard>();
            Loop.StepFor(1f);
            Assert.Equal(0, walker.Taken);
            for (var step = 0; step < 30; step++)
            {
                world.Advance(0.1f);
                // What happens outside has no share in it.
                _ = Dice.Effects.Value;
                // An uneven step outside, and the throw before it, would show in the result if
                // clock or dice were shared.
                Loop.Step(0.013f);
            }

            ways.Add($"{walker.Transform.Position} {walker.Told}");
            // Gone before the next round, so that one walker alone draws from the rewound dice.
            walker.Object.DestroyNow();
        }

        Assert.Equal(ways[0], ways[1]);
    }

    [Fact]
    public void Whoever_leaves_it_goes_on_with_the_scene()
    {
        var world = new SceneObject("World").Add<Diorama>();
        var walker = new SceneObject("Walker", world.Transform).Add<Drunkard>();
        world.Advance(0.1f);
        walker.Transform.SetParent(null);
        world.Advance(0.1f);
        Assert.Equal(1, walker.Taken);
        Loop.Step(0.1f);
        Assert.Equal(2, walker.Taken);
    }

    private sealed class Drunkard : Component
    {
        public int Taken { get; private set; }

        public float Told { get; private set; }

        protected override void OnUpdate()
        {
            Taken++;
            // Time is multiplied in because the position depends on the delta alone and wouldn't
            // show a clock that wasn't rewound.
            Told += Clock.Time * Clock.Delta;
            Transform.Position += Dice.Effects.OnSphere() * Clock.Delta;
        }
    }
}

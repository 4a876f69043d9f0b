namespace Quellor.Content;

/// <summary>
/// A town thrown together by dice: streets, houses with rooms and stairs, yards full of crates, platforms with ramps.
/// A place to try out whatever walks; every seed gives another one.
/// </summary>
/// <param name="bare">Without textures, for tests.</param>
public sealed class RandomTown(int seed, bool bare = false)
{
    /// <summary>From the middle to the edge.</summary>
    public const float HalfSize = (Plots * (PlotSize + Street) + Street) * 0.5f;

    private const int Plots = 5;
    private const float PlotSize = 12f;
    private const float Street = 4.5f;

    private readonly Dice _dice = new(seed);
    private readonly TownBlocks _blocks = new(bare);

    public void Build()
    {
        _blocks.Add(null, new Vector3(0f, -0.5f, 0f), new Vector3(HalfSize * 2f, 1f, HalfSize * 2f), TownPaint.Ground);
        for (var x = 0; x < Plots; x++)
            for (var z = 0; z < Plots; z++)
            {
                var plot = new SceneObject("Plot");
                plot.Transform.SetPose(new Vector3(Place(x), 0f, Place(z)), Look.Yaw(90f * _dice.Range(0, 4)));
                Fill(plot.Transform);
            }
    }

    private static float Place(int plot) => (plot + 0.5f - Plots * 0.5f) * (PlotSize + Street);

    private void Fill(Transform plot)
    {
        switch (_dice.Range(0, 10))
        {
            case < 5:
                new TownHouse(_dice, _blocks).Build(plot);
                break;
            case < 7:
                BuildPlatform(plot);
                break;
            default:
                BuildYard(plot);
                break;
        }
    }

    private void BuildYard(Transform plot)
    {
        for (var i = _dice.Range(8, 22); i > 0; i--)
        {
            var size = new Vector3(_dice.Range(0.4f, 3f), _dice.Range(0.25f, 1.6f), _dice.Range(0.4f, 1.4f));
            var at = new Vector3(_dice.Range(-5.5f, 5.5f), size.Y * 0.5f, _dice.Range(-5.5f, 5.5f));
            _blocks.Add(plot, at, size, TownPaint.Crate, _dice.Chance(0.5f) ? 0f : _dice.Range(0f, 360f));
        }
    }

    /// <summary>A ramp up on one side, a stair on the other, a container on top.</summary>
    private void BuildPlatform(Transform plot)
    {
        var height = _dice.Range(1f, 2.4f);
        _blocks.Add(plot, new Vector3(0f, height * 0.5f, 0f), new Vector3(7f, height, 5f), TownPaint.Platform);
        _blocks.AddRamp(plot, new Vector3(-1.5f, 0f, -2.5f), _dice.Range(1.4f, 2.5f), height, height * _dice.Range(1.8f, 2.6f));
        var risers = (int)MathF.Ceiling(height / 0.3f);
        for (var i = 1; i < risers; i++)
        {
            var top = height * i / risers;
            _blocks.Add(plot, new Vector3(1.5f, top * 0.5f, 2.5f + (risers - i - 0.5f) * 0.38f), new Vector3(1.5f, top, 0.38f), TownPaint.Platform);
        }

        _blocks.Add(plot, new Vector3(_dice.Range(-1f, 1f), height + 1.2f, _dice.Range(-0.4f, 0.4f)), new Vector3(2.8f, 2.4f, 1.4f), TownPaint.Crate);
    }
}

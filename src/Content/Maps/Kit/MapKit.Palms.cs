namespace Quellor.Content;

/// <summary>What grows where it hardly ever rains.</summary>
internal sealed partial class MapKit
{
    private Material PalmBark => field ??= Surfaces.PalmBark();

    /// <summary>A date palm. One bumps into its trunk only.</summary>
    public void Palm(float x, float z, float height, float floor = 0f)
    {
        const float Wide = 0.36f, Bumped = 3f;
        var kind = _dice.Range(0, 3);
        var at = new Vector3(x, floor, z);
        FarPalm(at, height, kind, _dice.Range(0f, 360f));
        var half = new Vector3(Wide, 0f, Wide) * 0.5f;
        new Piece("Tree trunk").Solid(at - half, at + half + Vector3.UnitY * Bumped).Stand(_group);
    }

    /// <summary>One that nobody reaches.</summary>
    public void FarPalm(Vector3 at, float height, int kind, float yaw)
    {
        Backdrop("Palm", Model($"Palm {height} {kind}", () => DesertPlants.PalmCrown(height, kind)), Palette.Painted, at, yaw, shadows: true);
        Backdrop("Palm trunk", Model($"Palm trunk {height} {kind}", () => DesertPlants.PalmTrunk(height, kind)), PalmBark, at, yaw, shadows: true);
    }

    /// <summary>Dry bushes that one walks through.</summary>
    /// <param name="isFree">Where they may grow.</param>
    public void Scrub((float From, float To) x, (float From, float To) z, int count, Func<float, float, bool> isFree, float y = 0f)
    {
        var shape = new MeshBuilder();
        for (var i = 0; i < count; i++)
        {
            float px = _dice.Range(x.From, x.To), pz = _dice.Range(z.From, z.To), size = _dice.Range(0.45f, 1.1f), turn = _dice.Range(0f, 360f);
            if (!isFree(px, pz)) continue;
            shape.Push(new Vector3(px, y, pz), Look.Yaw(turn), new Vector3(size)).Append(Model($"Scrub {i % 3}", () => DesertPlants.Scrub(i % 3))).Pop();
        }

        if (shape.VertexCount > 0) Backdrop("Scrub", shape.Build("Scrub"), Palette.Painted, shadows: true);
    }
}

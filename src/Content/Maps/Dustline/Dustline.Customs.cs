namespace Quellor.Content;

/// <summary>The customs house, which players hold, and the forecourt in front of it.</summary>
public sealed partial class Dustline
{
    private const string CustomsOpenings = "N 1.8@22, N 1.8@29.2, S 1.8@28.2, E 1.8@-3, W 1.8@-1.6, wS 2.4@24, wN 2.4@25.8, wE 2.4@-8, wW 2.4@-4.6, wS 1.4@31";
    private const float CustomsRoof = 3.35f;

    private static readonly (float From, float To) CustomsX = (19f, 33f), CustomsZ = (-13f, 0f);

    private void BuildCustoms()
    {
        _kit.Group("Holdout");
        _kit.House("Customs", CustomsX, CustomsZ, 3.05f, CustomsOpenings, _kit.Palette.Plaster, _kit.Palette.Roof);
        _kit.Glaze(CustomsX, CustomsZ, CustomsOpenings);
        RoofEdge("Customs", CustomsX, CustomsZ, CustomsRoof, 0.9f, ('W', -12.8f, -11f));
        _kit.Steps("Stone stair", (17.2f, 19f), (-11f, -4f), CustomsRoof, towards: 180f, _kit.Palette.Plaster);
        _kit.Block("Stone stair top", (17.2f, 19f), (-12.8f, -11f), CustomsRoof, _kit.Palette.Plaster);
        _kit.Costly(new Vector3(17f, 0.4f, -13f), new Vector3(33f, 4.4f, 0f));
        _kit.SackStack("Sandbag parapet", (21f, 25.2f), (-16.4f, -15.8f), 1f, Surfaces.Sandbag());
        _kit.SackStack("Sandbag parapet", (27.6f, 32f), (-16.4f, -15.8f), 1f, Surfaces.Sandbag());
    }

    /// <summary>Low walls around a roof, with gaps where stairs arrive.</summary>
    private void RoofEdge(string name, (float From, float To) x, (float From, float To) z, float floor, float height, params ReadOnlySpan<(char Side, float From, float To)> gaps)
    {
        const float Thick = 0.22f;
        foreach (var side in "NESW")
        {
            var own = new List<Gap>();
            foreach (var gap in gaps)
                if (gap.Side == side) own.Add((gap.From, gap.To));
            var (wide, deep) = side switch
            {
                'N' => (x, (z.To - Thick, z.To)), 'S' => (x, (z.From, z.From + Thick)),
                'E' => ((x.To - Thick, x.To), (z.From + Thick, z.To - Thick)), _ => ((x.From, x.From + Thick), (z.From + Thick, z.To - Thick)),
            };
            _kit.Wall($"{name} roof edge {side}", wide, deep, (floor, floor + height), _kit.Palette.Plaster, [.. own]);
        }
    }
}

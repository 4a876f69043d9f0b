namespace Quellor.Content;

/// <summary>The low houses of the field: operations in the west, the fire station in the middle.</summary>
public sealed partial class Redline
{
    private const string OpsOpenings = "E 2@24, S 1.8@-44, N 1.8@-40, wE 3@19, wS 2.4@-39.5";
    private const string FireOpenings = "W 3.5@7 h3.4, E 3.5@7 h3.4, N 1.8@5, S 1.8@-1";

    private void BuildOps()
    {
        _kit.Group("Operations");
        _kit.House("Ops", (-48f, -37f), (16f, 27f), 3.4f, OpsOpenings, _kit.Palette.Plaster, _kit.Palette.Concrete);
        _kit.Group("Fire crew");
        _kit.House("Fire house", (-4f, 8f), (2f, 12f), 4.2f, FireOpenings, _kit.Palette.Plaster, _kit.Palette.Concrete);
        DressHouses();
    }
}

namespace Quellor.Content;

/// <summary>The quarter north of Main Street: school, courtyard houses, and the clock tower that one sees from everywhere.</summary>
public sealed partial class Dustline
{
    private const float SchoolRoof = 4f;

    private void BuildOldTown()
    {
        _kit.Group("Old quarter");
        _kit.House("School", (-22f, -6f), (23f, 34f), 3.7f, "S 2.4@-14, N 2@-10, E 2@31, wW 3@28", _kit.Palette.Plaster, _kit.Palette.Roof);
        RoofEdge("School", (-22f, -6f), (23f, 34f), SchoolRoof, 0.6f, ('W', 32.5f, 34f));
        _kit.Steps("Stone stair", (-22f, -14.5f), (34f, 35.8f), SchoolRoof, towards: 270f, _kit.Palette.Plaster);
        _kit.Block("Stone stair top", (-23.8f, -22f), (32.5f, 35.8f), SchoolRoof, _kit.Palette.Plaster);
        _kit.Costly(new Vector3(-23.8f, 0.4f, 23f), new Vector3(-6f, 5f, 35.8f));

        _kit.House("Houses NW", (-42f, -27f), (13f, 25f), 3.6f, "S 1.8@-35, E 1.8@20, N 1.8@-31", _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.House("Courtyard house", (-42f, -27f), (31f, 43f), 4.4f, "E 2.4@37, S 2.4@-34, W 1.8@40", _kit.Palette.Plaster, _kit.Palette.Roof, ((-38f, -31f), (34f, 40f)));
        ClockTower();
        _kit.Block("Water tank metal", (2f, 6f), (37f, 41f), 6f, _kit.Palette.Plates);
    }

    private void ClockTower()
    {
        _kit.Block("Stone clock tower", (-32f, -28.5f), (44.5f, 48f), 19f, _kit.Palette.Plaster);
    }
}

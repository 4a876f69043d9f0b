namespace Quellor.Content;

/// <summary>The wall between two countries, and the place where the highway passes it.</summary>
public sealed partial class Dustline
{
    private void BuildCheckpoint()
    {
        _kit.Group("Border crossing");
        var border = new WallLook(_kit.Palette.Concrete) { Posts = true, WireAbove = 2.5f };
        _kit.Wall("Wall border", (12f, 12.4f), (South, 1f), 3f, border, (-30f, -27f, 1.3f, 3f));
        _kit.Wall("Wall border N", (12f, 12.4f), (9f, 23f), 3f, border);
        _kit.House("Kiosk", (20f, 26.2f), (12f, 15.5f), 3f, "S 1.6@21.2, wS 1.6@23.6, wE 2@13.8", _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.Canopy("Canopy W", (36f, 43f), (9f, 14f), 4.6f);
        _kit.Canopy("Canopy E", (43f, 50f), (9f, 14f), 4.6f);
        _kit.House("Booth", (39f, 41f), (10f, 13f), 2.6f, "N 0.9@40, wS 1.2@40, wW 1.4@11.5, wE 1.4@11.5", _kit.Palette.Sheet, _kit.Palette.Sheet);
        _kit.House("Booth", (45f, 47f), (10f, 13f), 2.6f, "N 0.9@46, wS 1.2@46, wW 1.4@11.5, wE 1.4@11.5", _kit.Palette.Sheet, _kit.Palette.Sheet);
        _kit.PutSolid("Wrecked car", Vehicles.Car(Color.White, wreck: true), _kit.Palette.Painted, new Vector3(29.4f, Road, -24.2f), 4f);
        _kit.PutSolid("Bus metal", Vehicles.Bus(10.8f, Color.Hex("#c8873d")), _kit.Palette.Painted, new Vector3(46.5f, Road, -18.15f), 90f);
        _kit.PutSolid("Truck", Vehicles.Truck(), _kit.Palette.Painted, new Vector3(43.5f, Road, 19.5f), 0f);
    }
}

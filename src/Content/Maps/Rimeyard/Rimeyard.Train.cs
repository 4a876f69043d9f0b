namespace Quellor.Content;

/// <summary>The main line with its two platforms, and the night train that never got through.</summary>
public sealed partial class Rimeyard
{
    private const float Line = 3f, Siding = -2.4f;

    private void BuildPlatforms()
    {
        _kit.Group("Tracks and platforms");
        _kit.Track(new Vector3(-54f, 0f, Line), new Vector3(33.6f, 0f, Line));
        _kit.Track(new Vector3(-38f, 0f, Siding), new Vector3(33.6f, 0f, Siding));
        _kit.Block("Stone platform 1", (-24f, 16f), (6.2f, 10.4f), 0.9f, _kit.Palette.Concrete);
        _kit.Ramp("Stone platform 1 ramp E", (16f, 19.5f), (6.2f, 10.4f), 0.9f, towards: 270f);
        _kit.Ramp("Stone platform 1 ramp W", (-27.5f, -24f), (6.2f, 10.4f), 0.9f, towards: 90f);
        _kit.Block("Stone platform 2", (-12f, 14f), (-8f, -4.4f), 0.9f, _kit.Palette.Concrete);
        _kit.Ramp("Stone platform 2 ramp E", (14f, 17f), (-8f, -4.4f), 0.9f, towards: 270f);
        _kit.Ramp("Stone platform 2 ramp W", (-15.5f, -12f), (-8f, -4.4f), 0.9f, towards: 90f);
        _kit.Wall("Wood windbreak", (-12f, 25f), (-8.45f, -8.2f), 3f, _kit.Palette.Wood, (-5f, -2f), (14.6f, 20.4f));
    }

    private void BuildTrain()
    {
        _kit.Group("Night train");
        _kit.PutSolid("Locomotive_Metal", Vehicles.Coach(10.4f, Color.Hex("#22302b")), _kit.Palette.Painted, new Vector3(5.8f, 0f, Line), 90f);
        var coach = Vehicles.Coach(13.88f, Color.Hex("#2f5a4a"));
        foreach (var x in (ReadOnlySpan<float>)[-8.5f, -26f]) _kit.PutSolid("Coach_Metal", coach, _kit.Palette.Painted, new Vector3(x, 0f, Line), 90f);
        _kit.PutSolid("Snow plough_Metal", Vehicles.Coach(4.8f, Color.Hex("#8f2f25")), _kit.Palette.Painted, new Vector3(-41f, 0f, Line), 270f);
    }
}

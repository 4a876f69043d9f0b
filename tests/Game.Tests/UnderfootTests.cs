namespace Quellor.Game.Tests;

/// <summary>What steps sound like, and what flies up where a bullet strikes, is what one sees the ground made of.</summary>
public sealed class UnderfootTests : WeatherTest
{
    [Theory]
    [InlineData("Rimeyard", 37f, 0f, -15f, SurfaceType.Salt)]
    [InlineData("Rimeyard", -41f, 3f, 3f, SurfaceType.Metal)]
    [InlineData("Dustline", -14f, 4f, 27f, SurfaceType.Concrete)]
    [InlineData("Chaffmoor", -50.5f, -0.8f, -8f, SurfaceType.Water)]
    public void Snow_is_white_plaster_is_no_metal_and_a_stream_is_wet(string map, float x, float y, float z, SurfaceType expected)
    {
        Visit(map);
        Assert.True(Physics.Ray(new Vector3(x, y + 0.5f, z), -Vector3.UnitY, 1f, Combatant.EnvMask, out var ground));
        Assert.Equal(expected, SurfaceLookup.Classify(ground.Collider));
    }
}

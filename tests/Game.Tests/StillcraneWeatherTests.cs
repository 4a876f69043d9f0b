namespace Quellor.Game.Tests;

/// <summary>Fog that begins and ends at distances: a Haze wave closes it in, a camera high above looks through it, and soldiers see as far as players do.</summary>
public sealed class StillcraneWeatherTests : WeatherTest
{
    private static readonly Vector3 Below = new(-30f, 1.7f, 0f);

    /// <summary>Films pose their camera when everybody has moved.</summary>
    [Order(late: 1_040)]
    private sealed class Film : Component
    {
        protected override void OnLateUpdate() => Transform.Position = Below with { Y = 50f };
    }

    [Fact]
    public void The_first_picture_from_above_is_as_clear_as_the_next()
    {
        Visit("Stillcrane");
        GoTo(Below, 0.1f);
        Camera.Main!.Object.Add<Film>();
        Loop.Step(1f / 60f);
        var first = Fog.End;
        Loop.Step(1f / 60f);
        Assert.Equal(Fog.End, first, 0.1f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_whiteout_closes_in_on_everybody_and_height_opens_it_for_cameras_only(int detail)
    {
        const float Closer = 1.55f;
        Visit("Stillcrane", detail);
        GoTo(Below, 0.1f);
        var (start, end, reach) = (Fog.Start, Fog.End, FogSight.Reach);
        Vector3 here = new(-40f, 60f, 0f), there = here + Vector3.UnitX * (reach * 0.9f);
        Assert.InRange(end, 70f, 90f);
        Assert.True(Combatant.CanSee(here, there));

        GoTo(Below with { Y = 50f }, 0.1f);
        Assert.Equal((start * 2f, end * 2f), (MathF.Round(Fog.Start), MathF.Round(Fog.End)));
        Assert.Equal(reach, FogSight.Reach, 0.1f);

        Haze(WaveModifier.Haze);
        GoTo(Below, 4.5f);
        Assert.Equal(end / Closer, Fog.End, 0.1f);
        Assert.Equal(reach / Closer, FogSight.Reach, 0.1f);
        Assert.False(Combatant.CanSee(here, there));
    }
}

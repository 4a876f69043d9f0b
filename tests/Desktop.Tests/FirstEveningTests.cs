namespace Quellor.Desktop.Tests;

public sealed class FirstEveningTests
{
    [Fact]
    public async Task Somebody_new_plays_closes_the_window_and_goes_on_another_day()
    {
        using var home = new Home();
        await home.Play(nameof(Evenings.First));
        await home.Play(nameof(Evenings.GoesOn));
    }
}

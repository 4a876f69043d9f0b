namespace Quellor.Content;

/// <summary>Makes what takes longest of a first match, and of the page of sidearms, beside the game while somebody reads the menu.</summary>
internal sealed class WorkAhead : Component
{
    /// <summary>Ends when all is made.</summary>
    public Task Work { get; private set; } = Task.CompletedTask;

    protected override async void OnStarted()
    {
        // The menu itself comes first.
        while (BootSplash.Showing) await Wait.Frame(this);
        var outfit = PlayerOutfits.Selected;
        Work = Task.Run(() =>
        {
            ArmsModel.Prepare(outfit);
            foreach (var ending in (ReadOnlySpan<string>)["", RewardGunRules.GoldSuffix])
                foreach (var gun in RewardGunRules.Guns) GunShapes.Of(gun.asset + ending);
        });
    }
}

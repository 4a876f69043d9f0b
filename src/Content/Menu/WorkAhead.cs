namespace Quellor.Content;

/// <summary>Makes what takes longest of a first match beside the game, while somebody reads the menu.</summary>
internal sealed class WorkAhead : Component
{
    protected override async void OnStarted()
    {
        // The menu itself comes first.
        while (BootSplash.Showing) await Wait.Frame(this);
        var outfit = PlayerOutfits.Selected;
        _ = Task.Run(() => ArmsModel.Prepare(outfit));
    }
}

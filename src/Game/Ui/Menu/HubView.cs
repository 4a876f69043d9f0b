namespace Quellor;

/// <summary>Draws the entries of the first page: as rows for keys and a mouse, as tiles for fingers.</summary>
public abstract class HubView : Component
{
    public abstract UiSelectable First { get; }

    /// <summary>Says and shows what holds now.</summary>
    public abstract void Refresh();
}

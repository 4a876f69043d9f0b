namespace Quellor;

/// <summary>A pause that all enemies keep together, so that a special attack doesn't come from everywhere at once. A new match begins without one.</summary>
public sealed class SharedRest
{
    private int _match;
    private float _until;

    public bool IsOver => _match != Scenes.Active.Handle || Clock.Time >= _until;

    /// <summary>Lasts at least so many seconds from now.</summary>
    public void Begin(float seconds) => (_until, _match) = (Math.Max(IsOver ? 0f : _until, Clock.Time + seconds), Scenes.Active.Handle);
}

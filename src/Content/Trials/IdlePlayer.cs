namespace Quellor.Content;

/// <summary>Stands there and does nothing: whatever is won is the squad's work.</summary>
public sealed class IdlePlayer : ScriptedPlayer
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Hands.input!.extraSources.Remove(this);
    }
}

namespace Quellor;

// Whoever joins late finds the dead as they lie, though their bodies fall once more for him.
public sealed partial class Ragdoll
{
    private readonly List<Renderer> _unseen = [];

    /// <summary>Nothing is seen of it until it lies.</summary>
    public void AppearAtRest()
    {
        if (Frozen) return;
        Object.GetInChildren(_unseen);
        _unseen.RemoveAll(static part => !part.Enabled);
        foreach (var part in _unseen) part.Enabled = false;
    }

    private void Appear()
    {
        foreach (var part in _unseen)
            if (part.Exists()) part.Enabled = true;
        _unseen.Clear();
    }
}

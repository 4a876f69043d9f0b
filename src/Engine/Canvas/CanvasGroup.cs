namespace Quellor.Engine;

/// <summary>Fades an element with all that hangs below it, and says whether it can be used.</summary>
public sealed class CanvasGroup : Component
{
    private float _alpha = 1f;
    private bool _blocksPointer = true;

    [Live]
    private UiRect? _rect;

    /// <summary>Multiplied with that of the groups above. At 0 nothing is drawn and nothing can be pointed at.</summary>
    public float Alpha
    {
        get => _alpha;
        set { if (_alpha != value) { _alpha = value; _rect?.NoteLook(); } }
    }

    /// <summary>False: what is below shows, but can't be used.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False: the pointer passes through everything below.</summary>
    public bool BlocksPointer
    {
        get => _blocksPointer;
        set { if (_blocksPointer != value) { _blocksPointer = value; _rect?.NoteLook(); } }
    }

    protected override void OnEnabled() => _rect!.NoteLook();

    protected override void OnDisabled() => _rect!.NoteLook();

    private protected override void Attached()
    {
        _rect = Object.GetOrAdd<UiRect>();
        _rect.Group = this;
    }
}

namespace Quellor.Engine;

/// <summary>Makes an element as large as its parent allows and keeps its proportions, in the middle of the parent.</summary>
public sealed class UiAspect : Component
{
    private float _aspect = 1f;

    [Live]
    private UiRect? _rect;

    /// <summary>Width over height.</summary>
    public float Aspect { get => _aspect; set { if (_aspect != value) { _aspect = Math.Max(value, 0.001f); _rect?.NoteShape(); } } }

    internal Vector2 SizeIn(Vector2 space)
    {
        var byWidth = new Vector2(space.X, space.X / _aspect);
        return byWidth.Y <= space.Y ? byWidth : new Vector2(space.Y * _aspect, space.Y);
    }

    protected override void OnEnabled() => _rect!.NoteShape();

    protected override void OnDisabled() => _rect!.NoteShape();

    private protected override void Attached()
    {
        _rect = Object.GetOrAdd<UiRect>();
        _rect.Aspect = this;
    }
}

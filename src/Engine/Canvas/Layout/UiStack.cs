namespace Quellor.Engine;

/// <summary>
/// Lays the elements below it out one after another, from the top or from the left, or in lines of equal cells, and again whenever one of
/// them changes its size. Those that <see cref="UiRect.Grow"/> share the room that is left.
/// </summary>
public sealed class UiStack : Component
{
    private bool _horizontal;
    private float _spacing;
    private Vector4 _padding;
    private bool _fitSelf;
    private int _columns;

    [Live]
    private UiRect? _rect;

    public bool Horizontal { get => _horizontal; set => Set(ref _horizontal, value); }

    /// <summary>Units between two of them.</summary>
    public float Spacing { get => _spacing; set => Set(ref _spacing, value); }

    /// <summary>Units kept free on the left, below, on the right and above.</summary>
    public Vector4 Padding { get => _padding; set => Set(ref _padding, value); }

    /// <summary>This element is as long as what it holds.</summary>
    public bool FitSelf { get => _fitSelf; set => Set(ref _fitSelf, value); }

    /// <summary>More than 0: lines of this many cells, all equally wide, and as high as the highest of their line.</summary>
    public int Columns { get => _columns; set => Set(ref _columns, value); }

    /// <summary>The element's own size, as long as what it holds.</summary>
    internal Vector2 Fit(Vector2 size) => _horizontal ? size with { X = Arrange(size, place: false) } : size with { Y = Arrange(size, place: false) };

    internal void Arrange(Vector2 size) => Arrange(size, place: true);

    protected override void OnEnabled() => _rect!.NoteShape();

    protected override void OnDisabled() => _rect!.NoteShape();

    private protected override void Attached()
    {
        _rect = Object.GetOrAdd<UiRect>();
        _rect.Stack = this;
    }

    /// <summary>Returns the length of the whole.</summary>
    private float Arrange(Vector2 size, bool place)
    {
        var inner = new Vector2(size.X - _padding.X - _padding.Z, size.Y - _padding.Y - _padding.W);
        if (_columns > 0) return ArrangeCells(inner, place);
        // Who grows takes part of what the others leave; nothing is left of a length that follows the content.
        var share = place ? Left(inner) : 0f;
        var at = _horizontal ? _padding.X : _padding.W;
        var count = 0;
        foreach (var child in Object.Transform.Children)
        {
            if (!child.Object.ActiveSelf || child.Mirror is not UiRect { Floats: false } element) continue;
            if (count++ > 0) at += _spacing;
            var wanted = Wanted(element, inner);
            if (place && element.Grow > 0f) wanted = _horizontal ? wanted with { X = share * element.Grow } : wanted with { Y = share * element.Grow };
            if (place) element.SetByStack(_horizontal ? new Vector2(at, -_padding.W) : new Vector2(_padding.X, -at), wanted);
            at += _horizontal ? wanted.X : wanted.Y;
        }

        return at + (_horizontal ? _padding.Z : _padding.Y);
    }

    /// <summary>The length for each unit of growth.</summary>
    private float Left(Vector2 inner)
    {
        var (left, shares, count) = (_horizontal ? inner.X : inner.Y, 0f, 0);
        foreach (var child in Object.Transform.Children)
        {
            if (!child.Object.ActiveSelf || child.Mirror is not UiRect { Floats: false } element) continue;
            if (count++ > 0) left -= _spacing;
            shares += element.Grow;
            if (element.Grow <= 0f) left -= _horizontal ? Wanted(element, inner).X : Wanted(element, inner).Y;
        }

        return shares > 0f ? Math.Max(0f, left) / shares : 0f;
    }

    private float ArrangeCells(Vector2 inner, bool place)
    {
        var width = (inner.X - _spacing * (_columns - 1)) / _columns;
        var (at, high, count) = (_padding.W, 0f, 0);
        var children = Object.Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (!children[i].Object.ActiveSelf || children[i].Mirror is not UiRect { Floats: false } element) continue;
            var column = count++ % _columns;
            if (column == 0)
            {
                if (count > 1) at += high + _spacing;
                high = HighestOf(children, i, inner with { X = width });
            }

            if (place) element.SetByStack(new Vector2(_padding.X + column * (width + _spacing), -at), new Vector2(width, high));
        }

        return at + high + _padding.Y;
    }

    /// <summary>Of the line that begins with a child.</summary>
    private float HighestOf(Items<Transform> children, int first, Vector2 cell)
    {
        var (high, left) = (0f, _columns);
        for (var i = first; i < children.Count && left > 0; i++)
        {
            if (!children[i].Object.ActiveSelf || children[i].Mirror is not UiRect { Floats: false } element) continue;
            high = Math.Max(high, Wanted(element, cell).Y);
            left--;
        }

        return high;
    }

    /// <summary>All take the full width, or the full height when horizontal; texts get the room that they want.</summary>
    private Vector2 Wanted(UiRect element, Vector2 inner)
    {
        var size = _horizontal ? element.SizeDelta with { Y = inner.Y } : element.SizeDelta with { X = inner.X };
        if (element.Stack is { Running: true, _fitSelf: true } stack) return stack.Fit(size);
        if (element.Graphics is not [UiText { Destroyed: false } text, ..]) return size;
        return _horizontal ? size with { X = text.PreferredWidth } : size with { Y = text.HeightFor(size.X) };
    }

    private void Set<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value)) return;
        field = value;
        _rect?.NoteShape();
    }
}

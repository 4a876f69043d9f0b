namespace Quellor.Engine;

/// <summary>Lays the children out one after another, from the top or from the left, each at its own size.</summary>
public sealed class UiStack : Component
{
    public bool Horizontal { get; set; }

    public float Spacing { get; set; }

    /// <summary>Left, bottom, right and top.</summary>
    public Vector4 Padding { get; set; }

    /// <summary>Children take the full width (or height, when horizontal).</summary>
    public bool StretchAcross { get; set; } = true;

    /// <summary>Texts that wrap get the height that they need.</summary>
    public bool FitTexts { get; set; } = true;

    /// <summary>This element grows with its content.</summary>
    public bool FitSelf { get; set; }

    internal void Arrange(Vector2 size)
    {
        var along = Horizontal ? Padding.X : Padding.W;
        foreach (var child in Object.Transform.Children)
        {
            if (!child.Object.ActiveSelf || child.Object.Get<UiRect>() is not { } rect) continue;
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0f, 1f);
            var inner = new Vector2(size.X - Padding.X - Padding.Z, size.Y - Padding.Y - Padding.W);
            var own = rect.SizeDelta;
            if (StretchAcross) own = Horizontal ? own with { Y = inner.Y } : own with { X = inner.X };
            if (FitTexts && !Horizontal && child.Object.Get<UiText>() is { Wrap: true } text) own.Y = text.HeightFor(own.X);
            rect.SizeDelta = own;
            rect.Position = Horizontal ? new Vector2(along, -Padding.W) : new Vector2(Padding.X, -along);
            along += (Horizontal ? own.X : own.Y) + Spacing;
        }

        if (!FitSelf || Object.Get<UiRect>() is not { } self) return;
        var total = along - Spacing + (Horizontal ? Padding.Z : Padding.Y);
        self.SizeDelta = Horizontal ? self.SizeDelta with { X = total } : self.SizeDelta with { Y = total };
    }
}

namespace Quellor;

/// <summary>One of several options. Left and right step through them, and around; so do enter and clicks.</summary>
public sealed class MenuChoice : UiSelectable, IMove, ISubmit, IPointerClick
{
    public string[] options = [];
    public int index;

    /// <summary>Shows the option in force, if given.</summary>
    public UiText? valueText;

    /// <summary>Where a click steps: back on its left part, else on. Elsewhere it only chooses the row.</summary>
    public UiRect? plate;

    /// <summary>Told the new index.</summary>
    public Action<int>? onChanged;

    public bool Steps => options.Length > 1;

    public void SetIndex(int wanted, bool notify)
    {
        if (options.Length == 0) return;
        index = (wanted % options.Length + options.Length) % options.Length;
        if (valueText.Exists()) valueText.Text = options[index];
        if (notify) onChanged?.Invoke(index);
    }

    public bool Move(Vector2 direction)
    {
        if (!Steps || !Usable || direction.X == 0f) return false;
        // Of two options, a key that is held a little longer would take back the first.
        if (options.Length == 2 && UiEvents.Repeats) return true;
        SetIndex(index + MathF.Sign(direction.X), notify: true);
        return true;
    }

    public void Submit()
    {
        if (Steps && Usable) SetIndex(index + 1, notify: true);
    }

    public void PointerClick(PointerEvent pointer)
    {
        if (!Steps || !Usable || !plate.Exists() || !plate.Contains(pointer.Position)) return;
        SetIndex(index + (plate.FromScreen(pointer.Position).X < plate.Width * 0.35f ? -1 : 1), notify: true);
        // Of two options, the second half of a double click would take back the first.
        if (options.Length == 2) UiEvents.TurnPage();
    }
}

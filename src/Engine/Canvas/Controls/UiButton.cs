namespace Quellor.Engine;

/// <summary>Does something when it is clicked, tapped or submitted.</summary>
public class UiButton : UiSelectable, IPointerClick, ISubmit
{
    public event Action? Clicked;

    public virtual void PointerClick(PointerEvent pointer) => Click();

    public virtual void Submit() => Click();

    public void Click()
    {
        if (Usable) Event.Raise(Clicked, nameof(Clicked));
    }
}

namespace Quellor;

/// <summary>The pause menu over a running match.</summary>
[Pending("Pause overlay")]
public sealed partial class PauseMenu : Component
{
    public enum Role { Solo, Host, Client }

    public enum Choice { None, Resume, Settings, Restart, Quit, Prestige }

    public event Action<Choice>? Chosen;

    public static PauseMenu Create(Transform parent) => new SceneObject("PauseMenu", parent).Add<PauseMenu>();

    public void Show(Role role, string kicker, bool frozen) { }

    public void Hide() { }

    private void Choose(Choice choice) => Chosen?.Invoke(choice);
}

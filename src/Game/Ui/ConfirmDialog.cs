namespace Quellor;

/// <summary>The one dialog that all screens share.</summary>
[Pending("Shared dialog")]
public static class ConfirmDialog
{
    public static bool IsOpen => false;

    /// <summary>One button. The action runs a frame after the dialog has closed.</summary>
    public static void Notice(string title, string body, string okLabel, Action onOk) { }

    public static void Ask(string title, string body, string yesLabel, string noLabel, Action onYes, Action onNo, bool danger) { }
}

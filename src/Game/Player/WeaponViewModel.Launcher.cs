namespace Quellor;

// What hangs under the barrel: its shots, and the hand that loads it.
public sealed partial class WeaponViewModel
{
    /// <summary>From where the hand holds the tube to where it puts a shell in, and from the hand to that shell.</summary>
    private static readonly Vector3 Breech = new(-0.025f, -0.045f, -0.055f), ShellInHand = new(0.012f, 0.030f, 0.030f);

    /// <summary>Share of a reload at which the shell is in.</summary>
    private const float ShellSeated = 0.6f;

    private SceneObject? _shell;

    /// <summary>Where grenades and shells leave it; null without one.</summary>
    public Transform? LauncherMuzzle => _art?.LauncherMuzzle.Live();

    /// <summary>The gun kicks as whatever was fired does. A shotgun's blast is seen too.</summary>
    public void PlayLauncher(FeelV4Punch.Kind kind, float adsBlend)
    {
        _kind = kind;
        Kick(FeelV4Punch.For(kind), 1f, adsBlend);
        if (kind == FeelV4Punch.Kind.Shotgun && LauncherMuzzle.Live() is { } mouth) Flash(mouth, UnderShotgunWeapon.Data, adsBlend > 0.5f, vented: false);
    }

    /// <summary>Down to the pouch, up to the tube with a shell, and back to where it holds the gun.</summary>
    private void LoadTube(float progress)
    {
        var breech = _art!.gripL.LocalPosition + Breech;
        var up = Part(progress, 0.36f, ShellSeated);
        _work.Left = Vector3.Lerp(breech, Pouch, Part(progress, 0.08f, 0.28f) * (1f - up));
        _work.LeftAway = Part(progress, 0f, 0.12f) * (1f - Part(progress, 0.84f, 1f));
        ShowShell(_gun!.HasLauncher && progress is > 0.3f and < ShellSeated);
        if (_shell is { ActiveSelf: true }) _shell.Transform.SetLocalPose(_work.Left + ShellInHand, Quaternion.Identity);
    }

    private void ShowShell(bool shown)
    {
        if (shown && !_shell.Exists())
        {
            _shell = Templates.Find("LauncherShell")?.Spawn(parent: _gunRoot);
            _shell.Live()?.SetLayer(GameLayers.ViewModel);
        }

        if (_shell.Exists() && _shell.ActiveSelf != shown) _shell.SetActive(shown);
    }
}

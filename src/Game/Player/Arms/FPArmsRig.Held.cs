namespace Quellor;

// What hands hold besides the gun: grenades, mines, the remote, single rounds, the knife. Made once, then only shown and hidden.
public sealed partial class FPArmsRig
{
    private const float PressTime = 0.28f, ButtonTravel = 0.0045f;

    private readonly Dictionary<Template, SceneObject> _held = [];
    private Template? _thrown;
    private SceneObject? _shown;
    private Transform? _button;
    private Vector3 _buttonRest;
    private float _pressedAt = -99f;

    /// <summary>The remote is in the hand, whatever the clip would show.</summary>
    public bool DetonatorShown { get; private set; }

    /// <summary>What the next throw shows; null is a frag grenade.</summary>
    public void SetThrowItem(Template? item)
    {
        if (_thrown == item) return;
        _thrown = item;
        if (_shown.Exists() && Action == "grenade_throw") ShowGrenade(true);
    }

    public void ShowGrenade(bool on)
    {
        if (DetonatorShown) return;
        var (at, turn) = _thrown is not null && _thrown == _config.heldCharge ? (_config.chargePos, _config.chargeRot) : (_config.grenadePos, _config.grenadeRot);
        // The hand that has the gun throws when the other one has a shield.
        if (ShieldGunSet) at.X = -at.X;
        Hold(on ? _thrown ?? _config.heldGrenade : null, ShieldGunSet ? rSupport : lSupport, at, turn);
    }

    public void ShowClaymore(bool on) => Hold(on ? _config.heldClaymore : null, lSupport, _config.claymorePos, _config.claymoreRot);

    /// <summary>A single shell, on its way into the gun or the tube under it.</summary>
    public void ShowRound(bool on) => Hold(!on ? null : LoadsGrenade ? _config.heldRound : _config.heldShell, lSupport, _config.roundPos, _config.roundRot);

    /// <summary>The gun, or the tube under its barrel, takes grenades, not shells.</summary>
    public bool LoadsGrenade { get; set; }

    public void SetDetonator(bool on)
    {
        if (DetonatorShown == on) return;
        DetonatorShown = on;
        _pressedAt = -99f;
        Hold(on ? _config.heldDetonator : null, lSupport, _config.detonatorPos, _config.detonatorRot);
        if (!on || _button.Exists() || _shown.Live()?.Transform.FindDeep("Button") is not { } button) return;
        (_button, _buttonRest) = (button, button.LocalPosition);
    }

    public void PressDetonator() => _pressedAt = Clock.Time;

    /// <summary>Makes whatever a throw may need, so that the first one doesn't wait.</summary>
    /// <returns>How many there are.</returns>
    public int PrewarmHeldItems()
    {
        foreach (var item in (ReadOnlySpan<Template?>)[_config.heldGrenade, _config.heldClaymore, _config.heldDetonator, _config.heldRound, _config.heldShell, _config.heldKnife])
            if (item is not null) HeldItem(item, lSupport);
        return _held.Count;
    }

    private void HandleHeld(string happening)
    {
        switch (happening)
        {
            case "grenade_show": ShowGrenade(true); break;
            case "grenade_release": ShowGrenade(false); break;
            case "claymore_show": ShowClaymore(true); break;
            case "claymore_place": ShowClaymore(false); break;
            case "round_show": ShowRound(true); break;
            case "round_insert": ShowRound(false); break;
            case "knife_show": Hold(_config.heldKnife, lSupport, _config.knifePos, _config.knifeRot); break;
            case "knife_hide": HideHeld(); break;
            case "remote_hide": SetDetonator(false); break;
            case "shield_show": ShowShield(true); break;
            case "gun_hide": SetGunHidden(true); break;
            case "gun_show": SetGunHidden(false); break;
        }
    }

    /// <summary>One thing at a time.</summary>
    private void Hold(Template? item, Transform socket, Vector3 at, Quaternion turn)
    {
        if (_shown.Exists() && _shown.ActiveSelf) _shown.SetActive(false);
        _shown = null;
        if (item is null) return;
        _shown = HeldItem(item, socket);
        _shown.Transform.SetLocalPose(at, turn);
        _shown.SetActive(true);
    }

    private void HideHeld()
    {
        if (!DetonatorShown) Hold(null, lSupport, default, Quaternion.Identity);
    }

    /// <summary>A copy that is only looked at.</summary>
    private SceneObject HeldItem(Template item, Transform socket)
    {
        if (_held.TryGetValue(item, out var known) && known.Exists())
        {
            if (known.Transform.Parent != socket) known.Transform.SetParent(socket, keepWorld: false);
            return known;
        }

        var made = item.Spawn(parent: socket);
        made.SetLayer(_layer);
        var renderers = new List<Renderer>();
        made.GetInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers) renderer.Shadows = ShadowMode.Off;
        made.SetActive(false);
        return _held[item] = made;
    }

    /// <summary>A hand that is still on its way from the gun has fetched nothing yet.</summary>
    private void PlaceHeld()
    {
        if (_shown.Exists()) Show(_shown.Transform, (_shown.Transform.Parent == rSupport ? _right : _left).OnGrip < Holds);
    }

    private void PressButton()
    {
        if (!DetonatorShown || !_shown.Exists()) return;
        var since = (Clock.Time - _pressedAt) / PressTime;
        var pressed = since is >= 0f and <= 1f ? Part(since, 0f, 0.3f) * (1f - Part(since, 0.3f, 1f)) : 0f;
        if (_button.Exists()) _button.LocalPosition = _buttonRest - Vector3.UnitY * ButtonTravel * pressed;
        var turn = _config.detonatorRot * Look.Euler(6f * pressed, 0f);
        _shown.Transform.SetLocalPose(_config.detonatorPos - Vector3.Transform(Vector3.UnitY, turn) * 0.006f * pressed, turn);
    }
}

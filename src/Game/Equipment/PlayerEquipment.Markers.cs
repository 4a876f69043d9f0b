namespace Quellor;

// The signal grenade that calls support. While it is held, the way in which a strike will run can be turned.
public sealed partial class PlayerEquipment
{
    /// <summary>Degrees by which a press and a notch of the wheel turn the run.</summary>
    private const float RunTurnStep = 90f, RunWheelStep = 15f;

    private const float WheelPause = 0.06f;

    private static readonly RemoteCall<PlayerEquipment, (Vector3 origin, Vector3 velocity, Vector3 run, SupportKind kind)> ThrowMarker =
        new(SendTo.Host, (gear, thrown) => gear.ServerThrowMarker(thrown.origin, thrown.velocity, thrown.run, thrown.kind));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity, Vector3 run, SupportKind kind)> MarkerThrown = new(SendTo.Everyone, (gear, thrown) =>
        gear._markers[thrown.id] = StrikeMarker.Spawn(thrown.id, thrown.kind, thrown.origin, thrown.velocity, thrown.run, gear.IsServer ? gear.ServerMarkerSettled : null));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Vector3 run, SupportKind kind, Seconds seconds)> MarkerSmokes = new(SendTo.Everyone, (gear, marked) =>
    {
        if (!gear._markers.TryGetValue(marked.id, out var marker) || !marker.Exists())
            gear._markers[marked.id] = marker = StrikeMarker.Spawn(marked.id, marked.kind, marked.at, Vector3.Zero, marked.run, null);
        marker.BeginSmoke(marked.at, marked.seconds);
    });

    /// <summary>In the air, or smoking.</summary>
    private readonly Dictionary<int, StrikeMarker> _markers = [];

    /// <summary>Seconds after a strike or a missile until the armoury sells the next one.</summary>
    private const float AirSupportRearm = 150f;

    private SupportKind? _support;
    private float _airRearmUntil = -1f;
    private SupportKind _markerKind;
    private float _wheelFrom;
    private (string Key, bool Wheel, string Text) _strikePrompt = ("", false, "");

    public bool SupportSlotFull => _support is not null;

    /// <summary>The marker of the last one has left the hand, too: until then the host can't tell the two apart.</summary>
    public bool HasRoomForSupport => !SupportSlotFull && _pending != EquipmentUse.StrikeMarker;

    public float AirSupportRearmLeft => Math.Max(0f, _airRearmUntil - Clock.Time);

    /// <summary>What is in the slot.</summary>
    public SupportKind? HeldSupport => _support;

    public bool ThrowPreviewIsStrike => IsHoldingThrow && _heldUse == EquipmentUse.StrikeMarker && _markerKind == SupportKind.AirStrike;

    /// <summary>Degrees by which the player has turned the run.</summary>
    public float StrikeRunYawOffset { get; private set; }

    private Vector3 StrikeRunDirection =>
        Vector3.Transform((_combat.Live()?.rig.Live()?.AimForward ?? Transform.Forward).Flat().Direction(Ahead), Look.Yaw(StrikeRunYawOffset));

    private string StrikePrompt
    {
        get
        {
            var (key, wheel) = (GameSettings.KeyText("Reload", "key/r") ?? "", GameSettings.Prompts == GameSettings.PromptScheme.Keyboard);
            if (_strikePrompt.Key != key || _strikePrompt.Wheel != wheel) _strikePrompt = (key, wheel, $"Release to throw  -  {key} turns the run 90°{(wheel ? ", wheel 15°" : "")}");
            return _strikePrompt.Text;
        }
    }

    /// <summary>False without room for it.</summary>
    public bool TryGiveSupport(SupportKind kind)
    {
        if (!HasRoomForSupport || kind is not (SupportKind.AirStrike or SupportKind.CarePackage or SupportKind.GuidedMissile)) return false;
        _support = kind;
        return true;
    }

    public void ClearSupportSlot() => _support = null;

    private void SupportKey()
    {
        switch (_support)
        {
            case null: Deny(RefusedAtArmory(GadgetSlot.Support) ?? "No air support - buy one at the support armory"); break;
            case SupportKind.GuidedMissile: LaunchMissile(); break;
            default: ThrowMarkerFor(_support.Value); break;
        }
    }

    private void ThrowMarkerFor(SupportKind kind)
    {
        _markerKind = kind;
        ClearSupportSlot();
        _throwCooldown = ThrowPause;
        if (kind == SupportKind.AirStrike) _airRearmUntil = Clock.Time + AirSupportRearm;
        _combat!.OwnerSound(Sfx.WeaponSwap, 0.6f, 0.7f);
        _combat.ShowToast(kind == SupportKind.AirStrike ? "Marker out - air strike on the smoke" : "Marker out - care package on the smoke");
        BeginRelease(EquipmentUse.StrikeMarker);
    }

    private void TurnRun(in InputFrame frame)
    {
        var turn = frame.reloadPressed ? RunTurnStep : 0f;
        if (Math.Abs(frame.scroll) > 0.01f && Clock.UnscaledTime >= _wheelFrom)
        {
            turn += frame.scroll >= 0f ? RunWheelStep : -RunWheelStep;
            _wheelFrom = Clock.UnscaledTime + WheelPause;
        }

        StrikeRunYawOffset = (StrikeRunYawOffset + turn + 360f) % 360f;
    }

    private void SendMarker()
    {
        var (origin, velocity) = Launch(EquipmentUse.StrikeMarker);
        Whoosh();
        ThrowMarker.Send(this, (origin, velocity, StrikeRunDirection, _markerKind));
    }

    private void ServerThrowMarker(Vector3 origin, Vector3 velocity, Vector3 run, SupportKind kind)
    {
        if (kind is not (SupportKind.AirStrike or SupportKind.CarePackage) || !Maths.IsFinite(run) || !MayCall(kind, origin, velocity)) return;
        MarkerThrown.Send(this, (++_lastId, origin, velocity.Capped(FastestThrow), run, kind));
    }

    private void ServerMarkerSettled(StrikeMarker marker, Vector3 at)
    {
        // Whoever threw it may be out by now: it would come down in the last film.
        if (!IsSpawned || WaveDirector.I.Live() is { Extracted: true }) return;
        if (marker.Kind == SupportKind.AirStrike) ServerCallStrike(marker, at);
        else ServerCallCrate(marker, at);
    }

    /// <summary>The squad is out: what is still on its way would come down in the last film, too.</summary>
    internal static void CallOffAirSupport()
    {
        foreach (var gear in Everybody)
        {
            gear._strikes.Clear();
            gear.ClearMissile();
        }
    }

    private void ServerSmoke(int id, Vector3 at, Vector3 run, SupportKind kind, float seconds) => MarkerSmokes.Send(this, (id, at, run, kind, seconds));

    private void ShowSmokeTo(ulong newcomer)
    {
        foreach (var marker in _markers.Values)
            if (marker.Live() is { SmokeLeft: > 0f } smoking) MarkerSmokes.Send(this, (smoking.ThrownId, smoking.Transform.Position, smoking.Direction, smoking.Kind, smoking.SmokeLeft), only: newcomer);
    }

    private void ClearMarkers() => DestroyAll(_markers);
}

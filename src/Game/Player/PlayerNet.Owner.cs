namespace Quellor;

// What the owner tells everybody: where it looks, how it stands, what it is called, and that it is still there.
public sealed partial class PlayerNet
{
    public const byte StanceCrouch = 1, StanceSprint = 2, StanceAds = 4, StanceProne = 8, StanceReload = 16, StanceLauncher = 32, StanceReviving = 64, StanceTouch = 128;

    private const float BeatEvery = 0.5f, SilentAfter = 2.5f;

    private readonly Replicated<byte> _beat = new(0, WrittenBy.Owner);
    private readonly Replicated<Degrees> _aimPitch = new(0f, WrittenBy.Owner);
    private readonly Replicated<int> _heldWeapon = new(-1, WrittenBy.Owner);
    private readonly Replicated<int> _hands = new(0, WrittenBy.Owner);
    private readonly Replicated<byte> _stance = new(0, WrittenBy.Owner);
    private readonly Replicated<sbyte> _lean = new(0, WrittenBy.Owner);
    private readonly ReplicatedText _callsign = new(32, WrittenBy.Owner);
    private readonly Replicated<byte> _badge = new(0, WrittenBy.Owner);
    private readonly Replicated<bool> _away = new(false, WrittenBy.Owner);
    private readonly Replicated<bool> _seesMap = new(false, WrittenBy.Owner);

    private AwayTracker _awayView;
    private float _nextBeatAt;
    private float _lastBeatAt = -1f;
    private byte _lastBeatSeen;

    /// <summary>Degrees; positive looks down.</summary>
    public float AimPitch => _aimPitch.Value;

    /// <summary>-1 fully left, 1 fully right.</summary>
    public float Lean => Math.Max(-1f, _lean.Value * 0.01f);

    /// <summary>The gun in hand, as <see cref="Ballistics.WeaponIndex"/> numbers it; -1 for none.</summary>
    public int HeldWeaponIndex => _heldWeapon.Value;

    public int HeldAttachmentMask => NetAnimRules.AttachmentsOf(_hands.Value);

    /// <summary>How that gun is painted: see <see cref="GunSkinRules"/>.</summary>
    public int HeldCamo => GunSkinRules.UnpackCamo(_hands.Value);

    /// <summary>What he has in both hands instead.</summary>
    public CarriedGear Carries => NetAnimRules.GearOf(_hands.Value);

    public HandActs Acts => NetAnimRules.ActsOf(_hands.Value);

    /// <summary>Enemies find it harder to tell where the shots come from.</summary>
    public bool HoldsSuppressor => (_hands.Value & 1 << (int)Attachment.Suppressor) != 0;

    public byte Stance => _stance.Value;

    /// <summary>What another game says of its player goes into rich texts, so it is never taken as it is.</summary>
    public string SyncedCallsign => GameSettings.SanitizeCallsign(_callsign.Value);

    /// <summary>How often he has begun all maps anew.</summary>
    public int SyncedBadge => MapBadgeRules.Clamp(_badge.Value);

    public bool IsAway => IsSpawned && _away.Value;

    /// <summary>The same, once it is worth a word.</summary>
    public bool AwayShown
    {
        get
        {
            _awayView.Tick(IsAway, Clock.UnscaledTime);
            return _awayView.Shown(Clock.UnscaledTime);
        }
    }

    public bool IsProneNow => IsSpawned && !IsOwner ? (_stance.Value & StanceProne) != 0 : _motor.Live() is { IsProne: true };

    public static bool IsProne(PlayerCombat? player) =>
        player.Exists() && (player.Object.Get<PlayerNet>()?.IsProneNow ?? player.Object.Get<PlayerMotor>() is { IsProne: true });

    /// <summary>Nothing has been heard of the owner's game for a while.</summary>
    public bool IsSilent
    {
        get
        {
            if (!IsSpawned || IsOwner) return false;
            if (_lastBeatAt >= 0f && _beat.Value == _lastBeatSeen) return Clock.UnscaledTime - _lastBeatAt > SilentAfter;
            (_lastBeatSeen, _lastBeatAt) = (_beat.Value, Clock.UnscaledTime);
            return false;
        }
    }

    /// <summary>Time in which this peer itself stood still is nobody's silence.</summary>
    protected override void OnPause(bool paused)
    {
        if (!paused) _lastBeatAt = -1f;
    }

    protected override void OnFocus(bool focused)
    {
        if (focused) _lastBeatAt = -1f;
    }

    private void TellOwner()
    {
        if (Clock.UnscaledTime >= _nextBeatAt)
        {
            _nextBeatAt = Clock.UnscaledTime + BeatEvery;
            _beat.Value++;
        }

        _away.Value = GameSession.I.Live() is { IsPaused: true, IsGameOver: false };
        _seesMap.Value = !LoadingScreen.Visible;
        var gun = _combat.Live()?.Current;
        _heldWeapon.Value = gun is null ? -1 : Ballistics.WeaponIndex(gun.data);
        _hands.Value = NetAnimRules.Pack(gun is null ? 0 : GunSkinRules.PackHeld(gun.AttachmentMask, GunProgress.CamoShown(gun.data, gun.Scavenged)), OwnerCarries, OwnerActs);
        if (!_motor.Exists()) return;
        _aimPitch.Value = Maths.Round(_motor.Pitch * 2f) / 2f;
        _lean.Value = (sbyte)Maths.RoundToInt(_motor.Lean * 100f);
        _stance.Value = (byte)((_motor.IsCrouching ? StanceCrouch : 0) | (_motor.IsSprinting ? StanceSprint : 0) | (_motor.IsProne ? StanceProne : 0)
            | (WaveDirector.LocalOnPhone ? StanceTouch : 0) | HandsStance());
    }

    private CarriedGear OwnerCarries => _gear.Live() is not { } gear ? CarriedGear.None
        : gear.IsCarryingSentry ? gear.CarriesGrenadeSentry ? CarriedGear.GrenadeSentry : CarriedGear.Sentry
        : gear.FlyingMissile ? CarriedGear.Missile : CarriedGear.None;

    private HandActs OwnerActs => _combat.Live() is not { } hands ? default
        : new HandActs(NetAnimRules.FiringNow(Clock.Time, hands.LastShotAt, Clock.Delta), _gear.Live()?.Throws ?? 0, hands.Blows, _gear.Live()?.Plants ?? 0);

    private int HandsStance() => _combat.Live() is { } hands ? (hands.AdsBlend > 0.5f ? StanceAds : 0) | (hands.Current is { IsReloading: true } or { LauncherReloading: true } ? StanceReload : 0) | (hands.IsReviving ? StanceReviving : 0) | (hands.LauncherActive ? StanceLauncher : 0) : 0;

    /// <summary>The player may have taken another name. Whoever shared the old one needs no number any more.</summary>
    private void OnSettings()
    {
        if (IsOwner) PushCallsign();
        else ShowCallsign("", _callsign.Value);
    }

    private void PushCallsign()
    {
        if (!IsSpawned || !IsOwner) return;
        _callsign.Value = GameSettings.Callsign;
        _badge.Value = (byte)MapBadges.Level;
    }

    private void ShowCallsign(string before, string now)
    {
        if (SyncedCallsign is { Length: > 0 } name && Object.Get<Combatant>() is { } combatant) combatant.callsign = IsOwner ? name : GameSettings.CallsignOfOther(name);
    }
}

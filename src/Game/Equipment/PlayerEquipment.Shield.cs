namespace Quellor;

// The riot shield. It hangs on the left arm, is raised instead of aiming, and goes to the back instead of changing guns.
public sealed partial class PlayerEquipment
{
    public const float ShieldBashDamage = 95f, ShieldBashRange = 2.3f, ShieldMoveScale = 0.85f;

    private static readonly RemoteCall<PlayerEquipment, bool> BashCall = new(SendTo.Host, static (gear, _) => gear.ShowBash(), Delivery.Unreliable);
    private static readonly RemoteCall<PlayerEquipment, bool> Bashed = new(SendTo.Clients, static (gear, _) => gear.LastShieldBashTime = gear.IsOwner ? gear.LastShieldBashTime : Clock.Time, Delivery.Unreliable);

    private readonly Replicated<byte> _shieldState = new(0, WrittenBy.Owner);
    private ShieldInput? _shieldInput;
    private bool _shieldWanted = true, _shieldRaises, _wasBashing;

    public ShieldState ShieldState => (ShieldState)_shieldState.Value;

    public bool HasShield => ShieldState != ShieldState.None;

    public bool ShieldIsRaised => ShieldState == ShieldState.Raised;

    public bool ShieldOnArm => RiotShieldRules.IsOnArm(ShieldState);

    /// <summary>Owner: it is on the arm, or comes back there as soon as the hand has put away its mine or remote.</summary>
    private bool ShieldWantsArm => HasShield && _shieldWanted;

    public float LastShieldBashTime { get; private set; } = -99f;

    /// <summary>Blows and bullets, not people.</summary>
    public static string BlockWord => Loc.Sense("BLOCK", "SHIELD");

    public static string ShieldBlockText => GameSettings.Prompts == GameSettings.PromptScheme.Touch ? BlockWord : GameSettings.KeyText("Aim", "mouse/rightButton") ?? "";

    /// <summary>It is up for as long as that is held. Whoever aims from one press to the next raises it so, too, except on the glass.</summary>
    public static bool ShieldIsHeld => GameSettings.Prompts switch
    {
        GameSettings.PromptScheme.Keyboard => !GameSettings.AimByClick,
        GameSettings.PromptScheme.Gamepad => ControllerSettings.AimMode == PadAimMode.Hold,
        _ => true,
    };

    private sealed class ShieldInput(PlayerEquipment gear) : IInputSource
    {
        public void Fill(ref InputFrame frame)
        {
            if (!gear.Exists() || !gear.HasShield || gear.Health is { IsAlive: false }) return;
            // The keys belong to what the hands hold now, as those that change guns put it away, or to what he looks at.
            if (gear.Held != HeldGear.None || gear.IsCarryingSentry || gear.IsHoldingThrow || PlayerHud.LooksElsewhere)
            {
                gear._shieldRaises = false;
                return;
            }

            var change = RiotShieldRules.Filter(ref frame, ref gear._shieldWanted, out gear._shieldRaises);
            if (change != 0) gear._combat!.OwnerSound(Sfx.WeaponSwap, 0.7f, change > 0 ? 0.8f : 1.1f);
        }
    }

    public void OwnerDropShield(bool told)
    {
        if (!Carries || !HasShield) return;
        _shieldState.Value = (byte)ShieldState.None;
        if (_shieldInput is not null) _combat!.input.Live()?.extraSources.Remove(_shieldInput);
        if (told) _combat!.ShowToast("Riot shield dropped");
    }

    private void TakeShield()
    {
        (_shieldWanted, _shieldRaises) = (true, false);
        _shieldState.Value = (byte)ShieldState.Arm;
        // Before whatever else wants the trigger: a raised shield keeps the eye from the sights.
        _combat!.input.Live()?.extraSources.Insert(0, _shieldInput ??= new ShieldInput(this));
    }

    private void TickShield()
    {
        if (!HasShield) return;
        // Whatever needs the left hand sends it to the back, and a mine that is being planted or a knife in it keeps it there.
        var down = Health is { IsAlive: false } || Held != HeldGear.None || _pending == EquipmentUse.Claymore || (_combat!.IsMeleeing && !ShieldOnArm);
        _shieldState.Value = (byte)RiotShieldRules.Wanted(_shieldWanted, _shieldRaises, HasPendingRelease || _combat!.Current is { IsReloading: true }, down, MenuScreen.HasHands);
        var bashes = _combat!.IsMeleeing && ShieldOnArm;
        if (bashes && !_wasBashing)
        {
            LastShieldBashTime = Clock.Time;
            BashCall.Send(this, true);
        }

        _wasBashing = bashes;
    }

    private void ShowBash()
    {
        LastShieldBashTime = Clock.Time;
        Bashed.Send(this, true);
    }
}

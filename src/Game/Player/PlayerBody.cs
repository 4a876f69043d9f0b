namespace Quellor;

/// <summary>
/// What others see of a player, and what bullets hit: an <see cref="ArmedBody"/> that walks, aims, crouches, lies, reloads and goes down as
/// its owner tells.
/// </summary>
[Order(late: 10)]
public sealed partial class PlayerBody : Component
{
    /// <summary>What is dressed and armed.</summary>
    public string model = "Body_Player_01";

    /// <summary>How its owner is built and walks.</summary>
    public ArmedBody.Figure figure = new(GunHold.AtCheek, 0);

    private readonly List<BodyProp> _props = [];
    private PlayerNet? _net;
    private Health? _health;
    private Downable? _downable;
    private RevivePairBody _pair = null!;

    /// <summary>Null without a model, and while he lies dead.</summary>
    private ArmedBody? _body;

    private HitVolumes? _hits;
    private byte _worn;

    /// <summary>What a body does at a moment.</summary>
    /// <param name="Stance">Bits of <see cref="PlayerNet"/>.</param>
    /// <param name="Pitch">Degrees that it looks down.</param>
    /// <param name="Weapon">See <see cref="Ballistics.WeaponByIndex"/>.</param>
    /// <param name="Attachments">See <see cref="GunArt.ApplyAttachments"/>.</param>
    /// <param name="Lean">-1 fully left, 1 fully right.</param>
    /// <param name="Gear">What the left hand holds up.</param>
    /// <param name="Acts">What the hands have done.</param>
    /// <param name="Carries">What fills both.</param>
    /// <param name="Camo">See <see cref="GunArt.ApplyCamo"/>.</param>
    public readonly record struct State(
        int Stance, float Pitch, int Weapon, int Attachments = 0, bool Downed = false, float Lean = 0f, EquipmentUse? Gear = null, HandActs Acts = default, CarriedGear Carries = CarriedGear.None, int Camo = 0)
    {
        public bool Is(int stance) => (Stance & stance) != 0;
    }

    /// <summary>For bodies without a player: companions, and those on stages and in pictures.</summary>
    public State? Preview { get; set; }

    /// <summary>Out of sight, such as while a figure in a film plays him.</summary>
    public Held<bool> Hidden { get; } = Held.Flag();

    /// <summary>For those without a player; see <see cref="OutfitDefs"/>.</summary>
    public byte outfit;

    /// <summary>The same: a gun, by the name that players read, and what it always has mounted.</summary>
    public (string Gun, Attachment Attachment) mounted;

    /// <summary>Has both hands on somebody who is down, and faces him.</summary>
    public bool TendsSomebody { get; private set; }

    /// <summary>Where his head is, once he has a body.</summary>
    [Live]
    public Transform? Head => _body?.Puppet.Bone(HumanBone.Head);

    /// <summary>See <see cref="ArmedBody.GripGaps"/>.</summary>
    public (float Left, float Right) GripGaps => _body?.GripGaps ?? (-1f, -1f);

    /// <summary>The player behind the eyes sees no more of it than its shadow.</summary>
    private bool IsOwn => _net.Live() is { IsOwner: true };

    private byte Outfit => _net.Live()?.Outfit ?? outfit;

    private State Now => Preview ?? new State(_net!.Stance, _net.AimPitch, _net.HeldWeaponIndex, _net.HeldAttachmentMask, _health.Live() is { IsDowned: true }, _net.Lean, _gear.Live()?.InHand, _net.Acts, _net.Carries, _net.HeldCamo);

    protected override void OnStarted()
    {
        _net = Object.Get<PlayerNet>();
        _health = Object.Get<Health>();
        _downable = Object.Get<Downable>();
        _gear = Object.Get<PlayerEquipment>();
        Object.GetInChildren(_props);
        if (_health.Exists()) _health.Damaged.Listen(this, Flinch);
        Dress();
    }

    protected override void OnDestroyed()
    {
        if (_corpse.Exists()) _corpse.Retire();
    }

    protected override void OnLateUpdate()
    {
        if (_body is not null && _body.Root.Object.ActiveSelf == Hidden) _body.Root.Object.SetActive(!Hidden);
        if (Hidden)
        {
            TakeCorpseAway();
            return;
        }

        ShowToOwner();
        if (Preview is null && !_net.Exists()) return;
        // None while time stands still: the animators go on posing him even then, and know nothing of his gun.
        var delta = Clock.Delta;
        var limp = DeathRagdoll.LimpNow(_health);
        if (limp && _body is not null && Clock.Time >= _limpFrom) Fall();
        else if (!limp && _fell) GetUp();
        if (_body is null) return;

        if (_worn != Outfit) Wear();
        var now = limp ? Now with { Downed = true } : Now;
        ChangeGun(now, delta);
        ShowHits(now.Downed, delta);
        TakeRoom(now, delta);
        Pose(now, delta);
        HideFromEyeInside(_body, delta);
        if (!IsOwn && !now.Downed) _body.HearSteps(now.Is(PlayerNet.StanceCrouch) ? 0.1f : 0.22f);
    }

    /// <summary>A partner tells what he wears a moment after he has come.</summary>
    private void Wear()
    {
        _worn = Outfit;
        OutfitArt.Dress(_body!.Root.Object, _worn);
    }

    private void Dress()
    {
        _body = ArmedBody.Create(Transform, Templates.Find(model), figure with { Seed = figure.Seed > 0 ? figure.Seed : Object.Get<NetworkObject>()?.ObjectId ?? 0 });
        if (_body is null) return;
        _pair = new RevivePairBody(Transform);
        (_shownWeapon, _gun, _spare, _second, _wasDown, _wasReloading, _wasReviving, _heldShown, _loadShown, _gesture, _flash) = (int.MinValue, null, default, null, false, false, false, null, CarriedGear.None, null, 0f);
        _crawl.Reset();
        _groundUp = Vector3.UnitY;
        if (_health is { IsAlive: false }) (_wasDown, _lies, _limpFrom) = (true, 1f, Clock.Time + LiesFirst);
        foreach (var prop in _props) prop.Dress(_body);
        Wear();
        _sling = new BackMount(_body, OnBack - Vector3.UnitZ * (BackDepth() + HalfGun), AcrossBack);
        if (IsOwn) LeaveShadow(_body.Root);
        else if (_health.Exists())
        {
            _hits = new HitVolumes(_body, _health, GameLayers.Player, HitVolumes.Padding.None);
            // Whoever stands still isn't shoved by a friend who walks into him.
            foreach (var volume in _hits.All) volume.LetsWalkersThrough = true;
        }
    }
}

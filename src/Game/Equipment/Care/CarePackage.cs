namespace Quellor;

/// <summary>
/// A crate from the sky, on every peer: a plane passes over, the crate hangs from its parachute, lands six seconds after the call and waits
/// to be opened. Each peer lets it fall by its own clock; the host alone decides whether it is still there.
/// </summary>
public sealed partial class CarePackage : Interactable
{
    /// <summary>Seconds after the call.</summary>
    public const float LandsAfter = 6f;

    private const float PlaneOver = 1.4f, PlaneGone = 4.4f, PlaneSpeed = 62f, FreeFall = 0.5f, OpensIn = 0.35f;

    /// <summary>Seconds in which the chute sinks, and in which an opened crate vanishes.</summary>
    private const float Deflates = 2.5f, Vanishes = 0.45f;

    /// <summary>Degrees by which the chute leans over once it has sunk, how far it then reaches, and half its width.</summary>
    private const float ChuteLeans = 118f, ChuteReach = 2.5f, ChuteHalf = 0.7f;

    /// <summary>Degrees: how it lies in the end, and by how much it turns in a second of its fall.</summary>
    private const float LiesTurned = 7f, Turns = 8f;

    /// <summary>Metres over the ground from which it hangs stiller and stiller.</summary>
    private const float SwaysFrom = 5f;

    /// <summary>Metres of height within which something set up is in its way.</summary>
    private const float SameFloor = 1.5f;

    private const float MarkHeight = 1.4f, MarkFrom = 2.5f;

    /// <summary>Where the lines of the parachute end over the crate.</summary>
    private static readonly Vector3 Ring = new(0f, 1.17f, 0f);

    private static readonly List<CarePackage> Standing = new(4);

    private PlayerEquipment _caller = null!;
    private SceneObject? _crate, _chute, _plane;
    private Light _strobe = null!;
    private Collider _box = null!;
    private Vector3 _heading;
    private float _age, _removeAt = -1f, _chuteLeans;

    /// <summary>Metres by which the plane is higher where it appears, and where it vanishes.</summary>
    private float _liftIn, _liftOut;

    /// <summary>On this peer's clock, which may have begun later: then it is below 0.</summary>
    private float? _landedAt;
    private (int Metres, string Text) _label = (-1, "");

    public static Color MarkerColor { get; } = new(0.8f, 0.95f, 0.3f);

    /// <summary>Those that fall or lie there.</summary>
    public static IReadOnlyList<CarePackage> Dropped { get; } = Standing;

    /// <summary>The host's number for it.</summary>
    public int PackageId { get; private set; }

    public CareContent Content { get; private set; }

    public int Cash { get; private set; }

    public bool Landed => _landedAt is not null;

    public bool Opened { get; private set; }

    public override string ClosedLabel => "Care package";

    /// <param name="age">Seconds since it was called.</param>
    public static CarePackage Create(int id, in CareDropSpot.Spot spot, CareContent content, int cash, PlayerEquipment caller, float age)
    {
        var (land, heading) = spot;
        var made = new SceneObject($"CarePackage_{id}") { Layer = GameLayers.PlayerClip };
        made.Transform.SetPose(land, Look.Along(heading));
        var box = made.Add<BoxCollider>(box => (box.Size, box.Center, box.Enabled) = (new Vector3(1.2f, 0.86f, 0.88f), Vector3.UnitY * 0.43f, false));
        var package = made.Add<CarePackage>(package =>
        {
            (package.PackageId, package.Content, package.Cash, package._caller) = (id, content, cash, caller);
            (package._box, package._heading, package._age, package.holdTime) = (box, heading, age, 1.5f);
        });
        (package._liftIn, package._liftOut) = (package.LiftTo(-PlaneOver), package.LiftTo(PlaneGone - PlaneOver));
        package.Build();
        package.Pose();
        return package;
    }

    /// <summary>Marks over those that aren't opened.</summary>
    public static void Mark(WorldMarkers markers)
    {
        if (Standing.Count == 0 || PlayerCombat.Local.Live() is not { } player) return;
        foreach (var package in Standing)
        {
            var away = Vector3.Distance(player.Transform.Position, package.Transform.Position);
            if (!package.Opened && away >= MarkFrom) markers.Add(package.Transform.Position + Vector3.UnitY * MarkHeight, MarkerColor, package.Label(away), scale: 0.9f, icon: HudIcons.Get(CareDropRules.Icon(package.Content)));
        }
    }

    /// <summary>One lies so near to this place, or will come down there.</summary>
    public static bool Crowded(Vector3 at, float radius)
    {
        foreach (var package in Standing)
        {
            var away = package.Transform.Position - at;
            if (Math.Abs(away.Y) <= SameFloor && away.Flat().LengthSquared() <= radius * radius) return true;
        }

        return false;
    }

    /// <summary>For the last film: the squad would run through them.</summary>
    internal static void ClearGround()
    {
        foreach (var package in Standing) package.Object.Destroy();
    }

    /// <summary>What this player would get.</summary>
    public CareContent EffectiveFor(PlayerCombat? user) => Gear(user) is { } gear ? CareDropRules.Resolve(Content, gear.HasCareRoom) : Content;

    public override string Prompt(PlayerCombat? user)
    {
        if (Opened) return "";
        if (!Landed) return "Care package inbound";
        if (Blocked(user) is { } why) return $"Care package: {CareDropRules.ContentName(Content, Cash)}  - {why}";
        var gets = EffectiveFor(user);
        var name = NameFor(gets, Gear(user));
        if (gets == Content) return $"Open care package: {name}";
        var reason = Content == CareContent.Rockets && Gear(user) is { HasShield: true } ? "riot shield carried" : LockedText ?? $"{CareDropRules.ShortName(Content, Cash)} full";
        return $"Open care package: {(gets == CareContent.SquadAmmo ? "ammo refill" : name)}  ({reason})";
    }

    public override bool CanInteract(PlayerCombat? user) => Landed && !Opened && Blocked(user) is null;

    public override void Apply(PlayerCombat user) { }

    public override void ServerApply(PlayerCombat user)
    {
        if (CanInteract(user) && _caller.Exists()) _caller.ServerOpenCrate(this, user);
    }

    /// <summary>The host says anew how far it is. It may hang in the air again.</summary>
    public void SetAge(float age)
    {
        _age = age;
        if (age < LandsAfter) (_landedAt, _box.Enabled) = (null, false);
    }

    /// <param name="opened">Somebody has taken what was in it; else it has waited too long.</param>
    public void Vanish(bool opened)
    {
        if (Opened) return;
        Opened = true;
        (_box.Enabled, _strobe.Enabled, _removeAt) = (false, false, Clock.Time + Vanishes);
        if (opened) AudioPlayer.Cue3D("Foley/crate__open", Sfx.Pickup, Transform.Position + Vector3.UnitY * 0.5f, 0.9f, 0.8f, 30f);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!Standing.Contains(this)) Standing.Add(this);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Standing.Remove(this);
    }

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        Pose();
        if (Landed) Rest();
        if (_removeAt < 0f) return;
        Transform.LocalScale = new Vector3(Math.Max(0.01f, Maths.Clamp01((_removeAt - Clock.Time) / Vanishes)));
        if (Clock.Time >= _removeAt) Object.Destroy();
    }

    private static PlayerEquipment? Gear(PlayerCombat? user) => user.Live()?.Object.Get<PlayerEquipment>();

    /// <summary>Of grenades and mines, somebody may have room for one kind only.</summary>
    private string NameFor(CareContent gets, PlayerEquipment? gear)
    {
        if (gets != CareContent.Munitions || gear is null or { CanAddFrags: true, CanAddClaymores: true }) return CareDropRules.ContentName(gets, Cash);
        return CareDropRules.RewardLine(gets, Cash, Math.Clamp(gear.ClaymoreCap - gear.Claymores, 0, 2), Math.Clamp(gear.FragCap - gear.Frags, 0, 2));
    }

    /// <summary>Why this player may not open it; null when he may.</summary>
    private string? Blocked(PlayerCombat? user) => Gear(user) is not { } gear ? null : Content switch
    {
        CareContent.SecondWind when gear.HasSelfRevive => "you already carry Second Wind",
        CareContent.Armor when EquipmentStation.IsArmorFull(user) => "Armor full",
        CareContent.AirStrike or CareContent.GuidedMissile when !gear.HasRoomForSupport => "use your air support first",
        _ => null,
    };

    /// <summary>From which rank on this player can have what is in it; null when he can already.</summary>
    private string? LockedText => Content switch
    {
        CareContent.C4 => EquipmentStation.LockedText(EquipmentKind.C4),
        CareContent.Claymores => EquipmentStation.LockedText(EquipmentKind.Claymores),
        _ => null,
    };

    private string Label(float away)
    {
        var metres = Landed ? Maths.RoundToInt(away) : -2;
        if (_label.Metres != metres) _label = (metres, CareDropRules.ShortName(Content, Cash) is var name && Landed ? $"{name}  {metres}m" : $"INBOUND: {name}");
        return _label.Text;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetPackages() => Standing.Clear();
}

namespace Quellor;

// A grenade or a mine in the left hand: the gun makes room, the hand comes up with it, and a throw swings it out of view.
public sealed partial class WeaponViewModel
{
    private const float ThrowTime = 0.34f;

    /// <summary>What is held this close to the eye looks larger than it is.</summary>
    private const float CloseUp = 0.84f;

    /// <summary>Where the hand is, as the eyes have it: ready to throw, letting go, and with a mine before the chest.</summary>
    private static readonly Vector3 Ready = new(-0.180f, -0.125f, 0.47f), LetGo = new(-0.04f, 0.015f, 0.68f), BeforeChest = new(-0.270f, -0.225f, 0.52f);

    /// <summary>From the hand's place to the middle of what it holds.</summary>
    private static readonly Vector3 InPalm = new(0.010f, 0.024f, 0.010f), ByItsEdge = new(0.100f, -0.118f, 0.030f);

    private static readonly Vector3 AsideShift = new(0.045f, -0.055f, -0.03f), AsideTurn = new(8f, 10f, 14f);
    private static readonly Vector3 AwayShift = new(0.06f, -0.27f, -0.04f);

    private readonly Dictionary<EquipmentUse, SceneObject?> _gearModels = [];
    private PlayerEquipment? _equipment;
    private EquipmentUse? _inHand;
    private float _gearOut;

    private void HoldGear(ref Vector3 place, ref Quaternion turn, float delta)
    {
        if (!_equipment.Exists()) _equipment = Object.GetInParents<PlayerEquipment>();
        if (!_equipment.Exists()) return;
        var held = _equipment.InHand;
        var swing = (Clock.Time - _equipment.LastThrow) / ThrowTime;
        var throws = swing is >= 0f and < 1f;
        ShowGear(held);
        _gearOut = Maths.MoveTowards(_gearOut, held is not null || throws ? 1f : 0f, delta * (throws ? 14f : 6f));
        if (_gearOut <= 0f) return;

        var mine = held == EquipmentUse.Claymore;
        var part = Maths.SmoothStep(0f, 1f, _gearOut);
        place += (mine ? AwayShift : AsideShift) * part;
        turn *= Look.Euler(AsideTurn * part);
        var hand = mine ? BeforeChest : throws ? Vector3.Lerp(Ready, LetGo, MathF.Sin(Maths.Clamp01(swing * 1.4f) * MathF.PI)) : Ready;
        _gunRoot.SetLocalPose(place, turn);
        _work.Left = _gunRoot.InverseTransformPoint(Transform.TransformPoint(hand));
        _work.LeftAway = Math.Max(_work.LeftAway, part);
        if (held is { } use && _gearModels[use].Live() is { } thing)
            thing.Transform.SetLocalPose(hand + (mine ? ByItsEdge : InPalm) - Vector3.UnitY * (0.25f * (1f - part)), mine ? Look.Euler(8f, 6f) : Look.Euler(-14f, 25f, 12f));
    }

    private void ShowGear(EquipmentUse? held)
    {
        if (_inHand == held) return;
        if (_inHand is { } before && _gearModels[before].Live() is { } old) old.SetActive(false);
        _inHand = held;
        if (held is not { } use) return;
        if (!_gearModels.TryGetValue(use, out var model) || !model.Exists())
        {
            model = Templates.Find(use switch { EquipmentUse.Frag => "FragGrenade", EquipmentUse.Flashbang => "StunGrenade", _ => "Claymore" })?.Spawn(parent: Transform);
            model?.SetLayer(GameLayers.ViewModel);
            if (model.Exists()) model.Transform.LocalScale = new Vector3(CloseUp);
            _gearModels[use] = model;
        }

        if (model.Exists()) model.SetActive(true);
    }
}

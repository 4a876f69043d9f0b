namespace Quellor;

// What the left hand holds up: the gun makes room, the hand comes up with it, and a throw swings it out of view.
public sealed partial class WeaponViewModel
{
    private const float ThrowTime = 0.34f, PressTime = 0.22f, HandsFullTime = 0.2f;

    /// <summary>What is held this close to the eye looks larger than it is.</summary>
    private const float CloseUp = 0.84f;

    private static readonly Vector3 AsideShift = new(0.045f, -0.055f, -0.03f), AsideTurn = new(8f, 10f, 14f);
    private static readonly Vector3 AwayShift = new(0.06f, -0.27f, -0.04f);

    /// <summary>Where the hand lets go of what it throws.</summary>
    private static readonly Vector3 LetGo = new(-0.04f, 0.015f, 0.68f);

    private static readonly Dictionary<EquipmentUse, Grip> Grips = new()
    {
        //                             model            hand, as the eyes have it      from there to the thing        its turn                gun away
        [EquipmentUse.Frag]         = new("FragGrenade",   new(-0.180f, -0.125f, 0.47f), new(0.010f, 0.024f, 0.010f),   new(-14f, 25f, 12f),   false),
        [EquipmentUse.Flashbang]    = new("StunGrenade",   new(-0.180f, -0.125f, 0.47f), new(0.010f, 0.024f, 0.010f),   new(-14f, 25f, 12f),   false),
        [EquipmentUse.StrikeMarker] = new("SignalGrenade", new(-0.180f, -0.125f, 0.47f), new(0.010f, 0.024f, 0.010f),   new(-14f, 25f, 12f),   false),
        [EquipmentUse.C4]           = new("C4Charge",      new(-0.190f, -0.150f, 0.47f), new(0.030f, 0.030f, 0.020f),   new(-48f, 20f, 10f),   false),
        [EquipmentUse.Claymore]     = new("Claymore",      new(-0.270f, -0.225f, 0.52f), new(0.100f, -0.118f, 0.030f),  new(8f, 6f, 0f),       true),
        [EquipmentUse.Detonate]     = new("C4Remote",      new(-0.120f, -0.150f, 0.44f), new(0.010f, 0.030f, 0.010f),   new(-12f, 196f, -8f),  true),
    };

    private readonly Dictionary<EquipmentUse, SceneObject?> _gearModels = [];
    private PlayerEquipment? _equipment;
    private EquipmentUse? _inHand;
    private float _gearOut, _handsFull;

    /// <param name="Away">The gun goes out of view, as the hands have no use for it.</param>
    private readonly record struct Grip(string Model, Vector3 Hand, Vector3 Thing, Vector3 Turn, bool Away);

    /// <summary>The template of what a hand holds for this.</summary>
    public static string GearModel(EquipmentUse use) => Grips[use].Model;

    private void HoldGear(ref Vector3 place, ref Quaternion turn, float delta)
    {
        if (!_equipment.Exists()) _equipment = Object.GetInParents<PlayerEquipment>();
        if (!_equipment.Exists()) return;
        // Who carries a sentry has no hand left for a gun.
        _handsFull = Maths.MoveTowards(_handsFull, _equipment.IsCarryingSentry ? 1f : 0f, delta / HandsFullTime);
        place += AwayShift * Maths.SmoothStep(0f, 1f, _handsFull);
        var held = _equipment.InHand;
        var swing = (Clock.Time - _equipment.LastThrow) / ThrowTime;
        var throws = swing is >= 0f and < 1f;
        ShowGear(held);
        _gearOut = Maths.MoveTowards(_gearOut, held is not null || throws ? 1f : 0f, delta * (throws ? 14f : 6f));
        if (_gearOut <= 0f) return;

        var grip = Grips[held ?? EquipmentUse.Frag];
        var part = Maths.SmoothStep(0f, 1f, _gearOut);
        place += (grip.Away ? AwayShift : AsideShift) * part;
        turn *= Look.Euler(AsideTurn * part);
        var hand = throws ? Vector3.Lerp(grip.Hand, LetGo, MathF.Sin(Maths.Clamp01(swing * 1.4f) * MathF.PI)) : grip.Hand;
        if (held == EquipmentUse.Detonate) hand += new Vector3(0f, -0.006f, -0.012f) * MathF.Sin(Maths.Clamp01((Clock.Time - _equipment.LastPress) / PressTime) * MathF.PI);
        _gunRoot.SetLocalPose(place, turn);
        _work.Left = _gunRoot.InverseTransformPoint(Transform.TransformPoint(hand));
        _work.LeftAway = Math.Max(_work.LeftAway, part);
        if (held is { } use && _gearModels[use].Live() is { } thing)
            thing.Transform.SetLocalPose(hand + grip.Thing - Vector3.UnitY * (0.25f * (1f - part)), Look.Euler(grip.Turn));
    }

    private void ShowGear(EquipmentUse? held)
    {
        if (_inHand == held) return;
        if (_inHand is { } before && _gearModels[before].Live() is { } old) old.SetActive(false);
        _inHand = held;
        if (held is not { } use) return;
        if (!_gearModels.TryGetValue(use, out var model) || !model.Exists())
        {
            model = Templates.Find(GearModel(use))?.Spawn(parent: Transform);
            model?.SetLayer(GameLayers.ViewModel);
            if (model.Exists()) model.Transform.LocalScale = new Vector3(CloseUp);
            _gearModels[use] = model;
        }

        if (model.Exists()) model.SetActive(true);
    }
}

namespace Quellor;

/// <summary>Gloves that close around the grips of whatever gun is shown, with sleeves that lead down out of the picture.</summary>
public sealed class ViewArms
{
    /// <summary>Elbows, as the eyes see them.</summary>
    private static readonly Vector3 RightElbow = new(0.20f, -0.36f, 0.02f), LeftElbow = new(-0.17f, -0.40f, 0.16f);

    /// <summary>Pistol grips lean back by this much.</summary>
    private const float GripLean = 18f;

    private readonly Transform _view;
    private readonly Transform _right, _leftCup, _leftGrip, _rightSleeve, _leftSleeve;
    private bool _visible = true;

    private ViewArms(Transform view, Func<string, Transform> make)
    {
        _view = view;
        (_right, _leftCup, _leftGrip) = (make("Hand_RightGrip"), make("Hand_LeftCup"), make("Hand_LeftGrip"));
        (_rightSleeve, _leftSleeve) = (make("Hand_Sleeve"), make("Hand_Sleeve"));
    }

    /// <summary>Null when the content has no hands.</summary>
    public static ViewArms? Create(Transform view) => Templates.Find("Hand_RightGrip") is null ? null : new ViewArms(view, name =>
    {
        var made = Templates.Find(name)!.Spawn(parent: view);
        made.SetLayer(GameLayers.ViewModel);
        return made.Transform;
    });

    public void SetVisible(bool visible)
    {
        _visible = visible;
        foreach (var part in (ReadOnlySpan<Transform>)[_right, _leftCup, _leftGrip, _rightSleeve, _leftSleeve]) part.Object.SetActive(visible);
    }

    /// <param name="leftHand">Where the left hand works, in the gun's space.</param>
    /// <param name="away">How far it has left its usual place for that, 0 to 1.</param>
    public void Pose(GunArt art, Transform gun, Vector3 leftHand, float away, float ads)
    {
        if (!_visible) return;
        var lean = Look.Euler(GripLean, 0f);
        _right.SetPose(art.gripR.Position, gun.Rotation * lean);
        var fist = !art.TwoHanded || away > 0.5f;
        if (_leftGrip.Object.ActiveSelf != fist) _leftGrip.Object.SetActive(fist);
        if (_leftCup.Object.ActiveSelf == fist) _leftCup.Object.SetActive(!fist);
        var left = fist ? _leftGrip : _leftCup;
        var usual = art.TwoHanded ? Quaternion.Identity : lean;
        left.SetPose(Vector3.Lerp(art.gripL.Position, gun.TransformPoint(leftHand), away), gun.Rotation * usual);
        Reach(_rightSleeve, _right, RightElbow);
        Reach(_leftSleeve, left, LeftElbow);
    }

    private void Reach(Transform sleeve, Transform hand, Vector3 elbow)
    {
        var wrist = hand.Find("Wrist")!.Position;
        sleeve.SetPose(wrist, Look.Along(_view.TransformPoint(elbow) - wrist, hand.Up));
    }
}

namespace Quellor;

/// <summary>Gloves that close around the grips of whatever gun is shown, with sleeves that lead down out of the picture.</summary>
public sealed class ViewArms
{
    /// <summary>Elbows, as the eyes see them.</summary>
    private static readonly Vector3 RightElbow = new(0.21f, -0.40f, 0.02f), LeftElbow = new(-0.19f, -0.42f, 0.10f);

    /// <summary>Pistol grips lean back by this much.</summary>
    private const float GripLean = 18f;

    private readonly Transform _view;

    /// <summary>The left hand has three shapes: under a fore-end, around another hand, and around a thing. The right one closes around a bolt's knob.</summary>
    private readonly Transform _right, _rightFist, _leftCup, _leftWrap, _leftGrip, _rightSleeve, _leftSleeve;
    private bool _visible = true;

    private ViewArms(Transform view, Func<string, Transform> make)
    {
        _view = view;
        (_right, _rightFist, _leftCup, _leftWrap, _leftGrip) = (make("Hand_RightGrip"), make("Hand_RightFist"), make("Hand_LeftCup"), make("Hand_LeftWrap"), make("Hand_LeftGrip"));
        (_rightSleeve, _leftSleeve) = (make("Hand_Sleeve"), make("Hand_Sleeve"));
    }

    /// <summary>Where the hands are while they work, in the gun's space, and how far each has left its place for that, 0 to 1.</summary>
    /// <param name="Pumped">Metres that a sliding fore-end has been pulled back, with the hand on it.</param>
    public record struct Work(Vector3 Left, float LeftAway, Vector3 Right, float RightAway, float Pumped);

    /// <summary>Where the sleeves end, as the world has it; nobody may see that.</summary>
    public (Vector3 Right, Vector3 Left) Ends => (End(_rightSleeve), End(_leftSleeve));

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
        foreach (var part in (ReadOnlySpan<Transform>)[_right, _rightFist, _leftCup, _leftWrap, _leftGrip, _rightSleeve, _leftSleeve]) part.Object.SetActive(visible);
    }

    public void Pose(GunArt art, Transform gun, in Work work)
    {
        if (!_visible) return;
        var lean = gun.Rotation * Look.Euler(GripLean, 0f);
        var right = work.RightAway > 0.35f ? _rightFist : _right;
        Choose(right, _right, _rightFist);
        right.SetPose(Vector3.Lerp(art.gripR.Position, gun.TransformPoint(work.Right), work.RightAway), lean);

        var left = work.LeftAway > 0.35f ? _leftGrip : !art.TwoHanded ? _leftWrap : art.HasGrip ? _leftGrip : _leftCup;
        Choose(left, _leftCup, _leftWrap, _leftGrip);
        // Around the other hand it belongs to the same grip.
        var usual = art.TwoHanded ? art.gripL.Position - gun.Forward * work.Pumped : art.gripR.Position;
        left.SetPose(Vector3.Lerp(usual, gun.TransformPoint(work.Left), work.LeftAway), art.TwoHanded ? gun.Rotation : lean);
        Reach(_rightSleeve, right, RightElbow);
        Reach(_leftSleeve, left, LeftElbow);
    }

    private static void Choose(Transform shown, params ReadOnlySpan<Transform> shapes)
    {
        foreach (var shape in shapes)
            if (shape.Object.ActiveSelf != (shape == shown)) shape.Object.SetActive(shape == shown);
    }

    private void Reach(Transform sleeve, Transform hand, Vector3 elbow)
    {
        var wrist = hand.Find("Wrist")!.Position;
        sleeve.SetPose(wrist, Look.Along(_view.TransformPoint(elbow) - wrist, hand.Up));
    }

    private static Vector3 End(Transform sleeve) => sleeve.TransformPoint(new Vector3(0f, 0f, sleeve.Object.Get<MeshRenderer>()!.LocalBounds.Max.Z));
}

namespace Quellor;

/// <summary>
/// The player's own arms, with the gun in them. Clips say what the hands do, and the arms then reach for the places that the gun in hand really has.
/// The view model asks for clips, calls <see cref="Tick"/> once a frame, says with <see cref="Place"/> where the gun is, and the rest follows.
/// One file beside this one for each concern.
/// </summary>
public sealed partial class FPArmsRig
{
    /// <summary>From the thumb to the little one.</summary>
    public static readonly string[] FingerNames = ["thumb", "index", "middle", "ring", "pinky"];

    private readonly FPArmsConfig _config;
    private readonly Skeleton _body;
    private readonly ClipMixer _mixer;
    private readonly int _layer;

    private FPArmsRig(Transform view, int layer, FPArmsConfig config)
    {
        (_layer, _config) = (layer, config);
        model = config.armsTemplate!.Spawn(parent: view).Transform;
        model.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        model.Object.SetLayer(layer);
        _body = model.Object.Get<Skeleton>() ?? throw new InvalidOperationException("The arms have no skeleton.");
        (rGrip, lSupport) = (Bone("R_Grip"), Bone("L_Support"));
        rSupport = new SceneObject("R_Support", lSupport.Parent) { Layer = layer }.Transform;
        (_right, _left) = (new Arm(this, "R", 1f), new Arm(this, "L", -1f));
        _mixer = new ClipMixer(_body);
        Connect(config.clips);
    }

    public readonly Transform model;

    /// <summary>Carries the gun; its place is where the gun's own origin goes.</summary>
    public readonly Transform rGrip;

    /// <summary>The middle of what the left hand holds.</summary>
    public readonly Transform lSupport;

    /// <summary>The middle of what the right hand holds, while the left one has a shield.</summary>
    public readonly Transform rSupport;

    /// <summary>Null when the content has no arms.</summary>
    public static FPArmsRig? Create(Transform view, int layer)
    {
        if (FPArmsConfig.I is not { Valid: true } config) return null;
        try
        {
            return new FPArmsRig(view, layer, config);
        }
        catch (Exception fault)
        {
            Log.Error($"[FPArms] Could not build the first-person arms: {fault}");
            return null;
        }
    }

    public void SetVisible(bool on)
    {
        if (model.Object.ActiveSelf != on) model.Object.SetActive(on);
    }

    private Transform Bone(string name) => _body.Bone(name) ?? throw new InvalidOperationException($"The arms have no \"{name}\".");
}

namespace Quellor;

// Code is made ready when it first runs, which would stall the first death of a match.
public sealed partial class Ragdoll
{
    private const float RehearsalTime = 2f;

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Rehearse());

    /// <summary>Somebody falls far below the map while the match begins.</summary>
    private static void Rehearse()
    {
        if (ArtRegistry.I?.Character(EnemyRole.Standard, 0) is not { } model) return;
        var place = new Vector3(0f, -900f, 0f);
        var floor = new SceneObject("Rehearsal");
        floor.Transform.Position = place;
        floor.Add<BoxCollider>(box => box.Size = new Vector3(8f, 0.2f, 8f));
        floor.Destroy(RehearsalTime);
        var body = model.Spawn(place + Vector3.UnitY * 0.1f);
        body.Destroy(RehearsalTime);
        if (Create(body.Get<Skeleton>()!, new Setup(body.Transform), priority: true) is not { } fallen) return;
        fallen.Pinned = true;
        fallen.Buckle(1f);
        fallen.Hit(place + Vector3.UnitY * 1.3f, Vector3.UnitZ, 60f, headshot: false);
    }
}

/*
 * Gives the wide views of the port as a list to MapViews, and adds two pictures of a fuel drum
 * that is shot. Play hands out the base's pictures first and those of Fire after them.
 */
namespace Quellor.Content;

/// <summary>The port, and a fuel drum of it that burns.</summary>
public sealed class ZirodidezViews() : MapViews(new Zirodidez())
{
    //                                                name        from                          towards                      field of view
    protected override (string Name, Vector3 From, Vector3 To, float Field)[] Stills =>
    [
        ("overview",  new Vector3(-60f, 45f, -70f), new Vector3(0f, 0f, 5f),      45f),
        ("holdout",   new Vector3(14f, 4f, -19f),   new Vector3(-2f, 1.5f, -4f),  50f),
        ("stacks",    new Vector3(21.5f, 6.5f, -8f), new Vector3(38f, 1f, 12f),   60f),
        ("north",     new Vector3(-22.5f, 3f, 45.4f), new Vector3(14f, 2.4f, 40f), 58f),
        ("hall",      new Vector3(-21f, 1.7f, 20f), new Vector3(2f, 2.4f, 31f),   68f),
        ("works",     new Vector3(9f, 1.7f, 25.6f),  new Vector3(-4f, 2.1f, 20.5f), 66f),
        ("quay",      new Vector3(6f, 2.9f, -36f),  new Vector3(-22f, 3.4f, -43f), 68f),
        ("sea",       new Vector3(14f, 2.9f, -39f), new Vector3(44f, 3.2f, -100f), 62f),
        ("harbour",   new Vector3(-29f, 1.7f, -14f), new Vector3(-40f, 1.8f, -21f), 66f),
        ("yard",      new Vector3(-24f, 1.7f, -6f), new Vector3(0f, 2.2f, 6f),    70f),
    ];

    /// <summary>
    /// Concat is lazy: Fire does nothing until the base's pictures are used up, so no still shows
    /// the damage.
    /// </summary>
    public override IEnumerable<string> Play() => base.Play().Concat(Fire());

    /// <summary>A drum is shot, burns, and takes its neighbour along.</summary>
    private IEnumerable<string> Fire()
    {
        // The fifth explosive barrel in the manager's order; at least five must be there, and
        // another order would choose another drum.
        var drum = Array.FindAll(DestructibleManager.I!.items, item => item.kind == DestructibleKind.ExplosiveBarrel)[4];
        // Worked out once, before the hit, so both pictures are taken from the same place.
        var from = drum.Transform.Position + new Vector3(4.6f, EyeHeight, -5.2f);
        drum.health!.ApplyDamage(new DamageInfo { amount = 61f });
        Run(1.4f);
        yield return View("drum-burns", from, drum.Center + Vector3.UnitY * 0.4f, 60f);
        // With the 1.4 s before, this makes at least 2.1 s since the hit.
        Run(0.7f);
        yield return View("drum-bursts", from, drum.Center + Vector3.UnitY * 0.9f, 60f);
    }
}

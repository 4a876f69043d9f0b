/*
 * Turns the bits of what is broken into colliders, models and lights. On a client, a replicated
 * word enters through ApplyWord, which compares it with the word applied last and calls
 * ApplyBroken or ApplyRestored for the things that differ. Both use Switch for bodies and models,
 * and SetLight for lamps. SetLight reaches the lights of the scene only once LinkLights has shared
 * them out among the lamps, so ApplyBroken makes sure of that first.
 */
namespace Quellor;

// How a broken or restored thing looks, on every peer.
public sealed partial class DestructibleManager
{
    private bool _linked;

    /// <summary>
    /// Id 70 is bit 6 of the high word. Before the spawn only the applied word changes; OnSpawned
    /// then copies both words into the replicated ones on the server.
    /// </summary>
    private void SetBit(int id, bool on)
    {
        if (id is < 0 or >= MaxItems) return;
        ref var word = ref id < 64 ? ref _appliedLo : ref _appliedHi;
        var bit = 1UL << (id % 64);
        word = on ? word | bit : word & ~bit;
        if (IsSpawned && IsServer) (id < 64 ? _brokenLo : _brokenHi).Value = word;
    }

    /// <summary>
    /// XOR leaves just the bits that differ: from 0101 to 0110 it gives 0011, so bit 0 is restored,
    /// bit 1 breaks and bit 2 is left alone. Bit 3 of word 1 is id 67. A missing item is skipped,
    /// though its bit counts as applied.
    /// </summary>
    private void ApplyWord(int index, ulong value, bool fx)
    {
        ref var word = ref index == 0 ? ref _appliedLo : ref _appliedHi;
        var changed = word ^ value;
        word = value;
        for (var bit = 0; changed != 0; bit++, changed >>= 1)
        {
            if ((changed & 1) == 0 || Get(index * 64 + bit) is not { } item) continue;
            if ((value >> bit & 1) != 0) ApplyBroken(item, fx);
            else ApplyRestored(item);
        }
    }

    private void ApplyBroken(Destructible item, bool fx)
    {
        if (item.isBroken) return;
        // Has to precede isBroken: LinkLights ends by darkening lamps already broken, and this one
        // may still have to flicker.
        LinkLights();
        item.isBroken = true;
        item.brokenAt = Clock.Time;
        if (item.burning) DestructibleFx.StopBurn(item);
        item.burning = false;
        item.danger?.End();
        item.danger = null;
        Switch(item, whole: false);
        if (item.kind == DestructibleKind.Light)
        {
            // Whoever wants no flashes sees it go out at once.
            if (fx && !GameSettings.AvoidsFlashes)
            {
                // While this is above zero, OnLateUpdate leaves the lamp alone; Tick sets it back
                // to zero and darkens the lamp for good.
                item.flickerUntil = Clock.Time + 0.35f;
                AddLive(item);
            }
            else
            {
                SetLight(item, on: false, 1f);
            }
        }

        if (fx) DestructibleFx.PlayBreak(item);
        GroundRing.GroundChanged(item.Transform.Position, 2.5f);
    }

    private void ApplyRestored(Destructible item)
    {
        if (!item.isBroken) return;
        item.isBroken = item.burning = false;
        // Ends a flicker still running, or Tick would darken the restored lamp when its time ran
        // out.
        item.flickerUntil = 0f;
        item.hp = DestructibleTuning.MaxHp(item.kind);
        (item.lastAttacker, item.lastTeam) = (null, Team.Neutral);
        Switch(item, whole: true);
        if (_serverActive && item.health.Live() is { } health) health.ResetFull(health.max);
        if (item.kind == DestructibleKind.Light) SetLight(item, on: true, 1f);
    }

    private static void Switch(Destructible item, bool whole)
    {
        foreach (var collider in item.colliders)
            if (collider.Exists()) collider.Enabled = whole;
        if (item.obstacle.Exists())
        {
            item.obstacle.Enabled = whole;
            Ragdoll.MakeWay(Bounds.Around(item.Center, item.extents * 2f));
        }

        if (item.health.Exists()) item.health.Invulnerable.HoldWhile(item, !whole);
        // A lamp keeps its intact model when broken; SetLight darkens just its glow.
        if (item.kind != DestructibleKind.Light) item.intact.Live()?.SetActive(whole);
        item.broken.Live()?.SetActive(!whole);
    }

    private static void SetLight(Destructible item, bool on, float scale)
    {
        foreach (var renderer in item.glow) Show(renderer, on);
        foreach (var renderer in item.extraGlow) Show(renderer, on);
        // Scales the intensity noted at linking, not the present one, so flicker steps don't add
        // up: 8 at scale 0.5 gives 4, and at 1 it is 8 again.
        foreach (var (light, intensity) in item.lights)
        {
            if (!light.Exists()) continue;
            light.Enabled = on;
            if (on) light.Intensity = intensity * scale;
        }

        static void Show(Renderer renderer, bool on)
        {
            if (renderer.Exists()) renderer.Enabled = on;
        }
    }

    /// <summary>Finds the lights and bulbs that hang near each lamp, once.</summary>
    private void LinkLights()
    {
        // A second pass would add each light to its lamp again.
        if (_linked) return;
        _linked = true;
        // Also those that this picture does without: a better one brings them back.
        foreach (var light in Scenes.FindAll<Engine.Light>(includeInactive: true))
        {
            if (light.Kind == LightKind.Sun || Root(light.Transform).Name.StartsWith('[') || light.Object.GetInParents<Combatant>() is not null) continue;
            // An explicit link to a lamp wins over distance; without one, the nearest lamp in
            // range takes the light.
            var fixture = light.Object.Get<DestructibleLightLink>()?.fixture.Live() is { kind: DestructibleKind.Light } linked ? linked : NearestLamp(light.Transform.Position);
            if (fixture is null) continue;
            fixture.lights.Add((light, light.Intensity));
            foreach (var renderer in RenderersBelow(light.Object)) fixture.extraGlow.Add(renderer);
        }

        foreach (var renderer in Scenes.FindAll<MeshRenderer>())
            if (renderer.Object.Name is "FixtureGlow" or "LampGlow" && NearestLamp(renderer.Transform.Position) is { } lamp && !lamp.extraGlow.Contains(renderer)) lamp.extraGlow.Add(renderer);
        for (var i = 0; i < Count; i++)
            if (items[i].Live() is { isBroken: true, kind: DestructibleKind.Light } item) SetLight(item, on: false, 1f);
    }

    private Destructible? NearestLamp(Vector3 at)
    {
        Destructible? nearest = null;
        var least = float.MaxValue;
        for (var i = 0; i < Count; i++)
        {
            if (items[i].Live() is not { kind: DestructibleKind.Light } item) continue;
            var distance = Vector3.DistanceSquared(item.FxPoint, at);
            // Each lamp has its own reach: at 2.5 m a lamp with radius 2 is passed over, and one
            // with radius 4 at 3 m wins. On a tie the earlier item stays.
            if (distance > item.linkRadius * item.linkRadius || distance >= least) continue;
            (nearest, least) = (item, distance);
        }

        return nearest;
    }

    private static List<Renderer> RenderersBelow(SceneObject root)
    {
        var found = new List<Renderer>();
        root.GetInChildren(found, includeInactive: true);
        return found;
    }

    private static SceneObject Root(Transform at)
    {
        while (at.Parent is { } parent) at = parent;
        return at.Object;
    }
}

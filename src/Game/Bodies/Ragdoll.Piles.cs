namespace Quellor;

// Where several have fallen in one place, nobody is left hanging in the air when the one below him goes, nor when crates do.
public sealed partial class Ragdoll
{
    /// <summary>Metres between the middle of a limb and that of another on which it rests: over the ground at most, and up from and to.</summary>
    private const float RestsBeside = 0.3f, RestsFrom = 0.08f, RestsTo = 0.5f;

    /// <summary>Metres between the hips of two who may touch each other.</summary>
    private const float Near = 2f;

    /// <summary>Metres between the middle of a limb and the thing that it touches.</summary>
    private const float Touching = 0.15f;

    /// <summary>Something of the map has come back to this place, or is gone from it: whoever lies in it or on it goes, too, or the gun alone of somebody beside it.</summary>
    public static void MakeWay(Bounds place)
    {
        foreach (var corpse in Corpses)
        {
            // Not while he still falls: then he finds his own way.
            if (!corpse.Counts || (!corpse.Frozen && corpse._rested <= 0f)) continue;
            if (!corpse.LiesIn(place.Grown(Touching)))
            {
                foreach (var prop in corpse._props) prop.MakeWay(place);
                continue;
            }

            // From on top of it he has farther to go.
            corpse._sinkDepth += Math.Max(0f, corpse._anchor.Position.Y - place.Min.Y);
            corpse.Retire();
        }
    }

    /// <summary>Only who has fallen later counts: two who lie across each other would else keep each other for ever.</summary>
    private bool CarriesSomebody => Corpses.FindIndex(Corpses.IndexOf(this) + 1, other => !other.Retiring && other.LiesOn(this)) >= 0;

    private bool LiesIn(Bounds place)
    {
        if (!_anchor.Exists()) return false;
        for (var part = 0; part < HumanRagdoll.PartCount; part++)
            if (Limb((RagdollPart)part) is { } limb && place.Contains(limb.CenterOfMass)) return true;
        return place.Contains(_anchor.Position);
    }

    private bool LiesOn(Ragdoll other)
    {
        if (other == this || !_anchor.Exists() || !other._anchor.Exists() || Vector3.Distance(_anchor.Position, other._anchor.Position) > Near) return false;
        for (var part = 0; part < HumanRagdoll.PartCount; part++)
        {
            if (Limb((RagdollPart)part) is not { } limb) continue;
            for (var below = 0; below < HumanRagdoll.PartCount; below++)
                if (other.Limb((RagdollPart)below) is { } rest && limb.CenterOfMass - rest.CenterOfMass is var way && way.Y is > RestsFrom and < RestsTo && way.Flat().Length() < RestsBeside) return true;
        }

        return false;
    }
}

namespace Quellor;

// Where several have fallen in one place, nobody is left hanging in the air when the one below him goes.
public sealed partial class Ragdoll
{
    /// <summary>Metres between the middle of a limb and that of another on which it rests: over the ground at most, and up from and to.</summary>
    private const float RestsBeside = 0.3f, RestsFrom = 0.08f, RestsTo = 0.5f;

    /// <summary>Metres between the hips of two who may touch each other.</summary>
    private const float Near = 2f;

    private bool CarriesSomebody => Corpses.Exists(other => !other.Retiring && other.LiesOn(this));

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

namespace Quellor;

/// <summary>
/// What the gunsmith knows about the gun models, by the names of their templates: which attachment looks like what on which kind of gun, where
/// optics and grips sit, how high a gun's top is along its length, and which guns have sights that make room for an optic. Authored; a gun
/// that is missing here is measured by <see cref="GunArt"/>, as well as that goes.
/// </summary>
public sealed partial class GunsmithArt
{
    public ModelSet[] models = [];

    /// <summary>Folding sights for guns that have only a rail. Each has a "Leaf" that folds down.</summary>
    public Template? ironRear, ironFront;

    /// <summary>A block that lifts an optic; one metre in every direction, its top at the origin.</summary>
    public Template? riser;

    /// <summary>Marks of telescopes, white on nothing: they take their colour when they are drawn.</summary>
    public Texture? reticleChevron, reticleMil;

    /// <summary>Patterns of camouflages in the order of <see cref="Camos"/>, from the first on; their opacity says what of them glows.</summary>
    public Texture[] camos = [];

    /// <summary>Lays the pattern in its <see cref="Material.Detail"/> over whatever a gun is made of.</summary>
    public SurfaceEffect? camoPaint;

    /// <summary>Measured when somebody asks for the first time, so that no gun is shaped before it is needed.</summary>
    public Func<string, Sockets?> sockets = static _ => null;

    public Func<string, SightVariants?> sightVariants = static _ => null;

    public static GunsmithArt? I => Assets.Load<GunsmithArt>("GunsmithArt");

    /// <summary>What an attachment looks like on this kind of gun.</summary>
    /// <param name="scale">To be applied to the model.</param>
    public Template? Model(Attachment attachment, bool sidearm, bool heavy, out float scale)
    {
        scale = 1f;
        if (Array.Find(models, known => known.attachment == attachment) is not { } set) return null;
        if (sidearm && set.sidearm is { } small) return small;
        if (sidearm) scale = set.sidearmScale;
        else if (heavy) scale = set.heavyScale;
        return heavy && !sidearm ? set.heavy ?? set.longGun : set.longGun;
    }

    /// <summary>What one sees in the middle of a telescope.</summary>
    public Texture? Reticle(Attachment optic) => optic == Attachment.LongScope ? reticleMil : reticleChevron;

    /// <summary>Null for the gun's own finish, and for numbers that have no picture.</summary>
    public Texture? Camo(int code) => code >= 1 && code <= camos.Length ? camos[code - 1] : null;

    public Sockets? SocketsFor(string art) => art.Length == 0 ? null : sockets(art);

    public SightVariants? VariantFor(string art) => art.Length == 0 ? null : sightVariants(art);

    /// <summary>One attachment in up to three sizes.</summary>
    /// <param name="longGun">On everything that has no model of its own.</param>
    /// <param name="sidearm">On pistols and machine pistols; without it the usual one in another size.</param>
    /// <param name="heavy">On machine guns and marksman rifles.</param>
    public sealed record ModelSet(Attachment attachment, Template? longGun, Template? sidearm = null, Template? heavy = null, float sidearmScale = 1f, float heavyScale = 1f);
}

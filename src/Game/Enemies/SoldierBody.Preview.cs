namespace Quellor;

// Bodies without a mind, for menus and pictures: whoever shows them says what they do.
public sealed partial class SoldierBody
{
    /// <summary>What a preview body shows, in place of an enemy's mind.</summary>
    public record struct PreviewSignals
    {
        /// <summary>Degrees; positive looks down.</summary>
        public float aimPitch;

        /// <summary>Below 0 the left leg hurts.</summary>
        public float limpSide;

        /// <summary>The gun is up.</summary>
        public bool engaged;

        public bool limp, kneel, duck, toss, prone, reload, wounded, strike, dive, blinded, binoculars;

        /// <summary>How hard it fires lying down, 0 to 1.</summary>
        public float fire;

        /// <summary>Set before it is built.</summary>
        public EnemyVariant variant;

        /// <summary>What he wears and how he moves. Set before it is built, like the tier of his gun.</summary>
        public ulong? seed;

        public int? tier;

        public Posture posture;
    }

    public PreviewSignals? Preview { get; set; }
}

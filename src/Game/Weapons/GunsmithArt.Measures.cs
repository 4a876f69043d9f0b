namespace Quellor;

// Places on a gun, in its own space: +z to the muzzle, +y up.
public sealed partial class GunsmithArt
{
    /// <summary>How high a gun's body is along its length, in slices. What moves or comes off doesn't count.</summary>
    /// <param name="from">Middle of the first slice.</param>
    public sealed class TopProfile(float[] heights, float from = -0.6f, float step = 0.01f)
    {
        public float Step => step;

        /// <summary>The least number where there is no gun.</summary>
        public float TopAt(float z)
        {
            var slice = MathF.Round((z - from) / step);
            return slice >= 0f && slice < heights.Length ? heights[(int)slice] : float.MinValue;
        }
    }

    /// <summary>Measured points of one gun.</summary>
    public sealed class Sockets
    {
        /// <summary>Where the foot of an optic stands.</summary>
        public required Vector3 rail;

        /// <summary>Where grips hang.</summary>
        public required Vector3 under;

        public required TopProfile top;

        /// <summary>Height of the block between the gun and the foot of an optic; its top is <see cref="rail"/>.</summary>
        public float riser;

        /// <summary>The gun's own sights stay where they are: <see cref="ironRear"/> is laid over <see cref="ironFront"/>.</summary>
        public bool irons;

        public Vector3 ironRear, ironFront;
    }

    /// <summary>A gun with two bodies, and what they were measured at.</summary>
    public sealed class SightVariants
    {
        /// <summary>For aiming over iron sights.</summary>
        public required Mesh irons;

        /// <summary>With the sights folded or taken off.</summary>
        public required Mesh opticReady;

        public required Vector3 rearAperture, frontPostTip;

        public required Vector3 opticSeat;

        /// <summary>A seat may lean a little.</summary>
        public Vector3 opticSeatUp = Vector3.UnitY;

        public float riser;

        /// <summary>The most degrees that the line over the irons is turned level; 0 for the usual limit.</summary>
        public float maxTurn;

        /// <summary>Of the body without its sights.</summary>
        public required TopProfile top;
    }
}

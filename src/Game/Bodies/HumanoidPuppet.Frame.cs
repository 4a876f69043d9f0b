namespace Quellor;

public sealed partial class HumanoidPuppet
{
    /// <summary>
    /// What a body wants of its limbs in this frame, on top of the movement that plays. In world space; a zero vector or a missing
    /// point leaves that part to the movement. Weights run from 0 to 1, angles are degrees.
    /// </summary>
    public struct Frame
    {
        /// <summary>Where the wrists go.</summary>
        public Vector3? rightHand, leftHand;

        /// <summary>Extra bend of the knees in the body's own pose.</summary>
        public float kneeL, kneeR;

        /// <summary>How much the body's own pose, that of its pivots, replaces the movement.</summary>
        public float overrideW;

        /// <summary>A point of the ground that the legs of that pose stay above, and which way it faces.</summary>
        public Vector3 ground, groundUp;

        /// <summary>Turn and forward lean of the upper body.</summary>
        public float twist, lean;

        /// <summary>How far the feet fit the ground under them.</summary>
        public float footIK;

        /// <summary>Metres by which each foot stands further out.</summary>
        public float stanceWidth;

        /// <summary>How far a hurt leg stays straight.</summary>
        public float stiffKneeL, stiffKneeR;

        /// <summary>Where the face looks, and how much.</summary>
        public Vector3 aimDir;
        public float headW;

        /// <summary>How far the right hand lets go of <see cref="rightHand"/> and follows the movement.</summary>
        public float rightHandOff;

        public bool fistL, fistR;

        /// <summary>Where the hands point, from the wrist on.</summary>
        public Vector3 handDirR, handDirL;

        public Quaternion? handRotL;

        /// <summary>Lifts the right elbow, as behind a rifle in the shoulder.</summary>
        public bool elbowOutR;

        /// <summary>The right hand's fingers stay as they are when this begins.</summary>
        public bool holdGripR;

        /// <summary>Where the palms face.</summary>
        public Vector3 palmR, palmL;

        /// <summary>Points that the elbows bend towards.</summary>
        public Vector3 poleR, poleL;

        /// <summary>Where the feet go instead, which way their knees bend, and how much.</summary>
        public Vector3? heelL, heelR;
        public Vector3 poleHeelL, poleHeelR;
        public float legIK;
    }
}

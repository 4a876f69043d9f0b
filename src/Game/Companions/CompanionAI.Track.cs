namespace Quellor;

public sealed partial class CompanionAI
{
    /// <summary>What a companion knows of one enemy. Distances in metres, times on the clock.</summary>
    public sealed class Track
    {
        public EnemyAI enemy = null!;
        public Combatant body = null!;
        public EnemyArchetype type = null!;
        public Vector3 lastKnown;
        public float lastSeen, lastHeard, lastHitAlly, lastCheck;

        /// <summary>Seen at the last look.</summary>
        public bool visible;

        /// <summary>And at the one before.</summary>
        public bool wasVisible;

        /// <summary>He has told the others of it.</summary>
        public bool announced;

        /// <summary>The rest is behind something.</summary>
        public bool headOnly;

        /// <summary>He carries a shield, and something low hides his shins: from here, no bullet harms him.</summary>
        public bool onlyShield;

        public bool aimingAtUs, closing;

        /// <summary>The look at which it was last looked for.</summary>
        public int checkedStamp;

        public float threat, distance, fromLeader;

        public float LastKnownTime => Math.Max(lastSeen, lastHeard);

        /// <summary>Where it is, or was.</summary>
        public Vector3 At => visible ? body.Transform.Position : lastKnown;

        public bool KnownWithin(float seconds) => visible || Clock.Time - LastKnownTime < seconds;

        internal void Reset(EnemyAI of)
        {
            (enemy, body, type) = (of, of.Combatant!, of.Archetype ?? EnemyArchetype.Of(EnemyRole.Standard));
            lastSeen = lastHeard = lastHitAlly = lastCheck = -99f;
            visible = wasVisible = announced = headOnly = onlyShield = aimingAtUs = closing = false;
            threat = distance = fromLeader = 0f;
            (lastKnown, checkedStamp) = (Vector3.Zero, -1);
        }
    }
}

namespace Quellor;

public static partial class AnimHookup
{
    /// <summary>Decides when somebody with a launcher takes the small gun: enemies must stay near, or away, for a moment.</summary>
    public struct CloseRangeSwitch
    {
        /// <summary>Seconds for which that must hold, and between two changes.</summary>
        public const float EnterHold = 0.3f, ExitHold = 2f, MinDwell = 0.8f;

        private float _held, _dwell;

        /// <summary>The small gun is the one to use.</summary>
        public bool smg { get; private set; }

        /// <param name="enterRange">Metres within which enemies call for the small gun.</param>
        /// <param name="exitRange">Metres beyond which they no longer do.</param>
        /// <returns>Whether it has just changed.</returns>
        public bool Step(float nearest, float dt, float enterRange, float exitRange)
        {
            _dwell += dt;
            _held = (smg ? nearest > exitRange : nearest < enterRange) ? _held + dt : 0f;
            if (_held < (smg ? ExitHold : EnterHold) || _dwell < MinDwell) return false;
            smg = !smg;
            _held = _dwell = 0f;
            return true;
        }

        /// <summary>The next change may come at once.</summary>
        public void Reset(bool toSmg) => (smg, _held, _dwell) = (toSmg, 0f, MinDwell);
    }
}

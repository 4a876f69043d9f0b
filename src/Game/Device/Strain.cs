namespace Quellor;

/// <summary>One rung of the ladder down which a hot device goes.</summary>
/// <param name="scale">Share of the pixels in each direction.</param>
/// <param name="cap">Most pictures a second; 0 for no limit.</param>
/// <param name="tierLow">The picture of the lowest tier.</param>
public readonly record struct HeatLevel(float scale, int cap, bool tierLow);

/// <summary>What has to be spared for now. Nothing of it is ever written down, so all of it goes away again.</summary>
/// <param name="Heat">Steps down the ladder.</param>
/// <param name="Slow">Levels below what the machine was taken for, because fights were too slow.</param>
/// <param name="Safety">Only the frame rate is held, for heat.</param>
/// <param name="Idle">Nobody plays.</param>
/// <param name="Weak">A phone can't keep up even with the picture that is the lightest: it gets what any phone bears.</param>
public readonly record struct Strain(int Heat = 0, int Slow = 0, bool Safety = false, bool Idle = false, bool Weak = false);

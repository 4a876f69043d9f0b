namespace Quellor;

/// <summary>What a step, a bullet or a casing meets. Whatever isn't known counts as concrete.</summary>
public enum SurfaceType : byte { Concrete, Metal, Wood, Dirt, Salt, Water, Flesh, Glass }

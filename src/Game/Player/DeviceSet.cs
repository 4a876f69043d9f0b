namespace Quellor;

/// <summary>Whose hands a reader listens to.</summary>
public enum DeviceSet { Any, KeyboardMouse, Gamepad }

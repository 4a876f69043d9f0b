/*
 * Carries a script's action with its arguments, and its output, as JSON of any shape.
 */
using System.Text.Json;

namespace Quellor.Contract;

/// <summary><c>POST projects/{id}/scripts/{name}</c>.</summary>
public sealed record ScriptCall(ScriptParams Params);

public sealed record ScriptParams(string Action, JsonElement Args);

public sealed record ScriptResult(JsonElement Output);

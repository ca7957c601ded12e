namespace Tarnhook.Protocol;

/// <summary>How a value is laid out, the low three bits of each field's header.</summary>
enum WireType
{
    Varint = 0,
    Fixed64 = 1,
    Bytes = 2,
    GroupStart = 3,
    GroupEnd = 4,
    Fixed32 = 5,
}

namespace Tarnhook.Framework.Common;

/// <summary>The platforms that content and servers tell apart.</summary>
[Flags]
public enum Platform
{
    Other = 1,
    Kiln = 2,
    Android = 4,
    iOS = 8,
    FacebookWebGL = 32,
    Huawei = 256,
    StandaloneWebGL = 512,
}

/// <summary>The platform that this client counts as. Content picks its rows by it; the machine itself is a desktop.</summary>
public static class PlatformHelper
{
    public static Platform Main => Platform.Android;
    public static Platform BuildPlatform => Platform.Android;
    public static bool IsMobile => false;

    public static bool ContainsFlag(this Platform platform, Platform flag) => (platform & flag) == flag;
}

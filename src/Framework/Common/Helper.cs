using System.Globalization;
using System.Security.Cryptography;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>Small functions that features call from everywhere.</summary>
public static partial class Helper
{
    /// <summary>Only web addresses pass: others could start programs.</summary>
    public static bool CheckURLValid(string? message) =>
        Uri.TryCreate(message?.Trim(), UriKind.Absolute, out var uri)
        && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    public static void OpenURL(string url)
    {
        if (CheckURLValid(url))
            Desktop.Open(url.Trim());
        else
            Log.Warning("Not a web address: " + url);
    }

    /// <summary>0, and an error in the log, for a text that is no number.</summary>
    public static float ParseFloat(string? str)
    {
        if (float.TryParse(str, NumberStyles.Any, CultureInfo.InvariantCulture, out var value))
            return value;
        Log.Error("Float parse failed for string: " + str);
        return 0;
    }

    /// <summary>32 digits in lower case, as the server writes them.</summary>
    public static string ComputeMD5(byte[] data) => Convert.ToHexStringLower(MD5.HashData(data));

    /// <summary>The height of an arc: 0 at both ends, 1 in the middle.</summary>
    public static float Parable(float t) => 4 * t - 4 * t * t;

    /// <summary>The topmost node above this one that still lies in its window.</summary>
    public static Node GetParentTransformInWindow(INode transform)
    {
        var node = transform.Node;
        while (node.Parent is { Parent: not null } parent && parent.Get<BaseWindow>() is null)
            node = parent;
        return node;
    }

    /// <summary>The child of a node on the way down to another one; null when that lies elsewhere.</summary>
    public static Node? GetDirectTransformLeadingTo(INode me, INode? transform)
    {
        var node = transform?.Node;
        while (node is not null && !ReferenceEquals(node.Parent, me.Node))
            node = node.Parent;
        return node;
    }

    /// <summary>One after another; the first that fails ends it.</summary>
    public static async Task RunSequentially(params IEnumerable<Func<Task>> tasks)
    {
        foreach (var task in tasks)
            await task();
    }
}

/// <summary>Calls that come later, as long as their component lives. The routine that is given back can be stopped.</summary>
public static class SceneObjectUtils
{
    public static Routine? CallOneFrameLater(this Component? component, Action callback) =>
        component.CallXFramesLater(1, callback);

    /// <summary>With 0 frames at once.</summary>
    public static Routine? CallXFramesLater(this Component? component, int frames, Action callback) =>
        Delay(
            component,
            async ct =>
            {
                for (; frames > 0 && !ct.IsCancellationRequested; frames--)
                    await Frames.Next();
                if (!ct.IsCancellationRequested)
                    callback();
            }
        );

    public static Routine? CallSecondsLater(
        this Component? component,
        float delay,
        Action callback,
        bool realtime = false
    ) =>
        Delay(
            component,
            async ct =>
            {
                await Frames.Seconds(delay, realtime, ct);
                callback();
            }
        );

    static Routine? Delay(Component? component, Func<CancellationToken, Task> call)
    {
        if (component.Live is { } owner)
            return owner.Run(call);
        Log.Error("Failed to trigger delay call. This KilnBehaviour is null.");
        return null;
    }
}

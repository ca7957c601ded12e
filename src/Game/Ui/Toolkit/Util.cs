using Tarnhook.Content;

namespace Tarnhook.Ui.Toolkit;

/// <summary>Small things that many elements need.</summary>
public static class Util
{
    /// <summary>
    /// Makes copies of a template until there are so many. Those beyond the number are kept for later, switched off.
    /// </summary>
    public static void EnsureElementsCount<T>(this List<T> elements, Template<T> template, INode root, int count)
        where T : Component
    {
        while (elements.Count < count)
            elements.Add(template.Make(root));
        for (var i = 0; i < elements.Count; i++)
            elements[i].Node.Active = i < count;
    }

    /// <summary>An element for each thing that a reward holds; without a reward none is seen.</summary>
    public static void SetupPackElementsWithReward<T>(IEnumerable<T> packElements, RewardContentModel? reward)
        where T : Component, ISetupableElement<PackAmountElementContentModel> =>
        Helper.SetupElementsListWithModels(packElements, reward?.PackElementModels ?? []);
}

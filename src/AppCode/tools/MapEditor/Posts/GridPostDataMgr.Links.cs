namespace GameEngine.SceneNS;

// Edits links and their chains. Methods that change a chain return 0 or a negative error code.
public sealed partial class GridPostDataMgr
{
    private const int Success = 0;
    private const int LinkNotFound = -1;

    /// <summary>The post isn't in the chain, or the chain contains a post that doesn't exist.</summary>
    private const int PostNotFound = -2;

    /// <summary>The number is too low for the ID of a post.</summary>
    private const int InvalidPostId = -99;

    public bool IsExsitCityLink(int link_id) => _city_link_dic.ContainsKey(link_id);

    public bool IsExsitCityLink(int city1, int door1, int city2, int door2) =>
        IsExsitCityLink(GridCityPostLinkData.GetCityLinkUID(city1, door1, city2, door2));

    /// <summary>Adds a link if it doesn't exist yet. Returns its ID.</summary>
    public int AddCityLink(int city1, int door1, int city2, int door2)
    {
        var link = new GridCityPostLinkData();
        link.SetCityLink(city1, door1, city2, door2);
        var id = link.city_link_uid;

        // Create a new dictionary, because the old one would put the link into the slot of a removed link. New links have to
        // come last in files.
        if (!IsExsitCityLink(id))
            _city_link_dic = new([.. _city_link_dic, KeyValuePair.Create(id, link)]);
        return id;
    }

    public bool RemoveCityLink(int link_id)
    {
        if (!_city_link_dic.Remove(link_id, out var link))
            return false;

        int[] posts = [.. link.post_id_list];
        link.post_id_list.Clear();
        foreach (var post in posts)
            _post_dic.GetValueOrDefault(post)?.owner_city_link.Remove(link_id);
        foreach (var post in posts)
            RefrashPostLink(post);
        return true;
    }

    public bool RemoveCityLink(int city1, int door1, int city2, int door2) =>
        RemoveCityLink(GridCityPostLinkData.GetCityLinkUID(city1, door1, city2, door2));

    public int AddPostToCityLink(int link_id, int rc_index) => InsertPostToCityLink(link_id, rc_index, -1);

    /// <param name="select_rc">The post that the new post follows. If the chain doesn't contain it, the new post is added at the
    /// end.</param>
    public int InsertPostToCityLink(int link_id, int rc_index, int select_rc)
    {
        if (rc_index < MinPostId)
            return InvalidPostId;
        if (!_city_link_dic.TryGetValue(link_id, out var link))
            return LinkNotFound;
        if (link.IsExistPost(rc_index))
            return IsPostExsit(rc_index) ? Success : PostNotFound;

        AddPost(rc_index).owner_city_link.Add(link_id);
        var before = link.post_id_list.IndexOf(select_rc);
        link.post_id_list.Insert(before < 0 ? link.post_id_list.Count : before + 1, rc_index);
        RefreshChain(link);
        return Success;
    }

    /// <summary>Moves a post by one position toward the lower endpoint.</summary>
    public int UpPostFromCityLink(int link_id, int rc_index) => MovePost(link_id, rc_index, -1);

    /// <summary>Moves a post by one position toward the higher endpoint.</summary>
    public int DownPostFromCityLink(int link_id, int rc_index) => MovePost(link_id, rc_index, 1);

    public int RemovePostFromCityLink(int link_id, int rc_index)
    {
        if (!_city_link_dic.TryGetValue(link_id, out var link))
            return LinkNotFound;
        if (!link.post_id_list.Remove(rc_index))
            return PostNotFound;

        _post_dic.GetValueOrDefault(rc_index)?.owner_city_link.Remove(link_id);
        RefreshChain(link);
        RefrashPostLink(rc_index);
        return Success;
    }

    private int MovePost(int linkId, int postId, int step)
    {
        if (!_city_link_dic.TryGetValue(linkId, out var link))
            return LinkNotFound;

        var chain = link.post_id_list;
        var from = chain.IndexOf(postId);
        if (from < 0)
            return PostNotFound;

        var to = from + step;
        if (to < 0 || to == chain.Count)
            return Success;

        (chain[from], chain[to]) = (chain[to], chain[from]);
        RefreshChain(link);
        return Success;
    }

    private void RefreshChain(GridCityPostLinkData link) => link.post_id_list.ForEach(RefrashPostLink);
}

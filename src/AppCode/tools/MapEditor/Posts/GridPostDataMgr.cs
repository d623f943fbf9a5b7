using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The relay posts of a map, and the links that connect gates and granaries through chains of posts.</summary>
public sealed partial class GridPostDataMgr : MapFileMgr
{
    /// <summary>Lower numbers are endpoints of links.</summary>
    private const int MinPostId = 50001;

    private static GridPostDataMgr? s_instance;

    /// <summary>Posts by the RC index of their cells.</summary>
    public readonly Dictionary<int, GridPostData> _post_dic = [];

    /// <summary>The links by ID.</summary>
    public Dictionary<int, GridCityPostLinkData> _city_link_dic = [];

    public GridPostDataMgr() => s_instance = this;

    public static GridPostDataMgr instance => s_instance ?? new GridPostDataMgr();

    public bool IsPostExsit(int rc_index) => _post_dic.ContainsKey(rc_index);

    /// <summary>Returns the post on a cell, or creates it. <see cref="RefrashPostLink"/> removes posts without a chain.</summary>
    public GridPostData AddPost(int rc_index)
    {
        if (!_post_dic.TryGetValue(rc_index, out var post))
            _post_dic.Add(rc_index, post = new GridPostData { rc_index = rc_index });
        return post;
    }

    /// <summary>Moves a post to a cell without a post. Its position in chains and files doesn't change.</summary>
    public bool ChangePostRCIndex(int old_rc, int new_rc)
    {
        if (!_post_dic.Remove(old_rc, out var post))
            return false;

        post.rc_index = new_rc;
        _post_dic[new_rc] = post;
        var links = post.owner_city_link.Where(_city_link_dic.ContainsKey).Select(id => _city_link_dic[id]).ToList();
        foreach (var link in links)
        {
            var index = link.post_id_list.IndexOf(old_rc);
            if (index >= 0)
                link.post_id_list[index] = new_rc;
        }

        links.ForEach(RefreshChain);
        return true;
    }

    /// <summary>Updates a post's neighbors. Removes the post if it isn't part of a chain.</summary>
    public void RefrashPostLink(int rc_index)
    {
        if (!_post_dic.TryGetValue(rc_index, out var post))
            return;

        post.linked_post.Clear();
        if (post.owner_city_link.Count == 0)
        {
            _post_dic.Remove(rc_index);
            return;
        }

        foreach (var link_id in post.owner_city_link)
        {
            if (!_city_link_dic.TryGetValue(link_id, out var link))
                continue;

            var chain = link.post_id_list;
            var index = chain.IndexOf(rc_index);
            if (index < 0)
                continue;

            var (first, last) = GridCityPostLinkData.GetEndpoints(link_id);
            post.AddLink(index == 0 ? first : chain[index - 1]);
            post.AddLink(index == chain.Count - 1 ? last : chain[index + 1]);
        }
    }

    /// <summary>Makes two posts neighbors. <see cref="RefrashPostLink"/> undoes this.</summary>
    public bool AddLink(int post1, int post2)
    {
        if (!CheckExistTwoPost(post1, post2))
            return false;

        _post_dic[post1].AddLink(post2);
        _post_dic[post2].AddLink(post1);
        return true;
    }

    /// <summary>Disconnects two neighbors. <see cref="RefrashPostLink"/> undoes this.</summary>
    public bool RemoveLink(int post1, int post2)
    {
        _post_dic.GetValueOrDefault(post1)?.RemoveLink(post2);
        _post_dic.GetValueOrDefault(post2)?.RemoveLink(post1);
        return true;
    }

    /// <summary>Whether both posts exist. Logs the first missing post.</summary>
    public bool CheckExistTwoPost(int post1, int post2)
    {
        if (IsPostExsit(post1) && IsPostExsit(post2))
            return true;

        GameLogger.Error("不存在点" + (IsPostExsit(post1) ? post2 : post1));
        return false;
    }

    /// <summary>Removes all posts, but keeps the links.</summary>
    public void ClearData() => _post_dic.Clear();

    public enum EndpointType
    {
        City,
        Granary,
    }
}

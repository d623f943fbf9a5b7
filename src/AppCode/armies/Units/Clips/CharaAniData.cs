using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Describes a unit model: its textures, shadow and clips.</summary>
public sealed class CharaAniData : IStoredRecord
{
    private const float MinShadowScale = 0.05f;

    public int model_id;
    public int tex_cnt;
    public int mesh_cnt;

    /// <summary>Whether a bone is rotated instead of the whole unit.</summary>
    public bool bone_animation;

    /// <summary>Only stored in the XML file, like <see cref="use_anim_detail"/>.</summary>
    public int mat_shader;

    public bool use_anim_detail;
    public bool use_real_shadow;

    /// <summary>Empty for the default shadow.</summary>
    public string shadow_res = "";

    public Vector3 shadow_offset;
    public Vector3 shadow_scale;

    /// <summary>In degrees.</summary>
    public Vector3 shadow_rotation;

    private readonly OrderedDictionary<string, SLGAniData> _clips = [];

    int IStoredRecord.Id
    {
        get => model_id;
        set => model_id = value;
    }

    public SLGAniData? GetAniData(string ani_name) => _clips.GetValueOrDefault(ani_name);

    internal void SetAniData(string clipName, SLGAniData data) => _clips[clipName] = data;

    void IStoredRecord.Read(DataReader reader)
    {
        model_id = reader.ReadInt32();
        tex_cnt = reader.ReadInt32();
        mesh_cnt = reader.ReadInt32();
        bone_animation = reader.ReadBoolean();
        use_real_shadow = reader.ReadBoolean();
        shadow_res = reader.ReadString();
        shadow_offset = reader.ReadVector3();
        shadow_scale = reader.ReadVector3();
        shadow_rotation = reader.ReadVector3();
        ReplaceClips(reader.ReadList(SLGAniData.Size, SLGAniData.Read));
    }

    void IStoredRecord.Write(BinaryWriter writer)
    {
        writer.Write(model_id);
        writer.Write(tex_cnt);
        writer.Write(mesh_cnt);
        writer.Write(bone_animation);
        writer.Write(use_real_shadow);
        writer.WriteText(shadow_res);
        writer.Write(shadow_offset);
        writer.Write(shadow_scale);
        writer.Write(shadow_rotation);
        writer.WriteList(_clips.Values, static (to, clip) => clip.Write(to));
    }

    void IStoredRecord.Read(XmlElement element)
    {
        model_id = XMLUtils.getNodeAttributeInt(element, "模型编号", 0);
        tex_cnt = XMLUtils.getNodeAttributeInt(element, "贴图数量", 1);
        mesh_cnt = XMLUtils.getNodeAttributeInt(element, "模型数量", 1);
        bone_animation = XMLUtils.getNodeAttributeBool(element, "骨骼旋转", false);
        mat_shader = XMLUtils.getNodeAttributeInt(element, "材质shader", 0);
        use_anim_detail = XMLUtils.getNodeAttributeBool(element, "使用细节动画", false);
        use_real_shadow = XMLUtils.getNodeAttributeBool(element, "支持实时阴影", false);
        shadow_res = element.GetAttribute("阴影资源名");
        shadow_offset = XMLUtils.getNodeAttributeVector3(element, "阴影偏移", Vector3.Zero);
        shadow_scale = XMLUtils.getNodeAttributeVector3(element, "阴影缩放", Vector3.One);
        shadow_rotation = XMLUtils.getNodeAttributeVector3(element, "阴影旋转", Vector3.Zero);
        if (shadow_scale.Length() < MinShadowScale)
            shadow_scale = Vector3.One;
        ReplaceClips(element.ItemsOf("ActDic").Select(SLGAniData.Read));
    }

    void IStoredRecord.Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "模型编号", model_id);
        XMLUtils.setNodeAttributeInt(element, "贴图数量", tex_cnt);
        XMLUtils.setNodeAttributeInt(element, "模型数量", mesh_cnt);
        XMLUtils.setNodeAttributeBool(element, "骨骼旋转", bone_animation);
        XMLUtils.setNodeAttributeInt(element, "材质shader", mat_shader);
        XMLUtils.setNodeAttributeBool(element, "使用细节动画", use_anim_detail);
        XMLUtils.setNodeAttributeBool(element, "支持实时阴影", use_real_shadow);
        XMLUtils.setNodeAttributeStr(element, "阴影资源名", shadow_res);
        XMLUtils.setNodeAttributeVector3(element, "阴影偏移", shadow_offset);
        XMLUtils.setNodeAttributeVector3(element, "阴影缩放", shadow_scale);
        XMLUtils.setNodeAttributeVector3(element, "阴影旋转", shadow_rotation);

        var clips = element.AddChild("ActDic");
        foreach (var clip in _clips.Values)
            clip.Write(clips.AddChild("NodeData"));
    }

    private void ReplaceClips(IEnumerable<SLGAniData> clips)
    {
        _clips.Clear();
        foreach (var clip in clips)
            _clips[clip.name] = clip;
    }
}

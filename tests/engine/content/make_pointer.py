# Makes pointer.glb: blender -b -P make_pointer.py
# A pyramid on a bone. It points to Blender's -Y, which is a model's front, has a bump on its left side, and the
# clip "TurnLeft" turns it by a right angle to its left.
import bpy, math, os

bpy.ops.wm.read_factory_settings(use_empty=True)


def add(name, data, parent=None):
    made = bpy.data.objects.new(name, data)
    bpy.context.collection.objects.link(made)
    made.parent = parent
    return made


root = add("Pointer", None)
bones = bpy.data.armatures.new("Rig")
rig = add("Rig", bones, root)
bpy.context.view_layer.objects.active = rig
bpy.ops.object.mode_set(mode="EDIT")
hips = bones.edit_bones.new("Hips")
hips.head, hips.tail = (0, 0, 1), (0, 0, 2)
bpy.ops.object.mode_set(mode="POSE")
pose = rig.pose.bones["Hips"]
pose.rotation_mode = "XYZ"
pose.keyframe_insert("rotation_euler", frame=1)
pose.rotation_euler = (0, math.radians(90), 0)  # the bone's y axis points up
pose.keyframe_insert("rotation_euler", frame=25)
rig.animation_data.action.name = "TurnLeft"
bpy.ops.object.mode_set(mode="OBJECT")

corners = [(0, -2, 1), (1, 0.5, 1), (-0.5, 0.5, 1), (0, 0, 2)]  # front, left, right, top
mesh = bpy.data.meshes.new("Body")
mesh.from_pydata(corners, [], [(0, 1, 3), (1, 2, 3), (2, 0, 3), (0, 2, 1)])
mesh.uv_layers.new()
for name in ("CarPaint", "Town"):
    mesh.materials.append(bpy.data.materials.new(name))
mesh.polygons[3].material_index = 1
mesh.update()
body = add("Body", mesh, rig)
body.vertex_groups.new(name="Hips").add(range(4), 1, "REPLACE")
body.modifiers.new("Armature", "ARMATURE").object = rig

bpy.ops.export_scene.gltf(
    filepath=os.path.join(os.path.dirname(os.path.abspath(__file__)), "pointer.glb"),
    export_format="GLB",
    export_tangents=True,
    export_materials="EXPORT",
    export_image_format="NONE",
)

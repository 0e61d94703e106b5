/*
 * Draws one card for each permission, with a switch that shows what the phone has granted. A tap
 * only runs the logic's turn task with that item; the switch moves when the logic has loaded a new
 * set. So a refused request leaves it off, and a tap on a granted one leaves it on.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { PicturePage } from "@/widgets/picture_page";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSwitch } from "@/widgets/velmora_switch";
import { PermissionSettingLogic } from "./permission_setting_logic";

export const PermissionSettingPage = observer(() => {
  // granted is the Loaded here, but inside LoadedView the parameter of the same name is the loaded
  // Set, which is why has works there.
  const { items, granted, turn } = useLogic(PermissionSettingLogic);
  return (
    <PicturePage
      picture="assets/image_recruit/permission_bg.png"
      headline="权限设置与信息收集"
      note={"查看、管理您已提供的权限，了解汐岚职选如何收集、\n使用您的信息，以及如何保证您的信息安全"}
      className="px-16 pb-24"
    >
      <div className="mt-20">
        <LoadedView of={granted}>
          {(granted) =>
            items.map((item) => (
              <section key={item.permission} className="mb-12 flex gap-12 rounded-12 bg-white p-16">
                <VelmoraImage
                  source={`assets/image_recruit/${item.icon}.png`}
                  sourceType={SourceType.IMAGE}
                  width={40}
                  height={40}
                />
                <div className="min-w-0 flex-1">
                  <div className="-my-8 flex items-center justify-between">
                    <h2 className="text-16 font-medium">{item.title}</h2>
                    <span className="-mr-9 flex">
                      <VelmoraSwitch
                        aria-label={item.title}
                        value={granted.has(item.permission)}
                        onChanged={() => void turn.run(item)}
                      />
                    </span>
                  </div>
                  <p className="mt-6 text-12 leading-18 text-ink-faint">{item.content}</p>
                </div>
              </section>
            ))
          }
        </LoadedView>
      </div>
    </PicturePage>
  );
});

/**
 * The class named here must be the one the page asks useLogic for.
 */
export const PermissionSettingBinding = binding(PermissionSettingPage, PermissionSettingLogic);

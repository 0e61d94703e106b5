import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { useLogic } from "@/core/navigator_view";
import { LoadedView } from "@/widgets/loaded_view";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSwitch } from "@/widgets/velmora_switch";
import { PermissionSettingLogic } from "./permission_setting_logic";

export const PermissionSettingPage = observer(() => {
  const { items, granted, turn } = useLogic(PermissionSettingLogic);
  return (
    <SystemStateBar color={SystemColor.white}>
      <div className="relative isolate flex h-full flex-col bg-ground">
        <img
          src={asset("assets/image_recruit/permission_bg.png")}
          alt=""
          className="absolute top-0 -z-1 h-230 w-full object-cover"
        />
        <VelmoraAppBar bgColor="transparent" backColor="white" />
        <header className="px-24 pt-4 text-white">
          <h1 className="text-22 font-bold">权限设置与信息收集</h1>
          <p className="mt-8 text-12 leading-18 whitespace-pre-line">
            {"查看管理您的已提供的权限，了解汐岚职选如何收集、\n使用您的信息，以及如何保证您的信息安全"}
          </p>
        </header>
        <main className="mt-20 min-h-0 flex-1 scrolls-y px-16 pb-24">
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
        </main>
      </div>
    </SystemStateBar>
  );
});

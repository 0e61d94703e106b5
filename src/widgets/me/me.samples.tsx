import { VelmoraToast } from "../velmora_toast";
import { MeFrame, MeFunctions, MeHead } from "./me_frame";

export const title = "我的";

const say = (text: string) => () => VelmoraToast.show(text);
const refresh = async () => {};
const score = (
  <button type="button" className="relative" onClick={say("简历评分")}>
    简历评分 80 分，建议优化 2 项
  </button>
);

export default () => (
  <div className="-mx-16 h-440">
    <MeFrame
      head={
        <MeHead avatar="/storage/drawn/avatar/f12.svg" name="谢安琪" onTap={say("个人信息")}>
          {score}
        </MeHead>
      }
      counters={["沟通过", "已投简历", "收藏", "待面试"].map((label, count) => ({ label, count, onTap: say(label) }))}
      onRefresh={refresh}
    >
      <MeFunctions
        title="常用功能"
        iconSize={44}
        functions={[
          { title: "道具商城", note: "道具使用", icon: "assets/images/propMall.png", onTap: say("道具商城") },
        ]}
      />
    </MeFrame>
  </div>
);

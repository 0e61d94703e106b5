/*
 * Lays out the widgets for switching and choosing on one page, all of them live. Three of the four
 * states are shared, so a tap on one widget shows in others: the switch and the agreement turn the
 * same flag, and the buttons, chips, rows and removable choice follow one index.
 */
import { useState } from "react";
import { Agreement } from "./agreement";
import { Badge } from "./badge";
import { Chip } from "./chip";
import { ChoiceRows } from "./choice_rows";
import { ChosenChips } from "./chosen_chips";
import { CustomPopupMenu } from "./custom_pop_up_menu";
import { Quantity } from "./quantity";
import { CheckRadioWidget, ChoiceMark, SwitchButton, VelmoraStateButton } from "./velmora_choice";
import { VelmoraExpansionTile } from "./velmora_expansion_tile";
import { VelmoraSwitch } from "./velmora_switch";
import { VelmoraToast } from "./velmora_toast";

export const title = "开关与选择";

/**
 * The position in this list is the value of a choice. `VelmoraStateButton` hands it back, `Chip`
 * closes over it, and `ChoiceRows`, which deals in the rows themselves, gets it from `indexOf`.
 * The names must stay distinct, for that and because they serve as keys.
 */
const CHIPS = ["不限", "本科", "硕士", "博士"];

export default () => {
  // The two radio marks take this flag and its opposite, so both looks are in sight at once. The
  // second switch ignores it: its value is fixed and its change is dropped.
  const [isOn, setOn] = useState(true);
  const [index, setIndex] = useState(0);
  // Starts at 本科. Removing the second chosen chip sets this back to 0 and does not shorten that
  // list: its name becomes 不限. 廊坊市 has no `onRemove` and cannot be taken back.
  const [chip, setChip] = useState(1);
  // Both counters write here, but the second shows 5 at most: at a count of 7 it reads 5, and a
  // change made there replaces the 7.
  const [count, setCount] = useState(1);
  // The chips repeat their text by position, 不限 once and 博士 four times, to show different widths
  // in a row that wraps.
  return (
    <div className="flex flex-col gap-12">
      <div className="flex items-center justify-between">
        <VelmoraSwitch aria-label="消息提醒" value={isOn} onChanged={setOn} />
        <VelmoraSwitch aria-label="不动的开关" value={false} onChanged={() => {}} />
        <SwitchButton selectedIndex={index} leftTitle="全职" rightTitle="兼职" onChanged={setIndex} />
        <CheckRadioWidget selected={isOn} />
        <CheckRadioWidget selected={!isOn} />
        <ChoiceMark isChosen={isOn} size={16} />
        <CustomPopupMenu
          items={[
            {
              icon: "assets/images/out_boarder_cancel.svg",
              title: "不合适",
              onTap: () => VelmoraToast.show("不合适"),
            },
            { icon: "assets/images/report.svg", title: "举报", onTap: () => VelmoraToast.show("举报") },
          ]}
        />
      </div>
      <div className="flex gap-10">
        {CHIPS.map((title, value) => (
          <VelmoraStateButton key={title} title={title} value={value} selected={value === chip} onTap={setChip} />
        ))}
      </div>
      <div className="flex flex-wrap gap-10">
        {CHIPS.map((title, value) => (
          <Chip key={title} text={title.repeat(value + 1)} isChosen={value === chip} onTap={() => setChip(value)} />
        ))}
      </div>
      <ChoiceRows
        label="学历"
        rows={CHIPS}
        chosen={CHIPS[chip] ?? null}
        onChoose={(row) => setChip(CHIPS.indexOf(row))}
      >
        {(row) => row}
      </ChoiceRows>
      <ChosenChips choices={[{ name: "廊坊市" }, { name: CHIPS[chip] ?? null, onRemove: () => setChip(0) }]} />
      <div className="flex items-center justify-between">
        <Quantity label="购买数量" value={count} onChanged={setCount} />
        <Quantity label="最多5个" value={Math.min(5, count)} most={5} onChanged={setCount} />
        <span>共{count}个</span>
      </div>
      <Agreement isGiven={isOn} onTap={() => setOn(!isOn)}>
        已阅读并同意《用户服务协议》
      </Agreement>
      <div>
        <VelmoraExpansionTile
          title="技术"
          initiallyExpanded
          iconColor="var(--color-brand)"
          trailing={<Badge count={2} />}
        >
          <p className="pb-12 text-ink-soft">前端、后端、测试、运维</p>
        </VelmoraExpansionTile>
        <VelmoraExpansionTile title="设计">
          <p className="pb-12 text-ink-soft">视觉、交互、插画</p>
        </VelmoraExpansionTile>
      </div>
    </div>
  );
};

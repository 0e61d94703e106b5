/*
 * Runs a dialogue of up to two sheets and hands its caller one string or null. The first sheet
 * offers reasons from the dictionary; one of them leads to a second sheet with a text box. Each
 * sheet closes its own layer with a result, and the loop in the exported function decides from it
 * whether to return or to ask again.
 */
import { useState } from "react";
import { S } from "@/common/l10n";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { Category } from "@/shared/codes";
import { ChoiceRows } from "../choice_rows";
import { LoadedView } from "../loaded_view";
import { TitledSheet } from "../sheets/titled_sheet";
import { TextBox } from "../text_box";
import { percentSeen } from "../unit";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";

/** Of the reason that is told in the recruiter's own words. */
const OTHER = 4;
const LONGEST = 1000;

/** Asks why a talent does not suit; null when the recruiter leaves without a reason. */
export async function showImproperReason(): Promise<string | null> {
  // Each round opens a new list sheet, so after a return from the text the earlier choice is gone.
  // For example, code 4, then "", then code 2 returns the name of the reason with code 2.
  for (;;) {
    const reason = await navigator.openSheet<DefaultModel>(<ImproperFilterWidget />);
    // Leaving the list gives null, which passes straight through. A chosen reason without a name
    // becomes "", so the caller can still tell it from leaving.
    if (reason?.code !== OTHER) return reason && (reason.name ?? "");
    const text = await navigator.openSheet<string>(<ImproperReasonFilterWidget />);
    if (text !== "") return text; // empty: back to the list
  }
}

function ImproperFilterWidget() {
  const layer = useLayer();
  // The initialiser runs once per opened sheet. Built directly in the body, a new `Loaded` would
  // come with each choice, as choosing draws the sheet again.
  const [reasons] = useState(() => new Loaded(() => granted(DictionaryApi.getDictList(Category.unsuitable))));
  const [chosen, setChosen] = useState<DefaultModel | null>(null);
  const confirm = () => (chosen ? layer.close(chosen) : VelmoraToast.show("请选择不合适原因"));
  return (
    <TitledSheet
      title="哪方面觉着不合适，为您优化推荐"
      isLeft
      height={percentSeen(60)}
      footer={<VelmoraLongButton title={S.current.confirm} onPressed={confirm} />}
    >
      <LoadedView of={reasons}>
        {(reasons) => (
          <ChoiceRows label="不合适原因" rows={reasons} chosen={chosen} onChoose={setChosen}>
            {({ name }) => <span className="truncate">{name}</span>}
          </ChoiceRows>
        )}
      </LoadedView>
    </TitledSheet>
  );
}

function ImproperReasonFilterWidget() {
  const layer = useLayer();
  const [text, setText] = useState("");
  // An empty text must not close the sheet from here, since "" is the result that stands for going
  // back.
  const confirm = () => (text === "" ? VelmoraToast.show("请输入不合适原因") : layer.close(text));
  return (
    <TitledSheet
      title="哪方面觉着不合适"
      footer={
        <>
          <VelmoraLongButton title="返回" {...quietLook} onPressed={() => layer.close("")} />
          <VelmoraLongButton title={S.current.confirm} className="flex-2" onPressed={confirm} />
        </>
      }
    >
      <TextBox
        className="h-200"
        placeholder="请简单描述您觉得不合适的点..."
        aria-label="不合适原因"
        maxLength={LONGEST}
        isQuiet
        value={text}
        onChange={setText}
      />
    </TitledSheet>
  );
}

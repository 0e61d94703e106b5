import type { ReactNode } from "react";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { binding, useLayer } from "@/core/navigator_hooks";
import { pause } from "@/core/pause";
import type { Transfer } from "@/platform/media/transfer";
import { connectionLost } from "@/platform/network/transport";
import { BrokenLayer } from "./broken_layer";
import { LoadedView } from "./loaded_view";
import { Page } from "./page";
import { SampleButtons } from "./sample_buttons";
import { VelmoraLoading } from "./velmora_loading";
import { WebView } from "./web_view";

export const title = "加载、上传与网页";

/** Fails at first, and comes with another try. */
function record() {
  let tries = 0;
  return new Loaded(async () => {
    await pause(1000);
    if (tries++ === 0) throw connectionLost();
    return "星河科技有限公司";
  });
}

async function send(transfer: Transfer) {
  for (let part = 0; part < 1 && !transfer.isCancelled; part += 0.02) {
    transfer.sent(part);
    await pause(80);
  }
  transfer.ended();
}

const part = record();

const show = (title: string, content: ReactNode) => {
  const View = () => (
    <Page title={title} scrolls={false} className="px-24">
      {content}
    </Page>
  );
  void navigator.openPage(binding(View));
};

const Broken = () => <BrokenLayer layer={useLayer()} />;

const samples: Record<string, () => unknown> = {
  整页记录: () => show("记录", <LoadedView of={record()}>{(name) => <p className="py-16">{name}</p>}</LoadedView>),
  出错的弹层: () => navigator.openDialog(<Broken />),
  上传进度: () => VelmoraLoading.sending(send),
  网页: () => show("网页", <WebView url={`${location.origin}/static/fwxy.html`} title="服务协议" />),
};

export default () => (
  <>
    <div className="mb-12 flex h-44 items-center">
      <LoadedView of={part} isPart>
        {(name) => <p>{name}</p>}
      </LoadedView>
    </div>
    <SampleButtons of={samples} />
  </>
);

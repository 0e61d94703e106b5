/*
 * Draws the card's picture, gets the WeChat interface and hands both to the share call, one after
 * the other.
 */
import { AppController } from "@/controller/app_controller";
import type { Ask } from "@/core/task";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { tellSaved } from "@/widgets/in_browser";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { drawSharePicture, type SharedCard } from "./share_picture";

/** Sends others a card that opens a page of the mini-program. */
export async function shareCard(ask: Ask, path: string, card: SharedCard, title = "") {
  const { wechatMiniName: userName, webHost: webpageUrl } = EnvConfig.current;
  // The same web address goes into the picture's code and into the share call. A slow logo can't
  // hold this up for long, as the drawing goes on without it after 2000 ms.
  const picture = await ask(VelmoraLoading.during(drawSharePicture(card, webpageUrl)));
  const wechat = await ask(AppController.wechatApi);
  const result = await ask(wechat.shareMiniProgram({ userName, path, title, webpageUrl, picture }));
  tellSaved(result, "图片已保存");
}

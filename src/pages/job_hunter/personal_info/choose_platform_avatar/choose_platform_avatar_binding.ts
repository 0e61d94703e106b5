/*
 * Joins the page of platform pictures to the logic that saves the choice.
 */
import { binding } from "@/core/layer";
import { ChoosePlatformAvatarLogic } from "./choose_platform_avatar_logic";
import { ChoosePlatformAvatarPage } from "./choose_platform_avatar_view";

export const ChoosePlatformAvatarBinding = binding(ChoosePlatformAvatarPage, ChoosePlatformAvatarLogic);

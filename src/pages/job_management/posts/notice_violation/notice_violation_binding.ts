/*
 * Pairs the notice page with the logic that loads its list.
 */
import { binding } from "@/core/layer";
import { NoticeViolationLogic } from "./notice_violation_logic";
import { NoticeViolationPage } from "./notice_violation_view";

export const NoticeViolationBinding = binding(NoticeViolationPage, NoticeViolationLogic);

/*
 * Posts a user's opinion in its JSON form, and lists opinions as `OpinionResult` rows.
 */
import { type OpinionModel, OpinionResult } from "@/model/opinion_model";
import { get, post, readList } from "../operation";

export const FeedbackApi = {
  submit: (opinion: OpinionModel) => post("/opinion/add", opinion.toJson()),
  my: () => get("/opinion/get", undefined, readList(OpinionResult, { guard: "if present" })),
};

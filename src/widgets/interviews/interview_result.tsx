import { Frown, type LucideIcon, Meh, Smile } from "lucide-react";
import { ChatInterviewResultType as Result } from "@/shared/codes";

/** What can come of an interview, in the order in which it is offered. */
export const interviewResults = [Result.unpass, Result.passing, Result.passed];

export const resultLooks: Record<Result, { text: string; short: string; Icon: LucideIcon; color: string }> = {
  [Result.unpass]: { text: "面试未通过", short: "未通过", Icon: Frown, color: "#7D8CA3" },
  [Result.passing]: { text: "还在考虑中", short: "考虑中", Icon: Meh, color: "#F5A623" },
  [Result.passed]: { text: "面试通过", short: "已通过", Icon: Smile, color: "#3DB97A" },
};

interface PictureProps {
  result: Result;
  /** False for one that is offered beside the chosen one. */
  isChosen?: boolean;
  className?: string;
}

export const ResultPicture = ({ result, isChosen = true, className = "size-50" }: PictureProps) => {
  const { Icon, color } = resultLooks[result];
  return <Icon className={className} strokeWidth={1.2} color={isChosen ? color : "#CCCCCC"} />;
};

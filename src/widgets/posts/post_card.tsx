export { RecruitmentItem as PostCard } from "./recruitment_item";

/** All other pages, with what each of them takes for granted: the styles and the addresses of the pictures. */
import "@/assets/addresses";
import "@/assets/digits/digits.css";
import "@/index.css";
import { AppPages } from "./app_pages";
import { coinPages } from "./coin_pages";
import { companyPages } from "./company_pages";
import { directPages } from "./direct_pages";
import { onboardingPages } from "./onboarding_pages";
import { RecruiterPages } from "./recruiter_pages";
import { statisticPages } from "./statistic_pages";
import { teamPages } from "./team_pages";

export const laterPages = {
  ...AppPages.routes,
  ...RecruiterPages.routes,
  ...directPages,
  ...onboardingPages,
  ...companyPages,
  ...teamPages,
  ...statisticPages,
  ...coinPages,
};

/** All routes but the first ones, with what every page needs: the styles and the addresses of the pictures. Loaded after the start. */
import "@/assets/addresses";
import "@/assets/digits/digits.css";
import "@/index.css";
import { AppPages } from "./app_pages";
import { CoinPages } from "./coin_pages";
import { CompanyPages } from "./company_pages";
import { DirectPages } from "./direct_pages";
import { OnboardingPages } from "./onboarding_pages";
import { RecruiterPages } from "./recruiter_pages";
import { StatisticPages } from "./statistic_pages";
import { TeamPages } from "./team_pages";

export const laterPages = {
  ...AppPages.routes,
  ...RecruiterPages.routes,
  ...new DirectPages(),
  ...new OnboardingPages(),
  ...new CompanyPages(),
  ...new TeamPages(),
  ...new StatisticPages(),
  ...new CoinPages(),
};

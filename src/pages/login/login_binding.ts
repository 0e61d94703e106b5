/*
 * Ties the login page to its logic and exports the pair.
 */
import { binding } from "@/core/layer";
import { LoginLogic } from "./login_logic";
import { LoginPage } from "./login_view";

export const LoginBinding = binding(LoginPage, LoginLogic);

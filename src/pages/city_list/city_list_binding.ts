import { binding } from "@/core/layer";
import { CityListLogic } from "./city_list_logic";
import { CityListPage } from "./city_list_view";

export const CityListBinding = binding(CityListPage, CityListLogic);

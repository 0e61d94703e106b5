import { useEffect } from "react";
import { CommonDataService } from "@/controller/common_data_service";
import { find } from "@/core/navigator";

/** For a picker of dictionary items: asks for the dictionaries again while they are missing. */
export const useDictionaries = () =>
  useEffect(() => {
    void find(CommonDataService).dictionaryData();
  }, []);

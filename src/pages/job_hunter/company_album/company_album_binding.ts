/*
 * Pairs the company album page with the logic behind its tabs.
 */
import { binding } from "@/core/layer";
import { CompanyAlbumLogic } from "./company_album_logic";
import { CompanyAlbumPage } from "./company_album_view";

export const CompanyAlbumBinding = binding(CompanyAlbumPage, CompanyAlbumLogic);

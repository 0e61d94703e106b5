/** How it stands with what others have to agree to: a company, who joins it, or what it shows. By the numbers on the wire. */
export enum ReviewStatus {
  waits,
  passed,
  refused,
}

/** What a company asks the reviewers to change, by the numbers on the wire. */
export enum CompanyChange {
  logo = 1,
  industry,
  shortName,
}

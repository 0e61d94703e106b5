/** What a company shows only once reviewers agree: how their review of it stands, by the numbers on the wire. */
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

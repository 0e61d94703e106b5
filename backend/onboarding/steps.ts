/** Where a recruiter stands on the road into a company; the app has a page for each. */
export const Step = {
  home: 0,
  begin: 1,
  /** Who founds, joins or was invited proves who they are; once proved, these steps are passed over. */
  proveToFound: 2,
  found: 3,
  pay: 4,
  licence: 5,
  underReview: 6,
  passed: 7,
  refused: 8,
  proveToJoin: 9,
  join: 10,
  asked: 11,
  joined: 12,
  rejected: 13,
  proveAsInvited: 14,
  firstPost: 15,
  invited: 17,
} as const;

/** What the road leads to, as the app knows it. */
export const Mode = { found: 1, join: 2, invited: 3 } as const;

/** Where a recruiter's road into the app goes on, as the server numbers it; 16 is none. */
export const RecruiterStep = {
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

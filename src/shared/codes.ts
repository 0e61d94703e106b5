/** What records say by a number, on the phone as in the back end. */
export const AlbumType = { picture: 1, video: 2 } as const;
export const MoneyType = { range: 0, negotiable: 1 } as const;
export const PostType = { fullTime: 0, partTime: 1 } as const;
export const Sex = { male: 0, female: 1 } as const;
/** When a part-time post is worked on. */
export const WorkTimeMode = { periods: 1, anyTime: 2 } as const;

/** Where the sign-in to an interview stands; the red envelope goes with it. */
export const SignIn = { open: 0, done: 1, confirmed: 2, late: 3, void: 4 } as const;
/** The same where only who has come matters. */
export const SignInType = { open: 0, done: 1, late: 2 } as const;
/** What has come of the recruiter's complaint that nobody came. */
export const NoShow = { looksInto: 0, true: 1, untrue: 2 } as const;

/** Pages on phones can't be reloaded. */
export const leaveReloadedPage = (_onceThere?: () => void) => false;

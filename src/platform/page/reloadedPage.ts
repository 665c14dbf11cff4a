/** Nobody loads a page of a phone anew. */
export const leaveReloadedPage = (_onceThere?: () => void) => false;

/** Pages on phones can't be reloaded. */
export const goBackAfterReload = (_onceThere?: () => void) => false;

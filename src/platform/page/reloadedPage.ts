/**
 * In browsers, returns to the page that was open before a reload, calls `onceThere` there, and returns whether there was one.
 * Always false on phones, where pages can't be reloaded: the caller then goes back itself.
 */
export const goBackAfterReload = (_onceThere?: () => void) => false;

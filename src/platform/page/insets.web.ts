/** Browser bars don't cover the page. */
export const insets = { top: 0, bottom: 0 };

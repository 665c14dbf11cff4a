/** A browser keeps its bars to itself. */
export const insets = { top: 0, bottom: 0 };

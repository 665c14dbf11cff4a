/** A long name, cut so short that a button has room for it. */
export const truncateString = (text: string, max = 6): string =>
  text.length > max ? `${text.slice(0, max)}...` : text;

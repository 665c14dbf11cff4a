/** A name with how many there are behind it. None and not known yet look the same. */
export const counted = (text: string, count = 0) =>
  count ? `${text} (${count > 99 ? '99+' : count})` : text;

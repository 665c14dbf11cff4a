/** Adds a count to a label. The label stays unchanged if the count is 0 or not loaded yet. */
export const labelWithCount = (text: string, count = 0) =>
  count ? `${text} (${count > 99 ? '99+' : count})` : text;

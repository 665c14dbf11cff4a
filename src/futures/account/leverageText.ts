/** Formats a leverage, such as "10x". Returns "--" if it is unknown. */
export const leverageText = (leverage?: string | number): string =>
  Number(leverage) > 0 ? `${Number(leverage)}x` : '--';

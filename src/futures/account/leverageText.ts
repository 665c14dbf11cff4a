/** "10x" */
export const leverageText = (leverage?: string | number): string =>
  Number(leverage) > 0 ? `${Number(leverage)}x` : '--';

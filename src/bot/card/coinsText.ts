const maxNamed = 3;

/** Shortens a list of coins: "BTC, ETH, SOL +2". */
export const coinsText = (names: readonly string[]): string => {
  const hiddenCount = names.length - maxNamed;
  return names.slice(0, maxNamed).join(', ') + (hiddenCount > 0 ? ` +${hiddenCount}` : '');
};

const maxDisplayedCoins = 3;

/** Shortens a list of coins: "BTC, ETH, SOL +2". */
export const coinsText = (names: readonly string[]): string => {
  const hiddenCount = names.length - maxDisplayedCoins;
  return names.slice(0, maxDisplayedCoins).join(', ') + (hiddenCount > 0 ? ` +${hiddenCount}` : '');
};

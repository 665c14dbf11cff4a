const mostNamed = 3;

/** Several coins in the room of a name: "BTC, ETH, SOL +2". */
export const coinsText = (names: readonly string[]): string => {
  const more = names.length - mostNamed;
  return names.slice(0, mostNamed).join(', ') + (more > 0 ? ` +${more}` : '');
};

/** Where a card stands: for those who come from the pages on which it was ordered. */
export const cardPlace = (card_id?: string) =>
  ({ screen: 'ARBITRAGE', params: { screen: 'CARD', card_id } }) as const;

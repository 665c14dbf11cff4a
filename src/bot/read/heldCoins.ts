interface Coin {
  isDeleted?: boolean;
}

/** Current coins of a bot. Its record also contains removed ones. */
export const heldCoins = <Held extends Coin>(record?: { coins: readonly Held[] }): Held[] =>
  record?.coins.filter(({ isDeleted }) => !isDeleted) ?? [];

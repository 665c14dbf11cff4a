interface Coin {
  isDeleted?: boolean;
}

/** The coins of a bot that holds several: its record also keeps those that it has given up. */
export const heldCoins = <Held extends Coin>(record?: { coins: readonly Held[] }): Held[] =>
  record?.coins.filter(({ isDeleted }) => !isDeleted) ?? [];

/**
 * By what the next press after a lost answer knows an amount again: by the share, where its user chose one. Once half has gone, half
 * of the rest is another amount, but no new wish.
 */
export const amountDedupeKey = (amount: string | undefined, share: string | number | undefined): unknown =>
  share === undefined ? amount : { share };

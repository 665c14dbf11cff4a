/**
 * Identifies an amount when a change is repeated after a lost response. If the user chose a share, the share counts: the balance
 * may be lower by now, so that the same share is another amount.
 */
export const amountDedupeKey = (amount: string | undefined, share: string | number | undefined): unknown =>
  share === undefined ? amount : { share };

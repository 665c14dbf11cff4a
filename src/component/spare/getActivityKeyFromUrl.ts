// Spare: no link carries an activity today.

/** The key of the activity that an address of the exchange's web site shows, or nothing. */
export const getActivityKeyFromUrl = (address: string): string | undefined =>
  /\/activities\/config\/([^?]+)/.exec(address)?.[1];

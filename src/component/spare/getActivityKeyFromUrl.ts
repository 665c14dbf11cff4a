// Spare: no link contains an activity at present.

/** The activity key in a URL of the exchange's website, or undefined. */
export const getActivityKeyFromUrl = (address: string): string | undefined =>
  /\/activities\/config\/([^?]+)/.exec(address)?.[1];

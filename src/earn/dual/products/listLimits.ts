// Limits for the list of products that a form offers for a target price. A strike price is good if it isn't worse than the target
// price: not higher for buying, not lower for selling.

/** Maximum number of products in total. */
export const ESLISTCOUNT = 5;
/** Maximum number of products with a good strike price. If there are no worse ones, the good ones can fill the list. */
export const ESGOODCOUNT = 4;
/** Maximum number of products with the nearest good strike price. They have different terms. */
export const LEVEL1COUNT = 3;

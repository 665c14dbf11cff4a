/**
 * Sample texts and a picture without dependencies. The picture is an SVG in a data URI, so showing
 * it takes no request; `encodeURIComponent` escapes characters such as `#`, which would otherwise
 * start a fragment.
 */
export const shortText = 'The price may change before the order is filled.';

/** Ends with an empty line, so that repetitions become paragraphs. */
export const longText =
  'When the bot stops, its open orders are cancelled. What it holds can stay as it is, or be sold at the market price. Selling a large amount at once can move the price against you, and the result may differ from the estimate that you see here.\n\n';

/** Sample image. */
export const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 80"><rect width="120" height="80" rx="8" fill="#ff7028"/><circle cx="60" cy="40" r="20" fill="#fff"/></svg>',
)}`;

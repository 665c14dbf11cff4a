/**
 * The app has stopped a change before its next request. The message says so in a full sentence.
 * Show it alone: a prefix such as "The order failed" would be false if another tab has just sent the same order.
 */
export class NothingSentError extends Error {}

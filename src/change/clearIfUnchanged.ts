/**
 * Clears a field after its amount was sent, unless the user has typed a new one meanwhile.
 *
 *     setAmount(clearIfUnchanged(amount));
 */
export const clearIfUnchanged =
  (sent: string) =>
  (now: string): string =>
    now === sent ? '' : now;

/**
 * What a field holds once its amount has gone out: nothing. Whoever has typed the next one meanwhile keeps it: emptied between
 * two digits, 15 would become 5.
 *
 *     setAmount(clearIfUnchanged(amount));
 */
export const clearIfUnchanged =
  (sent: string) =>
  (now: string): string =>
    now === sent ? '' : now;

/**
 * Says whose a short button is to those who can't see what it stands beside: "Cancel, BTC/USDT, buy 0.1 at 60,000". What it
 * shows comes first: whoever speaks to the phone says that.
 */
export const whose = (action: string, ...owner: readonly (string | undefined)[]) =>
  [action, ...owner].filter(Boolean).join(', ');

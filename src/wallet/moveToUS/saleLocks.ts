/** Locked while several coins are being sold one after another. Each coin has its own lock, too: `coinLockKey`. */
export const saleLockKey = 'move';
export const coinLockKey = (coin: string) => `${saleLockKey}/${coin}`;

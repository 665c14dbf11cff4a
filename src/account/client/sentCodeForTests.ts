import { vi } from 'vitest';

const taken = new Set<string>();

/** For tests: the next code that reaches an address. One that was taken before may still be the latest for a moment. */
export const sentCode = (origin: string, account: string): Promise<string> =>
  vi.waitFor(async () => {
    const mails = await fetch(`${origin}/sandbox/mails?to=${encodeURIComponent(account)}`);
    const [latest]: { time: number; code: string }[] = await mails.json();
    if (!latest || taken.has(`${latest.time} ${latest.code}`))
      throw new Error(`No new code has reached ${account}`);
    taken.add(`${latest.time} ${latest.code}`);
    return latest.code;
  });

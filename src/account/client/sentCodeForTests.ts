import { vi } from 'vitest';

const returnedCodes = new Set<string>();

/** For tests: waits for the next code sent to an e-mail address or phone number. Skips codes returned before. */
export const waitForSentCode = (origin: string, account: string): Promise<string> =>
  vi.waitFor(async () => {
    const mails = await fetch(`${origin}/sandbox/mails?to=${encodeURIComponent(account)}`);
    const [latest]: { time: number; code: string }[] = await mails.json();
    if (!latest || returnedCodes.has(`${latest.time} ${latest.code}`))
      throw new Error(`No new code has reached ${account}`);
    returnedCodes.add(`${latest.time} ${latest.code}`);
    return latest.code;
  });

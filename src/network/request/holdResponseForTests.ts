import { firstValueFrom, ReplaySubject } from 'rxjs';
import { vi } from 'vitest';
import { httpClient } from '@/platform/connection/httpClient';

/** Delays the next response of a path until the returned function is called. `held` resolves when the response has arrived. */
export const holdResponse = (path: string): (() => void) & { held: Promise<void> } => {
  const { request } = httpClient;
  const released = new ReplaySubject<void>(1);
  const arrived = new ReplaySubject<void>(1);
  const sent = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    if (!options.url.includes(path)) return request(options);
    sent.mockRestore();
    const answer = await request(options);
    arrived.next();
    await firstValueFrom(released);
    return answer;
  });
  return Object.assign(() => released.next(), { held: firstValueFrom(arrived) });
};

import { expect, test, vi } from 'vitest';
import type { IdentityService } from './IdentityResult';
import { launchSNSMobileSDK } from './launchSNSMobileSDK';
import { sandboxIdentityService } from './sandboxIdentityService';

vi.mock('./sandboxIdentityService', () => ({ sandboxIdentityService: { init: vi.fn() } }));

test.each<[string, () => Promise<unknown>, 'success' | 'failed' | 'canceled']>([
  ['a green answer', async () => ({ status: 'Pending', actionResult: { answer: 'GREEN' } }), 'success'],
  ['an approved user', async () => ({ status: 'Approved', actionResult: { answer: 'RED' } }), 'success'],
  ['neither', async () => ({ status: 'Initial' }), 'canceled'],
  ['no result at all', async () => null, 'failed'],
  ['a launch that fails', () => Promise.reject(new Error('no camera')), 'failed'],
])('%s ends the check once', async (_what, launch, expected) => {
  const configuration: ReturnType<IdentityService['init']> = {
    withDebug: () => configuration,
    withLocale: (locale) => {
      expect(locale).toBe('ja');
      return configuration;
    },
    build: () => ({ launch }),
  };
  vi.mocked(sandboxIdentityService.init).mockReturnValue(configuration);
  const ended = vi.fn<(how: string) => void>();
  launchSNSMobileSDK({
    accessToken: 'token',
    refreshAccessToken: async () => 'token',
    localeStr: 'ja',
    onSuccess: () => ended('success'),
    onFailed: () => ended('failed'),
    onCanceled: () => ended('canceled'),
  });
  await vi.waitFor(() => expect(ended.mock.calls).toEqual([[expected]]));
});

import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { State } from '@/network/store/RuntimeStateManager';
import { sendCode } from './sendCode';
import { createSendings } from './sendings';

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000, toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const listen = () => ({
  sendings: createSendings(),
  request: vi.fn(),
  textOf: () => 'own text',
  changeCodeId: vi.fn(),
  changeType: vi.fn(),
});

test('a failed code is no first one any more, and leaves the earlier id', () => {
  const sending = listen();
  sending.request.mockReturnValueOnce(throwError(() => ({ code: 7 })));
  sendCode(sending, ['sms']);
  expect(sending.sendings.value).toMatchObject({ state: State.FAILED, failure: 'own text', nextAt: 0 });

  sending.request.mockReturnValueOnce(of({ voice_code_id: 'v' }));
  sendCode(sending, ['voice']);
  expect(sending.request.mock.calls).toEqual([
    [['sms'], false],
    [['voice'], true],
  ]);
  expect(sending.changeCodeId.mock.calls).toEqual([['v', 'voice_code']]);
  expect(sending.changeType).toHaveBeenCalledWith('voice_code');
  expect(sending.sendings.value).toEqual({
    state: State.DONE,
    counts: { sms: 0, voice: 1, email: 0 },
    nextAt: 1_060_000,
  });
});

test.each([
  [-4, 1_060_000],
  [-109925, 0],
])('after the refusal %s the next code waits until %s', (code, nextAt) => {
  const sending = listen();
  sending.request.mockReturnValue(throwError(() => ({ code })));
  sendCode(sending, ['email']);
  expect(sending.sendings.value).toMatchObject({ state: State.FAILED, nextAt });
  expect(sending.sendings.value.failure).not.toBe('own text');
});

test('whoever comes back within a minute can use the code that was sent before', () => {
  const open = () => ({ ...listen(), purpose: 'login ann@example.com' });
  const first = open();
  first.request.mockReturnValue(of({ email_code_id: 'e' }));
  sendCode(first, ['email']);

  const second = open();
  second.request.mockReturnValue(throwError(() => ({ code: -4 })));
  sendCode(second, ['email']);
  expect(second.changeCodeId.mock.calls).toEqual([['e', 'email_code']]);
  expect(second.sendings.value).toMatchObject({ state: State.DONE, nextAt: 1_060_000 });
  expect(second.sendings.value.failure).toBeUndefined();
});

import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { AccountService } from './AccountService';

accountServersForTests();

test('codes of several kinds are sent at once, and one failure fails them all', async () => {
  const send = (types: string[], usage: string) =>
    firstValueFrom(AccountService.sendVerifyCode({ types, usage, lang: 'en', is_resend: false }));
  expect(await send(['email'], 'withdraw')).toEqual({ email_code_id: expect.any(String) });
  await expect(send(['email'], 'withdraw')).rejects.toMatchObject({ code: -4 });
  await expect(send(['email', 'sms'], 'kyc')).rejects.toMatchObject({ code: -1 });
});

test('the state of the authenticator and the word against forged mail are read out of their envelopes', async () => {
  expect(await firstValueFrom(AccountService.getOtpState())).toBe('UNBOUND');
  expect(await firstValueFrom(AccountService.getAntiPhishing())).toEqual({ data: '' });
});

import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { AccountService } from './AccountService';

accountServersForTests();

test('requests codes of several kinds at once, and fails if one of them fails', async () => {
  const send = (types: string[], usage: string) =>
    firstValueFrom(AccountService.sendVerifyCode({ types, usage, lang: 'en', is_resend: false }));
  expect(await send(['email'], 'withdraw')).toEqual({ email_code_id: expect.any(String) });
  // A second code for the same action within a minute.
  await expect(send(['email'], 'withdraw')).rejects.toMatchObject({ code: -4 });
  // The demo account has no phone number.
  await expect(send(['email', 'sms'], 'kyc')).rejects.toMatchObject({ code: -1 });
});

test('reads the authenticator state and the anti-phishing code from nested envelopes', async () => {
  // The demo account has neither.
  expect(await firstValueFrom(AccountService.getOtpState())).toBe('UNBOUND');
  expect(await firstValueFrom(AccountService.getAntiPhishing())).toEqual({ data: '' });
});

import { firstValueFrom, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { reportReCaptchaAssessment, useRiskControlData } from './riskData';

test('the placeholders for a session without risk data are empty', async () => {
  // Despite its name, it uses no React hooks.
  const { calcEnvSign, calcEnvData } = useRiskControlData();
  expect(await firstValueFrom(calcEnvSign())).toBe(0);
  expect(await firstValueFrom(calcEnvData())).toBe('');
});

test('ignores a failed bot check', async () => {
  const assess = vi.spyOn(AccountService, 'recaptchaAssessment');
  assess.mockReturnValue(throwError(() => new Error('rejected')));
  // If the error weren't caught, the test run would fail.
  reportReCaptchaAssessment('login', 'sign_in');
  const request = { captcha_token: expect.any(String), ex_action: 'sign_in' };
  await vi.waitFor(() => expect(assess).toHaveBeenCalledWith(request));
});

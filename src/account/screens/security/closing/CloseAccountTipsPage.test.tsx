import { act, screen, waitFor } from '@testing-library/react';
import { of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { displayedStepOf, markAnswered } from '@/account/screens/verify/step/displayedStep';
import { useCancelOnLeave } from '@/account/screens/verify/step/useCancelOnLeave';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction } from '@/account/state/accountInfo';
import type { StepRequest } from '@/account/verification/StepRequest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import CloseAccountTipsPage from './CloseAccountTipsPage';
import { type OpenBalance, queryOpenBalances } from './queryOpenBalances';

vi.mock('./queryOpenBalances', () => ({ queryOpenBalances: vi.fn() }));

const deposit: OpenBalance = { kind: 'deposit', id: '1', value: '500', coin: 'USDT' };
const unpriced: OpenBalance = { kind: 'spot', id: 'NEW', value: '5', coin: 'NEW', isUnpriced: true };

const CodePage = ({ request }: { request: StepRequest }) => {
  const step = displayedStepOf(request);
  useCancelOnLeave(step, request.cancel);
  const submit = () => {
    markAnswered(step);
    request.verify({ email_code: '123456' });
  };
  return <button onClick={submit}>Send codes</button>;
};
/** Replaces the page for verification codes. */
const TwoStepVerify = () => {
  const request = useParams('TwoStepVerify')?.requestParams;
  return request && <CodePage request={request} />;
};

test('checks that the account is empty before asking for codes, and again before sending them', async () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9', { calcEnvData: () => of('device data') });
  const sendCodes = vi.fn();
  const closeAccount = vi
    .spyOn(AccountManager.shared.hmAccount, 'safeCloseAccount')
    .mockImplementation(
      (_request, handler) =>
        new Promise((_resolve, reject) => handler({ require: ['email_code'] }, sendCodes, reject)),
    );
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  const balances = vi.mocked(queryOpenBalances).mockReturnValue(of([]));
  const pages = { main: () => 'Home', CloseAccountTipsPage, TwoStepVerify };
  const user = await openPageForTests(pages, 'CloseAccountTipsPage');
  const press = async (name: string) => user.click((await screen.findAllByRole('button', { name })).at(-1)!);
  await screen.findByRole('button', { name: 'Close account' });

  // Money has arrived since the page loaded the balances.
  balances.mockReturnValue(of([deposit]));
  await press('Close account');
  expect(await screen.findByText(/500/)).toBeTruthy();
  expect(closeAccount).not.toHaveBeenCalled();
  await press('Got it');
  await waitFor(() => expect(screen.queryByText(/500/)).toBeNull());

  // The user can give up coins without a price.
  balances.mockReturnValue(of([unpriced]));
  await act(() => queries.refresh(['heldBalances']));
  const giveUp = async () => {
    await press('Close account');
    await screen.findByText(/These coins have no price/);
    await press('Close account');
  };
  await giveUp();
  await screen.findByRole('button', { name: 'Send codes' });

  // Money arrives while the user enters the codes.
  balances.mockReturnValue(of([unpriced, deposit]));
  await press('Send codes');
  expect(await screen.findByText(/500/)).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Send codes' })).toBeNull();
  expect(sendCodes).not.toHaveBeenCalled();
  await press('Got it');
  await waitFor(() => expect(screen.queryByText(/500/)).toBeNull());

  balances.mockReturnValue(of([unpriced]));
  await act(() => queries.refresh(['heldBalances']));
  await giveUp();
  await screen.findByRole('button', { name: 'Send codes' });
  // The user goes back during the last check.
  const lastCheck = new Subject<OpenBalance[]>();
  balances.mockReturnValue(lastCheck);
  await press('Send codes');
  act(goBack);
  balances.mockReturnValue(of([unpriced]));
  await act(async () => {
    lastCheck.next([unpriced]);
    lastCheck.complete();
  });
  expect(sendCodes).not.toHaveBeenCalled();

  await giveUp();
  await press('Send codes');
  await waitFor(() => expect(sendCodes).toHaveBeenCalledOnce());
});

/*
 * Makes a sandbox server refuse changes and checks that the user reads the app's own German text
 * for each error. The server, the sign-in and the texts are set up once and shared by all tests.
 * Before each test, spies are installed that confirm questions and verification steps, and that
 * gather the words of toasts and dialogs in `shownTexts`. A typical test orders one fault for a
 * path, sends the change, and compares the gathered words with the text that `rejections` assigns
 * to the code.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { isValidElement } from 'react';
import { firstValueFrom, of, Subscription } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { signInForTests } from '@/account/state/signInForTests';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import * as pages from '@/account/verification/pages/stepPages';
import { ErrorManager } from '@/base/error/ErrorManager';
import { loadRejectionTexts, registerRejections } from '@/base/error/rejectionTexts';
import generalErrorTexts from '@/base/error/texts/de.json';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { startBot } from '@/bot/create/startBot';
import { recoveryActions } from '@/change/rejections/recoveryActions';
import { rejections } from '@/change/rejections/rejections';
import changeErrorTexts from '@/change/rejections/texts/de.json';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as alerts from '@/component/alert/showPersistentNotice';
import * as questions from '@/component/alert/showQuestion';
import { showErrorToast } from '@/component/toast/toast';
import * as toasts from '@/component/toast/toasts';
import { invest } from '@/earn/money/invest';
import { reportEarnOutcome } from '@/earn/money/reportEarnOutcome';
import { earnProduct } from '@/earn/products/productQueries';
import { StakingModuleTag } from '@/earn/terms';
import { changeFutures } from '@/futures/requests';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { Passkey } from '@/platform/proof/passkeyModule';
import { submitPacket } from '@/rewards/screens/redPackets/send/submitPacket';
import { submitSpotOrder } from '@/spot/screens/page/submitSpotOrder';
import { resolveDWCoins } from '@/wallet/coins/chainCoin';
import { TransferForm } from '@/wallet/screens/transfer/TransferForm';
import { submitWithdrawal } from '@/wallet/screens/withdrawal/submitWithdrawal';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';

// Trading permissions have their own tests.
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));

let sandbox: Sandbox;
// The order matters: the sign-in needs the address of the running sandbox, and the error texts are
// loaded last, once the language is set and their source is registered.
beforeAll(async () => {
  // Earn products don't accept changes around midnight.
  const startTime = Date.UTC(2026, 4, 6, 12);
  sandbox = await startSandbox({ startTime });
  // Gives the app the same time as the sandbox, so that both agree on whether it is near midnight.
  syncServerTime(startTime);
  signInForTests(sandbox.origin, {
    ...signedIn,
    // Replaces only the message. The code and all other fields of the error stay available to
    // whoever handles it.
    localizeError: (error) => ({ ...error, message: ErrorManager.localizeError(error).message }),
  });
  // Market orders are sent without a confirmation.
  SetAppPreferences('spotTradeOrder', false);
  // Changes are verified with a passkey.
  await sandbox.simulate('verification', { steps: [['passkey']] });
  dispatch(LANGUAGE_LOADED, await createAppLangInfo('de'));
  await loadAllTexts();
  registerRejections(async () => ({ rejections, recoveryActions }));
  await loadRejectionTexts();
});
afterAll(() => sandbox.close());

/** Texts shown to the user, in any view. */
let shownTexts: string[] = [];
/**
 * Walks through what a view was given, without rendering it. An element with the title `a` and the
 * child `b` adds both strings, since all props are read and not just the children. Numbers,
 * functions and plain objects are passed over, as is any text that a component produces only when
 * it renders.
 */
const read = (view: unknown): void => {
  if (typeof view === 'string') shownTexts.push(view);
  else if (Array.isArray(view)) view.forEach(read);
  else if (isValidElement<object>(view)) Object.values(view.props).forEach(read);
};
/**
 * A dialog needs these callbacks to be drawn. They do nothing, as it is only read and never
 * answered.
 */
const dialogActions = { answer: () => {}, answerWith: () => () => {}, close: () => {} };

beforeEach(() => {
  shownTexts = [];
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  // Confirms each verification step with a passkey.
  vi.spyOn(pages, 'openStepPage').mockImplementation(({ requestParams }) =>
    requestParams.verify({ params: 'passkey' }),
  );
  // The returned function stands for the one that removes the toast, in case the caller wants to
  // call it.
  vi.spyOn(toasts, 'showToast').mockImplementation((text) => {
    shownTexts.push(text);
    return () => {};
  });
  // Draws the dialog once to collect its words. The caller gets an empty subscription that it can
  // end as usual.
  vi.spyOn(questions, 'showDialog').mockImplementation((_place, draw) => {
    read(draw(dialogActions));
    return new Subscription();
  });
  // Confirms each change.
  vi.spyOn(questions, 'showQuestion').mockReturnValue(of(true));
});

/** Error texts by id, in the language of the tests. */
const german: Partial<Record<string, string>> = { ...generalErrorTexts, ...changeErrorTexts };
/** Expected text for an error code. */
const wordsFor = (code: string) => german[rejections[code]?.text ?? ''];

const noop = () => {};
/** Changes that the servers reject in these tests: the path of the request, and a function that sends it. */
const requests: Record<string, { path: string; go: () => Promise<ChangeOutcome> }> = {
  'a withdrawal': {
    path: '/walletApiHost/withdraw/',
    // The coin is built from a row as the server would send it. `has_tag` goes with the memo
    // below.
    go: () => {
      const row = { name: 'XRP', code: 'XRP_XRP', protocol: 'XRP', fee: '0.2', has_tag: true };
      const coin = resolveDWCoins(row);
      return submitWithdrawal({
        coin,
        amount: '20',
        address: 'rEb8TK3gBgk5auZkwc6sHnwrGVJH8DuaLh',
        memo: '77',
      });
    },
  },
  'an order': {
    path: '/futureApiHostV2/apis/fapi/v2/order',
    // The check for permission says yes at once, so that the order reaches the server and is
    // refused there.
    go: () =>
      submitSpotOrder(
        {
          symbol: spotPairForTests,
          side: 'BUY',
          orderType: 'LIMIT',
          price: '40000',
          amount: '0.01',
          isPostOnly: false,
        },
        { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: noop },
      ),
  },
  'a new bot': {
    path: '/tradingBotApiHost/grid_v5/',
    go: () =>
      startBot(
        {
          typed: {},
          build: () => ({
            gridProParam: {
              type: 'grid_v5',
              base: 'BTC',
              quote: 'USDT',
              top: '90000',
              bottom: '45000',
              row: 60,
              grid_type: 'geometric',
              trend: 'long',
              earn_coin: 'USDT',
              base_total_investment: '0',
              quote_total_investment: '3000',
            },
          }),
        },
        { kind: { key: 'grid_v5', type: 'grid_v5' } },
      ),
  },
  'money for savings': {
    path: '/stakingHost/stake',
    // The outcome goes to `reportEarnOutcome`, as the change itself is only given a callback.
    // Without it, no text would be shown for the test to read.
    go: async () =>
      invest({
        tag: StakingModuleTag.fmFlexible,
        onOutcome: reportEarnOutcome('Invest', ''),
        displayedProduct: await queries.fetch(earnProduct(StakingModuleTag.fmFlexible, '201')),
        lines: [{ product: { product_id: '201', coin: 'USDT' }, amount: '120' }],
      }),
  },
  'a red packet': {
    path: '/walletApiHost/red_packet/send',
    go: () =>
      submitPacket(
        {
          coin: 'USDT',
          total_amount: '10',
          total_count: 5,
          gift_box_type: 'random',
          expiration_period: day,
          wishing: 'Für dich',
          invitation_code: '',
        },
        {},
      ),
  },
};

/** Errors that the servers can return for all of these requests. */
const commonErrorCodes = [
  '-2010',
  '-2011',
  '-50004',
  '40300931',
  '40300991',
  '40300100',
  '4031400',
  '50020299',
];

// Each of the five requests is sent nine times: once for each of the eight codes, and once for too
// many requests.
test.each(Object.entries(requests))(
  '%s shows our own text for each error, and is reported as rejected',
  async (_, attempt) => {
    for (const code of commonErrorCodes) {
      // Without this, a text from the previous code could satisfy the check for the next one.
      shownTexts = [];
      // `times: 1` limits the fault to a single request, so it is used up by the attempt below and
      // can't affect the next round.
      await sandbox.simulate('faults', {
        path: attempt.path,
        kind: 'errorCode',
        code: Number(code),
        times: 1,
      });
      expect(await attempt.go()).toMatchObject({ status: 'rejected' });
      // The text may appear after the outcome is known, hence the waiting. The code in front of
      // the texts has no part in the comparison, but names the failing round in the error message.
      await vi.waitFor(() => expect(`${code}: ${shownTexts.join()}`).toContain(wordsFor(code)));
      // The sandbox's own messages contain its name.
      expect(shownTexts.join()).not.toContain('sandbox');
    }
    shownTexts = [];
    // This fault has no code of its own. The text is the one for the HTTP status 429.
    await sandbox.simulate('faults', { path: attempt.path, kind: 'tooMany', times: 1 });
    expect(await attempt.go()).toMatchObject({ status: 'rejected' });
    await vi.waitFor(() => expect(shownTexts.join()).toContain(german['error_code_429']));
  },
);

test.each([
  // The message means "captcha request failed".
  { code: -109906, message: '验证码请求失败' },
  { code: -10, message: 'HCaptcha cancel' },
])('a cancelled captcha has the same text in the wallet and at sign-in (%j)', (error) => {
  // Asks the user to confirm being human. The wallet and the sign-in have separate functions for
  // their errors, which take their arguments in opposite order, and both must return this text.
  const text = 'Bitte bestätigen Sie, dass Sie ein Mensch sind.';
  expect([rejectionText(error, $st), parseErrorTips($st, error)]).toEqual([text, text]);
});

test("redemptions don't ask the user to deposit funds", async () => {
  // The code stands for an insufficient balance: here the exchange lacks the money, not the user.
  reportEarnOutcome('Redeem', '')({ status: 'rejected', error: { code: 50020299, message: 'no' }, done: 0 });
  // Compares the whole list: a second text, such as a request to deposit, would fail the test too.
  expect(shownTexts).toEqual([german['error_code_503']]);
});

test('a futures account without sufficient balance suggests a transfer instead of a deposit', async () => {
  const path = '/futureApiHostV2/symbol_config/leverage';
  const alert = vi.spyOn(alerts, 'showPersistentNotice').mockReturnValue(undefined as never);
  // "trader" is the futures account, "bot" the spot account.
  for (const [accountType, buttonText] of [
    ['trader', 'transfer_button_title'],
    ['bot', 'word_deposit'],
  ] as const) {
    // Both rounds get the same code for the same path. Only the account type differs, so it alone
    // decides which button is offered.
    await sandbox.simulate('faults', { path, kind: 'errorCode', code: -2010, times: 1 });
    const change = changeFutures('/symbol_config/leverage', {}, { accountType });
    // The `catch` turns the failure into a value, which is then shown like any other error.
    showErrorToast(await firstValueFrom(change).catch((error: unknown) => error));
    // Looks at the latest call only, so the notice of the first round can't pass for that of the
    // second.
    expect(alert).toHaveBeenLastCalledWith(
      expect.objectContaining({ next: expect.objectContaining({ text: $st(buttonText) }) }),
      'rejection',
    );
  }
  alert.mockRestore();
});

test('a transfer shows a text of its own for each error, and its form keeps the input', async () => {
  // The form is rendered and filled in once, before the loop. Its input therefore has to outlast
  // every rejection, not just one.
  render(<TransferForm coin="USDT" />);
  const field = await screen.findByRole<HTMLInputElement>('textbox');
  fireEvent.change(field, { target: { value: '12.5' } });
  // Goes through every code that has a text, not only the common ones above.
  for (const code of Object.keys(rejections)) {
    shownTexts = [];
    await sandbox.simulate('faults', {
      path: '/balanceApiHost/transfer/',
      kind: 'errorCode',
      code: Number(code),
      times: 1,
    });
    // The label shows the amount in German notation, so 12.5 becomes 12,50. It also proves that
    // the form still has the amount.
    const button = await screen.findByRole<HTMLButtonElement>('button', { name: /^12,50 USDT/ });
    // The button may still be disabled from the previous round, and a click would then have no
    // effect.
    await vi.waitFor(() => expect(button.disabled).toBe(false));
    // `fireEvent.click` returns a boolean; `void` drops it, as `act` expects no result or a
    // promise.
    act(() => void fireEvent.click(button));
    await vi.waitFor(() => expect(`${code}: ${shownTexts.join()}`).toContain(wordsFor(code)));
    expect(shownTexts.join()).not.toContain('sandbox');
    // Accepts a point or a comma, but no other change: 12,50 would fail.
    expect(field.value).toMatch(/^12[.,]5$/);
  }
});

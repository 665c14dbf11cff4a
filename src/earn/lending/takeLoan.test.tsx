/*
 * Checks how `takeLoan` treats lost responses, refusals and outdated terms, using the sandbox's
 * loans and offers. Spies on `createSLendOrder` replace single responses, while the number of
 * running loans shows what the server really holds. In the first two tests the order of calls
 * matters, because each attempt continues from what the previous one left behind.
 */
import { firstValueFrom, map, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import * as questions from '@/component/alert/showQuestion';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { StructuredLendApi } from './StructuredLendApi';
import { takeLoan } from './takeLoan';

sandboxAtNoonForTests();

const countLoans = async () =>
  (await firstValueFrom(StructuredLendApi.getRunningSLendOrders())).orders.length;

/**
 * Loads a fresh offer and pairs its first product with its first ratio. The check for `mode` also
 * narrows its type, as `takeLoan` requires a string.
 */
const offer = async () => {
  const { products, modeRules } = await firstValueFrom(StructuredLendApi.getProducts('BTC'));
  const [[product], [rule]] = [products, modeRules];
  if (!product || !rule?.mode) throw new Error('There is no product');
  return { product, rule: { ...rule, mode: rule.mode }, amount: '0.01', isAutoRepaid: true };
};

test('does not report a lost loan as taken out if another device takes out the same one, and asks before a second request', async () => {
  const loan = await offer();
  // Taken before the spy is installed, as the mock would otherwise call itself instead of the real
  // method.
  const { createSLendOrder } = StructuredLendApi;
  // The own request never arrives, while another device takes out the same loan with a request id of its own.
  const create = vi.spyOn(StructuredLendApi, 'createSLendOrder').mockImplementationOnce((order) =>
    createSLendOrder(order, 'another device').pipe(
      map(() => {
        // Thrown only once the server has answered, so the other loan exists although the caller
        // sees a failure.
        throw new TypeError('The response is lost');
      }),
    ),
  );
  const countBefore = await countLoans();
  expect(await takeLoan(loan)).toMatchObject({ status: 'unknown' });

  // The user first declines to send a second request, then agrees.
  const ask = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(false));
  expect(await takeLoan(loan)).toMatchObject({ status: 'stopped' });
  // Still the one call from the first attempt: declining the question must send nothing.
  expect(create).toHaveBeenCalledOnce();
  // The loan of the other device.
  expect(await countLoans()).toBe(countBefore + 1);

  ask.mockReturnValue(of(true));
  expect(await takeLoan(loan)).toMatchObject({ status: 'accepted' });
  // One loan from the other device and one from the agreed request. The mock applied only once, so
  // this request reached the server.
  expect(await countLoans()).toBe(countBefore + 2);
});

test('repeats a lost request with its sequence number, so that the server can’t take it for another loan', async () => {
  const loan = await offer();
  const create = vi
    .spyOn(StructuredLendApi, 'createSLendOrder')
    .mockReturnValueOnce(throwError(() => new TypeError('The response is lost')));
  expect(await takeLoan(loan)).toMatchObject({ status: 'unknown' });
  expect(await takeLoan(loan)).toMatchObject({ status: 'accepted' });
  const [first, second] = create.mock.calls;
  expect(first?.[0].seq_number).toEqual(expect.any(String));
  // Compares all arguments, so both the request id and the sequence number must be repeated,
  // although `takeLoan` fetches a new number on every attempt.
  expect(second).toEqual(first);
  // The next loan is another one.
  expect(await takeLoan(loan)).toMatchObject({ status: 'accepted' });
  expect(create.mock.lastCall?.[0].seq_number).not.toBe(first?.[0].seq_number);
});

test.each(['CANCELLED', 'REJECTED'])('reports a loan as rejected if the response says %s', async (state) => {
  const loan = await offer();
  const response = { order_id: '7', investment_state: state };
  // The request itself succeeds here; only the state in its response makes `takeLoan` throw after
  // sending.
  vi.spyOn(StructuredLendApi, 'createSLendOrder').mockReturnValue(of(response));
  expect(await takeLoan(loan)).toMatchObject({ status: 'rejected' });
});

type Loan = Awaited<ReturnType<typeof offer>>;
/** How the displayed terms differ from the current ones. */
const displayedTerms: Record<string, { product?: Partial<Loan['product']>; rule?: Partial<Loan['rule']> }> = {
  'another term': { product: { term_days: 1 } },
  'another loan-to-value ratio': { rule: { loan_ratio: '0.1' } },
  'another liquidation threshold': { rule: { closeout_ratio: '0.99' } },
};
// Each case alters a single field and keeps the loaded rate and price, so that one comparison in
// `checkOffer` has to cause the refusal.
test.each(Object.entries(displayedTerms))(
  'takes out no loan if the user was shown %s',
  async (_, { product, rule }) => {
    const loan = await offer();
    const countBefore = await countLoans();
    const displayedLoan = {
      ...loan,
      product: { ...loan.product, ...product },
      rule: { ...loan.rule, ...rule },
    };
    expect(await takeLoan(displayedLoan)).toMatchObject({ status: 'rejected', error: new OutdatedError() });
    expect(await countLoans()).toBe(countBefore);
  },
);

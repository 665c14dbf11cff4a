/*
 * Calls the functions that send each change and checks the outcome they report. The first test
 * loads a product, moves the price of BTC and only then confirms, so the function receives the
 * terms from before the move. The second replaces the list of managed products between loading and
 * confirming. The last makes the invest call fail after its request id is known, so the outcome
 * has to come from the list of records.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { DCMV2 } from './DCMV2';
import { changeManaged } from './managed/changeManaged';
import { DualCoinMgrAPI, type ManagedProduct } from './managed/DualCoinMgrAPI';
import { investDual } from './orders/investDual';
import { startDualBot } from './strategies/startDualBot';

// New dual investments, their bots and managed products: sent only at the terms that the user has confirmed.

const sandbox = sandboxAtNoonForTests();

const ignoreOutcome = () => {};
/**
 * Throws on an empty list, so that missing sandbox data fails here and not as an undefined product
 * in a later step.
 */
const firstOf = <Row,>([first]: readonly Row[]): Row => {
  if (first === undefined) throw new Error('There is none');
  return first;
};
const dualProduct = async () => {
  // "USDXO" is the currency of the index price.
  const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
  return firstOf(await firstValueFrom(DCMV2.queryProductsV2(pair)));
};

/** Opens each sheet, lets the price of BTC move, and then confirms. */
const sheets: Record<string, (move: () => Promise<unknown>) => Promise<ChangeOutcome>> = {
  'a dual investment': async (move) => {
    const product = await dualProduct();
    await move();
    // The amount is in USDT, as a product of the type `DUAL_CURRENCY` invests the quote coin.
    return investDual({ product, investTag: 'dualCoin', amount: '100' }, ignoreOutcome);
  },
  'a dual bot': async (move) => {
    const product = await dualProduct();
    await move();
    // Has no `price`: for `price_limit`, `inputsFor` sets it to the strike of the product.
    const inputs = { lowestRate: '5', longestPeriod: '30' };
    return startDualBot(
      { kind: 'price_limit', product, amount: '100', inputs, reinvests: true },
      ignoreOutcome,
    );
  },
  'a managed investment': async (move) => {
    const product = firstOf(await firstValueFrom(DualCoinMgrAPI.queryProducts()));
    await move();
    // The last argument is the success text.
    return changeManaged('invest', product, product.invest_min, '');
  },
};

// Strike prices don't depend on the price.
test.each(
  Object.entries(sheets).flatMap(([name, confirm]) => [
    { name, confirm, factor: 0.95 },
    { name, confirm, factor: 1.05 },
  ]),
)('$name is sent with the price at $factor of the shown one', async ({ confirm, factor }) => {
  const outcome = await confirm(async () => {
    await sandbox.simulate('price', { coin: 'BTC', factor });
    // The new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 2000 });
  });
  expect(outcome).toMatchObject({ status: 'accepted' });
});

// Comparisons with NaN are false, so a check that only looked for a lower rate would let the
// unknown one pass.
test.each<[string, (product: ManagedProduct) => ManagedProduct[]]>([
  ['as much', (product) => [product]],
  ['an unknown rate', (product) => [{ ...product, apr: 'NaN' }]],
  ['no rate, as it is gone', () => []],
])(
  'sends an investment in a managed product only if it still pays as much: now %s',
  async (pays, currentTerms) => {
    const product = firstOf(await firstValueFrom(DualCoinMgrAPI.queryProducts()));
    // Taken before the spy replaces it. Calling `Network.get` inside the mock would call the mock
    // again, without end.
    const { get } = Network;
    const listed = currentTerms(product);
    vi.spyOn(Network, 'get').mockImplementation((options) =>
      options.url.endsWith('management/products/') ? (of(listed) as never) : get(options),
    );
    const outcome = await changeManaged('invest', product, product.invest_min, '');
    // Restored before the expectation, so that a failing one doesn't leave the replaced list to
    // later tests.
    vi.mocked(Network.get).mockRestore();
    expect(outcome).toMatchObject(
      pays === 'as much' ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 },
    );
  },
);

test.each<['FILLED' | 'SUBMITTED' | 'REJECTED' | 'CANCELLED', ChangeOutcome['status']]>([
  ['SUBMITTED', 'accepted'],
  ['FILLED', 'accepted'],
  ['CANCELLED', 'rejected'],
  ['REJECTED', 'rejected'],
])(
  'a dual investment that is found as %s after a lost response is reported as %s',
  async (investment_state, expected) => {
    const product = await dualProduct();
    // An existing record serves as the template, and the fields below turn it into the one that
    // the lost request created.
    const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 1 }));
    const created = {
      ...firstOf(records),
      client_dual_id: 'new',
      create_time: noon,
      product_id: product.product_id,
      investment_state,
      // The filled part of a cancelled order would stay invested.
      dual_filled: '0',
    };
    vi.spyOn(DCMV2, 'invest').mockImplementation((_, requestId) => {
      // The id exists only once `invest` is called. The mocked list below holds this same object,
      // so a lookup after the failure finds the record with the matching id.
      created.client_order_id = requestId;
      return throwError(() => malformedReplyError(undefined));
    });
    vi.spyOn(DCMV2, 'queryInvestRecordsV2').mockReturnValue(of({ has_more: false, records: [created] }));
    expect(await investDual({ product, investTag: 'dualCoin', amount: '100' }, ignoreOutcome)).toMatchObject({
      status: expected,
    });
  },
);

/*
 * Tests the calculations and checks around a swap: amounts, quote requests, quotes, warnings,
 * token risks and slippage. Most tests call pure functions with the shared tokens and facts below.
 * `purchase` and `sale` describe swaps without any warning, and each row of the warning table
 * changes only what its case needs. Tests that run a query replace the network or service call
 * with a spy and restore it at their end, so that later tests don't get its answers.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { toRouteQuote } from '@/onchain/records/operations';
import { toTokenSecurity } from '@/onchain/records/tokenDetail';
import { ETH_ADDRESS, toToken, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { recommendedSlippage } from './recommendedSlippage';
import { maxEthOf, saleAmountOf, shareOf } from './swapAmounts';
import type { SwapFacts } from './swapFacts';
import { quoteRequestFor, requireQuoteStillValid, swapQuote } from './swapQuote';
import { countFindings, getMultipleValue, isPartlyUnknown } from './tokenRisks';
import { warningsOf } from './warnings';

// `warningsOf` builds its messages with `$st`, and the table below looks for parts of the English
// ones, so the texts have to be there before any test runs.
beforeAll(() => loadTexts());

// ETH always has 18 decimals, so they are omitted here.
const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', price: '3000' });
/**
 * With 6 decimals, 1 FROG is 1000000 smallest units. Amounts in quotes are in these units, but
 * `amount` and `balance` are in whole tokens.
 */
const coin = toToken({ token_address: `0x${'12'.repeat(20)}`, symbol: 'FROG', decimals: 6, price: '2' });

// A share that was rounded up could exceed the balance. 25% of 1.000003 is 0.25000075, which is
// cut after 6 decimals to 0.25. Half of 7 is 3.5, which becomes 3 for a token without decimals.
test('rounds shares of a balance down', () => {
  expect(shareOf('1.000003', 25, 6)).toBe('0.25');
  expect(shareOf('1.000003', 50, 6)).toBe('0.500001');
  expect(shareOf('7', 50, 0)).toBe('3');
  // Minus the fee and the reserve of 0.005 ETH.
  expect(maxEthOf('1', '0.001')).toBe('0.994');
  // 0.004 - 0.005 would be negative, so the result stops at 0.
  expect(maxEthOf('0.004', '0')).toBe('0');

  // Quick sales have no such limit: 100% includes all digits of the balance, whatever the token's decimals.
  expect(saleAmountOf('1.23456789', '100', 6)).toBe('1.23456789');
  // Half is 0.617283945. Unlike the full balance above, a part is cut to the token's 6 decimals.
  expect(saleAmountOf('1.23456789', '50', 6)).toBe('0.617283');
});

test('requests quotes in smallest units, and only if all data is known', () => {
  // Compares by identity, so `coin` and its changed copies are all swapped for ETH, and only `eth`
  // itself for `coin`.
  const unitsOf = (amount: string, in_token: WalletToken, slippage?: string) =>
    quoteRequestFor({ in_token, out_token: in_token === eth ? coin : eth }, amount, slippage)?.in_amount;
  expect(unitsOf('1.5', eth, '0.5')).toBe(`15${'0'.repeat(17)}`);
  expect(unitsOf('0.000001', coin, '0.5')).toBe('1');
  expect(unitsOf('3', { ...coin, decimals: 0 }, '0.5')).toBe('3');
  // Half of the smallest unit can't be sent, so there is no request at all instead of a rounded
  // one.
  expect(unitsOf('0.5', { ...coin, decimals: 0 }, '0.5')).toBeUndefined();
  expect(unitsOf('', eth, '0.5')).toBeUndefined();
  // The slippage is part of the request, so there is none while it is unknown. `findMaxEth` then
  // takes the fee as 0 and keeps only the reserve.
  expect(unitsOf('1', eth)).toBeUndefined();
  expect(unitsOf('1', { ...coin, decimals: undefined }, '0.5')).toBeUndefined();
});

// `Number` can't hold all 27 digits of this amount, so the response differs slightly from what was
// requested. The result must still carry the exact requested string, as well as large numbers
// written out without an exponent.
test('accepts a quote with numbers, which have at most 17 exact digits', async () => {
  const quoteRequest = {
    in_token: '0x1',
    out_token: '0x2',
    in_amount: '123456789012345678901234567',
    slippage: '1',
  };
  const response = toRouteQuote({
    in_amount: Number(quoteRequest.in_amount),
    out_amount: 2.5e25,
    gas_limit: 150000,
  });
  vi.spyOn(WalletAccountService, 'postSwapRoute').mockReturnValue({ key: [], queryFn: () => of(response) });
  // The response has no minimum, so it is derived: 2.5e25 × 0.99 = 2.475e25, which is 2475
  // followed by 22 zeros.
  expect(await firstValueFrom(from(swapQuote(quoteRequest).queryFn()))).toMatchObject({
    in_amount: quoteRequest.in_amount,
    out_amount: `25${'0'.repeat(24)}`,
    // 99% of the amount, as the slippage is 1%.
    min_out_amount: `2475${'0'.repeat(22)}`,
  });
  vi.restoreAllMocks();
});

/**
 * Sets the checks that the cases below override, so that a warning or finding in them comes from
 * the changed field.
 */
const harmlessToken = {
  is_honeypot: false,
  is_open_source: true,
  is_liquidity_sufficient: true,
  buy_tax_percent: '0',
  sell_tax_percent: '0',
};
// 1,500 FROG for 1 ETH, in smallest units.
const quote = toRouteQuote({ out_amount: '1500000000', min_out_amount: '1400000000', gas_limit: '150000' });
const fees = { type: 'medium', base_fee: '1', priority_fee: '1', gas_limit: '150000', fee: '0.001' } as const;
/**
 * Balanced so that nothing is wrong: 1 ETH for 3000 dollars buys 1,500 FROG at 2 dollars each, the
 * balance of 2 covers amount and fee, and the slippage equals the recommended one.
 */
const purchase: SwapFacts = {
  in_token: eth,
  out_token: coin,
  amount: '1',
  balance: '2',
  ethBalance: '2',
  quote,
  fees,
  ethPrice: '3000',
  checkedSecurity: toTokenSecurity(harmlessToken),
  isSecurityFailed: false,
  slippage: '0.5',
  recommendedSlippage: '0.5',
};
const approval = { approve_status: 'approved', contract_address: '', allowance: '' } as const;
/**
 * The amount of 1 now means 1 FROG, sold for 1 ETH. `ethBalance` stays at 2 and has to cover the
 * fee by itself, as the paid token isn't ETH.
 */
const sale = {
  ...purchase,
  in_token: coin,
  out_token: eth,
  approval,
  quote: { ...quote, out_amount: `1${'0'.repeat(18)}` },
};

// Each row: the values of a swap, parts of the expected warnings, and whether one of them prevents the swap.
// - `checkedSecurity` is about the received token or, in a sale for ETH, about the sold one. `paidSecurity` is about the paid token.
// - Error codes of quotes: 40010900 if the transaction would fail, 40011200 if there is too little ETH for amount and fee.
test.each<[string, SwapFacts, string[], boolean]>([
  ['nothing', purchase, [], false],
  [
    'an unchecked token',
    { ...purchase, checkedSecurity: undefined, isSecurityFailed: true },
    ['checked'],
    true,
  ],
  [
    'an unchecked token, without preventing its sale',
    { ...sale, isSecurityFailed: true, checkedSecurity: undefined },
    ['checked'],
    false,
  ],
  [
    "a token that can't be sold",
    { ...purchase, checkedSecurity: toTokenSecurity({ ...harmlessToken, is_honeypot: true }) },
    ['not sold again'],
    true,
  ],
  [
    'such a token before the approval of its sale, without preventing the sale',
    {
      ...sale,
      approval: { ...approval, approve_status: 'unapproved' },
      paidSecurity: toTokenSecurity({ ...harmlessToken, is_honeypot: true }),
    },
    ["FROG · Can't be sold"],
    false,
  ],
  [
    'a tax on sales',
    { ...sale, paidSecurity: toTokenSecurity({ sell_tax_percent: '12' }) },
    ['12% of this trade'],
    false,
  ],
  [
    'the higher tax of two tokens, and names its token',
    {
      ...sale,
      out_token: { ...coin, symbol: 'TOAD', is_show_alert: true },
      paidSecurity: toTokenSecurity({ sell_tax_percent: '12' }),
      checkedSecurity: toTokenSecurity({ ...harmlessToken, buy_tax_percent: '6' }),
    },
    ['TOAD · This token was found risky', "FROG · This token's contract keeps 12%"],
    false,
  ],
  [
    'a token with an alert, next to its tax',
    {
      ...purchase,
      out_token: { ...purchase.out_token, is_show_alert: true },
      checkedSecurity: toTokenSecurity({ ...harmlessToken, buy_tax_percent: '12' }),
    },
    ['found risky', '12% of this trade'],
    false,
  ],
  ['a rejected quote', { ...purchase, quote: undefined, quoteError: { code: 40010900 } }, ['refuse'], true],
  [
    'nothing if the quote is rejected before the approval',
    {
      ...sale,
      approval: { ...approval, approve_status: 'unapproved' },
      quoteError: { code: 40010900 },
    },
    [],
    false,
  ],
  ['missing ETH for the fee', { ...purchase, amount: '1.9995' }, ['Keep 0.001 ETH'], true],
  [
    'missing ETH for the fee, without a quote',
    { ...purchase, amount: '2', quote: undefined, fees: undefined, quoteError: { code: 40011200 } },
    ['too little ETH'],
    true,
  ],
  [
    'missing ETH for the fee of another token, without a quote',
    { ...sale, ethBalance: '0', quote: undefined, fees: undefined, quoteError: { code: 40011200 } },
    ['too little ETH'],
    true,
  ],
  ['an insufficient balance', { ...purchase, amount: '3' }, ['balance'], true],
  ['missing ETH for the fee of another token', { ...sale, ethBalance: '0' }, ['too little ETH'], true],
  [
    'the most important problem, and the first one that prevents the swap',
    {
      ...purchase,
      amount: '3',
      checkedSecurity: toTokenSecurity({ ...harmlessToken, is_open_source: false }),
    },
    ["isn't public", 'balance'],
    true,
  ],
  [
    'a slippage below the tax, with which the swap would always fail',
    {
      ...purchase,
      slippage: '1',
      recommendedSlippage: '9',
      quote: { ...quote, min_out_amount: '1485000000' },
      checkedSecurity: toTokenSecurity({ ...harmlessToken, buy_tax_percent: '8' }),
    },
    ['so little slippage'],
    true,
  ],
  ['a high slippage', { ...purchase, slippage: '9' }, ['9%'], false],
  [
    'nothing if the slippage covers a tax',
    {
      ...purchase,
      slippage: '6',
      recommendedSlippage: '6',
      checkedSecurity: toTokenSecurity({ ...harmlessToken, buy_tax_percent: '5' }),
    },
    [],
    false,
  ],
  // 1 FROG is worth 2 dollars, and the fee 3.
  ['a fee above the value', { ...purchase, quote: { ...quote, out_amount: '1000000' } }, ['fee'], false],
  ['nothing if the value is unknown', { ...purchase, out_token: { ...coin, price: '0' } }, [], false],
])('warns of %s', (_, swapFacts, texts, isPrevented) => {
  const warnings = warningsOf(swapFacts, $st);
  // Compares whole lists, so an additional warning, a missing one or another order fails too.
  expect(warnings.map(({ message }) => message)).toEqual(texts.map((text) => expect.stringContaining(text)));
  expect(warnings.some(({ isDangerous }) => isDangerous)).toBe(isPrevented);
});

// If no value is known, the whole history is `'Unknown'`. One known value is enough for a result
// by key, in which the others appear as `--` and count as safe.
test('warns of a creator with ten or more worthless tokens or contracts, and treats a missing history as unknown', () => {
  const safe = (value: string) => ({ riskLevel: 'Safe', value });
  const warning = (value: string) => ({ riskLevel: 'Warning', value });
  expect(getMultipleValue(undefined)).toBe('Unknown');
  expect(getMultipleValue([{ key: 'rugged', value: undefined }])).toBe('Unknown');
  // Units: L for launched tokens, R for tokens that became worthless, D for deployed contracts.
  expect(getMultipleValue([{ key: 'rugged', value: 12 }])).toEqual({
    launched: safe('--L'),
    rugged: warning('12R'),
    deploys: safe('--D'),
  });
  // Takes text as well as numbers. The limit has to be compared as a number, since `'9'` would
  // come after `'10'` as text.
  const historyWithDeploys = (value: unknown) => getMultipleValue([{ key: 'deploys', value }]);
  expect(historyWithDeploys('9')).toMatchObject({ deploys: safe('9D') });
  expect(historyWithDeploys('10')).toMatchObject({ deploys: warning('10D') });
  expect(
    countFindings(toTokenSecurity({ ...harmlessToken, creator_history: [{ key: 'rugged', value: 12 }] })),
  ).toBe(1);
});

test('a warning of the server counts as a finding if the checks have none', () => {
  const harmless = toTokenSecurity(harmlessToken);
  // The second argument is the server's warning. It adds a finding only where the checks have
  // none, so a honeypot with a warning still counts as 1 below.
  expect([countFindings(harmless), countFindings(harmless, true)]).toEqual([0, 1]);
  expect(countFindings(toTokenSecurity({ ...harmlessToken, is_honeypot: true }), true)).toBe(1);
});

/**
 * Each value is below ten, so the history is known without being a finding itself.
 */
const history = ['launched', 'rugged', 'deploys'].map((key) => ({ key, value: 1 }));
const completeSecurity = {
  ...harmlessToken,
  is_renounced: true,
  is_mintable: false,
  is_blacklisting: false,
  top_10_percent: '9',
};
// One absent entry is enough: `slice(1)` drops only `launched`, and the result is already partly
// unknown.
test.each([
  ['is complete', history, false],
  ['is incomplete', history.slice(1), true],
  ['is missing', undefined, true],
])("checks are missing for a token whose creator's history %s: %s", (_, creator_history, expected) =>
  expect(isPartlyUnknown(toTokenSecurity({ ...completeSecurity, creator_history }), false)).toBe(expected),
);

// The security data is the same as in the complete case above. Only the second argument differs:
// `undefined` means not known yet, whereas `false` means no warning.
test('a token without findings is unclear while it is unknown whether the server warns of it', () =>
  expect(isPartlyUnknown(toTokenSecurity({ ...completeSecurity, creator_history: history }), undefined)).toBe(
    true,
  ));

// The tax is taken off the new quote before the comparison: 980 × 0.92 = 901.6 reaches 900, but
// 960 × 0.92 = 883.2 doesn't, although 960 itself is above the minimum.
test.each([
  [980, true],
  [960, false],
])(
  'after taxes of 8%%, a new quote of %i reaches the confirmed minimum of 900: %s',
  async (amount, isValid) => {
    setDependenciesForTests('http://localhost');
    vi.spyOn(Network, 'post').mockReturnValue(of({ out_amount: String(amount), gas_limit: '1' }) as never);
    const confirmed = { ...quote, slippage: '10', min_out_amount: '900', quoted_at: 0 };
    // An error counts as not valid here. For a valid quote, the observable has to emit exactly
    // `true`, as `toBe` compares the result with the boolean of the row.
    const isStillValid = firstValueFrom(requireQuoteStillValid(confirmed, '8')).catch(() => false);
    expect(await isStillValid).toBe(isValid);
    vi.restoreAllMocks();
  },
);

test('recommends a slippage that covers the taxes of both tokens, within the limit of the server', async () => {
  const taxed = { ...coin, token_address: `0x${'1'.repeat(40)}` };
  const other = { ...coin, token_address: `0x${'2'.repeat(40)}` };
  setDependenciesForTests('http://localhost');
  let limits: Record<string, string> = { [taxed.token_address]: '13', [other.token_address]: '0.5' };
  vi.spyOn(Network, 'get').mockImplementation(
    ({ data }) => of({ slippage: limits[(data as { token_address: string }).token_address] }) as never,
  );
  // Runs `queryFn` directly, so the second request for the same pair gets the new limits.
  const recommended = (in_token: WalletToken, out_token: WalletToken) =>
    firstValueFrom(from(recommendedSlippage({ in_token, out_token }).queryFn()));
  // 13 + 0.5 = 13.5: the limits are added up, as a swap between two tokens can meet the taxes of
  // both.
  expect(await recommended(taxed, other)).toBe('13.5');
  expect(await recommended(eth, taxed)).toBe('13');
  limits = { [taxed.token_address]: '40', [other.token_address]: '30' };
  expect(await recommended(taxed, other)).toBe('50');
  vi.restoreAllMocks();
});

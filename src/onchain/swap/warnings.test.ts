/*
 * Runs `warningsOf` on hand-made facts and checks which texts it shows and whether one of them
 * prevents the swap. The rows start from two healthy swaps, one that buys FROG with ETH and one
 * that sells it, and override just the fields that cause a problem, so a change to these shared
 * facts affects all tables. `expectWarnings` checks the rows of each table.
 */
import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { toRouteQuote } from '@/onchain/records/operations';
import { toTokenSecurity } from '@/onchain/records/tokenDetail';
import { ETH_ADDRESS, toToken } from '@/onchain/records/tokens';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import type { SwapFacts } from './swapFacts';
import { warningsOf } from './warnings';

// The rows expect parts of the real English texts, so these have to be loaded before `$st` is
// called.
beforeAll(() => loadTexts());

// ETH always has 18 decimals, so they are omitted here.
const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', price: '3000' });
/**
 * With 6 decimals, the quoted 1500000000 units are 1,500 FROG. At 2 dollars each they are worth
 * the 3,000 dollars of the paid ETH.
 */
const frog = toToken({ token_address: `0x${'12'.repeat(20)}`, symbol: 'FROG', decimals: 6, price: '2' });

/** Security check of a harmless token, except for `risks`. */
const securityWith = (risks: Record<string, unknown> = {}) =>
  toTokenSecurity({
    is_honeypot: false,
    is_open_source: true,
    is_liquidity_sufficient: true,
    buy_tax_percent: '0',
    sell_tax_percent: '0',
    ...risks,
  });

// 1,500 FROG for 1 ETH, in smallest units.
const quote = toRouteQuote({ out_amount: '1500000000', min_out_amount: '1400000000', gas_limit: '150000' });
/**
 * `fee` is in whole ETH: 0.001 at 3,000 dollars is 3 dollars.
 */
const fees = { type: 'medium', base_fee: '1', priority_fee: '1', gas_limit: '150000', fee: '0.001' } as const;
/** Pays 1 ETH for FROG. */
const purchase: SwapFacts = {
  in_token: eth,
  out_token: frog,
  amount: '1',
  balance: '2',
  ethBalance: '2',
  quote,
  fees,
  ethPrice: '3000',
  receivedSecurity: securityWith(),
  isSecurityFailed: false,
  slippage: '0.5',
  recommendedSlippage: '0.5',
};
/**
 * Only the sale needs this, as ETH is paid without an approval.
 */
const approval = { approve_status: 'approved', contract_address: '', allowance: '' } as const;
/** Pays 1 FROG for ETH. */
const sale: SwapFacts = {
  ...purchase,
  in_token: frog,
  out_token: eth,
  approval,
  quote: { ...quote, out_amount: `1${'0'.repeat(18)}` },
  paidSecurity: securityWith(),
  receivedSecurity: undefined,
};
/**
 * Before the approval, errors of the quote are ignored.
 */
const unapprovedSale: SwapFacts = { ...sale, approval: { ...approval, approve_status: 'unapproved' } };

/** Parts of the expected warnings, and whether one of them prevents the swap. */
type Row = [title: string, facts: SwapFacts, texts: string[], isPrevented: boolean];

/**
 * `_title` only fills the `%s` of the test's name.
 */
const expectWarnings = (_title: string, facts: SwapFacts, texts: string[], isPrevented: boolean) => {
  const warnings = warningsOf(facts, $st);
  // Compares number and order, too: a row fails on an additional warning, and `[]` means that
  // there is none. A warning that is both the most important and the first to prevent the swap is
  // listed once.
  expect(warnings.map(({ message }) => message)).toEqual(texts.map((text) => expect.stringContaining(text)));
  // `isDangerous` may be left out, which counts as false here.
  expect(warnings.some(({ isDangerous }) => isDangerous)).toBe(isPrevented);
};

test.each<Row>([
  ['nothing if there is no problem', purchase, [], false],
  [
    'an unchecked token',
    { ...purchase, receivedSecurity: undefined, isSecurityFailed: true },
    ['checked'],
    true,
  ],
  [
    'an unchecked token, without preventing its sale',
    { ...sale, paidSecurity: undefined, isSecurityFailed: true },
    ['checked'],
    false,
  ],
  [
    "a token that can't be sold",
    { ...purchase, receivedSecurity: securityWith({ is_honeypot: true }) },
    ['not sold again'],
    true,
  ],
  [
    'such a token before the approval of its sale, without preventing the sale',
    { ...unapprovedSale, paidSecurity: securityWith({ is_honeypot: true }) },
    ["FROG · Can't be sold"],
    false,
  ],
])('warns of %s', expectWarnings);

// Taxes have to be compared as numbers: as texts, "6" would be above "12". Both slippages stay at
// 0.5, so no row gets the warning to try a higher one.
test.each<Row>([
  [
    'a tax on sales',
    { ...sale, paidSecurity: securityWith({ sell_tax_percent: '12' }) },
    ['12% of this trade'],
    false,
  ],
  [
    'the higher tax of two tokens, and names its token',
    {
      ...sale,
      out_token: { ...frog, symbol: 'TOAD', is_show_alert: true },
      paidSecurity: securityWith({ sell_tax_percent: '12' }),
      receivedSecurity: securityWith({ buy_tax_percent: '6' }),
    },
    ['TOAD · This token was found risky', "FROG · This token's contract keeps 12%"],
    false,
  ],
  [
    'a token with an alert, next to its tax',
    {
      ...purchase,
      out_token: { ...frog, is_show_alert: true },
      receivedSecurity: securityWith({ buy_tax_percent: '12' }),
    },
    ['found risky', '12% of this trade'],
    false,
  ],
])('warns of %s', expectWarnings);

const wouldFail = { code: 40010900 };
/**
 * A number here, while `warningsOf` compares the code as text, so these rows also depend on the
 * conversion by `errorCodeOf`.
 */
const tooLittleEth = { code: 40011200 };
// 1.9995 ETH is within the balance of 2, but with the fee it comes to 2.0005. An amount of 3
// exceeds the balance by itself, so only that is reported.
test.each<Row>([
  ['a rejected quote', { ...purchase, quote: undefined, quoteError: wouldFail }, ['refuse'], true],
  [
    'nothing if the quote is rejected before the approval',
    { ...unapprovedSale, quoteError: wouldFail },
    [],
    false,
  ],
  ['an insufficient balance', { ...purchase, amount: '3' }, ['balance'], true],
  ['missing ETH for the fee', { ...purchase, amount: '1.9995' }, ['Keep 0.001 ETH'], true],
  [
    'missing ETH for the fee, without a quote',
    { ...purchase, amount: '2', quote: undefined, fees: undefined, quoteError: tooLittleEth },
    ['too little ETH'],
    true,
  ],
  ['missing ETH for the fee of another token', { ...sale, ethBalance: '0' }, ['too little ETH'], true],
  [
    'missing ETH for the fee of another token, without a quote',
    { ...sale, ethBalance: '0', quote: undefined, fees: undefined, quoteError: tooLittleEth },
    ['too little ETH'],
    true,
  ],
  [
    'the most important problem, and the first one that prevents the swap',
    { ...purchase, amount: '3', receivedSecurity: securityWith({ is_open_source: false }) },
    ["isn't public", 'balance'],
    true,
  ],
])('warns of %s', expectWarnings);

// In the first row, the minimum is 1,485 FROG, 1% below the quote, but after the tax of 8% only
// 1,380 of the 1,500 arrive. In the third, 6% less the tax of 5% leaves 1% for price changes,
// which isn't high. In the last, a price of 0 counts as unknown, so the fee isn't compared with a
// value of 0.
test.each<Row>([
  [
    'a slippage below the tax, with which the swap would always fail',
    {
      ...purchase,
      slippage: '1',
      recommendedSlippage: '9',
      quote: { ...quote, min_out_amount: '1485000000' },
      receivedSecurity: securityWith({ buy_tax_percent: '8' }),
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
      receivedSecurity: securityWith({ buy_tax_percent: '5' }),
    },
    [],
    false,
  ],
  // 1 FROG is worth 2 dollars, and the fee 3.
  ['a fee above the value', { ...purchase, quote: { ...quote, out_amount: '1000000' } }, ['fee'], false],
  ['nothing if the value is unknown', { ...purchase, out_token: { ...frog, price: '0' } }, [], false],
])('warns of %s', expectWarnings);

/*
 * Tests how the typed values of a take-profit, a stop-loss or a trailing stop are checked,
 * converted and turned into what is sent. Small builders supply a valid form and a known position,
 * and each case replaces just the fields it is about. The expected numbers follow from these
 * defaults: entry and latest price 100, mark price 104, leverage 10 and a quantity of 0.5.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { checkExit, type ExitEntry, type ExitTerms, orderOf, profitInfoOf, triggerPriceOf } from './exitForm';
import { checkTrack, toTrackForm, type TrackForm, trackRequestOf } from './trackForm';
import { toTriggerOrder } from './triggerOrder';

const entry = (more: Partial<ExitEntry>): ExitEntry => ({
  by: 'price',
  text: '',
  priceType: 'LASTPRICE',
  closeMode: 'CloseAll',
  closeQty: '',
  triggerLimitPrice: '',
  ...more,
});
/**
 * A short position has a negative quantity. The mark price differs from the latest one, so that a
 * case can tell which of them the trigger is compared with. `more` replaces whole fields, so a
 * changed position has to be given in full.
 */
const terms = (
  mode: 'tp' | 'sl',
  side: 'LONG' | 'SHORT' = 'LONG',
  more: Partial<ExitTerms> = {},
): ExitTerms => ({
  mode,
  symbol: pairForTests('BTC.PERP/USDT', { amount: 3 }),
  position: {
    position_side: side,
    leverage: 10,
    avgPrice: 100,
    positionQuantity: side === 'LONG' ? 0.5 : -0.5,
  },
  latestPrice: 100,
  markPrice: 104,
  ...more,
});

// An empty price is no error, as no exit is wanted then. The bounds themselves are refused: 100
// fails at a latest price of 100. With a liquidation price of 90 and an offset of 0.01, a long
// stop-loss has to lie above 90 × 1.01 = 90.9, so 91 passes. An amount of 0.0004 is zero at the
// pair's three decimals, and counts as missing.
test.each<[Partial<ExitEntry>, ExitTerms, code: string | undefined, price?: string]>([
  [{}, terms('tp'), undefined],
  [{ text: '101' }, terms('tp'), undefined],
  [{ text: '100' }, terms('tp'), 'PRICE_TOO_LOW', '100'],
  [{ text: '101', priceType: 'MARKPRICE' }, terms('tp'), 'PRICE_TOO_LOW', '104'],
  [{ text: '101' }, terms('sl'), 'PRICE_TOO_HIGH', '100'],
  [{ text: '101' }, terms('tp', 'SHORT'), 'PRICE_TOO_HIGH', '100'],
  [{ text: '0' }, terms('tp', 'SHORT'), 'PRICE_MISSING'],
  // An order that waits opens its position at its own price.
  [{ text: '101' }, terms('sl', 'LONG', { isWaiting: true, latestPrice: 120 }), 'PRICE_TOO_HIGH', '100'],
  [
    { text: '90.9' },
    terms('sl', 'LONG', { liqPrice: 90, offsetLimit: '0.01' }),
    'SL_LIQ_OFFSET_LIMIT',
    '90.9',
  ],
  [{ text: '91' }, terms('sl', 'LONG', { liqPrice: 90, offsetLimit: '0.01' }), undefined],
  [{ text: '111' }, terms('sl', 'SHORT', { liqPrice: 110 }), 'SL_LIQ_OFFSET_LIMIT', '110'],
  [{ text: '101', triggerLimitPrice: '0' }, terms('sl', 'SHORT'), 'LIMIT_PRICE_MISSING'],
  [{ text: '101', closeMode: 'CloseAmount', closeQty: '0.0004' }, terms('tp'), 'CLOSE_QTY_MISSING'],
  [{ text: '101', closeMode: 'CloseAmount', closeQty: '0.6' }, terms('tp'), 'CLOSE_QTY_TOO_HIGH', '0.5'],
])('%o is checked: %#', (typed, known, code, price) => {
  const error = checkExit(entry(typed), known);
  // The price is the bound that was broken. Cases that leave it out also require that the error
  // has none.
  expect([error?.code, error?.data?.price]).toEqual([code, price]);
});

test('whatever is typed gives a price, and what it brings', () => {
  const known = terms('sl', 'SHORT');
  const priceFor = (by: ExitEntry['by'], text: string) => triggerPriceOf(entry({ by, text }), known);
  // With leverage 10, a loss of 10% of the margin is a price move of 1%, so a short from 100 stops
  // at 101. Typed as a percentage of the price, 10 gives 110. A profit of -5 on 0.5 is a move of
  // 10, also 110.
  expect([priceFor('percent', '10'), priceFor('pricePercent', '10'), priceFor('profit', '-5')]).toEqual([
    '101',
    '110',
    '110',
  ]);
  // The move from 100 to 101 loses 1 × 0.5 = 0.50, which is 10% of the margin of 100 × 0.5 / 10 =
  // 5.
  expect(profitInfoOf(entry({ by: 'percent', text: '10' }), known)).toEqual({
    data: { profit: '-0.50', increase: false, percent: '-10%', pricePercent: '-1%' },
  });
  // Nothing is known of a profit before there is an amount.
  const nothing = { ...known, position: { ...known.position, positionQuantity: 0 } };
  expect(triggerPriceOf(entry({ by: 'profit', text: '5' }), nothing)).toBe('');
});

// A limit price decides between `LIMIT` and closing at market. Closing everything sends no amount.
// A typed amount loses its sign and is cut to three decimals; if it is left empty, the whole
// quantity of 0.5 is sent.
test.each<[Partial<ExitEntry>, sent: object]>([
  [{}, { type: 'CLOSE', price: undefined, amount: undefined }],
  [{ triggerLimitPrice: '102' }, { type: 'LIMIT', price: '102', amount: undefined }],
  [
    { closeMode: 'CloseAmount', closeQty: '-0.1234' },
    { type: 'MARKET_QTY', price: undefined, amount: '0.123' },
  ],
  [{ closeMode: 'CloseAmount' }, { type: 'MARKET_QTY', amount: '0.5' }],
])('%o is sent as %o', (typed, sent) => {
  const order = orderOf(entry({ text: '101', ...typed }), terms('tp'), { orderId: '7' });
  expect(order).toMatchObject({ orderId: '7', positionSide: 'LONG', triggerPrice: '101', ...sent });
});

const rate = (callbackValue: string, more: Partial<TrackForm> = {}): TrackForm => ({
  callbackType: 'CALLBACK_RATE',
  callbackValue,
  ...more,
});
const range = (callbackValue: string): TrackForm => ({ callbackType: 'CALLBACK_RANGE', callbackValue });
const from = (activationPrice: string) => rate('1', { toggleActivation: true, activationPrice });

// The latest price is 100. A rate of 0.05% is 0.0005, below the smallest step that three decimals
// can carry. A range of 100 would take a long's stop down to zero, while a short's stop trails
// above the price and has room. Activation must lie above the latest price for a long and below it
// for a short.
test.each<[TrackForm, 'LONG' | 'SHORT', error: string | undefined]>([
  [rate('1'), 'LONG', undefined],
  [rate(''), 'LONG', 'input_callback_rate'],
  [range(''), 'LONG', 'input_callback_range'],
  [rate('0'), 'LONG', 'input_callback_eq_0'],
  [rate('0.05'), 'LONG', 'input_callback_value_eq_0'],
  [rate('101'), 'SHORT', 'input_callback_gt_100'],
  [range('100'), 'LONG', 'input_callback_range'],
  [range('100'), 'SHORT', undefined],
  [from('99'), 'LONG', 'active_price_lt_latest'],
  [from('101'), 'LONG', undefined],
  [from('101'), 'SHORT', 'active_price_gt_latest'],
  [from(''), 'SHORT', 'active_price_gt_latest'],
])('a trailing stop of %o for a %s: %s', (form, position_side, error) => {
  expect(checkTrack(form, { position_side }, 100)).toBe(error);
});

test('a rate travels as a part of the price, with three decimals', () => {
  const position = { symbol: 'BTC.PERP/USDT', position_id: '1', position_side: 'SHORT' } as const;
  const sent = (form: TrackForm) => trackRequestOf(form, position).callback_value;
  // 1.2345% is 0.012345 and is sent as 0.012. A range is a distance in price, so it is sent as
  // typed.
  expect([sent(rate('1.5')), sent(rate('1.2345')), sent(range('25'))]).toEqual(['0.015', '0.012', '25']);
  const kept = toTriggerOrder({ callback_type: 'CALLBACK_RATE', callback_value: '0.0125' });
  // Back in the form, 0.0125 is 1.25% and shows as 1.2: one decimal of a percentage equals the
  // three decimals that are sent.
  expect(toTrackForm(kept)).toEqual(rate('1.2'));
});

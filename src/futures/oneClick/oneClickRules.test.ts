import { expect, test } from 'vitest';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parseLiquidationDisplayForMode } from '@/market/coinMargined/parseLiquidationDisplayForMode';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '../terms/orders';
import { parseDisplayQtyToReal, parseQtyToDisplay } from './coinMarginedDisplay';
import { fillTimeOf } from './fillTime';
import { investErrorInfo } from '../open/investErrorInfo';
import { type SimpleFuturesOrder, transferOrderAPIToUI } from './oneClickOrder';
import { mergeOrderDataToList, type OrderListKind } from './orderLists';
import { SimpleFuturesProcessor } from '../open/SimpleFuturesProcessor';
import { checkLimitPriceImpact } from '../open/verifyFuturesOrder';
import { SimpleFuturesTPSLProcessor } from '../exits/SimpleFuturesTPSLProcessor';
import { SimpleFuturesTPSLUtils } from '../exits/SimpleFuturesTPSLUtils';
import { gainsByCoin, SimpleFuturesUtils } from './SimpleFuturesUtils';
import { ActiveSL, ActiveTP, OpenSL, type TPSLLimit } from '../exits/TPSLLimiter';
import { getAPITPSLParamsStr } from './TPSLParams';

const order = (more: Partial<SimpleFuturesOrder> = {}): SimpleFuturesOrder => ({
  hm_order_id: '1',
  status: 'open',
  create_time: 1,
  base: 'BTC.PERP',
  quote: 'USDT',
  side: 'BUY',
  sideForUI: 'BUY',
  symbolMode: 'normal',
  symbolForUI: { base: 'BTC.PERP', quote: 'USDT', precision: 2 },
  leverage: '5',
  quote_invest: '100',
  quote_amount: '100',
  qty_long: '1',
  qty_short: '0',
  active_position_avg_price: '500',
  ...more,
});
const none = { qty_long: '0', qty_short: '0', active_position_avg_price: undefined };

test.each([
  ['BUY', '0.005', 240, '48s'],
  ['BUY', '0.005', 1000, '4min'],
  ['BUY', '0.005', 40_000, '3h'],
  ['BUY', '0', 1000, undefined],
  ['SELL', '0.005', 1000, undefined],
])('a %s within %s of the price that lacks %s coins takes %s', (side, slippage, left, time) => {
  const asks = [
    { price: 100, quantity: 2 },
    { price: 100.4, quantity: 3 },
    { price: 101, quantity: 5 },
  ].map((level) => ({ ...level, volume: level.quantity }));
  expect(fillTimeOf({ isBuying: side === 'BUY', slippage, left }, { asks, bids: [] })).toBe(time);
});

test.each([
  ['an open position', order(), '49.725', '550'],
  ['one that waits', order({ ...none, is_waiting_limit: true, price: '500' }), '49.725', '550'],
  [
    'one that has ended with a gain of 50',
    order({
      status: 'closed',
      quote_amount: '150',
      history_position_avg_price: '500',
      close_position: { total_qty: '1' },
    }),
    '49.725',
    '550',
  ],
  ['nothing held', order({ ...none }), '10', '0'],
])('%s: a profit is reached at its price', (_name, held, tpslProfit, price) => {
  const feeRate = { taker: '0.0005' };
  expect(SimpleFuturesTPSLUtils.tpslProfitToPrice({ order: held, tpslProfit, feeRate }).toFixed(2)).toBe(
    Number(price).toFixed(2),
  );
});

test.each([
  ['BUY', undefined, '0.99'],
  ['SELL', undefined, '-1.01'],
  // In the coin itself, the same gain is worth less.
  ['BUY', GridFuturesMode.coin_m, '0.899090909090909'],
] as const)('%s %s: a new position that goes from 100 to 110 returns %s', (side, mode, rate) => {
  const about = { side, triggerPrice: 100, leverage: 10 };
  const found = SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({
    ...about,
    price: 110,
    feeRate: 0.0005,
    mode,
  });
  expect(found.toNumber()).toBeCloseTo(Number(rate), 10);
});

test('a price and its return lead to each other', () => {
  const about = { side: 'BUY', triggerPrice: 100, leverage: 10 } as const;
  const price = SimpleFuturesTPSLUtils.tpslProfitRateToPrice2({ ...about, rate: '0.99', takerFee: 0.0005 });
  expect(price.toNumber()).toBeCloseTo(110, 10);
});

const texts = ({ min, max }: TPSLLimit) => [min?.toFixed(), max?.toFixed()];
const short = { side: 'SELL', sideForUI: 'SELL', qty_long: '0', qty_short: '-1' } as const;

test.each([
  ['BUY', '100', '120', ['105', '120']],
  ['SELL', '140', '120', ['120', '133']],
  ['BUY', '0', '50000', ['0.5', '50000']],
  ['SELL', '0', '50000', ['50000', '5000000']],
] as const)(
  '%s, liquidated at %s, now at %s: the stop-loss lies within %s',
  (side, maint_price, curPrice, band) => {
    const held = order({ maint_price, ...(side === 'SELL' && short) });
    const params = { order: held, mode: 'simple_price' as const, curPrice, takerFee: 0, offsetLimit: 0.05 };
    expect(texts(new ActiveSL(params).valueOf())).toEqual(band);
    const [min, max] = texts(new ActiveTP(params).valueOf());
    expect(side === 'BUY' ? min : max).toBe(curPrice);
  },
);

test.each(['simple_price', 'simple_rate'] as const)(
  'while the price is not known, a stop of %s can secure no profit',
  (mode) => {
    const isShort = order({ ...short, maint_price: '600' });
    const limit = new ActiveSL({ order: isShort, mode, takerFee: 0 }).valueOf();
    const secured = mode === 'simple_price' ? '450' : '0.5';
    const side = { mode, details: [{ value: secured }] };
    expect(SimpleFuturesTPSLProcessor.getTPOrSLState(side, limit)).toMatch(/too_/);
  },
);

test('the stop-loss of a new position keeps off its liquidation, in each unit', () => {
  const params = {
    investInfo: { invest: '100' },
    offsetLimit: '0.001',
    leverageD: new SafeDecimal(10),
    forcedLossRatio: SimpleFuturesTPSLUtils.calcForcedLossRatio({
      investInfo: { invest: '100' },
      leverage: 10,
      curLeverageRow: { leverage: 100, maxNotional: '1000000', maintRate: '0.005', deduction: '0' },
    }),
    takerFee: new SafeDecimal(0),
    triggerPrice: '1000',
  };
  expect(params.forcedLossRatio.toFixed(4)).toBe('-0.9452');
  const bandOf = (
    priceByRateSide: CustomOrderSide,
    mode: 'simple_price' | 'simple_rate' | 'simple_amount',
  ) => {
    const { min, max } = new OpenSL({ ...params, priceByRateSide, mode }).valueOf();
    return [min?.toFixed(3), max?.toFixed(3)];
  };
  expect(bandOf('BUY', 'simple_price')).toEqual(['906.378', '1000.000']);
  expect(bandOf('SELL', 'simple_price')).toEqual(['1000.000', '1093.432']);
  expect(bandOf('BUY', 'simple_rate')[0]).toBe('-0.936');
  expect(bandOf('BUY', 'simple_amount')[0]).toBe('-93.621');
});

test.each([
  ['simple_rate', '0.5', { min: 0.05, max: 0.3 }, 'too_high'],
  ['simple_rate', '0.3', { min: 0.05, max: 0.3 }, 'normal'],
  ['simple_rate', '0.0005', { min: 0.0001 }, 'normal'],
  ['simple_rate', '0', { min: 0.0001 }, 'too_low'],
  ['simple_rate', '', { min: 0.05 }, 'not_set'],
  ['simple_price', '101', { type: 'outside', min: 99, max: 101 }, 'too_close'],
  ['simple_price', '101.01', { type: 'outside', min: 99, max: 101 }, 'normal'],
] as const)('%s %s within %o is %s', (mode, value, { min, ...rest }, state) => {
  const limit = {
    min: new SafeDecimal(min),
    ...('max' in rest && { max: new SafeDecimal(rest.max) }),
    ...('type' in rest && { type: rest.type }),
  };
  const { getTPOrSLState, checkTPSLStateError } = SimpleFuturesTPSLProcessor;
  const tp = getTPOrSLState({ mode, details: [{ value }] }, limit);
  expect(tp).toBe(state);
  const told = checkTPSLStateError({ tp, sl: 'normal' }, { tp: limit, sl: undefined });
  expect(told?.code).toBe(
    { too_high: 'TRADE_TP_RATE_TOO_HIGH', too_low: 'TRADE_TP_RATE_TOO_LOW' }[tp as string],
  );
});

test('requests carry the sides that are set, and never an empty rate', () => {
  const loss = { mode: 'simple_trailing', trailing: { draw_down: '0.05', trigger_rate: '' } } as const;
  expect(JSON.parse(getAPITPSLParamsStr({ profit: { mode: 'simple_rate', details: [] }, loss }))).toEqual({
    loss: { mode: 'simple_trailing', trailing: { draw_down: '0.05' } },
    version: 'v2',
  });
  expect(getAPITPSLParamsStr({ profit: { mode: 'simple_rate' } })).toBe('');
});

test.each([
  ['a new one stands first', 'running', { hm_order_id: '9', create_time: 9 }, '9 3 2'],
  ['an older one is no news', 'running', { hm_order_id: '9', create_time: 1 }, '3 2'],
  ['one that has ended leaves', 'running', { hm_order_id: '3', status: 'closed' }, '2'],
  [
    'one that still waits is no position',
    'running',
    { hm_order_id: '9', create_time: 9, is_waiting_limit: true },
    '3 2',
  ],
  ['a filled one waits no more', 'waiting_trigger', { hm_order_id: '2' }, '3'],
] as const)('%s', (_name, subStatus: OrderListKind, change, ids) => {
  const oldList = [order({ hm_order_id: '3', create_time: 3 }), order({ hm_order_id: '2', create_time: 2 })];
  const list = mergeOrderDataToList({ oldList, order: order(change), subStatus });
  expect(list.map(({ hm_order_id }) => hm_order_id).join(' ')).toBe(ids);
});

test.each([
  [{ invest: '100' }, '100', '10', '1000', undefined],
  [{ invest: '100', reverseMargin: '1' }, '100', '10', '1000', 'SF_BALANCE_NOT_ENOUGH'],
  [{ invest: '5' }, '100', '10', '1000', 'SF_INVEST_GREATER_THAN'],
  [{ invest: '5' }, '9', '10', '1000', 'SF_BALANCE_NOT_ENOUGH'],
  [{ invest: '1001' }, '5000', '10', '1000', 'SF_INVEST_LESS_THAN'],
])(
  'an invest of %o with a balance of %s within %s and %s: %s',
  (investInfo, available, investMin, investMax, code) => {
    const { isValid, error } = investErrorInfo({
      investInfo,
      available,
      investMin,
      investMax,
      quote: 'USDT',
    });
    expect([isValid, error?.code]).toEqual([code === undefined, code]);
  },
);

test('an ended position can’t lose more than was put in, and a limit price not lie too far off', () => {
  expect(
    SimpleFuturesUtils.getTotalProfit(order({ status: 'closed', quote_amount: '-20' }), 1).toNumber(),
  ).toBe(-100);
  const symbol = pairForTests('BTC.PERP/USDT', { originData: { max_impact_limit: '0.1' } });
  const check = (price: string, markPrice: string) => () =>
    checkLimitPriceImpact({ symbol, orderType: 'LIMIT', side: 'BUY', price, markPrice });
  expect(check('111.11', '100')).not.toThrow();
  expect(check('111.12', '0')).not.toThrow();
  expect(check('111.12', '100')).toThrow(expect.objectContaining({ code: 'TRADE_LIMIT_PRICE_HIGH' }));
});

test('coin-margined figures are shown turned over, and found back', () => {
  const mode = GridFuturesMode.coin_m;
  expect(
    parseLiquidationDisplayForMode({
      mode,
      liquidationDown: '0.00002',
      liquidationUp: '0.00004',
      precision: 1,
    }),
  ).toEqual({ up: '50000', down: '25000' });
  expect(
    parseLiquidationDisplayForMode({
      mode: 'normal',
      liquidationDown: '100.001',
      liquidationUp: '123.456789',
      precision: 2,
    }),
  ).toEqual({ up: '123.45', down: '100.01' });
  expect(parseQtyToDisplay({ qty: '-2', avgPrice: 30_000, mode, precision: 0 })).toBe('60000');
  expect(parseQtyToDisplay({ qty: '2', avgPrice: '0.0', mode })).toBe('0');
  expect(parseDisplayQtyToReal({ qtyUi: '60000', avgPrice: 30_000, mode, precision: 0 })).toBe('2');
});

test('a price that closes a coin-margined position is sent turned round, and comes back as it was typed', () => {
  const loss = { mode: 'simple_price', details: [{ value: '61234.5' }] } as const;
  const { tpslReal } = SimpleFuturesProcessor.parseInputRealAndDisplayParams({
    symbolInfo: { limit: { price: { min: '0.000000000001' } } },
    symbolMode: GridFuturesMode.coin_m,
    tpsl: { loss: { ...loss, details: [...loss.details] } },
  });
  const value = tpslReal.loss?.details?.[0]?.value;
  expect(Number(value)).toBeCloseTo(1 / 61234.5, 11);
  const { tp_sl_params_for_ui: whole, tp_sl_params_for_ui_v3: parts } = transferOrderAPIToUI({
    base: 'USDT.PERP',
    quote: 'BTC',
    hm_order_data: { ui_extra_data: JSON.stringify({ mode: 'coin_m' }) },
    tp_sl_params: tpslReal,
    tp_sl_params_v3: { loss_conf_list: [{ id: '1', mode: 'simple_price', value }] },
  });
  expect(whole?.loss).toEqual(loss);
  expect(parts?.loss_conf_list).toMatchObject([{ value: '61234.5' }]);
});

test('gains are summed for each coin by itself, and not where a price is missing', () => {
  const orders = [
    order(),
    order({ ...short }),
    order({ quote: 'VAVERU' }),
    order({ quote: 'BTC' }),
    order({ base: 'ETH.PERP', quote: 'BTC' }),
  ];
  const gains = gainsByCoin(orders, ({ base }) => (base === 'ETH.PERP' ? undefined : 510));
  expect(gains.map(({ coin, gain }) => [coin, gain?.toFixed()])).toEqual([
    ['USDT', '0'],
    ['VAVERU', '10'],
    ['BTC', undefined],
  ]);
});

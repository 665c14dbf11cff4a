/*
 * Checks that a martingale can be created again from its own record. The tests build a request
 * from form values, wrap it as the record of an open bot with `propsToRepeat`, read this into a
 * draft, and in some cases build a second request from the draft to compare both. A setting that
 * gets lost or changes its unit on the way shows up as a difference. The other tests cover
 * settings that a copy must drop, and the last one does this for futures.
 */
import { expect, test } from 'vitest';
import type { BotFormProps } from '@/bot/create/BotKind';
import { getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { getMartingaleRequest } from '@/bot/martingale/request';
import type { MartingaleForm } from '@/bot/martingale/spotForm';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { findBotKind, kindOfOrder } from '@/bot/screens/create/botKinds';
import * as futures from '@/bot/screens/create/futuresMartingale/futuresDraft';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { Data } from '@/network/answer/fields';
import { draftOf } from './initialDraft';
import { martingaleOf, variantOf } from './martingaleDraft';

/** Returns the form props for creating the bot of a request again. `key` selects another form than that of the bot. */
const propsToRepeat = (request: Data, key?: string): BotFormProps => {
  // Requests of any type but `martingale` count as futures here, and get the perpetual pair.
  const symbol = pairForTests(request.type === 'martingale' ? 'BTC/USDT' : 'BTC.PERP/USDT');
  // The request itself serves as the stored data of the bot. `is_multi` isn't part of what the
  // form sends, so it's derived from the number of coins. It must be a real boolean, as `draftOf`
  // compares it strictly with the variant and otherwise falls back to the defaults.
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: request.type,
    base: symbol.base,
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: { ...request, is_multi: Array.isArray(request.coins) && request.coins.length > 1 },
  });
  // A known `key` wins over the kind of the order. Without one, the record decides, which also
  // tests the `isKindOf` conditions.
  const kind = order && (findBotKind(key) ?? kindOfOrder(order));
  if (!kind) throw new Error(String(request.type));
  return { kind, symbol, seed: { order }, params: {}, start: () => Promise.reject(new Error('unused')) };
};

/**
 * Valid together: 500 is above the minimum of 100 and doesn't exceed the balance.
 */
const amounts = { invest: '500', minInvest: '100', available: '500' };
const signal = { signal_type: 'rsi_15m', signal_param: {} };
const steps = { priceScale: '1.5', safetyOrders: '3', volumeScale: '1.2', takeProfit: '0.9' };
const [btc, eth] = [pairForTests('BTC/USDT'), pairForTests('ETH/USDT')];

// Rows: the expected form of the copy, and the settings in which the copied bot differs from a simple martingale.
test.each<[string, string, Partial<MartingaleForm>]>([
  ['with price steps', 'martingale_single', { signal, condition: '60000', stopLoss: '12.5' }],
  ['with steps in dollars', 'martingale_single', { signal, priceScaleType: 'fixed_num', priceScale: '250' }],
  ['with several coins', 'martingale_multi', { signal, coins: [btc, eth], maxActiveCoins: '1' }],
  [
    'in a smart trade',
    'martingale_smart_trade',
    {
      subType: 'smart_trade',
      table: [
        { price_scale: '0', shares: '1', tp: '0' },
        { price_scale: '1.5', shares: '2', tp: '0.7' },
      ],
      takeProfitTrailing: '0.2',
      unrealizedStopLoss: '8',
    },
  ],
])('copies all fields of a martingale %s', (_how, key, extraSettings) => {
  // `steps` is also set for the smart trade, which has a table. Its copy contains only the table,
  // so the requests can only be equal if the table takes precedence over the steps.
  const request = getMartingaleRequest({
    subType: 'normal',
    coins: [btc],
    ...steps,
    ...amounts,
    ...extraSettings,
  });
  const props = propsToRepeat(request);
  expect(props.kind.key).toBe(key);
  const draft = draftOf(props);
  // The investment isn't copied: `amounts` stands for the user's input below.
  expect(draft.invest).toBe('');
  // The draft has only the keys of the pairs, such as "BTC/USDT", but `martingaleOf` needs the
  // pairs themselves.
  const pairs = draft.coins.map((name) => pairForTests(name));
  const copy = martingaleOf(draft, { variant: variantOf(props.kind), pairs });
  // Covers the change of units, too: a step of 250 dollars is read as `priceScale`, moved to
  // `priceScaleAmount` for the form, and returned to `priceScale` by `martingaleOf`.
  expect(getMartingaleRequest({ ...copy, ...amounts })).toEqual(request);
});

test.each([
  // Delays aren't copied.
  ['time_lapse', { time: '60' }, 'immediately'],
  ['rsi_15m', {}, 'rsi_15m'],
])('reads the signal "%s" of a copied martingale', (signal_type, signal_param, type) => {
  const signalSettings = { signal: { signal_type, signal_param } };
  const request = getMartingaleRequest({
    subType: 'normal',
    coins: [btc],
    ...steps,
    ...amounts,
    ...signalSettings,
  });
  expect(draftOf(propsToRepeat(request)).signal.signal_type).toBe(type);
});

test('excludes removed coins of a martingale', () => {
  const request = getMartingaleRequest({ subType: 'normal', coins: [btc, eth], ...steps, ...amounts });
  // The removed coin comes first and has 9 safety orders instead of 3, so the test also fails if
  // the settings are read from the first coin before removed ones are filtered out.
  const coins = [{ base: 'SOL', is_deleted: true, safety_orders: 9 }, ...(request.coins as Data[])];
  expect(draftOf(propsToRepeat({ ...request, coins }))).toMatchObject({
    ...steps,
    coins: ['BTC/USDT', 'ETH/USDT'],
  });
});

test('omits a trigger price that the copied martingale has reached', () => {
  const form = { subType: 'normal', coins: [btc], condition: '60000', ...steps, ...amounts } as const;
  const props = propsToRepeat({ ...getMartingaleRequest(form), condition_triggered: true });
  expect(draftOf(props).condition).toBe('');
});

test('treats an older martingale without a subtype as a regular one', () => {
  const request = getMartingaleRequest({ subType: 'normal', coins: [btc, eth], ...steps, ...amounts });
  // Both the choice of the kind and `draftOf` have to cope with the missing subtype: the former
  // only rules out smart trades, the latter assumes a normal martingale.
  const props = propsToRepeat({ ...request, sub_type: undefined });
  expect(props.kind.key).toBe('martingale_multi');
  expect(draftOf(props)).toMatchObject(steps);
});

test('omits steps in dollars for several coins, and settings that suggested orders hide', () => {
  const multiCoinForm = { subType: 'normal', coins: [btc, eth], ...steps, ...amounts } as const;
  // A step in dollars makes no sense for several coins.
  const amount = { priceScaleType: 'fixed_num', priceScale: '25' } as const;
  const props = propsToRepeat(
    getMartingaleRequest({ ...multiCoinForm, ...amount, signal, maxActiveCoins: '1' }),
  );
  const draft = draftOf(props);
  // The 25 dollars must not turn into 25 percent. `copiedStepOf` clears the percentage when it
  // moves the amount, and `draftOf` then resets the unit, which leaves an empty field for the user
  // to fill in.
  expect(draft).toMatchObject({ priceScaleType: 'percentage', priceScale: '', takeProfit: '0.9' });
  const context = { variant: variantOf(props.kind), pairs: [btc, eth] };
  expect(martingaleOf(draft, context)).toMatchObject({ signal, maxActiveCoins: '1' });
  // With suggested orders, the form has no fields for these settings.
  const suggestedBot = martingaleOf({ ...draft, way: 'proposed' }, context);
  // The draft still has both values, but `martingaleOf` returns early for suggested orders and
  // leaves them out.
  expect(suggestedBot.signal).toBeUndefined();
  expect(suggestedBot.maxActiveCoins).toBeUndefined();
});

test('ignores the settings of a martingale of another subtype', () => {
  const request = getMartingaleRequest({ subType: 'normal', coins: [btc], ...steps, ...amounts });
  // The key forces the form for smart trades on a normal martingale. The copied bot has 1.5, 0.9
  // and 3 for the settings below, so none of them may get through.
  const draft = draftOf(propsToRepeat(request, 'martingale_smart_trade'));
  // The default settings.
  expect(draft).toMatchObject({ priceScale: '1', takeProfit: '1', safetyOrders: '5' });
});

test("omits settings of a copied futures martingale that don't fit the current price", () => {
  const terms = { ...steps, symbol: pairForTests('BTC.PERP/USDT'), trend: 'short', leverage: 4 };
  // At a price of 60,000, the trigger lies above the price and the lower limit of the range below
  // it.
  const request = getFuturesMartingaleRequest({
    ...terms,
    ...amounts,
    priceScaleType: 'percentage',
    condition: '61000',
    stopScalingPriceBottom: '50000',
    currentPrice: 60_000,
    signal: { signal_type: 'manual', signal_param: {} },
    lossStop: '20',
  });
  const props = propsToRepeat(request);
  // Repeats the bot at a given market price. Unfit settings are removed before the request is
  // built, and both steps use the same price.
  const copyAt = (currentPrice: number) => {
    const { removedSettings, draft } = futures.removeUnfitSettings(
      futures.draftOf(props),
      props,
      currentPrice,
    );
    const copy = futures.futuresMartingaleOf(draft, props.symbol);
    return { removedSettings, copy: getFuturesMartingaleRequest({ ...copy, ...amounts, currentPrice }) };
  };
  // At the original price nothing may be removed, so the copy equals the request.
  expect(copyAt(60_000).copy).toEqual(request);
  // The lower limit of the range is 50,000.
  const laterCopy = copyAt(40_000);
  // At 40,000 the price has already left the range, while the trigger price of 61,000 is still
  // ahead.
  expect(laterCopy.removedSettings).toMatchObject({ tradeRangeError: true, triggerError: false });
  expect(laterCopy.copy.portfolio[0]?.stop_scaling_price_bottom).toBeUndefined();

  // A trigger price that was reached isn't copied.
  const triggeredProps = propsToRepeat({ ...request, condition_triggered: true });
  // The first result is the control: the two records differ only in `condition_triggered`, so that
  // flag alone clears the price.
  expect([props, triggeredProps].map((each) => futures.draftOf(each).condition)).toEqual(['61000', '']);
});

// Requests and responses of the real futures services.
// No real server has confirmed yet what is "assumed".

import {
  asNumber,
  baseAmount,
  coinAmount,
  fraction,
  multiple,
  price,
  quoteAmount,
  ratio,
  signed,
  usdt,
} from './amounts';
import { type Contracts, unchecked } from './contract';
import {
  addFields,
  allAssumed,
  anyFields,
  assumed,
  type Fields,
  listOf,
  type ObjectType,
  oneOf,
  optional,
} from './fields';
import {
  anyText,
  boolean,
  clientId,
  decimalText,
  id,
  integer,
  never,
  text,
  timestamp,
  timestampMs,
} from './values';

/** Limit price that follows a level of the order book: for buy orders up to up_price, for sell orders down to down_price. */
const orderBookPrice = {
  tag: optional(oneOf('bbo_chase_order_book_with_level', 'bbo_order_book_with_level')),
  bbo_param: optional(decimalText),
  bbo_same_side: optional(boolean),
  up_price: assumed(optional(price)),
  down_price: assumed(optional(price)),
};

/**
 * Either the value to spend or the amount, never both. Only limit orders have a price. ask1 and bid1 are the best prices of the
 * order book, if they are known. bzdata is data about the device.
 */
const newOrderOf = (account: Fields) =>
  addFields(
    oneOf(
      { spending: quoteAmount, type: 'MARKET' },
      { price: price, amount: baseAmount, type: oneOf('LIMIT', 'POST'), ...orderBookPrice },
      { amount: baseAmount, type: oneOf('MARKET', 'MARKET_QTY') },
    ),
    {
      ...account,
      symbol: text,
      side: oneOf('BUY', 'SELL'),
      confirmed_sensitive: true,
      txn_id: anyText,
      ask1: optional(asNumber(price)),
      bid1: optional(asNumber(price)),
      bzdata: optional(text),
      client_order_id: optional(clientId),
    },
  );

/** Orders of the futures account ("trader") always have position_side. For those of the spot account ("bot"), this is unknown. */
const newOrder = oneOf(
  newOrderOf({ accountType: 'trader', position_side: oneOf('LONG', 'SHORT', 'BOTH') }),
  newOrderOf({ accountType: 'bot', position_side: optional(oneOf('LONG', 'SHORT', 'BOTH')) }),
);

/** Futures order in responses. It has qty instead of amount, which requests use. */
const futuresOrder = {
  id: text,
  symbol: text,
  ...allAssumed({
    side: oneOf('BUY', 'SELL'),
    type: text,
    position_side: oneOf('LONG', 'SHORT', 'BOTH'),
    position_mode: optional(anyText),
    source: optional(anyText),
    trigger_type: optional(anyText),
    price: optional(price),
    qty: baseAmount,
  }),
  amount: optional(never),
  filled: assumed(baseAmount),
  average: assumed(optional(price)),
  timestamp: timestampMs,
  last_trade_timestamp: assumed(optional(timestamp)),
  fee: assumed(optional({ cost: signed(coinAmount), currency: text })),
  status: assumed(text),
  ...anyFields,
};

/** Orders of a position, with more fields that are certain. */
const orderOfPosition = {
  id: text,
  symbol: text,
  side: oneOf('BUY', 'SELL'),
  type: text,
  position_side: oneOf('LONG', 'SHORT', 'BOTH'),
  position_mode: optional(anyText),
  source: optional(anyText),
  trigger_type: optional(anyText),
  price: optional(price),
  qty: baseAmount,
  amount: optional(never),
  filled: baseAmount,
  average: optional(price),
  timestamp: assumed(timestampMs),
  last_trade_timestamp: optional(timestamp),
  fee: optional({ cost: signed(coinAmount), currency: text }),
  ...anyFields,
};

const openPosition = {
  position_id: text,
  symbol: text,
  position_side: oneOf('LONG', 'SHORT'),
  isolated_mode: text,
  created_time: timestamp,
  qty_liquidated: optional(signed(baseAmount)),
  maint_price: optional(signed(price)),
  ...allAssumed({ qty: signed(baseAmount), avg_price: signed(price), realized_pnl: signed(quoteAmount) }),
  maint_margin: optional(quoteAmount),
};

/** Updates can omit all fields except the id. */
const positionUpdate = {
  ...Object.fromEntries(Object.entries(openPosition).map(([name, type]) => [name, optional(type)])),
  position_id: text,
};

/** Includes fields that depend on the whole account. */
const accountPosition = {
  ...openPosition,
  ...allAssumed({
    leverage: multiple,
    init_margin: quoteAmount,
    isolated_margin: optional(quoteAmount),
    margin_rate: signed(ratio),
    value: signed(quoteAmount),
    unrealized_pnl: signed(quoteAmount),
    unrealized_pnl_rate: signed(ratio),
  }),
  ...anyFields,
};

// isTakeover means that the exchange has liquidated the position. Most other names are assumed.
const endedPosition = {
  position_id: text,
  symbol: text,
  ...allAssumed({ position_side: oneOf('LONG', 'SHORT'), isolated_mode: text, created_time: timestamp }),
  qty_liquidated: optional(signed(baseAmount)),
  ...allAssumed({
    leverage: multiple,
    qty: signed(baseAmount),
    avg_price: signed(price),
    close_avg_price: price,
    realized_pnl: signed(quoteAmount),
  }),
  isTakeover: boolean,
  position_flag: optional(never),
  updated_time: timestamp,
  closed_time: optional(never),
  amount_liquidated: optional(signed(quoteAmount)),
  takeoverPrice: optional(price),
  summary: optional({ liquidationFee: optional(quoteAmount), ...anyFields }),
  ...anyFields,
};

// Exits have the id of the order, trigger or position that they close: trigger_order_id, trigger_trigger_id, trigger_position_id.
// Assumed: an exit of an order closes what this order has opened so far, never more, and no more than its own amount, if it has
// one. The first fill moves it to the position, where `amount` is the quantity that it closes now. While the order is open, an
// equal exit with a new trigger_id waits for the rest. The exits at the position still name the order. When one of them or a
// manual order closes a part, all exits close no more than what is left of the order, also those that wait for their limit price.
const trigger = {
  symbol: text,
  type: text,
  side: oneOf('BUY', 'SELL'),
  position_side: oneOf('LONG', 'SHORT', 'BOTH'),
  trigger_price: optional(oneOf(price, null)),
  trigger_price_type: oneOf('LASTPRICE', 'MARKPRICE'),
  trigger_type: oneOf('GREATER_EQUAL', 'LESS_EQUAL', 'TRAILING_UP_BACK', 'TRAILING_DOWN_REV'),
  price: optional(oneOf(price, null)),
  amount: optional(oneOf(baseAmount, null)),
  trigger_order_id: optional(oneOf(id, null)),
  callback_type: optional(oneOf(text, null)),
  callback_value: optional(oneOf(price, null)),
  activation_price: optional(oneOf(price, null)),
  trailing_peak: optional(oneOf(price, null)),
  timestamp: assumed(timestamp),
  close_time: assumed(optional(oneOf(timestamp, 0))),
};

const atTrigger = { trigger_type: oneOf('GREATER_EQUAL', 'LESS_EQUAL'), trigger_price: price };

const trailing = {
  trigger_type: oneOf('TRAILING_UP_BACK', 'TRAILING_DOWN_REV'),
  type: 'CLOSE',
  activation_price: optional(price),
};

/** Triggers that close a whole position, or all that their order opens, have no amount. */
const newTrigger = addFields(
  oneOf(
    { type: 'CLOSE', ...atTrigger },
    { type: 'LIMIT', price: price, amount: optional(baseAmount), ...atTrigger },
    { type: oneOf('MARKET_QTY', 'MARKET'), amount: baseAmount, ...atTrigger },
    { ...trailing, callback_type: 'CALLBACK_RATE', callback_value: fraction },
    { ...trailing, callback_type: 'CALLBACK_RANGE', callback_value: price },
  ),
  {
    accountType: 'trader',
    symbol: text,
    side: oneOf('BUY', 'SELL'),
    position_side: oneOf('LONG', 'SHORT', 'BOTH'),
    trigger_price_type: oneOf('LASTPRICE', 'MARKPRICE'),
    trigger_order_id: optional(id),
    trigger_trigger_id: optional(id),
    trigger_position_id: assumed(optional(id)),
    client_order_id: optional(clientId),
    txn_id: optional(anyText),
  },
);

const pageOf = (name: string, record: ObjectType) => ({
  [name]: optional(listOf(record)),
  next_page_cursor: optional(anyText),
  ...anyFields,
});

// Futures orders that are triggered at a line, which the user has drawn in the website's chart.
const trendState = oneOf('prepare', 'waiting', 'running', 'triggered', 'canceling', 'canceled', 'rejected');

const trends = {
  items: optional(
    listOf({
      hm_order_id: text,
      base: text,
      quote: text,
      side: text,
      status: trendState,
      strategy_status: optional(trendState),
      monitor_price: optional(price),
      monitor_type: optional(oneOf('LESS_EQUAL', 'GREATER_EQUAL')),
      monitor_ts: optional(timestampMs),
      triggered_price: optional(price),
      avg_price: optional(price),
      filled: optional(baseAmount),
      ...anyFields,
    }),
  ),
  ...anyFields,
};

export const futures: Contracts = {
  // The token depends on accountType: Spot for bot, otherwise Trader. Orders always have X-Signature.
  'POST futureApiHostV2/apis/fapi/v2/order': {
    tokens: ['Trader signed', 'Spot signed'],
    body: newOrder,
    response: { id: text, ...anyFields },
  },
  // The token depends on accountType here, too. The last page has the cursor "0". A negative fee was paid by the user.
  'GET futureApiHostV2/trade/funding_fee': {
    tokens: ['Trader signed', 'Spot signed'],
    query: { accountType: oneOf('bot', 'trader'), limit: integer, page_cursor: optional(text), ...anyFields },
    response: {
      fundings: optional(
        listOf({
          symbol: text,
          timestamp: timestampMs,
          funding_coin: text,
          funding_fee: signed(coinAmount),
          ...anyFields,
        }),
      ),
      next_page_cursor: optional(anyText),
      ...anyFields,
    },
  },
  // end_time is the create_time of the last record on the previous page.
  'GET futureApiHostV2/trial/all_records': {
    tokens: 'Trader signed',
    query: { limit: integer, end_time: optional(timestamp), ...anyFields },
    response: { records: optional(listOf({ create_time: timestamp, ...anyFields })), ...anyFields },
  },
  'GET futureApiHostV2/trial/used_details': {
    tokens: 'Trader signed',
    query: { request_id: id, limit: integer, page_cursor: optional(text) },
    response: { events: optional(listOf(anyFields)), next_page_cursor: optional(anyText), ...anyFields },
  },
  'GET futureApiHostV2/smart_trigger/draw_line_order/opening': {
    tokens: 'AccessAndTrader signed',
    query: { page_size: integer },
    response: trends,
  },
  'GET futureApiHostV2/smart_trigger/draw_line_order/closed': {
    tokens: 'AccessAndTrader signed',
    query: anyFields,
    response: trends,
  },
  'GET futureApiHostV2/smart_trigger/draw_line_order/{id}': {
    tokens: 'AccessAndTrader signed',
    query: {},
    response: trends,
  },
  'DELETE futureApiHostV2/smart_trigger/draw_line_order/': {
    tokens: 'AccessAndTrader signed',
    query: { hm_order_id: text, reason_by: anyText },
  },

  'POST futureApiHostV2/order/twap': {
    isPathAssumed: true,
    body: {
      symbol: text,
      type: 'MARKET_QTY',
      side: oneOf('BUY', 'SELL'),
      qty: baseAmount,
      position_side: oneOf('LONG', 'SHORT', 'BOTH'),
      accountType: optional('trader'),
      confirmed_sensitive: optional(true),
      txn_id: optional(anyText),
      amount: optional(baseAmount),
      client_order_id: optional(clientId),
    },
    response: { id: text, ...anyFields },
  },
  // orders can be missing if none was created.
  'POST futureApiHostV2/order/batch': {
    isPathAssumed: true,
    body: {
      symbol: text,
      orders: listOf({
        price: price,
        amount: baseAmount,
        side: oneOf('BUY', 'SELL'),
        position_side: oneOf('LONG', 'SHORT', 'BOTH'),
        ask1: optional(asNumber(price)),
        bid1: optional(asNumber(price)),
        txn_id: optional(anyText),
        client_order_id: assumed(optional(clientId)),
      }),
      confirmed_sensitive: true,
      txn_id: optional(anyText),
      client_order_id: optional(clientId),
    },
    response: { orders: optional(listOf(futuresOrder)), ...anyFields },
  },
  'DELETE futureApiHostV2/order/{id}': unchecked,
  'GET futureApiHostV2/orders/{active|history}': {
    isPathAssumed: true,
    query: anyFields,
    response: pageOf('orders', futuresOrder),
  },
  'POST futureApiHostV2/smart_trigger': { isPathAssumed: true, body: newTrigger },
  'DELETE futureApiHostV2/smart_trigger/{id}': {
    isPathAssumed: true,
    query: { symbol: text, accountType: 'trader' },
  },
  'GET futureApiHostV2/smart_trigger/{active|history}': {
    isPathAssumed: true,
    query: anyFields,
    response: pageOf('triggers', {
      trigger_id: text,
      ...trigger,
      trigger_position_id: optional(oneOf(id, null)),
      status: oneOf('open', 'canceled', 'closed'),
      origin_order_state: oneOf('WAITING', 'SUBMITTED', 'TRIGGERED', 'CANCELED', 'REJECTED'),
      ...anyFields,
    }),
  },
  // Only sent by the website, where lines are drawn.
  'POST futureApiHostV2/smart_trigger/draw_line_order/': unchecked,
  'GET futureApiHostV2/account': {
    isPathAssumed: true,
    query: {},
    response: {
      position_mode: text,
      positions: listOf(accountPosition),
      balances: listOf({
        coin: text,
        free: signed(coinAmount),
        debts: signed(coinAmount),
        unrealized_pnl: signed(coinAmount),
        assets: signed(coinAmount),
        available: signed(coinAmount),
        ...anyFields,
      }),
      quote_risks: optional(
        listOf({
          assets_margin_mode: text,
          multi_maint_margin: usdt,
          multi_mode_equity: signed(usdt),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'POST futureApiHostV2/account/margin': {
    isPathAssumed: true,
    body: { client_id: timestamp, amount: coinAmount, direction: oneOf('in', 'out'), ...anyFields },
  },
  'POST futureApiHostV2/account/{open|position_mode}': unchecked,
  'GET futureApiHostV2/symbol_config': unchecked,
  'POST futureApiHostV2/symbol_config/leverage': {
    isPathAssumed: true,
    body: { symbol: text, leverage: multiple, ...anyFields },
  },
  'POST futureApiHostV2/symbol_config/isolated_mode': unchecked,
  'GET futureApiHostV2/{leverage_config|tpsl_config|indexes}': unchecked,
  'GET futureApiHostV2/positions/history': {
    isPathAssumed: true,
    query: anyFields,
    response: pageOf('positions', endedPosition),
  },
  // cashflows has an object for each position id: {items[type coins[coin amount]]}
  'GET futureApiHostV2/positions/cashflow_summary': {
    isPathAssumed: true,
    query: { position_ids: text, is_active: boolean },
    response: { cashflows: optional(anyFields), ...anyFields },
  },
  'GET futureApiHostV2/positions/{id}/orders': {
    isPathAssumed: true,
    query: {},
    response: { orders: listOf(orderOfPosition), ...anyFields },
  },
  'GET futureApiHostV2/trade/cashflow': unchecked,
  'GET futureApiHostV2/trial/balance': {
    isPathAssumed: true,
    query: {},
    response: {
      balances: optional(
        listOf({ coin: text, trial_amount: coinAmount, transferable: coinAmount, ...anyFields }),
      ),
      ...anyFields,
    },
  },

  // The path, seq and account_type are assumed. An update only contains the positions that have changed, without fields that
  // depend on the whole account: these are only part of the account's next response. A quantity of 0 means that the position is
  // closed.
  'SOCKET TRADE_ORDERS/stream#balance': {
    tokens: 'None',
    query: { tk: text },
    serverMessages: {
      channel: text,
      seq: assumed(optional(integer)),
      data: oneOf(
        {
          account_type: assumed('trader'),
          positions: optional(
            listOf({
              ...positionUpdate,
              leverage: optional(never),
              init_margin: optional(never),
              margin_rate: optional(never),
              value: optional(never),
              unrealized_pnl: optional(never),
              unrealized_pnl_rate: optional(never),
              ...anyFields,
            }),
          ),
          ...anyFields,
        },
        { account_type: assumed(text), ...anyFields },
      ),
      ...anyFields,
    },
  },
  // Only futures orders have position_side.
  'SOCKET TRADE_ORDERS/stream#velkor_order': {
    tokens: 'None',
    query: { tk: text },
    serverMessages: {
      channel: text,
      seq: assumed(optional(integer)),
      data: oneOf(
        {
          position_side: assumed(oneOf('LONG', 'SHORT', 'BOTH')),
          qty: assumed(baseAmount),
          amount: optional(never),
          ...anyFields,
        },
        { symbol: text, ...anyFields },
      ),
      ...anyFields,
    },
  },
  // Whole bots, or their changed fields.
  'SOCKET TRADE_ORDERS/stream#hm_order': {
    tokens: 'None',
    query: { tk: text },
    serverMessages: {
      channel: text,
      seq: assumed(optional(integer)),
      data: { hm_order_id: text, hm_order_type: text, ...anyFields },
      ...anyFields,
    },
  },
  'SOCKET TRADE_ORDERS/stream#velkor_trigger': {
    tokens: 'None',
    query: { tk: text },
    serverMessages: {
      channel: text,
      seq: assumed(optional(integer)),
      data: { trigger_id: text, status: oneOf('open', 'canceled', 'closed'), ...anyFields },
      ...anyFields,
    },
  },
  'SOCKET TRADE_ORDERS/stream#{channel}': {
    tokens: 'None',
    query: { tk: text },
    serverMessages: { channel: text, seq: assumed(optional(integer)), ...anyFields },
  },

  // tz_offset is in seconds, positive east of UTC.
  'GET balanceApiHostV2/trader_account/balances_stat': { tokens: 'FullToken', query: { tz_offset: integer } },
  'GET balanceApiHostV2/trader_account/balances_history': {
    tokens: 'FullToken',
    // started_ts and ended_ts are in milliseconds.
    query: { tz_offset: integer, started_ts: integer, ended_ts: integer },
  },
  // "vujzxy" stands for demo money.
  'POST balanceApiHostV2/trader_account/vujzxy/apply': {
    tokens: 'FullToken',
    body: { client_order_id: optional(clientId) },
  },
  'GET balanceApiHostV2/trader_account/vujzxy/is_applied': {
    tokens: 'FullToken',
    query: {},
    response: { is_applied: boolean, ...anyFields },
  },
  'GET balanceApiHostV2/trial_fund/': { tokens: 'FullToken' },
  'POST balanceApiHostV2/trial_fund/apply': { tokens: 'AccessAndSpot' },
  'GET balanceApiHostV2/trial_fund/reward_coupon/list': { tokens: 'FullToken' },
  'GET balanceApiHostV2/trial_fund/reward_coupon/available_amount': { tokens: 'FullToken', query: {} },
  'POST balanceApiHostV2/trial_fund/reward_coupon/redeem': { tokens: 'FullToken' },
};

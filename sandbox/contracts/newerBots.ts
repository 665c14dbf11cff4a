// Requests and responses of the real services that create and change newer bots.
// No real server has confirmed yet what is "assumed".
// The first matching path applies: `{type}` stands for all types without an entry of their own.

import {
  asNumber,
  baseAmount,
  coinAmount,
  fraction,
  multiple,
  notPositive,
  price,
  quoteAmount,
  ratio,
  signed,
  stopValue,
} from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { transfers as olderTransfers } from './olderBots';
import { changedStop, moving, newGrid, newStops } from './olderBots';
import {
  anyText,
  boolean,
  cursor,
  id,
  integer,
  number,
  numeric,
  priceDirection,
  text,
  textList,
  timestampMs,
} from './values';

const typesWithNotes = '{grid_v5|copy_bot|future_grid_v4|future_hedge_grid|futures_martingale}';

const creationResponse = { status: text, hm_order_id: optional(text), ...anyFields };

const sellModel = oneOf('TO_USDT', 'TO_QUOTE', 'NOT_SELL');

const closingOptions = {
  convert_into_earn_coin: optional(boolean),
  close_slippage: optional(fraction),
  close_note: optional(text),
};

const transfer = {
  type: oneOf('profit', 'margin', 'investment'),
  direction: oneOf('in', 'out'),
  coin: text,
  amount: coinAmount,
};

const transfers = { ...olderTransfers, ...anyFields };

const stopModels = {
  loss_stop_sell_model: optional(oneOf('TO_QUOTE', 'TO_USDT')),
  profit_stop_sell_model: optional(oneOf('TO_QUOTE', 'TO_USDT')),
};

const stop = {
  limit_price: oneOf(price, '', null),
  type: oneOf('stop-profit', 'stop-loss', 'condition'),
  value: oneOf(stopValue, ''),
  direction: optional(priceDirection),
  stop_type: optional(text),
  stop_delay: optional(number),
  ...stopModels,
};

const trends = oneOf('long', 'short', 'no_trend');

const hedgedGrid = {
  base: text,
  quote: text,
  grid_type: oneOf('arithmetic', 'geometric'),
  row: integer,
  top: price,
  bottom: price,
  leverage: oneOf(multiple, asNumber(multiple)),
  trend: optional(oneOf('long', 'short')),
  condition: optional(oneOf(price, '')),
  condition_direction: optional(oneOf(priceDirection, '')),
};

/** Settings of a whole hedge grid. Both directions share its stops. hm_order_id adds a direction to a running hedge. */
const hedgeSettings = {
  hm_order_id: optional(text),
  extra_margin_amount: optional(oneOf(quoteAmount, '')),
  loss_stop: optional(oneOf(stopValue, '')),
  loss_stop_type: optional(text),
  loss_stop_delay: optional(numeric),
  profit_stop: optional(oneOf(stopValue, '')),
  profit_stop_type: optional(text),
  profit_stop_delay: optional(numeric),
  copy_from: optional(text),
  copy_type: optional(text),
  customize_name: optional(text),
  note: optional(anyText),
  ...allAssumed({
    type: optional(text),
    base: optional(text),
    quote: optional(text),
    source: optional(text),
  }),
};

const closed = { convert_into_earn_coin: true };

const adjustment = {
  quote_investment: quoteAmount,
  extra_margin: boolean,
  open_price: oneOf(price, ''),
  adjust_params_sence: optional('reinvest'),
  slippage: optional(oneOf(fraction, '')),
  invest_coin: optional(text),
};

// Stops by price, profit amount or return.
const stopKind = { stop_type: oneOf('price', 'profit_amount', 'profit_ratio') };

export const newerBots: Contracts = {
  'POST tradingBotApiHost/grid_v5/': {
    tokens: 'AccessAndSpot signed',
    body: newGrid,
    response: creationResponse,
  },
  // Prices are those of the traded pair. For coin-margined grids, this is USDT.PERP/BTC, traded at 1 ÷ the displayed price.
  'POST tradingBotApiHost/future_grid_v4/': {
    tokens: 'FullToken signed',
    body: {
      base: text,
      quote: text,
      top: price,
      bottom: price,
      row: integer,
      grid_type: oneOf('arithmetic', 'geometric'),
      trend: trends,
      leverage: multiple,
      moving_indicator_type: optional('sma'),
      moving_indicator_interval: optional('1m'),
      slippage: optional(oneOf(fraction, '')),
      ...newStops,
      ...anyFields,
    },
    response: creationResponse,
  },
  'POST tradingBotApiHost/{futures_martingale|futures_smart_trade}/': {
    tokens: 'FullToken signed',
    body: { ...newStops, ...anyFields },
    response: creationResponse,
  },
  // With hm_order_id, the grid is added to a running hedge instead of creating a bot.
  'POST tradingBotApiHost/future_hedge_grid/': {
    tokens: 'Access without Bearer',
    body: oneOf(
      {
        long: { ...hedgedGrid, quote_investment: quoteAmount },
        short: optional({ ...hedgedGrid, quote_investment: quoteAmount }),
        ...hedgeSettings,
      },
      { short: { ...hedgedGrid, quote_investment: quoteAmount }, ...hedgeSettings },
    ),
    response: creationResponse,
  },
  'POST tradingBotApiHost/copy_bot/': {
    tokens: 'Access without Bearer',
    body: anyFields,
    response: creationResponse,
  },
  // long and short are the parameters of the two grids. One of them can be missing.
  'POST tradingBotApiHost/future_hedge_grid/check/': {
    tokens: 'Access',
    body: oneOf(
      {
        long: { open_price: price, quote_investment: optional(oneOf(quoteAmount, '')), ...hedgedGrid },
        short: optional({
          open_price: price,
          quote_investment: optional(oneOf(quoteAmount, '')),
          ...hedgedGrid,
        }),
        ...hedgeSettings,
      },
      {
        short: { open_price: price, quote_investment: optional(oneOf(quoteAmount, '')), ...hedgedGrid },
        ...hedgeSettings,
      },
      {
        // Assumed: the request that the exchange has prepared for a copy. It lacks the grids if they are hidden.
        copy_from: text,
        copy_type: text,
        quote_investment: quoteAmount,
        ...anyFields,
      },
    ),
  },

  // triggerPrice is the start price, for which the limits are calculated.
  'POST tradingBotApiHost/future_grid_v4/trade_info/': {
    tokens: 'None',
    body: {
      base: text,
      quote: text,
      top: price,
      bottom: price,
      row: numeric,
      grid_type: text,
      open_price: optional(price),
      trend: text,
      leverage: multiple,
      quote_investment: quoteAmount,
      extra_margin: optional(boolean),
      extra_margin_amount: optional(quoteAmount),
      is_copy_bot: optional(boolean),
      is_hedging: optional(boolean),
      triggerPrice: optional(price),
      cate_type: optional(text),
    },
    response: { min_investment: quoteAmount, max_investment: quoteAmount, ...anyFields },
  },
  'POST tradingBotApiHost/future_hedge_grid/trade_info/': unchecked,
  'POST tradingBotApiHost/{type}/check/': unchecked,

  // Contains the directions to close, each with {convert_into_earn_coin: true}. The others continue.
  'POST tradingBotApiHost/future_hedge_grid/{id}/cancel/': {
    tokens: 'Access',
    body: oneOf(
      { long: closed, short: optional(closed), close_note: optional(text) },
      { short: closed, close_note: optional(text) },
    ),
  },
  'POST tradingBotApiHost/future_grid_v4/{id}/cancel/': {
    tokens: 'Access',
    body: { close_sell_model: optional(sellModel), immediate: optional(boolean), ...closingOptions },
  },
  'POST tradingBotApiHost/grid_v5/{id}/cancel/': {
    tokens: 'Access',
    body: { hm_order_id: text, close_sell_model: sellModel, ...closingOptions },
  },
  'POST tradingBotApiHost/{copy_bot|futures_martingale}/{id}/cancel/': {
    tokens: 'Access',
    body: { hm_order_id: text, close_sell_model: optional(sellModel), ...closingOptions },
  },
  'POST tradingBotApiHost/futures_smart_trade/{id}/liquidate/': {
    tokens: 'FullToken',
    body: { mode: text, price: oneOf(price, '', null), quantity: baseAmount },
  },
  // Closes the position of the given round. The bot then waits for its next signal.
  'POST tradingBotApiHost/smart_copy/{id}/liquidate/': unchecked,

  'POST tradingBotApiHost/future_hedge_grid/{id}/transfer/': {
    tokens: 'Access',
    body: oneOf(
      { type: 'margin', direction: oneOf('in', 'out'), coin: text, amount: asNumber(quoteAmount) },
      { type: 'profit', direction: 'out', coin: text, amount: quoteAmount },
    ),
  },
  // Only copy bots call their investment "invest".
  'POST tradingBotApiHost/copy_bot/{id}/transfer/': {
    tokens: 'Access',
    body: { type: oneOf('invest', 'profit'), direction: oneOf('in', 'out'), coin: text, amount: quoteAmount },
    response: { transfer_id: id, ...anyFields },
  },
  'POST tradingBotApiHost/futures_smart_trade/{id}/transfer/': {
    tokens: 'FullToken',
    body: transfer,
    response: { transfer_id: id, ...anyFields },
  },
  // Locked grids keep their funds for a fixed time. Of their withdrawn profit, 50% go to the user, 30% to charity, and 20% to the
  // exchange.
  'POST tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/transfer/': {
    tokens: 'Access',
    body: transfer,
    response: { transfer_id: id, ...anyFields },
  },
  'GET tradingBotApiHost/future_hedge_grid/{id}/transfer/': {
    tokens: 'Access',
    query: { type: optional(text), page_token: optional(text) },
    response: {
      results: listOf({
        transfer_id: optional(id),
        create_time: timestampMs,
        amount: signed(coinAmount),
        coin: text,
        status: text,
        error: optional(anyText),
        long_amount: optional(signed(coinAmount)),
        short_amount: optional(signed(coinAmount)),
        type: assumed(optional(text)),
        direction: assumed(optional(oneOf('in', 'out'))),
        ...anyFields,
      }),
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/{grid_v5|future_grid_v4|futures_martingale}/{id}/transfer/': {
    tokens: 'Access',
    query: { type: optional(text), page_token: optional(text) },
    response: transfers,
  },
  'GET tradingBotApiHost/futures_smart_trade/{id}/transfer_history/': {
    tokens: 'FullToken',
    query: { page_token: optional(text), type: optional(text) },
    response: transfers,
  },
  'GET tradingBotApiHost/futures_smart_trade/{id}/idle_funds/': { tokens: 'FullToken', query: {} },
  'POST tradingBotApiHost/future_grid_v4/{id}/margin_transfer_check/': {
    tokens: 'Access',
    body: { type: assumed(oneOf('in', 'out')), open_price: price, extra_margin: quoteAmount },
  },
  'POST tradingBotApiHost/future_grid_v4/{id}/profit_transfer_check/': {
    tokens: 'Access',
    body: { open_price: price, profit: quoteAmount },
    response: {
      max_amount: signed(quoteAmount),
      check_result: assumed(optional(boolean)),
      reason: assumed(optional(anyText)),
      ...anyFields,
    },
  },
  'POST tradingBotApiHost/future_hedge_grid/{id}/margin_transfer_check/': {
    tokens: 'Access',
    // type is the direction.
    body: {
      type: oneOf('in', 'out'),
      extra_margin: quoteAmount,
      long_open_price: optional(price),
      short_open_price: optional(price),
    },
    response: {
      ...allAssumed({
        check_result: boolean,
        reason: optional(anyText),
        max_amount: optional(signed(quoteAmount)),
        long_estimate_liquidation_price_after: optional(signed(price)),
        short_estimate_liquidation_price_after: optional(signed(price)),
      }),
      ...anyFields,
    },
  },
  'POST tradingBotApiHost/future_hedge_grid/{id}/profit_transfer_check/': {
    tokens: 'Access',
    body: { profit: quoteAmount, long_open_price: price, short_open_price: price },
    response: {
      max_amount: signed(quoteAmount),
      check_result: boolean,
      reason: optional(anyText),
      long_estimate_liquidation_price_after: optional(signed(price)),
      short_estimate_liquidation_price_after: optional(signed(price)),
      ...anyFields,
    },
  },
  // share_ratio is the leader's part of max_amount.
  'GET tradingBotApiHost/orders/extractable_profit/': {
    tokens: 'Access',
    query: {},
    response: {
      records: optional(
        listOf({
          hm_order_id: text,
          hm_order_type: text,
          base: text,
          quote: text,
          symbol: text,
          max_amount: signed(quoteAmount),
          withdraw_currency: text,
          share_ratio: optional(fraction),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'GET tradingBotApiHost/orders/grid_profit/': {
    tokens: 'Access',
    query: { hm_order_types: anyText },
    response: {
      results: optional(
        listOf({
          hm_order_id: text,
          hm_order_type: text,
          base: text,
          quote: text,
          hm_order_data: { grid_profit: signed(quoteAmount), ...anyFields },
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  // Withdraws the profit of the listed grids.
  'POST tradingBotApiHost/orders/grid_profit/': { tokens: 'Access', body: { order_list: listOf(anyFields) } },

  // extra_margin only enables the amount in extra_margin_amount. Prices are those of the traded pair.
  'POST tradingBotApiHost/future_grid_v4/{id}/adjust_params/': {
    tokens: 'Access',
    body: oneOf(
      {
        type: 'adjust_params',
        ...adjustment,
        top: optional(price),
        bottom: optional(price),
        row: optional(integer),
        extra_margin_amount: optional(quoteAmount),
        is_recommend: optional(boolean),
        is_reinvest: boolean,
        no_reset_investment: optional(true),
      },
      { type: 'invest_in_trigger', ...adjustment, condition: price, condition_direction: priceDirection },
    ),
  },
  // quote_invest is the amount to add, not the new total. "0" only changes the range.
  'POST tradingBotApiHost/grid_v5/{id}/adjust_params/': {
    tokens: 'Access',
    body: {
      top: oneOf(price, ''),
      bottom: oneOf(price, ''),
      row: number,
      quote_invest: quoteAmount,
      type: text,
    },
  },
  // Losses are only checked if skip_loss_check is false.
  'GET tradingBotApiHost/{type}/{id}/reduce_check/': {
    tokens: 'Access',
    query: { skip_loss_check: boolean, ...anyFields },
    response: {
      reason: optional(anyText),
      ...allAssumed({
        check_result: optional(boolean),
        max_amount: optional(signed(quoteAmount)),
        estimate_investment: optional(signed(quoteAmount)),
        estimate_pnl: optional(signed(quoteAmount)),
        estimate_return: optional(signed(ratio)),
      }),
      ...anyFields,
    },
  },
  'POST tradingBotApiHost/{type}/{id}/reduce/': {
    tokens: 'Access',
    body: { skip_loss_check: boolean, ...anyFields },
  },
  'POST tradingBotApiHost/grid_v5/{id}/profit_auto_reinvest/': { tokens: 'Access', body: anyFields },
  // An empty body disables it.
  'POST tradingBotApiHost/grid_v5/{id}/moving_grid_option/': {
    tokens: 'Access',
    body: oneOf(moving, {}),
    response: { ...moving, ...anyFields },
  },
  // Assumed: a stop that is set during the pause applies to it, also if stops are disabled.
  // All five fields are required, with empty prices for unset ones. As prices are those of the traded pair, the upper price that
  // a coin-margined grid displays is trigger_pause_price_down.
  'POST tradingBotApiHost/future_grid_v4/{id}/pause/': {
    tokens: 'Access',
    body: {
      stop_profit_enabled: boolean,
      stop_loss_enabled: boolean,
      is_pause_immediate: boolean,
      trigger_pause_price_up: oneOf(price, '', null),
      trigger_pause_price_down: oneOf(price, '', null),
    },
  },
  // Assumed: the stops of spot grids always apply to the pause.
  'POST tradingBotApiHost/grid_v5/{id}/pause/': { tokens: 'Access', body: {} },
  'POST tradingBotApiHost/{grid_v5|future_grid_v4}/{id}/resume/': { tokens: 'Access', body: {} },
  // At least one of the fields is required.
  'POST tradingBotApiHost/{type}/{id}/close_sell_model/': {
    tokens: 'Access',
    body: {
      close_sell_model: optional(sellModel),
      close_sell_model_profit_stop: optional(sellModel),
      close_sell_model_loss_stop: optional(sellModel),
    },
  },

  // An empty value removes the stop. stop_delay is in seconds. Limit prices are not supported: stops close at market price.
  'POST tradingBotApiHost/future_hedge_grid/{id}/trigger_price/': {
    tokens: 'Access',
    body: {
      list: listOf({
        trend: oneOf('long', 'short', 'all'),
        type: oneOf('stop-profit', 'stop-loss'),
        ...stopKind,
        value: oneOf(stopValue, ''),
        direction: priceDirection,
        stop_delay: number,
      }),
    },
  },
  // Assumed: a grid whose reached stop waits for its limit price opens nothing any more.
  // Also for all other bots: stop_delay counts without a break while the stop is reached, also if the bot changes meanwhile. Stops by
  // profit include what was paid out since the last reinvestment. Copies get the leader's stop by amount as a ratio.
  // stop_high_price is the upper stop-loss price of neutral grids. An empty value removes a stop. If its limit price is null, the
  // grid closes at market price. "condition" is the start price of a waiting grid; an empty one starts it immediately.
  'POST tradingBotApiHost/future_grid_v4/{id}/trigger_price/': {
    tokens: 'Access',
    body: {
      list: listOf(
        oneOf(
          { type: 'condition', value: oneOf(price, ''), direction: optional(priceDirection) },
          { stop_high_price: oneOf(price, ''), limit_high_price: oneOf(price, '', null), ...stop },
          {
            value: '',
            stop_high_price: optional(''),
            type: oneOf('stop-profit', 'stop-loss'),
            stop_type: text,
          },
          { ...stop, limit_high_price: optional(oneOf(price, '', null)) },
        ),
      ),
    },
  },
  'POST tradingBotApiHost/grid_v5/{id}/trigger_price/': {
    tokens: 'Access',
    body: listOf({
      ...changedStop,
      stop_delay: optional(number),
      stop_high_price: optional(price),
      ...stopModels,
    }),
  },
  'POST tradingBotApiHost/futures_martingale/{id}/trigger_price/': {
    tokens: 'Access',
    body: listOf({
      ...changedStop,
      stop_delay: optional(numeric),
      stop_high_price: optional(price),
      ...stopModels,
    }),
  },
  // Starts further running strategies of the leader in a copy.
  'POST tradingBotApiHost/copy_bot/{id}/sync_strategies/': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { sub_order_ids: textList, ...anyFields },
  },
  // A copy only has stops by profit amount.
  'POST tradingBotApiHost/copy_bot/{id}/trigger_price/': {
    tokens: 'Access',
    body: {
      list: listOf(
        oneOf(
          {
            type: 'stop-loss',
            stop_type: 'profit_amount',
            value: oneOf(notPositive(quoteAmount), ''),
            ...anyFields,
          },
          { type: 'stop-profit', stop_type: 'profit_amount', value: oneOf(quoteAmount, ''), ...anyFields },
        ),
      ),
    },
  },
  'POST tradingBotApiHost/{type}/{id}/trigger_price/': { tokens: 'Access', body: anyFields },
  // adjust_params itself can't be used as a preview: it invests immediately.
  'POST tradingBotApiHost/future_grid_v4/{id}/{adjust_params_check|leverage_check|pause_resume_check}/':
    unchecked,
  'POST tradingBotApiHost/{type}/{id}/{leverage|cancel_triggers|open_round|signal}/': unchecked,
  'POST tradingBotApiHost/futures_martingale/{id}/margin_transfer_check/': unchecked,

  [`POST tradingBotApiHost/${typesWithNotes}/{id}/note/`]: { tokens: 'Access', body: { note: anyText } },
  [`POST tradingBotApiHost/${typesWithNotes}/{id}/customize_name/`]: {
    tokens: 'Access',
    body: { customize_name: anyText },
  },
  'POST tradingBotApiHost/order_group/{id}/rename/': { tokens: 'Access', body: anyFields },
  'POST tradingBotApiHost/order_group/': unchecked,
  'POST tradingBotApiHost/order_group/{id}/{update|dissolve|cancel}/': unchecked,
  'POST tradingBotApiHost/smart_rebalance/recommend_slippage/': { tokens: 'Access', body: anyFields },
  'POST tradingBotApiHost/smart_rebalance/{id}/modify_slippage/': {
    tokens: 'Access',
    body: {
      portfolio: listOf({ base: text, slippage: optional(fraction), close_slippage: optional(fraction) }),
    },
  },
  'POST tradingBotApiHost/{type}/{id}/modify_slippage/': unchecked,
};

import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, formatRequestPrice, type Summary } from '@/bot/create/summary';
import { readRoundSignal } from '@/bot/martingale/fromOrder';
import { roundProfitText } from '@/bot/martingale/roundProfit';
import { type MarketSignal, roundSignalName } from '@/bot/martingale/signals';
import { MTGCoinScaleType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { coinName } from '@/market/pair/coinName';
import { type Data, toNumberOrNaN, toOptionalText, toRecordList } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';

// A martingale opens a position with a first order, and enlarges it with safety orders while the price moves against it. Their sizes
// follow a rule, by which each one is larger than the last, or the user enters a table with the size of each order.

/** Rows of the user's table of orders. Empty if the orders follow a rule. */
const tableOf = ({ price_scale_param: steps }: Data) =>
  toRecordList(isRecord(steps) ? steps.data : undefined);

/** Decimals of a share. It is a fraction, displayed as a percentage with two decimals. */
const shareDecimals = 4;
/** Displayed for smaller first orders, too, instead of 0%. */
const minShare = new SafeDecimal(10).pow(-shareDecimals);

/** Share of the first order in the investment, as a fraction. */
const firstShare = (coin: Data): SafeDecimal => {
  const { safety_orders, volume_scale } = coin;
  const table = tableOf(coin);
  const growth = new SafeDecimal(toOptionalText(volume_scale) ?? 1);
  // Sizes of all orders, relative to each other. The first safety order is as large as the first order, only the next ones grow.
  const weights = table.length
    ? table.map(({ shares: weight }) => new SafeDecimal(orNaN(toOptionalText(weight))))
    : [new SafeDecimal(1), ...Array.from({ length: Number(safety_orders) }, (_, i) => growth.pow(i))];
  const totalWeight = weights.reduce((sum, weight) => sum.plus(weight), new SafeDecimal(0));
  const share = new SafeDecimal(orNaN(weights[0])).div(totalWeight);
  return SafeDecimal.max(minShare, share.toDecimalPlaces(shareDecimals, SafeDecimal.ROUND_HALF_UP));
};

/** Formats a range with one or two limits. Undefined without any. */
const rangeText = (bottom: string | undefined, top: string | undefined, coin: string) => {
  if (bottom && top) return `${bottom} – ${top} ${coin}`;
  if (top) return $st('martingale_range_to', { price: `${top} ${coin}` });
  return bottom && $st('martingale_range_from', { price: `${bottom} ${coin}` });
};

const percent = (value: unknown) => formatRequestNumber(value, { style: 'percent', precision: 2 });

/** Losses can be negative in the request, but are displayed as positive values. Undefined if there is no limit. */
const lossText = (value: unknown) => percent(new SafeDecimal(toOptionalText(value) ?? '').abs().toFixed());

/** Summary of a spot or futures martingale, for its confirmation and its parameters. */
export const martingaleSummary = (
  { gridProParam: fields = {} }: OrderRequest,
  symbol: ExchangeSymbol,
  signals: readonly MarketSignal[] = [],
): Summary => {
  // Spot martingales have `coins`, futures martingales a `portfolio` of one coin, and leverage.
  const coins = toRecordList(fields.coins ?? fields.portfolio);
  const leverage = toOptionalText(fields.leverage);
  // All coins of a bot have the same settings.
  const [coin = {}] = coins;
  // Some servers store the direction in the bot's only coin.
  const trend = fields.trend ?? coin.trend;
  const price = (value: unknown) => formatRequestPrice(value, symbol, symbol.quoteDisplay);
  const isTable = coin.price_scale_type === MTGCoinScaleType.custom;
  const isFixed = coin.price_scale_type === MTGCoinScaleType.fixedNum;
  const limitText = (value: unknown) => formatRequestPrice(value, symbol);
  // `roundLoss` limits the loss of the open round, `loss` that of the whole bot (`loss_stop` for futures). At most one is set.
  const roundLoss = lossText(fields.unrealized_stop_loss_percentage);
  const loss = lossText(fields.stop_loss_percentage ?? fields.loss_stop);
  const share = firstShare(coin);
  // The first row of a custom table is the first order.
  const count = isTable ? tableOf(coin).length - 1 : Number(coin.safety_orders);
  return {
    parts:
      count && !share.isNaN()
        ? [
            { title: $st('martingale_ladder_first'), share: share.toNumber() },
            { title: $st('martingale_safety_orders'), share: new SafeDecimal(1).minus(share).toNumber() },
          ]
        : undefined,
    // Rows without a value are hidden. `about` identifies those whose setting can be changed on the bot's page.
    rows: [
      {
        about: 'invested',
        title: $st('bot_grid_confirm_invest'),
        value: formatRequestNumber(fields.total_invest, { precision: 8, coin: symbol.quoteDisplay }),
      },
      {
        title: $st('word_coins'),
        value: coins.length > 1 ? coins.map(({ base }) => coinName(String(base))).join(', ') : undefined,
      },
      {
        title: $st('martingale_direction'),
        value: trend ? $st(trend === GridFuturesTrend.short ? 'bot_card_short' : 'bot_card_long') : undefined,
      },
      {
        about: 'leverage',
        title: $st('bot_leverage_title'),
        value: formatRequestNumber(leverage, { precision: 0 })?.concat('x'),
      },
      {
        // Undefined for custom tables, in which each order has its own step.
        title: $st('martingale_price_step'),
        value: isFixed ? price(coin.price_scale_param) : percent(coin.price_scale_param),
      },
      {
        about: 'steps',
        title: $st('martingale_safety_orders'),
        value: isTable
          ? $st('martingale_own_orders', { count })
          : $st('martingale_orders_growing', {
              count,
              scale: $num(toNumberOrNaN(coin.volume_scale), { precision: 8 }),
            }),
      },
      { title: $st('martingale_take_profit'), value: roundProfitText(coin) },
      { title: $st('martingale_step_trailing'), value: percent(coin.price_scale_trailing_percent) },
      { title: $st('martingale_profit_trailing'), value: percent(coin.take_profit_trailing_percent) },
      { about: 'trigger', title: $st('bot_grid_confirm_trigger'), value: price(coin.condition) },
      {
        about: 'tradeRange',
        title: $st('bot.mtg.futures.trade.range.desc.title'),
        value: rangeText(
          limitText(coin.stop_scaling_price_bottom),
          limitText(coin.stop_scaling_price),
          symbol.quoteDisplay,
        ),
      },
      {
        about: 'signal',
        title: $st('bot.mtg.futures.signal.name'),
        value: toOptionalText(coin.signal_type) && roundSignalName(readRoundSignal(coin), signals),
      },
      {
        title: $st('martingale_most_coins'),
        value: formatRequestNumber(fields.max_active_coins, { precision: 0 }),
      },
      {
        title: $st('martingale_most_orders'),
        value: formatRequestNumber(coin.max_active_safety_orders, { precision: 0 }),
      },
      { about: 'stop', title: $st('martingale_whole_profit'), value: percent(fields.profit_stop) },
      {
        about: 'stop',
        title: $st('trade_stop_loss'),
        value: roundLoss ? $st('martingale_stop_of_open', { percent: roundLoss }) : loss,
      },
    ],
    notes: loss || roundLoss ? [] : [$st('bot_grid_confirm_no_stop')],
  };
};

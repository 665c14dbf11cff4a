import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { intervalText } from '@/bot/orders/intervals';
import { displayedPairOf } from '@/bot/read/displayedPair';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { coinName } from '@/market/pair/coinName';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Data, toNumberOrZero, toOptionalText, toRecordList } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { addedInvestmentOf, type Operation, type OperationBot, priceEntriesOf } from './operations';

// Users can copy the bot of a leader. Its page has a log of the changes that the leader has made. These functions return the new
// values in each entry of the log, such as a new price range.

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;
const priceTitles: Partial<Record<string, PlainMessageId>> = {
  [triggerPrice]: 'bot_grid_confirm_trigger',
  [stopProfit]: 'trade_take_profit',
  [stopLoss]: 'trade_stop_loss',
};

/**
 * Whether a field contains a positive number. If it is missing or 0, the log shows no change of that setting. Only a price limit of
 * 0 is shown, as it means that the limit was removed.
 */
const hasNumber = (value: unknown) => isPositive(toOptionalText(value));

/** New settings of one coin in a recurring plan. */
const planValues = ({ base, interval, per_volume, price_limit: limit }: Data, quote: string) => {
  const withCoin = (title: string) => `${coinName(toOptionalText(base) ?? '')} · ${title}`;
  const price = (value: unknown) => $num(toOptionalText(value), { coin: coinName(quote) });
  return [
    ...(hasNumber(interval)
      ? [{ title: withCoin($st('recurring_every')), value: intervalText(toNumberOrZero(interval)) }]
      : []),
    ...(hasNumber(per_volume) ? [{ title: withCoin($st('recurring_each')), value: price(per_volume) }] : []),
    ...(limit === undefined
      ? []
      : [
          {
            title: withCoin($st('recurring_price_limit')),
            value: hasNumber(limit) ? price(limit) : $st('not_set'),
          },
        ]),
  ];
};

/** Formats prices of the log, which refer to the traded pair. They are inverted for coin-margined grids. */
const pricesOf = ({ base, quote, exchangeGridV4FuturesOrder: grid }: OperationBot) => {
  const mode = grid?.mode ?? GridFuturesMode.normal;
  const isInverted = mode === GridFuturesMode.coin_m;
  const pair = displayedPairOf(base, quote, mode);
  const precision = SymbolDataProvider.getSymbol(pair.base, pair.quote)?.precision ?? (isInverted ? 2 : 8);
  const toDisplayPrice = (value: unknown) =>
    isInverted ? parseRealPriceToDisplay(toOptionalText(value), precision, mode) : toOptionalText(value);
  return {
    price: (value: unknown) => $num(toDisplayPrice(value), { precision, coin: coinName(pair.quote) }),
    range: (bottom: unknown, top: unknown) => {
      const [low, high] = isInverted ? [top, bottom] : [bottom, top];
      return `${$num(toDisplayPrice(low), { precision })} – ${$num(toDisplayPrice(high), { precision, coin: coinName(pair.quote) })}`;
    },
  };
};

/** New take-profits, stop-losses, and the price at which a waiting bot starts. */
const triggerValues = (params: Data, bot: OperationBot) => {
  const { price } = pricesOf(bot);
  const isNeutral = bot.exchangeGridV4FuturesOrder?.trend === GridFuturesTrend.no_trend;
  const stopText = (type: unknown, levels: unknown[]) => {
    const activeLevels = levels.map(toOptionalText).filter(isPositive);
    if (!activeLevels.length) return $st('not_set');
    // The take-profit of a neutral grid is a number of trades.
    return isNeutral && type === stopProfit
      ? `${$num(activeLevels[0])} ${$st('trade_wallet_hot_card_txs')}`
      : activeLevels.map(price).join(' / ');
  };
  return priceEntriesOf(params).flatMap((entry) => {
    const { type, stop_type = 'price', stop_high_price: upperStopLoss } = entry;
    const title = priceTitles[toOptionalText(type) ?? ''];
    // Profit-based stops are left out, as their values are amounts or fractions instead of prices.
    const isPriceBased = String(stop_type).startsWith('price');
    if (!title || !isPriceBased) return [];
    // The name of the field depends on the bot's type.
    const level = entry.price === undefined ? entry.value : entry.price;
    // Only neutral grids have an upper stop-loss, too.
    return [{ title: $st(title), value: stopText(type, [level, upperStopLoss]) }];
  });
};

/** New weights of a portfolio's coins, as fractions. */
const portfolioValues = (params: Data) =>
  toRecordList(params.portfolio)
    .filter(({ percent }) => hasNumber(percent))
    .map(({ base, percent }) => ({
      title: coinName(toOptionalText(base) ?? ''),
      value: $num(toOptionalText(percent), { style: 'percent', precision: 2 }),
    }));

/** New values of a change, with their titles. */
export const valuesOfOperation = (
  { action, params }: Operation,
  bot: OperationBot,
): { title: string; value: string }[] => {
  const { base, quote } = bot;
  const dual = toDualBot(bot);
  // Bots with dual investments. `prepare_conf` would add settings that the bot applies later.
  if (dual && isRecord(params.conf))
    return parameterRows({ ...dual, hm_order_conf: params.conf, prepare_conf: undefined })
      .filter(({ isSet }) => isSet)
      .map(({ title, value }) => ({ title, value }));
  const { price, range } = pricesOf(bot);
  const { top, bottom, row, coin, condition } = params;
  const amount = toOptionalText(params.amount) ?? addedInvestmentOf(params);
  // Position reductions are counted in the base coin, all other amounts in the quote coin.
  const defaultCoin = action === 'reduce' ? base : quote;
  const amountCoin = coinName(toOptionalText(coin) || defaultCoin);
  const hasRange = hasNumber(top) && hasNumber(bottom);
  return [
    ...(hasRange ? [{ title: $st('bot_grid_confirm_range'), value: range(bottom, top) }] : []),
    ...(hasNumber(row) ? [{ title: $st('bot_grid_confirm_count'), value: $num(toOptionalText(row)) }] : []),
    ...(hasNumber(amount)
      ? [{ title: $st('bot_card_amount'), value: $num(amount, { precision: 8, coin: amountCoin }) }]
      : []),
    ...(hasNumber(condition) ? [{ title: $st('bot_grid_confirm_trigger'), value: price(condition) }] : []),
    ...(action === 'trigger_price' ? triggerValues(params, bot) : []),
    // `adjust_param` changes a recurring plan. The similar `adjust_params` changes a grid, whose values are above.
    ...(action === 'adjust_param' ? planValues(params, quote) : []),
    ...portfolioValues(params),
  ];
};

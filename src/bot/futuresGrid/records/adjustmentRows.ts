import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { checkInfoReason as additionRejectionText, recordedReason } from '@/bot/change/reasons';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { AdjustRecord } from './adjustments';

// Rows for the records of a futures grid: what each change, such as a new range or added funds, has done to its money and position.

interface Row {
  title: string;
  value: string;
}

/** New range. Empty if the leader hides it. */
const rangeRows = (bot: ExchangeOrder, { top, bottom, row }: AdjustRecord, num: FormatNum): Row[] => {
  if (areRangesHidden(bot)) return [];
  const { mode, symbolForUI: pair } = bot.exchangeGridV4FuturesOrder ?? {};
  const precision = pair?.precision ?? 8;
  // Coin-margined grids display inverted prices, so their highest traded price is the lowest displayed one.
  const [low, high] = mode === GridFuturesMode.coin_m ? [top, bottom] : [bottom, top];
  const price = (title: string, tradedPrice?: string) => {
    const displayPrice = parseRealPriceToDisplay(tradedPrice, precision, mode);
    return displayPrice ? [{ title, value: num(displayPrice, { precision, coin: pair?.quoteDisplay }) }] : [];
  };
  return [
    ...price($st('bot_card_low'), low),
    ...price($st('bot_card_high'), high),
    ...(row ? [{ title: $st('running_range_row'), value: num(row) }] : []),
  ];
};

/** Formats an amount of the coin that the bot trades. */
export const tradedAmountText = (bot: ExchangeOrder, amount: Numeric, num: FormatNum): string => {
  const pair = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  return num(amount, { precision: pair?.amount ?? 8, coin: pair?.baseDisplay ?? bot.baseDisplay });
};

/** Formats a price at which the bot has traded. That of a coin-margined grid is displayed inverted. */
export const tradedPriceText = (bot: ExchangeOrder, price: string, num: FormatNum): string => {
  const tradedPair = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  const { mode, symbolForUI: displayedPair = tradedPair } = bot.exchangeGridV4FuturesOrder ?? {};
  return num(parsePriceForMode(price, displayedPair, mode), {
    ...priceFormat(displayedPair),
    coin: displayedPair?.quoteDisplay ?? tradedPair?.quoteDisplay ?? bot.quote,
  });
};

/**
 * Traded amount, positive for a purchase, and average price. A coin-margined grid buys bitcoin by selling dollars: if its record
 * says that -1,000 USDT were traded at 0.00002 BTC each, the rows are "1,000 USDT" and "50,000 USDT".
 */
const tradedRows = (bot: ExchangeOrder, record: AdjustRecord, num: FormatNum): Row[] => {
  const isInverted = bot.exchangeGridV4FuturesOrder?.mode === GridFuturesMode.coin_m;
  const amount = new SafeDecimal(record.base_amount).times(isInverted ? -1 : 1);
  const isOpening = record.type === AdjustParamsType.open;
  // Nothing was traded, for example if the change only added funds. The start of a grid is shown anyway, with an amount of 0.
  if (amount.isZero() && !isOpening) return [];
  // The server's name is misleading: the user has reduced the position. It isn't a forced liquidation.
  const isReduction = record.type === AdjustParamsType.partial_liquidation;
  const isClosing = isReduction || record.type === AdjustParamsType.close;
  const openedTitle = isInverted ? 'grid_futures_coin_mode_open_volume' : 'trade_open_position_amount';
  const amountRow = {
    title: $st(isClosing ? 'close_position_quantity' : openedTitle),
    value: tradedAmountText(bot, amount, num),
  };
  // Neutral grids start without a position, so there is no price yet.
  if (amount.isZero()) return [amountRow];
  // By design, reductions only show the amount.
  if (isReduction) return [amountRow];
  const priceRow = {
    title: $st(isClosing ? 'close_position_avg_price' : 'trade_open_position_agv_price'),
    value: tradedPriceText(bot, record.avg_price, num),
  };
  return [amountRow, priceRow];
};

/** Values of a change for display. For a failed one, only the reason. */
export const adjustRecordRows = (bot: ExchangeOrder, record: AdjustRecord, num: FormatNum): Row[] => {
  const pair = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  if (record.status !== 'success') {
    const { type, reason } = record;
    // This type only adds funds, for which some reasons have a text of their own.
    const isAddition = type === AdjustParamsType.invest_in_trigger && reason !== undefined;
    const value = isAddition ? additionRejectionText({ reason }) : recordedReason(reason);
    return [{ title: $st('grid_futures_record_failed'), value }];
  }
  const formatCost = (amount: string) =>
    num(amount, { precision: pair?.precisionCost ?? 8, coin: pair?.quoteDisplay ?? bot.quote });
  const rows: (Row | false)[] = [
    record.type !== AdjustParamsType.close &&
      !new SafeDecimal(record.quote_investment).isZero() && {
        title: $st('grid_futures_real_invest'),
        value: formatCost(record.quote_investment),
      },
    !new SafeDecimal(record.extra_margin).isZero() && {
      title: $st('grid_futures_dynamic_margin'),
      value: formatCost(record.extra_margin),
    },
  ];
  return [
    ...rows.filter((row) => row !== false),
    ...tradedRows(bot, record, num),
    ...rangeRows(bot, record, num),
  ];
};

import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { innerNameOf } from '@/bot/read/innerRecords';
import { textOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Fields, given } from '@/network/request/ask';

/** How a bot is to be closed, as its service takes it. */
export type CloseFields = (bot: ExchangeOrder, model?: BotOrderCloseModel, side?: HedgeSide) => Fields;

/** How far from the price it may be closed, as a fraction; nothing where that isn't limited. */
export const slippageOf = (bot: ExchangeOrder): number | undefined => {
  const name = innerNameOf(bot.orderType);
  const record = name && bot[name];
  if (!record || !('close_slippage' in record)) return undefined;
  return typeof record.close_slippage === 'number' ? record.close_slippage || undefined : undefined;
};

const isSold = (model?: BotOrderCloseModel) => model !== undefined && model !== BotOrderCloseModel.NOT_SELL;

export const plainFields: CloseFields = (bot, model) =>
  given({
    convert_into_earn_coin: isSold(model),
    close_sell_model: model,
    close_slippage: textOf(slippageOf(bot)),
  });

/** A basket's service has no field for the way of closing: it sells the coins that are listed, each within its own slippage. */
export const basketFields: CloseFields = ({ exchangeSROrder: basket }, model) =>
  given({
    convert_into_earn_coin: isSold(model),
    portfolio: isSold(model)
      ? heldCoins(basket).map(({ base, closeSlippage }) => ({
          base,
          close_slippage: closeSlippage && new SafeDecimal(closeSlippage).toFixed(),
        }))
      : undefined,
  });

/** Without `convert_into_earn_coin`, an arbitrage only stops changing its position, and a coin-margined one gives back coins. */
export const arbitrageFields: CloseFields = (bot, model) => ({
  ...plainFields(bot, model),
  convert_into_earn_coin: true,
});

export const futuresGridFields: CloseFields = (bot, model = BotOrderCloseModel.TO_QUOTE) =>
  given({
    close_sell_model: model,
    immediate: bot.exchangeGridV4FuturesOrder?.tpsl_close_pending,
    close_slippage: textOf(slippageOf(bot)),
  });

/** One of its grids can end alone: only those that are named do. */
export const hedgeFields: CloseFields = ({ exchangeGridV4FuturesHedgeGridOrder: hedge }, _, side) =>
  given({
    long: hedge?.long && side !== 'short' ? { convert_into_earn_coin: true } : undefined,
    short: hedge?.short && side !== 'long' ? { convert_into_earn_coin: true } : undefined,
  });

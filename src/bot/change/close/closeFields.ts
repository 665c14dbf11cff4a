import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { mainRecordNameOf } from '@/bot/read/innerRecords';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Fields, omitEmptyFields } from '@/network/request/requests';

/**
 * Request fields for closing a bot. Without `closeMode`, spot bots keep their coins. `side`: closes only this grid of a hedge.
 */
export type CloseFields<Bot = ExchangeOrder> = (
  bot: Bot,
  closeMode?: BotOrderCloseModel,
  side?: HedgeSide,
) => Fields;

/** Maximum slippage when closing, as a fraction. Undefined for no limit. */
export const slippageOf = (bot: ExchangeOrder): number | undefined => {
  const name = mainRecordNameOf(bot.orderType);
  const record = name && bot[name];
  if (!record || !('close_slippage' in record)) return undefined;
  return typeof record.close_slippage === 'number' ? record.close_slippage || undefined : undefined;
};

const sellsCoins = (closeMode?: BotOrderCloseModel) =>
  closeMode !== undefined && closeMode !== BotOrderCloseModel.NOT_SELL;

/**
 * For most bots. Despite its name, `convert_into_earn_coin` sells the bot's coins for the quote coin. `close_sell_model` can also
 * choose USDT, and has priority.
 */
export const plainFields: CloseFields = (bot, closeMode) =>
  omitEmptyFields({
    convert_into_earn_coin: sellsCoins(closeMode),
    close_sell_model: closeMode,
    close_slippage: toOptionalText(slippageOf(bot)),
  });

/** The service of portfolios has no field for the closing mode: it sells the listed coins, each within its own slippage. */
export const basketFields: CloseFields<BotOf<'smart_rebalance'>> = ({ exchangeSROrder: basket }, closeMode) =>
  omitEmptyFields({
    convert_into_earn_coin: sellsCoins(closeMode),
    portfolio: sellsCoins(closeMode)
      ? heldCoins(basket).map(({ base, closeSlippage }) => ({
          base,
          close_slippage: closeSlippage && new SafeDecimal(closeSlippage).toFixed(),
        }))
      : undefined,
  });

/** An arbitrage holds a coin, and has a short position in its perpetual. Both are closed together. */
export const arbitrageFields: CloseFields = (bot, closeMode) => ({
  ...plainFields(bot, closeMode),
  // Without this, the server doesn't close an `fsa`: it only cancels a pending change of the position. A coin-margined `cm_fsa`
  // would pay out its coins instead of the quote coin.
  convert_into_earn_coin: true,
});

export const futuresGridFields: CloseFields<BotOf<'future_grid_v4'>> = (
  bot,
  closeMode = BotOrderCloseModel.TO_QUOTE,
) =>
  omitEmptyFields({
    close_sell_model: closeMode,
    // Doesn't wait for the limit price of a stop that was already triggered.
    immediate: bot.exchangeGridV4FuturesOrder.tpsl_close_pending,
    close_slippage: toOptionalText(slippageOf(bot)),
  });

/** Closes one or both grids of a hedge: only those in the request. */
export const hedgeFields: CloseFields<BotOf<'future_hedge_grid'>> = (
  { exchangeGridV4FuturesHedgeGridOrder: hedge },
  _,
  side,
) =>
  omitEmptyFields({
    long: hedge.long && side !== 'short' ? { convert_into_earn_coin: true } : undefined,
    short: hedge.short && side !== 'long' ? { convert_into_earn_coin: true } : undefined,
  });

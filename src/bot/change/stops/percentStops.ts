import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { dataOf } from '@/bot/card/life';
import { fractionOf, optionalLoss, typedPercent } from '@/bot/create/typed';
import { typedFuturesMartingale, typedMartingale } from '@/bot/martingale/fromOrder';
import { changeOrderTriggerPrices } from '@/trade_api/bots/botActions';
import { setMartingaleStopPrice } from '@/trade_api/bots/portfolioSettings';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import { kindOf } from '@/trade_api/kinds/kinds';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { changeSetting } from '../changeSetting';

/** At what gain or loss a martingale ends, in percent of its investment; empty where that isn't set. */
export interface PercentStops {
  takeProfit: string;
  stopLoss: string;
  /** By what the running round has lost alone, which only the spot market offers; never beside the other one. */
  unrealizedStopLoss?: string;
}

/** Nothing for kinds that end by a price, or can't be changed. */
export const percentStopsOf = (bot: ExchangeOrder): PercentStops | undefined => {
  const data = dataOf(bot);
  const market = kindOf(bot.orderType)?.service.percentStops;
  if (market === 'futures') {
    const { profitStop, lossStop } = typedFuturesMartingale(data);
    return { takeProfit: profitStop, stopLoss: lossStop };
  }
  const record = bot.exchangeMTGOrder;
  if (market !== 'spot' || !record) return undefined;
  const { stopLoss, unrealizedStopLoss } = typedMartingale(data);
  return {
    takeProfit: typedPercent(record.stopProfitPercent),
    stopLoss,
    ...(unrealizedStopLoss && { unrealizedStopLoss }),
  };
};

const namesOnSpot = {
  takeProfit: 'takeProfitPercentage',
  stopLoss: 'stopLossPercentage',
  unrealizedStopLoss: 'stopLossBaseUnrealizedProfit',
} as const;

/** Sets one of them, or takes it off with an empty text. */
export const changePercentStop = (bot: ExchangeOrder, side: keyof PercentStops, percent: string) =>
  changeSetting(bot, {
    what: side,
    choice: percent,
    send: (wanted, once) => {
      const isGain = side === 'takeProfit';
      const share = isGain ? wanted && fractionOf(wanted) : (optionalLoss(wanted) ?? '');
      if (kindOf(bot.orderType)?.service.percentStops === 'spot')
        return setMartingaleStopPrice(
          bot.id,
          bot.exchangeMTGOrder?.coins[0]?.base ?? bot.base,
          namesOnSpot[side],
          share ? Number(share) : null,
          once,
        );
      return changeOrderTriggerPrices(
        {
          orderId: bot.id,
          orderType: bot.orderType,
          priceType: isGain ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss,
          triggerPrices: share,
          stopType: GridStopType.profit_ratio,
        },
        once,
      );
    },
    isSo: (latest, wanted) => Number(percentStopsOf(latest)?.[side] ?? '') === Number(wanted),
    isStop: true,
    done: percent ? $st('running_stop_set') : $st('running_stop_removed'),
  });

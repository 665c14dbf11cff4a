import type { Observable } from 'rxjs';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { openPriceOf } from '@/bot/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Data } from '@/trade_api/orders/fields';
import { changeBot, type Tell } from '../changeBot';
import { clearWay } from '../position/triggers';
import { useCheck } from '../useCheck';
import { adjustBody, adjustParamsAPI, type AdjustParams, checkAdjustParams } from './adjustRequest';

/** The range that a grid has, as its pair is traded. */
export const keptRange = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder) => ({
  top: new SafeDecimal(grid?.high).toFixed(),
  bottom: new SafeDecimal(grid?.low).toFixed(),
  row: String(grid?.number ?? 0),
});

/** What an adjustment would come to, while its sheet is filled in. Nothing is asked without parameters. */
export const useAdjustParamsCheckInfo = (bot: ExchangeOrder, params: AdjustParams | undefined) =>
  useCheck(bot, 'adjust', params, (wanted, openPrice) => checkAdjustParams(bot.id, wanted, openPrice));

/** Gives a grid another range, or more money; after a yes, where one is asked for. */
export const adjustGrid = (
  bot: ExchangeOrder,
  params: AdjustParams,
  tell?: Tell<Data>,
  confirm?: () => Observable<boolean>,
  /** Has to go, so that the grid gets to the price for which the money waits. */
  inTheWay?: StopName,
) =>
  changeBot(
    bot,
    'adjust',
    params,
    async (chosen, tools) => {
      if (confirm) await tools.ask(confirm());
      await clearWay(bot, inTheWay, tools);
      const request = { ...chosen, orderId: bot.id, open_price: openPriceOf(bot) };
      return tools.send('adjust_params', adjustBody(request, request.open_price), (once) =>
        adjustParamsAPI(request, once),
      );
    },
    tell,
  );

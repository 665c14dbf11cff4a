import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { num } from '@/bot/card/figureTexts';
import { dataOf } from '@/bot/card/life';
import { percentStopsOf } from '@/bot/change/percentStops';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { WriteNumber } from '@/bot/futuresGrid/adjust/lossWarning';
import { runningGridOf } from '@/bot/grid/outOfRange/adjustSpotGrid';
import { getTPOrSLStr, GFOrderField } from '@/bot/futuresGrid/preview/fieldTexts';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { convertFuturesGrid } from '@/trade_api/orders/kinds/futuresGrids';
import { legNames } from '../../create/hedgeGrid/hedgeRequest';
import { ShowGridFuturesSLTPTradingSheet, showSpotGridStop } from '../../running/openers';
import type { StopSide } from '../../running/stops/stopDraft';
import { type HedgePart, showHedgeStop } from '../stops/openers';

const $num: WriteNumber = (value, options) => num(value ?? 0, options);
const shown = (text: string) => (text && text !== '--' ? text : $st('not_set'));

const stops = (takeProfit: string, stopLoss: string, open?: (side: StopSide) => void): ParameterRow[] => [
  {
    title: $st('trade_take_profit'),
    value: shown(takeProfit),
    action: 'takeProfit',
    onPress: open && (() => open('tp')),
  },
  {
    title: $st('trade_stop_loss'),
    value: shown(stopLoss),
    action: 'stopLoss',
    onPress: open && (() => open('sl')),
  },
];

export const spotGridStops = (bot: ExchangeOrder): ParameterRow[] => {
  const grid = gridOf(bot);
  if (!grid) return [];
  const { profit_stop_type, loss_stop_type } = bot.exchangeGridV5Order ?? {
    profit_stop_type: GridStopType.price,
    loss_stop_type: GridStopType.price,
  };
  const common = { trend: 'long', $num };
  return stops(
    getTPOrSLStr({ ...common, type: 'tp', stopType: profit_stop_type, triggeredValue: grid.trailing }),
    getTPOrSLStr({ ...common, type: 'sl', stopType: loss_stop_type, triggeredValue: grid.stop }),
    runningGridOf(bot) &&
      ((side) => showSpotGridStop(bot, { type: side === 'tp' ? 'stop-profit' : 'stop-loss' })),
  );
};

export const futuresGridStops = (bot: ExchangeOrder): ParameterRow[] => {
  const { takeProfit, stopLoss } = GFOrderField.getTPOrSLDisplayInfo({ exchangeOrder: bot, $num });
  return stops(takeProfit, stopLoss, (side) => ShowGridFuturesSLTPTradingSheet(bot, { side }));
};

/** Those of the whole bot, and of each of its two grids. */
export const hedgeStops = (bot: ExchangeOrder): ParameterRow[] => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const rowsOf = (of: HedgePart, name: string, grid: ExchangeOrder['exchangeGridV4FuturesOrder']) => {
    if (!grid) return [];
    const texts = GFOrderField.getTPOrSLDisplayInfo({
      exchangeOrder: { ...bot, exchangeGridV4FuturesOrder: grid },
      $num,
    });
    return (['tp', 'sl'] as const).map((side): ParameterRow => ({
      title: `${name} · ${$st(side === 'tp' ? 'trade_take_profit' : 'trade_stop_loss')}`,
      value: shown(side === 'tp' ? texts.takeProfit : texts.stopLoss),
      onPress: () => showHedgeStop(bot, { side, of }),
    }));
  };
  return [
    ...rowsOf('all', $st('bot_detail_whole_bot'), convertFuturesGrid(dataOf(bot), bot)),
    ...(long?.isRunning ? rowsOf('long', $st(legNames.long), long) : []),
    ...(short?.isRunning ? rowsOf('short', $st(legNames.short), short) : []),
  ];
};

export const martingaleStops = (bot: ExchangeOrder): ParameterRow[] => {
  const { takeProfit, stopLoss } = percentStopsOf(bot) ?? { takeProfit: '', stopLoss: '' };
  return stops(takeProfit && `+${takeProfit}%`, stopLoss && `−${stopLoss.replace('-', '')}%`);
};

const percent = (share = 0) => (share ? num(share, { style: 'percent', precision: 2 }) : '');
export const basketStops = ({ exchangeSROrder: basket }: ExchangeOrder): ParameterRow[] =>
  stops(percent(basket?.stopProfitPercent), percent(basket?.stopLossPercent));

import { byBotType } from '@/bot/byBotType';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { demoTags } from '@/futures/account/hiddenDemoMode';
import type { BotPresentation, Tag, Tip } from './BotPresentation';
import { isClosing } from './botState';
import { arbitrage, coinArbitrage, reverseArbitrage } from './presentations/arbitrages';
import { rebalance, smartCopy } from './presentations/baskets';
import { container } from './presentations/containers';
import { dual, lending } from './presentations/earn';
import { futuresGrid } from './presentations/futuresGrids';
import { futuresTrade } from './presentations/futuresTrades';
import { hedgeGrid } from './presentations/hedgeGrids';
import { loanGrid } from './presentations/loanGrids';
import { martingale } from './presentations/martingales';
import { purchases, twapOrder } from './presentations/recurring';
import { smartTrade, trailingStop } from './presentations/singleTrades';
import { gridWithChart, spotGrid } from './presentations/spotGrids';
import { stopOrder, trailingOrder } from './presentations/triggerOrders';

/** Display definitions by bot type. `kinds.ts` shows what each type stands for. A missing type is a compile error. */
const presentations = byBotType<BotPresentation>({
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: spotGrid,
  gridV4: gridWithChart,
  grid_v5: gridWithChart,
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: loanGrid,
  gridLeverage: loanGrid,
  gridLeverageShort: loanGrid,
  // Older futures grids have the record of a spot grid.
  gridFuture: spotGrid,
  future_grid_v4: futuresGrid,
  future_hedge_grid: hedgeGrid,
  martingale,
  futures_martingale: martingale,
  smart_rebalance: rebalance,
  smart_copy: smartCopy,
  aip: purchases,
  enhanced_aip: purchases,
  twap: twapOrder,
  fsa: arbitrage,
  cm_fsa: coinArbitrage,
  reverse_fsa: reverseArbitrage,
  stopLimit: stopOrder,
  stop_limit_pro: stopOrder,
  trailingStop,
  trailingBuy: trailingOrder,
  trailingSell: trailingOrder,
  smartTrade,
  futures_smart_trade: futuresTrade,
  futures_lite: futuresTrade,
  order_group: container,
  copy_bot: container,
  dual_auto: dual,
  bitfinex_certificate: lending,
});

/** Undefined for manual orders, which have their own lists. */
export const presentationOf = ({
  orderType,
}: Pick<ExchangeOrder, 'orderType'>): BotPresentation | undefined => presentations(orderType);

/** Marks of a bot's kind and risks, and of demo money that is displayed as USDT. */
export const tagsOf = (bot: ExchangeOrder): Tag[] => [
  ...(presentationOf(bot)?.tags?.(bot) ?? []),
  ...demoTags(bot.quote).map((text) => ({ text })),
];

/** Tips for the current state of a bot, the most urgent first. */
export const tipsOf = (bot: ExchangeOrder): Tip[] => {
  const { tips, closingTips } = presentationOf(bot) ?? {};
  return (isClosing(bot) ? closingTips : tips)?.(bot) ?? [];
};

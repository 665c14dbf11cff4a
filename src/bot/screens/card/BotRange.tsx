import { memo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import { trendTag } from '@/bot/card/faces/futuresGrids';
import { getContainerActiveChildren } from '@/bot/card/faces/containers';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { hidesRanges } from '@/bot/card/pageOfBot';
import { hasTraded, tradePairs } from '@/bot/detail/records/trades';
import { useIsSeen } from '@/bot/list/seenBots';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { botQuestions, useBotOrder } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';
import { RangeChart } from '../pieces/RangeChart';
import type { DrawnGrid, DrawnRange } from '../pieces/rangeScale';

const day = 86_400_000;

const gridsOf = (bot: ExchangeOrder): DrawnGrid[] => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const ofFutures = (grid: FuturesGridOrder): DrawnGrid => ({
    name: hedge && trendTag(grid.trendForUI).text,
    bottom: grid.lowForUI ?? grid.low,
    top: grid.highForUI || undefined,
    count: grid.number,
    gridType: grid.gridType,
  });
  if (futures) return [ofFutures(futures)];
  // The side of a hedge that has ended trades no more, unless both have.
  if (hedge)
    return [hedge.long, hedge.short]
      .filter((side) => side !== undefined)
      .filter((side) => side.isRunning || !bot.isRunning)
      .map(ofFutures);
  const grid = gridOf(bot);
  return grid
    ? [{ bottom: grid.low, top: grid.high || undefined, count: grid.number, gridType: grid.gridType }]
    : [];
};

/** Where a grid trades; nothing for what is no grid, and what its leader keeps to himself. */
export const rangeOf = (bot: ExchangeOrder): DrawnRange | undefined => {
  const { base, quote, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const grids = gridsOf(bot).filter(({ bottom }) => Number(bottom) > 0);
  if (!grids.length || hidesRanges(bot)) return undefined;
  const futures = bot.exchangeGridV4FuturesOrder ?? hedge?.long ?? hedge?.short;
  const shown = futures?.symbolForUI ?? SymbolDataProvider.getSymbol(base, quote);
  return { pair: { base, quote }, precision: shown?.precision ?? 8, mode: futures?.mode, grids };
};

interface Props {
  bot: ExchangeOrder;
  range: DrawnRange;
  isVisible: boolean;
}

/** The price since a grid began, its range, and its latest trades. */
export const BotRange = ({ bot, range, isVisible }: Props) => {
  const { id, orderType, timestamp, isRunning, closeTimestamp, isPublished } = bot;
  const until = isRunning ? undefined : closeTimestamp;
  const { data } = useQuery({
    key: [...recordsKeyOf(id), 'latestTrades', orderType, isPublished],
    ask: () => tradePairs(bot),
    enabled: isVisible,
    freshFor: 60_000,
  });
  // Who trades at 1 ÷ the shown price sells what its user buys.
  const isInverted = range.mode === GridFuturesMode.coin_m;
  const trades = (data?.records ?? [])
    .flatMap(({ buy, sell }) => [buy ?? [], sell ?? []].flat())
    .filter(hasTraded)
    .map(({ time, price, isBuy }) => ({
      time,
      price: isInverted ? 1 / Number(price) : Number(price),
      isBuy: isBuy !== isInverted,
    }));
  return (
    <RangeChart
      range={range}
      days={Math.max(1, Math.ceil(((until ?? now()) - timestamp) / day))}
      until={until}
      trades={trades}
      isSet
      isVisible={isVisible}
    />
  );
};

const RangeOfOne = ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>) => {
  const isVisible = usePageActive();
  useQuery({
    key: [...botQuestions, 'one', orderType, id],
    ask: () => readBot({ id, orderType }),
    enabled: isVisible,
  });
  const bot = useBotOrder(id);
  const range = bot && rangeOf(bot);
  return range && <BotRange {...{ bot, range, isVisible }} />;
};

/** Where the grid trades that a copy runs; nothing where it runs several bots, or none with a range. */
export const CopiedRange = ({ bot }: { bot: ExchangeOrder }) => {
  const [only, another] = bot.exchangeCopyBotOrder ? getContainerActiveChildren(bot) : [];
  return only && !another && <RangeOfOne id={only.hmOrderId} orderType={only.hmOrderType} />;
};

/** In a list, only bots that run are drawn: their price still matters. */
export const listedRangeOf = (bot: ExchangeOrder): DrawnRange | undefined =>
  bot.isRunning ? rangeOf(bot) : undefined;

/** The same for all: bots of one pair share its prices. */
const listedDays = 7;

/** Where a bot of a list stands. Its card's new prices don't draw it anew: it reads the bot by itself. */
export const ListedRange = memo(({ id, isSmall }: { id: string; isSmall?: boolean }) => {
  const isActive = usePageActive();
  const isVisible = useIsSeen(id) && isActive;
  const bot = useBotOrder(id);
  const range = bot && listedRangeOf(bot);
  return (
    range && (
      <RangeChart
        range={range}
        days={listedDays}
        height={isSmall ? 32 : 96}
        isSet
        isSmall={isSmall}
        isVisible={isVisible}
      />
    )
  );
});

import { memo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { hasTraded, tradePairs } from '@/bot/detail/records/trades';
import { useIsSeen } from '@/bot/list/seenBots';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { now } from '@/network/clock/now';
import { useQuery } from '@/network/query/useQuery';
import { useBotOrder } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { type DrawnRange, RangeChart } from '../pieces/RangeChart';

const day = 86_400_000;

/** Where a grid trades; nothing for what is no grid, or is two in one. */
export const rangeOf = (bot: ExchangeOrder): DrawnRange | undefined => {
  const { base, quote, exchangeGridV4FuturesOrder: futures } = bot;
  const grid = futures ?? gridOf(bot);
  if (!grid) return undefined;
  const shown = futures?.symbolForUI ?? SymbolDataProvider.getSymbol(base, quote);
  return {
    pair: { base, quote },
    precision: shown?.precision ?? 8,
    mode: futures?.mode,
    bottom: futures?.lowForUI ?? grid.low,
    top: (futures?.highForUI ?? grid.high) || undefined,
    count: grid.number,
    gridType: grid.gridType,
  };
};

interface Props {
  bot: ExchangeOrder;
  range: DrawnRange;
  isVisible: boolean;
}

/** The price since a grid began, its range, and its latest trades. */
export const BotRange = ({ bot, range, isVisible }: Props) => {
  const { id, orderType, timestamp, isRunning, closeTimestamp } = bot;
  const until = isRunning ? undefined : closeTimestamp;
  const { data } = useQuery({
    key: [...recordsKeyOf(id), 'latestTrades', orderType],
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

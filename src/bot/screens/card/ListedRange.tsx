import { memo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import type { DrawnRange } from '@/bot/screens/components/rangeScale';
import { useIsRowSeen } from '@/component/list/seenRows';
import { rangeOf } from './rangeOf';

/** In a list, only bots that run are drawn: their price still matters. */
export const listedRangeOf = (bot: ExchangeOrder): DrawnRange | undefined =>
  bot.isRunning ? rangeOf(bot) : undefined;

/** The same for all: bots of one pair share its prices. */
const listedDays = 7;

/** Where a bot of a list stands. Its card's new prices don't draw it anew: it reads the bot by itself. */
export const ListedRange = memo(({ id, isSmall }: { id: string; isSmall?: boolean }) => {
  useLocale();
  const isActive = usePageActive();
  const isVisible = useIsRowSeen(id) && isActive;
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

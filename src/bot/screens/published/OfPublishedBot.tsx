import type { ReactNode } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { type Named, notFound, type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import { BotGone } from '@/bot/screens/components/BotGone';
import { isUnknown } from '@/change/change';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { MarketsPlaceholder } from '@/market/views/waiting/MarketsPlaceholder';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';

interface Props {
  /** Nothing where the address names none. */
  bot: Named | undefined;
  /** Stands there while the bot is on its way. */
  skeleton?: ReactNode;
  children: (bot: PublishedBot) => ReactNode;
}

/** What a page tells of a published bot, once that is known. */
export const OfPublishedBot = ({ bot: named, skeleton, children }: Props) => {
  const st = useStr();
  // Its settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const isActive = usePageActive();
  const { data, error, isSuccess, refetch } = useQuery({
    ...publishedBot(named ?? { id: '', type: '' }),
    // Who comes back to the page sees what has become of the bot.
    enabled: isActive && hasMarkets && named !== undefined,
  });
  if (data) return children(data);
  if (!named || isSuccess) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  if (!hasMarkets) return <MarketsPlaceholder skeleton={skeleton} />;
  const isLoading = !error;
  // The server has answered that there is none, which is no trouble with the network.
  if (!isLoading && isRecord(error) && error.code === notFound)
    return <BotGone text={st('public_bot_gone')} />;
  const text = error && !isUnknown(error) ? st('public_bot_gone') : undefined;
  return <PageLoadingOrError {...{ isLoading, error, text, skeleton }} onRetry={refetch} />;
};
